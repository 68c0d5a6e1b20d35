// A figure in the user's own room.
#include "engine/graphics/Light.h"
#include "engine/graphics/WorldRenderer.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "platform/ArSession.h"
#include "platform/Permissions.h"
#include "src/app/Footer.h"
#include "src/browse/AR_FigureMode.h"
#include "src/browse/AR_ObjItem.h"
#include "src/browse/AR_ObjPutPlaceSearchManager.h"
#include "src/browse/AR_ObjPutedEditManager.h"
#include "src/core/VekPath.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/figure/Screenshot.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/SimpleDialog.h"
#include "tests/app/FigureStage.h"

namespace tovrik {
namespace {

// A device whose room is told: a table before the user, above a floor.
class ToldRoom : public platform::CameraDevice {
 public:
  // In metres, like the heights that FeetHeight gives, so the two can be compared directly.
  static constexpr float TABLE = 0.7f;

  ToldRoom() : CameraDevice({0, 1.2f, 0}, {40, 0}, {{0, 1, 0}, Vec3(3)}) {}
  std::shared_ptr<Texture> Picture() override { return Texture::Black(); }
  float FieldOfView() const override { return 60; }
  // Finds nothing until a test sets is_seen, then fills _surfaces whenever it is empty. The floor
  // at height 0 reaches from -3 to 3. The table has its middle at (0, 0.6) and half a side of 0.3,
  // so it covers -0.3 to 0.3 by 0.3 to 0.9 and has the floor beneath it.
  void FindSurfaces() override {
    const auto around = [](Vec2 middle, float half) {
      return std::vector<Vec2>{middle + Vec2(-half, -half), middle + Vec2(half, -half),
                               middle + Vec2(half, half), middle + Vec2(-half, half)};
    };
    if (is_seen && _surfaces.empty()) _surfaces = {{0, around({0, 0}, 3)}, {TABLE, around({0, 0.6f}, 0.3f)}};
  }

  bool is_seen = false;
};

class Ar : public FigureStage {
 protected:
  // This is a plain char pointer, so a literal can't be added to it; one side has to be a
  // std::string first, which is why the tests wrap their literals.
  static constexpr const char* VIEW = "AR_FigureView/UI_Canvas/Safe/";

  void Edit() {
    VekApp::Instance().LoadScene("zr_edit", "EDIT_MODE=ZR_FIGURA2");
    WaitForPage("zr_edit");
    // The scene's arrival isn't enough: the start frame must be reported, the diorama step must
    // have left NONE and the dark loading panel must be gone.
    WaitFor("the editor", [&] {
      return Page().IsStartFrameCmp() && Sub()._now_diorama_step != STEP_ITEMS::NONE &&
             !VekApp::Instance().IsDisplayingDarkLoadingPanel();
    });
    app.Wait(0.5f);
    // This has to follow the loading, since the object is looked up in the scene that has just
    // come.
    Page().MainCamera()._stage = app.Object("Page");  // drawing the scene takes long
  }
  void OpenAr() {
    app.Tap("FigureView/Bottom/AR");
    AcceptWarning();
  }
  // Kept apart from OpenAr for the test that taps the AR button in its own way. It returns once
  // the page is in AR mode and has had half a second to settle.
  void AcceptWarning() {
    TapWhenSeen("OverCanvas/AR_WarningDialog/Window/Buttons/OK");
    WaitFor("the AR view", [&] { return Page().IsArMode(); });
    app.Wait(0.5f);
  }
  EditPage& Page() const { return app.Get<EditPage>("Page"); }
  EditPage_Sub_DioramaEdit& Sub() const { return Page().Sub(); }
  // Follows the page's pointers anew on each call, so it needs an EditPage; the view that is
  // loaded as a scene of its own has to be looked up by name instead.
  AR_Figure::AR_FigureView& View() const { return *Page()._ar_figure_mode->_ar_figure_view; }
  AR_Figure::AR_ObjItem& Item() const { return *View()._obj_put_place_search_manager->GetAR_ObjItem(); }
  bool IsPut() const { return View()._edit_mode == AR_Figure::AR_FigureView::AR_EditMode::ObjPutedEdit; }
  void Tap(const std::string& control) { app.Tap(VIEW + control); }
  // The value is the slider's own, which may differ from the one shown beside it: -3 on the height
  // row reads "-9.00". The step lets the change reach the figure before anything is measured.
  void Slide(const std::string& row, float value) {
    app.Get<Slider>(VIEW + ("Edit/" + row) + "/Slider").SetValue(value);
    app.Step();
  }
  std::string ValueOf(const std::string& row) const {
    return app.Get<RichText>(VIEW + ("Edit/" + row) + "/Value").GetText();
  }
  // Above the room's floor, in its metres.
  float FeetHeight() const {
    // The bounds are in world units. Dividing by the room's scale gives metres, so a figure
    // standing on the table yields 0.7 whatever that scale is.
    return WorldRenderer::BoundsBelow(Item().GetZRObj()->Owner())->Min().y / Units();
  }
  float Units() const { return app.Object("AR_FigureView/Room").LocalScale().x; }
};

TEST(CameraDevice, LooksUpWhereItCanGoNoLower) {
  ToldRoom device;
  const Vec3 figure(0, ToldRoom::TABLE, 0.6f);
  // Thirty small moves, as a finger makes them: 3 degrees each come to 90, and -0.5 each to -15.
  const auto drag = [&](float degrees) {
    for (int i = 0; i < 30; ++i) device.MoveAround(figure, {0, degrees});
  };
  drag(3);
  EXPECT_GT(device.Position().y, ToldRoom::TABLE) << "nobody wants to see the table's legs";
  // The camera has stopped sinking, so the rest of the drag has tilted its forward direction above
  // the horizontal.
  EXPECT_GT((device.Rotation() * Vec3(0, 0, 1)).y, 0.1f);
  const float lowest = device.Position().y;
  // The first 15 degrees back are used up by undoing that tilt, so the height stays; the next 15
  // raise the camera.
  drag(-0.5f);
  EXPECT_NEAR(device.Position().y, lowest, 0.001f) << "first it looks at the figure again";
  drag(-0.5f);
  EXPECT_GT(device.Position().y, lowest + 0.01f);

  drag(3);
  const float low = device.Position().y;
  // After a move from elsewhere the upward look no longer counts as a tilt to be undone, so the
  // same 15 degrees raise the camera at once.
  device.Move({0, 0, -0.05f});  // somebody else's picture, which is kept
  drag(-0.5f);
  EXPECT_GT(device.Position().y, low + 0.01f);
}

TEST_F(Ar, AFigureStandsOnTheTableAndIsPhotographed) {
  Edit();
  // Two taps in a row must still lead to a single warning, which is checked after the surface has
  // been found and two more seconds have passed.
  app.TapAtOnce("FigureView/Bottom/AR", 2);  // asking for the camera takes a while
  AcceptWarning();
  app.TakePicture("ar-search");
  WaitFor("a surface", [&] { return app.IsShown(VIEW + std::string("Search/Explanation/Touch")); });
  app.Wait(2);
  EXPECT_FALSE(app.IsShown("OverCanvas/AR_WarningDialog")) << "once is enough";
  app.TakePicture("ar-found");

  app.Drag(Spot::Units(360, 500), {60, 30});
  EXPECT_FALSE(IsPut()) << "looking around puts nothing down";
  // The opposite drag cancels the first, so the tap that follows meets the view as it was before.
  app.Drag(Spot::Units(360, 500), {-60, -30});
  app.Tap(Spot::Units(360, 560));
  ASSERT_TRUE(IsPut());
  app.Wait(0.5f);
  app.TakePicture("ar-put");

  // Nothing is asserted about the wheel and this drag; their effect shows in the pictures.
  app.Wheel(Spot::Units(360, 700), 3);
  app.Drag(Spot::Units(360, 900), {120, 0});
  Tap("Edit/Bottom/Figure");
  Slide("FigurePanel/Turn", 40);
  app.Wait(0.5f);
  app.TakePicture("ar-figure-panel");
  // Opening one panel has to close the other.
  Tap("Edit/Bottom/Light");
  EXPECT_FALSE(app.IsShown(VIEW + std::string("Edit/FigurePanel")));
  Slide("LightPanel/Direction", 70);
  app.Wait(0.5f);
  app.TakePicture("ar-light-panel");

  Tap("Edit/Bottom/Shutter");
  WaitFor("the photo", [&] { return !Page()._photo_decoration_panel->IsEnd(); });
  app.Wait(0.5f);
  app.TakePicture("ar-photo");
  EXPECT_FALSE(app.IsShown(VIEW + std::string("Edit/Bottom")));
  // The first Back closes the photo and returns to the AR view with the figure still put; the
  // second one leaves AR mode.
  app.Back();
  WaitFor("the AR view again", [&] { return app.IsShown(VIEW + std::string("Edit/Bottom")); });
  EXPECT_TRUE(Item().GetCircleObj()->IsActive());
  EXPECT_FALSE(Page()._aspect_mask_manager->_mask_obj->IsActive()) << "the AR view has a frame of its own";
  app.Back();
  EXPECT_FALSE(Page().IsArMode());
  EXPECT_TRUE(app.IsShown("FigureView/Bottom/AR"));
  app.Wait(0.5f);
  // Undoes what Edit() set on the camera, and two frames pass before the last picture is taken.
  Page().MainCamera()._stage = nullptr;
  app.Step(2);
  app.TakePicture("ar-left");
}

TEST_F(Ar, SlidersMoveTheFigureAndLeaveItsShadowOnTheTable) {
  const auto room = std::make_shared<ToldRoom>();
  // The same room is handed out each time, so setting is_seen below reaches the device that the
  // view is using. It must be in place before AR is opened.
  platform::CameraDevice::SetKinds({{"", [&] { return room; }}});
  Edit();
  OpenAr();
  EXPECT_TRUE(app.IsShown(VIEW + std::string("Search/Explanation/Search")));
  app.Tap(Spot::Units(360, 640));
  EXPECT_FALSE(IsPut()) << "there is nothing to put it on";
  room->is_seen = true;
  app.Step(3);
  EXPECT_TRUE(app.IsShown(VIEW + std::string("Search/Explanation/Touch")));
  Tap("Search/Reset");
  EXPECT_FALSE(IsPut()) << "a control's tap is its own";
  // Gives the search some frames to find the surfaces again after the reset.
  app.Step(3);
  app.Tap(Spot::Units(360, 640));
  ASSERT_TRUE(IsPut());
  EXPECT_NEAR(FeetHeight(), ToldRoom::TABLE, 0.002f) << "the nearest surface is the table";

  struct Case {
    const char* row;
    float value;
    const char* label;
    float feet;  // above the table, in units
  };
  // The cases build on each other. Height -3 lowers the feet by 0.9 units, and 0 brings them back
  // before the size changes. Size 2 gives a scale of 4 and leaves the feet on the table, so the
  // figure grows from its feet; that scale is still in force after the loop.
  for (const Case& each : {Case{"FigurePanel/Height", -3, "-9.00", -0.9f},
                           {"FigurePanel/Height", 0, "0.00", 0},
                           {"FigurePanel/Size", 2, "4.00", 0},
                           {"FigurePanel/Turn", 90, "90.00", 0}}) {
    Slide(each.row, each.value);
    EXPECT_EQ(ValueOf(each.row), each.label);
    // The difference is in metres, and multiplying by Units() turns it into the units of the case.
    EXPECT_NEAR((FeetHeight() - ToldRoom::TABLE) * Units(), each.feet, 0.02f) << each.row;
    // The shadow stays at table height even while the figure is sunk below it.
    EXPECT_NEAR(Item().GetShadowObj()->Position().y / Units(), ToldRoom::TABLE, 1e-3f);
  }
  EXPECT_EQ(Item().GetZRObj()->Owner().LocalScale(), Vec3(4));
  EXPECT_EQ(Item().GetShadowObj()->LocalScale(), Item()._default_shadow_scale * 4.0f);
  Slide("LightPanel/Power", 5);
  EXPECT_FLOAT_EQ(View()._obj_puted_edit_manager->_ar_light->_intensity, 0.5f);
  app.Tap(VIEW + std::string("Edit/Side/SceneLight"));
  EXPECT_FALSE(View()._obj_puted_edit_manager->_scene_light->IsActive());

  // Taken up and put down again, it begins anew.
  Tap("Edit/Release");
  EXPECT_FALSE(Item().IsActiveAndEnabled());
  app.Wait(0.5f);
  app.Tap(Spot::Units(360, 640));
  ASSERT_TRUE(IsPut());
  // The scale of 4 and the switched-off scene light must not outlive the release.
  EXPECT_EQ(Item().GetZRObj()->Owner().LocalScale(), Vec3(1));
  EXPECT_TRUE(View()._obj_puted_edit_manager->_scene_light->IsActive());
  EXPECT_NEAR(FeetHeight(), ToldRoom::TABLE, 0.002f);
  app.Back();
  OpenAr();
  EXPECT_FALSE(IsPut());
}

TEST_F(Ar, WithoutArOrPermissionTheUserIsTold) {
  platform::ArSession::SetSupported(false);
  Edit();
  app.Tap("FigureView/Bottom/ARUnsupported");
  EXPECT_TRUE(VekApp::Instance().Footer()->GetSimpleDialog()->IsActive());
  app.Back();

  // Leaves the edit page, so that the next Edit() builds it anew under the changed support and
  // permission.
  VekApp::Instance().LoadScene("figure_stage");
  WaitForPage("figure_stage");
  platform::ArSession::SetSupported(true);
  platform::Permissions::Set(platform::Permissions::CAMERA, platform::Permission::Denied);
  Edit();
  app.Tap("FigureView/Bottom/AR");
  WaitToSee("GotoCameraSettingViewWindow");
  EXPECT_FALSE(Page().IsArMode());
}

TEST_F(Ar, APageOfItsOwnLoadsTheFigure) {
  VekApp::Instance().LoadScene("AR_figure", "ZR_NAME=,POSE_NAME=");
  WaitForPage("AR_figure");
  auto& view = app.Get<AR_Figure::AR_FigureView>("AR_FigureView");
  WaitFor("the figure", [&] { return view._obj_put_place_search_manager->GetAR_ObjItem()->IsLoadEnd; });
  app.Back();
  WaitForPage("figure_stage");

  // One who leaves before it's there leaves nothing behind.
  VekApp::Instance().LoadScene("AR_figure");
  // Waits for the scene alone and not for IsLoadEnd, so that EndAR comes while the figure may
  // still be loading.
  WaitFor("the page", [] { return VekApp::GetActiveScene() == "AR_figure"; });
  app.Get<AR_Figure::AR_FigureView>("AR_FigureView").EndAR();
  app.Wait(2);
  // Two seconds later a figure that arrived late would be found here, and each one fails the test
  // with its path.
  for (const ZRObj* figure : app.Object("AR_FigureView").GetAllBelow<ZRObj>(true))
    ADD_FAILURE() << figure->Owner().Path();
}

}  // namespace
}  // namespace tovrik
