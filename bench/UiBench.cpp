// A full screen of UI, drawn without a GPU: 300 elements, 60 of them texts. A frame at 30 a second has 33 ms.
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace engine {
namespace {

constexpr int ROWS = 60;  // each a frame, three icons and a text

void BuildScreen() {
  SceneObject& layer = SceneObject::Create("layer").Add<UiLayer>().Owner();
  SceneObject& list = layer.AddChild("list");
  list.AddRect().Fill();
  GridGroup& grid = list.Add<GridGroup>();
  grid.SetCellSize({356, 40});
  grid.SetSpacing({4, 2});
  const auto icon = Sprite::Of(std::make_shared<Texture>(64, 64, Pixel{80, 120, 200, 200}));
  for (int i = 0; i < ROWS; ++i) {
    SceneObject& row = list.AddChild("row");
    row.Add<Image>().SetColor({0.9f, 0.92f, 0.95f, 1});
    row.Add<HorizontalGroup>().SetControl(true, true);
    for (int j = 0; j < 3; ++j) {
      SceneObject& child = row.AddChild("icon");
      child.Add<Image>().SetSprite(icon);
      child.Add<LayoutElement>().SetPreferred({36, 36});
    }
    row.AddChild("text").Add<Text>().SetText("図鑑の項目 " + std::to_string(i));
  }
}

void FullScreen(benchmark::State& state) {
  Engine engine;
  Renderer::Start({.width = 1080, .height = 1920});
  BuildScreen();
  engine.Step();
  for (auto _ : state) {
    engine.Step();
    benchmark::DoNotOptimize(Renderer::CaptureScreen());  // waits until everything is drawn
  }
}
BENCHMARK(FullScreen)->Unit(benchmark::kMillisecond);

// What a change costs before anything is drawn.
void ChangedRow(benchmark::State& state) {
  Engine engine;
  BuildScreen();
  engine.Step();
  SceneObject& element = *Scenes::FindObject("layer/list/row/icon");
  float width = 36;
  for (auto _ : state) {
    element.Get<LayoutElement>()->SetPreferred({width = 76 - width, 36});
    benchmark::DoNotOptimize(element.Rect().Width());
  }
}
BENCHMARK(ChangedRow)->Unit(benchmark::kMicrosecond);

// 800 rows for a list that is read after each one, as code does that looks where it is. The limit is the same
// list read once, at the end, four times over.
void AddRows(SceneObject& layer, const SceneObject& row, bool reads_each) {
  SceneObject& list = layer.AddChild("list");
  list.AddRect().SetSize({700, 0});
  list.Add<VerticalGroup>().SetControl(true, true);
  list.Add<SizeFitter>().SetFit(Axis::Vertical, Fit::Preferred);
  for (int i = 0; i < 800; ++i) {
    SceneObject& added = row.Copy(list);
    if (reads_each) benchmark::DoNotOptimize(added.Rect().Height());
  }
  benchmark::DoNotOptimize(list.Rect().Height());
  list.Destroy();
}

void RowsReadOneByOne(benchmark::State& state) {
  Engine engine;
  SceneObject& layer = SceneObject::Create("layer").Add<UiLayer>().Owner();
  SceneObject row("row");
  row.Add<Image>();
  row.Add<HorizontalGroup>().SetControl(true, true);
  row.AddChild("icon").Add<LayoutElement>().SetPreferred({36, 36});
  row.AddChild("text").Add<Text>().SetText("図鑑の項目");
  const auto time = [&](bool reads_each) {
    const std::clock_t start = std::clock();
    AddRows(layer, row, reads_each);
    const double passed = 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    engine.Step();
    return passed;
  };
  time(false);
  double at_end = 0;
  for (auto _ : state) {
    const double one_by_one = time(true);
    state.SetIterationTime(one_by_one / 1000);
    at_end += time(false);
  }
  state.counters["limit_ms"] = 4 * at_end / static_cast<double>(state.iterations());
}
BENCHMARK(RowsReadOneByOne)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
