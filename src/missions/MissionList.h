// The missions of a category, row by row.
#pragma once

#include "src/content/MissionTables.h"
#include "src/core/Common.h"
#include "src/net/MissionRecords.h"
#include "src/net/apimgr/ResponseItemData.h"

namespace engine {
class Button;
class Image;
class RichText;
class ScrollView;
}  // namespace engine

namespace tovrik {

class MissionItemDescription;
class MissionRewardItemList;

// Labels that only some rows have may be missing.
class MissionListElement : public Component {
 public:
  using MISSION_CATEGORY = MMissionModel::MISSION_CATEGORY;
  void Setup(const MMissionModel& mission, const IMissionModel& state, const IMissionCntModel& counter,
             MISSION_CATEGORY category, Action acquire);
  void OnDestroyed() override { _icon_load.Stop(); }

  Ref<Image> _icon;
  Ref<Button> _icon_button;
  Ref<RichText> _item_value_text;
  Ref<MissionRewardItemList> _further_rewards;  // after the first
  Ref<RichText> _exp_value_text;
  Ref<Button> _btn_reward;
  Ref<SceneObject> _btn_disable;
  Ref<RichText> _title_text;
  Ref<RichText> _info_text;
  Ref<RichText> _cmp_val_ui_val;
  Ref<RichText> _cmp_val_ui_now;
  Ref<Image> _cmp_val_bar;
  Ref<SceneObject> _clear_obj;
  Ref<RichText> _limit_time_text;
  Ref<MissionItemDescription> _item_description;  // a tap on the icon opens it

 private:
  void ShowReward(const MMissionModel& mission, bool is_for_points);
  TaskHandle _icon_load;
  ResponseItemData _icon_item;  // whose icon it is

  ENGINE_DESCRIBE(MissionListElement, Component, _icon, _icon_button, _item_value_text, _further_rewards,
                  _exp_value_text, _btn_reward, _btn_disable, _title_text, _info_text, _cmp_val_ui_val,
                  _cmp_val_ui_now, _cmp_val_bar, _clear_obj, _limit_time_text, _item_description)
};

// Rows are kept and used again.
class MissionList : public Component {
 public:
  using MISSION_CATEGORY = MMissionModel::MISSION_CATEGORY;

  void Clear();
  void SetMissionCategory(MISSION_CATEGORY category) { _mission_category = category; }
  void AddElement(const MMissionModel& mission, const IMissionModel& state, const IMissionCntModel& counter);
  // Once the user has all points of the day or week, their missions rest.
  void SetActiveMissionPointMask(bool is_active);
  void ResetScrollPos();

  // Told the mission whose reward the user takes.
  std::function<void(int mission_id)> _acquire_act;

  Ref<ScrollView> _scroll_rect;
  Ref<SceneObject> _src_mission_list_element;   // of the missions for points
  Ref<SceneObject> _src_mission_list_element2;  // of all others
  Ref<SceneObject> _mission_point_mask_obj;
  Ref<RichText> _mission_point_mask_text;

 private:
  bool IsForPoints() const {
    return _mission_category == MISSION_CATEGORY::DAILY || _mission_category == MISSION_CATEGORY::WEEKLY;
  }

  std::vector<Ref<MissionListElement>> _el_list;
  std::vector<Ref<MissionListElement>> _el_list2;
  size_t _el_num = 0;
  MISSION_CATEGORY _mission_category = MISSION_CATEGORY::DAILY;

  ENGINE_DESCRIBE(MissionList, Component, _scroll_rect, _src_mission_list_element, _src_mission_list_element2,
                  _mission_point_mask_obj, _mission_point_mask_text)
};

}  // namespace tovrik
