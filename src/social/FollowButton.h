// Starts or stops following a user.
#pragma once

#include "src/core/Common.h"
#include "src/net/AppSNS.h"

namespace engine {
class Button;
}

namespace tovrik::AppSNS {

// "AppSNS/FollowButton". It asks before the user stops.
class FollowButton : public Component {
 public:
  // Whether the request goes out. Only then the button turns, without waiting for the answer.
  using OnFollowButtonDownCallback = std::function<bool(const AppSNSUser& user, bool is_start_follow)>;

  void Init(OnFollowButtonDownCallback on_button_down);
  void SetUser(const AppSNSUser& user);  // as the user's own list says
  void SetUser(const AppSNSUser& user, bool is_follow);

  Ref<Button> _button;
  Ref<SceneObject> _follow;    // its face while the user doesn't follow
  Ref<SceneObject> _followed;  // and while he does

 private:
  void SetFollowObject(bool is_follow);
  void OnFollowButtonDown();
  void OnFollowButtonDownSub();

  OnFollowButtonDownCallback _onButtonDownFunction;
  AppSNSUser _appSnsUser;
  bool _isFollow = false;

  ENGINE_DESCRIBE(FollowButton, Component, _button, _follow, _followed)
};

}  // namespace tovrik::AppSNS
