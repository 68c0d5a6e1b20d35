/*
 * Turns the records in the photographing folder into album entries and keeps the list of
 * favourites. Read() goes through a cache that lives as long as the app and parses a record again
 * only when its file has changed. A record that can't be used is replaced by a bare one if its
 * photo or movie is there. Delete() removes the medium before the rest, so that whatever an
 * interruption leaves behind can be recognised by ClearUp() as belonging to nothing. The
 * favourites are names, in one list for photos and one for movies.
 */
#include "src/photo/Album.h"

#include "src/app/VekApp.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilFile.h"
#include "src/figure/ZRDiorama.h"
#include "src/figure/ZRPhotoDecorationModel.h"

#include <filesystem>
#include <regex>

namespace tovrik {

namespace {

// A date that can't be parsed gives the default one, which puts the entry at the end of Read()'s
// list instead of losing it.
DateTime DateOf(const PhotographingData& data) {
  try {
    return DateTime::Parse(data.photographing_date);
  } catch (const std::invalid_argument&) {
    return {};
  }
}

// The list is const when the favourites are, so Contains() can use this as well as Add() and
// Remove().
auto& NamesFor(auto& favorites, const AlbumEntry& entry) {
  return entry.data.IsPhotoData() ? favorites.photo_name_list : favorites.movie_name_list;
}

// The photo or movie of that name; "" when there is none.
std::string FindMedium(const std::string& name) {
  // The order decides when several exist: a .png wins over a .jpg, and both over an .mp4.
  for (const char* extension : {".png", ".jpg", ".mp4"})
    if (const std::string path = Screenshot::GetFilePath(name + extension); VekPath::ExistFile(path))
      return path;
  return "";
}

// For one that has lost its record: it isn't lost with it.
void SaveBareRecord(const std::string& path) {
  Screenshot::CreateAndSavePhotoDataFile(Screenshot::CreatePhotographingData(
      *ZRDiorama::Create(), ZRPhotoDecorationModel(), path, false, false, false));
}

std::shared_ptr<PhotographingData> ReadRecord(const std::string& name) {
  auto data = Screenshot::ReadPhotographingData(name);
  // Deleting an entry deletes the files that its record names.
  const bool is_fine = data && data->file_name == name && VekPath::IsPlainFileName(data->GetFileName());
  return is_fine ? data : nullptr;
}

// None for a damaged one that has nothing beside it.
Album::Entry ReadEntry(const std::string& name) {
  auto data = ReadRecord(name);
  // The medium is looked for only when the record failed. The new record is read back through the
  // same checks, so null is still possible.
  if (const std::string medium = data ? "" : FindMedium(name); !medium.empty()) {
    SaveBareRecord(medium);
    data = ReadRecord(name);
  }
  if (!data) return nullptr;
  const DateTime date = DateOf(*data);
  return std::make_shared<AlbumEntry>(std::move(*data), date);
}

// An album of thousands is opened often, and seldom changes: a record that was read stays until its file is
// another one.
Album::Entry RememberEntry(const std::string& name) {
  struct Known {
    std::filesystem::file_time_type time;
    uintmax_t size = 0;
    Album::Entry entry;
  };
  static std::unordered_map<std::string, Known> s_known;
  const std::string path = Screenshot::GetPhotographingDataFilePath(name);
  std::error_code error;
  // With an error code these don't throw when the record is gone; the error then forces a new read
  // below.
  const auto time = std::filesystem::last_write_time(path, error);
  const uintmax_t size = std::filesystem::file_size(path, error);
  // A path seen for the first time gets an empty Known, whose null entry leads to the read.
  Known& known = s_known[path];
  if (!known.entry || error || known.time != time || known.size != size)
    known = {time, size, ReadEntry(name)};
  return known.entry;
}

}  // namespace

std::vector<Album::Entry> Album::Read() {
  std::vector<Entry> entries;
  for (const std::string& file :
       VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, "\\.json$"))
    if (Entry entry = RememberEntry(VekPath::GetFileNameWithoutExtension(file)))
      entries.push_back(std::move(entry));
  std::ranges::sort(entries, [](const Entry& a, const Entry& b) {
    // Both sides are compared with greater-than, so equal dates are ordered by name, also
    // descending: "b" comes before "a". This keeps the order the same from one read to the next.
    return std::tie(a->date, a->Name()) > std::tie(b->date, b->Name());
  });
  return entries;
}

// The medium goes first: if that fails, the record and the thumbnail haven't been touched and the
// entry is still whole.
bool Album::Delete(const AlbumEntry& entry) {
  const auto is_gone = [](const std::string& path) {
    return VekPath::FileDelete(path).status_code != VekPath::FILE_STATUS_CODE::FAILURE;
  };
  // What is left without it goes at the next start.
  if (!is_gone(entry.MediaPath())) return false;
  is_gone(Screenshot::GetPhotographingDataFilePath(entry.Name()));
  is_gone(Screenshot::GetPhotographingThumbnailFilePath(entry.Name()));
  return true;
}

void Album::ClearUp() {
  // Group 2 is the entry's name and group 3 the ending of an unfinished file. "tmb_", the prefix,
  // 17 digits and ".png.new" gives the prefix with the digits as group 2 and ".new" as group 3.
  // Files with other names are left alone.
  static const std::regex PATTERN("(tmb_)?(" + Screenshot::FILENAME_PREFIX + R"(\d{17})\.\w+(\.new)?)");
  for (const std::string& file :
       VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, "")) {
    std::smatch parts;
    if (!std::regex_match(file, parts, PATTERN)) continue;
    // A ".new" file counts as having no medium, so it is deleted even when its entry is complete.
    const std::string medium = parts[3].matched ? "" : FindMedium(parts[2]);
    if (medium.empty()) {
      VekDbg::Log("album : " + file + " belongs to no entry");
      VekPath::FileDelete(Screenshot::GetFilePath(file));
    } else if (!VekPath::ExistFile(Screenshot::GetPhotographingDataFilePath(parts[2]))) {
      // The thumbnail may lead here as well as the medium; once the record is written, the other
      // one finds it.
      SaveBareRecord(medium);
    }
  }
}

// ---- Favourites -------------------------------------------------------------------------------

void AlbumFavorites::Load() {
  _data = VekApp::LoadFavoritePhotoData();
}

bool AlbumFavorites::Contains(const AlbumEntry& entry) const {
  return std::ranges::count(NamesFor(_data, entry), entry.Name()) > 0;
}

void AlbumFavorites::Add(const AlbumEntry& entry) {
  Util::AddList_NoDuplication(NamesFor(_data, entry), entry.Name());
  Save();
}

void AlbumFavorites::Remove(const std::vector<Album::Entry>& entries) {
  size_t removed = 0;
  // Names that aren't in the list count 0, so removing entries that were no favourites writes
  // nothing.
  for (const Album::Entry& entry : entries) removed += std::erase(NamesFor(_data, *entry), entry->Name());
  if (removed > 0) Save();
}

void AlbumFavorites::Save() const {
  // The change stays in memory after a failed write, so it holds until the app ends.
  if (!WriteSavedRecord(_data, Screenshot::GetFavoritePhotoDataPath(), "お気に入りを保存"))
    SavedText::TellThatItDoesNotLast();
}

}  // namespace tovrik
