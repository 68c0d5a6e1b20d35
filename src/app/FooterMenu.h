// The panels behind the footer's menu button.
#pragma once

#include "src/core/Common.h"
#include "src/core/DefaultSe.h"

namespace engine {
class Button;
}

namespace tovrik {

class AccountTransferSetting;
class AppSettingManager;
class ButtonToggle;
class CurrencyInfoDialogManager;
class DeletePointCheckDialog;
class Footer;
class FooterButtonLock;
class LoginBonusCheckManager;

class FooterMenuBase : public Component {
 public:
  virtual void Setup(Ref<Footer> footer) { _footer = footer; }
  virtual void Show() {}
  virtual void Hide() {}
  virtual bool IsShow() const { return Owner().IsActiveSelf(); }
  virtual void Logout() {}

 protected:
  Ref<Footer> _footer;

  ENGINE_DESCRIBE(FooterMenuBase, Component)
};

// A button that leads to a page and is marked there. It's all that a page needs in the menu:
//   { "name": "Album", "use": "Style/FooterItem", "FooterPlace": { "_scenes": ["album"] }, ... }
class FooterPlace : public Component {
 public:
  void Open() const;
  void Mark(const std::string& scene_name) const;

  std::vector<std::string> _scenes;  // it leads to the first; the others belong to it

  ENGINE_DESCRIBE(FooterPlace, Component, _scenes)
};

// Where to go.
class FooterMenu1 : public FooterMenuBase {
 public:
  void Setup(Ref<Footer> footer) override;
  void Show() override;
  void Hide() override { Owner().SetActive(false); }
  void Logout() override;
  void UpdateBadge();
  void MarkPlace(const std::string& scene_name);
  Ref<SceneObject> FooterWindowObj() const { return Owner().Parent(); }

  Ref<ButtonToggle> exchange_btn;
  Ref<ButtonToggle> album_btn;
  Ref<ButtonToggle> profile_btn;
  Ref<ButtonToggle> items_btn;
  Ref<ButtonToggle> mission_btn;
  Ref<ButtonToggle> gallery_btn;
  Ref<ButtonToggle> title_btn;
  Ref<Button> _present_btn;
  Ref<Button> _news_btn;
  Ref<Button> _contest_btn;
  Ref<Button> _login_bonus_btn;
  Ref<Button> _help_btn;
  Ref<Button> _other_btn;
  Ref<Button> _settings_btn;
  Ref<Button> _support_btn;
  Ref<Button> _menu_btn;  // closes the menu
  Ref<Button> _deferred_purchase_btn;
  Ref<Button> _debug_btn;  // in builds for developers
  Ref<SceneObject> _present_badge;
  Ref<SceneObject> _news_badge;
  Ref<SceneObject> _mission_badge;
  Ref<FooterButtonLock> _lotra_btn_lock;
  Ref<FooterButtonLock> _gallery_btn_lock;

 private:
  void OpenLoginBonusCheck();

  Ref<LoginBonusCheckManager> _login_bonus_check_manager;

  ENGINE_DESCRIBE(FooterMenu1, FooterMenuBase, exchange_btn, album_btn, profile_btn, items_btn, mission_btn,
                  gallery_btn, title_btn, _present_btn, _news_btn, _contest_btn, _login_bonus_btn, _help_btn,
                  _other_btn, _settings_btn, _support_btn, _menu_btn, _deferred_purchase_btn, _present_badge,
                  _news_badge, _mission_badge, _lotra_btn_lock, _gallery_btn_lock, _debug_btn)
};

// Law and information: web pages, and what the shop must tell.
class FooterMenu2 : public FooterMenuBase {
 public:
  void Setup(Ref<Footer> footer) override;
  void Show() override { Owner().SetActive(true); }
  void Hide() override { Owner().SetActive(false); }
  void Logout() override;

  Ref<Button> _delete_point_btn;  // what the user will lose soon
  Ref<Button> _terms_btn;
  Ref<Button> _privacy_policy_btn;
  Ref<Button> _copyright_btn;
  Ref<Button> _commercial_transaction_btn;
  Ref<Button> _payment_services_btn;
  Ref<Button> _currency_balance_btn;
  Ref<Button> _purchase_limit_btn;
  Ref<Button> _back_btn;  // to the main panel
  Ref<CurrencyInfoDialogManager> _currency_info_dialog_manager;

 private:
  Ref<DeletePointCheckDialog> _delete_point_check_dialog;

  ENGINE_DESCRIBE(FooterMenu2, FooterMenuBase, _delete_point_btn, _terms_btn, _privacy_policy_btn,
                  _copyright_btn, _commercial_transaction_btn, _payment_services_btn, _currency_balance_btn,
                  _purchase_limit_btn, _back_btn, _currency_info_dialog_manager)
};

// Settings, and what concerns the whole account.
class FooterMenu3 : public FooterMenuBase {
 public:
  void Setup(Ref<Footer> footer) override;
  void Show() override;
  void Hide() override { Owner().SetActive(false); }
  void Logout() override;
  // In front of the pages; made when it's first needed.
  void OpenAppSettingDialog();

  Ref<Button> _app_setting_btn;
  Ref<Button> _device_setting_btn;  // the system's settings of the app
  Ref<Button> _transfer_btn;
  Ref<Button> _left_works_btn;  // where an account before has left some
  Ref<Button> _twitter_btn;     // links the account, or unlinks it
  Ref<Button> _clear_btn;
  Ref<Button> _delete_btn;
  Ref<Button> _back_btn;  // to the main panel

 private:
  void OpenTransferSetting();
  void ShowTwitterLink();
  static Task ChangeTwitterLink(Ref<FooterMenu3> menu);
  void AskToClearContent();
  void AskToTakeWorksAlong();

  Ref<AppSettingManager> _app_setting_manager;
  Ref<AccountTransferSetting> _transfer_setting;
  TaskHandle _twitter_link;  // as long as it changes

  ENGINE_DESCRIBE(FooterMenu3, FooterMenuBase, _app_setting_btn, _device_setting_btn, _transfer_btn,
                  _left_works_btn, _twitter_btn, _clear_btn, _delete_btn, _back_btn)
};

}  // namespace tovrik
