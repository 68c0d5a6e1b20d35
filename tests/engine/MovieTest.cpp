/*
 * Writes short films and reads, plays or captures them again, comparing picture and sound with the
 * time at which they are due. The fixture makes a film whose brightness encodes its time, so a
 * decoded picture can be checked against its own timestamp; reader, damage and player tests start
 * from that file. The capture tests go the other way: they film a running scene and open the
 * result with MovieReader, which needs the film to be ended and a few frames stepped first.
 */
#include "engine/audio/AudioSource.h"
#include "engine/core/Scene.h"
#include "engine/core/Work.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Image.h"
#include "engine/video/MovieCapture.h"
#include "engine/video/MovieReader.h"
#include "engine/video/MovieWriter.h"
#include "engine/video/VideoPlayer.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>

namespace engine {
namespace {

namespace fs = std::filesystem;

// RATE should divide Mixer::RATE, as each picture gets the whole number Mixer::RATE / RATE of
// samples; a remainder would let the sound run short. The film has 3 * 28 = 84 pictures.
constexpr int WIDTH = 64, HEIGHT = 80, RATE = 28;
constexpr double LENGTH = 3;

// A picture that tells its time: the lower half grows brighter from 0 to 240, the upper half is red.
std::vector<Pixel> PictureAt(double seconds) {
  // Rows count from the bottom, so the first 64 * 40 pixels are the lower half. At 1.5 seconds
  // their level is 120.
  std::vector<Pixel> pixels(WIDTH * HEIGHT, Pixel{220, 20, 20, 255});
  const auto level = static_cast<uint8_t>(std::lround(seconds / LENGTH * 240));
  std::fill(pixels.begin(), pixels.begin() + WIDTH * HEIGHT / 2, Pixel{level, level, level, 255});
  return pixels;
}
// Turns PictureAt around: reads green in row 10, column 32, well inside the grey half. One level
// is 3 / 240 = 0.0125 seconds, so a tolerance of 0.08 forgives about six levels of compression
// loss.
template <class Pixels>
double TimeIn(const Pixels& pixels) {
  return static_cast<double>(pixels[WIDTH * 10 + 32].g) / 240 * LENGTH;
}

// Silent but for the second second.
class MovieTest : public testing::Test {
 protected:
  MovieTest() {
    fs::create_directories("build/movies");
    MovieWriter writer(path, {WIDTH, HEIGHT, RATE});
    for (int i = 0; i < LENGTH * RATE; ++i) {
      const double time = static_cast<double>(i) / RATE;
      writer.AddPicture(time, PictureAt(time));
      std::vector<Recording::Sample> sound(Mixer::RATE / RATE);
      // Outside the second second the loop ends at once and the samples stay zero. Pictures 28 to
      // 55 get the wave.
      for (size_t at = 0; at < sound.size() && time >= 1 && time < 2; ++at) {
        const auto wave = static_cast<int16_t>(12000 * std::sin(static_cast<double>(at) * 0.12));
        sound[at] = {wave, wave};
      }
      // AddSound is given no time, so silence must be added too, or the wave would not lie at one
      // second.
      writer.AddSound(sound);
    }
    writer.Finish();
  }
  // Set before the constructor's body runs, although it is declared below it. The test's name
  // keeps the films of different tests apart.
  const std::string path =
      "build/movies/" + std::string(testing::UnitTest::GetInstance()->current_test_info()->name()) + ".mp4";
};

TEST_F(MovieTest, IsReadAsItWasWritten) {
  MovieReader reader(path);
  EXPECT_EQ(reader.Width(), WIDTH);
  EXPECT_EQ(reader.Height(), HEIGHT);
  EXPECT_NEAR(reader.Length(), LENGTH, 0.05);
  EXPECT_EQ(reader.PictureCount(), LENGTH * RATE);
  int count = 0;
  while (const auto picture = reader.NextPicture()) {
    EXPECT_NEAR(picture->start, static_cast<double>(count++) / RATE, 0.001);
    EXPECT_NEAR(TimeIn(picture->pixels), picture->start, 0.08);
    const Pixel above = picture->pixels[WIDTH * 70 + 32];
    EXPECT_GT(above.r, 190);
    EXPECT_LT(above.g, 50);
  }
  EXPECT_EQ(count, LENGTH * RATE);
  double first_heard = -1, last_heard = -1;
  while (const auto sound = reader.NextSound())
    for (size_t i = 0; i < sound->samples.size(); ++i) {
      // A quarter of the peak of 12000 separates the wave from compression noise, and is soon
      // passed: sample 3 is 12000 * sin(0.36), about 4200.
      if (std::abs(sound->samples[i][0]) < 3000) continue;
      last_heard = sound->start + static_cast<double>(i) / Mixer::RATE;
      if (first_heard < 0) first_heard = last_heard;
    }
  EXPECT_NEAR(first_heard, 1, 0.01);
  EXPECT_NEAR(last_heard, 2, 0.01);

  // The times jump forwards and backwards, and the last lies past the last picture, which starts
  // at 83 / 28 = 2.96 seconds and is expected instead.
  for (const double time : {2.51, 0.0, 1.02, LENGTH}) {
    reader.Seek(time);
    EXPECT_NEAR(TimeIn(reader.NextPicture().value().pixels), std::min(time, LENGTH - 1.0 / RATE), 0.08);
  }
}

TEST_F(MovieTest, DamagedFilesAreRefusedOrPlayedAsFarAsTheyGo) {
  std::ifstream file(path, std::ios::binary);
  const std::string whole{std::istreambuf_iterator<char>(file), {}};
  const std::string damaged = path + ".damaged";
  // Tells whether the bytes could be read without a std::runtime_error. Any other exception
  // escapes and fails the test.
  const auto read_all = [&](const std::string& bytes) {
    std::ofstream(damaged, std::ios::binary) << bytes;
    try {
      MovieReader reader(damaged);
      // The limit ends the loop even if damaged bytes promise endless pictures; the whole film has
      // just 84.
      for (int i = 0; i < 1000 && reader.NextPicture(); ++i) {
      }
      for (int i = 0; i < 1000 && reader.NextSound(); ++i) {
      }
      reader.Seek(1);
      reader.NextPicture();
      return true;
    } catch (const std::runtime_error&) {
      return false;
    }
  };
  EXPECT_TRUE(read_all(whole));
  // Half a film has lost the index at its end, so it is refused like an empty file, text or zeros.
  for (const std::string& nothing :
       {std::string(), std::string("no film"), whole.substr(0, whole.size() / 2), std::string(100'000, '\0')})
    EXPECT_FALSE(read_all(nothing));
  EXPECT_THROW(MovieReader("build/movies"), std::runtime_error);
  // A fixed seed damages the same bytes in every run, so a failure can be repeated.
  uint32_t random = 1;
  for (int round = 0; round < 100; ++round) {
    std::string bytes = whole;
    for (int i = 0; i < 1 + round % 20; ++i) {
      // The arithmetic wraps at 32 bits. The lowest bits of such a generator repeat quickly, so
      // they are shifted out before use.
      random = random * 1664525 + 1013904223;
      // Half of them in the index at the end, which says where all else is.
      const size_t range = round % 2 ? bytes.size() : std::min<size_t>(bytes.size(), 5000);
      bytes[bytes.size() - 1 - (random >> 8) % range] = static_cast<char>(random >> 3);
    }
    // Either answer will do here, since a changed byte may or may not matter. The round only has
    // to come to an end without a crash or another exception.
    read_all(bytes);
  }
}

TEST_F(MovieTest, PlaysWithItsSoundAndGoesWhereItIsSent) {
  TestDriver app;
  AudioTap tap;
  SceneObject& view =
      app.LoadDocument(R"({ "name": "View", "RawImage": {}, "VideoPlayer": { "_screen": "" } })");
  VideoPlayer& player = *view.Get<VideoPlayer>();
  std::string events;
  player.FirstPictureReady.Add([&] { events += "ready "; });
  player.Finished.Add([&] { events += "finished "; });
  const auto opened = player.StartTask(player.Open(path));
  app.WaitFor("the first picture", [&] { return !events.empty(); });
  EXPECT_TRUE(*opened.Result());
  EXPECT_EQ(player.Size(), Vec2(WIDTH, HEIGHT));
  app.Wait(0.5f);
  EXPECT_EQ(player.CurrentTime(), 0) << "it doesn't play by itself";
  // Throws away what was heard before Play, so that positions in the next Read count from the
  // start of the film.
  tap.Read();

  player.Play();
  while (player.IsPlaying()) {
    app.Step();
    FinishWork();  // test frames last no time
    // The step may have ended the film, and then there is no running time to compare the picture
    // with.
    if (!player.IsPlaying()) break;
    EXPECT_NEAR(TimeIn(player.Picture()->Pixels()), player.CurrentTime(), 0.12);
  }
  app.Step();
  EXPECT_EQ(events, "ready finished ");
  const auto heard = tap.Read();
  EXPECT_NEAR(static_cast<double>(heard.size()) / Mixer::RATE, LENGTH, 0.2);
  // Samples are floats here: the wave's peak of 12000 is about 0.37. If nothing is loud, the
  // iterator is the end, near 3 seconds, and the check below fails.
  const auto loud = std::ranges::find_if(heard, [](const auto& sample) { return sample[0] > 0.1f; });
  EXPECT_NEAR(static_cast<double>(loud - heard.begin()) / Mixer::RATE, 1, 0.1);

  player.Seek(2);
  // No frame is stepped after Seek, so CopyPicture itself has to deliver the picture of the new
  // time.
  EXPECT_NEAR(TimeIn(player.CopyPicture()->Pixels()), 2, 0.08) << "it waits for the picture";
  player.Stop();
  player.Play();
  app.Wait(0.5f);
  view.SetActive(false);
  EXPECT_FALSE(player.IsPlaying());
  view.SetActive(true);

  app.ExpectError("can't be played");
  std::ofstream("build/movies/none.mp4") << "nothing";
  const auto refused = player.StartTask(player.Open("build/movies/none.mp4"));
  app.WaitFor("the answer", [&] { return refused.IsCompleted(); });
  EXPECT_FALSE(*refused.Result());

  // Whoever waits may outlive the player, which is gone at the end of this frame.
  TaskHandleOf<bool> late;
  // The handle lives outside the posted function, so it outlasts the player; its task must still
  // complete, with false, or the wait would never be met.
  Engine::Post([&] {
    SceneObject& other = SceneObject::Create("Other");
    late = player.StartTask(other.Add<VideoPlayer>().Open(path));
    other.Destroy();
  });
  app.WaitFor("the answer", [&] { return late.IsCompleted(); });
  EXPECT_FALSE(*late.Result());
}

TEST(MovieCaptureTest, FilmsWhatIsSeenAndHeardAtTheSameTime) {
  fs::create_directories("build/movies");
  const std::string path = "build/movies/captured.mp4";
  TestDriver app({.width = 108, .height = 192, .draws = true});
  // At 30 frames a second, 45 stepped frames are 1.5 seconds of film.
  Time::SetTargetFrameRate(30);
  SceneObject& object = SceneObject::Create("Camera");
  Camera& camera = object.Add<Camera>();
  AudioSource& speaker = object.Add<AudioSource>();
  MovieCapture& capture = object.Add<MovieCapture>();
  capture._camera = camera;
  std::vector<bool> written;
  capture.Written.Add([&](const std::string&, bool is_fine) { written.push_back(is_fine); });
  const auto film = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      app.Step();
      FinishWork();  // test frames last no time
    }
  };
  camera._background = {0, 0, 0.5f, 1};
  // The odd width of 121 is brought down to 120, as the reader finds below.
  ASSERT_TRUE(capture.Begin(path, 121, 150));
  EXPECT_FALSE(capture.Begin(path, 121, 150)) << "it films already";
  film(45);
  // Colour and sound change between the same two frames, so both must turn up at 1.5 seconds in
  // the film.
  camera._background = {1, 1, 0, 1};
  speaker.PlayOneShot(std::make_shared<AudioClip>(AudioClip::Samples(Mixer::RATE, {15000, 15000})));
  film(45);
  EXPECT_TRUE(written.empty());
  capture.End();
  film(2);
  EXPECT_EQ(written, std::vector{true});

  MovieReader reader(path);
  EXPECT_EQ(reader.Width(), 120);
  EXPECT_NEAR(reader.Length(), 3, 0.05);
  // 90 frames at 30 a second last 3 seconds, which the film holds as about 84 pictures at 28 a
  // second.
  EXPECT_NEAR(reader.PictureCount(), 3 * 28, 1);
  double last = 0, seen = 0, heard = 0;
  while (const auto picture = reader.NextPicture()) {
    // Pictures are 1 / 28 = 0.036 seconds apart. A single missing one would make a gap of 0.0714,
    // just over the limit.
    EXPECT_LT(picture->start - last, 0.07) << "no picture is left out";
    last = picture->start;
    // Red is 0 in the blue background and full in the yellow one. Zero in seen means not seen yet.
    if (seen == 0 && picture->pixels[0].r > 128) seen = picture->start;
  }
  while (const auto sound = reader.NextSound())
    for (size_t i = 0; i < sound->samples.size() && heard == 0; ++i)
      if (sound->samples[i][0] > 7000) heard = sound->start + static_cast<double>(i) / Mixer::RATE;
  EXPECT_NEAR(seen, 1.5, 0.04);
  EXPECT_NEAR(heard, seen, 0.04);

  // It ends by itself, and when it is switched off.
  capture._longest = 1;
  for (const bool is_switched_off : {false, true}) {
    written.clear();
    ASSERT_TRUE(capture.Begin(path, 120, 150));
    film(is_switched_off ? 15 : 40);
    object.SetActive(!is_switched_off);
    film(2);
    // Switched on again, since the object is used for another film after the loop.
    object.SetActive(true);
    film(2);
    EXPECT_EQ(written, std::vector{true});
    EXPECT_NEAR(MovieReader(path).Length(), is_switched_off ? 0.5 : 1, 0.06);
  }

  app.ExpectError("can't be written");
  written.clear();
  // Begin still returns true for a folder that doesn't exist; the failure arrives later, as false
  // through Written.
  ASSERT_TRUE(capture.Begin("build/movies/no/such/folder.mp4", 120, 150));
  film(10);
  EXPECT_EQ(written, std::vector{false});
}

// Both have one drawing: the screen shows the film's middle, and nothing is stretched in either.
TEST(MovieCaptureTest, ScreenAndFilmHaveTheSameView) {
  fs::create_directories("build/movies");
  const std::string path = "build/movies/shapes.mp4";
  // One screen is narrower than the 256 by 320 film and one is wider. All are 320 high, so sizes
  // compare pixel for pixel.
  for (const auto& [width, height] : {std::pair(180, 320), std::pair(600, 320)}) {
    TestDriver app({.width = width, .height = height, .draws = true});
    SceneObject& object = SceneObject::Create("Camera");
    MovieCapture& capture = object.Add<MovieCapture>();
    capture._camera = object.Add<Camera>();
    capture._camera->_background = {0, 0, 0, 1};
    auto& square = SceneObject::Create("Square").Add<SpriteRenderer>();
    square._sprite = Sprite::Of(Texture::White());
    square.Owner().SetPosition({0, 0, 2});
    square.Owner().SetLocalScale(Vec3(1 / SpriteRenderer::UNITS / square._sprite->Size().x));
    // Measures the box around the bright pixels. The columns must be those of the picture, or its
    // rows would be cut wrongly; the 1 is added because both outermost pixels count.
    const auto size = [](const auto& pixels, int columns) {  // of what is white
      Vec2 lowest(1e9f), highest(-1e9f);
      for (size_t i = 0; i < pixels.size(); ++i) {
        if (pixels[i].g < 128) continue;
        const Vec2 at(i % static_cast<size_t>(columns), i / static_cast<size_t>(columns));
        lowest = glm::min(lowest, at);
        highest = glm::max(highest, at);
      }
      return highest - lowest + 1.0f;
    };
    app.Step();
    const Vec2 before = size(Renderer::CaptureScreen()->Pixels(), width);
    ASSERT_TRUE(capture.Begin(path, 256, 320));
    app.Step(5);
    const Vec2 meanwhile = size(Renderer::CaptureScreen()->Pixels(), width);
    capture.End();
    app.Step(2);
    const Vec2 filmed = size(MovieReader(path).NextPicture()->pixels, 256);
    for (int side = 0; side < 2; ++side) {
      // The square is one unit wide, two units from the camera. With 30 degrees to either side the
      // view is 4 * tan(30°) = 2.31 units high there, so one unit takes 320 / 2.31 = 138.6 pixels.
      EXPECT_NEAR(before[side], 320 / (4 * std::tan(glm::radians(30.0f))), 2);
      EXPECT_NEAR(meanwhile[side], before[side], 2);
      EXPECT_NEAR(filmed[side], before[side], 3);
    }
  }
}

}  // namespace
}  // namespace engine
