/*
 * Compares light models of the sample world with the full ones, by structure and by photograph. A
 * model's files are copied from its package into a temporary folder under a name of their own,
 * then loaded into the studio and lit. One test goes through the packages and keeps a single model
 * in the studio at a time, so that both pictures show the same scene but for the model. The other
 * takes one light tree and measures how much of it is seen at several distances, before and after
 * its materials are told to fade.
 */
#include "content/sculptor/Studio.h"
#include "content/sculptor/World.h"
#include "engine/assets/Resources.h"
#include "engine/graphics/ModelRenderer.h"
#include "src/figure/ZRChangeParts.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

using namespace engine;
namespace fs = std::filesystem;

namespace {

// A relative path, so the tests must be started in the folder that holds "content".
const fs::path MODELS = "content/world/bundles/ZR_Data";
// The ground colour set in the fixture, in bytes: 0.2 * 255 = 51 and 0.4 * 255 = 102. Both must
// change together, as pixels are told from the ground by this value.
constexpr Pixel GROUND{51, 102, 255, 255};

// Light models of the sample world: the same objects, with few corners.
class LightModelsTest : public testing::Test {
 protected:
  LightModelsTest() {
    studio.SetGround({0.2f, 0.4f, 1, 1});
    studio.Frame(300, 400);
    fs::create_directories(folder);
  }
  ~LightModelsTest() override { fs::remove_all(folder); }

  // The components are those of the full model.
  SceneObject& Place(const std::string& package, bool is_light) {
    const fs::path full = sculptor::ModelFolder(MODELS / package);
    const std::string name = package + (is_light ? "_light" : "_full");
    // Copying refuses to overwrite, so a test can place each package once as full and once as
    // light. The two names keep them apart in the one folder.
    fs::copy((is_light ? sculptor::LightModelFolder(full) : full) / (package + ".glb"),
             folder / (name + ".glb"));
    fs::copy(full / (package + ".components.json"), folder / (name + ".components.json"));
    // Only the model and its components are copied. Whatever else they refer to is looked up in
    // the full package, for the light model too.
    Resources::AddFolder(full);
    SceneObject& model = studio.Load(folder, name);
    studio.Light(model);
    return model;
  }
  std::shared_ptr<Texture> From(float distance, float height) {
    // The picture takes in 1.1 times the height at any distance, so the object fills the same
    // share of it and sums over pixels can be compared. A height of 1.1 seen from 0.9 gives 2 *
    // atan(0.605 / 0.9), about 68 degrees.
    const float view = glm::degrees(2 * std::atan(height * 0.55f / distance));
    return studio.Photo({0, height / 2, distance}, {0, height / 2, 0}, view);
  }

  // The process number keeps test programs that run at the same time out of each other's folder.
  const fs::path folder = fs::temp_directory_path() / ("light" + std::to_string(getpid()));
  sculptor::Studio studio;
};

// Below the top, which is named after its file.
std::vector<std::string> PathsIn(const SceneObject& object, const std::string& above = "") {
  // Parents come before their children, as in "A", "A/B", "C". Two lists are equal only if the
  // order of siblings is the same as well.
  std::vector<std::string> paths;
  for (const SceneObject& child : object.Children()) {
    paths.push_back(above + child.Name());
    const std::vector<std::string> below = PathsIn(child, paths.back() + "/");
    paths.insert(paths.end(), below.begin(), below.end());
  }
  return paths;
}

// Without faces, which stay whole.
size_t CornersOf(const SceneObject& object) {
  size_t corners = 0;
  for (const auto* renderer : object.GetAllBelow<ModelRenderer>(true))
    if (!renderer->Owner().Get<tovrik::ZRChangeParts>()) corners += renderer->_mesh->Vertices().size();
  return corners;
}

// A renderer counts once for each of its materials.
size_t DrawsOf(const SceneObject& object) {
  size_t draws = 0;
  for (const auto* renderer : object.GetAllBelow<ModelRenderer>())
    draws += renderer->SharedMaterials().size();
  return draws;
}

}  // namespace

TEST_F(LightModelsTest, LookLikeTheFullOnesFromAfar) {
  std::vector<std::shared_ptr<Texture>> pictures;
  for (const auto& entry : fs::directory_iterator(MODELS)) {
    const std::string package = entry.path().filename();
    SceneObject& full = Place(package, false);
    // Extents are half sizes. The height of the full model serves for both pictures, or a light
    // model of another size would be scaled to look alike.
    const float height = 2 * sculptor::SeenOf(full).extents.y;
    const auto full_picture = From(3, height);
    const std::vector<std::string> paths = PathsIn(full);
    const size_t corners = CornersOf(full), draws = DrawsOf(full);
    // Everything needed of the full model has been taken by now. It has to go before the light one
    // is placed, or both would be in the second picture.
    full.Destroy();
    SceneObject& light = Place(package, true);
    const auto light_picture = From(3, height);
    EXPECT_EQ(PathsIn(light), paths) << package;
    const size_t most = package.starts_with("Diorama") ? 85 : 40;  // percent
    // Whole numbers instead of a division: of 1000 corners a light model may keep 400, or 850 if
    // it is a diorama.
    EXPECT_LE(CornersOf(light) * 100, corners * most) << package;
    EXPECT_LE(DrawsOf(light), draws) << package;
    light.Destroy();

    // A few pixels together, as edges may run a little otherwise.
    const auto full_spots = full_picture->Scaled(75, 100), light_spots = light_picture->Scaled(75, 100);
    int seen = 0, different = 0;
    for (size_t i = 0; i < full_spots->Pixels().size(); ++i) {
      const Pixel a = full_spots->Pixels()[i], b = light_spots->Pixels()[i];
      // Counts what the full model covers; a spot differs if one of its colours is more than 50
      // away.
      seen += a != GROUND;
      different += std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) > 50;
    }
    // Fewer than one in sixteen may differ: with 1600 spots covered, 99 pass and 100 fail. A
    // picture of bare ground fails too, since 0 is not less than 0.
    EXPECT_LT(different * 16, seen) << package;
    pictures.insert(pictures.end(), {full_picture, light_picture});
  }
  // Eight pictures to a row, rounded up: 20 pictures need 27 / 8 = 3 rows. As eight is even, a
  // full model and its light one stay side by side.
  Texture sheet(300 * 8, 400 * static_cast<int>((pictures.size() + 7) / 8));
  for (int i = 0; i < std::ssize(pictures); ++i)
    sheet.SetPixels(i % 8 * 300, i / 8 * 400, 300, 400, pictures[static_cast<size_t>(i)]->Pixels());
  // For people to look at; no check reads it.
  sculptor::SaveFile("build/pictures/light-models.png", sheet.EncodePng());
}

TEST_F(LightModelsTest, FadeOutNearTheCamera) {
  SceneObject& tree = Place("Potted_tree", true);
  // How much the picture differs from the ground: pixels between are mixed.
  const auto seen_from = [&](float distance) {
    double sum = 0;
    const auto picture = From(distance, 1.1f);
    // The ground has the most blue there can be and adds nothing. A pixel with blue 155 adds 100,
    // and the same pixel half faded into the ground adds about 50.
    for (const Pixel pixel : picture->Pixels()) sum += GROUND.b - std::min(pixel.b, GROUND.b);
    return sum;
  };
  EXPECT_GT(seen_from(0.9f), 1000);  // nobody has told it to fade
  // Measured before fading is switched on, since the loop below changes the materials for good.
  const double half = seen_from(2.1f), whole = seen_from(3.1f);
  // The switch has to work as a whole number and as a fraction.
  for (const PropertyValue& on : {PropertyValue(1), PropertyValue(1.0f)}) {
    for (const auto* renderer : tree.GetAllBelow<ModelRenderer>())
      for (const auto& material : renderer->SharedMaterials()) {
        ASSERT_TRUE(material->Has("_is_alpha"));
        material->Set("_is_alpha", on);
        // Fading runs from 1.5 to 2.75. At 0.9 nothing is left, at 2.1 the share is (2.1 - 1.5) /
        // 1.25 = 0.48, and 3.1 lies beyond the end, so the tree is whole.
        material->Set("_alpha_z_start_end", Vec4(1.5f, 2.75f, 0, 0));
      }
    EXPECT_LT(seen_from(0.9f), half / 100);
    EXPECT_NEAR(seen_from(2.1f) / half, 0.5, 0.15);
    EXPECT_NEAR(seen_from(3.1f) / whole, 1, 0.01);
  }
}
