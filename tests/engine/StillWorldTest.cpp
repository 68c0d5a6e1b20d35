/*
 * Checks that the picture of a world that stands still is kept, and that a change shows in the
 * very next frame. The fixture builds a small scene with a DrawingCounter in it, whose count tells
 * a newly drawn world from a kept picture. Settled() draws until the count stands still, then the
 * tests change something and compare pixels. With dynamic resolution on, the counter also makes
 * drawing slow and notes the width it was drawn at. The last test needs no scene and feeds
 * DynamicResolution with calculated times.
 */
#include "engine/core/ComponentType.h"
#include "engine/graphics/Backdrop.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/DrawingRate.h"
#include "engine/graphics/DynamicResolution.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "tests/engine/Drawing.h"

#include <thread>

namespace engine {

namespace {

// Counts how often the world is drawn.
class DrawingCounter : public WorldRenderer {
 public:
  // A box at the origin, which the camera at z -5 has in view.
  Bounds WorldBounds() const override { return {Vec3(0), Vec3(1)}; }
  void AddParts(std::vector<WorldPart>& parts) const override { parts.push_back({this, _material.get()}); }
  // Paints nothing. It notes that and how wide the world is drawn, and sleeps to make a slow
  // world. Draw is const, hence the mutable fields.
  void Draw(const View& view, const WorldPart&) const override {
    ++count;
    width = view.pixel_size.x;
    std::this_thread::sleep_for(takes);
  }
  // Adds nothing, since neither the counts nor the pause change what is to be seen.
  void AddAppearance(Appearance&) const override {}

  mutable int count = 0;
  mutable float width = 0;  // of the last picture
  std::chrono::milliseconds takes{0};
  std::shared_ptr<Material> _material = std::make_shared<Material>(Shader::Find("UnlitAlpha"));

  ENGINE_DESCRIBE(DrawingCounter, WorldRenderer)
};
ENGINE_COMPONENT(DrawingCounter)

std::shared_ptr<Material> Colored(const char* shader, Color color) {
  auto material = std::make_shared<Material>(Shader::Find(shader));
  material->SetColor("_color", color);
  return material;
}

class StillWorldTest : public DrawingTest {
 protected:
  StillWorldTest() {
    camera = AddCamera({0.2f, 0.3f, 0.4f, 1});
    camera->Owner().SetPosition({0, 0, -5});
    cube = AddModel("cube", {-0.7f, 0, 0});
    // A large wall behind the others, for the light and the shadows to fall on.
    AddModel("quad", {0, 0, 2}).Owner().SetLocalScale(Vec3(20));
    sun = SceneObject::Create("Sun").Add<Light>();
    sun->Owner().SetLocalEuler({30, 20, 0});
    sprite = SceneObject::Create("Sprite").Add<SpriteRenderer>();
    sprite->Owner().SetPosition({0.5f, 1, 0});
    // The sprite has a texture of its own, which a change below paints over.
    sprite->_sprite = Sprite::Of(std::make_shared<Texture>(80, 40, Pixel{255, 255, 0, 255}));
    counter = SceneObject::Create("Counter").Add<DrawingCounter>();
  }

  // Each model gets a new material, so that colouring one leaves the others as they are.
  MeshRenderer& AddModel(const char* mesh, Vec3 position) {
    auto& renderer = SceneObject::Create(mesh).Add<MeshRenderer>();
    renderer.Owner().SetPosition(position);
    renderer._mesh = Mesh::BuiltIn(mesh);
    renderer.SetMaterials({Colored("Lit", {0.8f, 0.4f, 0.3f, 1})});
    return renderer;
  }
  // Copies the pixels, so that a frame can be compared with later ones.
  std::vector<Pixel> Drawn() {
    const auto picture = DrawFrame();
    return {picture->Pixels().begin(), picture->Pixels().end()};
  }
  // Until the world's picture is kept.
  std::vector<Pixel> Settled() {
    // Five frames are given for the picture to settle. The one after them must not draw the world
    // again, or the test fails here.
    for (int i = 0; i < 5; ++i) Drawn();
    const int before = counter->count;
    std::vector<Pixel> picture = Drawn();
    EXPECT_EQ(counter->count, before);
    return picture;
  }

  Ref<Camera> camera;
  Ref<MeshRenderer> cube;
  Ref<Light> sun;
  Ref<SpriteRenderer> sprite;
  Ref<DrawingCounter> counter;
};

}  // namespace

TEST_F(StillWorldTest, EachChangeShowsInTheNextFrame) {
  const auto paint = std::make_shared<Texture>(2, 2, Pixel{90, 200, 90, 255});
  const auto target = std::make_shared<RenderTarget>(8, 8);
  Camera& other = AddCamera({1, 0, 0, 1});
  // Switched off, so that it draws into the target only when a change below calls Renderer::Draw.
  other.SetEnabled(false);
  Ref<SceneObject> outside;
  // The changes add up: each starts from what those before it have left, and has to alter the
  // picture from there. Moving, removing or adding one can make a later one invisible. Seeing more
  // again, for example, only shows because the mask was 0 before.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"the camera moves",
       [&] {
         camera->Owner().SetPosition({0.1f, 0, -5});
       }},
      {"it turns",
       [&] {
         camera->Owner().Rotate({0, 1, 0});
       }},
      {"it zooms", [&] { camera->_field_of_view = 50; }},
      {"it sees less", [&] { camera->_culling_mask = 0; }},
      {"and more again", [&] { camera->_culling_mask = LayerMask(); }},
      {"a model moves",
       [&] {
         cube->Owner().SetPosition({-0.8f, 0, 0});
       }},
      {"a model's material changes",
       [&] {
         cube->SharedMaterials()[0]->SetColor("_color", {0, 0, 1, 1});
       }},
      {"it gets a texture", [&] { cube->SharedMaterials()[0]->Set("_main_tex", paint); }},
      {"the texture is painted on",
       [&] {
         paint->EditPixels()[0] = {255, 255, 255, 255};
       }},
      {"it shows another camera's picture",
       [&] { cube->SharedMaterials()[0]->Set("_main_tex", Texture::Of(target)); }},
      {"that camera draws", [&] { Renderer::Draw(other, target.get()); }},
      {"another material",
       [&] {
         cube->SetMaterials({Colored("Lit", {1, 0, 1, 1})});
       }},
      {"another one, maybe at the same address",
       [&] {
         // Letting go of the old material first may give the new one the same address. A
         // comparison of pointers alone would then miss the change.
         cube->SetMaterials({});
         cube->SetMaterials({Colored("Lit", {0, 1, 1, 1})});
       }},
      {"another mesh", [&] { cube->_mesh = Mesh::BuiltIn("sphere"); }},
      {"the light turns",
       [&] {
         sun->Owner().Rotate({0, 30, 0});
       }},
      {"it gets darker", [&] { sun->_intensity = 0.5f; }},
      {"it throws no shadows", [&] { sun->_throws_shadows = false; }},
      {"it does again", [&] { sun->_throws_shadows = true; }},
      {"light from all around",
       [] {
         Surroundings::SetAmbient({0.9f, 0.2f, 0.2f, 1});
       }},
      {"fog", [] { Surroundings::SetFog({.is_on = true, .end = 20}); }},
      {"less of it", [] { Surroundings::SetFog({.is_on = true, .end = 40}); }},
      {"the focus", [&] { camera->Owner().Add<DepthOfField>()._focus_distance = 1; }},
      {"another focus", [&] { camera->Get<DepthOfField>()->_focus_distance = 2; }},
      {"no focus", [&] { camera->Get<DepthOfField>()->SetEnabled(false); }},
      {"a sprite's colour",
       [&] {
         sprite->_color = {0, 1, 0, 1};
       }},
      {"its picture",
       [&] {
         std::ranges::fill(sprite->_sprite->texture->EditPixels(), Pixel{0, 0, 0, 255});
       }},
      {"something comes that only throws a shadow",
       [&] {
         // Too high for the camera to see, but between the sun and what is in view. Leaving out
         // models that are out of sight must not leave out their shadows.
         outside = &AddModel("cube", {-2, 3.5f, -0.5f}).Owner();
       }},
      {"it goes", [&] { outside->Destroy(); }},
      {"a model is switched off", [&] { cube->SetEnabled(false); }},
      {"the models are hidden", [&] { camera->_stage = sprite->Owner(); }},
      {"the background",
       [&] {
         camera->_background = {1, 1, 1, 1};
       }},
      {"a backdrop",
       [&] {
         camera->Owner().Add<Backdrop>()._material = Colored("Unlit", {1, 0, 0, 1});
       }},
      {"its colour",
       [&] {
         camera->Get<Backdrop>()->_material->SetColor("_color", {0, 0, 1, 1});
       }},
      {"the sky",
       [&] {
         // One change in three steps: the blue backdrop goes and a green sky takes its place.
         camera->Get<Backdrop>()->SetEnabled(false);
         camera->_clear = Clear::Sky;
         Renderer::SetSky(Colored("Unlit", {0, 1, 0, 1}));
       }},
      {"the screen's size", [] { Renderer::SetScreenSize(80, 80); }},
  };
  for (const auto& [what, change] : changes) {
    // The change has to meet a kept picture, or a frame that is drawn anew anyway would hide that
    // it went unnoticed.
    const std::vector<Pixel> before = Settled();
    change();
    const std::vector<Pixel> after = Drawn();
    EXPECT_TRUE(after != before) << what;
    // The first frame after the change must already be the final one, not a step on the way to it.
    EXPECT_TRUE(Settled() == after) << what;
  }
}

TEST_F(StillWorldTest, WhatShowsAnotherCameraIsDrawnWithIt) {
  const auto target = std::make_shared<RenderTarget>(8, 8);
  // This camera draws a red background into the target, and the cube shows the target as its
  // texture.
  Camera& other = AddCamera({1, 0, 0, 1}, -1);
  other._target = target;
  cube->SetMaterials({Colored("Unlit", {1, 1, 1, 1})});
  cube->SharedMaterials()[0]->Set("_main_tex", Texture::Of(target));
  // Settled() would also demand that the counter stands still, which this test leaves open.
  for (int i = 0; i < 5; ++i) Drawn();
  const std::vector<Pixel> before = Drawn();
  // Nothing changes in the main camera or its models, only in what the other camera draws. The
  // cube's texture has to show it in the same frame.
  other._background = {0, 0, 1, 1};
  EXPECT_TRUE(Drawn() != before);
}

TEST_F(StillWorldTest, ASlowWorldIsSmallerOnlyWhileItMoves) {
  const std::vector<Pixel> sharp = Settled();
  const float width = Renderer::ScreenSize().x;
  SetDynamicResolution(true);
  // Each Draw of the counter now takes at least 30 ms, too slow for the full size.
  counter->takes = std::chrono::milliseconds(30);
  // Turns the cube in every frame, so that no picture can be kept. It ends at 0, the angle it had
  // at first, so that the last picture can be compared with the sharp one.
  for (int i = 16; i >= 0; --i) {
    cube->Owner().SetLocalEuler({0, static_cast<float>(i), 0});
    Drawn();
  }
  EXPECT_EQ(counter->width, width / 2);
  // The first frame without a change shows the small picture again, enlarged, and doesn't draw the
  // world.
  const int count = counter->count;
  const std::vector<Pixel> enlarged = Drawn();
  EXPECT_EQ(counter->count, count) << "the finger may go on";
  EXPECT_TRUE(enlarged != sharp);
  // The last pixel lies in a corner. If the small picture weren't stretched over the whole screen,
  // it would differ there.
  EXPECT_NEAR(enlarged.back().r, sharp.back().r, 4) << "it fills the screen";
  // Once the world has stood still for a few frames, it is drawn at full size again, just as it
  // was at first.
  EXPECT_TRUE(Settled() == sharp);

  // One change after a rest is drawn at full width, although the world is as slow as before.
  sun->_intensity = 0.5f;
  Drawn();
  EXPECT_EQ(counter->width, width) << "a single change";
}

TEST(DynamicResolution, FindsTheLargestSizeThatIsQuickEnoughAndStaysThere) {
  DynamicResolution resolution;
  // One DynamicResolution goes through all four worlds in turn, so it has to get smaller and also
  // to grow again: the last world follows the one at 0.5 and has to come back to 1.
  const struct {
    double whole;  // milliseconds, a fifth of them at any size
    float share;
  } worlds[] = {{20, 1}, {40, 0.7f}, {300, 0.5f}, {10, 1}};
  for (const auto [whole, expected] : worlds) {
    for (int frame = 0; frame < 200; ++frame) {
      const float share = resolution.NextShare(true);
      // A single slow frame of 500 ms must not change the size.
      const bool stumbles = frame == 150;
      // A fifth of the time is fixed and the rest goes with the number of pixels, the share
      // squared. A world of 40 ms takes 40 * (0.2 + 0.8 * 0.49) = 23.7 ms at 0.7. One of 300 ms
      // still takes 120 ms at 0.5, and yet no smaller size is expected.
      resolution.Took(stumbles ? 500 : whole * (0.2 + 0.8 * share * share));
      // The first 100 frames are for finding the size. From then on it has to be the same in each
      // frame.
      if (frame < 100) continue;
      ASSERT_EQ(share, expected) << whole << " ms, frame " << frame;
    }
  }
}

}  // namespace engine
