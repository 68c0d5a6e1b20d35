// Lets the user choose which kinds of items a list shows.
#pragma once

#include "src/core/ItemParam.h"
#include "src/ui/ClosableWindow.h"

namespace engine {
class Toggle;
}

namespace tovrik {

// A kind that is offered. Music stands for all sounds.
class FilterItemView : public Component {
 public:
  int _item_type = ItemType::None;
  Ref<Toggle> _filter_toggle;

 private:
  ENGINE_DESCRIBE(FilterItemView, Component, _item_type, _filter_toggle)
};

class ItemTypeFilterDialog : public ClosableWindow {
 public:
  using ItemTypes = std::vector<int>;

  // Only OK answers.
  void OpenDialog(const ItemTypes& current, std::function<void(const ItemTypes&)> on_end);
  // Those that are on.
  ItemTypes CreateFilterItemTypeList() const;
  void AllSelect();
  void ResetSelect();

  std::vector<Ref<FilterItemView>> _filter_item_list;
  Ref<Button> _reset_select_button;
  Ref<Button> _all_select_button;
  Ref<Button> _ok_button;

 private:
  std::vector<bool> States() const;
  void RestoreSekect();

  std::vector<bool> _restore_list;  // what the toggles go back to when it closes

  ENGINE_DESCRIBE(ItemTypeFilterDialog, ClosableWindow, _filter_item_list, _reset_select_button,
                  _all_select_button, _ok_button)
};

}  // namespace tovrik
