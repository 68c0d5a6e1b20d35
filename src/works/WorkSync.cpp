#include "src/works/WorkSync.h"

#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilHash.h"
#include "src/net/UserData.h"
#include "src/net/VekHttp.h"
#include "src/works/SlotFiles.h"

#include <cstdio>
#include <filesystem>

namespace tovrik {

namespace fs = std::filesystem;

// ---- What is known ----------------------------------------------------------------------------

void WorkLedger::Load() {
  const auto record = ReadSavedRecord<MODEL>(VekPath::GetDataPath(FILE_NAME));
  _model = record ? *record : MODEL();
}

bool WorkLedger::BelongsTo(int user_id) const {
  const auto login = UserData::Instance()._userRegisterResponse;
  return _model.user_id == user_id &&
         (_model.user_hash.empty() || (login && login->user_hash == _model.user_hash));
}

void WorkLedger::Save() const {
  SavedText::Write(VekPath::GetDataPath(FILE_NAME), Util::JsonSerializeObject(_model));
}

namespace {

auto IsOf(const std::string& kind, const WorkKey& key) {
  return [&kind, &key](const WorkRecord& record) {
    return record.kind == kind && WorkKey{record.item_id, record.slot_num} == key;
  };
}

bool IsChanged(const WorkRecord& record, const std::string& hash) {
  const auto& sent = record.sent_hashes;
  return hash != record.server_hash || (!sent.empty() && hash == sent.back());
}

// Whether this device has made what the server has.
bool IsOwn(const WorkRecord& record, const std::string& server_hash) {
  return server_hash == record.server_hash || server_hash == record.deleted_hash ||
         std::ranges::count(record.sent_hashes, server_hash) > 0;
}

void Confirm(WorkRecord& record, const std::string& server_hash) {
  constexpr size_t MAX_FORMER = 8;
  std::vector<std::string>& former = record.former_hashes;
  if (!record.server_hash.empty() && record.server_hash != server_hash) former.push_back(record.server_hash);
  if (former.size() > MAX_FORMER) former.erase(former.begin());
  record.server_hash = server_hash;
}

void Remove(const std::string& path) {
  std::error_code ignored;
  fs::remove_all(path, ignored);
}

// A folder may have pictures of work that was cut off, and goes on.
void RemovePicture(const std::string& path) {
  if (!fs::is_directory(path)) Remove(path);
}

// A folder stays as well, for the same reason, and joins what is there.
bool Move(const std::string& from, const std::string& to) {
  if (!fs::exists(from)) return true;
  std::error_code error;
  fs::create_directories(fs::path(to).parent_path(), error);
  if (fs::is_directory(from))
    fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::overwrite_existing, error);
  else
    fs::rename(from, to, error);
  if (error) VekDbg::Log(from + " can't be moved: " + error.message());
  return !error;
}

}  // namespace

WorkRecord WorkLedger::Find(const std::string& kind, const WorkKey& key) const {
  const auto found = std::ranges::find_if(_model.work_list, IsOf(kind, key));
  if (found != _model.work_list.end()) return *found;
  return {.kind = kind, .item_id = key.item_id, .slot_num = key.slot_num};
}

void WorkLedger::Put(const WorkRecord& record) {
  std::erase_if(_model.work_list, IsOf(record.kind, {record.item_id, record.slot_num}));
  if (!record.server_hash.empty() || !record.sent_hashes.empty() || !record.deleted_hash.empty())
    _model.work_list.push_back(record);
}

std::string WorkSync::GetPicturePath(const WorkKey& key) const {
  return SlotFiles::GetImagePath(GetPath(key));
}

std::vector<std::string> WorkSync::GetPictures(const WorkKey& key) const {
  return {GetPicturePath(key)};
}

bool WorkSync::HasPictures(const WorkKey& key) const {
  return SlotFiles::HaveAllPictures(GetPictures(key));
}

// "" when there is none, or a damaged one.
std::string WorkSync::ReadHash(const WorkKey& key) const {
  const auto text = platform::Storage::ReadFile(GetPath(key));
  if (!text) return "";
  const std::string hash = Util::ConvertMd5(*text);
  return hash == Find(key).server_hash || Read(*text, key, "") ? hash : "";
}

void WorkSync::Keep(const WorkRecord& record) {
  WorkLedger& ledger = WorkLedger::Instance();
  ledger.Put(record);
  ledger.Save();
}

void WorkSync::KeepHash(const std::string& hash_val) const {
  if (_untaken_keys.empty()) ZRDataServerService::Instance().SetHash(_hash_field, hash_val);
}

// ---- Saving and deleting ----------------------------------------------------------------------

Task WorkSync::Send(Works works, bool is_quiet) {
  if (works.empty()) co_return;
  for (const Work& work : works) NoteSending(work.key, work.text);
  const auto hash_val = co_await SendWorks(works, is_quiet);
  if (!hash_val) co_return;
  for (const Work& work : works) NoteSent(work.key, work.text, *hash_val);
}

KnownHashes WorkSync::GetKnownHashes(const WorkKey& key) const {
  const WorkRecord record = Find(key);
  std::vector<std::string> hashes = record.former_hashes;
  std::ranges::copy(record.sent_hashes, std::back_inserter(hashes));
  const std::string& change = ZRDataServerService::Instance()._user_edit_data_check_hash_data.*_hash_field;
  for (const std::string& hash : {record.server_hash, record.deleted_hash, change})
    if (!hash.empty()) hashes.push_back(hash);
  return hashes;
}

void WorkSync::NoteSending(const WorkKey& key, const std::string& text) {
  WorkRecord record = Find(key);
  const std::string hash = Util::ConvertMd5(text);
  std::erase(record.sent_hashes, hash);
  record.sent_hashes.push_back(hash);
  record.deleted_hash.clear();
  Keep(record);
}

void WorkSync::NoteSent(const WorkKey& key, const std::string& text, const std::string& hash_val) {
  WorkRecord record = Find(key);
  Confirm(record, Util::ConvertMd5(text));
  auto& sent = record.sent_hashes;  // later ones are still on their way
  const auto found = std::ranges::find(sent, record.server_hash);
  if (found != sent.end()) sent.erase(sent.begin(), found + 1);
  record.is_picture_lost = !HasPictures(key);
  record.is_picture_due = false;
  Keep(record);
  KeepHash(hash_val);
}

// A document that stays keeps its pictures.
bool WorkSync::DeleteFiles(const WorkKey& key) const {
  std::error_code error;
  fs::remove(GetPath(key), error);
  if (error) return false;
  Remove(GetPicturePath(key));
  return true;
}

bool WorkSync::DeleteLocal(const WorkKey& key) {
  const WorkRecord before = Find(key);
  WorkRecord record = before;
  record.deleted_hash = Util::ConvertMd5(platform::Storage::ReadFile(GetPath(key)).value_or(""));
  Keep(record);
  if (DeleteFiles(key)) return true;
  Keep(before);
  return false;
}

Task WorkSync::Delete(WorkKey key, bool is_quiet) {
  // Where nothing is, there may be pictures of unsaved work.
  if (VekPath::FileExists(GetPath(key))) DeleteLocal(key);
  const auto hash_val = co_await SendDeletion(key, is_quiet);
  if (!hash_val) co_return;
  WorkRecord record = Find(key);
  record.server_hash.clear();
  if (!record.deleted_hash.empty()) record.sent_hashes.clear();  // else it has been saved anew meanwhile
  record.deleted_hash.clear();
  Keep(record);
  KeepHash(*hash_val);
}

// ---- The check --------------------------------------------------------------------------------

Task WorkSync::DifferencialCheckAndDownload() {
  _untaken_keys.clear();  // they may be another account's
  ClearUp();
  WebApi_CompareRequest known;
  known.hash_val = ZRDataServerService::Instance()._user_edit_data_check_hash_data.*_hash_field;
  known.confirmed_hash_list = ConfirmedHashes();
  if (IsAnyDifferent() || IsRecordLost()) known.hash_val.clear();
  const Reply reply = co_await Load(known);
  Doubt(reply.forgotten_hashes);
  if (!Util::IsBlank(reply.hash_val)) {
    // Not before all is there: whatever interrupts it, the next start begins anew.
    co_await UpdateLocalData(reply.works);
    KeepHash(reply.hash_val);
  }
  PlaceWhatWasSetAside();
  co_await SendUnconfirmed();
}

// What a killed app has left: what had only begun to be saved or deleted, pictures without their work.
void WorkSync::ClearUp() {
  bool is_any_saved = false;
  for (const WorkKey& key : GetKeys()) {
    const std::string path = GetPath(key);
    is_any_saved |= SlotFiles::FinishSave(path);
    for (const std::string& file : {path, GetPicturePath(key)}) Remove(file + ".new");
    const std::string hash = ReadHash(key);
    if (!hash.empty() && hash == Find(key).deleted_hash) Remove(path);
    if (!VekPath::FileExists(path)) RemovePicture(GetPicturePath(key));
  }
  if (is_any_saved) OnUpdated();
}

// Whether the user has changed or deleted it here since the server had it, or made its lost picture anew.
bool WorkSync::IsToSend(const WorkKey& key) const {
  const std::string hash = ReadHash(key);
  const WorkRecord record = Find(key);
  if (hash.empty()) return !record.deleted_hash.empty();
  return IsChanged(record, hash) || (record.is_picture_lost && HasPictures(key));
}

// Then all is compared, whatever has changed elsewhere: nothing is sent without. The server may also have a
// work that is missing or damaged here, or its pictures.
bool WorkSync::IsAnyDifferent() const {
  std::vector<std::string> pictures;
  for (const WorkKey& key : GetKeys()) {
    if (IsToSend(key)) return true;
    const WorkRecord record = Find(key);
    if (record.server_hash.empty()) continue;
    if (ReadHash(key).empty()) return true;
    if (!record.is_picture_lost || record.is_picture_due)
      std::ranges::move(GetPictures(key), std::back_inserter(pictures));
  }
  return !SlotFiles::HaveAllPictures(pictures);
}

struct WorkSync::Arrival {
  const ServerWork& work;
  std::vector<PictureDownloads::Bytes> pictures;
};

TaskOf<bool> WorkSync::UpdateLocalData(ServerWorks works) {
  std::vector<Arrival> arrivals;
  PictureDownloads downloads;
  for (const WorkKey& key : GetKeys()) {
    const auto work = std::ranges::find(works, key, &ServerWork::key);
    if (work == works.end()) {
      LeaveToDevice(key);
    } else if (!Read(work->text, key, "")) {
      KnowDamaged(*work);
    } else if (IsToTake(*work)) {
      Arrival& arrival = arrivals.emplace_back(Arrival{*work, {}});
      for (const Picture& picture : work->pictures) arrival.pictures.push_back(downloads.Start(picture.url));
    }
  }
  co_await Until{[&downloads] { return downloads.IsEnd(); }};
  _untaken_keys.clear();
  for (const Arrival& arrival : arrivals)
    if (!Take(arrival)) _untaken_keys.push_back(arrival.work.key);
  WorkLedger::Instance().Save();
  OnUpdated();
  co_return _untaken_keys.empty();
}

// The server hasn't got it: another device has deleted it, or this one has yet to send it.
void WorkSync::LeaveToDevice(const WorkKey& key) {
  const std::string hash = ReadHash(key);
  if (!hash.empty() && !IsChanged(Find(key), hash)) {
    Remove(GetPath(key));
    if (!VekPath::FileExists(GetPath(key))) RemovePicture(GetPicturePath(key));
  }
  WorkLedger::Instance().Put({.kind = _kind, .item_id = key.item_id, .slot_num = key.slot_num});
}

// Nobody can open it: what is saved in its slot may take its place.
void WorkSync::KnowDamaged(const ServerWork& work) {
  WorkRecord record = Find(work.key);
  const std::string hash = Util::ConvertMd5(work.text);
  if (std::ranges::count(*GetKnownHashes(work.key), hash) > 0) return;
  record.sent_hashes.insert(record.sent_hashes.begin(), hash);
  WorkLedger::Instance().Put(record);
}

std::vector<std::string> WorkSync::ConfirmedHashes() const {
  std::vector<std::string> hashes;
  for (const WorkRecord& record : WorkLedger::Instance()._model.work_list)
    if (record.kind == _kind && !record.server_hash.empty()) hashes.push_back(record.server_hash);
  return hashes;
}

// What the server has lost counts as sent, not as confirmed. It may have an earlier version of it now.
void WorkSync::Doubt(const std::vector<std::string>& forgotten_hashes) const {
  for (WorkRecord& record : WorkLedger::Instance()._model.work_list) {
    if (record.kind != _kind || std::ranges::count(forgotten_hashes, record.server_hash) == 0) continue;
    std::vector<std::string> had = std::exchange(record.former_hashes, {});
    had.push_back(std::exchange(record.server_hash, ""));
    record.sent_hashes.insert(record.sent_hashes.begin(), had.begin(), had.end());
  }
}

bool WorkSync::IsToTake(const ServerWork& work) {
  WorkRecord record = Find(work.key);
  const std::string server_hash = Util::ConvertMd5(work.text);
  const std::string hash = ReadHash(work.key);
  const bool is_own = IsOwn(record, server_hash);
  if (hash.empty()) return record.deleted_hash.empty() || !is_own;
  if (hash != server_hash) return !IsChanged(record, hash) || !is_own;
  Confirm(record, server_hash);
  record.sent_hashes.clear();
  const bool has_pictures = HasPictures(work.key);
  record.is_picture_lost |= !has_pictures;  // made anew here, they are still to be sent
  record.is_picture_due = !has_pictures && !work.pictures.empty();
  WorkLedger::Instance().Put(record);
  return record.is_picture_due;
}

bool WorkSync::Take(const Arrival& arrival) {
  const WorkKey& key = arrival.work.key;
  WorkRecord record = Find(key);
  const std::string server_hash = Util::ConvertMd5(arrival.work.text);
  const std::string hash = ReadHash(key);
  if (!hash.empty() && hash != server_hash && IsChanged(record, hash) && !SetAside(key, GetPath(key)))
    return false;

  bool is_all_there = true;
  if (arrival.pictures.empty()) RemovePicture(GetPicturePath(key));
  for (size_t i = 0; i < arrival.pictures.size(); ++i) {
    const std::string& path = arrival.work.pictures[i].path;
    if (SlotFiles::IsPicture(*arrival.pictures[i])) {
      if (!platform::Storage::WriteFile(path, *arrival.pictures[i])) return false;
    } else {
      is_all_there = false;
      if (hash != server_hash) Remove(path);  // it's of another document
    }
  }
  if (!platform::Storage::WriteFile(GetPath(key), arrival.work.text)) return false;
  Confirm(record, server_hash);
  record.sent_hashes.clear();
  record.deleted_hash.clear();
  record.is_picture_lost = !HasPictures(key);
  record.is_picture_due = record.is_picture_lost && !is_all_there;
  WorkLedger::Instance().Put(record);
  return true;
}

// One by one: a work that the server refuses holds up no other. Without a server all wait for the next start.
Task WorkSync::SendUnconfirmed() {
  for (const WorkKey& key : GetKeys()) {
    if (VekHttp::_is_server_silent) co_return;
    if (!IsToSend(key) || std::ranges::count(_untaken_keys, key) > 0) continue;
    if (ReadHash(key).empty()) {
      co_await Delete(key, true);
    } else {
      Works works = {{key, platform::Storage::ReadFile(GetPath(key)).value_or("")}};
      co_await Send(std::move(works), true);
    }
  }
}

// ---- Works without a slot ---------------------------------------------------------------------

constexpr const char* CAME_ALONG = "_along";  // ends the names of those that another account had

std::string WorkSync::GetAsideFolder() const {
  return VekPath::GetDataPath(std::string(ASIDE_FOLDER) + "/" + _kind);
}

// The document goes last, and the file's name tells it from others of its slot: begun anew, it ends the same.
// One that waits already has all its pictures; those in the slot may be fewer.
bool WorkSync::SetAside(const WorkKey& key, const std::string& document_path, const std::string& mark) const {
  const std::string text = platform::Storage::ReadFile(document_path).value_or("");
  const std::string path = GetAsideFolder() + "/" + std::to_string(key.item_id) + "_" +
                           std::to_string(key.slot_num) + "_" + Util::ConvertMd5(text) + mark;
  if (!VekPath::FileExists(path + ".json") && !Move(GetPicturePath(key), path)) {
    Remove(path);  // half of them
    return false;
  }
  if (!Move(document_path, path + ".json")) return false;
  if (const auto document = Read(text, key, "")) s_waiting_names.push_back(document->name);
  return true;
}

void WorkSync::SetAllAside() {
  for (const WorkKey& key : GetKeys()) {
    SlotFiles::FinishSave(GetPath(key));  // else its picture would go with the document of before
    if (VekPath::FileExists(GetPath(key))) SetAside(key, GetPath(key), CAME_ALONG);
  }
}

bool WorkSync::IsAnythingThere() const {
  return std::ranges::any_of(GetKeys(),
                             [this](const WorkKey& key) { return VekPath::FileExists(GetPath(key)); }) ||
         !VekPath::GetFindFileList(GetAsideFolder(), true, ".*\\.json$").empty();
}

void WorkSync::PlaceWhatWasSetAside() {
  const std::string folder = GetAsideFolder();
  const std::string other_version = " (" + GetTextData("別の版")->text + ")";
  bool is_any_placed = false;
  for (const std::string& file : VekPath::GetFindFileList(folder, true, ".*\\.json$")) {
    const std::string path = folder + "/" + file;
    const std::string text = platform::Storage::ReadFile(path).value_or("");
    const bool is_other_version = !file.ends_with(std::string(CAME_ALONG) + ".json");
    const std::string name_end = is_other_version ? other_version : "";
    WorkKey origin;
    if (std::sscanf(file.c_str(), "%d_%d_", &origin.item_id, &origin.slot_num) != 2) continue;
    std::vector<WorkKey> places = GetKeys();
    std::erase_if(places, [&](const WorkKey& key) { return key.item_id != origin.item_id; });
    std::ranges::stable_partition(places, [&](const WorkKey& key) { return key == origin; });
    const auto read_as = [&](const WorkKey& key) { return Read(text, key, key == origin ? "" : name_end); };
    if (places.empty() || !read_as(origin)) continue;

    // A killed app may have come as far as this already.
    auto place = std::ranges::find_if(places, [&](const WorkKey& key) {
      const auto there = platform::Storage::ReadFile(GetPath(key));
      return there && *there == read_as(key)->text;
    });
    if (place == places.end())
      place = std::ranges::find_if(places,
                                   [this](const WorkKey& key) { return !VekPath::FileExists(GetPath(key)); });
    if (place == places.end()) continue;  // until the user makes room
    const Document document = *read_as(*place);
    if (!platform::Storage::WriteFile(GetPath(*place), document.text)) continue;
    const std::string pictures = path.substr(0, path.size() - std::string_view(".json").size());
    is_any_placed = true;
    if (!Move(pictures, GetPicturePath(*place))) {
      Remove(GetPath(*place));  // it comes with its pictures, at a later start
      continue;
    }
    Remove(pictures);
    Remove(path);
    std::erase(s_waiting_names, read_as(origin)->name);
    if (*place != origin && is_other_version) s_moved_names.push_back(document.name);
  }
  if (is_any_placed) OnUpdated();
}

}  // namespace tovrik
