// What users make: dioramas, poses and galleries. Documents come as Base64 of gzip and go back as plain text.
#include <algorithm>
#include <array>
#include <map>
#include <set>

#include "server/Codec.h"
#include "server/Picture.h"
#include "server/game/Content.h"
#include "server/game/Game.h"
#include "server/game/Social.h"
#include "shared/Limits.h"

namespace server {

namespace {

constexpr char DIORAMA[] = "diorama", POSE[] = "pose", GALLERY[] = "gallery";
const std::string MEDIA = "/media/";
constexpr size_t MAX_PICTURE_SIZE = 16 << 20;
constexpr char TOO_FULL[] = "この部屋は公開できません。\n飾っているものを減らしてください。";
constexpr size_t MAX_DOCUMENTS_SIZE = 32 << 20;  // of one kind that a user keeps; the app gets all at once
constexpr size_t MAX_PICTURES_SIZE = 64 << 20;   // the same for their thumbnails
const json::object NOT_TAKEN = {{"hash_val", ""}};

std::string ChangeHash(const Call& call, const char* kind) {
  const json::object row = call.database.Find(
      "SELECT hash_val FROM document_changes WHERE user_id = ? AND kind = ?", {call.user_id, kind});
  return row.empty() ? "" : Call::Text(row.at("hash_val"));
}

// An app that lacks what others have changed gets a hash that stands for nothing: it compares all at its next
// start.
json::object NoteChange(Call& call, const char* kind, bool has_latest = true) {
  const std::string hash = ToHex(RandomBytes(16));
  call.database.Run("INSERT OR REPLACE INTO document_changes (user_id, kind, hash_val) VALUES (?, ?, ?)",
                    {call.user_id, kind, hash});
  return {{"hash_val", has_latest ? hash : ToHex(RandomBytes(16))}};
}

int64_t IntOf(const json::object& record, const char* name) {
  const json::value* value = record.if_contains(name);
  return value ? Call::Int(*value) : 0;
}

std::string TextOf(const json::object& record, const char* name) {
  const json::value* value = record.if_contains(name);
  if (!value) throw Refusal{BAD_REQUEST, std::string("missing: ") + name};
  return Call::Text(*value);
}

// Puts a picture's bytes in place of their Base64. One that the app has lost is empty; it counts as none, and
// so does one that nobody could open: the work is worth more than its picture.
void UnpackPicture(json::value& picture) {
  if (picture.is_null()) return;
  json::object& members = Call::Record(picture);
  std::optional<std::string> bytes = FromBase64(TextOf(members, "img_base64"));
  if (!bytes || bytes->size() > MAX_PICTURE_SIZE) throw Refusal{BAD_REQUEST, "expected a picture"};
  if (!IsPicture(*bytes, MAX_PHOTO_PIXELS)) {
    picture = nullptr;
    return;
  }
  if (TextOf(members, "original_file_name").size() > MAX_PICTURE_NAME)
    throw Refusal{BAD_REQUEST, "the picture's name is too long"};
  members["img_base64"] = *bytes;
}

// Puts a document's text in place of what was packed; `room` is what all of a request may take.
void UnpackDocument(json::object& slot, const std::string& kind, size_t& room) {
  const std::string member = kind + "_obj_data";
  const std::optional<std::string> packed = FromBase64(TextOf(slot, member.c_str()));
  const std::optional<std::string> text = packed ? Gunzip(*packed, room) : std::nullopt;
  if (!text) throw Refusal{BAD_REQUEST, "the document is too large, or isn't packed as it should be"};
  slot[member] = *text;
  room -= text->size();
}

// Keeps a picture under a name that nobody can guess; returns its record.
json::object SavePicture(Call& call, const json::object& sent) {
  const std::string name = "document/" + ToHex(RandomBytes(16));
  call.game.SaveMedia(name, TextOf(sent, "img_base64"));
  return {{"type", IntOf(sent, "type")},
          {"file_path", MEDIA + name},
          {"original_file_name", TextOf(sent, "original_file_name")}};
}

// Their records with paths on this server. A damaged one counts as no picture.
json::array KeptPictures(const json::value& document) {
  const json::value kept = ParseSent(Call::Text(document.at("pictures"))).value_or(nullptr);
  json::array pictures;
  if (kept.is_array())
    for (const json::value& picture : kept.get_array()) {
      const json::object* const record = picture.if_object();
      const json::value* const file = record ? record->if_contains("file_path") : nullptr;
      const std::string path = file && file->is_string() ? Call::Text(*file) : "";
      const size_t place = path.rfind(MEDIA);  // older ones are whole addresses
      if (place == std::string::npos || !record->contains("type") || !record->contains("original_file_name"))
        continue;
      pictures.push_back(*record);
      pictures.back().get_object()["file_path"] = path.substr(place);
    }
  return pictures;
}

// Their records for the app.
json::array Pictures(const Call& call, const json::value& document) {
  json::array pictures = KeptPictures(document);
  for (json::value& picture : pictures)
    picture.as_object()["file_path"] = call.address + Call::Text(picture.at("file_path"));
  return pictures;
}

std::string HashOf(const json::value& document) {
  return ToHex(Md5(Call::Text(document.at("text"))));
}

void DropPictures(Call& call, const json::value& document) {
  for (const json::value& picture : KeptPictures(document))
    call.game.DeleteMedia(Call::Text(picture.at("file_path")).substr(MEDIA.size()));
}

json::array SlotKey(const Call& call, const std::string& kind, const json::object& slot) {
  return {call.user_id, kind, IntOf(slot, "slot_id"), IntOf(slot, "item_type"), IntOf(slot, "item_id")};
}

// The hashes of what the app knows. Older apps don't tell.
std::optional<json::array> KnownHashes(const json::object& slot) {
  const json::value* const known = slot.if_contains("known_hash_list");
  return known && !known->is_null() ? std::optional(Call::List(*known)) : std::nullopt;
}

// Whether the app knows what is in the slot, which it is about to replace or delete. Anything else came from
// another device, or after a request that was long on its way: it stays, and an empty hash says so.
bool IsKnown(const Call& call, const char* kind, const json::object& slot) {
  const std::optional<json::array> known = KnownHashes(slot);
  if (!known) return true;
  const json::object there = call.database.Find(
      "SELECT text FROM documents WHERE user_id = ? AND kind = ? AND slot_id = ? AND item_type = ? AND "
      "item_id = ?",
      SlotKey(call, kind, slot));
  return there.empty() || std::ranges::count(*known, json::value(HashOf(there))) > 0;
}

// Whether nothing has changed since the app was told of all. It names the hash among what it knows.
bool HasLatest(const Call& call, const char* kind, const json::object& slot) {
  const std::optional<json::array> known = KnownHashes(slot);
  const std::string hash = ChangeHash(call, kind);
  return !known || hash.empty() || std::ranges::count(*known, json::value(hash)) > 0;
}

void Delete(Call& call, const char* kind, const json::object& slot) {
  const json::array deleted = call.database.Run(
      "DELETE FROM documents WHERE user_id = ? AND kind = ? AND slot_id = ? AND item_type = ? AND item_id = "
      "? "
      "RETURNING text, pictures",
      SlotKey(call, kind, slot));
  for (const json::value& document : deleted) {
    DropPictures(call, document);
    call.database.Run("INSERT OR IGNORE INTO past_documents (user_id, hash) VALUES (?, ?)",
                      {call.user_id, HashOf(document)});
  }
}

// The slots that the app knows; a pose has those of its figure.
void CheckSlot(Call& call, const std::string& kind, const json::object& slot) {
  const int64_t slot_id = IntOf(slot, "slot_id");
  const int64_t count = kind == DIORAMA ? tovrik::DIORAMA_SLOTS
                        : kind == POSE  ? tovrik::POSE_SLOTS
                                        : tovrik::GALLERY_SLOTS;
  const int64_t item_type = IntOf(slot, "item_type"), item_id = IntOf(slot, "item_id");
  bool is_known = slot_id >= 1 && slot_id <= count;
  if (kind == POSE)
    is_known &= item_type == ItemType::FigurePose && call.game.FindRow("m_zr_package", "id", item_id);
  else
    is_known &= item_type == 0 && item_id == 0;
  if (!is_known) throw Refusal{BAD_REQUEST, "there is no such slot"};
}

void Save(Call& call, const std::string& kind, const json::object& slot, const json::array& pictures) {
  CheckSlot(call, kind, slot);
  Delete(call, kind.c_str(), slot);
  json::array kept;
  for (const json::value& picture : pictures)
    if (!picture.is_null()) kept.push_back(SavePicture(call, Call::Record(picture)));
  call.database.Run(
      "INSERT INTO documents (user_id, kind, slot_id, item_type, item_id, is_public, text, pictures) "
      "VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
      {call.user_id, kind, IntOf(slot, "slot_id"), IntOf(slot, "item_type"), IntOf(slot, "item_id"),
       IntOf(slot, "is_public"), TextOf(slot, (kind + "_obj_data").c_str()), json::value(kept)});
}

void CheckRoom(const Call& call, const char* kind) {
  const json::object all = call.database.Find(
      "SELECT total(length(CAST(text AS BLOB))) > ? AS is_full FROM documents WHERE user_id = ? AND kind = ?",
      {MAX_DOCUMENTS_SIZE, call.user_id, kind});
  // Exhibition rooms hold photos: as many as a request has room for.
  const json::object pictures = call.database.Find(
      "SELECT total(length(CAST(bytes AS BLOB))) > ? AS is_full FROM media WHERE name IN ("
      "SELECT substr(path, instr(path, '/media/') + 7) FROM ("
      "SELECT json_extract(value, '$.file_path') AS path "
      "FROM documents, json_each(iif(json_valid(pictures), pictures, '[]')) "
      "WHERE user_id = ? AND kind = ? AND kind <> 'gallery'))",
      {MAX_PICTURES_SIZE, call.user_id, kind});
  if (Call::Int(all.at("is_full")) || Call::Int(pictures.at("is_full")))
    throw Refusal{BAD_REQUEST, "no room for more documents"};
}

json::array Load(const Call& call, const char* kind, int64_t user_id) {
  return call.database.Run(
      "SELECT slot_id, item_type, item_id, is_public, text, pictures FROM documents "
      "WHERE user_id = ? AND kind = ? ORDER BY slot_id",
      {user_id, kind});
}

// What a slot held before takes its time to read, so that happens once in a request.
void KeepLastOfEachSlot(json::array& slots) {
  std::map<std::array<int64_t, 3>, json::value> last;
  for (json::value& slot : slots) {
    const json::object& members = Call::Record(slot);
    last[{IntOf(members, "slot_id"), IntOf(members, "item_type"), IntOf(members, "item_id")}] =
        std::move(slot);
  }
  slots.clear();
  for (auto& [key, slot] : last) slots.push_back(std::move(slot));
}

// Dioramas and poses are saved and loaded alike, many at a time; `kind` begins their members' names.
template <const char* KIND>
void UnpackAll(json::value& body) {
  const std::string kind = KIND;
  size_t room = MAX_DOCUMENTS_SIZE;
  json::value* const slots = Call::Record(body).if_contains(kind + "_data_list");
  if (!slots || !slots->is_array()) return;
  KeepLastOfEachSlot(slots->get_array());
  for (json::value& slot : slots->get_array()) {
    UnpackDocument(Call::Record(slot), kind, room);
    if (json::value* const picture = slot.get_object().if_contains(kind + "_img_data"))
      UnpackPicture(*picture);
  }
}

template <const char* KIND>
json::object SaveAll(Call& call) {
  const std::string kind = KIND;
  bool is_all_known = true;
  bool has_latest = true;
  for (const json::value& slot : call.List((kind + "_data_list").c_str())) {
    const json::object& members = Call::Record(slot);
    has_latest &= HasLatest(call, KIND, members);
    if (!IsKnown(call, KIND, members)) {
      is_all_known = false;
      continue;
    }
    const json::value* picture = members.if_contains(kind + "_img_data");
    Save(call, kind, members, picture ? json::array({*picture}) : json::array());
  }
  CheckRoom(call, KIND);
  const json::object change = NoteChange(call, KIND, has_latest);
  return is_all_known ? change : NOT_TAKEN;
}

// "" when the app has the latest. A device that comes from another user learns that this one has nothing.
std::string HashForApp(Call& call, const char* kind) {
  const std::string hash = ChangeHash(call, kind);
  if (call.Text("hash_val") == hash) return "";
  return hash.empty() ? Call::Text(NoteChange(call, kind).at("hash_val")) : hash;
}

// Of the documents that the app knows to have been here, those that never were: a server that was started
// from an older copy of its files has lost them. All others that are gone were deleted.
json::object Forgotten(const Call& call, const char* kind) {
  if (!call.body.as_object().contains("confirmed_hash_list")) return {};
  std::set<std::string> present;
  for (const json::value& document : Load(call, kind, call.user_id)) present.insert(HashOf(document));
  json::array forgotten;
  for (const json::value& row :
       call.database.Run("SELECT value AS hash FROM json_each(?) "
                         "WHERE value NOT IN (SELECT hash FROM past_documents WHERE user_id = ?)",
                         {call.List("confirmed_hash_list"), call.user_id}))
    if (!present.contains(Call::Text(row.at("hash")))) forgotten.push_back(row.at("hash"));
  return {{"forgotten_hash_list", forgotten}};
}

template <const char* KIND>
json::object LoadAll(Call& call) {
  const std::string kind = KIND;
  const std::string hash = HashForApp(call, KIND);
  json::array slots;
  if (!hash.empty())
    for (const json::value& row : Load(call, KIND, call.user_id)) {
      json::object slot = {{"slot_id", row.at("slot_id")}};
      if (kind == "pose") {
        slot["item_type"] = row.at("item_type");
        slot["item_id"] = row.at("item_id");
      }
      const json::array pictures = Pictures(call, row);
      slot[kind + "_obj_data"] = row.at("text");
      slot[kind + "_img_data"] = pictures.empty() ? json::value() : pictures[0];
      slots.push_back(std::move(slot));
    }
  return Join({{"hash_val", hash}, {kind + "_data_list", slots}}, Forgotten(call, KIND));
}

template <const char* KIND>
json::object DeleteOne(Call& call) {
  const json::object& slot = Call::Record(call.body);
  if (!IsKnown(call, KIND, slot)) return NOT_TAKEN;
  Delete(call, KIND, slot);
  return NoteChange(call, KIND, HasLatest(call, KIND, slot));
}

void UnpackGallery(json::value& body) {
  size_t room = MAX_DOCUMENTS_SIZE;
  UnpackDocument(Call::Record(body), GALLERY, room);
  json::value* const pictures = body.get_object().if_contains("gallery_img_data");
  if (!pictures || !pictures->is_array()) return;
  for (json::value& picture : pictures->get_array()) UnpackPicture(picture);
}

// What stands in a part of a room's document, with all that stands in its dioramas.
struct Things {
  int64_t count = 0;
  int64_t cost = 0;  // by the tables; what parts of figures add to it isn't known here
};

void AddThings(Call& call, const json::value& part, Things& things) {
  if (const json::array* const list = part.if_array())
    for (const json::value& entry : *list) AddThings(call, entry, things);
  const json::object* const record = part.if_object();
  if (!record) return;
  const auto add = [&](const char* member, const char* table, const char* key) {
    const json::value* const id = record->if_contains(member);
    if (!id) return;
    ++things.count;
    for (const json::value& row : call.game.Table(table))
      if (row.at(key) == *id) things.cost += Call::Int(row.at("cost"));
  };
  add("gallery_obj_id", "m_gallery_obj", "gallery_obj_id");
  add("zr_package_name", "m_zr_package", "name");
  for (const auto& [name, member] : *record) AddThings(call, member, things);
}

// Whether visitors' devices can show a room. The app lets nobody place things for more, though the room
// itself may cost some on top; and those that cost nothing take their time as well.
bool CanBeVisited(Call& call, const std::string& document) {
  const std::optional<json::value> room = ParseSent(document);
  if (!room) return false;
  Things all, placed;
  AddThings(call, *room, all);
  if (const json::value* const list = Call::Record(*room).if_contains("gallery_item_list"))
    AddThings(call, *list, placed);
  return all.count <= tovrik::GALLERY_MAX_COST && placed.cost <= tovrik::GALLERY_MAX_COST;
}

// One room of each user is open to visitors at most.
json::object SaveGallery(Call& call) {
  const json::object& room = Call::Record(call.body);
  if (!IsKnown(call, GALLERY, room)) return Join({{"is_success", 1}, {"error_msg", ""}}, NOT_TAKEN);
  if (IntOf(room, "is_public")) {
    if (!CanBeVisited(call, TextOf(room, "gallery_obj_data")))
      return {{"is_success", 0}, {"error_msg", TOO_FULL}, {"hash_val", ChangeHash(call, GALLERY)}};
    call.database.Run("UPDATE documents SET is_public = 0 WHERE user_id = ? AND kind = ?",
                      {call.user_id, GALLERY});
  }
  Save(call, GALLERY, room, call.List("gallery_img_data"));
  CheckRoom(call, GALLERY);
  return Join({{"is_success", 1}, {"error_msg", ""}},
              NoteChange(call, GALLERY, HasLatest(call, GALLERY, room)));
}

json::object GalleryRecord(const Call& call, const json::value& row) {
  return {{"slot_id", row.at("slot_id")},
          {"is_public", row.at("is_public")},
          {"gallery_obj_data", row.at("text")},
          {"gallery_img_data", Pictures(call, row)}};
}

json::object CheckGalleries(Call& call) {
  const std::string hash = HashForApp(call, GALLERY);
  const json::array galleries = hash.empty() ? json::array() : Galleries(call, call.user_id);
  return Join({{"hash_val", hash}, {"gallery_data_list", galleries}}, Forgotten(call, GALLERY));
}

// The gallery that a user has opened to visitors.
json::object VisitGallery(Call& call) {
  const int64_t user_id = call.Int("target_user_id");
  if (CanMeet(call, user_id))
    for (const json::value& row : Load(call, GALLERY, user_id))
      if (Call::Int(row.at("is_public"))) return GalleryRecord(call, row);
  return {{"slot_id", 0}, {"is_public", 0}, {"gallery_obj_data", ""}, {"gallery_img_data", json::array()}};
}

}  // namespace

json::array Galleries(const Call& call, int64_t user_id) {
  json::array galleries;
  for (const json::value& row : Load(call, GALLERY, user_id)) galleries.push_back(GalleryRecord(call, row));
  return galleries;
}

void PublishRoom(Call& call, const std::string& document, const json::array& pictures) {
  Save(call, GALLERY, {{"slot_id", 1}, {"is_public", 1}, {"gallery_obj_data", document}}, pictures);
}

Endpoints ContentEndpoints() {
  return {
      {"diorama/save", {SaveAll<DIORAMA>, Access::SESSION, UnpackAll<DIORAMA>}},
      {"diorama/load", {LoadAll<DIORAMA>}},
      {"diorama/delete", {DeleteOne<DIORAMA>}},
      {"pose/save", {SaveAll<POSE>, Access::SESSION, UnpackAll<POSE>}},
      {"pose/load", {LoadAll<POSE>}},
      {"pose/delete", {DeleteOne<POSE>}},
      {"gallery/save", {SaveGallery, Access::SESSION, UnpackGallery}},
      {"gallery/load", {VisitGallery}},
      {"gallery/delete", {DeleteOne<GALLERY>}},
      {"gallery/check_difference", {CheckGalleries}},
  };
}

}  // namespace server
