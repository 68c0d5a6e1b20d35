/*
 * Gives the panels of the footer's menu their buttons and keeps the dialogs that open from them.
 * Setup binds the buttons once; on the main panel many of them first look for an action that the
 * page has set on the footer. Showing a panel brings up to date what may have changed since, such
 * as locks or the label of the account link. Larger dialogs are made at the first tap and used
 * again afterwards. Logout closes or destroys them, because they belong to one user.
 */
#include "src/app/FooterMenu.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/AccountDeletionDialog.h"
#include "src/app/AccountTransferSetting.h"
#include "src/app/AppSettingManager.h"
#include "src/app/ContentClear.h"
#include "src/app/Footer.h"
#include "src/app/FooterButtonLock.h"
#include "src/app/HomeParams.h"
#include "src/app/LoginBonusCheckManager.h"
#include "src/app/NewsReadData.h"
#include "src/app/SupportDialog.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialReleaseFunctionLockManager.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/DebugData.h"
#include "src/core/Localization.h"
#include "src/economy/items/DeletePointCheckDialog.h"
#include "src/economy/store/CurrencyInfoDialog.h"
#include "src/economy/store/DeferredPurchaseListDialog.h"
#include "src/missions/MissionService.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/UserApi.h"
#include "src/sharing/SNSUtil.h"
#include "src/ui/GotoSettingDialogView.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/WebviewDialogView.h"
#include "src/ui/widgets/ButtonToggle.h"
#include "src/works/WorkOwner.h"

namespace tovrik {

ENGINE_COMPONENT(FooterPlace)
ENGINE_COMPONENT(FooterMenuBase)
ENGINE_COMPONENT(FooterMenu1)
ENGINE_COMPONENT(FooterMenu2)
ENGINE_COMPONENT(FooterMenu3)

using LockTarget = ProjectDefine::ReleaseFunctionLockTarget;

// Makes an action for a button to keep. Only the pointer to the scene's name is held, so it has to
// be a literal; the parameters are copied.
static Action OpenScene(const char* scene, const std::string& params = "") {
  return [scene, params] { VekApp::Instance().LoadScene(scene, params); };
}

// Takes the getter and not the address itself, so the address is asked for at each tap and may
// change after Setup.
static Action OpenPage(std::string (VekApp::*address)() const) {
  return [address] { Prefab::WebviewDialogView::OpenPage((VekApp::Instance().*address)()); };
}

// Behind the questions that it may ask. One that is still closing has gone then, and can open again.
template <class Dialog>
static void CreateOnce(Ref<Dialog>& dialog, const Footer& footer, const char* path) {
  if (dialog && dialog->IsClosing()) dialog->Hide();
  // A dialog that is still there is used again, so callers show it themselves in either case.
  if (dialog) return;
  // Its parent is "Other", beside the footer, so it doesn't disappear together with the panel that
  // opened it.
  dialog = Resources::Load<Template>(path)->Instantiate<Dialog>(footer.Find("../Other"));
  // The footer's confirm dialog is found under the same parent; from the back, this one can't
  // cover it.
  dialog->Owner().MoveToBack();
}

// ---- The main panel ---------------------------------------------------------------------------

void FooterPlace::Open() const {
  // Of the scenes that belong to the place, the first is the one to open. The list must not be
  // empty, as at() would throw.
  VekApp::Instance().LoadScene(_scenes.at(0));
}

void FooterPlace::Mark(const std::string& scene_name) const {
  // Any scene of the list marks the button, not just the one that it opens; any other scene clears
  // the mark.
  Get<ButtonToggle>()->Select(std::ranges::find(_scenes, scene_name) != _scenes.end());
}

void FooterMenu1::Setup(Ref<Footer> footer) {
  FooterMenuBase::Setup(footer);
  // What the page has set, else what the button does by itself.
  const auto own = [footer](Action Footer::*override_act, Action otherwise) {
    // The page's action is read at each tap and not copied, so setting or resetting it on the
    // footer counts at once.
    return [footer, override_act, otherwise = std::move(otherwise)] {
      const Action& act = (*footer).*override_act;
      Run(act ? act : otherwise);
    };
  };
  // Has to come before the next loop: every place first gets the plain way to its scene, then
  // album, items and exchange are bound anew with the page's action in front.
  for (FooterPlace* place : Owner().GetAllBelow<FooterPlace>(true))
    place->Get<ButtonToggle>()->SetButtonAct([place = Ref(*place)] { place->Open(); });
  for (const auto& [button, act] : {std::pair(album_btn, &Footer::_album_btn_act),
                                    {items_btn, &Footer::_items_btn_act},
                                    {exchange_btn, &Footer::_exchange_btn_act}})
    button->SetButtonAct(own(act, [place = button->Get<FooterPlace>()] { place->Open(); }));
  title_btn->SetButtonAct(own(&Footer::_title_btn_act, OpenScene("Title")));
  profile_btn->SetButtonAct(own(&Footer::_profile_btn_act, [] {
    // Read at the tap, since another user may have logged in after Setup.
    const int user_id = UserData::Instance()._user_data.user_id;
    VekApp::Instance().LoadScene("Home", ParamsStr::Write(HomeParams{.SHOW_USER = user_id}));
  }));
  // Presents and contests have no scene of their own here: both open home, with parameters that
  // tell it what to show. These are written once, as they don't depend on the user.
  Util::SetButtonAct(_present_btn, own(&Footer::_present_btn_act,
                                       OpenScene("Home", ParamsStr::Write(HomeParams{.PRESENT_BOX = 1}))));
  Util::SetButtonAct(_contest_btn, own(&Footer::_contest_btn_act,
                                       OpenScene("Home", ParamsStr::Write(HomeParams{.DEFUALT_MODE1 = 1}))));
  Util::SetButtonAct(_news_btn, own(&Footer::_news_btn_act, [] { VekApp::Instance().ShowNewsDialog(); }));
  Util::SetButtonAct(_login_bonus_btn, [this] { OpenLoginBonusCheck(); });
  Util::SetButtonAct(_help_btn, OpenPage(&VekApp::GetHelpURL));
  Util::SetButtonAct(_support_btn, [] { SupportDialog::Open(); });
  // Goes through the footer, which hides this panel while it shows the other one.
  Util::SetButtonAct(_other_btn, [footer] { footer->ShowFooterMenu2(); });
  Util::SetButtonAct(_settings_btn, [footer] { footer->ShowFooterMenu3(); });
  Util::SetButtonAct(_deferred_purchase_btn, [] { DeferredPurchaseListDialogCtrl::Create()->Show(); });
  Util::SetButtonAct(_menu_btn, [footer] { footer->OnMenuCloseBtnClicked(); });
  Util::SetButtonAct(_debug_btn, [] { VekApp::Instance().ShowDebugMenu(0); });
  // The button is bound in any case, but out of view where there are no debug tools.
  _debug_btn->Owner().SetActive(HAS_DEBUG_TOOLS);
  // No badge shows until UpdateBadge has looked, which the footer has done each time before it
  // shows this panel.
  for (const Ref<SceneObject>& badge : {_present_badge, _news_badge, _mission_badge}) badge->SetActive(false);
}

void FooterMenu1::Show() {
  // Switched on before the locks are drawn, as that may start an opening animation on one of the
  // buttons.
  Owner().SetActive(true);
  _footer->ShowLock(LockTarget::Lotra, _footer->main_menu_lotra_btn(), _lotra_btn_lock);
  _footer->ShowLock(LockTarget::Galary, gallery_btn, _gallery_btn_lock);
}

void FooterMenu1::MarkPlace(const std::string& scene_name) {
  for (const FooterPlace* place : Owner().GetAllBelow<FooterPlace>(true)) place->Mark(scene_name);
}

void FooterMenu1::OpenLoginBonusCheck() {
  CreateOnce(_login_bonus_check_manager, *_footer, "Prefabs/LoginBonusCheck/LoginBonusCheckManager");
  // Once the dialog has its data, it opens again without another request. That lasts until logout.
  if (_login_bonus_check_manager->IsInitialized()) return _login_bonus_check_manager->Show();
  // The first time, Show waits for the reply. The action holds the dialog and not the panel, and
  // can so tell whether the dialog still exists when the reply arrives.
  ApiManager::Instance().SendApi<ApiLoginBonusCheckMgr>([dialog = _login_bonus_check_manager] {
    const auto reply =
        ApiManager::Instance().GetResponse<ApiLoginBonusCheckMgr, ResponseLoginBonusCheckModel>();
    if (!dialog || !reply) return;  // logged out meanwhile
    dialog->SetData(reply->login_bonus_data);
    dialog->Show();
  });
}

// Others have other bonuses.
void FooterMenu1::Logout() {
  // Destroyed and not just closed: the next one made has no data yet and asks the server for the
  // new user's bonuses.
  if (_login_bonus_check_manager) _login_bonus_check_manager->Owner().Destroy();
}

void FooterMenu1::UpdateBadge() {
  const IUserInfo& user = UserData::Instance().IDataMgr().IUserInfo();
  _present_badge->SetActive(user.IsExistPresent());
  _news_badge->SetActive(VekApp::Instance().GetNewsReadData().unread_news_exists);
  _mission_badge->SetActive(MissionService::Instance().IsRewardWaiting());
}

// ---- Law and information ----------------------------------------------------------------------

void FooterMenu2::Setup(Ref<Footer> footer) {
  FooterMenuBase::Setup(footer);
  Util::SetButtonAct(_delete_point_btn, [this] {
    CreateOnce(_delete_point_check_dialog, *_footer, "Prefabs/DeletePointCheckDialog");
    _delete_point_check_dialog->Show();
  });
  Util::SetButtonAct(_terms_btn, OpenPage(&VekApp::GetTermsURL));
  Util::SetButtonAct(_privacy_policy_btn, OpenPage(&VekApp::GetPrivacyPolicyURL));
  Util::SetButtonAct(_copyright_btn, OpenPage(&VekApp::GetCopyrightURL));
  Util::SetButtonAct(_commercial_transaction_btn, OpenPage(&VekApp::GetSpecifiedCommercialTransactionLawURL));
  Util::SetButtonAct(_payment_services_btn, OpenPage(&VekApp::GetPayMentServicesActLawURL));
  Util::SetButtonAct(_currency_balance_btn,
                     [this] { _currency_info_dialog_manager->OpenCurrencyBalanceDialog(); });
  Util::SetButtonAct(_purchase_limit_btn,
                     [this] { _currency_info_dialog_manager->OpenPurhcaseLimitByAgeDialog(); });
  // Changes the panel while the menu stays open, and sounds like a cancel.
  Util::SetButtonAct(
      _back_btn, [footer] { footer->ShowFooterMenu1(); }, DEFAULT_SE::CANCEL);
}

// What they tell is of this user.
void FooterMenu2::Logout() {
  // Made at the first tap, so there may be none to close.
  if (_delete_point_check_dialog) _delete_point_check_dialog->Close();
  _currency_info_dialog_manager->_currency_balance_dialog->CloseDialog();
}

// ---- Settings ---------------------------------------------------------------------------------

void FooterMenu3::Setup(Ref<Footer> footer) {
  FooterMenuBase::Setup(footer);
  Util::SetButtonAct(_app_setting_btn, [this] { OpenAppSettingDialog(); });
  Util::SetButtonAct(_device_setting_btn, &GotoSettingDialogView::GotoAppSetting);
  Util::SetButtonAct(_transfer_btn, [this] { OpenTransferSetting(); });
  Util::SetButtonAct(_left_works_btn, [this] { AskToTakeWorksAlong(); });
  Util::SetButtonAct(_twitter_btn, [this] {
    // One change at a time: a second tap during a login would otherwise start another one beside
    // it.
    if (_twitter_link.IsRunning()) return;
    // Goes on when the menu closes.
    _twitter_link = CoroutineHandler::StartStaticCoroutine(ChangeTwitterLink(*this));
  });
  Util::SetButtonAct(_clear_btn, [this] { AskToClearContent(); });
  Util::SetButtonAct(_delete_btn, [] { AccountDeletionDialog::Open(); });
  Util::SetButtonAct(
      _back_btn, [footer] { footer->ShowFooterMenu1(); }, DEFAULT_SE::CANCEL);
}

void FooterMenu3::Show() {
  // Asked at each showing, because the works may have been taken over in the meantime; then there
  // is nothing left to offer.
  _left_works_btn->Owner().SetActive(WorkOwner::IsAnythingLeft());
  ShowTwitterLink();
  Owner().SetActive(true);
}

void FooterMenu3::ShowTwitterLink() {
  auto& label = _twitter_btn->Find("Text")->GetOrAdd<LocalizationString>();
  // Sets a key and not a finished text, which leaves the translation to the component.
  label.SetKey(SNSUtil::TwitterLib::IsAuthed() ? "Twitterとの連携を解除" : "Twitterとの連携");
}

// Static, with the panel as a parameter, so that the coroutine holds its own reference instead of
// relying on `this`. Whether it links or unlinks is decided by the state at its start.
Task FooterMenu3::ChangeTwitterLink(Ref<FooterMenu3> menu) {
  if (SNSUtil::TwitterLib::IsAuthed())
    co_await SNSUtil::UnauthTwitterCoroutine();
  else
    co_await SNSUtil::TwitterAuthenticationCoroutinue();
  // The label is read from the actual state again, so a login that was broken off still leaves the
  // right text.
  menu->ShowTwitterLink();
}

void FooterMenu3::Logout() {
  if (_transfer_setting) _transfer_setting->Close();
  // Closing also saves the settings changed so far and opens the page anew if the language is
  // another one.
  if (_app_setting_manager) _app_setting_manager->Close();
}

void FooterMenu3::OpenAppSettingDialog() {
  CreateOnce(_app_setting_manager, *_footer, "Prefabs/AppSettingManager");
  // Needed before each Show, also for a dialog that is used again: it puts the current values on
  // the controls and notes the language, with which the one at closing is compared.
  _app_setting_manager->SetData();
  _app_setting_manager->Show();
}

void FooterMenu3::OpenTransferSetting() {
  CreateOnce(_transfer_setting, *_footer, "Prefabs/AccountTransferSetting");
  _transfer_setting->Show();
}

void FooterMenu3::AskToClearContent() {
  // Declining has no action. Agreeing deletes the content first and then loads the title.
  _footer->GetConfirmDialog()->OpenDialog(
      GetTextData("キャッシュの削除"),
      GetTextData("ダウンロードしたデータを削除して、\nタイトルへ戻ります。"), nullptr,
      &ClearContentAndRestart);
}

void FooterMenu3::AskToTakeWorksAlong() {
  const VekApp& app = VekApp::Instance();
  _footer->GetConfirmDialog()->OpenDialog(
      app.GetTextData("前のアカウントの作品"),
      app.GetTextData("この端末に残っている作品を\nこのアカウントに引き継いで、\nタイトルへ戻ります。"),
      nullptr, [] {
        // The works are taken over before the title loads, so that the new start already finds
        // them with this account.
        WorkOwner::TakeAlongWhatWasLeft();
        VekApp::Instance().LoadScene("Title");
      });
}

}  // namespace tovrik
