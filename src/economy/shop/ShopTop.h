// The shop's tabs for stones, passes and digital items.
#pragma once

#include "src/economy/shop/ShopPage.h"

namespace tovrik {

class ToggleText;

class ShopTop : public Component {
 public:
  // Selects the first tab and tells so. There is none for passes while none are sold.
  void Startup(ShopPage::SHOP_TYPE shop_type, bool has_passes,
               std::function<void(ShopPage::SHOP_TYPE)> on_select);
  void SelectShopType(ShopPage::SHOP_TYPE shop_type);  // as a tap does

  std::vector<Ref<ToggleText>> _shop_type_toggles;  // in the order of their types

 private:
  ENGINE_DESCRIBE(ShopTop, Component, _shop_type_toggles)
};

}  // namespace tovrik
