// Master tables as a device has them after its first download.
#pragma once

#include "platform/Storage.h"
#include "src/content/MDataMgr.h"
#include "src/content/MTable.h"
#include "tests/app/FreshDevice.h"

#include <map>
#include <vector>

namespace tovrik {

class Master : FreshDevice {
 public:
  // Rows by the name of their table, as JSON without the brackets around them. The other tables are empty.
  using Rows = std::initializer_list<std::pair<const std::string, std::string>>;

  Master(Rows rows = {}) { Load(rows); }
  ~Master() { MDataMgr::DropForTest(); }

  void Load(Rows rows) {
    std::map<std::string, std::string> tables(rows);
    for (const std::string& name : Names()) Write(name, R"({"record_data":[)" + tables[name] + "]}");
    MDataMgr::Instance().StartupLoad();
  }
  static std::vector<std::string> Names() {
    const MasterTables tables;
    std::vector<std::string> names;
    for (const MAnyTable* table : tables.Startup())
      names.push_back(std::filesystem::path(table->_install_file_path()).stem());
    return names;
  }
  static std::string PathOf(const std::string& name) {
    return VekPath::GetInstallDataPath("mdata/" + name + ".json");
  }
  static void Write(const std::string& name, const std::string& text) {
    platform::Storage::WriteFile(PathOf(name), text);
  }
  const MDataMgr* operator->() const { return &MDataMgr::Instance(); }
};

// The values of a field of several rows, each followed by a blank.
template <class List, class Row, class Field>
std::string Values(const List& rows, Field Row::*field) {
  std::string values;
  for (const auto& row : rows) values += std::to_string((*row).*field) + " ";
  return values;
}

}  // namespace tovrik
