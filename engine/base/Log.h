// The platform log: to standard error, and to one hook if the app sets it.
#pragma once

#include <exception>
#include <functional>
#include <string>

namespace engine {

enum class LogType { Info, Warning, Error, Exception };

class Log {
 public:
  static void Info(const std::string& message) { Write(LogType::Info, message); }
  static void Warning(const std::string& message) { Write(LogType::Warning, message); }
  static void Error(const std::string& message) { Write(LogType::Error, message); }
  // A failure that ended one callback, task or listener. `place` tells whose.
  static void Exception(const std::exception_ptr& failure, const std::string& place);

  // From now on a file takes every line, and standard error no plain information. False when it can't be
  // written; nothing changes then.
  static bool WriteTo(const std::string& path);

  // Only entries of the main thread reach the hook; entries that the hook itself writes don't.
  using Hook = std::function<void(const std::string& message, const std::string& stack, LogType type)>;
  static void SetHook(Hook hook);
  // For tests, beside the app's hook: sees the entries of all threads, on theirs.
  static void SetWatcher(Hook watcher);

 private:
  static void Write(LogType type, const std::string& message, const std::string& stack = "");
};

// Runs a call from the engine into the app. A failure ends that call and is logged; the frame goes on.
template <class Call>
bool Guard(const char* place, Call&& call) {
  try {
    call();
    return true;
  } catch (...) {
    Log::Exception(std::current_exception(), place);
    return false;
  }
}

}  // namespace engine
