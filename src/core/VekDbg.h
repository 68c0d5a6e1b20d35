// The app's log: what was written last goes with every error report. Reports are read by the words of its
// lines, so those stay as they are, odd ones too.
#pragma once

#include "src/core/Singleton.h"

#include <memory>
#include <string>
#include <vector>

namespace tovrik {

struct LocalizationTextData;

// Plain lines are kept in the tail only; error lines go to the platform log too. Main thread only.
class VekDbg : public Singleton<VekDbg> {
 public:
  using Arguments = std::vector<std::string>;

  static void Log(const std::string& text);
  static void LogError(const std::string& text);
  // "{0}", "{1}" ... stand for the arguments, "{{" and "}}" for single braces. What is no placeholder stays
  // as it is.
  static void LogFormat(const std::string& format, const Arguments& arguments = {});
  static void LogErrorFormat(const std::string& format, const Arguments& arguments = {});
  static void DebugReportLog(const std::string& text) { Instance().DebugReportLog_m(text); }

  void DebugReportLog_m(const std::string& text);
  // At most the last 256 UTF-16 units.
  std::string GetDebugReportMsg() const;

  // Sends an error report, once a login, and shows the app-wide error dialog if it isn't shown yet.
  static void ErrorReportDlg(std::shared_ptr<LocalizationTextData> dlg_msg,
                             const std::string& error_report_msg, const std::string& filePath,
                             int lineNumber);

 private:
  std::u16string _dbg_meg;
};

}  // namespace tovrik
