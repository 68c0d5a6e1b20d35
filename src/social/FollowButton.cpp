/*
 * Shows whether a user is followed and passes taps on to the owner's callback. Unfollowing is
 * confirmed in a dialog first, following is not, and both end in OnFollowButtonDownSub.
 */
#include "src/social/FollowButton.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/core/Localization.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/SimpleDialogWithCanvas.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(FollowButton)

void FollowButton::Init(OnFollowButtonDownCallback on_button_down) {
  _onButtonDownFunction = std::move(on_button_down);
  Util::SetButtonAct(_button, [this] { OnFollowButtonDown(); });
  // Looks followed until SetUser gives the real state.
  SetFollowObject(true);
}

void FollowButton::SetUser(const AppSNSUser& user) {
  SetUser(user, UserData::Instance().IDataMgr().IAppSNSFollowMgr().IsFollow(user.user_id));
}

// For callers that already know the state; the other overload looks it up.
void FollowButton::SetUser(const AppSNSUser& user, bool is_follow) {
  _appSnsUser = user;
  SetFollowObject(is_follow);
}

void FollowButton::SetFollowObject(bool is_follow) {
  _isFollow = is_follow;
  // Exactly one of the two objects is active.
  _follow->SetActive(!is_follow);
  _followed->SetActive(is_follow);
}

void FollowButton::OnFollowButtonDown() {
  if (!_isFollow) return OnFollowButtonDownSub();
  SimpleDialogWithCanvas::CreateSimpleDialogWithCanvas().Show(GetTextData("AppSNS_フォロー解除_title"),
                                                              GetTextData("AppSNS_フォロー解除_text"),
                                                              [button = Ref(*this)] {
                                                                // The button may be gone by the time the user
                                                                // answers.
                                                                if (button) button->OnFollowButtonDownSub();
                                                              });
}

void FollowButton::OnFollowButtonDownSub() {
  // The callback gets the wanted state, and the button changes only if it returns true; otherwise
  // it stays as it was.
  if (_onButtonDownFunction(_appSnsUser, !_isFollow)) SetFollowObject(!_isFollow);
}

}  // namespace tovrik::AppSNS
