// Keeps the user's mission counters, and tells of missions whose goal they reach.
#pragma once

#include "src/core/Common.h"
#include "src/net/MissionRecords.h"

#include <optional>

namespace engine {
class Camera;
class UiLayer;
}  // namespace engine

namespace tovrik {

class MissionNoticeView;
struct MMissionModel;

// Updates that come before the server's counters wait for them. Notices are shown one after the other; those
// that nobody has seen yet are kept as "MissionNoticeData.dat".
//
// An update raises notices unless it is `is_update_only`. With `is_foce_disp` it does so in any case, and an
// unchanged count tells again of the mission that it completes.
class MissionNoticeManager : public Component {
 public:
  static Ref<MissionNoticeManager> OfApp() { return _of_app; }  // none before the app has started
  static void CreateForApp();
  // Off on pages that nothing may cover: one that is shown leaves at once, and comes again later.
  static void EnableNotices(bool is_enabled);
  // Whoever has taken a mission's reward knows that it is done.
  static void ForgetRewarded(const std::vector<IMissionModel>& missions);

  void UpdateAddMissionCnt(const std::string& mission_cnt_id, int add_val, bool is_update_only,
                           bool is_foce_disp);
  void UpdateMissionCnt(const std::string& mission_cnt_id, int cnt, bool is_update_only, bool is_foce_disp);
  void UpdateMissionCnt(const std::vector<IMissionCntModel>& counters, bool is_update_only,
                        bool is_foce_disp);
  // All that the server knows, in place of what was known.
  void SetIMissionCntModelList(std::vector<IMissionCntModel> counters);
  // 0 for a counter that the server hasn't told of, or that has started anew since.
  int GetIMissionCount(const std::string& mission_cnt_id) const;

  void LoadPoolList();  // the notices that the last run has left
  void ResetData();     // the counters; notices stay
  // Only the app's own counts that wait. What the server has told stays, such as what the login completes.
  void ResetUpdateData();
  void SetCamera(Ref<Camera> camera);

  void OnStart() override;
  void OnFrame() override { ShowMissionNotice(); }

  Ref<MissionNoticeView> _mission_notice_view;
  Ref<UiLayer> _canvas;
  bool _is_enable_notice = true;  // off on pages that nothing may cover: notices wait

 private:
  struct UpdateMissionCntParam {
    std::string mission_cnt_id;
    int val = 0;
    bool is_added = false;  // or the new count itself
    bool is_update_only = false;
    bool is_foce_disp = false;
  };

  void Update(const UpdateMissionCntParam& update);
  void CheckNotice(const std::string& mission_cnt_id, int before, int after, bool is_foce_disp);
  void ShowMissionNotice();
  void OnHideNotice();
  void SavePoolList() const;

  inline static Ref<MissionNoticeManager> _of_app;
  std::optional<std::vector<IMissionCntModel>> _i_mission_cnt_model_list;  // none until the server has told
  std::vector<std::shared_ptr<const MMissionModel>> _pool_m_mission_model_list;  // the first may be on show
  std::vector<UpdateMissionCntParam> _update_mission_cnt_param_list;

  ENGINE_DESCRIBE(MissionNoticeManager, Component, _mission_notice_view, _canvas)
};

}  // namespace tovrik
