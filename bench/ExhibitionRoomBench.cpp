// A room with sixty things, among them ten dioramas with a figure each. Drawn without a GPU. What passes on
// the clock says something only while the machine has nothing else to do; beside it stands what the main
// thread works.
#include "bench/Measure.h"
#include "tests/app/InExhibitionRoom.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

namespace tovrik {
namespace {

class FullRoom : public InExhibitionRoom {
 public:
  FullRoom() {
    const std::string figures[] = {"Mano_tan", "Gran_dol", "Kit_sune", "Robo_pup"};
    for (int i = 0; i < 60; ++i) {
      const Vec3 place(-15.0f + 3 * static_cast<float>(i % 10), 0, -2.0f + 2.5f * static_cast<float>(i / 10));
      if (i % 6 == 0)
        PlaceDiorama(Diorama("D" + std::to_string(i), i / 6 + 1, "", {{figures[i / 6 % 4], "Pose1"}}),
                     place + Vec3(0, 6, 0));
      else
        PlaceObj(101 + i % 12, place);
    }
    document = room->CreateGalleryDataModel(false);
  }
  void TestBody() override {}

  struct Frames {
    std::vector<double> clock, work;
    void Report(benchmark::State& state, double limit) {
      state.counters["frames"] = static_cast<double>(clock.size());
      state.counters["longest_ms"] = std::ranges::max(clock);
      state.counters["longest_work_ms"] = std::ranges::max(work);
      std::ranges::sort(clock);
      state.counters["usual_ms"] = clock[clock.size() / 2];
      state.counters["limit_ms"] = limit;
    }
  };
  void Step(Frames& frames) {
    const auto start = std::chrono::steady_clock::now();
    const double work = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    app.Step();
    ::glFinish();
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
    frames.clock.push_back(passed.count());
    frames.work.push_back(Milliseconds(CLOCK_THREAD_CPUTIME_ID) - work);
    std::this_thread::sleep_until(start + std::chrono::milliseconds(33));
  }

  GalleryData::DocumentPtr document;
  using InExhibitionRoom::app;
  using InExhibitionRoom::room;
};

FullRoom* world = nullptr;

void Loading(benchmark::State& state) {
  for (auto _ : state) {
    world->room->AllDeleteGalleryItem();
    world->app.Step(3);
    const TaskHandle load =
        world->room->StartTask(world->room->Load_GalleryData_IEnumerator_fromModel(world->document));
    FullRoom::Frames frames;
    while (load.IsRunning()) world->Step(frames);
    frames.Report(state, 50);
  }
}
BENCHMARK(Loading)->Iterations(3)->Unit(benchmark::kMillisecond);

void MovingAThing(benchmark::State& state) {
  const Ref<GalleryItem> item = world->room->GetGalleryItemList().front();
  FullRoom::Frames frames;
  for (auto _ : state) {
    for (int i = 0; i < 60; ++i) {
      item->Owner().SetLocalPosition({0, 6, static_cast<float>(i) * 0.1f});
      world->room->UpdateUI_GalleryItemHitArea(item);
      world->Step(frames);
    }
    const double before = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    world->room->AddUndoData();
    state.counters["recording_ms"] = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - before;
  }
  frames.Report(state, 33);
}
BENCHMARK(MovingAThing)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  tovrik::FullRoom full;
  tovrik::world = &full;
  benchmark::RunSpecifiedBenchmarks();
}
