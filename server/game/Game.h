// The game server: opens the envelope of a request, checks who sends it, runs the endpoint and packs the
// reply.
#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <stdexcept>

#include "server/Settings.h"
#include "server/game/Call.h"
#include "server/game/Endpoints.h"

namespace server {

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

  Reply Answer(const std::string& endpoint, const std::string& request, const std::string& address,
               const std::function<std::string()>& visitor);
  // The reply for a result code without a call, as tests ask for it.
  static Reply Refuse(const Refusal& refusal);

  void KeepEnquiry(const std::string& user_id, const std::string& mail, const std::string& text);
  // The maker's group: gives a code that stands for the account once, or "" for a wrong password; none while
  // the visitor has to wait after too many of them. An account that nobody has is the user's from now on.
  std::optional<std::string> LogInToGroup(const std::string& account, const std::string& password,
                                          const std::string& visitor);
  std::optional<std::string> LoadMedia(const std::string& name);
  // What is sold through the device's store, for its catalogue.
  json::array ProductsForMoney();
  // By which receipts of that store are checked. Without one all are refused.
  std::string receipt_key;
  // Changes what Setting gives, also after a restart, on a server that was started for developers.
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
