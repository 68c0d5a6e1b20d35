// The store of a desktop: the local server keeps it, a sheet asks the user.
#pragma once

#include "platform/PurchaseSheet.h"
#include "platform/Store.h"

#include <boost/json/object.hpp>

#include <functional>
#include <optional>
#include <set>

namespace platform {

class DesktopStore : public Store {
 public:
  // Where its server is: "http://127.0.0.1:8780/store".
  static void SetAddress(const std::string& address) { _address = address; }

  void Initialize(const Setup& setup, std::weak_ptr<StoreListener> listener) override;
  const std::vector<StoreProduct>& Products() const override { return _products; }
  void Buy(const std::string& product_id, const std::string& language) override;
  void Confirm(const StoreProduct& purchase) override;

 private:
  // What the server answers.
  struct Offers;
  struct Purchase;

  // Its answer comes on the main thread, unless the store is gone by then; none when the server can't be
  // reached, refuses or talks nonsense. All questions can be repeated: a lost answer does no harm.
  template <class Answer>
  void Ask(const std::string& question, boost::json::object text,
           std::function<void(const std::optional<Answer>&)> act);
  void Start(const Offers& offers);
  void Pay(const StoreProduct& product, bool is_later, engine::Ref<PurchaseSheet> sheet);
  void Deliver(const Purchase& purchase);
  void Fail(const StoreProduct& product, const std::string& reason);
  const StoreProduct* Find(const std::string& id) const;

  inline static std::string _address = "http://127.0.0.1:8780/store";
  Setup _setup;
  std::weak_ptr<StoreListener> _listener;
  std::vector<StoreProduct> _products;
  std::map<std::string, std::map<std::string, std::string>> _titles;  // by product and language
  std::set<std::string> _confirmed;  // orders of this run: the server may not have heard of it
  int _starts = 0;
  const std::shared_ptr<bool> _life = std::make_shared<bool>();  // for what outlasts the store
};

}  // namespace platform
