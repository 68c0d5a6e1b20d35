/*
 * Passes the user's choice of a tab on as its type, and starts with the mask of lock mode off.
 */
#include "src/economy/items/ItemToggleManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Toggle.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::ItemSale {

ENGINE_COMPONENT(ItemToggle)
ENGINE_COMPONENT(ItemToggleManager)

void ItemToggle::SetValueChangedFunc(std::function<void(ItemToggle&)> func) {
  Util::SetToggleAct(_toggle, [this, func = std::move(func)](bool is_on) {
    // A toggle that goes off is passed over, so moving from one tab to another reports just the
    // new one.
    if (is_on) func(*this);
  });
}

void ItemToggleManager::Startup(std::function<void(ItemToggleType)> on_change) {
  for (const Ref<ItemToggle>& toggle : _item_toggle_list)
    toggle->SetValueChangedFunc(
        [on_change](const ItemToggle& chosen) { on_change(chosen.item_toggle_type()); });
  SetLockMode(false);
}

}  // namespace tovrik::ItemSale
