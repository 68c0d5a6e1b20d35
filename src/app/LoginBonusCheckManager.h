// The login bonuses that are on, and how far the user is with each.
#pragma once

#include "src/net/apimgr/ResponseLoginBonusModel.h"
#include "src/ui/AnimEndBehaviour.h"
#include "src/ui/CustomScrollView.h"

namespace engine {
class Button;
}

namespace tovrik {

class LoginBonusHeader;
struct MLoginBonusModel;
namespace LoginBonus {
class RewardItemManager;
}

class LoginBonusCheckItemView : public CustomScrollView::ITEM {
 public:
  Ref<Button> _button;
  Ref<LoginBonusHeader> _header;

 private:
  ENGINE_DESCRIBE(LoginBonusCheckItemView, ITEM, _button, _header)
};

// One of them, with its calendar.
class LoginBonusCheckDetailManager : public Component {
 public:
  void SetData(const MLoginBonusModel& login_bonus, const ResponseLoginBonusModel& progress, Action close);

  Ref<LoginBonusHeader> _header;
  Ref<LoginBonus::RewardItemManager> _reward_item_manager;
  Ref<Button> _close_button;

 private:
  ENGINE_DESCRIBE(LoginBonusCheckDetailManager, Component, _header, _reward_item_manager, _close_button)
};

// "Prefabs/LoginBonusCheck/LoginBonusCheckManager". It learns of the bonuses once a login.
class LoginBonusCheckManager : public AnimEndBehaviour {
 public:
  void SetData(std::vector<ResponseLoginBonusModel> login_bonuses);
  void Show() override;
  bool IsInitialized() const { return _is_initialized; }
  void OnClose();  // the calendar, else all
  void OnBackKey() override { OnClose(); }

  Ref<Button> _mask;
  Ref<SceneObject> _select_obj;  // the list's window
  Ref<CustomScrollView> _list;
  Ref<SceneObject> _no_login_bonus_obj;
  Ref<Button> _close_button;
  Ref<LoginBonusCheckDetailManager> _login_bonus_check_detail_manager;

 private:
  void OnSelectLoginBonusCheck(const MLoginBonusModel& login_bonus, const ResponseLoginBonusModel& progress);
  void FillList();
  void ShowList();

  std::vector<ResponseLoginBonusModel> _login_bonuses;
  bool _is_initialized = false;

  ENGINE_DESCRIBE(LoginBonusCheckManager, AnimEndBehaviour, _mask, _select_obj, _list, _no_login_bonus_obj,
                  _close_button, _login_bonus_check_detail_manager)
};

}  // namespace tovrik
