// The long lists in a world that was grown for them: 300 figures, 300 poses of one and 1000 pieces for rooms,
// each with a picture of its own.
#include "bench/Frames.h"
#include "content/builder/BundleFile.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "src/content/ABMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/AppSettingData.h"
#include "src/core/ItemParam.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/Scroller.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Master.h"

namespace tovrik {
namespace {

// Extends the sample world's tables with generated rows, then measures how long its long lists
// take to open and how they scroll. The constructor writes the tables, gives the user the items
// and stores a bundle for each icon before the master data is loaded. OpeningTheList reports the
// main thread's work as its time, while Flicking collects frame times and memory over three
// sweeps. The benchmarks reach the one shared world through a global pointer, so main must set it
// before running them.
constexpr int COUNT = 300, ITEM_COUNT = 1000;
constexpr const char* FIGURES = "Figures/List";
constexpr const char* POSES = "Poses/List";
constexpr const char* ITEMS = "Content/List";

class GrownWorld : public InSampleWorld {
 public:
  GrownWorld() {
    Open("Home");
    VekApp::Instance().GetAppSettingData().data_download_mode = AppSettingData::DATA_DOWNLOAD_MODE::FULL;
    Grow("m_gallery_obj", ITEM_COUNT, [this](boost::json::object& item, int i) {
      item["gallery_obj_id"] = 1000 + i;
      Own(ItemType::GalleryObj, 1000 + i, 0);
    });
    Grow("m_zr_package", COUNT, [this](boost::json::object& figure, int i) {
      figure["id"] = 1000 + i;
      figure["name"] = "Figure_" + std::to_string(i);
      figure["sort_order"] = i;
      Own(ItemType::Figure, 1000 + i, 0);
    });
    Grow("m_zr_pose", COUNT, [this](boost::json::object& pose, int i) {
      pose["zr_pose_id"] = 1000 + i;
      pose["name"] = "Pose_" + std::to_string(i);
      pose["sort_order"] = 1000 + i;
      // A pose is owned as item 1 with its own id as the parameter, unlike figures and gallery
      // objects, which carry their id as the item id.
      Own(ItemType::FigurePose, 1, 1000 + i);
    });
    // Has to follow the three Grow calls, since they change the table files that are loaded here.
    MDataMgr::Instance().StartupLoad();
  }
  void TestBody() override {}

  // From the frame that loads the page until its rows can be touched.
  FrameTime OpenPage(const std::string& scene, const std::string& params = "") {
    // Goes home first, so that a repeated run loads the page again instead of finding it already
    // active.
    VekApp::Instance().LoadScene("Home");
    WaitForPage("Home");
    VekApp::Instance().LoadScene(scene, params);
    FrameTime opening;
    for (bool is_open = false; !is_open;) {
      const FrameTime frame = TakeFrame(app);
      const Ref<PageBase> page = PageBase::GetActivePageBase();
      // Frames before the switch of scenes are taken but not added up; the sum starts with the
      // first frame after which the new page is active.
      if (VekApp::GetActiveScene() != scene || !page) continue;
      opening.clock += frame.clock;
      opening.work += frame.work;
      is_open = page->IsStartFrameCmp();
    }
    WaitForPage(scene);
    return opening;
  }
  FrameTime OpenFigures() { return OpenPage("figure_select", "ZR_NAME=Mano_tan"); }
  // With the thousand on their tab.
  FrameTime OpenItems() {
    const FrameTime page = OpenPage("ItemSale");
    // This frame belongs to neither sum; it keeps what is left of opening the page apart from
    // filling the list.
    TakeFrame(app);
    const double before = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    app.Get<Toggle>("Tabs/Viewport/Content/GalleryItem").SetValue(true);
    // SetValue runs outside any frame, so its processor time is measured here and added to both
    // clock and work.
    const double filling = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - before;
    const FrameTime list = TakeFrame(app);
    return {page.clock + filling + list.clock, page.work + filling + list.work};
  }

  using InSampleWorld::app;
  using InSampleWorld::WaitFor;

 private:
  // The table's first row once more, as `change` makes it.
  static void Grow(const std::string& table, int count,
                   const std::function<void(boost::json::object&, int)>& change) {
    // The table file must exist and hold at least one row, because both are used unchecked.
    boost::json::value file = boost::json::parse(*platform::Storage::ReadFile(Master::PathOf(table)));
    boost::json::array& rows = file.at("record_data").as_array();
    // A copy, not a reference: push_back may move the array's storage while the loop still needs
    // the row.
    const boost::json::object first = rows.front().as_object();
    for (int i = 0; i < count; ++i) {
      boost::json::object row = first;
      change(row, i);
      rows.push_back(row);
    }
    Master::Write(table, boost::json::serialize(file));
  }
  // Puts one piece into the inventory and writes the bundle its icon is read from. ScrollerData
  // works out the asset path from type, id and parameter, so the file lies where a list row looks
  // for it.
  void Own(int item_type, int item_id, int param1) {
    UserData::Instance().IDataMgr().IItemMgr().inventory_item.UpdateInventoryItem(
        std::make_shared<ResponseItemData>(
            ResponseItemData{.item_type = item_type, .item_id = item_id, .item_id_param1 = param1, .num = 1}),
        false, false);
    ScrollerData row;
    row.SetItemIcon(item_type, item_id, param1);
    const std::string path =
        VekPath::GetInstallDataPath_SimpleNoHash(VekPath::toProjFilePath(row.assets_path));
    platform::Storage::WriteFile(
        path, builder::Encipher(builder::PackBundle({{row.image_path, _picture}}), ABMgr::AssetBundlePassword,
                                VekPath::GetFileName(path)));
  }
  static std::string PaintPicture() {
    Texture picture(256, 256);
    const std::span<Pixel> pixels = picture.EditPixels();
    // Red is the column and green the row, both 0 to 255: pixel 300 gets red 44 and green 1.
    for (size_t i = 0; i < pixels.size(); ++i)
      pixels[i] = {static_cast<uint8_t>(i % 256), static_cast<uint8_t>(i / 256), 90, 255};
    return picture.EncodePng();
  }

  // Initialized before the constructor's body runs, which Own relies on. It is encoded once and
  // packed into each bundle.
  const std::string _picture = PaintPicture();
};

GrownWorld* world = nullptr;

void OpeningTheList(benchmark::State& state, FrameTime (GrownWorld::*open)()) {
  for (auto _ : state) {
    const FrameTime opening = (world->*open)();
    // Manual time is given in seconds, while work is in milliseconds: 50 becomes 0.05. The
    // counters below are overwritten, so they show the last iteration.
    state.SetIterationTime(opening.work / 1000);
    state.counters["clock_ms"] = opening.clock;
    state.counters["limit_ms"] = 100;
  }
}
BENCHMARK_CAPTURE(OpeningTheList, figures, &GrownWorld::OpenFigures)
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpeningTheList, items, &GrownWorld::OpenItems)
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);

// To its end, back and to the end again. "grown" is what the second half leaves in memory; "late" is how many
// frames after the list has come to rest its last picture appears.
void Flicking(benchmark::State& state, const char* list_path) {
  // Compares pointers, not text, so callers have to pass the constants declared above.
  list_path == ITEMS ? world->OpenItems() : world->OpenFigures();
  if (list_path == POSES) world->app.Tap("FigureInfoView/Next");
  world->app.Wait(1);
  TakeFrame(world->app);  // or the first frame would wait for what is still being drawn
  ScrollView& view = world->app.Get<ScrollView>(list_path);
  // Inactive cells are passed over. Each active one needs a child named "Image", which must be
  // active and have its Image component enabled to count as shown.
  const auto is_complete = [&view] {
    for (SceneObject& cell : view._content->Children()) {
      if (!cell.IsActiveSelf()) continue;
      const Ref<SceneObject> picture = cell.Find("Image");
      if (!picture->IsActiveSelf() || !picture->Get<Image>()->IsEnabled()) return false;
    }
    return true;
  };
  FrameTimes frames;
  double memory = 0;
  for (auto _ : state) {
    for (const float speed : {9000.0f, -9000.0f, 9000.0f}) {
      for (int i = 0; i < 60; ++i) {
        // Speed is set anew at frames 0, 10 and so on up to 50, six times a sweep; three sweeps
        // give 180 measured frames.
        if (i % 10 == 0) view.SetVelocity({0, speed});
        frames.Take(world->app);
      }
      view.StopMovement();
      int late = 0;
      // These frames stay out of the report. The counter is replaced after each sweep, so the last
      // one's value remains.
      for (; !is_complete(); ++late) TakeFrame(world->app);
      state.counters["late"] = late;
      // Taken once the list is back from its first trip, so the growth covers just the third
      // sweep.
      if (speed < 0) memory = MegabytesInUse();
    }
  }
  frames.Report(state, 33);
  state.counters["grown_MB"] = MegabytesInUse() - memory;
}
BENCHMARK_CAPTURE(Flicking, figures, FIGURES)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Flicking, poses, POSES)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Flicking, items, ITEMS)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  // Lives until main returns, so the global pointer stays valid for the whole run.
  tovrik::GrownWorld grown;
  tovrik::world = &grown;
  benchmark::RunSpecifiedBenchmarks();
}
