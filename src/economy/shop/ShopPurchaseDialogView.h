// Asks whether to buy what an offer has, and says what that costs.
#pragma once

#include "src/economy/ExchangeApi.h"
#include "src/ui/CostQuestion.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class UseItemInfoView;
class WarningTovrikDialog;

// Its page sets what happens on OK.
class ShopPurchaseDialogView : public CostQuestion {
 public:
  void OpenDialog(const std::shared_ptr<ApiShopMgr::ShopDataModel>& offer);
  void OpenDialog(const std::shared_ptr<ApiExchangeShopMgr::ShopDataModel>& offer);

  std::function<void(const MShopModelMgr::RowPtr&)> _on_shop_purchase;
  std::function<void(const MExchangeShopModelMgr::RowPtr&)> _on_exchange_purchase;

  Ref<Image> _item_image;
  Ref<RichText> _confirmation_text;
  Ref<Button> _ok_button;
  Ref<SceneObject> _ok_button_invalid_object;  // stands there instead
  Ref<UseItemInfoView> _use_item_info_view;
  Ref<Button> _low1Button;  // what the law wants told of purchases with money
  Ref<Button> _low2Button;
  Ref<Button> _warning_tovrik_button;  // for offers with figures
  Ref<WarningTovrikDialog> _warning_tovrik_dialog;
  Ref<SceneObject> _pendingPurchaseObject;  // its payment is still open

 private:
  static bool IsExistFigure(const std::string& item_json);
  void OpenDialog(int thumbnail_image_id, const std::string& item_json, Action purchase);
  void ShowMoney(const MShopModel& row, const std::string& name);
  void ShowStones(const MShopModel& row, const std::string& name);

  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(ShopPurchaseDialogView, CostQuestion, _item_image, _confirmation_text, _ok_button,
                  _ok_button_invalid_object, _use_item_info_view, _low1Button, _low2Button,
                  _warning_tovrik_button, _warning_tovrik_dialog, _pendingPurchaseObject)
};

}  // namespace tovrik
