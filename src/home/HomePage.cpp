/*
 * Starts the home page and brings up, in order, what waits for the user there. StartFrame connects
 * the footer and the buttons, then starts two tasks side by side: one fetches the news and fades
 * the page in, the other waits for the tutorial to end and shows the login bonus. After the bonus
 * ShowVarietyWindow takes over, first with purchases and then with the present box if the page was
 * opened for it. Callbacks that may come late hold a Ref to the page and test it before use.
 */
#include "src/home/HomePage.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/Footer.h"
#include "src/app/NewsData.h"
#include "src/app/NewsReadData.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/economy/presents/PresentBoxManager.h"
#include "src/economy/shop/StoneBar.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/home/HomeMyProfile.h"
#include "src/home/LoginBonusManager.h"
#include "src/home/PlayerInfo.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/PresentApi.h"
#include "src/ui/UtilBinding.h"

#include <utility>

namespace tovrik {

ENGINE_COMPONENT(HomePage)

void HomePage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = VekApp::Instance();
  app.CrearPrevSceneData();
  if (const Ref<Footer> footer = app.Footer()) {
    footer->ShowHomeMenu();
    footer->_back_btn_act = app.ActionToConfirmAppEnd();
    footer->_present_btn_act = [this] { ShowPresentDialog(); };
    footer->_profile_btn_act = [this] { OpenProfile(); };
  }
  Util::SetButtonAct(_present_button, [this] { ShowPresentDialog(); });
  if (app.GetMissionNoticeManager()) app.GetMissionNoticeManager()->_is_enable_notice = true;
  _player_info->Init([this] { OpenProfile(); });
  ShowUser();
  ShowPresentBadge();
  // Must come before ShowLoginBonus starts, because that task looks at _tutorial_view to know
  // whether it has to wait.
  StartTutorial(ProjectDefine::TutorialSceneNo::Home);
  if (_tutorial_view) _tutorial_view->MoveSkipButton({-204, -24});  // beside the presents and the arrow to them
  // Only remembered here; ShowVarietyWindow opens the box after the login bonus and the purchases.
  _is_present_box_open = GetParam_Int("PRESENT_BOX") == 1;
  StartTask(ShowLoginBonus());
  StartTask(FadeInWithNews());
}

void HomePage::ShowUser() {
  _player_info->UpdateUserInfo();
  _stone_bar->UpdateStoneValue();
}

// The menu's badge tells of news from the start. New users learn their way first.
Task HomePage::FadeInWithNews() {
  VekApp& app = VekApp::Instance();
  if (!app.IsTutorialPlaying()) {
    NewsDataLoadingMgr::RequestNewsList([](const NewsData::List& notices) {
      NewsData news;
      news.SetNewsDataModelList(notices);
      VekApp::Instance().GetNewsReadData().unread_news_exists = news.UnreadNewsExists();
    });
    // The page stays faded out until the request has ended, so the badge is settled before the
    // user sees it. During the tutorial there is no request and no wait.
    co_await Until{&NewsDataLoadingMgr::HasCmpNewsListRequest};
  }
  app.FadeInScene();
}

Ref<SceneObject> HomePage::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>&) {
  if (static_cast<ProjectDefine::TutorialScriptNo>(script_no) !=
      ProjectDefine::TutorialScriptNo::HomeHeaderButtonGuid)
    return nullptr;
  return _present_button->Owner();
}

void HomePage::OpenProfile() {
  // A second tap while the profile is open must not open it again.
  if (_profile) return;
  _profile = HomeMyProfile::Open([page = Ref(*this)](bool is_changed) {
    if (page && is_changed) page->_player_info->UpdateUserInfo();
  });
}

// What the login or the end of the tutorial has brought, once. On home a new user is still shown around.
Task HomePage::ShowLoginBonus() {
  VekApp& app = VekApp::Instance();
  // Checked anew each time: the tutorial must be over, no change of scene may be under way, and
  // the page's own guide must be gone or inactive.
  co_await Until{[this, &app] {
    return !app.IsTutorialPlaying() && !app.IsLeavingScene() &&
           (!_tutorial_view || !_tutorial_view->Owner().IsActive());
  }};
  const auto& login = UserData::Instance()._userRegisterResponse;
  // Without a bonus the chain goes straight on; otherwise the manager's callback continues it.
  if (!login || login->login_bonus_data.empty()) {
    ShowVarietyWindow();
    co_return;
  }
  // The footer is off while the bonus is shown; the callback below brings its menu back.
  if (const Ref<Footer> footer = app.Footer()) footer->SetHomeFooterEnabled(false);
  auto& manager = Resources::Load<Template>("Prefabs/LoginBonusManager")
                      ->Instantiate<LoginBonus::LoginBonusManager>(_window_layer);
  manager.SetData(login->login_bonus_data, [this] {
    if (const Ref<Footer> footer = VekApp::Instance().Footer()) footer->ShowHomeMenu();
    ShowVarietyWindow();
  });
}

// One after another: what has arrived, and what the page was opened for.
void HomePage::ShowVarietyWindow() {
  // When ShowPurchases returns true, its window is open and go_on will call this method again.
  // With receipts to send, a purchase to accept and a present box to open, the three therefore
  // come in three passes, one window at a time.
  if (VekApp::Instance().IsTutorialPlaying() || ShowPurchases()) return;
  // The exchange clears the wish as it is read, so later passes don't open the box again.
  if (std::exchange(_is_present_box_open, false)) ShowPresentDialog();
}

// What was bought earlier, such as a payment of yesterday. False when there is nothing.
bool HomePage::ShowPurchases() {
  InAppPurchaseController& purchases = InAppPurchaseController::Instance();
  // Refreshes the user first, since a purchase may have changed the shown stones, then looks for
  // the next thing to show.
  const Action go_on = [self = Ref(*this)] {
    if (!self) return;
    self->ShowUser();
    self->ShowVarietyWindow();
  };
  // A closed shop leads here: to ask it again each time would never end.
  if (purchases.IsNeedAppServerConnection() && !purchases.IsRegistering())
    purchases.StartDealWithAccumulatedReceipt(go_on);
  else if (purchases.IsExistPurchaseAccept())
    purchases.ShowAcceptPurchaseDialog(go_on);
  else
    return false;
  return true;
}

void HomePage::ShowPresentDialog() {
  const Ref<Footer> footer = VekApp::Instance().Footer();
  if (footer && footer->IsShowMenuList()) footer->HideMenuList();
  ApiManager::Instance().SendApi<ApiPresentListMgr>([self = Ref(*this)] {
    // Two quick taps send two requests; the reply that comes second finds the box open and is
    // dropped.
    if (!self || self->_present_box) return;
    self->_present_box = PresentBoxManager::Open(
        *ApiManager::Instance().GetTypeApiMgr<ApiPresentListMgr>().Response(), [self] { self->ShowUser(); });
    self->_present_box->SetHideAnimFunc([self] { self->ShowPresentBadge(); });
  });
}

void HomePage::ShowPresentBadge() {
  _puresent_badge_obj->SetActive(UserData::Instance().IDataMgr().IUserInfo().IsExistPresent());
}

}  // namespace tovrik
