// Draws: what they cost, and what comes out.
#include <cmath>
#include <map>

#include "tests/server/Device.h"

namespace json = boost::json;
using server::Answer;
using server::ServerTest;

namespace {

// Builds a request for lotra/result and lotra/check. Any "ticket" key in changes, whatever its
// value, sets use_ticket to 1 inside lotra_data.
json::object Draw(int lotra, int count, const json::object& changes = {}) {
  const int ticket = changes.contains("ticket") ? 1 : 0;
  json::object request = {
      {"is_all", 0},
      {"discount_id", -1},
      {"lotra_data", {{"lotra_id", lotra}, {"lotra_num", count}, {"use_ticket", ticket}}}};
  // Comes last so that changes win over the defaults: {"discount_id", 2} replaces the -1, and
  // {"is_all", 1} the 0.
  for (const auto& [name, value] : changes) request[name] = value;
  return request;
}

// Makes one key out of four numbers of each item, so that a drawn result and the same prize in the
// list of lotra/check meet in one map entry. An item of type 900, id 1, param 0 and num 5 gives
// "900 1 0 5 ".
std::string NameOf(const json::value& prize) {
  std::string name;
  for (const json::value& item : prize.at("item").as_array())
    for (const char* part : {"item_type", "item_id", "item_id_param1", "num"})
      name += std::to_string(item.at(part).as_int64()) + " ";
  return name;
}

TEST_F(ServerTest, DrawsAsTheShownRatesSay) {
  constexpr int CALLS = 1000, DRAWS = 10 * CALLS;
  Login();
  // Ten draws cost 50 stones, so 1000 calls need exactly these 50,000.
  Call("debug/add_item", R"({"add_item_data":[{"item_type":900,"item_id":1,"num":50000}]})");
  std::map<std::string, int> drawn;
  for (int i = 0; i < CALLS; ++i) {
    const Answer answer = Call("lotra/result", Draw(1, 10));
    for (const json::value& result : answer.res.at("result_data").as_array()) ++drawn[NameOf(result)];
  }

  const json::value prizes = Call("lotra/check", Draw(1, 0)).res.at("result_data");
  // Has to come before the loop, where drawn[...] adds an entry of 0 for a prize that never came
  // out.
  EXPECT_EQ(drawn.size(), prizes.as_array().size()) << "nothing else comes out";
  double sum = 0;
  for (const json::value& prize : prizes.as_array()) {
    // "percent" counts in parts of 100,000: 5000 is a rate of 0.05, or 500 expected among the
    // 10,000 draws.
    const double rate = static_cast<double>(prize.at("percent").as_int64()) / 100'000;
    sum += rate;
    // Bernstein's inequality: one honest server in a billion is further off with any of the prizes.
    const double rarity = std::log(2.0 * static_cast<double>(drawn.size()) * 1e9);
    // With 20 prizes, rarity is ln(4e10), about 24.4. A rate of 0.05 then gives 8.1 + sqrt(66 +
    // 23,190), about 161, so between 339 and 661 draws of that prize pass.
    const double far = rarity / 3 + std::sqrt(rarity * rarity / 9 + 2 * rarity * DRAWS * rate * (1 - rate));
    EXPECT_NEAR(drawn[NameOf(prize)], DRAWS * rate, far) << NameOf(prize);
  }
  // The listed rates may miss 100,000 by 50 parts in all, which leaves room for rounding.
  EXPECT_NEAR(sum, 1, 0.0005);
}

TEST_F(ServerTest, ALotraCostsWhatItsTablesSay) {
  Login();
  Call("debug/add_item", R"({"add_item_data":[{"item_type":900,"item_id":1,"num":250}]})");  // 300 with them
  const json::object ticket = {{"ticket", 1}};
  const auto with_discount = [](int id) { return json::object{{"discount_id", id}}; };
  // The rows build on each other and can't be reordered: each starts from the stones and tickets
  // that the row before left. One draw costs 5 stones (300 to 295), the three steps 25, 35 and 40,
  // ten draws 50, and the whole box of 20 costs 70. A row that repeats the numbers before it
  // expects a refusal.
  const struct {
    const char* what;
    json::object request;
    int stones;  // afterwards
    int tickets;
  } cases[] = {
      {"one", Draw(1, 1), 295, 3},
      {"the free one of the day", Draw(1, 1, with_discount(1)), 295, 3},
      {"and no other", Draw(1, 1, with_discount(1)), 295, 3},
      {"the second step before the first", Draw(1, 10, with_discount(3)), 295, 3},
      {"the first step for one", Draw(1, 1, with_discount(2)), 295, 3},
      {"the first step", Draw(1, 10, with_discount(2)), 270, 3},
      {"the second", Draw(1, 10, with_discount(3)), 235, 3},
      {"the third", Draw(1, 10, with_discount(4)), 195, 3},
      {"the third once more", Draw(1, 10, with_discount(4)), 195, 3},
      {"ten", Draw(1, 10), 145, 3},
      {"a discount of another lotra", Draw(2, 10, with_discount(2)), 145, 3},
      {"as often as nobody offers", Draw(1, 1000), 145, 3},
      {"less than nothing", Draw(1, -10), 145, 3},
      {"a whole box that is none", Draw(1, 10, {{"is_all", 1}}), 145, 3},
      {"tickets that aren't there", Draw(3, 10, ticket), 145, 3},
      {"a ticket", Draw(3, 1, ticket), 145, 2},
      {"stones where tickets are asked for", Draw(3, 1), 145, 2},
      {"a lotra that there isn't", Draw(9, 1), 145, 2},
      {"the whole box", Draw(2, 20, {{"is_all", 1}}), 75, 2},
      {"an empty box", Draw(2, 1), 75, 2},
  };
  const auto owned_points = [this] {
    return Call("user/item", R"({"item_data":{"item_type":[901]}})")
        .res.at("item_data")
        .at(1)
        .at("num")
        .as_int64();
  };
  int stones = 300, tickets = 3;
  int64_t points = owned_points();
  for (const auto& row : cases) {
    SCOPED_TRACE(row.what);
    const Answer answer = Call("lotra/result", row.request);
    // The free draw changes neither balance, so without its name it would pass for a refusal.
    const bool is_free = std::string(row.what) == "the free one of the day";
    const bool is_drawn = row.stones != stones || row.tickets != tickets || is_free;
    EXPECT_EQ(answer.code, is_drawn ? 0 : static_cast<int>(server::ERROR_NOT_EXIST_DATA));
    stones = row.stones;
    tickets = row.tickets;
    if (!is_drawn) continue;
    const json::value& paid = answer.res.at("use_item_data").at(0);
    // The reply states the balance after paying, not the price. What isn't paid with type 900 is
    // paid with tickets.
    EXPECT_EQ(paid.at("num"), paid.at("item_type") == 900 ? stones : tickets) << "what is left";
    // Adds up the points that the replies announce, to compare them at the end with what user/item
    // reports.
    points += answer.res.at("add_item_data").at(0).at("num").as_int64();
  }
  EXPECT_EQ(owned_points(), points);

  // Sets the clock to a number of whole days after UntilNoon() and logs in again, because a
  // session ends when the date changes.
  const auto draw_free_one = [&](int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 86400);
    Login();
    return Call("lotra/result", Draw(1, 1, with_discount(1))).code;
  };
  EXPECT_EQ(draw_free_one(1), 0) << "the next day brings one";
  // Only puts the clock back and uses that day, so its code doesn't matter. Day 1 has then had its
  // free draw already and must still give one when it comes round again.
  draw_free_one(0);
  EXPECT_EQ(draw_free_one(1), 0) << "also when the clock was there before";
}

// Empties the box of lotra 2 twice, so that the second round shows that a reset really fills it
// again.
TEST_F(ServerTest, ABoxGivesAllThatIsInItOnce) {
  Login();
  Call("debug/add_item", R"({"add_item_data":[{"item_type":900,"item_id":1,"num":1000}]})");
  const auto reset = [this] { return Call("lotra/reset", json::object{{"lotra_id", 2}}); };
  for (int round = 0; round < 2; ++round) {
    std::map<std::string, int64_t> drawn, held;
    // These add up to 1 + 10 + 9 * 1 = 20, the whole box, in single draws and a draw of ten. The
    // reset is refused before each of them, even while the box is still full.
    for (const int count : {1, 10, 1, 1, 1, 1, 1, 1, 1, 1, 1}) {
      EXPECT_NE(reset().code, 0) << "it isn't empty";
      const Answer answer = Call("lotra/result", Draw(2, count));
      for (const json::value& result : answer.res.at("result_data").as_array()) ++drawn[NameOf(result)];
    }
    const Answer box = Call("lotra/check", Draw(2, 0));
    // In an empty box each prize has none left and no rate (-1), but item_max_num still tells how
    // many there were. That must equal what came out, prize by prize.
    for (const json::value& prize : box.res.at("result_data").as_array()) {
      EXPECT_EQ(prize.at("percent"), -1);
      EXPECT_EQ(prize.at("item_num"), 0);
      held[NameOf(prize)] = prize.at("item_max_num").as_int64();
    }
    EXPECT_EQ(drawn, held);
    // Only now does the reset work, and the next round depends on its 20 prizes.
    EXPECT_EQ(reset().res.at("lotra_data").at(1).at("box_num"), 20);
  }
}

}  // namespace
