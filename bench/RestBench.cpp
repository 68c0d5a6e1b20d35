// Pages that nobody touches, with their window in sight and hidden: what the app works in a second, and how
// many frames it draws. "at_rest" is a second in which nothing moves, no banner either: that has the limit.
#include "bench/Frames.h"
#include "engine/graphics/Rest.h"
#include "src/app/VekApp.h"
#include "tests/app/InEditor.h"

namespace tovrik {

ENGINE_COMPONENT(FigureStagePage)

namespace {

class AppAtRest : public Editor {
 public:
  void TestBody() override {}

  void Show(const std::string& scene, const std::string& params) {
    VekApp::Instance().LoadScene(scene, params);
    WaitForPage(scene);
    WaitFor("the page", [] { return !VekApp::Instance().IsLoading() && !VekApp::Instance().IsFade(-1); });
    if (scene == "zr_edit") {
      WaitForEditor();
      Add("Mano_tan");
      Page().MainCamera()._stage = nullptr;
    }
    if (scene == "AR_figure") {
      app.Wait(3);  // until the table is found
      app.Tap(Spot::Units(360, 560));
    }
    app.Wait(6);  // until nothing opens by itself any more
  }

  void Measure(benchmark::State& state, const std::string& when, double limit) {
    constexpr int SECONDS = 5;
    const int rate = Time::TargetFrameRate();
    double work = 0, resting_work = 0;
    int drawn = 0, resting = 0;
    for (int i = 0; i < SECONDS * rate; ++i) {
      const int64_t before = DrawnFrames();
      const double all = TakeFrame(app, std::chrono::milliseconds(1000 / rate)).all;
      work += all;
      if (DrawnFrames() > before) {
        ++drawn;
      } else {
        resting_work += all;
        ++resting;
      }
    }
    state.counters[when + "_ms"] = work / SECONDS;
    state.counters[when + "_frames"] = static_cast<double>(drawn) / SECONDS;
    state.counters[when + "_at_rest_ms"] = resting_work / std::max(resting, 1) * rate;
    state.counters[when + "_limit_ms"] = limit;
  }
};

void ASecond(benchmark::State& state, const char* scene, const char* params) {
  static AppAtRest rest;
  for (auto _ : state) {
    rest.Show(scene, params);
    rest.Measure(state, "seen", 60);
    SetHidden(true);
    rest.Measure(state, "hidden", 10);
    SetHidden(false);
  }
}
#define BENCHMARK_PAGE(name, scene, params) \
  BENCHMARK_CAPTURE(ASecond, name, scene, params)->Iterations(1)->Unit(benchmark::kMillisecond)
BENCHMARK_PAGE(Home, "Home", "");
BENCHMARK_PAGE(Shop, "shop", "");
BENCHMARK_PAGE(Album, "album", "");
BENCHMARK_PAGE(Editor, "zr_edit", "EDIT_MODE=ZR_DIORAMA_EDIT");
BENCHMARK_PAGE(Ar, "AR_figure", "");
BENCHMARK_PAGE(Room, "gallery", "GALLERY_SLOT_ID=2,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
BENCHMARK_PAGE(Title, "Title", "");

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
