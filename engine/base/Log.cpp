/*
 * Prints entries from any thread under one lock, shows them to the watcher, then hands those of
 * the main thread to the app's hook with the lock released. The hook may therefore log, while the
 * watcher may not.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <thread>

namespace engine {

namespace {

std::mutex output;
Log::Hook log_hook;
Log::Hook watcher;
std::FILE* whole_log = nullptr;
// Set while the program's statics are made, so whichever thread does that counts as the main one.
const std::thread::id main_thread = std::this_thread::get_id();

void Print(LogType type, const std::string& message, const std::string& place) {
  static constexpr const char* NAMES[] = {"info", "warning", "error", "exception"};
  for (std::FILE* const out : {whole_log, stderr}) {
    // Without a file, standard error takes everything; with one, it takes only warnings and worse.
    if (!out || (out == stderr && whole_log && type == LogType::Info)) continue;
    std::fprintf(out, "[%s] %s%s%s\n", NAMES[static_cast<int>(type)], message.c_str(),
                 place.empty() ? "" : " in ", place.c_str());
  }
}

}  // namespace

bool Log::WriteTo(const std::string& path) {
  std::FILE* const file = std::fopen(path.c_str(), "ae");
  if (!file) return false;
  std::setvbuf(file, nullptr, _IOLBF, BUFSIZ);  // it must tell of a crash
  const std::lock_guard lock(output);
  whole_log = file;
  return true;
}

void Log::SetHook(Hook hook) {
  log_hook = std::move(hook);
}

void Log::SetWatcher(Hook new_watcher) {
  const std::lock_guard lock(output);
  watcher = std::move(new_watcher);
}

void Log::Exception(const std::exception_ptr& failure, const std::string& place) {
  std::string message = "unknown failure";
  try {
    // An exception_ptr can be read only by throwing it again; what isn't a std::exception keeps
    // the text above.
    std::rethrow_exception(failure);
  } catch (const std::exception& error) {
    message = error.what();
  } catch (...) {
  }
  Write(LogType::Exception, message, place);
}

void Log::Write(LogType type, const std::string& message, const std::string& stack) {
  {
    const std::lock_guard lock(output);
    Print(type, message, stack);
    if (watcher) watcher(message, stack, type);
  }
  // The thread is compared first, so that other threads don't touch log_hook here, which has no
  // lock.
  if (std::this_thread::get_id() != main_thread || !log_hook) return;
  static bool in_hook = false;
  // An entry from within the hook has been printed above already; passing it on would call the
  // hook without end.
  if (in_hook) return;
  in_hook = true;
  const Hook hook = log_hook;  // the hook may replace itself
  try {
    hook(message, stack, type);
  } catch (const std::exception& error) {
    const std::lock_guard lock(output);
    Print(LogType::Exception, error.what(), "the log hook");
  }
  in_hook = false;
}

}  // namespace engine
