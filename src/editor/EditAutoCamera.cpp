/*
 * Runs the automatic camera as one coroutine, from hiding the editor to bringing it back.
 * PlayAutoCamera fades out, starts the selected pattern, fades in and then watches the player's
 * flags once a frame until the end is set. The buttons' callbacks work beside it: they change the
 * pattern, pause, film or set the end. What the editor looked like is captured before anything is
 * hidden, and a ModeScope puts it back when the coroutine ends.
 */
#include "src/editor/EditAutoCamera.h"

#include "engine/ui/Button.h"
#include "src/content/TextTables.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/CaptureManager.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditLens.h"
#include "src/editor/EditSelection.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/LightController.h"
#include "src/editor/tools/ZR_AutoCamera.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

void EditAutoCamera::CameraModel::Copy_FromCam(const Camera& camera) {
  // Local values, so they fit only while the camera keeps the same parent.
  const SceneObject& eye = camera.Owner();
  *this = {eye.LocalPosition(), eye.LocalRotation(), eye.LocalScale(), camera._field_of_view};
}

void EditAutoCamera::CameraModel::toCam(Camera& camera) const {
  SceneObject& eye = camera.Owner();
  eye.SetLocalPosition(pos);
  eye.SetLocalRotation(rot);
  eye.SetLocalScale(scale);
  camera._field_of_view = fov;
}

void EditAutoCamera::StartAutoCamera() {
  if (_page._zr_autoCamera->IsPlaying()) return;
  std::vector<Ref<ZRObj>> targets = _work._zr_diorama->GetZRObjList(ZRPackage::ZR_TYPE::ZR);
  // A selected object takes the place of the whole list, whatever its type.
  if (_work._select_zr_obj) targets = {_work._select_zr_obj};
  if (targets.empty()) return;
  _page.StartTask(PlayAutoCamera(targets));
  _page.BeginTutorial(ProjectDefine::TutorialSceneNo::Diorama_ZR_Edit_AutoCamera);
}

Task EditAutoCamera::PlayAutoCamera(std::vector<Ref<ZRObj>> targets) {
  const EditTakePhoto& photo = *_page._take_photo;
  ZR_AutoCamera& player = *_page._zr_autoCamera;
  AutoCameraPatternManager& patterns = *player._pattern_manager;
  const Ref<Button> shutter = photo._step_ui_take_photo_shutter_btn;
  // PutsBack has to run before HideEditor, which cancels the selection that it remembers.
  ModeScope hidden(_page, PutsBack());
  HideEditor(hidden);
  BindEnd();
  player.CreateCamera(_page, std::move(targets));
  BindPatterns();

  // Locked until the fade-in is over, so that no photo or film starts in the dark.
  shutter->SetInteractable(false);
  co_await player.SysFadeOut();
  patterns.Show();
  // The pattern starts behind the fade and has run for 0.1 seconds when the picture begins to come
  // back.
  if (const auto pattern = patterns.GetSelectItemModel()) Play(*pattern);
  co_await Seconds{0.1f};
  co_await player.SysFadeIn();
  shutter->SetInteractable(true);
  photo._video_capture_button_obj->SetActive(true);

  while (!player._is_end) {
    if (player._is_shutter_end) {  // it waits while the user is busy with the photo or movie
      // The pattern stays paused after the wait: nothing here resumes it, that's left to the
      // user's controls.
      Pause(true);
      patterns.Hide();
      co_await Until{[&player] { return !player._is_shutter_end; }};
      patterns.Show();
      // The start of a film hides these two buttons; here they come back.
      shutter->Owner().SetActive(true);
      photo._step_ui_take_photo_view_autocamera_end_btn->Owner().SetActive(true);
    }
    co_await NextFrame{};
  }

  shutter->SetInteractable(false);
  photo._video_capture_button_obj->SetActive(false);
  patterns.Hide();
  // The scope restores the editor after this, so the change of camera and objects happens while
  // the screen is dark. The restoring action then starts the fade-in.
  co_await player.SysFadeOut();
}

// ---- The editor meanwhile ---------------------------------------------------------------------

Action EditAutoCamera::PutsBack() {
  CameraModel before;
  before.Copy_FromCam(_page.MainCamera());
  // Camera, lens and selection are copied now, when the action is made, not when it runs.
  return [this, before, lens = _lens.GetDofParam(), selected = _work._select_zr_obj] {
    const EditTakePhoto& photo = *_page._take_photo;
    ZR_AutoCamera& player = *_page._zr_autoCamera;
    // Partly repeats the end of PlayAutoCamera, so that the controls are also put right if the
    // coroutine ends before its last lines.
    player._pattern_manager->Hide();
    photo._video_capture_button_obj->SetActive(false);
    photo._step_ui_take_photo_view_autocview_group_obj->SetActive(false);
    photo._step_ui_take_photo_view_setting_autocamera_btn->Select(false);
    photo._step_ui_take_photo_shutter_btn->SetInteractable(true);
    // The player goes first, then the editor's camera gets its old place and angle back.
    player.Delete();
    before.toCam(_page.MainCamera());
    _page.UpdateLockOnCam();
    _lens.SetDOFParam(lens);
    if (selected) _selection.SetSelectZRObj(selected);
    _page.StartTask(player.SysFadeIn());
  };
}

void EditAutoCamera::HideEditor(ModeScope& hidden) {
  const EditTakePhoto& photo = *_page._take_photo;
  for (const Ref<SceneObject>& obj :
       {_page._input_canvas, _page._cam_look_pos_obj, photo._step_ui_take_photo_view_setting_obj,
        Ref<SceneObject>(_page._header->Owner()), Ref<SceneObject>(_page._cam_view_ctrl->Owner()),
        Ref<SceneObject>(_page._multi_camera_base->Owner()),
        Ref<SceneObject>(_page._light_controller->Owner()),
        Ref<SceneObject>(photo._step_ui_take_photo_lens_btn->Owner()),
        Ref<SceneObject>(photo._step_ui_take_photo_camera_set_view_btn->Owner())})
    hidden.AddBackupAndSetActive(obj, false);
  _page._edit_guid_manager->HideAll();
  _selection.CancelSelectZRObj();
}

// ---- Its controls -----------------------------------------------------------------------------

// Back ends it, whichever button or key says so.
void EditAutoCamera::BindEnd() {
  const EditTakePhoto& photo = *_page._take_photo;
  const Action end = [&player = *_page._zr_autoCamera, &capture = *_page._capture_manager] {
    // While filming, back only stops the film; it takes another press to end the automatic camera.
    capture.IsCaptureRecoding() ? capture.StopCapture() : player.SetEnd();
  };
  Util::SetButtonAct(photo._step_ui_take_photo_view_autocamera_end_btn, end);
  const Ref<SceneObject> controls = photo._step_ui_take_photo_view_autocview_group_obj;
  controls->SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct(end, controls);
  photo._step_ui_take_photo_view_autocamera_end_btn->Owner().SetActive(true);
}

void EditAutoCamera::BindPatterns() {
  AutoCameraPatternManager& patterns = *_page._zr_autoCamera->_pattern_manager;
  CaptureManager& capture = *_page._capture_manager;
  std::vector<std::string> hashtags;
  CopyrightBuilder copyright;
  _page._photo_decoration_panel->PickupTextDataFormDiorama(hashtags, copyright);
  capture.SetCopyrightText(copyright.GetCopyrightText());
  capture.SetCallbackCaptureStart([this, &capture, &patterns] {
    const auto pattern = patterns.GetSelectItemModel();
    // Without a pattern the capture isn't even tried. If it doesn't start, the controls stay as
    // they are.
    if (!pattern || !capture.StartCapture()) return;
    Play(*pattern);  // from its beginning
    patterns.Hide();
    const EditTakePhoto& photo = *_page._take_photo;
    photo._step_ui_take_photo_shutter_btn->Owner().SetActive(false);
    photo._step_ui_take_photo_view_autocamera_end_btn->Owner().SetActive(false);
  });
  patterns.SetData([this](const AutoCameraPatternManager::Pattern& pattern) { Play(*pattern); },
                   [this](bool is_pause) { Pause(is_pause); });
  patterns.UpdateButton(false);
}

// Pausing goes through here for the player and its button alike, so that the two agree.
void EditAutoCamera::Pause(bool is_pause) {
  ZR_AutoCamera& player = *_page._zr_autoCamera;
  player.OnPause(is_pause);
  player._pattern_manager->UpdateButton(is_pause);
  if (!is_pause) player._pattern_manager->HideExplanationText();
}

void EditAutoCamera::Play(const MAutoCameraModel& pattern) {
  ZR_AutoCamera& player = *_page._zr_autoCamera;
  // A paused player is resumed first, by way of Pause, so that the button and the explanation text
  // follow. The film's limit set below is the pattern's length and one second: 12 seconds give 13.
  if (player._is_pause) Pause(false);
  player.ChangeAutoCameraPattern(pattern);
  // The player ends the film with its last work: the film's clock follows the sound, and may be ahead.
  _page._capture_manager->SetLimitTimeForSecond(player.GetAnimationSec(pattern) + 1);
}

}  // namespace tovrik
