// One start of the app, and the user before it, who draws, buys, trades, sells and receives without end.
#pragma once

#include "engine/testing/TestDriver.h"

#include <boost/json.hpp>

#include <functional>
#include <map>
#include <random>
#include <string>

namespace tovrik {

// What he does is told in lines of "@", a word, and the endpoint or what else belongs to it:
//   user        his number; he is at home
//   asked       of what the server counts (EconomyStorm.cpp)
//   done        the answer to it
//   wrong       the app shows other counts than the server has
class Spender {
 public:
  static constexpr const char* PURCHASE = "shop/in_app_purchase";  // for money, paid or to be paid later

  explicit Spender(unsigned seed) : _random(seed), _is_hasty(seed % 2 != 0) {}

  // Goes home and stays there, or lives until the process is killed.
  void Run(bool is_busy);

 private:
  using Json = boost::json::value;
  struct Box {
    int64_t left = 0;
    int64_t size = 0;
    int64_t discount = 0;  // that can be had; 0 for none
  };

  int Random(int end) { return static_cast<int>(_random() % static_cast<unsigned>(end)); }
  void Step();
  std::string InFront(bool gives_up) const;
  void GoHome();
  void Act();

  // As screens ask, and with their dialogs when it fails.
  void Ask(const std::string& end_point, const Json& body, std::function<void(const Json&)> read = {});
  void Buy(const std::string& end_point, const Json& exchange_id, const Json& item_id, int count);
  void Draw();
  void BuyForMoney();
  void NotePurchase();
  void TakePresents();
  void SellOrLock();
  void Compare();
  void NoteLotras(const Json& reply);

  std::mt19937 _random;
  const bool _is_hasty;  // does two things at once
  engine::TestDriver _app;
  int _open = 0;  // requests under way
  bool _is_buying = false;
  std::map<int64_t, Box> _lotras;
};

}  // namespace tovrik
