/*
 * Fills the calendar of a login bonus and fits it to its window. ListOf turns the table's text
 * into days, SetData makes a view for each, and ShowLines sets the height and scrolls towards
 * today. Days count from 0 throughout; only the printed number is one higher.
 */
#include "src/app/RewardItemManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/content/EconomyTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/ui/RewardItemDetailDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::LoginBonus {

ENGINE_COMPONENT(RewardItemView)
ENGINE_COMPONENT(RewardItemManager)

std::vector<RewardParam> RewardParam::ListOf(const MLoginBonusModel& login_bonus) {
  // Damaged text is logged and gives an empty list, for which SetData leaves the calendar cleared.
  try {
    return engine::FromJson<std::vector<RewardParam>>(login_bonus.reward_param);
  } catch (const engine::JsonError& fault) {
    VekDbg::LogError("login bonus " + std::to_string(login_bonus.login_bonus_id) + ": " + fault.what());
    return {};
  }
}

void ShowCount(const RewardItemData& reward, Ref<RichText> number, Ref<SceneObject> set_mark) {
  // Two items or more make a set, which shows the mark in place of a number.
  const bool is_set = reward.reward_items.size() > 1;
  set_mark->SetActive(is_set);
  number->Owner().SetActive(!is_set);
  if (!reward.reward_items.empty()) number->SetText(Util::WithSeparators(reward.reward_items[0].num));
}

void RewardItemView::SetData(int day, const RewardItemData& reward, int today, Action show_detail) {
  // A frame type outside the list leaves every frame hidden.
  for (int i = 0; i < static_cast<int>(_frame_obj.size()); ++i)
    _frame_obj[i]->SetActive(i == reward.reward_frame_type);
  // The icon is loaded by a coroutine, so the image is blanked until it arrives; a day without
  // items stays blank.
  _item_image->SetSprite(Util::NullSprite());
  if (!reward.reward_items.empty()) {
    const ResponseItemData& item = reward.reward_items[0];
    CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(
        _item_image, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
  }
  ShowCount(reward, _item_num_text, _set_item_obj);
  _number_text->SetText(std::to_string(day + 1));
  // With today at 2, days 0 and 1 carry the mark, day 2 has the animation and day 3 is the next.
  // Where the view has no animation, day 2 gets the mark too.
  _get_obj->SetActive(day < today || (day == today && !_get_animation_obj));
  if (_get_animation_obj) _get_animation_obj->SetActive(day == today);
  if (_next_obj) _next_obj->SetActive(day == today + 1);
  Util::SetButtonAct(_detail_button, std::move(show_detail));
}

void RewardItemManager::SetData(const std::vector<RewardParam>& rewards, int disp_line_num, int today) {
  _list->ClearAll();
  if (rewards.empty()) return;
  const Ref<GridGroup> grid = _list->_content->Get<GridGroup>();
  const int columns = std::max(disp_line_num, 1);
  const auto gaps = static_cast<float>(columns - 1) * grid->Spacing().x;
  // The columns share what the gaps leave: 7 columns in a width of 760 with gaps of 10 get (760 -
  // 60) / 7 = 100 each.
  const float width = (_scroll_rect->Owner().Rect().Width() - gaps) / static_cast<float>(columns);
  grid->SetColumns(columns);
  grid->SetCellSize({width, grid->CellSize().y});
  for (int day = 0; day < static_cast<int>(rewards.size()); ++day) {
    const RewardItemData& reward = rewards[day].reward_data;
    // The items are copied into the action, so the detail button works after the caller's list is
    // gone.
    _list->AddItem<RewardItemView>()->SetData(day, reward, today, [this, items = reward.reward_items] {
      _reward_item_detail_dialog->SetData(items);
      _reward_item_detail_dialog->Show();
    });
  }
}

void RewardItemManager::SetScrollPosition(float position) {
  _scroll_rect->SetNormalizedPosition(Axis::Vertical, std::clamp(position, 0.0f, 1.0f));
}

void RewardItemManager::ShowLines(int day_count, int disp_line_num, int today, int seen_lines) {
  const int columns = std::max(disp_line_num, 1);
  // Rounded up: 10 days in 7 columns make (10 + 6) / 7 = 2 lines.
  const int lines = (day_count + columns - 1) / columns;
  const Ref<GridGroup> grid = _list->_content->Get<GridGroup>();
  UiRect& calendar = Owner().Rect();
  UiRect& window = Owner().Parent()->Rect();
  // Taken once, before the first resize. Read anew on later calls, it would be the already reduced
  // height, and the calendar could not grow back.
  if (_room == 0) _room = calendar.Height();
  const float gap = grid->Spacing().y;
  // Lines have one gap fewer than their number: 2 lines of 100 with a gap of 10 need 2 * 110 - 10
  // = 210. No days count as one line, and the room is the upper bound.
  const float height =
      std::min(static_cast<float>(std::max(lines, 1)) * (grid->CellSize().y + gap) - gap, _room);
  // Must come before the calendar is resized, as it needs the old height. A window of 500 around a
  // calendar of 300 that becomes 210 shrinks to 410, keeping its borders.
  window.SetSize(Axis::Vertical, window.Height() + height - calendar.Height());
  calendar.SetSize(Axis::Vertical, height);
  const int hidden_lines = lines - seen_lines;
  SetScrollPosition(
      hidden_lines > 0 ? 1 - static_cast<float>(today / columns) / static_cast<float>(hidden_lines) : 1);
}

}  // namespace tovrik::LoginBonus
