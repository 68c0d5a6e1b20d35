// Checks of tables as they stand in their files.
#pragma once

#include "content/builder/Report.h"

#include <boost/json.hpp>

#include <map>
#include <string>
#include <string_view>

namespace builder {

using TableRows = std::map<std::string, boost::json::array>;  // by table

// A column that names a row of another table, by its key column.
struct Reference {
  std::string_view column;
  std::string_view table;
  std::string_view key;
};
std::string Place(const std::string& table, size_t row);  // as people count

// Dates exist, and no key comes twice. False when a row fails.
bool CheckRows(const std::string& table, const boost::json::array& rows, Report& report);

// What columns with several entries name: unlocks, texts, and the parts of poses.
void CheckLists(const TableRows& tables, Report& report);

}  // namespace builder
