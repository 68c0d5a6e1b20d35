/*
 * Plays short films, written on the spot, in the movie player and checks its controls, its effect
 * on the music and its answer to files it can't read. The films have a picture and a sound of
 * known value, so a seek can be proved by a colour and silence by samples of zero. Show hands a
 * path to the player and waits for the single answer that says loading is over, whether it went
 * well or not; the controls are used after that.
 */
#include "engine/audio/Mixer.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "engine/video/MovieWriter.h"
#include "engine/video/VideoPlayer.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/ui/MovieControls.h"
#include "src/ui/MoviePlayerManager.h"
#include "src/ui/SoundManager.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

namespace tovrik {
namespace {

class MoviePreviewTest : public testing::Test {
 protected:
  MoviePreviewTest() {
    app.LoadScene("RecordingA");
    app.WaitFor("the page", [] { return VekApp::IsSetup(); });
    app.Wait(1);
    app.LoadDocument(R"({ "use": "Photo/MoviePlayer", "rect": { "anchor": "center", "size": [600, 900] } })");
  }

  // A blue picture that turns yellow half-way.
  static std::string Film(double seconds) {
    // One path for all films, so a later call overwrites the earlier film, and a test may show the
    // last one again by its name.
    const std::string path = testing::TempDir() + "preview.mp4";
    MovieWriter writer(path, {480, 600, 10});
    // The margin of 0.01 absorbs the rounding that adds up over steps of 0.1, which could
    // otherwise give one picture too many. 4.5 seconds make 45 pictures, yellow from 2.25 on.
    for (double time = 0; time < seconds - 0.01; time += 0.1) {
      const bool is_late = time >= seconds / 2;
      writer.AddPicture(time,
                        std::vector<Pixel>(480 * 600, is_late ? Pixel{240, 200, 40} : Pixel{40, 80, 220}));
      // A tenth of a second of sound goes with each picture, so both tracks end together.
      writer.AddSound(std::vector<Recording::Sample>(Mixer::RATE / 10, {900, 900}));
    }
    writer.Finish();
    return path;
  }
  void Show(const std::string& path) {
    int answers = 0;
    preview().SetData(path, [&] { ++answers; });
    app.WaitFor("an answer", [&] { return answers > 0; });
    // The extra wait leaves room for a second answer, which would be wrong and would show in the
    // count.
    app.Wait(0.2f);
    EXPECT_EQ(answers, 1);
  }
  MoviePlayerManager& preview() { return app.Get<MoviePlayerManager>("MoviePlayer"); }
  float Shown() { return preview()._group->_alpha; }
  float At() { return app.Get<Slider>("Player/Bar/Slider").Value(); }
  std::string TimeText() { return app.TextOf("Player/Bar/Time"); }

  App app{{.width = 720, .height = 1280, .draws = true}};
};

TEST_F(MoviePreviewTest, PlaysPausesAndSeeks) {
  Show(Film(4.5));
  EXPECT_FALSE(preview().IsFileEerror);
  EXPECT_EQ(Shown(), 1);
  EXPECT_EQ(preview().GetMovieSizeVector(), Vec2(480, 600));
  // The length of 4.5 seconds is rounded to 4, not to 5.
  EXPECT_EQ(TimeText(), "00:00 / 00:04") << "halves go to the even second";
  app.TakePicture("MoviePreview");

  app.Tap("Player/Bar/Start");
  app.Wait(1.2f);
  EXPECT_EQ(TimeText(), "00:01 / 00:04");
  app.Tap("Player/Bar/Pause");
  const float paused_at = At();
  // 1.2 of 4.5 seconds is about 0.27 of the bar; the tolerance of 0.1 allows for 0.45 seconds of
  // delay.
  EXPECT_NEAR(paused_at, 0.27f, 0.1f);
  app.Wait(1);
  EXPECT_EQ(At(), paused_at);

  app.Drag("Player/Bar/Slider/Handles/Handle", {150, 0});
  app.Wait(0.3f);
  // Just the minutes and the tens of seconds are compared, as the exact second depends on where
  // the handle lands.
  EXPECT_EQ(TimeText().substr(0, 4), "00:0");
  EXPECT_GT(At(), 0.6f);
  EXPECT_FALSE(preview()._kit_video_player->_media_player->IsPlaying());
  // Red is 40 in the blue half and 240 in the yellow one, so a value above 200 can only come from
  // the later half, which begins at 0.5 on the bar.
  EXPECT_GT(preview().CopyThumbnailTexture()->At(240, 300).r, 200) << "the picture of that time";

  app.Tap("Player/Bar/Start");
  app.WaitFor("the end", [&] { return app.IsShown("Player/Bar/Start"); });
  EXPECT_EQ(At(), 1);
  app.Tap("Player/Bar/Start");
  app.Wait(0.5f);
  // Half a second of 4.5 is about 0.11, far from the end where the bar stood before the tap.
  EXPECT_LT(At(), 0.3f) << "from the start again";
}

TEST_F(MoviePreviewTest, MusicIsSilentAsLongAsAMoviePlays) {
  SoundManager& sound = *VekApp::Instance().Sound();
  sound.PlayLoadBGM(1);
  // Searches anew at each call and throws if no looping source plays. A volume of 0 therefore also
  // proves that the music runs on silently and wasn't stopped.
  const auto music = [&]() -> AudioSource& {
    for (AudioSource* source : sound.Owner().GetAllBelow<AudioSource>())
      if (source->IsPlaying() && source->IsLooping()) return *source;
    throw std::runtime_error("no music is played");
  };
  app.Wait(1);
  const float usual = music().Volume();
  ASSERT_GT(usual, 0);
  Show(testing::TempDir() + "there_is_none.mp4");
  EXPECT_TRUE(preview().IsFileEerror);
  EXPECT_EQ(music().Volume(), usual) << "it isn't touched by what can't be played";
  Show(Film(2));
  // The movie ends in two ways. First it plays out, 0.3 + 2.5 seconds being more than its 2; then
  // its object is switched off, and the music must be back at once, without a further step.
  for (const bool is_closed : {false, true}) {
    app.Tap("Player/Bar/Start");
    app.Wait(0.3f);
    EXPECT_EQ(music().Volume(), 0);
    if (is_closed)
      preview().Owner().SetActive(false);
    else
      app.Wait(2.5f);
    EXPECT_EQ(music().Volume(), usual);
  }

  Show(testing::TempDir() + "preview.mp4");
  app.Tap("Player/Bar/Start");
  app.Wait(0.4f);
  app.Tap("Player/Bar/Pause");
  // The music's volume is changed while the movie is paused, so the tap on Start has to silence it
  // again and can't rely on what the first start did.
  sound.ChangeVolumeBGM(-1);  // as the end of another movie does, in a dialog in front
  AppSettingData::Instance().master_volume = 0;
  app.Wait(0.4f);
  app.Tap("Player/Bar/Start");
  EXPECT_EQ(music().Volume(), 0);
  // The film's samples are 900 throughout, so zeros show that the master volume reaches the
  // movie's sound too.
  AudioTap tap;
  app.Wait(0.2f);
  const auto heard = tap.Read();
  EXPECT_TRUE(std::ranges::all_of(heard, [](const auto& sample) { return sample[0] == 0; }))
      << "the user wants no sound at all";
}

TEST_F(MoviePreviewTest, DamagedMovieEndsInAMessage) {
  const std::string path = testing::TempDir() + "damaged.mp4";
  std::ofstream(path) << "no movie";
  app.ExpectError("can't be played");
  Show(path);
  EXPECT_TRUE(preview().IsFileEerror);
  EXPECT_EQ(Shown(), 0);
  bool is_closed = false;
  preview().OpenFileErrorDialog([&] { is_closed = true; });
  app.Wait(0.5f);
  app.TakePicture("MovieFileError");
  app.Tap("SimpleDialog/Window/Buttons/Cancel");
  EXPECT_TRUE(is_closed);

  // Whoever leaves while it loads is never told.
  int answers = 0;
  preview().SetData(path, [&] { ++answers; });
  // Nothing runs between the two calls, so the player is switched off while the load is still
  // open. The half second after it is time in which a late answer could arrive.
  preview().Owner().SetActive(false);
  app.Wait(0.5f);
  EXPECT_EQ(answers, 0);
}

}  // namespace
}  // namespace tovrik
