/*
 * Runs the bar that stays while pages change, and the menu that opens from it. Startup binds the
 * buttons once; a tap then looks for an action that the page has set and otherwise takes the
 * button's own way, mostly to another scene. Reset drops those actions and brings back the plain
 * look for the next page. Opening the menu records which objects were on, and closing it restores
 * them. Of the menu's panels one is shown at a time, and the lock manager decides which features
 * are still closed.
 */
#include "src/app/Footer.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiLayer.h"
#include "src/app/FooterButtonLock.h"
#include "src/app/FooterMenu.h"
#include "src/app/TipsManager.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialReleaseFunctionLockManager.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/economy/shop/ShopPage.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/InfoPopupManager.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/ButtonToggle.h"
#include "src/works/WorkParams.h"

namespace tovrik {

ENGINE_COMPONENT(Footer)

using LockTarget = ProjectDefine::ReleaseFunctionLockTarget;

// A main place of the app, with a tab in either look.
struct Footer::Tab {
  FOOTER_TRANSITION_ITEMS item;
  const char* scene;
  // Pointers to members, so that one shared table can serve whichever footer reads it through
  // `this`.
  Ref<ButtonToggle> Footer::*main;
  Ref<ButtonToggle> Footer::*home_menu;
  Action Footer::*override_act;
};

const std::vector<Footer::Tab>& Footer::Tabs() {
  // The buttons' actions keep references to these entries, so the table has to outlive them and
  // must not change.
  static const std::vector<Tab> TABS = {
      {HOME, "Home", &Footer::_home_btn, &Footer::_home_menu_home_btn, &Footer::_home_btn_act},
      {FIGURE, "figure_select", &Footer::_figure_btn, &Footer::_home_menu_figure_btn,
       &Footer::_figure_btn_act},
      {DIORAMA, "diorama_select", &Footer::_diorama_btn, &Footer::_home_menu_diorama_btn,
       &Footer::_diorama_btn_act},
      {SHOP, "shop", &Footer::_shop_btn, &Footer::_home_menu_shop_btn, &Footer::_shop_btn_act},
      {LOTRA, "lotra", &Footer::_lotra_btn, &Footer::_home_menu_lotra_btn, &Footer::_lotra_btn_act}};
  return TABS;
}

void Footer::Startup(Host<IFooter> host) {
  _interfaceObject = host;
  _obj_active_backup = {};
  _tutorial_release_function_lock_manager->Startup();
  _home_menu_obj->SetActive(false);
  ResetBtnAct();
  // A tap on the mask takes the same way as the menu's close button, a page's own action included.
  Util::SetButtonAct(_list_mask_obj, "", [this] { OnMenuCloseBtnClicked(); });
  Util::SetButtonAct(_back_btn, [this] { OnBackBtnClicked(); });
  Util::SetButtonAct(_menu_open_btn, [this] { OnMenuOpenBtnClicked(); });
  Util::SetButtonAct(_home_menu_menu_open_btn, [this] { OnMenuOpenBtnClicked(); });
  BindTabs();
  if (const Ref<SceneObject> buttons = _footer_menu_1->Find("sub_buttons")) Layout::Rebuild(*buttons);
  // The panels bind their buttons here once and get the footer to look up the page's actions
  // later, at each tap.
  for (const Ref<FooterMenuBase>& menu : Menus()) menu->Setup(*this);
}

void Footer::BindTabs() {
  for (const Tab& tab : Tabs()) {
    // The page's action is looked up at the tap and not now. What a page sets after this still
    // counts, and after a reset the tab leads to its scene again.
    const Action go = [this, &tab] {
      const Action& override_act = this->*tab.override_act;
      override_act ? Run(override_act) : VekApp::Instance().LoadScene(tab.scene);
    };
    (this->*tab.main)->SetButtonAct(go);
    (this->*tab.home_menu)->SetButtonAct([this, &tab, go] {
      VekDbg::Log(std::string("home menu : ") + tab.scene);
      // Among the home tabs, the one of the current place does nothing. The tabs in the menu have
      // no such check and run their action even then.
      if (!IsActive(tab.item)) go();
    });
  }
}

// Called between pages. The menu is switched off directly and not through HideMenuList, so the
// host isn't told that it closed. The result is the look of an ordinary page; the home page has to
// ask for its tabs with ShowHomeMenu afterwards.
void Footer::Reset() {
  ResetBtnAct();
  _obj_active_backup = {};  // the menu was open when the page changed
  _list_obj->SetActive(false);
  _list_mask_obj->SetActive(false);
  SetHomeFooterEnabled(false);
  ShowFooterButton();
  SetBackBtnInteractable(true);  // a tutorial may have broken off
  SetFooterMenuBtnInteractable(true);
}

void Footer::ResetBtnAct() {
  // A new action member has to be listed here too, or it would outlive the page that set it.
  for (Action* act : {&_back_btn_act, &_sns_btn_act, &_figure_btn_act, &_diorama_btn_act, &_shop_btn_act,
                      &_lotra_btn_act, &_present_btn_act, &_news_btn_act, &_album_btn_act, &_items_btn_act,
                      &_exchange_btn_act, &_contest_btn_act, &_profile_btn_act, &_help_btn_act,
                      &_title_btn_act, &_home_btn_act, &_menu_open_btn_act, &_menu_close_btn_act})
    *act = nullptr;
}

void Footer::Logout() {
  for (const Ref<FooterMenuBase>& menu : Menus()) menu->Logout();
  if (const Ref<ConfirmDialog> question = GetConfirmDialog()) question->Hide();  // of a menu that is gone
  _tutorial_release_function_lock_manager->Startup();
}

// ---- Buttons ----------------------------------------------------------------------------------

void Footer::OnBackBtnClicked() {
  VekDbg::Log("footer : back");
  // The bar may stand in front of the view that covers its page.
  if (VekApp::Instance().AndroidBackBtnMgr().CloseTopView()) return;
  // Reached only if no view was closed, so one tap either closes a view or leaves the page, not
  // both. A page's action replaces going back altogether.
  _back_btn_act ? Run(_back_btn_act) : VekApp::Instance().LoadPrevScene("");
}

// The menu button of the bar and the one among the home tabs both end here. A page that sets its
// own action has to call ShowMenuList itself if the menu should still open.
void Footer::OnMenuOpenBtnClicked() {
  VekDbg::Log("footer : menu");
  _menu_open_btn_act ? Run(_menu_open_btn_act) : ShowMenuList();
}

// The mask, the close button on the first panel and the back key on that panel all come here, so a
// page's own action catches the three of them.
void Footer::OnMenuCloseBtnClicked() {
  _menu_close_btn_act ? Run(_menu_close_btn_act) : HideMenuList();
}

void Footer::SetBackBtnEnabled(bool is_enabled) {
  _back_btn->Owner().SetActive(is_enabled);
}
void Footer::SetFooterMenuBtnEnabled(bool is_enabled) {
  _menu_open_btn->Owner().SetActive(is_enabled);
}

void Footer::HideFooterButton() {
  SetBackBtnEnabled(false);
  SetFooterMenuBtnEnabled(false);
}

void Footer::ShowFooterButton() {
  SetBackBtnEnabled(true);
  SetFooterMenuBtnEnabled(true);
}

// Unlike SetBackBtnEnabled, this leaves the button in view and only stops it from reacting.
void Footer::SetBackBtnInteractable(bool is_interactable) {
  _back_btn->SetInteractable(is_interactable);
}
void Footer::SetFooterMenuBtnInteractable(bool is_interactable) {
  _menu_open_btn->SetInteractable(is_interactable);
}

// The tabs take the place of back and menu, so those two go; the menu can still be opened with
// _home_menu_menu_open_btn. The shop's badge is looked up at each call.
void Footer::ShowHomeMenu() {
  SetHomeFooterEnabled(true);
  HideFooterButton();
  _homeShopButtonBadge->SetActive(ShopPage::IsShowShopBadge());
}

void Footer::SetHomeFooterEnabled(bool is_enabled) {
  _home_menu_obj->SetActive(is_enabled);
  // Asked again whenever the tabs appear, because the feature may have opened since the last time.
  if (is_enabled) ShowLock(LockTarget::Lotra, _home_menu_lotra_btn, _home_menu_lotra_btn_lock);
}

void Footer::ShowLock(LockTarget target, Ref<ButtonToggle> button, Ref<FooterButtonLock> lock) {
  if (_tutorial_release_function_lock_manager->IsLock(target)) {
    button->SetEnableButton(false);
    // Holds the dialog itself and not the footer. The texts are fetched at the tap, so they are in
    // the language of that moment.
    lock->ShowLock([box = _simple_dialog] {
      box->OpenDialog(GetTextData("lotra_lock_dialog_title"), GetTextData("lotra_lock_dialog_text"), nullptr);
    });
    return;
  }
  // Unlocking is handed over as an action instead of being done here, so that the manager can let
  // it follow the animation.
  _tutorial_release_function_lock_manager->StartReleaseLockAnimation(
      target, button->Owner(), [button, lock] { Unlock(button, lock); });
}

void Footer::Unlock(Ref<ButtonToggle> button, Ref<FooterButtonLock> lock) {
  button->SetEnableButton(true);
  lock->HideLock();
}

// Opens the button at once, without an animation and without telling the lock manager. The next
// ShowLock asks the manager again and may lock it once more.
void Footer::ReleaseLotraLock() {
  Unlock(_home_menu_lotra_btn, _home_menu_lotra_btn_lock);
}

// Places that only the menu knows are marked there, and none here.
void Footer::SetActiveFooterMenuBtn(const std::string& scene_name, const std::string& params_str) {
  static const std::map<std::string, FOOTER_TRANSITION_ITEMS> ITEMS = {{"Home", HOME},
                                                                       {"figure_select", FIGURE},
                                                                       {"zr_edit", FIGURE},
                                                                       {"diorama_select", DIORAMA},
                                                                       {"world_select", DIORAMA},
                                                                       {"world_select_gallery", GALLERY},
                                                                       {"shop", SHOP},
                                                                       {"lotra", LOTRA},
                                                                       {"album", ALBUM},
                                                                       {"ItemSale", ITEM_LIST},
                                                                       {"exchange", EXCHANGE},
                                                                       {"mission", MISSION},
                                                                       {"title", TITLE},
                                                                       {"Profile", PROFILE},
                                                                       {"sns", SNS},
                                                                       {"gallery", GALLERY},
                                                                       {"gallery_select", GALLERY}};
  const auto found = ITEMS.find(scene_name);
  // A scene that isn't listed gives NONE. No tab has that item, so the marks of the previous page
  // go out.
  _active_footer_transition_item = found != ITEMS.end() ? found->second : NONE;
  // Figures and dioramas share this editor scene, and its parameters tell which is being edited.
  // With ZR_DIORAMA_EDIT, the FIGURE from the table becomes DIORAMA.
  if (scene_name == "zr_edit" &&
      ParamsStr(params_str).Read<EditParams>().EDIT_MODE == EDIT_MODE::ZR_DIORAMA_EDIT)
    _active_footer_transition_item = DIORAMA;

  // Each tab is told yes or no in both looks, which also clears the old mark.
  for (const Tab& tab : Tabs())
    for (const Ref<ButtonToggle>& button : {this->*tab.main, this->*tab.home_menu})
      button->Select(IsActive(tab.item));
  // The places on the panel compare the scene name with their own lists; title and profile go by
  // the item found above.
  _footer_menu_1->MarkPlace(scene_name);
  _footer_menu_1->title_btn->Select(IsActive(TITLE));
  _footer_menu_1->profile_btn->Select(IsActive(PROFILE));
}

// ---- Menu -------------------------------------------------------------------------------------

void Footer::ShowMenuList() {
  // Each object's state is recorded before it changes, so closing brings back what this page had:
  // on the home page the tabs without back and menu, on others the reverse.
  _obj_active_backup.AddBackupAndSetActive(_list_obj, true);
  _obj_active_backup.AddBackupAndSetActive(_list_mask_obj, true);
  _obj_active_backup.AddBackupAndSetActive(_menu_open_btn->Owner(), false);
  _obj_active_backup.AddBackupAndSetActive(_back_btn->Owner(), false);
  _obj_active_backup.AddBackupAndSetActive(_home_menu_obj, false);
  ShowFooterMenu1();
  // The back key goes one step at a time: from the second or third panel to the first, and from
  // the first out of the menu.
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct(
      [this] { _footer_menu_1->IsShow() ? OnMenuCloseBtnClicked() : ShowFooterMenu1(); }, _list_obj);
  // Comes last, so the host finds the menu already open.
  if (_interfaceObject) _interfaceObject->OnShowFooterMenu();
}

void Footer::HideMenuList() {
  // List and mask go off here as well, since they were recorded as off when the menu opened.
  _obj_active_backup.Restore();
  if (_interfaceObject) _interfaceObject->OnCloseFooterMenu();
}

bool Footer::IsShowMenuList() const {
  // Tells the list's own switch, whatever the state of the objects above it.
  return _list_obj->IsActiveSelf();
}

std::array<Ref<FooterMenuBase>, 3> Footer::Menus() const {
  return {_footer_menu_1, _footer_menu_2, _footer_menu_3};
}

void Footer::ShowOnly(const FooterMenuBase& shown) {
  // Compares by identity: a panel that isn't one of Menus() would leave all of them hidden.
  for (const Ref<FooterMenuBase>& menu : Menus()) menu == &shown ? menu->Show() : menu->Hide();
}

void Footer::ShowFooterMenu1() {
  // Badges are brought up to date before the panel appears. The shop's badge belongs to the footer
  // and not to the panel, so it is set separately below.
  UpdateBadge();
  ShowOnly(*_footer_menu_1);
  _shopButtonBadge->SetActive(ShopPage::IsShowShopBadge());
}

void Footer::ShowFooterMenu2() {
  ShowOnly(*_footer_menu_2);
}
void Footer::ShowFooterMenu3() {
  ShowOnly(*_footer_menu_3);
}
void Footer::UpdateBadge() {
  _footer_menu_1->UpdateBadge();
}

// ---- For all pages ----------------------------------------------------------------------------

Ref<ConfirmDialog> Footer::GetConfirmDialog() const {
  // Searched for at each call, beside the footer and not below it. The result is null where
  // "Other" doesn't exist.
  const Ref<SceneObject> other = Find("../Other");
  return other ? other->GetBelow<ConfirmDialog>(true) : nullptr;
}

void Footer::ShowInfoPopup(const std::string& key) {
  _info_popup_manager->ShowInfoPopup(key);
}

void Footer::OpenTips(const std::vector<int>& tip_ids, Action on_close) {
  _tips_manager->CreateTipsView(tip_ids, std::move(on_close));
}

void Footer::OpenAppSettingDialog() {
  // The third panel makes the dialog but places it outside the menu, so the menu needn't be open
  // for this.
  _footer_menu_3->OpenAppSettingDialog();
}

void Footer::SetReleaseLock(LockTarget target) {
  std::vector<Ref<SceneObject>> buttons;
  // Lotra has a button in each look, the gallery just one on the first panel. For other targets
  // the list stays empty and nothing is released.
  if (target == LockTarget::Lotra) buttons = {_lotra_btn->Owner(), _home_menu_lotra_btn->Owner()};
  if (target == LockTarget::Galary) buttons = {_footer_menu_1->gallery_btn->Owner()};
  if (!buttons.empty()) _tutorial_release_function_lock_manager->SetReleaseLock(target, std::move(buttons));
}

void Footer::SetReleaseLockTargetCamera(Ref<Camera> camera) {
  _tutorial_release_function_lock_manager->camera = camera;
}

// ---- What guides point at ---------------------------------------------------------------------

Ref<SceneObject> Footer::home_menu_home_btn_obj() const {
  return _home_menu_home_btn->Owner();
}
Ref<SceneObject> Footer::home_menu_figure_btn_obj() const {
  return _home_menu_figure_btn->Owner();
}
Ref<SceneObject> Footer::home_menu_diorama_btn_obj() const {
  return _home_menu_diorama_btn->Owner();
}
Ref<SceneObject> Footer::home_menu_shop_btn_obj() const {
  return _home_menu_shop_btn->Owner();
}
Ref<SceneObject> Footer::home_menu_lotra_btn_obj() const {
  return _home_menu_lotra_btn->Owner();
}
Ref<SceneObject> Footer::home_menu_menu_open_btn_obj() const {
  return _home_menu_menu_open_btn->Owner();
}
// This and the following buttons stand on the first panel, so they are in view only while the menu
// shows that one.
Ref<ButtonToggle> Footer::main_exchange_btn() const {
  return _footer_menu_1->exchange_btn;
}
Ref<ButtonToggle> Footer::main_album_btn() const {
  return _footer_menu_1->album_btn;
}
Ref<ButtonToggle> Footer::main_profile_btn() const {
  return _footer_menu_1->profile_btn;
}
Ref<ButtonToggle> Footer::main_items_btn() const {
  return _footer_menu_1->items_btn;
}
Ref<ButtonToggle> Footer::main_mission_btn() const {
  return _footer_menu_1->mission_btn;
}
Ref<ButtonToggle> Footer::main_gallery_btn() const {
  return _footer_menu_1->gallery_btn;
}
Ref<SceneObject> Footer::FooterWindowObj() const {
  return _footer_menu_1->FooterWindowObj();
}
Ref<SceneObject> Footer::GetBackBtnObj() const {
  return _back_btn->Owner();
}
// The bar's own menu button. It is switched off while the home tabs or the menu are shown; the
// tabs have their own.
Ref<SceneObject> Footer::GetMenuOpneBtnObj() const {
  return _menu_open_btn->Owner();
}

}  // namespace tovrik
