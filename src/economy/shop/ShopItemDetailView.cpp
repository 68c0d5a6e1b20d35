/*
 * Shows one offer over the page and opens the purchase dialog for it. Passes have a layout of
 * their own in ShowPass, and everything else goes through ShowItem, which opens the view and
 * resets the button, the shortage note and the scroll position. ShowMoney must come after it,
 * because it puts up the note that ShowItem has just hidden. The purchase action holds the offer
 * by shared pointer, so the offer lives as long as the button may need it. Scrolling brings up one
 * of two hints, which then fades by itself.
 */
#include "src/economy/shop/ShopItemDetailView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/core/util/UtilText.h"
#include "src/economy/exchange/ExchangeTutorialManager.h"
#include "src/economy/shop/ShopDetailInfoView.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/ShopPage.h"
#include "src/economy/shop/ShopPictures.h"
#include "src/economy/shop/ShopPurchaseDialogView.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopItemDetailView)

namespace {

int TotalStones() {
  return UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency();
}

// A tutorial keeps the footer's back button off, but for the way out of here.
void SetBackButtonInTutorial(bool is_interactable) {
  // Outside a tutorial, or without a footer, the button is left as it is.
  const VekApp& app = VekApp::Instance();
  if (app.IsTutorialPlaying() && app.Footer()) app.Footer()->SetBackBtnInteractable(is_interactable);
}

}  // namespace

void ShopItemDetailView::OnCreated() {
  _scroll_rect->Changed().Add([this](Vec2 position) { OnScrollValueChange(position); });
}

void ShopItemDetailView::Show() {
  // The closing is finished first, with the purchase dialog put away and the exchange's tutorial
  // told, so that it hears of the end before the new start.
  if (IsClosing()) Hide();  // it opens anew
  AnimEndBehaviour::Show();
  SetBackButtonInTutorial(true);
  if (_exchange_tutorial_manager) _exchange_tutorial_manager->OnDetailShown(true);
}

void ShopItemDetailView::Hide() {
  // When it isn't open, nothing may happen: the tutorial would hear of a closing that never was,
  // and the back button would be locked.
  if (!IsActive()) return;
  _shop_purchase_dialog_view->Hide();
  AnimEndBehaviour::Hide();
  SetBackButtonInTutorial(false);
  if (_exchange_tutorial_manager) _exchange_tutorial_manager->OnDetailShown(false);
}

// ---- Things -----------------------------------------------------------------------------------

void ShopItemDetailView::SetData(const std::shared_ptr<ApiShopMgr::ShopDataModel>& offer) {
  const MShopModel& row = *offer->model;
  // This comes before the check for sold-out offers, so a pass opens in any case.
  if (row.shop_type == ShopPage::PASS) return ShowPass(offer);
  // The view stays as it was: closed, or with what it showed before.
  if (offer->is_sold_out) return;
  const bool is_money = row.pay_type == MShopModel::PayType::RealMoney;
  const bool is_stones = row.pay_type == MShopModel::PayType::Stone;
  // Only stones can be short here. With 300 stones a price of 500 is short, and with exactly 500
  // it isn't.
  const bool is_short = is_stones && TotalStones() < row.price;
  std::string price = ShopOffer::GetPriceText(row);
  // The text is empty when the store has no price for the item, and then the row's own number is
  // shown.
  if (price.empty()) price = Util::WithSeparators(row.price);
  // Money is always accepted here, since the store does the charging. Stones must suffice, and any
  // other way to pay leaves the button off.
  ShowItem(price, row.item_json, is_money || (is_stones && !is_short),
           [this, offer] { _shop_purchase_dialog_view->OpenDialog(offer); });
  _shop_detail_info_view->SetData(*offer);
  _price_icon->Owner().SetActive(!is_money);
  if (!is_money) ShowMoney({.item_type = ItemType::Stone, .item_id = 1}, is_short);
}

void ShopItemDetailView::SetData(const std::shared_ptr<ApiExchangeShopMgr::ShopDataModel>& offer) {
  const ResponseItemData money = offer->use_item_data ? *offer->use_item_data : ResponseItemData();
  // Stones are counted from the user's currency, other things by the number that came with the
  // offer.
  const int owned = money.item_type == ItemType::Stone ? TotalStones() : money.num;
  const bool is_short = owned < offer->model->price;
  ShowItem(Util::WithSeparators(offer->model->price), offer->model->item_json,
           !is_short && !offer->is_sold_out,
           [this, offer] { _shop_purchase_dialog_view->OpenDialog(offer); });
  _shop_detail_info_view->SetData(*offer);
  _price_icon->Owner().SetActive(true);
  ShowMoney(money, is_short);
}

void ShopItemDetailView::ShowItem(const std::string& price, const std::string& item_json, bool can_pay,
                                  Action purchase) {
  Show();
  _passObject->SetActive(false);
  _itemObject->SetActive(true);
  _price_text->SetText(price);
  Util::SetButtonAct(_purchase_button, std::move(purchase));
  // Two separate answers: who can't pay sees the button switched off, and who has no room sees the
  // notice in its place.
  _purchase_button->SetInteractable(can_pay);
  _shortage_text->Owner().Parent()->SetActive(false);
  const bool has_room = ShopOffer::HasRoom(item_json);
  _purchase_button->Owner().SetActive(has_room);
  _full_object->SetActive(!has_room);
  // The fading must stop before the hints are cleared, as it would go on changing them.
  _scroll_hint.Stop();
  _plz_scroll_obj->_alpha = _goto_top_obj->_alpha = 0;
  _scroll_rect->StopMovement();
  _scroll_rect->SetNormalizedPosition(Axis::Vertical, 1);
  // This matches the position just set, so the scroll view's own report of the jump is too small a
  // change to bring up a hint.
  _verticalNormalizedPosition = 1;
}

void ShopItemDetailView::ShowMoney(const ResponseItemData& money, bool is_short) {
  StartTask(Util::SetItemSmallIconImageAssetBundle(_price_icon, money.item_type, money.item_id,
                                                   money.item_id_param1, money.item_id_param2));
  // The note was already hidden by ShowItem.
  if (!is_short) return;
  ShopOffer::ShowShortage(_shortage_text, money);
  _shortage_text->Owner().Parent()->SetActive(true);
}

// ---- Passes -----------------------------------------------------------------------------------

void ShopItemDetailView::ShowPass(const std::shared_ptr<ApiShopMgr::ShopDataModel>& offer) {
  const MShopModel& row = *offer->model;
  Show();
  _itemObject->SetActive(false);
  _passObject->SetActive(true);
  MDataMgr::Instance().SetText(_passNameText, row.name_id);
  MDataMgr::Instance().SetText(_passDescriptionText, row.description_id);
  _passPriceText->SetText(ShopOffer::GetPriceText(row));
  // Only a pass that is still valid blocks the purchase, so one that has run out can be bought
  // again.
  const bool is_owned = ShopOffer::FindValidPass(row) != nullptr;
  _pass_ok_button->Owner().SetActive(!is_owned);
  _pass_cant_purchase_button_object->SetActive(is_owned);
  Util::SetButtonAct(
      _pass_cancel_button, [this] { Hide(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_pass_ok_button, [this, offer] { _shop_purchase_dialog_view->OpenDialog(offer); });
  // The picture of the pass shown before must not arrive late and replace this one.
  _loading_pass.Stop();
  _loading_pass = StartTask(ShopPictures::ShowDetail(_pass_image, row.thumbnail_image_id));
}

// ---- Hints ------------------------------------------------------------------------------------

void ShopItemDetailView::OnScrollValueChange(Vec2 position) {
  const SceneObject& content = *_scroll_rect->_content;
  // How much of the content doesn't fit. With 1050 of content, 1000 of view and a margin of 60,
  // the hidden 50 are only margin and need no hint.
  const float hidden = content.Rect().Height() - _scroll_rect->_viewport->Rect().Height();
  if (hidden <= content.Get<LayoutGroup>()->Padding().y) return;  // nothing but its lower margin
  // Measured from the last hint and not from the last event, so slow scrolling adds up: from 1, a
  // move to 0.99 does nothing, and one to 0.97 counts.
  if (std::abs(position.y - _verticalNormalizedPosition) < 0.02f) return;
  _verticalNormalizedPosition = position.y;
  // One hint is lit and the other put out, which is how FadeScrollHint can tell which of them to
  // fade.
  const bool is_at_top = position.y >= 1;
  _plz_scroll_obj->_alpha = is_at_top ? 1 : 0;
  _goto_top_obj->_alpha = is_at_top ? 0 : 1;
  _scroll_hint.Stop();
  _scroll_hint = StartTask(FadeScrollHint());
}

Task ShopItemDetailView::FadeScrollHint() {
  // Ten frames at full strength, then a tenth less in each frame, so it is gone after about
  // twenty. It goes by frames, not by seconds.
  for (int frame = 0; frame < 10; ++frame) co_await NextFrame{};
  GroupAlpha& hint = _plz_scroll_obj->_alpha > 0 ? *_plz_scroll_obj : *_goto_top_obj;
  while (hint._alpha > 0) {
    hint._alpha = std::max(0.0f, hint._alpha - 0.1f);
    co_await NextFrame{};
  }
}

}  // namespace tovrik
