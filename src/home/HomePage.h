// Home: the root of all other pages.
#pragma once

#include "src/app/PageBase.h"

namespace engine {
class Button;
}  // namespace engine

namespace tovrik {

class HomeMyProfile;
class PlayerInfo;
class PresentBoxManager;
class StoneBar;

class HomePage : public PageBase {
 public:
  void StartFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

 private:
  void ShowUser();
  Task FadeInWithNews();
  void OpenProfile();
  Task ShowLoginBonus();
  void ShowVarietyWindow();
  bool ShowPurchases();
  void ShowPresentDialog();
  void ShowPresentBadge();

  Ref<SceneObject> _window_layer;
  Ref<PlayerInfo> _player_info;
  Ref<StoneBar> _stone_bar;
  Ref<Button> _present_button;
  Ref<SceneObject> _puresent_badge_obj;
  Ref<HomeMyProfile> _profile;          // while it is open
  Ref<PresentBoxManager> _present_box;  // while it is open
  bool _is_present_box_open = false;    // it is to open once the page has begun

  ENGINE_DESCRIBE(HomePage, PageBase, _window_layer, _player_info, _stone_bar, _present_button,
                  _puresent_badge_obj)
};

}  // namespace tovrik
