// The tutorial's guide: Mano-tan, with several faces.
#include "content/sculptor/Cover.h"
#include "content/sculptor/Studio.h"
#include "content/sculptor/World.h"
#include "engine/data/Json.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Renderer.h"
#include "src/core/util/UtilText.h"

#include <fstream>
#include <sstream>

using namespace engine;

namespace sculptor {

namespace {

// The size of the finished picture. The camera draws SMOOTHNESS times as large, 1800 by 1980, and
// scaling that down smooths the edges.
constexpr int WIDTH = 600;
constexpr int HEIGHT = 660;
constexpr int SMOOTHNESS = 3;
// Counted in pixels of the finished picture, as Outlined works on the drawing after it is scaled
// down.
constexpr int OUTLINE = 7;  // as of a sticker, so that she stands out from anything

struct Look {
  int chara_id;
  int pose;
  const char* face;
  float angle;
  float distance = 2.75f;  // farther where her hair flies
};

// Exactly the parts of the group "Face" are switched, on for the given name and off for the
// others; other groups keep what the document says. A name that matches no part leaves the figure
// without a face.
boost::json::value PoseWithFace(const std::filesystem::path& document, const std::string& face) {
  std::ostringstream text;
  text << std::ifstream(document).rdbuf();
  boost::json::value pose = ParseJson(text.str());
  for (boost::json::value& part : pose.at("zr_change_parts_list").as_array())
    if (part.at("group_name").as_string() == "Face")
      part.at("is_active") = part.at("name").as_string() == face;
  return pose;
}

// How much of a place the figure covers with the outline around it, in 0..1.
float Outlined(const Texture& drawn, int x, int y) {
  float most = 0;
  for (int dy = -OUTLINE; dy <= OUTLINE; ++dy)
    for (int dx = -OUTLINE; dx <= OUTLINE; ++dx) {
      const int from_x = x + dx, from_y = y + dy;
      // Places beyond the picture count as clear, so the outline is simply cut where the figure
      // reaches the border.
      if (from_x < 0 || from_y < 0 || from_x >= WIDTH || from_y >= HEIGHT) continue;
      // Makes a round brush with a soft rim: full up to a distance of 6.5, a half at 7 and nothing
      // from 7.5 on, which also drops the corners of the square.
      const float near = std::clamp(OUTLINE + 0.5f - glm::length(Vec2(dx, dy)), 0.0f, 1.0f);
      const Pixel pixel = drawn.Pixels()[static_cast<size_t>(from_y) * WIDTH + static_cast<size_t>(from_x)];
      most = std::max(most, near * static_cast<float>(pixel.a) / 255);
    }
  return most;
}

}  // namespace

void PaintGuide(const std::filesystem::path& world, const std::filesystem::path& assets) {
  const std::vector<Look> looks = {{1, 0, "Face_smile", -14},       {2, 1, "Face_happy", -8},
                                   {3, 4, "Face_surprised", -14},   {4, 2, "Face_smile", -18, 2.9f},
                                   {5, 3, "Face_happy", -10, 3.7f}, {6, 5, "Face_smile", -16}};
  Studio studio;
  Surroundings::SetAmbient({0.7f, 0.7f, 0.74f, 1});
  const std::filesystem::path package = world / "bundles/ZR_Data/Mano_tan";
  SceneObject& figure = studio.Load(ModelFolder(package), "Mano_tan");
  Camera& camera = SceneObject::Create("GuideCamera").Add<Camera>();
  camera._field_of_view = 20;
  // The clear background matters: Outlined and the colours below take the alpha of the drawing as
  // the figure's cover.
  camera._background = {0, 0, 0, 0};
  const auto target = std::make_shared<RenderTarget>(WIDTH * SMOOTHNESS, HEIGHT * SMOOTHNESS);
  camera._target = target;
  const std::filesystem::path folder = assets / "Tutorial/Chara";
  std::filesystem::create_directories(folder);
  for (const Look& look : looks) {
    studio.Pose(figure,
                PoseWithFace(package / "pose" / ("Pose" + std::to_string(look.pose) + ".json"), look.face));
    figure.SetLocalEuler({0, look.angle, 0});
    // 0.176 is the tangent of 10 degrees, half the field of view, so the lower edge stays near
    // 0.215 at any distance. At 2.75 the middle is at 0.699, at 3.7 at 0.866. Another field of
    // view needs another factor.
    const float height = 0.215f + 0.176f * look.distance;  // always cut at the same place below
    camera.Owner().SetPosition({0, height + 0.04f, look.distance});
    camera.Owner().LookAt(Vec3(0, height, 0));
    studio.Step();
    Renderer::Draw(camera, target.get());
    const auto drawn = target->ReadPixels()->Scaled(WIDTH, HEIGHT);
    Texture picture(WIDTH, HEIGHT);
    const std::span<Pixel> pixels = picture.EditPixels();
    for (int y = 0; y < HEIGHT; ++y)
      for (int x = 0; x < WIDTH; ++x) {
        const size_t place = static_cast<size_t>(y) * WIDTH + static_cast<size_t>(x);
        const Pixel from = drawn->Pixels()[place];
        const float cover = Outlined(*drawn, x, y);
        // What is half clear has half its colour already.
        const auto part = [&](uint8_t color) {
          // White fills what the outline covers beyond the figure itself. Cover is at least the
          // pixel's own alpha, as the brush is full at its middle, so only rounding could bring
          // this below zero.
          const float white = cover * 255 - static_cast<float>(from.a);
          // The sum is still weighted by cover, and the picture stores plain colours, hence the
          // division. A colour of 100 at alpha 128 under full cover becomes 100 + 127 = 227. The
          // 0.001 keeps places without cover from dividing by zero.
          const float whole = (static_cast<float>(color) + std::max(white, 0.0f)) / std::max(cover, 0.001f);
          return static_cast<uint8_t>(std::clamp(whole, 0.0f, 255.0f));
        };
        pixels[place] = {part(from.r), part(from.g), part(from.b), static_cast<uint8_t>(cover * 255)};
      }
    std::ofstream(folder / ("chara_" + tovrik::Util::Digits(look.chara_id, 4) + ".png"), std::ios::binary)
        << picture.EncodePng();
  }
}

}  // namespace sculptor
