/*
 * Sets up the shop's tabs and reports the chosen one through a callback. Startup has to come
 * before SelectShopType, which relies on the handler put on the toggle there.
 */
#include "src/economy/shop/ShopTop.h"

#include "engine/core/ComponentType.h"
#include "src/ui/widgets/ToggleText.h"

namespace tovrik {

ENGINE_COMPONENT(ShopTop)

void ShopTop::Startup(ShopPage::SHOP_TYPE shop_type, bool has_passes,
                      std::function<void(ShopPage::SHOP_TYPE)> on_select) {
  for (int type = ShopPage::STONE; type <= ShopPage::DIGITAL_ITEM; ++type) {
    const Ref<ToggleText> toggle = _shop_type_toggles.at(static_cast<size_t>(type - 1));
    toggle->SetEnableToggle(true, type == shop_type);
    toggle->SetValueChangedFunc([type, on_select](bool is_on) {
      if (is_on) on_select(static_cast<ShopPage::SHOP_TYPE>(type));
    });
  }
  // Hidden rather than taken out, so that the places of the tabs still match their type less one.
  _shop_type_toggles.at(ShopPage::PASS - 1)->Owner().SetActive(has_passes);
  on_select(shop_type);
}

void ShopTop::SelectShopType(ShopPage::SHOP_TYPE shop_type) {
  _shop_type_toggles.at(static_cast<size_t>(shop_type - 1))->SetIsOn(true);
}

}  // namespace tovrik
