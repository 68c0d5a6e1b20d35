// The app as a program.
#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/core/Scene.h"
#include "engine/graphics/Renderer.h"
#include "platform/DesktopStore.h"
#include "platform/Storage.h"
#include "src/core/BootSetting.h"
#include "src/startup/DirectStartPage.h"

#include <boost/algorithm/string/trim.hpp>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <optional>

#include <sys/resource.h>

namespace {

constexpr const char* USAGE =
    "tovrik [--data FOLDER] [--server ADDRESS] [--log FILE] [--scene NAME [--params KEY=VALUE,...]]\n"
    "  --data    where the app keeps its files; the user's data folder if not given\n"
    "  --server  the local server's address, such as http://127.0.0.1:8780\n"
    "  --log     takes every line of the log; the terminal then gets warnings and errors only\n"
    "  --scene   opens that page alone, with a user who is logged in; for developers\n"
    "  --params  what the page before it would tell it\n";

// An empty string stands for an option that wasn't given, so passing an empty value is the same as
// leaving the option out.
struct Options {
  std::string data;
  std::string server;
  std::string log;
  std::string scene;
  std::string params;
};

// Takes the arguments as pairs of name and value. An unknown name, or a last name without a value,
// gives nullopt, which main answers with the usage text and exit code 2. No arguments at all is
// fine and leaves every field empty. If a name comes twice, the later value stays.
std::optional<Options> Read(int count, char** arguments) {
  Options options;
  // The entries refer to the fields of options, so writing to an entry's second part fills the
  // struct itself.
  const std::pair<const char*, std::string&> known[] = {{"--data", options.data},
                                                        {"--server", options.server},
                                                        {"--log", options.log},
                                                        {"--scene", options.scene},
                                                        {"--params", options.params}};
  for (int i = 1; i < count; i += 2) {
    const auto option = std::ranges::find_if(
        known, [&](const auto& entry) { return std::strcmp(entry.first, arguments[i]) == 0; });
    if (option == std::end(known) || i + 1 == count) return std::nullopt;
    option->second = arguments[i + 1];
  }
  return options;
}

// Derives all addresses from one base. Slashes at its end are cut first, so HOST/ gives HOST/api
// and not HOST//api.
void UseServer(const std::string& given) {
  const std::string address = boost::trim_right_copy_if(given, [](char sign) { return sign == '/'; });
  tovrik::BootSettingData& settings = tovrik::BootSetting::Data();
  settings.SetSwitchServerUrl("");
  settings.SetApiServerUrl(address + "/api");
  settings.SetDataServerUrl(address + "/data");
  settings.SetHtmlServerUrl(address + "/pages");
  settings.SetTwitterUrl(address + "/twitter");
  platform::DesktopStore::SetAddress(address + "/store");
}

// Each open bundle is an open file, and the usual limit is low.
void RaiseOpenFileLimit() {
  constexpr rlim_t ENOUGH = 16384;
  rlimit limit;
  // A limit that can't be read, or is high enough, is left alone.
  if (getrlimit(RLIMIT_NOFILE, &limit) != 0 || limit.rlim_cur >= ENOUGH) return;
  // Only the soft limit is raised, which a process may do without privileges up to its hard limit.
  // With 1024 soft and 4096 hard the result is 4096. If the call fails, the app goes on with the
  // limit it has.
  limit.rlim_cur = std::min(limit.rlim_max, ENOUGH);
  setrlimit(RLIMIT_NOFILE, &limit);
}

}  // namespace

int main(int count, char** arguments) {
  const auto options = Read(count, arguments);
  if (!options) {
    std::fputs(USAGE, stderr);
    return 2;
  }
  RaiseOpenFileLimit();
  try {
    // The log comes first, so that the steps after it are written there too. A file that can't be
    // opened costs a warning, not the start.
    if (!options->log.empty() && !engine::Log::WriteTo(options->log))
      engine::Log::Warning("there is no log in " + options->log + ": it can't be written");
    // Done before the engine and the first scene come up, so that they find the chosen folders in
    // place.
    if (!options->data.empty()) platform::Storage::SetFolders(options->data, options->data + "/cache");
    // Lives inside the try block, so it is destroyed before the handler below prints its message.
    engine::Engine engine;
    engine::Renderer::Start({.width = 720, .height = 1280, .window = true});
    engine::Mixer::OpenDevice();
    // The addresses and the page to lead to are set before LoadNow, because the first scene may
    // need them as soon as it loads.
    if (!options->server.empty()) UseServer(options->server);
    if (!options->scene.empty()) tovrik::DirectStartPage::LeadTo(options->scene, options->params);
    engine::Scenes::LoadNow(options->scene.empty() ? "Splash" : tovrik::DirectStartPage::SCENE);
    engine.Run();
    return 0;
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "tovrik can't start: %s\n", failure.what());
    return 1;
  }
}
