/*
 * Takes purchases for money through the store and the game server as coroutines, and leaves their
 * outcome in flags and results that callers poll. Setup starts the store, keeps its prices and
 * registers the receipts that it has delivered. A purchase asks the server for permission, runs
 * the store's step, then sends in what the store has reported, deferred products before paid ones.
 * Both kinds wait in lists of _inAppPurchase, from which the registering tasks take what has been
 * answered. _exchange holds one task at a time, so a new start stops the one before.
 */
#include "src/economy/store/InAppPurchaseController.h"

#include "engine/core/Answer.h"
#include "engine/graphics/Camera.h"
#include "src/content/EconomyTables.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilJson.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopPage.h"
#include "src/economy/store/PurchaseConfirmDialog.h"
#include "src/net/IDataMgr.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/WebApi_Shop.h"
#include "src/ui/ErrorDialog.h"
#include "src/ui/LightLoadingPanel.h"

#include <unicode/dcfmtsym.h>
#include <boost/algorithm/string/replace.hpp>

namespace tovrik {

namespace {

MShopModelMgr::List RowsForMoney() {
  MShopModelMgr shop;
  shop.Load();
  MShopModelMgr::List rows;
  for (const int type : {ShopPage::STONE, ShopPage::PASS}) {
    const auto found = shop.FindShopDataByKey(type, static_cast<int>(ShopPage::SHOP_KIND::NONE));
    rows.insert(rows.end(), found.begin(), found.end());
  }
  return rows;
}

// As one writes numbers where the device is.
std::string PriceAsText(double price) {
  // A locale that ICU can't serve leaves the point as it is. Where the decimal separator is a
  // comma, "4.99" becomes "4,99".
  UErrorCode fault = U_ZERO_ERROR;
  const icu::DecimalFormatSymbols symbols(icu::Locale::getDefault(), fault);
  std::string point = ".";
  // toUTF8String appends, so erase() empties the string first and passes it on. With the old point
  // left in, a comma would give "4.,99".
  if (U_SUCCESS(fault))
    symbols.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol).toUTF8String(point.erase());
  return boost::replace_all_copy(Util::ToText(price), ".", point);
}

// Serves paid and deferred products alike. A receipt without a token leaves request.receipt empty,
// which RegisterPaid checks before it sends.
WebApi_ApiInAppPurchase::Request AsRequest(const platform::StoreProduct& product) {
  WebApi_ApiInAppPurchase::Request request;
  request.receipt = InAppPurchase::PurchaseToken(product.receipt);
  request.product_id = product.id;
  request.currency_code = product.currency;
  request.currency_price = PriceAsText(product.price);
  return request;
}

const char* AsText(bool value) {
  return value ? "True" : "False";
}

// Returns the dialog without waiting, so that a caller can await the answer, as
// DealWithAccumulatedReceipt does, or go on at once, as Purchase does.
std::shared_ptr<ErrorDialog> TellError(const std::string& key) {
  const auto dialog = ErrorDialog::Create();
  dialog->SetWindowText(GetTextData(key))
      .SetButton1(GetTextData("OK"), [] {})
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
  return dialog;
}

}  // namespace

// ---- Starting the store -----------------------------------------------------------------------

Task InAppPurchaseController::Setup() {
  const MShopModelMgr::List rows = RowsForMoney();
  // Prices of an earlier login go first: if there are no rows or the store fails to start,
  // GetLocalizedInfo finds none instead of old ones.
  SetLocalizedInfoDict({});
  if (rows.empty()) co_return;
  const UserData& user = UserData::Instance();
  InAppPurchase::InitHelper helper;
  if (user._userRegisterResponse) helper._obfuscatedAccountId = user._userRegisterResponse->user_hash;
  helper._obfuscatedProfileId = std::to_string(user.IDataMgr().IUser().user_id);
  // A row with price 0 has nothing to ask the store for. AddItem refuses an id that is there
  // already, so rows that share one are asked for once.
  for (const auto& row : rows)
    if (row->price != 0) helper.AddItem(platform::ProductType::Consumable, row->GetStoreItemId());

  InAppPurchaseController& controller = Instance();
  controller.Initialize(helper);
  co_await Until{[&controller] { return controller.IsEndInit(); }};
  VekDbg::Log("InAppPurchaseController End Init");
  // The wait above ends when the store has answered, with success or without. Only this check
  // tells which.
  if (!IsInitSuccess()) {
    VekDbg::Log("InAppPurchaseController Failed Init");
    co_return;
  }
  VekDbg::Log("InAppPurchaseController Success Init");
  SetLocalizedInfoDict(controller._inAppPurchase->GetInitHelper()._localizedInfoDict);
  if (controller.IsNeedAppServerConnection()) {
    VekDbg::Log("InAppPurchaseController Start App Server Connection");
    controller.StartAppServerConnection();
    co_await Until{[&controller] { return controller.IsEnd(); }};
    VekDbg::Log("InAppPurchaseController End App Server Connection");
  } else {
    VekDbg::Log("InAppPurchaseController not need App Server Connection");
  }
}

// What an earlier login has left unfinished, such as a call that failed, ends here.
void InAppPurchaseController::Initialize(const InAppPurchase::InitHelper& helper) {
  // The tasks are stopped before the flags are reset: a stopped one no longer reaches the lines
  // that would set its end flag, so that is done here for both.
  _exchange.Stop();
  _accumulated.Stop();
  _isEndServerConnection = true;
  _is_registering = false;
  _isEndDealWithAccumulatedReceipt = true;
  _isResume = true;
  _result = PurchaseResult::None;
  _pendingResult = PendingResult::None;
  _purchaseAcceptStoreItemIdList.clear();
  _inAppPurchase->InitializePurchasing(helper);
}

InAppPurchaseController::LocalizedInfoPtr InAppPurchaseController::GetLocalizedInfo(
    const std::string& store_product_id) {
  const auto found = _localizedInfoDict.find(store_product_id);
  return found == _localizedInfoDict.end() ? nullptr : found->second;
}

// ---- A purchase -------------------------------------------------------------------------------

void InAppPurchaseController::StartInAppPurchase(Host<IInAppPurchaseController>,
                                                 const std::string& shop_item_id) {
  // All of this comes before the coroutine starts, so that IsEnd() is false for whoever polls
  // right after the call. With _isResume off, the registering tasks keep their results from here
  // on.
  _exchange.Stop();
  _isEndServerConnection = false;
  _is_registering = false;
  _isResume = false;
  _result = PurchaseResult::None;
  _pendingResult = PendingResult::None;
  _purchaseAcceptStoreItemIdList.clear();
  _exchange = CoroutineHandler::StartStaticCoroutine(Purchase(shop_item_id));
}

// The id is taken by value because the coroutine outlives the call that starts it, and the
// caller's string may be gone by the first resumption.
Task InAppPurchaseController::Purchase(std::string shop_item_id) {
  // Put off earlier, when the server was closed for it: that isn't the outcome of this purchase.
  if (const Products deferred = _inAppPurchase->GetPendingProductList(); !deferred.empty())
    co_await RegisterDeferred(deferred);
  _pendingResult = PendingResult::None;
  WebApi_ApiInAppPurchaseStart::Request request;
  request.birthday = UserData::Instance().IDataMgr().IUser().birthday;
  request.shop_item_id = shop_item_id;
  const Ref<Camera> page = Camera::Main();
  const auto start = co_await SendMessage<WebApi_ApiInAppPurchaseStart>(request);
  // Without permission, or with the page gone, _result stays None and the store isn't asked. The
  // end flag is set all the same, so that a polling caller gets on.
  if (!start.is_ok)
    TellError(start.msg);
  else if (page)  // one that is gone has nobody to ask
    co_await BuyAndRegister(start.product_id);
  _isEndServerConnection = true;
}

Task InAppPurchaseController::BuyAndRegister(std::string store_product_id) {
  {
    const LightLoadingPanel panel;  // each call shows its own
    _inAppPurchase->BuyProduct(store_product_id);
    // The flag is true while no step runs, contrary to its name. If BuyProduct couldn't start one,
    // the wait therefore ends at once.
    co_await Until{[this] { return _inAppPurchase->IsStorePurchaseProcess(); }};
  }
  // Stands unless RegisterPaid replaces it. A purchase that was only put off keeps this value too,
  // and _pendingResult tells what became of it.
  _result = PurchaseResult::CancelOrFailed;
  // Back on the title nothing can be registered: with the next login the store delivers it again.
  if (!AppRoot::Get().IsLoggedIn()) co_return;
  const Products deferred = _inAppPurchase->GetPendingProductList();
  if (!deferred.empty()) co_await RegisterDeferred(deferred);
  const Products paid = _inAppPurchase->GetConsumpPendingProductList();
  if (!paid.empty()) co_await RegisterPaid(paid, false);
}

// ---- Registration -----------------------------------------------------------------------------

// Takes the place of an exchange that a failed call has left waiting for ever. To register a purchase again
// does no harm: the server gives it once.
void InAppPurchaseController::StartAppServerConnection() {
  _exchange.Stop();
  _isEndServerConnection = false;
  _is_registering = true;
  _exchange = CoroutineHandler::StartStaticCoroutine(RegisterWaiting());
}

// Quietly: whatever the server makes of them, nobody is kept from where he is.
Task InAppPurchaseController::RegisterWaiting() {
  const Ref<Camera> page = Camera::Main();
  co_await RegisterPaid(_inAppPurchase->GetConsumpPendingProductList(), true);
  // Both flags then stay as they are, so IsEnd() remains false until Initialize,
  // StartInAppPurchase or StartAppServerConnection sets them anew.
  if (_is_any_unanswered && !page) co_return;  // a closed shop has led home
  _isEndServerConnection = true;
  _is_registering = false;
}

// What the store reports meanwhile waits for the next registration, as does what gets no answer.
Task InAppPurchaseController::RegisterPaid(Products products, bool is_quiet) {
  // The loop runs over its own copy, since RemoveProduct shortens the list in _inAppPurchase
  // meanwhile. One product that is refused or unanswered decides the result: accepted, refused,
  // accepted gives Refused, with two ids in the list of accepted items.
  PurchaseResult result = PurchaseResult::Successs;
  const Ref<Camera> page = Camera::Main();
  _is_any_unanswered = false;
  VekDbg::Log("comsumPendingList count:" + std::to_string(products.size()));
  for (const InAppPurchase::Product& product : products) {
    const auto request = AsRequest(product);
    // Starts with a default response, so a receipt without a token isn't sent and doesn't count as
    // unanswered: it goes on to RemoveProduct. An empty optional means that the call got no
    // answer.
    std::optional<WebApi_ApiInAppPurchase::Response> reply(std::in_place);
    if (!request.receipt.empty()) reply = co_await SendMessage<WebApi_ApiInAppPurchase>(request, is_quiet);
    // Skips RemoveProduct, so the product stays listed for the next registration.
    if (!reply) {
      _is_any_unanswered = true;
      result = PurchaseResult::Refused;
      if (!page) break;  // the failure has led away: another one would do so again
      continue;
    }
    VekDbg::Log(std::string("accept:") + AsText(reply->is_accept));
    if (reply->is_accept) {
      // Only after the server has accepted: once confirmed, the store has no reason to deliver the
      // purchase again.
      InAppPurchase::ConfirmComsumpPendingPurchase(product);
      _purchaseAcceptStoreItemIdList.push_back(reply->shop_item_id);
    } else {
      result = PurchaseResult::Refused;
    }
    // A refused product leaves the list as well, but unconfirmed, so the store still has it.
    _inAppPurchase->RemoveProduct(product);
  }
  if (!_isResume) _result = result;
}

Task InAppPurchaseController::RegisterDeferred(Products products) {
  // Each answer replaces the one before, so the product reported last decides: refused, then
  // accepted gives Successs. Nothing is confirmed to the store here, as these aren't paid yet.
  PendingResult result = PendingResult::None;
  VekDbg::Log("pendingList count:" + std::to_string(products.size()));
  for (const InAppPurchase::Product& product : products) {
    const auto reply = co_await SendMessage<WebApi_ApiInAppPurchasePending>(AsRequest(product));
    VekDbg::Log(std::string("accept:") + AsText(reply.is_accept));
    result = reply.is_accept ? PendingResult::Successs : PendingResult::Refused;
    _inAppPurchase->RemoveProduct(product);
  }
  if (!_isResume) _pendingResult = result;
}

// ---- Accumulated receipts ---------------------------------------------------------------------

void InAppPurchaseController::StartDealWithAccumulatedReceipt(Action end_callback) {
  _accumulated.Stop();
  _isEndDealWithAccumulatedReceipt = false;
  _accumulated = CoroutineHandler::StartStaticCoroutine(DealWithAccumulatedReceipt(std::move(end_callback)));
}

Task InAppPurchaseController::DealWithAccumulatedReceipt(Action end_callback) {
  // Copied before the registration starts, so that the removal below touches only these and not
  // what the store reports meanwhile. With nothing waiting, the callback runs straight away.
  if (const Products waiting = _inAppPurchase->GetConsumpPendingProductList(); !waiting.empty()) {
    StartAppServerConnection();
    co_await Until{[this] { return IsEnd(); }};
    if (_is_any_unanswered) {
      // Only the store keeps them now, until the next start: they are in nobody's way.
      for (const InAppPurchase::Product& product : waiting) _inAppPurchase->RemoveProduct(product);
      const auto dialog = TellError("レシート処理に失敗_text");
      co_await dialog->WaitAnswer();
    }
    // What was accepted before the first purchase of the run is shown at home.
    if (_result == PurchaseResult::Successs) {
      // The dialog gets an action that ends this wait when it closes, so end_callback comes after
      // the user has seen the goods.
      const Answer<> closed;
      ShowAcceptPurchaseDialog(closed.Gives());
      co_await closed;
    }
  }
  Run(end_callback);
  _isEndDealWithAccumulatedReceipt = true;
}

// The ids can be cleared at the end because SetStoreItemIdList has turned them into text by then.
// From there on IsExistPurchaseAccept() is false, and the same goods aren't shown twice.
void InAppPurchaseController::ShowAcceptPurchaseDialog(Action callback) {
  auto& dialog = PurchaseConfirmDialogWithCanvas::Create(std::move(callback));
  dialog.SetStoreItemIdList(_purchaseAcceptStoreItemIdList);
  dialog.Show();
  _purchaseAcceptStoreItemIdList.clear();
}

}  // namespace tovrik
