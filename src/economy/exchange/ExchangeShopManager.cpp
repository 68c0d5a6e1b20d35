/*
 * Shows one exchange: tabs for the kinds that have goods, a title, a time limit and the sorted
 * goods of the selected kind. Goods are looked up in ApiExchangeShopMgr at each call, both to
 * decide on the tabs and to fill the list, so a kind without data gives a hidden tab and an empty
 * list. While the tutorial plays, the first cells are also handed to the tutorial manager, which
 * frames them.
 */
#include "src/economy/exchange/ExchangeShopManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/economy/exchange/ExchangeTutorialManager.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/widgets/ToggleText.h"

namespace tovrik {

ENGINE_COMPONENT(ExchangeShopManager)

static ExchangeShopManager::SHOP_KIND KindAt(size_t tab) {
  // Tab 0 stands for the enum's value 1 and tab 2 for 3, so the toggles must keep the order of the
  // enum.
  return static_cast<ExchangeShopManager::SHOP_KIND>(tab + 1);
}

std::shared_ptr<ApiExchangeShopMgr::ShopDataList> ExchangeShopManager::FindShopData(SHOP_KIND kind) {
  const auto& shop = ApiManager::Instance().GetTypeApiMgr<ApiExchangeShopMgr>();
  return kind == SHOP_KIND::PICKUP ? shop.FindShopDataByPickup()
                                   : shop.FindShopDataByKey(static_cast<int>(kind));
}

void ExchangeShopManager::Startup(std::function<void(SHOP_KIND)> on_select_shop_kind) {
  for (size_t i = 0; i < _shop_kind_toggles.size(); ++i)
    _shop_kind_toggles[i]->SetValueChangedFunc([kind = KindAt(i), on_select_shop_kind](bool is_on) {
      // Turning off is reported too; without this check the tab that is being left would select
      // itself.
      if (is_on) on_select_shop_kind(kind);
    });
}

void ExchangeShopManager::SetShopKindToggle(SHOP_KIND& select_shop_kind) {
  for (size_t i = 0; i < _shop_kind_toggles.size(); ++i) {
    const auto goods = FindShopData(KindAt(i));
    const bool is_shown = goods && !goods->empty();
    _shop_kind_toggles[i]->Owner().SetActive(is_shown);
    // Must come before the toggle is set, so that a tab chosen here is also switched on. With
    // NONE, an empty tab 0 and goods in tab 1, the kind becomes 2 and the caller's variable holds
    // it afterwards.
    if (is_shown && select_shop_kind == SHOP_KIND::NONE) select_shop_kind = KindAt(i);
    _shop_kind_toggles[i]->SetEnableToggle(true, select_shop_kind == KindAt(i));
  }
  _shop_kind_scroll_rect->SetNormalizedPosition(Axis::Horizontal, 0);
}

void ExchangeShopManager::SetTitleText(int title_text_id) {
  MDataMgr::Instance().SetText(_exchange_titele_text, title_text_id);
}

void ExchangeShopManager::SetTimeLimitText(const std::string& time_limit_text) {
  _time_limit_text->SetText(time_limit_text);
  _time_limit_text->Owner().Parent()->SetActive(!time_limit_text.empty());
}

void ExchangeShopManager::SetListData(SHOP_KIND select_shop_kind, bool is_scroll_position_save) {
  // Read before SetData refills the grid, and put back after it; 1 is the top.
  const float position = is_scroll_position_save ? _shop_type_list_view->GetScrollPosition() : 1;
  const auto found = FindShopData(select_shop_kind);
  ApiExchangeShopMgr::ShopDataList goods = found ? *found : ApiExchangeShopMgr::ShopDataList();
  // Low priority values come first and equal ones keep their order: 2, 1, 2 becomes 1, 2, 2. It
  // sorts a copy, so the list that was found stays as it was.
  std::ranges::stable_sort(goods, {}, [](const auto& offer) { return offer->model->priority; });
  _shop_type_list_view->SetData(std::move(goods));
  _shop_type_list_view->SetScrollPosition(position);
  if (!VekApp::Instance().IsTutorialPlaying()) return;
  // Comes after the scroll position is set, since a frame is placed where its cell stands. A place
  // without an offer gives a null cell, which turns its frame off.
  for (int i = 0; i < ProjectDefine::tutorial_exchange_shop_item_num; ++i)
    _exchange_tutorial_manager->SetUnMask(i, _shop_type_list_view->GetScrollItemObj(i));
}

void ExchangeShopManager::Show() {
  _canvas_object->SetActive(true);
  if (VekApp::Instance().IsTutorialPlaying()) _exchange_tutorial_manager->ShowUnMask();
}

void ExchangeShopManager::Hide() {
  _shop_type_list_view->Hide();
  _canvas_object->SetActive(false);
  HideTutorialUnMask();
}

void ExchangeShopManager::HideTutorialUnMask() {
  _exchange_tutorial_manager->HideUnMask();
}

void ExchangeShopManager::EndTutorial() {
  HideTutorialUnMask();
  _exchange_tutorial_manager->HideMask();
  EnableScroll();
}

}  // namespace tovrik
