// Figures in a diorama, drawn without a GPU. A frame at 30 a second has 33 ms; the bare form has the same
// corners in one stiff mesh for each material. The camera turns a little each time, as a picture that stays
// the same isn't drawn again; NothingMoves is the row for that. Rows and their limits are processor time on
// all threads, measured in one run; frame_ms is what passes on the clock, which says something only while the
// machine has nothing else to do.
#include "engine/core/Scene.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelFile.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Photo.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <fstream>
#include <functional>
#include <map>
#include <sstream>

namespace engine {
namespace {

// Measures the processor time of pictures of a small scene in which copies of three figures stand
// before a camera. Each benchmark builds a Diorama, times a simpler case with SettledTimeOf and
// hands a multiple of that to Measure as the limit. TimeOf is at the bottom of both: it makes a
// change, steps the engine and captures the screen. MergeFigures turns the figures into the stiff
// meshes that StandingFigures compares with.
const std::string MODELS = TOVRIK_ASSET_FOLDER "/../content/world/bundles/ZR_Data/";

// Has no other files: models come without the app's components.
class NoFiles : public AssetSource {
  std::shared_ptr<Asset> Load(std::string_view, const AssetType&) override { return nullptr; }
  std::optional<std::string> ReadFile(const std::string&) override { return std::nullopt; }
};

SceneObject& Show(const std::string& package, const std::string& folder, Vec3 position) {
  // Each package is read once and then copied. The map is never deleted, so the models aren't
  // destroyed while the program exits.
  static auto& known = *new std::map<std::string, std::unique_ptr<SceneObject>>;
  auto& model = known[package];
  if (!model) {
    std::ostringstream bytes;
    bytes
        << std::ifstream(MODELS + package + "/" + folder + "/" + package + ".glb", std::ios::binary).rdbuf();
    NoFiles others;
    model = ReadModel({package + ".glb", bytes.str(), others});
  }
  SceneObject& object = model->Copy();
  object.SetPosition(position);
  return object;
}

struct Diorama {
  explicit Diorama(int count) {
    Renderer::Start({.width = 720, .height = 1280});
    camera = SceneObject::Create("Camera").Add<Camera>();
    camera->_clear = Clear::Sky;
    camera->Owner().SetPosition({0, 1.1f, 4.2f});
    camera->Owner().LookAt({0, 0.5f, 0});
    SceneObject& background = Show("Diorama_Training_room_XS", "diorama_training_room_xs", {0, 0, 0});
    // Inactive while the component is added, so that PaintedLight is already in place when the
    // room becomes active.
    background.SetActive(false);
    background.Add<PaintedLight>();
    background.SetActive(true);
    const std::pair<const char*, const char*> packages[] = {
        {"Mano_tan", "mano_tan"}, {"Gran_dol", "gran_dol"}, {"Kit_sune", "kit_sune"}};
    for (int i = 0; i < count; ++i) {
      const auto& [package, folder] = packages[i % 3];
      // Five to a row, the middle one at x = 0. Figure 7 is in row 1 at place 0, so z is 0.5 - 0.7
      // = -0.2; figure 0 is at x = -0.9.
      const float row = static_cast<float>(i / 5), place = static_cast<float>(i % 5) - 2;
      figures.push_back(Show(package, folder, {place * 0.45f, 0, 0.5f - row * 0.7f}));
    }
    auto& sun = SceneObject::Create("Sun").Add<Light>();
    sun.Owner().SetLocalEuler({50, 30, 0});
    engine.Step();
    engine.Step();
  }

  // Stands first, so it exists before the constructor makes any objects and is destroyed after the
  // other members.
  Engine engine;
  Ref<Camera> camera;
  int pictures = 0;
  std::vector<Ref<SceneObject>> figures;
};

// The processor time of a picture in ms, on all threads.
double TimeOf(Diorama& diorama, int pictures, const std::function<void()>& change = {}) {
  const std::clock_t start = std::clock();
  for (int i = 0; i < pictures; ++i) {
    // A given change takes the place of the camera's turn. The turns alternate by half a degree,
    // so the view swings between two directions and doesn't drift; the count lives in the diorama
    // and carries on from call to call.
    if (change)
      change();
    else
      diorama.camera->Owner().Rotate({0, ++diorama.pictures % 2 == 0 ? 0.5f : -0.5f, 0});
    diorama.engine.Step();
    benchmark::DoNotOptimize(Renderer::CaptureScreen());  // waits until everything is drawn
  }
  return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / pictures;
}

// Bakes the current pose of each figure into world coordinates and gathers the corners by
// material, across all figures. The figures are destroyed on the way, so their Refs must not be
// used afterwards.
void MergeFigures(Diorama& diorama) {
  std::map<std::shared_ptr<Material>, MeshData> merged;
  for (const Ref<SceneObject>& figure : diorama.figures) {
    for (const auto* renderer : figure->GetAllBelow<SkinnedMeshRenderer>()) {
      const Mesh& mesh = *renderer->_mesh;
      std::vector<Mat4> places;
      for (size_t i = 0; i < renderer->_bones.size(); ++i)
        places.push_back(renderer->_bones[i]->LocalToWorld() * mesh.BonesFromMesh()[i]);
      for (size_t part = 0; part < mesh.Submeshes().size(); ++part) {
        MeshData& data = merged[renderer->SharedMaterials()[part]];
        const Submesh& range = mesh.Submeshes()[part];
        // Maps an index of the mesh to its place in the merged data, so shared corners stay
        // shared. With 100 vertices there already, indices 7, 8, 9, 9, 8, 10 become 100, 101, 102,
        // 102, 101, 103. It starts empty for each submesh, as the next one may go to another
        // material.
        std::map<uint32_t, uint32_t> taken;
        for (uint32_t i = range.first; i < range.first + range.count; ++i) {
          const uint32_t index = mesh.Indices()[i];
          const auto [place, is_new] = taken.try_emplace(index, static_cast<uint32_t>(data.vertices.size()));
          data.indices.push_back(place->second);
          if (!is_new) continue;
          MeshVertex vertex = mesh.Vertices()[index];
          // The corner follows its first bone alone; weights of others aren't blended in.
          const Mat4& matrix = places[vertex.bones[0]];
          vertex.position = Vec3(matrix * Vec4(vertex.position, 1));
          // The 3x3 part leaves out the shift, which must not touch a direction, and normalizing
          // removes the scale.
          vertex.normal = Normalized(glm::mat3(matrix) * vertex.normal);
          vertex.bones = {};
          vertex.weights = Vec4(0);
          data.vertices.push_back(vertex);
        }
      }
    }
    figure->Destroy();
  }
  for (auto& [material, data] : merged) {
    auto& renderer = SceneObject::Create("Merged").Add<MeshRenderer>();
    renderer._mesh = std::make_shared<Mesh>(std::move(data));
    renderer.SetMaterials({material});
  }
  diorama.engine.Step();
}

// Draws until things have settled, and then what counts.
double SettledTimeOf(Diorama& diorama, const std::function<void()>& change = {}) {
  TimeOf(diorama, 3, change);
  return TimeOf(diorama, 20, change);
}

void Measure(benchmark::State& state, Diorama& diorama, double limit,
             const std::function<void()>& change = {}) {
  TimeOf(diorama, 3, change);
  const auto start = std::chrono::steady_clock::now();
  // TimeOf gives milliseconds, the benchmark takes seconds. This needs UseManualTime at each
  // registration.
  for (auto _ : state) state.SetIterationTime(TimeOf(diorama, 1, change) / 1000);
  const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
  state.counters["limit_ms"] = limit;
  state.counters["frame_ms"] = passed.count() / static_cast<double>(state.iterations());
}

void StandingFigures(benchmark::State& state) {
  const int count = static_cast<int>(state.range(0));
  double bare = 0;
  {
    // In a block of its own, so that this engine is gone before the next diorama starts one.
    Diorama merged(count);
    MergeFigures(merged);
    bare = SettledTimeOf(merged);
  }
  Diorama diorama(count);
  Measure(state, diorama, 2 * bare);
}
BENCHMARK(StandingFigures)->Arg(1)->Arg(10)->Arg(20)->UseManualTime()->Unit(benchmark::kMillisecond);

void NothingMoves(benchmark::State& state) {
  Diorama diorama(10);
  const double turning = SettledTimeOf(diorama);
  // An empty lambda still makes a callable std::function, so TimeOf calls it and the camera stays
  // still. Leaving it out would turn the camera.
  Measure(state, diorama, 0.1 * turning, [] {});
}
BENCHMARK(NothingMoves)->UseManualTime()->Unit(benchmark::kMillisecond);

void OneOfTenMoves(benchmark::State& state) {
  Diorama diorama(10);
  const double standing = SettledTimeOf(diorama);
  // The comparison turns the camera, while here only the figure turns. If the first takes 40 ms,
  // the limit is 50.
  Measure(state, diorama, 1.25 * standing, [&] { diorama.figures[0]->Rotate({0, 5, 0}); });
}
BENCHMARK(OneOfTenMoves)->UseManualTime()->Unit(benchmark::kMillisecond);

void AllTenMove(benchmark::State& state) {
  Diorama diorama(10);
  const double standing = SettledTimeOf(diorama);
  Measure(state, diorama, 1.6 * standing, [&] {
    for (const Ref<SceneObject>& figure : diorama.figures) figure->Rotate({0, 5, 0});
  });
}
BENCHMARK(AllTenMove)->UseManualTime()->Unit(benchmark::kMillisecond);

void WithDepthOfField(benchmark::State& state) {
  Diorama diorama(10);
  // Must be measured before the effect is added to the same camera.
  const double sharp = SettledTimeOf(diorama);
  diorama.camera->Owner().Add<DepthOfField>()._focus_distance = 3;
  Measure(state, diorama, 1.25 * sharp);
}
BENCHMARK(WithDepthOfField)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
