// The list of what the user owns, a kind at a time.
#pragma once

#include "src/browse/FigureFilterDialog.h"
#include "src/economy/items/ItemTabs.h"
#include "src/economy/items/ScrollItem.h"

namespace tovrik {
class LocalizationString;
}

namespace tovrik::ItemSale {

class ItemDetailDialog;
class ItemSaleDialog;

// Built anew from the user's records each time, from the top.
class ItemListManager : public Component {
 public:
  using Row = ScrollItem::Row;

  void ChangeListType(ItemToggleType type);
  // These count from the next update on.
  void SetFigureFilterData(FigureFilter::FigureFilterData filter) { _figure_filter_data = std::move(filter); }
  void SetSortData(Sort::SortData sort) { _sort_data = sort; }
  void UpdateList();
  ItemToggleType GetSelectItemToggleType() const { return _select_item_toggle_type; }

  // In lock mode taps choose what shall be locked.
  void ChangeLockMode();
  bool IsLockMode() const { return _is_lock_mode; }
  // The items whose lock the user has changed there, in the order of the first change.
  const std::vector<Row>& GetLockModeSelectItemList() const { return _lock_mode_select_item_data_list; }

 private:
  std::vector<Row> CreateRows() const;
  bool PassesFilter(const ScrollItemModel& row) const;
  void SortList(std::vector<Row>& rows) const;
  void OnItemSelect(ScrollItem& cell);

  void OpenDetailDialog(ScrollItem& cell);
  void OpenWithWayOn(const ResponseItemData& item);
  void OpenWithSale(ItemDetailDialog& dialog, const Row& row);

  Ref<Vek::VekVerticalScrollView> _scroll_view;
  Ref<LocalizationString> _no_item_text;        // of an empty list
  Ref<ItemDetailDialog> _figure_detail_dialog;  // with the figure's poses and parts
  Ref<ItemDetailDialog> _item_detail_dialog;
  Ref<ItemSaleDialog> _item_sale_dialog;
  ItemToggleType _select_item_toggle_type{};
  bool _is_lock_mode = false;
  std::vector<Row> _lock_mode_select_item_data_list;
  FigureFilter::FigureFilterData _figure_filter_data;
  Sort::SortData _sort_data;

  ENGINE_DESCRIBE(ItemListManager, Component, _scroll_view, _no_item_text, _figure_detail_dialog,
                  _item_detail_dialog, _item_sale_dialog, _select_item_toggle_type)
};

}  // namespace tovrik::ItemSale
