/*
 * Brings the home page up, takes it down again, and opens the windows that come by themselves.
 * StartupCoroutine wires the views, the footer and the buttons, chooses a first view, waits for
 * it, and only then fades the page in. After the login bonus it hands over to ShowVarietyWindow,
 * which opens one window a call and is called again by the closing callbacks. Flags such as
 * _is_present_box_open remember what is still to come and are used up on the way. The answers to
 * the news and present requests test a Ref first, since the page may be gone by then.
 */
#include "src/home/HomeWithSNS.h"

#include "engine/anim/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/Footer.h"
#include "src/app/NewsData.h"
#include "src/app/NewsReadData.h"
#include "src/app/PrevScene.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/core/Localization.h"
#include "src/economy/presents/PresentBoxManager.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/StoneBar.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/economy/store/PurchaseConfirmDialog.h"
#include "src/home/LoginBonusManager.h"
#include "src/home/PlayerInfo.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/missions/MissionService.h"
#include "src/net/IDataMgr.h"
#include "src/net/OpenPayment.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/PresentApi.h"
#include "src/social/AppSNSCache.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"
#include "src/works/WorkingDataService.h"

#include <utility>

namespace tovrik {

ENGINE_COMPONENT(HomeWithSNS)

void HomeWithSNS::OnPreStartFrame() {
  PageBase::OnPreStartFrame();
  Time::SetTargetFrameRate(60);
}

void HomeWithSNS::StartFrame() {
  PageBase::StartFrame();
  // Cleared before the coroutine starts, because OpenFirstView may add an entry of its own for a
  // panel.
  VekApp::Instance().CrearPrevSceneData();
  // Holds beyond this page, so DestroyFrame has to set it back.
  AppSNS::AppSNSCache::IsStopCacheFileDelete = true;
  StartTask(StartupCoroutine());
}

void HomeWithSNS::DestroyFrame() {
  UserIcon::ReleaseDefaultUserIconSprite();
  AppSNS::AppSNSCache::IsStopCacheFileDelete = false;
  PageBase::DestroyFrame();
}

// ---- The start --------------------------------------------------------------------------------

Task HomeWithSNS::StartupCoroutine() {
  VekApp& app = VekApp::Instance();
  AndroidBackButtonMgr& back_key = app.AndroidBackBtnMgr();
  // Off until the page has faded in. The early returns for a scene that is being left keep it off.
  back_key.SetEnableByPage(false);
  const auto params = GetParams<HomeParams>();
  _is_present_box_open = params.PRESENT_BOX == 1;
  _appSNSResourceManager.Setup(*this);
  _homeTopView->Init(*this, _appSNSResourceManager);
  _homeContestView->Init(*this, _appSNSResourceManager);
  _appSNSView->Init(*this, _appSNSResourceManager);
  _appSNSView->EnableMultiColnumMode(true);
  _homeSNSView->Init(*this, _appSNSResourceManager);
  _appSNSDialogView2->Init(*this);
  _contestDetailDialogView->Init(*this);
  SetFooterActions();
  BindButtons();
  BindToggles();
  _playerInfo->UpdateUserInfo();

  // Asked once and kept, since the guide may be over before this coroutine is; the visit still
  // counts as one with a guide.
  const bool is_shown_around = IsGuideDue();
  if (app.IsLeavingScene()) co_return;  // the guide begins on another page
  if (!is_shown_around) RequestNews();
  const bool is_home_top = OpenFirstView(params);
  _isEnableToggle = true;
  _headerAnimationObject->SetActive(false);  // until the page can be seen
  co_await Until{[this] { return IsFirstViewReady(); }};
  // ShowBadges reads the unread flag next, so the answer has to be in. With the guide nothing was
  // asked for, so there is nothing to wait for.
  if (!is_shown_around) co_await Until{&NewsDataLoadingMgr::HasCmpNewsListRequest};
  ShowBadges();
  ShowMoney();
  StartTutorial(ProjectDefine::TutorialSceneNo::Home);
  // With the guide it comes on here, because the coroutine then ends before its last line;
  // otherwise it stays off until the login bonus is through.
  _headerAnimationObject->SetActive(is_shown_around);
  if (!is_shown_around) _animation->Play("Open");  // the guide points at things that stand still
  app.FadeInScene();
  if (app.IsLeavingScene()) co_return;
  back_key.SetEnableByPage(true);

  co_await Until{[&app] { return !app.IsDispWarningNotice(); }};
  co_await StartLoginBonusCoroutine();
  if (is_shown_around) co_return;  // that was enough for one visit
  MissionNoticeManager::EnableNotices(true);
  // Until here ShowVarietyWindow returns at once, so a call during the login bonus opens nothing.
  _isShowIndividualNotice = _isEnableVarietyWindow = true;
  // True for a contest tab or a feed as well, and false only when a panel lies over the tab.
  if (!is_home_top) co_return;
  ShowVarietyWindow();
  _headerAnimationObject->SetActive(true);
}

bool HomeWithSNS::IsGuideDue() {
  const VekApp& app = VekApp::Instance();
  return app.IsTutorialPlaying() ||
         (app.tutorial_manager() &&
          app.tutorial_manager()->GetStartTutorialPartialManager(ProjectDefine::TutorialSceneNo::Home));
}

void HomeWithSNS::SetFooterActions() {
  const Ref<Footer> footer = VekApp::Instance().Footer();
  if (!footer) return;
  footer->ShowHomeMenu();
  footer->_back_btn_act = VekApp::Instance().ActionToConfirmAppEnd();
  footer->_present_btn_act = [this] { ShowPresentDialog(nullptr); };
  footer->_news_btn_act = [this] { ShowNewsDialog(); };
  footer->_profile_btn_act = [this, footer] {
    footer->HideMenuList();
    ShowOwnPage();
  };
}

void HomeWithSNS::BindButtons() {
  Util::SetButtonAct(_present_button, [this] { ShowPresentDialog(nullptr); });
  Util::SetButtonAct(_news_button, [this] { ShowNewsDialog(); });
  Util::SetButtonAct(_mission_button, [] { VekApp::Instance().LoadScene("mission"); });
  Util::SetButtonAct(_searchButton, [this] { OpenSearchDialog(); });
  Util::SetButtonAct(_postButton, [this] { OnPostButtonDown(); });
  _playerInfo->Init([this] { ShowOwnPage(); });
}

// Whether the page has begun with a tab. The panel may lie over any of them.
bool HomeWithSNS::OpenFirstView(const HomeParams& params) {
  // In both parameters -1 means the same as none given. With SHOW_USER absent and SHOW_PROFILE 1,
  // has_panel is true while user_id stays -1, so the panel starts by profile; with both given the
  // user wins.
  const int user_id = params.SHOW_USER.value_or(-1);
  const bool has_panel = user_id != -1 || params.SHOW_PROFILE.value_or(-1) != -1;
  // A present box wins over the tab asked for: PRESENT_BOX 1 with DEFUALT_MODE1 2 gives mode 0.
  const int mode = _is_present_box_open ? 0 : params.DEFUALT_MODE1.value_or(0);
  if (mode != static_cast<int>(Mode::Top))
    ChangeMode(mode, mode == static_cast<int>(Mode::Contest) ? params.DEFUALT_MODE2.value_or(-1) : 0);
  else if (has_panel) {
    SetToggleOnNoCallback(_toggles, 0);  // it's shown when the panel closes
    VekApp::Instance().PrevScene().AddPrevSceneData("Home", "");
  } else
    ShowTopPage();
  if (user_id != -1) {
    ShowUserPage(user_id, "");
  } else if (has_panel) {
    _homeSNSView->ShowStartByProfile();
    // Set by hand on this path, since IsFirstViewReady would otherwise look at the tab and not at
    // the panel.
    _isHomeSNSView = true;
  }
  return !has_panel;
}

bool HomeWithSNS::IsFirstViewReady() const {
  // An open panel hides the tab, so only its own state counts. Without one, contests and feeds
  // count as ready at once, and only the top is waited for.
  if (_isHomeSNSView) return _homeSNSView->IsSetupEnd;
  return _mode != Mode::Top || _homeTopView->IsSetupEnd;
}

void HomeWithSNS::RequestNews() {
  NewsDataLoadingMgr::RequestNewsList([page = Ref(*this)](const NewsData::List& notices) {
    const auto news = std::make_shared<NewsData>();
    news->SetNewsDataModelList(notices);
    // Stored with the app before the page is tested, so this part of the answer isn't lost when
    // the page has been left.
    VekApp::Instance().GetNewsReadData().unread_news_exists = news->UnreadNewsExists();
    if (!page) return;
    page->_exists_newly_news = news->ExistsNewlyNews();
    page->_tmp_news_data = news;
  });
}

void HomeWithSNS::ShowBadges() {
  const IUserInfo& user = UserData::Instance().IDataMgr().IUserInfo();
  _puresent_badge_obj->SetActive(user.IsExistPresent());
  _news_badge_obj->SetActive(VekApp::Instance().GetNewsReadData().unread_news_exists);
  if (const Ref<Footer> footer = VekApp::Instance().Footer()) footer->UpdateBadge();
}

// What one does on home completes missions, too.
void HomeWithSNS::UpdateFrame() {
  _appSNSResourceManager.Update();
  _mission_badge_obj->SetActive(MissionService::Instance().IsRewardWaiting());
}

void HomeWithSNS::ShowMoney() {
  _playerInfo->UpdateUserInfo();
  _stone_bar->UpdateStoneValue();
}

// Finds what the guide points at in the given step. A script number without a case gives null, and
// so do the banners when there are none.
Ref<SceneObject> HomeWithSNS::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>&) {
  switch (static_cast<ProjectDefine::TutorialScriptNo>(script_no)) {
    case ProjectDefine::TutorialScriptNo::HomeHeaderButtonGuid:
      return _present_button->Owner();
    case ProjectDefine::TutorialScriptNo::HomeSnsTabGuid:
      return _homeTopView->GetSnsTabBannerObj();
    case ProjectDefine::TutorialScriptNo::HomePostButtonGuid:
      return _postButton->Owner();
    default:
      return nullptr;
  }
}

// ---- What opens by itself ---------------------------------------------------------------------

// What the login or the end of the tutorial has brought, once. On home a new user is still shown around.
Task HomeWithSNS::StartLoginBonusCoroutine() {
  VekApp& app = VekApp::Instance();
  co_await Until{[this, &app] {
    return !app.IsTutorialPlaying() && !app.IsLeavingScene() &&
           (!_tutorial_view || !_tutorial_view->Owner().IsActive());
  }};
  const auto& login = UserData::Instance()._userRegisterResponse;
  if (!login || login->login_bonus_data.empty()) co_return;
  if (const Ref<Footer> footer = app.Footer()) footer->SetHomeFooterEnabled(false);
  auto& manager = Resources::Load<Template>("Prefabs/LoginBonusManager")
                      ->Instantiate<LoginBonus::LoginBonusManager>(_windowCanvas);
  // The closing callback holds a copy and gives the answer, and the coroutine sleeps until then.
  // That keeps the windows of ShowVarietyWindow behind the bonus.
  const Answer<> end;
  manager.SetData(login->login_bonus_data, [end] {
    if (const Ref<Footer> footer = VekApp::Instance().Footer()) footer->ShowHomeMenu();
    end.Give();
  });
  co_await end;
}

// One window a call: each opens the next when it closes. What may lead to another page closes, too.
void HomeWithSNS::ShowVarietyWindow() {
  // The order of the tests is the order of the windows, and std::exchange clears a flag before its
  // window opens. With a present box and fresh news due, the first call opens the box, its closing
  // calls again, the flag is now false and the news opens; the call after that reaches the notice.
  if (!_isEnableVarietyWindow || VekApp::Instance().IsLeavingScene()) return;
  if (WorkingDataService::Instance().ExistsWorkData()) {
    StartTask(AskForWork());
    return;
  }
  if (std::exchange(_isFirstTimeShowWindow, false) && ShowPurchases()) return;
  if (_asks_for_payments && OpenPayment::IsAny()) {
    StartTask(ShowOpenPayment());
    return;
  }
  if (std::exchange(_is_present_box_open, false))
    ShowPresentDialog([this] { ShowVarietyWindow(); });
  else if (std::exchange(_exists_newly_news, false))
    ShowNewlyNews();
  else if (std::exchange(_isShowIndividualNotice, false))
    _homeTopView->ShowIndivisualNotice();
}

// What a killed editor has left is asked for before home, but a closed shop leads past that question.
Task HomeWithSNS::AskForWork() {
  WorkingDataService& work = WorkingDataService::Instance();
  const bool is_to_resume = co_await work.StartWorkingRestartConfirmationDialog(_windowCanvas);
  if (is_to_resume) co_return work.RestartWork();
  // Has to come before the next call, which would otherwise find the work again and ask the same
  // question.
  work.Clear();
  ShowVarietyWindow();
}

// What was bought earlier, such as a payment of yesterday. False when there is nothing.
bool HomeWithSNS::ShowPurchases() {
  InAppPurchaseController& purchases = InAppPurchaseController::Instance();
  const tovrik::Action go_on = [page = Ref(*this)] {
    if (!page) return;
    page->ShowMoney();
    page->ShowVarietyWindow();
  };
  // A closed shop leads here: to ask it again each time would never end.
  if (purchases.IsNeedAppServerConnection() && !purchases.IsRegistering())
    purchases.StartDealWithAccumulatedReceipt([page = Ref(*this), go_on] {
      // With the receipts dealt with, a second pass shows what was accepted, and its dialog gets
      // go_on. Only when that pass finds nothing is go_on called from here; with the page gone it
      // does nothing.
      if (!page || !page->ShowPurchases()) go_on();
    });
  else if (purchases.IsExistPurchaseAccept())
    purchases.ShowAcceptPurchaseDialog(go_on);
  else
    return false;
  return true;
}

// One whose user hasn't seen what came of it.
Task HomeWithSNS::ShowOpenPayment() {
  _isEnableVarietyWindow = false;  // other tabs lead here too, and would ask again
  const auto payment = co_await OpenPayment::Ask();
  // Stays set after a payment, so the next round looks for another one; when none came back, IsAny
  // alone no longer leads here.
  _asks_for_payments = payment.has_value();  // else at the next visit
  const auto go_on = [page = Ref(*this)] {
    if (!page) return;
    page->_isEnableVarietyWindow = true;
    page->ShowVarietyWindow();
  };
  if (!payment) co_return go_on();
  if (!payment->is_paid) {
    OpenPayment::SetTold();
    co_return go_on();
  }
  // SetTold waits for the dialog's callback, so a payment that nobody has confirmed isn't ticked
  // off.
  auto& dialog = PurchaseConfirmDialogWithCanvas::Create([go_on] {
    OpenPayment::SetTold();
    go_on();
  });
  // Nobody is told twice: it takes an OK.
  Util::SetButtonAct(dialog._purchaseConfirmDialog->_maskButton, nullptr, DEFAULT_SE::NONE);
  dialog.SetText(payment->item_data.empty()
                     ? GetTextData("持ちきれないアイテムはプレゼントBOXへ送られました")->text
                     : ShopOffer::ListAdded(payment->item_data));
  dialog.Show();
}

void HomeWithSNS::ShowNewlyNews() {
  VekApp& app = VekApp::Instance();
  app.ShowNewsDialog(nullptr, _tmp_news_data, [page = Ref(*this)] {
    if (!page) return;
    page->ShowBadges();
    page->ShowVarietyWindow();
  });
  // Saved as soon as the dialog has been asked for, without waiting for it to close.
  app.GetNewsReadData().Save(true);
}

void HomeWithSNS::ShowNewsDialog() {
  VekApp::Instance().ShowNewsDialog(nullptr, nullptr, [page = Ref(*this)] {
    if (page) page->ShowBadges();
  });
}

void HomeWithSNS::ShowPresentDialog(tovrik::Action end_action) {
  const Ref<Footer> footer = VekApp::Instance().Footer();
  if (footer && footer->IsShowMenuList()) footer->HideMenuList();
  ApiManager::Instance().SendApi<ApiPresentListMgr>([page = Ref(*this), end_action] {
    // Two taps can send two requests. A second answer that finds the box open is dropped, together
    // with its end_action.
    if (!page || page->_present_box) return;
    page->_present_box = PresentBoxManager::Open(
        *ApiManager::Instance().GetTypeApiMgr<ApiPresentListMgr>().Response(), [page] { page->ShowMoney(); });
    page->_present_box->SetHideAnimFunc([page, end_action] {
      page->ShowBadges();
      Run(end_action);
    });
  });
}

}  // namespace tovrik
