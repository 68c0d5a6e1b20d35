// Moving an account to another device: by a code with a password, or by the account at the maker's group.
#include <cctype>
#include <cstdlib>
#include <string_view>

#include "server/Clock.h"
#include "server/Codec.h"
#include "server/game/Content.h"
#include "server/game/FormerDevices.h"
#include "server/game/Game.h"
#include "server/game/Transfer.h"

namespace server {

namespace {

constexpr size_t CODE_LENGTH = 12;
constexpr size_t MAX_ACCOUNT_LENGTH = 40;  // letters, as the login's page has it
constexpr int64_t GROUP_CODE_SECONDS = 600;
constexpr int64_t FREE_TRIES = 5;      // of a wrong password
constexpr int64_t PAUSE_SECONDS = 10;  // after each further one

// What earlier versions kept.
std::string QuickHash(const std::string& owner, const std::string& password) {
  return ToHex(Sha256(owner + "\n" + password));
}

// With its salt in front.
std::string SaltedHash(const std::string& quick_hash, const std::string& salt) {
  return salt + ":" + ToHex(SlowHash(quick_hash, salt));
}

std::string RandomSalt() {
  return ToHex(RandomBytes(16));
}

// False while this visitor has to wait: whoever guesses must not get far, and whoever mistypes can go on. A
// try counts as wrong until it turns out to be right, since many may come at once.
bool BeginTry(Database& database, const std::string& right_hash, const std::string& visitor) {
  const std::string key = right_hash + " " + visitor;
  const int64_t now = Clock::Now();
  const json::object wrong =
      database.Find("SELECT count, last_time FROM wrong_passwords WHERE password = ?", {key});
  if (!wrong.empty() && Call::Int(wrong.at("count")) >= FREE_TRIES &&
      std::abs(now - Call::Int(wrong.at("last_time"))) < PAUSE_SECONDS)  // the clock may have run ahead
    return false;
  database.Run(
      "INSERT INTO wrong_passwords (password, count, last_time) VALUES (?, 1, ?) "
      "ON CONFLICT DO UPDATE SET count = count + 1, last_time = excluded.last_time",
      {key, now});
  return true;
}

bool EndTry(Database& database, const std::string& hash, const std::string& right_hash,
            const std::string& visitor) {
  if (hash != right_hash) return false;
  database.Run("DELETE FROM wrong_passwords WHERE password = ?", {right_hash + " " + visitor});
  return true;
}

// Without letters that look like others: people copy it by hand.
std::string RandomCode() {
  constexpr std::string_view LETTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
  std::string code = RandomBytes(CODE_LENGTH);
  for (char& letter : code) letter = LETTERS[static_cast<unsigned char>(letter) % LETTERS.size()];
  return code;
}

std::string AsWritten(const std::string& typed) {
  std::string code;
  for (const unsigned char letter : typed)
    if (std::isalnum(letter)) code += static_cast<char>(std::toupper(letter));
  return code;
}

json::object Check(Call& call) {
  const json::object user =
      call.database.Find("SELECT inherit_code, group_account FROM users WHERE user_id = ?", {call.user_id});
  return {{"v3_user_id", Call::Text(user.at("group_account"))},
          {"inherit_code", Call::Text(user.at("inherit_code"))}};
}

// Puts a new code into the request, and the hash in place of the password. The code is the salt as well.
void HashNewPassword(json::value& body) {
  const std::string password = Call::Text(Call::Member(body, "inherit_password"));
  if (password.empty()) throw Refusal{BAD_REQUEST, "an empty password"};
  const std::string code = RandomCode();
  Call::Record(body)["inherit_code"] = code;
  Call::Record(body)["inherit_password"] = SaltedHash(QuickHash(code, password), code);
}

json::object Make(Call& call) {
  const std::string code = call.Text("inherit_code");
  call.database.Run("UPDATE users SET inherit_code = ?, inherit_password = ? WHERE user_id = ?",
                    {code, call.Text("inherit_password"), call.user_id});
  return {{"inherit_code", code}};
}

json::object NoAccount() {
  return {{"is_limited", 0},
          {"user_id", 0},
          {"unique_str", ""},
          {"profile_icon_url", ""},
          {"gallery_list", json::array()}};
}

// The device that asks gets an identity of its own. The old one fits until that is first used: the user may
// still say no, and a reply may be lost.
json::object HandOver(Call& call, const json::object& user) {
  json::object account = NoAccount();
  if (Call::Int(user.at("is_banned"))) {
    account["is_limited"] = 1;
    return account;
  }
  const int64_t user_id = Call::Int(user.at("user_id"));
  std::string unique_str = ToHex(RandomBytes(16));
  for (const size_t place : {20, 16, 12, 8}) unique_str.insert(place, "-");
  LeaveDevice(call, user_id, "handovers");
  call.database.Run("INSERT OR REPLACE INTO handovers (user_id, unique_str) VALUES (?, ?)",
                    {user_id, unique_str});
  call.token = call.game.LoginToken(user);  // the device logs in next
  const std::string icon = "icon/" + std::to_string(user_id);
  const bool has_icon = !call.database.Find("SELECT 1 FROM media WHERE name = ?", {icon}).empty();
  account["user_id"] = user_id;
  account["unique_str"] = unique_str;
  account["profile_icon_url"] = has_icon ? call.address + "/media/" + icon : "";
  account["gallery_list"] = Galleries(call, user_id);
  return account;
}

void HashTypedPassword(json::value& body) {
  Call::Member(body, "inherit_data");  // refuses a body without it
  json::value& data = Call::Record(body)["inherit_data"];
  const std::string code = AsWritten(Call::Text(Call::Member(data, "code")));
  const std::string password = Call::Text(Call::Member(data, "password"));
  data = json::object{{"code", code}, {"hash", SaltedHash(QuickHash(code, password), code)}};
}

json::object TakeByCode(Call& call) {
  const json::value& data = call.Member("inherit_data");
  json::object user = call.database.Find("SELECT * FROM users WHERE inherit_code = ?", {data.at("code")});
  bool has_to_wait = false;
  if (!user.empty()) {
    const std::string right_hash = Call::Text(user.at("inherit_password")), visitor = call.visitor();
    has_to_wait = !BeginTry(call.database, right_hash, visitor);
    if (has_to_wait || !EndTry(call.database, Call::Text(data.at("hash")), right_hash, visitor)) user.clear();
  }
  json::object reply = user.empty() ? NoAccount() : HandOver(call, user);
  reply["is_success"] = user.empty() ? 0 : 1;
  reply["has_to_wait"] = int{has_to_wait};
  reply["user_name"] = user.empty() ? json::value("") : user.at("name");
  return reply;
}

// The account behind a code that the group's login gave out. Empty when there is none.
std::string FindGroupAccount(const Call& call) {
  const int64_t now = Clock::Now();
  const json::object login =
      call.database.Find("SELECT account FROM group_codes WHERE code = ? AND end_time BETWEEN ? AND ?",
                         {call.Text("auth_code"), now, now + GROUP_CODE_SECONDS});
  return login.empty() ? "" : Call::Text(login.at("account"));
}

// The same; each code serves once.
std::string RedeemGroupCode(Call& call) {
  const std::string account = FindGroupAccount(call);
  call.database.Run("DELETE FROM group_codes WHERE code = ?", {call.Text("auth_code")});
  return account;
}

// An account that belongs to another user already stays there. The app may ask first whose code it has got.
json::object LinkGroupAccount(Call& call) {
  const bool is_question = Call::Record(call.body).contains("is_question") && call.Flag("is_question");
  const std::string account = is_question ? FindGroupAccount(call) : RedeemGroupCode(call);
  const json::object owner =
      call.database.Find("SELECT user_id FROM users WHERE group_account = ?", {account});
  const bool is_free = owner.empty() || Call::Int(owner.at("user_id")) == call.user_id;
  if (account.empty() || !is_free) return {{"v3_user_id", ""}};
  if (is_question) return {{"v3_user_id", account}};
  call.database.Run("UPDATE users SET group_account = ? WHERE user_id = ?", {account, call.user_id});
  return {{"v3_user_id", account}};
}

json::object UnlinkGroupAccount(Call& call) {
  call.database.Run("UPDATE users SET group_account = NULL WHERE user_id = ?", {call.user_id});
  return {{"code", 0}};
}

json::object TakeByGroupAccount(Call& call) {
  const json::object user =
      call.database.Find("SELECT * FROM users WHERE group_account = ?", {RedeemGroupCode(call)});
  return user.empty() ? NoAccount() : HandOver(call, user);
}

}  // namespace

void EndHandOver(Call& call) {
  const json::object next =
      call.database.Find("SELECT unique_str FROM handovers WHERE user_id = ?", {call.user_id});
  LeaveDevice(call, call.user_id, "users");
  call.database.Run(
      "UPDATE users SET unique_str = ?, inherit_code = NULL, inherit_password = NULL WHERE user_id = ?",
      {next.at("unique_str"), call.user_id});
  call.database.Run("DELETE FROM handovers WHERE user_id = ?", {call.user_id});
}

void SlowDownHashes(Database& database) {
  for (const json::value& row :
       database.Run("SELECT account, password FROM group_accounts WHERE password NOT LIKE '%:%'"))
    database.Run("UPDATE group_accounts SET password = ? WHERE account = ?",
                 {SaltedHash(Call::Text(row.at("password")), RandomSalt()), row.at("account")});
  for (const json::value& row :
       database.Run("SELECT inherit_code, inherit_password FROM users WHERE inherit_password NOT LIKE '%:%'"))
    database.Run("UPDATE users SET inherit_password = ?1 WHERE inherit_code = ?2",
                 {SaltedHash(Call::Text(row.at("inherit_password")), Call::Text(row.at("inherit_code"))),
                  row.at("inherit_code")});
}

std::optional<std::string> Game::LogInToGroup(const std::string& typed, const std::string& password,
                                              const std::string& visitor) {
  const std::string account = Trimmed(typed);  // with a blank behind it, it would be another one
  if (account.empty() || LetterCount(account) > MAX_ACCOUNT_LENGTH || password.empty()) return "";
  const auto find_hash = [&] {
    const json::object owner =
        _database.Find("SELECT password FROM group_accounts WHERE account = ?", {account});
    return owner.empty() ? "" : Call::Text(owner.at("password"));
  };
  std::unique_lock lock(_mutex);
  std::string right_hash = find_hash();
  if (!right_hash.empty() && !BeginTry(_database, right_hash, visitor)) return std::nullopt;
  lock.unlock();  // other users' calls don't wait meanwhile
  const std::string salt = right_hash.empty() ? RandomSalt() : right_hash.substr(0, right_hash.find(':'));
  const std::string hash = SaltedHash(QuickHash(account, password), salt);
  lock.lock();
  if (right_hash.empty()) {
    _database.Run("INSERT OR IGNORE INTO group_accounts (account, password) VALUES (?, ?)", {account, hash});
    right_hash = find_hash();
    if (right_hash != hash) {  // somebody was faster, with another salt: the user himself, by a second click
      lock.unlock();
      return LogInToGroup(typed, password, visitor);
    }
  }
  if (!EndTry(_database, hash, right_hash, visitor)) return "";
  const std::string code = ToHex(RandomBytes(16));
  _database.Run("INSERT INTO group_codes (code, account, end_time) VALUES (?, ?, ?)",
                {code, account, Clock::Now() + GROUP_CODE_SECONDS});
  return code;
}

Endpoints TransferEndpoints() {
  return {
      {"inherit/check", {Check}},
      {"inherit/make", {Make, Access::SESSION, HashNewPassword}},
      {"inherit/input", {TakeByCode, Access::ANYONE, HashTypedPassword}},
      {"orid/register", {LinkGroupAccount}},
      {"orid/release", {UnlinkGroupAccount}},
      {"orid/inherit", {TakeByGroupAccount, Access::ANYONE}},
  };
}

}  // namespace server
