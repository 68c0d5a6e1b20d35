/*
 * Applies the moods of a background one after another and checks the global state that they leave:
 * fog, light maps, light probes, sky and the main camera's way of clearing. The fixture builds a
 * list of a full mood, a null entry and a bare mood, and ApplyBG picks one by its index. The
 * surroundings are shared by the whole scene, so what one mood sets stays until another replaces
 * it.
 */
#include "engine/core/Engine.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "src/figure/ZRBGInfo.h"

#include <gtest/gtest.h>

using namespace tovrik;

// A background with a mood in the fog under a sky, an entry that is none, and a plain mood.
class BackgroundLightTest : public testing::Test {
 protected:
  BackgroundLightTest() {
    camera = SceneObject::Create("Camera").Add<Camera>();
    camera->_is_main = true;
    info = SceneObject::Create("Background").Add<ZRBGInfo>();
    // A new texture at each call, so comparing pointers tells one picture from another.
    const auto picture = [] { return std::make_shared<Texture>(1, 1); };
    foggy = info->Owner().AddChild("Foggy").Add<ZRBGLightElement>();
    foggy->_fog = true;
    foggy->_fog_mode = FogMode::ExponentialSquared;
    foggy->_fog_start_distance = 3;
    foggy->_fog_end_distance = 30;
    foggy->_lightmap_color = {picture(), picture(), picture()};
    // One fewer than the colours: the third light map must come out with a null direction.
    foggy->_lightmap_dir = {picture(), picture()};
    foggy->_light_probes = std::make_shared<LightProbes>();
    foggy->_skybox_material = std::make_shared<Material>(nullptr);
    plain = info->Owner().AddChild("Plain").Add<ZRBGLightElement>();
    info->_zr_bg_light_element_list = {foggy, nullptr, plain};
  }
  bool AreShown(bool is_foggy, bool is_plain) const {
    return foggy->Owner().IsActive() == is_foggy && plain->Owner().IsActive() == is_plain;
  }

  // Declared first, so it is there before the scene objects are made and goes after the references
  // to them.
  Engine engine;
  Ref<Camera> camera;
  Ref<ZRBGInfo> info;
  Ref<ZRBGLightElement> foggy, plain;
};

TEST_F(BackgroundLightTest, AMoodSetsTheWholeScene) {
  info->ApplyBG(0);
  EXPECT_TRUE(AreShown(true, false));
  const Fog& fog = Surroundings::GetFog();
  EXPECT_TRUE(fog.is_on);
  EXPECT_EQ(fog.mode, FogMode::ExponentialSquared);
  EXPECT_EQ(std::pair(fog.start, fog.end), std::pair(3.0f, 30.0f));
  const std::vector<LightMap>& maps = Surroundings::LightMaps();
  ASSERT_EQ(maps.size(), 3u);
  EXPECT_EQ(maps[1], (LightMap{foggy->_lightmap_color[1], foggy->_lightmap_dir[1]}));
  EXPECT_EQ(maps[2], (LightMap{foggy->_lightmap_color[2], nullptr}));
  EXPECT_EQ(Surroundings::Probes(), foggy->_light_probes);
  EXPECT_EQ(Renderer::Sky(), foggy->_skybox_material);
  EXPECT_EQ(camera->_clear, Clear::Sky);
  // Copies the current surroundings into the element. Those are still foggy's, so plain gets fog
  // and the same sky.
  plain->SetData_fromEditorSetting();
  EXPECT_TRUE(plain->_fog);
  EXPECT_EQ(plain->_skybox_material, foggy->_skybox_material);

  // Just outside the list of three, whose indices run from 0 to 2: nothing changes.
  for (const int none : {-1, 3}) info->ApplyBG(none);
  EXPECT_TRUE(AreShown(true, false));
  info->ApplyBG(1);  // an entry without a mood still hides the others
  EXPECT_TRUE(AreShown(false, false));
  EXPECT_EQ(camera->_clear, Clear::Sky);
  // What was set stays when the background goes.
  info->Owner().Destroy();
  engine.Step();
  EXPECT_TRUE(Surroundings::GetFog().is_on);
  EXPECT_EQ(Surroundings::LightMaps().size(), 3u);
}

TEST_F(BackgroundLightTest, WithoutSkyTheBackgroundIsWhite) {
  info->ApplyBG(0);
  // Neither white nor opaque, so the white below can only come from ApplyBG.
  camera->_background = {0, 0, 0, 0};
  info->ApplyBG(2);
  EXPECT_TRUE(AreShown(false, true));
  EXPECT_EQ(camera->_clear, Clear::Color);
  EXPECT_EQ(camera->_background, (Color{1, 1, 1, 1}));
  // The bare mood has none of these, so applying it has to clear what foggy left behind.
  EXPECT_FALSE(Renderer::Sky());
  EXPECT_FALSE(Surroundings::GetFog().is_on);
  EXPECT_TRUE(Surroundings::LightMaps().empty());
  EXPECT_FALSE(Surroundings::Probes());
}
