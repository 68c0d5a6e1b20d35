/*
 * Fills a cell from its row's model: picture, name, time limit and rarity when the row is set, and
 * number and marks also later through UpdateState. The model pairs the user's record with the
 * item's common data, and FollowInventory swaps the record for the inventory's present one.
 */
#include "src/economy/items/ScrollItem.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/net/InventoryItem.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::ItemSale {

ENGINE_COMPONENT(ScrollItem)

ScrollItemModel::ScrollItemModel(std::shared_ptr<ResponseItemData> item)
    : _item_data(std::move(item)),
      _item_common_data(MDataMgr::Instance().GetItemCommonData(_item_data->item_type, _item_data->item_id,
                                                               _item_data->item_id_param1,
                                                               _item_data->item_id_param2)) {}

void ScrollItemModel::FollowInventory() {
  const ResponseItemData& key = *_item_data;
  // If the inventory no longer has the item, the old record stays, so the model always has one to
  // read.
  if (auto present =
          InventoryItem::OfUser().Find(key.item_type, key.item_id, key.item_id_param1, key.item_id_param2))
    _item_data = std::move(present);
}

int RankToShow(int item_type, const ItemCommonData& item) {
  return item_type == ItemType::Diorama || item_type == ItemType::DioramaParts ? item.rank : 0;
}

void ScrollItem::OnCreated() {
  Util::SetButtonAct(_thumb_button, [this] {
    // The action is looked up at the tap, so it may be set or changed after the cell was created.
    if (_onSelectItemFunc) _onSelectItemFunc(*this);
  });
}

void ScrollItem::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  // The cast is unchecked: rows of this list must be ScrollItemModel. The old row is kept for the
  // comparison below, which spares loading the same picture again.
  const Row old = std::exchange(_data, std::static_pointer_cast<ScrollItemModel>(data));
  const ResponseItemData& item = *_data->_item_data;
  // Lists that are built anew show mostly the same.
  if (!old || !IsSameItem(*old->_item_data, item)) {
    _loading.Stop();
    _thumb_image->SetEnabled(false);
    _loading = CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(
        _thumb_image, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
  }
  _name_text->SetText(_data->_item_common_data.disp_name);
  const bool has_limit = LocalizationTableStringManager::Instance().SetDateTextFromDateString2(
      _limit_text, item.limit_time, GetTextData("year_time_limit_text2"), false);
  _limit_text->Owner().Parent()->SetActive(has_limit);
  _item_rarity_view->LoadRarityImage(RankToShow(item.item_type, _data->_item_common_data));
  UpdateState();
}

void ScrollItem::UpdateState() {
  // A cell that was given no row yet has nothing to show.
  if (!_data) return;
  _num_text->SetText("×" + Util::WithSeparators(_data->_item_data->num));
  // In lock mode the lock icon gives way to the mark of what is selected, even on items that are
  // locked already.
  _lock_icon_obj->SetActive(!_data->_is_lock_mode && _data->_item_data->item_lock != 0);
  _lock_mode_select_obj->SetActive(_data->_is_lock_mode_select);
}

}  // namespace tovrik::ItemSale
