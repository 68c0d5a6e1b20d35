// What the tea room is furnished with: dark wood, paper, and a few living things.
#include "content/sculptor/Canvas.h"
#include "content/sculptor/RoomKit.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Models fourteen furnishings, from a low table to a free-standing picture frame, and writes each
// into the package folder it is given. Every builder takes the same path: simple solids are moved,
// turned, coloured and given a finish, summed into one Shape, and passed on through Piece or, for
// the cedar frame, WriteFrame. The builders share constant colours and finishes but no changing
// state, so they do not depend on each other's order. Painted surfaces are function-local statics,
// drawn when their builder first runs. The Adds objects at the end pair each builder with its
// package name.
constexpr Color CEDAR = Hex(0xB98258);
constexpr Color DARK_CEDAR = Hex(0x6E4630);
constexpr Color LACQUER = Hex(0x8E3A2C);
constexpr Color IRON = Hex(0x3A3A40);
constexpr Color INDIGO = Hex(0x3A5080);
constexpr Color LINEN = Hex(0xF4ECDA);
constexpr Color GOLD = Hex(0xE0B45C);
const Finish TIMBER{"Timber", 0.34f};
const Finish LACQUERED{"Lacquered", 0.66f};
const Finish CELADON{"Celadon", 0.72f};

// ---- To put things on -------------------------------------------------------------------------

void MakeLowTable(const std::filesystem::path& package) {
  // Height of the upper face above the floor. The top is 0.04 thick and centred at 0.30, so it
  // ends at 0.32; apron and legs are measured down from the same constant.
  constexpr float HIGH = 0.32f;
  Shape table =
      Box({1.3f, 0.04f, 0.78f}, 0.014f, 3).Moved({0, HIGH - 0.02f, 0}).Colored(DARK_CEDAR).In(LACQUERED);
  // The apron spans 0.235 to 0.285, which puts its upper 0.005 inside the top, whose underside is
  // at 0.28. The legs also end inside the top, at 0.29, so no gap can show at the joints.
  table += Box({1.12f, 0.05f, 0.6f}, 0.006f).Moved({0, HIGH - 0.06f, 0}).Colored(DARK_CEDAR).In(TIMBER);
  for (const float x : {-0.54f, 0.54f})
    for (const float z : {-0.28f, 0.28f})
      table += Box({0.08f, HIGH - 0.03f, 0.08f}, 0.016f, 3)
                   .Moved({x, (HIGH - 0.03f) / 2, z})
                   .Colored(DARK_CEDAR)
                   .In(TIMBER);
  Piece(package).Show(table).Write();
}

// A drawer's front, with iron corners and a ring.
Shape Drawer(Vec2 size) {
  // Built upright about its own middle with the front towards +z, so callers only have to move it.
  // The face lies at z 0.008 and the corner plates span 0.007 to 0.011, sunk just enough to leave
  // no gap. A size below 0.079 either way would make the corner plates overlap.
  Shape drawer = Box({size, 0.016f}, 0.005f, 2).Colored(LACQUER).In(LACQUERED);
  for (const float x : {-1.0f, 1.0f})
    for (const float y : {-1.0f, 1.0f})
      drawer += Box({0.035f, 0.035f, 0.004f}, 0.001f)
                    .Moved({x * (size.x / 2 - 0.022f), y * (size.y / 2 - 0.022f), 0.009f})
                    .Colored(IRON)
                    .In(METAL);
  drawer += Cylinder(0.02f, 0.006f, 0.002f, 16)
                .Turned({90, 0, 0})
                .Moved({0, 0.012f, 0.01f})
                .Colored(IRON)
                .In(METAL);
  // The ring hangs from the middle of the round plate: its centre at -0.01 plus its radius of
  // 0.022 gives 0.012, the plate's height. Turning it by 84 degrees instead of 90 keeps it from
  // lying quite flat against the drawer.
  return drawer +
         Ring(0.022f, 0.004f, 18).Turned({84, 0, 0}).Moved({0, -0.01f, 0.015f}).Colored(IRON).In(METAL);
}

void MakeChest(const std::filesystem::path& package) {
  const Vec3 size(0.96f, 0.58f, 0.44f);
  Shape chest = Box(size, 0.01f, 2).Moved({0, size.y / 2, 0}).Colored(DARK_CEDAR).In(TIMBER);
  // Centred half its thickness below size.y, so the lid projects 0.015 on each side without making
  // the chest higher than 0.58.
  chest += Box({size.x + 0.03f, 0.025f, size.z + 0.03f}, 0.006f, 2)
               .Moved({0, size.y - 0.0125f, 0})
               .Colored(DARK_CEDAR)
               .In(LACQUERED);
  // Drawer fronts are 0.016 thick, so centring them 0.004 ahead of the body sinks their backs by
  // 0.004 and lets them stand out by 0.012.
  const float front = size.z / 2 + 0.004f;
  chest += Drawer({0.9f, 0.16f}).Moved({0, 0.45f, front});
  // Two half drawers take the place of a long one. Each runs from 0.008 to 0.448 off the middle,
  // which leaves a gap of 0.016 between them and nearly lines up with the 0.45 of the long
  // drawers. The rows are 0.17 apart for fronts 0.16 high, so 0.01 of the body shows between them.
  for (const float x : {-0.228f, 0.228f}) chest += Drawer({0.44f, 0.16f}).Moved({x, 0.28f, front});
  chest += Drawer({0.9f, 0.16f}).Moved({0, 0.11f, front});
  Piece(package).Show(chest).Write();
}

void MakeStairChest(const std::filesystem::path& package) {
  constexpr float WIDE = 0.36f, DEEP = 0.42f, RISE = 0.24f;
  Shape chest;
  std::vector<Solid> solids;
  // One column for each step, from left to right, centred at x -0.36, 0 and 0.36 and 0.24, 0.48
  // and 0.72 high.
  for (int i = 0; i < 3; ++i) {
    const float high = RISE * static_cast<float>(i + 1), x = WIDE * static_cast<float>(i - 1);
    chest += Box({WIDE, high, DEEP}, 0.008f, 2).Moved({x, high / 2, 0}).Colored(DARK_CEDAR).In(TIMBER);
    // The tread is 0.02 wider than its column and shifted by half of that, so the whole overhang
    // points to the lower step and the other side stays flush with the next column.
    chest += Box({WIDE + 0.02f, 0.024f, DEEP + 0.03f}, 0.006f, 2)
                 .Moved({x - 0.01f, high - 0.012f, 0})
                 .Colored(CEDAR)
                 .In(TIMBER);
    // Column i holds i + 1 drawers. Placing them at 0.46 of the rise rather than at half allows
    // for the tread: the lowest spans about 0.018 to 0.203, and the tread begins at 0.216.
    for (int k = 0; k <= i; ++k)
      chest += Drawer({WIDE - 0.05f, RISE - 0.055f})
                   .Moved({x, RISE * (static_cast<float>(k) + 0.46f), DEEP / 2 + 0.004f});
    // Each column gets its own solid. A single box around the chest would also fill the empty
    // space above the lower steps.
    solids.push_back({{x, high / 2, 0}, {WIDE, high, DEEP}});
  }
  Piece(package).Show(chest).Write(solids);
}

void MakeStaggeredShelf(const std::filesystem::path& package) {
  constexpr float DEEP = 0.4f, THICK = 0.032f;
  Shape shelf;
  std::vector<Solid> solids;
  // Each pair gives the middle of a board and the height of its upper face. The boards cover x
  // -0.69 to 0.09 and -0.09 to 0.69, so they overlap by 0.18 in the middle, where the posts stand.
  // The first entry spells out std::pair because bare braces alone would give the compiler no type
  // to deduce.
  for (const auto& [x, y] : {std::pair(-0.3f, -0.34f), {0.3f, 0.0f}}) {
    // The shape below is built from this same solid, so what is seen and what is solid cannot
    // drift apart. Depth runs forward from z 0, the plane of the wall.
    const Solid board{{x, y - THICK / 2, DEEP / 2}, {0.78f, THICK, DEEP}};
    shelf += Box(board.size, 0.007f, 2).Moved(board.center).Colored(DARK_CEDAR).In(LACQUERED);
    shelf += Box({0.78f, 0.07f, 0.018f}, 0.004f)
                 .Moved({x, y - THICK - 0.035f, 0.009f})
                 .Colored(DARK_CEDAR)
                 .In(TIMBER);
    solids.push_back(board);
  }
  // The posts fill the step between the boards: 0.34 high and centred at -0.17, they go from the
  // lower board's upper face to that of the upper board, passing through its thickness.
  for (const float z : {0.05f, DEEP - 0.05f})
    shelf += Box({0.022f, 0.34f, 0.022f}, 0.004f).Moved({-0.02f, -0.17f, z}).Colored(CEDAR).In(TIMBER);
  shelf +=
      Box({0.03f, 0.05f, DEEP}, 0.008f, 2).Moved({0.69f, 0.02f, DEEP / 2}).Colored(DARK_CEDAR).In(LACQUERED);
  Piece(package).Show(shelf).Write(solids);
}

// ---- Decoration -------------------------------------------------------------------------------

void MakeCushion(const std::filesystem::path& package) {
  // Bending has to come before the move, while the cloth is still centred on y 0, so that top and
  // bottom are drawn in alike.
  const Shape cloth = Box({0.62f, 0.12f, 0.62f}, 0.055f, 4).Bent([](Vec3 p) {
    const Vec2 out = glm::abs(Vec2(p.x, p.z)) / 0.31f;
    // The share of the height that is kept falls with the cube of the distance from the middle, so
    // the cushion stays plump until near its rim. It is 1 in the middle, 0.7 halfway along an
    // edge, where out is (1, 0), and 0.4 at a corner, where out is (1, 1).
    const float full = 1 - 0.6f * std::pow(std::max(out.x, out.y), 3.0f) * (0.5f + 0.5f * out.x * out.y);
    return Vec3(p.x, p.y * full, p.z);
  });
  Shape cushion = cloth.Moved({0, 0.062f, 0}).Colored(INDIGO).In(MATT);
  // The function is below zero where the larger of |x| and |z| lies between 0.208 and 0.232, which
  // draws a square band and not a round one. Tassels and button are added afterwards and so keep
  // their own colours.
  cushion = cushion.Painted(
      [](Vec3 p) { return std::abs(std::max(std::abs(p.x), std::abs(p.z)) - 0.22f) - 0.012f; }, LINEN);
  // One tassel is modelled at the corner where x and z are positive, and quarter turns about the
  // upright axis bring it to the others. Its lower end is at 0.016 with a radius of 0.011, so it
  // stays clear of the floor.
  for (const float turn : {0.0f, 90.0f, 180.0f, 270.0f})
    cushion += Tube({{0.3f, 0.05f, 0.3f}, {0.35f, 0.016f, 0.35f}}, 0.011f, 6, 1)
                   .Turned({0, turn, 0})
                   .Colored(LINEN)
                   .In(MATT);
  cushion += Ball({0.02f, 0.01f, 0.02f}, 10).Moved({0, 0.118f, 0}).Colored(LINEN);
  Piece(package).Show(cushion).Write();
}

void MakePaperLamp(const std::filesystem::path& package) {
  static const Finish LIT{"LampPaper", 0.1f, 0, Hex(0xC89A60)};
  constexpr float WIDE = 0.28f, LOW = 0.12f, HIGH = 0.62f;
  // The paper is 0.26 wide, so its faces at 0.13 meet the inner sides of the posts, which span
  // 0.13 to 0.15. It starts at LOW, and the posts go on down to the floor as feet.
  Shape lamp = Box({WIDE - 0.02f, HIGH - LOW, WIDE - 0.02f}, 0)
                   .Moved({0, (LOW + HIGH) / 2, 0})
                   .Colored(Hex(0xFFEFCC))
                   .In(LIT);
  for (const float x : {-1.0f, 1.0f})
    for (const float z : {-1.0f, 1.0f})
      lamp += Box({0.02f, HIGH + 0.04f, 0.02f}, 0.004f)
                  .Moved({x * WIDE / 2, HIGH / 2 + 0.02f, z * WIDE / 2})
                  .Colored(DARK_CEDAR)
                  .In(TIMBER);
  for (const float y : {LOW, 0.38f, HIGH})
    for (const float turn : {0.0f, 90.0f, 180.0f, 270.0f})
      lamp += Box({WIDE, y == 0.38f ? 0.008f : 0.018f, 0.014f}, 0)
                  .Moved({0, y, WIDE / 2})
                  .Turned({0, turn, 0})
                  .Colored(DARK_CEDAR)
                  .In(TIMBER);
  // The light is set at z 0.25, in front of the paper, which ends at 0.13.
  Piece(package).Show(lamp).Shine({0, 0.5f, 0.25f}, Hex(0xFFC882), 26, 2.2f).Write();
}

void MakeBonsai(const std::filesystem::path& package) {
  Shape tree = Box({0.44f, 0.03f, 0.3f}, 0.006f, 2).Moved({0, 0.2f, 0}).Colored(DARK_CEDAR).In(LACQUERED);
  for (const float x : {-0.18f, 0.18f})
    for (const float z : {-0.11f, 0.11f})
      tree += Box({0.03f, 0.19f, 0.03f}, 0.006f).Moved({x, 0.095f, z}).Colored(DARK_CEDAR).In(TIMBER);
  tree += Block::Taper({0.28f, 0.18f}, {0.36f, 0.24f}, 0.09f)
              .Beveled(0.012f, 3)
              .Moved({0, 0.265f, 0})
              .Colored(Hex(0x4E7C8C))
              .In(CELADON);
  tree += Box({0.32f, 0.02f, 0.2f}, 0.008f, 2).Moved({0, 0.309f, 0}).Colored(Hex(0x7E9A58)).In(MATT);
  // Each station holds a point and the thickness there, so the trunk narrows from 0.036 to 0.01
  // while it swings from side to side. It starts at 0.29, below the moss, whose upper face is at
  // 0.319, so its cut end is hidden.
  const std::vector<Station> trunk = {{{0.03f, 0.29f, 0}, Vec2(0.036f)},
                                      {{0.06f, 0.38f, 0.01f}, Vec2(0.026f)},
                                      {{-0.04f, 0.47f, 0.02f}, Vec2(0.021f)},
                                      {{-0.05f, 0.55f, 0}, Vec2(0.016f)},
                                      {{0.03f, 0.64f, 0}, Vec2(0.01f)}};
  tree += Tube(trunk, 12, 5).Colored(Hex(0x7C5A44)).In(MATT);
  // Where each branch ends, and the size of the foliage there.
  const std::pair<Vec3, float> branches[] = {{{0.2f, 0.46f, 0.03f}, 0.12f},
                                             {{-0.22f, 0.53f, 0.03f}, 0.135f},
                                             {{0.13f, 0.61f, -0.03f}, 0.1f},
                                             {{-0.08f, 0.65f, 0.03f}, 0.1f},
                                             {{0.03f, 0.73f, 0}, 0.105f}};
  int seed = 0;
  for (const auto& [end, size] : branches) {
    // The foot lies 0.06 below the end, on the side of the trunk towards which the branch grows.
    // The middle point is then lifted by 0.01, so the branch arches a little.
    const Vec3 foot(end.x > 0 ? 0.01f : -0.045f, end.y - 0.06f, 0.01f);
    tree += Tube({foot, (foot + end) / 2.0f + Vec3(0, 0.01f, 0), end}, 0.009f, 8, 4)
                .Colored(Hex(0x7C5A44))
                .In(MATT);
    for (int i = 0; i < 9; ++i) {
      // The first ball sits in the middle and 0.03 higher than the rest, as the crown of the pad.
      // The other eight surround it in steps of 0.698 radians, which is 40 degrees. For a size of
      // 0.12 they are 0.074 away along x and four fifths of that along z.
      const float angle = 0.698f * static_cast<float>(i), far = i == 0 ? 0 : 0.62f * size;
      const Vec3 at =
          end + Vec3(far * std::cos(angle), 0.015f + (i == 0 ? 0.03f : 0.0f), far * 0.8f * std::sin(angle));
      // The seed keeps counting from branch to branch. Using i would repeat the same nine shades
      // on each of them.
      tree += Ball(Vec3(0.5f, 0.3f, 0.5f) * size, 12)
                  .Moved(at)
                  .Colored(Mixed(Hex(0x3E7C56), Hex(0x74AE66), Chance(++seed)))
                  .In(MATT);
    }
  }
  // Everything above is modelled larger and shrunk as a whole. The feet stand on y 0, so scaling
  // leaves them on the floor.
  Piece(package).Show(tree.Scaled(0.74f)).Write();
}

// Pines, waves and the sun, on gold leaf.
void MakeScreen(const std::filesystem::path& package) {
  // Painted once, on the first call. Later fills cover earlier ones, so the order runs from the
  // gold ground to the sun, mist, trunk, crowns and finally the waves.
  static const Finish PAINTED = [] {
    Canvas canvas(768, 512, Hex(0));
    constexpr float WIDE = 1.5f;
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  // Nine leaves of gold to a unit, so 13.5 across and 9 up the picture. Their
                  // seams are the outer 0.02 of each leaf, where the distance from its middle
                  // exceeds 0.48. The column stays below 40, so column + 40 * row gives each leaf
                  // a number of its own.
                  const Vec2 leaf = p * 9.0f;
                  const Vec2 in = glm::abs(leaf - glm::floor(leaf) - 0.5f);
                  const float tone = Chance(static_cast<int>(leaf.x) + 40 * static_cast<int>(leaf.y));
                  return Mixed(Mixed(Hex(0xF0CE82), Hex(0xE2B660), tone), Hex(0xCFA04E),
                               std::max(in.x, in.y) > 0.48f ? 0.6f : 0.0f);
                });
    canvas.Fill(Oval({0.34f, 0.74f}, Vec2(0.12f)), Hex(0xD8503C), 0.004f);
    for (int i = 0; i < 3; ++i)  // bands of mist
      canvas.Fill(
          RoundedBox({0.28f + 0.5f * static_cast<float>(i), 0.56f + 0.08f * static_cast<float>(i % 2)},
                     {0.5f, 0.05f}, 0.025f),
          Hex(0xFFF0C8).WithAlpha(0.8f), 0.01f);
    canvas.Fill(Stroke({{1.36f, -0.02f}, {1.28f, 0.24f}, {1.36f, 0.46f}, {1.2f, 0.66f}, {1.02f, 0.72f}},
                       0.07f, 0.016f),
                Hex(0x6A4636));
    canvas.Fill(Stroke({{1.33f, 0.4f}, {1.42f, 0.56f}, {1.5f, 0.6f}}, 0.03f, 0.01f), Hex(0x6A4636));
    int seed = 0;
    // x and y place a crown and z scales it. Its five ovals are 0.055 apart, and the middle one is
    // raised by 0.036 and its neighbours by 0.018, which gives a domed outline.
    for (const Vec3 crown : {Vec3(1.02f, 0.75f, 1), Vec3(1.2f, 0.84f, 0.85f), Vec3(1.4f, 0.66f, 0.8f),
                             Vec3(0.84f, 0.66f, 0.6f), Vec3(1.14f, 0.56f, 0.6f)})
      for (int i = 0; i < 5; ++i)
        canvas.Fill(Oval(Vec2(crown) + Vec2(0.055f * static_cast<float>(i - 2),
                                            0.018f * static_cast<float>(2 - std::abs(i - 2))) *
                                           crown.z,
                         Vec2(0.06f, 0.036f) * crown.z),
                    Mixed(Hex(0x2F6A50), Hex(0x4E8E5E), Chance(++seed)), 0.003f);
    for (int row = 0; row < 4; ++row)  // waves, like scales
      for (int i = 0; i < 13; ++i) {
        // Waves are 0.125 apart, and odd rows shift by half of that. Rows go downwards, so each is
        // painted over the one above it, as scales overlap.
        const Vec2 at((static_cast<float>(i) + 0.5f * static_cast<float>(row % 2)) * WIDE / 12,
                      0.2f - 0.07f * static_cast<float>(row));
        // Rings shrink from 0.068 to 0.017 and have to be painted from large to small, or the
        // largest would hide the others.
        for (int ring = 0; ring < 4; ++ring)
          canvas.Fill(Oval(at, Vec2(0.068f - 0.017f * static_cast<float>(ring))),
                      ring % 2 == 0 ? Hex(0x2E5E8E) : Hex(0xEAF2EE), 0.002f);
      }
    return Finish{"GoldScreen", 0.35f, 0, Hex(0x1C1408), 1, false, false, canvas.Picture()};
  }();
  constexpr int LEAVES = 4;
  const Vec2 leaf(0.48f, 1.28f);
  Shape screen;
  for (int i = 0; i < LEAVES; ++i) {
    const float lean = i % 2 == 0 ? -16.0f : 16.0f;
    // The four leaves together measure 1.92 by 1.28, the same 3 to 2 as the painting, so it is not
    // stretched.
    Shape panel = Sheet(leaf - 0.05f, 0.3f);
    // Squeezes each sheet's u into a quarter of the painting, counted backwards: leaf 0, at the
    // lowest x, takes 0.75 to 1, and leaf 3 takes 0 to 0.25. This has to happen before the board
    // and frame are added, whose corners would be changed too.
    for (Corner& corner : panel.corners)
      corner.uv.x = (static_cast<float>(LEAVES - 1 - i) + corner.uv.x) / LEAVES;
    panel = panel.Moved({0, 0, 0.011f}).In(PAINTED);
    panel += Box({leaf, 0.02f}, 0.004f).Colored(Hex(0x7A2A24)).In(MATT);
    panel += FrameAround(leaf - 0.05f, {{0, 0.01f}, {0, 0.016f}, {0.022f, 0.018f}, {0.025f, 0}})
                 .Colored(IRON)
                 .In(LACQUERED);
    // A leaf turned by 16 degrees is only 0.48 * cos(16), about 0.461, wide along x. With that
    // spacing and alternating leans, the edges of neighbours meet as if hinged.
    const float step = leaf.x * std::cos(glm::radians(lean));
    screen += panel.Turned({0, lean, 0}).Moved({step * (static_cast<float>(i) - 1.5f), leaf.y / 2, 0});
  }
  Piece(package).Show(screen).Write();
}

void MakeBlossoms(const std::filesystem::path& package) {
  // The profile climbs the outside to the lip at 0.4 and comes back down the inside, closing at
  // 0.34. The neck is therefore open to look into, and the twigs start at or just above that inner
  // floor.
  Shape vase = Lathe({{0, 0},
                      {0.08f, 0},
                      {0.09f, 0.01f},
                      {0.14f, 0.14f},
                      {0.13f, 0.24f},
                      {0.06f, 0.32f},
                      {0.045f, 0.36f},
                      {0.06f, 0.4f},
                      {0.05f, 0.395f},
                      {0.036f, 0.35f},
                      {0, 0.34f}},
                     32)
                   .Colored(Hex(0x9CC8B4))
                   .In(CELADON);
  // The first two twigs rise from the neck. The last two start beside points on the first one, at
  // heights 0.8 and 1.04, and so look like its side shoots.
  const std::vector<std::vector<Vec3>> twigs = {
      {{0, 0.34f, 0}, {0.06f, 0.6f, 0.02f}, {0.02f, 0.86f, 0.04f}, {0.14f, 1.1f, 0}, {0.12f, 1.3f, -0.02f}},
      {{0, 0.36f, 0}, {-0.08f, 0.58f, 0.03f}, {-0.22f, 0.74f, 0.06f}, {-0.28f, 0.95f, 0.04f}},
      {{0.03f, 0.8f, 0.04f}, {0.2f, 0.88f, 0.08f}, {0.34f, 0.84f, 0.1f}},
      {{0.1f, 1.04f, 0}, {0.26f, 1.14f, -0.04f}}};
  int seed = 0;
  for (const auto& twig : twigs) {
    vase += Tube(twig, 0.009f, 7, 5).Colored(Hex(0x5E4438)).In(MATT);
    for (size_t i = 1; i < twig.size(); ++i)
      for (int k = 0; k < 4; ++k) {
        // Four places on each stretch, at 0.3, 0.53, 0.76 and 0.99 of its length.
        const Vec3 at = glm::mix(twig[i - 1], twig[i], 0.3f + 0.23f * static_cast<float>(k));
        // Keeps blossoms well above the lip of the vase. Skipped places do not advance the seed.
        if (at.y < 0.56f) continue;
        const float angle = 6.2832f * Chance(++seed);
        const Vec3 way(std::cos(angle), 0.3f, std::sin(angle));
        Shape blossom;
        for (int petal = 0; petal < 5; ++petal)
          blossom += Ball({0.012f, 0.004f, 0.015f}, 8)
                         .Moved({0, 0.003f, 0.016f})
                         .Turned({0, 72.0f * static_cast<float>(petal), 0});
        // The petals get their colour before the gold middle is added, which would otherwise turn
        // pink as well. At most 40 blossoms are made, so seed + 80 never repeats a number already
        // used for an angle.
        blossom = blossom.Colored(Mixed(Hex(0xFFD3DC), Hex(0xF48CA4), Chance(seed + 80))).In(MATT) +
                  Ball(Vec3(0.006f), 6).Moved({0, 0.006f, 0}).Colored(GOLD);
        vase += blossom.Scaled(1.5f).Aimed(at + way * 0.008f, at + way * 0.1f);
      }
  }
  Piece(package).Show(vase).Write();
}

void MakeWallVase(const std::filesystem::path& package) {
  // Turned about its own axis and then moved forward by 0.06. The widest ring, 0.057, thus stays
  // just in front of the wall at z 0. The inside closes at 0.1, where both stems begin.
  Shape vase = Lathe({{0, -0.2f},
                      {0.05f, -0.2f},
                      {0.052f, -0.02f},
                      {0.057f, -0.01f},
                      {0.052f, 0},
                      {0.052f, 0.16f},
                      {0.044f, 0.16f},
                      {0.04f, 0.1f},
                      {0, 0.1f}},
                     24)
                   .Moved({0, 0, 0.06f})
                   .Colored(Hex(0x9AB06A))
                   .In(SATIN);
  vase += Tube({{0.01f, 0.1f, 0.06f}, {0.05f, 0.26f, 0.1f}, {0.03f, 0.36f, 0.12f}}, 0.006f, 7, 4)
              .Colored(Hex(0x5E7A44));
  vase += Tube({{0, 0.1f, 0.06f}, {-0.08f, 0.24f, 0.1f}, {-0.16f, 0.27f, 0.12f}}, 0.005f, 7, 4)
              .Colored(Hex(0x5E7A44));
  for (int i = 0; i < 6; ++i) {
    // Leaves alternate between right and left while they climb from 0.2 to 0.31.
    const float side = i % 2 == 0 ? 1.0f : -1.0f, y = 0.2f + 0.022f * static_cast<float>(i);
    vase += Ball({0.05f, 0.004f, 0.022f}, 12)
                .Turned({20, 0, 28 * side})
                .Moved({0.03f + 0.06f * side, y, 0.1f})
                .Colored(Hex(0x3F8458))
                .In(GLOSSY);
  }
  for (const auto& [at, size] :
       {std::pair(Vec3(0.03f, 0.38f, 0.135f), 1.0f), {Vec3(-0.17f, 0.28f, 0.13f), 0.75f}}) {
    Shape flower;
    // The petal is tilted first and then turned about z, so all six tilt alike towards the
    // flower's axis and form a cup. In the other order they would all tilt about the same line.
    for (int i = 0; i < 6; ++i)
      flower += Ball({0.03f, 0.036f, 0.012f}, 14)
                    .Moved({0, 0.034f, 0})
                    .Turned({-20, 0, 0})
                    .Turned({0, 0, 60.0f * static_cast<float>(i)});
    flower = flower.Colored(Hex(0xE2405A)).In(SATIN) +
             Ball({0.02f, 0.02f, 0.022f}, 12).Moved({0, 0, 0.012f}).Colored(Hex(0xFFD36A));
    vase += flower.Scaled(size).Moved(at);
  }
  Piece(package).Show(vase).Write();
}

void MakeFans(const std::filesystem::path& package) {
  // Builds an open fan with its pivot at the origin, so the caller can turn it about the pivot
  // before moving it into place.
  const auto fan = [](Color color, Color band) {
    constexpr int FOLDS = 18;
    Shape shape;
    for (int i = 0; i < FOLDS; ++i) {
      // Centres the 18 folds about upright: the first is turned by -71.4 degrees and the last by
      // 71.4.
      const float turn = (static_cast<float>(i) - (FOLDS - 1) / 2.0f) * 8.4f;
      // Neighbouring folds lean opposite ways about their own length, which makes the pleats. This
      // turn has to come before the one about z, while the fold still stands upright.
      const float lean = i % 2 == 0 ? 14.0f : -14.0f;
      for (const auto& [from, to, tint] : {std::tuple(0.13f, 0.29f, color), {0.29f, 0.33f, band}}) {
        // Half widths grow in proportion to the distance from the pivot, so the sides point at it:
        // 0.0097 at 0.13 and 0.0246 at 0.33. Paper and band have the same width where they meet,
        // at 0.29.
        const float low = from * 0.0745f, high = to * 0.0745f;
        shape += Block::Plate({{-low, from}, {low, from}, {high, to}, {-high, to}}, 0.003f)
                     .Beveled(0.0005f)
                     .Turned({0, lean, 0})
                     .Turned({0, 0, turn})
                     .Colored(tint)
                     .In(MATT);
      }
      // Every second fold has a stick. It is 0.14 long and so reaches 0.01 under the paper, which
      // begins at 0.13.
      if (i % 2 == 0)
        shape += Box({0.009f, 0.14f, 0.003f}, 0).Moved({0, 0.07f, 0}).Turned({0, 0, turn}).Colored(CEDAR);
    }
    return shape + Ball(Vec3(0.009f), 8).Colored(GOLD).In(METAL);
  };
  // The fans overlap on the wall, so they hang at different depths, 0.02 apart. That is more than
  // the pleats need, which swing about 0.006 to either side.
  Shape fans = fan(LACQUER, GOLD).Turned({0, 0, 14}).Moved({-0.16f, 0.02f, 0.015f});
  fans += fan(LINEN, INDIGO).Turned({0, 0, -18}).Moved({0.18f, -0.1f, 0.035f});
  Piece(package).Show(fans).Write();
}

// ---- Frames -----------------------------------------------------------------------------------

void MakeScroll(const std::filesystem::path& package) {
  static const Finish BROCADE = [] {
    Canvas canvas(128, 128, Hex(0x4E6E5E));
    // Two diamonds on the diagonal, each of three nested sizes painted from large to small. They
    // end 0.05 short of the picture's edges, so the tile repeats without a cut.
    for (int i = 0; i < 2; ++i) {
      const Vec2 at(0.25f + 0.5f * static_cast<float>(i), 0.25f + 0.5f * static_cast<float>(i));
      for (const float size : {0.2f, 0.13f, 0.06f})
        canvas.Fill(Polygon({at + Vec2(0, size), at + Vec2(size, 0), at - Vec2(0, size), at - Vec2(size, 0)}),
                    size == 0.13f ? Hex(0x4E6E5E) : Hex(0x86A088));
    }
    return Finish{"Brocade", 0.2f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  const Vec2 size(0.56f, 0.78f), cloth(0.72f, 1.3f);
  // Raises the cloth, so that 0.30 of it shows above the picture and 0.22 below. It then spans
  // -0.61 to 0.69, where the two rods hold it.
  const float shift = 0.04f;
  Shape scroll = Tiled(cloth, BROCADE, Vec2(0.09f), 0.4f).Moved({0, shift, 0.008f});
  for (const float y : {0.43f, -0.43f})
    scroll += Box({cloth.x, 0.05f, 0.003f}, 0).Moved({0, y, 0.009f}).Colored(GOLD).In(SATIN);
  for (const float x : {-0.2f, 0.2f})
    scroll += Box({0.024f, 0.2f, 0.004f}, 0).Moved({x, 0.57f, 0.0095f}).Colored(GOLD).In(SATIN);
  scroll +=
      Tube({{-0.41f, -0.62f, 0.02f}, {0.41f, -0.62f, 0.02f}}, 0.02f, 14, 1).Colored(DARK_CEDAR).In(LACQUERED);
  scroll += Tube({{-0.37f, 0.69f, 0.014f}, {0.37f, 0.69f, 0.014f}}, 0.011f, 10, 1)
                .Colored(DARK_CEDAR)
                .In(LACQUERED);
  scroll +=
      Tube({{-0.2f, 0.69f, 0.012f}, {0, 0.78f, 0.01f}, {0.2f, 0.69f, 0.012f}}, 0.004f, 6, 3).Colored(LACQUER);
  // The picture lies at 0.012, just in front of the gold strips, which reach 0.0115 at most.
  Piece(package).Show(scroll).Picture({0, 0, 0.012f}, size).Write();
}

void MakeCedarFrame(const std::filesystem::path& package) {
  const Vec2 size(0.9f, 0.56f);
  Shape frame =
      FrameAround(size, {{0, 0.01f}, {0, 0.026f}, {0.04f, 0.03f}, {0.04f, 0}}).Colored(CEDAR).In(TIMBER);
  // They are 1.06 long, 0.04 more at each end than the outer edge of the frame.
  for (const float y : {-1.0f, 1.0f})  // the long sides reach over the others
    frame += Box({size.x + 0.16f, 0.034f, 0.034f}, 0.005f, 2)
                 .Moved({0, y * (size.y / 2 + 0.024f), 0.018f})
                 .Colored(DARK_CEDAR)
                 .In(TIMBER);
  WriteFrame(package, size, frame);
}

void MakeStandingFrame(const std::filesystem::path& package) {
  const Vec2 size(0.58f, 0.78f);
  const Vec3 middle(0, 0.64f, 0);
  // This frame can be seen from behind, so its profile returns along the back to the opening
  // instead of ending at the outer edge as the cedar frame's does.
  Shape stand = FrameAround(size, {{0, -0.012f}, {0, 0.016f}, {0.035f, 0.02f}, {0.04f, -0.02f}, {0, -0.02f}})
                    .Moved(middle)
                    .Colored(DARK_CEDAR)
                    .In(LACQUERED);
  // A backing board, 0.015 larger than the opening on each side so that its edges disappear inside
  // the frame. Its front is at -0.007, behind the picture at 0.001.
  stand += Box({size + 0.03f, 0.01f}, 0).Moved(middle - Vec3(0, 0, 0.012f)).Colored(Hex(0xF4F1EA));
  for (const float x : {-0.35f, 0.35f}) {
    stand += Box({0.045f, 1.12f, 0.045f}, 0.008f, 2).Moved({x, 0.56f, 0}).Colored(DARK_CEDAR).In(TIMBER);
    stand += Box({0.07f, 0.06f, 0.4f}, 0.02f, 3).Moved({x, 0.03f, 0}).Colored(DARK_CEDAR).In(TIMBER);
  }
  stand += Box({0.7f, 0.06f, 0.03f}, 0.006f).Moved({0, 0.14f, 0}).Colored(CEDAR).In(TIMBER);
  Piece(package).Show(stand).Picture(middle + Vec3(0, 0, 0.001f), size).Write();
}

// Constructing these objects is what announces the builders; nothing else here refers to them. A
// new builder needs its own line.
const Adds LOW_TABLE("GalleryItem/Table_low", &MakeLowTable);
const Adds CHEST("GalleryItem/Chest_drawers", &MakeChest);
const Adds STAIR_CHEST("GalleryItem/Chest_stairs", &MakeStairChest);
const Adds STAGGERED_SHELF("GalleryItem/Shelf_staggered", &MakeStaggeredShelf);
const Adds CUSHION("GalleryItem/Floor_cushion", &MakeCushion);
const Adds PAPER_LAMP("GalleryItem/Paper_lamp", &MakePaperLamp);
const Adds BONSAI("GalleryItem/Bonsai", &MakeBonsai);
const Adds SCREEN("GalleryItem/Screen_gold", &MakeScreen);
const Adds BLOSSOMS("GalleryItem/Vase_blossoms", &MakeBlossoms);
const Adds WALL_VASE("GalleryItem/Vase_wall", &MakeWallVase);
const Adds FANS("GalleryItem/Wall_fans", &MakeFans);
const Adds SCROLL("GalleryItem/Hanging_scroll", &MakeScroll);
const Adds CEDAR_FRAME("GalleryItem/Frame_cedar", &MakeCedarFrame);
const Adds STANDING_FRAME("GalleryItem/Frame_standing", &MakeStandingFrame);

}  // namespace

}  // namespace sculptor
