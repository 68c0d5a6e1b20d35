// What the app asks people to do, what it gives for that, and how it teaches them.
#pragma once

#include "src/content/MTable.h"
#include "src/core/ProjectDefine.h"
#include "src/core/util/JapanTime.h"
#include "src/net/NumberTextFormat.h"
#include "src/net/apimgr/ResponseItemData.h"

namespace tovrik {

struct MMissionModel : MModelBase {
  enum class MISSION_CATEGORY : int32_t { GLOBAL = 0, DAILY = 1, WEEKLY = 2, EVENT = 3 };
  BOOST_DESCRIBE_NESTED_ENUM(MISSION_CATEGORY, GLOBAL, DAILY, WEEKLY, EVENT)

  int mission_id = 0;
  std::string mission_cnt_id;  // the count that it watches
  int group_id = 0;
  MISSION_CATEGORY mission_category = MISSION_CATEGORY::GLOBAL;
  int name_text_id = 0;
  int info_text_id = 0;
  std::string cntup_check_func;
  std::string cntup_check_params;
  std::string reward_str;
  int reward_exp = 0;
  int cmp_cnt = 0;  // the count that completes it
  std::string start_time;
  std::string end_time;
  int sort_oder = 0;
  MODEL_FIELDS(MMissionModel, mission_id, mission_cnt_id, group_id, mission_category, name_text_id,
               info_text_id, cntup_check_func, cntup_check_params, reward_str, reward_exp, cmp_cnt,
               start_time, end_time, sort_oder)

  // Without a start always, without an end for ever.
  bool IsActive(const JapanTime& now) const;

  // ---- No screen calls these ----
  std::string ToString() const { return "id:" + std::to_string(mission_id); }
};

class MMissionModelMgr : public MTable<MMissionModel, "m_mission", &MMissionModel::mission_id> {
 public:
  List GetActiveMissionAll() const;
  const List& GetAllData() const { return GetList(); }
  List GetDataByMissionCntId(const std::string& mission_cnt_id) const;
  // DAILY for a count that no mission watches.
  MMissionModel::MISSION_CATEGORY GetMissinCategoryByCountId(const std::string& mission_cnt_id) const;

  // ---- No screen calls these ----
  RowPtr GetData(int mission_id) const { return Find(mission_id); }
};

struct MMissionCntModel : MModelBase {
  enum class RESET_TYPE : int32_t { NONE = 0, DAILY = 1, WEEKLY = 2 };
  BOOST_DESCRIBE_NESTED_ENUM(RESET_TYPE, NONE, DAILY, WEEKLY)

  std::string mission_cnt_id;
  RESET_TYPE reset_type = RESET_TYPE::NONE;
  std::string comment;
  MODEL_FIELDS(MMissionCntModel, mission_cnt_id, reset_type, comment)
};

class MMissionCntModelMgr
    : public MTable<MMissionCntModel, "m_mission_cnt", &MMissionCntModel::mission_cnt_id> {
 public:
  const List& GetAll() const { return GetList(); }
};

// A step of the rewards for mission points.
struct MMissionPointRewardModel : MModelBase {
  int point_id = 0;
  int progress = 0;
  int mission_point = 0;  // from here on it is given
  std::string reward_str;
  MODEL_FIELDS(MMissionPointRewardModel, point_id, progress, mission_point, reward_str)
};

// All steps of one kind of point, the first first.
class MMissionPointRewardModelList {
 public:
  using List = std::vector<std::shared_ptr<const MMissionPointRewardModel>>;
  struct MissionPointRewardItemData {
    int mission_point = 0;
    std::vector<RewardItemData> reward_item_data;
  };

  explicit MMissionPointRewardModelList(List rows);
  const List& ModelList() const { return _rows; }
  int GetPointId() const;           // -1 without rows
  int GetLastMissionPoint() const;  // more than anybody can have, without rows
  std::vector<MissionPointRewardItemData> GetRewardDataList() const;

 private:
  List _rows;
};

class MMissionPointRewardModelMgr
    : public MTable<MMissionPointRewardModel, "m_mission_point_reward", &MMissionPointRewardModel::point_id> {
 public:
  using MissionPointRewardItemData = MMissionPointRewardModelList::MissionPointRewardItemData;
  MMissionPointRewardModelList FindByPointId(int point_id) const;

  // ---- No screen calls these ----
  RowPtr Find(int point_id, int progress) const;
};

struct MUserLvRewardModel : MModelBase {
  int lv = 0;
  std::string reward_str;
  MODEL_FIELDS(MUserLvRewardModel, lv, reward_str)
};

class MUserLvRewardModelMgr : public MTable<MUserLvRewardModel, "m_user_lv_reward", &MUserLvRewardModel::lv> {
 public:
  RowPtr Get(int level) const { return Find(level); }

  // ---- No screen calls these ----
  const List& GetAll() const { return GetList(); }
};

}  // namespace tovrik

template <>
struct engine::JsonFormat<tovrik::ProjectDefine::TutorialScriptNo>
    : tovrik::NumberTextFormat<tovrik::ProjectDefine::TutorialScriptNo> {};

namespace tovrik {

// A step of the tutorial.
struct MTutorialModel : MModelBase {
  int tutorial_id = 0;
  ProjectDefine::TutorialSceneNo tutorial_scene_no = ProjectDefine::TutorialSceneNo::None;
  int tutorial_state = 0;
  int tutorial_restart_point = 0;
  ProjectDefine::TutorialScriptNo tutorial_script_no = ProjectDefine::TutorialScriptNo::None;
  std::string tutorial_script_param;
  MODEL_FIELDS(MTutorialModel, tutorial_id, tutorial_scene_no, tutorial_state, tutorial_restart_point,
               tutorial_script_no, tutorial_script_param)
};

class MTutorialModelMgr : public MTable<MTutorialModel, "m_tutorial", &MTutorialModel::tutorial_id> {};

// A step of a tutorial about one thing, that starts when the user comes to it.
struct MTutorialPartialModel : MTutorialModel {
  int tutorial_partial_id = 0;
  int tutorial_partial_category = 0;
  BOOST_DESCRIBE_CLASS(MTutorialPartialModel, (MTutorialModel),
                       (tutorial_partial_id, tutorial_partial_category), (), ())

  // So that it serves as a step like any other.
  void Setup() { tutorial_id = tutorial_partial_id; }
};

class MTutorialPartialModelMgr : public MTable<MTutorialPartialModel, "m_tutorial_partial",
                                               &MTutorialPartialModel::tutorial_partial_id> {
 public:
  List GetListByCategory(int category) const;
};

}  // namespace tovrik
