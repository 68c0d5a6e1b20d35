// All about one offer of the shop or the exchange, over the whole page.
#pragma once

#include "src/economy/ExchangeApi.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class GroupAlpha;
class Image;
class RichText;
class ScrollView;
}  // namespace engine

namespace tovrik {

class ExchangeTutorialManager;
class ShopDetailInfoView;
class ShopPurchaseDialogView;

// "UI/Shop/ShopItemDetailView" in a page, hidden. Its purchase dialog tells the page what the user buys.
class ShopItemDetailView : public AnimEndBehaviour {
 public:
  // Opens it, or shows another state of the offer that it shows.
  void SetData(const std::shared_ptr<ApiShopMgr::ShopDataModel>& offer);
  void SetData(const std::shared_ptr<ApiExchangeShopMgr::ShopDataModel>& offer);
  void Show() override;
  void Hide() override;
  void OnBackKey() override { Hide(); }

  void OnCreated() override;

  Ref<ShopDetailInfoView> _shop_detail_info_view;
  Ref<Button> _purchase_button;
  Ref<RichText> _shortage_text;   // on the button: what the user has too little of
  Ref<SceneObject> _full_object;  // stands there when the user can't hold what is offered
  Ref<RichText> _price_text;
  Ref<Image> _price_icon;
  Ref<ScrollView> _scroll_rect;
  Ref<GroupAlpha> _plz_scroll_obj;  // there is more below
  Ref<GroupAlpha> _goto_top_obj;    // and above
  Ref<ShopPurchaseDialogView> _shop_purchase_dialog_view;
  Ref<ExchangeTutorialManager> _exchange_tutorial_manager;  // only in the exchange
  Ref<Image> _pass_image;
  Ref<RichText> _passNameText;
  Ref<RichText> _passPriceText;
  Ref<RichText> _passDescriptionText;
  Ref<Button> _pass_cancel_button;
  Ref<Button> _pass_ok_button;
  Ref<SceneObject> _pass_cant_purchase_button_object;  // for a pass that the user still has
  Ref<SceneObject> _itemObject;                        // one of these two is seen
  Ref<SceneObject> _passObject;

 private:
  void ShowItem(const std::string& price, const std::string& item_json, bool can_pay, Action purchase);
  void ShowPass(const std::shared_ptr<ApiShopMgr::ShopDataModel>& offer);
  void ShowMoney(const ResponseItemData& money, bool is_short);
  void OnScrollValueChange(Vec2 position);
  Task FadeScrollHint();

  float _verticalNormalizedPosition = 1;  // where the last hint was for
  TaskHandle _scroll_hint;
  TaskHandle _loading_pass;  // its picture

  ENGINE_DESCRIBE(ShopItemDetailView, AnimEndBehaviour, _shop_detail_info_view, _purchase_button,
                  _shortage_text, _full_object, _price_text, _price_icon, _scroll_rect, _plz_scroll_obj,
                  _goto_top_obj, _shop_purchase_dialog_view, _exchange_tutorial_manager, _pass_image,
                  _passNameText, _passPriceText, _passDescriptionText, _pass_cancel_button, _pass_ok_button,
                  _pass_cant_purchase_button_object, _itemObject, _passObject)
};

}  // namespace tovrik
