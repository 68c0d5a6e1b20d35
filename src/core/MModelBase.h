// What all master tables share: read-only rows, from files that are downloaded or built in.
#pragma once

#include "engine/data/Json.h"

#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

namespace tovrik {

// Rows say otherwise where they have to, by members of the same name.
struct MModelBase {
  static constexpr bool HAS_UNIQUE_KEY = false;  // a second row with the same key is an error
  void Setup() {}                                // after reading
  bool IsReleased() const { return true; }       // others aren't found yet
  BOOST_DESCRIBE_CLASS(MModelBase, (), (), (), ())
};

// The fields of a row, which are the keys in its file.
#define MODEL_FIELDS(Row, ...) BOOST_DESCRIBE_CLASS(Row, (::tovrik::MModelBase), (__VA_ARGS__), (), ())

// The whole text of a table; none and an error line when it isn't there.
std::optional<std::string> ReadLocalTable(const std::string& resource);
std::optional<std::string> ReadInstalledTable(const std::string& install_path, const std::type_info& manager);
// Of a damaged one, so that it is fetched anew.
void DeleteInstalledTable(const std::string& install_path);

// The rows of a table file. Throws JsonError for a damaged one. It is made for each row class by TABLE_ROWS
// in "MTableRows.h".
template <class Row>
std::vector<Row> ReadRows(const std::string& text);

class MModelMgrBase {
 public:
  virtual ~MModelMgrBase() = default;
  virtual std::string _local_file_path() const { return ""; }    // a built-in text
  virtual std::string _install_file_path() const { return ""; }  // below the install folder
  virtual void ClearAll() = 0;
  // Throws JsonError for a damaged file, which is deleted if it was downloaded.
  virtual void Load() = 0;

 protected:
  template <class Row>
  std::vector<Row> LoadLocalData() {
    ClearAll();
    return Decode<Row>(ReadLocalTable(_local_file_path()), _local_file_path());
  }
  template <class Row>
  std::vector<Row> LoadInstallData() {
    ClearAll();
    try {
      return Decode<Row>(ReadInstalledTable(_install_file_path(), typeid(*this)), _install_file_path());
    } catch (const engine::JsonError&) {
      DeleteInstalledTable(_install_file_path());
      throw;
    }
  }

  bool _is_force_use_local_faile = false;

 private:
  template <class Row>
  static std::vector<Row> Decode(const std::optional<std::string>& text, const std::string& path) {
    if (!text) return {};
    try {
      return ReadRows<Row>(*text);
    } catch (const engine::JsonError& error) {
      throw error.Inside(path);
    }
  }
};

}  // namespace tovrik
