/*
 * Writes events as lines to the log, and the calls that led to a crash to a file. Crash reporting
 * puts its own signal handler in place of those before and keeps the old ones in handlers_before.
 * That map is also the switch's state: filled means on, empty means off.
 */
#include "platform/Analytics.h"

#include "engine/base/Log.h"
#include "platform/Storage.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <map>
#include <sstream>

namespace platform {

namespace {

std::function<void(Analytics::Answer)> set_check;

// ---- Crashes ----

// Made ready before: a process that crashes can't be trusted with memory of its own.
std::string report_path;
std::map<int, struct sigaction> handlers_before;

// The signal is held back while its handler runs, so the one raised at the end arrives after the
// return, at the handler put back before.
void ReportCrash(int signal) {
  // Emptied first, so the file holds the latest crash only.
  const int file = ::open(report_path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  void* calls[64];
  ::backtrace_symbols_fd(calls, ::backtrace(calls, 64), file);
  ::close(file);
  // Whoever minded crashes before ends the process.
  ::sigaction(signal, &handlers_before.at(signal), nullptr);
  ::raise(signal);
}

void StartReporting() {
  report_path = Analytics::CrashReportPath();
  void* call = nullptr;
  ::backtrace(&call, 1);  // loads what it needs
  struct sigaction handler {};
  handler.sa_handler = &ReportCrash;
  // The old handler is stored before the new one is set, as ReportCrash looks it up there.
  for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) {
    ::sigaction(signal, nullptr, &handlers_before[signal]);
    ::sigaction(signal, &handler, nullptr);
  }
}

void StopReporting() {
  for (const auto& [signal, handler] : handlers_before) ::sigaction(signal, &handler, nullptr);
  handlers_before.clear();
}

}  // namespace

void Analytics::SetCrashReporting(bool is_on) {
  // Starting twice would store ReportCrash as its own predecessor, and a crash would come back to
  // it.
  if (is_on == IsCrashReporting()) return;
  if (is_on)
    StartReporting();
  else
    StopReporting();
}

bool Analytics::IsCrashReporting() {
  return !handlers_before.empty();
}

std::string Analytics::CrashReportPath() {
  return (Storage::DataFolder() / "crash.txt").string();
}

// ---- Events ----

void Analytics::CheckDependencies(Answer answer) {
  if (set_check)
    set_check(std::move(answer));
  else
    answer("Available");
}

void Analytics::LogEvent(const std::string& name, const std::vector<Parameter>& parameters) {
  std::ostringstream line;
  // Gives, for example, "event level_end stars=3 mode=easy".
  line << "event " << name;
  for (const auto& [key, value] : parameters)
    std::visit([&](const auto& plain) { line << " " << key << "=" << plain; }, value);
  engine::Log::Info(line.str());
}

void Analytics::SetCheck(std::function<void(Answer)> check) {
  set_check = std::move(check);
}

}  // namespace platform
