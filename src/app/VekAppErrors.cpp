// The app root's part that tells users and developers of failures.
#include "src/app/VekApp.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/CRC32.h"
#include "src/core/util/UtilRandom.h"
#include "src/core/util/UtilText.h"
#include "src/net/VekWebApi.h"
#include "src/net/WebApi_Report.h"

#include <boost/algorithm/string.hpp>

namespace tovrik {

namespace {

// Messages come with doubled braces, or as they are, such as those that quote JSON.
std::string WithSingleBraces(const std::string& message) {
  // Both doubled pairs are cut from a copy only to see what remains. "{{a}}" leaves "a", so the
  // message goes through FormatList without arguments. {"a":{"b":1}} loses its "}}" but keeps a
  // "{", so it comes back as it was.
  std::string rest = boost::erase_all_copy(boost::erase_all_copy(message, "{{"), "}}");
  return rest.find_first_of("{}") == std::string::npos ? Util::FormatList(message, {}) : message;
}

}  // namespace

std::string VekApp::CreateErrorCode(const std::string& file_name, int line, const std::string& type) {
  const std::string file = file_name.empty() ? "00000000" : CRC32::CreateStr_fromString(file_name);
  return Util::Format("{0}-{1}-{2}-{3}", type, file, line, Util::DrawNumber(0, 32766));
}

ErrorDialog& VekApp::GetErrorDialog() {
  return ErrorDialog::OfApp();
}

ErrorDialog& VekApp::ShowErrorDialog(ErrorDialog::Label text, ErrorDialog::DialogType type,
                                     ErrorDialog::FadeType fade) {
  return ErrorDialog::ShowForApp(std::move(text), type, fade);
}

ErrorDialog& VekApp::CreateErrorDialog(std::source_location place) {
  ErrorDialog& dialog = GetErrorDialog();
  // A dialog already on screen keeps its text and code. The caller gets that one back, unchanged.
  if (dialog.IsShowDialog()) return dialog;
  const std::string file = VekPath::GetFileName(place.file_name());
  dialog.ResetButtons()
      .SetWindowText(GetTextData("アプリケーションにエラーが発生しました"))
      .SetVekErrorCode(CreateErrorCode(file, static_cast<int>(place.line()), "8000"))
      .SetDbgInfoText(Util::Format("{0} ({1}:{2})", place.function_name(), file, place.line()))
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
  return dialog;
}

void VekApp::OnLogMessageReceived(const std::string& message, const std::string& stack, LogType type) {
  if (type != LogType::Exception) return;
  // The stack is joined on before the braces are looked at, so a single brace in either part keeps
  // the whole text as it is.
  ShowErrorReport(GetTextData("アプリケーションにエラーが発生しました"),
                  WithSingleBraces(message + "\n" + stack), "", 0);
}

void VekApp::ShowErrorReport(std::shared_ptr<LocalizationTextData> text, const std::string& report,
                             const std::string& file_name, int line) {
  const std::string code = CreateErrorCode(file_name, line, "8000");
  // Sent before the dialog is looked at, so a failure behind an open dialog is still reported,
  // with the same code that the dialog would show.
  if (!_is_sended_error_report) CoroutineHandler::StartStaticCoroutine(tmp_SendErrorReport(code, report));
  ErrorDialog& dialog = GetErrorDialog();
  if (dialog.IsShowDialog()) return;
  dialog.ResetButtons().SetWindowText(std::move(text)).SetVekErrorCode(code).SetDbgInfoText(report);
  dialog.Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
}

Task VekApp::tmp_SendErrorReport(std::string code, std::string message) {
  // Without a login the flag stays false, so a later failure can still be sent.
  if (!IsLoginGame() || _is_sended_error_report) co_return;
  // Set before the wait, so an exception during the request starts no second report.
  _is_sended_error_report = true;
  message += "\n[DebugReportLog]\n" + VekDbg::Instance().GetDebugReportMsg() + "\n";
  const WebApi_ErrorReport::Request body{.vek_error_code = code, .error_msg = message};
  const auto request = VekWebApi::CreateAdd_Request(WebApi_ErrorReport::END_POINT, body.CreateJson());
  co_await request->WaitCmp();
}

}  // namespace tovrik
