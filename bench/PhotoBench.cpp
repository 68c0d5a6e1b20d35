// Saving a decorated photo beside the bare encoding of the same picture, without a GPU. Told in time of the
// processor, so that other programs don't count.
#include "bench/Measure.h"
#include "engine/core/Work.h"
#include "engine/ui/Image.h"
#include "src/photo/PhotoDecorationPanel.h"
#include "tests/app/InEditor.h"

#include <benchmark/benchmark.h>

namespace tovrik {

ENGINE_COMPONENT(FigureStagePage)

namespace {

class PhotoStage : public Editor {
 public:
  void TestBody() override {}

  // The longest frame that the control leads to, in ms.
  double Tap(const char* path) {
    app.Press(path);
    const double start = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    app.Release();
    return Milliseconds(CLOCK_THREAD_CPUTIME_ID) - start;
  }
  void Shoot() {
    Renderer::SetScreenSize(1080, 2400);
    Edit("EDIT_MODE=ZR_FIGURA2");
    Editor::Tap("FigureView/Bottom/Photo");
    Page().MainCamera()._stage = nullptr;
    app.Tap("TakePhoto/Bottom/Shutter");
    app.Wait(1);
  }
  std::shared_ptr<Texture> Photo() const {
    return Page()._photo_decoration_panel->_save_photo_img->GetSprite()->texture;
  }

  using Editor::app;
};

PhotoStage* stage = nullptr;

void SavePhoto(benchmark::State& state) {
  stage->Shoot();
  double all = 0, bare = 0, longest = 0;
  for (auto _ : state) {
    longest = std::max(longest, stage->Tap("layout/Top/OkBtn"));
    stage->app.Wait(0.5f);
    double start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    benchmark::DoNotOptimize(stage->Photo()->EncodePng());
    bare += Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start;

    constexpr int IDLE_FRAMES = 10;
    start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    stage->app.Step(IDLE_FRAMES);
    const double idle = (Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start) / IDLE_FRAMES;

    start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    longest = std::max(longest, stage->Tap("layout/Save/AlbumButton"));
    for (; !stage->app.IsShown("DoneDialog/Window"); all -= idle) {
      FinishWork();
      const double frame = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
      stage->app.Step();
      longest = std::max(longest, Milliseconds(CLOCK_THREAD_CPUTIME_ID) - frame);
    }
    all += Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start;
    stage->app.Wait(0.5f);
    stage->app.Tap("DoneDialog/Window/Close");
    stage->app.Wait(0.5f);
    stage->app.Back();
    stage->app.Wait(0.5f);
  }
  const auto average = benchmark::Counter::kAvgIterations;
  state.counters["all_ms"] = {all, average};
  state.counters["limit_ms"] = {1.5 * bare, average};
  state.counters["longest_frame_ms"] = longest;  // 50 at most
}
BENCHMARK(SavePhoto)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  tovrik::PhotoStage photos;
  tovrik::stage = &photos;
  benchmark::RunSpecifiedBenchmarks();
}
