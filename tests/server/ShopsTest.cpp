// What users buy, with stones, points and money.
#include "server/Receipt.h"
#include "tests/server/BooksBalance.h"
#include "tests/server/Device.h"

namespace json = boost::json;
using server::Answer;
using server::ServerTest;
using server::ToBase64;

namespace {

// One user goes through the stone shop: a purchase that works, nine that must fail, a free one,
// then the banners and the offers that change with the clock. The balance read before the first
// purchase is the yardstick for what follows, so the order of the steps matters.
TEST_F(ServerTest, SellsInTheShopForStones) {
  _settings.tutorial = 0;
  Start();
  Login();
  const auto buy = [&](int shop_item_id, int num = 1) {
    return Call("shop/buy", {{"purchases_data", {{{"shop_item_id", shop_item_id}, {"purchases_num", num}}}}});
  };
  // Logs in anew to read the balance, so the figure comes from the server's reply and not from a
  // count kept here.
  const auto stones = [&] { return Login().Part("user_currency").at("free_currency").as_int64(); };
  Call("debug/add_item", R"({"add_item_data":[{"item_type":200,"item_id":3,"num":1}]})");
  const int64_t before = stones();
  const Answer stamp = buy(3015);
  EXPECT_EQ(stamp.res.at("add_item_data").at(0).at("item_id"), 2);
  EXPECT_EQ(stones(), before - 3);
  const struct {
    const char* what;
    int shop_item_id;
    int num;
  } REFUSED[] = {
      {"sold out", 3015, 1},          {"all at once", 3008, 2},    {"too few stones", 3006, 1},
      {"for money", 1001, 1},         {"a pass", 2001, 1},         {"unknown", 9999, 1},
      {"a gift of stones", 3011, -5}, {"nothing at all", 3011, 0}, {"music that the user has", 3018, 1}};
  // The balance is compared once after the loop: 3015 took 3 stones, and a refusal that still
  // charged, or a count of -5 that paid out, would show there.
  for (const auto& refused : REFUSED)
    EXPECT_NE(buy(refused.shop_item_id, refused.num).code, 0) << refused.what;
  EXPECT_EQ(stones(), before - 3);
  EXPECT_EQ(buy(3028).code, 0) << "it costs nothing";
  EXPECT_NE(buy(3028).code, 0);
  // 3015 and 3028 went through; the refused attempts must leave no entry.
  EXPECT_EQ(Call("shop/history", "").res.at("purchases_history").as_array().size(), 2u);

  const auto banners = [&] { return Call("home/top", "{}").res.at("home_banner_data").as_array().size(); };
  EXPECT_EQ(banners(), 4u);
  EXPECT_EQ(buy(3003).code, 0);
  EXPECT_EQ(banners(), 3u) << "none leads to what he can't buy any more";

  // Two sets take turns, and each month has its figure.
  const auto offers = [&](int week) {
    // The clock moves in seconds, 604800 to a week. Day 0 is 2025/06/18, so week 28 lands on
    // 2025/12/31, the last day on which December's offer can be seen.
    server::Clock::SetAhead(UntilNoon().count() + week * 7 * 86400);
    Login();
    std::string sold;
    const json::value list = Call("shop/list", "").res.at("shop_item_data");
    // Items without an end are left out. The rest become lines such as "3206 2025/07/01 04:00", so
    // the first four characters are the id of the first offer.
    for (const json::value& item : list.as_array())
      if (item.at("end_time") != "")
        sold += std::to_string(item.at("shop_item_id").as_int64()) + " " +
                item.at("end_time").as_string().c_str() + "\n";
    return sold;
  };
  const std::string first = offers(0);
  EXPECT_NE(first.find("2025/06/23"), std::string::npos) << first;
  const std::string second = offers(1);
  // The first id of week 0 must be missing in week 1 and lead the list again in week 2.
  EXPECT_EQ(second.find(first.substr(0, 4)), std::string::npos) << second;
  EXPECT_EQ(offers(2).substr(0, 4), first.substr(0, 4));
  // The last two digits of these ids follow the month, 06 for June and 12 for December, and the
  // offer ends at 04:00 on the first of the next month.
  EXPECT_NE(first.find("3206 2025/07/01 04:00"), std::string::npos) << first;
  EXPECT_NE(offers(28).find("3212 2026/01/01 04:00"), std::string::npos) << "December";
}

TEST_F(ServerTest, TradesPointsForGoods) {
  _settings.tutorial = 0;
  _settings.data = _folder;
  Start();
  Login();
  // The exchange_id stays 1 even for 202, 301 and 303; a trade of 301 is expected to succeed like
  // that.
  const auto trade = [&](int id, int num = 1) {
    return Call("exchange/purchases",
                {{"purchases_data", {{{"exchange_id", 1}, {"shop_item_id", id}, {"purchases_num", num}}}}});
  };
  // A refusal comes either as the answer's code or as error_code in its result. The code is looked
  // at first, so the result isn't read when the call itself failed.
  const auto is_refused = [](const Answer& answer) {
    return answer.code != 0 || answer.res.at("error_code") != 0;
  };
  const auto list = [&](int exchange_id) { return Call("exchange/list", {{"exchange_id", exchange_id}}); };
  // Read before the trade, less the 100 points that 107 costs.
  const int64_t points = list(1).res.at("use_item_data").at("num").as_int64() - 100;
  const Answer stamp = trade(107);
  EXPECT_EQ(stamp.res.at("add_item_data").at(0).at("item_id"), 6);
  EXPECT_EQ(stamp.res.at("use_item_data").at("num"), points);
  EXPECT_EQ(Send("exchange/purchases", "", Header()).code, server::BAD_REQUEST);
  const struct {
    const char* what;
    int id;
    int num;
  } REFUSED[] = {{"sold out", 107, 1},
                 {"too few points", 103, 4},
                 {"too few of the other points", 202, 1},
                 {"more than there are", 103, 11},
                 {"unknown", 9999, 1},
                 {"a gift of points", 101, -5},
                 {"nothing at all", 101, 0},
                 {"two of what one can have once", 109, 2}};
  for (const auto& refused : REFUSED) EXPECT_TRUE(is_refused(trade(refused.id, refused.num))) << refused.what;
  const Answer after = list(1);
  EXPECT_EQ(after.res.at("use_item_data").at("num"), points);
  // 107 was bought once. The others, among them 101, 103 and 109 from the refused trades, must
  // still count 0.
  for (const json::value& item : after.res.at("shop_item_data").as_array())
    EXPECT_EQ(item.at("purchases_count"), item.at("shop_item_id") == 107 ? 1 : 0);
  EXPECT_TRUE(is_refused(list(99)));

  // On Monday all have everything again. One is closed on Sundays.
  const auto on_day = [&](int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 86400);
    Login();
  };
  // Three trades of 301 use up its count, so the fourth is refused. The test adds no more items
  // before it trades again on Monday.
  Call("debug/add_item", R"({"add_item_data":[{"item_type":50,"item_id":2,"num":15}]})");
  EXPECT_FALSE(is_refused(trade(301, 3)));
  EXPECT_TRUE(is_refused(trade(301)));
  // Counted from Wednesday 2025/06/18, day 4 is the Sunday and day 5 the Monday.
  on_day(4);
  EXPECT_EQ(Call("exchange/top", "").res.at("exchange_data").at(2).at("end_flg"), 1);
  EXPECT_TRUE(is_refused(list(3)));
  EXPECT_TRUE(is_refused(trade(303)));
  on_day(5);
  const Answer monday = list(1);
  for (const json::value& item : monday.res.at("shop_item_data").as_array())
    EXPECT_EQ(item.at("purchases_count"), 0);
  EXPECT_FALSE(is_refused(trade(301)));
  EXPECT_TRUE(server::BooksBalance(_folder));
}

// Plays both the store and the device. Buy gets a signed token from the store, Register hands it
// to the game, Unconfirmed asks the store what is still open, and a "confirm" sent through
// AskStore closes an order.
class PurchasesForMoney : public ServerTest {
 protected:
  // Takes the object by value to add the buyer, the same one for each order. Without a reply of
  // status 200 it returns null, on which a caller's at() throws.
  json::value AskStore(const char* question, json::object text) {
    text["buyer"] = "somebody";
    Client client(_address);
    const Client::Reply result =
        client.Post(std::string("/store/") + question, json::serialize(text), "application/json");
    return result && result->status == 200 ? json::parse(result->body) : json::value();
  }
  // What the device gets when its user buys.
  std::string Buy(const char* product, bool is_later = false) {
    // The order goes to whoever _user_id names at that moment; a test can change it to buy for
    // somebody else.
    const json::value purchase = AskStore("buy", {{"order_id", std::to_string(++_orders)},
                                                  {"product_id", product},
                                                  {"profile_id", std::to_string(_user_id)},
                                                  {"is_later", is_later}});
    return purchase.at("token").as_string().c_str();
  }
  json::array Unconfirmed() {
    // The products named here don't narrow the answer: CanBePaidLater expects its order for
    // tovrik_stone_055 in it.
    return AskStore("open", {{"products", {"tovrik_stone_010", "unknown"}}}).at("purchases").as_array();
  }
  Answer Register(const std::string& receipt, const char* endpoint = "shop/in_app_purchase") {
    // Product and price are the same for any receipt, so what the user gets has to come from the
    // receipt.
    return Call(endpoint, {{"receipt", receipt},
                           {"product_id", "tovrik_stone_120"},  // whatever it says
                           {"transaction_id", ""},
                           {"currency_code", "JPY"},
                           {"currency_price", "1"}});
  }
  void LogInOnDay(int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 86400 + 3600);
    // ASSERT_EQ leaves just this function when the login fails; the calling test runs on.
    ASSERT_EQ(Login().code, 0);
  }
  static std::string Day(const json::value& time) { return std::string(time.as_string()).substr(0, 10); }
  // Gives the server's reason for refusing, or an empty string if the purchase may start. The
  // birthday under test is set first; the start request then names 1980, which must not raise the
  // limit. The id is a string so that malformed ones can be sent.
  std::string WhyNot(int birthday, const char* shop_item_id) {
    Call("user/birthday_change", {{"birthday", birthday}});
    const Answer answer =
        Call("shop/in_app_purchase_start", {{"birthday", 19800101}, {"shop_item_id", shop_item_id}});
    EXPECT_EQ(answer.res.at("is_ok").as_bool(), !answer.res.at("product_id").as_string().empty());
    return answer.res.at("msg").as_string().c_str();
  }

  // Starts at 0 for each test, as each has its own fixture, so a test's first order is "1".
  int _orders = 0;
};

TEST_F(PurchasesForMoney, GiveWhatWasBoughtOnce) {
  Login();
  const std::string receipt = Buy("tovrik_stone_010");
  EXPECT_EQ(Unconfirmed().size(), 1u);
  // The second round must be accepted like the first but add nothing: 10 stones in the end, not
  // 20.
  for (int i = 0; i < 2; ++i) {
    const Answer taken = Register(receipt);
    EXPECT_EQ(taken.res.at("is_accept"), true) << "the app may not have got the first reply";
    EXPECT_EQ(taken.res.at("shop_item_id"), 1001);
  }
  EXPECT_EQ(Login().Part("user_currency").at("paid_currency"), 10);
  EXPECT_EQ(Unconfirmed().size(), 1u) << "until the device confirms it";
  AskStore("confirm", {{"order_id", "1"}});
  EXPECT_EQ(Unconfirmed().size(), 0u);

  // Nobody can write receipts of his own, or use another's.
  const std::string unpaid = Buy("tovrik_stone_010", true);
  // Keeps the dot, so that it can be put behind another text to pair a real signature with
  // contents it wasn't made for.
  const std::string signature = receipt.substr(receipt.find('.'));
  const json::object wish = {{"order_id", "9"},
                             {"product_id", "tovrik_stone_120"},
                             {"profile_id", std::to_string(_user_id)},
                             {"is_paid", true}};
  const std::string other_key = server::RandomBytes(server::SIGNING_KEY_SIZE);
  // Raises _user_id by one for the purchase and puts it back, so that the receipt is genuine and
  // paid but names another profile.
  const std::string others = [&] {
    const int64_t user_id = std::exchange(_user_id, _user_id + 1);
    const std::string bought = Buy("tovrik_stone_010");
    _user_id = user_id;
    return bought;
  }();
  for (const std::string& refused :
       {std::string(), std::string("."), ToBase64(json::serialize(wish)) + signature,
        server::SignReceipt(wish, other_key), unpaid, others}) {
    EXPECT_EQ(Register(refused).res.at("is_accept"), false) << refused;
  }
  EXPECT_EQ(Login().Part("user_currency").at("paid_currency"), 10);
}

TEST_F(PurchasesForMoney, CanBePaidLater) {
  Login();
  const char* const pending = "shop/in_app_purchase_pending";
  // Noting the order blocks 1002 while 1001 stays on sale, and the store doesn't list it as open
  // until it's paid.
  const Answer noted = Register(Buy("tovrik_stone_055", true), pending);
  EXPECT_EQ(noted.res.at("is_accept"), true);
  EXPECT_EQ(noted.Part("payment").at("pending_shop_id_list"), json::array{1002});
  EXPECT_EQ(WhyNot(19900101, "1002"), "この商品は、お支払いを待っています。");
  EXPECT_EQ(WhyNot(19900101, "1001"), "");
  const json::value list = Call("shop/in_app_purchase_get_pending", "{}").res.at("item_data_list");
  ASSERT_EQ(list.as_array().size(), 1u);
  EXPECT_EQ(list.at(0).at("shop_item_id"), 1002);
  EXPECT_EQ(Day(list.at(0).at("date")), "2025/06/18");
  EXPECT_TRUE(Unconfirmed().empty());

  LogInOnDay(1);
  const json::array arrived = Unconfirmed();
  ASSERT_EQ(arrived.size(), 1u);
  // Uses the token the store hands out after payment. This adds the 55 stones, clears the pending
  // list and counts 800 yen for the month.
  const Answer paid = Register(arrived[0].at("token").as_string().c_str());
  EXPECT_EQ(paid.Part("user_currency").at("paid_currency"), 55);
  EXPECT_EQ(paid.Part("payment").at("pending_shop_id_list"), json::array());
  EXPECT_EQ(paid.Part("payment").at("amount"), 800);

  Register(Buy("tovrik_stone_010", true), pending);
  LogInOnDay(9);
  EXPECT_EQ(WhyNot(19900101, "1001"), "") << "nobody waits for ever";
}

TEST_F(PurchasesForMoney, KeepToTheLimitOfTheAge) {
  const char* const too_much = "今月の購入の上限をこえるため、購入できません。";
  Login();
  EXPECT_EQ(WhyNot(-5, "1001"), "購入には、生年月日の登録が必要です。");
  // The last one begins with a valid id, so reading just the leading digits would let it through.
  for (const char* const unknown : {"", "3001", "99", "1001 OR 1"})
    EXPECT_EQ(WhyNot(20090619, unknown), "この商品は、いま購入できません。") << unknown;
  for (int i = 0; i < 3; ++i) Register(Buy("tovrik_stone_120"));  // 4,800 yen
  EXPECT_EQ(WhyNot(20090619, "1001"), "") << "160 more";
  // This brings the month to 4,960 yen; another 160 would make 5,120, which is too much at
  // fifteen.
  Register(Buy("tovrik_stone_010"));
  EXPECT_EQ(WhyNot(20090619, "1001"), too_much) << "at fifteen";
  // Day 1 is 2025/06/19, the sixteenth birthday, and the higher limit applies with the same amount
  // spent. Day 13 is 2025/07/01, where the sum starts again at 0.
  LogInOnDay(1);
  EXPECT_EQ(WhyNot(20090619, "1001"), "") << "at sixteen";
  LogInOnDay(13);
  EXPECT_EQ(Login().Part("payment").at("amount"), 0) << "another month";
}

TEST_F(PurchasesForMoney, PassesBringSomethingEachDay) {
  LogInOnDay(0);
  const auto tickets = [&] {
    return Call("user/item", R"({"item_data":{"item_type":[50]}})").res.at("item_data").at(0).at("num");
  };
  const Answer bought = Register(Buy("tovrik_pass_030"));
  EXPECT_EQ(Day(bought.Part("pass").at(0).at("limit_date")), "2025/07/18");
  EXPECT_EQ(tickets(), 4);
  // A second pass adds its 30 days to the end of the first: 07/18 becomes 08/17.
  const Answer prolonged = Register(Buy("tovrik_pass_030"));
  EXPECT_EQ(Day(prolonged.Part("pass").at(0).at("limit_date")), "2025/08/17");
  EXPECT_EQ(tickets(), 4) << "once a day";
  LogInOnDay(5);
  // One ticket for the day, though this is its second login, and none for the days without one.
  Login();
  EXPECT_EQ(tickets(), 5);
  // Day 70 is 2025/08/27, ten days after the prolonged pass ended.
  LogInOnDay(70);
  EXPECT_EQ(tickets(), 5) << "it's over";
}

// ---- Lotras ----

}  // namespace
