// The navigation bar at the bottom of every page, and what it offers to all of them.
#pragma once

#include "src/core/Common.h"
#include "src/core/Host.h"
#include "src/core/ProjectDefine.h"
#include "src/core/util/ObjActiveBackup.h"
#include "src/ui/WarningNoticeManager.h"

#include <array>

namespace engine {
class Button;
class Camera;
class UiLayer;
}  // namespace engine

namespace tovrik {

class ButtonToggle;
class ButtonToggleGroup;
class FooterButtonLock;
class FooterMenu1;
class FooterMenu3;
class FooterMenuBase;
class InfoPopupManager;
class TipsManager;
class TutorialReleaseFunctionLockManager;

// Every page has back and menu; the home page has the tabs instead. The tabs of the other pages stand in the
// menu. A page may give any button an action of its own, until the next page starts.
class Footer : public Component {
 public:
  // Learns that the menu covers the page.
  struct IFooter {
    virtual ~IFooter() = default;
    virtual void OnShowFooterMenu() = 0;
    virtual void OnCloseFooterMenu() = 0;
  };
  enum FOOTER_TRANSITION_ITEMS {
    NONE = -1,
    BACK,
    TITLE,
    HOME,
    FIGURE,
    DIORAMA,
    SHOP,
    LOTRA,
    ALBUM,
    ITEM_LIST,
    EXCHANGE,
    MISSION,
    HELP,
    PROFILE,
    SNS,
    CONTEST,
    GALLERY
  };

  void Startup(Host<IFooter> host);
  void Reset();
  void ResetBtnAct();
  void Logout();

  // ---- Buttons ----
  void BackButtonProcessingCalling() { OnBackBtnClicked(); }  // what the device's back key does
  void OnMenuCloseBtnClicked();
  void SetBackBtnEnabled(bool is_enabled);
  void SetFooterMenuBtnEnabled(bool is_enabled);
  void HideFooterButton();
  void ShowFooterButton();
  void SetBackBtnInteractable(bool is_interactable);
  void SetFooterMenuBtnInteractable(bool is_interactable);
  void ShowHomeMenu();
  void SetHomeFooterEnabled(bool is_enabled);
  // Gives a button the look of its feature: locked with a reason, just opened, or open.
  void ShowLock(ProjectDefine::ReleaseFunctionLockTarget target, Ref<ButtonToggle> button,
                Ref<FooterButtonLock> lock);
  // Marks the place that a scene belongs to.
  void SetActiveFooterMenuBtn(const std::string& scene_name, const std::string& params_str);
  bool IsActive(FOOTER_TRANSITION_ITEMS item) const { return _active_footer_transition_item == item; }

  // ---- Menu ----
  void ShowMenuList();
  void HideMenuList();
  bool IsShowMenuList() const;
  void ShowFooterMenu1();
  void ShowFooterMenu2();
  void ShowFooterMenu3();
  void UpdateBadge();

  // ---- For all pages ----
  Ref<SimpleDialog> GetSimpleDialog() const { return _simple_dialog; }
  Ref<ConfirmDialog> GetConfirmDialog() const;
  // In front of the pages: for dialogs that outlive one.
  Ref<UiLayer> dialog_canvas() const { return _dialog_canvas; }
  void ShowInfoPopup(const std::string& key);
  void OpenTips(const std::vector<int>& tip_ids, Action on_close = nullptr);
  Ref<WarningNoticeManager> GetWarningNoticeManager() const { return _warning_notice_manager; }
  // The feature is open from now on; its buttons show that when they are next seen.
  void SetReleaseLock(ProjectDefine::ReleaseFunctionLockTarget target);
  void SetReleaseLockTargetCamera(Ref<Camera> camera);
  Ref<TutorialReleaseFunctionLockManager> tutorial_release_function_lock_manager() const {
    return _tutorial_release_function_lock_manager;
  }

  // ---- What guides point at ----
  Ref<SceneObject> home_menu_obj() const { return _home_menu_obj; }
  Ref<SceneObject> home_menu_home_btn_obj() const;
  Ref<SceneObject> home_menu_figure_btn_obj() const;
  Ref<SceneObject> home_menu_diorama_btn_obj() const;
  Ref<SceneObject> home_menu_shop_btn_obj() const;
  Ref<SceneObject> home_menu_lotra_btn_obj() const;
  Ref<SceneObject> home_menu_menu_open_btn_obj() const;
  Ref<ButtonToggle> main_menu_home_btn() const { return _home_btn; }
  Ref<ButtonToggle> main_menu_figure_btn() const { return _figure_btn; }
  Ref<ButtonToggle> main_menu_diorama_btn() const { return _diorama_btn; }
  Ref<ButtonToggle> main_menu_shop_btn() const { return _shop_btn; }
  Ref<ButtonToggle> main_menu_lotra_btn() const { return _lotra_btn; }
  Ref<ButtonToggle> main_exchange_btn() const;
  Ref<ButtonToggle> main_album_btn() const;
  Ref<ButtonToggle> main_profile_btn() const;
  Ref<ButtonToggle> main_items_btn() const;
  Ref<ButtonToggle> main_mission_btn() const;
  Ref<ButtonToggle> main_gallery_btn() const;
  Ref<SceneObject> FooterWindowObj() const;
  Ref<SceneObject> GetBackBtnObj() const;
  Ref<SceneObject> GetMenuOpneBtnObj() const;

  // ---- Actions in place of the buttons' own; none after a reset ----
  Action _back_btn_act;
  Action _sns_btn_act;
  Action _figure_btn_act;
  Action _diorama_btn_act;
  Action _shop_btn_act;
  Action _lotra_btn_act;
  Action _present_btn_act;
  Action _news_btn_act;
  Action _album_btn_act;
  Action _items_btn_act;
  Action _exchange_btn_act;
  Action _contest_btn_act;
  Action _profile_btn_act;
  Action _help_btn_act;
  Action _title_btn_act;
  Action _home_btn_act;
  Action _menu_open_btn_act;
  Action _menu_close_btn_act;

  // ---- Its parts ----
  Ref<SceneObject> _list_obj;
  Ref<SceneObject> _list_mask_obj;
  Ref<Button> _back_btn;
  Ref<Button> _menu_open_btn;
  Ref<ButtonToggleGroup> _main_btn_group;
  Ref<ButtonToggle> _home_btn;
  Ref<ButtonToggle> _figure_btn;
  Ref<ButtonToggle> _diorama_btn;
  Ref<ButtonToggle> _shop_btn;
  Ref<ButtonToggle> _lotra_btn;
  Ref<ButtonToggleGroup> _home_btn_group;
  Ref<SceneObject> _home_menu_obj;
  Ref<ButtonToggle> _home_menu_home_btn;
  Ref<ButtonToggle> _home_menu_figure_btn;
  Ref<ButtonToggle> _home_menu_diorama_btn;
  Ref<ButtonToggle> _home_menu_shop_btn;
  Ref<ButtonToggle> _home_menu_lotra_btn;
  Ref<Button> _home_menu_menu_open_btn;
  Ref<FooterMenu1> _footer_menu_1;
  Ref<FooterMenuBase> _footer_menu_2;
  Ref<FooterMenu3> _footer_menu_3;
  Ref<UiLayer> _dialog_canvas;
  Ref<InfoPopupManager> _info_popup_manager;
  Ref<TipsManager> _tips_manager;
  Ref<TutorialReleaseFunctionLockManager> _tutorial_release_function_lock_manager;
  Ref<WarningNoticeManager> _warning_notice_manager;
  Ref<SimpleDialog> _simple_dialog;
  Ref<FooterButtonLock> _home_menu_lotra_btn_lock;
  Ref<SceneObject> _shopButtonBadge;
  Ref<SceneObject> _homeShopButtonBadge;

  // ---- No screen calls these ----
  void ReleaseLotraLock();
  void OpenAppSettingDialog();

 private:
  struct Tab;
  static const std::vector<Tab>& Tabs();

  void BindTabs();
  void OnBackBtnClicked();
  void OnMenuOpenBtnClicked();
  static void Unlock(Ref<ButtonToggle> button, Ref<FooterButtonLock> lock);
  std::array<Ref<FooterMenuBase>, 3> Menus() const;
  void ShowOnly(const FooterMenuBase& shown);

  ObjActiveBackup _obj_active_backup;
  Host<IFooter> _interfaceObject;
  FOOTER_TRANSITION_ITEMS _active_footer_transition_item = NONE;

  ENGINE_DESCRIBE(Footer, Component, _list_obj, _list_mask_obj, _back_btn, _menu_open_btn, _main_btn_group,
                  _home_btn, _figure_btn, _diorama_btn, _shop_btn, _lotra_btn, _home_btn_group,
                  _home_menu_obj, _home_menu_home_btn, _home_menu_figure_btn, _home_menu_diorama_btn,
                  _home_menu_shop_btn, _home_menu_lotra_btn, _home_menu_menu_open_btn, _footer_menu_1,
                  _footer_menu_2, _footer_menu_3, _dialog_canvas, _info_popup_manager, _tips_manager,
                  _tutorial_release_function_lock_manager, _warning_notice_manager, _simple_dialog,
                  _home_menu_lotra_btn_lock, _shopButtonBadge, _homeShopButtonBadge)
};

}  // namespace tovrik
