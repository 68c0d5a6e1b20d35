/*
 * Runs the editor's page: it builds the scene in a coroutine, turns gestures into motion of the
 * camera or the figure, and settles unsaved work at the end. StartFrame picks the mode and creates
 * the EditPage_Sub_DioramaEdit that holds the work; tmp_StartCroutine then prepares gestures,
 * content, capture and tutorial, in that order. The view is the camera's place together with
 * _cam_look_pos, and the two are handed to _cam->ResetVal as a pair. Zooming and panning only mark
 * the view as new, and UpdateFrame saves it once input is at rest.
 */
#include "src/editor/EditPage.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Backdrop.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"
#include "platform/ArSession.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/browse/AR_FigureMode.h"
#include "src/browse/AR_WarningDialog.h"
#include "src/browse/DataSelectScroller.h"
#include "src/content/ABMgr.h"
#include "src/core/AppSettingData.h"
#include "src/core/ProjectDefine.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilGeometry.h"
#include "src/core/util/UtilObject.h"
#include "src/economy/ReleaseItemDialog.h"
#include "src/economy/ReleaseMissingItmeDialog.h"
#include "src/editor/AddZRObjDialog.h"
#include "src/editor/CaptureManager.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/PoseSelectDialog.h"
#include "src/editor/tools/AddZRObjScroller.h"
#include "src/editor/tools/BgmListDialog.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/CameraSetView.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/editor/tools/DioramaSaveCheckDialog.h"
#include "src/editor/tools/DioramaSaveSlotDialog.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/LightController.h"
#include "src/editor/tools/ObjLightPanel.h"
#include "src/editor/tools/PoseSaveSlotDialog.h"
#include "src/editor/tools/RandomLightSettingView.h"
#include "src/editor/tools/SwungPhysics.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"
#include "src/editor/tools/ZR_AutoCamera.h"
#include "src/figure/CamUtil.h"
#include "src/figure/IStamp.h"
#include "src/figure/ZRPartsService.h"
#include "src/net/AnalysisLogData.h"
#include "src/net/UserData.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/CreateDataNameChangeDialog.h"
#include "src/ui/SoundManager.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/SlotFiles.h"
#include "src/works/WorkingDataService.h"

namespace tovrik {

ENGINE_COMPONENT(EditPage)

EditPage::EditPage() = default;
EditPage::~EditPage() = default;

// ---- Beginning and end ------------------------------------------------------------------------

void EditPage::OnPreStartFrame() {
  VekApp& app = VekApp::Instance();
  app.SetupSceneAppSystem(_app_system_camera);
  app.SetupFooterCamera(_app_system_camera);
}

void EditPage::OnPlayBgm() {
  SoundManager::PlayEditBGM();
}

void EditPage::StartFrame() {
  PageBase::StartFrame();
  // A missing parameter means the diorama, and so does any mode other than ZR_FIGURA2. From here
  // on exactly one of IsEditMode_Diorama and IsEditMode_Figure2 holds, which the rest of the page
  // relies on when it tests just one of them.
  _edit_mode = GetParams<EditParams>().EDIT_MODE.value_or(EDIT_MODE::ZR_DIORAMA_EDIT);
  if (!IsEditMode_Figure2()) _edit_mode = EDIT_MODE::ZR_DIORAMA_EDIT;  // all that there is beside it
  _edit_page_sub = std::make_unique<EditPage_Sub_DioramaEdit>(*this);
  // The sub page has to exist before it can say whether a work is resumed. The world is chosen
  // before the coroutine starts to bring the content.
  if (IsEditMode_Diorama() && !_edit_page_sub->IsResumed()) ChooseTutorialWorld();
  StartTask(tmp_StartCroutine());
}

namespace {

// A work that has lost its picture gets another as soon as it can be seen; the next start sends it.
void MakeLostPicture(EditPage& page, const EditPage_Sub_DioramaEdit& edit) {
  std::string path = DioramaSlotService::GetZRDioramaDataPath(edit._diorama_slot_num);
  if (page.IsEditMode_Figure2()) {
    const ZRObj& figure = *edit._zr_diorama->_zr_obj_list.front();
    path = figure.GetZRPosePath_User(figure._now_zr_pose ? figure._now_zr_pose->_slot_num : -1);
  }
  const std::string picture = SlotFiles::GetImagePath(path);
  // The picture must belong to the saved file, so there has to be a file, its picture has to be
  // missing, and the work must have no changes that the file lacks.
  if (VekPath::FileExists(path) && !SlotFiles::HasPicture(picture) && edit.IsValEqual())
    page.SaveThumbnail(picture);
}

}  // namespace

Task EditPage::tmp_StartCroutine() {
  VekApp& app = VekApp::Instance();
  app.ShowDarkLoadingPanel();
  using platform::ArAvailability, platform::ArSession;
  // The device is asked only while the answer is open. Afterwards anything but Unsupported counts
  // as supported, so an answer that is still undecided leaves AR on offer.
  const ArAvailability known = ArSession::Availability();
  if (known == ArAvailability::None || known == ArAvailability::Checking)
    co_await ArSession::CheckAvailability();
  _is_ar_supported_terminal = ArSession::Availability() != ArAvailability::Unsupported;
  co_await ZRPartsService::Instance().ReleasePossessionFigureDefaultParts();
  _tap_action.Startup(*_input_canvas, _vek_event_mgr);
  // Made before Start_coroutine, since what is edited stands below it, and the axis lines follow
  // its position in every frame outside AR.
  _zr_base = Owner().AddChild("zr_base");
  SetActiveForCamLookPosObj(IsEditMode_Diorama());
  tmp_Init_TapAction();
  LoadAxisLine();
  _back_cam.Setup(MainCamera(), _take_photo->_step_ui_take_photo_back_cam_device_change_btn,
                  _take_photo->_step_ui_take_photo_back_cam_device_name);
  // From here on the scene counts as shown: it is dark until its content is there.
  SetStartFrameCmp();
  // On false nothing below runs: no capture, no tutorial, and the dark panel from above isn't
  // taken down here.
  if (!co_await _edit_page_sub->Start_coroutine()) co_return;
  SetupCapture();
  _multi_camera_base->Init(*this);
  _light_controller->Owner().SetActive(IsEditMode_Figure2());
  _light_controller->Init(*this);
  _random_light_setting_view->Initialize(_light_list);
  if (IsEditMode_Figure2()) {
    // Needs the selection that the sub page has made by now; without a selected figure there would
    // be no object to swing.
    _swung_physics->Startup(GetSelectZRObj()->Owner());
    _edit_page_sub->_figure_mode.ResetCam_FigureMode(0);
  }
  MakeLostPicture(*this, *_edit_page_sub);
  using enum ProjectDefine::TutorialSceneNo;
  BeginTutorial(IsEditMode_Figure2() ? Figure_ZR_Edit : Diorama_ZR_Edit);
  app.HideDarkLoadingPanel();
  co_await NextFrame{};  // the first picture takes long, and a fade would make up for the time
  app.FadeInScene();
}

Task EditPage::PreEndFrame() {
  AnalysisLogData::Instance().AddLog(IsEditMode_Diorama() ? "c_diorama_edit_end" : "c_figure_edit_end");
  // If the user has already agreed to let the work go, nothing is saved. Otherwise the working
  // data is cleared only when KeepTutorialWork reports that nothing is left to lose.
  bool is_settled = _may_forget_work;
  if (!is_settled) is_settled = co_await KeepTutorialWork();
  if (is_settled) WorkingDataService::Instance().Clear();  // else the user is asked for it
}

// A tutorial leads away without a question: the pose that was made in it comes into a free slot. False when
// something isn't saved.
TaskOf<bool> EditPage::KeepTutorialWork() {
  const auto* const tutorials = VekApp::Instance().tutorial_manager();
  const ZRDiorama::Ptr edited = _edit_page_sub ? _edit_page_sub->_zr_diorama : nullptr;
  if (tutorials == nullptr || !tutorials->IsTutorialSkipSceneLoad() || !edited) co_return false;
  // A diorama isn't saved here, it only counts as settled when it is unchanged. A single figure
  // counts as settled when there is none or it is unchanged; else its pose is written, and the
  // result of that saving decides.
  if (IsEditMode_Diorama()) co_return _edit_page_sub->IsValEqual();
  if (edited->_zr_obj_list.empty() || _edit_page_sub->IsValEqual()) co_return true;
  co_return co_await _edit_page_sub->_zr_obj_pose_edit_extension.SaveInFreeSlot(edited->_zr_obj_list.front());
}

Task EditPage::EndFrame() {
  _edit_page_sub->EndFrame();
  co_return;
}

void EditPage::DestroyFrame() {
  // The page may be destroyed before StartFrame has made the sub page.
  if (_edit_page_sub) _edit_page_sub->Destory();
  ABMgr::Instance().UnloadCategory_Force(IStamp::CATEGORY);
  WorkingDataService::Instance().Release();
}

void EditPage::UpdateFrame() {
  // While the AR view is open the scene stands still: no turning, no gyro and no saving of the
  // view.
  if (IsArMode()) return;
  _edit_page_sub->Update();
  if (_is_turntable && !_edit_page_sub->IsPoseEditing()) RotZR_Y(_turntable_base_speed);
  if (_is_gyro) TurnByGyro();
  const bool is_at_rest =
      Input::Touches().empty() && Input::Wheel() == Vec2(0) && !_zr_autoCamera->IsPlaying();
  // The flag is cleared only at rest, because && stops before the exchange otherwise. A wheel
  // turned over thirty frames thus leads to one save when it stops, not to thirty.
  if (is_at_rest && std::exchange(_is_view_new, false)) WorkingDataService::Instance().SaveTmpData();
  _cam_look_pos_obj->SetPosition(_cam_look_pos);
  _axis_lines_obj->SetPosition(_zr_base->Position());
  // The lines take the camera's rotation and not the figure's, because RotZR_X, RotZR_Y and
  // RotZR_Z turn about the camera's right, up and forward directions.
  _axis_lines_obj->SetRotation(MainCamera().Owner().Rotation());
}

void EditPage::OnShowFooterMenu() {
  _cam_view_ctrl->SetOperationEnabled(false);
}
void EditPage::OnCloseFooterMenu() {
  // The leave to forget the work lasts only while the menu is open; whoever closes it goes on
  // editing, and new changes must be asked about again.
  _may_forget_work = false;
  _cam_view_ctrl->SetOperationEnabled(true);
}

// Null before StartFrame has made the sub page, and while nothing is selected.
Ref<ZRObj> EditPage::GetSelectZRObj() const {
  return _edit_page_sub ? _edit_page_sub->_select_zr_obj : nullptr;
}

void EditPage::SetActiveForCamLookPosObj(bool is_active) {
  _cam_look_pos_obj->SetActive(is_active);
}

void EditPage::RecreateCtrlPointAll() {
  _edit_page_sub->_zr_obj_pose_edit_extension.RecreateCtrlPointAll(true, true);
}

void EditPage::SetShowUI(bool is_show) {
  // Hiding twice would back up objects that are already hidden, so a call that changes nothing
  // stops here. The guides are hidden outside the backup, and showing the controls again doesn't
  // bring them back.
  if (is_show == _is_show_ui) return;
  _is_show_ui = is_show;
  if (is_show) return _hidden_ui.Restore();
  _edit_guid_manager->HideAll();
  for (const Ref<SceneObject>& obj :
       {_step_ui_area_obj, Ref(_step_menu->Owner()), Ref(_cam_view_ctrl->Owner()), _cam_look_pos_obj,
        _axis_lines_obj, Ref(_light_controller->Owner()), VekApp::Instance().FooterObj()})
    _hidden_ui.AddBackupAndSetActive(obj, false);
}

void EditPage::CloseToggleMenu() {
  // The button is deselected along with its panel, or it would still look pressed while the panel
  // is closed.
  if (_camera_set_view->IsOpen()) {
    _take_photo->_step_ui_take_photo_camera_set_view_btn->Select(false);
    _camera_set_view->Hide();
  }
  if (_dof_panel->IsOpen()) _dof_panel->CloseDlg();
  if (_random_light_setting_view->IsOpen()) {
    _figure_view->_random_light_setting_button->Select(false);
    _random_light_setting_view->Hide();
  }
}

bool EditPage::IsArMode() const {
  return _ar_figure_mode->IsPrayingAR;
}

// ---- Gestures ---------------------------------------------------------------------------------

namespace {

// The user sets speed and directions separately for the single figure and for the diorama, so they
// are looked up by mode at each gesture.
struct CameraSettings {
  float speed;
  bool is_reverse_x;
  bool is_reverse_y;
};

CameraSettings SettingsFor(const EditPage& page) {
  const AppSettingData& data = VekApp::Instance().GetAppSettingData();
  if (page.IsEditMode_Figure2())
    return {data.GetFigureCameraSpeedRate(), data.IsFigureCameraVectorReverse_X(),
            data.IsFigureCameraVectorReverse_Y()};
  return {data.GetDioramaCameraSpeedRate(), data.IsDioramaCameraVectorReverse_X(),
          data.IsDioramaCameraVectorReverse_Y()};
}

float ScreenWidth() {
  return Renderer::ScreenSize().x;
}

}  // namespace

void EditPage::tmp_Init_TapAction() {
  _tap_action.SetAction_Drag(
      [this](Vec2 move, Vec2 previous, Vec2 current) { OnDrag(move, previous, current); });
  _tap_action.SetAction_DragEnd([this](Vec2, Vec2, Vec2) {
    _is_view_new = false;  // this keeps it
    WorkingDataService::Instance().SaveTmpData();
  });
  _tap_action.SetAction_2Drag([this](Vec2 previous, Vec2, Vec2 current, Vec2) { Pan(previous, current); });
  _tap_action.SetAction_Pinch([this](float pixels) {
    // The pinch counts as a part of the screen's width, so it doesn't depend on the resolution.
    // One event moves the camera by at most one unit: a value of 3 is halved to 1.5 and cut to 1.
    const float value = Util::GetCalcCamPinchVal(pixels / ScreenWidth(), IsEditMode_Diorama()) * 0.5f;
    MoveZoom(std::clamp(value, -1.0f, 1.0f));
  });
  _tap_action.SetAction_2RotationTap([this](float angle) {
    _zr_base->RotateAround(_zr_base->Position(), {0, 0, 1}, -SettingsFor(*this).speed * angle);
  });
  _tap_action.SetAction_TripleTap([this](Vec2) {
    // The camera's forward direction is brought into the frame of _zr_base, so that the push goes
    // away from the viewer however the figure has been turned.
    const Quat to_base = glm::inverse(_zr_base->Rotation());
    _swung_physics->Swung(to_base * MainCamera().Owner().Forward(), ProjectDefine::swung_pow);
  });
}

void EditPage::OnDrag(Vec2 move, Vec2 previous, Vec2 current) {
  // A chosen axis turns the figure, but not while a pose is edited; then, as with FREE, the drag
  // belongs to the camera.
  if (_axis_target != CameraFreeMove::AxisTarget::FREE && !_edit_page_sub->IsPoseEditing())
    return TurnFigure(previous, current);
  if (_is_rotation_behavior) return tmp_Update_DioramaCamLockon2(move, previous, current);
  // A drag across the whole width moves the camera by 5 units, against the finger: 108 pixels to
  // the right on a screen of 1080 give -0.5.
  const Vec2 way = (previous - current) / ScreenWidth() * 5.0f;
  _cam->MovePos(way.x, way.y, 0);
}

// The world turns under the finger: the camera moves the other way about the point that it looks at.
void EditPage::tmp_Update_DioramaCamLockon2(Vec2 move, Vec2 previous, Vec2 current) {
  constexpr float POLE = 0.99f;  // it stops before it looks straight up or down
  Camera& camera = MainCamera();
  const CameraSettings settings = SettingsFor(*this);
  const Vec3 eye = camera.Owner().Position();
  // Both touches are placed one unit in front of the camera. The path between them gives the size
  // of the turn, 180 degrees a unit, so 0.1 turns by 18 degrees at speed 1.
  const Vec3 from = camera.ScreenToWorld(Vec3(previous, 1));
  const Vec3 to = camera.ScreenToWorld(Vec3(current, 1));
  const float length = glm::length((from - to) * settings.speed);
  // A finger that hasn't moved gives two equal points, whose cross product has no direction to
  // turn about.
  if (length <= 0) return;
  Vec3 axis = Normalized(glm::cross(from - eye, to - eye));
  // The x and z parts of the axis tilt the view over, the y part takes it round. So is_reverse_x
  // concerns drags up and down, is_reverse_y those to the side, and the check at the poles below
  // has to follow is_reverse_x as well.
  if (settings.is_reverse_x) axis = {-axis.x, axis.y, -axis.z};
  if (settings.is_reverse_y) axis.y = -axis.y;
  // This is the sine of the camera's elevation above the point: 1 is straight above, and 0.99 is
  // about 82 degrees. Only drags that lead further towards the pole are dropped, so the way back
  // stays open.
  const float height = Normalized(eye - _cam_look_pos).y;
  const float upwards = settings.is_reverse_x ? move.y : -move.y;
  if ((height > POLE && upwards > 0) || (height < -POLE && upwards < 0)) return;
  camera.Owner().RotateAround(_cam_look_pos, axis, length * 180);
  UpdateLockOnCam();
}

// What faces the camera goes where the finger goes.
void EditPage::TurnFigure(Vec2 previous, Vec2 current) {
  using enum CameraFreeMove::AxisTarget;
  // A drag across the whole width is half a turn at speed 1, and a quarter of the width 45
  // degrees.
  const Vec2 degrees = (previous - current) / ScreenWidth() * 180.0f * SettingsFor(*this).speed;
  const Vec2 middle = MainCamera().WorldToScreen(_zr_base->Position());
  const Vec2 from = previous - middle, to = current - middle;
  if (_axis_target == X) RotZR_X(degrees.y);
  if (_axis_target == Y) RotZR_Y(degrees.x);
  // The signed angle between the two touches, seen from the figure's middle on the screen: from
  // (100, 0) to (100, 10) it is about 5.7 degrees. The lower limit of 1 keeps a single step under
  // 90 degrees when the finger passes close to the middle. The speed setting has no part in it.
  if (_axis_target == Z)
    RotZR_Z(glm::degrees(std::atan2(from.x * to.y - from.y * to.x, std::max(glm::dot(from, to), 1.0f))));
}

void EditPage::Pan(Vec2 previous, Vec2 current) {
  if (_is_cam_horizontal_move_lock || Near(previous, current)) return;
  Camera& camera = MainCamera();
  // Measured at the depth of the point looked at, so that what lies there keeps up with the
  // fingers at speed 1, near or far. Eye and point then shift by the same vector, which leaves the
  // direction of view as it was.
  const float distance = glm::distance(camera.Owner().Position(), _cam_look_pos);
  const Vec3 way =
      (camera.ScreenToWorld(Vec3(previous, distance)) - camera.ScreenToWorld(Vec3(current, distance))) *
      SettingsFor(*this).speed;
  _cam_look_pos += way;
  _cam->ResetVal(camera.Owner().Position() + way, _cam_look_pos);
  KeepView();
}

void EditPage::TurnByGyro() {
  const Vec3 rate = Input::RotationRate();
  _cam->RotLookPosCenter_old(FromEuler(Vec3(-rate.x, rate.y, -rate.z) * ProjectDefine::gyro_val), false);
}

// ---- The camera and its point -----------------------------------------------------------------

void EditPage::SetLookPos(Vec3 point, bool is_move) {
  // A move that is still running would set its own point again in the next frame and undo the new
  // one.
  _look_move.Stop();
  if (is_move)
    _look_move = StartTask(tmp_MoveLookPos(point, 0.2f));
  else
    ResetCamLookAt(point);
}

Task EditPage::tmp_MoveLookPos(Vec3 target, float seconds) {
  const Vec3 start = _cam_look_pos;
  // The part of the way for one frame: 0.2 seconds at 60 frames a second make steps of 1/12. The
  // loop ends before the last step, and the target is then set exactly, whatever rounding has
  // added up. KeepView waits until then, so that no halfway view is saved.
  const float step = 1 / (seconds * static_cast<float>(VekApp::GetFPS()));
  for (float part = 0; part + step < 1; part += step) {
    ResetCamLookAt(Lerp(start, target, part));
    co_await NextFrame{};
  }
  ResetCamLookAt(target);
  KeepView();
}

void EditPage::UpdateLockOnCam() {
  _cam->ResetVal(MainCamera().Owner().Position(), _cam_look_pos);
}

void EditPage::ResetCamLookAt() {
  const SceneObject& eye = MainCamera().Owner();
  const Ref<ZRObj> selected = GetSelectZRObj();
  // Without a selection the point lies 5 units straight ahead, so the camera gets a new centre to
  // turn about and needn't turn to face it.
  ResetCamLookAt(selected ? selected->Owner().Position() : eye.Position() + eye.Forward() * 5.0f);
}

void EditPage::ResetCamLookAt(Vec3 point) {
  _cam_look_pos = point;
  UpdateLockOnCam();
}

void EditPage::MoveZoom(float value) {
  constexpr float FIGURE_DISTANCE = 0.2f;
  const Vec3 forward = MainCamera().Owner().Forward();
  const Vec3 place = MainCamera().Owner().Position() + forward * value;
  // How far the point would still lie ahead after the move, along the direction of view; it is
  // negative once the camera has passed it. For a single figure a move that ends closer than 0.2
  // is dropped whole.
  const float distance = glm::dot(_cam_look_pos - place, forward);
  if (IsEditMode_Figure2() && distance < FIGURE_DISTANCE) return;
  // In a diorama the camera may go on through the scene: with the point 1.5 ahead, a move of 0.8
  // would leave 0.7, so the point is set 1 ahead of the new place.
  if (IsEditMode_Diorama() && distance <= 1) _cam_look_pos = place + forward;  // pushed ahead
  _cam->ResetVal(place, _cam_look_pos);
  KeepView();
}

void EditPage::KeepView() {
  _is_view_new = true;
}

void EditPage::RotZR_X(float angle) {
  _zr_base->RotateAround(_zr_base->Position(), MainCamera().Owner().Right(), -angle);
}

void EditPage::RotZR_Y(float angle) {
  _zr_base->RotateAround(_zr_base->Position(), MainCamera().Owner().Up(), angle);
}

void EditPage::RotZR_Z(float angle) {
  _zr_base->RotateAround(_zr_base->Position(), MainCamera().Owner().Forward(), angle);
}

void EditPage::LoadAxisLine() {
  _axis_lines_obj = Resources::Load<Template>("Common/AxisLine/AxisLines")->Instantiate(Owner());
  // The lines have to be loaded first, as this shows the one that fits the current axis and hides
  // the others.
  SetRotAxisTarget(_axis_target);
}

void EditPage::SetRotAxisTarget(CameraFreeMove::AxisTarget axis) {
  using enum CameraFreeMove::AxisTarget;
  if (!IsEditMode_Figure2()) axis = FREE;
  _axis_target = axis;
  // Indexed by the enum's value, so the names must stay in the order of AxisTarget. FREE has a
  // mark on the button but no line in the scene.
  constexpr std::array NAMES{"FREE", "X", "Y", "Z"};
  VekDbg::LogFormat("SetRotAxisTarget() : {0}", {NAMES[static_cast<size_t>(axis)]});
  SceneObject& button = _figure_view->_axis_btn->Owner();
  for (const auto& [line, mark, shown_for] :
       {std::tuple("", "FixFree", FREE), {"LineX", "FixX", X}, {"LineY", "FixY", Y}, {"LineZ", "FixZ", Z}}) {
    Util::SetActive_ObjPath(button, mark, axis == shown_for);
    if (shown_for != FREE) Util::SetActive_ObjPath(_axis_lines_obj, line, axis == shown_for);
  }
}

// The order is FREE, Y, X, Z and then FREE again, so the first press gives the turn to the left
// and right.
CameraFreeMove::AxisTarget EditPage::GetNextAxisTarget(CameraFreeMove::AxisTarget axis) {
  using enum CameraFreeMove::AxisTarget;
  return axis == FREE ? Y : axis == Y ? X : axis == X ? Z : FREE;
}

// ---- Pictures and views -----------------------------------------------------------------------

bool EditPage::SaveThumbnail(const std::string& path) {
  constexpr int SIZE = 256;
  constexpr int HEIGHT = 554;  // as on a phone; its middle is what counts
  // The server gets it, and what the device's camera sees is the user's own room.
  const Ref<Backdrop> room = MainCamera().Get<Backdrop>();
  // The backdrop loses its material for this one picture and gets it back right after, before
  // anything can return; otherwise the room would stay gone from the screen.
  const auto seen = room ? std::exchange(room->_material, nullptr) : nullptr;
  auto picture = TakePhoto(MainCamera(), SIZE, HEIGHT);
  if (room) room->_material = seen;
  VekApp::ProcessImageForThumbnail(picture, SIZE, SIZE);
  return VekApp::SaveTextureToApp(picture, path, 1, false);
}

std::vector<CAMERA_DATA> EditPage::CreateCameraDataList() {
  return _multi_camera_base->CreateCameraDataList();
}

DOFParam EditPage::GetDOFParam() const {
  return _edit_page_sub->_lens.GetDofParam();
}

// ---- The tutorial -----------------------------------------------------------------------------

void EditPage::BeginTutorial(ProjectDefine::TutorialSceneNo scene_no) {
  // A guide may stand at an earlier page, and would lead there, away from what the user goes on with.
  if (_edit_page_sub->IsResumed() && !VekApp::Instance().IsTutorialMainPlaying()) return;
  // The skip button is moved only if StartTutorial has put up another view. If none began, the
  // view may be null or one whose button was already moved.
  const auto before = _tutorial_view;
  StartTutorial(scene_no, _app_system_camera);
  if (_tutorial_view != before) _tutorial_view->MoveSkipButton({0, -226});  // below what it costs
}

// A tutorial that was left in the editor begins there, where no world was chosen.
void EditPage::ChooseTutorialWorld() {
  // A reference, so that the choice below is written straight into the user's data. -1 and
  // DebugAllWorldId both count as no world chosen; any other value is left alone.
  int& world_id = UserData::Instance()._select_world_id;
  Tutorial::TutorialManager* const tutorials = VekApp::Instance().tutorial_manager();
  if (tutorials == nullptr || (world_id != -1 && world_id != ProjectDefine::DebugAllWorldId)) return;
  const auto partial =
      tutorials->GetStartTutorialPartialManager(ProjectDefine::TutorialSceneNo::Diorama_ZR_Edit);
  if (partial) world_id = partial->GetTutorialSelectWorldId();
}

void EditPage::EndTutorialOperation() {
  if (_tutorial_view) _tutorial_view->EndUserOperation();
}

Ref<SceneObject> EditPage::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) {
  const auto object_of = [](const auto& control) -> Ref<SceneObject> { return control->Owner(); };
  const auto parent_of = [](const auto& control) { return control->Owner().Parent(); };
  // A script without parameters gives an empty text, which the cases below use like any other.
  const std::string parameter = params.empty() ? "" : params.front();
  using enum ProjectDefine::TutorialScriptNo;
  switch (static_cast<ProjectDefine::TutorialScriptNo>(script_no)) {
    case DioramaFigureGuid:
      return Owner().Find("Dialog-DioramaFigure")->Get<AddZRObjDialog>()->_scroller->HoldItemView(parameter);
    case DioramaPoseGuid:
      return GetPoseSelectDialog()->_scroller->HoldItemView(parameter);
    case DioramaCreateMenuGuid:
      return object_of(_header->_step_ui_step_menu_opne_btn);
    // The parameter completes the name of the entry: "2" finds "Menu-2".
    case DioramaCreateMenuButtonGuid:
      return _step_menu->_step_menu_menu_list_obj->Find("Menu-" + parameter);
    case DioramaShutterButtonGuid:
      return object_of(_take_photo->_step_ui_take_photo_shutter_btn);
    case DioramaCompleteButtonGuid:
      return _photo_decoration_panel->GetOkButtonObj();
    case DioramaAddButtonGuid:
    case DioramaFigurePlusGuid:
      return object_of(_layers->_step_ui_layers_add_btn);
    case DioramaPoseEditGuid:
      return object_of(_object_menu->_pose_edit_btn);
    case DioramaMoveRotateGuid:
      return parent_of(_object_menu->_step_ui_object_menu_footer_togglegroup_move_tgl);
    case DioramaCameraGuid:
      return _multi_camera_base->GetToggleListParent();
    case DioramaUndoRedoGuid:
      return parent_of(_header->_step_ui_header_undo_btn);
    case DioramaCreateMenuWindowGuid:
      return _step_menu->_step_menu_menu_window_obj;
    case DioramaDioramaBaseListGuid:
      return _step_ui_diorama_obj->Find("DioramaSelect");
    case DioramaNextStepGuid:
      return object_of(_step_ui_diorama_next_step_btn);
    case DioramaCameraToggleGuid:
      return parent_of(_take_photo->_step_ui_take_photo_lens_btn);
    case DioramaStampFilterGuid:
      return _photo_decoration_panel->GetStampFilterBorderObj();
    case DioramaSaveLoadGuid:
      return _photo_decoration_panel->GetLoadButtonObj();
    case DioramaBackButtonGuid:
      return object_of(_header->_step_ui_back_btn);
    case DioramaFigureListGuid:
      // Number 0 is the first icon made since the count last began. Once that one is deleted the
      // result is null, even if other icons are there.
      return _edit_page_sub->_icons.GetDeployObjIconObj(0);
    case DioramaHeaderStepGuid:
      // "1" to "4" point at one step's toggle, and any other parameter at the whole menu in the
      // header.
      if (parameter == "1") return object_of(_header->_step_ui_select_background_tgl);
      if (parameter == "2") return object_of(_header->_step_ui_add_figure_tgl);
      if (parameter == "3") return object_of(_header->_step_ui_add_small_article_tgl);
      if (parameter == "4") return object_of(_header->_step_ui_photo_tgl);
      return _header->_header_menu_obj;
    case FigureArModeButtonGuid:
      return object_of(_figure_view->_step_ui_figure_ar_mode_btn);
    case FigureShutterModeButtonGuid:
      return object_of(_figure_view->_step_ui_figure_photo_mode_btn);
    case FigurePoseEditButtonGuid:
      return object_of(_figure_view->_step_ui_figure_edit_btn);
    case FigureInfoButtonGuid:
      return object_of(_header->_step_ui_header_help_btn);
    case FigureMenuButtonGuid:
      return object_of(_header->_step_ui_menu_btn);
    // The automatic camera's:
    case AutoViewCameraWorkGuid:
      return _zr_autoCamera->_pattern_manager->GetScrollContentObj();
    case AutoViewCameraAnimationPlayButtonGuid:
      return _zr_autoCamera->_pattern_manager->GetRestartButtonObj();
    case AutoViewCameraAnimationStopButtonGuid:
      return _zr_autoCamera->_pattern_manager->GetStopButtonObj();
    case AutoViewShutterCaptureGroupGuid:
      return parent_of(_take_photo->_step_ui_take_photo_shutter_btn);
    case AutoViewEndButtonGuid:
      return parent_of(_take_photo->_step_ui_take_photo_view_autocamera_end_btn);
    case AutoViewShutterButtonGuid:
      return object_of(_take_photo->_step_ui_take_photo_shutter_btn);
    case AutoViewCaptureButtonGuid:
      return _take_photo->_video_capture_button_obj;
    // A script number that isn't listed has nothing to point at, so callers must be ready for
    // null.
    default:
      return nullptr;
  }
}

}  // namespace tovrik
