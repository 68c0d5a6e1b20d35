// What can be put into a scene: packages, with their poses, parts and lights.
#pragma once

#include "src/content/MTable.h"
#include "src/core/ItemParam.h"
#include "src/net/apimgr/ResponseItemData.h"

namespace tovrik {

class ZRPackage;

struct MZRPackageModel : MModelBase {
  ZR_TYPE zr_type = ZR_TYPE::ZR;
  ZR_TYPE_SUB zr_type_sub = ZR_TYPE_SUB::NONE;
  int id = 0;
  std::string name;  // its files are named by it
  int disp_name_id = 0;
  int description_id = 0;
  int cost = 0;
  std::string code_name;
  int max_num = 0;
  int rank = 0;
  int change_gold = 0;
  int brand_id = 0;
  int series_id = 0;
  int title_id = 0;
  int product_link_id = 0;
  std::string hash_tag_ids;
  std::string copyright_ids;
  std::string related_text_ids;
  int sort_order = 0;
  std::string release_date;
  MODEL_FIELDS(MZRPackageModel, zr_type, zr_type_sub, id, name, disp_name_id, description_id, cost, code_name,
               max_num, rank, change_gold, brand_id, series_id, title_id, product_link_id, hash_tag_ids,
               copyright_ids, related_text_ids, sort_order, release_date)

  bool IsReleased() const { return IsPastOrNow(release_date); }
  bool IsZRTypeSub(ZR_TYPE_SUB type) const { return zr_type == ZR_TYPE::OBJ && zr_type_sub == type; }

  // ---- No screen calls these ----
  std::string GetThumbnailName() const { return name + ".jpg"; }
  // From and to a file of its own, outside of the tables. None when there is no such file; throws JsonError
  // for a damaged one.
  static std::shared_ptr<MZRPackageModel> CreateLoad_fromFile(const std::string& path);
  bool SaveFile(const std::string& path) const;    // false when it can't be written
  std::shared_ptr<ZRPackage> toZRPackage() const;  // without its poses
  int64_t GetUniqNo_bySort() const { return int64_t{id} * 100; }
};

class MZRPackageModelMgr : public MTable<MZRPackageModel, "m_zr_package", &MZRPackageModel::id> {
 public:
  RowPtr GetFindData(int package_id) const { return Find(package_id); }
  RowPtr GetFindData_byName(const std::string& name) const;  // in upper or lower case
  List GetFindDataList_byZRType(ZR_TYPE type) const;
  List GetFindDataList_bySeriesId(ZR_TYPE type, const std::vector<int>& series_ids) const;
  // Each once, in the order in which they first come.
  static std::vector<int> GetDefinedSeriesIdList_byZRPackageList(const List& packages);
  int GetCost(int package_id) const;

  // ---- No screen calls these ----
  const List& GetDataList() const { return GetList(); }
  int GetDataNum_byZRType(ZR_TYPE type) const;
  std::vector<int> GetDefinedSeriesIdList_byZRType(ZR_TYPE type) const;
};

// A part that is used but not owned.
struct MissingZRObjData {
  int disp_name_id = 0;
  ResponseItemData response_item_data;
};

// Of the package and the parts of these names. What has no row costs nothing.
int GetCostWithParts(int package_id, const std::vector<std::string>& parts_names);
std::vector<MissingZRObjData> GetMissingParts(int package_id, const std::vector<std::string>& parts_names,
                                              const std::function<void(const std::string&)>& tell_unknown);

struct MZRPoseModel : MModelBase {
  int zr_package_id = 0;
  int zr_pose_id = 0;
  std::string name;  // of its files
  int disp_name_id = 0;
  std::string code_name;
  int max_num = 0;
  int rank = 0;
  int change_gold = 0;
  int release_item_id = 0;
  int release_cost = 0;
  std::string use_ex_parts_name_str;
  std::string use_change_parts_name_str;
  std::string use_transform_parts_name_str;
  int sort_order = 0;
  MODEL_FIELDS(MZRPoseModel, zr_package_id, zr_pose_id, name, disp_name_id, code_name, max_num, rank,
               change_gold, release_item_id, release_cost, use_ex_parts_name_str, use_change_parts_name_str,
               use_transform_parts_name_str, sort_order)

  std::vector<std::string> GetUseAllPartsNameList() const;
  // With the package and all parts that the pose uses.
  int GetCost(int package_id) const;
  std::vector<MissingZRObjData> CheckMissingParts(int package_id) const;
  std::string GetPoseJsonName() const { return name + ".json"; }
  int64_t GetUniqueNo_bySort() const { return JoinDigits(zr_package_id, zr_pose_id); }

  // ---- No screen calls these ----
  std::vector<std::string> GetUseExPartsNameList() const { return SplitNames(use_ex_parts_name_str); }
  std::vector<std::string> GetUseChangePartsNameList() const { return SplitNames(use_change_parts_name_str); }
  std::vector<std::string> GetUseTransformPartsNameList() const {
    return SplitNames(use_transform_parts_name_str);
  }
  std::string GetPoseImageName() const { return name + ".jpg"; }
};

class MZRPoseModelMgr : public MTable<MZRPoseModel, "m_zr_pose", &MZRPoseModel::zr_package_id> {
 public:
  List GetFindDataList(int package_id) const { return FindAll(package_id); }
  RowPtr GetData(int package_id, int pose_id) const;
  RowPtr GetData(int package_id, const std::string& pose_name) const;
  // Whether the user lacks any pose of the package.
  bool ExistsNotReleasedItem(int package_id) const;

  // ---- No screen calls these ----
  const List& GetAllDataList() const { return GetList(); }
};

struct MZRPartsModel : MModelBase {
  enum class PARTS_TYPE : int32_t {
    NONE = -1,
    EX_PARTS = 0,
    CHANGE_PARTS = 1,
    TRANSFORM_PARTS = 2,
    EX_PARTS_GROUP = 3,
    FUNNEL_PARTS = 4,
    FUNNEL_BASE_PARTS = 5
  };
  BOOST_DESCRIBE_NESTED_ENUM(PARTS_TYPE, NONE, EX_PARTS, CHANGE_PARTS, TRANSFORM_PARTS, EX_PARTS_GROUP,
                             FUNNEL_PARTS, FUNNEL_BASE_PARTS)
  enum DEFAULT_USE_TYPE { NOT_USE = 0, USE = 1 };

  int zr_package_id = 0;
  int zr_parts_idx = 0;
  std::string parts_name;
  PARTS_TYPE parts_type = PARTS_TYPE::EX_PARTS;
  int disp_name_id = 0;
  std::string exclusion_pose_ids;  // poses that can't have it
  int cost = 0;
  int release_item_id = 0;
  int release_cost = 0;
  std::string hash_tag_ids;
  std::string code_name;
  int max_num = 0;
  int rank = 0;
  int change_gold = 0;
  int is_default_parts = 0;
  int sort_order = 0;
  MODEL_FIELDS(MZRPartsModel, zr_package_id, zr_parts_idx, parts_name, parts_type, disp_name_id,
               exclusion_pose_ids, cost, release_item_id, release_cost, hash_tag_ids, code_name, max_num,
               rank, change_gold, is_default_parts, sort_order)

  void Setup() { _exclusion_pose_id_list = SplitIds(exclusion_pose_ids); }
  bool IsUseOkPose(int pose_id) const {
    return std::ranges::find(_exclusion_pose_id_list, pose_id) == _exclusion_pose_id_list.end();
  }
  bool IsDefaultParts() const { return is_default_parts == USE; }
  bool IsOwned() const;  // by the user
  int64_t GetUniqueNo_bySort() const { return JoinDigits(zr_package_id, zr_parts_idx); }

  std::vector<int> _exclusion_pose_id_list;

  // ---- No screen calls these ----
  bool IsZRPartsType_ExParts() const { return parts_type == PARTS_TYPE::EX_PARTS; }
  bool IsZRPartsType_ChangeParts() const { return parts_type == PARTS_TYPE::CHANGE_PARTS; }
  bool SaveFile(const std::string& path) const;  // false when it can't be written
};

class MZRPartsModelMgr : public MTable<MZRPartsModel, "m_zr_parts", &MZRPartsModel::zr_package_id> {
 public:
  RowPtr GetFindData(int package_id, int parts_idx) const;
  RowPtr GetFindDataList_byZRPartsIdx(int package_id, int parts_idx) const {
    return GetFindData(package_id, parts_idx);
  }
  RowPtr GetFindData_byName(int package_id, const std::string& parts_name) const;
  List GetFindDataList_byZRPackageId(int package_id) const { return FindAll(package_id); }
  // Whether the user lacks any part of the package.
  bool ExistsNotReleasedItem(int package_id) const;

  // ---- No screen calls these ----
  RowPtr GetFindData(int package_id) const { return Find(package_id); }
  const List& GetDataList() const { return GetList(); }
};

// Where the floating parts of a figure stand.
struct MZRPoseFunnelModel : MModelBase {
  int zr_package_id = 0;
  int zr_pose_funnel_id = 0;
  std::string name;
  int disp_name_id = 0;
  int sort_order = 0;
  MODEL_FIELDS(MZRPoseFunnelModel, zr_package_id, zr_pose_funnel_id, name, disp_name_id, sort_order)

  std::string GetPoseFunnelJsonName() const { return name + ".json"; }
  std::string GetPoseFunnelImageName() const { return name + ".jpg"; }
  int64_t GetUniqueNo_bySort() const { return JoinDigits(zr_package_id, zr_pose_funnel_id); }
};

class MZRPoseFunnelModelMgr
    : public MTable<MZRPoseFunnelModel, "m_zr_pose_funnel", &MZRPoseFunnelModel::zr_package_id> {
 public:
  List GetFindDataList(int package_id) const { return FindAll(package_id); }
  RowPtr GetData(int package_id, const std::string& name) const;

  // ---- No screen calls these ----
  const List& GetAllDataList() const { return GetList(); }
  RowPtr GetData(int package_id, int funnel_id) const;
};

// A light preset of a background.
struct MZRBgLightModel : MModelBase {
  int zr_package_id = 0;
  int light_idx = 0;
  int disp_name_id = 0;
  MODEL_FIELDS(MZRBgLightModel, zr_package_id, light_idx, disp_name_id)

  // ---- No screen calls these ----
  std::string GetThumbnailName() const { return "Light" + std::to_string(light_idx) + ".jpg"; }
};

class MZRBgLightModelMgr : public MTable<MZRBgLightModel, "m_zr_bg_light", &MZRBgLightModel::zr_package_id> {
 public:
  // ---- No screen calls these ----
  const List& GetMZRBgLightModelList() const { return GetList(); }
  List GetMZRBgLightModelList_forZRPackageId(int package_id) const { return FindAll(package_id); }
};

struct MAutoCameraModel : MModelBase {
  int auto_camera_id = 0;
  int disp_name_id = 0;
  int icon_id = 0;
  std::string auto_camera_animation_param;
  int priority = 0;
  int disp_flg = 0;
  MODEL_FIELDS(MAutoCameraModel, auto_camera_id, disp_name_id, icon_id, auto_camera_animation_param, priority,
               disp_flg)
};

class MAutoCameraModelMgr
    : public MTable<MAutoCameraModel, "m_auto_camera", &MAutoCameraModel::auto_camera_id> {
 public:
  // ---- No screen calls these ----
  const List& GetAllData() const { return GetList(); }
};

}  // namespace tovrik
