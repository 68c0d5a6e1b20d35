/*
 * Plays synthetic clips through an AudioSource and checks the samples an AudioTap collects while
 * the engine is stepped. Clips of one steady level make the expected loudness plain arithmetic: a
 * level of 8192 out of 32768 is heard as 0.25, and simultaneous sounds add up. A frame has to be
 * stepped before the tap is read, and reading empties it for the next check. Two tests open a
 * device through SDL, steered by environment variables that they unset again at the end.
 */
#include "engine/assets/Resources.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"

#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <thread>

using namespace engine;

namespace {

constexpr float FRAME = 0.1f;
constexpr size_t FRAME_LENGTH = Mixer::RATE / 10;

// Both channels hold the same level, and a fraction of a sample is dropped from the length.
std::shared_ptr<AudioClip> Steady(int16_t level, float seconds) {
  return std::make_shared<AudioClip>(
      AudioClip::Samples(static_cast<size_t>(seconds * Mixer::RATE), {level, level}));
}

class AudioTest : public testing::Test {
 protected:
  // What the end of the next frame sounds like, when volumes have settled.
  float HearFrame() {
    // The length may be one sample off from rounding. An empty frame gives -2, which lies outside
    // the range of sound and so fails the comparisons made with it.
    engine.Step(FRAME);
    const auto heard = tap.Read();
    EXPECT_NEAR(heard.size(), FRAME_LENGTH, 1);
    return heard.empty() ? -2 : heard.back()[0];
  }

  Engine engine;
  AudioTap tap;
  AudioSource& source = SceneObject::Create("Speaker").Add<AudioSource>();
};

TEST_F(AudioTest, SourceIsHeardAsLongAsItsClip) {
  // 0.2 seconds are exactly two frames, so the source has stopped by the end of the second and the
  // third is silent.
  source.SetClip(Steady(8192, 0.2f));
  source.Play();
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_FLOAT_EQ(HearFrame(), 0.25f);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_FLOAT_EQ(HearFrame(), 0.25f);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_EQ(HearFrame(), 0);

  source.SetLoop(true);
  source.Play();
  // Five frames are 0.5 seconds, two and a half rounds of the clip. With the loop off, the
  // remaining 0.1 seconds fill one more frame and the source ends.
  for (int i = 0; i < 5; ++i) EXPECT_FLOAT_EQ(HearFrame(), 0.25f);
  source.SetLoop(false);
  HearFrame();
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, VolumeMuteAndPauseChangeWhatSounds) {
  source.SetClip(Steady(16384, 10));
  // Volume is held to at most 1.
  source.SetVolume(7);
  EXPECT_EQ(source.Volume(), 1);
  source.Play();
  source.PlayOneShot(Steady(8192, 10), 0.5f);
  // 16384 gives 0.5, and the one-shot adds 0.25 * 0.5 = 0.125. The source's volume scales both, so
  // halving it gives 0.3125.
  EXPECT_FLOAT_EQ(HearFrame(), 0.625f);
  source.SetVolume(0.5f);
  EXPECT_FLOAT_EQ(HearFrame(), 0.3125f);
  source.SetMute(true);
  EXPECT_EQ(HearFrame(), 0);
  EXPECT_TRUE(source.IsPlaying());
  source.SetMute(false);
  // Unlike muting, a pause makes IsPlaying false. It holds the one-shot too, and Play resumes both
  // at 0.3125.
  source.Pause();
  EXPECT_EQ(HearFrame(), 0);
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  EXPECT_FLOAT_EQ(HearFrame(), 0.3125f);
  // A volume that is no number counts as silence and must not reach the mix.
  source.SetVolume(std::nanf(""));
  EXPECT_EQ(HearFrame(), 0);
}

TEST_F(AudioTest, LoudSoundsAreHeldInRange) {
  source.PlayOneShot(Steady(-32768, 1));
  source.PlayOneShot(Steady(-32768, 1));
  engine.Step(FRAME);
  // The sum would be -2. It is held at -32767, so the range is the same on both sides of zero.
  EXPECT_EQ(tap.Read16Bit().back()[1], -32767);
}

// Cut off at the top, a wave stands still there.
TEST_F(AudioTest, LoudMomentsAreTurnedDownNotCutOff) {
  // The step is in radians per sample: 0.03 makes a wave of about 209 samples.
  const auto tone = [](float step, float level, size_t length) {
    AudioClip::Samples samples;
    for (size_t i = 0; i < length; ++i) {
      const auto value = static_cast<int16_t>(level * 32767 * std::sin(step * static_cast<float>(i)));
      samples.push_back({value, value});
    }
    return std::make_shared<AudioClip>(std::move(samples));
  };
  source.PlayOneShot(tone(0.03f, 0.9f, Mixer::RATE));
  engine.Step(FRAME);
  // Peaks of 0.9 and 0.7 can add up to 1.6, well past full scale, but just for this one frame.
  source.PlayOneShot(tone(0.05f, 0.7f, FRAME_LENGTH));
  engine.Step(FRAME);
  int still = 0, longest = 0;
  for (const auto& [left, right] : tap.Read()) {
    // Counts neighbouring samples at full scale. A rounded peak touches it briefly, a clipped one
    // would stay for many samples.
    still = std::abs(left) > 0.9999f ? still + 1 : 0;
    longest = std::max(longest, still);
  }
  EXPECT_LT(longest, 5);
  // Three frames let the volume recover, and their sound is thrown away. The long tone lasts ten
  // frames, so it still plays in the sixth, which is measured.
  engine.Step(3 * FRAME);
  tap.Read();
  engine.Step(FRAME);
  EXPECT_NEAR(std::ranges::max(tap.Read())[0], 0.9f, 0.001f) << "it stays quieter than it is";
}

TEST_F(AudioTest, FilmsLeaveOutWhatIsNotForThem) {
  AudioTap film(AudioTap::Hears::Filmed);
  source.SetClip(Steady(4096, 10));
  source.Play();
  // The setting counts for sounds started after it: the clip already playing stays in the film at
  // 0.125, while the one-shot's 0.25 is left out.
  source.SetFilmed(false);
  source.PlayOneShot(Steady(8192, 10));
  EXPECT_FLOAT_EQ(HearFrame(), 0.375f);
  EXPECT_FLOAT_EQ(film.Read().back()[0], 0.125f);
}

// The device is a file here: a full one is lost as a headset is that is pulled out.
TEST_F(AudioTest, ALostDeviceIsTakenAnew) {
  const std::string heard = testing::TempDir() + "heard.raw";
  setenv("SDL_AUDIODRIVER", "disk", 1);
  // Opening this file succeeds but every write to it fails, so the device is lost after OpenDevice
  // has returned true.
  setenv("SDL_DISKAUDIOFILE", "/dev/full", 1);
  source.SetClip(Steady(8192, 1));
  source.SetLoop(true);
  source.Play();
  EXPECT_TRUE(Mixer::OpenDevice());
  std::this_thread::sleep_for(std::chrono::milliseconds(200));
  // Takes effect when the device is opened again, which the frames stepped below must bring about.
  setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
  const auto is_heard = [&heard] {
    std::ifstream file(heard, std::ios::binary);
    // Silence is written as zero bytes, so any other byte comes from the clip. A file that doesn't
    // exist yet counts as unheard.
    return std::any_of(std::istreambuf_iterator<char>(file), {}, [](char byte) { return byte != 0; });
  };
  // Gives up after 1000 rounds, at least ten seconds.
  for (int i = 0; i < 1000 && !is_heard(); ++i) {
    engine.Step(FRAME);
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_TRUE(is_heard());
  unsetenv("SDL_AUDIODRIVER");
  unsetenv("SDL_DISKAUDIOFILE");
}

TEST_F(AudioTest, AMissingDeviceTakesOneLine) {
  setenv("SDL_AUDIODRIVER", "alsa", 1);
  setenv("ALSA_CONFIG_PATH", "/dev/null", 1);  // no machine has a device then
  testing::internal::CaptureStderr();
  EXPECT_FALSE(Mixer::OpenDevice());
  const std::string said = testing::internal::GetCapturedStderr();
  EXPECT_EQ(std::ranges::count(said, '\n'), 1) << said;
  unsetenv("SDL_AUDIODRIVER");
  unsetenv("ALSA_CONFIG_PATH");
}

TEST_F(AudioTest, WhateverEndsASoundSilencesIt) {
  std::shared_ptr<AudioClip> clip;
  const struct {
    const char* name;
    std::function<void()> end;
    // The level after the end. Above zero it also means that IsPlaying stays true, as a one-shot
    // alone is enough for that.
    float still_heard;
  } cases[] = {
      {"stop", [&] { source.Stop(); }, 0},
      {"no clip", [&] { source.SetClip(nullptr); }, 0.25f},  // the one-shot
      {"clip unloaded", [&] { clip->Unload(); }, 0},
      {"inactive", [&] { source.Owner().SetActive(false); }, 0},
      {"destroyed", [&] { source.Owner().Destroy(); }, 0},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    clip = Steady(8192, 10);
    // Clears what the case before left behind, such as its one-shot or an inactive owner. The case
    // that destroys the owner must stay last, since each round begins by using the source.
    source.Stop();
    source.Owner().SetActive(true);
    source.SetClip(clip);
    source.Play();
    source.PlayOneShot(clip);
    EXPECT_FLOAT_EQ(HearFrame(), 0.5f);
    each.end();
    EXPECT_EQ(source.IsPlaying(), each.still_heard > 0);
    EXPECT_FLOAT_EQ(HearFrame(), each.still_heard);
  }
}

TEST_F(AudioTest, PlaysByItselfWhenSwitchedOn) {
  SceneObject& sleeping = SceneObject::Create("Sleeping");
  sleeping.SetActive(false);
  auto& other = sleeping.Add<AudioSource>();
  other.SetClip(Steady(8192, 10));
  other.SetPlayOnCreation(true);
  // Play does nothing on an inactive object. Switching it on starts the clip, and a copy of the
  // object starts its own, which doubles the level.
  other.Play();
  EXPECT_EQ(HearFrame(), 0);
  sleeping.SetActive(true);
  EXPECT_FLOAT_EQ(HearFrame(), 0.25f);
  source.Owner().Destroy();
  sleeping.Copy();
  EXPECT_FLOAT_EQ(HearFrame(), 0.5f);
}

TEST_F(AudioTest, FilesSoundAsRecorded) {
  // A quarter second of 440 Hz at half volume, on the left only.
  Resources::AddFolder("tests/data");
  for (const char* ending : {"wav", "mp3", "ogg"}) {
    SCOPED_TRACE(ending);
    const auto clip = AudioClip::FromFile(std::string("tests/data/sounds/tone.") + ending);
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Name(), "tone");
    EXPECT_NEAR(clip->Length(), 0.25f, 0.08f);  // MP3 adds silence at both ends
    source.PlayOneShot(clip);
    // Skips the beginning, where the volume settles and an MP3 may still be silent.
    engine.Step(0.05f);
    tap.Read();
    engine.Step(0.1f);
    int rises = 0;
    float loudest = 0, right = 0, last = 0;
    for (const auto& sample : tap.Read()) {
      // Each wave rises through zero once, so 0.1 seconds of 440 Hz give 44 rises, one more or
      // less depending on where the cut falls.
      rises += last <= 0 && sample[0] > 0;
      last = sample[0];
      loudest = std::max(loudest, sample[0]);
      right = std::max(right, std::abs(sample[1]));
    }
    EXPECT_NEAR(rises, 44, 1);
    EXPECT_NEAR(loudest, 0.5f, 0.03f);
    EXPECT_LT(right, 0.02f);
    // The clip isn't over yet and would mix with the next format.
    source.Stop();
  }
  EXPECT_TRUE(Resources::Load<AudioClip>("sounds/tone"));
  EXPECT_FALSE(AudioClip::FromFile("tests/data/sounds/missing.wav"));
}

}  // namespace
