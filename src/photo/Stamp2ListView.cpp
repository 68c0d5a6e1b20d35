/*
 * Fills two lists: the owned stamps to choose from, and the entries of the stamps already placed.
 * For the first, SetData stores the worlds and the add function, and UpdateList filters the
 * inventory, sorts it and hands the rows to the scroll view; a tapped row goes back through
 * CopySelectItem to that add function. A tab changes _select_type and builds the rows anew. For
 * the second, AddList copies a template entry into StampItems, which finds it again by man_id.
 */
#include "src/photo/Stamp2ListView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/figure/IStamp.h"
#include "src/net/InventoryItem.h"
#include "src/ui/SheetClosing.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/TabColorButton.h"
#include "src/ui/widgets/TextScroll.h"

namespace tovrik {

ENGINE_COMPONENT(Stamp2ListItem)
ENGINE_COMPONENT(Stamp2ListView)
ENGINE_COMPONENT(Stamp2CreateListItem)
ENGINE_COMPONENT(Stamp2CreateListView)

namespace {

// On the app's own runner: lists are filled while they are hidden.
TaskHandle LoadIcon(Ref<Image> image, int stamp_id) {
  // Emptied first, so that no earlier picture stands beside the new stamp's name while its own is
  // loading.
  image->SetSprite(nullptr);
  return CoroutineHandler::StartStaticCoroutine(
      Util::SetItemIconImageAssetBundle(image, ItemType::Stamp, stamp_id));
}

}  // namespace

// ---- To choose from ---------------------------------------------------------------------------

void Stamp2ListItem::OnCreated() {
  Util::SetButtonAct(_button, [this] {
    if (_onSelectItemFunc) _onSelectItemFunc(*this);
  });
}

void Stamp2ListItem::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  if (_data == data) return;  // its picture has come or is on its way
  _data = std::static_pointer_cast<Stamp2ListItemModel>(data);
  MDataMgr::Instance().SetText(_name_text, _data->m_stamp_model->stamp_name_id);
  _night_obj->SetActive(_data->m_stamp_model->disp_type == MStampModel::DISP_TYPE::ADD);
  // An older load that is still running could otherwise finish late and put the previous row's
  // picture over this one.
  _loading.Stop();
  _loading = LoadIcon(_stamp_image, _data->m_stamp_model->stamp_id);
}

void Stamp2ListItem::Destroy() {
  if (const Ref<TextScroll> marquee = _name_text->Get<TextScroll>()) marquee->StopAnim();
}

void Stamp2ListView::SetData(const MStampModelMgr& stamps, std::vector<int> world_ids,
                             AddStampFunc add_stamp_func) {
  // A second call with other worlds changes nothing, not even the add function, until Destory has
  // reset the pointer.
  if (_mstamp_model_mgr != nullptr) return;
  _mstamp_model_mgr = &stamps;
  _world_id_list = std::move(world_ids);
  _add_stamp_func = std::move(add_stamp_func);
  UpdateList();
  // Tabs get their type from their place: the first in _type_button is 1, the second 2.
  for (int type = 1; const Ref<TabColorButton>& tab : _type_button)
    tab->SetSelectFunc([this](int chosen) { OnStampTypeButton(chosen); }, type++);
  SetButtonColor();
}

void Stamp2ListView::Destory() {
  // The items stop their running name texts before the scroll view is cleared. The chosen tab is
  // left as it is, so the next SetData begins with the same type.
  for (const Ref<Vek::VekScrollItem>& item : _scroll_view->GetScrollItemList()) item->Destroy();
  _scroll_view->ClearAll();
  _mstamp_model_mgr = nullptr;
}

void Stamp2ListView::Show() {
  Owner().SetActive(true);
  BindSheetClosing(Owner(), _close_button, [this] { Hide(); });
}

void Stamp2ListView::UpdateStampNumText(int num, int max_num) {
  _stamp_num_text->SetText(std::to_string(num) + "/" + std::to_string(max_num));
}

void Stamp2ListView::CopySelectItem(const std::shared_ptr<const MStampModel>& row) {
  if (_add_stamp_func) _add_stamp_func(row);
}

void Stamp2ListView::UpdateList() {
  std::vector<std::shared_ptr<Stamp2ListItemModel>> rows;
  // Without an item list the rows stay empty, and the scroll view is still refilled, so nothing of
  // the former tab remains.
  if (const auto* owned = InventoryItem::OfUser().GetItemList(ItemType::Stamp))
    for (const auto& item : MDataMgr::Instance().FilterItemDataList_ForWorldIdList(_world_id_list, *owned)) {
      const auto stamp = _mstamp_model_mgr->Find(item->item_id);
      if (!stamp || stamp->stamp_type != _select_type || item->num <= 0) continue;
      const auto row = std::make_shared<Stamp2ListItemModel>();
      row->inventory_item = item;
      row->m_stamp_model = stamp;
      rows.push_back(row);
    }
  // Stable, so equal sort orders keep the inventory's order: 20, 10, 20 becomes 10, then the first
  // 20, then the second.
  std::ranges::stable_sort(rows, {}, [](const auto& row) { return row->m_stamp_model->sort_order; });
  _scroll_view->CreateScrollItem({rows.begin(), rows.end()}, [this](Vek::VekScrollItem& item) {
    CopySelectItem(static_cast<Stamp2ListItem&>(item).GetData()->m_stamp_model);
  });
}

void Stamp2ListView::OnStampTypeButton(int type) {
  if (type == _select_type) return;
  _select_type = type;
  UpdateList();
  SetButtonColor();
}

void Stamp2ListView::SetButtonColor() {
  // The count rises with each tab after the comparison, so with _select_type 2 the second tab
  // alone gets true.
  for (int type = 1; const Ref<TabColorButton>& tab : _type_button)
    tab->SetButtonColor(type++ == _select_type);
}

// ---- On the photo -----------------------------------------------------------------------------

void Stamp2CreateListItem::SetData(std::shared_ptr<CretaeStampModel> model, Action select_func,
                                   Action on_delete_call) {
  _create_stamp_model = std::move(model);
  Util::SetButtonAct(_button, std::move(select_func));
  Util::SetButtonAct(_delete_button, std::move(on_delete_call));
  // A new entry starts without frame and delete button; marking it is left to a later SelectOnly.
  SetSelect(false);
  LoadIcon(_image, _create_stamp_model->i_stamp->_m_stamp_model->stamp_id);
  Owner().SetActive(true);
}

void Stamp2CreateListItem::SetSelect(bool is_select) {
  _select_obj->SetActive(is_select);
  _delete_button->Owner().SetActive(is_select);
}

void Stamp2CreateListView::AddList(std::shared_ptr<CretaeStampModel> model, Action select_func) {
  // The delete action is copied as it is now; a later EntryDeleteCall does not reach entries that
  // are already there.
  _item_list.AddCopy(*_list_item_base, *_content)
      .SetData(std::move(model), std::move(select_func), _onDeleteCall);
  _scroll_view->SetNormalizedPosition(Axis::Horizontal, 1);
}

// Takes the first entry until none is left. The objects move below the holder instead of being
// destroyed as in ClearAllStamp, so UndoDelete can still put them back.
void Stamp2CreateListView::DeleteAllStamp(SceneObject& holder) {
  while (_item_list.Count() > 0) _item_list.Delete((*_item_list.begin())->GetManId(), holder);
}

}  // namespace tovrik
