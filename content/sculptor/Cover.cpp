/*
 * Renders the figures on a clear background at twice the size, scales them down and lays them over
 * a ground that is worked out pixel by pixel. Paint makes one picture from start to end: it loads,
 * measures, poses and draws the actors, then has PaintGround, AddSparks and FadeSparksAtSides make
 * what lies behind. The places of the feet are handed from the first half to the second, so that
 * floor and shadows meet the figures. PaintCovers does this twice with one studio, for an evening
 * and a day.
 */
#include "content/sculptor/Cover.h"

#include "content/sculptor/Studio.h"
#include "content/sculptor/World.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Renderer.h"

#include <cmath>
#include <fstream>
#include <random>

using namespace engine;

namespace sculptor {

namespace {

constexpr int WIDTH = 1800;     // of which the narrowest phones show the middle half
constexpr float MIDDLE = 1080;  // what most phones show
constexpr int HEIGHT = 2400;
// The figures are drawn at 3600 x 4800 and scaled down, which smooths their edges.
constexpr int SMOOTHNESS = 2;

// The name is both the folder below "bundles/ZR_Data" and the name given to the loaded object;
// pose 5 means "pose/Pose5.json" in that folder.
struct Actor {
  const char* name;
  int pose;
  float height;  // of the figure as it stands, in the picture's metres
  Vec3 place;
  float angle;
};

// Colours are linear mixes in 0..1; y is 0 at the picture's lower edge and 1 at the upper one.
struct Mood {
  Vec3 low, middle, high;
  Vec3 glow;
  float glow_height;
  Vec3 floor;
  // Share of the light that is lost right at a foot: 0.6 leaves 0.4.
  float shadow;
  float sparks;
  // Works at the lower edge only: in full up to 0.08 of the height, then less and less, and not at
  // all from 0.24 on.
  float dim_edges;
};

Vec3 Mix(Vec3 from, Vec3 to, float part) {
  return from + (to - from) * std::clamp(part, 0.0f, 1.0f);
}

// Gives 1 at distance 0, 0.37 at 1 and 0.02 at 2, so the factors at the calls set how far a light
// or shadow reaches.
float Soft(float distance) {
  return std::exp(-distance * distance);
}

// What stands behind the figures: a sky with a glow, and the floor below them.
std::vector<Vec3> PaintGround(const Mood& mood, const std::vector<Vec2>& feet) {
  std::vector<Vec3> picture(static_cast<size_t>(WIDTH) * HEIGHT);
  for (int y = 0; y < HEIGHT; ++y)
    for (int x = 0; x < WIDTH; ++x) {
      const float up = static_cast<float>(y) / HEIGHT;
      // -1 and 1 are the sides of what most phones show; the picture goes on to about 1.67.
      const float aside = (static_cast<float>(x) - WIDTH / 2.0f) / (MIDDLE / 2);
      Vec3 color = up < 0.5f ? Mix(mood.low, mood.middle, up * 2) : Mix(mood.middle, mood.high, up * 2 - 1);
      color = Mix(color, mood.glow, 0.85f * Soft(std::hypot(aside * 0.85f, (up - mood.glow_height) * 4.2f)));
      // The first actor's feet set the floor's height, so there must be at least one actor.
      const float floor_up = (feet.front().y / HEIGHT) + 0.012f;
      color = Mix(color, mood.floor, 0.8f * Soft(std::hypot(aside * 1.05f, (up - floor_up) * 17)));
      for (const Vec2 foot : feet)
        color *= 1 - mood.shadow * Soft(std::hypot((static_cast<float>(x) - foot.x) / (MIDDLE * 0.15f),
                                                   (static_cast<float>(y) - foot.y) / (MIDDLE * 0.032f)));
      picture[static_cast<size_t>(y) * WIDTH + static_cast<size_t>(x)] = color;
    }
  return picture;
}

// Round lights out of focus.
void AddSparks(std::vector<Vec3>& picture, const Mood& mood, std::mt19937& chance) {
  const auto any = [&chance](float from, float to) {
    return from + (to - from) * static_cast<float>(chance() % 10000) / 10000;
  };
  for (int i = 0; i < 70; ++i) {
    const Vec2 center(any(0, WIDTH), any(HEIGHT * 0.2f, HEIGHT));
    const float radius = any(8, 54);
    // Larger lights are fainter, as if the same light were spread out: the last factor is 0.9 for
    // radius 8 and 0.27 for 54.
    const float strength = mood.sparks * any(0.25f, 1) * 18 / (radius + 12);
    for (int y = std::max(0, static_cast<int>(center.y - radius));
         y < std::min<int>(HEIGHT, center.y + radius); ++y)
      for (int x = std::max(0, static_cast<int>(center.x - radius));
           x < std::min<int>(WIDTH, center.x + radius); ++x) {
        const float edge = radius - glm::distance(center, Vec2(x, y));
        Vec3& color = picture[static_cast<size_t>(y) * WIDTH + static_cast<size_t>(x)];
        color = Mix(color, Vec3(1), strength * std::clamp(edge / 3, 0.0f, 1.0f));
      }
  }
}

// Those that the picture's sides would cut fade out there, as wide windows go on with its outermost column.
void FadeSparksAtSides(std::vector<Vec3>& picture, const std::vector<Vec3>& bare) {
  // Wider than the largest spark, 108 pixels, so one that is cut lies wholly in this strip. Column
  // 0 stays bare, column 56 gets half the spark, and Mix's clamp keeps all of it from 112 on.
  constexpr int SIDE = 112;
  for (size_t i = 0; i < picture.size(); ++i) {
    const int x = static_cast<int>(i % WIDTH);
    picture[i] = Mix(bare[i], picture[i], static_cast<float>(std::min(x, WIDTH - 1 - x)) / SIDE);
  }
}

std::shared_ptr<Texture> Paint(Studio& studio, const std::filesystem::path& world,
                               const std::vector<Actor>& actors, const Mood& mood, float eye_height,
                               float distance, const std::filesystem::path& file) {
  std::vector<Ref<SceneObject>> figures;
  Camera& camera = SceneObject::Create("CoverCamera").Add<Camera>();
  camera._field_of_view = 30;
  // Clear, so that the alpha read back tells figure from ground.
  camera._background = {0, 0, 0, 0};
  camera.Owner().SetPosition({0, eye_height, distance});
  camera.Owner().LookAt(Vec3(0, eye_height, 0));
  const auto target = std::make_shared<RenderTarget>(WIDTH * SMOOTHNESS, HEIGHT * SMOOTHNESS);
  camera._target = target;
  std::vector<Vec2> feet;
  for (const Actor& actor : actors) {
    const std::filesystem::path package = world / "bundles/ZR_Data" / actor.name;
    SceneObject& figure = studio.Load(ModelFolder(package), actor.name);
    // Measured before the pose and the scale, as the height is that of the standing figure: 1.08
    // for one 0.54 tall gives a scale of 2. At least one WorldRenderer is needed, or box stays
    // empty.
    std::optional<Bounds> box;
    for (const auto* renderer : figure.GetAllBelow<WorldRenderer>()) Include(box, renderer->WorldBounds());
    const float scale = actor.height / (box->extents.y * 2);
    studio.Pose(figure, package / "pose" / ("Pose" + std::to_string(actor.pose) + ".json"));
    figure.SetLocalScale(Vec3(scale));
    figure.SetPosition(actor.place);
    figure.SetLocalEuler({0, actor.angle, 0});
    figures.push_back(figure);
    // Taken once the camera has its place and target; the division turns target pixels into the
    // picture's.
    feet.push_back(Vec2(camera.WorldToScreen(actor.place)) / static_cast<float>(SMOOTHNESS));
  }
  studio.Step();
  Renderer::Draw(camera, target.get());
  const auto drawn = target->ReadPixels()->Scaled(WIDTH, HEIGHT);

  // With a fixed seed, sparks and grain come out the same on each run.
  std::mt19937 chance(7);
  const std::vector<Vec3> bare = PaintGround(mood, feet);
  std::vector<Vec3> ground = bare;
  AddSparks(ground, mood, chance);
  FadeSparksAtSides(ground, bare);
  const auto picture = std::make_shared<Texture>(WIDTH, HEIGHT);
  const std::span<Pixel> pixels = picture->EditPixels();
  for (size_t i = 0; i < pixels.size(); ++i) {
    const Pixel figure = drawn->Pixels()[i];
    const float up = static_cast<float>(i / WIDTH) / HEIGHT;
    Vec3 color =
        Mix(ground[i], Vec3(figure.r, figure.g, figure.b) / 255.0f, static_cast<float>(figure.a) / 255);
    // Words stand there.
    color *= 1 - mood.dim_edges * std::clamp((0.24f - up) / 0.16f, 0.0f, 1.0f);
    // A random part below 1 makes the cut to whole numbers fall either way, which hides bands in
    // smooth colours: 100.25 turns into 101 in a quarter of the pixels.
    color = glm::clamp(color * 255.0f + static_cast<float>(chance() % 256) / 256, Vec3(0), Vec3(255));
    pixels[i] = {static_cast<uint8_t>(color.r), static_cast<uint8_t>(color.g), static_cast<uint8_t>(color.b),
                 255};
  }
  std::filesystem::create_directories(file.parent_path());
  std::ofstream(file, std::ios::binary) << picture->EncodeJpeg(86);
  // The studio is used again for the next picture, where these would otherwise still stand.
  for (const Ref<SceneObject>& figure : figures) figure->Destroy();
  camera.Owner().Destroy();
  studio.Step();
  return picture;
}

}  // namespace

void PaintCovers(const std::filesystem::path& world, const std::filesystem::path& assets) {
  Studio studio;
  Surroundings::SetAmbient({0.66f, 0.66f, 0.7f, 1});
  const Mood evening{.low = {0.06f, 0.07f, 0.17f},
                     .middle = {0.24f, 0.25f, 0.62f},
                     .high = {0.09f, 0.10f, 0.28f},
                     .glow = {0.62f, 0.60f, 0.98f},
                     .glow_height = 0.47f,
                     .floor = {0.48f, 0.50f, 0.92f},
                     .shadow = 0.6f,
                     .sparks = 0.22f,
                     .dim_edges = 0.45f};
  const auto cover = Paint(studio, world,
                           {{"Mano_tan", 0, 1.08f, {-0.42f, 0, 0.5f}, -8},
                            {"Gran_dol", 5, 1.75f, {0.08f, 0, -0.5f}, 4},
                            {"Kit_sune", 1, 0.85f, {0.54f, 0, 0.3f}, -24}},
                           evening, 0.885f, 8.2f, assets / "UI/Startup/cover.jpg");
  // Four columns from the left side, where FadeSparksAtSides has left at most 3/112 of a spark.
  std::ofstream(assets / "UI/Startup/cover_side.png", std::ios::binary)
      << cover->Cut(0, 0, 4, HEIGHT)->EncodePng();
  const Mood day{.low = {0.90f, 0.91f, 0.97f},
                 .middle = {0.80f, 0.83f, 0.99f},
                 .high = {0.95f, 0.96f, 0.99f},
                 .glow = {1, 1, 1},
                 .glow_height = 0.55f,
                 .floor = {1, 1, 1},
                 .shadow = 0.3f,
                 .sparks = 0.5f,
                 .dim_edges = 0};
  Paint(studio, world, {{"Mano_tan", 1, 1.3f, {0.06f, 0, 0}, 0}}, day, 0.62f, 4.55f,
        assets / "UI/Home/stage.jpg");
}

}  // namespace sculptor
