// The game server: opens the envelope of a request, checks who sends it, runs the endpoint and packs the
// reply.
#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <stdexcept>

#include "server/Settings.h"
#include "server/game/Call.h"

namespace server {

enum class Access {
  ANYONE,   // needs no user
  DEVICE,   // a registered device, logged in or not
  SESSION,  // a user who is logged in
};

struct Endpoint {
  json::object (*handler)(Call& call);
  Access access = Access::SESSION;
  // Unpacks what the body holds before the call has its turn.
  void (*unpack)(json::value& body) = nullptr;
};
using Endpoints = std::map<std::string, Endpoint>;

// One function a subject, each in a file of its own.
Endpoints AccountEndpoints();
Endpoints ContentEndpoints();
Endpoints ContestEndpoints();
Endpoints DebugEndpoints();
Endpoints ExchangeEndpoints();
Endpoints FeedEndpoints();
Endpoints HomeEndpoints();
Endpoints ItemEndpoints();
Endpoints LoginBonusEndpoints();
Endpoints LotraEndpoints();
Endpoints MissionEndpoints();
Endpoints PostEndpoints();
Endpoints PresentEndpoints();
Endpoints PurchaseEndpoints();
Endpoints RelationEndpoints();
Endpoints ShopEndpoints();
Endpoints SocialEndpoints();
Endpoints TransferEndpoints();
Endpoints TutorialEndpoints();

// From the first login of the device that takes an account over, the old device no longer fits.
void EndHandOver(Call& call);

// Gives what is due today, and tells which campaigns to show. Until the tutorial is over there is none.
json::array GiveLoginBonus(Call& call);

// With each login: on the game's new day or week its missions start anew.
void BeginMissionDay(Call& call);
// What the user has done, told by the server itself: the app learns it with the reply.
void CountForMissions(Call& call, const std::string& counter, int64_t count = 1);
// The user's counters, as records of the app.
json::array MissionCounts(const Call& call);
// Whether any reward of a mission or for points waits to be taken.
bool HasMissionReward(const Call& call);
constexpr int64_t DAILY_MISSION_POINT = 54;
constexpr int64_t WEEKLY_MISSION_POINT = 55;
bool HasAllMissionPoints(const Call& call, int64_t point_id);

// How many presents wait that the user can take.
int64_t CountPresents(const Call& call);

// A pass that was got: it lasts so many times longer, and brings what today is due.
void ProlongPass(Call& call, int64_t pass_id, int64_t count);
// Gives what the user's passes bring today, once.
void UsePasses(Call& call);
json::array Passes(const Call& call);

// What the user has paid this month and may pay, and what he still has to pay for.
json::object PaymentState(const Call& call);

// When something new came into each tab of the shop, by the keys that the app has for them.
json::object ShopNews(const Call& call);
// Whether it is for sale now, and the user hasn't bought all that he may.
bool IsForSale(const Call& call, int64_t shop_item_id);

// Tells a user something on his next visit to the home page, until he has dismissed it.
constexpr int64_t NOTICE_OF_MUTED_POST = 1;  // of "m_individual_notice"
void SendNotice(Call& call, int64_t user_id, int64_t notice_type_id);
// Any call's header may bring what the user has dismissed since the one before.
void DismissNotices(Call& call);

// The home page's lists of the social network.
json::object SocialHome(Call& call);
// How much the user has posted, and what others think of him, as parts of the pushed state.
json::object PostCounts(const Call& call);
json::object Popularity(const Call& call);
json::array FollowedUsers(const Call& call);
json::array BlockedUsers(const Call& call);
// Tickets for the votes of a contest, and what the user has won when its results are out; each once.
void GiveContestPresents(Call& call);

// Where the user's tutorials go on, as the app is told.
json::object TutorialState(const Call& call);

// All galleries of a user, as records for the app.
json::array Galleries(const Call& call, int64_t user_id);
// Into the user's first slot, open to visitors; pictures are records as the app sends them, with their bytes.
void PublishRoom(Call& call, const std::string& document, const json::array& pictures);

// What a request holds as a text; none for what is no JSON, or would take many times its own room.
std::optional<json::value> ParseSent(const std::string& text);

// What has no form that could be answered.
struct NoSuchEndpoint : std::runtime_error {
  using std::runtime_error::runtime_error;
};
struct BadEnvelope : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The fields of a reply before it is packed.
struct Reply {
  int code = SUCCESS;
  std::string sys_info_json_str, message, value, i_data_str, vek_error_code;

  std::string Pack() const;
};

class Game {
 public:
  explicit Game(const Settings& settings);

  Reply Answer(const std::string& endpoint, const std::string& request, const std::string& address);
  // The reply for a result code without a call, as tests ask for it.
  static Reply Refuse(const Refusal& refusal);

  void KeepEnquiry(const std::string& user_id, const std::string& mail, const std::string& text);
  // The maker's group: gives a code that stands for the account once, or "" for a wrong password. An account
  // that nobody has is the user's from now on.
  std::string LogInToGroup(const std::string& account, const std::string& password);
  std::optional<std::string> LoadMedia(const std::string& name);
  // What is sold through the device's store, for its catalogue.
  json::array ProductsForMoney();
  // By which receipts of that store are checked. Without one all are refused.
  std::string receipt_key;
  // Changes what Setting gives, also after a restart.
  void SetSetting(const std::string& name, const std::string& value);

  // For endpoints, while they answer a call:

  const Settings& settings;
  // The sample world: what a new user gets, notices, banners.
  json::object world;
  // Who lives in its social network besides the users, and what they post.
  json::object people;
  // A file that comes with the server; "" when there is none.
  std::string ReadFile(const std::string& path) const;
  // The rows of one of its tables.
  const json::array& Table(const std::string& name);
  // A text of the world by its key, in one of the app's languages; what is no such key stands for itself.
  std::string Text(const std::string& key, const std::string& language);
  // The key of a text that a table names by its number; empty when there is none.
  std::string TextKey(int64_t text_id);
  // The row of an item in its own table; none for an item that the world doesn't know.
  const json::object* FindRow(const json::object& item);
  // The row of any table by its number; none when there is no such row.
  const json::object* FindRow(const std::string& table, const char* key, int64_t id);
  // A number of an item's row, such as its price.
  int64_t RowNumber(const json::object& item, const char* name, int64_t missing = 0);

  // A setting as it stands now.
  std::string Setting(const std::string& name);
  // The user who has the device, known by the hash of what it was registered with; empty when there is none.
  // A device that is taking the account over has it too.
  json::object FindDevice(const Call& call);
  // What the next login of a user's device has to bring along. So a recorded one can't be sent again.
  std::string LoginToken(const json::object& user);
  // Gives the call's user a new token; older ones no longer serve. Refuses a login that brings another token
  // than it should.
  void StartSession(Call& call);
  // Files that users sent, handed out below "/media/". The name is the server's own, never the app's.
  void SaveMedia(const std::string& name, const std::string& bytes);
  void DeleteMedia(const std::string& name);

 private:
  Reply Succeed(Call& call, const json::object& res);
  void CheckVersions(const Call& call, Access access);
  void CheckUser(Call& call, Access access);
  void CheckCounter(const Call& call);
  // What a user was answered last is kept with what the call has changed: the app repeats a request whose
  // reply it didn't get, also when this server was started anew meanwhile. What has changed nothing can be
  // answered again, and isn't kept when it's long.
  std::optional<Reply> FindAnswered(Call& call, const std::string& request);
  void KeepAnswer(const Call& call, const std::string& request, const Reply& reply, bool has_changed);

  Database _database;
  std::map<std::string, json::array> _tables;
  std::map<std::string, Endpoint> _endpoints;
  std::mutex _mutex;
};

}  // namespace server
