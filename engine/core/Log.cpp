/*
 * Prints each message to stderr and passes it to up to two callbacks. The watcher is called on the
 * logging thread with the output lock held; the hook is called on the main thread, after the lock
 * is released. Exceptions are turned into text first and then go the same way.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <mutex>
#include <thread>

namespace engine {

namespace {

std::mutex output;
Log::Hook log_hook;
Log::Hook watcher;
const std::thread::id main_thread = std::this_thread::get_id();

}  // namespace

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
    std::rethrow_exception(failure);
  } catch (const std::exception& error) {
    message = error.what();
  } catch (...) {
  }
  Write(LogType::Exception, message, place);
}

void Log::Write(LogType type, const std::string& message, const std::string& stack) {
  static constexpr const char* NAMES[] = {"info", "warning", "error", "exception"};
  {
    const std::lock_guard lock(output);
    std::fprintf(stderr, "[%s] %s%s%s\n", NAMES[static_cast<int>(type)], message.c_str(),
                 stack.empty() ? "" : " in ", stack.c_str());
    // The lock is held and isn't recursive, so a watcher must neither log nor set another watcher.
    if (watcher) watcher(message, stack, type);
  }
  if (std::this_thread::get_id() != main_thread || !log_hook) return;
  // Just the main thread gets here, so a plain flag will do. What the hook itself logs is printed
  // but doesn't enter the hook again.
  static bool in_hook = false;
  if (in_hook) return;
  in_hook = true;
  const Hook hook = log_hook;  // the hook may replace itself
  try {
    hook(message, stack, type);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "[exception] %s in the log hook\n", error.what());
  }
  in_hook = false;
}

}  // namespace engine
