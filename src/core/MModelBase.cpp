/*
 * Reads the text of a data table, either from the app's resources or from an installed file, and
 * deletes installed ones. A table that can't be found gives nullopt, so the caller can turn to
 * another source.
 */
#include "src/core/MModelBase.h"

#include "engine/assets/Resources.h"
#include "platform/Storage.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"

#include <boost/core/demangle.hpp>

namespace tovrik {

std::optional<std::string> ReadLocalTable(const std::string& resource) {
  const auto file = engine::Resources::Load<engine::TextFile>(resource);
  return file ? std::optional(file->text) : std::nullopt;
}

std::optional<std::string> ReadInstalledTable(const std::string& install_path,
                                              const std::type_info& manager) {
  const std::string path = VekPath::GetInstallDataPath(install_path);
  const std::string name = boost::core::demangle(manager.name());
  // Logs the class without its namespace: "tovrik::X" gives "X". If there is no colon, rfind gives
  // npos, and npos + 1 is 0, so the whole name stays.
  VekDbg::LogFormat("{0}  Load Install Data Path : {1}", {name.substr(name.rfind(':') + 1), path});
  auto text = platform::Storage::ReadFile(path);
  if (text)
    VekDbg::Log(*text);
  else
    VekDbg::LogError("MModelMgrBase.LoadInstallData:ファイルがインストールされていません:" + install_path +
                     "\nLoadPath:" + path);
  return text;
}

void DeleteInstalledTable(const std::string& install_path) {
  VekPath::FileDelete(VekPath::GetInstallDataPath(install_path));
}

}  // namespace tovrik
