/*
 * Lets the user pick one photo effect from those they own, sorted into tabs by type. A tap travels
 * from the cell to the list and on to the manager, which records the choice and sends it back down
 * to the marks before it tells its own caller. The chosen id is kept in both the manager and the
 * list, and SetSelect updates the two together. OpenListView has to come before any tap, as it
 * sets the callbacks that taps run.
 */
#include "src/photo/PhotoEffectManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/net/InventoryItem.h"
#include "src/ui/SheetClosing.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/TabColorButton.h"

namespace tovrik {

ENGINE_COMPONENT(PhotoEffectItem)
ENGINE_COMPONENT(PhotoEffectListView)
ENGINE_COMPONENT(PhotoEffectManager)

// ---- A cell -----------------------------------------------------------------------------------

void PhotoEffectItem::OnCreated() {
  // Bound once for each cell; the function is looked up at the tap, so it can be set or replaced
  // later.
  Util::SetButtonAct(_button, [this] {
    if (_onSelectItemFunc) _onSelectItemFunc(*this);
  });
}

void PhotoEffectItem::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  _data = std::static_pointer_cast<PhotoEffectItemModel>(data);
  MDataMgr::Instance().SetText(_name_text, _data->m_photo_effect_model->disp_name_id);
  _loading.Stop();  // of the effect that it showed before
  // The handle is kept so that the next update can stop this load; a late icon would otherwise
  // land on a cell that already shows another effect.
  _loading = CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(
      _stamp_image, ItemType::PhotoEffect, _data->m_photo_effect_model->photo_effect_id));
  // Comes after _data is set, because the mark is read from it.
  UpdateSelect();
}

void PhotoEffectItem::UpdateSelect() {
  _select_obj->SetActive(_data && _data->is_select);
}

// ---- The list ---------------------------------------------------------------------------------

void PhotoEffectListView::SetData(int select_photo_effect_id,
                                  std::function<void(const PhotoEffectRow&)> func) {
  _select_photo_effect_id = select_photo_effect_id;
  _select_func = std::move(func);
  // Tabs are numbered from 1 in their order, and UpdateList compares that number with
  // photo_effect_type, so the order of the tabs matters.
  for (int type = 1; const Ref<TabColorButton>& tab : _type_button)
    tab->SetSelectFunc([this](int chosen) { OnStampTypeButton(chosen); }, type++);
  UpdateList();
}

void PhotoEffectListView::OnStampTypeButton(int type) {
  // The exchange returns the earlier type, so tapping the open tab rebuilds nothing.
  if (std::exchange(_select_type, type) != type) UpdateList();
}

void PhotoEffectListView::UpdateList() {
  for (const Ref<TabColorButton>& tab : _type_button)
    tab->SetButtonColor(tab->GetFuncParam() == _select_type);
  std::vector<Vek::VekVerticalScrollView::Data> rows;
  // Without an item list the rows stay empty, and the view is still rebuilt below to clear the old
  // ones.
  if (const auto* items = InventoryItem::OfUser().GetItemList(ItemType::PhotoEffect))
    for (const auto& item : *items) {
      const auto row = MDataMgr::Instance().GetMPhotoEffectModelMgr().Find(item->item_id);
      // Leaves out effects that are used up, have no master row or belong to another tab.
      if (item->num <= 0 || !row || static_cast<int>(row->photo_effect_type) != _select_type) continue;
      const auto data = std::make_shared<PhotoEffectItemModel>();
      data->m_photo_effect_model = row;
      data->is_select = row->photo_effect_id == _select_photo_effect_id;
      rows.push_back(data);
    }
  _scroll_view->CreateScrollItem(std::move(rows), [this](Vek::VekScrollItem& item) {
    OnSelectItem(static_cast<PhotoEffectItem&>(item));
  });
}

// Changes the marks in place, without building the rows again. The data comes first, since the
// cells share these objects and read them in UpdateSelect; rows without a view show the right mark
// once they get one.
void PhotoEffectListView::SetSelectPhotoEffectId(int id) {
  _select_photo_effect_id = id;
  for (const auto& row : _scroll_view->GetScrollIItemDataList()) {
    auto& data = static_cast<PhotoEffectItemModel&>(*row);
    data.is_select = data.m_photo_effect_model->photo_effect_id == id;
  }
  for (const Ref<Vek::VekScrollItem>& item : _scroll_view->GetScrollItemList())
    item.As<PhotoEffectItem>()->UpdateSelect();
}

void PhotoEffectListView::OnSelectItem(const PhotoEffectItem& item) {
  // Tapping the chosen effect passes null, which clears the choice. Nothing is marked here; that
  // happens when the manager calls SetSelectPhotoEffectId.
  _select_func(item.GetData()->is_select ? nullptr : item.GetData()->m_photo_effect_model);
}

// ---- The panel --------------------------------------------------------------------------------

void PhotoEffectManager::OpenListView(SelectCallback on_select, Action on_end) {
  _on_select_callback = std::move(on_select);
  _edit_end_callback = std::move(on_end);
  Util::SetButtonAct(_reset_button, [this] { OnSelectItem(nullptr); });
  SceneObject& list = _photo_effect_list_view->Owner();
  list.SetActive(true);
  // Passes on the id kept from before, so a reopened list shows the earlier choice.
  _photo_effect_list_view->SetData(_select_photo_effect_id,
                                   [this](const PhotoEffectRow& row) { OnSelectItem(row); });
  BindSheetClosing(list, _close_button, [this] { OnCloseButton(); });
}

void PhotoEffectManager::SetSelect(const PhotoEffectRow& row) {
  // Null becomes -1, for no effect. The select callback isn't run, so a caller can set the choice
  // without being told of it.
  _select_photo_effect_id = row ? row->photo_effect_id : -1;
  _photo_effect_list_view->SetSelectPhotoEffectId(_select_photo_effect_id);
}

void PhotoEffectManager::OnSelectItem(const PhotoEffectRow& row) {
  // Looked up before SetSelect overwrites the id.
  const PhotoEffectRow before = MDataMgr::Instance().GetMPhotoEffectModelMgr().Find(_select_photo_effect_id);
  // Only a notice: the new effect still replaces the old one. Going from type 1 to type 2 shows
  // it; clearing the choice or staying within a type doesn't.
  if (row && before && row->photo_effect_type != before->photo_effect_type)
    AppRoot::Get().ShowInfoPopup("フィルターとエフェクトは、どちらか一つだけ使えます。");
  // Runs while the old choice is still in place.
  if (_add_backup_log_act) _add_backup_log_act(false);
  SetSelect(row);
  _on_select_callback(row);
}

void PhotoEffectManager::OnCloseButton() {
  _photo_effect_list_view->Owner().SetActive(false);
  // Emptied as it is run, so closing again without opening in between doesn't report the end
  // twice.
  Run(std::exchange(_edit_end_callback, {}));
}

}  // namespace tovrik
