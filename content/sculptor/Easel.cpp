/*
 * Makes outlines, shapes and words into transparent pictures. An outline is a function that is
 * negative inside, and Cushion swells one into a solid. Put brings a shape into the studio through
 * a model file. Take and Lettering then go the same way: set things up, step the studio, measure
 * the bounds, photograph, destroy, and step again. They share one studio, so what one of them
 * leaves standing would show up in the next picture. Sticker works on pixels alone and needs no
 * studio.
 */
#include "content/sculptor/Easel.h"

#include "content/sculptor/Field.h"
#include "content/sculptor/Model.h"
#include "content/sculptor/World.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/text/WorldText.h"

#include <unistd.h>

#include <cmath>

using namespace engine;

namespace sculptor {

Area StarArea(int points, float inner) {
  std::vector<Vec2> corners;
  // Corners alternate between the tips at 0.42 and the notches at 0.42 * inner, beginning straight
  // up. With 5 points and an inner of 0.55 there is a corner every 36 degrees, at 0.42 and 0.231
  // in turn.
  for (int i = 0; i < 2 * points; ++i) {
    const float angle = glm::radians(180.0f * static_cast<float>(i) / static_cast<float>(points));
    corners.push_back(Vec2(std::sin(angle), std::cos(angle)) * (i % 2 == 0 ? 0.42f : 0.42f * inner) -
                      Vec2(0, 0.02f));
  }
  return Polygon(corners, 0.07f);
}

Area HeartArea() {
  std::vector<Vec2> corners;
  for (int i = 0; i < 48; ++i) {
    // 48 steps of 7.5 degrees go round the curve once. Adding 2 before the scaling brings the
    // heart nearer the middle: its lower tip comes to (-17 + 2) * 0.0265, about -0.4, and its
    // sides reach 16 * 0.0265, about 0.42.
    const float t = glm::radians(7.5f * static_cast<float>(i)), side = std::sin(t);
    corners.push_back(Vec2(16 * side * side * side, 13 * std::cos(t) - 5 * std::cos(2 * t) -
                                                        2 * std::cos(3 * t) - std::cos(4 * t) + 2) *
                      0.0265f);
  }
  return Polygon(corners, 0.03f);
}

Area MoonArea() {
  return [](Vec2 p) {
    // A point belongs to the crescent when it is within 0.46 of the middle but outside the smaller
    // circle, which is set off to the upper right.
    const float moon = glm::length(p) - 0.46f, shade = glm::length(p - Vec2(0.25f, 0.12f)) - 0.39f;
    const float cut = std::max(0.04f + moon, 0.04f - shade);  // with round tips
    return cut - 0.04f;
  };
}

Area GearArea() {
  std::vector<Vec2> corners;
  for (int i = 0; i < 32; ++i) {
    // Four corners for each tooth: up, along, down, and on to the next.
    const float angle = glm::radians(45.0f * static_cast<float>(i / 4) +
                                     std::array{-12.0f, -8.0f, 8.0f, 12.0f}[static_cast<size_t>(i % 4)]);
    // Whole-number division picks one of eight teeth and the remainder its corner. Tooth 1 has
    // corners at 33, 37, 53 and 57 degrees, the middle two out at 0.44 and the others at the foot,
    // 0.33.
    corners.push_back(Vec2(std::sin(angle), std::cos(angle)) * (i % 4 == 1 || i % 4 == 2 ? 0.44f : 0.33f));
  }
  return Polygon(corners, 0.025f) && !Oval({0, 0}, Vec2(0.14f));
}

Area BoltArea() {
  return Polygon({{0.1f, 0.45f},
                  {-0.26f, -0.04f},
                  {-0.04f, -0.04f},
                  {-0.12f, -0.45f},
                  {0.26f, 0.09f},
                  {0.03f, 0.09f},
                  {0.2f, 0.45f}},
                 0.035f);
}

Shape Cushion(const Area& outline, float depth, float cell) {
  // Has to stay below the 0.34 of the depth that the rim has for its half thickness, or the
  // rounding would not fit there.
  const float round = depth * 0.32f;
  return Skin(
      [=](Vec3 p) {
        const float inside = outline(Vec2(p));
        // Thicker in the middle.
        const float deep = std::clamp(-inside / 0.17f, 0.0f, 1.0f);
        // Half the thickness grows from 0.34 of the depth at the rim to 0.5 of it from 0.17 inside
        // onwards. For a depth of 0.22 that is 0.075 to 0.11. The curve is level where it ends, so
        // the flat middle begins without a crease.
        const float half = depth * (0.34f + 0.16f * deep * (2 - deep));
        const Vec2 out(inside + round, std::abs(p.z) - half + round);
        // Both distances are measured from surfaces drawn in by the rounding. Beyond both of them
        // the distance to their corner counts, otherwise the larger one, and taking the rounding
        // off again moves the surface back out with a round edge.
        return glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.0f) - round;
      },
      cell);
}

SceneObject& Easel::Put(const std::string& package) {
  const std::filesystem::path folder = PackageFolder(_world, package);
  return _studio.Load(ModelFolder(folder), folder.filename());
}

SceneObject& Easel::Put(const Shape& shape) {
  // Through a file, as any other model.
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("easel" + std::to_string(getpid()));
  // The process number in the folder keeps programs that run at the same time apart, and the
  // counter gives each shape of this easel a name of its own.
  Model model("Shape" + std::to_string(++_shapes));
  model.Top().Add("Model").Show(shape);
  model.Shade(0.1f, 0.45f, 0.7f);
  model.Write(folder);
  SceneObject& object = _studio.Load(folder, model.Top().Name());
  // The files go at once, so the loading must be done with them when it returns.
  std::filesystem::remove_all(folder);
  return object;
}

std::shared_ptr<Texture> Easel::Take(const Shape& shape, int size, Vec3 degrees) {
  SceneObject& object = Put(shape);
  object.SetLocalEuler(degrees);
  _studio.Step();
  std::optional<Bounds> box;
  // Measured after the turn and the step, so that the picture fits the shape as it is seen. The
  // shape has to show something, as the box is filled by its renderers alone.
  for (const auto* renderer : object.GetAllBelow<WorldRenderer>()) Include(box, renderer->VisibleBounds());
  constexpr float VIEW = 14;
  const float half = std::max(box->extents.x, box->extents.y) * 1.04f;
  // Half the view's angle and half the size give the distance, and the depth is added so that the
  // front fits too. Extents of 0.5, 0.4 and 0.1 make half 0.52 and the distance 0.52 / tan(7°) +
  // 0.1, about 4.34.
  const float distance = half / std::tan(glm::radians(VIEW) / 2) + box->extents.z;
  _studio.Frame(size, size);
  _studio.SetGround({0, 0, 0, 0});
  auto picture = _studio.Photo(box->center + Vec3(0, 0, distance), box->center, VIEW);
  object.Destroy();
  _studio.Step();
  return picture;
}

void Easel::Save(const std::string& bundle, const std::string& name, const Texture& picture) {
  SaveFile(_world / "bundles" / bundle / (name + ".png"), picture.EncodePng());
}

std::shared_ptr<Texture> Sticker(const Texture& picture) {
  const int width = picture.Width(), height = picture.Height();
  const float border = static_cast<float>(height) * 0.028f;
  const int room = static_cast<int>(border * 2.4f);
  // The result is as large as the picture given, so that one shrinks to make room. At a height of
  // 500 the border is 14, the room 33 on each side and the reach 30: the reach is less than the
  // room, so border and shadow are not cut off.
  const auto small = picture.Scaled(width - 2 * room, height - 2 * room);
  // How far each pixel is from the picture, as far as the border and its shadow go.
  const int reach = static_cast<int>(border * 2.2f);
  std::vector<float> distances(static_cast<size_t>(width * height), static_cast<float>(reach));
  const auto is_seen = [&](int x, int y) {
    return x >= 0 && y >= 0 && x < small->Width() && y < small->Height() && small->At(x, y).a > 127;
  };
  for (int y = 0; y < small->Height(); ++y)
    for (int x = 0; x < small->Width(); ++x) {
      if (!is_seen(x, y)) continue;
      const bool is_edge =
          !is_seen(x - 1, y) || !is_seen(x + 1, y) || !is_seen(x, y - 1) || !is_seen(x, y + 1);
      // The nearest seen pixel to a point outside is one on the edge, so edge pixels alone spread
      // their distance. Those within only set their own place to 0, which spares most of the work.
      const int far = is_edge ? reach : 0;
      for (int dy = -far; dy <= far; ++dy)
        for (int dx = -far; dx <= far; ++dx) {
          const int at_x = x + room + dx, at_y = y + room + dy;
          if (at_x < 0 || at_y < 0 || at_x >= width || at_y >= height) continue;
          float& distance = distances[static_cast<size_t>(at_y * width + at_x)];
          distance = std::min(distance, std::hypot(static_cast<float>(dx), static_cast<float>(dy)));
        }
    }
  const auto distance_at = [&](Vec2 p) {
    const auto at = [&](float part, int size) {
      // Both directions are scaled by the height, as one unit of the canvas is its height. Points
      // beyond the picture take the nearest pixel.
      return std::clamp(static_cast<int>(part * static_cast<float>(height)), 0, size - 1);
    };
    return distances[static_cast<size_t>(at(p.y, height) * width + at(p.x, width))] /
           static_cast<float>(height);
  };
  const float wide = border / static_cast<float>(height);
  Canvas canvas(width, height, {1, 1, 1, 0});
  canvas.Fill([&](Vec2 p) { return distance_at(p + Vec2(0, wide * 0.35f)) - wide * 1.05f; },
              Hex(0x2A3350).WithAlpha(0.4f), wide * 1.4f);
  // Also covers the ground beneath the picture, where the distance is 0, so its half transparent
  // edges blend into white and not into the shadow laid before.
  canvas.Fill([&](Vec2 p) { return distance_at(p) - wide; }, Hex(0xFFFFFF));
  canvas.Lay(*small, room, room);
  return canvas.Picture();
}

std::shared_ptr<Texture> Lettering(Easel& easel, const std::string& text, Color color, int width,
                                   int height) {
  // Each letter twice: the darker one behind makes it thick.
  SceneObject& top = SceneObject::Create("Lettering");
  const auto add = [&](Vec3 place, Color own) {
    SceneObject& object = top.AddChild("Text");
    object.SetLocalPosition(place);
    object.SetLocalEuler({0, 180, 0});  // towards the camera
    auto& letters = object.Add<WorldText>();
    letters._text = text;
    letters._font = Font::Named("Bold");
    letters._size = 100;
    letters._color = own;
  };
  // Eight darker copies, the farthest first, each a step further left, down and back than the
  // next; together they look like the side of a thick letter. The clear one comes last, at the
  // front.
  for (int i = 8; i > 0; --i)
    add({-0.006f * static_cast<float>(i), -0.01f * static_cast<float>(i), -0.004f * static_cast<float>(i)},
        Mixed(color, Hex(0x2A2A50), 0.45f));
  add(Vec3(0), color);
  Studio& studio = easel.GetStudio();
  studio.Step();
  std::optional<Bounds> box;
  for (const auto* letters : top.GetAllBelow<WorldText>()) Include(box, letters->WorldBounds());
  studio.Frame(width, height);
  studio.SetGround({0, 0, 0, 0});
  constexpr float VIEW = 10;
  // Half the height that the camera has to see. The width is turned into a height by the picture's
  // proportions: at 800 by 200, an extent of 2 across needs 0.5, which wins over an upright extent
  // of 0.5 counted as 0.4.
  const float half = std::max(box->extents.y * 0.8f,
                              box->extents.x * static_cast<float>(height) / static_cast<float>(width)) *
                     1.06f;
  auto picture =
      studio.Photo(box->center + Vec3(0, 0, half / std::tan(glm::radians(VIEW) / 2)), box->center, VIEW);
  top.Destroy();
  studio.Step();
  return picture;
}

}  // namespace sculptor
