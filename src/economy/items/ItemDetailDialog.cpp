/*
 * Fills one dialog from either an owned item's list cell or the first item of a draw, and both
 * SetItem overloads end in ShowItem for the picture, texts and buttons. The row kept from the cell
 * is what the lock, sale and release parts work on; a draw clears it and sets _can_sell to false,
 * which keeps UpdateItemLock away from it. A changed lock goes out through SendItemLock and comes
 * back to UpdateItemLock. SetItem has to run before the dialog is opened.
 */
#include "src/economy/items/ItemDetailDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/content/FigureTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/economy/items/ItemLock.h"
#include "src/economy/items/ReleaseItemManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::ItemSale {

ENGINE_COMPONENT(ItemDetailDialog)

static void ShowRow(Ref<RichText> text, bool is_shown) {
  text->Owner().Parent()->SetActive(is_shown);
}

void ItemDetailDialog::OnCreated() {
  Util::SetButtonAct(_item_lock_button, [this] {
    // The task still runs while the unlock question is open, so further taps start no second one.
    if (!_changing_lock.IsRunning()) _changing_lock = StartTask(OnChangeLock());
  });
  // _row is read at the tap, so this one binding serves whichever item is shown by then.
  Util::SetButtonAct(_release_all_button,
                     [this] { _release_item_manager->OnReleaseAllItem(_row->_item_data->item_id); });
}

void ItemDetailDialog::SetItem(ScrollItem& cell, ItemToggleType tab) {
  _scroll_item = cell;
  _row = cell.GetData();
  _can_sell = ItemTab::Of(tab).can_sell;
  const ResponseItemData& item = *_row->_item_data;
  _item_num_label->SetKey("所持数");
  ShowItem(item, _row->_item_common_data, tab);
  // The dialog for plain items has no release button either, so it must leave before
  // UpdateReleaseAllButton.
  if (!_release_item_manager) return;
  UpdateReleaseAllButton(item.item_id);
  _release_item_manager->SetData(item.item_id,
                                 [this](int package_id) { UpdateReleaseAllButton(package_id); });
}

void ItemDetailDialog::SetItem(const ResponseLotraResultData& result) {
  // Cleared even for an empty draw, so that a lock reply still under way no longer matches _row in
  // OnChangeLock.
  _scroll_item = nullptr;
  _row = nullptr;
  _can_sell = false;
  if (result.item.empty()) return;
  const ResponseLotraItem& drawn = result.item.front();
  const ResponseItemData item{.item_type = drawn.item_type,
                              .item_id = drawn.item_id,
                              .item_id_param1 = drawn.item_id_param1,
                              .item_id_param2 = drawn.item_id_param2,
                              .num = drawn.num};
  _item_num_label->SetKey("獲得数");
  ShowItem(item,
           MDataMgr::Instance().GetItemCommonData(item.item_type, item.item_id, item.item_id_param1,
                                                  item.item_id_param2),
           FindItemTab(item.item_type));
}

void ItemDetailDialog::CreateScrollItem(std::vector<ScrollItem::Row>& rows, int base_item_id,
                                        const std::vector<std::shared_ptr<ResponseItemData>>& items) {
  for (const auto& item : items)
    if (item->item_id == base_item_id) rows.push_back(std::make_shared<ScrollItemModel>(item));
}

void ItemDetailDialog::ShowItem(const ResponseItemData& item, const ItemCommonData& common,
                                ItemToggleType tab_type) {
  const ItemTab& tab = ItemTab::Of(tab_type);
  // Stopped first, or a slow load for the item shown before could put its picture over this one's.
  _loading.Stop();
  _loading = CoroutineHandler::StartStaticCoroutine(Util::SetItemLargeIconImageAssetBundle(
      _item_large_icon, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
  _item_rarity_view->LoadRarityImage(RankToShow(item.item_type, common));
  _item_num_text->SetText("×" + Util::WithSeparators(item.num));
  ShowRow(_item_num_text, tab.has_num);
  _item_cost_text->SetText(std::to_string(common.cost));
  // A cost of 0 hides the row even in a tab that shows costs.
  ShowRow(_item_cost_text, tab.has_cost && common.cost > 0);
  ShowRow(_limit_time_text, LocalizationTableStringManager::Instance().SetDateTextFromDateString(
                                _limit_time_text, item.limit_time, true, false));

  ItemDetailInfoView& view = *_item_detail_info_view;
  view.SetItemName(common.disp_name_id);
  view.SetCodeName(common, false);
  view.SetBarand(common.brand_id);
  view.SetTitle(common.title_id);
  view.SetDescription(common.description_id);
  // This call and the next take the tab's flag negated: a tab without a web page passes true.
  view.SetupWebButton(item.item_type, item.item_id, !tab.has_web_page);
  view.SetupWorldButton(common.title_id, item.item_type, item.item_id, !tab.has_worlds);
  // Reads _row and _can_sell, so both SetItem overloads set them before they call ShowItem.
  UpdateItemLock();
}

void ItemDetailDialog::UpdateReleaseAllButton(int package_id) {
  const MDataMgr& master = MDataMgr::Instance();
  _release_all_button->Owner().SetActive(master.GetMZRPoseModelMgr().ExistsNotReleasedItem(package_id) ||
                                         master.GetMZRPartsModelMgr().ExistsNotReleasedItem(package_id));
}

// ---- Lock and sale ----------------------------------------------------------------------------

void ItemDetailDialog::UpdateItemLock() {
  // _can_sell stands first in these three tests because _row is null for a draw. Without a sale
  // all three are false, which leaves OK usable and no reason shown.
  const bool is_locked = _can_sell && _row->_item_data->item_lock != 0;
  const bool has_no_price = _can_sell && _row->_item_common_data.change_gold <= 0;
  const bool is_last = _can_sell && _row->_item_data->num <= 1;
  _item_lock_button->Owner().SetActive(_can_sell);
  _item_lock_image->SetSprite(is_locked ? _lock_sprite : _unlock_sprite);
  _ok_button->SetInteractable(!is_locked && !has_no_price && !is_last);
  // At most one reason shows: the lock goes before a missing price, and that before the last copy.
  // A locked single copy with a price of 0 shows only the lock.
  _button_state_lock_obj->SetActive(is_locked);
  _button_state_not_sale_obj->SetActive(has_no_price && !is_locked);
  _button_state_have_obj->SetActive(is_last && !is_locked && !has_no_price);
}

Task ItemDetailDialog::OnChangeLock() {
  // The coroutine keeps its own hold on the row, so the answer counts for the item asked about
  // even if _row changes meanwhile.
  const ScrollItem::Row row = _row;
  const bool is_locked = row->_item_data->item_lock != 0;
  if (is_locked) {
    const auto question = GetTextData("lock_release_dialog_text");
    if (!co_await _simple_dialog->Ask(nullptr, question, "lock_release_text")) co_return;
  }
  SendItemLock({{row, !is_locked}}, [self = Ref(*this), row] {
    // SendItemLock has already written the lock into the row, so when another item is shown by now
    // only the redraw is left out.
    if (!self || self->_row != row) return;
    self->UpdateItemLock();
    self->_scroll_item->UpdateState();
  });
}

}  // namespace tovrik::ItemSale
