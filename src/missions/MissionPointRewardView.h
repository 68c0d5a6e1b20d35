// The points of the day's or the week's missions, and the rewards that they lead to.
#pragma once

#include "src/content/MissionTables.h"
#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class RewardItemDetailDialog;

// A step of the ladder. It tells what it holds; the page's button takes it.
class MissionPointRewardBoxItem : public Component {
 public:
  using Step = MMissionPointRewardModelMgr::MissionPointRewardItemData;
  enum class MissionPointRewardReceivedMode { None, CanReceive, Received };

  // The line leads here from the step before.
  void SetData(const Step& step, bool is_received_reward, int have_point_num, int before_mission_point);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  bool IsCanReceive() const;
  void OnIcon();

  Ref<Button> _normal_box_icon;
  Ref<Button> _can_get_box_icon;
  Ref<Button> _received_box_icon;
  Ref<Image> _point_circle;
  Ref<RichText> _point_value_text;
  Ref<Image> _point_line_image;
  Color _default_point_circle_color{1};
  Color _can_receive_point_circle_color{1};
  Color _received_point_circle_color{1};

 private:
  MissionPointRewardReceivedMode _received_mode = MissionPointRewardReceivedMode::None;
  Step _reward_data;

  ENGINE_DESCRIBE(MissionPointRewardBoxItem, Component, _normal_box_icon, _can_get_box_icon,
                  _received_box_icon, _point_circle, _point_value_text, _point_line_image,
                  _default_point_circle_color, _can_receive_point_circle_color, _received_point_circle_color)
};

// Its template has a box for each step of the longest ladder.
class MissionPointRewardBoxView : public Component {
 public:
  void SetData(const std::vector<MissionPointRewardBoxItem::Step>& steps, int reward_progress,
               int have_point_num);
  std::vector<Ref<MissionPointRewardBoxItem>> GetCanReceiveItemList() const;

  std::vector<Ref<MissionPointRewardBoxItem>> _mission_point_reward_box_item_list;
  Ref<RewardItemDetailDialog> _reward_item_detail_dialog;  // of all boxes

 private:
  ENGINE_DESCRIBE(MissionPointRewardBoxView, Component, _mission_point_reward_box_item_list,
                  _reward_item_detail_dialog)
};

class MissionPointRewardView : public Component {
 public:
  void SetData(const MMissionPointRewardModelList& ladder, int reward_progress);
  // For a while, or until the next SetData.
  void SetAddPoint(int add_point);
  bool IsMissionPointMax() const { return _is_mission_point_max; }
  bool IsActiveRwardGetButton() const {
    return !_mission_point_reward_box_view->GetCanReceiveItemList().empty();
  }
  void OnDestroyed() override;

  Ref<Image> _mission_point_icon;
  Ref<RichText> _mission_point_have_value;
  Ref<RichText> _mission_point_max_value;
  Ref<RichText> _mission_point_add_value;
  Ref<MissionPointRewardBoxView> _mission_point_reward_box_view;
  Color _mission_point_default_color{1, 1, 1, 1};
  Color _mission_point_max_color{1, 0, 0, 1};

  // ---- No screen calls these ----
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

 private:
  // The view may be hidden meanwhile.
  TaskHandle _icon_load;
  TaskHandle _gain_display;
  bool _is_mission_point_max = false;

  ENGINE_DESCRIBE(MissionPointRewardView, Component, _mission_point_icon, _mission_point_have_value,
                  _mission_point_max_value, _mission_point_add_value, _mission_point_reward_box_view,
                  _mission_point_default_color, _mission_point_max_color)
};

}  // namespace tovrik
