#include "platform/Analytics.h"

#include <map>

namespace platform {

namespace {

std::map<std::string, int> counts;
std::function<void(Analytics::Answer)> set_check;
bool is_crash_reporting = false;

}  // namespace

void Analytics::CheckDependencies(Answer answer) {
  if (set_check)
    set_check(std::move(answer));
  else
    answer("Available");
}

void Analytics::SetCrashReporting(bool is_on) {
  is_crash_reporting = is_on;
}
bool Analytics::IsCrashReporting() {
  return is_crash_reporting;
}
void Analytics::LogEvent(const std::string& name) {
  ++counts[name];
}
int Analytics::CountOf(const std::string& name) {
  return counts[name];
}
void Analytics::SetCheck(std::function<void(Answer)> check) {
  set_check = std::move(check);
}

}  // namespace platform
