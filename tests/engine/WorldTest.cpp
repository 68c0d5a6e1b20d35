#include "engine/assets/Resources.h"
#include "engine/core/Engine.h"
#include "engine/core/Project.h"
#include "engine/data/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/WorldText.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace engine;
namespace json = boost::json;

namespace {

std::shared_ptr<Material> Painted(const char* shader, Color color) {
  auto material = std::make_shared<Material>(Shader::Find(shader));
  material->SetName(shader);
  material->SetColor("_color", color);
  return material;
}

MeshRenderer& AddModel(const char* mesh, std::shared_ptr<Material> material, Vec3 position) {
  SceneObject& object = SceneObject::Create(mesh);
  object.SetLocalPosition(position);
  auto& renderer = object.Add<MeshRenderer>();
  renderer._mesh = Mesh::BuiltIn(mesh);
  renderer.SetMaterials({std::move(material)});
  return renderer;
}

Ref<Light> AddLight(LightKind kind, Vec3 position, Vec3 euler) {
  SceneObject& object = SceneObject::Create("Light");
  object.SetLocalPosition(position);
  object.SetLocalEuler(euler);
  auto& light = object.Add<Light>();
  light._kind = kind;
  return light;
}

bool IsNear(Pixel a, Pixel b) {
  return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 12;
}

constexpr Color RED{1, 0, 0, 1};
constexpr Color GREEN{0, 1, 0, 1};
constexpr Color BLUE{0, 0, 1, 1};
constexpr Pixel RED_PIXEL{255, 0, 0, 255};
constexpr Pixel GREEN_PIXEL{0, 255, 0, 255};
constexpr Pixel BLUE_PIXEL{0, 0, 255, 255};
constexpr Pixel WHITE_PIXEL{255, 255, 255, 255};

// A camera at (0, 0, -5) that looks forward: 5 units are seen from edge to edge, 20 pixels each.
class WorldPictureTest : public testing::Test {
 protected:
  WorldPictureTest() {
    Renderer::Start({.width = 100, .height = 100});
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetLocalPosition({0, 0, -5});
    camera = eye.Add<Camera>();
    camera->_orthographic = true;
    camera->_orthographic_size = 2.5f;
  }
  std::shared_ptr<Texture> Picture() {
    engine.Step();
    return Renderer::CaptureScreen();
  }
  // What is seen at a point of the world.
  Pixel Seen(float x, float y) {
    return Picture()->At(static_cast<int>(50 + x * 20), static_cast<int>(50 + y * 20));
  }

  Engine engine;
  Ref<Camera> camera;
};

}  // namespace

TEST_F(WorldPictureTest, DrawsWhatTheCameraSeesInOrder) {
  AddModel("cube", Painted("Unlit", RED), {1, 1, 0});
  AddModel("sphere", Painted("Unlit", GREEN), {1, 1, 3});  // behind it
  auto& pane = AddModel("quad", Painted("UnlitAlpha", {0, 0, 1, 0.5f}), {1.3f, 1, -1});
  auto& hidden = AddModel("cube", Painted("Unlit", GREEN), {-1, 1, 0});
  hidden.Owner().SetLayer(Project::LayerNumber("AppSystem"));
  camera->_culling_mask = ~Project::LayerMask("AppSystem");

  EXPECT_TRUE(IsNear(Seen(0.7f, 1), RED_PIXEL));
  EXPECT_TRUE(IsNear(Seen(1.3f, 1), {128, 0, 128}));  // through the pane
  EXPECT_TRUE(IsNear(Seen(-1, 1), WHITE_PIXEL));
  // Of see-through things the farther one is drawn first, whatever came first into the scene.
  AddModel("quad", Painted("UnlitAlpha", {0, 1, 0, 0.5f}), {1.3f, 1, -0.8f});
  EXPECT_TRUE(IsNear(Seen(1.3f, 1), {64, 64, 128}));
  pane._order = -1;
  EXPECT_TRUE(IsNear(Seen(1.3f, 1), {64, 128, 64}));
}

TEST_F(WorldPictureTest, ExtraMaterialDrawsTheLastSubmeshAgain) {
  auto& cube = AddModel("cube", Painted("Unlit", RED), {0, 0, 0});
  auto materials = cube.SharedMaterials();
  materials.push_back(Painted("Outline", BLUE));
  cube.SetMaterials(materials);
  EXPECT_TRUE(IsNear(Seen(0.3f, 0), RED_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0.55f, 0), BLUE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0.9f, 0), WHITE_PIXEL));
  // A mirrored place turns triangles round, but not the model inside out.
  cube.Owner().SetLocalScale({-1, 1, 1});
  EXPECT_TRUE(IsNear(Seen(0.3f, 0), RED_PIXEL));
}

TEST_F(WorldPictureTest, LightsShineFromTheirPlace) {
  AddModel("sphere", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {0, 0, 0}).Owner().SetLocalScale(Vec3(4));
  const auto brightness = [this](float x, float y) { return static_cast<int>(Seen(x, y).g); };
  const int unlit = brightness(1.5f, 0);
  const int unlit_left = brightness(-1.5f, 0);
  EXPECT_GT(unlit, 20);

  const Ref<Light> sun = AddLight(LightKind::Directional, {0, 0, 0}, {0, -90, 0});  // towards -x
  EXPECT_GT(brightness(1.5f, 0), unlit + 50);
  EXPECT_NEAR(brightness(-1.5f, 0), unlit_left, 3);
  sun->SetEnabled(false);

  const Ref<Light> lamp = AddLight(LightKind::Point, {0, 3, -1}, {0, 0, 0});
  lamp->_color = RED;
  lamp->_intensity = 3;
  EXPECT_GT(Seen(0, 1.5f).r, Seen(0, 1.5f).g + 50);
  lamp->_range = 0.5f;
  EXPECT_LT(Seen(0, 1.5f).r, Seen(0, 1.5f).g + 10);

  const Ref<Light> spot = AddLight(LightKind::Spot, {0, 0, -4}, {0, 0, 0});
  spot->_intensity = 5;
  spot->_angle = 20;
  EXPECT_GT(brightness(0, 0), brightness(1, 0) + 50);
}

TEST_F(WorldPictureTest, WhatMovesIsDrawnWhereItIs) {
  auto& cube = AddModel("cube", Painted("Unlit", RED), {0, 0, 0});
  auto& other = AddModel("cube", cube.SharedMaterials()[0], {0, 2, 0});
  EXPECT_TRUE(IsNear(Seen(0, 0), RED_PIXEL));
  cube.Owner().SetLocalPosition({1.5f, 0, 0});
  EXPECT_TRUE(IsNear(Seen(0, 0), WHITE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(1.5f, 0), RED_PIXEL));
  // Its room goes to the next model.
  cube.Owner().Destroy();
  engine.Step();
  AddModel("sphere", Painted("Unlit", GREEN), {-1.5f, 0, 0});
  EXPECT_TRUE(IsNear(Seen(1.5f, 0), WHITE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(-1.5f, 0), GREEN_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0, 2), RED_PIXEL));
  other._mesh = Mesh::BuiltIn("sphere");
  EXPECT_TRUE(IsNear(Seen(0.45f, 2.4f), WHITE_PIXEL));
}

TEST_F(WorldPictureTest, TheMainLightThrowsShadows) {
  // Seen from above: the wall is the ground, and a cube stands before it.
  AddModel("quad", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {0, 0, 2}).Owner().SetLocalScale(Vec3(8));
  auto& cube = AddModel("cube", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {0, 0, 0});
  const Ref<Light> sun = AddLight(LightKind::Directional, {0, 0, 0}, {0, 45, 0});  // towards +x and the wall
  const auto is_dark = [this](float x) { return Seen(x, 0).g + 25 < Seen(-1.5f, 0).g; };
  EXPECT_TRUE(is_dark(1.7f));
  EXPECT_FALSE(is_dark(-1));
  cube.Owner().SetLocalPosition({-1, 0, 0});
  EXPECT_TRUE(is_dark(0.9f));
  EXPECT_FALSE(is_dark(2.3f));
  cube.Owner().SetLocalPosition({0, 0, 0});

  sun->_throws_shadows = false;
  EXPECT_FALSE(is_dark(1.7f));
  sun->_throws_shadows = true;
  // What has its shadows painted on throws none.
  cube.Owner().SetActive(false);
  cube.Owner().Add<PaintedLight>();
  cube.Owner().SetActive(true);
  EXPECT_FALSE(is_dark(1.7f));
}

TEST_F(WorldPictureTest, PreviewsHaveTheirOwnLight) {
  const int preview = Project::LayerNumber("view_model");
  AddModel("quad", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {-1, 0, 0});
  auto& shown = AddModel("quad", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {1, 0, 0});
  const Pixel unlit = Seen(-1, 0);
  shown.Owner().SetLayer(preview);
  EXPECT_TRUE(IsNear(Seen(1, 0), WHITE_PIXEL));  // ordinary cameras leave it out
  const Ref<Light> lamp = AddLight(LightKind::Directional, {0, 0, 0}, {0, 0, 0});
  lamp->_culling_mask = Project::PreviewLayers();
  EXPECT_TRUE(IsNear(Seen(-1, 0), unlit));

  camera->_culling_mask = LayerMask::All();
  EXPECT_GT(Seen(1, 0).g, unlit.g + 30);
  EXPECT_TRUE(IsNear(Seen(-1, 0), unlit));

  // Beside a camera, surroundings are that camera's alone.
  auto& own = camera->Owner().Add<Surroundings>();
  own._ambient = {0, 0, 0, 1};
  own._fog = {.is_on = true, .color = GREEN, .start = 0, .end = 10};
  const Pixel seen = Seen(-1, 0);
  EXPECT_LT(seen.r, 20);
  EXPECT_NEAR(seen.g, 128, 12);
  EXPECT_EQ(Surroundings::Ambient(), Surroundings::STANDARD_AMBIENT);
}

TEST_F(WorldPictureTest, DepthOfFieldSoftensWhatIsFarFromTheFocus) {
  camera->_orthographic = false;
  camera->_field_of_view = 53.13f;  // 5 units high at a distance of 5
  AddModel("quad", Painted("Unlit", RED), {-1.25f, 0, 0}).Owner().SetLocalScale({1, 8, 1});
  AddModel("quad", Painted("Unlit", BLUE), {5, 0, 15})
      .Owner()
      .SetLocalScale({4, 32, 1});      // as large to the eye
  const auto edge = [this](float x) {  // how many pixels it takes
    engine.Step();
    const auto photo = TakePhoto(*camera, 400, 400);
    const int column = static_cast<int>(200 + x * 80);
    int between = 0;
    for (int i = column - 20; i < column + 20; ++i) {
      const int g = photo->At(i, 200).g;
      if (g > 10 && g < 245) ++between;
    }
    return between;
  };
  constexpr int SHARP = 4, SOFT = 9;
  EXPECT_LE(edge(-0.75f), 1);
  EXPECT_LE(edge(0.75f), 1);
  auto& lens = camera->Owner().Add<DepthOfField>();
  lens._focus_distance = 5;
  lens._focal_length = 150;
  lens._aperture = 1.4f;
  EXPECT_LE(edge(-0.75f), SHARP);
  EXPECT_GE(edge(0.75f), SOFT);
  lens._focus_distance = 20;
  EXPECT_GE(edge(-0.75f), SOFT);
  EXPECT_LE(edge(0.75f), SHARP);
  lens.SetEnabled(false);
  EXPECT_LE(edge(-0.75f), 1);
}

TEST_F(WorldPictureTest, PhotosHaveSmoothEdgesAndNoBackground) {
  AddModel("cube", Painted("Unlit", RED), {0, 0, 0}).Owner().SetLocalEuler({0, 0, 20});
  camera->_background = {0, 0, 0, 0};
  const auto photo = TakePhoto(*camera, 40, 80);
  ASSERT_EQ(photo->Width(), 40);
  ASSERT_EQ(photo->Height(), 80);
  EXPECT_TRUE(IsNear(photo->At(20, 40), RED_PIXEL));
  EXPECT_EQ(photo->At(1, 1).a, 0);
  int smooth = 0;
  for (const Pixel& pixel : photo->Pixels())
    if (pixel.a > 0 && pixel.a < 255) {
      ++smooth;
      EXPECT_GT(pixel.r, 250);  // the colour isn't mixed with what is behind
    }
  EXPECT_GT(smooth, 20);
}

TEST_F(WorldPictureTest, SpritesTextAndParticlesStandInTheWorld) {
  auto texture = std::make_shared<Texture>(100, 100, RED_PIXEL);
  texture->SetPixels(0, 0, 50, 100, std::vector<Pixel>(5000, BLUE_PIXEL));
  auto& sprite = SceneObject::Create("Sprite").Add<SpriteRenderer>();
  sprite._sprite = Sprite::Of(texture, Vec2(0));
  EXPECT_TRUE(IsNear(Seen(0.25f, 0.5f), BLUE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0.75f, 0.5f), RED_PIXEL));
  EXPECT_TRUE(IsNear(Seen(-0.25f, 0.5f), WHITE_PIXEL));
  sprite._flip_x = true;
  EXPECT_TRUE(IsNear(Seen(-0.25f, 0.5f), BLUE_PIXEL));
  sprite.SetEnabled(false);

  auto& text = SceneObject::Create("Text").Add<WorldText>();
  text._text = "\u2588";  // a full block
  text._size = 100;
  text._color = RED;
  EXPECT_TRUE(IsNear(Seen(0.1f, 0), RED_PIXEL));
  text._alignment = TextAlignment::Right;
  EXPECT_TRUE(IsNear(Seen(0.1f, 0), WHITE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(-0.3f, 0), RED_PIXEL));
  text.SetEnabled(false);

  auto& sparks = SceneObject::Create("Sparks").Add<ParticleSystem>();
  sparks._burst = 5;
  sparks._speed = 0;
  sparks._size = 1;
  sparks._life = 0.5f;
  sparks._duration = 0.2f;
  sparks._color = sparks._end_color = GREEN;
  sparks.Play();
  EXPECT_TRUE(IsNear(Seen(0, 0), GREEN_PIXEL));
  engine.Step(0.3f);
  EXPECT_FALSE(sparks.IsPlaying());
  EXPECT_TRUE(sparks.IsAlive());
  engine.Step(0.3f);
  EXPECT_FALSE(sparks.IsAlive());
  EXPECT_TRUE(IsNear(Seen(0, 0), WHITE_PIXEL));
}

TEST(ModelRendererTest, OwnMaterialsAreCopiesThatStayWithTheRenderer) {
  Engine engine;
  const auto shared = Painted("Lit", RED);
  auto& first = AddModel("cube", shared, {0, 0, 0});
  auto& second = AddModel("cube", shared, {3, 0, 0});
  first.OwnMaterials()[0]->SetColor("_color", GREEN);
  EXPECT_EQ(first.SharedMaterials()[0]->Name(), "Lit (Instance)");
  EXPECT_EQ(first.OwnMaterials()[0]->Name(), "Lit (Instance)");
  EXPECT_EQ(second.SharedMaterials()[0], shared);
  EXPECT_EQ(shared->GetColor("_color"), RED);

  const Ref<MeshRenderer> copy = first.Owner().Copy().Get<MeshRenderer>();
  EXPECT_EQ(copy->SharedMaterials()[0]->GetColor("_color"), GREEN);
  copy->OwnMaterials()[0]->SetColor("_color", BLUE);
  EXPECT_EQ(copy->OwnMaterials()[0]->Name(), "Lit (Instance)");
  EXPECT_EQ(first.OwnMaterials()[0]->GetColor("_color"), GREEN);
}

// ---- Models from files ------------------------------------------------------------------------

namespace {

// Builds a model file piece by piece.
struct ModelText {
  json::object document{{"asset", json::object{{"version", "2.0"}}},
                        {"accessors", json::array()},
                        {"bufferViews", json::array()}};
  std::string data;

  template <class T>
  int Add(const std::vector<T>& numbers, int width, int component, const char* type) {
    auto& views = document["bufferViews"].as_array();
    views.push_back(
        json::object{{"buffer", 0}, {"byteOffset", data.size()}, {"byteLength", numbers.size() * sizeof(T)}});
    data.append(reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(T));
    data.resize((data.size() + 3) / 4 * 4);
    auto& accessors = document["accessors"].as_array();
    accessors.push_back(json::object{{"bufferView", views.size() - 1},
                                     {"componentType", component},
                                     {"count", numbers.size() / static_cast<size_t>(width)},
                                     {"type", type}});
    return static_cast<int>(accessors.size()) - 1;
  }

  std::string File() {
    document["buffers"] = json::array{json::object{{"byteLength", data.size()}}};
    std::string text = json::serialize(document);
    text.resize((text.size() + 3) / 4 * 4, ' ');
    std::string file = "glTF";
    const auto number = [&](size_t value) {
      const auto small = static_cast<uint32_t>(value);
      file.append(reinterpret_cast<const char*>(&small), 4);
    };
    number(2);
    number(28 + text.size() + data.size());
    number(text.size());
    file += "JSON" + text;
    number(data.size());
    file += std::string("BIN\0", 4) + data;
    return file;
  }
};

// A pole of two joints that stands on (1, 0, 0) of the file, 2 high and 0.4 wide: the upper half hangs on
// "Top".
ModelText Pole() {
  ModelText model;
  std::vector<float> positions;
  std::vector<uint8_t> joints;
  std::vector<float> weights;
  std::vector<uint16_t> indices;
  for (int ring = 0; ring < 4; ++ring) {
    const float height = std::array{0.0f, 1.0f, 1.0f, 2.0f}[static_cast<size_t>(ring)];
    for (const Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)}) {
      positions.insert(positions.end(), {1 + corner.x * 0.2f, height, corner.y * 0.2f});
      joints.insert(joints.end(), {static_cast<uint8_t>(ring / 2), 0, 0, 0});
      weights.insert(weights.end(), {1, 0, 0, 0});
    }
    for (int side = 0; side < 4 && ring % 2 == 0; ++side) {
      const int a = ring * 4 + side;
      const int b = ring * 4 + (side + 1) % 4;
      for (const int index : {a, a + 4, b, b, a + 4, b + 4}) indices.push_back(static_cast<uint16_t>(index));
    }
  }
  std::vector<float> bind{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1, 0, 0, 1};
  bind.insert(bind.end(), {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1});
  model.Add(positions, 3, 5126, "VEC3");
  model.Add(joints, 4, 5121, "VEC4");
  model.Add(weights, 4, 5126, "VEC4");
  model.Add(indices, 1, 5123, "SCALAR");
  model.Add(bind, 16, 5126, "MAT4");
  const std::string picture = Texture(2, 2, GREEN_PIXEL).EncodePng();
  model.Add(std::vector<char>(picture.begin(), picture.end()), 1, 5121, "SCALAR");

  const json::value rest = json::parse(R"({
    "scenes": [{ "nodes": [0, 4] }],
    "nodes": [
      { "name": "Armature", "children": [1, 3] },
      { "name": "Root", "translation": [1, 0, 0], "children": [2] },
      { "name": "Root.001", "translation": [0, 1, 0] },
      { "name": "Pole", "mesh": 0, "skin": 0 },
      { "name": "Lamp", "extensions": { "KHR_lights_punctual": { "light": 0 } } }],
    "skins": [{ "joints": [1, 2], "inverseBindMatrices": 4 }],
    "meshes": [{ "primitives": [
      { "attributes": { "POSITION": 0, "JOINTS_0": 1, "WEIGHTS_0": 2 }, "indices": 3, "material": 0 }] }],
    "images": [{ "bufferView": 5, "mimeType": "image/png" }],
    "textures": [{ "source": 0 }],
    "materials": [{ "name": "Paint", "pbrMetallicRoughness": { "baseColorTexture": { "index": 0 } },
                    "extensions": { "KHR_materials_unlit": {} } }],
    "extensions": { "KHR_lights_punctual": { "lights": [{ "type": "spot", "spot": { "outerConeAngle": 0.5 }, "intensity": 2, "range": 7 }] } } })");
  for (const auto& [key, value] : rest.as_object()) model.document[key] = value;
  return model;
}

class ModelFolder {
 public:
  ModelFolder() : _folder(std::filesystem::temp_directory_path() / ("models" + std::to_string(getpid()))) {
    std::filesystem::create_directories(_folder);
    Resources::AddFolder(_folder);
  }
  ~ModelFolder() { std::filesystem::remove_all(_folder); }
  void Write(const char* name, const std::string& bytes) const {
    std::ofstream(_folder / name, std::ios::binary) << bytes;
  }

 private:
  std::filesystem::path _folder;
};

}  // namespace

TEST_F(WorldPictureTest, ModelFilesAreTemplates) {
  const ModelFolder folder;
  folder.Write("pole.glb", Pole().File());
  folder.Write("pole.components.json", R"({
    "": { "Surroundings": { "_ambient": "#808080" } },
    "Lamp": { "Light": { "_range": 9 } },
    "Root/Root.001": { "name": "Root", "SpriteRenderer": { "_order": 4 } } })");
  const auto model = Resources::Load<Template>("pole");
  ASSERT_TRUE(model);
  SceneObject& pole = model->Instantiate();
  EXPECT_EQ(pole.Name(), "pole(Clone)");

  const Ref<SceneObject> top = pole.Find("Root/Root");
  ASSERT_TRUE(top);
  EXPECT_EQ(top->Get<SpriteRenderer>()->_order, 4);
  EXPECT_TRUE(Near(top->Position(), {-1, 1, 0}));
  const Ref<Light> lamp = pole.Find("Lamp")->Get<Light>();
  EXPECT_EQ(lamp->_kind, LightKind::Spot);
  EXPECT_EQ(lamp->_range, 9);
  EXPECT_TRUE(Near(lamp->Owner().Forward(), {0, 0, -1}));

  // The picture, then again with the upper half bent to the right.
  const Ref<SkinnedMeshRenderer> skin = pole.GetBelow<SkinnedMeshRenderer>();
  EXPECT_EQ(skin->_root_bone->Name(), "Root");
  EXPECT_TRUE(IsNear(Seen(-1, 0.5f), GREEN_PIXEL));
  EXPECT_TRUE(IsNear(Seen(-1, 1.5f), GREEN_PIXEL));
  top->SetLocalEuler({0, 0, -90});
  EXPECT_TRUE(IsNear(Seen(-1, 1.5f), WHITE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(-0.3f, 1), GREEN_PIXEL));

  // The box goes with the root bone alone, active or not.
  pole.SetActive(false);
  skin->_root_bone->SetLocalPosition({5, 0, 0});
  EXPECT_TRUE(Near(skin->WorldBounds().center, {5, 1, 0}));
  EXPECT_TRUE(Near(skin->WorldBounds().extents, {0.2f, 1, 0.2f}));
  EXPECT_FALSE(WorldRenderer::BoundsBelow(pole));
  EXPECT_TRUE(WorldRenderer::BoundsBelow(pole, true));
}

TEST(ModelFileTest, DamagedModelsAreNoneAndNeverCrash) {
  Engine engine;
  const ModelFolder folder;
  auto is_read = [&, count = 0](const std::string& file) mutable {
    const std::string name = "m" + std::to_string(++count);
    folder.Write((name + ".glb").c_str(), file);
    return Resources::Load<Template>(name) != nullptr;
  };
  ASSERT_TRUE(is_read(Pole().File()));

  const std::pair<const char*, json::value> CASES[] = {
      {"/nodes/2/children", {1}},  // a cycle
      {"/nodes/3/mesh", 7},
      {"/nodes/3/skin", 7},
      {"/nodes/1/translation", {1, 2}},
      {"/nodes/1/translation", {1e300, 0, 0}},
      {"/scenes/0/nodes", {99}},
      {"/skins/0/joints", {1}},  // fewer than the vertices need
      {"/skins/0/joints", {1, -5}},
      {"/accessors/0/count", 4'000'000'000},
      {"/accessors/0/byteOffset", 1'000'000},
      {"/accessors/0/bufferView", 77},
      {"/accessors/0/componentType", 5999},
      {"/accessors/3/count", 47},  // no whole triangles
      {"/bufferViews/0/byteLength", 1'000'000'000},
      {"/bufferViews/0/byteOffset", 1'000'000'000},
      {"/bufferViews/5/byteLength", 20},  // half a picture
      {"/meshes/0/primitives/0/attributes/POSITION", -1},
      {"/meshes/0/primitives/0/material", 3},
      {"/materials/0/pbrMetallicRoughness/baseColorTexture/index", 9},
      {"/extensions/KHR_lights_punctual/lights", json::array()},
  };
  for (const auto& [place, value] : CASES) {
    ModelText model = Pole();
    json::value document = model.document;
    const std::string_view path(place);
    const size_t slash = path.rfind('/');
    document.at_pointer(path.substr(0, slash)).as_object()[path.substr(slash + 1)] = value;
    model.document = document.as_object();
    EXPECT_FALSE(is_read(model.File())) << place;
  }

  const std::string good = Pole().File();
  for (size_t length = 0; length < good.size(); length += 97) EXPECT_FALSE(is_read(good.substr(0, length)));
  std::minstd_rand random;
  for (int i = 0; i < 300; ++i) {  // whatever comes out, it is no crash
    std::string damaged = good;
    for (int k = 0; k < 3; ++k) damaged[random() % damaged.size()] = static_cast<char>(random());
    is_read(damaged);
  }
}
