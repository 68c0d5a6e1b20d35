/*
 * Switches between two managers, one for finding a place and one for editing the figure put down
 * there. Startup prepares both and begins with the search; NextMode hands the placed item from the
 * first to the second, and BackMode returns to the search. EndAR ends both, whichever mode is on.
 */
#include "src/browse/AR_FigureView.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "platform/ArSession.h"
#include "src/browse/AR_ObjPutPlaceSearchManager.h"
#include "src/browse/AR_ObjPutedEditManager.h"
#include "src/core/VekDbg.h"
#include "src/figure/ZRObj.h"

namespace tovrik::AR_Figure {

ENGINE_COMPONENT(AR_FigureView)

void AR_FigureView::Startup(Ref<ZRObj> create_zr_obj, ShutterFunc shutter_func) {
  // The names stay empty because the figure itself is given; the other overload passes names and
  // no figure.
  Startup("", "", create_zr_obj, std::move(shutter_func));
}

void AR_FigureView::Startup(const std::string& zr_name, const std::string& pose_name,
                            ShutterFunc shutter_func) {
  const std::string& package = zr_name.empty() ? DEFAULT_ZR_NAME : zr_name;
  const std::string& pose = pose_name.empty() ? DEFAULT_POSE_NAME : pose_name;
  VekDbg::Log("zr_name = " + package);
  VekDbg::Log("pose_name = " + pose);
  Startup(package, pose, nullptr, std::move(shutter_func));
}

void AR_FigureView::Startup(const std::string& zr_name, const std::string& pose_name,
                            Ref<ZRObj> create_zr_obj, ShutterFunc shutter_func) {
  _edit_mode = AR_EditMode::ObjPutPlaceSearch;
  _handheld->_around = nullptr;
  _obj_put_place_search_manager->Startup(zr_name, pose_name);
  _obj_put_place_search_manager->SetData(*this, create_zr_obj);
  _obj_puted_edit_manager->Startup(*this, std::move(shutter_func));
}

void AR_FigureView::OnFrame() {
  // Only the search is driven from here; once the figure is down, its updates stop until BackMode.
  if (_edit_mode == AR_EditMode::ObjPutPlaceSearch) _obj_put_place_search_manager->UpdateFrame();
}

void AR_FigureView::NextMode() {
  VekDbg::Log("次のモードへ ObjPutPlaceSearch -> ObjPutedEdit");
  const Ref<AR_ObjItem> item = _obj_put_place_search_manager->GetAR_ObjItem();
  _edit_mode = AR_EditMode::ObjPutedEdit;
  // Set only while the figure is down: Startup and BackMode clear it again.
  _handheld->_around = item->Owner();
  _obj_put_place_search_manager->Hide();
  _obj_puted_edit_manager->SetData(item);
  _obj_puted_edit_manager->Show();
}

void AR_FigureView::BackMode() {
  VekDbg::Log("前のモードへ ObjPutedEdit -> ObjPutPlaceSearch");
  _edit_mode = AR_EditMode::ObjPutPlaceSearch;
  _handheld->_around = nullptr;
  _obj_puted_edit_manager->Hide();
  _obj_put_place_search_manager->Show();
}

void AR_FigureView::EndAR() {
  _obj_puted_edit_manager->EndAR();
  _obj_put_place_search_manager->EndAR();
}

}  // namespace tovrik::AR_Figure
