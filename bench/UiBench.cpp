// A full screen of UI, drawn without a GPU: 300 elements, 60 of them texts. A frame at 30 a second has 33 ms.
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/UiLayer.h"

#include <benchmark/benchmark.h>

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

}  // namespace
}  // namespace engine
