#include "src/debug/menu/DebugPage99.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "src/app/LanguageSelectView.h"
#include "src/app/VekApp.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/DebugData.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/WebApi_Debug.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DebugPage99)

using DestinationInfo = BootSettingData::DestinationInfo;

void DebugPage99::Initialize() {
  _own_settings = BootSetting::Data();
  _language_manager->Initialize();
  Util::SetButtonAct(_language_button, [this] { _language_manager->ShowFirst(); });
}

void DebugPage99::Startup() {
  for (const char* const id_type : {"user_id", "user_visible_id"}) BindUserRow(id_type);
  BindHashSwitch();
  Util::SetButtonAct(_destination_application_button, [this] { Apply(); });
  Util::SetButtonAct(_destination_reset_button, [this] { Reset(); });

  std::vector<std::string> names;
  boost::mp11::mp_for_each<boost::describe::describe_enumerators<DestinationInfo>>(
      [&](auto destination) { names.push_back(destination.name); });
  _select_destination_info = static_cast<int>(BootSetting::DestinationInfo());
  _destinations[_select_destination_info] = BootSetting::Data();
  ShowAddresses();
  _destination_dropdown->Changed().RemoveAll();
  _destination_dropdown->SetOptions(names);
  _destination_dropdown->SetValueQuietly(_select_destination_info);
  _destination_dropdown->Changed().Set([this](int row) { OnDestinationValueChange(row); });
}

void DebugPage99::Show() {
  _destination_dropdown->SetValueQuietly(static_cast<int>(BootSetting::DestinationInfo()));
  DebugPageView::Show();
}

void DebugPage99::BindHashSwitch() {
  _toggle_disable_hash_data->SetValueQuietly(DebugData::Instance().Data()._is_disable_hash_data);
  Util::SetToggleAct(_toggle_disable_hash_data, [](bool is_on) {
    DebugData::Instance().Data()._is_disable_hash_data = is_on;
    DebugData::Instance().Save();
  });
}

// ---- Users ------------------------------------------------------------------------------------

void DebugPage99::BindUserRow(const std::string& id_type) {
  const Ref<SceneObject> row = _body_obj->Find("Scroll View/Viewport/Content/" + id_type + "/layout");
  Util::SetButtonAct(row, "Button", [this, row, id_type] {
    const Ref<InputField> field = row->GetBelow<InputField>(true);
    CoroutineHandler::StartStaticCoroutine(ExeChangeUser(this, id_type, field ? field->GetText() : ""));
  });
}

Task DebugPage99::ExeChangeUser(Ref<DebugPage99> page, std::string id_type, std::string id) {
  WebApi_DebugGetUserData::Request body;
  body.id_type_str = id_type;
  body.id_val = id;
  const auto reply = co_await SendMessage<WebApi_DebugGetUserData>(body);
  UserData& user = UserData::Instance();
  const LocalUserData before = user._user_data;
  if (reply.i_user) {
    user._user_data = {};
    user.SetData_fromIUserModel(reply.i_user->user_id, reply.i_user->unique_str);
  }
  if (reply.i_user && user.SaveUserData()) {
    StartAnew();
    co_return;
  }
  user._user_data = before;
  if (page) page->ShowResult(reply.i_user ? "保存できませんでした。" : "該当なし");
}

// ---- Servers ----------------------------------------------------------------------------------

void DebugPage99::ShowAddresses() {
  const BootSettingData& settings = _destinations[_select_destination_info];
  _data_server_url_input_field->SetTextQuietly(settings.GetDataServerUrl());
  _api_server_url_input_field->SetTextQuietly(settings.GetApiServerUrl());
  _html_server_url_input_field->SetTextQuietly(settings.GetHtmlServerUrl());
  _switch_server_url_input_field->SetTextQuietly(settings.GetSwitchServerUrl());
}

void DebugPage99::OnDestinationValueChange(int row) {
  _select_destination_info = row;
  ShowAddresses();
}

void DebugPage99::Apply() {
  if (_api_server_url_input_field->GetText().empty()) return ShowResult("アドレスを入力してください。");
  BootSettingData& settings = BootSetting::Data();
  settings.SetNowDestinationInfo(static_cast<DestinationInfo>(_select_destination_info));
  settings.SetDataServerUrl(_data_server_url_input_field->GetText());
  settings.SetApiServerUrl(_api_server_url_input_field->GetText());
  settings.SetHtmlServerUrl(_html_server_url_input_field->GetText());
  settings.SetSwitchServerUrl(_switch_server_url_input_field->GetText());
  _destinations[_select_destination_info] = settings;
  StartAnew();
}

void DebugPage99::Reset() const {
  BootSetting::Data() = _own_settings;
  StartAnew();
}

void DebugPage99::StartAnew() {
  VekApp::Instance().LoadScene("Title");
  VekApp::Instance().HideDebugMenu();
}

}  // namespace tovrik
