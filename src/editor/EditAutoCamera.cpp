#include "src/editor/EditAutoCamera.h"

#include "engine/ui/Button.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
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
#include "src/ui/UtilBinding.h"

namespace tovrik {

void EditAutoCamera::CameraModel::Copy_FromCam(const Camera& camera) {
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
  if (_work._select_zr_obj) targets = {_work._select_zr_obj};
  if (targets.empty()) return;
  _page.StartTask(PlayAutoCamera(targets));
  _page.BeginTutorial(ProjectDefine::TutorialSceneNo::Diorama_ZR_Edit_AutoCamera);
}

Task EditAutoCamera::PlayAutoCamera(std::vector<Ref<ZRObj>> targets) {
  const EditTakePhoto& photo = *_page._take_photo;
  ZR_AutoCamera& player = *_page._zr_autoCamera;
  AutoCameraPatternManager& patterns = *player._pattern_manager;
  Camera& camera = _page.MainCamera();
  CameraModel before;
  before.Copy_FromCam(camera);
  const Ref<Button> shutter = photo._step_ui_take_photo_shutter_btn;
  const Ref<SceneObject> capture_buttons = photo._video_capture_button_obj;
  Footer& footer = *VekApp::Instance().Footer();
  const Action put_back = [this, &photo, &player, &patterns, &camera, before, shutter, capture_buttons,
                           &footer, leave = footer._back_btn_act, lens = _lens.GetDofParam(),
                           selected = _work._select_zr_obj] {
    footer._back_btn_act = leave;  // not before: a second tap would leave the editor
    patterns.Hide();
    capture_buttons->SetActive(false);
    photo._step_ui_take_photo_view_autocview_group_obj->SetActive(false);
    photo._step_ui_take_photo_view_setting_autocamera_btn->Select(false);
    shutter->SetInteractable(true);
    player.Delete();
    before.toCam(camera);
    _page.UpdateLockOnCam();
    _lens.SetDOFParam(lens);
    if (selected) _selection.SetSelectZRObj(selected);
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
  _selection.CancelSelectZRObj();
  CaptureManager& capture = *_page._capture_manager;
  std::vector<std::string> hashtags;
  CopyrightBuilder copyright;
  _page._photo_decoration_panel->PickupTextDataFormDiorama(hashtags, copyright);
  capture.SetCopyrightText(copyright.GetCopyrightText());
  const Ref<SceneObject> end_button = photo._step_ui_take_photo_view_autocamera_end_btn->Owner();

  // From here on back ends it, whichever button or key says so.
  footer._back_btn_act = [&player, &capture] {
    capture.IsCaptureRecoding() ? capture.StopCapture() : player.SetEnd();
  };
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
  const auto play = [&player, &capture, pause](const AutoCameraPatternManager::Pattern& pattern) {
    if (player._is_pause) pause(false);
    player.ChangeAutoCameraPattern(*pattern);
    // The player ends the film with its last work: the film's clock follows the sound, and may be ahead.
    capture.SetLimitTimeForSecond(player.GetAnimationSec(*pattern) + 1);
  };
  capture.SetCallbackCaptureStart([&capture, &patterns, play, shutter, end_button] {
    const auto pattern = patterns.GetSelectItemModel();
    if (!pattern || !capture.StartCapture()) return;
    play(pattern);  // from its beginning
    patterns.Hide();
    shutter->Owner().SetActive(false);
    end_button->SetActive(false);
  });
  patterns.SetData(play, pause);
  patterns.UpdateButton(false);
  shutter->SetInteractable(false);
  co_await player.SysFadeOut();
  patterns.Show();
  if (const auto pattern = patterns.GetSelectItemModel()) play(pattern);
  co_await Seconds{0.1f};
  co_await player.SysFadeIn();
  shutter->SetInteractable(true);
  capture_buttons->SetActive(true);

  while (!player._is_end) {
    if (player._is_shutter_end) {  // it waits while the user is busy with the photo or movie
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
  co_await player.SysFadeOut();
}

}  // namespace tovrik
