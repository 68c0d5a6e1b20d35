// The master tables of a world.
#pragma once

#include "content/builder/Report.h"
#include "src/content/MasterTables.h"

#include <boost/json.hpp>

#include <filesystem>
#include <map>
#include <string>

namespace builder {

using namespace tovrik;

// Reads and checks them: each must be there and fit its rows' class, and what a row refers to must exist.
class Tables {
 public:
  Tables(const std::filesystem::path& folder, Report& report);

  template <class Manager>
  const typename Manager::List& Rows() const {
    return _tables.Get<Manager>().GetList();
  }
  // The files to install, by their paths below the install folder.
  const std::map<std::string, std::string>& Files() const { return _files; }

 private:
  void Load(MAnyTable& manager, const std::filesystem::path& folder, Report& report);
  // Of what is no master table.
  template <class File>
  void LoadList(const std::filesystem::path& folder, Report& report);
  void CheckReferences(Report& report) const;

  MasterTables _tables;
  std::map<std::string, std::string> _files;
  std::map<std::string, boost::json::array> _rows;  // by table
};

// The texts of the app's screens with those that the world adds or says otherwise, as the app installs them.
// `name` is "LocalizeString" or "LocalizeImage".
std::string MergeTexts(const std::filesystem::path& folder, const std::string& name, Report& report);

}  // namespace builder
