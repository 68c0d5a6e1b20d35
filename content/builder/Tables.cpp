/*
 * Loads a world's JSON tables, checks them and gathers the text of each file to install. A table's
 * text is parsed into rows, the rows are checked, and a reader class must accept the text before
 * either form is kept: `_rows` for the later checks, `_files` for installing. The constructor
 * loads all the tables before it compares them, since a reference can be looked up only once the
 * table it points at is there. Faults in the world's files go to the Report and the work goes on,
 * so one run can tell many. MergeTexts works apart from the tables and returns its result as JSON
 * text.
 */
#include "content/builder/Tables.h"

#include "content/builder/RowChecks.h"
#include "engine/assets/Resources.h"
#include "platform/Storage.h"
#include "shared/ContestRounds.h"
#include "shared/Languages.h"
#include "src/content/MTable.h"
#include "src/core/Localization.h"
#include "src/social/uncalled/SNSHashTagListDialog.h"
#include "src/social/uncalled/SNSReportDialog.h"

#include <algorithm>
#include <ctime>
#include <set>

namespace builder {

namespace json = boost::json;

namespace {

// Zero and less name none.
constexpr Reference REFERENCES[] = {
    {"brand_id", "m_brand", "brand_id"},
    {"series_id", "m_series", "series_id"},
    {"title_id", "m_title", "title_id"},
    {"zr_package_id", "m_zr_package", "id"},
    {"product_link_id", "m_product_link", "product_link_id"},
    {"release_item_id", "m_release_item", "release_item_id"},
    {"release_item_data_id", "m_release_item_data", "release_item_data_id"},
    {"gallery_base_id", "m_gallery_base", "gallery_base_id"},
    {"mission_cnt_id", "m_mission_cnt", "mission_cnt_id"},
};

// Decides by the column's name alone whether an id points into m_text. That table is left out
// because its own text_id would match the ending and be checked against itself. reaction_text_id
// has the same ending, so it must be refused before the endings are tried.
bool NamesText(const std::string& table, std::string_view column) {
  if (table == "m_text" || column == "reaction_text_id") return false;
  if (column == "title_id") return table == "m_contest" || table == "m_login_bonus";  // elsewhere a work
  return column.ends_with("name_id") || column.ends_with("description_id") || column.ends_with("text_id");
}

// An empty string, 0 and -1 name nothing, nor does a null, a boolean or a list. Numbers are read
// as double so that whole and broken ones go the same way.
bool IsNone(const json::value& id) {
  if (id.is_string()) return id.as_string().empty();
  return !id.is_number() || id.to_number<double>() <= 0;
}

// Callers use as_object() on the rows without asking, so a row of another kind is refused here. An
// empty list passes.
json::array ReadRows(const std::string& text) {
  const json::value document = engine::ParseJson(text);
  const json::value* rows = document.is_object() ? document.as_object().if_contains("record_data") : nullptr;
  if (rows == nullptr || !rows->is_array()) throw engine::JsonError("there is no list \"record_data\"");
  for (const json::value& row : rows->as_array())
    if (!row.is_object()) throw engine::JsonError("a row is no object");
  return rows->as_array();
}

// A text that one language has, all must have.
void CheckLanguages(const json::object& row, const std::string& place, Report& report) {
  // A column that is absent, null or no string counts as lacking, just like an empty text.
  const auto has = [&](const tovrik::SpokenLanguage& language) {
    const json::value* text = row.if_contains(language.text_column);
    return text != nullptr && text->is_string() && !text->as_string().empty();
  };
  // A row without text in any language passes. With text in one column and none in two others, the
  // report names those two, parted by a comma.
  if (std::ranges::none_of(tovrik::LANGUAGES, has)) return;
  std::string missing;
  for (const tovrik::SpokenLanguage& language : tovrik::LANGUAGES)
    if (!has(language)) missing += (missing.empty() ? "" : ", ") + std::string(language.text_column);
  const json::value* key = row.if_contains("key");
  if (!missing.empty())
    report.Add(place, (key ? json::serialize(*key) + ": " : "") + "there is no " + missing);
}

}  // namespace

void Tables::Load(MAnyTable& manager, const std::filesystem::path& folder, Report& report) {
  const std::string install_path = manager._install_file_path();
  const std::string table = std::filesystem::path(install_path).stem();
  const std::string place = "tables/" + table + ".json";
  const auto text = platform::Storage::ReadFile(folder / (table + ".json"));
  if (!text) return report.Add(place, "is missing");
  // Remembered so that the catch below can tell whether the checks have already reported something
  // about this table.
  const size_t faults = report.Count();
  try {
    json::array rows = ReadRows(*text);
    CheckRows(table, rows, report);
    std::string installed = *text;
    if (table == "m_contest") {
      // The contests may be changed here according to the present time, so their file is
      // serialized from the rows again. The other tables are installed with the text just as it
      // was read. CheckRows comes earlier and sees the contests as the world has them.
      ContinueContests(rows, std::time(nullptr));
      installed = json::serialize(json::object{{"record_data", rows}});
    }
    // A column that the manager doesn't know is reported but stops nothing: the table is still
    // read and kept.
    const std::vector<std::string> columns = manager.Columns();
    for (size_t i = 0; i < rows.size(); ++i)
      for (const auto& [column, value] : rows[i].as_object())
        if (std::ranges::find(columns, column) == columns.end())
          report.Add(Place(table, i), "unknown column " + std::string(column));
    // Stands before the two assignments, so a table that fails here leaves nothing in `_rows` or
    // `_files`.
    manager.Read(installed);
    _rows[table] = std::move(rows);
    _files[install_path] = std::move(installed);
  } catch (const std::exception& error) {
    if (report.Count() == faults) report.Add(place, error.what());  // else its rows have said why
  }
}

// For lists that have no manager among the master tables. Parsing into File is only a test of the
// text, and its result is dropped. Unknown columns aren't looked for here.
template <class File>
void Tables::LoadList(const std::filesystem::path& folder, Report& report) {
  const std::string table = std::filesystem::path(File::PATH).stem();
  const std::string place = "tables/" + table + ".json";
  const auto text = platform::Storage::ReadFile(folder / (table + ".json"));
  if (!text) return report.Add(place, "is missing");
  try {
    json::array rows = ReadRows(*text);
    CheckRows(table, rows, report);
    engine::FromJson<File>(*text);
    _rows[table] = std::move(rows);
    _files[File::PATH] = *text;
  } catch (const std::exception& error) {
    report.Add(place, error.what());
  }
}

Tables::Tables(const std::filesystem::path& folder, Report& report) {
  for (MAnyTable* table : _tables.All()) Load(*table, folder, report);
  LoadList<SNSHashTagListDialog::LocalHashTagFile>(folder, report);
  LoadList<SNSReportDialog::NotSuitableDataFile>(folder, report);
  CheckReferences(report);
  CheckLists(_rows, report);
  // Must come after CheckReferences. The brackets add an empty m_text if that table failed to
  // load, and CheckReferences would then take it for loaded and report every text id as unknown.
  const json::array& texts = _rows["m_text"];
  for (size_t i = 0; i < texts.size(); ++i) CheckLanguages(texts[i].as_object(), Place("m_text", i), report);
}

void Tables::CheckReferences(Report& report) const {
  // The ids of a table are gathered once, when first asked for, and kept by table and key column.
  // The views used as keys point to constants, so they outlast the map.
  std::map<std::pair<std::string_view, std::string_view>, std::set<std::string>> known;
  const auto exists = [&](std::string_view table, std::string_view key, const json::value& id) {
    auto [ids, is_new] = known.try_emplace({table, key});
    const auto rows = _rows.find(std::string(table));
    if (rows == _rows.end()) return true;  // that table's own fault has been told
    if (is_new)
      for (const json::value& row : rows->second)
        if (const json::value* value = row.as_object().if_contains(key))
          ids->second.insert(json::serialize(*value));
    // Ids are compared in their serialized form, so the number 12 doesn't match the string "12".
    return ids->second.contains(json::serialize(id));
  };
  for (const auto& [table, rows] : _rows)
    for (size_t i = 0; i < rows.size(); ++i)
      for (const auto& [column, id] : rows[i].as_object()) {
        if (IsNone(id)) continue;
        if (NamesText(table, column)) {
          if (!exists("m_text", "text_id", id))
            report.Add(Place(table, i), std::string(column) + ": there is no text " + json::serialize(id),
                       "m_text " + json::serialize(id));
          // A text column must not go on to REFERENCES: the title_id of m_contest is a text and
          // would be looked for in m_title as well.
          continue;
        }
        for (const Reference& reference : REFERENCES)
          if (column == reference.column && !exists(reference.table, reference.key, id))
            report.Add(Place(table, i),
                       std::string(column) + ": there is no " + json::serialize(id) + " in " +
                           std::string(reference.table),
                       std::string(reference.table) + " " + json::serialize(id));
      }
}

// The built-in rows come first, then the world's are laid over them by key. Built-in keys A and B
// with B and C from the world give A, the world's B, and C. A world without such a file is no
// fault and gets the built-in texts.
std::string MergeTexts(const std::filesystem::path& folder, const std::string& name, Report& report) {
  const std::string place = "texts/" + name + ".json";
  const auto built_in = engine::Resources::Load<engine::TextFile>(name);
  // Outside the try, so a fault in the built-in text reaches the caller as an exception and not
  // the report.
  json::array rows = built_in ? ReadRows(built_in->text) : json::array();
  if (const auto text = platform::Storage::ReadFile(folder / (name + ".json"))) try {
      for (const json::value& added : ReadRows(*text)) {
        const std::string key = engine::FromJson<LocalizationTableStringModel>(json::serialize(added)).key;
        if (key.empty()) throw engine::JsonError("a row has no key");
        if (name == "LocalizeString") CheckLanguages(added.as_object(), place, report);
        const auto same = std::find_if(rows.begin(), rows.end(), [&](const json::value& row) {
          return row.as_object().contains("key") && row.at("key") == json::value(key);
        });
        // The world's row replaces the old one whole, in the same position: languages it lacks are
        // not filled from the built-in row. If the world has a key twice, the later row wins.
        if (same == rows.end())
          rows.push_back(added);
        else
          *same = added;
      }
    } catch (const std::exception& error) {
      // Rows merged before the bad one stay in the result, and those after it are not read.
      report.Add(place, error.what());
    }
  return json::serialize(json::object{{"record_data", std::move(rows)}});
}

}  // namespace builder
