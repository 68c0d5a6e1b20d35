// One tab of the shop: its offers, and for digital items their kinds.
#pragma once

#include "src/economy/shop/ShopPage.h"
#include "src/ui/widgets/ToggleText.h"

namespace engine {
class ScrollView;
}

namespace tovrik {

class ShopTypeListView;

class ShopTypeView : public Component {
 public:
  using OnShopItemDetail = std::function<void(const ShopPage::Offer&)>;

  virtual void SetListData(ShopPage::SHOP_TYPE shop_type, ShopPage::SHOP_KIND shop_kind,
                           bool is_scroll_position_save, OnShopItemDetail on_tap);
  // The cell of an offer; none while it isn't seen.
  Ref<SceneObject> FindShopItemListItemObj(const std::string& shop_item_id) const;
  void Destroy();

  Ref<ShopTypeListView> _shop_type_list_view;

 private:
  ENGINE_DESCRIBE(ShopTypeView, Component, _shop_type_list_view)
};

// A kind, with a mark for what is new in it.
class ShopPageToggleText : public ToggleText {
 public:
  void ShowNewBadge(bool is_new) { _badge_icon_obj->SetActive(is_new); }

  Ref<SceneObject> _badge_icon_obj;

 private:
  ENGINE_DESCRIBE(ShopPageToggleText, ToggleText, _badge_icon_obj)
};

class ShopType3_View : public ShopTypeView {
 public:
  void Startup(std::function<void(ShopPage::SHOP_KIND)> on_select);
  void SetListData(ShopPage::SHOP_TYPE shop_type, ShopPage::SHOP_KIND shop_kind, bool is_scroll_position_save,
                   OnShopItemDetail on_tap) override;
  void ShowCategoryNewBadge(ShopPage::SHOP_KIND shop_kind, bool is_new);

  std::vector<Ref<ShopPageToggleText>> _shop_kind_toggles;  // in the order of their kinds, from PICKUP on
  Ref<ScrollView> _kind_scroll_rect;

 private:
  static ShopPage::SHOP_KIND KindAt(size_t place) { return static_cast<ShopPage::SHOP_KIND>(place + 1); }

  ENGINE_DESCRIBE(ShopType3_View, ShopTypeView, _shop_kind_toggles, _kind_scroll_rect)
};

}  // namespace tovrik
