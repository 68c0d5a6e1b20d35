/*
 * Builds small scenes in a running engine and checks the pixels that come out, along with some
 * answers that need no picture, such as ray distances, mesh levels and material copies. The
 * picture tests mostly share a fixture with one engine and one camera: a test adds models and
 * lights, changes their fields, and reads a point of the world back. Each such reading runs a
 * frame first, so it shows the changes made before it, and time moves on with it. Where size or
 * fine edges matter, tests take photos through the same camera instead. Expected colours follow
 * from the layout, as the built-in cube, sphere and quad are one unit across.
 */
#include "engine/assets/Resources.h"
#include "engine/core/Engine.h"
#include "engine/core/Project.h"
#include "engine/graphics/Bloom.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/DecalProjector.h"
#include "engine/graphics/LevelOfDetail.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/text/WorldText.h"
#include "engine/ui/ModelView.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The material is named after its shader, which is where the "Lit" in the name of a renderer's own
// copy comes from.
std::shared_ptr<Material> Painted(const char* shader, Color color) {
  auto material = std::make_shared<Material>(Shader::Find(shader));
  material->SetName(shader);
  material->SetColor("_color", color);
  return material;
}

// The scene keeps the object, and callers get a plain reference to its renderer, which is good
// only until that object is destroyed.
MeshRenderer& AddModel(const char* mesh, std::shared_ptr<Material> material, Vec3 position) {
  SceneObject& object = SceneObject::Create(mesh);
  object.SetLocalPosition(position);
  auto& renderer = object.Add<MeshRenderer>();
  renderer._mesh = Mesh::BuiltIn(mesh);
  renderer.SetMaterials({std::move(material)});
  return renderer;
}

// Without a turn a light shines along +z, away from the camera. A turn of -90 about y sends it
// towards -x, and one of 45 halfway between +x and +z.
Ref<Light> AddLight(LightKind kind, Vec3 position, Vec3 euler) {
  SceneObject& object = SceneObject::Create("Light");
  object.SetLocalPosition(position);
  object.SetLocalEuler(euler);
  auto& light = object.Add<Light>();
  light._kind = kind;
  return light;
}

// Adds up the differences of the three colour channels and leaves alpha out. The slack takes up
// rounding in blends: 127 against 128 in two channels makes 2, well under 12.
bool IsNear(Pixel a, Pixel b) {
  return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 12;
}

constexpr Color RED{1, 0, 0, 1};
constexpr Color GREEN{0, 1, 0, 1};
constexpr Color BLUE{0, 0, 1, 1};
constexpr Color WHITE{1, 1, 1, 1};
constexpr Pixel RED_PIXEL{255, 0, 0, 255};
constexpr Pixel GREEN_PIXEL{0, 255, 0, 255};
constexpr Pixel BLUE_PIXEL{0, 0, 255, 255};
constexpr Pixel WHITE_PIXEL{255, 255, 255, 255};

// A camera at (0, 0, -5) that looks forward: 5 units are seen from edge to edge, 20 pixels each.
class WorldPictureTest : public testing::Test {
 protected:
  // The engine is a member, so it is already built when this body starts the renderer and fills
  // the scene.
  WorldPictureTest() {
    Renderer::Start({.width = 100, .height = 100});
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetLocalPosition({0, 0, -5});
    camera = eye.Add<Camera>();
    camera->_orthographic = true;
    // This is half of the height that is seen, so 100 pixels share 5 units.
    camera->_orthographic_size = 2.5f;
  }
  std::shared_ptr<Texture> Picture() {
    engine.Step();
    return Renderer::CaptureScreen();
  }
  // What is seen at a point of the world.
  Pixel Seen(float x, float y) {
    // The middle of the world falls on pixel 50, and rows count upwards with y: (-1, 1) is read at
    // pixel (30, 70).
    return Picture()->At(static_cast<int>(50 + x * 20), static_cast<int>(50 + y * 20));
  }

  Engine engine;
  Ref<Camera> camera;
};

}  // namespace

TEST_F(WorldPictureTest, DrawsWhatTheCameraSeesInOrder) {
  AddModel("cube", Painted("Unlit", RED), {1, 1, 0});
  AddModel("sphere", Painted("Unlit", GREEN), {1, 1, 3});  // behind it
  // The pane reaches from x = 0.8 to 1.8 and stands nearer to the camera than the cube, so 0.7
  // shows the bare cube and 1.3 the cube through the pane.
  auto& pane = AddModel("quad", Painted("UnlitAlpha", {0, 0, 1, 0.5f}), {1.3f, 1, -1});
  auto& hidden = AddModel("cube", Painted("Unlit", GREEN), {-1, 1, 0});
  hidden.Owner().SetLayer(Project::LayerNumber("AppSystem"));
  camera->_culling_mask = ~Project::LayerMask("AppSystem");

  EXPECT_TRUE(IsNear(Seen(0.7f, 1), RED_PIXEL));
  // Half blue over red: 255 red falls to 128, and 128 blue comes in.
  EXPECT_TRUE(IsNear(Seen(1.3f, 1), {128, 0, 128}));  // through the pane
  EXPECT_TRUE(IsNear(Seen(-1, 1), WHITE_PIXEL));
  // Of see-through things the farther one is drawn first, whatever came first into the scene.
  AddModel("quad", Painted("UnlitAlpha", {0, 1, 0, 0.5f}), {1.3f, 1, -0.8f});
  // The green pane at -0.8 is farther than the blue one at -1, so red becomes (128, 128, 0) first,
  // and half blue over that gives (64, 64, 128).
  EXPECT_TRUE(IsNear(Seen(1.3f, 1), {64, 64, 128}));
  // A lower order goes before distance: blue is now blended first, to (128, 0, 128), and green
  // over it gives (64, 128, 64).
  pane._order = -1;
  EXPECT_TRUE(IsNear(Seen(1.3f, 1), {64, 128, 64}));
}

TEST_F(WorldPictureTest, ExtraMaterialDrawsTheModelAgain) {
  auto& cube = AddModel("cube", Painted("Unlit", RED), {0, 0, 0});
  auto materials = cube.SharedMaterials();
  // The cube has one submesh, so a second material has no part of its own and draws the whole
  // model once more. The outline shows just outside the face, which ends at 0.5: 0.55 is blue, and
  // 0.9 is background again.
  materials.push_back(Painted("Outline", BLUE));
  cube.SetMaterials(materials);
  EXPECT_TRUE(IsNear(Seen(0.3f, 0), RED_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0.55f, 0), BLUE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0.9f, 0), WHITE_PIXEL));
  // A mirrored place turns triangles round, but not the model inside out.
  cube.Owner().SetLocalScale({-1, 1, 1});
  EXPECT_TRUE(IsNear(Seen(0.3f, 0), RED_PIXEL));
}

TEST_F(WorldPictureTest, ProjectorsLayAPictureOverWhatStandsInTheirBox) {
  AddModel("cube", Painted("Unlit", RED), {0, 0, 0});
  // This cube stands beside the first one and a unit deeper, so the picture has to fall on two
  // models at different depths.
  AddModel("cube", Painted("Unlit", RED), {1, 0, 1});
  SceneObject& object = SceneObject::Create("Projector");
  object.SetLocalScale({2, 1, 1});
  auto& projector = object.Add<DecalProjector>();
  projector._material = std::make_shared<Material>(Shader::Find("Decal"));
  projector._size = {0.5f, 1, 4};
  // Size and pivot are in the projector's own space, before its scale. The box runs from 0.25 -
  // 0.25 = 0 to 0.5 across, which the scale of 2 stretches to 0 to 1 in the world. That is why
  // -0.2 and 1.2 stay red, while the picture's two pixels cover half a unit each.
  projector._pivot = {0.25f, 0, 0};
  EXPECT_TRUE(IsNear(Seen(0.25f, 0), RED_PIXEL)) << "it has no picture yet";

  const std::vector<Pixel> pixels = {GREEN_PIXEL, BLUE_PIXEL};
  projector._material->Set("_decal_tex", std::make_shared<Texture>(2, 1, pixels));
  EXPECT_TRUE(IsNear(Seen(-0.2f, 0), RED_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0.1f, 0), GREEN_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0.9f, 0), BLUE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(1.2f, 0), RED_PIXEL));
}

TEST_F(WorldPictureTest, LightsShineFromTheirPlace) {
  // At four times its size the sphere has a radius of 2, so points 1.5 from the middle still lie
  // on it, on sides that lean well away from the camera.
  AddModel("sphere", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {0, 0, 0}).Owner().SetLocalScale(Vec3(4));
  const auto brightness = [this](float x, float y) { return static_cast<int>(Seen(x, y).g); };
  const int unlit = brightness(1.5f, 0);
  const int unlit_left = brightness(-1.5f, 0);
  // With no light in the scene the ball still isn't black, as the surroundings give some light.
  // Later checks compare with this level.
  EXPECT_GT(unlit, 20);

  const Ref<Light> sun = AddLight(LightKind::Directional, {0, 0, 0}, {0, -90, 0});  // towards -x
  EXPECT_GT(brightness(1.5f, 0), unlit + 50);
  // The left side faces away from this sun and has to keep the brightness it had without one.
  EXPECT_NEAR(brightness(-1.5f, 0), unlit_left, 3);
  sun->SetEnabled(false);

  const Ref<Light> lamp = AddLight(LightKind::Point, {0, 3, -1}, {0, 0, 0});
  lamp->_color = RED;
  lamp->_intensity = 3;
  // The ball is grey and the lamp red, so whatever the lamp adds shows as red above green.
  EXPECT_GT(Seen(0, 1.5f).r, Seen(0, 1.5f).g + 50);
  // The point that is looked at lies about 1.5 units from the lamp, so a range of 0.5 ends well
  // before it.
  lamp->_range = 0.5f;
  EXPECT_LT(Seen(0, 1.5f).r, Seen(0, 1.5f).g + 10);

  const Ref<Light> spot = AddLight(LightKind::Spot, {0, 0, -4}, {0, 0, 0});
  spot->_intensity = 5;
  // Seen from the spot, the ball's surface at x = 1 lies about 24 degrees off the axis, outside
  // the cone, while the middle lies right on it.
  spot->_angle = 20;
  EXPECT_GT(brightness(0, 0), brightness(1, 0) + 50);
}

TEST_F(WorldPictureTest, WhatMovesIsDrawnWhereItIs) {
  auto& cube = AddModel("cube", Painted("Unlit", RED), {0, 0, 0});
  // Both cubes share one material, and this one stays in place to show that moving or removing the
  // other leaves it alone.
  auto& other = AddModel("cube", cube.SharedMaterials()[0], {0, 2, 0});
  EXPECT_TRUE(IsNear(Seen(0, 0), RED_PIXEL));
  cube.Owner().SetLocalPosition({1.5f, 0, 0});
  EXPECT_TRUE(IsNear(Seen(0, 0), WHITE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(1.5f, 0), RED_PIXEL));
  // Its room goes to the next model.
  cube.Owner().Destroy();
  // A frame passes between the removal and the new model, so the place of the old one can be given
  // up before it is taken again.
  engine.Step();
  AddModel("sphere", Painted("Unlit", GREEN), {-1.5f, 0, 0});
  EXPECT_TRUE(IsNear(Seen(1.5f, 0), WHITE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(-1.5f, 0), GREEN_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0, 2), RED_PIXEL));
  other._mesh = Mesh::BuiltIn("sphere");
  // This point is inside the square face of the cube, but about 0.6 from the centre, and so
  // outside a sphere of radius 0.5. It turns white only if the change of mesh reaches the picture.
  EXPECT_TRUE(IsNear(Seen(0.45f, 2.4f), WHITE_PIXEL));
}

// Joins two cubes into one mesh with a submesh for each, then gives it three materials. The first
// two colour one cube each, and the third, which has no submesh left, must outline both.
TEST_F(WorldPictureTest, MaterialsBeyondTheSubmeshesCoverAllOfThem) {
  const std::shared_ptr<Mesh> cube = Mesh::BuiltIn("cube");
  MeshData pair;
  for (const float x : {-1.0f, 1.0f}) {
    // Taken before this cube's vertices go in, as its indices count from 0 and have to be moved
    // past those of the cube before it.
    const auto first = static_cast<uint32_t>(pair.vertices.size());
    // A submesh is the place of its first index and the number of its indices, so it is noted
    // before the indices are added.
    pair.submeshes.push_back(
        {static_cast<uint32_t>(pair.indices.size()), static_cast<uint32_t>(cube->Indices().size())});
    for (MeshVertex vertex : cube->Vertices()) {
      vertex.position.x += x;
      pair.vertices.push_back(vertex);
    }
    for (const uint32_t index : cube->Indices()) pair.indices.push_back(first + index);
  }
  auto& model = AddModel("cube", Painted("Unlit", RED), {0, 0, 0});
  model._mesh = std::make_shared<Mesh>(std::move(pair));
  model.SetMaterials({Painted("Unlit", RED), Painted("Unlit", GREEN), Painted("Outline", BLUE)});
  EXPECT_TRUE(IsNear(Seen(-1, 0), RED_PIXEL));
  EXPECT_TRUE(IsNear(Seen(1, 0), GREEN_PIXEL));
  // The cubes end at -1.5 and 1.5, so these points lie just beyond the outer faces, where only the
  // outline can colour them.
  for (const float x : {-1.55f, 1.55f}) EXPECT_TRUE(IsNear(Seen(x, 0), BLUE_PIXEL)) << x;
}

TEST_F(WorldPictureTest, FramesTakeFewerTrianglesWhereNobodySeesIt) {
  const std::shared_ptr<Mesh> quad = Mesh::BuiltIn("quad");
  MeshData data{quad->Vertices(), quad->Indices(), quad->Submeshes()};
  // The last number is how far the level may lie off the mesh, in the mesh's own units. At 20
  // pixels a unit, 0.01 makes 0.2 of a pixel, which is little enough for a frame to take the
  // level.
  data.levels_of_detail.push_back({{}, {{0, 0}}, 0.01f});  // nothing at all, which shows when it is taken
  auto& model = AddModel("quad", Painted("Unlit", RED), {0, 0, 0});
  model._mesh = std::make_shared<Mesh>(std::move(data));
  EXPECT_TRUE(IsNear(Seen(0, 0), WHITE_PIXEL));
  // Photos keep to the full mesh, so the quad is there although the frame leaves it out.
  EXPECT_TRUE(IsNear(TakePhoto(*camera, 100, 100)->At(50, 50), RED_PIXEL));
  // The scale counts towards the error: 0.01 * 4 * 20 makes 0.8 of a pixel, and the frame goes
  // back to the full mesh.
  model.Owner().SetLocalScale(Vec3(4));  // now it would lie off by most of a pixel
  EXPECT_TRUE(IsNear(Seen(0, 0), RED_PIXEL));
}

// Each level must have fewer indices than the one before it, and its triangles must keep close to
// the ball. Levels hold only indices, which point into the vertices of the full mesh.
TEST(LevelOfDetail, StayNearTheMesh) {
  const std::shared_ptr<Mesh> sphere = Mesh::BuiltIn("sphere");
  const auto all = MakeLevelsOfDetail({sphere->Vertices(), sphere->Indices(), sphere->Submeshes()});
  ASSERT_GE(all.size(), 2u);
  size_t former = sphere->Indices().size();
  for (const LevelOfDetail& level : all) {
    EXPECT_LT(level.indices.size(), former);
    former = level.indices.size();
    for (size_t i = 0; i < level.indices.size(); i += 3) {
      Vec3 middle(0);
      for (size_t k = 0; k < 3; ++k) middle += sphere->Vertices()[level.indices[i + k]].position / 3.0f;
      // The middle of a flat triangle lies a little inside a ball of radius 0.5, even in the full
      // mesh. The allowance therefore grows with the error the level states, plus a small fixed
      // part.
      EXPECT_NEAR(glm::length(middle), 0.5f, 2 * level.error + 0.005f);
    }
  }
}

// The setting decides about the first frame only. Once nothing has moved for some frames, edges
// are smooth either way.
TEST(Renderer, SmoothsEdgesWhereItIsToldToAndAtRest) {
  for (const bool smooths : {false, true}) {
    Engine engine;
    Renderer::Start({.width = 60, .height = 60, .smooths_edges = smooths});
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetLocalPosition({0, 0, -5});
    eye.Add<Camera>();
    // The turn of 20 degrees makes the edges cross the pixel grid at a slant. A straight quad
    // could end exactly between pixels and show no mixed ones.
    AddModel("quad", Painted("Unlit", RED), {0, 0, 0}).Owner().SetLocalEuler({0, 0, 20});
    engine.Step();
    const auto has_between = [] {
      const auto picture = Renderer::CaptureScreen();
      EXPECT_TRUE(IsNear(picture->At(30, 30), RED_PIXEL));
      // Red has no green and the white background has all of it, so a middling green can only come
      // from a pixel that mixes the two.
      return std::ranges::any_of(picture->Pixels(),
                                 [](Pixel pixel) { return pixel.g > 20 && pixel.g < 235; });
    };
    EXPECT_EQ(has_between(), smooths);
    for (int i = 0; i < 10; ++i) engine.Step();
    EXPECT_TRUE(has_between());
  }
}

TEST_F(WorldPictureTest, TheMainLightThrowsShadows) {
  // Seen from above: the wall is the ground, and a cube stands before it.
  AddModel("quad", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {0, 0, 2}).Owner().SetLocalScale(Vec3(8));
  auto& cube = AddModel("cube", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {0, 0, 0});
  // At 45 degrees a shadow moves sideways as far as it travels in depth. The cube's corners lie
  // between 1.5 and 2.5 before the wall, so its shadow covers x from 1 to 3, and 1.7 is in it.
  const Ref<Light> sun = AddLight(LightKind::Directional, {0, 0, 0}, {0, 45, 0});  // towards +x and the wall
  // Compares with a spot to the left, which the shadows falling to the right don't reach, so the
  // check doesn't depend on the sun's exact brightness.
  const auto is_dark = [this](float x, float y = 0) { return Seen(x, y).g + 25 < Seen(-1.5f, 0).g; };
  EXPECT_TRUE(is_dark(1.7f));
  EXPECT_FALSE(is_dark(-1));
  // Each shadow goes with its own model, and the others stay.
  auto& resting = AddModel("cube", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {0, 1.6f, 0});
  for (const float x : {-0.5f, -1.0f}) {
    cube.Owner().SetLocalPosition({x, 0, 0});
    // The shadow runs from x + 1 to x + 3, so x + 1.9 is inside it and x + 3.3 is past its end.
    EXPECT_TRUE(is_dark(x + 1.9f));
    EXPECT_FALSE(is_dark(x + 3.3f));
    EXPECT_TRUE(is_dark(1.7f, 1.6f));
  }
  resting.Owner().Destroy();
  EXPECT_FALSE(is_dark(1.7f, 1.6f));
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
  // Taken before there is any lamp, as the level the left quad must keep while lamps meant for
  // previews come and go.
  const Pixel unlit = Seen(-1, 0);
  shown.Owner().SetLayer(preview);
  EXPECT_TRUE(IsNear(Seen(1, 0), WHITE_PIXEL));  // ordinary cameras leave it out
  const Ref<Light> lamp = AddLight(LightKind::Directional, {0, 0, 0}, {0, 0, 0});
  lamp->_culling_mask = Project::PreviewLayers();
  EXPECT_TRUE(IsNear(Seen(-1, 0), unlit));
  SceneObject::Create("Window").Add<ModelView>().Show(SceneObject::Create("Model"));
  EXPECT_TRUE(IsNear(Seen(-1, 0), unlit)) << "the window's lamps shine on the scene";

  // Now the camera sees the preview layers too. The right quad appears with the lamp's light on
  // it, and the left one still has none.
  camera->_culling_mask = LayerMask::All();
  EXPECT_GT(Seen(1, 0).g, unlit.g + 30);
  EXPECT_TRUE(IsNear(Seen(-1, 0), unlit));

  // Beside a camera, surroundings are that camera's alone.
  auto& own = camera->Owner().Add<Surroundings>();
  own._ambient = {0, 0, 0, 1};
  // The quad is 5 units away, halfway from start to end, so it is half fog. Black ambient light
  // leaves nothing else to see: green comes to 128 and red to about 0.
  own._fog = {.is_on = true, .color = GREEN, .start = 0, .end = 10};
  const Pixel seen = Seen(-1, 0);
  EXPECT_LT(seen.r, 20);
  EXPECT_NEAR(seen.g, 128, 12);
  // The scene's own ambient light must not change when a camera has its own.
  EXPECT_EQ(Surroundings::Ambient(), Surroundings::STANDARD_AMBIENT);
}

TEST_F(WorldPictureTest, LightMapsLightWhatStandsStill) {
  // One colour for each wall.
  auto map = std::make_shared<Texture>(2, 1, std::vector<Pixel>{{190, 0, 0, 255}, {0, 0, 190, 255}});
  const auto material = Painted("Lit", {0.8f, 0.8f, 0.8f, 1});
  // The second number is the place in the map: 0.1 lies in its red half and 0.9 in its blue half.
  const std::pair<float, float> places[] = {{-1.5f, 0.1f}, {1.5f, 0.9f}};
  for (const auto& [x, offset] : places) {
    auto& wall = AddModel("quad", material, {x, 0, 2});
    wall.Owner().SetLocalScale({2, 3, 1});
    wall._light_map = 1;
    // A scale of 0 makes the whole wall read the one point its offset names, so each wall has a
    // single colour.
    wall._light_map_scale = Vec2(0);
    wall._light_map_offset = {offset, 0};
  }
  const Pixel without = Seen(-1.5f, 0);
  EXPECT_NEAR(without.r, without.b, 15);  // there is no such map yet
  // Walls name their map by its place in this list, so an empty entry fills place 0 and the map
  // stands at 1.
  Surroundings::SetLightMaps({{}, {map, nullptr}});
  const Pixel left = Seen(-1.5f, 0), right = Seen(1.5f, 0);
  EXPECT_GT(left.r, left.b + 100);
  EXPECT_GT(right.b, right.r + 100);

  // A lamp whose light is in the map adds none, but what stands before it takes some away.
  const Ref<Light> sun = AddLight(LightKind::Directional, {0, 0, 0}, {0, 0, 0});
  EXPECT_GT(Seen(-1.5f, 0).g, left.g + 50);
  // From here the sun's light counts as part of the map, so the wall must look as it did before
  // the sun came.
  sun->_is_baked = true;
  EXPECT_TRUE(IsNear(Seen(-1.5f, 0), left));
  sun->Owner().SetLocalEuler({0, 45, 0});
  // The cube stands to the left of what the camera sees. Its shadow moves 2 units to the right on
  // the way to the wall and covers x from -2.5 to -0.5, up to y = 0.5. So -1.7 darkens at y = 0
  // but not at y = 1.2.
  AddModel("cube", material, {-3.5f, 0, 0});
  EXPECT_LT(Seen(-1.7f, 0).r, left.r - 30);
  EXPECT_TRUE(IsNear(Seen(-1.7f, 1.2f), left));

  // One that is nothing but holes hides nothing.
  const auto holes = Painted("Lit", {1, 1, 1, 1});
  // Alpha reaches 1 at most, so a cutoff of 2 drops all of the quad's pixels.
  holes->Set("_cutoff", 2.0f);
  AddModel("quad", holes, {-1.7f, 1.2f, 1})._light_map = 1;
  EXPECT_TRUE(IsNear(Seen(-1.7f, 1.2f), left));

  // Cameras with surroundings of their own show theirs.
  camera->Owner().Add<Surroundings>();
  // The camera's new surroundings have no maps, so the wall loses its blue.
  EXPECT_NEAR(Seen(1.5f, 0).b, Seen(1.5f, 0).r, 15);
}

TEST_F(WorldPictureTest, BumpsShowWhereBakedLightComesFrom) {
  auto material = Painted("Lit", {0.8f, 0.8f, 0.8f, 1});
  // Red holds the sideways lean, with 128 as none: 60 leans to the left by about half, and 196 as
  // much to the right.
  auto bumps = std::make_shared<Texture>(2, 1, std::vector<Pixel>{{60, 128, 220, 255}, {196, 128, 220, 255}});
  material->Set("_bump_tex", bumps);  // the left half leans to the left
  auto& wall = AddModel("quad", material, {0, 0, 2});
  wall.Owner().SetLocalScale(Vec3(4));
  wall._light_map = 0;
  const auto white = std::make_shared<Texture>(1, 1, Pixel{150, 150, 150, 255});
  const auto difference = [this] { return Seen(-1.5f, 0).g - Seen(1.5f, 0).g; };
  Surroundings::SetLightMaps({{white, nullptr}});
  EXPECT_NEAR(difference(), 0, 5);
  // The second picture of the pair says where the light comes from. Its red of 20 stands for about
  // -0.84, so the light comes from the left, and the half that leans that way gets more of it.
  // Without that picture both halves look alike.
  Surroundings::SetLightMaps({{white, std::make_shared<Texture>(1, 1, Pixel{20, 128, 90, 255})}});
  EXPECT_GT(difference(), 25);
}

// Two probes stand 4 units apart, a red one on the left and a grey one on the right, and the ball
// takes a blend by its place between them. Red minus blue tells how near it is to the red one.
TEST_F(WorldPictureTest, ProbesLightWhatMoves) {
  const AssetFile document{"room.probes.json", R"({ "probes": [
      { "place": [-2, 0, 0], "light": [0.6, 0.1, 0.1] },
      { "place": [2, 0, 0], "light": [0.2, 0.2, 0.2], "up": [0, 0, 0.2] } ] })",
                           Resources::Source()};
  const std::shared_ptr<LightProbes> probes = LightProbes::Read(document);
  Surroundings::SetProbes(probes);
  auto& ball = AddModel("sphere", Painted("Lit", {0.8f, 0.8f, 0.8f, 1}), {-1.8f, 0, 0});
  const auto redness = [this](float x) {
    const Pixel seen = Seen(x, 0);
    return seen.r - seen.b;
  };
  const int in_corner = redness(-1.8f);
  EXPECT_GT(in_corner, 60);
  ball.Owner().SetLocalPosition({0, 0, 0});
  const int between = redness(0);
  EXPECT_LT(between, in_corner - 10);
  ball.Owner().SetLocalPosition({1.8f, 0, 0});
  EXPECT_LT(redness(1.8f), between - 10);
  // The right probe has extra blue for what faces up, so the top of the ball must be bluer than
  // its underside.
  EXPECT_GT(Seen(1.8f, 0.4f).b, Seen(1.8f, -0.4f).b + 25);
  // All parts of a model take the light of one place.
  const Ref<SceneObject> top = SceneObject::Create("Top");
  top->SetLocalPosition({-1.8f, 0, 0});
  // The light is now looked up at the other object's place, so the ball looks as red on the right
  // as it did on the left.
  ball._probed_at = top;
  EXPECT_NEAR(redness(1.8f), in_corner, 5);
}

// Two stripes look equally wide but stand 5 and 20 units away. Whichever the lens is focused on
// must keep a sharp edge, and the other must blur.
TEST_F(WorldPictureTest, DepthOfFieldSoftensWhatIsFarFromTheFocus) {
  camera->_orthographic = false;
  camera->_field_of_view = 53.13f;  // 5 units high at a distance of 5
  AddModel("quad", Painted("Unlit", RED), {-1.25f, 0, 0}).Owner().SetLocalScale({1, 8, 1});
  AddModel("quad", Painted("Unlit", BLUE), {5, 0, 15})
      .Owner()
      .SetLocalScale({4, 32, 1});      // as large to the eye
  const auto edge = [this](float x) {  // how many pixels it takes
    engine.Step();
    // Photos are 400 pixels for 5 units at the near stripe, so 80 a unit. Its right edge at -0.75
    // falls on column 140, and the far stripe's left edge, at 3 / 4 = 0.75, on column 260.
    const auto photo = TakePhoto(*camera, 400, 400);
    const int column = static_cast<int>(200 + x * 80);
    int between = 0;
    for (int i = column - 20; i < column + 20; ++i) {
      // Both stripes lack green and the background is full of it, so pixels in between belong to
      // the blurred edge.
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

// A thin bright stripe, far out of focus, must spread into one smooth band. Ripples or separate
// copies of the stripe would show as further turns from brighter to darker.
TEST_F(WorldPictureTest, WhatIsSoftIsSmoothInPhotosOfAnySize) {
  camera->_orthographic = false;
  camera->_background = {0, 0, 0, 1};
  AddModel("quad", Painted("Unlit", WHITE), {0, 0, 15}).Owner().SetLocalScale({0.1f, 40, 1});
  auto& lens = camera->Owner().Add<DepthOfField>();
  lens._focus_distance = 2;
  lens._focal_length = 150;
  lens._aperture = 1;
  for (const int height : {400, 1920}) {
    engine.Step();
    const auto photo = TakePhoto(*camera, height / 4, height);
    int turns = 0, last = 0, way = 1;
    for (int x = 0; x < photo->Width(); ++x) {
      const int light = photo->At(x, height / 2).g;
      // Counts a turn only when the light goes back by more than 2 from the furthest value so far,
      // so rounding doesn't count. In 0, 5, 9, 8, 4 the 8 is let pass, and the 4 makes the one
      // turn.
      if ((light - last) * way < -2) ++turns, way = -way;
      if ((light - last) * way > 0 || std::abs(light - last) > 2) last = light;
    }
    EXPECT_EQ(turns, 1) << "one band, up and down again, at " << height;
  }
}

TEST_F(WorldPictureTest, SoftEdgesHaveNoStepsWhereSoftnessJumps) {
  camera->_orthographic = false;
  camera->_background = {1, 1, 1, 1};
  // The wall's top lies near the middle of the picture, and the wall reaches far past both sides,
  // so one long edge is all there is to see.
  auto& wall = AddModel("quad", Painted("Unlit", {0, 0, 0, 1}), {0, -10, 0});
  wall.Owner().SetLocalScale({40, 20, 1});
  wall.Owner().SetLocalEuler({0, 0, 5});  // its upper edge rises a little
  auto& lens = camera->Owner().Add<DepthOfField>();
  lens._focal_length = 60;
  struct Case {
    const char* name;
    float focus, aperture;
  };
  for (const Case& known : {Case{"a wall before a softer sky", 3, 4}, {"one before a sharp sky", 30, 0.2f}}) {
    lens._focus_distance = known.focus;
    lens._aperture = known.aperture;
    for (const int height : {400, 1600}) {
      engine.Step();
      const auto photo = TakePhoto(*camera, height / 4, height);
      // Largest is the biggest jump between neighbours in a row. As the edge rises by only about
      // one row in 11 columns, a soft edge changes little from one to the next. Between counts the
      // mixed rows in the first column and shows that the edge is soft at all.
      int largest = 0, between = 0;
      for (int y = 0; y < height; ++y) {
        for (int x = 1; x < photo->Width(); ++x)
          largest = std::max(largest, std::abs(photo->At(x, y).g - photo->At(x - 1, y).g));
        between += photo->At(0, y).g > 10 && photo->At(0, y).g < 245;
      }
      EXPECT_LE(largest, 10) << known.name << ", from one pixel to the next, at " << height;
      // The blur has to grow with the photo: at least 4 rows at a height of 400, and 16 at 1600.
      EXPECT_GE(between, height / 100) << known.name << ", at " << height;
    }
  }
}

// The pane is in focus and the blue wall behind it isn't. At density 0.5 it counts as a thing of
// its own and keeps a sharp edge, while at 0.2 it goes with the wall and blurs.
TEST_F(WorldPictureTest, VeilsAreSharpOrSoftByThemselvesAndPanesAsWhatIsBehind) {
  camera->_orthographic = false;
  AddModel("quad", Painted("Unlit", BLUE), {0, 0, 15}).Owner().SetLocalScale({100, 100, 1});
  auto& lens = camera->Owner().Add<DepthOfField>();
  lens._focus_distance = 5;
  lens._focal_length = 150;
  lens._aperture = 1.4f;
  const auto edge = [this](float density) {  // how many pixels it takes
    auto& model = AddModel("quad", Painted("UnlitAlpha", {1, 0, 0, density}), {0, 0, 0});
    model.Owner().SetLocalScale({2, 8, 1});
    engine.Step();
    const auto photo = TakePhoto(*camera, 400, 400);
    // The wall has no red and the pane has nothing else, so red tells them apart. The limits are
    // measured in the photo, since they change with the density.
    const int inside = photo->At(200, 200).r, outside = photo->At(20, 200).r;
    int between = 0;
    for (int x = 20; x < 200; ++x)
      between += photo->At(x, 200).r > outside + 5 && photo->At(x, 200).r < inside - 5;
    // The pane has to go before the next call adds another at the same place.
    model.Owner().Destroy();
    return between;
  };
  EXPECT_LE(edge(0.5f), 4);
  EXPECT_GE(edge(0.2f), 9);
}

TEST_F(WorldPictureTest, RaysMeetWhatOneLooksAt) {
  const Ray ray{{0.1f, 0, -5}, {0, 0, 1}};
  const auto distance = [&](const char* mesh, std::shared_ptr<Material> material, Vec3 turn) {
    auto& model = AddModel(mesh, std::move(material), {0, 0, 0});
    model.Owner().SetLocalEuler(turn);
    // A ray that meets nothing gives -1, which can't be mistaken for a distance.
    const float seen = model.SeenAlong(ray).value_or(-1);
    model.Owner().Destroy();
    return seen;
  };
  constexpr Vec3 FRONT{0}, BACK{0, 180, 0};
  // At 0.1 beside the middle, the ball's surface is sqrt(0.25 - 0.01), about 0.49, before its
  // centre.
  EXPECT_NEAR(distance("sphere", Painted("Lit", RED), FRONT), 5 - 0.49f, 0.01f);
  EXPECT_NEAR(distance("quad", Painted("Unlit", RED), FRONT), 5, 0.001f);
  // A quad has one side only, and from behind the ray passes through it.
  EXPECT_EQ(distance("quad", Painted("Unlit", RED), BACK), -1);
  EXPECT_NEAR(distance("quad", Painted("LitAlpha", {1, 1, 1, 0.5f}), FRONT), 5, 0.001f);
  // At an alpha of 0.1 the pane is too faint to count as seen, while 0.5 stops the ray.
  EXPECT_EQ(distance("quad", Painted("LitAlpha", {1, 1, 1, 0.1f}), FRONT), -1);
}

TEST_F(WorldPictureTest, BloomSpillsOnlyWhatShines) {
  camera->_background = {0, 0, 0, 1};
  const auto beside = [this](Color color) {
    auto& model = AddModel("quad", Painted("Unlit", color), {0, 0, 0});
    engine.Step();
    // Here 200 pixels show 5 units, 40 each, so the quad ends at column 120, and this pixel lies a
    // quarter of a unit outside it.
    const int green = TakePhoto(*camera, 200, 200)->At(130, 100).g;  // a little beyond its edge
    model.Owner().Destroy();
    return green;
  };
  constexpr Color BRIGHT{1, 1, 1, 1}, DULL{0.6f, 0.6f, 0.6f, 1};
  // Without bloom nothing may reach this pixel, or the later numbers would prove nothing.
  ASSERT_EQ(beside(BRIGHT), 0);
  auto& bloom = camera->Owner().Add<Bloom>();
  bloom._intensity = 3;
  const int spilt = beside(BRIGHT);
  EXPECT_GT(spilt, 10);
  // The same strong bloom spills nothing from a grey of 0.6, so brightness decides what shines.
  EXPECT_EQ(beside(DULL), 0);
  bloom._intensity = 6;
  EXPECT_GT(beside(BRIGHT), spilt + 5);
}

TEST_F(WorldPictureTest, PhotosHaveSmoothEdgesAndNoBackground) {
  AddModel("cube", Painted("Unlit", RED), {0, 0, 0}).Owner().SetLocalEuler({0, 0, 20});
  // With a clear background, alpha tells how much of each pixel the cube covers.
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
  // Paints the left half blue: 50 columns by 100 rows are the 5000 pixels.
  texture->SetPixels(0, 0, 50, 100, std::vector<Pixel>(5000, BLUE_PIXEL));
  auto& sprite = SceneObject::Create("Sprite").Add<SpriteRenderer>();
  // The pivot is the lower left corner, so the sprite covers 0 to 1 both ways from its object.
  sprite._sprite = Sprite::Of(texture, Vec2(0));
  EXPECT_TRUE(IsNear(Seen(0.25f, 0.5f), BLUE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(0.75f, 0.5f), RED_PIXEL));
  EXPECT_TRUE(IsNear(Seen(-0.25f, 0.5f), WHITE_PIXEL));
  // Flipping turns the sprite over about its pivot, not its middle, so the blue half now lies to
  // the left of the object.
  sprite._flip_x = true;
  EXPECT_TRUE(IsNear(Seen(-0.25f, 0.5f), BLUE_PIXEL));
  sprite.SetEnabled(false);

  auto& text = SceneObject::Create("Text").Add<WorldText>();
  text._text = "\u2588";  // a full block
  text._size = 100;
  text._color = RED;
  EXPECT_TRUE(IsNear(Seen(0.1f, 0), RED_PIXEL));
  // Right alignment makes the text end at its object, so the block moves from the right side to
  // the left.
  text._alignment = TextAlignment::Right;
  EXPECT_TRUE(IsNear(Seen(0.1f, 0), WHITE_PIXEL));
  EXPECT_TRUE(IsNear(Seen(-0.3f, 0), RED_PIXEL));
  text.SetEnabled(false);

  auto& sparks = SceneObject::Create("Sparks").Add<ParticleSystem>();
  sparks._burst = 5;
  sparks._speed = 0;
  sparks._size = 1;
  sparks._life = 0.5f;
  // The system stops playing after 0.2, but its sparks live for 0.5. After the step of 0.3 it has
  // stopped with sparks still in the air, and after the next, past 0.6, they are gone.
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
  // Asking for a renderer's own materials swaps the shared one for a copy, so the second cube and
  // the shared material stay red.
  first.OwnMaterials()[0]->SetColor("_color", GREEN);
  EXPECT_EQ(first.SharedMaterials()[0]->Name(), "Lit (Instance)");
  // Asking again gives the same copy back, and the name doesn't get a second ending.
  EXPECT_EQ(first.OwnMaterials()[0]->Name(), "Lit (Instance)");
  EXPECT_EQ(second.SharedMaterials()[0], shared);
  EXPECT_EQ(shared->GetColor("_color"), RED);

  const Ref<MeshRenderer> copy = first.Owner().Copy().Get<MeshRenderer>();
  EXPECT_EQ(copy->SharedMaterials()[0]->GetColor("_color"), GREEN);
  // A copied renderer starts with the look of the first, but painting its materials must not reach
  // back to the renderer it was copied from.
  copy->OwnMaterials()[0]->SetColor("_color", BLUE);
  EXPECT_EQ(copy->OwnMaterials()[0]->Name(), "Lit (Instance)");
  EXPECT_EQ(first.OwnMaterials()[0]->GetColor("_color"), GREEN);
}
