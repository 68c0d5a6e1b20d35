// What users own, and what they are given.
#include "tests/server/BooksBalance.h"
#include "tests/server/Device.h"

namespace json = boost::json;
using server::Answer;
using server::ServerTest;
using server::ToBase64;

namespace {

TEST_F(ServerTest, KeepsItemsAndPushesWhatChanged) {
  Login();
  const Answer added =
      Call("debug/add_item", R"({"add_item_data":[{"item_type":900,"item_id":0,"num":30}]})");
  // A new user starts with 50, and type 900 is paid into the currency, not listed among the items.
  EXPECT_EQ(added.Part("user_currency").at("free_currency"), 80);
  const json::object tickets = Call("user/item", R"({"item_data":{"item_type":[50]}})").res;
  EXPECT_EQ(tickets.at("item_data").at(0).at("num"), 3);
  // A type that is named twice is listed once.
  EXPECT_EQ(Call("user/item", R"({"item_data":{"item_type":[50,50]}})").res, tickets);

  // The app couldn't read a larger number, not even at its next login.
  const std::string many = R"({"add_item_data":[{"item_type":50,"item_id":1,"num":2147483647}]})";
  // The user has three tickets already, so the sum would go beyond the largest signed 32-bit
  // number. It stops there instead.
  EXPECT_EQ(Call("debug/add_item", many).Part("item").at(0).at("num"), 2147483647);
}

TEST_F(ServerTest, GivesAFigureWithWhatBelongsToIt) {
  Login();
  // Lists the items of a type that belong to one figure, each as its first parameter, an x and the
  // number, such as `4x1 7x1 `.
  const auto own = [this](int type, int id) {
    std::string parts;
    const Answer items = Call("user/item", {{"item_data", {{"item_type", {type}}}}});
    for (const json::value& item : items.res.at("item_data").as_array())
      if (item.at("item_id") == id)
        parts += json::serialize(item.at("item_id_param1")) + "x" + json::serialize(item.at("num")) + " ";
    return parts;
  };
  EXPECT_EQ(own(2, 3), "");
  // The figure is given twice, but its parts come with the first alone, so each is still there
  // once.
  for (int i = 0; i < 2; ++i)
    Call("debug/add_item", R"({"add_item_data":[{"item_type":1,"item_id":3,"num":1}]})");
  EXPECT_EQ(own(2, 3), "1x1 ") << "it can stand";
  EXPECT_EQ(own(3, 3), "4x1 7x1 ");

  // The user has the figure already. Its parts must neither be listed as bought nor be sent to the
  // present box.
  const Answer bought = Call("shop/buy", R"({"purchases_data":[{"shop_item_id":3007,"purchases_num":1}]})");
  EXPECT_EQ(bought.res.at("add_item_data").as_array().size(), 1u) << "another figure, and no more";
  EXPECT_EQ(bought.res.at("is_send_present_box"), 0) << "what belongs to it can't come twice";
}

TEST_F(ServerTest, SellsForThePricesOfItsTables) {
  Login();
  // The number is given under both names, since adding and selling read different ones.
  const auto item = [](int type, int id, int num) {
    return json::object{{"item_type", type},   {"item_id", id}, {"item_id_param1", 0},
                        {"item_id_param2", 0}, {"num", num},    {"item_num", num}};
  };
  const auto sell = [&](const json::array& items) { return Call("user/item_sale", {{"item_data", items}}); };
  const auto lock = [&](int is_locked) {
    json::object figure = item(1, 1, 1);
    figure["item_lock"] = is_locked;
    return Call("user/item_lock", {{"item_data", {figure}}}).Part("item").at(0).at("item_lock");
  };
  // With the one that the user has of each, this makes ten of the first and three of the second
  // figure.
  Call("debug/add_item", {{"add_item_data", {item(1, 1, 9), item(1, 2, 2)}}});  // to one of each
  const Answer sold = sell({item(1, 1, 2), item(1, 2, 1)});
  // Two at 100 and one at 300 make 500 points. Eight and two figures are left.
  EXPECT_EQ(sold.res.at("item_data").at(0).at("num"), 2 * 100 + 300);
  EXPECT_EQ(sold.Part("item").as_array().size(), 3u) << "both figures and the points";

  const struct {
    const char* reason;
    json::array items;
  } REFUSED[] = {
      {"together too many", {item(1, 1, 4), item(1, 1, 4)}},
      {"fewer than none", {item(1, 1, -1)}},
      {"no price", {item(50, 1, 1)}},
      {"never owned", {item(1, 1, 1), item(1, 3, 1)}},
      {"points", {item(901, 1, 1)}},
  };
  for (const auto& [reason, items] : REFUSED) {
    const Answer refused = sell(items);
    EXPECT_EQ(refused.code, server::ERROR_NOT_EXIST_DATA) << reason;
    // A refused sale pushes no state, so the app has no change to show.
    EXPECT_TRUE(refused.state.empty()) << reason;
  }
  // Another device has sold or locked it: the app learns how it is now.
  const auto expect_told = [&](const json::array& items) {
    // Here the sale isn't an error but simply doesn't happen: nothing is listed as sold, and the
    // one item that the app had wrong is pushed.
    const Answer told = sell(items);
    EXPECT_EQ(told.code, 0);
    EXPECT_TRUE(told.res.at("item_data").as_array().empty());
    EXPECT_EQ(told.Part("item").as_array().size(), 1u);
  };
  expect_told({item(1, 1, 1), item(1, 2, 2)});  // one stays
  EXPECT_EQ(lock(1), 1);
  // The lock on the second entry stops the first as well: a sale happens as a whole or not at all.
  expect_told({item(1, 2, 1), item(1, 1, 1)});
  EXPECT_EQ(lock(0), 0);
  // The user has the 1000 points of the start and 500 from the sale, which this raises to 999999 -
  // 199 = 999800. Two figures for 200 would go beyond 999999, while one for 100 fits.
  Call("debug/add_item", {{"add_item_data", {item(901, 1, 999999 - 1500 - 199)}}});
  EXPECT_EQ(sell({item(1, 1, 2)}).code, server::ERROR_NOT_EXIST_DATA) << "no room for the points";
  const Answer last = sell({item(1, 1, 1)});
  EXPECT_EQ(last.code, 0);
  // Eight before, less this one: the refused sales have taken none.
  EXPECT_EQ(last.Part("item").at(0).at("num"), 7) << "what was refused has changed nothing";
}

TEST_F(ServerTest, GivesTheLoginBonusOnceADay) {
  _settings.tutorial = 0;
  Start();
  EXPECT_EQ(Login().res.at("login_bonus_data").as_array().size(), 2u) << "no tutorial brings it";
  const auto log_in = [&](int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 86400);
    // Does what `Device::Login` does, but with the second half apart, so that it can be sent twice
    // with the same token.
    const Answer settings = Call("app/setting", {{"mojiretu", ToBase64(std::string(32, '0'))}});
    if (settings.value.at("token") != "") _token = settings.value.at("token").as_string().c_str();
    const auto steps = [&] {
      const Answer answer = Call("user/register", "{}");
      // The text has the currency and then each bonus as its id and the index of its reward, such
      // as `60 1:1 2:1`.
      std::string text = std::to_string(answer.Part("user_currency").at("free_currency").as_int64());
      for (const json::value& bonus : answer.res.at("login_bonus_data").as_array())
        text += " " + std::to_string(bonus.at("login_bonus_id").as_int64()) + ":" +
                std::to_string(bonus.at("reward_index").as_int64());
      return std::pair(text, answer.value.at("token"));
    };
    const auto first = steps();
    // Both the rewards and the token have to be the same, and the currency shows that nothing was
    // paid twice.
    EXPECT_EQ(steps(), first) << "its reply may have been lost";
    _token = first.second.as_string().c_str();
    EXPECT_EQ(Call("home/top2", "{}").code, 0);
    return first.first;
  };
  // The login at the top has already brought the bonus of this day, so none is listed.
  EXPECT_EQ(log_in(0), "60");
  // Indexes count from 0, which was the reward of the first day. After three days without a login
  // the next index is 1, not 4.
  EXPECT_EQ(log_in(4), "60 1:1 2:1") << "days may be left out";
  // Given beforehand, so that the same stamp from the login bonus finds no room and has to go to
  // the present box.
  const json::object stamp = {{"item_type", 21}, {"item_id", 14}, {"num", 1}};
  EXPECT_EQ(Call("debug/add_item", {{"add_item_data", {stamp}}}).code, 0);
  for (int day = 5; day <= 8; ++day) log_in(day);
  // Day 4 brought index 1, so days 5 to 8 bring 2 to 5 and day 9 brings 6.
  EXPECT_EQ(log_in(9), "85 1:6 2:6");
  const json::value presents = Call("present/list", "").res.at("present_list");
  const bool is_kept = std::ranges::any_of(presents.as_array(), [](const json::value& present) {
    return present.at("item_type") == 21 && present.at("title_text") == "ログインボーナス";
  });
  EXPECT_TRUE(is_kept) << "nobody can have two of the stamp";
  EXPECT_EQ(log_in(10), "85 2:0") << "the one is over, the other begins again";
  const json::value next = Call("user/tomorrow_bonus", "").res.at("login_bonus_data");
  // Only the bonus that begins again has something for tomorrow: the reward after index 0.
  EXPECT_EQ(next.as_array().size(), 1u);
  EXPECT_EQ(next.at(0).at("reward_index"), 1);
}

class PresentBox : public ServerTest {
 protected:
  PresentBox() {
    // The data must be in a file, since the destructor opens the database to compare items and
    // bookings. The server has to be started again to use it.
    _settings.data = _folder;
    Start();
    Login();
  }
  // Each test of this class ends with this check. It runs before the destructor of `ServerTest`,
  // which removes the folder.
  ~PresentBox() override { EXPECT_TRUE(server::BooksBalance(_folder)); }

  // The index of a present in the box; 0 when there is none.
  int64_t Find(const char* list, int64_t type, int64_t id) {
    // Gives the first match in the list, so it can't tell two presents of the same thing apart.
    const Answer box = Call("present/list", "");
    for (const json::value& present : box.res.at(list).as_array())
      if (present.at("item_type") == type && present.at("item_id") == id)
        return present.at("index").as_int64();
    return 0;
  }
  Answer Get(const json::array& indexes) { return Call("present/get", {{"present_get_data", indexes}}); }
  Answer Sell(const json::array& indexes) { return Call("present/sale", {{"present_sale_data", indexes}}); }
  // A negative number takes away.
  void Add(int64_t type, int64_t id, int64_t num) {
    const json::object item = {{"item_type", type}, {"item_id", id}, {"num", num}};
    EXPECT_EQ(Call("debug/add_item", {{"add_item_data", {item}}}).code, 0);
  }
  // All presents, as they are listed.
  json::array Waiting() {
    // Those without a time limit come first, then those that end.
    json::array indexes;
    const Answer box = Call("present/list", "");
    for (const char* list : {"present_list", "present_limit_list"})
      for (const json::value& present : box.res.at(list).as_array()) indexes.push_back(present.at("index"));
    return indexes;
  }
  // As the dot at home has it.
  int64_t PresentNum() { return Call("present/list", "").Part("user_info").at("present_num").as_int64(); }
  // All that can be reached in one go.
  Answer ClaimMissions() {
    // Fifty of each counter, told at once. The server takes `LOGIN` from the app here, as the
    // tests run with `debug` on.
    json::array deeds;
    for (const char* counter : {"SAVE_PHOTO", "LOGIN", "SNS_UPLOAD", "ZR_EDIT_MOVIE_SAVE", "CONTEST_VOTE_2"})
      deeds.push_back({{"Key", counter}, {"Value", 50}});
    Call("mission/add_cnt", json::serialize(deeds));
    return Call("mission/acquired_reward_all", "{}");
  }
  void LogInDaysLater(int days) {
    // Days are counted from today and not from the last call, so 0 leads back to the start. The
    // login is needed since a session doesn't outlive its day.
    server::Clock::SetAhead(UntilNoon().count() + days * 24 * 3600);
    Login();
  }

  enum { CRATE = 106 };  // 99 of them can be held, and each sells for 5
};

TEST_F(PresentBox, GivesEachPresentOnce) {
  const int64_t stones = Find("present_list", 900, 1);
  // `Send` doesn't raise the counter, so it's done here. The language of the header decides in
  // which one the titles come.
  const json::object english = Header({{"counter", ++_counter}, {"language_code", "en"}});
  EXPECT_EQ(Send("present/list", "", english).res.at("present_list").at(0).at("title_text"),
            "Welcome! A little something for you");

  // The present is named twice but given once: 50 + 30 = 80, and of the eight presents seven are
  // left.
  const Answer got = Get({stones, stones});
  EXPECT_EQ(got.Part("user_currency").at("free_currency"), 80);
  EXPECT_EQ(got.Part("user_info").at("present_num"), 7);
  // The reply was lost.
  EXPECT_EQ(
      Send("present/get", json::serialize(json::object{{"present_get_data", {stones, stones}}}), Header())
          .res,
      got.res);
  // This is a new request, not a repeated one: it gets an empty list, and isn't told that the
  // present has run out of time.
  const Answer again = Get({stones});
  EXPECT_TRUE(again.res.at("present_get_list").as_array().empty());
  EXPECT_EQ(again.res.at("is_time_limit_over"), 0);
  const json::value history = Call("present/history", "").res.at("present_history_list");
  ASSERT_EQ(history.as_array().size(), 1u);
  EXPECT_EQ(history.at(0).at("item_num"), 30);
}

TEST_F(PresentBox, BuysWhatFindsNoRoom) {
  const int64_t crates = Find("present_list", 12, CRATE);
  // The user then has 98 of at most 99, so one of the two crates in the present fits and the other
  // is offered for 5 points.
  Add(12, CRATE, 96);  // beside the user's own two
  const Answer got = Get({crates});
  EXPECT_EQ(got.res.at("is_have_limit_over"), 1);
  EXPECT_EQ(got.res.at("present_get_list").at(0).at("item_num"), 1) << "one fits";
  const json::value& offer = got.res.at("present_sale_info");
  EXPECT_EQ(offer.at("gold_after").as_int64() - offer.at("gold_before").as_int64(), 5);

  // Brings the points to 999995. Five more would make 1000000, one beyond the limit, so nothing is
  // sold and the crate stays in the box.
  Add(901, 1, 999999 - 1000 - 4);
  EXPECT_EQ(Sell({crates}).res.at("sale_gold"), 0) << "too many points";
  // With 999994 the price fits exactly. The crate is named twice in the sale but is paid once.
  Add(901, 1, -1);
  EXPECT_EQ(Sell({crates, crates}).res.at("sale_gold"), 5);
  EXPECT_EQ(Find("present_list", 12, CRATE), 0);
  const int64_t stamp = Find("present_list", 21, 2);
  EXPECT_EQ(Sell({stamp}).res.at("is_not_sale_item"), 1) << "nobody buys it";
  // The refused sale hasn't cost the user the stamp: it can still be taken.
  EXPECT_EQ(Get({stamp}).res.at("present_get_list").as_array().size(), 1u);
}

TEST_F(PresentBox, TakesWhatOfASetFindsNoRoom) {
  constexpr int LANTERN = 102, STAMP = 10;
  const auto buy = [this] {
    return Call("shop/buy", R"({"purchases_data":[{"shop_item_id":3004,"purchases_num":1}]})");
  };
  Add(900, 1, 50);
  // Fills up all that the set contains. The purchase is then refused as a whole, so the user
  // doesn't pay for things that would only go to the box.
  Add(12, LANTERN, 99);
  Add(21, STAMP, 1);
  EXPECT_NE(buy().code, 0) << "nothing in it fits";
  // Makes room for one of the two lanterns. The other and the stamp are sent to the present box.
  Add(12, LANTERN, -1);
  EXPECT_EQ(buy().res.at("is_send_present_box"), 1);
  EXPECT_NE(Find("present_list", 12, LANTERN), 0) << "one of two";
  EXPECT_NE(Find("present_list", 21, STAMP), 0);
}

// Draws and rewards bring many things twice that one can have only once.
TEST_F(PresentBox, HoldsNothingForGood) {
  for (const auto& [type, id, num] :
       {std::tuple(900, 1, 9000), {901, 1, 50000}, {901, 2, 5000}, {50, 1, 300}, {50, 2, 99}})
    Add(type, id, num);
  // Buys each offer twice without looking at the replies, as a second one may well be refused.
  // What counts is what ends up in the box.
  const auto buy_twice = [this](const char* endpoint, const json::value& offers) {
    for (const json::value& offer : offers.as_array())
      for (int i = 0; i < 2; ++i)
        Call(endpoint,
             {{"purchases_data", {{{"shop_item_id", offer.at("shop_item_id")}, {"purchases_num", 1}}}}});
  };
  buy_twice("shop/buy", Call("shop/list", "").res.at("shop_item_data"));
  for (const int exchange : {1, 2, 3})
    buy_twice("exchange/purchases",
              Call("exchange/list", {{"exchange_id", exchange}}).res.at("shop_item_data"));
  // Eight presents wait from the start, so all these purchases have added just two.
  EXPECT_EQ(Waiting().size(), 8u + 2) << "only sets bring what he can't hold";

  for (int i = 0; i < 30; ++i)
    Call("lotra/result", {{"is_all", 0},
                          {"discount_id", -1},
                          {"lotra_data", {{"lotra_id", 3}, {"lotra_num", 10}, {"use_ticket", 1}}}});
  ClaimMissions();
  const json::array box = Waiting();
  // More than 200 are needed, or the next check would prove nothing.
  EXPECT_GT(box.size(), 200u);
  // The present from the start must still be among the first 200, however many have come since.
  const auto stones = std::ranges::find(box, json::value(Find("present_list", 900, 1)));
  EXPECT_LT(stones - box.begin(), 200) << "the app lists no more";
  // Each round takes what fits and then sells what was offered for lack of room, which makes place
  // in the list for others. Nine rounds are enough; the limit keeps a present that can neither be
  // taken nor sold from running the loop forever.
  for (int round = 0; round < 9 && !Waiting().empty(); ++round) {
    json::array presents = Waiting();
    // The smaller of the two sizes is used, so the list is only ever cut and never filled up with
    // nulls.
    presents.resize(std::min<size_t>(presents.size(), 200));
    const Answer got = Get(presents);
    json::array offered;
    if (const json::value* const offer = got.res.if_contains("present_sale_info"))
      for (const json::value& present : offer->at("present_sale_list").as_array())
        offered.push_back(present.at("index"));
    Sell(offered);
  }
  EXPECT_TRUE(Waiting().empty());
}

TEST_F(PresentBox, RewardsBringWhatNewUsersHaveNot) {
  // Rewards differ without the tutorial, so the server is started again with it off. The data
  // stays, which is why a user of its own is needed, with another device and no token.
  _settings.tutorial = 0;
  Start();
  _device = "another user's device";
  _user_id = -1;
  _token.clear();
  Login();
  EXPECT_EQ(Get(Waiting()).res.at("is_have_limit_over"), 0);
  // All rewards of the missions must be things the user has room for; one that isn't would be sent
  // to the box.
  EXPECT_EQ(ClaimMissions().res.at("is_send_present_box"), 0);
  // Logs in on seven days in a row, after which the box must still be empty.
  for (int day = 1; day <= 7; ++day) LogInDaysLater(day);
  EXPECT_TRUE(Waiting().empty()) << "of the login bonus";
}

TEST_F(PresentBox, IsAnnouncedWhileSomethingCanBeTaken) {
  EXPECT_EQ(PresentNum(), 8);
  // Nothing is taken from the box here, but one present less is announced: what the user can't
  // take doesn't count.
  Add(21, 2, 1);
  EXPECT_EQ(PresentNum(), 7) << "the user has the stamp now";
}

TEST_F(PresentBox, WhatEndsIsGoneForGood) {
  const int64_t ticket = Find("present_limit_list", 50, 1);
  const auto ending = [this] {
    return Call("user/limit_item_list", "").res.at("item_limit_data").as_array();
  };
  ASSERT_EQ(ending().size(), 1u) << "points of the lotra";
  LogInDaysLater(8);
  // The ticket is refused for its time, while the points in the same list last longer.
  EXPECT_EQ(Get({ticket}).res.at("is_time_limit_over"), 1);
  EXPECT_NE(Find("present_limit_list", 901, 1), 0);
  LogInDaysLater(0);
  // The clock is back at the first day, when the ticket would still be good. It doesn't return, so
  // it was removed and not merely hidden by its date.
  EXPECT_EQ(Find("present_limit_list", 50, 1), 0);

  // After 61 days the points have ended as well. Their entry is still listed, with 0, so the app
  // learns that they're gone.
  LogInDaysLater(61);
  EXPECT_TRUE(ending().empty());
  EXPECT_TRUE(Call("user/item", R"({"item_data":{"item_type":[901]}})").res.at("item_data").at(1).at("num") ==
              0);
}

TEST_F(ServerTest, GivesEachMissionRewardOnceADayOrWeek) {
  enum Act { DO, TAKE, TAKE_ALL, TAKE_DAILY_POINTS };
  constexpr int64_t LOGIN = 101, LOGIN_ON_THREE_DAYS = 201, DAILY_PHOTO = 103;
  // An example: the first step gives 20 points for the day, none for the week, 10 experience and
  // one reward, with more due. Taken again, the mission changes none of the sums and brings no
  // reward. On day 1 the points begin at 20 again, while the experience goes on from 20 to 30.
  const struct {
    int day;  // from a Wednesday on
    Act act;
    json::value what;
    const char* then;  // points of the day and the week, experience, rewards, and whether more are due
  } STEPS[] = {
      {0, TAKE, LOGIN, "20 0 10 1 due"},  // the points' own reward
      {0, TAKE, LOGIN, "20 0 10 0 due"},
      {0, TAKE, DAILY_PHOTO, "refused"},
      {0, TAKE, 9999, "refused"},
      {0, TAKE_DAILY_POINTS, {}, "20 0 10 1"},
      {0, TAKE_DAILY_POINTS, {}, "20 0 10 0"},
      {0, DO, "SAVE_PHOTO_DAILY", "20 0 10 0 due"},
      {0, TAKE_ALL, {}, "40 0 20 1"},
      {0, TAKE_ALL, {}, "40 0 20 0"},
      {0, DO, "SAVE_PHOTO_DAILY", "40 0 20 0"},
      {1, TAKE, DAILY_PHOTO, "refused"},
      {1, TAKE, LOGIN, "20 0 30 1 due"},
      {1, TAKE_DAILY_POINTS, {}, "20 0 30 1"},
      {1, TAKE, LOGIN_ON_THREE_DAYS, "refused"},
      {4, TAKE, LOGIN_ON_THREE_DAYS, "0 30 60 1 due"},  // still the same week: Sunday
      {4, TAKE, LOGIN_ON_THREE_DAYS, "0 30 60 0 due"},
      {5, TAKE, LOGIN, "20 0 70 1 due"},
      {5, TAKE, LOGIN_ON_THREE_DAYS, "refused"},
  };
  _settings.data = _folder;
  Start();
  // No step has day -1, so the first one logs in too.
  int today = -1, number = 0;
  for (const auto& step : STEPS) {
    server::Clock::SetAhead(UntilNoon().count() + step.day * 86400);
    if (std::exchange(today, step.day) != step.day) {
      if (step.day > 0) {
        // A session from the day before is told that the date has changed, and the user has to log
        // in again.
        EXPECT_EQ(Call("home/top2", "{}").code, server::ERROR_DATE);
      }
      Login();
    }
    const auto act = [&]() -> Answer {
      switch (step.act) {
        case DO:
          return Call("mission/add_cnt",
                      json::serialize(json::array{json::object{{"Key", step.what}, {"Value", 1}}}));
        case TAKE:
          return Call("mission/acquired_reward", {{"mission_id_ary", json::array{step.what}}});
        case TAKE_ALL:
          return Call("mission/acquired_reward_all", "{}");
        default:
          // Item 54 holds the points of the day, and its reward is claimed apart from those of the
          // missions.
          return Call("mission/acquired_point_reward", {{"point_id", 54}});
      }
    };
    const Answer answer = act();
    std::string then = "refused";
    if (answer.code == 0) {
      const Answer owned = Call("user/item", R"({"item_data":{"item_type":[901]}})");
      // The points are ordinary items of type 901. One that isn't listed counts as 0, as in the
      // steps before any points of the week.
      const auto points = [&](int id) {
        for (const json::value& item : owned.res.at("item_data").as_array())
          if (item.at("item_id") == id) return std::to_string(item.at("num").as_int64());
        return std::string("0");
      };
      const json::value user =
          Call("debug/get_user_data", R"({"id_type_str":"","id_val":""})").res.at("i_user");
      // The reply has no list when there was nothing to give, so it's looked for and not demanded.
      const json::value* const rewards = answer.res.if_contains("reward_json_str_ary");
      then = points(54) + " " + points(55) + " " + std::to_string(user.at("exp").as_int64()) + " " +
             std::to_string(rewards ? rewards->as_array().size() : 0);
      if (answer.Part("user_info").at("is_exist_mission_reward").as_bool()) then += " due";
    }
    EXPECT_EQ(then, step.then) << "step " << number;
    ++number;
  }
  EXPECT_TRUE(server::BooksBalance(_folder));
}

TEST_F(ServerTest, EverybodyHasARoomToFurnish) {
  _settings.data = _folder;
  Start();
  Login();
  const auto rooms = [&] {
    return Call("user/item", R"({"item_data":{"item_type":[300]}})").res.at("item_data").as_array().size();
  };
  EXPECT_EQ(rooms(), 1u);
  // One who is from before there were any.
  server::Database(_folder + "/game.sqlite").Run("DELETE FROM items WHERE item_type = 300");
  EXPECT_EQ(rooms(), 0u);
  Login();
  EXPECT_EQ(rooms(), 1u);
}

// An app that was killed before the reply sends its report again, with what has come since.
TEST_F(ServerTest, CountsWhatIsReportedTwiceOnce) {
  // Logs in first, as an app does that has been started again. Gives the count of the photos after
  // the report.
  const auto report = [&](int number, int photos) {
    Login();
    const json::array counts = {{{"Key", "SAVE_PHOTO"}, {"Value", photos}},
                                {{"Key", "REPORT_NUMBER"}, {"Value", number}}};
    return Call("mission/add_cnt", json::serialize(counts)).res.at("mission_cnt_dic").at(0).at("Value");
  };
  EXPECT_EQ(report(7, 2), 2);
  EXPECT_EQ(report(7, 2), 2);
  // Under the same number only what is new counts: 5 instead of 2 adds 3. The number 8 is a new
  // report, so its 5 are added in full: 5 + 5 = 10.
  EXPECT_EQ(report(7, 5), 5);
  EXPECT_EQ(report(8, 5), 10);
}

// What the server sees itself, and what nobody has heard of, counts for nothing.
TEST_F(ServerTest, CountsForMissionsWhatOnlyTheAppSees) {
  // The other tests have this on, and tell counts that are the server's own business.
  _settings.debug = 0;
  Start();
  Login();
  // A name of 1 MiB that no mission has. It must not come back in the reply.
  json::array told = {{{"Key", std::string(1 << 20, 'x')}, {"Value", 1}}};
  for (const char* counter : {"SAVE_PHOTO", "SNS_UPLOAD", "LOGIN", "LOGIN_DAILY", "LOGIN_WEEKLY",
                              "LOTRA_WEEKLY", "CONTEST_JOIN_2", "CONTEST_VOTE_2"})
    told.push_back({{"Key", counter}, {"Value", 50}});
  const Answer answer = Call("mission/add_cnt", json::serialize(told));
  std::string counts;
  for (const json::value& count : answer.res.at("mission_cnt_dic").as_array())
    counts += json::serialize(count.at("Key")) + json::serialize(count.at("Value")) + " ";
  // The three counters of logins are at 1 from the login above, not at the 50 that were told. Only
  // photos and uploads are taken from the app.
  EXPECT_EQ(counts,
            R"("CONTEST_JOIN_2"0 "CONTEST_VOTE_2"0 "LOGIN"1 "LOGIN_DAILY"1 "LOGIN_WEEKLY"1 "LOTRA_WEEKLY"0 )"
            R"("SAVE_PHOTO"50 "SNS_UPLOAD"50 )");
}

TEST_F(ServerTest, LevelsBringTheirRewards) {
  Login();
  // Given beforehand, so that the same honour among the rewards finds no room and goes to the
  // present box.
  Call("debug/add_item", R"({"add_item_data":[{"item_type":60,"item_id":1,"num":1}]})");
  const Answer counted = Call("mission/add_cnt", R"([{"Key":"SAVE_PHOTO","Value":60}])");
  EXPECT_TRUE(counted.state.contains("user_info"));
  // The third mission is named twice but may count once, or the experience would be more than 220.
  const Answer answer = Call("mission/acquired_reward", {{"mission_id_ary", {1, 2, 3, 3}}});
  EXPECT_EQ(answer.res.at("before_lv"), 1);
  EXPECT_EQ(answer.res.at("after_lv"), 4);
  EXPECT_EQ(answer.res.at("after_exp"), 220);
  // From level 1 to 4 there are three steps, and each has its own reward, though one request
  // brought them all.
  EXPECT_EQ(answer.res.at("lv_up_reward_json_str_ary").as_array().size(), 3u);
  EXPECT_EQ(answer.Part("user").at("lv"), 4);
  EXPECT_EQ(answer.Part("user_currency").at("free_currency"), 70);
  EXPECT_EQ(answer.res.at("is_send_present_box"), 1) << "the user has the honour already";
}

}  // namespace
