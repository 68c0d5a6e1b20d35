// One exchange: its goods, by kind.
#pragma once

#include "src/economy/exchange/ExchangeShopListView.h"
#include "src/economy/shop/ShopPage.h"

namespace tovrik {

class ExchangeTutorialManager;
class ToggleText;

class ExchangeShopManager : public Component {
 public:
  using SHOP_KIND = ShopPage::SHOP_KIND;

  void Startup(std::function<void(SHOP_KIND)> on_select_shop_kind);
  // Leaves tabs for what there is. The first one is selected when none is yet.
  void SetShopKindToggle(SHOP_KIND& select_shop_kind);
  void SetTitleText(int title_text_id);
  void SetTimeLimitText(const std::string& time_limit_text);
  void SetListData(SHOP_KIND select_shop_kind, bool is_scroll_position_save);
  void UpdateDetailView() { _shop_type_list_view->UpdateDetailView(); }
  void EnableScroll() { _shop_type_list_view->EnableScroll(); }
  void DisableScroll() { _shop_type_list_view->DisableScroll(); }
  void Show();
  void Hide();
  bool IsShown() const { return _canvas_object->IsActive(); }
  void HideTutorialUnMask();
  void EndTutorial();  // nothing is lit up or covered any more

  Ref<SceneObject> _canvas_object;
  std::vector<Ref<ToggleText>> _shop_kind_toggles;  // in the order of SHOP_KIND, from PICKUP on
  Ref<ScrollView> _shop_kind_scroll_rect;
  Ref<ExchangeShopListView> _shop_type_list_view;
  Ref<RichText> _exchange_titele_text;
  Ref<RichText> _time_limit_text;  // goes with the row that it stands in
  Ref<ExchangeTutorialManager> _exchange_tutorial_manager;

 private:
  static std::shared_ptr<ApiExchangeShopMgr::ShopDataList> FindShopData(SHOP_KIND kind);

  ENGINE_DESCRIBE(ExchangeShopManager, Component, _canvas_object, _shop_kind_toggles, _shop_kind_scroll_rect,
                  _shop_type_list_view, _exchange_titele_text, _time_limit_text, _exchange_tutorial_manager)
};

}  // namespace tovrik
