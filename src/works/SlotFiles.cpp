#include "src/works/SlotFiles.h"

#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilFile.h"
#include "src/core/util/UtilHash.h"

#include <boost/algorithm/string/replace.hpp>

namespace tovrik {

std::string SlotFiles::GetImagePath(const std::string& document_path) {
  return boost::replace_last_copy(document_path, ".json", ".jpg");
}

bool SlotFiles::WriteImage(const std::string& path, const std::string& picture) {
  const std::string image_path = GetImagePath(path);
  return picture.empty() ? Util::DeleteFile(image_path) : platform::Storage::WriteFile(image_path, picture);
}

void SlotFiles::Delete(const std::string& path) {
  Util::DeleteFile(path);
  Util::DeleteFile(GetImagePath(path));
}

std::string SlotFiles::ReadImage_Base64(const std::string& folder, const std::string& file_name) {
  if (!VekPath::IsPlainFileName(file_name)) return "";
  return Util::ToBase64(platform::Storage::ReadFile(folder + "/" + file_name).value_or(""));
}

PictureDownloads::Bytes PictureDownloads::Start(const std::string& url) {
  const auto bytes = std::make_shared<std::string>();
  _tasks.push_back(CoroutineHandler::StartStaticCoroutine(
      Util::DownloadResourceImage(url, [bytes](const std::string& picture) { *bytes = picture; })));
  return bytes;
}

bool PictureDownloads::IsEnd() const {
  return std::ranges::none_of(_tasks, &TaskHandle::IsRunning);
}

}  // namespace tovrik
