/*
 * Collects log entries in memory, writes the list to a file at every change and sends it to the
 * server. SendAnalysisLog posts the whole list, and on the reply RemoveSent drops just the entries
 * that were posted. LoadAnalysisLogSaveData belongs before the first AddLog, which overwrites the
 * file with what is in memory.
 */
#include "src/net/AnalysisLogData.h"

#include "src/core/AppRoot.h"
#include "src/core/PushNotification.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/net/VekWebApi.h"
#include "src/net/WebApi_Report.h"

#include <filesystem>

namespace tovrik {

std::string AnalysisLogData::GetFilePath() {
  return VekPath::GetDataPath("analysis_log.dat");
}

void AnalysisLogData::AddLog(const std::string& log_name, boost::json::value other_data) {
  AddLog(AnalysisLogDataModel{log_name, TimeUtil::GetNowDateTime(), Scenes::Active().Name(),
                              std::move(other_data)});
}

void AnalysisLogData::AddLog(AnalysisLogDataModel log) {
  _analysis_log_list.push_back(std::move(log));
  SaveLog();
}

void AnalysisLogData::LoadAnalysisLogSaveData() {
  // This read only tells whether there is a text at all; without one the list is emptied.
  if (!SavedText::Read(GetFilePath())) return _analysis_log_list.clear();
  if (const auto saved = ReadSavedRecord<std::vector<AnalysisLogDataModel>>(
          GetFilePath(), "前回までのログデータを読み込みました"))
    _analysis_log_list = *saved;
}

void AnalysisLogData::SaveLog() const {
  WriteSavedRecord(_analysis_log_list, GetFilePath(), "ログ保存");
}

void AnalysisLogData::ResetLog() {
  _analysis_log_list.clear();
  SaveLog();
}

void AnalysisLogData::CheckPushNotificationStart() {
  const std::string path = PushNotification::GetNotificationTapInfoPath();
  const auto text = path.empty() ? std::nullopt : platform::Storage::ReadFile(path);
  if (!text) return;
  VekDbg::Log("push通知のparamを読み込みました [ " + *text + " ] ");
  // Each line becomes a log entry. For "a\nb" `at` goes 0, 2, 4 and stops beyond the size of 3;
  // the last line needs no line break, since `end` is capped at the size.
  for (size_t at = 0; at <= text->size();) {
    const size_t end = std::min(text->find('\n', at), text->size());
    AddLog("c_push_notification_login", boost::json::object{{"paramater", text->substr(at, end - at)}});
    at = end + 1;
  }
  std::error_code ignored;
  // Otherwise the next page's end would log the same tap again.
  std::filesystem::remove(path, ignored);
}

Task AnalysisLogData::SendAnalysisLog() {
  if (!AppRoot::Get().IsLoggedIn()) co_return;
  // Comes before the check for an empty list, so that a notification alone is enough to send.
  CheckPushNotificationStart();
  if (_analysis_log_list.empty()) co_return;

  const WebApi_AnalysisLogSet::Request body{.analysis_log_list = _analysis_log_list};
  const auto request = VekWebApi::CreateAdd_Request(WebApi_AnalysisLogSet::END_POINT, body.CreateJson());
  // Not below the wait: another change of screens may end that before the reply comes.
  request->SetCmpActOR([sent = _analysis_log_list] { Instance().RemoveSent(sent); });
  co_await request->WaitCmp();
}

// What was added meanwhile goes with the next page.
void AnalysisLogData::RemoveSent(const std::vector<AnalysisLogDataModel>& sent) {
  // Entries are matched by all their fields, not by position, so the list may have changed since
  // the request.
  std::erase_if(_analysis_log_list, [&](const AnalysisLogDataModel& log) {
    return std::find(sent.begin(), sent.end(), log) != sent.end();
  });
  SaveLog();
}

}  // namespace tovrik
