// Draws the shapes and icons of the app's style into assets/Style. They are white: templates give them a
// colour. After a change here: cmake --build --preset release --target style_pictures &&
// build/release/style_pictures
#include "engine/graphics/Texture.h"

#include <filesystem>
#include <fstream>
#include <numbers>
#include <sstream>

namespace {

using engine::Pixel;
using engine::Texture;
using engine::Vec2;

// Shapes and icons are laid out in units and drawn with this many pixels for each; the sprite
// files carry the same number.
constexpr int PIXELS_PER_UNIT = 2;
// File names are relative to this folder, and those that begin with "../" lead to other folders of
// the assets.
const std::filesystem::path FOLDER = TOVRIK_ASSET_FOLDER "/Style";

// Draws white with the coverage that distance(point) gives: below zero is inside. Points are in units.
template <class Distance>
void Save(const std::string& name, int size, float spread, Distance&& distance) {
  // `size` is in units, so a picture of 48 has 96 pixels a side.
  const int pixels = size * PIXELS_PER_UNIT;
  Texture picture(pixels, pixels);
  auto out = picture.EditPixels();
  for (int y = 0; y < pixels; ++y)
    for (int x = 0; x < pixels; ++x) {
      // Takes the middle of the pixel. Row 0 is the lowest one, so y grows upwards here, unlike on
      // the grid of the icons.
      const Vec2 point = (Vec2(x, y) + 0.5f) / static_cast<float>(PIXELS_PER_UNIT);
      // On the edge itself the coverage is a half, and it runs from full to none over `spread`
      // units around it. With a spread of 0.5, a point 0.1 outside gets 0.5 - 0.2 = 0.3.
      const float alpha = std::clamp(0.5f - distance(point) / spread, 0.0f, 1.0f);
      out[static_cast<size_t>(y * pixels + x)] = {255, 255, 255,
                                                  static_cast<uint8_t>(std::lround(alpha * 255))};
    }
  std::ofstream(FOLDER / (name + ".png"), std::ios::binary) << picture.EncodePng();
}

// Writes the file that stands beside the picture and has its name. The border is in pixels, the
// same on all four sides.
void SaveBorder(const std::string& name, float border) {
  std::ofstream(FOLDER / (name + ".sprite.json"))
      << "{ \"border\": [" << border << ", " << border << ", " << border << ", " << border
      << "], \"pixels_per_unit\": " << PIXELS_PER_UNIT << " }\n";
}

// The signed distance to a square with rounded corners, where `half` is half its side. The square
// is shrunk by the radius, the distance to that is taken, and the radius is subtracted again. For
// a half of 30 and a radius of 20, the centre gives -10 - 20 = -30 and the middle of a side 20 -
// 20 = 0.
float RoundedBox(Vec2 point, Vec2 center, float half, float radius) {
  const Vec2 corner = glm::abs(point - center) - (half - radius);
  // The first term counts only outside the shrunk square, the second only inside it, so one of
  // them is 0.
  return glm::length(glm::max(corner, Vec2(0))) + std::min(std::max(corner.x, corner.y), 0.0f) - radius;
}

// One pixel in units, which gives an edge that is smooth but not blurred.
constexpr float SHARP = 1.0f / PIXELS_PER_UNIT;

// With rounded corners, to be stretched; an outline is two units wide.
void SaveBox(const std::string& kind, int radius, bool is_outline) {
  // The corners and 4 units between them, which is the part that stretches. For a radius of 8 that
  // makes 20 units or 40 pixels, with borders of 16 and 8 pixels in the middle.
  const int size = radius * 2 + 4;
  const float half = static_cast<float>(size) / 2;
  const auto box = [&](Vec2 point, float inset) {
    // The radius shrinks along with the box, so that the inner edge of an outline runs parallel to
    // the outer one around the corners. It has to be at least the inset of 2; the smallest radius
    // in use is 4.
    return RoundedBox(point, Vec2(half), half - inset, static_cast<float>(radius) - inset);
  };
  const std::string name = "Shape/" + kind + std::to_string(radius);
  // The larger of the two distances keeps what lies inside the outer box and outside the inner
  // one.
  Save(name, size, SHARP,
       [&](Vec2 point) { return is_outline ? std::max(box(point, 0), -box(point, 2)) : box(point, 0); });
  // The border ends where the corners do, so that stretching leaves their curve alone.
  SaveBorder(name, static_cast<float>(radius * PIXELS_PER_UNIT));
}

void SaveShapes() {
  for (const int radius : {4, 8, 16, 24}) {
    SaveBox("round", radius, false);
    SaveBox("outline", radius, true);
  }
  SaveBox("round", 40, false);  // as the pictures of exhibition rooms have them
  // A soft shadow for windows with corners of 24; it reaches 24 units beyond them.
  Save("Shape/shadow", 100, 40, [](Vec2 point) { return RoundedBox(point, Vec2(50), 30, 20) + 2; });
  // The shadow's box reaches 30 units from the centre. With a spread of 40 and the added 2, the
  // coverage ends 18 units beyond it, at 48 of 50, so the picture's edge doesn't cut it. The
  // border of 48 units on each side leaves 4 of the 100 to stretch.
  SaveBorder("Shape/shadow", 48 * PIXELS_PER_UNIT);
  Save("Shape/circle", 48, SHARP, [](Vec2 point) { return glm::length(point - 24.0f) - 24; });
  // A band from 20 to 23 units around the centre: 1.5 to each side of 21.5.
  Save("Shape/ring", 48, SHARP,
       [](Vec2 point) { return std::abs(glm::length(point - 24.0f) - 21.5f) - 1.5f; });
  // These have no part to keep from stretching, but the file still has to tell the pixels per
  // unit.
  for (const char* name : {"Shape/circle", "Shape/ring"}) SaveBorder(name, 0);
}

// Icons are strokes on a grid of 24, from the upper left: M and L as usual, O is a circle (centre, radius), A
// an arc (centre, radius, from and to in degrees, clockwise from the right), F fills what follows up to the
// next M or O.
struct Icon {
  // Names the file below Icon/ and is what FindIcon looks for.
  const char* name;
  const char* path;
};
// Some of these are drawn elsewhere too: SaveIcons reuses several for item types, SaveLogos takes
// "figure", and SaveRanks takes "star" and counts on its being a single closed stroke. A change of
// such a name or path reaches those pictures as well.
constexpr Icon ICONS[] = {
    {"back", "M15 5 L8 12 L15 19"},
    {"forward", "M9 5 L16 12 L9 19"},
    {"up", "M5 15 L12 8 L19 15"},
    {"down", "M5 9 L12 16 L19 9"},
    {"close", "M6 6 L18 18 M18 6 L6 18"},
    {"check", "M5 13 L10 18 L19 7"},
    {"plus", "M12 5 L12 19 M5 12 L19 12"},
    {"minus", "M5 12 L19 12"},
    {"menu", "M4 7 L20 7 M4 12 L20 12 M4 17 L20 17"},
    {"more", "F O5 12 1.6 F O12 12 1.6 F O19 12 1.6"},
    {"search", "O10.5 10.5 6 M15 15 L20 20"},
    {"home", "M3.5 11.5 L12 4 L20.5 11.5 M6 10 L6 20 L18 20 L18 10 M10 20 L10 14 L14 14 L14 20"},
    {"figure", "O12 5 2.4 M12 9 L12 14.5 M5.5 8 L12 10 L18.5 8 M8 21 L12 14.5 L16 21"},
    {"shadow",
     "O12 8.5 4.6 F M4 19 L5.2 18 L8.3 17.3 L12 17 L15.7 17.3 L18.8 18 L20 19 L18.8 20 L15.7 20.7 L12 21 "
     "L8.3 20.7 L5.2 20 L4 19"},
    {"diorama", "M3 18 L12 21.5 L21 18 L12 14.5 L3 18 M12 14.5 L12 9 M8 12 L12 4 L16 12 L8 12"},
    {"shop",
     "M4 9 L5.5 4 L18.5 4 L20 9 L4 9 M5.5 9 L5.5 20 L18.5 20 L18.5 9 M9.5 20 L9.5 14 L14.5 14 L14.5 20"},
    {"capsule", "A12 9 6.5 140 400 M7 13.2 L17 13.2 L19 21 L5 21 L7 13.2 O12 17.2 1.4 O10 9 1.6 O14 7.5 1.6"},
    {"gift",
     "M4 9 L20 9 L20 13 L4 13 L4 9 M5.5 13 L5.5 20.5 L18.5 20.5 L18.5 13 M12 9 L12 20.5 M12 9 L8 4 L6 7 L12 "
     "9 L18 7 L16 4 L12 9"},
    {"settings",
     "O12 12 3.2 A12 12 7 0 360 M12 2.5 L12 5 M12 19 L12 21.5 M2.5 12 L5 12 M19 12 L21.5 12 M5.3 5.3 L7 7 "
     "M17 17 L18.7 18.7 M5.3 18.7 L7 17 M17 7 L18.7 5.3"},
    {"info", "O12 12 9 M12 11 L12 17 F O12 7.6 1.3"},
    {"warning", "M12 3.5 L21.5 20 L2.5 20 L12 3.5 M12 10 L12 14.5 F O12 17.3 1.2"},
    {"question", "O12 12 9 A12 9.8 2.8 180 395 M12 12.8 L12 14 M14.3 11.4 L12 12.8 F O12 17 1.2"},
    {"comment", "M4 4.5 L20 4.5 L20 16.5 L11.5 16.5 L7 20.5 L7 16.5 L4 16.5 L4 4.5"},
    {"heart", "A8 8.6 4.3 155 335 A16 8.6 4.3 205 385 M4.1 10.4 L12 20 L19.9 10.4"},
    {"heart_full", "F O8 8.6 4.3 F O16 8.6 4.3 F M4.71 11.37 L12 20 L19.29 11.37 L12 8 L4.71 11.37"},
    {"star", "M12 3 L14.7 9 L21.2 9.7 L16.3 14 L17.7 20.5 L12 17.2 L6.3 20.5 L7.7 14 L2.8 9.7 L9.3 9 L12 3"},
    {"share", "O6 12 2.5 O17.5 5.5 2.5 O17.5 18.5 2.5 M8.2 10.8 L15.3 6.8 M8.2 13.2 L15.3 17.2"},
    {"camera", "M3 7.5 L7.5 7.5 L9 5 L15 5 L16.5 7.5 L21 7.5 L21 19 L3 19 L3 7.5 O12 13 3.5"},
    {"movie", "M3 6 L15.5 6 L15.5 18 L3 18 L3 6 M15.5 10.5 L21 7.5 L21 16.5 L15.5 13.5"},
    {"picture",
     "M3.5 5 L20.5 5 L20.5 19 L3.5 19 L3.5 5 M3.5 16.5 L9 11 L13 15 L15.5 12.5 L20.5 17 O15.8 8.8 1.2"},
    {"trash",
     "M4 6.5 L20 6.5 M9 6.5 L9 4 L15 4 L15 6.5 M6 6.5 L7 20.5 L17 20.5 L18 6.5 M10 10.5 L10 16.5 M14 10.5 "
     "L14 16.5"},
    {"edit", "M4 20 L5 15.5 L16 4.5 L19.5 8 L8.5 19 L4 20 M13.5 7 L17 10.5"},
    {"lock",
     "M5.5 11 L18.5 11 L18.5 20.5 L5.5 20.5 L5.5 11 M8 11 L8 8 M16 11 L16 8 A12 8 4 180 360 M12 14.5 L12 17"},
    {"eye", "A12 18.5 11.5 214.3 325.7 A12 5.5 11.5 34.3 145.7 O12 12 3"},
    {"bell",
     "M4.5 17.5 L19.5 17.5 L17.5 14.5 L17.5 10 M6.5 10 L6.5 14.5 L4.5 17.5 A12 10 5.5 180 360 M10.5 20.5 "
     "L13.5 20.5"},
    {"user", "O12 8 4 A12 21.5 8 190 350"},
    {"list", "M8.5 6 L20 6 M8.5 12 L20 12 M8.5 18 L20 18 F O4.5 6 1.3 F O4.5 12 1.3 F O4.5 18 1.3"},
    {"grid",
     "M4 4 L10 4 L10 10 L4 10 L4 4 M14 4 L20 4 L20 10 L14 10 L14 4 M4 14 L10 14 L10 20 L4 20 L4 14 M14 14 "
     "L20 14 L20 20 L14 20 L14 14"},
    {"play", "F M7 4.5 L19.5 12 L7 19.5 L7 4.5"},
    {"pause", "M8.5 5.5 L8.5 18.5 M15.5 5.5 L15.5 18.5"},
    {"reload", "A12 12 7.5 -50 230 M17 2.8 L17 6.5 L13.2 6.8"},
    {"globe", "O12 12 9 M3 12 L21 12 A7 12 10.3 -60 60 A17 12 10.3 120 240"},
    {"sound", "M4 9.5 L7.5 9.5 L12 5.5 L12 18.5 L7.5 14.5 L4 14.5 L4 9.5 A12 12 4 -45 45 A12 12 7.5 -45 45"},
    {"trophy",
     "M7 4 L17 4 L17 9 M7 9 L7 4 A12 9 5 0 180 M12 14 L12 18 M8 20 L16 20 M7 6 L3.8 6 L4.5 9.5 L7.5 11 M17 6 "
     "L20.2 6 L19.5 9.5 L16.5 11"},
    {"gallery",
     "M3.5 9.5 L20.5 9.5 L20.5 20.5 L3.5 20.5 L3.5 9.5 M7 9.5 L12 3.5 L17 9.5 M7 17 L10.5 13.5 L13 16 L14.5 "
     "14.5 L17 17"},
    {"box",
     "M12 3 L20 7.3 L20 16.7 L12 21 L4 16.7 L4 7.3 L12 3 M4 7.3 L12 11.6 L20 7.3 M12 11.6 L12 21 M8 5.2 L16 "
     "9.5"},
    {"flag", "M5.5 21.5 L5.5 3.5 L19 3.5 L15.5 8.2 L19 13 L5.5 13"},
    {"exchange", "M4 8 L20 8 M16.2 4.2 L20 8 L16.2 11.8 M20 16 L4 16 M7.8 12.2 L4 16 L7.8 19.8"},
    {"transfer",
     "M12.5 7 L12.5 3 L3.5 3 L3.5 21 L12.5 21 L12.5 17 M7.5 18 L8.5 18 M9 12 L20.5 12 M16.5 8 L20.5 12 L16.5 "
     "16"},
    {"phone", "M7 2.5 L17 2.5 L17 21.5 L7 21.5 L7 2.5 M11 18.3 L13 18.3"},
    {"stone",
     "M7 4 L17 4 L21.5 9.5 L12 20.5 L2.5 9.5 L7 4 M2.5 9.5 L21.5 9.5 M12 20.5 L8.3 9.5 L12 4 L15.7 9.5 L12 "
     "20.5"},
    {"page", "M14 3 L5.5 3 L5.5 21 L18.5 21 L18.5 7.5 L14 3 L14 7.5 L18.5 7.5 M9 12 L15 12 M9 16 L15 16"},
    {"copyright", "O12 12 9 A12 12 4 45 315"},
    {"undo", "M8.5 4 L4 8.5 L8.5 13 M4 8.5 L14 8.5 A14 13.75 5.25 -90 90 M14 19 L8 19"},
    {"redo", "M15.5 4 L20 8.5 L15.5 13 M20 8.5 L10 8.5 A10 13.75 5.25 -90 -270 M10 19 L16 19"},
    {"move",
     "M12 3 L12 21 M3 12 L21 12 M9.3 5.7 L12 3 L14.7 5.7 M9.3 18.3 L12 21 L14.7 18.3 M5.7 9.3 L3 12 L5.7 "
     "14.7 "
     "M18.3 9.3 L21 12 L18.3 14.7"},
    {"turn", "A12 12 8 -35 215 M18.9 3.8 L18.6 7.5 L14.9 7.2 O12 12 1.2"},
    {"land", "M12 3 L12 15.5 M7.5 11 L12 15.5 L16.5 11 M4 20 L20 20"},
    {"light",
     "O12 12 4 M12 2.5 L12 5 M12 19 L12 21.5 M2.5 12 L5 12 M19 12 L21.5 12 M5.3 5.3 L7 7 M17 17 L18.7 18.7 "
     "M18.7 5.3 L17 7 M7 17 L5.3 18.7"},
    {"lens", "O12 12 9 O12 12 3.5 M12 8.5 L18 5.5 M15.5 12 L18.5 18 M12 15.5 L6 18.5 M8.5 12 L5.5 6"},
    {"save",
     "M4 4 L16.5 4 L20 7.5 L20 20 L4 20 L4 4 M8 4 L8 8.5 L15 8.5 L15 4 M7.5 20 L7.5 13.5 L16.5 13.5 L16.5 "
     "20"},
    {"pose",
     "O12 4.8 2.3 M12 7.5 L12 14 M12 9.5 L6 6.5 M12 9.5 L17.5 12.5 M12 14 L7.5 20.5 M12 14 L17 17 L17 21"},
    {"above",
     "M4 13 L12 9.5 L20 13 L12 16.5 L4 13 M12 2 L12 6.5 M10 4.7 L12 6.7 L14 4.7 M4 17 L12 20.5 L20 17"},
    {"unlock", "M5.5 10.5 L18.5 10.5 L18.5 20.5 L5.5 20.5 L5.5 10.5 M8.5 10.5 L8.5 7.5 A12 7.5 3.5 180 340"},
    {"zoom", "O10.5 10.5 6.5 M15.3 15.3 L20.5 20.5 M10.5 7.8 L10.5 13.2 M7.8 10.5 L13.2 10.5"},
    {"card", "M3 6 L21 6 L21 18.5 L3 18.5 L3 6 M3 10 L21 10 M6.5 14.8 L10 14.8"},
    {"ticket",
     "M21 9.8 L21 6.5 L3 6.5 L3 9.8 A3 12 2.2 -90 90 M3 14.2 L3 17.5 L21 17.5 L21 14.2 A21 12 2.2 90 270 "
     "M14.5 9.5 L14.5 14.5"},
    {"key", "O7.5 12 4 M11.5 12 L21 12 L21 15.5 M17 12 L17 14.8"},
    {"copy",
     "M8.5 8.5 L20.5 8.5 L20.5 20.5 L8.5 20.5 L8.5 8.5 M15.5 8.5 L15.5 3.5 L3.5 3.5 L3.5 15.5 L8.5 15.5"},
};

// Points joined by straight lines in their order. The last isn't joined to the first, so an
// outline to be filled comes back to its start by itself.
struct Stroke {
  std::vector<Vec2> points;
  bool filled = false;
};

// Adds 49 points, both ends included, so a full circle closes. As y points down on the grid,
// growing angles turn clockwise; `to` may be smaller than `from` to turn the other way, as in
// "redo", or go beyond 360, as in "capsule".
void AddArc(Stroke& stroke, Vec2 center, float radius, float from, float to) {
  constexpr int STEPS = 48;
  for (int i = 0; i <= STEPS; ++i) {
    const float angle =
        (from + (to - from) * static_cast<float>(i) / STEPS) * std::numbers::pi_v<float> / 180;
    stroke.points.push_back(center + radius * Vec2(std::cos(angle), std::sin(angle)));
  }
}

// Splits a path into strokes. Before the first L there must be an M, O or A, since L adds to the
// stroke that was begun last.
std::vector<Stroke> Read(const char* path) {
  std::vector<Stroke> strokes;
  std::istringstream in(path);
  bool filled = false;
  char command = 0;
  while (in >> command) {
    if (command == 'F') {
      filled = true;
      continue;
    }
    Vec2 point{0};
    in >> point.x >> point.y;
    // Everything but L begins a stroke, and exchange hands it the waiting F and clears it. An F
    // therefore holds for one stroke only, and "F O5 12 1.6 F O12 12 1.6" needs it twice.
    if (command != 'L') strokes.push_back({{}, std::exchange(filled, false)});
    if (command == 'M' || command == 'L') {
      strokes.back().points.push_back(point);
      continue;
    }
    float radius = 0;
    float from = 0;
    // A circle is an arc all the way round; only A reads angles of its own.
    float to = 360;
    in >> radius;
    if (command == 'A') in >> from >> to;
    AddArc(strokes.back(), point, radius, from, to);
  }
  return strokes;
}

// The distance to the middle of a line, so callers subtract half its width. It is below zero only
// inside a filled stroke.
float DistanceTo(const Stroke& stroke, Vec2 point) {
  // Farther than anything on the grid, so that the first segment replaces it.
  float nearest = 1000;
  bool inside = false;
  for (size_t i = 1; i < stroke.points.size(); ++i) {
    const Vec2 a = stroke.points[i - 1];
    const Vec2 b = stroke.points[i];
    const Vec2 along = b - a;
    // Where along the segment the nearest point lies, kept between its ends. The lower bound of
    // the divisor avoids 0 / 0 when both ends are the same point.
    const float part =
        std::clamp(glm::dot(point - a, along) / std::max(glm::dot(along, along), 1e-6f), 0.0f, 1.0f);
    nearest = std::min(nearest, glm::length(point - a - along * part));
    // Counts the edges to the right of the point: an odd number means inside. Comparing with > at
    // both ends counts a corner that two edges share just once, and skips level edges, so the
    // division by along.y is never by 0. For the same reason a half circle from 0 to 180 degrees
    // can be filled although its level side is missing.
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) / along.y * along.x)
      inside = !inside;
  }
  return stroke.filled && inside ? -nearest : nearest;
}

void SaveIcon(const std::string& name, const Icon& icon) {
  constexpr int SIZE = 48;
  // Units for each step of the grid: the 24 of the grid fill the 48 of the picture.
  constexpr float SCALE = SIZE / 24.0f;
  const std::vector<Stroke> strokes = Read(icon.path);
  Save(name, SIZE, SHARP, [&](Vec2 point) {
    // Turns y over, because paths count from the top and Save from the bottom.
    const Vec2 on_grid = Vec2(point.x, SIZE - point.y) / SCALE;
    float nearest = 1000;
    // The nearest stroke wins, which unites them all. Lines are 1.9 wide on the grid, while filled
    // strokes keep their exact outline. For "minus", a point 1 below the line is 1 - 0.95 = 0.05
    // away on the grid.
    for (const Stroke& stroke : strokes)
      nearest = std::min(nearest, DistanceTo(stroke, on_grid) - (stroke.filled ? 0.0f : 0.95f));
    // Back from the grid to units, as Save compares the distance with a spread in units: the 0.05
    // becomes 0.1.
    return nearest * SCALE;
  });
  SaveBorder(name, 0);
}

// The name must stand in ICONS, as the result of the search is used as it is. The reference stays
// valid, since the table lasts as long as the program.
const Icon& FindIcon(std::string_view name) {
  return *std::ranges::find(ICONS, name, &Icon::name);
}

void SaveIcons() {
  for (const Icon& icon : ICONS) SaveIcon(std::string("Icon/") + icon.name, icon);
  // The kinds of items, by their numbers. Those that aren't named here have pictures of their own.
  constexpr std::pair<const char*, const char*> ITEM_TYPES[] = {
      {"0002", "pose"},  {"0003", "settings"}, {"0030", "camera"}, {"0050", "ticket"}, {"0060", "trophy"},
      {"0200", "sound"}, {"0201", "sound"},    {"0202", "sound"},  {"0300", "home"},   {"0301", "gallery"},
      {"0400", "key"},   {"0900", "stone"},    {"0901", "star"},   {"0902", "card"},   {"ItemSet", "gift"}};
  // The names lead out of the style's folder, and each picture gets a sprite file there too. One
  // icon may serve several types, as "sound" does.
  for (const auto& [type, icon] : ITEM_TYPES)
    SaveIcon(std::string("../Images/Common/ItemType/") + type, FindIcon(icon));
}

// ---- Logos ------------------------------------------------------------------------------------

// "Tovrik" on the grid of the icons, 55 wide.
constexpr const char* WORD =
    "M0 3 L10 3 M5 3 L5 17 O16 12.2 4.7 M22.8 7.5 L26.8 17 L30.8 7.5 M35 7.5 L35 17 A39 11.5 4 180 285 "
    "M44.2 7.5 L44.2 17 F O44.2 3.4 0.6 M49.2 2.5 L49.2 17 M54.8 7.5 L49.2 12.8 M51.3 11 L55.3 17";

// A path placed somewhere in a picture. It can be called with a point and gives the distance, so
// it serves directly as the `distance` of Painting::Paint.
struct Drawing {
  std::vector<Stroke> strokes;
  // In units, as are the points it is called with.
  Vec2 corner;  // upper left, from the picture's own
  float scale;
  float half_width;  // of the strokes, on the grid

  float operator()(Vec2 point) const {
    // The inverse of the placing: first the corner is taken off, then the scale.
    const Vec2 on_grid = (point - corner) / scale;
    float nearest = 1000;
    // The half width comes off filled strokes as well, so they grow by it and their corners become
    // round. SaveIcon differs in this.
    for (const Stroke& stroke : strokes)
      nearest = std::min(nearest, DistanceTo(stroke, on_grid) - half_width);
    // Distances on the grid are smaller by the scale. Without this factor, edges and soft shadows
    // would change in width with the size of the drawing.
    return nearest * scale;
  }
};

// Pictures of several colours, laid over each other; points count from the upper left.
class Painting {
 public:
  // Width and height are in pixels, while Paint hands out points in units of `scale` pixels. The
  // picture starts fully transparent.
  Painting(int width, int height, float scale) : _picture(width, height, {255, 255, 255, 0}), _scale(scale) {}

  // Covers what lies inside; `spread` makes the edge soft, outwards.
  template <class Distance>
  Painting& Paint(Pixel color, const Distance& distance, float spread = 0) {
    const auto out = _picture.EditPixels();
    const int width = _picture.Width(), height = _picture.Height();
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x) {
        // Rows are stored from the bottom up, so the height turns them over and y counts from the
        // top, as on the grid.
        const float away =
            distance(Vec2(static_cast<float>(x) + 0.5f, static_cast<float>(height - y) - 0.5f) / _scale);
        // A soft edge is full up to the outline and fades over `spread` units beyond it. A sharp
        // one is a pixel wide around the outline: at 3 pixels a unit, 0.1 outside is 0.3 of a
        // pixel and gives 0.2.
        const float cover = spread > 0 ? std::clamp(1 - away / spread, 0.0f, 1.0f)
                                       : std::clamp(0.5f - away * _scale, 0.0f, 1.0f);
        Pixel& below = out[static_cast<size_t>(y * width + x)];
        const float alpha = cover * static_cast<float>(color.a) / 255;
        // What the new layer lets through of the old one. Colours aren't multiplied by their alpha
        // here, so mix weighs both by their share and divides by the sum. Half coverage over a
        // transparent pixel thus gives the full colour at half alpha, with no fringe of the colour
        // below.
        const float kept = static_cast<float>(below.a) / 255 * (1 - alpha);
        const float sum = alpha + kept;
        // Both are transparent: there is nothing to draw, and mix would divide by 0.
        if (sum <= 0) continue;
        const auto mix = [&](uint8_t over, uint8_t under) {
          return static_cast<uint8_t>(
              std::lround((static_cast<float>(over) * alpha + static_cast<float>(under) * kept) / sum));
        };
        below = {mix(color.r, below.r), mix(color.g, below.g), mix(color.b, below.b),
                 static_cast<uint8_t>(std::lround(sum * 255))};
      }
    return *this;
  }
  void Save(const std::string& name) const {
    // Goes to the folder that holds the style's, and writes no sprite file, unlike SaveIcon.
    std::ofstream(FOLDER / ".." / (name + ".png"), std::ios::binary) << _picture.EncodePng();
  }

 private:
  Texture _picture;
  float _scale;
};

// The title's, and what photos get when they leave the app: three that can be read on any ground, on a field
// of 192 x 96, and the band below shared ones.
void SaveLogos() {
  constexpr int WIDTH = 192, HEIGHT = 96, SCALE = 3;
  constexpr Pixel WHITE, ACCENT{76, 91, 240}, DARK{17, 20, 29}, SHADE{17, 20, 29, 190};
  const auto figure = [](Vec2 corner, float scale) {
    return Drawing{Read(FindIcon("figure").path), corner, scale, 1.1f};
  };
  const auto word = [](Vec2 corner, float scale) { return Drawing{Read(WORD), corner, scale, 1.25f}; };
  // As RoundedBox, but with a half for each direction, so that it can be longer than high. With a
  // radius equal to the smaller half, the ends are round.
  const auto plate = [](Vec2 center, Vec2 half, float radius) {
    return [=](Vec2 point) {
      const Vec2 corner = glm::abs(point - center) - (half - radius);
      return glm::length(glm::max(corner, Vec2(0))) + std::min(std::max(corner.x, corner.y), 0.0f) - radius;
    };
  };

  const Drawing free_figure = figure({12, 42}, 2), free_word = word({64, 47}, 2.15f);
  // Figure and word as one shape. SHADE is partly transparent, and painting the two after each
  // other would darken the places where their soft edges meet.
  const auto both = [&](Vec2 point) { return std::min(free_figure(point), free_word(point)); };
  Painting(WIDTH * SCALE, HEIGHT * SCALE, SCALE)
      .Paint(SHADE, both, 5)
      .Paint(WHITE, both)
      .Save("LogoAndCopyright/Logo1");

  // The plate reaches from 18 to 190 and from 46 to 94, so it stays within the field of 192 x 96.
  Painting(WIDTH * SCALE, HEIGHT * SCALE, SCALE)
      .Paint(ACCENT, plate({104, 70}, {86, 24}, 24))
      .Paint(WHITE, figure({28, 50}, 1.65f))
      .Paint(WHITE, word({70, 52}, 1.85f))
      .Save("LogoAndCopyright/Logo2");

  const auto ring = [&](Vec2 point) { return std::abs(glm::length(point - Vec2(146, 50)) - 41) - 0.8f; };
  Painting(WIDTH * SCALE, HEIGHT * SCALE, SCALE)
      .Paint(DARK, plate({146, 50}, Vec2(45), 45))
      .Paint(WHITE, ring)
      .Paint(WHITE, figure({126, 13}, 1.65f))
      .Paint(WHITE, word({115.8f, 56}, 1.09f))
      .Save("LogoAndCopyright/Logo3");

  // In units; with 2 pixels each the band becomes 1080 x 88. The first layer gives -1 everywhere,
  // which means inside, and so fills all of it.
  constexpr int BAND_WIDTH = 540, BAND_HEIGHT = 44, BAND_SCALE = 2;
  Painting(BAND_WIDTH * BAND_SCALE, BAND_HEIGHT * BAND_SCALE, BAND_SCALE)
      .Paint(DARK, [](Vec2) { return -1.0f; })
      .Paint(WHITE, figure({206, 6}, 1.3f))
      .Paint(WHITE, word({246, 8}, 1.4f))
      .Save("Images/photoLogo");

  // At scale 5 the 24 of the figure's grid fill the height of 120 exactly.
  constexpr int TITLE_WIDTH = 456, TITLE_HEIGHT = 120, TITLE_SCALE = 2;
  Painting(TITLE_WIDTH * TITLE_SCALE, TITLE_HEIGHT * TITLE_SCALE, TITLE_SCALE)
      .Paint(WHITE, figure({0, 0}, 5))
      .Paint(WHITE, word({130, 12.5f}, 5.375f))
      .Save("UI/Startup/logo");
}

// How rare an item is: as many stars, in the middle of a field for five.
void SaveRanks() {
  constexpr int STAR = 24, HEIGHT = 28, SCALE = 3;
  constexpr Pixel GOLD{255, 193, 46}, EDGE{150, 84, 10};
  for (int rank = 1; rank <= 5; ++rank) {
    Painting painting(5 * STAR * SCALE, HEIGHT * SCALE, SCALE);
    for (int i = 0; i < rank; ++i) {
      std::vector<Stroke> star = Read(FindIcon("star").path);
      // The path has no F, because the icon is an outline. Read gives a new copy each time, so the
      // icon itself doesn't change.
      star[0].filled = true;
      // Half the free places go to the left. With 3 stars, the left edges are (48 + 48 * i) / 2 =
      // 24, 48 and 72, which leaves 24 units free on either side of the 120.
      const float left = static_cast<float>(STAR * (5 - rank) + 2 * STAR * i) / 2;
      // The same star twice: the wider one shows as a rim of 1.6 around the inner one. It spans 1
      // to 23 of its 24 units, so neighbours don't touch.
      const Drawing edge{star, {left, 2}, 1, 1.8f}, inner{star, {left, 2}, 1, 0.2f};
      painting.Paint(EDGE, edge).Paint(GOLD, inner);
    }
    const std::string name = "Images/Common/Rank/Rank00" + std::to_string(rank);
    // The picture and its sprite file share the name, from Rank001 to Rank005.
    painting.Save(name);
    std::ofstream(FOLDER / ".." / (name + ".sprite.json")) << "{ \"pixels_per_unit\": " << SCALE << " }\n";
  }
}

// The mask that rounds off users' icons, and the icon of users without one, in the style's accent colours.
void SaveUserPictures() {
  constexpr int SIZE = 256;
  const auto circle = [](Vec2 point, Vec2 center, float radius) {
    return glm::length(point - center) - radius;
  };
  // Drawn by Save, so 256 units become 512 pixels. The circle touches all four sides.
  Save("../Images/circleFullSizeAlpha", SIZE, SHARP,
       [&](Vec2 point) { return circle(point, Vec2(128), 128); });

  Texture picture(SIZE, SIZE);
  auto out = picture.EditPixels();
  for (int y = 0; y < SIZE; ++y)
    for (int x = 0; x < SIZE; ++x) {
      // Here a unit is a pixel, so distances need no scaling before `cover`. As y grows upwards,
      // the head at 152 stands above the shoulders, whose centre is at 4.
      const Vec2 point = Vec2(x, y) + 0.5f;
      const auto cover = [](float distance) { return std::clamp(0.5f - distance, 0.0f, 1.0f); };
      // The smaller distance unites head and shoulders. The head ends at 106 and the shoulders at
      // 86, which leaves a gap of 20.
      const float person = std::min(circle(point, {128, 152}, 46), circle(point, {128, 4}, 82));
      const engine::Vec3 color =
          glm::mix(engine::Vec3(230, 232, 254), engine::Vec3(76, 91, 240), cover(person));
      // The round outline goes into the alpha only; the colours are set in the corners too.
      const float alpha = cover(circle(point, Vec2(128), 128));
      out[static_cast<size_t>(y * SIZE + x)] = {
          static_cast<uint8_t>(std::lround(color.r)), static_cast<uint8_t>(std::lround(color.g)),
          static_cast<uint8_t>(std::lround(color.b)), static_cast<uint8_t>(std::lround(alpha * 255))};
    }
  std::ofstream(FOLDER / "../UI/Profile/cmn_user_icon.png", std::ios::binary) << picture.EncodePng();
}

// What users answer to posts with: layers over each other, on the grid of the icons.
struct Layer {
  Pixel color;
  const char* path;
  // Lines need one above 0 to show at their full colour, since nothing is inside a line without
  // width.
  float half_width = 0;  // of strokes; filled shapes grow by it, with round corners
};

void SaveReactions() {
  constexpr int SIZE = 24, SCALE = 5;
  constexpr Pixel SKIN{255, 201, 60}, EDGE{222, 150, 24}, INK{92, 55, 22}, RED{236, 64, 88}, WHITE,
      SHINE{255, 255, 255, 110}, ORANGE{250, 112, 40}, YELLOW{255, 208, 74}, BROWN{150, 98, 70},
      SPARK{250, 166, 40};
  // The larger disc below shows as a rim of 0.8 around the skin.
  const std::vector<Layer> face{{EDGE, "F O12 12 10.6"}, {SKIN, "F O12 12 9.8"}};
  const auto with_face = [&](std::vector<Layer> layers) {
    // The face goes in front of the list because the first layers are painted first and so lie
    // below the features.
    layers.insert(layers.begin(), face.begin(), face.end());
    return layers;
  };
  // The order of layers matters. "clap" paints fingers and palm in EDGE before either in SKIN,
  // each 0.6 wider, so that a rim runs around the whole hand but not between its parts.
  const std::pair<const char*, std::vector<Layer>> reactions[] = {
      {"smile", with_face({{INK, "F O8.4 10 1.3 F O15.6 10 1.3"}, {INK, "A12 12 5.4 25 155", 0.75f}})},
      {"laugh", with_face({{INK, "A8 10.6 1.9 190 350 A16 10.6 1.9 190 350", 0.7f},
                           {INK, "F A12 13 5.2 0 180"},
                           {RED, "F A12 16.2 2.3 0 360"}})},
      {"surprise", with_face({{INK, "F O8.4 9.6 1.3 F O15.6 9.6 1.3"},
                              {INK, "A8.2 7.4 2.2 215 325 A15.8 7.4 2.2 215 325", 0.45f},
                              {INK, "F O12 15.8 2.6"}})},
      {"heart",
       {{RED, "F O8 8.6 3.3 F O16 8.6 3.3 F M5.48 10.75 L12 18.6 L18.52 10.75 L12 8 L5.48 10.75", 1.2f},
        {SHINE, "A8 9.6 2.6 190 265", 0.7f}}},
      {"star",
       {{SPARK,
         "F M12 3.6 L14.5 9.2 L20.5 9.9 L16 14 L17.2 19.9 L12 16.9 L6.8 19.9 L8 14 L3.5 9.9 L9.5 9.2 L12 3.6",
         1.4f},
        {YELLOW,
         "F M12 5 L14 9.8 L19.2 10.4 L15.3 13.8 L16.3 18.7 L12 16.1 L7.7 18.7 L8.7 13.8 L4.8 10.4 L10 9.8 "
         "L12 5",
         0.6f}}},
      {"clap",
       {{EDGE,
         "M7.2 9.4 L11.6 15.6 M9.4 6.9 L13.6 13 M12.3 5.8 L15.6 11.4 M15.2 6.6 L17.4 11.4 M6.4 13 L10.4 18 "
         "M17.6 10.4 L17.8 15",
         1.75f},
        {EDGE, "F O13.6 15.6 5.2"},
        {SKIN,
         "M7.2 9.4 L11.6 15.6 M9.4 6.9 L13.6 13 M12.3 5.8 L15.6 11.4 M15.2 6.6 L17.4 11.4 M6.4 13 L10.4 18 "
         "M17.6 10.4 L17.8 15",
         1.15f},
        {SKIN, "F O13.6 15.6 4.6"},
        {SPARK, "M4.2 3.2 L5.6 5.4 M8 1.8 L8.4 4 M1.8 7 L4 7.8", 0.6f}}},
      {"fire",
       {{ORANGE, "F O12 15 5 F M7 15 L7.4 9 L9.4 11 L12.4 3.4 L16.4 10 L17 15 L7 15", 1.3f},
        {YELLOW, "F O12 16.6 2.4 F M9.6 16.6 L12.2 11.6 L14.4 16.6 L9.6 16.6", 0.9f}}},
      {"paw",
       {{BROWN, "F O5.2 11 2.3 F O9.3 6.4 2.5 F O14.7 6.4 2.5 F O18.8 11 2.3"},
        {BROWN, "F M12 12.4 L15.4 15.6 L16 18.2 L14 18.9 L12 18.2 L10 18.9 L8 18.2 L8.6 15.6 L12 12.4",
         1.7f}}}};
  for (const auto& [name, layers] : reactions) {
    Painting painting(SIZE * SCALE, SIZE * SCALE, SCALE);
    for (const Layer& layer : layers)
      painting.Paint(layer.color, Drawing{Read(layer.path), Vec2(0), 1, layer.half_width});
    painting.Save(std::string("UI/_ImgEmo/emo_") + name);
  }
}

}  // namespace

int main() {
  // This also creates the style's folder, which has to exist before the paths with ".." below can
  // be followed through it.
  std::filesystem::create_directories(FOLDER / "Icon");
  std::filesystem::create_directories(FOLDER / "Shape");
  SaveShapes();
  // Comes before SaveIcons, which writes item types there: an output stream doesn't create
  // folders.
  std::filesystem::create_directories(FOLDER / "../Images/Common/ItemType");
  SaveIcons();
  std::filesystem::create_directories(FOLDER / "../Images");
  std::filesystem::create_directories(FOLDER / "../UI/Profile");
  SaveUserPictures();
  std::filesystem::create_directories(FOLDER / "../LogoAndCopyright");
  SaveLogos();
  std::filesystem::create_directories(FOLDER / "../Images/Common/Rank");
  SaveRanks();
  std::filesystem::create_directories(FOLDER / "../UI/_ImgEmo");
  SaveReactions();
}
