/*
 * Shows the build, the servers and the app's clock, and asks the game server to change its time.
 * Each time button checks its field where it has one, then starts TimeCtrlCoroutine, which sends
 * one request and puts the outcome in the menu's result line. Show fills the texts for a visit,
 * and OnFrame keeps the clock text current.
 */
#include "src/debug/menu/DebugPage1.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/core/BootSetting.h"
#include "src/core/BuildNumber.h"
#include "src/core/VekDbg.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilText.h"
#include "src/net/SendMessage.h"
#include "src/net/WebApi_Debug.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DebugPage1)

using TimeCtrl = WebApi_DebugTimeCtrl::Request;

void DebugPage1::Initialize() {
  Util::SetButtonAct(_title_button, [] {
    VekApp::Instance().LoadScene("Title");
    VekApp::Instance().HideDebugMenu();
  });
  SetupTimeCtrlDebug();
}

void DebugPage1::SetupTimeCtrlDebug() {
  Util::SetButtonAct(_timeInputButton, [this] {
    const auto date = Util::TryGetDateString(_timeInputFiled->GetText());
    // What goes out is the string TryGetDateString returns, not the text as typed. The casts give
    // both branches the type void, which the conditional needs.
    date ? static_cast<void>(StartTask(TimeCtrlCoroutine(TimeCtrl::TimeFormatStr, *date))) : RefuseInput();
  });
  const auto send_number = [this](Ref<Button> button, Ref<InputField> field, int type) {
    Util::SetButtonAct(button, [this, field, type] {
      const std::string& number = field->GetText();
      // One digit is enough, and the text is sent as it stands: "-3" goes out, while "" and "-"
      // are refused.
      const bool has_digit = number.find_first_of("0123456789") != std::string::npos;
      has_digit ? static_cast<void>(StartTask(TimeCtrlCoroutine(type, number))) : RefuseInput();
    });
  };
  send_number(_hourInputbutton, _hourInputFiled, TimeCtrl::Hour);
  send_number(_dayInputbutton, _dayInputFiled, TimeCtrl::Day);
  Util::SetButtonAct(_timeResetButton, [this] { StartTask(TimeCtrlCoroutine(TimeCtrl::Reset, "")); });
}

void DebugPage1::RefuseInput() {
  // Nothing is sent. The log gets the reason, and the developer hears the cancel sound.
  VekDbg::LogError("debug direct time input error");
  SoundManager::OfApp()->PlayDefaultCancelSE();
}

void DebugPage1::Show() {
  DebugPageView::Show();
  // Read once, so the field and the clock text start with the same time, and the field offers a
  // full stamp to edit.
  const std::string now = TimeUtil::GetNowDateTime().ToStamp();
  _timeInputFiled->SetText(now);
  _debugTimeText->SetText(now);
  _debugInfoText->SetText(Util::Format(
      "BuildNumber:{0}\nBuildDateTime:{1}\nAPI Server: {2}\nDATA Server: {3}\nHTML Server : {4}\n",
      BuildNumber::Number, SaveTimeStamp::TIME_STAMP, BootSetting::ApiServerUrl(),
      BootSetting::DataServerUrl(), BootSetting::HtmlServerUrl()));
}

void DebugPage1::OnFrame() {
  _debugTimeText->SetText(TimeUtil::GetNowDateTime().ToStamp());
}

// The app's clock follows with the reply.
Task DebugPage1::TimeCtrlCoroutine(int paramType, std::string param) {
  // The text came by value, so it outlives the click handler that started this task and can be
  // moved into the body.
  TimeCtrl body;
  body.param_type = paramType;
  body.param = std::move(param);
  const auto reply = co_await SendMessage<WebApi_DebugTimeCtrl>(body);
  ShowResult(reply.is_success ? "時刻を変更しました。" : reply.error_msg);
}

}  // namespace tovrik
