// The tea room: a low exhibition room of wood, paper and straw, with a garden outside.
#include "content/sculptor/Canvas.h"
#include "content/sculptor/RoomKit.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// As wide as five half mats, as deep as four.
constexpr float HALF_MAT = 6.25f;
// Comes to 31.25 wide, 16 high and 25 deep. Walls, floors, roofs and windows are all written
// against this one hall. Changing the 5 or the 4 also calls for a new layout of the mats below,
// which is written out by hand for these numbers.
constexpr Hall HALL{{5 * HALF_MAT, 16, 4 * HALF_MAT}, -1};

constexpr Color CEDAR = Hex(0xB98258);
constexpr Color DARK_CEDAR = Hex(0x6E4630);
const Finish TIMBER{"Timber", 0.3f};
const Finish PAPER{"Paper", 0.1f, 0, Hex(0x8C8272)};

// ---- Walls ----------------------------------------------------------------------------------------

constexpr float LINTEL = 12.2f;  // above doors and windows

// Two sliding doors of paper, as high as the lintel.
Shape Doors(float width) {
  // Each leaf is 0.15 wider than half the opening, so the two overlap by 0.3 in the middle while
  // their outer edges stay at the sides. For an opening of 11.7 a leaf is 6 wide and its middle is
  // 2.85 from the centre.
  Shape doors;
  const float leaf = width / 2 + 0.15f;
  for (const float side : {-1.0f, 1.0f}) {
    // The leaves run in separate tracks. The uprights reach from -0.02 to 0.18 in depth, so one
    // door ends at 0.23 where the other begins, and they do not cut into each other.
    const Vec3 at(side * (width / 2 - leaf / 2), 0, side > 0 ? 0.05f : 0.25f);
    // Below LOW the door is a wooden panel, above it paper. FOOT equals the height of the beam
    // along the floor, so the door stands on that beam.
    constexpr float LOW = 2.6f, FOOT = 0.5f;
    Shape door =
        Sheet({leaf, LINTEL - LOW}, 3).Moved({0, (LINTEL + LOW) / 2, 0.02f}).Colored(Hex(0xFFF8EA)).In(PAPER);
    door +=
        Box({leaf, LOW - FOOT, 0.06f}, 0.01f).Moved({0, (LOW + FOOT) / 2, 0.02f}).Colored(CEDAR).In(TIMBER);
    for (const float x : {-1.0f, 1.0f})
      door += Box({0.34f, LINTEL - FOOT, 0.2f}, 0.04f)
                  .Moved({x * (leaf / 2 - 0.17f), (LINTEL + FOOT) / 2, 0.08f})
                  .Colored(DARK_CEDAR)
                  .In(TIMBER);
    // Slightly thinner than the uprights, 0.18 against 0.2, so their faces do not coincide where
    // they cross. The outer rails are set in by about half their height to stay within the door.
    for (const float y : {FOOT + 0.17f, LOW, LINTEL - 0.17f})
      door += Box({leaf, 0.32f, 0.18f}, 0.04f).Moved({0, y, 0.08f}).Colored(DARK_CEDAR).In(TIMBER);
    for (int i = 1; i < 4; ++i)
      door += Box({0.1f, LINTEL - LOW, 0.1f}, 0)
                  .Moved({leaf * (static_cast<float>(i) / 4 - 0.5f), (LINTEL + LOW) / 2, 0.06f})
                  .Colored(CEDAR)
                  .In(TIMBER);
    // Five bars divide the paper into six rows and, with the three upright bars, into four
    // columns. They are thick enough to pass through the paper and show on its front.
    for (int i = 1; i < 6; ++i)
      door += Box({leaf, 0.1f, 0.1f}, 0)
                  .Moved({0, LOW + (LINTEL - LOW) * static_cast<float>(i) / 6, 0.06f})
                  .Colored(CEDAR)
                  .In(TIMBER);
    doors += door.Moved(at);
  }
  return doors;
}

// Upright slats, with light behind them.
Shape Transom(float width) {
  // Fills the space between two beams of the wall: the lower edge at 12.55 hides behind the lintel
  // beam, which ends at 12.62, and the upper one meets the top beam at 14.9.
  constexpr float LOW = LINTEL + 0.35f, HIGH = 14.9f;
  Shape transom =
      Sheet({width, HIGH - LOW}, 3).Moved({0, (HIGH + LOW) / 2, 0.02f}).Colored(Hex(0xFFF3DC)).In(PAPER);
  // Rounded down, then used as the number of gaps, so there is one slat more and both ends get
  // one. A width of 11.7 gives 23 gaps of about 0.509. The width must be at least 0.5, or the
  // division below is by zero.
  const int slats = static_cast<int>(width / 0.5f);
  for (int i = 0; i <= slats; ++i)
    transom += Box({0.14f, HIGH - LOW, 0.14f}, 0)
                   .Moved({width * (static_cast<float>(i) / static_cast<float>(slats) - 0.5f),
                           (HIGH + LOW) / 2, 0.08f})
                   .Colored(CEDAR)
                   .In(TIMBER);
  return transom;
}

Shape PlasterWall(float width, Side side, Color plaster, Color foot) {
  // The side walls have two fields with doors, the others three plain ones.
  const bool has_doors = side == Side::Left || side == Side::Right;
  // Called for each corner of the sheet. The foot colour is strongest at the floor, at 55 percent,
  // and fades with height: about 20 percent is left at 3 and almost nothing at the ceiling. A
  // little grain on top varies by cells a seventh of a unit wide.
  const auto earth = [=](const Corner& corner) {
    const float grain =
        Chance(static_cast<int>(corner.position.x * 7) * 31 + static_cast<int>(corner.position.y * 7));
    return Mixed(Mixed(plaster, foot, std::exp(-corner.position.y / 3) * 0.55f), foot, 0.1f * grain);
  };
  // The sheet must be moved before it is coloured, because earth reads the height above the floor.
  // Centred on zero, its lower half would have negative heights and the fade would grow there
  // instead.
  Shape wall = Sheet({width, HALL.size.y}, 1.3f).Moved({0, HALL.size.y / 2, 0}).Colored(earth).In(MATT);
  const int fields = has_doors ? 2 : 3;
  const float step = width / static_cast<float>(fields);
  for (int i = 0; i <= fields; ++i) {
    // At a width of 31.25 the two inner posts would stand 5.2 from the middle, in front of a
    // window that is 13 wide.
    if (!has_doors && side == Side::Back && i > 0 && i < fields) continue;  // free for a large window
    wall += Box({0.8f, HALL.size.y, 0.5f}, 0.06f, 2)
                .Moved({width * (static_cast<float>(i) / static_cast<float>(fields) - 0.5f), HALL.size.y / 2,
                        0.2f})
                .Colored(DARK_CEDAR)
                .In(TIMBER);
  }
  // Each pair of doors fills a field between the faces of two posts, hence the 0.8 taken off,
  // which is the width of a post. A width of 25 gives openings of 11.7 centred at -6.25 and 6.25.
  if (has_doors)
    for (const float at : {-0.5f, 0.5f})
      wall += (Doors(step - 0.8f) + Transom(step - 0.8f)).Moved({at * step, 0, 0});
  // Middle and height of three beams along the whole wall: at the floor, over the doors, and above
  // the transoms. Doors and Transom are cut to fit these heights.
  for (const auto& [y, high] : {std::pair(0.25f, 0.5f), {LINTEL + 0.17f, 0.5f}, {15.3f, 0.8f}})
    wall += Box({width, high, 0.42f}, 0.05f, 2).Moved({0, y, 0.19f}).Colored(DARK_CEDAR).In(TIMBER);
  return wall;
}

// ---- Windows --------------------------------------------------------------------------------------

void PaintMaple(Canvas& canvas, Vec2 at, float size, int seed) {
  const Color reds[] = {Hex(0xE8604A), Hex(0xF08A4A), Hex(0xD24848), Hex(0xF6AE5C)};
  for (int i = 0; i < 90; ++i) {
    // The square root spreads the leaves evenly over the crown. Without it they would crowd the
    // middle, since a ring's area grows with its radius. The offsets of 200 and 400 exceed the 90
    // leaves, so angle, distance and size of a leaf are drawn from different numbers.
    const float angle = 6.2832f * Chance(seed + i), far = std::sqrt(Chance(seed + i + 200));
    const Vec2 leaf = at + size * far * Vec2(std::cos(angle), 0.6f * std::sin(angle));
    canvas.Fill(Oval(leaf, Vec2(0.2f, 0.13f) * size * (0.5f + 0.5f * Chance(seed + i + 400))), reds[i % 4],
                0.004f);
  }
}

// A garden in autumn.
const Finish& Garden() {
  // Static because the function returns a reference to it. Both windows share this one painting,
  // which is made when the first of them asks for it.
  static const Finish view = [] {
    Canvas canvas(640, 384, Hex(0));
    // Heights run from 0 to 1 and widths to about 1.667, so equal lengths look equal both ways.
    // Anything that shows the whole picture undistorted needs that proportion.
    constexpr float WIDE = 640.0f / 384;
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  // Stays warm up to a height of about 0.23, then turns to blue, which is full
                  // only at the top.
                  return Mixed(Hex(0xFFE9C6), Hex(0xA8D4DC), std::clamp(p.y * 1.3f - 0.3f, 0.0f, 1.0f));
                });
    canvas.Fill(Oval({0.5f, 0.3f}, {0.75f, 0.3f}), Hex(0xB6C8B4));
    canvas.Fill(Oval({1.35f, 0.26f}, {0.7f, 0.34f}), Hex(0x9DBBA0));
    for (int i = 0; i < 9; ++i) {  // bamboo
      const float x = WIDE * (0.02f + 0.03f * static_cast<float>(i)) + 0.02f * Chance(i);
      const float lean = 0.05f * (Chance(i + 9) - 0.5f);
      canvas.Fill(Stroke({{x, 0.1f}, {x + lean, 0.6f}, {x + lean * 2, 1.1f}}, 0.016f),
                  Mixed(Hex(0x6FA866), Hex(0x4B8A5C), Chance(i + 20)));
      for (int k = 0; k < 7; ++k) {
        const Vec2 at(x + lean + 0.1f * (Chance(i * 9 + k) - 0.5f), 0.5f + 0.55f * Chance(i * 13 + k + 300));
        const Vec2 tip = at + Vec2(Chance(i + k * 7) > 0.5f ? 0.05f : -0.05f, -0.03f - 0.02f * Chance(k));
        canvas.Fill(Stroke({at, tip}, 0.016f, 0.003f), Mixed(Hex(0x7CBB6E), Hex(0x5A9A5C), Chance(i + k)));
      }
    }
    // From here on things come nearer. The ground is painted after the bamboo and covers it where
    // they meet; the pond, its gleam, the maple and the lantern then go on top.
    canvas.Fill(Oval({0.8f, -0.12f}, {1.4f, 0.34f}), Hex(0x7FB07A));
    canvas.Fill(Oval({0.98f, 0.08f}, {0.36f, 0.07f}), Hex(0x8CC6D2));
    canvas.Fill(Oval({0.95f, 0.09f}, {0.24f, 0.03f}), Hex(0xC6E6EA), 0.02f);
    canvas.Fill(Stroke({{1.42f, 0.1f}, {1.4f, 0.35f}, {1.3f, 0.6f}, {1.18f, 0.75f}}, 0.035f, 0.012f),
                Hex(0x6A4636));
    canvas.Fill(Stroke({{1.38f, 0.42f}, {1.48f, 0.62f}, {1.6f, 0.72f}}, 0.02f, 0.008f), Hex(0x6A4636));
    PaintMaple(canvas, {1.2f, 0.78f}, 0.3f, 11);
    PaintMaple(canvas, {1.52f, 0.74f}, 0.26f, 500);
    const Color stone = Hex(0xA9A79C);  // a lantern
    // The three parts are joined into one outline and filled once. The lamp house, its lit opening
    // and the roof follow in that order, each over the one before.
    canvas.Fill(RoundedBox({0.62f, 0.2f}, {0.05f, 0.16f}, 0.01f) ||
                    RoundedBox({0.62f, 0.12f}, {0.13f, 0.04f}, 0.01f) ||
                    RoundedBox({0.62f, 0.29f}, {0.13f, 0.03f}, 0.01f),
                stone);
    canvas.Fill(RoundedBox({0.62f, 0.345f}, {0.09f, 0.09f}, 0.01f), Hex(0x8E8C82));
    canvas.Fill(RoundedBox({0.62f, 0.345f}, {0.05f, 0.055f}, 0.01f), Hex(0xFFD98A));
    canvas.Fill(Polygon({{0.53f, 0.39f}, {0.71f, 0.39f}, {0.64f, 0.45f}, {0.6f, 0.45f}}, 0.01f), stone);
    // Fallen leaves come last, over everything, and keep to the lowest 0.15 of the picture.
    for (int i = 0; i < 26; ++i)
      canvas.Fill(Oval({WIDE * Chance(i + 700), 0.15f * Chance(i + 800)}, {0.012f, 0.006f}), Hex(0xE8724C),
                  0.002f);
    return Finish{"Garden", 0.5f, 0, {0, 0, 0, 0}, 1, false, true, canvas.Picture(), 0};
  }();
  return view;
}

Shape MoonWindow() {
  constexpr float RADIUS = 3.9f;
  Shape window = Cylinder(RADIUS, 0.06f, 0, 56)
                     .Turned({90, 0, 0})
                     .Projected({-RADIUS * 2.1f, -RADIUS}, {RADIUS * 1.233f, RADIUS})
                     .Colored(Hex(0xFFFFFF))
                     .In(Garden());
  window +=
      Ring(RADIUS + 0.1f, 0.3f, 56).Turned({90, 0, 0}).Moved({0, 0, 0.1f}).Colored(DARK_CEDAR).In(TIMBER);
  // Paper screens stand open at both sides.
  for (const float side : {-1.0f, 1.0f}) {
    // Keeps the slice of the disc that lies more than 2.5 to one side. The larger of the two terms
    // is positive when a point is beyond the rim or too near the middle, and there the result is
    // -1, which cuts the paper away.
    const auto is_outside = [=](Vec3 p) {
      return std::max(glm::length(Vec2(p.x, p.y)) - RADIUS, 2.5f - side * p.x) > 0 ? -1.0f : 1.0f;
    };
    window += Sheet({2 * RADIUS, 2 * RADIUS}, 0.35f)
                  .Moved({0, 0, 0.08f})
                  .Without(is_outside)
                  .Colored(Hex(0xFFF8EA))
                  .In(PAPER);
    // The upright at the edge of the screen is as long as the circle is high at x 2.5: twice the
    // root of 3.9² - 2.5², about 5.99.
    window += Box({0.2f, 2 * std::sqrt(RADIUS * RADIUS - 2.5f * 2.5f), 0.12f}, 0.03f)
                  .Moved({side * 2.5f, 0, 0.12f})
                  .Colored(CEDAR)
                  .In(TIMBER);
  }
  return window;
}

Shape WideWindow() {
  // 13 to 7.8 is the proportion of the garden picture, which is stretched over the whole pane.
  // Changing one without the other distorts the view.
  const Vec2 size(13, 7.8f), half = size / 2.0f;
  Shape window =
      Sheet(size, 10).Moved({0, 0, 0.03f}).Projected(-half, half).Colored(Hex(0xFFFFFF)).In(Garden());
  window += FrameAround(size, {{0, 0}, {0, 0.4f}, {0.5f, 0.4f}, {0.5f, 0}}).Colored(DARK_CEDAR).In(TIMBER);
  // The middle bar is the broad one. The comparison with zero is exact because the list holds a
  // literal zero.
  for (const float x : {-half.x / 2, 0.0f, half.x / 2})
    window +=
        Box({x == 0 ? 0.34f : 0.12f, size.y, 0.16f}, 0.03f).Moved({x, 0, 0.12f}).Colored(CEDAR).In(TIMBER);
  window += Box({size.x, 0.14f, 0.14f}, 0.03f).Moved({0, -1.6f, 0.12f}).Colored(CEDAR).In(TIMBER);
  return window +
         Box({size.x + 2, 0.3f, 1.3f}, 0.06f, 2).Moved({0, -half.y - 0.6f, 0.6f}).Colored(CEDAR).In(TIMBER);
}

// ---- Floors ---------------------------------------------------------------------------------------

void MakeMats(const std::filesystem::path& package) {
  static const Finish STRAW = [] {
    Canvas canvas(128, 128, Hex(0));
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  // 16 reeds and 4 wefts fit the tile in whole waves, so neighbouring tiles join
                  // without a seam. The tone depends on the reed's number alone and is the same
                  // along its length.
                  const float reed = 0.5f + 0.5f * std::sin(p.y * 6.2832f * 16);
                  const float weft = 0.5f + 0.5f * std::cos(p.x * 6.2832f * 4);
                  const float tone = Chance(static_cast<int>(p.y * 16) * 3 + 1);
                  return Mixed(Mixed(Hex(0xD8CF9A), Hex(0xC6C388), tone), Hex(0x9FA068),
                               0.34f * reed * reed + 0.1f * weft);
                });
    return Finish{"Straw", 0.25f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  // Column and row of their corners, and whether they lie across; no four of them meet.
  constexpr struct {
    // The ten mats cover the 5 by 4 cells exactly once: {4, 0, false}, for instance, takes column
    // 4 in rows 0 and 1. Nothing checks this, so a change to one entry has to be balanced in the
    // others.
    int column, row;
    bool is_across;
  } MATS[] = {{0, 0, true},  {2, 0, true}, {4, 0, false}, {0, 1, false}, {1, 1, true},
              {3, 1, false}, {1, 2, true}, {4, 2, false}, {0, 3, true},  {2, 3, true}};
  Shape floor;
  for (const auto& mat : MATS) {
    // Each mat is 0.01 larger than its place, so no gap opens between neighbours.
    const Vec2 size(2 * HALF_MAT + 0.01f, HALF_MAT + 0.01f);
    Shape shape = Tiled(size, STRAW, Vec2(2), 3).Turned({-90, 0, 0});
    // Cloth borders along the two long sides. They rise to 0.02, just above the straw at 0, so
    // they hide it.
    for (const float side : {-1.0f, 1.0f})
      shape += Box({size.x, 0.03f, 0.4f}, 0)
                   .Moved({0, 0.005f, side * (size.y / 2 - 0.2f)})
                   .Colored(Hex(0x3E5A4E))
                   .In(MATT);
    const Vec2 extent = mat.is_across ? Vec2(2, 1) : Vec2(1, 2);
    // From cells to the hall, whose origin is in the middle. The mat at column 4, row 0 that does
    // not lie across has its middle at (4.5, 1) cells, or (28.125, 6.25), which becomes (12.5,
    // -6.25).
    const Vec2 middle =
        (Vec2(mat.column, mat.row) + extent / 2.0f) * HALF_MAT - Vec2(HALL.size.x, HALL.size.z) / 2.0f;
    // Mats are modelled lying across. The others get their quarter turn about their own middle, so
    // it has to come before the move.
    floor += shape.Turned({0, mat.is_across ? 0 : 90.0f, 0}).Moved({middle.x, 0, middle.y});
  }
  WriteFloor(package, HALL, floor);
}

// Boards of one tree; `count` lie side by side in the picture.
Finish Boards(const char* name, int count, Color light, Color dark, float gloss) {
  Canvas canvas(512, 512, Hex(0));
  canvas.Fill([](Vec2) { return -1.0f; },
              [=](Vec2 p) {
                const float across = p.x * static_cast<float>(count);
                const int number = static_cast<int>(across);
                // `in` runs from 0 to 1 across a single board, and `wave` makes one full turn
                // along the tile, so the grain meets itself where tiles join.
                const float in = across - static_cast<float>(number), wave = 6.2832f * p.y;
                // Grain lines bend along the board, and the board's number shifts the bend so that
                // neighbours differ.
                const float rings =
                    std::sin((in + 0.13f * std::sin(wave + static_cast<float>(number) * 2)) * 24 +
                             3 * std::sin(wave) * (in - 0.5f));
                const Color wood = Mixed(light, dark, 0.2f + 0.5f * Chance(number + 40) * 0.6f);
                // The joint is darkest at the edge of a board and gone after a thirtieth of its
                // width. Tiles also begin and end on a joint, which hides their seam sideways.
                return Mixed(Mixed(dark, Hex(0x2A1A12), 0.5f), Mixed(wood, dark, 0.22f + 0.22f * rings),
                             std::clamp(std::min(in, 1 - in) * 30, 0.0f, 1.0f));
              });
  return {name, gloss, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
}

void MakeBoards(const std::filesystem::path& package) {
  static const Finish BOARDS = Boards("PolishedBoards", 5, Hex(0xA87250), Hex(0x744832), 0.6f);
  // Five boards to a tile of 11 make each of them 2.2 wide.
  WriteFloor(package, HALL, Tiled({HALL.size.x, HALL.size.z}, BOARDS, Vec2(11)).Turned({-90, 0, 0}));
}

// ---- Ceilings -------------------------------------------------------------------------------------

// Paper over a lattice, with a light in it.
Shape PaperLamp() {
  static const Finish LIT{"PaperLamp", 0.1f, 0, Hex(0xD8B888)};
  const Vec3 size(6.4f, 1.5f, 6.4f);
  // Slightly smaller than the frame, so the paper lies 0.075 behind its outer measure on each
  // side.
  Shape lamp = Box(size - 0.15f, 0).Colored(Hex(0xFFF1D2)).In(LIT);
  for (const float side : {-1.0f, 1.0f})
    for (int i = 0; i < 5; ++i) {
      // Five places, 1.6 apart, from -3.2 to 3.2. The outermost get the thick timber of the frame,
      // those between the thin bars of the lattice.
      const float at = size.x * (static_cast<float>(i) / 4 - 0.5f);
      const bool is_edge = i == 0 || i == 4;
      const float thick = is_edge ? 0.26f : 0.1f;
      lamp += Box({thick, is_edge ? size.y : thick, size.z}, 0)
                  .Moved({at, is_edge ? 0 : -size.y / 2, 0})
                  .Colored(DARK_CEDAR)
                  .In(TIMBER);
      lamp += Box({size.x, thick, thick}, 0)
                  .Moved({0, side * (size.y / 2 - 0.1f), at})
                  .Colored(DARK_CEDAR)
                  .In(TIMBER);
    }
  return lamp;
}

void MakeRoof(const std::filesystem::path& package, const Finish& boards, float tile,
              const RoomLight& light) {
  // Turned the opposite way from the floors, so that the boards face down into the room. Heights
  // here are measured from the ceiling, and what hangs from it has negative ones.
  Shape ceiling = Tiled({HALL.size.x, HALL.size.z}, boards, Vec2(tile)).Turned({90, 0, 0});
  // Seven beams, 3.5 apart, from -10.5 to 10.5 in a hall that reaches 12.5 either way.
  for (int i = -3; i <= 3; ++i)
    ceiling += Box({HALL.size.x, 0.4f, 0.36f}, 0.05f)
                   .Moved({0, -0.2f, 3.5f * static_cast<float>(i)})
                   .Colored(DARK_CEDAR)
                   .In(TIMBER);
  // The lamp hangs under the beam at 3.5. Its upper edge is at -0.35 and the beams reach down to
  // -0.4, so the two join.
  WriteRoof(package, HALL, ceiling + PaperLamp().Moved({0, -1.1f, 3.5f}), light);
}

// The sun is low, and comes through the paper.
void MakeCedarRoof(const std::filesystem::path& package) {
  static const Finish CEILING = [] {
    // Boards returns a finish by value and takes no glow, so it is added here and does not affect
    // the floor made by the same function.
    Finish boards = Boards("CeilingBoards", 4, Hex(0xD8A878), Hex(0xA87850), 0.2f);
    boards.glow = Hex(0x4A3A2C);
    return boards;
  }();
  MakeRoof(package, CEILING, 12,
           {Hex(0xBDB2A8), {{"Directional", Hex(0xFFE0B0), 0.85f, {0, 14, 0}, {40, 48, 0}}}});
}

// Lamps, and the moon.
void MakeWovenRoof(const std::filesystem::path& package) {
  static const Finish WOVEN = [] {
    Canvas canvas(256, 256, Hex(0));
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  const Vec2 cell = p * 8.0f;
                  const int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y);
                  // Two cells lie and two stand in turn, and each row shifts the pattern by one,
                  // which gives the diagonal of a twill. It repeats every 4 cells, and the tile
                  // has 8, so it carries on across the seams.
                  const bool is_lying = (x + y) % 4 < 2;
                  // Position across the strip: upwards for one that lies, sideways for one that
                  // stands. The shading below keeps 15 percent of the strip's colour at its edges
                  // and all of it from about 0.12 inwards.
                  const float in = is_lying ? cell.y - static_cast<float>(y) : cell.x - static_cast<float>(x);
                  const Color strip = is_lying ? Hex(0xC8A070) : Hex(0xA67E54);
                  return Mixed(Hex(0x5E4028), strip,
                               std::clamp(std::min(in, 1 - in) * 7 + 0.15f, 0.0f, 1.0f));
                });
    return Finish{"WovenBamboo", 0.2f, 0, Hex(0x3A2A20), 1, false, false, canvas.Picture()};
  }();
  MakeRoof(package, WOVEN, 6,
           {Hex(0x7E7888),
            {{"Directional", Hex(0xC2C8FF), 0.4f, {0, 14, 0}, {46, -34, 0}},
             {"Point", Hex(0xFFCE90), 95, {0, 12, 2}, {}, 26}}});
}

// WriteWalls asks for a wall by width and side only, so the inner lambda supplies the two colours.
// The sage wall differs in nothing but these.
const Adds SAND_WALL("GalleryInterior/Wall_sand", [](const std::filesystem::path& package) {
  WriteWalls(package, HALL,
             [](float width, Side side) { return PlasterWall(width, side, Hex(0xEFE0C0), Hex(0xCDB288)); });
});
const Adds SAGE_WALL("GalleryInterior/Wall_sage", [](const std::filesystem::path& package) {
  WriteWalls(package, HALL,
             [](float width, Side side) { return PlasterWall(width, side, Hex(0xA9BC98), Hex(0x7E9474)); });
});
const Adds MATS("GalleryInterior/Floor_mats", &MakeMats);
const Adds POLISHED_BOARDS("GalleryInterior/Floor_boards", &MakeBoards);
const Adds CEDAR_ROOF("GalleryInterior/Roof_cedar", &MakeCedarRoof);
const Adds WOVEN_ROOF("GalleryInterior/Roof_woven", &MakeWovenRoof);
// The window is built inside the lambda, so the garden is not painted until the lambda runs,
// instead of while these objects are being constructed.
const Adds MOON_WINDOW("GalleryInterior/Window_moon", [](const std::filesystem::path& package) {
  WriteWindow(package, HALL, MoonWindow(), 7.4f);
});
const Adds WIDE_WINDOW("GalleryInterior/Window_garden", [](const std::filesystem::path& package) {
  WriteWindow(package, HALL, WideWindow(), 7.2f);
});

}  // namespace

}  // namespace sculptor
