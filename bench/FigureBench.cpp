// Live figures of the sample world: what they cost beside the bare work. Frames and loading are told in time
// of the processor, so that other programs don't count.
#include "bench/Measure.h"
#include "engine/core/Work.h"
#include "engine/graphics/Renderer.h"
#include "src/content/SeekableAesStream.h"
#include "src/core/util/UtilJson.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/figure/ZRBoneObj.h"
#include "tests/app/FigureStage.h"

#include <benchmark/benchmark.h>

#include <fstream>
#include <set>

namespace tovrik {

// Measures figures and dioramas at several levels: loading, posing, taking snapshots, memory over
// a thousand loads, and work in the editor. Benchmarks named Bare do the same job with plain
// copies or assignments, as a measure for the ones beside them. All share one Stage through a
// global pointer and clear it when they are done, so that the next finds it empty. The editor
// benchmarks replace the stage's scene and therefore have to be registered last.
ENGINE_COMPONENT(FigureStagePage)

namespace {

// Adds to the test fixture what several benchmarks need: a diorama of fixed content, a figure with
// a chosen number of bones, and the bare reading of the same files.
class Stage : public FigureStage {
 public:
  // What the diorama holds, on top of its background.
  static constexpr const char* PACKAGES[] = {"Mano_tan",    "Gran_dol",     "Kit_sune",   "Robo_pup",
                                             "Mano_tan",    "Lamp_post",    "Park_bench", "Crate_box",
                                             "Potted_tree", "Paper_lantern"};
  static constexpr const char* BACKGROUND = "Diorama_Roof_top_S";

  void TestBody() override {}

  // Leaves the objects standing and returns a model of them; whoever wants to load from that model
  // calls Clear first.
  ZRDiorama::ModelPtr PlaceAll() {
    Await(diorama->CreateLoadBGZRObj_Coroutine(Base(), BACKGROUND));
    for (const char* package : PACKAGES) {
      // The place follows from the number of objects already there, 0.3 apart: with five present,
      // the next stands at x = 0.
      const auto place = static_cast<float>(diorama->_zr_obj_list.size());
      Place(package, {place * 0.3f - 1.5f, 0, 0});
    }
    return std::make_shared<ZRDiorama::MODEL>(diorama->CreateModel(true, Vec3(0), DOFParam::Non, {}));
  }
  void Clear() {
    diorama->UnloadAll();
    // Two frames, so that the removal is over before somebody measures.
    app.Step(2);
  }

  // A figure with as many bones as asked for.
  ZRObj& PlaceWithBones(size_t count) {
    const ZRPackage::Ptr package = Await(ZRPackage::CreateLoadAndSetup_Corutine("Gran_dol", false));
    ZRObj& figure = *package->_zr_obj;
    SceneObject& chest = *figure.Find("Root/Hips/Waist/Chest");
    // Starts at the number of bones the figure already has and adds only what is lacking; a figure
    // with enough of them gets none. With 20 present and 60 wanted, Feather_20 to Feather_59 are
    // added. It happens before Startup and SetZRPose, so that both meet the full number.
    for (size_t bones = figure.Find("Root")->GetAllBelow<ZRBoneObj>(true).size(); bones < count; ++bones)
      chest.AddChild("Feather_" + std::to_string(bones)).Add<ZRBoneObj>();
    figure.Startup(Base());
    figure.SetZRPose("Pose0");
    diorama->AddZRObj(figure);
    return figure;
  }

  // What the workers do of it, and nothing else.
  static double ReadAndDecode() {
    // A set, because Mano_tan stands in the list twice and its files are to be read once.
    std::set<std::string> files{VekPath::GetABPath_Obj(BACKGROUND)};
    for (const std::string package : PACKAGES) {
      files.insert(VekPath::GetABPath_Obj(package));
      // Not every package needs to have a file of poses, so its existence is asked first.
      if (const std::string poses = VekPath::GetABPath_Pose(package); ABMgr::Instance().ExistABFile(poses))
        files.insert(poses);
    }
    // Work left over from before is finished first: the clock below counts all threads of the
    // process and would include it.
    FinishWork();
    const double start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    // Keeps the requests alive until the second FinishWork, after which the clock is read.
    std::vector<BundleRequest> requests;
    for (const std::string& file : files) {
      const std::string path = VekPath::GetInstallDataPath_SimpleNoHash(VekPath::toProjFilePath(file));
      requests.push_back(
          Bundle::OpenAsync(std::make_unique<SeekableAesStream>(
                                std::make_shared<std::fstream>(path, std::ios::in | std::ios::binary),
                                ABMgr::AssetBundlePassword, VekPath::GetFileName(path)),
                            path));
    }
    FinishWork();
    return Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start;
  }

  using FigureStage::app;
  using FigureStage::Await;
  using FigureStage::Base;
  using FigureStage::diorama;
  using FigureStage::Place;
  using FigureStage::WaitFor;
  using FigureStage::WaitForPage;
};

// Points to a local of main, which lives until all benchmarks have run.
Stage* stage = nullptr;

// All work until the first picture stands beside reading and decoding the same files. Frames in which nothing
// is loaded, and a picture of what has stood there before, cost something too: that is taken off.
void DioramaOfTen(benchmark::State& state) {
  // Placed once to get the model, then cleared, so that each iteration loads into an empty stage.
  const ZRDiorama::ModelPtr model = stage->PlaceAll();
  stage->app.Step(2);
  stage->Clear();
  PageBase& page = stage->app.Get<PageBase>("Page");
  Camera& camera = stage->app.Get<Camera>("Camera");
  const auto draw = [] {
    const double start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    stage->app.Step();
    benchmark::DoNotOptimize(Renderer::CaptureScreen());  // waits until everything is drawn
    return Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start;
  };
  // The sum in "all" takes several steps. If loading lasts 100 ms over 10 frames, an idle frame
  // costs 2, the first picture 30 and the repeated one 12, then 100 - 20 + 30 - 12 = 98 ms are
  // left for the diorama itself. The high start of "picture" lets the first measurement win.
  double bare = 0, all = 0, longest = 0, picture = 1e9;
  int frames = 0;
  for (auto _ : state) {
    bare += Stage::ReadAndDecode();
    camera._stage = page.Owner();  // a page fades in when all is there
    stage->app.Step();
    constexpr int IDLE_FRAMES = 20;
    double start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    stage->app.Step(IDLE_FRAMES);
    // The mean of twenty frames with the same page and camera but without loading; it is taken off
    // once for each frame of the loop below.
    const double idle = (Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start) / IDLE_FRAMES;

    start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    const auto loading =
        page.StartTask(ZRDiorama::toZRDiorama_Coroutine(model, page, {.base = stage->Base()}));
    for (; loading.IsRunning(); ++frames) {
      // Waiting for the workers before each frame makes the number of frames independent of their
      // speed. The frame's own clock starts after it, so the wait isn't part of the longest frame.
      FinishWork();
      const double frame = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
      stage->app.Step();
      longest = std::max(longest, Milliseconds(CLOCK_THREAD_CPUTIME_ID) - frame);
      all -= idle;
    }
    all += Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start;
    camera._stage = nullptr;
    // From here on "start" holds real time, for the picture alone; draw has a start of its own in
    // processor time.
    start = Milliseconds(CLOCK_MONOTONIC);
    all += draw();
    picture = std::min(picture, Milliseconds(CLOCK_MONOTONIC) - start);
    stage->Base().SetPosition({0.01f, 0, 0});  // so that the shadows are drawn anew, too
    // The same objects drawn a second time: what remains of the first picture is what only a new
    // diorama causes.
    all -= draw();
    stage->Base().SetPosition(Vec3(0));
    (*loading.Result())->UnloadAll();
    stage->app.Step(2);
  }
  const auto average = benchmark::Counter::kAvgIterations;
  state.counters["all_ms"] = {all, average};
  // The measure is 1.5 times the bare reading; if that takes 60 ms, everything up to the picture
  // may take 90.
  state.counters["limit_ms"] = {1.5 * bare, average};
  state.counters["frames"] = {static_cast<double>(frames), average};
  state.counters["longest_frame_ms"] = longest;  // before the first picture
  state.counters["first_picture_ms"] = picture;  // in real time, with all processors; the shortest
}
BENCHMARK(DioramaOfTen)->Iterations(12)->Unit(benchmark::kMillisecond);

// The outermost of three levels: SetZRPose on the figure, then ApplyPose on the pose itself, then
// bare assignments to the bones. All three use a figure with sixty bones and a pose created from
// it.
void ApplyPose(benchmark::State& state) {
  ZRObj& figure = stage->PlaceWithBones(60);
  const ZRPose::Ptr pose = figure.CreateZRPose("", -1);
  for (auto _ : state) figure.SetZRPose(pose, true);
  stage->Clear();
}
BENCHMARK(ApplyPose);

void ApplyBones(benchmark::State& state) {
  ZRObj& figure = stage->PlaceWithBones(60);
  const ZRPose::Ptr pose = figure.CreateZRPose("", -1);
  for (auto _ : state) pose->ApplyPose(figure);
  stage->Clear();
}
BENCHMARK(ApplyBones);

void BareApplyBones(benchmark::State& state) {
  ZRObj& figure = stage->PlaceWithBones(60);
  const ZRPose::Ptr pose = figure.CreateZRPose("", -1);
  std::vector<SceneObject*> bones;
  // The objects are looked up before the loop, so that only the assignments are measured.
  for (const Ref<ZRBoneObj>& bone : figure._body_zr_bone_list) bones.push_back(&bone->Owner());
  for (auto _ : state)
    for (size_t i = 0; i < bones.size(); ++i) {
      // Pairs bones and pose elements by index alone, so the pose must have been made from this
      // very figure, with an element for each bone in the same order.
      bones[i]->SetLocalRotation(pose->_zr_pose_element_list[i]._rot);
      bones[i]->SetLocalPosition(pose->_zr_pose_element_list[i]._pos);
    }
  stage->Clear();
}
BENCHMARK(BareApplyBones);

void Snapshot(benchmark::State& state) {
  ZRObj& figure = stage->PlaceWithBones(60);
  for (auto _ : state) benchmark::DoNotOptimize(figure.CreateeSnapshotModel(true));
  stage->Clear();
}
BENCHMARK(Snapshot);

// Measures only a copy of a finished pose model, the data that a snapshot has to bring together at
// the least.
void BareSnapshot(benchmark::State& state) {
  const ZRObj::SNAPSHOT_MODEL snapshot = stage->PlaceWithBones(60).CreateeSnapshotModel(true);
  for (auto _ : state) benchmark::DoNotOptimize(std::make_shared<ZRPose::MODEL>(*snapshot.zr_pose_model));
  stage->Clear();
}
BENCHMARK(BareSnapshot);

void DioramaSnapshot(benchmark::State& state) {
  stage->PlaceAll();
  for (auto _ : state)
    benchmark::DoNotOptimize(stage->diorama->CreateModel(true, Vec3(0), DOFParam::Non, {}));
  stage->Clear();
}
BENCHMARK(DioramaSnapshot);

void BareDioramaSnapshot(benchmark::State& state) {
  const ZRDiorama::ModelPtr model = stage->PlaceAll();
  for (auto _ : state) {
    // This copies the list of objects, but their poses are shared pointers and would still belong
    // to both models. The loop therefore gives each object that has a pose its own copy, to make
    // the model independent.
    ZRDiorama::MODEL copy = *model;
    for (ZRObj::SNAPSHOT_MODEL& object : copy._zr_obj_snapshot_model_list)
      if (object.zr_pose_model) object.zr_pose_model = std::make_shared<ZRPose::MODEL>(*object.zr_pose_model);
    benchmark::DoNotOptimize(copy);
  }
  stage->Clear();
}
BENCHMARK(BareDioramaSnapshot);

// "grown" is what is left in memory, after the first few.
void ThousandDioramas(benchmark::State& state) {
  ZRDiorama::ModelPtr model;
  {
    stage->Await(stage->diorama->CreateLoadBGZRObj_Coroutine(stage->Base(), "Diorama_Training_room_XS"));
    stage->Place("Robo_pup");
    stage->Place("Crate_box");
    model = std::make_shared<ZRDiorama::MODEL>(stage->diorama->CreateModel(true, Vec3(0), DOFParam::Non, {}));
    stage->Clear();
  }
  // Each load starts from text, so that parsing and the document are part of the memory test.
  const std::string text = Util::JsonSerializeObject(*model);
  // One full life of a diorama: parsed, built, its first object put through all preset poses,
  // unloaded, and one frame for the removal.
  const auto load = [&] {
    const auto document = ZRDiorama::MODEL::CreateLoad_fromJsonStr(text);
    const ZRDiorama::Ptr diorama = stage->Await(ZRDiorama::toZRDiorama_Coroutine(
        document, stage->app.Get<PageBase>("Page"), {.base = stage->Base()}));
    for (const ZRPose::Ptr& pose : diorama->_zr_obj_list.front()->GetZRPoseList_Preset())
      diorama->_zr_obj_list.front()->SetZRPose(pose, true);
    diorama->UnloadAll();
    stage->app.Step();
  };
  Camera& camera = stage->app.Get<Camera>("Camera");
  // Without the camera the frames draw nothing through it, so that the numbers tell about loading.
  // It is switched on again for the benchmarks that follow.
  camera.SetEnabled(false);
  // Fifty rounds first, so that whatever is filled once and then kept is already there at the
  // first reading.
  for (int i = 0; i < 50; ++i) load();
  const double before = MegabytesInUse();
  for (auto _ : state)
    for (int i = 0; i < 1000; ++i) load();
  camera.SetEnabled(true);
  state.counters["before_MB"] = before;
  state.counters["grown_MB"] = MegabytesInUse() - before;
}
BENCHMARK(ThousandDioramas)->Iterations(1)->Unit(benchmark::kMillisecond);

// ---- The editor with the diorama of ten, at the end: the stage's own page is gone then -----------

class TenInTheEditor {
 public:
  TenInTheEditor() {
    // The second editor benchmark finds the scene still open and uses it again. Step, selection
    // and mode are set in either case, so both begin alike.
    if (!VekApp::GetActiveScene().starts_with("zr_edit")) Open();
    page = stage->app.Get<EditPage>("Page");
    page->Sub().ChangeDioramaStep(STEP_ITEMS::DIORAMA_EFFECT_PARTS_SELECT);
    page->Sub()._selection.SetSelectZRObj(Moved());
    page->Sub()._selection.SetZRRotPosMode(false);
    stage->app.Step(2);
  }
  // Looked up at every call and not kept, since an undo may put another object in this place of
  // the list.
  ZRObj& Moved() const { return *page->Sub()._zr_diorama->_zr_obj_list[5]; }  // in the middle
  // Where the finger has to press to take hold of the object: its position as the camera shows it,
  // in pixels of the screen.
  Spot Handle() const {
    const Vec2 pixels = page->MainCamera().WorldToScreen(Moved()._top_obj->Position());
    return Spot::Pixels(pixels.x, pixels.y);
  }
  // The processor time of a frame with its picture, on all threads.
  static double Draw(const std::function<void()>& step = [] { stage->app.Step(); }) {
    const double start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    step();
    benchmark::DoNotOptimize(Renderer::CaptureScreen());  // waits until everything is drawn
    return Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start;
  }

  Ref<EditPage> page;

 private:
  static void Open() {
    // The editor loads its diorama from a file, so the ten are placed, kept as a model, cleared
    // away and written out as JSON, whose path goes along with the scene's parameters.
    const ZRDiorama::ModelPtr model = stage->PlaceAll();
    stage->Clear();
    const std::string path = VekPath::GetDataPath("ten.json");
    platform::Storage::WriteFile(path, Util::JsonSerializeObject(*model));
    VekApp::Instance().LoadScene("zr_edit", "EDIT_MODE=ZR_DIORAMA_EDIT,ZR_DIORAMA_JSON_PATH=" + path);
    stage->WaitForPage("zr_edit");
    stage->WaitFor("the editor", [] {
      const EditPage& page = stage->app.Get<EditPage>("Page");
      // Ready means three things at once: the page has finished its first frame, a step of the
      // diorama editor is chosen, and the dark loading panel is gone.
      return page.IsStartFrameCmp() && page.Sub()._now_diorama_step != STEP_ITEMS::NONE &&
             !VekApp::Instance().IsDisplayingDarkLoadingPanel();
    });
    stage->app.Wait(1);
  }
};

// The finger moves an object. The frame rate may fall by a tenth: the limit is what a frame lasts then.
void DragInTheEditor(benchmark::State& state) {
  const TenInTheEditor editor;
  constexpr int FRAMES = 30;
  double standing = 0;
  // The mean of thirty frames in which nothing is dragged, as the base of the limit.
  for (int i = 0; i < FRAMES; ++i) {
    editor.page->MainCamera()._far += 0.01f;  // a picture that stays the same isn't drawn at all
    standing += TenInTheEditor::Draw();
  }
  const Vec3 place = editor.Moved()._top_obj->Position();
  stage->app.Press(editor.Handle());
  // The sign changes before each move, so the finger goes 32 to the left, then 32 to the right.
  // After an even number of moves it is back where it began; the 31 iterations leave it to one
  // side, and only so can the comparison of positions tell that the object has followed.
  double way = 4;
  for (auto _ : state) {
    way = -way;
    // The benchmark library expects seconds and Draw returns milliseconds.
    state.SetIterationTime(TenInTheEditor::Draw([&] { stage->app.Move({8 * way, 0}, 1); }) / 1000);
  }
  const bool has_moved = editor.Moved()._top_obj->Position() != place;
  stage->app.Release();
  stage->app.Step(2);
  // A tenth fewer frames a second means frames longer by 1 / 0.9: if standing ones take 18 ms, the
  // limit is 20.
  state.counters["limit_ms"] = standing / FRAMES / 0.9;
  if (!has_moved) state.SkipWithError("nothing moves");
}
BENCHMARK(DragInTheEditor)->Iterations(31)->UseManualTime()->Unit(benchmark::kMillisecond);

// How long the frame lasts that shows an undone step. It is the next one: no object must be loaded.
void UndoInTheEditor(benchmark::State& state) {
  const TenInTheEditor editor;
  EditPage_Sub_DioramaEdit& sub = editor.page->Sub();
  const double standing = TenInTheEditor::Draw();
  for (auto _ : state) {
    // The state is recorded before the object is moved, as this is what Undo has to bring back.
    // The move is set directly on the object, without a finger, and shown for two frames.
    sub.AddBackupZRDioramaLog();
    const Vec3 place = editor.Moved()._top_obj->Position();
    editor.Moved()._top_obj->SetPosition(place + Vec3(0.1f, 0, 0));
    stage->app.Step(2);
    // Undo and a single frame are timed together, so work that Undo only starts and the next frame
    // finishes is included.
    state.SetIterationTime(TenInTheEditor::Draw([&] {
                             sub.Undo();
                             stage->app.Step();
                           }) /
                           1000);
    // Checked after exactly that one frame: an object that comes back later makes the benchmark
    // fail, however short the time was.
    if (!Near(editor.Moved()._top_obj->Position(), place)) state.SkipWithError("not shown in the next frame");
    // What may still go on after the undo runs out here, outside the time of the next iteration.
    stage->app.Step(10);
  }
  state.counters["standing_ms"] = standing;
}
BENCHMARK(UndoInTheEditor)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  // Made after the library has read its arguments and before any benchmark runs, as they all reach
  // it through the pointer.
  tovrik::Stage figures;
  tovrik::stage = &figures;
  benchmark::RunSpecifiedBenchmarks();
}
