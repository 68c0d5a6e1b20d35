/*
 * Moves the camera above the selected object, looks straight down until an end is asked for, then
 * flies back. One coroutine carries the mode from start to finish, and the stored end action
 * doubles as the sign that it is on. EndSkyMode only gives the request, which the coroutine
 * notices in its frame loop. A mode scope puts the controls, the blur and the fog back afterwards.
 */
#include "src/editor/EditSkyMode.h"

#include "engine/core/Answer.h"
#include "engine/graphics/Light.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditLens.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/figure/CamUtil.h"

namespace tovrik {

// The fog is read, changed and written back whole, so that its other settings survive.
static void SetFogOn(bool is_on) {
  Fog fog = Surroundings::GetFog();
  fog.is_on = is_on;
  Surroundings::SetFog(fog);
}

Task EditSkyMode::tmp_StartCamSkyMode_Coroutine(Action show_controls) {
  constexpr float HEIGHT = 10, SECONDS = 0.5f;
  if (!_work._select_zr_obj || IsSkyMode()) co_return;
  const Answer<> end_request;
  _sky_mode_end_act = end_request.Gives();
  // Set anew for each start, since EndReqSkyMode may have left it false the last time.
  _is_skymode_cam_pos_restor = true;
  const bool is_rotation = _page._is_rotation_behavior;
  const bool is_soft = _lens.GetEnableDepthOfField();
  const bool is_fog = Surroundings::GetFog().is_on;
  Camera& camera = _page.MainCamera();
  const float field_of_view = camera._field_of_view;
  MultiCameraBase& views = *_page._multi_camera_base;
  const CAMERA_DATA before = views.CreateCameraDataList().at(static_cast<size_t>(views.GetSelectCameraNo()));
  // The action put in here writes the view from before the mode into whatever view it is given, so
  // the look from above isn't recorded. The scope below puts the former action back.
  const auto keep_act = std::exchange(views._keep_act, [before](CAMERA_DATA& view) { view = before; });
  ModeScope hidden(_page, [this, is_rotation, is_soft, is_fog, keep_act, show_controls] {
    _sky_mode_end_act = {};
    _page._multi_camera_base->_keep_act = keep_act;
    _page.SetDrugOperationBehavior(is_rotation);
    _lens.SetEnableDepthOfField(is_soft);
    SetFogOn(is_fog);
    _page._object_menu->_step_ui_object_menu_upright_sky_mode_tgl->SetEnableToggle(true, false);
    show_controls();
  });
  hidden.AddBackupAndSetActive(_page._header->Owner(), false);
  hidden.AddBackupAndSetActive(_page._cam_view_ctrl->Owner(), false);
  hidden.AddBackupAndSetActive(_page._multi_camera_base->Owner(), false);
  hidden.AddBackupAndSetActive(_page._input_canvas, false);  // a finger would stop the camera half-way
  _page._edit_guid_manager->HideAll();
  show_controls();

  const Vec3 forward = camera.Owner().Forward();
  const float height = camera.Owner().Position().y;
  const Vec3 angles = camera.Owner().Euler();
  const Vec3 place = _work._select_zr_obj->_top_obj->Position();
  _page.SetDrugOperationBehavior(false);
  // A pitch of 90 degrees looks straight down, while the camera's own heading is kept, so the plan
  // isn't turned against what the user saw before.
  co_await CamUtil::MoveTo_Pos_Rot_FOV_Coroutine(camera, place + Vec3(0, HEIGHT, 0),
                                                 FromEuler({90, angles.y, angles.z}), 60, SECONDS);
  _lens.SetEnableDepthOfField(false);
  SetFogOn(false);
  _page._input_canvas->SetActive(true);
  while (!end_request.IsGiven()) {
    _page._cam_look_pos = _page._cam->_to_look_at_pos;  // straight below, wherever the finger has moved it
    co_await NextFrame{};
  }

  SetFogOn(is_fog);
  _page._input_canvas->SetActive(false);
  // Without a selected object the camera returns to its old height and direction, over the spot it
  // has been moved to. With one it ends 3 aside, 1 up and 3 along from the object, looking at it.
  const Vec3 above = camera.Owner().Position();
  Vec3 end(above.x, height, above.z);
  Vec3 look = end + forward;
  if (_work._select_zr_obj) {
    look = _work._select_zr_obj->_top_obj->Position();
    end = look + Vec3(3, 1, 3);
  }
  if (_is_skymode_cam_pos_restor) {
    co_await CamUtil::MoveTo_Pos_Look_FOV_Coroutine(camera, end, look, field_of_view, SECONDS);
    _page.ResetCamLookAt(look);
    _page.KeepView();
  }
}

void EditSkyMode::EndSkyMode() {
  if (!IsSkyMode()) return;
  _page._object_menu->_step_ui_object_menu_upright_sky_mode_tgl->SetEnableToggle(true, false);
  _sky_mode_end_act();
}

// The flag has to be set before the request, because the coroutine reads it after its loop. The
// wait ends when the scope clears the end action, or after 1000 frames at the latest.
Task EditSkyMode::EndReqSkyMode(bool is_cam_pos_restore) {
  constexpr int MAX_FRAMES = 1000;
  _is_skymode_cam_pos_restor = is_cam_pos_restore;
  EndSkyMode();
  for (int frame = 0; IsSkyMode() && frame < MAX_FRAMES; ++frame) co_await NextFrame{};
}

}  // namespace tovrik
