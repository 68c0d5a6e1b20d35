// The device's user: first connection, login, name, profile, deletion.
#include <algorithm>
#include <chrono>

#include "server/Clock.h"
#include "server/Codec.h"
#include "server/Picture.h"
#include "server/game/FormerDevices.h"
#include "server/game/Game.h"
#include "server/game/LoginBonus.h"
#include "server/game/Missions.h"
#include "server/game/Passes.h"
#include "server/game/Social.h"
#include "server/game/Transfer.h"
#include "shared/Accounts.h"
#include "shared/Limits.h"

namespace server {

namespace {

// 4 MiB, or 4194304 bytes, measured after UnpackIcon has run.
constexpr size_t MAX_ICON_SIZE = 4 << 20;

// The app's random bytes and the mask give the key; so the settings never travel in the clear.
json::object SendSettings(Call& call) {
  const std::optional<std::string> sent = FromBase64(call.Text("mojiretu"));
  // AES-256 takes a key of 32 bytes, and the key is these bytes xored with a mask of the same
  // length.
  if (!sent || sent->size() != 32) throw Refusal{BAD_REQUEST, "expected 32 bytes"};
  const json::object settings = {{"twitter_api_key", call.game.settings.twitter_key},
                                 {"twitter_api_secret", call.game.settings.twitter_secret},
                                 {"app_sns_url_prefix", call.address + "/media/sns/"},
                                 {"user_icon_url_prefix", call.address + "/media/icon/"},
                                 {"gallery_url_prefix", call.address + "/media/gallery/"},
                                 {"terms_ver", call.game.Setting("terms_ver")},
                                 {"ccv", call.game.Setting("ccv")}};
  // A device that asks for them is about to log in, unless it still is.
  const json::object user = call.HeaderInt("user_id") > 0 ? call.game.FindDevice(call) : json::object();
  // A token equal to the stored one means that the device is still logged in, and call.token stays
  // untouched. Unknown devices have an empty user and get none either.
  if (!user.empty() && call.HeaderText("token") != Call::Text(user.at("token")))
    call.token = call.game.LoginToken(user);

  const std::string mask = RandomBytes(32);
  const std::string vector = RandomBytes(16);
  // The app has to undo the layers from the outside in: Base64 of "res", JSON, Base64 of each
  // part, AES with the vector from "b", and Base64 once more before it gets to the settings.
  const std::string cipher = EncryptAes256(ToBase64(json::serialize(settings)), Xor(*sent, mask), vector);
  const json::object sealed = {{"a", ToBase64(mask)}, {"b", ToBase64(vector)}, {"c", ToBase64(cipher)}};
  return {{"res", ToBase64(json::serialize(sealed))}};
}

// Writes the user's row first, then what hangs on it. With the setting tutorial=0 the user starts
// with the tutorial ended and the features unlocked.
void CreateUser(Call& call) {
  const std::string unique_str = call.HeaderText("unique_str");
  const json::object& start = call.game.world.at("new_user").as_object();
  const bool is_ready = call.game.settings.tutorial == 0;
  call.database.Run(
      "INSERT INTO users (unique_str, salt, create_date, is_tutorial_end, tutorial_id) VALUES (?, ?, ?, ?, "
      "?)",
      {unique_str, ToHex(RandomBytes(16)), DateText(call.time), is_ready, start.at("tutorial_id")});
  // Has to come right after the insert, as the next one would change the last id. AddItem and
  // SendPresent below work for call.user_id, so they need it too.
  call.user_id = call.database.LastId();
  call.database.Run("INSERT INTO logins (user_id, token) VALUES (?, ?)",
                    {call.user_id, call.HeaderText("token")});
  for (const json::value& lock : start.at("feature_locks").as_array())
    call.database.Run("INSERT INTO feature_locks (user_id, lock_target, is_unlock) VALUES (?, ?, ?)",
                      {call.user_id, lock, is_ready});
  for (const json::value& item : start.at("items").as_array())
    call.AddItem(item.as_object(), Call::Int(item.at("num")));
  for (const json::value& entry : start.at("presents").as_array()) {
    const json::object& present = entry.as_object();
    const json::value* days = present.if_contains("days");
    // A present without "days" gets an empty limit.
    call.SendPresent(present, Call::Int(present.at("num")), "present_welcome",
                     days ? DayEndText(call.time, Call::Int(*days)) : "");
  }
}

// Nobody can furnish a room who has none: users from before there were any get theirs now.
void GiveFirstRoom(Call& call) {
  constexpr int ROOM = 300;
  // Runs at each login of a known user, but adds one only where the count is 0, so repeating it
  // changes nothing.
  for (const json::value& item : call.game.world.at("new_user").at("items").as_array())
    if (item.at("item_type") == ROOM && call.Count(item.as_object()) == 0) call.AddItem(item.as_object(), 1);
}

// Accounts whose deletion can't be taken back any more go for good, with what their users sent.
void FinishDeletions(Call& call) {
  constexpr int64_t GRACE = 30 * 24 * 3600;  // as the app and the help page say
  // is_deleted holds the time at which the deletion was asked for, or 0. Asked for at 1000000000,
  // it becomes final at 1002592000, 2592000 seconds later.
  const int64_t now = Clock::Now();
  // The clock may have run ahead when they were asked for.
  call.database.Run("UPDATE users SET is_deleted = ?1 WHERE is_deleted > ?1", {now});
  // Starting at 2 leaves out the values 0 and 1, which aren't times of a request.
  const json::array users =
      call.database.Run("SELECT user_id FROM users WHERE is_deleted BETWEEN 2 AND ?", {now - GRACE});
  for (const json::value& user : users) {
    const int64_t user_id = Call::Int(user.at("user_id"));
    // The media go before the user's row, because their names are found through documents and
    // works that carry the user's id.
    call.game.DeleteMedia("icon/" + std::to_string(user_id));
    // Documents keep their pictures as a JSON list of paths, while media are named from
    // "document/" on: "/media/document/5" is cut at position 8 to "document/5". Text that isn't
    // valid JSON counts as an empty list, so that one bad row doesn't make the whole statement
    // fail.
    call.database.Run(
        "DELETE FROM media WHERE name IN (SELECT substr(path, instr(path, 'document/')) FROM (SELECT "
        "json_extract(value, '$.file_path') AS path FROM documents, "
        "json_each(iif(json_valid(pictures), pictures, '[]')) WHERE user_id = ?))",
        {user_id});
    for (const json::value& work : call.database.Run("SELECT man_id FROM works WHERE user_id = ?", {user_id}))
      DeleteWork(call, Call::Int(work.at("man_id")));
    call.database.Run("DELETE FROM users WHERE user_id = ?", {user_id});
  }
}

// When the clock ran ahead at the user's last login, what was dated then counts as of now. Else there would
// be no bonus, and each limit be used up, until the clock gets there again.
void CatchUpWithClock(Call& call, int64_t login_time) {
  // In the normal case the last login lies in the past and nothing needs mending.
  if (login_time <= call.time) return;
  const json::value date = json::string(DateText(call.time));
  // The moment comes in three forms, as the columns differ: a date as text, a time in seconds, and
  // the number of a game day. An entry has to use the form of its column, or the comparison below
  // means nothing.
  const struct {
    const char* table;
    const char* column;
    json::value now;
  } TIMES[] = {{"users", "create_date", date},
               {"users", "icon_set_date", date},
               {"items", "get_time", date},
               {"payments", "time", date},
               {"purchases", "time", date},
               {"trades", "time", call.time},
               {"passes", "use_time", call.time},
               {"presents", "taken_time", date},
               {"login_bonuses", "game_day", GameDay(call.time)},
               {"works", "created_at", date},
               {"work_actions", "created_at", date},
               {"work_reactions", "reaction_date", date},
               {"follows", "follow_date", date},
               {"follower_views", "view_date", date},
               {"blocks", "block_date", date},
               {"contest_votes", "game_day", GameDay(call.time)}};
  // Only values later than now are pulled back, so the true past stays as it was. Rows of users
  // marked is_played move along with the caller's. Names of tables and columns can't be bound as
  // parameters and come from the constant list above; the values are bound.
  for (const auto& [table, column, now] : TIMES)
    call.database.Run((std::string("UPDATE ") + table + " SET " + column + " = ?2 WHERE " + column +
                       " > ?2 AND user_id IN (SELECT ?1 UNION SELECT user_id FROM users WHERE is_played = 1)")
                          .c_str(),
                      {call.user_id, now});
  // A day that comes again brings its discounts again.
  call.database.Run("DELETE FROM lotra_discounts WHERE user_id = ? AND period > ?",
                    {call.user_id, GameDay(call.time)});
  BringPlansNearer(call);
}

// On their first day users get it with the end of the tutorial, if there is one.
json::array LoginBonus(Call& call) {
  const Settings& settings = call.game.settings;
  // Without a tutorial nothing would bring the first bonus later, so it is given at once, unless
  // first_bonus=0 forbids it.
  if (settings.tutorial == 0 && settings.first_bonus != 0) return GiveLoginBonus(call);
  const json::object user =
      call.database.Find("SELECT create_date FROM users WHERE user_id = ?", {call.user_id});
  // The day starts where GameDayStart puts it. Whoever was created at or after that moment is new
  // and gets an empty list; from the next game day on the bonus is given as usual.
  const bool is_new = Call::Text(user.at("create_date")) >= DateText(GameDayStart(call.time));
  return is_new ? json::array() : GiveLoginBonus(call);
}

// Registers a new device and logs a known one in.
json::object Register(Call& call) {
  // Comes before the lookup, so that an account whose time has run out is already gone when its
  // device is looked for.
  FinishDeletions(call);
  const json::object user = call.game.FindDevice(call);
  if (user.empty()) {
    const int64_t user_id = call.HeaderInt("user_id");
    const size_t length = call.HeaderText("unique_str").size();
    // A device that names a user id but isn't found is refused instead of getting a second
    // account. A new one has to send a unique_str of 16 to 64 bytes and a token of at most 64.
    const bool is_new = user_id <= 0 && length >= 16 && length <= 64 && call.HeaderText("token").size() <= 64;
    if (!is_new) throw UnknownDevice(call);
    CreateUser(call);
  } else {
    call.user_id = Call::Int(user.at("user_id"));
    // From here on call.time is the user's own time. The shift has to come before CatchUpWithClock
    // and whatever else is dated or limited by the day.
    call.time += Call::Int(user.at("time_offset"));
    // Both refusals come before anything of this user is changed. An account waiting for its
    // deletion can't log in until CancelDeletion has set is_deleted back to 0.
    if (Call::Int(user.at("is_banned"))) throw Refusal{ERROR_BAN_USER, "banned"};
    if (Call::Int(user.at("is_deleted"))) throw Refusal{ERROR_DELETE_USER, "to be deleted"};
    if (user.contains("is_handover")) EndHandOver(call);
    CatchUpWithClock(call, Call::Int(user.at("login_time")));
    GiveFirstRoom(call);
  }
  // Expired items go first, so that the steps after it no longer count them.
  call.DropExpiredItems();
  call.game.StartSession(call);
  BeginMissionDay(call);
  UsePasses(call);
  GiveContestPresents(call);
  call.Push({"user", "user_info", "user_currency", "item", "tutorial", "pass", "app_sns_info",
             "app_sns_limit", "app_sns_follow", "app_sns_block", "payment", "shop"});

  // The content key travels in two halves, different ones each time.
  const std::string half = RandomBytes(16);
  // Read from the database, because for a user created just now the object from FindDevice is
  // empty.
  const json::object row = call.database.Find("SELECT salt FROM users WHERE user_id = ?", {call.user_id});
  // For user 7 this hashes "user", the token salt, "7" and the user's own salt, in this order.
  // CreateUser draws that salt once, so the hash stays the same from login to login as long as
  // both salts do.
  const std::string user_hash = Sha256("user" + call.game.settings.token_salt + std::to_string(call.user_id) +
                                       Call::Text(row.at("salt")));
  return {{"login_bonus_data", LoginBonus(call)},
          {"user_hash", ToHex(user_hash)},
          {"sports", ToBase64(Xor(call.game.settings.content_key, half))},
          {"fruits", ToBase64(half)},
          {"warning_notice_data", call.game.world.at("warning_notice_data")}};
}

json::object ChangeName(Call& call) {
  const std::string name = Trimmed(call.Text("name"));  // as searches trim their word
  // The bytes are taken as unsigned because those of Japanese letters in UTF-8 are above 127; as
  // signed chars they would be negative and count as control characters.
  const bool has_control =
      std::any_of(name.begin(), name.end(), [](unsigned char byte) { return byte < ' '; });
  // Counts letters, not bytes: a Japanese letter mostly takes three. A bad name is answered with a
  // message for the user, not thrown as a Refusal.
  if (LetterCount(name) > tovrik::MAX_NAME_LENGTH || has_control || tovrik::IsBlankName(name))
    return {{"is_success", 0}, {"error_msg", "この名前は使用できません"}};
  call.database.Run("UPDATE users SET name = ? WHERE user_id = ?", {name, call.user_id});
  call.Push({"user"});
  return {{"is_success", 1}, {"error_msg", ""}};
}

// Stands beside ChangeProfile in the list of endpoints and works on the body, so that ChangeIcon
// finds the picture's bytes in "img_base64" instead of Base64 text.
void UnpackIcon(json::value& body) {
  UnpackMedium(body, "img_base64");
}

// False when it's no picture that others could open.
bool ChangeIcon(Call& call) {
  const std::string name = "icon/" + std::to_string(call.user_id);
  const std::string picture = call.Text("img_base64");
  // An empty picture passes on purpose: it asks for the icon to be removed. The size is checked
  // first, which spares oversized data the look inside.
  if (picture.size() > MAX_ICON_SIZE || (!picture.empty() && !IsPicture(picture, MAX_ICON_PIXELS)))
    return false;
  if (picture.empty())
    call.game.DeleteMedia(name);  // back to the app's own default
  else
    call.game.SaveMedia(name, picture);
  // Removing an icon counts as a change too and gets a new date.
  call.database.Run("UPDATE users SET icon_set_date = ? WHERE user_id = ?",
                    {DateText(call.time), call.user_id});
  return true;
}

// An honour that the user doesn't have is refused, and the app told which one it still is; the icon counts.
json::object ChangeProfile(Call& call) {
  call.Push({"user"});
  // A broken picture ends the request here, before the honour is looked at, so neither of the two
  // changes.
  if (call.Flag("is_icon_change") && !ChangeIcon(call)) return Refused(BROKEN_PICTURE);
  if (call.Flag("is_honor_change")) {
    // An id of 0 or less needs no item. For others num has to be above 0, since a row in items
    // outlives the last piece of it.
    const int64_t honor_id = call.Int("honor_id");
    if (honor_id > 0 &&
        call.Items("item_type = ? AND item_id = ? AND num > 0", {ItemType::Honor, honor_id}).empty())
      return {{"is_success", false}, {"error_msg", "現在利用できません"}};
    call.database.Run("UPDATE users SET honor_id = ? WHERE user_id = ?", {honor_id, call.user_id});
  }
  return {{"is_success", true}, {"error_msg", ""}};
}

// Takes a date as one number, year first: 20000229 splits into 2000, 2 and 29 and is valid,
// 20010229 isn't. The year is checked before the cast to int, so huge and negative numbers drop
// out early.
bool IsDate(int64_t date) {
  using namespace std::chrono;
  const int64_t number = date / 10000;
  return number >= 1900 && number <= 2100 &&
         (year(static_cast<int>(number)) / static_cast<int>(date / 100 % 100) / static_cast<int>(date % 100))
             .ok();
}

// Can be set once: what may be spent depends on it.
json::object SetBirthday(Call& call) {
  const int64_t birthday = call.Int("birthday");
  const json::object user =
      call.database.Find("SELECT birthday FROM users WHERE user_id = ?", {call.user_id});
  // A stored birthday below 0 stands for none yet; anything from 0 on is final.
  if (!IsDate(birthday) || Call::Int(user.at("birthday")) >= 0)
    return {{"is_success", false}, {"error_msg", "生年月日を変更できません"}};
  call.database.Run("UPDATE users SET birthday = ? WHERE user_id = ?", {birthday, call.user_id});
  // The payment data goes along, as the birthday decides what may be spent.
  call.Push({"user", "payment"});
  return {{"is_success", true}, {"error_msg", ""}};
}

// An account there belongs to one user here.
json::object LinkTwitter(Call& call) {
  constexpr size_t MAX_LENGTH = 64;
  const std::string account = call.Text("twitter_user_id");
  // The user's own row is left out of the search, so linking the same account again succeeds.
  // Lengths from 1 to 64 bytes are taken.
  if (account.empty() || account.size() > MAX_LENGTH ||
      !call.database
           .Find("SELECT user_id FROM users WHERE twitter_user_id = ? AND user_id <> ?",
                 {account, call.user_id})
           .empty())
    return {{"is_success", false}, {"error_msg", "このアカウントとは連携できません。"}};
  call.database.Run("UPDATE users SET twitter_user_id = ? WHERE user_id = ?", {account, call.user_id});
  return {{"is_success", true}, {"error_msg", ""}};
}

json::object UnlinkTwitter(Call& call) {
  // An empty text stands for no link. LinkTwitter refuses empty accounts, so users without a link
  // never stand in each other's way.
  call.database.Run("UPDATE users SET twitter_user_id = '' WHERE user_id = ?", {call.user_id});
  return {{"is_success", true}, {"error_msg", ""}};
}

// Only notes the time; the data stays until FinishDeletions runs after the grace period. It takes
// Clock::Now() and not call.time, which may be shifted by the user's time_offset, because
// FinishDeletions compares with the plain clock.
json::object ScheduleDeletion(Call& call) {
  call.database.Run("UPDATE users SET is_deleted = ? WHERE user_id = ?", {Clock::Now(), call.user_id});
  return {};
}

// Asks for Access::DEVICE instead of a session, since Register refuses to open one while the
// deletion is pending.
json::object CancelDeletion(Call& call) {
  call.database.Run("UPDATE users SET is_deleted = 0 WHERE user_id = ?", {call.user_id});
  return {};
}

}  // namespace

Endpoints AccountEndpoints() {
  // Settings and registration are open to anyone because a device calls them before it has a
  // session.
  return {
      {"app/setting", {SendSettings, Access::ANYONE}},
      {"user/register", {Register, Access::ANYONE}},
      {"user/name_change", {ChangeName}},
      {"user/profile_change", {ChangeProfile, Access::SESSION, UnpackIcon}},
      {"user/birthday_change", {SetBirthday}},
      {"user/twitter_register", {LinkTwitter}},
      {"user/twitter_unauth", {UnlinkTwitter}},
      {"user/delete_register", {ScheduleDeletion}},
      {"user/delete_cancel", {CancelDeletion, Access::DEVICE}},
  };
}

}  // namespace server
