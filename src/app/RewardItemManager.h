// The calendar of a login bonus: what each day brings, and how far the user is.
#pragma once

#include "src/net/apimgr/ResponseItemData.h"
#include "src/ui/CustomScrollView.h"

namespace engine {
class Button;
class Image;
class RichText;
class ScrollView;
}  // namespace engine

namespace tovrik {
class RewardItemDetailDialog;
struct MLoginBonusModel;
}  // namespace tovrik

namespace tovrik::LoginBonus {

struct RewardItemData {
  int reward_frame_type = 0;
  std::vector<ResponseItemData> reward_items;
  BOOST_DESCRIBE_CLASS(RewardItemData, (), (reward_frame_type, reward_items), (), ())
};

// One day, in the rows of the table.
struct RewardParam {
  RewardItemData reward_data;
  BOOST_DESCRIBE_CLASS(RewardParam, (), (reward_data), (), ())

  // None when the row's text is damaged.
  static std::vector<RewardParam> ListOf(const MLoginBonusModel& login_bonus);
};

class RewardItemView : public CustomScrollView::ITEM {
 public:
  // Days are counted from 0.
  void SetData(int day, const RewardItemData& reward, int today, Action show_detail);

  std::vector<Ref<SceneObject>> _frame_obj;  // by the reward's frame type
  Ref<Image> _item_image;
  Ref<RichText> _number_text;
  Ref<RichText> _item_num_text;
  Ref<SceneObject> _set_item_obj;       // several items
  Ref<SceneObject> _next_obj;           // tomorrow's; none where the days don't tell it
  Ref<SceneObject> _get_obj;            // the user has it
  Ref<SceneObject> _get_animation_obj;  // today's; none: marked like those of before
  Ref<Button> _detail_button;

 private:
  ENGINE_DESCRIBE(RewardItemView, ITEM, _frame_obj, _item_image, _number_text, _item_num_text, _set_item_obj,
                  _next_obj, _get_obj, _get_animation_obj, _detail_button)
};

class RewardItemManager : public Component {
 public:
  void SetData(const std::vector<RewardParam>& rewards, int disp_line_num, int today);
  void SetScrollPosition(float position);  // 1 is the top
  // With today's among them, if so many can be seen at once. The window is as high as they need it.
  void ShowLines(int day_count, int disp_line_num, int today, int seen_lines);

  Ref<ScrollView> _scroll_rect;
  Ref<CustomScrollView> _list;
  Ref<RewardItemDetailDialog> _reward_item_detail_dialog;

 private:
  float _room = 0;  // for lines; what the template has

  ENGINE_DESCRIBE(RewardItemManager, Component, _scroll_rect, _list, _reward_item_detail_dialog)
};

// An item's number, or the mark of a set.
void ShowCount(const RewardItemData& reward, Ref<RichText> number, Ref<SceneObject> set_mark);

}  // namespace tovrik::LoginBonus
