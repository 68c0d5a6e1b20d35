// Furnishing an exhibition room.
#include "engine/core/Answer.h"
#include "engine/core/Project.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "shared/Limits.h"
#include "src/app/VekApp.h"
#include "src/core/util/ModeScope.h"
#include "src/core/util/UtilGeometry.h"
#include "src/core/util/UtilText.h"
#include "src/figure/PhotographingData.h"
#include "src/gallery/ArrangementObjIconList.h"
#include "src/gallery/Gallery.h"
#include "src/gallery/GalleryItem_Obj.h"
#include "src/gallery/GalleryItem_ZRDiorama.h"
#include "src/gallery/InteriorPartsChangeManager.h"
#include "src/gallery/ItemArrangementManager.h"
#include "src/photo/AlbumDialogWithCanvas.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"
#include "src/works/GalleryService.h"

namespace tovrik {

// ---- The selected thing -----------------------------------------------------------------------

Ref<GalleryItem> Gallery::PickItem(Vec2 point) {
  constexpr size_t MOST = 50;
  // The ray can meet several colliders of one item and of others behind it. Among those named
  // BOUNDING_MESH the nearest wins, and the item is looked up from there through its parents.
  Physics::RayCast(_cam->ScreenToRay(point), _hit_work_ary, MOST, Physics::ANY_DISTANCE,
                   Project::LayerMask(GalleryItem::LAYER));
  const auto hit = Util::GetRaycastHit_DistanceMin(_hit_work_ary, [](const RayHit& candidate) {
    return candidate.object->Name() == GalleryItem::BOUNDING_MESH;
  });
  return hit ? hit->object->GetAbove<GalleryItem>() : nullptr;
}

// While something is selected a single tap selects the next.
void Gallery::OnDoubleTap(Vec2 point) {
  if (_is_view_mode)
    SetCamLookPos(PickItem(point));
  else if (!GetSelectItem())
    SetSelectItem(PickItem(point));
}

void Gallery::SetSelectItem(Ref<GalleryItem> item) {
  if (!item) return;
  _obj_ctrl_panel_ui->StartEdit(item, [this] { _arrangement_obj_icon_list->CanselSelectIcon(); });
  // The old mark is taken off before the new one is set, so that two icons are not marked at once.
  _arrangement_obj_icon_list->CanselSelectIcon();
  _arrangement_obj_icon_list->SetActiveSelectIcon(item, true);
}

void Gallery::CancelSelectItem() {
  _arrangement_obj_icon_list->CanselSelectIcon();
  _obj_ctrl_panel_ui->EndEdit();
}

int Gallery::GetSelectGalleryItemUniquId() const {
  const Ref<GalleryItem> item = GetSelectItem();
  return item ? item->_unique_id : -1;
}

// Brings back a selection remembered by id. A negative id means that nothing was selected, and an
// id whose item is gone is ignored, so callers need not check after an undo or a change of room.
void Gallery::SetSelectGalleryItemUniquId(int unique_id, ObjCtrlPanel::CTR_TYPE type) {
  const Ref<GalleryItem> item = unique_id < 0 ? nullptr : _gallery_data->GetFindGalleryItem(unique_id);
  if (!item) return;
  SetSelectItem(item);
  if (type != ObjCtrlPanel::CTR_TYPE::None) _obj_ctrl_panel_ui->RecreateObjCtrlPanel(type);
}

void Gallery::UpdateCostDisplay(int cost) {
  _cost_text->SetText(Util::Format("{0}/{1}", cost, GALLERY_MAX_COST));
}

// ---- New things -------------------------------------------------------------------------------

Task Gallery::AddItem() {
  ModeScope hidden(*this);
  hidden.AddBackupAndSetActive(_ui_edit_menu_obj, false);
  const auto choice = co_await _item_arrangement_manager->Choose(_gallery_data);
  // Ended by hand rather than at the end of the coroutine, so that the menu is no longer held
  // hidden while the chosen thing loads.
  hidden.End();
  // Neither an object nor a diorama file means that nothing was chosen, and the room stays
  // unchanged.
  if (!choice.gallery_obj && choice.diorama_json_path.empty()) co_return;
  const LightLoadingPanel panel;
  // Handed to the loader, which decides when to call it. It looks for a free place near the point
  // the camera looks at.
  const GalleryData::ItemAction place = [this](Ref<GalleryItem> item) {
    if (item) item->SetupGalleryItemPos(*_gallery_data, *_cam, _cam_look_pos);
  };
  Ref<GalleryItem> item;
  if (choice.gallery_obj)
    item = co_await _gallery_data->AddLoadGalleryItem_fromMGalleryObjModel_IEnumerator(
        true, choice.gallery_obj, place);
  else
    item = co_await _gallery_data->AddLoadZRDioaram_IEnumerator(choice.diorama_json_path, place);
  OnAdded(item);
}

// Finishes what AddItem began. A null item means that loading failed: the user is told, and
// neither a step nor a save is made.
void Gallery::OnAdded(Ref<GalleryItem> item) {
  if (!item) return VekApp::Instance().ShowInfoPopup("データの読み込みに失敗しました");
  // The thumbnail has to be in the model before AddUndoData below, so that the recorded step
  // already names it.
  if (const auto* diorama = dynamic_cast<const GalleryItem_ZRDiorama*>(&*item))
    diorama->GetModel()->img_file =
        GalleryService::CopyDioramaThumbnail(_gallery_slot_id, *diorama->_zr_diorama);
  _arrangement_obj_icon_list->AddIcon(*item, true);
  SetSelectItem(item);
  UpdateCostDisplay(_gallery_data->GetCost());
  _gallery_data->AddUndoData();
  WorkingDataService::Instance().SaveTmpData();
}

// ---- The room itself --------------------------------------------------------------------------

Task Gallery::ChangeInterior() {
  // The selection is read here, before CancelSelectItem clears it. An id is kept instead of the
  // item, since the id can be looked up again and simply finds nothing if the item is gone.
  const Action put_back = [this, selected = GetSelectGalleryItemUniquId(),
                           handles = _obj_ctrl_panel_ui->GetCtrlType()] {
    _gallery_data->UpdateUI_GalleryItemHitArea(nullptr);  // another floor may be smaller
    UpdateCostDisplay(_gallery_data->GetCost());
    SetSelectGalleryItemUniquId(selected, handles);
  };
  ModeScope hidden(*this, put_back);
  CancelSelectItem();
  hidden.AddBackupAndSetActive(_ui_edit_menu_obj, false);
  // The scope lasts as long as this wait, so the menu stays hidden until the change of parts is
  // finished.
  co_await _interior_parts_change_manager->Change(_gallery_data);
}

Task Gallery::StartUIOffMode() {
  const Action put_back = [this, selected = GetSelectGalleryItemUniquId(),
                           handles = _obj_ctrl_panel_ui->GetCtrlType()] {
    SetSelectGalleryItemUniquId(selected, handles);
  };
  ModeScope hidden(*this, put_back);
  CancelSelectItem();
  // The button and Android's back key both give this one answer, so whichever comes first ends the
  // mode.
  const Answer<> end;
  Util::SetButtonAct(_ui_on_btn, end.Gives());
  AndroidBackButtonMgr::Instance().AddBackBtnAct(end.Gives(), _ui_off_canvas);
  hidden.AddBackupAndSetActive(_ui_canvas, false);
  hidden.AddBackupAndSetActive(_cam_look_pos_obj, false);
  hidden.AddBackupAndSetActive(_ui_off_canvas, true);
  // Everything hidden above stays so while this waits. When the coroutine ends, the scope puts it
  // back.
  co_await end;
}

// ---- Photos in frames -------------------------------------------------------------------------

void Gallery::OnSelectPhoto() {
  AlbumDialogWithCanvas::CreateForGalleryPhotoSelect(
      _ui_camera,
      [this](const std::shared_ptr<const PhotographingData>& photo) {
        // Without a photo the frame keeps its old picture.
        if (photo) SetPhoto(photo->file_name);
      })
      .Show();
}

void Gallery::SetPhoto(const std::string& photo_name) {
  // The photo is copied into the room's own folder first, because the frame is then pointed at
  // that copy. If copying fails, the frame is left as it is.
  if (!GalleryService::CopyExhibitionImg(_gallery_slot_id, photo_name))
    return VekApp::Instance().ShowInfoPopup("データの読み込みに失敗しました");
  const Ref<GalleryItem> item = GetSelectItem();
  // What is selected is asked now and not when the album was opened. Anything but a picture frame
  // is left alone, and no undo step is made.
  if (auto* const frame = item ? dynamic_cast<GalleryItem_Picture*>(&*item) : nullptr) {
    frame->SetApplyPictureWorks_PictureLocalPath(GalleryService::GetExhibitionImgPath(_gallery_slot_id, ""),
                                                 photo_name + ".jpg");
    _gallery_data->AddUndoData();
  }
  WorkingDataService::Instance().SaveTmpData();
}

// ---- Back and forth ---------------------------------------------------------------------------

void Gallery::StepHistory(void (GalleryData::*step)(Action)) {
  // Id and handles are kept because the restore may delete the selected item and load it again as
  // a new object.
  const int selected = GetSelectGalleryItemUniquId();
  const auto handles = _obj_ctrl_panel_ui->GetCtrlType();
  CancelSelectItem();
  ((*_gallery_data).*step)([this, selected, handles] {
    // The icons come before the selection, since SetSelectItem marks one of them and the old list
    // may belong to items that no longer exist.
    UpdateUI_ItemIconList();
    CancelSelectItem();
    SetSelectGalleryItemUniquId(selected, handles);
    UpdateCostDisplay(_gallery_data->GetCost());
    UpdateUI_UndoRedo();
    WorkingDataService::Instance().SaveTmpData();
  });
}

void Gallery::UpdateUI_UndoRedo() {
  // The buttons depend on the index alone, so this has to be called after each change to the log
  // or the index.
  _undo_btn->SetInteractable(!_gallery_data->IsUndoIndexTop());
  _redo_btn->SetInteractable(!_gallery_data->IsUndoIndexBottom());
}

void Gallery::UpdateUI_ItemIconList() {
  _arrangement_obj_icon_list->RemoveAll();
  _arrangement_obj_icon_list->Startup(*this, _gallery_data);
}

}  // namespace tovrik
