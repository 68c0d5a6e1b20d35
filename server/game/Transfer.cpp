// Moving an account to another device: by a code with a password, or by the account at the maker's group.
#include "server/Codec.h"
#include "server/game/Game.h"

namespace server {

namespace {

std::string HashPassword(const std::string& code, const std::string& password) {
  return ToHex(Sha256(code + "\n" + password));
}

std::string VisibleId(const Call& call) {
  return std::to_string(call.user_id);
}

json::object Check(Call& call) {
  const json::object user =
      call.database.Find("SELECT inherit_code FROM users WHERE user_id = ?", {call.user_id});
  const json::value& code = user.at("inherit_code");
  return {{"v3_user_id", VisibleId(call)}, {"inherit_code", code.is_null() ? json::value("") : code}};
}

json::object Make(Call& call) {
  const std::string password = call.Text("inherit_password");
  if (password.empty()) throw Refusal{BAD_REQUEST, "an empty password"};
  const std::string code = ToHex(RandomBytes(8));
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

// The device that asks gets an identity of its own; the old one no longer fits.
json::object HandOver(Call& call, int64_t user_id) {
  std::string unique_str = ToHex(RandomBytes(16));
  for (const size_t place : {20, 16, 12, 8}) unique_str.insert(place, "-");
  call.database.Run(
      "UPDATE users SET unique_str = ?, token = '', inherit_code = NULL, inherit_password = NULL "
      "WHERE user_id = ?",
      {unique_str, user_id});
  const std::string icon = "icon/" + std::to_string(user_id);
  const bool has_icon = !call.database.Find("SELECT 1 FROM media WHERE name = ?", {icon}).empty();
  json::object account = NoAccount();
  account["user_id"] = user_id;
  account["unique_str"] = unique_str;
  account["profile_icon_url"] = has_icon ? call.address + "/media/" + icon : "";
  return account;
}

json::object TakeByCode(Call& call) {
  const json::value& data = call.Member("inherit_data");
  if (!data.is_object()) throw Refusal{BAD_REQUEST, "expected code and password"};
  const std::string code = Call::Text(data.at("code"));
  const json::object user =
      call.database.Find("SELECT user_id, name FROM users WHERE inherit_code = ? AND inherit_password = ?",
                         {code, HashPassword(code, Call::Text(data.at("password")))});
  json::object reply = user.empty() ? NoAccount() : HandOver(call, Call::Int(user.at("user_id")));
  reply["is_success"] = user.empty() ? 0 : 1;
  reply["user_name"] = user.empty() ? json::value("") : user.at("name");
  return reply;
}

json::object LinkGroupAccount(Call& call) {
  const std::string account = call.Text("auth_code");
  if (account.empty()) throw Refusal{BAD_REQUEST, "no account"};
  call.database.Run("UPDATE users SET group_account = NULL WHERE group_account = ?", {account});
  call.database.Run("UPDATE users SET group_account = ? WHERE user_id = ?", {account, call.user_id});
  return {{"v3_user_id", VisibleId(call)}};
}

json::object UnlinkGroupAccount(Call& call) {
  call.database.Run("UPDATE users SET group_account = NULL WHERE user_id = ?", {call.user_id});
  return {{"code", 0}};
}

json::object TakeByGroupAccount(Call& call) {
  const json::object user =
      call.database.Find("SELECT user_id FROM users WHERE group_account = ?", {call.Text("auth_code")});
  return user.empty() ? NoAccount() : HandOver(call, Call::Int(user.at("user_id")));
}

}  // namespace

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
