// What the user gets for today's login: a card for each login bonus, one after the other.
#pragma once

#include "src/core/Common.h"
#include "src/net/apimgr/ResponseLoginBonusModel.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {
class LoginBonusHeader;
struct MLoginBonusModel;
}  // namespace tovrik

namespace tovrik::LoginBonus {

class RewardItemManager;
struct RewardItemData;

// The template depends on the login bonus: "Prefabs/LoginBonus/LoginBonusView001".
class LoginBonusView : public Component {
 public:
  void SetData(const MLoginBonusModel& login_bonus, const ResponseLoginBonusModel& today, Action on_tap);

  Ref<Button> _bg;
  Ref<LoginBonusHeader> _header;
  Ref<Image> _get_item_image;
  Ref<RichText> _get_item_name;
  Ref<RichText> _get_item_num_text;
  Ref<SceneObject> _get_set_item_obj;
  Ref<SceneObject> _loop_text_obj;
  Ref<SceneObject> _reward_complete_obj;  // this was the last day
  Ref<RewardItemManager> _reward_item_manager;

 private:
  void LoadImage(const RewardItemData& reward);

  ENGINE_DESCRIBE(LoginBonusView, Component, _bg, _header, _get_item_image, _get_item_name,
                  _get_item_num_text, _get_set_item_obj, _loop_text_obj, _reward_complete_obj,
                  _reward_item_manager)
};

// "Prefabs/LoginBonusManager".
class LoginBonusManager : public Component {
 public:
  // The action runs when all have been seen, behind a fade.
  void SetData(const std::vector<ResponseLoginBonusModel>& login_bonuses, Action end_act);
  void NextLoginBonus();
  void OnDestroyed() override;

 private:
  void EndLoginBonus();

  size_t _login_bonus_index = 0;
  std::vector<Ref<LoginBonusView>> _login_bonus_view_list;
  int _fade_index = -1;
  Action _end_act;

  ENGINE_DESCRIBE(LoginBonusManager, Component)
};

}  // namespace tovrik::LoginBonus
