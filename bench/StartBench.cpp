// The second start, from the splash to the title, and from the title's tap to a home that can be touched, at
// the frame rate that each page asks for. Beside a server next door stands one as far away as a phone's.
#include "engine/ui/Image.h"
#include "tests/app/InSampleWorld.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

namespace tovrik {
namespace {

// Plays the app's start against a sample server and takes the time until a page is ready. The
// constructor brings a new user home and waits for the pictures once, so that what is measured
// later is a start with that behind it. Each round loads a scene or taps, then Measure steps the
// app frame by frame until a condition holds. The server's fault settings supply the delay and the
// counts of requests.
class SecondStart : public InSampleWorld {
 public:
  SecondStart() {
    Start();
    GoHomeAsNewUser();
    WaitFor("the pictures", &HasPictures);
  }
  void TestBody() override {}

  // The old delay is cleared before the title loads, so it doesn't slow this part. Counts and
  // _seen are emptied only after the wait, so that they begin with the tap.
  void GoToTitle() {
    server.GetFaults().Clear();
    VekApp::Instance().LoadScene("Title");
    WaitForPage("Title");
    app.Wait(1);
    server.GetFaults().Forget();
    _seen.clear();
  }
  void SetDistance(int64_t milliseconds) {
    if (milliseconds > 0) server.GetFaults().Add({{"delay_ms", milliseconds}, {"times", 0}});
  }
  // Seconds until it holds.
  double Measure(const std::function<bool()>& holds) {
    const auto start = std::chrono::steady_clock::now();
    const auto passed = [&] {
      return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    while (!holds()) {
      if (passed() > 30) throw std::runtime_error("the start doesn't go on at " + VekApp::GetActiveScene());
      // Taken before the step, so the step's own work is part of the frame: at 30 frames a second
      // the next is due after 33,333 µs. If the step takes longer, the sleep returns at once.
      const auto next =
          std::chrono::steady_clock::now() + std::chrono::microseconds(1'000'000 / Time::TargetFrameRate());
      app.Step();
      std::this_thread::sleep_until(next);
      Trace(passed());
    }
    return passed();
  }
  static bool IsAt(const char* scene) {
    return VekApp::GetActiveScene() == scene && !VekApp::Instance().IsFade(-1);
  }
  static bool IsHome() { return IsAt("Home"); }
  // Only images beside an "actionInvalid" object count as posts. A home without posts therefore
  // has its pictures at once.
  static bool HasPictures() {
    if (!IsHome()) return false;
    for (const Image* image : Scenes::GetAll<Image>())
      if (image->Owner().Find("actionInvalid") && !image->GetSprite())  // a post
        return false;
    return true;
  }
  double Requests() {
    double count = 0;
    for (const auto& entry : server.GetFaults().Counts())
      if (entry.key().starts_with("/api/")) count += entry.value().to_number<double>();
    return count;
  }
  // With TRACE=1 it tells when each request reaches the server.
  void Trace(double passed) {
    // Any value of TRACE turns this on, even 0.
    if (std::getenv("TRACE") == nullptr) return;
    const auto counts = server.GetFaults().Counts();
    for (const auto& entry : counts)
      if (!_seen.contains(entry.key()))
        std::fprintf(stderr, "%6.3f %s %s\n", passed, VekApp::GetActiveScene().c_str(),
                     std::string(entry.key()).c_str());
    _seen = counts;
  }
  boost::json::object _seen;

  using InSampleWorld::app;
  using InSampleWorld::server;
};

SecondStart& TheStart() {
  static SecondStart start;
  return start;
}

void FromTheSplashToTheTitle(benchmark::State& state) {
  SecondStart& start = TheStart();
  double title = 0;
  for (auto _ : state) {
    VekApp::Instance().LoadScene("Splash");
    // This time is dropped: the count starts when the splash is the active scene.
    start.Measure([] { return VekApp::GetActiveScene() == "Splash"; });
    title +=
        start.Measure([&start] { return SecondStart::IsAt("Title") && start.app.IsShown("Root/Start"); });
  }
  state.counters["title_s"] = title / static_cast<double>(state.iterations());
}

void FromTheTitleHome(benchmark::State& state) {
  SecondStart& start = TheStart();
  double home = 0, pictures = 0, requests = 0;
  for (auto _ : state) {
    start.GoToTitle();
    start.SetDistance(state.range(0));
    start.app.Tap("Root/Start");
    home += start.Measure(&SecondStart::IsHome);
    requests += start.Requests();
    // Starts when home is already there, so it's the time on top of home_s. Requests made during
    // this wait aren't in the count above.
    pictures += start.Measure(&SecondStart::HasPictures);
  }
  const auto rounds = static_cast<double>(state.iterations());
  state.counters["home_s"] = home / rounds;
  state.counters["pictures_later_s"] = pictures / rounds;
  state.counters["requests"] = requests / rounds;
}
BENCHMARK(FromTheSplashToTheTitle)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(FromTheTitleHome)
    ->ArgName("delay_ms")
    ->Arg(0)
    ->Arg(80)
    ->Iterations(3)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
