/*
 * Checks the volumes, sources and timing of the app's sounds without anyone listening. The first
 * group of tests drives a SoundManager made from its prefab and reads the state of its child
 * sources, or records the output where a source's state says too little. The other two need no
 * fixture: one follows the older player, which finds sounds by name, and one lets animation events
 * ask for sounds. Time passes only when a test steps the engine or the app, so a fade can be
 * looked at halfway.
 */
#include "src/ui/SoundManager.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/assets/Resources.h"
#include "engine/core/Template.h"
#include "engine/testing/TestDriver.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/AnimPlaySound.h"
#include "src/ui/uncalled/Sound.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using SoundType = ProjectDefine::SoundType;

class SoundTest : public testing::Test {
 protected:
  // The body runs after all members exist. With these values an effect played without a volume of
  // its own comes out at 0.5 * 0.8 = 0.4, and music at 0.5 * 1 = 0.5, the numbers the tests
  // expect.
  SoundTest() {
    settings.master_volume = 50;
    settings.se_volume = 80;
    settings.bgm_volume = 100;
    sound.Startup();
  }
  AudioSource& Source(const std::string& name) { return *sound.Find(name)->Get<AudioSource>(); }
  // A frame is 0.05 s, so 20 frames are one second.
  void Step(int frames) {
    for (int i = 0; i < frames; ++i) engine.Step(0.05f);
  }

  // Members are built in this order and destroyed in reverse. The device must stand before the
  // engine, and both before the settings and the prefab are fetched.
  FreshDevice device;
  Engine engine;
  AppSettingData& settings = VekApp::Instance().GetAppSettingData();
  SoundManager& sound = Resources::Load<Template>("Prefabs/SoundManager")->Instantiate<SoundManager>();
};

// The first effect lands on se1 and the next on se2, so the three slides fill se3, se4 and se0,
// and the sixth effect comes round to se1. A volume passed in takes the place of the effects
// slider, but the master still counts: 0.5 * 0.5 = 0.25.
TEST_F(SoundTest, EffectsTakeTheSourcesInTurn) {
  ASSERT_TRUE(sound.PlaySE(2));
  EXPECT_FLOAT_EQ(Source("se1").Volume(), 0.4f);
  ASSERT_TRUE(sound.PlaySE(3, 0.5f));
  EXPECT_FLOAT_EQ(Source("se2").Volume(), 0.25f);
  for (int i = 0; i < 3; ++i) sound.PlayDefaultSE(DEFAULT_SE::SLIDE);
  for (const char* name : {"se0", "se1", "se2", "se3", "se4"}) EXPECT_TRUE(Source(name).IsPlaying()) << name;
  int calls = 0;
  EXPECT_TRUE(sound.PlaySE_(1, 1, [&] { ++calls; }));
  EXPECT_EQ(calls, 1);
  EXPECT_FLOAT_EQ(Source("se1").Volume(), 0.5f);  // the oldest gave way
  // An unknown id returns false and leaves its callback uncalled, so the count stays at 1.
  EXPECT_FALSE(sound.PlaySE(999, 1, [&] { ++calls; }));
  EXPECT_EQ(calls, 1);
}

TEST_F(SoundTest, MusicFadesFromOneSourceToTheOther) {
  sound.PlayLoadBGM(1, -1, SoundManager::FADE_TYPE::None, 0);
  EXPECT_EQ(sound.PlayingBgmId(), 1);
  EXPECT_FLOAT_EQ(Source("bgm1").Volume(), 0.5f);

  sound.LoadResourcesSound(SoundType::Bgm, 2);
  sound.PlayLoadBGM(2, -1, SoundManager::FADE_TYPE::CrossFade, 0.5f);
  // Five frames are 0.25 s, half of the fade, so both sources should be near half of 0.5. The
  // tolerance allows for one frame more or less, which is 0.05 of volume.
  Step(5);
  EXPECT_NEAR(Source("bgm0").Volume(), 0.25f, 0.06f);
  EXPECT_NEAR(Source("bgm1").Volume(), 0.25f, 0.06f);
  Step(7);
  EXPECT_FLOAT_EQ(Source("bgm0").Volume(), 0.5f);
  EXPECT_TRUE(Source("bgm1").IsMuted());

  // Id 0 asks for no music: what plays fades out and the playing id becomes 0.
  sound.PlayLoadBGM(0);
  Step(12);
  EXPECT_TRUE(Source("bgm0").IsMuted());
  EXPECT_EQ(sound.PlayingBgmId(), 0);
}

TEST_F(SoundTest, QuickChangesLeaveTheNewestMusicAudible) {
  sound.LoadResourcesSound(SoundType::Bgm, 2);
  sound.PlayBGM(1, -1, SoundManager::FADE_TYPE::None, 0);
  sound.PlayBGM(2);
  Step(1);
  // Music 1 began on bgm1 and music 2 took bgm0, so this request needs bgm1 while its fade-out is
  // one frame old. If that fade ran on, it would mute the music just asked for.
  sound.PlayBGM(1);  // on the source that is still fading out
  Step(20);
  EXPECT_FLOAT_EQ(Source("bgm1").Volume(), 0.5f);
  EXPECT_FALSE(Source("bgm1").IsMuted());
  EXPECT_TRUE(Source("bgm0").IsMuted());
}

TEST_F(SoundTest, TheSameMusicStartsAgainOnlyAfterAStop) {
  sound.PlayBGM(1, 1, SoundManager::FADE_TYPE::None, 0);
  // A request for the music that already plays must not move it to bgm0. After StopAllBGM the same
  // call does start it there.
  sound.PlayBGM(1, 0.5f, SoundManager::FADE_TYPE::None, 0);
  EXPECT_FLOAT_EQ(Source("bgm1").Volume(), 0.5f);
  EXPECT_FALSE(Source("bgm0").IsPlaying());
  sound.StopAllBGM();
  sound.PlayBGM(1, 0.5f, SoundManager::FADE_TYPE::None, 0);
  EXPECT_TRUE(Source("bgm0").IsPlaying());
  EXPECT_FALSE(Source("bgm1").IsPlaying());
}

TEST_F(SoundTest, MusicThatReturnsGoesOn) {
  sound.LoadResourcesSound(SoundType::Bgm, 2);
  AudioTap tap;
  const auto play = [&](int id) {
    sound.PlayBGM(id, 1);
    Step(20);  // with its fade
    // This read is thrown away, so the fade isn't part of what gets compared, only the second
    // after it.
    tap.Read();
    Step(20);
    return tap.Read();
  };
  const auto first = play(1);
  play(2);
  const auto later = play(1);
  size_t same = 0;
  // Music begun anew would repeat the first recording sample for sample. An empty recording fails
  // too, as 0 is not less than 0.
  for (size_t i = 0; i < std::min(first.size(), later.size()); ++i) same += first[i] == later[i];
  EXPECT_LT(same, first.size() / 2) << "it has begun anew";
}

TEST_F(SoundTest, MusicForMakingThingsIsTheUsersOwn) {
  settings.edit_bgm_id = 7;
  // The choice in the settings counts only if the user owns that item. Until the update brings
  // item 7, the answer is 2.
  EXPECT_EQ(SoundManager::GetEditBgmId(), 2) << "another account of this device has chosen it";
  UserData::Instance().IDataMgr().IItemMgr().Update(R"([{"item_type":200,"item_id":7,"num":1}])");
  EXPECT_EQ(SoundManager::GetEditBgmId(), 7);
}

// Two sliders at half leave a quarter of it, and a phone's speaker carries little below 400 Hz.
TEST_F(SoundTest, MusicIsHeardAtTheDefaultSettings) {
  // Assigning through the reference replaces the volumes that the fixture has set.
  settings = {};
  for (const int id : {1, 2}) {
    sound.LoadResourcesSound(SoundType::Bgm, id);
    sound.PlayBGM(id, -1, SoundManager::FADE_TYPE::None, 0);
    Step(20);
    AudioTap tap;
    Step(200);
    float low = 0, power = 0;
    const auto heard = tap.Read();
    for (const auto& [left, right] : heard) {
      // The value low trails the left channel by small steps and so holds its deep part. What
      // remains after subtracting it is squared and summed for a root mean square. Without any
      // samples the division gives NaN, and the check fails.
      low += 0.055f * (left - low);
      power += (left - low) * (left - low);
    }
    EXPECT_GT(std::sqrt(power / static_cast<float>(heard.size())), 0.02f) << id;
  }
}

TEST(OlderPlayer, FadesPausesAndStopsByName) {
  FreshDevice device;
  Engine engine;
  AppSettingData::Instance() = {};
  Sound& sound = SceneObject::Create("Sound").Add<Sound>();
  sound.Startup();
  const auto step = [&] {
    for (int i = 0; i < 4; ++i) engine.Step(0.05f);
  };
  // The volumes of all that plays, in the order in which the players were made.
  const auto heard = [&] {
    std::vector<float> volumes;
    for (const AudioSource* source : sound.Owner().GetAllBelow<AudioSource>())
      if (source->IsPlaying()) volumes.push_back(source->Volume());
    return volumes;
  };
  using Volumes = std::vector<float>;

  EXPECT_FALSE(sound.PlayBGM("missing"));
  ASSERT_TRUE(sound.PlayBGM("bgm001", 0.5f, Sound::FADE_TYPE::FADE_IN, 0.2f));
  // One frame is a quarter of the 0.2 s fade, so the volume must still be below its goal. The four
  // frames after it complete the fade.
  engine.Step(0.05f);
  EXPECT_LT(heard().front(), 0.5f);
  step();
  EXPECT_EQ(heard(), Volumes{0.5f});

  ASSERT_TRUE(sound.PlaySE("click_003", -1, true));  // half of the half
  ASSERT_TRUE(sound.PlaySE("shutter01", 1, true));
  EXPECT_EQ(heard(), (Volumes{0.5f, 0.25f, 1}));
  sound.Pause();
  step();
  EXPECT_EQ(heard(), Volumes{});
  sound.RemoveCloneAudioSourceObj();  // these are still wanted
  sound.UnPause();
  step();
  EXPECT_EQ(heard(), (Volumes{0.5f, 0.25f, 1}));
  // Part of a name is enough: this stops click_003 and leaves shutter01 playing.
  sound.StopTargetSE("click");
  step();
  EXPECT_EQ(heard(), (Volumes{0.5f, 1}));

  // The next music waits until it is wanted.
  ASSERT_TRUE(sound.PlayBGM("bgm001", 0.4f, Sound::FADE_TYPE::FADE_OUT, 0.1f));
  step();
  EXPECT_EQ(heard(), Volumes{1});
  sound.UnPause();
  step();
  EXPECT_EQ(heard(), (Volumes{1, 0.4f}));
  // By now the first music and the click have stopped. Their two players go, and those of the
  // shutter and the new music stay.
  const size_t players = sound.Owner().GetAllBelow<AudioSource>().size();
  sound.RemoveCloneAudioSourceObj();
  engine.Step();
  EXPECT_EQ(sound.Owner().GetAllBelow<AudioSource>().size(), players - 2);
}

TEST(AnimationSounds, ComeWithTheClip) {
  FreshDevice device;
  TestDriver app;
  VekApp::Instance().Startup();
  const Ref<SoundManager> sound = VekApp::Instance().Sound();
  // A source whose volume was set anew has played.
  const auto take_plays = [&] {
    // Volume 1 serves as the mark for not played since the last look. Two plays on one source
    // between two looks would count as one, so this is called after each frame.
    int plays = 0;
    for (const char* name : {"se0", "se1", "se2", "se3", "se4"}) {
      AudioSource& source = *sound->Find(name)->Get<AudioSource>();
      plays += source.Volume() != 1;
      source.SetVolume(1);
    }
    return plays;
  };
  const struct {
    const char *call, *argument;
    int plays;
  } cases[] = {{"CallPlayResourcesSound", "2", 1},
               {"CallPlayResourcesSound", "999", 0},
               {"CallPlayLoopResourcesSound", "2, 1, 0.19", 6},  // at once, and five times in the second
               {"CallPlayLoopResourcesSound", "2,,1", 0},
               {"CallPlayLoopResourcesSound", "2,long,1", 0}};
  for (const auto& [call, argument, plays] : cases) {
    auto clip = std::make_shared<AnimationClip>();
    clip->length = 1;
    clip->events = {{0.0f, call, argument}};
    SceneObject& object = SceneObject::Create("Moving");
    object.Add<AnimPlaySound>();
    ClipPlayer& player = object.Add<ClipPlayer>();
    player.AddClip(clip);
    // Drops what sounded before this case, so only the clip's own sounds are counted.
    take_plays();
    player.Play();
    int heard = 0;
    for (int frame = 0; frame < 45; ++frame) {
      app.Step();
      heard += take_plays();
    }
    EXPECT_EQ(heard, plays) << call << " " << argument;
    object.Destroy();
  }
}

}  // namespace
}  // namespace tovrik
