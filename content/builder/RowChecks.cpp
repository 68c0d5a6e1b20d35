/*
 * Checks rows of JSON tables and adds what it finds to a Report instead of stopping at the first
 * fault. CheckRows looks at one table by itself, for dates and repeated keys; CheckLists needs the
 * tables together, because it follows ids and names from one to another. Cells are read through
 * Text or Number, which turn a missing cell into "" or 0, so the checks needn't ask whether a
 * column exists. A check whose table is absent is passed over. Rows must be JSON objects, since
 * as_object throws on anything else.
 */
#include "content/builder/RowChecks.h"

#include "src/content/FigureTables.h"
#include "src/content/GalleryParam.h"
#include "src/content/MTable.h"
#include "src/core/ItemParam.h"
#include "src/core/util/DateTime.h"

#include <boost/algorithm/string/trim.hpp>
#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <set>

namespace builder {

namespace json = boost::json;

namespace {

// The columns by which rows are told apart. Tables that aren't here have none.
const std::map<std::string_view, std::vector<std::string_view>> KEYS = {
    {"local_hash_tag_list", {"category1", "category2"}},
    {"m_app_sns_reaction_icon", {"reaction_icon_id"}},
    {"m_app_sns_reaction_text", {"reaction_text_id"}},
    {"m_auto_camera", {"auto_camera_id"}},
    {"m_brand", {"brand_id"}},
    {"m_contest", {"contest_id"}},
    {"m_copyright", {"copyright_id"}},
    {"m_exchange", {"exchange_id"}},
    {"m_exchange_shop", {"exchange_item_id"}},
    {"m_gallery_base", {"gallery_base_id"}},
    {"m_gallery_obj", {"gallery_obj_id"}},
    {"m_gallery_view_camera", {"gallery_base_id", "cam_index"}},
    {"m_home_banner", {"home_banner_id"}},
    {"m_honor", {"honor_id"}},
    {"m_individual_notice", {"notice_type_id"}},
    {"m_login_bonus", {"login_bonus_id"}},
    {"m_lotra", {"lotra_id"}},
    {"m_lotra_discount", {"lotra_discount_id"}},
    {"m_mission", {"mission_id"}},
    {"m_mission_cnt", {"mission_cnt_id"}},
    {"m_pass", {"pass_id"}},
    {"m_photo_effect", {"photo_effect_id"}},
    {"m_point", {"point_id"}},
    {"m_product_link", {"product_link_id"}},
    {"m_release_item", {"release_item_id"}},
    {"m_release_item_data", {"release_item_data_id"}},
    {"m_series", {"series_id"}},
    {"m_set_item", {"set_item_id"}},
    {"m_shop", {"shop_item_id"}},
    {"m_shop_banner", {"shop_banner_id"}},
    {"m_sound", {"sound_type", "sound_id"}},
    {"m_sns_not_suitable_data", {"reason_id"}},
    {"m_stamp", {"stamp_id"}},
    {"m_stone", {"stone_id"}},
    {"m_text", {"text_id"}},
    {"m_ticket", {"ticket_id"}},
    {"m_title", {"title_id"}},
    {"m_tutorial", {"tutorial_id"}},
    {"m_tutorial_partial", {"tutorial_id"}},
    {"m_user_lv_exp", {"lv"}},
    {"m_user_lv_reward", {"lv"}},
    {"m_world", {"world_id"}},
    {"m_zr_bg_light", {"zr_package_id", "light_idx"}},
    {"m_zr_package", {"id"}},
    {"m_zr_parts", {"zr_package_id", "zr_parts_idx"}},
    {"m_zr_pose", {"zr_package_id", "zr_pose_id"}},
    {"m_zr_pose_funnel", {"zr_package_id", "zr_pose_funnel_id"}},
};

// Columns that may hold several ids, between commas.
constexpr Reference ID_LISTS[] = {
    {"attachment_release_item_data", "m_release_item_data", "release_item_data_id"},
    {"release_key_item_id", "m_ticket", "ticket_id"},
    {"hash_tag_ids", "m_text", "text_id"},
    {"copyright_ids", "m_copyright", "copyright_id"},
};

// As it would stand between commas; "" for none.
std::string Text(const json::object& row, std::string_view column) {
  // A number and a string with the same digits give the same text: 12 and "12" both become 12.
  // This lets ids be compared between tables that write them differently.
  const json::value* value = row.if_contains(column);
  if (value == nullptr || value->is_null()) return "";
  return value->is_string() ? std::string(value->as_string()) : json::serialize(*value);
}

// Only invalid_argument counts as "no date"; any other exception passes on to the caller.
bool IsDate(const std::string& text) try {
  tovrik::DateTime::Parse(text);
  return true;
} catch (const std::invalid_argument&) {
  return false;
}

// Parts are known by package and name together, so a part of the same name in another package
// doesn't satisfy a pose. The cause given to the report holds both as well: when ten poses of
// package 7 want the same missing part, the first is told in full and the others are added to its
// count.
void CheckPoseParts(const TableRows& tables, Report& report) {
  const auto parts = tables.find("m_zr_parts");
  const auto poses = tables.find("m_zr_pose");
  if (parts == tables.end() || poses == tables.end()) return;
  std::set<std::pair<std::string, std::string>> known;
  for (const json::value& row : parts->second)
    known.emplace(Text(row.as_object(), "zr_package_id"), Text(row.as_object(), "parts_name"));
  for (size_t i = 0; i < poses->second.size(); ++i) {
    const json::object& row = poses->second[i].as_object();
    const std::string package = Text(row, "zr_package_id");
    for (const char* column :
         {"use_ex_parts_name_str", "use_change_parts_name_str", "use_transform_parts_name_str"})
      for (const std::string& part : tovrik::SplitNames(Text(row, column)))
        if (!known.contains({package, part}))
          report.Add(Place("m_zr_pose", i),
                     std::string(column) + ": package " + package + " has no part " + part + " in m_zr_parts",
                     "part " + package + " " + part);
  }
}

// Gives 0 for a column that is missing, null or not a signed integer. Digits in a string count as
// 0 here too, unlike in Text, so callers can't tell these cases from a real 0.
int Number(const json::object& row, std::string_view column) {
  const json::value* value = row.if_contains(column);
  return value != nullptr && value->is_int64() ? static_cast<int>(value->as_int64()) : 0;
}

// Poses and parts belong to users who have unlocked them, if only for nothing.
void CheckUnlocks(const TableRows& tables, Report& report) {
  using tovrik::ItemType::Type;
  // Finds the first row with that id. The pointer leads into tables, so it holds only as long as
  // the rows there stay unchanged.
  const auto find = [&](const std::string& table, const char* key, int id) -> const json::object* {
    const auto rows = tables.find(table);
    if (rows != tables.end())
      for (const json::value& row : rows->second)
        if (Number(row.as_object(), key) == id) return &row.as_object();
    return nullptr;  // which has been told
  };
  // The key column is what item_id_param1 of the unlocking row must match; the type is what its
  // item_type must be.
  constexpr struct {
    const char *table, *key;
    Type type;
  } LOCKED[] = {{"m_zr_pose", "zr_pose_id", Type::FigurePose},
                {"m_zr_parts", "zr_parts_idx", Type::FigureParts}};
  for (const auto& [table, key, type] : LOCKED) {
    const auto rows = tables.find(table);
    for (size_t i = 0; rows != tables.end() && i < rows->second.size(); ++i) {
      const json::object& row = rows->second[i].as_object();
      const int id = Number(row, "release_item_id");
      // A missing column reads as 0 and ends here as well, so the search below gets positive ids
      // only.
      if (id <= 0) {
        report.Add(Place(table, i), "no release_item_id: users can never unlock it");
        continue;
      }
      // Two steps lead to what is unlocked. For a part with zr_package_id 7, zr_parts_idx 3 and
      // release_item_id 40, row 40 of m_release_item gives a release_item_data_id, say 90; row 90
      // of m_release_item_data must then have the type FigureParts, item_id 7 and item_id_param1
      // 3.
      const json::object* release = find("m_release_item", "release_item_id", id);
      const json::object* unlocked = release == nullptr ? nullptr
                                                        : find("m_release_item_data", "release_item_data_id",
                                                               Number(*release, "release_item_data_id"));
      // Where either step finds no row, unlocked is null and nothing is added here; only a row
      // that was found and disagrees is a fault.
      const bool is_other =
          unlocked != nullptr && (Number(*unlocked, "item_type") != type ||
                                  Number(*unlocked, "item_id") != Number(row, "zr_package_id") ||
                                  Number(*unlocked, "item_id_param1") != Number(row, key));
      if (is_other)
        report.Add(Place(table, i), "release_item_id: " + std::to_string(id) + " unlocks something else");
    }
  }
}

// Users place a figure in one of its poses.
void CheckHasPoses(const TableRows& tables, Report& report) {
  const auto packages = tables.find("m_zr_package");
  const auto poses = tables.find("m_zr_pose");
  if (packages == tables.end() || poses == tables.end()) return;
  for (size_t i = 0; i < packages->second.size(); ++i) {
    const json::object& row = packages->second[i].as_object();
    // Either column is enough to require a pose; packages that match neither may go without.
    const bool is_posed = Number(row, "zr_type") == static_cast<int>(tovrik::ZR_TYPE::ZR) ||
                          Number(row, "zr_type_sub") == static_cast<int>(tovrik::ZR_TYPE_SUB::OBJ_POSE);
    // An m_zr_pose table that is present but empty still gets here, and then each package that
    // needs a pose is told.
    const bool has_pose = std::ranges::any_of(poses->second, [&row](const json::value& pose) {
      return Number(pose.as_object(), "zr_package_id") == Number(row, "id");
    });
    if (is_posed && !has_pose)
      report.Add(Place("m_zr_package", i),
                 Text(row, "name") + " has no pose in m_zr_pose: users can't place it");
  }
}

// Builds the list of choices for a fault's text, as in "0 A, 1 B". Negative values are left out,
// to agree with HasValue, which refuses them. The enum must be described for Boost.Describe, or
// this won't compile.
template <class Enum>
std::string ListValues() {
  std::string list;
  boost::mp11::mp_for_each<boost::describe::describe_enumerators<Enum>>([&](auto value) {
    if (const int number = static_cast<int>(value.value); number >= 0)
      list += (list.empty() ? "" : ", ") + std::to_string(number) + " " + value.name;
  });
  return list;
}
template <class Enum>
bool HasValue(int number) {
  // enum_to_string gives back its second argument when no enumerator has the number, so null means
  // unknown.
  return number >= 0 && boost::describe::enum_to_string(static_cast<Enum>(number), nullptr) != nullptr;
}

// Rows are read with any number and without a name, but then nobody finds what they tell of.
void CheckValues(const TableRows& tables, Report& report) {
  using tovrik::GalleryParam::GalleryObjType;
  using PartsType = tovrik::MZRPartsModel::PARTS_TYPE;
  // For gallery_obj_type the numbers 11 to 18 pass whether or not the enum names them, while the
  // list shown in a fault comes from the enum alone. The lambda must capture nothing, as it is
  // kept as a plain function pointer.
  const struct {
    const char *table, *column;
    bool (*has)(int number);
    std::string known;
  } KINDS[] = {
      {"m_zr_package", "zr_type", &HasValue<tovrik::ZR_TYPE>, ListValues<tovrik::ZR_TYPE>()},
      {"m_zr_package", "zr_type_sub", &HasValue<tovrik::ZR_TYPE_SUB>, ListValues<tovrik::ZR_TYPE_SUB>()},
      {"m_zr_parts", "parts_type", &HasValue<PartsType>, ListValues<PartsType>()},
      {"m_gallery_obj", "gallery_obj_type",
       [](int number) { return (number > 10 && number < 19) || HasValue<GalleryObjType>(number); },
       ListValues<GalleryObjType>()}};
  // The number is judged but the text is shown: a missing column is tested as 0, and if the enum
  // has no 0, the fault shows an empty value.
  for (const auto& [table, column, has, known] : KINDS)
    if (const auto rows = tables.find(table); rows != tables.end())
      for (size_t i = 0; i < rows->second.size(); ++i)
        if (const json::object& row = rows->second[i].as_object(); !has(Number(row, column)))
          report.Add(Place(table, i),
                     std::string(column) + ": there is no " + Text(row, column) + ". There are " + known);

  constexpr const char* NAMES[][2] = {{"m_zr_package", "name"},        {"m_zr_package", "disp_name_id"},
                                      {"m_zr_parts", "parts_name"},    {"m_zr_parts", "disp_name_id"},
                                      {"m_zr_pose", "name"},           {"m_zr_pose", "disp_name_id"},
                                      {"m_gallery_obj", "model_name"}, {"m_gallery_obj", "disp_name_id"},
                                      {"m_zr_pose_funnel", "name"}};
  // An id column that holds the number 0 reads as "0", which counts as having no name, just like
  // an empty or missing cell.
  for (const auto& [table, column] : NAMES)
    if (const auto rows = tables.find(table); rows != tables.end())
      for (size_t i = 0; i < rows->second.size(); ++i)
        if (const std::string name = Text(rows->second[i].as_object(), column); name.empty() || name == "0")
          report.Add(Place(table, i), "it has no " + std::string(column));

  // Looks through all tables, whatever their names. A table without these columns passes, because
  // a missing cell reads as 0 and only negative integers are faults.
  for (const auto& [table, rows] : tables)
    for (size_t i = 0; i < rows.size(); ++i)
      for (const char* column : {"cost", "release_cost", "price", "needs_release_key_num"})
        if (const json::object& row = rows[i].as_object(); Number(row, column) < 0)
          report.Add(Place(table, i), std::string(column) + ": it can't be " + Text(row, column) +
                                          ". What costs nothing has 0");
}

// The app lists what furnishes exhibition rooms by these words; nobody would find a thing without them.
void CheckFurniture(const TableRows& tables, Report& report) {
  const auto things = tables.find("m_gallery_obj");
  if (things == tables.end()) return;
  const std::string furniture = std::to_string(static_cast<int>(tovrik::GalleryParam::GalleryObjType::Item));
  for (size_t i = 0; i < things->second.size(); ++i) {
    const json::object& row = things->second[i].as_object();
    // Compared as text, so the type may be written as a number or as a string.
    if (Text(row, "gallery_obj_type") != furniture) continue;
    std::vector<std::string> words = tovrik::SplitNames(Text(row, "info_param_str"));
    // The words are compared exactly below, so a space beside a comma would hide a match.
    for (std::string& word : words) boost::trim(word);
    const auto has_one_of = [&](std::initializer_list<std::string> known) {
      return std::ranges::find_first_of(words, known) != words.end();
    };
    // Both groups must be met: "FLOOR,ITEM" passes, while "FLOOR,WALL" fails for want of a word
    // from the second group. Further words do no harm.
    if (!has_one_of({"FLOOR", "WALL"}) || !has_one_of({"STAND", "ITEM", "WORKS_FRAME"}))
      report.Add(Place("m_gallery_obj", i),
                 "info_param_str: it needs FLOOR or WALL, and STAND, ITEM or WORKS_FRAME");
  }
}

}  // namespace

// Takes an index from 0 and shows it from 1: index 0 of m_text becomes "tables/m_text.json, row
// 1".
std::string Place(const std::string& table, size_t row) {
  return "tables/" + table + ".json, row " + std::to_string(row + 1);
}

// The result comes from comparing the report's count before and after, so a fault that the report
// already held doesn't make it false.
bool CheckRows(const std::string& table, const json::array& rows, Report& report) {
  const size_t faults = report.Count();
  const auto key = KEYS.find(table);
  std::map<std::string, size_t> first;  // by their keys
  for (size_t i = 0; i < rows.size(); ++i) {
    const json::object& row = rows[i].as_object();
    // Date columns are known by the end of their names. Empty strings, nulls and values that
    // aren't strings pass, so a date may be left out.
    for (const auto& [column, value] : row)
      if ((column.ends_with("_date") || column.ends_with("_time")) && value.is_string() &&
          !value.as_string().empty() && !IsDate(std::string(value.as_string())))
        report.Add(Place(table, i), std::string(column) + ": there is no date " + json::serialize(value) +
                                        "; they are written as \"2024/04/01 12:00:00\"");
    // A table that KEYS doesn't list has only its dates checked.
    if (key == KEYS.end()) continue;
    // Joins the key columns with their names, as in "sound_type 1, sound_id 20", which serves both
    // as the map's key and as the fault's text. Rows that lack their key columns all get the same
    // text and so count as duplicates.
    std::string own;
    for (const std::string_view column : key->second)
      own += (own.empty() ? "" : ", ") + std::string(column) + " " + Text(row, column);
    // try_emplace keeps the earlier entry, so a third row with the same key is also told of the
    // first one, not the second.
    const auto [known, is_new] = first.try_emplace(own, i);
    if (!is_new) report.Add(Place(table, i), own + " is taken by row " + std::to_string(known->second + 1));
  }
  return report.Count() == faults;
}

void CheckLists(const TableRows& tables, Report& report) {
  // A list column is looked for in all tables, not in named ones, so a new table that uses one of
  // these column names is checked without a change here.
  for (const Reference& list : ID_LISTS) {
    const auto target = tables.find(std::string(list.table));
    if (target == tables.end()) continue;  // its own fault has been told
    std::set<std::string> known;
    for (const json::value& row : target->second) known.insert(Text(row.as_object(), list.key));
    // Ids of "0" or with a leading minus are let through as naming nothing. Others must be in the
    // target table. The cause is the table and id, such as "m_text 55", so an id missing there is
    // told once even if many rows or tables name it. Each id is a copy, because trim changes it.
    for (const auto& [table, rows] : tables)
      for (size_t i = 0; i < rows.size(); ++i)
        for (std::string id : tovrik::SplitNames(Text(rows[i].as_object(), list.column)))
          if (boost::trim(id); id != "0" && !id.starts_with('-') && !known.contains(id))
            report.Add(Place(table, i),
                       std::string(list.column) + ": there is no " + id + " in " + std::string(list.table),
                       std::string(list.table) + " " + id);
  }
  // These checks don't depend on one another; their order only sets the order in which faults are
  // listed.
  CheckPoseParts(tables, report);
  CheckUnlocks(tables, report);
  CheckHasPoses(tables, report);
  CheckFurniture(tables, report);
  CheckValues(tables, report);
}

}  // namespace builder
