// Looking down from above, and the automatic camera.
#include "engine/core/Answer.h"
#include "engine/graphics/Light.h"
#include "engine/ui/Button.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/content/TextTables.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/CaptureManager.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/LightController.h"
#include "src/editor/tools/ZR_AutoCamera.h"
#include "src/figure/CamUtil.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

namespace {

// Reads the whole fog record, changes one flag and writes it back, so the other fog settings keep
// their values.
void SetFogOn(bool is_on) {
  Fog fog = Surroundings::GetFog();
  fog.is_on = is_on;
  Surroundings::SetFog(fog);
}

}  // namespace

// ---- From above -------------------------------------------------------------------------------

Task EditPage_Sub_DioramaEdit::tmp_StartCamSkyMode_Coroutine() {
  constexpr float HEIGHT = 10, SECONDS = 0.5f;
  // Without a selected object there is no place to look down on, and a second start while the mode
  // runs must do nothing.
  if (!_select_zr_obj || IsSkyMode()) co_return;
  const Answer<> end_request;
  // The coroutine keeps the answer, and the member gets the function that gives it. EndSkyMode
  // calls that function, and the loop below sees the result through IsGiven.
  _sky_mode_end_act = end_request.Gives();
  // Coming back is the default. EndReqSkyMode may clear this flag while the mode runs, since it is
  // read only after the loop.
  _is_skymode_cam_pos_restor = true;
  const bool is_rotation = _page._is_rotation_behavior;
  const bool is_soft = GetEnableDepthOfField();
  const bool is_fog = Surroundings::GetFog().is_on;
  // What the mode changes is undone in this one function. The three settings are captured by
  // value, so they are those from before the mode.
  ModeScope hidden(_page, [this, is_rotation, is_soft, is_fog] {
    _sky_mode_end_act = {};
    _page.SetDrugOperationBehavior(is_rotation);
    SetEnableDepthOfField(is_soft);
    SetFogOn(is_fog);
    _page._object_menu->_step_ui_object_menu_upright_sky_mode_tgl->SetEnableToggle(true, false);
    // The object may have been deselected or removed while the mode ran, hence the second test.
    if (_select_zr_obj) ApplyLockToEditPanel(_select_zr_obj->_is_lock);
  });
  hidden.AddBackupAndSetActive(_page._header->Owner(), false);
  hidden.AddBackupAndSetActive(_page._cam_view_ctrl->Owner(), false);
  hidden.AddBackupAndSetActive(_page._multi_camera_base->Owner(), false);
  hidden.AddBackupAndSetActive(_page._input_canvas, false);  // a finger would stop the camera half-way
  _page._edit_guid_manager->HideAll();
  ApplyLockToEditPanel(_select_zr_obj->_is_lock);

  Camera& camera = _page.MainCamera();
  // Direction, height and field of view are noted before the first move, because the way back is
  // computed from them.
  const Vec3 forward = camera.Owner().Forward();
  const float height = camera.Owner().Position().y;
  const float field_of_view = camera._field_of_view;
  const Vec3 angles = camera.Owner().Euler();
  const Vec3 place = _select_zr_obj->_top_obj->Position();
  _page.SetDrugOperationBehavior(false);
  // For an object at (2, 0, 5) the camera goes to (2, 10, 5) and pitches 90 degrees to look
  // straight down. The other two angles stay, so the picture keeps its heading.
  co_await CamUtil::MoveTo_Pos_Rot_FOV_Coroutine(camera, place + Vec3(0, HEIGHT, 0),
                                                 FromEuler({90, angles.y, angles.z}), 60, SECONDS);
  SetEnableDepthOfField(false);
  SetFogOn(false);
  // From here on the finger may move the camera again, as the flight is over.
  _page._input_canvas->SetActive(true);
  while (!end_request.IsGiven()) {
    _page._cam_look_pos = _page._cam->_to_look_at_pos;  // straight below, wherever the finger has moved it
    co_await NextFrame{};
  }

  // The fog returns before the flight back, so it is seen on the way. The depth of field waits for
  // the scope's function.
  SetFogOn(is_fog);
  _page._input_canvas->SetActive(false);
  const Vec3 above = camera.Owner().Position();
  // With nothing selected the camera sinks to its old height where it is and looks in its old
  // direction: from (4, 10, 1) with an old height of 2 it goes to (4, 2, 1).
  Vec3 end(above.x, height, above.z);
  Vec3 look = end + forward;
  if (_select_zr_obj) {
    look = _select_zr_obj->_top_obj->Position();
    // With an object at (2, 0, 5) the camera ends at (5, 1, 8), beside it and a little above,
    // looking at it.
    end = look + Vec3(3, 1, 3);
  }
  // If the caller asked for no restoring, the camera stays above and the caller places it.
  if (_is_skymode_cam_pos_restor) {
    co_await CamUtil::MoveTo_Pos_Look_FOV_Coroutine(camera, end, look, field_of_view, SECONDS);
    _page.ResetCamLookAt(look);
  }
}

// Only gives the request and returns; the coroutine does the way back over later frames. A request
// during the first flight is not lost, as the loop's test finds it already given.
void EditPage_Sub_DioramaEdit::EndSkyMode() {
  if (!IsSkyMode()) return;
  _page._object_menu->_step_ui_object_menu_upright_sky_mode_tgl->SetEnableToggle(true, false);
  _sky_mode_end_act();
}

Task EditPage_Sub_DioramaEdit::EndReqSkyMode(bool is_cam_pos_restore) {
  constexpr int MAX_FRAMES = 1000;
  // Set before the request, so that the coroutine finds the caller's wish when it leaves its loop.
  _is_skymode_cam_pos_restor = is_cam_pos_restore;
  EndSkyMode();
  // Waits until the mode is really over, but not for ever: 1000 frames are about 17 seconds at 60
  // frames a second.
  for (int frame = 0; IsSkyMode() && frame < MAX_FRAMES; ++frame) co_await NextFrame{};
}

// ---- The automatic camera ---------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::CameraModel::Copy_FromCam(const Camera& camera) {
  // Position and rotation are local to the camera's parent, so toCam gives the same view only
  // while that parent hasn't moved.
  const SceneObject& eye = camera.Owner();
  *this = {eye.LocalPosition(), eye.LocalRotation(), eye.LocalScale(), camera._field_of_view};
}

void EditPage_Sub_DioramaEdit::CameraModel::toCam(Camera& camera) const {
  SceneObject& eye = camera.Owner();
  eye.SetLocalPosition(pos);
  eye.SetLocalRotation(rot);
  eye.SetLocalScale(scale);
  camera._field_of_view = fov;
}

void EditPage_Sub_DioramaEdit::StartAutoCamera() {
  if (_page._zr_autoCamera->IsPlaying()) return;
  std::vector<Ref<ZRObj>> targets = _zr_diorama->GetZRObjList(ZRPackage::ZR_TYPE::ZR);
  // A selected object is filmed alone: with three figures placed and one selected, the list
  // shrinks to that one.
  if (_select_zr_obj) targets = {_select_zr_obj};
  if (targets.empty()) return;
  _page.StartTask(PlayAutoCamera(targets));
  _page.BeginTutorial(ProjectDefine::TutorialSceneNo::Diorama_ZR_Edit_AutoCamera);
}

Task EditPage_Sub_DioramaEdit::PlayAutoCamera(std::vector<Ref<ZRObj>> targets) {
  const EditTakePhoto& photo = *_page._take_photo;
  ZR_AutoCamera& player = *_page._zr_autoCamera;
  AutoCameraPatternManager& patterns = *player._pattern_manager;
  Camera& camera = _page.MainCamera();
  CameraModel before;
  // Taken before the player touches the camera, for put_back to return to.
  before.Copy_FromCam(camera);
  const Ref<Button> shutter = photo._step_ui_take_photo_shutter_btn;
  const Ref<SceneObject> capture_buttons = photo._video_capture_button_obj;
  Footer& footer = *VekApp::Instance().Footer();
  // The back action, the lens and the selection are copied at this point, because the steps below
  // replace or clear each of them.
  const Action put_back = [this, &photo, &player, &patterns, &camera, before, shutter, capture_buttons,
                           &footer, leave = footer._back_btn_act, lens = GetDofParam(),
                           selected = _select_zr_obj] {
    footer._back_btn_act = leave;  // not before: a second tap would leave the editor
    patterns.Hide();
    capture_buttons->SetActive(false);
    photo._step_ui_take_photo_view_autocview_group_obj->SetActive(false);
    photo._step_ui_take_photo_view_setting_autocamera_btn->Select(false);
    shutter->SetInteractable(true);
    player.Delete();
    before.toCam(camera);
    _page.UpdateLockOnCam();
    SetDOFParam(lens);
    if (selected) SetSelectZRObj(selected);
    // The regular end leaves the screen faded out. This function can't wait, so the fade-in runs
    // as a task of its own.
    _page.StartTask(player.SysFadeIn());
  };
  ModeScope hidden(_page, put_back);
  for (const Ref<SceneObject>& obj :
       {_page._input_canvas, _page._cam_look_pos_obj, photo._step_ui_take_photo_view_setting_obj,
        Ref<SceneObject>(_page._header->Owner()), Ref<SceneObject>(_page._cam_view_ctrl->Owner()),
        Ref<SceneObject>(_page._multi_camera_base->Owner()),
        Ref<SceneObject>(_page._light_controller->Owner()),
        Ref<SceneObject>(photo._step_ui_take_photo_lens_btn->Owner()),
        Ref<SceneObject>(photo._step_ui_take_photo_camera_set_view_btn->Owner())})
    hidden.AddBackupAndSetActive(obj, false);
  _page._edit_guid_manager->HideAll();
  // Must follow the making of put_back, which would otherwise remember an empty selection.
  CancelSelectZRObj();
  CaptureManager& capture = *_page._capture_manager;
  std::vector<std::string> hashtags;
  CopyrightBuilder copyright;
  _page._photo_decoration_panel->PickupTextDataFormDiorama(hashtags, copyright);
  capture.SetCopyrightText(copyright.GetCopyrightText());
  const Ref<SceneObject> end_button = photo._step_ui_take_photo_view_autocamera_end_btn->Owner();

  // From here on back ends it, whichever button or key says so.
  footer._back_btn_act = [&player, &capture] {
    // While a film is being recorded, back stops only the recording; otherwise it asks the player
    // to end, which leads out of the loop below.
    capture.IsCaptureRecoding() ? capture.StopCapture() : player.SetEnd();
  };
  // Looks up the footer's action at each press instead of copying it, so button and back key can't
  // drift apart.
  Util::SetButtonAct(photo._step_ui_take_photo_view_autocamera_end_btn,
                     [] { Run(VekApp::Instance().Footer()->_back_btn_act); });
  photo._step_ui_take_photo_view_autocview_group_obj->SetActive(true);
  end_button->SetActive(true);

  player.CreateCamera(_page, std::move(targets));
  const auto pause = [&player, &patterns](bool is_pause) {
    player.OnPause(is_pause);
    patterns.UpdateButton(is_pause);
    if (!is_pause) patterns.HideExplanationText();
  };
  // Lifts a pause first, so that the buttons agree with the player. The film's limit is a second
  // longer than the pattern: 12 seconds of animation give a limit of 13.
  const auto play = [&player, &capture, pause](const AutoCameraPatternManager::Pattern& pattern) {
    if (player._is_pause) pause(false);
    player.ChangeAutoCameraPattern(*pattern);
    // The player ends the film with its last work: the film's clock follows the sound, and may be ahead.
    capture.SetLimitTimeForSecond(player.GetAnimationSec(*pattern) + 1);
  };
  capture.SetCallbackCaptureStart([&capture, &patterns, play, shutter, end_button] {
    const auto pattern = patterns.GetSelectItemModel();
    // Without a chosen pattern, or if the recording doesn't start, the controls stay as they are
    // and the user can try again.
    if (!pattern || !capture.StartCapture()) return;
    play(pattern);  // from its beginning
    patterns.Hide();
    shutter->Owner().SetActive(false);
    end_button->SetActive(false);
  });
  patterns.SetData(play, pause);
  patterns.UpdateButton(false);
  // Locked until the fade-in below is done, so that no photo is taken of a dark screen.
  shutter->SetInteractable(false);
  // The first pattern starts while the screen is dark, which hides the camera's jump to its
  // beginning.
  co_await player.SysFadeOut();
  patterns.Show();
  if (const auto pattern = patterns.GetSelectItemModel()) play(pattern);
  co_await Seconds{0.1f};
  co_await player.SysFadeIn();
  shutter->SetInteractable(true);
  capture_buttons->SetActive(true);

  while (!player._is_end) {
    if (player._is_shutter_end) {  // it waits while the user is busy with the photo or movie
      // OnCaptureEnd brings the player here after a film. This loop doesn't lift the pause itself;
      // play does so when a pattern is chosen.
      pause(true);
      patterns.Hide();
      co_await Until{[&player] { return !player._is_shutter_end; }};
      patterns.Show();
      shutter->Owner().SetActive(true);
      end_button->SetActive(true);
    }
    co_await NextFrame{};
  }

  shutter->SetInteractable(false);
  capture_buttons->SetActive(false);
  patterns.Hide();
  // The coroutine ends in the dark, so the camera's jump back to its old place isn't seen.
  co_await player.SysFadeOut();
}

}  // namespace tovrik
