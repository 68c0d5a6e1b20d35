// Lives through a year of the sample world in minutes, as a user who comes each day, does all missions, takes
// part in all contests and spends whatever he gets. Tells what each week had for him, and what it lacked.
//   year [WEEKS]
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <map>
#include <set>

#include "tests/server/Device.h"

namespace json = boost::json;

namespace {

constexpr int64_t DAY = 86400;
constexpr int NORMAL = 0, CONTEST_ALL = 50;  // feeds
// Holds for item types 12 and 301 alone, and only when HasUseFor isn't asked about new things. Of
// any other type that isn't in SPENT, one is enough.
constexpr int FEW = 3;                       // as many of one thing as anybody has use for
const std::set<int64_t> SPENT = {50, 400};   // tickets and keys, of which one never has enough

// LiveThroughDay adds to most of the counts on each of seven days, while posts, news and waiting
// are filled once, by LookBack. An offer that stays new and unbought counts in wanted again each
// day, so the number tells of days as well as of things.
struct Week {
  int posts = 0, news = 0, rewards = 0, prizes = 0, votes = 0, bought = 0, wanted = 0, waiting = 0;
  std::set<int64_t> phases;

  // What there has to be.
  std::string Lacks() const {
    std::string lacks;
    // Joins the names of what is missing with commas. With no posts and two presents stuck, the
    // text is "posts, room for the presents", and it stays empty for a good week.
    const auto expect = [&](bool is_there, const char* what) {
      if (!is_there) lacks += std::string(lacks.empty() ? "" : ", ") + what;
    };
    expect(posts > 0, "posts");
    // The phases may have been seen on different days and in different contests. Together the week
    // has to show all four.
    expect(phases.contains(1) && phases.contains(2) && phases.contains(4) && phases.contains(6),
           "a contest in each phase");
    expect(rewards > 0, "something to win");
    expect(wanted > 0, "something new to want");
    expect(waiting == 0, "room for the presents");
    return lacks;
  }
};

// StartServer has to come before anything else, as it sets the address that the calls go to. Then
// come the days, and LookBack once they are over.
class User : public server::Device {
 public:
  explicit User(const std::string& folder) : _folder(folder) {
    _settings.data = folder;
    _settings.tutorial = 0;
  }

  // The old server is destroyed before the new one is made, since a plain assignment would have
  // both alive for a moment on the same data folder. The folder stays, and the address is read
  // again for the new server.
  void StartServer() {
    _server.reset();
    _server = std::make_unique<server::Server>(_settings);
    _address = _server->Address();
  }

  // Presents come last, so what he takes today shows up among his things only when he shops
  // tomorrow. It also means that LookBack finds in the box just what could be neither taken nor
  // sold.
  void LiveThroughDay(Week& week) {
    Login();
    Call("home/top2", "{}");
    JoinContests(week);
    DoMissions(week);
    Shop(week);
    Trade(week);
    TakePresents(week);
  }

  // Dates are compared as text, so DateText and the server have to write them alike, with the
  // largest unit first. The time given is simply that of the week's first day, whatever weekday it
  // is.
  void LookBack(Week& week, int64_t monday) {
    const std::string since = server::DateText(monday);
    const json::object feed = Feed(NORMAL, 0);
    // His own pictures don't count, or the posts he makes in contests could hide that nobody else
    // posts.
    for (const json::value& post : feed.at("sns_data_list").as_array())
      week.posts += post.at("user_id") != _user_id && Text(post.at("created_at")) >= since;
    const json::object news = Call("notice/list", R"({"notice_list_data":{"region":"JPN"}})").res;
    for (const json::value& notice : news.at("notice_list").as_array())
      week.news += Text(notice.at("release_at")) >= since;
    const json::object box = Call("present/list", "{}").res;
    for (const char* list : {"present_list", "present_limit_list"})
      week.waiting += static_cast<int>(box.at(list).as_array().size());
  }

 private:
  static std::string Text(const json::value& value) { return std::string(value.as_string()); }

  json::object Feed(int type, int64_t contest_id) {
    return Call("app_sns/get_data", {{"is_request_trend", false},
                                     {"is_up_scroll", false},
                                     {"head_man_id", -1},
                                     {"last_man_id", -1},
                                     {"search_type", type},
                                     {"search_user_id", 0},
                                     {"keyword", ""},
                                     {"action_ranking_type", 0},
                                     {"contest_id", contest_id},
                                     {"search_param", ""}})
        .res;
  }

  void JoinContests(Week& week) {
    const std::string picture = server::ToBase64(server::ReadPicture("rgb.jpg"));
    const json::object list = Call("app_sns/get_contest_list", {{"offset", 0}}).res;
    for (const json::value& contest : list.at("contest_status_list").as_array()) {
      const int64_t id = contest.at("contest_id").as_int64(), phase = contest.at("status").as_int64();
      week.phases.insert(phase);
      // This runs daily, and is_join keeps him from sending another picture to a contest he is
      // already in.
      if (phase == 2 && !contest.at("is_join").as_bool())
        Call("app_sns/post", {{"meta_json", "{}"},
                              {"original_file_name", "photo"},
                              {"thumnail_img_base64", picture},
                              {"img_base64", picture},
                              {"is_movie", false},
                              {"movie_base64", ""},
                              {"contest_id", id}});
      if (phase != 4) continue;
      const json::object feed = Feed(CONTEST_ALL, id);
      // Gives one vote to each entry but his own until the server refuses one. The break ends only
      // this contest, and the next one in phase 4 is still tried.
      for (const json::value& entry : feed.at("contest_data_list").as_array()) {
        if (entry.at("user_id") == _user_id) continue;
        const json::object vote = {{"contest_id", id}, {"man_id", entry.at("man_id")}, {"vote_num", 1}};
        if (!Call("app_sns/contest_vote", vote).res.at("is_success").as_bool()) break;  // no more today
        ++week.votes;
      }
    }
  }

  void DoMissions(Week& week) {
    json::array counts;
    const json::object counters = Call("mission/get_cnt_list", "{}").res;
    for (const json::value& counter : counters.at("i_mission_cnt_model_list").as_array()) {
      const std::string id = Text(counter.at("mission_cnt_id"));
      // Counters whose names start with one of these three are left alone. Every other one gets a
      // 3, whatever its mission asks for.
      if (!id.starts_with("LOGIN") && !id.starts_with("LOTRA") && !id.starts_with("CONTEST"))
        counts.push_back(json::object{{"Key", id}, {"Value", 3}});
    }
    Call("mission/add_cnt", json::serialize(counts));
    // Counts the entries in an answer, not how much each one gives. An empty array adds nothing.
    const auto count = [&](const server::Answer& answer) {
      week.rewards += static_cast<int>(answer.res.at("reward_json_str_ary").as_array().size());
    };
    count(Call("mission/acquired_reward_all", "{}"));
    for (const int point_id : {54, 55})
      count(Call("mission/acquired_point_reward", {{"point_id", point_id}}));
  }

  // What finds no room is sold, if anybody buys it.
  void TakePresents(Week& week) {
    // The box is read anew for the second round, so only what he couldn't take is put up for sale.
    // The other way round he would sell things he has room for.
    for (const char* deed : {"present/get", "present/sale"}) {
      json::array indexes;
      const json::object box = Call("present/list", "{}").res;
      for (const char* list : {"present_list", "present_limit_list"})
        for (const json::value& present : box.at(list).as_array()) {
          indexes.push_back(present.at("index"));
          // Counted in the first round only. With five in the box and two that don't fit, prizes
          // grows by five, not seven. The std::string makes this compare the text and not the
          // pointers.
          week.prizes += deed == std::string("present/get");
        }
      Call(deed, {{deed == std::string("present/get") ? "present_get_data" : "present_sale_data", indexes}});
    }
  }

  // The rows of a table that sells something.
  json::array Offers(const std::string& table, const char* key, const json::object& known) {
    // The path is relative, so the tool has to be started in the folder that holds content.
    // Without the file the text is empty, and json::parse throws.
    std::ifstream file("content/world/tables/" + table + ".json");
    const std::string text((std::istreambuf_iterator<char>(file)), {});
    json::array offers;
    const json::value rows = json::parse(text);
    for (const json::value& row : rows.at("record_data").as_array())
      for (const json::value& entry : known.at("shop_item_data").as_array()) {
        // Below zero means no limit. With a limit of 3, an offer bought twice still passes and one
        // bought three times doesn't. HasUseFor is asked last, as it may need a call to the
        // server.
        const int64_t most = row.at("purchases_count").as_int64();
        if (entry.at("shop_item_id") == row.at(key) &&
            (most < 0 || entry.at("purchases_count").as_int64() < most) && HasUseFor(row))
          offers.push_back(row);
      }
    return offers;
  }

  // With something in it that he has never had. Tickets and keys aren't new, however many he gets.
  bool IsNew(const json::value& offer) { return HasUseFor(offer, true); }

  // One useful item makes the whole offer useful. Items of a SPENT type settle it at once, except
  // when the question is about new things: then they are passed over and the rest decides.
  bool HasUseFor(const json::value& offer, bool is_new = false) {
    const json::value content = json::parse(offer.at("item_json").as_string());
    for (const json::value& item : content.at("record_data").as_array()) {
      const int64_t type = item.at("item_type").as_int64();
      if (SPENT.contains(type) && is_new) continue;
      if (SPENT.contains(type)) return true;
      // Each type is asked for once and then kept until Shop or Trade clears the map, so things
      // bought in between don't change the answer.
      if (!_owned.contains(type)) {
        const json::object items = Call("user/item", {{"item_data", {{"item_type", {type}}}}}).res;
        _owned[type] = items.at("item_data").as_array();
      }
      const auto is_it = [&](const json::value& own) {
        // Both fields make up the identity: the same item_id with another item_id_param1 is a
        // different thing.
        return own.at("item_id") == item.at("item_id") &&
               own.at("item_id_param1") == item.at("item_id_param1");
      };
      const auto own = std::ranges::find_if(_owned[type], is_it);
      // With two of a type 12 item he still has use for a third, but it isn't new to him. An item
      // listed with num 0 counts as new, like one that isn't listed.
      const int64_t enough = !is_new && (type == 12 || type == 301) ? FEW : 1;
      if (own == _owned[type].end() || own->at("num").as_int64() < enough) return true;
    }
    return false;
  }

  // While there is something new he saves up for it, and buys nothing else.
  json::array Wanted(json::array offers, Week& week) {
    // Of five offers with two new ones, wanted grows by two and only those two are returned. With
    // none new, all five are. It's decided for each shop by itself, so a new thing in one doesn't
    // stop him from buying in another.
    const auto is_new = [this](const json::value& offer) { return IsNew(offer); };
    const auto count = std::ranges::count_if(offers, is_new);
    week.wanted += static_cast<int>(count);
    if (count == 0) return offers;
    json::array wanted;
    std::ranges::copy_if(offers, std::back_inserter(wanted), is_new);
    return wanted;
  }

  void Shop(Week& week) {
    _owned.clear();
    json::array offers = Offers("m_shop", "shop_item_id", Call("shop/list", "{}").res);
    // Taken out before Wanted sees them, or something he can't get without money would count as
    // wanted and keep him from buying the rest.
    const auto costs_money = [](const json::value& offer) { return offer.at("pay_type") != 2; };
    offers.erase(std::remove_if(offers.begin(), offers.end(), costs_money), offers.end());
    for (const json::value& offer : Wanted(std::move(offers), week)) {
      const json::object wanted = {{"shop_item_id", offer.at("shop_item_id")}, {"purchases_num", 1}};
      // Each offer is bought by a call of its own, so a refusal, as when he can't pay, costs him
      // only that one.
      week.bought += Call("shop/buy", {{"purchases_data", {wanted}}}).code == 0;
    }
  }

  void Trade(Week& week) {
    // Forgets what Shop looked up, so that the things bought there count as his here.
    _owned.clear();
    for (const int exchange_id : {1, 2, 3}) {
      const json::object list = Call("exchange/list", {{"exchange_id", exchange_id}}).res;
      if (list.at("error_code") != 0) continue;  // closed today
      for (const json::value& offer : Wanted(Offers("m_exchange_shop", "exchange_item_id", list), week)) {
        // The table calls the key exchange_item_id, but the server takes the same number as
        // shop_item_id.
        const json::object wanted = {{"exchange_id", exchange_id},
                                     {"shop_item_id", offer.at("exchange_item_id")},
                                     {"purchases_num", 1}};
        week.bought += Call("exchange/purchases", {{"purchases_data", {wanted}}}).res.at("error_code") == 0;
      }
    }
  }

  const std::string _folder;
  server::Settings _settings = {.port = 0};
  std::unique_ptr<server::Server> _server;
  std::map<int64_t, json::array> _owned;  // by type, as it was before he went shopping
};

}  // namespace

int main(int count, char** arguments) {
  // Without an argument it runs 53 weeks, which is 371 days and so covers a full year. Text that
  // isn't a number becomes 0 and is raised to 1.
  const int weeks = count > 1 ? std::max(1, std::atoi(arguments[1])) : 53;
  // The process id keeps runs that go on at the same time out of each other's data.
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("year" + std::to_string(::getpid()));
  std::freopen("/dev/null", "w", stderr);  // the server tells of each refusal
  bool is_good = true;
  {
    // The inner block ends the user, and the server with him, before the folder is removed.
    User user(folder);
    std::puts("week of     posts  news  contests' phases  rewards  presents  votes  bought  stuck");
    for (int i = 0; i < weeks; ++i) {
      Week week;
      int64_t first = 0;
      for (int day = 0; day < 7; ++day) {
        // The offset is worked out afresh each day, so the time the run itself takes doesn't add
        // up. For i = 2 and day = 3 it is 17 days, or 1468800 seconds, on top of UntilNoon. It has
        // to be set before the server starts, so that it starts in the new week.
        server::Clock::SetAhead(UntilNoon().count() + (7 * i + day) * DAY);
        if (day == 0) user.StartServer();
        if (day == 0) first = server::Clock::Now();
        user.LiveThroughDay(week);
      }
      user.LookBack(week, first);
      std::string phases;
      for (const int64_t phase : week.phases) phases += std::to_string(phase) + " ";
      const std::string lacks = week.Lacks();
      // One lacking week is enough for exit status 1, but the weeks after it are still lived
      // through and printed.
      is_good &= lacks.empty();
      std::printf("%s  %5d  %4d  %16s  %7d  %8d  %5d  %6d  %5d%s\n",
                  server::DateText(first).substr(0, 10).c_str(), week.posts, week.news, phases.c_str(),
                  week.rewards, week.prizes, week.votes, week.bought, week.waiting,
                  lacks.empty() ? "" : ("  lacks " + lacks).c_str());
      // Output to a pipe or file is buffered, and this shows each week as soon as it's over.
      std::fflush(stdout);
    }
  }
  std::filesystem::remove_all(folder);
  return is_good ? 0 : 1;
}
