/*
 * Collects log lines in one short text, the newest at its end, and passes error reports on. The
 * static log calls all end in DebugReportLog_m, which drops the oldest units. ErrorReportDlg needs
 * an AppRoot and only logs the message without one.
 */
#include "src/core/VekDbg.h"

#include "engine/base/Log.h"
#include "engine/text/Unicode.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"

namespace tovrik {

void VekDbg::Log(const std::string& text) {
  DebugReportLog(text);
}

void VekDbg::LogError(const std::string& text) {
  DebugReportLog(text);
  engine::Log::Error(text);
}

void VekDbg::LogFormat(const std::string& format, const Arguments& arguments) {
  Log(Util::FormatList(format, arguments));
}

void VekDbg::LogErrorFormat(const std::string& format, const Arguments& arguments) {
  LogError(Util::FormatList(format, arguments));
}

void VekDbg::DebugReportLog_m(const std::string& text) {
  // Counted in UTF-16 units: 256 of them come from at most 768 bytes, and 3 more cover a character
  // that the cut splits.
  static constexpr size_t LONGEST = 256;
  // Whole tables come here. No more than three bytes make a unit: the rest is cut off below.
  _dbg_meg += ToUtf16(std::string_view(text).substr(text.size() - std::min(text.size(), 3 * LONGEST + 3)));
  _dbg_meg += u'\n';
  if (_dbg_meg.size() > LONGEST) _dbg_meg.erase(0, _dbg_meg.size() - LONGEST);
}

std::string VekDbg::GetDebugReportMsg() const {
  return ToUtf8(_dbg_meg);
}

void VekDbg::ErrorReportDlg(std::shared_ptr<LocalizationTextData> dlg_msg,
                            const std::string& error_report_msg, const std::string& filePath,
                            int lineNumber) {
  // A path without a slash stays whole, because npos + 1 is 0.
  if (AppRoot* const app = AppRoot::Find())
    app->ShowErrorReport(std::move(dlg_msg), error_report_msg, filePath.substr(filePath.rfind('/') + 1),
                         lineNumber);
  else
    LogError(error_report_msg);  // there is nobody yet who could show it
}

}  // namespace tovrik
