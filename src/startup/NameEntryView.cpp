/*
 * Asks for a name until the server takes one. EnterName shows the view, waits for the button and
 * hands the text to SendName; as long as that gives back an error key, its text is shown and the
 * wait begins anew. SendName marks the name as set in the saved user data only after a successful
 * reply.
 */
#include "src/startup/NameEntryView.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/net/UserData.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/UserApi.h"
#include "src/ui/NameField.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(NameEntryView)

Task NameEntryView::EnterName() {
  Owner().SetActive(true);
  // Off until the field's check reports a usable name through the callback below.
  _decide_button->SetInteractable(false);
  SetupNameField(*_field, *_problem, [this](bool is_name) { _decide_button->SetInteractable(is_name); });
  _field->Focus();

  for (;;) {
    // Each round ties the button to an Answer of its own, so an earlier press doesn't decide this
    // one.
    const Answer<> decided;
    Util::SetButtonAct(_decide_button, decided.Gives());
    co_await decided;
    const std::string problem = co_await SendName(_field->GetText());
    if (problem.empty()) break;
    GetTextData(problem)->Apply_ToUI(_problem);
  }
  Owner().SetActive(false);
}

TaskOf<std::string> NameEntryView::SendName(std::string name) {
  ApiManager& api = ApiManager::Instance();
  const auto& call = api.GetTypeApiMgr<ApiUserChangeNameMgr>();
  RequestUserChangeNameModel request;
  request.name = std::move(name);
  api.CreateRequest<ApiUserChangeNameMgr>(request);
  api.SendApi<ApiUserChangeNameMgr>();
  co_await Until{[&call] { return call.IsLoadEnd(); }};
  const auto reply = call.Response();
  if (reply->is_success == 0) co_return reply->error_msg;
  UserData& user = UserData::Instance();
  user._user_data.is_name_set = true;
  user.SaveUserData();
  co_return "";
}

}  // namespace tovrik
