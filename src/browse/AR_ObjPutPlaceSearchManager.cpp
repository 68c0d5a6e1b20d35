/*
 * Looks for a surface and puts the figure on it. Startup keeps the names and begins the search,
 * and SetData, which needs those names, makes the figure's item, hidden, and waits for it to load.
 * From then on UpdateFrame casts a ray from the screen's centre, and its first hit changes the
 * mode so that a tap is accepted. The tap places the item and moves the view to its next mode.
 * EndAR drops the item, which also ends a wait that is still running.
 */
#include "src/browse/AR_ObjPutPlaceSearchManager.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/browse/AR_FigureView.h"
#include "src/core/VekDbg.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AR_Figure {

ENGINE_COMPONENT(AR_ObjPutPlaceSearchManager)

void AR_ObjPutPlaceSearchManager::Startup(const std::string& zr_name, const std::string& pose_name) {
  _create_zr_name = zr_name;
  _create_pose_name = pose_name;
  Show();
  SetMode(AR_ObjPutMode::SearchNone);
}

void AR_ObjPutPlaceSearchManager::SetData(AR_FigureView& ar_figure_view, Ref<ZRObj> create_zr_obj) {
  _ar_figure_view = ar_figure_view;
  Util::SetButtonAct(_session_reset_button, [this] { OnSeesionResetAsync(); });
  ar_figure_view._handheld->Tapped.Set([this](Vec2 pixels) { PutObj(pixels); });
  // An item from an earlier call goes first, or two figures would stand in the group.
  if (_ar_obj_item) _ar_obj_item->Owner().Destroy();
  _ar_obj_item = _ar_obj_item_prefab->Owner().Copy(_ar_obj_group).Get<AR_ObjItem>();
  _ar_obj_item->Owner().SetActive(true);
  _ar_obj_item->CreateZR(_ar_circle_prefab, _ar_shadow_prefab, _create_zr_name, _create_pose_name,
                         create_zr_obj);
  // It has no place yet; the edit manager's Show makes it visible after the tap.
  _ar_obj_item->Hide();
  StartTask(WaitLoad());
}

Task AR_ObjPutPlaceSearchManager::WaitLoad() {
  // EndAR can clear the item during the wait, so null is tested before the flags are read.
  co_await Until{[this] { return !_ar_obj_item || _ar_obj_item->IsLoadEnd || _ar_obj_item->IsLoadFailed; }};
  if (!_ar_obj_item) co_return;  // the user has left
  if (_ar_obj_item->IsLoadFailed) {
    co_await DoneDialog::Tell(false, "データの読み込みに失敗しました");
    // Tested again because the user may have left while the dialog was open; going back then would
    // leave one screen too many.
    if (_ar_obj_item) VekApp::Instance().Footer()->BackButtonProcessingCalling();
    co_return;
  }
  // Done after loading, so that the loaded objects get the group's layer as well.
  _ar_obj_item->Owner().SetLayerOfAll(_ar_obj_group->Layer());
  _ar_obj_item->AdjustmentFootPos();
}

void AR_ObjPutPlaceSearchManager::UpdateFrame() {
  if (_obj_put_mode == AR_ObjPutMode::SearchNone && _ar_obj_item && _ar_obj_item->IsLoadEnd &&
      _raycast_manager->Raycast(Renderer::ScreenSize() / 2.0f, _ar_hits))
    SetMode(AR_ObjPutMode::WaitObjPut);
}

// By a tap: drags turn the device, and controls keep theirs for themselves.
void AR_ObjPutPlaceSearchManager::PutObj(Vec2 pixels) {
  // The ray is cast again through the tapped point, so the hits used below are the tap's and not
  // the screen centre's. A tap that hits nothing changes no mode, and the user can tap again.
  if (_ar_figure_view->_edit_mode != AR_FigureView::AR_EditMode::ObjPutPlaceSearch ||
      _obj_put_mode != AR_ObjPutMode::WaitObjPut || !_raycast_manager->Raycast(pixels, _ar_hits))
    return;
  VekDbg::Log("フィギュア設置");
  _ar_obj_item->Owner().SetPosition(_ar_hits.front().position);
  _ar_obj_item->Owner().SetRotation(_ar_hits.front().rotation);
  _ar_figure_view->NextMode();
}

void AR_ObjPutPlaceSearchManager::Show() {
  SetActiveARPanel(true);
  Owner().SetActive(true);
  _ui_group_obj->SetActive(true);
  if (_ar_obj_item) _ar_obj_item->Hide();
}

void AR_ObjPutPlaceSearchManager::Hide() {
  SetActiveARPanel(false);
  Owner().SetActive(false);
  _ui_group_obj->SetActive(false);
}

void AR_ObjPutPlaceSearchManager::EndAR() {
  if (_ar_obj_item) _ar_obj_item->Owner().Destroy();
  _ar_obj_item = nullptr;
  _session->Reset();
  SetActiveARPanel(false);
}

void AR_ObjPutPlaceSearchManager::OnSeesionResetAsync() {
  VekDbg::Log("mode -> SearchNone");
  _session->Reset();
  SetMode(AR_ObjPutMode::SearchNone);
}

// Sets the mode and its hints together. The tracking hint is read at this moment, whatever the
// mode is.
void AR_ObjPutPlaceSearchManager::SetMode(AR_ObjPutMode mode) {
  _obj_put_mode = mode;
  _search_explanation_obj->SetActive(mode == AR_ObjPutMode::SearchNone);
  _touch_explanation_obj->SetActive(mode == AR_ObjPutMode::WaitObjPut);
  _no_tracking_explanation_obj->SetActive(!_session->Device().IsTracking());
}

void AR_ObjPutPlaceSearchManager::SetActiveARPanel(bool state) {
  VekDbg::Log(std::string("SetActiveARPanel() state = ") + (state ? "True" : "False"));
  _ar_plane_manager->Owner().SetActive(state);
  _ar_plane_manager->SetDetection(state ? platform::ArPlaneDetection::Horizontal
                                        : platform::ArPlaneDetection::None);
}

}  // namespace tovrik::AR_Figure
