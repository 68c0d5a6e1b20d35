// Takes the pictures of the store's page, with taps and drags alone, as any user could. They aren't run with
// the others, and each in a process of its own:
//
//   build/sanitize/tests/app_tests --gtest_also_run_disabled_tests --gtest_filter='StorePictures.*Fox*'
#include "engine/core/Work.h"
#include "engine/video/MovieCapture.h"
#include "src/core/VekPath.h"
#include "src/editor/CaptureManager.h"
#include "src/editor/tools/DioramaBaseSelectScroller.h"
#include "src/figure/Screenshot.h"
#include "tests/app/InEditor.h"

namespace tovrik {
namespace {

// Holds the gestures from which the pictures are composed. A diorama is opened on its base, filled
// with figures and props, and then viewed with Turn, Shift and Zoom before the shutter is pressed.
// Distances are in the interface's units and not in pixels. The gestures build on each other, so
// changing one number moves everything that comes after it.
class StorePictures : public Editor {
 protected:
  // This is relative, so the process has to be started in the folder that contains docs.
  static constexpr const char* FOLDER = "docs/store/";

  void OpenOn(const std::string& base) {
    Edit("EDIT_MODE=ZR_DIORAMA_EDIT,SLOT_NUM=-1");
    app.Back();  // the sheet of figures
    app.Wait(0.4f);
    Tap("Header/Steps/Base");
    app.Wait(0.6f);
    auto& list = app.Get<DioramaBaseSelectScroller>("Diorama/DioramaSelect/Scroll View");
    // The list may have no cell yet for an entry that is far away. A cell that exists must also
    // lie left of 660 units, so that the tap lands on it.
    const auto is_seen = [&] {
      const Ref<SceneObject> cell = list.FindItemView(base);
      return cell && app.PixelsAt(*cell).x < 660 * app.PixelsPerUnit();
    };
    // Scrolls on by 200 units at a time until the cell is in reach. The base must be in the list,
    // because nothing else ends this loop.
    while (!is_seen()) {
      app.Drag(list, {-200, 0});
      app.Wait(0.6f);
    }
    app.Tap(*list.FindItemView(base));
    app.Wait(1);
  }
  // Adds one figure or prop from the sheet, which it opens if it isn't there yet. Pose 0 leaves
  // the figure in the pose it comes with. The order of the calls decides the index in Objects():
  // the second one placed is Objects()[1].
  void Place(const std::string& package, int pose = 0) {
    if (!app.IsShown("Dialog-DioramaFigure/Panel")) Tap("Layers/Add");
    auto& sheet = app.Get<AddZRObjDialog>("Dialog-DioramaFigure");
    WaitFor("the list", [&] { return static_cast<bool>(sheet._scroller->FindItemView(package)); });
    app.Wait(0.5f);
    app.Drag("Dialog-DioramaFigure/Panel/Grabber", {0, 500});
    app.Wait(0.5f);
    app.Tap(*sheet._scroller->FindItemView(package));
    app.Wait(1);
    if (pose > 0) TakePose(pose);
    app.Wait(1);
  }
  // Unlocks it where it's locked.
  void TakePose(int number) {
    const std::string pose =
        std::string(POSES) + "/Scroll View/Viewport/Content/BaseObj[" + std::to_string(number) + "]";
    Tap(pose);
    app.Wait(0.6f);
    // The first tap on a locked pose just brings up the offer to release it. After that the pose
    // has to be tapped again to be taken.
    if (app.IsShown("ReleaseItemDialog/Window")) {
      app.Tap("ReleaseItemDialog/Window/Buttons/Release");
      TapWhenSeen("DoneDialog/Window/Close");
      app.Wait(1);
      Tap(pose);
    }
    app.Wait(1);
  }
  void Turn(Vec2 way) { app.Drag(Spot::Units(360, 800), way); }
  // The fingers start 100 units apart and end 100 + units apart, so Zoom(590) spreads them to 690.
  // The argument must stay above -100.
  void Zoom(float units) {
    app.Pinch(Spot::Units(360, 800), 100, 100 + units);
    app.Wait(0.5f);
  }
  void WalkUp(float steps) {  // to what stands in the user's room
    app.Wheel(Spot::Units(360, 600), steps);
    app.Wait(0.5f);
  }
  // Moves two fingers side by side in 20 equal parts: a way of 40 units advances by 2 in each
  // frame. Their distance stays the same, so the gesture isn't also a pinch.
  void Shift(Vec2 way) {  // with two fingers
    constexpr int FRAMES = 20;
    const std::array<Vec2, 2> fingers{Vec2(300, 700) * app.PixelsPerUnit(),
                                      Vec2(420, 700) * app.PixelsPerUnit()};
    for (int i = 0; i <= FRAMES; ++i) {
      const Vec2 moved = way * app.PixelsPerUnit() * (static_cast<float>(i) / FRAMES);
      // Both fingers are set before the step, so the app sees them move in the same frame. Round 0
      // puts them down at their starting points.
      for (int finger = 0; finger < 2; ++finger)
        (i == 0 ? &Input::TouchDown : &Input::TouchMove)(finger,
                                                         fingers[static_cast<size_t>(finger)] + moved);
      app.Step();
    }
    for (int finger = 0; finger < 2; ++finger)
      Input::TouchUp(finger, fingers[static_cast<size_t>(finger)] + way * app.PixelsPerUnit());
    app.Wait(0.3f);
  }
  void BlurBackground(bool is_deep = false) {
    Tap("TakePhoto/Bottom/Focus");
    app.Wait(0.5f);
    Tap("DOFPanel/Switch");
    if (is_deep) app.Drag("DOFPanel/Aperture/Slider", {-48, 0});  // all of a large figure is sharp
    // Closes the panel, which would otherwise lie over the controls used next.
    app.Back();
    app.Wait(0.5f);
  }
  void Photograph(const std::string& shutter, const std::string& name) {
    constexpr size_t LARGEST = 400'000;
    app.Tap(shutter);
    app.Wait(1);
    TapWhenSeen("layout/Top/OkBtn");
    app.Wait(0.5f);
    app.Tap("layout/Save/AlbumButton");
    TapWhenSeen("DoneDialog/Window/Close");
    const std::string folder = Screenshot::GetPhotographingFolderPath();
    // There must be exactly one photo, or it would be unclear which one to take. This is why each
    // test needs a process of its own. A failed ASSERT leaves this function but not the test that
    // called it.
    const auto files = VekPath::GetFindFileList(folder, true, "Tovrik_.*\\.png$");
    ASSERT_EQ(files.size(), 1u);
    const auto photo = Texture::FromFile(folder + "/" + files.front());
    ASSERT_TRUE(photo);
    // Lowers the quality in steps of 4, so 92, 88, 84 and so on, until the picture has at most
    // 400,000 bytes.
    int quality = 92;
    std::string picture = photo->EncodeJpeg(quality);
    while (picture.size() > LARGEST) picture = photo->EncodeJpeg(quality -= 4);
    platform::Storage::WriteFile(FOLDER + name, picture);
  }
};

TEST_F(StorePictures, DISABLED_FriendsWaveOnAForestPath) {
  OpenOn("Diorama_Forest_S");
  Tap("Diorama/NextStep");
  Place("Mano_tan", 2);
  Place("Kit_sune", 2);
  // Objects()[1] is the second one placed above. Its position is projected to the screen anew, so
  // the drag begins on the figure itself.
  app.Drag(At(Objects()[1]->Owner().Position()), {4, -52});  // beside the other: both are sharp
  Tap("Header/Steps/Props");
  Place("Robo_pup");
  app.Drag(At(Objects()[2]->Owner().Position()), {40, -12});
  Tap("ObjectMenu/Main/Right/Close");
  Tap("Header/Steps/Photo");
  Turn({0, 135});
  Shift({12, 0});
  Zoom(590);
  BlurBackground();
  Photograph("TakePhoto/Bottom/Shutter", "forest.jpg");
}

TEST_F(StorePictures, DISABLED_AGuardStandsOnTheRoof) {
  OpenOn("Diorama_Roof_top_S");
  Tap("Diorama/NextStep");
  Place("Gran_dol", 3);
  Tap("ObjectMenu/Main/Right/Close");
  Tap("Header/Steps/Photo");
  Turn({-150, 170});
  Shift({0, -115});
  Zoom(380);
  BlurBackground(true);
  Photograph("TakePhoto/Bottom/Shutter", "roof.jpg");
}

TEST_F(StorePictures, DISABLED_AFoxSleepsOnTheUsersTable) {
  const std::string view = "AR_FigureView/UI_Canvas/Safe/Edit/";
  Edit("EDIT_MODE=ZR_FIGURA2,ZR_NAME=Kit_sune");
  Tap("FigureView/Bottom/Pose");
  Tap("Posing/NotSelected/Poses");
  app.Wait(0.7f);
  app.Drag("Dialog-PoseSelect_Canvas/Panel/Grabber", {0, 500});
  app.Wait(0.7f);
  TakePose(5);
  Tap("Posing/Main/OK");
  Tap("FigureView/Bottom/AR");
  TapWhenSeen("OverCanvas/AR_WarningDialog/Window/Buttons/OK");
  app.Wait(4);  // it finds the table
  app.Tap(Spot::Units(480, 670));
  app.Wait(0.6f);
  // The way to the table is split into 5, 4 and 2 steps of the wheel, with turns and shifts in
  // between that bring the figure back into view.
  WalkUp(5);
  Turn({0, 60});
  Shift({-230, 0});
  WalkUp(4);
  Turn({170, 0});
  Shift({30, -60});
  Tap(view + "Bottom/Figure");
  app.Drag(view + "FigurePanel/Turn/Slider", {45, 0});
  // The same button that opened the panel closes it again, which clears the view for the last
  // gestures.
  Tap(view + "Bottom/Figure");
  Shift({-15, -40});
  WalkUp(2);
  Photograph(view + "Bottom/Shutter", "table.jpg");
}

TEST_F(StorePictures, DISABLED_TheCameraComesNearerToAShow) {
  const std::string patterns = "AutoCamera/Controls/Patterns/List/Viewport";
  OpenOn("Diorama_Stage_M");
  Tap("view_model");  // from the front: who is placed looks at the camera
  app.Wait(0.6f);
  Tap("Diorama/NextStep");
  Place("Mano_tan", 3);
  Tap("Header/Steps/Props");
  Place("Robo_pup");
  Place("Robo_pup");
  Tap("ObjectMenu/Main/Right/Close");
  Tap("Header/Steps/Photo");
  Tap("TakePhoto/Setting/Open/Auto");
  app.Wait(1.5f);
  app.Drag(patterns, {-420, 0});
  app.Wait(0.5f);
  Tap(patterns + "/Content/Item[4]");
  Page().MainCamera()._stage = nullptr;
  app.Tap("TakePhoto/Bottom/Capture/Start");
  const MovieCapture& film = *Page()._capture_manager->_capture;
  // The length is taken from the film and not from a clock, so a slow machine still records six
  // seconds. Background work is finished after each frame, before the next one adds more.
  while (film.Seconds() < 6) {
    app.Step();
    FinishWork();
  }
  app.Tap("TakePhoto/Bottom/Capture/Stop");
  WaitToSee("SaveMovieManager/Safe/Movie/Player/View/Screen");
  // Without this option copy_file fails when a film from an earlier run is there.
  std::filesystem::copy_file(film.LastPath(), FOLDER + std::string("show.mp4"),
                             std::filesystem::copy_options::overwrite_existing);
}

}  // namespace
}  // namespace tovrik
