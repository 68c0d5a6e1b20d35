// The museum at night: a high exhibition room in deep colours and gold, with light where one looks.
#include "content/sculptor/Canvas.h"
#include "content/sculptor/RoomKit.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Builds the parts of one exhibition hall, 40 wide, 24 high and 34 deep: walls, floors, ceilings
// and windows. Functions that return a Shape make pieces around a handy origin, and the makers
// place them and pass them with HALL to WriteWalls, WriteFloor, WriteRoof or WriteWindow. Pictures
// for glass, sky and floors are painted on a Canvas by functions of the place, once, and kept in
// static finishes. Walls and coffers take their measures from HALL, but the windows and the glass
// of the roof have fixed sizes that must be fitted by hand when it changes.
constexpr Hall HALL{{40, 24, 34}, 3};

constexpr Color WALNUT = Hex(0x6B4630);
constexpr Color DARK_WALNUT = Hex(0x4A2F22);
constexpr Color IVORY = Hex(0xF2E8D5);
constexpr Color GOLD = Hex(0xE9BC62);
const Finish GILT{"Gilt", 0.5f, 0.25f};
const Finish LAMPLIGHT{"Lamplight", 0.3f, 0, Hex(0xE8C890)};

// ---- Walls ----------------------------------------------------------------------------------------

constexpr float WAINSCOT = 5.2f;
constexpr float LAMPS = 19.6f;  // so high are the lamps above the panels

// Cloth under a lamp: bright beneath it, darker to all sides.
Color Lit(Color cloth, Color bright, Vec2 from_lamp) {
  // The light widens as it falls: its half width is 2.2 at the lamp and 2.2 + 0.36 * 9 = 5.44 nine
  // below it. There the middle has a strength of exp(-1) = 0.37 and a place 5.44 aside exp(-2) =
  // 0.14. Above the lamp it drops to 0.35 at once.
  const float below = std::max(-from_lamp.y, 0.0f), aside = from_lamp.x / (2.2f + 0.36f * below);
  const float strength = std::exp(-aside * aside - below / 9) * (from_lamp.y > 0 ? 0.35f : 1);
  return Mixed(cloth, bright, strength);
}

Shape PictureLamp() {
  // The origin lies on the wall, and the lamp hangs 1.1 in front of it on the arm that is added
  // last.
  Shape lamp = Tube({{-1.3f, 0, 1.1f}, {1.3f, 0, 1.1f}}, 0.2f, 10, 1).Colored(GOLD).In(GILT);
  // The bright strip is sunk into the tube's underside, so that just its lower edges come out.
  lamp += Box({2.3f, 0.06f, 0.26f}, 0).Moved({0, -0.17f, 1.1f}).Colored(Hex(0xFFF2D0)).In(LAMPLIGHT);
  return lamp + Tube({{0, -0.5f, 0}, {0, 0.35f, 0.5f}, {0, 0.1f, 1.05f}}, 0.07f, 8, 4).Colored(GOLD).In(GILT);
}

Shape Wainscot(float width, int panels) {
  Shape wood = Sheet({width, WAINSCOT}, 2).Moved({0, WAINSCOT / 2, 0}).Colored(DARK_WALNUT).In(SATIN);
  // Panels share the width evenly. For nine on a wall of 36 the step is 4, the middles go from -16
  // to 16 and a panel is 3.1 wide, which leaves 0.9 between two.
  const float step = width / static_cast<float>(panels);
  for (int i = 0; i < panels; ++i)
    wood += Box({step - 0.9f, 3.1f, 0.22f}, 0.12f, 2)
                .Moved({(static_cast<float>(i) + 0.5f) * step - width / 2, 2.9f, 0.02f})
                .Colored(WALNUT)
                .In(SATIN);
  wood += Box({width, 1.0f, 0.3f}, 0.06f, 2).Moved({0, 0.5f, 0.08f}).Colored(DARK_WALNUT).In(SATIN);
  // The rail lies across the height where wood ends and cloth begins, and covers that seam.
  wood += Box({width, 0.34f, 0.42f}, 0.1f, 2).Moved({0, WAINSCOT, 0.1f}).Colored(WALNUT).In(SATIN);
  return wood + Box({width, 0.08f, 0.1f}, 0.02f).Moved({0, WAINSCOT + 0.24f, 0.06f}).Colored(GOLD).In(GILT);
}

Shape ClothWall(float width, Side side, Color cloth, Color bright) {
  constexpr int PANELS = 3;
  const float step = width / PANELS, high = HALL.size.y - WAINSCOT;
  // The middle of a panel, seen from the middle of the wall. Colouring, frames and lamps use the
  // same one, so that the light falls where the lamps are.
  const auto middle = [=](int i) { return (static_cast<float>(i) + 0.5f) * step - width / 2; };
  // The light exists just in the colours of the corners, so the sheet needs a fine grid to show
  // it. It is moved before it is coloured, because the heights are compared with LAMPS.
  Shape wall = Sheet({width, high}, 1.25f)
                   .Moved({0, WAINSCOT + high / 2, 0})
                   .Colored([=](const Corner& corner) {
                     // The wall's right edge would give 3, one past the last panel, so the number
                     // is clamped. A corner gets light from its own panel's lamp alone; halfway
                     // between two lamps both give the same value, so no seam shows.
                     const int i =
                         std::clamp(static_cast<int>((corner.position.x + width / 2) / step), 0, PANELS - 1);
                     return Lit(cloth, bright, {corner.position.x - middle(i), corner.position.y - LAMPS});
                   })
                   .In(MATT);
  for (int i = 0; i < PANELS; ++i) {
    // Leaves out the frame and the lamp; the cloth behind them is already made and stays.
    if (side == Side::Back && i == PANELS / 2) continue;  // free for a large window
    const float at = middle(i);
    // The frame's opening goes from 6.5 to 18.7, between the wainscot and the lamp.
    wall += FrameAround({step - 1.5f, 12.2f}, {{0, 0}, {0.05f, 0.14f}, {0.16f, 0.16f}, {0.24f, 0}})
                .Moved({at, 12.6f, 0})
                .Colored(GOLD)
                .In(GILT);
    wall += PictureLamp().Moved({at, LAMPS + 0.3f, 0});
  }
  // The cornice is placed down from the ceiling: a flat band 1.5 high, a stronger moulding over
  // its upper third, and a gold line just below.
  wall += Box({width, 1.5f, 0.5f}, 0.14f, 2).Moved({0, HALL.size.y - 0.75f, 0.12f}).Colored(IVORY);
  wall += Box({width, 0.5f, 1.1f}, 0.2f, 3).Moved({0, HALL.size.y - 0.25f, 0.3f}).Colored(IVORY);
  wall += Box({width, 0.12f, 0.16f}, 0.03f).Moved({0, HALL.size.y - 1.7f, 0.12f}).Colored(GOLD).In(GILT);
  // Three wooden panels to one of cloth, so that their borders line up.
  return wall + Wainscot(width, PANELS * 3);
}

// ---- Windows --------------------------------------------------------------------------------------

// Its foot lies at the origin.
std::vector<Vec2> ArchOutline(Vec2 size) {
  // The arch is a half circle over the full width, so the height must be at least half the width.
  // For 7.2 by 12.6 the radius is 3.6 and the arch begins at 9.
  const float radius = size.x / 2;
  std::vector<Vec2> outline = {{-radius, 0}};
  // 25 points from 180 down to 0 degrees, from left to right. With the two feet this makes 27, and
  // the first isn't repeated at the end.
  for (int i = 0; i <= 24; ++i) {
    const float angle = glm::radians(180.0f - 7.5f * static_cast<float>(i));
    outline.push_back(Vec2(0, size.y - radius) + radius * Vec2(std::cos(angle), std::sin(angle)));
  }
  outline.push_back({radius, 0});
  return outline;
}

const Finish& MoonlitTown() {
  // Painted at the first call; later calls return the same finish. The canvas is 1 high and 0.625
  // wide, and each Fill covers what was painted before, so the order runs from far to near.
  static const Finish view = [] {
    Canvas canvas(320, 512, Hex(0));
    constexpr float WIDE = 320.0f / 512;
    canvas.Fill(
        [](Vec2) { return -1.0f; },
        [](Vec2 p) { return Mixed(Hex(0x6C78B8), Hex(0x161D4A), std::clamp(p.y * 1.15f, 0.0f, 1.0f)); });
    const Vec2 moon(0.4f, 0.7f);
    // The third argument softens the edge: the halo fades over 0.12, while the moon's disc is
    // almost sharp.
    canvas.Fill(Oval(moon, Vec2(0.15f)), Hex(0xB8C4F0).WithAlpha(0.35f), 0.12f);
    canvas.Fill(Oval(moon, Vec2(0.085f)), Hex(0xFFF6D8), 0.004f);
    canvas.Fill(Oval(moon + Vec2(0.02f, 0.025f), Vec2(0.018f)), Hex(0xEADFBC), 0.004f);
    canvas.Fill(Oval(moon + Vec2(-0.03f, -0.02f), Vec2(0.024f)), Hex(0xEADFBC), 0.004f);
    // The offsets 50 and 90 keep the numbers for place and size apart: 40 stars use 0 to 39, 50 to
    // 89 and 90 to 129.
    for (int i = 0; i < 40; ++i)
      canvas.Fill(
          Oval({WIDE * Chance(i), 0.42f + 0.56f * Chance(i + 50)}, Vec2(0.0018f + 0.003f * Chance(i + 90))),
          Hex(0xFFFFFF).WithAlpha(0.85f), 0.002f);
    // The third coordinate isn't a place but the cloud's scale.
    for (const Vec3 cloud : {Vec3(0.14f, 0.56f, 1), Vec3(0.5f, 0.6f, 0.8f)})
      canvas.Fill(Oval(Vec2(cloud), Vec2(0.16f, 0.018f) * cloud.z), Hex(0x9AA6DC).WithAlpha(0.5f), 0.012f);
    // The far row comes first, so that the nearer one covers its feet. The nearer is darker, lower
    // and shifted by half a house.
    for (const int row : {0, 1}) {
      const Color roofs = row == 0 ? Hex(0x39457E) : Hex(0x202A58);
      for (int i = 0; i < 6; ++i) {
        const float x = (static_cast<float>(i) + 0.5f * static_cast<float>(row)) * 0.125f;
        const float top = (row == 0 ? 0.3f : 0.17f) + 0.09f * Chance(i + row * 30 + 7);
        // A house is 0.14 wide but the next begins after 0.125, so no sky shows between them. The
        // walls start below the picture, at -0.1.
        canvas.Fill(Polygon({{x - 0.07f, -0.1f},
                             {x - 0.07f, top},
                             {x, top + 0.06f},
                             {x + 0.07f, top},
                             {x + 0.07f, -0.1f}}),
                    roofs);
        // Two windows to a house, lit where the number drawn for them is above 0.4.
        for (int k = 0; k < 2; ++k)
          if (Chance(i * 5 + k + row * 60) > 0.4f)
            canvas.Fill(RoundedBox({x - 0.025f + 0.05f * static_cast<float>(k), top - 0.035f},
                                   {0.02f, 0.032f}, 0.004f),
                        Hex(0xFFD68A));
      }
    }
    return Finish{"MoonlitTown", 0.5f, 0, {0, 0, 0, 0}, 1, false, true, canvas.Picture(), 0};
  }();
  return view;
}

// Gathered at the side by a cord; its upper outer corner lies at the origin.
Shape Curtain(float side) {
  constexpr float HIGH = 15.6f, WIDE = 3.4f;
  // The panel is fine enough for the folds: 30 radians are nearly five waves, with more than four
  // columns each. `down` goes from 0 at the top to 1 at the hem, `along` from 0 at the outer edge
  // to 1 at the inner.
  const Shape cloth = Panel({WIDE, HIGH, 0.06f}, 22, 16).Bent([=](Vec3 p) {
    const float down = 0.5f - p.y / HIGH, along = p.x / WIDE + 0.5f;
    // A bell around the cord's height, 0.62 of the way down: 1 at the cord and nearly 0 at the top
    // and the hem.
    const float tied = std::exp(-std::pow((down - 0.62f) / 0.2f, 2.0f));
    // The share of the width that is left: all of it at the top, 1 - 0.66 - 0.11 = 0.23 at the
    // cord, about 0.8 at the hem. It multiplies `along`, so the outer edge stays straight at x =
    // 0.
    const float wide = 1 - 0.66f * tied - 0.18f * down;
    return Vec3(along * WIDE * wide, p.y - HIGH / 2,
                0.5f + p.z + 0.26f * (1 - 0.4f * tied) * std::sin(along * 30));
  });
  // Uses the same 0.62 as the bend above; the two must change together or the cord leaves the
  // waist.
  const Shape cord = Ring(0.72f, 0.13f, 20).Scaled({1, 1, 0.75f}).Moved({0.62f, -HIGH * 0.62f, 0.55f});
  Shape curtain = cloth.Colored(Hex(0x8E2C3C)).In(MATT) + cord.Colored(GOLD).In(GILT);
  // The cloth is built for the left, growing towards +x, and is mirrored for the right.
  return side < 0 ? curtain : curtain.Mirrored();
}

Shape ArchWindow() {
  const Vec2 size(7.2f, 12.6f);
  // The outline moved outwards by `grown`. At the sides x is scaled by 1 + grown / 3.6, so 3.6
  // becomes 4.1 for 0.5, and the arch rises by the same 0.5. The feet at y = 0 stay at their
  // height, on the sill.
  const auto line = [&](float grown, float forward) {
    std::vector<Vec3> points;
    for (const Vec2 point : ArchOutline(size))
      points.emplace_back(point.x * (1 + grown / size.x * 2), point.y + (point.y > 0 ? grown : 0), forward);
    return points;
  };
  const Vec2 half(size.x / 2, 0);
  // The picture is laid over the rectangle around the arch, from its left foot to the height of
  // its top.
  Shape window = Sign(ArchOutline(size)).Projected(-half, {half.x, size.y}).In(MoonlitTown());
  window += Tube(line(0.1f, 0.15f), 0.3f, 8, 1).Colored(IVORY);
  window += Tube(line(0.5f, 0.06f), 0.14f, 8, 1).Colored(GOLD).In(GILT);
  // The uprights end at 12.355. At their outer side, x = 1.28, the arch is 12.365 high, so they
  // stay within it; moved further out they would have to be shorter.
  for (const float x : {-1.2f, 1.2f})
    window += Box({0.16f, size.y - 0.25f, 0.2f}, 0.04f).Moved({x, size.y / 2 - 0.12f, 0.1f}).Colored(IVORY);
  // The highest bar lies at 9, where the arch begins. Above that the opening is narrower than the
  // bar.
  for (const float y : {3.0f, 6.0f, 9.0f})
    window += Box({size.x, 0.16f, 0.2f}, 0.04f).Moved({0, y, 0.1f}).Colored(IVORY);
  window += Box({size.x + 1.6f, 0.4f, 1.1f}, 0.1f, 2).Moved({0, -0.2f, 0.45f}).Colored(IVORY);
  const float rail = size.y + 1.6f;
  window += Tube({{-6.3f, rail, 0.55f}, {6.3f, rail, 0.55f}}, 0.13f, 10, 1).Colored(GOLD).In(GILT);
  for (const float side : {-1.0f, 1.0f}) {
    window += Ball(Vec3(0.28f), 14).Moved({6.4f * side, rail, 0.55f}).Colored(GOLD).In(GILT);
    // A curtain starts at the rail and is 15.6 long, so it ends at 14.2 - 15.6 = -1.4, below the
    // sill. It needs no z here, as its own folds already lie around 0.5.
    window += Curtain(side).Moved({6.1f * side, rail, 0});
  }
  // Built up from its foot, the window is moved at the end so that the middle of the glass lies at
  // the origin, as with the round one.
  return window.Moved({0, -size.y / 2, 0});
}

// Petals of coloured glass, in lead.
const Finish& StainedGlass() {
  static const Finish glass = [] {
    Canvas canvas(512, 512, Hex(0x1C1A2C));
    const Color ruby = Hex(0xE0455A), sapphire = Hex(0x3F74E0), amber = Hex(0xFFC65A), jade = Hex(0x3FBE9A),
                violet = Hex(0x8A62D8);
    // A ring of pieces: its radii in a picture that is 1 wide, the number of pieces, and the two
    // colours that take turns. Even numbers are needed for the colours to alternate all the way
    // round.
    struct Circle {
      float from, to;
      int count;
      Color one, other;
    };
    const Circle circles[] = {{0.0f, 0.07f, 1, amber, amber},
                              {0.08f, 0.19f, 8, ruby, violet},
                              {0.2f, 0.34f, 16, sapphire, jade},
                              {0.35f, 0.4f, 32, amber, ruby},
                              {0.41f, 0.485f, 16, violet, sapphire}};
    canvas.Fill([](Vec2) { return -1.0f; },
                [&](Vec2 p) {
                  const Vec2 way = p - 0.5f;
                  // `turn` goes from 0 to 1 once around the middle.
                  const float far = glm::length(way), turn = std::atan2(way.y, way.x) / 6.28319f + 0.5f;
                  for (const Circle& circle : circles) {
                    // What lies between two rings or beyond the last matches none of them and
                    // becomes lead after the loop.
                    if (far < circle.from || far > circle.to) continue;
                    const float piece = turn * static_cast<float>(circle.count);
                    // With 8 pieces a turn of 0.3 gives 2.4: piece 2, which is even and takes the
                    // first colour, and |0.4 - 0.5| * 2 = 0.2 aside from its middle.
                    const float aside = std::abs(piece - std::floor(piece) - 0.5f) * 2;  // 1 at its border
                    const float along = (far - circle.from) / (circle.to - circle.from);
                    // Half the width of a petal, about 0.95 halfway along and 0.3 at both ends.
                    // The clamp also keeps the sine above zero, since 3.1416 is a little more than
                    // pi and the root of a negative number is no number. The 2 for the single disc
                    // is more than `aside` can be, so it isn't cut.
                    const float wide =
                        circle.count == 1
                            ? 2
                            : 0.93f * std::sqrt(std::sin(std::clamp(along, 0.03f, 0.97f) * 3.1416f)) + 0.02f;
                    if (aside > wide) return Mixed(Hex(0x2A2C58), Hex(0x4A58A8), along);
                    const Color color = static_cast<int>(piece) % 2 == 0 ? circle.one : circle.other;
                    return Mixed(color, Hex(0xFFFFFF), 0.3f * (1 - aside) * (1 - along));
                  }
                  return Hex(0x1C1A2C);
                });
    return Finish{"StainedGlass", 0.5f, 0, {0, 0, 0, 0}, 1, false, true, canvas.Picture(), 0};
  }();
  return glass;
}

Shape RoseWindow() {
  constexpr float RADIUS = 5.2f;
  // The turn makes the disc face the room. The projection follows it, because it works on x and y
  // and spreads the picture over the square around the disc.
  Shape window = Cylinder(RADIUS, 0.1f, 0, 64)
                     .Turned({90, 0, 0})
                     .Projected(Vec2(-RADIUS), Vec2(RADIUS))
                     .Colored(Hex(0xFFFFFF))
                     .In(StainedGlass());
  window += Ring(RADIUS + 0.15f, 0.34f, 64).Turned({90, 0, 0}).Moved({0, 0, 0.1f}).Colored(IVORY);
  window += Ring(RADIUS + 0.62f, 0.14f, 64).Turned({90, 0, 0}).Moved({0, 0, 0.05f}).Colored(GOLD).In(GILT);
  // Moved up to the frame first and then turned about the middle, which spreads the eight bosses
  // in steps of 45 degrees.
  for (int i = 0; i < 8; ++i)
    window += Ball({0.3f, 0.3f, 0.2f}, 12)
                  .Moved({0, RADIUS + 0.4f, 0.2f})
                  .Turned({0, 0, 45.0f * static_cast<float>(i)})
                  .Colored(GOLD)
                  .In(GILT);
  return window;
}

// ---- Floors ---------------------------------------------------------------------------------------

void MakeFloor(const std::filesystem::path& package, const Finish& finish, float tile) {
  // `tile` is the side of one repetition of the picture. With 8 it fits five times into the width
  // of 40 and 4.25 times into the depth of 34. The turn by -90 lays the sheet face up.
  WriteFloor(package, HALL, Tiled({HALL.size.x, HALL.size.z}, finish, Vec2(tile)).Turned({-90, 0, 0}));
}

// Blocks of four squares that meet at right angles.
void MakeHerringbone(const std::filesystem::path& package) {
  static const Finish PARQUET = [] {
    constexpr int LONG = 4;
    Canvas canvas(512, 512, Hex(0));
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  // The picture has eight by eight cells, and a plank is four cells long and one
                  // wide. The pattern repeats after eight both ways, so the tiles join without a
                  // seam.
                  const Vec2 cell = p * (2.0f * LONG);
                  const int column = static_cast<int>(cell.x), row = static_cast<int>(cell.y);
                  // Counts 0 to 7 along the row, one later with each row up. The remainder of a
                  // negative number is negative in C++, so 8 is added before the second one:
                  // column 1, row 3 gives -2, then 6.
                  const int part = ((column - row) % (2 * LONG) + 2 * LONG) % (2 * LONG);
                  const bool is_lying = part < LONG;
                  const Vec2 in_cell = cell - Vec2(static_cast<float>(column), static_cast<float>(row));
                  // The place along the plank, from 0 to 4. In a standing plank `part` falls as
                  // the row rises, so it is counted backwards: part 6 is the second cell, part 5
                  // in the row above it the third.
                  const float along = is_lying ? static_cast<float>(part) + in_cell.x
                                               : static_cast<float>(2 * LONG - 1 - part) + in_cell.y;
                  const float across = is_lying ? in_cell.y : in_cell.x;
                  // A row holds one lying plank and a column one standing, so these numbers give
                  // the four cells of a plank the same wood, even where it runs over the picture's
                  // edge. The 20 keeps the two kinds apart.
                  const int number = is_lying ? row : 20 + column;
                  const float edge = std::min({along, LONG - along, across, 1 - across});
                  const float grain =
                      std::sin(across * 21 + 1.6f * std::sin(along * 1.7f + static_cast<float>(number)));
                  const Color wood = Mixed(Hex(0x9C6A46), Hex(0x744A32), Chance(number));
                  // The dark joint fades into wood over a sixteenth of a cell.
                  return Mixed(Hex(0x3E271C), Mixed(wood, Hex(0x573523), 0.16f + 0.16f * grain),
                               std::clamp(edge * 16, 0.0f, 1.0f));
                });
    return Finish{"Parquet", 0.55f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  MakeFloor(package, PARQUET, 8);
}

void MakeMarble(const std::filesystem::path& package) {
  static const Finish MARBLE = [] {
    Canvas canvas(512, 512, Hex(0xEDE4D4));
    // Diamonds, with a small dark stone where four meet.
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  // Turns the grid by 45 degrees. The 1 keeps the second coordinate from going
                  // below zero, where the casts would round up instead of down. One picture
                  // further on, both coordinates change by 1, so the colours still alternate
                  // across the seam.
                  const Vec2 turned(p.x + p.y, p.x - p.y + 1);
                  const int x = static_cast<int>(turned.x), y = static_cast<int>(turned.y);
                  const bool is_dark = (x + y) % 2 == 0;
                  // The factors of p.x and p.y are whole numbers of waves, so the veins also
                  // continue from tile to tile.
                  const float vein = std::abs(std::sin(6.2832f * (2 * p.x + p.y) +
                                                       2.2f * std::sin(6.2832f * (p.y * 2 - p.x)) +
                                                       0.8f * std::sin(6.2832f * 3 * p.x)));
                  const float line = std::exp(-vein * 14) * 0.5f;
                  const Vec2 in(turned.x - static_cast<float>(x), turned.y - static_cast<float>(y));
                  const float edge = std::min({in.x, in.y, 1 - in.x, 1 - in.y});
                  const Color stone = is_dark ? Mixed(Hex(0x2F4F4A), Hex(0x7FA89C), line)
                                              : Mixed(Hex(0xF1E9DA), Hex(0xBFB09A), line);
                  // Golden within 0.008 of a diamond's edge, and full stone about as far again
                  // from there.
                  return Mixed(Hex(0xC9A45C), stone, std::clamp((edge - 0.008f) * 120, 0.0f, 1.0f));
                });
    return Finish{"Marble", 0.72f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  MakeFloor(package, MARBLE, 8);
}

// ---- Ceilings -------------------------------------------------------------------------------------

// Fields between beams; `is_open` leaves out those in the middle.
Shape Coffers(Color field, Color beam, bool is_open) {
  static const Finish SHADED{"Coffers", 0.1f, 0, Hex(0x5A4E44)};
  constexpr int COLUMNS = 5, ROWS = 4;
  // A field is 40 / 5 = 8 by 34 / 4 = 8.5.
  const Vec2 step(HALL.size.x / COLUMNS, HALL.size.z / ROWS);
  Shape ceiling;
  for (int i = 0; i < COLUMNS; ++i)
    for (int k = 0; k < ROWS; ++k) {
      // When open, an outer ring of fields remains. The six left out make a hole of 24 by 17,
      // which the glass roof fills.
      if (is_open && i > 0 && i < COLUMNS - 1 && k > 0 && k < ROWS - 1) continue;
      const Vec3 at((static_cast<float>(i) + 0.5f) * step.x - HALL.size.x / 2, 0,
                    (static_cast<float>(k) + 0.5f) * step.y - HALL.size.z / 2);
      // Turned by +90, the sheets face down into the hall. Their plane is y = 0, and the beams
      // hang to 0.9 below it.
      ceiling += Sheet(step, 4).Turned({90, 0, 0}).Moved(at).Colored(field).In(SHADED);
      ceiling += FrameAround(step - 2.6f, {{0, 0}, {0.1f, 0.2f}, {0.3f, 0}})
                     .Turned({90, 0, 0})
                     .Moved(at)
                     .Colored(GOLD)
                     .In(GILT);
    }
  for (int i = 1; i < COLUMNS; ++i)
    ceiling += Box({1.1f, 0.9f, HALL.size.z}, 0.16f, 2)
                   .Moved({static_cast<float>(i) * step.x - HALL.size.x / 2, -0.45f, 0})
                   .Colored(beam)
                   .In(SHADED);
  // The 0.01 between the heights of the two sets of beams keeps their undersides out of one plane,
  // where they would flicker at the crossings.
  for (int k = 1; k < ROWS; ++k)
    ceiling += Box({HALL.size.x, 0.9f, 1.1f}, 0.16f, 2)
                   .Moved({0, -0.44f, static_cast<float>(k) * step.y - HALL.size.z / 2})
                   .Colored(beam)
                   .In(SHADED);
  return ceiling;
}

// Shared by both roofs, so a change here alters the light under either.
const Lamp KEY{"Directional", Hex(0xFFE6C4), 0.74f, {0, 20, 0}, {50, 24, 0}};

// Through it one sees the stars.
void MakeGlassRoof(const std::filesystem::path& package) {
  static const Finish NIGHT = [] {
    Canvas canvas(512, 512, Hex(0x1B2454));
    for (int i = 0; i < 7; ++i)
      canvas.Fill(Oval({Chance(i), 0.2f + 0.09f * static_cast<float>(i)}, {0.24f, 0.08f}),
                  Hex(0x6A74C8).WithAlpha(0.3f), 0.16f);
    // The three ranges of numbers don't meet, so a star's size has nothing to do with its place.
    // The margin of 0.01 is more than the largest radius of 0.0048, which keeps stars whole at the
    // picture's edge.
    for (int i = 0; i < 150; ++i)
      canvas.Fill(Oval({0.01f + 0.98f * Chance(i + 200), 0.01f + 0.98f * Chance(i + 600)},
                       Vec2(0.0014f + 0.0034f * Chance(i + 900))),
                  Hex(0xFFF6DC), 0.0015f);
    return Finish{"NightSky", 0.3f, 0, {0, 0, 0, 0}, 1, false, true, canvas.Picture(), 0};
  }();
  Shape ceiling = Coffers(Hex(0x33504C), WALNUT, true);
  // Three fields by two, the hole that Coffers leaves. It is written out here, so it must follow
  // HALL and the number of fields. The sky is one tile of this size.
  const Vec2 glass(24, 17);
  ceiling += Tiled(glass, NIGHT, glass, 6).Turned({90, 0, 0}).Moved({0, 0.6f, 0});
  for (int i = -2; i <= 2; ++i)
    ceiling += Box({0.16f, 0.3f, glass.y}, 0.03f)
                   .Moved({4.0f * static_cast<float>(i), 0.4f, 0})
                   .Colored(GOLD)
                   .In(GILT);
  WriteRoof(package, HALL, ceiling,
            {Hex(0x8A8698), {KEY, {"Spot", Hex(0xFFDDB0), 420, {0, 22, 2}, {38, 0, 0}, 40, 62}}});
}

// Candles all around, and crystal below them.
Shape Chandelier() {
  static const Finish CRYSTAL{"Crystal", 0.85f, 0, Hex(0x8A8474)};
  // The chandelier hangs from the origin down; the body below hides the end of this rod.
  Shape chandelier = Tube({{0, 0, 0}, {0, -7, 0}}, 0.1f, 8, 1).Colored(GOLD).In(GILT);
  chandelier +=
      Lathe({{0, -8.6f}, {0.3f, -8.4f}, {0.7f, -7.6f}, {0.35f, -6.9f}, {0.2f, -5.6f}, {0, -5.5f}}, 20)
          .Colored(GOLD)
          .In(GILT);
  // Two tiers: ten arms below and six shorter ones above. The first entry names std::tuple so that
  // the list's type can be deduced, and the second is then converted to it.
  for (const auto& [count, radius, height] : {std::tuple(10, 3.4f, -7.0f), {6, 1.9f, -5.6f}})
    for (int i = 0; i < count; ++i) {
      // An arm is made along +x, dips below its candle and is turned into place once complete, so
      // its parts need no angles of their own.
      Shape arm = Tube({{0.2f, height - 0.4f, 0}, {radius * 0.6f, height - 1.0f, 0}, {radius, height, 0}},
                       0.09f, 6, 5)
                      .Colored(GOLD)
                      .In(GILT);
      arm += Cone(0.14f, 0.3f, 0.16f, 0.02f, 10).Moved({radius, height, 0}).Colored(GOLD).In(GILT);
      arm += Cylinder(0.11f, 0.7f, 0.01f, 8).Moved({radius, height + 0.4f, 0}).Colored(IVORY);
      // The flame begins at 0.71 above the arm's end and the candle ends at 0.75, so they overlap.
      arm += Ball({0.11f, 0.24f, 0.11f}, 8)
                 .Moved({radius, height + 0.95f, 0})
                 .Colored(Hex(0xFFF0C0))
                 .In(LAMPLIGHT);
      arm += Ball({0.12f, 0.26f, 0.12f}, 6)
                 .Moved({radius * 0.98f, height - 0.5f, 0})
                 .Colored(Hex(0xF4F8FF))
                 .In(CRYSTAL);
      chandelier += arm.Turned({0, 360.0f * static_cast<float>(i) / static_cast<float>(count), 0});
    }
  return chandelier;
}

void MakeChandelierRoof(const std::filesystem::path& package) {
  // At z = 5.5 the rod meets the ceiling inside a field, between the beams at 0 and 8.5, and x = 0
  // is the middle of the centre column.
  const Shape ceiling = Coffers(IVORY, Hex(0xE2D6C0), false) + Chandelier().Moved({0, 0, 5.5f});
  WriteRoof(package, HALL, ceiling,
            {Hex(0x94887E), {KEY, {"Point", Hex(0xFFD8A0), 130, {0, 15, 8.5f}, {}, 34}}});
}

// The two walls share ClothWall and differ in the cloth's colour in shade and under the lamp.
// WriteWalls passes the width and side, which decide the panels' spacing and whether the middle
// stays free.
const Adds GREEN_WALL("GalleryInterior/Wall_green", [](const std::filesystem::path& package) {
  WriteWalls(package, HALL,
             [](float width, Side side) { return ClothWall(width, side, Hex(0x2C5A50), Hex(0x76A886)); });
});
const Adds BLUE_WALL("GalleryInterior/Wall_midnight", [](const std::filesystem::path& package) {
  WriteWalls(package, HALL,
             [](float width, Side side) { return ClothWall(width, side, Hex(0x2F3F78), Hex(0x8494CC)); });
});
const Adds HERRINGBONE("GalleryInterior/Floor_herringbone", &MakeHerringbone);
const Adds MARBLE("GalleryInterior/Floor_marble", &MakeMarble);
const Adds GLASS_ROOF("GalleryInterior/Roof_glass", &MakeGlassRoof);
const Adds CHANDELIER("GalleryInterior/Roof_chandelier", &MakeChandelierRoof);
// Both windows have their middle at the origin, which WriteWindow gets with the number that
// follows the shape.
const Adds ARCH("GalleryInterior/Window_arch", [](const std::filesystem::path& package) {
  WriteWindow(package, HALL, ArchWindow(), 12.4f);
});
const Adds ROSE("GalleryInterior/Window_rose",
                [](const std::filesystem::path& package) { WriteWindow(package, HALL, RoseWindow(), 13); });

}  // namespace

}  // namespace sculptor
