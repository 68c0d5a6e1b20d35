// What the user has bought in the shop: with money, and with stones.
#pragma once

#include "src/economy/ShopApi.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class RichText;
}

namespace tovrik {

class ToggleText;

struct PurchasesHistoryScrollItemModel : Vek::VekScrollDataBase {
  PurchaseHistoryDataModel _history_data;
};

class PurchasesHistoryView : public Vek::VekScrollItem {
 public:
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;

  Ref<RichText> _date_text;
  Ref<RichText> _name_text;
  Ref<RichText> _num_text;

 private:
  ENGINE_DESCRIBE(PurchasesHistoryView, VekScrollItem, _date_text, _name_text, _num_text)
};

class PurchasesHistoryItemView : public ClosableWindow {
 public:
  // Of the last reply.
  void SetData();
  void OnSelectPayType(MShopModel::PayType pay_type);
  void Show() override;

  Ref<Vek::VekVerticalScrollView> _scroll_view;
  Ref<ToggleText> _pay_type_1_button;
  Ref<ToggleText> _pay_type_2_button;

 private:
  // As tall as the longer list needs, so that the tabs stay where they are.
  void FitWindow() const;

  Ref<SceneObject> _window;
  MShopModel::PayType _select_pay_type = MShopModel::PayType::Stone;

  ENGINE_DESCRIBE(PurchasesHistoryItemView, ClosableWindow, _scroll_view, _pay_type_1_button,
                  _pay_type_2_button, _window)
};

}  // namespace tovrik
