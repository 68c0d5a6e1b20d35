/*
 * Draws a ladder of point rewards: the user's points against the highest step, and for each step a
 * box with icon, colour and the line that leads to it. MissionPointRewardView reads the stock and
 * hands it on with the reward progress; the box view gives each box its step and the points of the
 * step before, from which the box works out its state. The icon load and the gain label run as
 * coroutines, and an old one is stopped before a new one starts.
 */
#include "src/missions/MissionPointRewardView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/net/InventoryItem.h"
#include "src/ui/RewardItemDetailDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(MissionPointRewardBoxItem)
ENGINE_COMPONENT(MissionPointRewardBoxView)
ENGINE_COMPONENT(MissionPointRewardView)

// ---- A box ------------------------------------------------------------------------------------

void MissionPointRewardBoxItem::SetData(const Step& step, bool is_received_reward, int have_point_num,
                                        int before_mission_point) {
  using Mode = MissionPointRewardReceivedMode;
  _reward_data = step;
  const bool is_reached = have_point_num >= step.mission_point;
  // A reward already taken counts before the points do, so its box stays received even if the
  // user's points are below the step.
  _received_mode = is_received_reward ? Mode::Received : is_reached ? Mode::CanReceive : Mode::None;

  struct Look {
    Ref<Button> icon;
    Color color;
  };
  // The mode's value is the index, so these rows must keep the order None, CanReceive, Received.
  const Look looks[] = {{_normal_box_icon, _default_point_circle_color},
                        {_can_get_box_icon, _can_receive_point_circle_color},
                        {_received_box_icon, _received_point_circle_color}};
  for (const Look& look : looks) {
    look.icon->Owner().SetActive(&look == &looks[static_cast<int>(_received_mode)]);
    Util::SetButtonAct(look.icon, [this] { OnIcon(); });
  }
  _point_circle->SetColor(looks[static_cast<int>(_received_mode)].color);
  _point_value_text->SetText(std::to_string(step.mission_point));
  const int way = step.mission_point - before_mission_point;
  // A step that asks no more than the one before leaves way at 0 or less. Calling its line full
  // also keeps the division below from dividing by zero.
  const bool is_full = _received_mode != Mode::None || way <= 0;
  // The line covers only the stretch from the step before. With steps at 20 and 50 and 35 points,
  // it is 15 of 30, so half full.
  _point_line_image->SetFillAmount(
      is_full ? 1 : static_cast<float>(have_point_num - before_mission_point) / static_cast<float>(way));
}

bool MissionPointRewardBoxItem::IsCanReceive() const {
  // A box hidden for lack of a step keeps the mode of its last one, so the mode alone isn't
  // enough.
  return Owner().IsActiveSelf() && _received_mode == MissionPointRewardReceivedMode::CanReceive;
}

void MissionPointRewardBoxItem::OnIcon() {
  const Ref<RewardItemDetailDialog> dialog =
      Owner().GetAbove<MissionPointRewardBoxView>()->_reward_item_detail_dialog;
  dialog->SetData(_reward_data.reward_item_data);
  dialog->Show();
}

// ---- All boxes --------------------------------------------------------------------------------

void MissionPointRewardBoxView::SetData(const std::vector<MissionPointRewardBoxItem::Step>& steps,
                                        int reward_progress, int have_point_num) {
  int before = 0;
  for (size_t i = 0; i < _mission_point_reward_box_item_list.size(); ++i) {
    MissionPointRewardBoxItem& box = *_mission_point_reward_box_item_list[i];
    // Boxes without a step are hidden. Steps beyond the last box aren't drawn, so the list of
    // boxes must be as long as the longest ladder.
    if (i >= steps.size()) {
      box.Hide();
      continue;
    }
    // Progress counts the steps taken from the bottom: with 2, the boxes 0 and 1 are received.
    box.SetData(steps[i], static_cast<int>(i) < reward_progress, have_point_num, before);
    box.Show();
    before = steps[i].mission_point;
  }
}

std::vector<Ref<MissionPointRewardBoxItem>> MissionPointRewardBoxView::GetCanReceiveItemList() const {
  std::vector<Ref<MissionPointRewardBoxItem>> boxes;
  for (const Ref<MissionPointRewardBoxItem>& box : _mission_point_reward_box_item_list)
    if (box->IsCanReceive()) boxes.push_back(box);
  return boxes;
}

// ---- The view ---------------------------------------------------------------------------------

namespace {

Task ClearLater(Ref<RichText> label) {
  constexpr float SHOWN_SECONDS = 10;
  co_await Seconds{SHOWN_SECONDS};
  // The label may be gone after the wait, hence the test.
  if (label) label->SetText("");
}

}  // namespace

void MissionPointRewardView::SetData(const MMissionPointRewardModelList& ladder, int reward_progress) {
  const int point_id = ladder.GetPointId();
  const int have = InventoryItem::OfUser().GetHaveItemNum(ItemType::Point, point_id, 0, 0);
  const int top = ladder.GetLastMissionPoint();
  _is_mission_point_max = have >= top;
  _mission_point_have_value->SetText(std::to_string(have));
  _mission_point_have_value->SetColor(_is_mission_point_max ? _mission_point_max_color
                                                            : _mission_point_default_color);
  _mission_point_max_value->SetText(std::to_string(top));
  _mission_point_add_value->SetText("");
  _mission_point_reward_box_view->SetData(ladder.GetRewardDataList(), reward_progress, have);
  // An earlier load that is still running could otherwise set its icon after the new one.
  _icon_load.Stop();
  _icon_load = CoroutineHandler::StartStaticCoroutine(
      Util::SetItemSmallIconImageAssetBundle(_mission_point_icon, ItemType::Point, point_id));
}

void MissionPointRewardView::SetAddPoint(int add_point) {
  _mission_point_add_value->SetText("+" + std::to_string(add_point));
  // A second gain would else be cleared by the first one's wait: shown 6 seconds after it, it
  // would vanish after 4 instead of 10.
  _gain_display.Stop();
  _gain_display = CoroutineHandler::StartStaticCoroutine(ClearLater(_mission_point_add_value));
}

void MissionPointRewardView::OnDestroyed() {
  _icon_load.Stop();
  _gain_display.Stop();
}

}  // namespace tovrik
