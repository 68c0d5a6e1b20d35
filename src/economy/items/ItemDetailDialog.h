// Describes one item.
#pragma once

#include "src/economy/LotraApi.h"
#include "src/economy/items/ItemTabs.h"
#include "src/economy/items/ScrollItem.h"
#include "src/ui/SimpleDialog.h"

namespace tovrik {

class ItemDetailInfoView;

namespace ItemSale {

class ReleaseItemManager;

// "UI/Items/ItemDetailDialog", or "UI/Items/FigureDetailDialog" with the figure's poses and parts. Filled by
// SetItem, then opened as any message box, without a text.
class ItemDetailDialog : public SimpleDialog {
 public:
  void OnCreated() override;
  // What the tab tells. Where items can be sold, OK is for that, and says why it can't be.
  void SetItem(ScrollItem& cell, ItemToggleType tab);
  // The first item of one draw.
  void SetItem(const ResponseLotraResultData& result);

  // ---- No screen calls these ----
  // Adds rows for those of the items that have this id.
  static void CreateScrollItem(std::vector<ScrollItem::Row>& rows, int base_item_id,
                               const std::vector<std::shared_ptr<ResponseItemData>>& items);

 private:
  void ShowItem(const ResponseItemData& item, const ItemCommonData& common, ItemToggleType tab);
  void UpdateReleaseAllButton(int package_id);
  void UpdateItemLock();
  Task OnChangeLock();

  Ref<Image> _item_large_icon;
  Ref<ItemRarityView> _item_rarity_view;
  Ref<LocalizationString> _item_num_label;  // owned, or what a draw has brought
  Ref<RichText> _item_num_text;             // these three stand in rows of their own
  Ref<RichText> _item_cost_text;
  Ref<RichText> _limit_time_text;
  Ref<ItemDetailInfoView> _item_detail_info_view;
  Ref<Button> _item_lock_button;
  Ref<Image> _item_lock_image;
  std::shared_ptr<Sprite> _lock_sprite;
  std::shared_ptr<Sprite> _unlock_sprite;
  Ref<SceneObject> _button_state_lock_obj;  // these lie over OK and tell why the item can't be sold
  Ref<SceneObject> _button_state_have_obj;
  Ref<SceneObject> _button_state_not_sale_obj;
  Ref<SimpleDialog> _simple_dialog;               // asks before it unlocks
  Ref<ReleaseItemManager> _release_item_manager;  // none where there are only plain items, nor
  Ref<Button> _release_all_button;                // this one
  Ref<ScrollItem> _scroll_item;                   // none for what was drawn
  ScrollItem::Row _row;
  bool _can_sell = false;
  TaskHandle _loading;  // of the picture
  TaskHandle _changing_lock;

  ENGINE_DESCRIBE(ItemDetailDialog, SimpleDialog, _item_large_icon, _item_rarity_view, _item_num_label,
                  _item_num_text, _item_cost_text, _limit_time_text, _item_detail_info_view,
                  _item_lock_button, _item_lock_image, _lock_sprite, _unlock_sprite, _button_state_lock_obj,
                  _button_state_have_obj, _button_state_not_sale_obj, _simple_dialog, _release_item_manager,
                  _release_all_button)
};

}  // namespace ItemSale

}  // namespace tovrik
