/*
 * Shows the login bonuses as a stack of cards, of which one is active at a time. SetData matches
 * the server's entries with the master table, sorts them and builds all cards up front; a tap or
 * the back button then calls NextLoginBonus, which moves on by one. After the last card the screen
 * fades out and EndLoginBonus records that the bonuses were shown, removes the manager and runs
 * the caller's action. The fade is lifted when the manager is destroyed.
 */
#include "src/home/LoginBonusManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/LoginBonusHeader.h"
#include "src/app/RewardItemManager.h"
#include "src/app/VekApp.h"
#include "src/content/EconomyTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/UtilText.h"
#include "src/net/UserData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::LoginBonus {

ENGINE_COMPONENT(LoginBonusView)
ENGINE_COMPONENT(LoginBonusManager)

// ---- A card -----------------------------------------------------------------------------------

void LoginBonusView::SetData(const MLoginBonusModel& login_bonus, const ResponseLoginBonusModel& today,
                             Action on_tap) {
  constexpr int SEEN_LINES = 3;
  Util::SetButtonAct(_bg, std::move(on_tap));
  _header->SetData(login_bonus, today.end_date, false);
  _loop_text_obj->SetActive(login_bonus.loop == 1);
  const auto rewards = RewardParam::ListOf(login_bonus);
  const int count = static_cast<int>(rewards.size());
  _reward_item_manager->SetData(rewards, login_bonus.disp_line_num, today.reward_index);
  _reward_item_manager->ShowLines(count, login_bonus.disp_line_num, today.reward_index, SEEN_LINES);
  // reward_index counts from 0: with 7 rewards, index 6 is the last one and 6 + 1 == 7 shows the
  // mark.
  _reward_complete_obj->SetActive(today.reward_index + 1 == count);
  // An index outside the list would read past its end, so such a card keeps its picture, name and
  // count as they are.
  if (today.reward_index >= 0 && today.reward_index < count)
    LoadImage(rewards[today.reward_index].reward_data);
}

void LoginBonusView::LoadImage(const RewardItemData& reward) {
  ShowCount(reward, _get_item_num_text, _get_set_item_obj);
  // The count is already set by now. Without items there is nothing to picture; with several, the
  // first stands for the whole set.
  if (reward.reward_items.empty()) return;
  const ResponseItemData& item = reward.reward_items[0];
  CoroutineHandler::StartStaticCoroutine(Util::SetItemLargeIconImageAssetBundle(
      _get_item_image, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
  MDataMgr::Instance().SetTextItemName(_get_item_name, item.item_type, item.item_id, item.item_id_param1,
                                       item.item_id_param2);
}

// ---- All of them ------------------------------------------------------------------------------

void LoginBonusManager::SetData(const std::vector<ResponseLoginBonusModel>& login_bonuses, Action end_act) {
  _end_act = std::move(end_act);
  MLoginBonusModelMgr master;
  master.Load();
  std::vector<std::pair<ResponseLoginBonusModel, MLoginBonusModelMgr::RowPtr>> known;
  // Entries whose id the master table doesn't have are dropped, so each row used below exists.
  for (const ResponseLoginBonusModel& today : login_bonuses)
    if (const auto row = master.Find(today.login_bonus_id)) known.emplace_back(today, row);
  // Highest priority first. The sort is stable, so equal ones keep the order of the server:
  // priorities 1, 3, 3 become 3, 3, 1 with both 3s in their old order.
  std::ranges::stable_sort(known, std::greater(), [](const auto& entry) { return entry.second->priority; });
  for (const auto& [today, row] : known) {
    // Padded to three digits, so image type 1 loads LoginBonusView001.
    const std::string name = "LoginBonusView" + Util::Digits(row->login_bonus_image_type, 3);
    const auto card = Resources::Load<Template>("Prefabs/LoginBonus/" + name);
    // A bonus without a template is skipped, and the rest still show.
    if (!card) continue;
    auto& view = card->Instantiate<LoginBonusView>(Owner());
    view.SetData(*row, today, [this] { NextLoginBonus(); });
    // The list is empty only for the first card built, so that one alone starts active. This must
    // come before the card is added.
    view.Owner().SetActive(_login_bonus_view_list.empty());
    _login_bonus_view_list.emplace_back(view);
  }
  // With no card there is nothing to tap, so the end is reached at once and without a fade.
  if (_login_bonus_view_list.empty()) return EndLoginBonus();
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { NextLoginBonus(); }, Owner());
}

void LoginBonusManager::NextLoginBonus() {
  // After the last card the index equals the size, and further taps or back presses would start a
  // second fade or read past the end.
  if (_login_bonus_index >= _login_bonus_view_list.size()) return;  // it fades already
  const Ref<LoginBonusView> seen = _login_bonus_view_list[_login_bonus_index++];
  if (_login_bonus_index == _login_bonus_view_list.size()) {
    // The last card stays active while the screen darkens. The manager may be gone when the fade
    // is done, hence the Ref and its test.
    _fade_index = VekApp::Instance().FadeOut(_fade_index, [manager = Ref(*this)] {
      if (manager) manager->EndLoginBonus();
    });
    return;
  }
  seen->Owner().SetActive(false);
  _login_bonus_view_list[_login_bonus_index]->Owner().SetActive(true);
}

void LoginBonusManager::EndLoginBonus() {
  UserData::Instance().SetLoginBonusShown();
  Owner().Destroy();
  Run(_end_act);
}

// Also when its page is left while the screen gets dark.
void LoginBonusManager::OnDestroyed() {
  // -1 means that no fade was started. Otherwise this pairs with the FadeOut in NextLoginBonus, on
  // the normal way out too, since EndLoginBonus destroys the owner.
  if (_fade_index >= 0) VekApp::Instance().FadeIn(_fade_index);
}

}  // namespace tovrik::LoginBonus
