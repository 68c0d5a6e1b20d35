/*
 * Shows the purchase history under two tabs, one for each way of paying, in a window as high as
 * its rows need. Choosing a tab stores the pay type and runs SetData, which fits the window and
 * makes the rows; PurchasesHistoryView then writes each one. The entries come from what
 * ApiPurchasesHistoryMgr already holds, as nothing here requests them.
 */
#include "src/economy/shop/PurchasesHistoryItemView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/core/ShownDate.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/widgets/ToggleText.h"

namespace tovrik {

ENGINE_COMPONENT(PurchasesHistoryView)
ENGINE_COMPONENT(PurchasesHistoryItemView)

void PurchasesHistoryView::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  // The cast isn't checked, so the rows must be the PurchasesHistoryScrollItemModel ones that
  // SetData makes.
  const auto& bought = static_cast<const PurchasesHistoryScrollItemModel&>(*data)._history_data;
  _date_text->SetText(ShownDate(bought.histtory_data.purchases_date));
  LocalizationTextData{bought.font_name, bought.name}.Apply_ToUI(_name_text);
  _num_text->SetText("x" + std::to_string(bought.histtory_data.purchases_num));
}

namespace {

// Null when there is no history for the pay type; SetData then shows an empty list and FitWindow
// passes over it.
const auto* FindHistory(MShopModel::PayType pay_type) {
  return ApiManager::Instance().GetTypeApiMgr<ApiPurchasesHistoryMgr>().FindHistoryDataByKey(
      static_cast<int>(pay_type));
}

}  // namespace

void PurchasesHistoryItemView::SetData() {
  FitWindow();
  std::vector<Vek::VekVerticalScrollView::Data> rows;
  if (const auto* history = FindHistory(_select_pay_type))
    for (const PurchaseHistoryDataModel& bought : *history) {
      const auto row = std::make_shared<PurchasesHistoryScrollItemModel>();
      row->_history_data = bought;
      rows.push_back(row);
    }
  _scroll_view->CreateScrollItem(std::move(rows), nullptr);
}

void PurchasesHistoryItemView::FitWindow() const {
  constexpr size_t LEAST_ROWS = 2;
  constexpr float MOST_HEIGHT = 592;
  size_t rows = LEAST_ROWS;
  // The longer of the two histories counts, whichever tab is open, so that the window doesn't
  // change its height between tabs.
  for (const auto pay_type : {MShopModel::PayType::RealMoney, MShopModel::PayType::Stone})
    if (const auto* history = FindHistory(pay_type)) rows = std::max(rows, history->size());
  const float wanted = static_cast<float>(rows) * _scroll_view->_base_item->Owner().Rect().Height();
  // With rows 100 high and histories of 4 and 1, 400 is wanted; a list now 300 high makes the
  // window grow by 100. Eight rows would want 800 and get 592. A negative difference shrinks the
  // window. Adding the difference keeps the space around the list, but the list must stretch with
  // the window, or every call would add it again.
  const float missing = std::min(wanted, MOST_HEIGHT) - _scroll_view->Owner().Rect().Height();
  UiRect& window = _window->Rect();
  window.SetSize(Axis::Vertical, window.Height() + missing);
}

void PurchasesHistoryItemView::OnSelectPayType(MShopModel::PayType pay_type) {
  // Kept in the field, so the next Show marks the same tab.
  _select_pay_type = pay_type;
  SetData();
}

void PurchasesHistoryItemView::Show() {
  ClosableWindow::Show();
  using enum MShopModel::PayType;
  for (const auto& [tab, pay_type] :
       {std::pair(_pay_type_1_button, RealMoney), std::pair(_pay_type_2_button, Stone)}) {
    tab->SetEnableToggle(true, pay_type == _select_pay_type);
    tab->SetValueChangedFunc([this, pay_type](bool is_on) {
      // Just the tab that goes on refills the list; the one that goes off is ignored.
      if (is_on) OnSelectPayType(pay_type);
    });
  }
}

}  // namespace tovrik
