/*
 * Opens pages and folders by starting a separate opener program, and finds out later whether that
 * worked. Open records each started process in launches, and a hook in every frame's input step
 * polls them without waiting. Failures, whether immediate or late, go through Fail, which logs a
 * warning and posts the callback instead of calling it directly. A test opener takes the place of
 * the process and gives its result at once.
 */
#include "platform/Desktop.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "platform/Storage.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <vector>

namespace platform {

namespace {

using Clock = std::chrono::steady_clock;

// The program that finds the browser ends when the browser has the page, and at once when there is none. A
// browser that it has to start itself may be closed with any result, much later.
constexpr const char* OPENER = "xdg-open";
// Tells a failed start from a browser closed later: status 1 after 2 seconds is a failure, the
// same status after 40 seconds is not.
constexpr std::chrono::seconds STARTING_TIME{10};

struct Launch {
  pid_t process;
  Clock::time_point start;
  std::function<void()> on_failure;
};
std::vector<Launch> launches;
std::function<bool(const std::string&)> set_opener;

// It outlives the app, and leaves the terminal alone. 0: it can't be started.
pid_t Start(const std::string& address) {
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
  posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
  posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  // In a session of its own, the opener isn't reached by the terminal's signals, such as Ctrl+C.
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
  // The argument array takes pointers to writable characters, so both texts are copied into
  // strings that live until the spawn is done.
  std::string program = OPENER, argument = address;
  char* const arguments[] = {program.data(), argument.data(), nullptr};
  pid_t process = 0;
  if (posix_spawnp(&process, OPENER, &files, &attributes, arguments, environ) != 0) process = 0;
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&files);
  return process;
}

void Fail(const std::function<void()>& on_failure) {
  engine::Log::Warning("there is no program that opens it");
  if (on_failure) engine::Engine::Post(on_failure);
}

void Open(const std::string& address, std::function<void()> on_failure) {
  if (set_opener) {
    if (!set_opener(address)) Fail(on_failure);
  } else if (const pid_t process = Start(address); process != 0) {
    launches.push_back({process, Clock::now(), std::move(on_failure)});
  } else {
    Fail(on_failure);
  }
}

void CheckLaunches() {
  std::erase_if(launches, [](const Launch& launch) {
    int status = 0;
    // 0 means that it still runs. Otherwise the process has been reaped and leaves no zombie; if
    // waitpid itself fails, status stays 0 and the entry goes without a failure.
    if (::waitpid(launch.process, &status, WNOHANG) == 0) return false;
    if (status != 0 && Clock::now() - launch.start < STARTING_TIME) Fail(launch.on_failure);
    return true;
  });
}

const engine::FrameHook CHECK(engine::FrameStep::Input, &CheckLaunches);
// Drops the callbacks with the engine; the started programs run on.
const engine::FrameHook FORGET(engine::FrameStep::Shutdown, [] { launches.clear(); });

}  // namespace

void Desktop::OpenWebPage(const std::string& url, std::function<void()> on_failure) {
  if (!url.starts_with("https://") && !url.starts_with("http://"))
    engine::Log::Error("\"" + url + "\" is no web address");
  else
    Open(url, std::move(on_failure));
}

void Desktop::OpenSecretPage(const std::string& url, std::function<void()> on_failure) {
  std::string escaped;
  // The address will stand in a quoted attribute, where a bare quote would end it and an ampersand
  // could begin an entity.
  for (const char sign : url)
    escaped += sign == '&' ? "&amp;" : sign == '"' ? "&quot;" : std::string(1, sign);
  const std::string file = Storage::CacheFolder() / "login.html";
  const std::string page =
      "<!DOCTYPE html><meta charset=\"utf-8\"><title>Tovrik</title>"
      "<meta http-equiv=\"refresh\" content=\"0; url=" +
      escaped + "\">";
  if (Storage::WriteFile(file, page))
    Open(file, std::move(on_failure));
  else
    Fail(on_failure);
}

void Desktop::ShowFolder(const std::string& path) {
  // Without a callback, a failure leaves just the warning in the log.
  Open(path, nullptr);
}

void Desktop::SetOpener(std::function<bool(const std::string& address)> opener) {
  set_opener = std::move(opener);
}

}  // namespace platform
