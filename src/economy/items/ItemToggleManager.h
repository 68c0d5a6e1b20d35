// The row of tabs above the list of what the user owns.
#pragma once

#include "src/economy/items/ItemTabs.h"

namespace engine {
class Toggle;
}

namespace tovrik::ItemSale {

class ItemToggle : public Component {
 public:
  void SetValueChangedFunc(std::function<void(ItemToggle&)> func);  // told when it goes on
  ItemToggleType item_toggle_type() const { return _item_toggle_type; }

 private:
  Ref<Toggle> _toggle;
  ItemToggleType _item_toggle_type{};

  ENGINE_DESCRIBE(ItemToggle, Component, _toggle, _item_toggle_type)
};

class ItemToggleManager : public Component {
 public:
  void Startup(std::function<void(ItemToggleType)> on_change);
  // While several items are locked, the tab stays.
  void SetLockMode(bool is_lock_mode) { _lock_mode_mask->SetActive(is_lock_mode); }

 private:
  std::vector<Ref<ItemToggle>> _item_toggle_list;
  Ref<SceneObject> _lock_mode_mask;

  ENGINE_DESCRIBE(ItemToggleManager, Component, _item_toggle_list, _lock_mode_mask)
};

}  // namespace tovrik::ItemSale
