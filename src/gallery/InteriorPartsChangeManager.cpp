/*
 * Lets the user swap one part of a room for another and see it in place before deciding. Change
 * runs the loop: the item view returns a chosen row, Put shows it in the room, and the check view
 * asks whether to keep it. A refusal puts the earlier part back and opens the sheet again. The
 * sheet's tabs decide which place the list is for, so tabs are made before rows.
 */
#include "src/gallery/InteriorPartsChangeManager.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "shared/Limits.h"
#include "src/content/MDataMgr.h"
#include "src/core/AppRoot.h"
#include "src/core/ItemParam.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/economy/WhereToGet.h"
#include "src/net/InventoryItem.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/TabRow.h"

namespace tovrik {

ENGINE_COMPONENT(InteriorPartsScroller)
ENGINE_COMPONENT(InteriorPartsItemView)
ENGINE_COMPONENT(InteriorPartsCheckView)
ENGINE_COMPONENT(InteriorPartsChangeManager)

// ---- The list ---------------------------------------------------------------------------------

void InteriorPartsScroller::UpdateItemView(int index, SceneObject& view) {
  ItemSelectScroller::UpdateItemView(index, view);
  if (const auto row = GetData<InteriorPartsScrollItemModel>(index))
    Util::SetActive_ObjPath(view, "CostOver", row->is_cost_over);
}

void InteriorPartsScroller::OnItemObjClicked(SceneObject& view, const std::string& key) {
  const auto row = GetData<InteriorPartsScrollItemModel>(view.Get<ViewData>()->index);
  if (!row) return;
  // Only a part the user has is passed on as a choice; for others a popup tells about the missing
  // item and the sheet stays open.
  if (row->is_getting) return ItemSelectScroller::OnItemObjClicked(view, key);
  AppRoot::Get().ShowInfoPopup(
      GetNoticeOfMissingItem(ItemType::GalleryObj, row->gallery_obj->gallery_obj_id));
}

TaskOf<GalleryItem::Row> InteriorPartsItemView::Choose(Ref<GalleryData> room) {
  _gallery_data = room;
  // Stays null unless a row is chosen, so closing the sheet ends the loop in Change.
  _choice = nullptr;
  Owner().SetActive(true);
  _scroller->_item_listener = [this](const Scroller::Row& row) {
    _choice = static_cast<const InteriorPartsScrollItemModel&>(*row).gallery_obj;
    End();
  };
  _cost_text->SetText(Util::Format("{0}/{1}", room->GetCost(), GALLERY_MAX_COST));
  CreateTabs();
  CreateList();
  co_await Open();
  co_await Until{[this] { return IsEnd(); }};
  co_await Close();
  co_return _choice;
}

void InteriorPartsItemView::OnDisabled() {
  _scroller->Destroy();
}

// The place that was chosen last stays so while the room is the same.
void InteriorPartsItemView::CreateTabs() {
  if (_gallery_base_id == _gallery_data->_gallery_base_id) return;
  _gallery_base_id = _gallery_data->_gallery_base_id;
  const MDataMgr& master = MDataMgr::Instance();
  _tabs->Begin([this] { CreateList(); });
  for (const auto& part : master.GetMGalleryObjModelMgr().FindByGalleryBaseId(
           _gallery_base_id, GalleryParam::GalleryObjType::None, 1))
    if (part->gallery_obj_type_index == 1)  // one for each place
      _tabs->AddTab(static_cast<int>(part->gallery_obj_type),
                    master.GetTextString(part->gallery_obj_type_name_id));
}

namespace {

// What the room came with is the user's, though it's in no list of his things.
bool IsOfNewRoom(int gallery_base_id, int gallery_obj_id) {
  const auto base = MDataMgr::Instance().GetMGalleryBaseModelMgr().Find(gallery_base_id);
  if (!base) return false;
  // A default interior that can't be parsed counts as having no parts, so the answer is then
  // false.
  const auto parts =
      ParseSavedRecord<std::vector<InteriorObjSaveData>>(base->default_obj_json, "A room's interior");
  return parts && std::ranges::count(*parts, gallery_obj_id, &InteriorObjSaveData::gallery_obj_id) > 0;
}

}  // namespace

void InteriorPartsItemView::CreateList() {
  const MDataMgr& master = MDataMgr::Instance();
  const auto place = static_cast<GalleryParam::GalleryObjType>(_tabs->GetSelectId());
  const InteriorObjData::Ptr current = _gallery_data->GetInteriorObjData_fromGalleryObjType(place);
  // A new part replaces the current one, whose cost is therefore taken off first. If the room
  // costs 80 and the current part 10, a part of 25 is weighed as 95, not 105.
  const int cost_of_others = _gallery_data->GetCost() - (current ? current->GetCost() : 0);
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const auto& part : master.GetMGalleryObjModelMgr().FindByGalleryBaseId(_gallery_base_id, place, 1)) {
    const auto row = std::make_shared<InteriorPartsScrollItemModel>();
    row->key = row->name = std::to_string(part->gallery_obj_id);
    row->SetText(master.GetTextData(part->disp_name_id));
    row->SetItemIcon(ItemType::GalleryObj, part->gallery_obj_id);
    row->gallery_obj = part;
    row->cost = part->cost;
    row->is_getting = InventoryItem::OfUser().IsHaveItem(ItemType::GalleryObj, part->gallery_obj_id, 0, 0) ||
                      IsOfNewRoom(_gallery_base_id, part->gallery_obj_id);
    const bool is_current = current && current->gallery_obj_id() == part->gallery_obj_id;
    // The part already in the room is never marked, even if the room is over the limit.
    row->is_cost_over = !is_current && cost_of_others + part->cost > GALLERY_MAX_COST;
    rows->push_back(row);
  }
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, rows);
  // Old marks go first, so that only the room's present part is selected. The key must be built as
  // row->key is, from the id.
  _scroller->ClearSelectingKeyList();
  if (current) _scroller->AddSelectingKey(std::to_string(current->gallery_obj_id()));
}

// ---- Trying one -------------------------------------------------------------------------------

TaskOf<bool> InteriorPartsCheckView::Ask() {
  // Reset on each call, so closing the window in any way but by the OK button counts as a refusal.
  _is_ok = false;
  Util::SetButtonAct(_ok_button, [this] {
    _is_ok = true;
    Close();
  });
  Show();
  co_await WaitClosed();
  co_return _is_ok;
}

namespace {

// Ends when the room shows it.
Task Put(Ref<GalleryData> room, int gallery_obj_id) {
  // ChangeInteriorObj reports through a callback; Answer turns that into something to await, so
  // Change can go on in order.
  const Answer<> put;
  room->ChangeInteriorObj(gallery_obj_id, put.Gives());
  co_await put;
}

}  // namespace

Task InteriorPartsChangeManager::Change(Ref<GalleryData> room) {
  while (const GalleryItem::Row chosen = co_await _interior_parts_item_view->Choose(room)) {
    const auto place = chosen->gallery_obj_type;
    // Taken before Put, which replaces the part. The shared pointer keeps the old one's row, so
    // its id is still known when it has to go back.
    const InteriorObjData::Ptr before = room->GetInteriorObjData_fromGalleryObjType(place);
    co_await Put(room, chosen->gallery_obj_id);
    bool is_kept = false;
    // Put also ends when the model couldn't be loaded, so the object itself is checked. Without
    // one nothing is asked and the change is undone below.
    if (room->GetInteriorObjData_Obj(place))
      is_kept = co_await _interior_parts_check_view->Ask();
    else
      AppRoot::Get().ShowInfoPopup("データの読み込みに失敗しました");
    if (is_kept) {
      // The undo step and the save are made here only for a part that is kept.
      room->AddUndoData();
      WorkingDataService::Instance().SaveTmpData();
      co_return;
    }
    if (before)
      co_await Put(room, before->gallery_obj_id());
    else
      room->RemoveInteriorObj_fromGalleryObjType(place);
  }
}

}  // namespace tovrik
