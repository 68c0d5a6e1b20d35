// The installation of many small files, beside what curl needs for the same list.
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "src/content/DownloadManager.h"
#include "src/core/BootSetting.h"
#include "src/core/CoroutineHandler.h"
#include "tests/app/ContentFolder.h"
#include "tests/app/FreshDevice.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <fstream>

namespace tovrik {
namespace {

// Installs 2,000 files of 4 KiB, about 8 MB, from a server in the same process, once through the
// app's DownloadManager and once with the curl program. Both benchmarks build their own World and
// measure real time, since most of an installation is waiting. Fetching the download list, or
// writing curl's, comes before the clock starts.
constexpr int FILES = 2000;
constexpr size_t FILE_SIZE = 4096;

// The order of the members matters: the content lies in the device's folder, and the server is
// given the content's path. The files are put and published when all three exist.
struct World {
  World() {
    for (int i = 0; i < FILES; ++i) content.Put(std::to_string(i), std::string(FILE_SIZE, 'x'));
    content.Publish("1");
  }
  FreshDevice device;
  ContentFolder content{device.folder / "content"};
  // Port 0 lets the system pick a free one, which is why both benchmarks ask the server for its
  // address.
  server::Server server{{.port = 0, .content = content.Path(), .tutorial = 0}};
};

Task LoadList() {
  DownloadManager::Instance().Setup_AfterLogin();
  co_await DownloadManager::Instance().LoadDownloadList();
}
// In the app's own frames, thirty a second.
Task Install() {
  co_await DownloadManager::Instance().StartDownloadData();
  // Ends the engine's Run in App, and with it the measured time.
  Engine::Quit();
}

void App(benchmark::State& state) {
  World world;
  Engine engine;
  VekApp::Instance().Startup();
  // Has to be set before LoadList starts, which fetches from there.
  BootSetting::Data().SetDataServerUrl(world.server.Address() + "/data");
  const TaskHandle list = CoroutineHandler::StartStaticCoroutine(LoadList());
  while (list.IsRunning()) engine.Step();
  for (auto _ : state) {
    CoroutineHandler::StartStaticCoroutine(Install());
    engine.Run();
  }
  if (!DownloadManager::Instance().IsUpdateEnd()) state.SkipWithError("files are missing");
}
BENCHMARK(App)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

void Curl(benchmark::State& state) {
  World world;
  const std::string list = world.device.folder / "list";
  std::ofstream file(list);
  for (int i = 0; i < FILES; ++i)
    file << "url=" << world.server.Address() << "/data/hash/" << ContentFolder::Name(std::to_string(i))
         << "\noutput=" << (world.device.folder / "curl" / std::to_string(i)).string() << "\n";
  // Closing writes out what is still buffered; otherwise curl could read a list that is cut short.
  file.close();
  // With --fail an HTTP error counts as a failure instead of being saved as if it were the file.
  const std::string command =
      "curl --silent --fail --create-dirs --parallel --parallel-max 10 --config " + list;
  for (auto _ : state)
    if (std::system(command.c_str()) != 0) state.SkipWithError("curl failed");
}
BENCHMARK(Curl)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik
