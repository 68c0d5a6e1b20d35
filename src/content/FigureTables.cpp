/*
 * Looks up packages with their poses, parts and funnels, adds up what a pose costs and finds which
 * of its parts the user lacks. A pose names its parts in three texts; GetUseAllPartsNameList makes
 * one list of them, and GetCostWithParts and GetMissingParts look up each name within the package.
 * These two reach the tables through MDataMgr. Ownership is asked of the user's inventory at every
 * call and isn't kept here, so an answer holds only for that moment.
 */
#include "src/content/FigureTables.h"

#include "platform/Storage.h"
#include "src/content/MDataMgr.h"
#include "src/content/MTableRows.h"
#include "src/core/ItemParam.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilJson.h"
#include "src/net/InventoryItem.h"

#include <boost/algorithm/string/predicate.hpp>

namespace tovrik {

TABLE_ROWS(MZRPackageModel)
TABLE_ROWS(MZRPoseModel)
TABLE_ROWS(MZRPartsModel)
TABLE_ROWS(MZRPoseFunnelModel)
TABLE_ROWS(MZRBgLightModel)
TABLE_ROWS(MAutoCameraModel)

namespace {

// Poses and parts are both filed under their package as item_id, with the pose id or the parts
// index as param1. The last argument stays 0 for both.
bool IsOwned(int item_type, int item_id, int param1) {
  return InventoryItem::OfUser().IsHaveItem(item_type, item_id, param1, 0);
}

}  // namespace

// ---- Packages ---------------------------------------------------------------------------------

std::shared_ptr<MZRPackageModel> MZRPackageModel::CreateLoad_fromFile(const std::string& path) {
  // A file that can't be read becomes an empty text, so it goes through the same call as one that
  // can.
  return Util::JsonDeserialize<MZRPackageModel>(platform::Storage::ReadFile(path).value_or(""));
}

bool MZRPackageModel::SaveFile(const std::string& path) const {
  return platform::Storage::WriteFile(path, Util::JsonSerializeObject(*this));
}

MZRPackageModelMgr::RowPtr MZRPackageModelMgr::GetFindData_byName(const std::string& name) const {
  // Upper and lower case count as equal here, while the searches for poses, parts and funnels by
  // name want an exact match. Two packages whose names differ only in case can't be told apart by
  // this.
  return FindWhere([&](const Row& row) { return boost::iequals(row.name, name); });
}

MZRPackageModelMgr::List MZRPackageModelMgr::GetFindDataList_byZRType(ZR_TYPE type) const {
  return FindAllWhere([&](const Row& row) { return row.zr_type == type; });
}

int MZRPackageModelMgr::GetDataNum_byZRType(ZR_TYPE type) const {
  // Builds the whole list to count it, and counts packages that aren't released yet.
  return static_cast<int>(GetFindDataList_byZRType(type).size());
}

MZRPackageModelMgr::List MZRPackageModelMgr::GetFindDataList_bySeriesId(
    ZR_TYPE type, const std::vector<int>& series_ids) const {
  // An empty series_ids matches no package; it doesn't stand for all series.
  return FindAllWhere([&](const Row& row) {
    return row.zr_type == type && std::ranges::count(series_ids, row.series_id) > 0;
  });
}

std::vector<int> MZRPackageModelMgr::GetDefinedSeriesIdList_byZRType(ZR_TYPE type) const {
  return GetDefinedSeriesIdList_byZRPackageList(GetFindDataList_byZRType(type));
}

std::vector<int> MZRPackageModelMgr::GetDefinedSeriesIdList_byZRPackageList(const List& packages) {
  std::vector<int> series_ids;
  // A series comes in with its first released package. Series 7, 3, 7 and 5, where the last
  // package isn't released yet, give 7 and 3.
  for (const RowPtr& package : packages)
    if (package->IsReleased() && std::ranges::count(series_ids, package->series_id) == 0)
      series_ids.push_back(package->series_id);
  return series_ids;
}

int MZRPackageModelMgr::GetCost(int package_id) const {
  const RowPtr package = Find(package_id);
  // An unknown package gives 0, the same as one that costs nothing; a caller that must tell them
  // apart has to use Find.
  return package ? package->cost : 0;
}

// ---- Poses ------------------------------------------------------------------------------------

std::vector<std::string> MZRPoseModel::GetUseAllPartsNameList() const {
  // The commas between the columns keep the last name of one from running into the first of the
  // next. An empty column leaves two commas side by side: "A,B", "" and "C" become "A,B,,C" before
  // the split.
  return SplitNames(use_ex_parts_name_str + "," + use_change_parts_name_str + "," +
                    use_transform_parts_name_str);
}

int GetCostWithParts(int package_id, const std::vector<std::string>& parts_names) {
  const MDataMgr& master = MDataMgr::Instance();
  VekDbg::Log(" ----- GetCost ----- ");
  int total = 0;
  if (const auto package = master.GetMZRPackageModelMgr().GetFindData(package_id)) {
    total = package->cost;
    VekDbg::Log("model cost : " + std::to_string(total));
  }
  VekDbg::Log("use_parts_name_list count : " + std::to_string(parts_names.size()));
  // With a package of 300, parts of 50 and 20 and one unknown name, the total is 370. A name that
  // is listed twice is added twice. Without a row for the package the sum starts at 0 and the
  // parts still count.
  for (const std::string& parts_name : parts_names) {
    VekDbg::Log("parts name : " + parts_name);
    const auto parts = master.GetMZRPartsModelMgr().GetFindData_byName(package_id, parts_name);
    if (!parts) continue;
    VekDbg::Log("parts cost : " + std::to_string(parts->cost));
    total += parts->cost;
  }
  VekDbg::Log("Pose Total Cost : " + std::to_string(total));
  return total;
}

// Unknown names go to tell_unknown and not into the result, so an empty result doesn't prove that
// every name was found. An empty function throws std::bad_function_call at the first unknown name.
// The item data holds the same type, package and index that MZRPartsModel::IsOwned asks the
// inventory for.
std::vector<MissingZRObjData> GetMissingParts(int package_id, const std::vector<std::string>& parts_names,
                                              const std::function<void(const std::string&)>& tell_unknown) {
  const auto& table = MDataMgr::Instance().GetMZRPartsModelMgr();
  std::vector<MissingZRObjData> missing;
  for (const std::string& parts_name : parts_names) {
    const auto parts = table.GetFindData_byName(package_id, parts_name);
    if (!parts)
      tell_unknown(parts_name);
    else if (!parts->IsOwned())
      missing.push_back({.disp_name_id = parts->disp_name_id,
                         .response_item_data = {.item_type = ItemType::FigureParts,
                                                .item_id = package_id,
                                                .item_id_param1 = parts->zr_parts_idx}});
  }
  return missing;
}

int MZRPoseModel::GetCost(int package_id) const {
  // The package is the caller's and not the row's own zr_package_id; both the base cost and the
  // search for the parts go by it.
  return GetCostWithParts(package_id, GetUseAllPartsNameList());
}

std::vector<MissingZRObjData> MZRPoseModel::CheckMissingParts(int package_id) const {
  return GetMissingParts(package_id, GetUseAllPartsNameList(), [](const std::string& parts_name) {
    VekDbg::Log("<color=red>Parts Not Fund </color>parts name : " + parts_name);
  });
}

MZRPoseModelMgr::RowPtr MZRPoseModelMgr::GetData(int package_id, int pose_id) const {
  // The key of this table is the package, which all of its poses share, so the condition has to
  // pick the one pose.
  return Find(package_id, [&](const Row& row) { return row.zr_pose_id == pose_id; });
}

MZRPoseModelMgr::RowPtr MZRPoseModelMgr::GetData(int package_id, const std::string& pose_name) const {
  return Find(package_id, [&](const Row& row) { return row.name == pose_name; });
}

bool MZRPoseModelMgr::ExistsNotReleasedItem(int package_id) const {
  // Searches for a pose that is not owned, so null means that nothing is lacking. A package
  // without poses therefore gives false.
  return Find(package_id, [&](const Row& row) {
           return !IsOwned(ItemType::FigurePose, package_id, row.zr_pose_id);
         }) != nullptr;
}

// ---- Parts ------------------------------------------------------------------------------------

bool MZRPartsModel::IsOwned() const {
  // The namespace is needed: inside the class the plain name means this method, which takes no
  // arguments and hides the function above.
  return tovrik::IsOwned(ItemType::FigureParts, zr_package_id, zr_parts_idx);
}

bool MZRPartsModel::SaveFile(const std::string& path) const {
  return platform::Storage::WriteFile(path, Util::JsonSerializeObject(*this));
}

MZRPartsModelMgr::RowPtr MZRPartsModelMgr::GetFindData(int package_id, int parts_idx) const {
  return Find(package_id, [&](const Row& row) { return row.zr_parts_idx == parts_idx; });
}

MZRPartsModelMgr::RowPtr MZRPartsModelMgr::GetFindData_byName(int package_id,
                                                              const std::string& parts_name) const {
  return Find(package_id, [&](const Row& row) { return row.parts_name == parts_name; });
}

bool MZRPartsModelMgr::ExistsNotReleasedItem(int package_id) const {
  // Works like the check for poses, but with the parts index. All parts of the package count,
  // whether a pose uses them or not.
  return Find(package_id, [&](const Row& row) {
           return !IsOwned(ItemType::FigureParts, package_id, row.zr_parts_idx);
         }) != nullptr;
}

MZRPoseFunnelModelMgr::RowPtr MZRPoseFunnelModelMgr::GetData(int package_id, int funnel_id) const {
  return Find(package_id, [&](const Row& row) { return row.zr_pose_funnel_id == funnel_id; });
}

MZRPoseFunnelModelMgr::RowPtr MZRPoseFunnelModelMgr::GetData(int package_id, const std::string& name) const {
  // Exact in case, and only within the package, so funnels of different packages may have the same
  // name.
  return Find(package_id, [&](const Row& row) { return row.name == name; });
}

}  // namespace tovrik
