// What users own, and the books that tell how they came by it.
#include <algorithm>

#include "server/game/Game.h"
#include "server/game/Passes.h"

namespace server {

namespace {

// BelongsTo also tells by this table whether an item can bring poses and parts.
constexpr std::string_view PACKAGES = "m_zr_package";  // of figures, dioramas and props

// A missing parameter counts as 0, so items that leave it out and items that say 0 are the same.
int64_t Part(const json::object& item, const char* name) {
  const json::value* value = item.if_contains(name);
  return value ? Call::Int(*value) : 0;
}

// What makes two items the same. The order is that of the columns in the statements below, which
// take these four values one after the other.
json::array Key(const json::object& item) {
  return {Call::Int(item.at("item_type")), Call::Int(item.at("item_id")), Part(item, "item_id_param1"),
          Part(item, "item_id_param2")};
}

// Stones have no row in items. Their numbers are columns of the user's row, free and paid ones
// apart, so counting and adding them go separate ways.
bool IsStone(const json::object& item) {
  return Call::Int(item.at("item_type")) == ItemType::Stone;
}

// Where the rows of a type of item are, and which of their columns hold its id and parameter.
struct ItemTable {
  std::string_view name;
  const char* id;
  const char* param = nullptr;
};

// Types may share a table, like the three kinds of sound. A type that isn't listed has no row, and
// RowNumber then falls back to its default.
const std::map<int64_t, ItemTable> ITEM_TABLES = {
    {ItemType::Figure, {PACKAGES, "id"}},
    {ItemType::FigurePose, {"m_zr_pose", "zr_package_id", "zr_pose_id"}},
    {ItemType::FigureParts, {"m_zr_parts", "zr_package_id", "zr_parts_idx"}},
    {ItemType::Diorama, {PACKAGES, "id"}},
    {ItemType::DioramaParts, {PACKAGES, "id"}},
    {ItemType::Stamp, {"m_stamp", "stamp_id"}},
    {ItemType::PhotoEffect, {"m_photo_effect", "photo_effect_id"}},
    {ItemType::Ticket, {"m_ticket", "ticket_id"}},
    {ItemType::Honor, {"m_honor", "honor_id"}},
    {ItemType::Bgm, {"m_sound", "sound_id"}},
    {ItemType::Se, {"m_sound", "sound_id"}},
    {ItemType::Voice, {"m_sound", "sound_id"}},
    {ItemType::GalleryBase, {"m_gallery_base", "gallery_base_id"}},
    {ItemType::GalleryObj, {"m_gallery_obj", "gallery_obj_id"}},
    {ItemType::ReleaseKey, {"m_ticket", "ticket_id"}},
    {ItemType::Stone, {"m_stone", "stone_id"}},
    {ItemType::Point, {"m_point", "point_id"}},
    {ItemType::Pass, {"m_pass", "pass_id"}},
};

// A figure or prop brings those of its poses and parts that cost no key.
bool BelongsTo(const json::object& package, const json::object& part) {
  const auto place = ITEM_TABLES.find(Call::Int(package.at("item_type")));
  return place != ITEM_TABLES.end() && place->second.name == PACKAGES &&
         part.at("item_id") == package.at("item_id") && Call::Int(part.at("needs_release_key_num")) == 0;
}

// What comes by itself with the figures and props among these items.
json::array WhatComesAlong(Game& game, const json::array& items) {
  // Walks the table of parts and not the items, so a part is listed once even when two of the
  // items would bring it.
  json::array parts;
  for (const json::value& part : game.Table("m_release_item_data"))
    if (std::ranges::any_of(
            items, [&](const json::value& item) { return BelongsTo(item.as_object(), part.as_object()); }))
      parts.push_back(part);
  return parts;
}

bool Holds(const json::array& items, const json::object& item) {
  return std::ranges::any_of(
      items, [&item](const json::value& other) { return Key(other.as_object()) == Key(item); });
}

// How many of an item one may have.
int64_t MaxCount(Game& game, const json::object& item) {
  // A max_num in the item's row wins; without one, a user may have a single honour or MAX_COUNT of
  // anything else.
  return game.RowNumber(item, "max_num", Call::Int(item.at("item_type")) == ItemType::Honor ? 1 : MAX_COUNT);
}

// Some items are only lent: what a user has of them goes so many days after he last got any. Empty for
// others.
std::string LimitTime(const Call& call, const json::array& key) {
  for (const json::value& item : call.game.world.at("expiring_items").as_array()) {
    if (Key(item.as_object()) == key) return DayEndText(call.time, Call::Int(item.at("days")));
  }
  return "";
}

}  // namespace

// The result points into the table itself and must not outlive it. Null means that the type has no
// table or the table no such row.
const json::object* Game::FindRow(const json::object& item) {
  const auto found = ITEM_TABLES.find(Call::Int(item.at("item_type")));
  if (found == ITEM_TABLES.end()) return nullptr;
  const ItemTable& place = found->second;
  for (const json::value& row : Table(std::string(place.name))) {
    const bool is_same = Call::Int(row.at(place.id)) == Call::Int(item.at("item_id")) &&
                         (!place.param || Call::Int(row.at(place.param)) == Part(item, "item_id_param1"));
    if (is_same) return &row.as_object();
  }
  return nullptr;
}

const json::object* Game::FindRow(const std::string& table, const char* key, int64_t id) {
  for (const json::value& row : Table(table))
    if (Call::Int(row.at(key)) == id) return &row.get_object();
  return nullptr;
}

// Gives the default both when the item has no row and when its row lacks the column.
int64_t Game::RowNumber(const json::object& item, const char* name, int64_t missing) {
  const json::object* row = FindRow(item);
  const json::value* number = row ? row->if_contains(name) : nullptr;
  return number ? Call::Int(*number) : missing;
}

void Call::Book(const json::array& key, int64_t change) {
  // Changes cut down to nothing, as when the user is full already, leave no trace in the books.
  if (change == 0) return;
  json::array values = {user_id, time, json::string(endpoint)};
  values.insert(values.end(), key.begin(), key.end());
  values.push_back(change);
  database.Run(
      "INSERT INTO bookings (user_id, time, cause, item_type, item_id, item_id_param1, item_id_param2, "
      "change) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
      values);
}

// For stones this is free and paid ones together. An item the user never had has no row and counts
// as 0.
int64_t Call::Count(const json::object& item) const {
  if (IsStone(item)) {
    const json::object user =
        database.Find("SELECT free_currency + paid_currency AS num FROM users WHERE user_id = ?", {user_id});
    return Int(user.at("num"));
  }
  json::array values = {user_id};
  const json::array key = Key(item);
  values.insert(values.end(), key.begin(), key.end());
  const json::object row = database.Find(
      "SELECT num FROM items WHERE user_id = ? AND item_type = ? AND item_id = ? AND item_id_param1 = ? "
      "AND item_id_param2 = ?",
      values);
  return row.empty() ? 0 : Int(row.at("num"));
}

// Adds, or takes away when the count is below 0. False means that the user has too few, and then
// no number has changed. What would exceed MAX_COUNT is dropped without a word, so callers who
// mind ask Room first, as Give does.
bool Call::AddItem(const json::object& item, int64_t count) {
  if (IsStone(item)) {
    const json::object user = database.Find("SELECT free_currency FROM users WHERE user_id = ?", {user_id});
    const int64_t free = Int(user.at("free_currency"));
    // Free stones are spent first. With 30 free and 50 paid, a count of -70 is clamped to -30 and
    // the other -40 goes to the paid ones.
    const int64_t change = std::clamp(count, -free, MAX_COUNT - free);
    // Has to come before the update: if the paid stones don't suffice, the free ones are still
    // untouched.
    if (count < 0 && !AddPaidStones(count - change)) return false;
    database.Run("UPDATE users SET free_currency = free_currency + ? WHERE user_id = ?", {change, user_id});
    Book({ItemType::Stone, 1, 0, 0}, change);
    Push({"user_currency"});
    return true;
  }
  const json::array key = Key(item);
  json::array owner = {user_id};
  owner.insert(owner.end(), key.begin(), key.end());
  json::array row_to_add = owner;
  row_to_add.push_back(json::string(DateText(time)));
  // Makes sure that there is a row to update. For an item the user has had before, the insert is
  // ignored and the old get_time stays.
  database.Run(
      "INSERT OR IGNORE INTO items (user_id, item_type, item_id, item_id_param1, item_id_param2, get_time) "
      "VALUES (?, ?, ?, ?, ?, ?)",
      row_to_add);
  const json::object row = database.Find(
      "SELECT id, num FROM items WHERE user_id = ? AND item_type = ? AND item_id = ? AND item_id_param1 = ? "
      "AND item_id_param2 = ?",
      owner);
  const int64_t num = Int(row.at("num"));
  if (num + count < 0) return false;
  // With a count below 0 this is the count itself; only gains are cut to what still fits.
  const int64_t change = std::min(count, MAX_COUNT - num);
  database.Run("UPDATE items SET num = num + ? WHERE id = ?", {change, row.at("id")});
  // Each gain sets the limit anew for the whole stock; taking some away leaves it alone.
  if (const std::string limit = LimitTime(*this, key); change > 0 && !limit.empty())
    database.Run("UPDATE items SET limit_time = ? WHERE id = ?", {json::string(limit), row.at("id")});
  Book(key, change);
  _changed_items.insert(Int(row.at("id")));
  if (Int(key[0]) == ItemType::Pass && change > 0) ProlongPass(*this, Int(key[1]), change);
  if (change <= 0) return true;
  // Parts come only with a gain and only where the user has none. That also ends the recursion, as
  // a part added once is no longer missing. Taking a figure away leaves its parts.
  for (const json::value& part : WhatComesAlong(game, {item}))
    if (Count(part.as_object()) == 0) AddItem(part.as_object(), 1);
  return true;
}

// Takes the whole stock away through AddItem, so the loss is booked like any other change. An
// empty limit_time means no limit.
void Call::DropExpiredItems() {
  for (const json::value& item :
       Items("num > 0 AND limit_time <> '' AND limit_time < ?", {json::string(DateText(time))}))
    AddItem(item.as_object(), -Int(item.at("num")));
}

bool Call::AddPaidStones(int64_t count) {
  const json::object user = database.Find("SELECT paid_currency FROM users WHERE user_id = ?", {user_id});
  const int64_t paid = Int(user.at("paid_currency"));
  if (paid + count < 0) return false;
  const int64_t change = std::min(count, MAX_COUNT - paid);
  database.Run("UPDATE users SET paid_currency = paid_currency + ? WHERE user_id = ?", {change, user_id});
  // The 1 in third place marks paid stones in the books; AddItem books free ones with 0 there.
  Book({ItemType::Stone, 1, 1, 0}, change);
  Push({"user_currency"});
  return true;
}

int64_t Call::Room(const json::object& item) const {
  // Never below 0, even if the user has more than the limit allows.
  return std::max<int64_t>(0, MaxCount(game, item) - Count(item));
}

// What a number of the same offer would bring: an item with num 10 gives 30 for a count of 3. The
// result is empty when no main item has room, so that nobody buys what he can't take.
json::array Call::Contents(const json::object& offer, int64_t count) const {
  json::array items = json::parse(Text(offer.at("item_json"))).at("record_data").as_array();
  const json::array parts = WhatComesAlong(game, items);
  json::array goods;
  bool has_room = false;
  for (json::value& entry : items) {
    json::object& item = entry.as_object();
    const bool comes_along = Holds(parts, item);
    // Parts that come along are left out if the user has them already, and they don't count as a
    // reason to buy.
    if (comes_along && Count(item) > 0) continue;
    if (!comes_along && Room(item) >= count) has_room = true;
    item.erase("detail_image_id");
    item.at("num") = Int(item.at("num")) * count;
    goods.push_back(item);
  }
  return has_room ? goods : json::array();
}

// Puts into the user's stock what fits and sends the rest as a present: with room for 5, 8 become
// 5 items and a present of 3. Returns whether anything was sent that way.
bool Call::Give(const json::array& items, const std::string& title) {
  const json::array parts = WhatComesAlong(game, items);
  bool is_sent = false;
  for (const json::value& entry : items) {
    const json::object& item = entry.as_object();
    // AddItem brings these together with their figure or prop; giving them here as well would
    // count them twice.
    if (Holds(parts, item)) continue;
    const int64_t count = Int(item.at("num"));
    const int64_t room = Room(item);
    // Skipped when nothing fits, as AddItem would create a row even for 0.
    if (std::min(room, count) > 0) AddItem(item, std::min(room, count));
    if (count <= room) continue;
    SendPresent(item, count - room, title);
    is_sent = true;
  }
  return is_sent;
}

void Call::SendPresent(const json::object& item, int64_t count, const std::string& title,
                       const std::string& limit_time) {
  // Only stores the present. It checks no limit and books nothing, since the item isn't in the
  // user's stock yet.
  json::array values = {user_id};
  const json::array key = Key(item);
  values.insert(values.end(), key.begin(), key.end());
  values.insert(values.end(), {count, json::string(title), json::string(limit_time)});
  database.Run(
      "INSERT INTO presents (user_id, item_type, item_id, item_id_param1, item_id_param2, num, title, "
      "limit_time) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
      values);
  Push({"user_info"});
}

}  // namespace server
