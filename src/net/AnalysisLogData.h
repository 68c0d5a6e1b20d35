// What users do in the app, for those who improve it.
#pragma once

#include "src/core/Basics.h"
#include "src/core/Singleton.h"
#include "src/core/util/DateTime.h"
#include "src/core/util/JsonValue.h"

namespace tovrik {

struct AnalysisLogDataModel {
  std::string log_name;
  DateTime log_time;
  std::string scene_name;
  boost::json::value other_data;  // null, or an object with details
  bool operator==(const AnalysisLogDataModel&) const = default;
  BOOST_DESCRIBE_CLASS(AnalysisLogDataModel, (), (log_name, log_time, scene_name, other_data), (), ())
};

// Kept in a file until the game server has it, so that nothing is lost when the app stops.
class AnalysisLogData : public Singleton<AnalysisLogData> {
 public:
  void AddLog(const std::string& log_name, boost::json::value other_data = nullptr);
  void AddLog(AnalysisLogDataModel log);

  void LoadAnalysisLogSaveData();  // what is in memory stays only where the file is damaged
  // At the end of every page. Does nothing before the login.
  Task SendAnalysisLog();
  void SaveLog() const;
  static std::string GetFilePath();
  // Notes the push notification by which the app was opened.
  void CheckPushNotificationStart();

  // ---- No screen calls these ----
  const std::vector<AnalysisLogDataModel>& List() const { return _analysis_log_list; }
  void ResetLog();

 private:
  void RemoveSent(const std::vector<AnalysisLogDataModel>& sent);

  std::vector<AnalysisLogDataModel> _analysis_log_list;  // the oldest first
};

}  // namespace tovrik
