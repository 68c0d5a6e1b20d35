#include "src/photo/Album.h"

#include "src/app/VekApp.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilFile.h"

#include <regex>

namespace tovrik {

namespace {

DateTime DateOf(const PhotographingData& data) {
  try {
    return DateTime::Parse(data.photographing_date);
  } catch (const std::invalid_argument&) {
    return {};
  }
}

auto& NamesFor(auto& favorites, const AlbumEntry& entry) {
  return entry.data.IsPhotoData() ? favorites.photo_name_list : favorites.movie_name_list;
}

bool IsWhole(const std::string& name) {
  return VekPath::ExistFile(Screenshot::GetPhotographingDataFilePath(name)) &&
         std::ranges::any_of(std::array{".png", ".jpg", ".mp4"}, [&name](const char* extension) {
           return VekPath::ExistFile(Screenshot::GetFilePath(name + extension));
         });
}

}  // namespace

std::vector<Album::Entry> Album::Read() {
  std::vector<Entry> entries;
  for (const std::string& file :
       VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, "\\.json$")) {
    const std::string name = VekPath::GetFileNameWithoutExtension(file);
    const auto data = Screenshot::ReadPhotographingData(name);
    // Deleting an entry deletes the files that its record names.
    if (!data || data->file_name != name || !VekPath::IsPlainFileName(data->GetFileName())) continue;
    const DateTime date = DateOf(*data);
    entries.push_back(std::make_shared<AlbumEntry>(std::move(*data), date));
  }
  std::ranges::sort(entries, [](const Entry& a, const Entry& b) {
    return std::tie(a->date, a->Name()) > std::tie(b->date, b->Name());
  });
  return entries;
}

bool Album::Delete(const AlbumEntry& entry) {
  const auto is_gone = [](const std::string& path) {
    return VekPath::FileDelete(path).status_code != VekPath::FILE_STATUS_CODE::FAILURE;
  };
  // As long as there is a record, the entry is in the album and needs the others.
  if (!is_gone(Screenshot::GetPhotographingDataFilePath(entry.Name()))) return false;
  is_gone(entry.MediaPath());
  is_gone(Screenshot::GetPhotographingThumbnailFilePath(entry.Name()));
  return true;
}

void Album::ClearUp() {
  static const std::regex PATTERN("(tmb_)?(" + Screenshot::FILENAME_PREFIX + R"(\d{17})\.\w+(\.new)?)");
  for (const std::string& file :
       VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, "")) {
    std::smatch parts;
    if (!std::regex_match(file, parts, PATTERN) || (!parts[3].matched && IsWhole(parts[2]))) continue;
    VekDbg::Log("album : " + file + " belongs to no entry");
    VekPath::FileDelete(Screenshot::GetFilePath(file));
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
  for (const Album::Entry& entry : entries) removed += std::erase(NamesFor(_data, *entry), entry->Name());
  if (removed > 0) Save();
}

void AlbumFavorites::Save() const {
  if (!WriteSavedRecord(_data, Screenshot::GetFavoritePhotoDataPath(), "お気に入りを保存"))
    SavedText::TellThatItDoesNotLast();
}

}  // namespace tovrik
