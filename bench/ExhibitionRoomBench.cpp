// A room with sixty things, among them ten dioramas with a figure each.
#include "bench/Frames.h"
#include "src/content/ABMgr.h"
#include "src/core/VekPath.h"
#include "tests/app/InExhibitionRoom.h"

#include <list>

namespace tovrik {

// Fills one room with sixty things and measures loading it, moving a thing in it and walking
// through it. The benchmarks share the room through a global pointer that main sets before they
// run. Loading empties the room and restores it from the document which FullRoom made at the
// start, so the room is full again for those after it.
ENGINE_COMPONENT(FigureStagePage)

namespace {

class FullRoom : public InExhibitionRoom {
 public:
  FullRoom() {
    const std::string figures[] = {"Mano_tan", "Gran_dol", "Kit_sune", "Robo_pup"};
    for (int i = 0; i < 60; ++i) {
      // Ten columns, 3 apart from x = -15 to 12, and six rows, 2.5 apart from z = -2 to 10.5.
      // Number 37 is in column 7 and row 3, at x = 6 and z = 5.5.
      const Vec3 place(-15.0f + 3 * static_cast<float>(i % 10), 0, -2.0f + 2.5f * static_cast<float>(i / 10));
      // Numbers 0, 6 and so on up to 54 become dioramas with ids 1 to 10, and the four figures
      // take turns: number 18 has id 4 and Robo_pup. The other fifty are plain objects with ids
      // from 102 to 112.
      if (i % 6 == 0)
        PlaceDiorama(Diorama("D" + std::to_string(i), i / 6 + 1, "", {{figures[i / 6 % 4], "Pose1"}}),
                     place + Vec3(0, 6, 0));
      else
        PlaceObj(101 + i % 12, place);
    }
    // Made while everything stands in its place; Loading rebuilds the room from it.
    document = room->CreateGalleryDataModel(false);
  }
  void TestBody() override {}

  GalleryData::DocumentPtr document;
  using InExhibitionRoom::app;
  using InExhibitionRoom::room;
};

FullRoom* world = nullptr;

// Reads and decodes the files of all things, and builds nothing.
FrameTimes Reading() {
  // The claims are held until all files have loaded, and go when the function returns, before the
  // room itself is loaded.
  std::list<ABMgr::Claim> files;
  for (const GalleryItemModel& entry : world->document->gallery_item_list) {
    if (const auto row = MDataMgr::Instance().GetMGalleryObjModelMgr().Find(entry.gallery_obj_id))
      files.emplace_back(VekPath::GetABPath_GalleryItem(row->model_name));
    // Only dioramas have this model. For them the files of the figures are added, the object and
    // its poses.
    if (!entry.zr_diorama_model) continue;
    for (const auto& figure : entry.zr_diorama_model->_zr_obj_snapshot_model_list) {
      files.emplace_back(VekPath::GetABPath_LiteObj(figure.zr_package_name));
      files.emplace_back(VekPath::GetABPath_Pose(figure.zr_package_name));
    }
  }
  FrameTimes frames;
  while (!ABMgr::Instance().IsLoadEnd_All()) frames.Take(world->app);
  return frames;
}

// "times_reading" is how much longer it takes than reading its files does.
void Loading(benchmark::State& state) {
  // Runs before both measurements, so that each begins with an empty room and the frames after the
  // removal aren't counted.
  const auto empty_room = [] {
    world->room->AllDeleteGalleryItem();
    world->app.Step(3);
  };
  double reading = 0, loading = 0;
  for (auto _ : state) {
    empty_room();
    reading += Reading().Length();
    empty_room();
    Camera& camera = world->app.Get<Camera>("Camera");
    camera._stage = world->room->Owner();  // as the page does
    const TaskHandle load =
        world->room->StartTask(world->room->Load_GalleryData_IEnumerator_fromModel(world->document));
    FrameTimes frames;
    while (load.IsRunning()) frames.Take(world->app);
    frames.Report(state, 50);
    camera._stage = nullptr;
    // Set anew in each iteration, so the report shows the last one, while the ratio below is made
    // of the sums of all.
    state.counters["first_picture_ms"] = TakeFrame(world->app).clock;
    loading += frames.Length();
  }
  state.counters["times_reading"] = loading / reading;
  // The limit, printed beside the measured ratio: loading may take half as long again as reading.
  state.counters["most_times"] = 1.5;
}
BENCHMARK(Loading)->Iterations(3)->Unit(benchmark::kMillisecond);

void MovingAThing(benchmark::State& state) {
  const Ref<GalleryItem> item = world->room->GetGalleryItemList().front();
  FrameTimes frames;
  for (auto _ : state) {
    for (int i = 0; i < 60; ++i) {
      item->Owner().SetLocalPosition({0, 6, static_cast<float>(i) * 0.1f});
      // The hit area has to be updated after each move, so its cost belongs to the frame.
      world->room->UpdateUI_GalleryItemHitArea(item);
      frames.Take(world->app);
    }
    const double before = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    // Measured apart from the frames, as it happens once, when a move is finished.
    world->room->AddUndoData();
    state.counters["recording_ms"] = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - before;
  }
  frames.Report(state, 33);
}
BENCHMARK(MovingAThing)->Iterations(1)->Unit(benchmark::kMillisecond);

// From the door, where all of it is seen, towards the middle, looking around.
void Walking(benchmark::State& state) {
  SceneObject& camera = world->app.Object("Camera");
  const Vec3 door = camera.Position();
  FrameTimes frames;
  for (auto _ : state) {
    for (int i = 0; i < 90; ++i) {
      const float step = static_cast<float>(i);
      // Reckoned from the door each time, so that no rounding adds up: the last frame stands 4.45
      // further in. The sine reaches 6.23 by then, almost a full turn, so the camera looks 25
      // degrees to one side, then to the other, and comes back.
      camera.SetPosition(door + Vec3(0, 0, step * 0.05f));
      camera.SetLocalEuler({6, 25 * std::sin(step * 0.07f), 0});
      frames.Take(world->app);
    }
  }
  world->app.TakePicture("bench-room-walking");
  // Ten frames at rest that aren't recorded, so that the second picture shows the room after the
  // camera has stopped.
  for (int i = 0; i < 10; ++i) TakeFrame(world->app);
  world->app.TakePicture("bench-room-standing");
  frames.Report(state, 33);
}
BENCHMARK(Walking)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  tovrik::FullRoom full;
  tovrik::world = &full;
  benchmark::RunSpecifiedBenchmarks();
}
