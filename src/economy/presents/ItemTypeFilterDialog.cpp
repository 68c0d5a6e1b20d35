/*
 * Holds one toggle per kind of item and turns those that are on into a list of types. OpenDialog
 * sets the toggles from the caller's list and remembers them; on closing they go back to what was
 * remembered, so a choice that isn't confirmed leaves no trace. OK remembers the new states before
 * it closes and then reports the list. CreateFilterItemTypeList reads the toggles directly and
 * works without the dialog having been opened.
 */
#include "src/economy/presents/ItemTypeFilterDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "src/ui/UtilBinding.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(FilterItemView)
ENGINE_COMPONENT(ItemTypeFilterDialog)

void ItemTypeFilterDialog::OpenDialog(const ItemTypes& current,
                                      std::function<void(const ItemTypes&)> on_end) {
  for (const Ref<FilterItemView>& view : _filter_item_list)
    view->_filter_toggle->SetValue(std::ranges::count(current, view->_item_type) > 0);
  // Has to follow the loop above, or closing would bring back the toggles of an earlier caller.
  _restore_list = States();
  SetHideAnimFunc([this] { RestoreSekect(); });
  Util::SetButtonAct(_reset_select_button, [this] { ResetSelect(); });
  Util::SetButtonAct(_all_select_button, [this] { AllSelect(); });
  Util::SetButtonAct(_ok_button, [this, on_end = std::move(on_end)] {
    // Must come before Close: the restoring then puts back the confirmed states, and the list
    // built afterwards is the one the user chose.
    _restore_list = States();
    Close();
    if (on_end) on_end(CreateFilterItemTypeList());
  });
  Show();
}

ItemTypeFilterDialog::ItemTypes ItemTypeFilterDialog::CreateFilterItemTypeList() const {
  ItemTypes types;
  for (const Ref<FilterItemView>& view : _filter_item_list) {
    if (!view->_filter_toggle->Value()) continue;
    types.push_back(view->_item_type);
    // One toggle yields three types here. When the list comes back as `current`, the toggle is
    // found again by its own type.
    if (view->_item_type == ItemType::Bgm) types.insert(types.end(), {ItemType::Se, ItemType::Voice});
  }
  return types;
}

void ItemTypeFilterDialog::AllSelect() {
  for (const Ref<FilterItemView>& view : _filter_item_list) view->_filter_toggle->SetValue(true);
}

void ItemTypeFilterDialog::ResetSelect() {
  for (const Ref<FilterItemView>& view : _filter_item_list) view->_filter_toggle->SetValue(false);
}

std::vector<bool> ItemTypeFilterDialog::States() const {
  std::vector<bool> states;
  for (const Ref<FilterItemView>& view : _filter_item_list) states.push_back(view->_filter_toggle->Value());
  return states;
}

void ItemTypeFilterDialog::RestoreSekect() {
  // Relies on one remembered state per view, in the same order, so the list of views must not
  // change while the dialog is open.
  for (size_t i = 0; i < _filter_item_list.size(); ++i)
    _filter_item_list[i]->_filter_toggle->SetValue(_restore_list[i]);
}

}  // namespace tovrik
