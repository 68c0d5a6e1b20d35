#include "src/works/SlotFiles.h"

#include "platform/Storage.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilHash.h"

#include <boost/algorithm/string/replace.hpp>

namespace tovrik {

std::string SlotFiles::GetImagePath(const std::string& document_path) {
  return boost::replace_last_copy(document_path, ".json", ".jpg");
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
  const auto bytes = std::make_shared<std::string>();
  _tasks.push_back(CoroutineHandler::StartStaticCoroutine(
      Util::DownloadResourceImage(url, [bytes](const std::string& picture) { *bytes = picture; })));
  return bytes;
}

bool PictureDownloads::IsEnd() const {
  return std::ranges::none_of(_tasks, &TaskHandle::IsRunning);
}

}  // namespace tovrik
