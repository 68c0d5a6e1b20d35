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
constexpr int64_t GROUP_CODE_SECONDS = 600;
constexpr int64_t FREE_TRIES = 5;      // of a wrong password
constexpr int64_t PAUSE_SECONDS = 10;  // after each further one

std::string HashPassword(const std::string& owner, const std::string& password) {
  return ToHex(Sha256(owner + "\n" + password));
}

// None while it can't be tried: whoever guesses must not get far, and whoever mistypes can go on.
std::optional<bool> TryPassword(Database& database, const std::string& hash, const std::string& right_hash) {
  const int64_t now = Clock::Now();
  const json::object wrong =
      database.Find("SELECT count, last_time FROM wrong_passwords WHERE password = ?", {right_hash});
  if (!wrong.empty() && Call::Int(wrong.at("count")) >= FREE_TRIES &&
      std::abs(now - Call::Int(wrong.at("last_time"))) < PAUSE_SECONDS)  // the clock may have run ahead
    return std::nullopt;
  if (hash == right_hash) {
    database.Run("DELETE FROM wrong_passwords WHERE password = ?", {right_hash});
    return true;
  }
  database.Run(
      "INSERT INTO wrong_passwords (password, count, last_time) VALUES (?, 1, ?) "
      "ON CONFLICT DO UPDATE SET count = count + 1, last_time = excluded.last_time",
      {right_hash, now});
  return false;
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

json::object Make(Call& call) {
  const std::string password = call.Text("inherit_password");
  if (password.empty()) throw Refusal{BAD_REQUEST, "an empty password"};
  const std::string code = RandomCode();
  call.database.Run("UPDATE users SET inherit_code = ?, inherit_password = ? WHERE user_id = ?",
                    {code, HashPassword(code, password), call.user_id});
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

json::object TakeByCode(Call& call) {
  const json::value& data = call.Member("inherit_data");
  const std::string code = AsWritten(Call::Text(Call::Member(data, "code")));
  json::object user = call.database.Find("SELECT * FROM users WHERE inherit_code = ?", {code});
  if (!user.empty()) {
    const std::optional<bool> is_right =
        TryPassword(call.database, HashPassword(code, Call::Text(Call::Member(data, "password"))),
                    Call::Text(user.at("inherit_password")));
    if (!is_right) throw Refusal{BAD_REQUEST, "too many wrong passwords"};
    if (!*is_right) user.clear();
  }
  json::object reply = user.empty() ? NoAccount() : HandOver(call, user);
  reply["is_success"] = user.empty() ? 0 : 1;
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
  const bool is_question = call.body.as_object().contains("is_question") && call.Flag("is_question");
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

std::string Game::LogInToGroup(const std::string& typed, const std::string& password) {
  const std::string account = Trimmed(typed);  // with a blank behind it, it would be another one
  if (account.empty() || password.empty()) return "";
  const std::lock_guard lock(_mutex);
  const std::string hash = HashPassword(account, password);
  _database.Run("INSERT OR IGNORE INTO group_accounts (account, password) VALUES (?, ?)", {account, hash});
  const json::object owner =
      _database.Find("SELECT password FROM group_accounts WHERE account = ?", {account});
  if (!TryPassword(_database, hash, Call::Text(owner.at("password"))).value_or(false)) return "";
  const std::string code = ToHex(RandomBytes(16));
  _database.Run("INSERT INTO group_codes (code, account, end_time) VALUES (?, ?, ?)",
                {code, account, Clock::Now() + GROUP_CODE_SECONDS});
  return code;
}

Endpoints TransferEndpoints() {
  return {
      {"inherit/check", {Check}},
      {"inherit/make", {Make}},
      {"inherit/input", {TakeByCode, Access::ANYONE}},
      {"orid/register", {LinkGroupAccount}},
      {"orid/release", {UnlinkGroupAccount}},
      {"orid/inherit", {TakeByGroupAccount, Access::ANYONE}},
  };
}

}  // namespace server
