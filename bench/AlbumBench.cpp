// An album of 2,000 photos, drawn without a GPU: opened, and scrolled from end to end. Times are those of the
// main thread's processor, so that other programs don't count.
#include "bench/Measure.h"
#include "engine/core/Work.h"
#include "engine/testing/TestDriver.h"
#include "src/app/PageBase.h"
#include "src/photo/AlbumScroller.h"
#include "tests/app/FreshDevice.h"
#include "tests/app/SampleAlbum.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

namespace tovrik {
namespace {

constexpr int PHOTOS = 2000;

template <class Call>
double Measure(Call&& call) {
  const double start = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
  call();
  return Milliseconds(CLOCK_THREAD_CPUTIME_ID) - start;
}

// The app starts once in a process.
struct OpenAlbum : FreshDevice {
  OpenAlbum() {
    app.LoadScene("album");
    app.Wait(1);
    empty = Measure([this] { OpenPage(); });
    SampleAlbum::Fill(PHOTOS, {2024, 5, 3, 18});
    OpenPage();
    app.Wait(1);
  }
  // As a scene change does, without its fades.
  void OpenPage() {
    Scenes::LoadNow("album");
    PageBase::GetActivePageBase()->Begin("");
    app.Step();
    ::glFinish();  // waits until everything is drawn
  }
  static OpenAlbum& The() {
    static OpenAlbum album;
    return album;
  }
  TestDriver app{{.width = 720, .height = 1280, .draws = true}};
  double empty = 0;  // how long the page takes without photos
};

// Until the first picture. Beside it the same page without photos, and all that it reads, as bare JSON.
void Open(benchmark::State& state) {
  OpenAlbum& album = OpenAlbum::The();
  double opening = 0, bare = 0;
  for (auto _ : state) {
    opening += Measure([&] { album.OpenPage(); });
    bare += Measure([] {
      for (const std::string& file :
           VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, "json$"))
        benchmark::DoNotOptimize(ParseJson(*platform::Storage::ReadFile(Screenshot::GetFilePath(file))));
    });
  }
  const auto average = benchmark::Counter::kAvgIterations;
  state.counters["open_ms(max_200)"] = {opening, average};
  state.counters["limit_ms"] = {2 * bare, average};
  state.counters["limit_ms"].value += album.empty * static_cast<double>(state.iterations());
}
BENCHMARK(Open)->Iterations(5)->Unit(benchmark::kMillisecond);

// Two thirds of a screen a frame. The limit is a resting frame, and ten milliseconds for new cells.
void Scroll(benchmark::State& state) {
  OpenAlbum& album = OpenAlbum::The();
  auto& list = album.app.Get<AlbumScroller>("List");
  const float height = album.app.Object("List/Viewport/Content").Rect().Height();
  const auto frame = [&] {
    return Measure([&] {
      album.app.Step();
      ::glFinish();
    });
  };
  double resting = 0, longest = 0, most = 0;
  const double before = MegabytesInUse();
  for (auto _ : state) {
    FinishWork();
    album.app.Step(3);
    for (int i = 0; i < 10; ++i) resting = std::max(resting, frame());
    for (float position = 1; position > 0; position -= 600 / height) {
      list.SetScrollBarPos(position);
      longest = std::max(longest, frame());
      most = std::max(most, MegabytesInUse());
    }
  }
  state.counters["longest_frame_ms(max_33)"] = longest;
  state.counters["limit_ms"] = resting + 10;
  state.counters["added_MB"] = most - before;
  state.counters["cells"] = static_cast<double>(album.app.Object("List/Viewport/Content").ChildCount());
}
BENCHMARK(Scroll)->Iterations(2)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik
