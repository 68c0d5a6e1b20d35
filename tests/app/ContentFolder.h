// What a data server hands out, written by tests.
#pragma once

#include "platform/Storage.h"
#include "shared/Languages.h"
#include "src/content/DLFileInfoList.h"
#include "src/core/util/UtilHash.h"

#include <map>
#include <string>

namespace tovrik {

// Names are hashed with the present content key.
class ContentFolder {
 public:
  explicit ContentFolder(std::filesystem::path folder) : _folder(std::move(folder)) {}

  const std::filesystem::path& Path() const { return _folder; }
  // How the list names a file of the common folder.
  static std::string Name(const std::string& path) { return "common/" + Util::ConvertMd5Path(path); }

  void Put(const std::string& path, const std::string& bytes, bool is_default_install = true) {
    const std::string name = Name(path);
    platform::Storage::WriteFile(_folder / "hash" / name, bytes);
    _rows[name] = name + "," + Util::ConvertMd5(bytes) + "," + std::to_string(bytes.size()) + "," +
                  (is_default_install ? "1" : "0") + "," + std::to_string(DLFileInfoList::CalcHash(name));
  }
  // Writes the list of all that was put there.
  void Publish(const std::string& version) const {
    std::string list;
    for (const auto& [name, row] : _rows) list += (list.empty() ? "" : "\n") + row;
    WriteForLanguage("web_download_list_android", list);
    WriteForLanguage("ver_data_android.json", R"({"data_ver":")" + version + "\"}");
  }

 private:
  void WriteForLanguage(const std::string& name, const std::string& text) const {
    for (const SpokenLanguage& language : LANGUAGES)
      platform::Storage::WriteFile(_folder / "hash" / language.code / Util::ConvertMd5Path(name), text);
  }

  std::filesystem::path _folder;
  std::map<std::string, std::string> _rows;
};

}  // namespace tovrik
