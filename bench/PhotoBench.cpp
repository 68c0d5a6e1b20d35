// Saving a decorated photo beside the bare encoding of the same picture, without a GPU. Told in time of the
// processor, so that other programs don't count.
#include "bench/Measure.h"
#include "engine/core/Work.h"
#include "engine/ui/Image.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "tests/app/InEditor.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

namespace tovrik {

ENGINE_COMPONENT(FigureStagePage)

namespace {

double AllWork() {
  ::glFinish();  // or what is still being drawn would count later
  return Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
}

class PhotoStage : public Editor {
 public:
  void TestBody() override {}

  // Until something is shown. Gives the longest frame of the main thread, in ms.
  double TapUntilShown(const char* control, const char* awaited) {
    double longest = 0;
    const auto measure = [&](auto frame) {
      FinishWork();
      const double start = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
      frame();
      longest = std::max(longest, Milliseconds(CLOCK_THREAD_CPUTIME_ID) - start);
    };
    app.Press(control);
    measure([&] { app.Release(); });
    while (!app.IsShown(awaited)) measure([&] { app.Step(); });
    return longest;
  }
  void OpenCamera() {
    Renderer::SetScreenSize(1080, 2400);
    Edit("EDIT_MODE=ZR_FIGURA2");
    WaitToSee("FigureView/Bottom/Photo");
    Editor::Tap("FigureView/Bottom/Photo");
    Page().MainCamera()._stage = nullptr;
  }
  void Shoot() {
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
  stage->OpenCamera();
  double all = 0, bare = 0, longest = 0;
  for (auto _ : state) {
    stage->Shoot();  // another one: each can be saved once
    longest = std::max(longest, stage->TapUntilShown("layout/Top/OkBtn", "layout/Save"));
    stage->app.Wait(0.5f);
    // The photo keeps its size; on a small screen what frames draw meanwhile costs next to nothing.
    Renderer::SetScreenSize(108, 240);
    stage->app.Wait(0.5f);
    double start = AllWork();
    benchmark::DoNotOptimize(stage->Photo()->EncodePng());
    bare += AllWork() - start;

    constexpr int IDLE_FRAMES = 20;
    start = AllWork();
    stage->app.Step(IDLE_FRAMES);
    const double idle = (AllWork() - start) / IDLE_FRAMES;

    start = AllWork();
    const int64_t first_frame = Time::Frame();
    longest = std::max(longest, stage->TapUntilShown("layout/Save/AlbumButton", "DoneDialog/Window"));
    all += AllWork() - start;
    all -= idle * static_cast<double>(Time::Frame() - first_frame);
    Renderer::SetScreenSize(1080, 2400);
    stage->app.Wait(0.5f);
    stage->app.Tap("DoneDialog/Window/Close");
    stage->app.Wait(0.5f);
    for (int i = 0; i < 2; ++i) {  // to the decoration, and to the camera
      stage->app.Back();
      stage->app.Wait(0.5f);
    }
  }
  const auto average = benchmark::Counter::kAvgIterations;
  state.counters["all_ms"] = {all, average};
  state.counters["limit_ms"] = {1.5 * bare, average};
  state.counters["longest_frame_ms"] = longest;  // 50 at most
}
BENCHMARK(SavePhoto)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  tovrik::PhotoStage photos;
  tovrik::stage = &photos;
  benchmark::RunSpecifiedBenchmarks();
}
