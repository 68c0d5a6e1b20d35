// Master tables: records by id, read once from the installed data.
#pragma once

#include "engine/data/Json.h"

#include <optional>
#include <string>
#include <vector>

namespace tovrik {

struct MModelBase {
  virtual ~MModelBase() = default;
  BOOST_DESCRIBE_CLASS(MModelBase, (), (), (), ())
};

// The whole text of a table; none and an error line when it isn't there.
std::optional<std::string> ReadLocalTable(const std::string& resource);
std::optional<std::string> ReadInstalledTable(const std::string& install_path, const std::string& manager);

// A table file is an object whose `record_data` holds the rows.
template <class Row>
struct MTableFile {
  std::vector<Row> record_data;
  BOOST_DESCRIBE_CLASS(MTableFile, (), (record_data), (), ())
};

class MModelMgrBase {
 public:
  virtual ~MModelMgrBase() = default;
  virtual std::string _local_file_path() const { return ""; }    // a built-in text
  virtual std::string _install_file_path() const { return ""; }  // below the install folder
  virtual void ClearAll() = 0;
  virtual void Load() = 0;

 protected:
  template <class Row>
  std::vector<Row> LoadLocalData() {
    ClearAll();
    const auto text = ReadLocalTable(_local_file_path());
    return text ? engine::FromJson<MTableFile<Row>>(*text).record_data : std::vector<Row>();
  }
  template <class Row>
  std::vector<Row> LoadInstallData() {
    ClearAll();
    const auto text = ReadInstalledTable(_install_file_path(), typeid(*this).name());
    return text ? engine::FromJson<MTableFile<Row>>(*text).record_data : std::vector<Row>();
  }

  bool _is_force_use_local_faile = false;
};

}  // namespace tovrik
