// The debug menu's page for servers, users and languages: the one that needs no login.
#pragma once

#include "src/core/BootSetting.h"
#include "src/debug/menu/DebugPageView.h"

namespace engine {
class Button;
class Dropdown;
class InputField;
class Toggle;
}  // namespace engine

namespace tovrik {

class LanguageManager;

// Other addresses hold for this run.
class DebugPage99 : public DebugPageView {
 public:
  std::string GetTitle() const override { return "ユーザー、サーバー、言語変更"; }
  void Initialize() override;
  bool IsLogoutSupport() const override { return true; }
  void Startup() override;
  void Show() override;

 private:
  void BindUserRow(const std::string& id_type);
  // Makes the device that of another user, as it logs in next.
  static Task ExeChangeUser(Ref<DebugPage99> page, std::string id_type, std::string id);
  void BindHashSwitch();
  void ShowAddresses();
  void OnDestinationValueChange(int row);
  void Apply();
  void Reset() const;
  static void StartAnew();

  Ref<Dropdown> _destination_dropdown;
  Ref<Button> _destination_application_button;
  Ref<Button> _destination_reset_button;
  Ref<InputField> _data_server_url_input_field;
  Ref<InputField> _api_server_url_input_field;
  Ref<InputField> _html_server_url_input_field;
  Ref<InputField> _switch_server_url_input_field;
  Ref<Toggle> _toggle_disable_hash_data;
  Ref<LanguageManager> _language_manager;
  Ref<Button> _language_button;

  BootSettingData _own_settings;  // with which the app was started
  int _select_destination_info = 0;
  std::map<int, BootSettingData>
      _destinations;  // what was applied for each; the others have no addresses yet

  ENGINE_DESCRIBE(DebugPage99, DebugPageView, _destination_dropdown, _destination_application_button,
                  _destination_reset_button, _data_server_url_input_field, _api_server_url_input_field,
                  _html_server_url_input_field, _switch_server_url_input_field, _toggle_disable_hash_data,
                  _language_manager, _language_button)
};

}  // namespace tovrik
