// Purchases for money: what the device's store is asked, and what it reports.
#pragma once

#include "platform/Store.h"
#include "src/core/util/OrderedMap.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace tovrik {

// The store's listener. It only collects what the store reports: what was paid stays unconfirmed there until
// the game server has accepted it. Lives in a shared_ptr.
class InAppPurchase : public platform::StoreListener, public std::enable_shared_from_this<InAppPurchase> {
 public:
  // What the store is started with, and the prices that it answers with.
  class InitHelper {
   public:
    struct LocalizedInfo {
      double _price = 0;
      std::string _priceString;   // as the store writes it
      std::string _currencyCode;  // ISO 4217
    };
    using LocalizedInfoPtr = std::shared_ptr<const LocalizedInfo>;

    // False for one that is there already.
    bool AddItem(platform::ProductType type, const std::string& store_product_id);
    void AddLocalizedInfo(const std::string& store_product_id, const LocalizedInfo& info);

    std::string _obfuscatedAccountId;
    std::string _obfuscatedProfileId;
    OrderedMap<std::string, platform::ProductType> _itemDict;
    std::map<std::string, LocalizedInfoPtr> _localizedInfoDict;

    // ---- No screen calls these ----
    LocalizedInfoPtr GetLocalizedInfo(const std::string& store_product_id) const;  // may be none
  };
  using Product = platform::StoreProduct;
  using ProductList = std::vector<Product>;

  void InitializePurchasing(const InitHelper& helper);
  bool IsEndInit() const { return _isEndInit; }
  static bool IsInitialized() { return _store != nullptr; }
  const InitHelper& GetInitHelper() const { return _initHelper; }

  // Whatever fails is only logged; no purchase step runs then.
  void BuyProduct(const std::string& store_product_id);
  bool IsStorePurchaseProcess() const { return _isEndStorePurchaseProcess; }  // true while no step runs
  static void ConfirmComsumpPendingPurchase(const Product& product);
  // By which the game server knows a purchase; "" for a receipt that has none.
  static std::string PurchaseToken(const std::string& receipt);

  // Paid, and put off: in the order in which they were reported, until the game server knows them.
  const ProductList& GetConsumpPendingProductList() const { return _purchasedStoreProductList; }
  const ProductList& GetPendingProductList() const { return _pendingProductList; }
  void ClearComsumpPendingProduct() { _purchasedStoreProductList.clear(); }
  void ClearPendingProduct() { _pendingProductList.clear(); }
  // One of them; what has come meanwhile stays.
  void RemoveProduct(const Product& product);

  void OnInitialized(platform::Store& store) override;
  void OnInitializeFailed(const std::string& reason) override;
  void OnPurchased(const Product& product) override;
  void OnDeferred(const Product& product) override;
  void OnPurchaseFailed(const Product& product, const std::string& reason) override;

  // ---- No screen calls these ----
  // For the debug page.
  void EditorPendingProductListToPurchasedStoreProductList() {}
  void AddPendingProduct(const Product&) {}
  void PurchasedStoreProductListToPendingProductList() {}

 private:
  void EndStep(const Product& product);

  inline static platform::Store* _store = nullptr;  // once it has started
  InitHelper _initHelper;
  bool _isEndInit = false;
  bool _isEndStorePurchaseProcess = true;
  std::string _product_in_process;
  ProductList _purchasedStoreProductList;
  ProductList _pendingProductList;
};

}  // namespace tovrik
