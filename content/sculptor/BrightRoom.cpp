// The bright exhibition room: walls, floors, ceilings and windows to choose from.
#include "content/sculptor/Canvas.h"
#include "content/sculptor/RoomKit.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/Windows.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Builds the parts of one exhibition hall and writes each as its own package: two walls, two
// floors, two ceilings and two windows, all given the same HALL. Painted surfaces start as a
// repeating picture on a Canvas, which Tiled spreads over a sheet. Wall builders are handed to
// WriteWalls as functions, while floors and ceilings go through MakeFloor and MakeRoof. The
// pictures sit in function-local statics, so each is painted at its first use and then kept.
constexpr Hall HALL{{36, 20, 28}};

constexpr Color WHITE = Hex(0xFFFBF3);
constexpr Color OAK = Hex(0xC8935F);
constexpr Color DARK_OAK = Hex(0x8F6242);
constexpr Color GOLD = Hex(0xF0C060);

// ---- Walls ----------------------------------------------------------------------------------------

// Along the foot and the top of a wall.
Shape Rails(float width, Color color) {
  // The top rail is centred 0.2 below HALL.size.y, so its height of 0.5 runs from 19.55 to 20.05
  // and overlaps the ceiling line.
  return Box({width, 0.9f, 0.16f}, 0.04f, 2).Moved({0, 0.45f, 0.06f}).Colored(color) +
         Box({width, 0.5f, 0.4f}, 0.1f, 3).Moved({0, HALL.size.y - 0.2f, 0.1f}).Colored(color);
}

Shape WhiteWall(float width, Side) {
  Shape wall = Sheet({width, HALL.size.y}, 1).Moved({0, HALL.size.y / 2, 0}).Colored(Hex(0xFBF3E6)).In(MATT);
  // The count is rounded down and the step stretched to fill the width: 36 gives 9 panels of 4, 30
  // gives 7 of about 4.29. Below 4 the count is 0, and step, then a division by zero, goes unused
  // because the loop does not run.
  const int panels = static_cast<int>(width / 4);
  const float step = width / static_cast<float>(panels);
  // Two boxes make each panel: inset 0.35 puts the larger one's front at z 0.07, inset 0.65 the
  // smaller one's at 0.125. The test against 0.5 tells them apart.
  for (int i = 0; i < panels; ++i)
    for (const float inset : {0.35f, 0.65f})
      wall += Box({step - 2 * inset, 4.8f - 2 * inset, 0.1f}, 0.035f)
                  .Moved({-width / 2 + (static_cast<float>(i) + 0.5f) * step, 3.4f,
                          inset > 0.5f ? 0.075f : 0.02f})
                  .Colored(inset > 0.5f ? Hex(0xF1E9DB) : WHITE);
  return wall + Box({width, 0.3f, 0.26f}, 0.08f, 2).Moved({0, 5.95f, 0.08f}).Colored(WHITE) +
         Rails(width, WHITE);
}

const Finish& Bricks() {
  static const Finish bricks = [] {
    Canvas canvas(512, 512, Hex(0xE9DCCB));
    // ROWS must stay even: odd rows are shifted by half a brick, and an odd count would put two
    // unshifted rows together where the picture repeats.
    constexpr int COLUMNS = 4, ROWS = 12;
    const Vec2 size(1.0f / COLUMNS, 1.0f / ROWS);
    for (int row = 0; row < ROWS; ++row)
      for (int column = -1; column <= COLUMNS; ++column) {
        // Columns -1 and 3 share a seed, as (-1 + 4) % 4 is 3. In a shifted row they are centred
        // on x 0 and x 1, so the half bricks at the two edges match in colour when tiled.
        const int seed = row * 10 + (column + COLUMNS) % COLUMNS;
        const Color color = Mixed(Mixed(Hex(0xC9704F), Hex(0xE0916A), Chance(seed)), Hex(0xA85A48),
                                  Chance(seed + 300) * 0.4f);
        const Vec2 middle((static_cast<float>(column) + (row % 2 == 0 ? 0.5f : 1.0f)) * size.x,
                          (static_cast<float>(row) + 0.5f) * size.y);
        canvas.Fill(RoundedBox(middle, size - 0.012f, 0.012f), Mixed(color, Hex(0x7A4034), 0.35f));
        canvas.Fill(RoundedBox(middle + Vec2(-0.001f, 0.003f), size - 0.018f, 0.012f), color, 0.008f);
      }
    return Finish{"Bricks", 0.12f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  return bricks;
}

Shape BrickWall(float width, Side) {
  return Tiled({width, HALL.size.y}, Bricks(), {8, 8}, 1).Moved({0, HALL.size.y / 2, 0}) +
         Rails(width, DARK_OAK);
}

// ---- Floors and ceilings --------------------------------------------------------------------------

void MakeFloor(const std::filesystem::path& package, const Finish& finish, float tile) {
  // The sheet starts upright, so the room's depth is given as its height. Turning by -90 lays it
  // face up; ceilings use 90 to face down.
  WriteFloor(package, HALL, Tiled({HALL.size.x, HALL.size.z}, finish, Vec2(tile)).Turned({-90, 0, 0}));
}

void MakeWoodenFloor(const std::filesystem::path& package) {
  static const Finish PLANKS = [] {
    Canvas canvas(512, 512, Hex(0x9A6A44));
    constexpr int COLUMNS = 6;
    for (int column = 0; column < COLUMNS; ++column) {
      const float x = (static_cast<float>(column) + 0.5f) / COLUMNS, cut = Chance(column + 70);
      for (int i = 0; i < 2; ++i) {
        const Color color = Mixed(Hex(0xDDAA74), Hex(0xC48D5A), Chance(column * 2 + i));
        // With cut at 0.6 the planks are centred at 0.85 and 1.35. The first sticks out past 1,
        // and the second is wholly outside until its copy at 0.35 brings it in.
        const float middle = cut + 0.5f * static_cast<float>(i) + 0.25f;
        for (const float round : {-1.0f, 0.0f, 1.0f}) {  // what leaves above comes in below
          const Vec2 at(x, middle + round);
          const Area plank = RoundedBox(at, {1.0f / COLUMNS - 0.006f, 0.494f}, 0.003f);
          canvas.Fill(plank, color);
          for (int line = 0; line < 4; ++line) {
            // The seed leaves out round, so a plank split by the edge has the same grain on both
            // pieces. The strokes reach 0.25 from the middle against a half length of 0.247, so &&
            // clips their ends to the plank.
            const float off = (Chance(column * 9 + line + i * 40) - 0.5f) * 0.13f;
            canvas.Fill(plank && Stroke({at + Vec2(off, -0.25f), at + Vec2(off + 0.006f, -0.05f),
                                         at + Vec2(off - 0.005f, 0.1f), at + Vec2(off, 0.25f)},
                                        0.0035f),
                        Hex(0x9A6A44).WithAlpha(0.28f), 0.004f);
          }
        }
      }
    }
    return Finish{"Planks", 0.45f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  MakeFloor(package, PLANKS, 9);
}

void MakeChequeredFloor(const std::filesystem::path& package) {
  static const Finish TILES = [] {
    Canvas canvas(256, 256, Hex(0xCFC4B4));
    for (int i = 0; i < 4; ++i) {
      const Vec2 at(0.25f + 0.5f * static_cast<float>(i % 2), 0.25f + 0.5f * static_cast<float>(i / 2));
      // i + i / 2 gives 0, 1, 3, 4, so tiles 0 and 3 are light and 1 and 2 dark: equal colours lie
      // on the diagonals.
      canvas.Fill(RoundedBox(at, Vec2(0.49f), 0.012f), (i + i / 2) % 2 == 0 ? Hex(0xFBF4E6) : Hex(0x4F9C98));
    }
    return Finish{"Tiles", 0.6f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  MakeFloor(package, TILES, 6);
}

// No light reaches it but what the room sends back.
const Finish CEILING{"Ceiling", 0.1f, 0, Hex(0xA8A49C)};

// Shapes passed in have the ceiling at y 0 and hang into negative y, whereas the lights carry room
// heights such as 17 or HALL.size.y.
void MakeRoof(const std::filesystem::path& package, Shape ceiling, const RoomLight& light) {
  static const Finish LIT{"CeilingLamp", 0.3f, 0, Hex(0xA89468)};
  // The lamps at z 6.5 hang halfway between the beams that MakeWhiteRoof sets at 0 and 13; moving
  // either can run a lamp into a beam.
  for (const float x : {-10.0f, 0.0f, 10.0f})
    for (const float z : {-6.5f, 6.5f}) {
      ceiling += Cylinder(1.35f, 0.3f, 0.1f, 32).Moved({x, -0.14f, z}).Colored(GOLD);
      ceiling += Lathe({{0, -0.55f}, {0.6f, -0.5f}, {1, -0.32f}, {1.15f, 0}}, 32)
                     .Moved({x, -0.28f, z})
                     .Colored(Hex(0xFFF6E0))
                     .In(LIT);
    }
  WriteRoof(package, HALL, ceiling, light);
}

// A sunny morning.
void MakeWhiteRoof(const std::filesystem::path& package) {
  Shape ceiling = Sheet({HALL.size.x, HALL.size.z}, 2).Turned({90, 0, 0}).Colored(WHITE).In(CEILING);
  for (const float z : {-13.0f, 0.0f, 13.0f})
    ceiling += Box({HALL.size.x, 0.9f, 1.1f}, 0.08f, 2).Moved({0, -0.4f, z}).Colored(OAK);
  MakeRoof(package, ceiling,
           {Hex(0xC0BDBC), {{"Directional", Hex(0xFFF2DC), 0.8f, {0, HALL.size.y, 0}, {48, 25, 0}}}});
}

// An evening by lamplight.
void MakeStarryRoof(const std::filesystem::path& package) {
  static const Finish SKY = [] {
    Canvas canvas(512, 512, Hex(0x2C3566));
    for (int i = 0; i < 5; ++i)
      canvas.Fill(Oval({0.2f + 0.6f * Chance(i), 0.2f + 0.6f * Chance(i + 20)}, Vec2(0.12f)),
                  Hex(0x5A5CA8).WithAlpha(0.3f), 0.2f);
    // The last point repeats the fourth, so the last four strokes close into a loop and the first
    // three form its tail.
    const Vec2 figure[] = {{0.2f, 0.72f}, {0.3f, 0.8f},  {0.42f, 0.74f}, {0.5f, 0.62f},
                           {0.64f, 0.6f}, {0.7f, 0.44f}, {0.54f, 0.42f}, {0.5f, 0.62f}};
    for (size_t i = 0; i + 1 < std::size(figure); ++i)
      canvas.Fill(Stroke({figure[i], figure[i + 1]}, 0.003f), Hex(0xB8C4F0).WithAlpha(0.6f));
    const auto star = [&](Vec2 at, float size) {
      std::vector<Vec2> points;
      // Even corners lie at full size and odd ones at 0.32 of it, which makes four points: size
      // 0.02 has notches 0.0064 from the middle.
      for (int i = 0; i < 8; ++i) {
        const float angle = glm::radians(45.0f * static_cast<float>(i));
        points.push_back(at + Vec2(std::sin(angle), std::cos(angle)) * (i % 2 == 0 ? size : size * 0.32f));
      }
      canvas.Fill(Polygon(points), Hex(0xFFF3C4));
    };
    for (const Vec2 at : figure) star(at, 0.02f);
    // Centres stay between 0.03 and 0.97 and sizes within 0.013, so no star crosses the edge,
    // where tiling would cut it.
    for (int i = 0; i < 60; ++i)
      star({0.03f + 0.94f * Chance(i + 100), 0.03f + 0.94f * Chance(i + 400)},
           0.005f + 0.008f * Chance(i + 700));
    return Finish{"StarrySky", 0.1f, 0, Hex(0x1C2248), 1, false, false, canvas.Picture()};
  }();
  const Shape ceiling = Tiled({HALL.size.x, HALL.size.z}, SKY, Vec2(14)).Turned({90, 0, 0});
  const Color moon = Hex(0xB8C4FF), lamp = Hex(0xFFD29A);
  MakeRoof(package, ceiling,
           {Hex(0x7A7A9E),
            {{"Directional", moon, 0.42f, {0, HALL.size.y, 0}, {52, -28, 0}},
             {"Point", lamp, 80, {-9, 17, 5}, {}, 30},
             {"Point", lamp, 80, {9, 17, 5}, {}, 30}}});
}

// Objects at namespace scope are built in written order, so CEILING, which a roof maker uses, has
// to stand above these.
const Adds WHITE_WALL("GalleryInterior/Wall_white",
                      [](const std::filesystem::path& package) { WriteWalls(package, HALL, &WhiteWall); });
const Adds BRICK_WALL("GalleryInterior/Wall_brick",
                      [](const std::filesystem::path& package) { WriteWalls(package, HALL, &BrickWall); });
const Adds WOODEN_FLOOR("GalleryInterior/Floor_wood", &MakeWoodenFloor);
const Adds CHEQUERED_FLOOR("GalleryInterior/Floor_chequered", &MakeChequeredFloor);
const Adds WHITE_ROOF("GalleryInterior/Roof_white", &MakeWhiteRoof);
const Adds STARRY_ROOF("GalleryInterior/Roof_stars", &MakeStarryRoof);
const Adds SQUARE_WINDOW("GalleryInterior/Window_square", [](const std::filesystem::path& package) {
  WriteWindow(package, HALL, SquareWindow({1.1f, 1.1f}).Scaled(GROWN), 11.5f);
});
const Adds ROUND_WINDOW("GalleryInterior/Window_round", [](const std::filesystem::path& package) {
  WriteWindow(package, HALL, RoundWindow().Scaled(1.5f * GROWN), 11.5f);
});

}  // namespace

}  // namespace sculptor
