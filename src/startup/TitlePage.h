// The title: where the app starts anew.
#pragma once

#include "src/app/PageBase.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace tovrik {

class AccountChoiceView;
class ConfirmDialog;
class LanguageManager;

class TitlePage : public PageBase {
 public:
  void OnPlayBgm() override;
  void StartFrame() override;
  bool IsAfterDownloadPage() override { return false; }
  bool IsAfterUserAuthPage() override { return false; }

 private:
  void Enter();
  // For a user file that exists but gives no id above 0. The account choice follows.
  void TellOfDamage();
  void AskToClearCache();

  Ref<Button> _start_button;  // all of the screen
  Ref<Text> _version;
  Ref<Button> _language_button;
  Ref<Button> _news_button;
  Ref<Button> _cache_clear_button;
  Ref<Button> _support_button;
  Ref<LanguageManager> _language_manager;
  // Serves the cache question and the notice of damage, and is lent to the account choice on each
  // Ask.
  Ref<ConfirmDialog> _confirm_dialog;
  // Opened from three places: at the start for AccountChoice::OTHER, by Enter without a user file,
  // and from the notice of damage.
  Ref<AccountChoiceView> _account_choice;

  ENGINE_DESCRIBE(TitlePage, PageBase, _start_button, _version, _language_button, _news_button,
                  _cache_clear_button, _support_button, _language_manager, _confirm_dialog, _account_choice)
};

}  // namespace tovrik
