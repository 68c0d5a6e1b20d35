/*
 * Runs purchases through the platform's store and keeps what it reports until the caller is done
 * with it. InitializePurchasing resets the state and starts the store, which answers in
 * OnInitialized or OnInitializeFailed. BuyProduct then starts a purchase, whose result comes
 * through OnPurchased, OnDeferred or OnPurchaseFailed. A waiting caller can go by two flags,
 * _isEndInit and _isEndStorePurchaseProcess. Bought and deferred products stay in their lists
 * until RemoveProduct or a new start.
 */
#include "src/economy/store/InAppPurchase.h"

#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilJson.h"

#include <algorithm>

namespace tovrik {

// ---- What the store is started with -----------------------------------------------------------

bool InAppPurchase::InitHelper::AddItem(platform::ProductType type, const std::string& store_product_id) {
  if (_itemDict.Find(store_product_id)) return false;
  _itemDict[store_product_id] = type;
  return true;
}

void InAppPurchase::InitHelper::AddLocalizedInfo(const std::string& store_product_id,
                                                 const LocalizedInfo& info) {
  _localizedInfoDict[store_product_id] = std::make_shared<LocalizedInfo>(info);
}

InAppPurchase::InitHelper::LocalizedInfoPtr InAppPurchase::InitHelper::GetLocalizedInfo(
    const std::string& store_product_id) const {
  const auto found = _localizedInfoDict.find(store_product_id);
  return found == _localizedInfoDict.end() ? nullptr : found->second;
}

void InAppPurchase::InitializePurchasing(const InitHelper& helper) {
  // A copy, which OnInitialized later fills with the store's prices; the caller's helper doesn't
  // get them.
  _initHelper = helper;
  _isEndInit = false;
  _store = nullptr;
  ClearComsumpPendingProduct();  // the store delivers them again
  ClearPendingProduct();
  _isEndStorePurchaseProcess = true;
  platform::Store::Setup setup{.account_id = helper._obfuscatedAccountId,
                               .profile_id = helper._obfuscatedProfileId};
  setup.products.insert(helper._itemDict.begin(), helper._itemDict.end());
  // The state is reset by now, as a report may come at once. The store gets a weak pointer, so a
  // shared pointer has to own this object.
  platform::Store::GetInstance().Initialize(setup, weak_from_this());
  VekDbg::Log("InitializePurchasing End");
}

// ---- Buying -----------------------------------------------------------------------------------

void InAppPurchase::BuyProduct(const std::string& store_product_id) {
  if (!IsInitialized()) return VekDbg::Log("BuyProductID FAIL. Not initialized.");
  const ProductList& products = _store->Products();
  const auto product = std::ranges::find(products, store_product_id, &Product::id);
  if (product == products.end())
    return VekDbg::Log("BuyProductID: FAIL. Not purchasing product, is not found ");
  if (!product->is_available)
    return VekDbg::Log("BuyProductID: FAIL. Not purchasing product, not available for purchase");
  // The refusals above leave the flag set, so nobody waits for them. Flag and id are set before
  // Buy, in case the report comes during the call.
  _isEndStorePurchaseProcess = false;
  _product_in_process = store_product_id;
  VekDbg::LogFormat("Purchasing product asychronously: '{0}' - '{1}'", {product->id, product->id});
  try {
    _store->Buy(store_product_id, LanguageCodes::GetCode(CurrentLanguage()));
  } catch (const std::exception& failure) {
    // No report is counted on after an exception, so the wait ends here.
    _isEndStorePurchaseProcess = true;
    VekDbg::Log(std::string("BuyProductID: FAIL. Exception during purchase. ") + failure.what());
  }
}

void InAppPurchase::ConfirmComsumpPendingPurchase(const Product& product) {
  VekDbg::Log("ConfirmComsumpPendingPurchase");
  if (_store) _store->Confirm(product);
}

std::string InAppPurchase::PurchaseToken(const std::string& receipt) {
  std::string text = receipt;
  // Each level is a string that holds JSON in turn: the text under Payload is parsed for json, and
  // that one for purchaseToken, whose value is the result. A missing name or a value that isn't a
  // string gives an empty result.
  for (const char* const name : {"Payload", "json", "purchaseToken"}) {
    const auto level = Util::JsonDeserializeToDict(text);
    const auto* const value = level ? level->if_contains(name) : nullptr;
    if (!value || !value->is_string()) return "";
    text = value->get_string();
  }
  return text;
}

void InAppPurchase::RemoveProduct(const Product& product) {
  // Matched by receipt, not by id: of two purchases of one product with receipts A and B, removing
  // A leaves B.
  for (ProductList* list : {&_purchasedStoreProductList, &_pendingProductList})
    std::erase_if(*list, [&](const Product& other) { return other.receipt == product.receipt; });
}

// ---- What the store reports -------------------------------------------------------------------

void InAppPurchase::OnInitialized(platform::Store& store) {
  _store = &store;
  for (const Product& product : store.Products()) {
    VekDbg::LogFormat("{0} definetion_id:{1} available:{2}",
                      {product.receipt.empty() ? "not hasReceipt" : "hasReceipt", product.id,
                       product.is_available ? "True" : "False"});
    _initHelper.AddLocalizedInfo(
        product.id,
        {._price = product.price, ._priceString = product.price_text, ._currencyCode = product.currency});
  }
  _isEndInit = true;
}

void InAppPurchase::OnInitializeFailed(const std::string& reason) {
  VekDbg::Log("OnInitializeFailed InitializationFailureReason:" + reason);
  // A failure ends the start too, or a caller waiting for the flag would wait on; _store stays
  // null.
  _isEndInit = true;
}

void InAppPurchase::OnPurchased(const Product& product) {
  VekDbg::LogFormat("ProcessPurchase: PASS. Product: '{0}'", {product.id});
  // Listed before the step ends, so that whoever sees the flag finds the product.
  _purchasedStoreProductList.push_back(product);
  EndStep(product);
}

void InAppPurchase::OnDeferred(const Product& product) {
  VekDbg::LogFormat("SetDeferredPurchaseListener: Product: '{0}'", {product.id});
  _pendingProductList.push_back(product);
  EndStep(product);
}

void InAppPurchase::OnPurchaseFailed(const Product& product, const std::string& reason) {
  VekDbg::LogFormat("OnPurchaseFailed: FAIL. Product: '{0}', PurchaseFailureReason: {1}",
                    {product.id, reason});
  EndStep(product);
}

// Another purchase may come while the user is asked.
void InAppPurchase::EndStep(const Product& product) {
  // While product A is being bought, a report for B is still listed but leaves the flag alone.
  if (product.id == _product_in_process) _isEndStorePurchaseProcess = true;
}

}  // namespace tovrik
