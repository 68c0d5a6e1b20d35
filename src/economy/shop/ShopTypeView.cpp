/*
 * Finds the offers of a tab, sorts them and gives them to the list view. ShopType3_View puts a row
 * of kind toggles in front: Startup ties them to a callback, and SetListData marks the chosen one
 * before the shared path fills the list.
 */
#include "src/economy/shop/ShopTypeView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/ScrollView.h"
#include "src/economy/shop/ShopTypeListView.h"
#include "src/net/apimgr/ApiManager.h"

namespace tovrik {

ENGINE_COMPONENT(ShopTypeView)
ENGINE_COMPONENT(ShopPageToggleText)
ENGINE_COMPONENT(ShopType3_View)

void ShopTypeView::SetListData(ShopPage::SHOP_TYPE shop_type, ShopPage::SHOP_KIND shop_kind,
                               bool is_scroll_position_save, OnShopItemDetail on_tap) {
  const auto& shop = ApiManager::Instance().GetTypeApiMgr<ApiShopMgr>();
  const auto found = shop_kind == ShopPage::SHOP_KIND::PICKUP
                         ? shop.FindShopDataByPickup(shop_type)
                         : shop.FindShopDataByKey(shop_type, static_cast<int>(shop_kind));
  // A copy, empty when nothing is found, so the sort leaves the shop's own list as it was. The
  // offers themselves are shared, and what the list view notes on them lasts.
  ApiShopMgr::ShopDataList offers = found ? *found : ApiShopMgr::ShopDataList();
  std::ranges::stable_sort(offers, {}, [](const ShopPage::Offer& offer) { return offer->model->priority; });
  // Read before SetData, which builds the rows anew.
  const float position = is_scroll_position_save ? _shop_type_list_view->GetScrollPosition() : 1;
  _shop_type_list_view->SetData(std::move(offers), std::move(on_tap));
  _shop_type_list_view->SetScrollPosition(position);
}

Ref<SceneObject> ShopTypeView::FindShopItemListItemObj(const std::string& shop_item_id) const {
  return _shop_type_list_view->FindShopItemListItemObj(shop_item_id);
}

void ShopTypeView::Destroy() {
  _shop_type_list_view->Destroy();
}

// ---- Kinds ------------------------------------------------------------------------------------

void ShopType3_View::Startup(std::function<void(ShopPage::SHOP_KIND)> on_select) {
  for (size_t i = 0; i < _shop_kind_toggles.size(); ++i)
    _shop_kind_toggles[i]->SetValueChangedFunc([kind = KindAt(i), on_select](bool is_on) {
      if (is_on) on_select(kind);
    });
}

void ShopType3_View::SetListData(ShopPage::SHOP_TYPE shop_type, ShopPage::SHOP_KIND shop_kind,
                                 bool is_scroll_position_save, OnShopItemDetail on_tap) {
  const size_t count = _shop_kind_toggles.size();
  for (size_t i = 0; i < count; ++i) {
    // With 5 kinds the third has i = 2 and scrolls to 2 / 4 = 0.5. The check must come before
    // SetEnableToggle, after which isOn no longer tells a tap from a call.
    if (KindAt(i) == shop_kind && !_shop_kind_toggles[i]->isOn())  // it wasn't tapped: it may be out of sight
      _kind_scroll_rect->SetNormalizedPosition(Axis::Horizontal,
                                               static_cast<float>(i) / static_cast<float>(count - 1));
    _shop_kind_toggles[i]->SetEnableToggle(true, KindAt(i) == shop_kind);
  }
  ShopTypeView::SetListData(shop_type, shop_kind, is_scroll_position_save, std::move(on_tap));
}

void ShopType3_View::ShowCategoryNewBadge(ShopPage::SHOP_KIND shop_kind, bool is_new) {
  // The reverse of KindAt: kind 3 is at place 2. When there is no such place, at() throws.
  _shop_kind_toggles.at(static_cast<size_t>(shop_kind) - 1)->ShowNewBadge(is_new);
}

}  // namespace tovrik
