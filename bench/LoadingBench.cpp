// What pages load, and what it costs the frames and the memory, drawn without a GPU.
#include "bench/Measure.h"
#include "content/builder/BundleFile.h"
#include "engine/assets/Bundle.h"
#include "engine/core/Scene.h"
#include "engine/core/Template.h"
#include "engine/core/Work.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiLayer.h"
#include "src/content/SeekableAesStream.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <map>
#include <sstream>
#include <thread>

namespace engine {
namespace {

// Packs assets into enciphered bundles in memory and opens them through the asynchronous loader,
// to measure frames and memory. TenFigures builds figures as their bundles become ready and
// compares the longest frame with the median of a standing scene. ThreeHundredPictures compares
// memory after loading and after drawing with the size of the bare pixels. Both start an engine
// and then the renderer in each iteration.
const std::string MODELS = TOVRIK_ASSET_FOLDER "/../content/world/bundles/ZR_Data/";

std::string ReadFile(const std::string& path) {
  std::ostringstream bytes;
  // A file that can't be opened gives an empty string, not an error.
  bytes << std::ifstream(path, std::ios::binary).rdbuf();
  return bytes.str();
}

// Packing and enciphering run on the calling thread before the request exists. Key and name must
// be the same for Encipher and the stream, or the content can't be read back.
BundleRequest Open(const std::map<std::string, std::string>& assets) {
  return Bundle::OpenAsync(
      std::make_unique<tovrik::SeekableAesStream>(
          std::make_shared<std::stringstream>(builder::Encipher(builder::PackBundle(assets), "key", "name")),
          "key", "name"),
      "a bundle");
}

// Thirty frames a second, as the app has them. Gives how long a frame works, in milliseconds.
double StepInTime(Engine& engine) {
  const auto start = std::chrono::steady_clock::now();
  engine.Step(1 / 30.0f);
  benchmark::DoNotOptimize(Renderer::CaptureScreen());  // waits until everything is drawn
  const auto end = std::chrono::steady_clock::now();
  // Sleeps out the rest of the 33 ms after the end was taken, so waiting isn't counted. A frame of
  // 40 ms doesn't sleep at all.
  std::this_thread::sleep_until(start + std::chrono::milliseconds(33));
  return std::chrono::duration<double, std::milli>(end - start).count();
}

// The longest frame while a page loads ten figures, beside the usual one once they stand there.
void TenFigures(benchmark::State& state) {
  const std::pair<std::string, std::string> packages[] = {
      {"Mano_tan", "mano_tan"}, {"Gran_dol", "gran_dol"}, {"Kit_sune", "kit_sune"}};
  for (auto _ : state) {
    Engine engine;
    Renderer::Start({.width = 720, .height = 1280});
    auto& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.Owner().SetPosition({0, 1.1f, 4.2f});
    SceneObject::Create("Sun").Add<Light>().Owner().SetLocalEuler({50, 30, 0});

    const auto add = [](const BundleRequest& request, size_t place) {
      SceneObject& figure = request.Result()->Load<Template>("figure.prefab")->Instantiate();
      // Two rows of five, half a unit apart: place 7 stands at x = 0 in the back row, z = -0.7.
      figure.SetPosition({static_cast<float>(place % 5) * 0.5f - 1, 0, place < 5 ? 0.0f : -0.7f});
      return Ref(figure);
    };
    std::vector<BundleRequest> requests;
    const auto request = [&](size_t i) {
      // Ten requests take the packages in turn: four of the first, three of each other.
      const auto& [package, folder] = packages[i % 3];
      const std::string file = MODELS + package + "/" + folder + "/" + package;
      requests.push_back(Open({{"figure.glb", ReadFile(file + ".glb")},
                               {"figure.components.json", ReadFile(file + ".components.json")}}));
    };
    // The first one brings the shaders.
    request(0);
    FinishWork();
    engine.Step();
    add(requests[0], 0)->Destroy();
    for (int i = 0; i < 5; ++i) StepInTime(engine);

    // Drops the warm-up request, as the index in this list is also the figure's place below.
    requests.clear();
    for (size_t i = 0; i < 10; ++i) request(i);
    std::vector<double> loading, standing;
    double longest_building = 0;
    for (size_t built = 0; built < requests.size();) {
      const auto start = std::chrono::steady_clock::now();
      // Builds in the order of the requests: one that is done waits behind an earlier one that
      // isn't. Several may be built before the same frame.
      for (; built < requests.size() && requests[built].IsDone(); ++built) add(requests[built], built);
      const std::chrono::duration<double, std::milli> building = std::chrono::steady_clock::now() - start;
      longest_building = std::max(longest_building, building.count());
      // Building happens outside StepInTime, so it is added to the frame that follows it.
      loading.push_back(building.count() + StepInTime(engine));
    }
    for (int i = 0; i < 31; ++i) standing.push_back(StepInTime(engine));
    std::ranges::sort(standing);
    // The median: of 31 sorted values, 15 lie on each side.
    state.counters["usual_ms"] = standing[15];
    state.counters["longest_ms"] = std::ranges::max(loading);
    // The maximum is sought on its own, so it may come from another frame than longest_ms.
    state.counters["building_ms"] = longest_building;  // of it, before anything is drawn
    state.counters["limit_ms"] = standing[15] + 10;
    state.counters["frames"] = static_cast<double>(loading.size());
  }
}
BENCHMARK(TenFigures)->Iterations(1)->Unit(benchmark::kMillisecond);

// 300 pictures, each asked for as sprite and as texture, and shown. Their bare pixels are the limit, as the
// GPU needs them; here its memory is the program's own.
void ThreeHundredPictures(benchmark::State& state) {
  Texture picture(512, 512);
  const std::span<Pixel> pixels = picture.EditPixels();
  // Both gradients just fit a byte: the last pixel, 262143, gets 511 / 2 = 255 and 262143 / 1024 =
  // 255.
  for (size_t i = 0; i < pixels.size(); ++i)
    pixels[i] = {static_cast<uint8_t>(i % 512 / 2), static_cast<uint8_t>(i / 1024), 90, 255};
  const std::string file = picture.EncodePng();
  std::map<std::string, std::string> assets;
  // The same bytes under 300 names, so that the bundle holds 300 separate assets.
  for (int i = 0; i < 300; ++i) assets[std::to_string(i) + ".png"] = file;
  for (auto _ : state) {
    Engine engine;
    Renderer::Start({.width = 720, .height = 1280});
    SceneObject& layer = SceneObject::Create("layer").Add<UiLayer>().Owner();
    const BundleRequest request = Open(assets);
    // The bundle is opened and a frame stepped before the first reading, so that neither counts as
    // memory of the pictures.
    FinishWork();
    engine.Step();
    const double before = MegabytesInUse();
    std::vector<std::shared_ptr<Texture>> textures;
    for (int i = 0; i < 300; ++i) {
      const std::string name = std::to_string(i) + ".png";
      layer.AddChild(name).Add<Image>().SetSprite(request.Result()->Load<Sprite>(name));
      // Held until the iteration ends, so that the textures are still alive at both readings.
      textures.push_back(request.Result()->Load<Texture>(name));
    }
    state.counters["loaded_MB"] = MegabytesInUse() - before;
    engine.Step();
    benchmark::DoNotOptimize(Renderer::CaptureScreen());
    state.counters["drawn_MB"] = MegabytesInUse() - before;
    // About 314.6, in millions of bytes as MegabytesInUse counts them.
    state.counters["bare_MB"] = 300.0 * 512 * 512 * 4 / 1e6;
  }
}
BENCHMARK(ThreeHundredPictures)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
