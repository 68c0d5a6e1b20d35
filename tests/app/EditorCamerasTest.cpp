/*
 * Drives the editor's cameras by simulated taps, drags and pinches and checks where the eye ends
 * up and what it looks at. The fixture writes a diorama to a JSON file, opens the editor scene on
 * it and changes to the wanted step. A test then takes the sight before and after an action and
 * compares the two within a small tolerance. Drawing the world is switched off apart from
 * pictures, and the tests read the fields of the page and its tools directly, so they depend on
 * those staying reachable.
 */
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/CameraSetView.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/editor/tools/LightController.h"
#include "src/editor/tools/ZR_AutoCamera.h"
#include "src/figure/MeshHitData.h"
#include "src/figure/ZRBoneObj.h"
#include "src/photo/Stamp2CreateManager.h"
#include "src/photo/Stamp2EditManager.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

constexpr const char* SCENE = "zr_edit";

// The editor with one figure.
class EditorCameras : public InSampleWorld {
 protected:
  // The step can be changed only after Open, because Page() needs a loaded editor. Others are
  // appended behind Mano_tan, so that Figure(), which takes the front of the list, still means
  // her. The saved diorama has a single camera and a single stamp; tests rely on both. The wait at
  // the end lets the change of step settle before a sight is taken.
  void OpenDiorama(STEP_ITEMS step, std::vector<ZRObj::SNAPSHOT_MODEL> others = {}) {
    ZRDiorama::MODEL model;
    model._zr_bg_snapshot_model = std::make_shared<ZRObj::SNAPSHOT_MODEL>(ZRObj::SNAPSHOT_MODEL{
        .zr_package_name = "Diorama_Training_room_XS", .scale = Vec3(1), .rot = NO_ROTATION});
    model._zr_obj_snapshot_model_list = {
        {.zr_package_name = "Mano_tan", .pos = {0.5f, 0, 0}, .scale = Vec3(1), .rot = NO_ROTATION}};
    std::ranges::move(others, std::back_inserter(model._zr_obj_snapshot_model_list));
    model.cam_list = {
        {.position = {2, 2, 3}, .rotation = NO_ROTATION, .fov = 60, .look_at_pos = {0.5f, 0.5f, 0}}};
    model.i_stamp_model_list = {{.stamp_id = 1, .pos = {180, 960, 0}, .scale = Vec3(1), .rot_z = 0}};
    const std::string path = (device.folder / "diorama.json").string();
    platform::Storage::WriteFile(path, ToJson(model));
    Open(SCENE, "EDIT_MODE=ZR_DIORAMA_EDIT,ZR_DIORAMA_JSON_PATH=" + path);
    Page().Sub().ChangeDioramaStep(step);
    DrawWorld(false);
    app.Wait(0.5f);
  }
  // It takes long here.
  static void DrawWorld(bool is_drawn) {
    // A stage of null draws the world; the input canvas in its place leaves the world out.
    Page().MainCamera()._stage = is_drawn ? nullptr : Page()._input_canvas;
  }
  // Leaves drawing off afterwards, even if it was on before the call.
  void TakePicture(const std::string& name) {
    DrawWorld(true);
    app.TakePicture(name);
    DrawWorld(false);
  }
  // Looks the page up anew at each call, so it stays right when a test opens the editor twice.
  // With no editor open, front() of the empty list would be undefined.
  static EditPage& Page() { return *Scenes::GetAll<EditPage>().front(); }
  static SceneObject& Eye() { return Page().MainCamera().Owner(); }
  // Where the eye is, and what it sees straight ahead.
  static std::pair<Vec3, Vec3> Sight() { return {Eye().Position(), Eye().Forward()}; }
  // The directions are unit vectors, so a difference of 0.001 is about 0.06 degrees; positions may
  // differ by 0.001 units.
  static bool IsSame(const std::pair<Vec3, Vec3>& a, const std::pair<Vec3, Vec3>& b) {
    return glm::distance(a.first, b.first) < 0.001f && glm::distance(a.second, b.second) < 0.001f;
  }
  ZRObj& Figure() { return *Page().Sub()._zr_diorama->_zr_obj_list.front(); }
};

// Each view has an eye of its own. Dragging in the second view must leave the first as it was, and
// turning the first with the cube must leave the second as it was dragged.
TEST_F(EditorCameras, KeepThreeViewsAndTurnWithTheCube) {
  OpenDiorama(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  const Stamp2CreateManager& stamps =
      *Page()._photo_decoration_panel->_stamp_edit_manager->_stamp_create_manager;
  ASSERT_EQ(stamps.GetStampNum(), 1) << "the diorama's own";
  const Ref<SceneObject> stamp = stamps.Owner().Child(1);  // the first is there to be copied
  WaitFor("its picture", [&] { return stamp->Get<Image>()->IsEnabled(); });
  // The saved {180, 960} comes out as {-180, 320}, shifted by 360 and 640: the saved place and the
  // local one count from different origins.
  EXPECT_LT(glm::distance(stamp->LocalPosition(), Vec3(-180, 320, 0)), 0.1f) << "no photo was taken yet";
  const auto& views = Page()._multi_camera_base->_toggle_list;
  const auto first = Sight();
  app.Tap(*views[1]);
  // Only one camera was saved, so a view that nobody has touched yet shows the same sight as the
  // first.
  EXPECT_TRUE(IsSame(Sight(), first));
  app.Drag(Spot::Units(500, 500), {150, 40});
  const auto turned = Sight();
  EXPECT_FALSE(IsSame(turned, first));
  app.Tap(*views[0]);
  EXPECT_TRUE(IsSame(Sight(), first));

  // The eye is back at the first sight here, so this is its present radius around the look
  // position. The cube may swing the eye round that point but not bring it nearer or farther.
  const float distance = glm::distance(first.first, Page()._cam_look_pos);
  app.Tap(*Page()._cam_view_ctrl);
  app.Wait(0.5f);
  const Vec3 forward = Eye().Forward();
  // The largest component of a unit vector is 1 only if it lies along an axis: {0, 0, -1} gives 1,
  // while {0.6, 0, -0.8} gives 0.8. This accepts whichever side of the cube was tapped.
  EXPECT_NEAR(std::max({std::abs(forward.x), std::abs(forward.y), std::abs(forward.z)}), 1, 0.001f);
  EXPECT_NEAR(glm::distance(Eye().Position(), Page()._cam_look_pos), distance, 0.001f);

  app.Tap(*views[1]);
  EXPECT_TRUE(IsSame(Sight(), turned));
}

TEST_F(EditorCameras, TurnWithTheDeviceWhereItCanTell) {
  OpenDiorama(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  EXPECT_FALSE(app.IsShown("TakePhoto/Setting/Open/Gyro"));

  // The rate has to be there before the editor opens again: the first opening, without one, showed
  // no gyro button.
  Input::SetRotationRate({0, 1, 0});
  OpenDiorama(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  const auto still = Sight();
  app.Step(3);
  // A turning device alone moves nothing; the eye follows only once the button is tapped.
  EXPECT_TRUE(IsSame(Sight(), still));
  app.Tap("TakePhoto/Setting/Open/Gyro");
  app.Step(3);
  EXPECT_FALSE(IsSame(Sight(), still));

  // The gyro mode stays on. Only the rate goes to zero, or the eye would drift off the axis that
  // the cube turns it to.
  Input::SetRotationRate(Vec3(0));
  app.Tap(*Page()._cam_view_ctrl);
  app.Wait(0.5f);
  const Vec3 forward = glm::abs(Eye().Forward());
  EXPECT_NEAR(std::max({forward.x, forward.y, forward.z}), 1, 0.001f) << "the cube works all the same";
}

// Follows the focus through its life: it starts on the figure, blurs what lies behind, goes where
// a double tap points while the panel is open, and stays put once the panel is closed.
TEST_F(EditorCameras, FocusWhereTheFingerSays) {
  OpenDiorama(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  const auto lens = [] { return Page().GetDOFParam(); };
  app.Tap(*Page()._take_photo->_step_ui_take_photo_lens_btn);
  app.Wait(0.3f);
  const Vec3 face = Figure().GetZRBoneObj("Head")->Owner().Position();
  // The z of WorldToScreen is the depth before the camera, which can be compared with
  // focusDistance. It's worked out at each call, so it follows the eye.
  const auto face_distance = [&] { return Page().MainCamera().WorldToScreen(face).z; };
  EXPECT_NEAR(lens().focusDistance, face_distance(), 0.3f) << "it begins on the figure";
  app.Tap(*Page()._dof_panel->_enable_tgl);
  // Measures the blur two units behind the face, where it has to be visible while the face is in
  // focus.
  const auto wall = [&] { return Page().MainCamera().Get<DepthOfField>()->SoftnessAt(face_distance() + 2); };
  EXPECT_GT(wall(), 0.008f) << "the first switch-on is seen";
  for (const Ref<Slider>& slider :
       {Page()._dof_panel->_focal_length_slider, Page()._dof_panel->_aperture_slider}) {
    // Read again for each slider, since the drag of the first has already raised the blur that the
    // second must exceed.
    const float before = wall();
    app.Drag(slider->Find("Handles/Handle")->Path(), {20, 0});
    EXPECT_GT(wall(), before) << slider->Owner().Path();
  }

  // Before her hair there, the box that fingers find it by is empty.
  const Vec2 head(Page().MainCamera().WorldToScreen(Figure().Owner().Position() + Vec3(0, 0.9f, 0) -
                                                    Eye().Right() * 0.1f));
  // Two taps with no wait between them make the double tap; the wait after them gives the focus
  // time to arrive.
  const auto tap_twice = [&] {
    for (int i = 0; i < 2; ++i) app.Tap(Spot::Pixels(head.x, head.y));
    app.Wait(0.5f);
  };
  tap_twice();
  // Sends a ray through the very pixel that was tapped, to learn where the box for fingers is met,
  // as opposed to the visible mesh.
  const std::vector<RayHit> hits = Physics::RayCastAll(Page().MainCamera().ScreenToRay(head));
  const auto box = std::ranges::find_if(
      hits, [](const RayHit& hit) { return static_cast<bool>(hit.object->Get<MeshHitData>()); });
  ASSERT_NE(box, hits.end());
  // The focus must lie between the box and the head bone. If the box were met at a depth of 3.00
  // and the bone lay at 3.20, anything above 3.02 and below 3.20 would pass; focusing on the box
  // itself would give 3.00 and fail.
  EXPECT_GT(lens().focusDistance, Page().MainCamera().WorldToScreen(box->point).z + 0.02f)
      << "on what is seen, not on the box around it";
  EXPECT_LT(lens().focusDistance, face_distance());
  TakePicture("editor-lens");
  app.Back();
  EXPECT_FALSE(Page()._dof_panel->IsOpen());
  DOFParam far = lens();
  // Far behind the figure, so that a double tap which still moved the focus would show at once.
  far.focusDistance = 20;
  Page().Sub()._lens.SetDOFParam(far);
  tap_twice();
  EXPECT_EQ(lens(), far) << "what was set by hand stays once the panel is closed";

  app.Tap(*Page()._take_photo->_step_ui_take_photo_camera_set_view_btn);
  app.Wait(0.3f);
  const float distance = glm::distance(Eye().Position(), Page()._cam_look_pos);
  app.Tap(*Page()._camera_set_view->_near_btn);
  // One tap on the button brings the eye 0.2 nearer to the look position, which itself has to stay
  // where it is.
  EXPECT_NEAR(glm::distance(Eye().Position(), Page()._cam_look_pos), distance - 0.2f, 0.001f);
  app.Pinch(Spot::Units(360, 800), 100, 200);
  TakePicture("editor-zoom");

  // What one view has isn't forgotten in another, and not in another step.
  const auto& views = Page()._multi_camera_base->_toggle_list;
  // The step is left from the second view and entered again from the first, with the view changed
  // in between in the other step. The lens of the first view has to outlast both changes, while
  // the figure step shows no blur at all.
  app.Tap(*views[1]);
  Page().Sub().ChangeDioramaStep(STEP_ITEMS::DIORAMA_FIGURE_SELECT);
  EXPECT_FALSE(lens().is_enable);
  app.Tap(*views[0]);
  Page().Sub().ChangeDioramaStep(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  EXPECT_TRUE(lens().is_enable);
}

TEST_F(EditorCameras, LookDownToPlaceAFigure) {
  OpenDiorama(STEP_ITEMS::DIORAMA_FIGURE_SELECT);
  // Sky mode hangs the eye above the selected figure, so one has to be selected before the toggle
  // is tapped.
  Page().Sub()._selection.SetSelectZRObj(Figure());
  const Ref<ToggleText> sky = Page()._object_menu->_step_ui_object_menu_upright_sky_mode_tgl;
  const Vec3 place = Figure()._top_obj->Position();
  Page()._cam->UpdateFOV(30);
  app.Wait(0.3f);
  const Vec3 before = Eye().Position();
  app.Tap(*sky);
  app.Wait(0.8f);
  // Ten units straight above the figure, looking straight down.
  EXPECT_TRUE(IsSame(Sight(), {place + Vec3(0, 10, 0), {0, -1, 0}}));
  // The eye is already above the figure, yet the list of cameras must still give the place from
  // before sky mode, as that is the view to be kept.
  const CAMERA_DATA kept = Page().CreateCameraDataList()[0];
  EXPECT_EQ(kept.fov, 80) << "killed now, the zoom would be lost";
  EXPECT_LT(glm::distance(kept.position, before), 0.001f) << "and the view";
  TakePicture("editor-sky");
  EXPECT_EQ(app.Get<Image>("ObjectMenu/Main/Right/Pose/Icon").GetColor(),
            app.Get<RichText>("ObjectMenu/Main/Right/Pose/Text").GetColor())
      << "half of a button looks disabled";
  app.Drag(Spot::Units(200, 900), {60, -100});
  app.Pinch(Spot::Units(360, 900), 100, 160);
  // Dragging and pinching may shift the eye above, but mustn't tilt it: a y of -1 means straight
  // down.
  EXPECT_NEAR(Eye().Forward().y, -1, 0.0001f);
  app.Tap(*Page()._object_menu->_edit_lock_tgl);
  TakePicture("editor-sky-locked");
  // Compares x and z only, since a change of height by the pinch would otherwise pass for a move
  // sideways.
  EXPECT_GT(glm::distance(Vec2(Eye().Position().x, Eye().Position().z), Vec2(place.x, place.z)), 0.3f);
  app.Tap(*sky);
  app.Wait(0.8f);
  EXPECT_FALSE(Page().Sub()._sky_mode.IsSkyMode());
  // Leaving by the toggle doesn't restore the earlier sight. The eye goes to a fixed place beside
  // the figure, about 4.36 units off, and looks back at it along roughly {-0.69, -0.23, -0.69}.
  EXPECT_TRUE(IsSame(Sight(), {place + Vec3(3, 1, 3), Normalized(Vec3(-3, -1, -3))}));
}

TEST_F(EditorCameras, GiveTheScreenBackWhenAModeFails) {
  OpenDiorama(STEP_ITEMS::DIORAMA_FIGURE_SELECT);
  Page().Sub()._selection.SetSelectZRObj(Figure());
  app.Wait(0.3f);
  app.Tap(*Page()._object_menu->_step_ui_object_menu_upright_sky_mode_tgl);
  // Short of the 0.8 seconds that the flight is given elsewhere, so the mode is still on its way
  // when it's broken below.
  app.Wait(0.2f);
  const SceneObject& header = Page()._header->Owner();
  // Without this the test would prove nothing: the header has to be hidden before it can be given
  // back.
  ASSERT_FALSE(header.IsActive());

  // The error is announced before it's provoked. Taking the canvas away makes the running mode
  // fail in the middle; it's put back before the checks, because the page needs it again.
  app.ExpectError("a missing or destroyed SceneObject was used");
  const auto canvas = std::exchange(Page()._input_canvas, nullptr);  // on the way up
  app.Wait(0.6f);
  Page()._input_canvas = canvas;
  EXPECT_FALSE(Page().Sub()._sky_mode.IsSkyMode());
  EXPECT_TRUE(header.IsActive());
  EXPECT_TRUE(Page()._cam_view_ctrl->Owner().IsActive());
  EXPECT_TRUE(canvas->IsActive()) << "fingers turn the camera again";
}

TEST_F(EditorCameras, ChooseAFigureByAnyPartOfIt) {
  OpenDiorama(STEP_ITEMS::DIORAMA_EFFECT_PARTS_SELECT);
  // One bone at the top of the body and one at the bottom, so that a box around the middle alone
  // wouldn't do.
  for (const char* bone : {"Head", "R_Foot"}) {
    const Vec3 pixels = Page().MainCamera().WorldToScreen(Figure().GetZRBoneObj(bone)->Owner().Position());
    for (int i = 0; i < 2; ++i) app.Tap(Spot::Pixels(pixels.x, pixels.y));
    app.Wait(0.5f);
    EXPECT_TRUE(Page().GetSelectZRObj()) << bone;
    // Otherwise the selection made by the head would let the foot pass without being hit.
    Page().Sub()._selection.CancelSelectZRObj();
  }
}

// A tour moves the eye and can be paused, resumed and halted for a photo. However it's left, the
// sight and the lens from before it have to return.
TEST_F(EditorCameras, GoRoundByThemselvesAndComeBack) {
  OpenDiorama(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  const auto before = Sight();
  const DOFParam lens = Page().GetDOFParam();
  ZR_AutoCamera& player = *Page()._zr_autoCamera;
  const AutoCameraPatternManager& patterns = *player._pattern_manager;
  app.Tap(*Page()._take_photo->_step_ui_take_photo_view_setting_autocamera_btn);
  app.Wait(1);
  app.Tap(*patterns.GetScrollContentObj()->Child(2));  // the first is there to be copied
  app.Wait(1);
  EXPECT_FALSE(IsSame(Sight(), before));
  TakePicture("editor-auto");
  app.Tap(*patterns.GetStopButtonObj());
  const auto paused = Sight();
  app.Wait(0.5f);
  EXPECT_TRUE(IsSame(Sight(), paused));
  app.Tap(*patterns.GetRestartButtonObj());
  app.Wait(0.5f);
  EXPECT_FALSE(IsSame(Sight(), paused));

  // A photo halts the tour as well: from SetShutterEnd the eye must rest. PhotographingEnd lifts
  // that, and the restart button sets the tour going again so that Back meets it running.
  player.SetShutterEnd();
  const auto photographed = Sight();
  app.Wait(0.5f);
  EXPECT_TRUE(IsSame(Sight(), photographed));
  player.PhotographingEnd();
  app.Step(2);
  app.Tap(*patterns.GetRestartButtonObj());
  app.Back();
  app.Back();  // in haste
  app.Wait(1);
  EXPECT_FALSE(player.IsPlaying());
  // The second Back comes while the first is still ending the tour, and mustn't also leave the
  // step.
  EXPECT_EQ(Page().Sub()._now_diorama_step, STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  EXPECT_TRUE(IsSame(Sight(), before));
  EXPECT_EQ(Page().GetDOFParam(), lens);
}

TEST_F(EditorCameras, ShowMoreThanAnEyeOfWhoeverJumpsOrLies) {
  OpenDiorama(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  for (const bool is_lying : {false, true}) {
    // Raises the bones by a whole unit for a jump. For lying they stay near the ground and the
    // figure is tipped by 90 degrees. In both cases the head is far from where a standing figure
    // has it.
    Figure()._bone_root->SetLocalPosition({0, is_lying ? 0.1f : 1.0f, 0});
    Figure()._top_obj->SetLocalEuler({is_lying ? -90.0f : 0.0f, 0, 0});
    app.Tap(*Page()._take_photo->_step_ui_take_photo_view_setting_autocamera_btn);
    app.Wait(1);
    MAutoCameraModel close_up;
    close_up.auto_camera_animation_param = "3";
    Page()._zr_autoCamera->ChangeAutoCameraPattern(close_up);
    app.Wait(6.5f);
    const SceneObject& head = Figure().GetZRBoneObj("Head")->Owner();
    const Vec3 way = Eye().Position() - head.Position();
    EXPECT_GT(glm::length(way), 0.7f);
    // A cosine above 0.6 puts the eye within about 53 degrees of straight before the face.
    EXPECT_GT(glm::dot(Normalized(way), head.Forward()), 0.6f) << "its face is seen";
    TakePicture(is_lying ? "editor-auto-lying" : "editor-auto-jumping");
    // Ends the tour, so that the next round starts it again with the figure in its new position.
    app.Back();
    app.Wait(1);
  }
}

TEST_F(EditorCameras, ShowWhoeverIsFacedBySomebody) {
  // The second figure stands 0.9 units before the first and is turned by 180 degrees towards it,
  // so a camera placed before either face easily has the other's body in its way.
  OpenDiorama(STEP_ITEMS::DIORAMA_PHOTOGRAPHING, {{.zr_package_name = "Gran_dol",
                                                   .pos = {0.5f, 0, 0.9f},
                                                   .scale = Vec3(1),
                                                   .rot = FromEuler({0, 180, 0})}});
  app.Tap(*Page()._take_photo->_step_ui_take_photo_view_setting_autocamera_btn);
  app.Wait(1);
  const auto way_to = [](const ZRObj& figure) {
    return figure.GetZRBoneObj("Head")->Owner().Position() - Eye().Position();
  };
  // Takes the figure nearer to the middle of the sight as the one being shown, then looks along
  // the line from the eye to its head. The face is hidden if a model of the other figure is met
  // sooner than the head.
  const auto is_face_hidden = [&] {
    Ref<ZRObj> shown = Page().Sub()._zr_diorama->_zr_obj_list[0],
               other = Page().Sub()._zr_diorama->_zr_obj_list[1];
    // The negated cosine, so less means nearer to the middle: -0.98 beats -0.90, and the two are
    // swapped if the second figure has the lower value.
    const auto off_middle = [&](const ZRObj& figure) {
      return -glm::dot(Normalized(way_to(figure)), Eye().Forward());
    };
    if (off_middle(*other) < off_middle(*shown)) std::swap(shown, other);
    const Ray sight{Eye().Position(), Normalized(way_to(*shown))};
    return std::ranges::any_of(other->Owner().GetAllBelow<ModelRenderer>(), [&](const ModelRenderer* model) {
      // A model that the line misses counts as 1000 units away, which is beyond the head and hides
      // nothing.
      return model->SeenAlong(sight).value_or(1000) < glm::length(way_to(*shown));
    });
  };
  for (const char* work : {"3", "5"}) {  // they show a face all the time
    MAutoCameraModel pattern;
    pattern.auto_camera_animation_param = work;
    Page()._zr_autoCamera->ChangeAutoCameraPattern(pattern);
    for (int second = 0; second < 14; ++second) {  // of each of them
      app.Wait(1);
      EXPECT_FALSE(is_face_hidden()) << work << ", " << second;
    }
  }
}

TEST_F(EditorCameras, CarryTheLightOfAFigure) {
  Open(SCENE, "EDIT_MODE=ZR_FIGURA2,ZR_NAME=Mano_tan");
  // OpenDiorama does this for the other tests; here the scene is opened without it.
  DrawWorld(false);
  app.Wait(0.5f);
  LightController& ball = *Page()._light_controller;
  const auto pixels = [&] { return Vec2(Page().MainCamera().WorldToScreen(ball._sun->Position())); };
  const Vec2 start = pixels();
  const auto before = Sight();
  // The press has to land on the sun itself, since a drag that starts elsewhere may turn the
  // camera instead.
  app.Press(Spot::Pixels(start.x, start.y));
  app.Move({15, -25});
  app.Release();
  EXPECT_TRUE(IsSame(Sight(), before)) << "the camera stays";
  // Back from pixels to units, to compare with the {15, -25} that the finger moved: at 2 pixels to
  // a unit, 30 pixels would count as 15.
  const Vec2 way = (pixels() - start) / app.PixelsPerUnit();
  EXPECT_NEAR(way.x, 15, 10);
  EXPECT_NEAR(way.y, -25, 10);
  const Vec3 from = Normalized(ball._sun->Position() - ball.Owner().Position());
  // The light shines from the sun towards the middle of the ball, so its forward is opposite to
  // the way from the ball to the sun: a dot product of -1.
  EXPECT_NEAR(glm::dot(Page()._light_list->GetBelow<Light>()->Owner().Forward(), from), -1, 0.001f);
  TakePicture("editor-light");

  // Above the ball it doesn't go behind the panel of the views.
  Page()._light_list->GetBelow<Light>()->Owner().SetRotation(LookRotation(-Eye().Up()));
  // The light was turned directly, with no finger on the ball, so the ball needs some frames to
  // follow it.
  app.Step(2);
  const float panel =
      Page()._ui_camera->WorldToScreen(app.Object("MultiCamera/Surface").Rect().WorldCorners()[0]).y;
  // Screen heights grow upwards here, so the sun with 21 units of room above it has to end below
  // the panel's lower corner.
  EXPECT_LT(pixels().y + 21 * app.PixelsPerUnit(), panel);
  TakePicture("editor-light-above");
}

}  // namespace
}  // namespace tovrik
