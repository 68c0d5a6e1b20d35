// The device's store, where apps sell for money.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace platform {

// Consumable: can be bought again once a purchase is confirmed. The app sells nothing else.
enum class ProductType { Consumable };

// A product, and the purchase of it where there is one.
struct StoreProduct {
  std::string id;
  bool is_available = false;
  double price = 0;
  std::string price_text;      // as the store writes it: "¥160"
  std::string currency;        // ISO 4217
  std::string transaction_id;  // of its purchase
  // JSON whose member "Payload" is JSON text; that text's member "json" is the same again, with the
  // "purchaseToken". Empty without a purchase. It stands for money: never log it.
  std::string receipt;
};

class Store;

// All calls come on the main thread.
class StoreListener {
 public:
  virtual ~StoreListener() = default;
  // One of these two follows each start.
  virtual void OnInitialized(Store& store) = 0;
  virtual void OnInitializeFailed(const std::string& reason) = 0;
  // Each step of buying ends with one of these. What is paid also comes without one, at any moment, and again
  // after each start until it is confirmed.
  virtual void OnPurchased(const StoreProduct& product) = 0;
  virtual void OnDeferred(const StoreProduct& product) = 0;  // the user pays later
  virtual void OnPurchaseFailed(const StoreProduct& product, const std::string& reason) = 0;
};

// The desktop's form is "DesktopStore.h"; tests may put their own in its place.
class Store {
 public:
  struct Setup {
    std::map<std::string, ProductType> products;  // by their ids
    std::string account_id;                       // who buys, by a text that nobody can guess
    std::string profile_id;                       // the same as the app's server knows them; receipts say it
  };

  virtual ~Store() = default;
  static Store& GetInstance();
  static void SetInstance(std::unique_ptr<Store> instance);  // none: the desktop's

  // May come again: the next listener takes the place of the last. One that is gone is told nothing, and its
  // purchases wait for the next.
  virtual void Initialize(const Setup& setup, std::weak_ptr<StoreListener> listener) = 0;
  // Those of the setup that the store knows.
  virtual const std::vector<StoreProduct>& Products() const = 0;
  // Asks the user, in a language such as "de".
  virtual void Buy(const std::string& product_id, const std::string& language) = 0;
  // The app has given what was bought.
  virtual void Confirm(const StoreProduct& purchase) = 0;
};

}  // namespace platform
