/*
 * Lists the login bonuses and opens one of them with its rewards on a tap. SetData only stores the
 * replies; Show joins them with the master rows anew each time, fills the list and then lets the
 * base class open the window. The list and the detail window take turns: ShowList and
 * OnSelectLoginBonusCheck switch one off and the other on, and OnClose tells from the list's state
 * how far to step back.
 */
#include "src/app/LoginBonusCheckManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/LoginBonusHeader.h"
#include "src/app/RewardItemManager.h"
#include "src/content/EconomyTables.h"
#include "src/core/VekDbg.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LoginBonusCheckItemView)
ENGINE_COMPONENT(LoginBonusCheckDetailManager)
ENGINE_COMPONENT(LoginBonusCheckManager)

void LoginBonusCheckDetailManager::SetData(const MLoginBonusModel& login_bonus,
                                           const ResponseLoginBonusModel& progress, Action close) {
  constexpr int SEEN_LINES = 6;
  _header->SetData(login_bonus, progress.end_date, true);
  const auto rewards = LoginBonus::RewardParam::ListOf(login_bonus);
  _reward_item_manager->SetData(rewards, login_bonus.disp_line_num, progress.reward_index);
  _reward_item_manager->ShowLines(static_cast<int>(rewards.size()), login_bonus.disp_line_num,
                                  progress.reward_index, SEEN_LINES);
  Util::SetButtonAct(_close_button, std::move(close), DEFAULT_SE::CANCEL);
}

void LoginBonusCheckManager::SetData(std::vector<ResponseLoginBonusModel> login_bonuses) {
  VekDbg::Log("LoginBonusCheckManager.SetData()");
  _login_bonuses = std::move(login_bonuses);
  _is_initialized = true;
}

// The user may have chosen another language since it was last open.
void LoginBonusCheckManager::Show() {
  FillList();
  AnimEndBehaviour::Show();
}

void LoginBonusCheckManager::FillList() {
  MLoginBonusModelMgr master;
  master.Load();
  struct LoginBonusCheckData {
    ResponseLoginBonusModel response;
    MLoginBonusModelMgr::RowPtr model;
  };
  std::vector<LoginBonusCheckData> rows;
  // A bonus without a master row is left out, since its title, pictures and priority come from
  // there. The notice for an empty list therefore depends on the joined rows, not on the replies.
  for (const ResponseLoginBonusModel& response : _login_bonuses)
    if (const auto model = master.Find(response.login_bonus_id)) rows.push_back({response, model});
  // The highest priority comes first, and equal ones keep the order of the replies: priorities 1,
  // 5, 5 become the two fives as they came, then the 1.
  std::ranges::stable_sort(rows, std::greater(), [](const auto& row) { return row.model->priority; });

  // Show fills the list each time it opens, so without this the old rows would pile up.
  _list->ClearAll();
  for (const LoginBonusCheckData& row : rows) {
    const Ref<LoginBonusCheckItemView> view = _list->AddItem<LoginBonusCheckItemView>();
    view->_header->SetData(*row.model, row.response.end_date, true);
    // The row is captured by value: the local list of rows is gone by the time the button is
    // tapped.
    Util::SetButtonAct(view->_button, [this, row] { OnSelectLoginBonusCheck(*row.model, row.response); });
  }
  _no_login_bonus_obj->SetActive(rows.empty());
  for (const Ref<Button>& button : {_mask, _close_button})
    Util::SetButtonAct(
        button, [this] { OnClose(); }, DEFAULT_SE::CANCEL);
  // Opens on the list even if the detail window was the last thing seen.
  ShowList();
}

void LoginBonusCheckManager::OnSelectLoginBonusCheck(const MLoginBonusModel& login_bonus,
                                                     const ResponseLoginBonusModel& progress) {
  _select_obj->SetActive(false);
  _login_bonus_check_detail_manager->Owner().SetActive(true);
  _login_bonus_check_detail_manager->SetData(login_bonus, progress, [this] { ShowList(); });
}

void LoginBonusCheckManager::ShowList() {
  _login_bonus_check_detail_manager->Owner().SetActive(false);
  _select_obj->SetActive(true);
}

void LoginBonusCheckManager::OnClose() {
  // With the calendar open this goes back one step. From the list it closes the whole window,
  // unless that is already under way, so repeated taps don't start it twice.
  if (!_select_obj->IsActiveSelf())
    ShowList();
  else if (!IsClosing())
    CancelHideAnim();
}

}  // namespace tovrik
