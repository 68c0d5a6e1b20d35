// Films of the editor's scene, from the button to the album.
#include "engine/anim/Animator.h"
#include "engine/core/Work.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/video/MovieCapture.h"
#include "engine/video/MovieReader.h"
#include "platform/Permissions.h"
#include "src/app/Footer.h"
#include "src/core/VekPath.h"
#include "src/editor/CaptureManager.h"
#include "src/editor/tools/ZR_AutoCamera.h"
#include "src/figure/Screenshot.h"
#include "src/figure/ZRBoneObj.h"
#include "tests/app/InEditor.h"

namespace tovrik {
namespace {

TEST(Filming, MoviesAreFourByFiveOnAnyScreen) {
  // The rate compares the shape of the screen with 4:5. On upright and square screens x is (width
  // / height) / 0.8, so 1080 by 2340 gives 0.4615 / 0.8 = 0.5769. On wide ones y is the inverse,
  // 0.8 / 2.1667 = 0.3692. Small screens limit the height: 626 gives a width of 500.8, cut to 500.
  const struct {
    Vec2 screen;
    int width, height;
    Vec2 rate;
  } cases[] = {
      {{1080, 2340}, 600, 750, {0.5769f, 1}}, {{2340, 1080}, 600, 750, {1, 0.3692f}},
      {{1080, 1080}, 600, 750, {1.25f, 1}},   {{360, 640}, 512, 640, {0.7031f, 1}},
      {{350, 626}, 500, 626, {0.699f, 1}},
  };
  for (const auto& each : cases) {
    const CaptureManager::Size size = CaptureManager::SizeFor(each.screen);
    EXPECT_EQ(size.width, each.width);
    EXPECT_EQ(size.height, each.height);
    EXPECT_NEAR(size.water_mark_rate.x, each.rate.x, 0.001f);
    EXPECT_NEAR(size.water_mark_rate.y, each.rate.y, 0.001f);
  }
}

class InStudio : public Editor {
 protected:
  static constexpr const char* CAPTURE = "TakePhoto/Bottom/Capture";

  // Leads through the editor with one figure to the automatic camera, where the button for filming
  // appears. Each test begins there.
  InStudio() {
    Edit("EDIT_MODE=ZR_DIORAMA_EDIT,SLOT_NUM=-1");
    Add("Mano_tan");
    Tap("Header/Steps/Photo");
    Tap("TakePhoto/Setting/Open/Auto");
    WaitToSee(std::string(CAPTURE) + "/Start");
  }
  CaptureManager& Capture() { return *Page()._capture_manager; }
  // Starts a film and lets it run, but doesn't stop it. That is left to the stop button, a pause,
  // a limit, a failure or the end of the camera's move.
  void Film(float seconds, bool is_scene_seen = false) {  // drawing it takes long
    if (is_scene_seen) Page().MainCamera()._stage = nullptr;
    app.Tap(std::string(CAPTURE) + "/Start");
    for (float time = 0; time < seconds; time += 1.0f / 30) {
      app.Step();
      FinishWork();  // test frames last no time
    }
    // Drawing the scene is switched off again whether or not this film showed it.
    Page().MainCamera()._stage = app.Object("Page");
  }
  void WaitForDialog() {
    WaitToSee("SaveMovieManager/Safe/Movie/Player/View/Screen");
    app.Wait(0.6f);  // its buttons don't take what was meant for others
  }
  void CloseMessage() {
    TapWhenSeen("DoneDialog/Window/Close");
    app.Wait(0.5f);
  }
  static std::vector<std::string> AlbumFiles() {
    return VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, ".*");
  }
  size_t CountOnDevice() const {
    const std::filesystem::path folder = device.folder / "Pictures/Tovrik";
    // The folder may not exist before the first film is saved, and iterating over a missing folder
    // would throw.
    return std::filesystem::exists(folder)
               ? static_cast<size_t>(std::distance(std::filesystem::directory_iterator(folder), {}))
               : 0;
  }
};

TEST_F(InStudio, AMovieIsFilmedPlayedAndKept) {
  Capture()._timer_view->SetLimitTimeForSecond(1);  // the film goes on until it is stopped
  Film(1.2f, true);
  EXPECT_EQ(app.TextOf("TakePhoto/Timer"), "00:01");
  EXPECT_FALSE(app.IsShown("TakePhoto/Bottom/Shutter"));
  EXPECT_FALSE(VekApp::Instance().FooterObj()->IsActive());
  TakePicture("Filming");
  auto& mark = app.Get<CaptureWaterMarkView>("WaterMark");
  mark.ShowWaterMark("„Mano-tan aus der Laternenstadt“, Beispielwelt von Tovrik (CC0)");
  const Bounds logo = mark._water_mark_image->WorldBounds(), text = mark._copyright_back->WorldBounds();
  // Even a long text must end to the left of where the logo begins.
  EXPECT_LE(text.center.x + text.extents.x, logo.center.x - logo.extents.x);
  app.Tap(std::string(CAPTURE) + "/Stop");
  WaitForDialog();
  app.TakePicture("Filming.saving");

  MovieReader movie(Capture().GetCaptuerLastFilePath());
  EXPECT_EQ(Vec2(movie.Width(), movie.Height()), Vec2(600, 750));
  EXPECT_NEAR(movie.Length(), 1.2, 0.3);
  // About 28 pictures are expected for each second, so 1.2 seconds make some 34.
  EXPECT_NEAR(movie.PictureCount(), movie.Length() * 28, 2);

  app.Tap("SaveMovieManager/Safe/Movie/Player/Bar/Start");
  app.Wait(1);
  app.Tap("SaveMovieManager/Safe/Movie/Player/Bar/Pause");
  app.Tap("SaveMovieManager/Safe/Buttons/Album");
  CloseMessage();
  EXPECT_EQ(AlbumFiles().size(), 3u) << "movie, record and thumbnail";
  EXPECT_FALSE(app.IsShown("SaveMovieManager/Safe/Buttons/Album")) << "once is enough";

  // Permission is granted beforehand, so that saving to the device goes straight to its message.
  platform::Permissions::Set(platform::Permissions::WRITE_GALLERY, platform::Permission::Granted);
  app.Tap("SaveMovieManager/Safe/Buttons/Device");
  CloseMessage();
  EXPECT_EQ(CountOnDevice(), 1u);
  app.TakePicture("Filming.saved");

  app.Tap("SaveMovieManager/Safe/Bar/Back");
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("SaveMovieManager"));
  EXPECT_TRUE(app.IsShown("TakePhoto/Bottom/Shutter"));
  EXPECT_TRUE(app.IsShown(std::string(CAPTURE) + "/Start")) << "ready for the next one";
  TakePicture("Filming.again");
  // From the automatic camera, going back leads to the photo view, not out of the editor.
  app.Back();
  WaitToSee("TakePhoto/Setting/Open/Auto");
  EXPECT_TRUE(app.IsShown("Header/Bar/Back"));
}

TEST_F(InStudio, AMovieHasTheWholeMoveAndIsNotLostUnasked) {
  Own(ItemType::Stamp, 1, 0, 1);
  // A photo is taken, given a stamp and thrown away first, so that the record of the later movie
  // would show if the stamp had been carried over.
  app.Tap("TakePhoto/Bottom/Shutter");
  app.Wait(0.7f);
  Tap("Top/StampBtn");
  Tap("Catalogue/List/Viewport/Content/Stamp[1]");
  for (int i = 0; i < 2; ++i) {
    app.Back();
    app.Wait(0.5f);
  }
  Tap("LeaveDialog/Window/NotSave");

  ZR_AutoCamera& player = *Page()._zr_autoCamera;
  // Looked up at every call, so that no Animator from before a change is held on to.
  const auto work = [&]() -> Animator& { return *player.Owner().GetBelow<CameraSyncEx>()->Get<Animator>(); };
  app.Tap(*player._pattern_manager->GetScrollContentObj()->Child(2));
  app.Wait(2.3f);
  // The place is noted while the button is there. The late tap below goes to these pixels, because
  // by then there may be no button to find by name.
  const Vec2 stop = app.PixelsAt(std::string(CAPTURE) + "/Start");
  Film(0.2f);
  // The move had been running for 2.3 seconds before; being near its start again shows that
  // filming begins it anew.
  EXPECT_LT(work().NormalisedTime(), 0.1f);
  work().SetSpeed(6);
  WaitFor("the move's end", [&] { return app.IsShown("SaveMovieManager"); });
  app.Tap(Spot::Pixels(stop.x, stop.y));  // just too late
  EXPECT_GE(work().NormalisedTime(), 1) << "it doesn't begin again";
  // 0.2 seconds pass at normal speed and the remaining 8.8 of the move at six times that: 0.2 +
  // 1.47 = 1.67 seconds.
  EXPECT_NEAR(MovieReader(Capture().GetCaptuerLastFilePath()).Length(), 0.2 + 8.8 / 6, 0.2);
  app.Wait(0.6f);
  app.TakePicture("Filming.whole");

  const std::string question = "SaveMovieCanvas/LeaveDialog/Window/";
  app.Back();
  app.Wait(0.5f);
  app.TakePicture("Filming.leaving");
  // Closing the question keeps the movie, so going back once more asks again, and this time it is
  // saved.
  Tap(question + "Close");
  app.Tap("SaveMovieManager/Safe/Bar/Back");
  app.Wait(0.5f);
  Tap(question + "Save");
  CloseMessage();
  EXPECT_FALSE(app.IsShown("SaveMovieManager"));
  const auto entries =
      VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, "^Tov.*json$");
  // Must stop the test if it fails, as front() needs an entry.
  ASSERT_EQ(entries.size(), 1u);
  const auto data = Screenshot::ReadPhotographingData(VekPath::GetFileNameWithoutExtension(entries.front()));
  EXPECT_TRUE(data->decoration_data.stamp_id_list.empty()) << "that was on the photo";

  app.Tap(*player._pattern_manager->GetRestartButtonObj());
  app.Wait(0.5f);
  EXPECT_TRUE(app.IsShown(std::string(CAPTURE) + "/Start"));
  EXPECT_TRUE(app.IsShown("TakePhoto/AutoView/End"));
}

TEST_F(InStudio, FailuresAreToldAndLeaveNothingBehind) {
  Film(0.5f);
  // Pausing ends the film but keeps what was filmed, so the dialog comes with a movie of half a
  // second.
  Engine::SetPaused(true);
  Engine::SetPaused(false);
  WaitForDialog();
  EXPECT_NEAR(MovieReader(Capture().GetCaptuerLastFilePath()).Length(), 0.5, 0.2)
      << "the background ends a movie in order";

  platform::Permissions::Set(platform::Permissions::WRITE_GALLERY, platform::Permission::Denied);
  app.Tap("SaveMovieManager/Safe/Buttons/Device");
  CloseMessage();
  EXPECT_EQ(CountOnDevice(), 0u);
  EXPECT_FALSE(app.IsShown("SaveMovieManager/Safe/Buttons/DeviceUsed")) << "it isn't saved";
  {
    // The disk is full only within these braces. The message has to appear before they close, and
    // no file may be left of the attempt.
    const FullDisk full;
    app.Tap("SaveMovieManager/Safe/Buttons/Album");
    WaitToSee("DoneDialog/Window/Close");
    EXPECT_TRUE(AlbumFiles().empty());
  }
  CloseMessage();
  // The failed attempt must not have used up the button, as success does.
  app.Tap("SaveMovieManager/Safe/Buttons/Album");  // there is room again
  CloseMessage();
  EXPECT_EQ(AlbumFiles().size(), 3u);
  EXPECT_TRUE(app.IsShown("SaveMovieManager/Safe/Buttons/AlbumUsed"));
  app.Back();
  app.Wait(0.5f);

  app.ExpectError("can't be written");
  {
    const FullDisk full;
    // Here the film itself can't be written, so another dialog comes, and cancelling it leads back
    // to the start button.
    Film(0.5f);  // it ends by itself
    WaitToSee("SimpleDialog/Window/Buttons/Cancel");
  }
  app.TakePicture("Filming.full");
  app.Tap("SimpleDialog/Window/Buttons/Cancel");
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("SaveMovieManager"));
  EXPECT_TRUE(app.IsShown(std::string(CAPTURE) + "/Start"));

  // By itself when its time is over.
  Film(0.2f);
  // Set while the film is running, and counted from its beginning: the 0.2 seconds already filmed
  // are part of the one second. Unlike the limit given to _timer_view in the first test, this one
  // ends the film.
  Capture().SetLimitTimeForSecond(1);
  WaitForDialog();
  EXPECT_NEAR(MovieReader(Capture().GetCaptuerLastFilePath()).Length(), 1, 0.1);
}

}  // namespace
}  // namespace tovrik
