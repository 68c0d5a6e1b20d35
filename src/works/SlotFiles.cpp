/*
 * Stores a document and its picture as a pair that survives a kill at any step, and reads or
 * fetches pictures for rooms and dioramas. Save writes both into a folder beside the slot, and
 * FinishSave moves them into place; it can run again after an interruption. Downloads run side by
 * side and fill buffers that the caller holds.
 */
#include "src/works/SlotFiles.h"

#include "engine/base/Workers.h"
#include "engine/graphics/ForeignPicture.h"
#include "platform/Storage.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilHash.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/replace.hpp>

#include <atomic>
#include <filesystem>

namespace tovrik {

namespace fs = std::filesystem;

// Changes the last ".json" alone: "a.json/b_3.json" gives "a.json/b_3.jpg".
std::string SlotFiles::GetImagePath(const std::string& document_path) {
  return boost::replace_last_copy(document_path, ".json", ".jpg");
}

bool SlotFiles::IsPicture(std::string_view bytes) {
  return engine::CanDecodeForeign(bytes);
}

bool SlotFiles::HasPicture(const std::string& path) {
  return IsPicture(platform::Storage::ReadFile(path).value_or(""));
}

bool SlotFiles::HaveAllPictures(const std::vector<std::string>& paths) {
  // Atomic, because several workers may clear it. Once it is false, the remaining pictures are
  // neither read nor decoded. An empty list gives true.
  std::atomic<bool> are_there = true;
  engine::ShareWork(paths.size(), [&](size_t i) {
    if (are_there && !HasPicture(paths[i])) are_there = false;
  });
  return are_there;
}

namespace {

// Where a slot's files are written.
std::string GetSavingFolder(const std::string& document_path) {
  // For "x/b_3.json" the folder is "x/b_3", and the document is written to "x/b_3/b_3.json".
  return boost::erase_last_copy(document_path, ".json");
}

std::string GetSavingPath(const std::string& document_path) {
  return GetSavingFolder(document_path) + "/" + VekPath::GetFileName(document_path);
}

}  // namespace

bool SlotFiles::Save(const std::string& document_path, const Writer& write_picture,
                     const Writer& write_document) {
  // An earlier save that was cut short is completed or cleared first, so its files can't mix with
  // the new ones.
  FinishSave(document_path);
  const std::string path = GetSavingPath(document_path);
  // The document comes last: once it is there, both are whole.
  if (write_picture(GetImagePath(path)) && write_document(path)) return FinishSave(document_path);
  std::error_code ignored;
  fs::remove_all(GetSavingFolder(document_path), ignored);
  return false;
}

bool SlotFiles::FinishSave(const std::string& document_path) {
  const std::string path = GetSavingPath(document_path);
  const bool is_whole = VekPath::FileExists(path);
  std::error_code error;
  std::error_code ignored;
  if (is_whole) {
    // The picture must move before the document. After a kill in between, the document still marks
    // the folder as whole, and the next call moves it. The other way round, the picture would be
    // deleted with the folder.
    fs::rename(GetImagePath(path), GetImagePath(document_path), ignored);  // it may be there already
    fs::rename(path, document_path, error);
  }
  fs::remove_all(GetSavingFolder(document_path), ignored);
  return is_whole && !error;
}

std::string SlotFiles::ReadImage_Base64(const std::string& folder, const std::string& file_name) {
  if (!VekPath::IsPlainFileName(file_name)) return "";
  return Util::ToBase64(platform::Storage::ReadFile(folder + "/" + file_name).value_or(""));
}

WebApi_ZRDioramaSave::ZRDioramaImgSaveData SlotFiles::ReadImage(const std::string& document_path) {
  const std::string path = GetImagePath(document_path);
  return {.img_base64 = Util::ToBase64(platform::Storage::ReadFile(path).value_or("")),
          .original_file_name = VekPath::GetFileName(path)};
}

PictureDownloads::Bytes PictureDownloads::Start(const std::string& url) {
  // The callback shares the buffer, so it stays valid whichever of the two holders lets go first.
  const auto bytes = std::make_shared<std::string>();
  _tasks.push_back(CoroutineHandler::StartStaticCoroutine(
      Util::DownloadResourceImage(url, [bytes](const std::string& picture) { *bytes = picture; })));
  return bytes;
}

bool PictureDownloads::IsEnd() const {
  // True at once when nothing was started, so a room without pictures doesn't wait.
  return std::ranges::none_of(_tasks, &TaskHandle::IsRunning);
}

}  // namespace tovrik
