/*
 * Runs a store against a web server: it fetches products and open purchases, lets the user buy
 * through a sheet, and reports to a listener. Every request goes through Ask, which posts JSON
 * from a background task and hands the parsed answer, or none, back through the engine. Initialize
 * has to be answered before Buy can find a product. Purchases, whether new or left over from an
 * earlier run, pass through Deliver, and the order ids in _confirmed keep a confirmed one from
 * being reported twice.
 */
#include "platform/DesktopStore.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/Work.h"
#include "engine/data/Json.h"
#include "platform/DeviceInfo.h"
#include "platform/WebFetch.h"

#include <boost/json.hpp>

#include <algorithm>

namespace platform {

namespace json = boost::json;

namespace {

std::unique_ptr<Store> the_instance;
std::stop_source questions;  // end with the engine

const engine::FrameHook SHUTDOWN(engine::FrameStep::Shutdown, [] {
  questions.request_stop();
  // Tokens already given out stay stopped, while questions asked after a new start of the engine
  // get a fresh source.
  questions = std::stop_source();
});

}  // namespace

Store& Store::GetInstance() {
  // Made at first use, unless SetInstance has put another store here. After SetInstance(nullptr)
  // the next call makes a new one.
  if (!the_instance) the_instance = std::make_unique<DesktopStore>();
  return *the_instance;
}

// Destroys the former store, so references from an earlier GetInstance are no longer valid.
void Store::SetInstance(std::unique_ptr<Store> instance) {
  the_instance = std::move(instance);
}

struct DesktopStore::Purchase {
  std::string order_id;
  std::string product_id;
  bool is_paid = false;
  std::string token;
  BOOST_DESCRIBE_CLASS(Purchase, (), (order_id, product_id, is_paid, token), (), ())
};

struct DesktopStore::Offers {
  struct Product {
    std::string id;
    double price = 0;
    std::string price_text;
    std::string currency;
    std::map<std::string, std::string> titles;  // by language
    BOOST_DESCRIBE_CLASS(Product, (), (id, price, price_text, currency, titles), (), ())
  };
  std::vector<Product> products;
  std::vector<Purchase> purchases;  // paid, and not confirmed
  BOOST_DESCRIBE_CLASS(Offers, (), (products, purchases), (), ())
};

// Asks up to three times, until an answer can be read or the engine shuts down. Then act runs
// once, with no value if all tries failed, unless the store has gone by then.
template <class Answer>
void DesktopStore::Ask(const std::string& question, json::object text,
                       std::function<void(const std::optional<Answer>&)> act) {
  text["buyer"] = _setup.account_id;
  // The task gets its own copies of address, text and token, and of _life just a weak pointer, so
  // a running question doesn't keep the store's life going.
  engine::RunElsewhere([url = _address + "/" + question, text = json::serialize(text),
                        stop = questions.get_token(), life = std::weak_ptr(_life), act = std::move(act)] {
    constexpr int TRIES = 3;
    std::optional<Answer> answer;
    for (int i = 0; i < TRIES && !answer && !stop.stop_requested(); ++i) {
      const WebAnswer reply = PostToWeb(url, text, stop);
      // A reply that isn't the expected JSON counts as a failed try, just like a network error.
      try {
        if (reply.error.empty()) answer = engine::FromJson<Answer>(reply.body);
      } catch (const engine::JsonError&) {
      }
    }
    engine::Engine::Post([answer, life, act] {
      // Checked here, right before the call, because act may hold the store's this pointer and the
      // store can go while the question is under way.
      if (!life.expired()) act(answer);
    });
  });
}

const StoreProduct* DesktopStore::Find(const std::string& id) const {
  const auto found = std::ranges::find(_products, id, &StoreProduct::id);
  return found == _products.end() ? nullptr : &*found;
}

// ---- Starting ---------------------------------------------------------------------------------

void DesktopStore::Initialize(const Setup& setup, std::weak_ptr<StoreListener> listener) {
  _setup = setup;
  _listener = std::move(listener);
  json::array products;
  for (const auto& [id, type] : setup.products) products.push_back(json::string(id));
  // Each call takes a new number, so if Initialize runs twice, the answer to number 1 finds
  // _starts at 2 and is dropped, even if it comes last.
  Ask<Offers>("open", {{"products", products}}, [this, start = ++_starts](const auto& offers) {
    if (start != _starts) return;  // the next one counts
    if (offers) return Start(*offers);
    if (const auto told = _listener.lock()) told->OnInitializeFailed("the store can't be reached");
  });
}

void DesktopStore::Start(const Offers& offers) {
  _products.clear();
  for (const Offers::Product& offer : offers.products) {
    _titles[offer.id] = offer.titles;
    _products.push_back({.id = offer.id,
                         .is_available = true,
                         .price = offer.price,
                         .price_text = offer.price_text,
                         .currency = offer.currency,
                         .transaction_id = "",
                         .receipt = ""});
  }
  // The listener hears of the products before any purchase that refers to them.
  if (const auto told = _listener.lock()) told->OnInitialized(*this);
  for (const Purchase& purchase : offers.purchases) Deliver(purchase);
}

// Reports a purchase as paid or deferred. If its product is unknown or the listener has gone,
// nothing is reported and nothing confirmed.
void DesktopStore::Deliver(const Purchase& purchase) {
  const StoreProduct* const product = Find(purchase.product_id);
  const auto told = _listener.lock();
  if (!product || !told) return;
  const json::object details = {
      {"orderId", purchase.order_id}, {"productId", purchase.product_id}, {"purchaseToken", purchase.token}};
  // The receipt is nested text: details are serialized into "json", and that object again into
  // "Payload". A reader has to parse three times to reach the order id.
  const json::object payload = {{"json", json::serialize(details)}};
  // A copy, so that the product list keeps its empty transaction and receipt.
  StoreProduct bought = *product;
  bought.transaction_id = purchase.order_id;
  bought.receipt = json::serialize(json::object{{"Payload", json::serialize(payload)}});
  // The listener has dealt with this order already and the server offers it again, so just the
  // confirmation is repeated.
  if (_confirmed.contains(purchase.order_id)) return Confirm(bought);
  purchase.is_paid ? told->OnPurchased(bought) : told->OnDeferred(bought);
}

// ---- Buying -----------------------------------------------------------------------------------

void DesktopStore::Buy(const std::string& product_id, const std::string& language) {
  const StoreProduct* const found = Find(product_id);
  if (!found) return Fail({.id = product_id}, "there is no such product");
  // Find points into _products, which a new Start clears, and the sheet may stay open longer than
  // that; hence the copy.
  const StoreProduct product = *found;
  PurchaseSheet& sheet = PurchaseSheet::Open(_titles[product_id][language], product.price_text);
  sheet.Answered = [this, product, life = std::weak_ptr(_life),
                    sheet = engine::Ref<PurchaseSheet>(sheet)](PurchaseSheet::Answer answer) {
    if (life.expired()) return;
    if (answer == PurchaseSheet::Answer::Cancel) return Fail(product, "the user has cancelled");
    Pay(product, answer == PurchaseSheet::Answer::Later, sheet);
  };
}

void DesktopStore::Pay(const StoreProduct& product, bool is_later, engine::Ref<PurchaseSheet> sheet) {
  // The order id is made once, before Ask, so all tries of this purchase carry the same one.
  const json::object order = {{"order_id", NewGuid()},
                              {"product_id", product.id},
                              {"profile_id", _setup.profile_id},
                              {"is_later", is_later}};
  Ask<Purchase>("buy", order, [this, product, sheet](const auto& purchase) {
    // An answer for another product is treated like no answer.
    if (purchase && purchase->product_id == product.id) {
      if (sheet) sheet->Close();
      return Deliver(*purchase);
    }
    if (!sheet) return Fail(product, "the store can't be reached");
    // With the sheet still open, the failure is told when the user answers the problem it shows,
    // whatever the answer is. The handler is replaced first, so that this answer doesn't start
    // another payment.
    sheet->Answered = [this, product](PurchaseSheet::Answer) { Fail(product, "the store can't be reached"); };
    sheet->ShowProblem();
  });
}

void DesktopStore::Fail(const StoreProduct& product, const std::string& reason) {
  if (const auto told = _listener.lock()) told->OnPurchaseFailed(product, reason);
}

void DesktopStore::Confirm(const StoreProduct& purchase) {
  // Noted before the server is asked, so even if the confirmation gets lost, the order isn't
  // reported to the listener again while this store lives.
  _confirmed.insert(purchase.transaction_id);
  Ask<Purchase>("confirm", {{"order_id", purchase.transaction_id}}, [](const auto& confirmed) {
    if (!confirmed)
      engine::Log::Warning("the store didn't hear of a confirmation; it will at the next start");
  });
}

}  // namespace platform
