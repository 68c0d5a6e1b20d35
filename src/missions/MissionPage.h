// The user's missions, and what they get for them.
#pragma once

#include "src/app/PageBase.h"
#include "src/missions/MissionList.h"
#include "src/net/WebApi_Mission.h"
#include "src/ui/ClosableWindow.h"

#include <map>
#include <set>

namespace engine {
class Toggle;
}

namespace tovrik {

class MissionFillterDialog;
class MissionLevelUp;
class MissionPointRewardView;
class MissionRewardAcquiredDialog;

class MissionPage : public PageBase {
 public:
  using MISSION_CATEGORY = MMissionModel::MISSION_CATEGORY;
  // The values are indexes into the button names in UpdateUI_MissionList, from ALL as 0 to CLEAR
  // as 3. A new or moved value needs its name at the same place there.
  enum MISSION_FILLTER { ALL, ACQUIRED_OK, NON_CMP, CLEAR };
  using MissionPtr = std::shared_ptr<const MMissionModel>;

  void StartFrame() override;
  // Goes with SetStartFrameCmp at the end of Startup: the page itself tells when its start is
  // done, after the first load and draw.
  bool IsStartFrameCmpCustom() override { return true; }

  void SetMissionFillter(MISSION_FILLTER filter);
  MISSION_FILLTER GetMissionFilter() const { return _active_mission_fillter; }

  Ref<MissionList> _mission_list;
  Ref<SceneObject> _no_mission_obj;
  Ref<MissionRewardAcquiredDialog> _mission_reward_acauired_dialog;
  Ref<Toggle> _category_daily;
  Ref<Toggle> _category_weekliy;
  Ref<Toggle> _category_global;
  Ref<Toggle> _category_event;
  Ref<SceneObject> _category_daily_badge;
  Ref<SceneObject> _category_weekliy_badge;
  Ref<SceneObject> _category_global_badge;
  Ref<SceneObject> _category_event_badge;
  Ref<Button> _all_acquired_btn;
  // Stands in for both claim buttons when neither has anything to give.
  Ref<SceneObject> _all_acquired_btn_disable;
  Ref<Button> _all_point_reward_acquired_btn;
  // Shown on the global and event tabs only, though the numbers are set at every draw of the list.
  Ref<SceneObject> _clear_obj;
  Ref<RichText> _clear_num;
  Ref<RichText> _clear_max;
  Ref<RichText> _info_text;
  Ref<SceneObject> _time_obj;
  Ref<RichText> _time_text;
  Ref<Button> _mission_fillter_button;
  Ref<MissionFillterDialog> _mission_fillter_dialog;
  Ref<MissionLevelUp> _mission_level_up;
  Ref<MissionPointRewardView> _mission_point_daily_reward_view;
  Ref<MissionPointRewardView> _mission_point_weekly_reward_view;

 private:
  struct Tab {
    MISSION_CATEGORY category;
    Ref<Toggle> toggle;
    Ref<SceneObject> badge;
  };
  std::vector<Tab> Tabs() const;
  // The same point_id finds the ladder of steps, the user's stock of points and the server's
  // progress.
  struct Points {
    int point_id;
    MISSION_CATEGORY category;
    Ref<MissionPointRewardView> view;
  };
  std::vector<Points> AllPoints() const;

  Task Startup();
  // Replaces the lists but draws nothing; whoever calls it has to redraw, or the rows keep showing
  // the old states.
  Task RefreshMissionList();
  void SelectCategory(MISSION_CATEGORY category);
  Task WaitMaskCategoryToggle();

  IMissionModel GetFindIMissionModel(int mission_id) const;
  IMissionCntModel GetFindIMissionCntModel(const std::string& mission_cnt_id) const;
  // 0 for points that the server has sent no progress for, which the view draws as no reward taken
  // yet.
  int GetMissionPointRewardProgress(int point_id) const;
  void SetMissionPointRewardProgress(const IMissionPointRewardModel& progress);
  // Of a group only the mission that is next. What is completed comes first.
  std::vector<MissionPtr> CreateViewMissionList() const;
  bool PassesFilter(const IMissionModel& state) const;
  void UpdateUI_MissionList();
  void ShowResetTime(const IMissionCntModel& counter);
  void SetMissionPointRewardView();
  void SetInfoUI();
  bool IsActiveMissionAcquiredOK() const;

  // One at a time, until its windows are closed.
  void StartClaim(const std::function<Task()>& claim);
  // Takes the request as a task, so the claim of one mission and the claim of all share everything
  // that follows the reply.
  Task AcquireReward(TaskOf<WebApi_MissionRewardResponse> claim);
  Task AcquiredPointRewardCorutineFunc();
  Task StartDlg_RewardGetDailog(const std::vector<std::string>& rewards, bool is_send_present_box,
                                bool is_expired_mission);
  void StartDlg_LvUpDialog(int before_exp, int after_exp);

  std::vector<IMissionModel> _i_mission_model_list;
  std::vector<IMissionCntModel> _i_mission_cnt_model_list;
  std::vector<IMissionPointRewardModel> _i_mission_point_reward_model_list;
  // Sorted by sort_oder when loaded; the choice within a group depends on that order.
  std::vector<MissionPtr> _m_mission_model_list;  // those that are on

  MISSION_CATEGORY _active_mission_category = MISSION_CATEGORY::DAILY;
  MISSION_FILLTER _active_mission_fillter = ALL;
  // Copies from the last draw, after tab and filter. The cleared count and the button for all
  // missions go by these.
  std::vector<IMissionModel> _active_i_mission_model_list;  // of the rows
  // UpdateUI_MissionList clears and fills it from the missions, then SetInfoUI corrects it by the
  // points. Running SetInfoUI alone works on what the last draw has left.
  std::set<MISSION_CATEGORY> _categories_with_reward;
  Ref<MissionPointRewardView> _mission_point_reward_view;  // that is shown; may be none
  // Kept so that StartClaim can ask whether the last claim still runs. A tap in that time is
  // dropped, not queued.
  TaskHandle _claim;

  ENGINE_DESCRIBE(MissionPage, PageBase, _mission_list, _no_mission_obj, _mission_reward_acauired_dialog,
                  _category_daily, _category_weekliy, _category_global, _category_event,
                  _category_daily_badge, _category_weekliy_badge, _category_global_badge,
                  _category_event_badge, _all_acquired_btn, _all_acquired_btn_disable,
                  _all_point_reward_acquired_btn, _clear_obj, _clear_num, _clear_max, _info_text, _time_obj,
                  _time_text, _mission_fillter_button, _mission_fillter_dialog, _mission_level_up,
                  _mission_point_daily_reward_view, _mission_point_weekly_reward_view)
};

// Which missions the list shows. A choice closes it.
class MissionFillterDialog : public ClosableWindow {
 public:
  // Sets the toggles anew at each opening, so the mark follows the filter that the page has now.
  void OpenDialog(MissionPage& page);

  Ref<Toggle> _all_ui;
  Ref<Toggle> _acquired_ok_ui;
  Ref<Toggle> _non_cmp_ui;
  Ref<Toggle> _clear_ui;

 private:
  ENGINE_DESCRIBE(MissionFillterDialog, ClosableWindow, _all_ui, _acquired_ok_ui, _non_cmp_ui, _clear_ui)
};

}  // namespace tovrik
