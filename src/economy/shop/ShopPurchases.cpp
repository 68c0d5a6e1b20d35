// From the tap on an offer to what was bought.
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/util/TimeUtil.h"
#include "src/economy/shop/AgeVerificationView.h"
#include "src/economy/shop/DeferredPurchaseWarningDialogView.h"
#include "src/economy/shop/ShopItemDetailView.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/ShopPage.h"
#include "src/economy/shop/ShopPurchaseDialogView.h"
#include "src/economy/shop/StoneBar.h"
#include "src/net/IDataMgr.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/WebApi_User.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/DialogPicture.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"

namespace tovrik {

namespace {

// Returns only after the user has answered, so a caller that awaits it goes on with the dialog
// closed.
Task TellError(std::string key) {
  ErrorDialog& dialog = ErrorDialog::ShowForApp(GetTextData(key), ErrorDialog::DialogType::TYPE_BUTTON_ONE,
                                                ErrorDialog::FadeType::TYPE_LIGHT);
  dialog.SetButton1(GetTextData("OK"), [] {});
  co_await dialog.WaitAnswer();
}

}  // namespace

// ---- Before an offer opens --------------------------------------------------------------------

// With the device's store come its prices, and what was paid earlier.
Task ShopPage::StartStore() {
  // The store was ready before the page, so only receipts left from earlier are dealt with, and
  // the stones in the bar are refreshed after that.
  if (InAppPurchaseController::IsInitSuccess()) {
    InAppPurchaseController::Instance().StartDealWithAccumulatedReceipt([self = Ref(*this)] {
      if (self) self->_stone_bar->UpdateStoneValue();
    });
    co_return;
  }
  // It hasn't answered at the login. On its own: should the page go meanwhile, the prices come all the same.
  const TaskHandle setup = CoroutineHandler::StartStaticCoroutine(InAppPurchaseController::Setup());
  co_await setup;
  // Ends without a message. OpenWithStore tests the same state after its wait and tells the user
  // who tapped an offer.
  if (!InAppPurchaseController::IsInitSuccess()) co_return;
  _stone_bar->UpdateStoneValue();
  // The lists for stones and passes were drawn without the store's prices and are drawn again
  // where they were scrolled to.
  if (_select_shop_type != DIGITAL_ITEM) SetDataListView(true);
  auto& store = InAppPurchaseController::Instance();
  if (store.IsExistPurchaseAccept()) store.ShowAcceptPurchaseDialog(nullptr);
}

// What costs money opens only to those who are old enough to pay that much.
void ShopPage::OnShopItemDetailDelegate(const Offer& offer) {
  // A row marked as real money but with price 0 doesn't count as money either, and opens without
  // these checks.
  if (!ShopOffer::IsMoney(*offer->model)) return OpenDetail(offer);
  if (!InAppPurchaseController::IsInitSuccess()) {
    StartTask(OpenWithStore(offer));
    return;
  }
  // A negative birthday means that none is known yet. The store is tested before this, since
  // ConfirmPayAmout asks it for the price.
  if (UserData::Instance().IDataMgr().IUser().birthday >= 0) return ConfirmPayAmout(offer);
  _age_verification_view->OpenDialog([this, offer](int birthday) {
    _birthday_change.Stop();
    _birthday_change = StartTask(UpdateBirthdayChangeCoroutinue(offer, birthday));
  });
}

Task ShopPage::OpenWithStore(Offer offer) {
  {
    // The block ends the panel's life before the offer or an error dialog appears.
    const LightLoadingPanel panel;
    // Joins a start that is already running instead of beginning a second one. If the last one
    // failed, or the tutorial skipped it, a new one begins.
    if (!_store_start.IsRunning()) _store_start = StartTask(StartStore());
    co_await _store_start;
  }
  if (InAppPurchaseController::IsInitSuccess())
    OnShopItemDetailDelegate(offer);
  else
    co_await TellError("通信エラーが発生しました。");
}

void ShopPage::OpenDetail(const Offer& offer) {
  _shop_item_detail_view->SetData(offer);
}

Task ShopPage::UpdateBirthdayChangeCoroutinue(Offer offer, int birthday) {
  WebApi_UserBirthdayChange::Request body;
  body.birthday = birthday;
  const auto reply = co_await SendMessage<WebApi_UserBirthdayChange>(body);
  if (!reply.is_success) {
    co_await TellError(reply.error_msg);
    co_return;
  }
  // Kept on the device only once the server has accepted it. After a failure the birthday stays
  // unknown and the next tap asks again.
  UserData::Instance().IDataMgr().IUser().birthday = birthday;
  ConfirmPayAmout(offer);
}

// A negative limit means none, and the offer opens at once. Otherwise this month's payments and
// the price must fit in it together: with a limit of 5000 and a price of 1200, 3800 already paid
// just fits, while 3801 is refused. Whoever fits still has to confirm before the offer opens.
void ShopPage::ConfirmPayAmout(const Offer& offer) {
  const IPurchaseInfo& payments = UserData::Instance().IDataMgr().IPurchaseInfo();
  if (payments.limit_amount < 0) return OpenDetail(offer);
  const auto info = InAppPurchaseController::GetLocalizedInfo(offer->model->google_store_item_id);
  // The store's own price counts. The table's is used only when the store doesn't know the
  // product.
  const int64_t price = info ? static_cast<int64_t>(info->_price) : offer->model->price;
  if (payments.limit_amount < price + payments.AmountInMonthOf(TimeUtil::GetNowInJapan()))
    return _underage_dialog->OpenDialog(GetTextData("payment_over_title_text"),
                                        GetTextData("payment_over_text"), nullptr);
  _underage_dialog->OpenDialog(GetTextData("確認"), GetTextData("underage_dialog_text"), nullptr,
                               [this, offer] { OpenDetail(offer); });
  _underage_dialog->ChangeOkButtonText(GetTextData("underage_dialog_ok_button_text"));
  _underage_dialog->ChangeCancelButtonText(GetTextData("underage_dialog_cancel_button_text"));
}

// ---- For stones -------------------------------------------------------------------------------

void ShopPage::OnPurchaseFunc(const Row& row) {
  if (ShopOffer::IsMoney(*row)) {
    // Who was led straight to the offer hasn't been asked for his birthday yet, and may have seen no price.
    const Offer offer = Shop().Find(row->shop_item_id);
    const bool is_ready =
        UserData::Instance().IDataMgr().IUser().birthday >= 0 && InAppPurchaseController::IsInitSuccess();
    // Goes back through the checks of a tapped offer, which then opens anew, so the user confirms
    // again with birthday and price known.
    if (offer && !is_ready) return OnShopItemDetailDelegate(offer);
    _in_app_purchase.Stop();
    _in_app_purchase = StartTask(InAppPurchaseCoutinue(row));
    return;
  }
  ApiManager::Instance().CreateRequest<ApiPurchasesMgr>(*row);
  ApiManager::Instance().SendApi<ApiPurchasesMgr>([self = Ref(*this), row] {
    if (self) self->ShopDataPurchaseUpdate(row);
  });
}

void ShopPage::ShopDataPurchaseUpdate(const Row& row) {
  const auto reply = ApiManager::Instance().GetTypeApiMgr<ApiPurchasesMgr>().Response();
  // Has to precede OnPurchased, which may rebuild the banners and leaves out what is sold out.
  Shop().UpdateShopDataPurchasesCount(*reply, _m_shop_model_manager);
  OnPurchased(row);
  std::string text =
      FilledText("purchase_end_message", {{"#NAME#", MDataMgr::Instance().GetTextString(row->name_id)}})
          ->text;
  if (!reply->add_item_data.empty()) text += "\n\n" + ShopOffer::ListAdded(reply->add_item_data);
  if (reply->is_send_present_box != 0)
    text += "\n\n<color=\"red\">" + GetTextData("持ちきれないアイテムはプレゼントBOXへ送られました")->text +
            "</color>";
  _simple_dialog->SetIsAutoWindowSize(true);
  // The list is drawn again when the message closes, at the same scroll position, to show the new
  // counts.
  _simple_dialog->OpenDialog("", text, [this] { SetDataListView(true); });
  // Borrows the picture that the purchase dialog has loaded for this item.
  ShowPicture(*_simple_dialog, _shop_item_detail_view->_shop_purchase_dialog_view->_item_image);
}

// Common end of both ways to pay; the offer's count must be up to date by now. It drops the
// fetched history, so that the next look at it asks the server again.
void ShopPage::OnPurchased(const Row& row) {
  _shop_item_detail_view->Hide();
  _is_end_send_purchases_history = false;
  ApiManager::Instance().ReleaseApi<ApiPurchasesHistoryMgr>();
  _stone_bar->UpdateStoneValue();
  // A negative count in the row stands for no limit. Such an offer can't sell out by this
  // purchase, and the banners may stay.
  if (row->purchases_count >= 0) StartupBanners();  // it may be sold out now
}

// ---- For money --------------------------------------------------------------------------------

Task ShopPage::InAppPurchaseCoutinue(Row row) {
  auto& store = InAppPurchaseController::Instance();
  // While an earlier receipt is still unregistered, no new payment begins. The user is sent into
  // the shop again instead.
  if (store.IsNeedAppServerConnection()) {
    // The shop registers what was paid when it starts.
    _simple_dialog->SetIsAutoWindowSize(true);
    _simple_dialog->OpenDialog(
        GetTextData("確認"), GetTextData("未処理のレシートがあるので画面に入りなおす_text"), [this] {
          // Select takes a tab only with both values, so the kind is passed although it is NONE.
          // For digital items that becomes PICKUP.
          VekApp::Instance().LoadScene("shop", ParamsStr::Write(Params{.SELECT_SHOP_TYPE = _select_shop_type,
                                                                       .SELECT_SHOP_KIND = SHOP_KIND::NONE}));
        });
    co_return;
  }
  store.StartInAppPurchase(*this, std::to_string(row->shop_item_id));
  // The store reports no end to this coroutine, so it is polled. The results below are read only
  // after that.
  co_await Until{[&store] { return store.IsEnd(); }};
  using PendingResult = InAppPurchaseController::PendingResult;
  using PurchaseResult = InAppPurchaseController::PurchaseResult;
  // Deferred payments are looked at first: nothing has been bought yet, so counts and lists stay
  // as they are. A result that none of the branches names ends without a message here.
  if (store.GetPendingResult() == PendingResult::Successs)
    DeferredPurchaseWarningDialogViewWithCanvas::Create(nullptr).Show();
  else if (store.GetPendingResult() == PendingResult::Refused)
    co_await TellError("遅延決済レシート処理に失敗_text");
  else if (store.GetPurchaseResult() == PurchaseResult::Successs)
    OnMoneyPurchased(row);
  else if (store.GetPurchaseResult() == PurchaseResult::Refused)
    co_await TellError("レシート処理に失敗_text");
}

void ShopPage::OnMoneyPurchased(const Row& row) {
  // This way has no purchase reply to take the count from, so it is raised here. The row holds the
  // limit and the offer what was bought: with a limit of 3 and 2 bought, IsSoldOut gets 3 and 3.
  // An offer no longer found is skipped, but the rest still runs.
  if (const Offer offer = Shop().Find(row->shop_item_id)) {
    ++offer->purchases_count;
    offer->is_sold_out = IsSoldOut(row->purchases_count, offer->purchases_count);
  }
  OnPurchased(row);
  // The list waits for this dialog to close, and the page may be gone by then.
  InAppPurchaseController::Instance().ShowAcceptPurchaseDialog([self = Ref(*this)] {
    if (self) self->SetDataListView(true);
  });
}

}  // namespace tovrik
