// What the museum is furnished with: marble, velvet and gold.
#include "content/sculptor/Canvas.h"
#include "content/sculptor/RoomKit.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Models the museum's furniture from simple solids and writes a package for each piece. A maker
// adds up coloured parts in one Shape and passes it to Piece, or to WriteFrame for the two wall
// frames, together with whatever solids, light or picture place the piece has. Things that stand
// are built upwards from y = 0, while things for a wall have their back near z = 0 and grow
// towards +z. The Adds constants at the end tie a package path to its maker, and nothing else in
// the file calls the makers.
constexpr Color MARBLE = Hex(0xF4EEE2);
constexpr Color GOLD = Hex(0xE9BC62);
constexpr Color WALNUT = Hex(0x6B4630);
constexpr Color WINE = Hex(0x93303F);
constexpr Color BLACK = Hex(0x2C2A30);
const Finish GILT{"Gilt", 0.5f, 0.25f};
const Finish POLISHED{"Polished", 0.7f};

// ---- To put things on -------------------------------------------------------------------------

void MakePedestal(const std::filesystem::path& package) {
  // The profile is a list of radius and height pairs. It starts and ends at radius 0, which closes
  // the foot and the top.
  Shape pedestal = Lathe({{0, 0},
                          {0.21f, 0},
                          {0.21f, 0.04f},
                          {0.17f, 0.05f},
                          {0.18f, 0.075f},
                          {0.135f, 0.1f},
                          {0.125f, 0.32f},
                          {0.135f, 0.5f},
                          {0.175f, 0.53f},
                          {0.17f, 0.55f},
                          {0.21f, 0.56f},
                          {0.21f, 0.6f},
                          {0, 0.6f}},
                         36)
                       .Colored([](const Corner& corner) {
                         const Vec3 p = corner.position * 14.0f;
                         // A vein runs where the sine crosses zero: there exp(0) gives the full
                         // 0.7 of the darker colour, while at 0.3 exp(-2.7) leaves less than 0.05
                         // of it. The inner sine bends the lines so that they don't run straight.
                         const float vein =
                             std::abs(std::sin(p.y * 0.7f + p.x + 1.4f * std::sin(p.z + p.y * 0.4f)));
                         return Mixed(MARBLE, Hex(0xB8AFA4), std::exp(-vein * 9) * 0.7f);
                       })
                       .In(POLISHED);
  // The rings sit where the profile has radius 0.135, so 0.137 keeps them just outside the shaft.
  // Whoever changes the profile at these two heights must change them too.
  for (const float y : {0.1f, 0.5f})
    pedestal += Ring(0.137f, 0.009f, 36).Moved({0, y, 0}).Colored(GOLD).In(GILT);
  // Scaling comes last, so that rings and veins stretch along with the stone. The height becomes
  // 0.6 * 1.12 = 0.672 and the radius of the foot 0.21 * 0.72 = 0.151.
  Piece(package).Show(pedestal.Scaled({0.72f, 1.12f, 0.72f})).Write();
}

void MakeLongTable(const std::filesystem::path& package) {
  // Height of the table's upper surface; the parts below are placed down from it.
  constexpr float HIGH = 0.54f;
  Shape table =
      Box({1.7f, 0.05f, 0.74f}, 0.014f, 3).Moved({0, HIGH - 0.025f, 0}).Colored(WALNUT).In(POLISHED);
  // Spans y from 0.40 to 0.49 and so meets the underside of the top, which is 0.05 thick.
  table += Box({1.52f, 0.09f, 0.58f}, 0.006f).Moved({0, HIGH - 0.095f, 0}).Colored(WALNUT).In(SATIN);
  // The gold moulding lies on the front face, at z = 0.58 / 2. Its outer size of 1.32 by 0.07
  // stays within that face.
  table += FrameAround({1.3f, 0.05f}, {{0, 0}, {0.003f, 0.006f}, {0.01f, 0}})
               .Moved({0, HIGH - 0.095f, 0.29f})
               .Colored(GOLD)
               .In(GILT);
  for (const float x : {-0.72f, 0.72f})
    for (const float z : {-0.25f, 0.25f}) {
      // The leg is open at its upper end, which is hidden: it reaches y = 0.45, inside the wood
      // that begins at 0.40. Its widest radius, 0.036, also stays inside that wood, as 0.72 +
      // 0.036 is less than 0.76. The colour changes at 0.066, between the profile's points at 0.06
      // and 0.07, so that the foot is gold and the rest walnut.
      table += Lathe({{0, 0},
                      {0.016f, 0},
                      {0.02f, 0.06f},
                      {0.018f, 0.07f},
                      {0.03f, 0.34f},
                      {0.024f, 0.36f},
                      {0.036f, 0.4f},
                      {0.036f, 0.45f}},
                     14)
                   .Moved({x, 0, z})
                   .Colored([](const Corner& corner) { return corner.position.y < 0.066f ? GOLD : WALNUT; });
    }
  Piece(package).Show(table).Write();
}

void MakeSteps(const std::filesystem::path& package) {
  constexpr float WIDE = 0.56f, DEEP = 0.14f, RISE = 0.075f;  // for tables
  Shape steps;
  std::vector<Solid> solids;
  for (int i = 0; i < 3; ++i) {
    // `high` is the top of the step and `z` the middle of its open tread. For the three steps they
    // are 0.075 and 0.14, 0.15 and 0, 0.225 and -0.14.
    const float high = RISE * static_cast<float>(i + 1), z = DEEP * (1 - static_cast<float>(i));
    // A slab runs back beneath the higher ones, so that no gap shows between them. The depths
    // 0.42, 0.28 and 0.14 with middles at 0, -0.07 and -0.14 put each back at z = -0.21.
    steps += Box({WIDE, RISE, DEEP * static_cast<float>(3 - i)}, 0.005f, 2)
                 .Moved({0, high - RISE / 2, (z - DEEP) / 2})
                 .Colored(BLACK)
                 .In(POLISHED);
    // A thin gold line just under the front edge; half of its depth stands out of the black.
    steps +=
        Box({WIDE - 0.02f, 0.005f, 0.004f}, 0).Moved({0, high - 0.012f, z + DEEP / 2}).Colored(GOLD).In(GILT);
    // Unlike the slabs shown, the solids reach from the floor to the tread and stand one behind
    // the other without overlapping: the second is 0.15 high and covers z from -0.07 to 0.07.
    solids.push_back({{0, high / 2, z}, {WIDE, high, DEEP}});
  }
  Piece(package).Show(steps).Write(solids);
}

// For one figure, on a table.
void MakeGlassDome(const std::filesystem::path& package) {
  static const Finish GLASS{"Dome", 0.92f, 0, {0, 0, 0, 0}, 0.13f, true};
  // LOW is the top of the stand and HIGH the straight part of the glass. The rounded cap adds
  // 0.11, so that the glass ends at 0.04 + 0.24 + 0.11 = 0.39.
  constexpr float LOW = 0.04f, RADIUS = 0.125f, HIGH = 0.24f;
  Shape stand = Lathe({{0, 0}, {0.15f, 0}, {0.155f, 0.01f}, {0.14f, 0.028f}, {0.14f, LOW}, {0, LOW}}, 36)
                    .Colored(WALNUT)
                    .In(POLISHED);
  stand += Ring(RADIUS + 0.004f, 0.005f, 36).Moved({0, LOW, 0}).Colored(GOLD).In(GILT);
  // The glass is a single skin, open below, where the stand closes it.
  std::vector<Vec2> profile = {{RADIUS, LOW}, {RADIUS, LOW + HIGH}};
  // Eight steps of 11.25 degrees make a quarter turn, and the last brings the radius to 0.
  // Counting starts at 1 because angle 0 would repeat the upper end of the straight part.
  for (int i = 1; i <= 8; ++i) {
    const float angle = glm::radians(11.25f * static_cast<float>(i));
    profile.emplace_back(RADIUS * std::cos(angle), LOW + HIGH + 0.11f * std::sin(angle));
  }
  // The knob's middle is at 0.40 and its radius 0.013, so it dips slightly into the top of the
  // glass and doesn't float.
  stand += Ball(Vec3(0.013f), 14).Moved({0, LOW + HIGH + 0.12f, 0}).Colored(GOLD).In(GILT);
  // The solid covers the stand alone. One as high as the glass would fill the place where the
  // figure belongs.
  Piece(package)
      .Show(stand)
      .Show(Lathe(profile, 36).Colored(Hex(0xE2F2F6)).In(GLASS))
      .Write({{{0, LOW / 2, 0}, {0.3f, LOW, 0.3f}}});
}

void MakeConsole(const std::filesystem::path& package) {
  // The origin is the back edge of the upper surface: the marble covers y from -0.04 to 0 and z
  // from 0 to 0.42, and the rest hangs below.
  Shape console = Box({0.96f, 0.04f, 0.42f}, 0.01f, 3).Moved({0, -0.02f, 0.21f}).Colored(MARBLE).In(POLISHED);
  console += Box({0.86f, 0.05f, 0.34f}, 0.006f).Moved({0, -0.065f, 0.18f}).Colored(WALNUT);
  // The bracket starts at the wood's underside, swings forward to z = 0.35 and returns to z =
  // 0.02, where its radius of 0.02 lets it touch the wall. The plus joins tube and ball before
  // both are added to the console.
  for (const float x : {-0.36f, 0.36f})
    console += Tube({{x, -0.09f, 0.33f},
                     {x, -0.14f, 0.35f},
                     {x, -0.2f, 0.28f},
                     {x, -0.28f, 0.14f},
                     {x, -0.4f, 0.06f},
                     {x, -0.44f, 0.02f}},
                    0.02f, 10, 5)
                   .Colored(GOLD)
                   .In(GILT) +
               Ball(Vec3(0.028f), 12).Moved({x, -0.125f, 0.35f}).Colored(GOLD).In(GILT);
  Piece(package).Show(console).Write();
}

// ---- Decoration -------------------------------------------------------------------------------

void MakeBench(const std::filesystem::path& package) {
  static const Finish VELVET{"Velvet", 0.16f, 0, Hex(0x180408)};
  // The cushion covers y from 0.24 to 0.39. The wood below it reaches up to 0.265, and this
  // overlap hides the seam.
  Shape bench = Box({1.2f, 0.15f, 0.5f}, 0.06f, 5).Moved({0, 0.315f, 0}).Colored(WINE).In(VELVET);
  bench += Box({1.14f, 0.07f, 0.44f}, 0.01f, 2).Moved({0, 0.23f, 0}).Colored(WALNUT).In(POLISHED);
  // Two rows of six buttons, centred by the 2.5: x runs from -0.45 to 0.45. They stand at 0.389,
  // just under the velvet's top, so that a little less than half of each is sunk in.
  for (int i = 0; i < 6; ++i)
    for (const float z : {-0.1f, 0.1f})
      bench += Ball({0.014f, 0.007f, 0.014f}, 10)
                   .Moved({(static_cast<float>(i) - 2.5f) * 0.18f, 0.389f, z})
                   .Colored(GOLD)
                   .In(GILT);
  for (const float x : {-0.5f, 0.5f})
    for (const float z : {-0.16f, 0.16f})
      bench += Cone(0.012f, 0.024f, 0.2f, 0.002f, 12).Moved({x, 0.1f, z}).Colored(GOLD).In(GILT);
  Piece(package).Show(bench).Write();
}

void MakeBarrier(const std::filesystem::path& package) {
  // APART is the distance of a post from the middle, so the posts stand 1.24 from each other.
  constexpr float APART = 0.62f, HIGH = 0.5f;
  Shape barrier;
  for (const float x : {-APART, APART}) {
    barrier += Lathe({{0, 0},
                      {0.11f, 0},
                      {0.11f, 0.012f},
                      {0.03f, 0.035f},
                      {0.014f, 0.05f},
                      {0.014f, HIGH},
                      {0, HIGH}},
                     24)
                   .Moved({x, 0, 0})
                   .Colored(GOLD)
                   .In(GILT);
    barrier += Ball(Vec3(0.03f), 16).Moved({x, HIGH + 0.015f, 0}).Colored(GOLD).In(GILT);
  }
  std::vector<Vec3> rope;
  // Eleven points of a parabola, with `part` going from -1 to 1. The rope is at 0.45 by the posts
  // and sags by 0.17 to 0.28 in the middle.
  for (int i = 0; i <= 10; ++i) {
    const float part = static_cast<float>(i) / 5 - 1;
    rope.emplace_back(part * (APART - 0.02f), HIGH - 0.05f - 0.17f * (1 - part * part), 0);
  }
  Piece(package).Show(barrier + Tube(rope, 0.02f, 10, 2).Colored(WINE).In(MATT)).Write();
}

void MakePalm(const std::filesystem::path& package) {
  // The profile climbs the outside, turns over the rim at 0.36 and comes back inside to the axis
  // at 0.33, which closes the urn just beneath the place where the leaves begin.
  Shape palm = Lathe({{0, 0},
                      {0.1f, 0},
                      {0.1f, 0.02f},
                      {0.06f, 0.05f},
                      {0.15f, 0.2f},
                      {0.165f, 0.3f},
                      {0.14f, 0.34f},
                      {0.16f, 0.36f},
                      {0.145f, 0.35f},
                      {0, 0.33f}},
                     28)
                   .Colored([](const Corner& corner) {
                     return corner.position.y < 0.335f ||
                                    glm::length(Vec2(corner.position.x, corner.position.z)) > 0.13f
                                ? GOLD
                                : Hex(0x4A3428);
                   })
                   .In(GILT);
  // Turning by 137.5 degrees from leaf to leaf keeps them from standing above one another: 0,
  // 137.5, 275, then 52.5. Later leaves are shorter and rise less. The first has its tip at 0.34 +
  // 0.95 * (1.05 - 0.62) = 0.75, while the last, with length 0.67 and rise 0.28, hangs down to
  // about 0.11.
  for (int i = 0; i < 15; ++i) {
    const float turn = 137.5f * static_cast<float>(i), length = 0.95f - 0.02f * static_cast<float>(i);
    const float rise = 1.05f - 0.055f * static_cast<float>(i);
    // The middle line of a leaf, from 0 at the foot to 1 at the tip. It leans towards +z, and stem
    // and leaflets share it, so both must get the same turn about y afterwards.
    const auto along = [=](float part) {
      return Vec3(0, 0.34f + length * (rise * part - 0.62f * part * part),
                  length * part * (0.35f + 0.4f * part));
    };
    const Color green = Mixed(Hex(0x2E7A56), Hex(0x6DB36A), Chance(i + 60));
    palm += Tube({along(0), along(0.5f), along(1)}, 0.007f, 5, 4).Turned({0, turn, 0}).Colored(Hex(0x7FA85C));
    // Leaflets begin at 3/11 of the length, which leaves a bare stalk, and come in pairs left and
    // right.
    for (int k = 3; k <= 11; ++k)
      for (const float side : {-1.0f, 1.0f}) {
        const float part = static_cast<float>(k) / 11;
        // Longest near the middle of the leaf, about 0.2, and down to 0.04 at its tip, where the
        // sine nears zero.
        const float size = 0.2f * std::sin(part * 2.7f + 0.25f);
        const Vec3 foot = along(part), tip = foot + Vec3(side * size, -0.35f * size, size * 0.55f);
        // Each point brings its own two widths: narrow at the foot, broad and flat halfway, nearly
        // a point at the tip. Four sides and one step keep it cheap, since a palm has 15 * 9 * 2 =
        // 270 of them.
        palm += Tube({{foot, Vec2(0.004f, 0.004f)},
                      {(foot + tip) / 2.0f, Vec2(0.014f, 0.003f)},
                      {tip, Vec2(0.002f, 0.002f)}},
                     4, 1, {0, 1, 0})
                    .Turned({0, turn, 0})
                    .Colored(green);
      }
  }
  Piece(package).Show(palm).Write();
}

void MakeCarpet(const std::filesystem::path& package) {
  // The pattern is painted once, when the first carpet is made, and kept. The canvas is 1 high and
  // 1.5 wide in its own units, as 576 / 384 = 1.5. The first function says -1, inside, for the
  // whole canvas, so that the second colours all of it.
  static const Finish KNOTTED = [] {
    Canvas canvas(576, 384, Hex(0));
    constexpr float WIDE = 1.5f;
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  const Color wine = Hex(0x9A3442), navy = Hex(0x2C3A66), cream = Hex(0xF0DFBE),
                              gold = Hex(0xD9A654), teal = Hex(0x3F8A82);
                  // Taking absolute distances from the middle folds the four quarters into one, so
                  // the carpet is symmetrical both ways and the code below draws just a quarter.
                  const Vec2 from_middle = glm::abs(p - Vec2(WIDE / 2, 0.5f)),
                             from_edge = Vec2(WIDE / 2, 0.5f) - from_middle;
                  const float edge = std::min(from_edge.x, from_edge.y);
                  // The way along the nearest edge, counted from its middle. At (0.3, 0.9) the
                  // distances to the edges are 0.3 and 0.1, so `edge` is 0.1 and `run` is 0.45,
                  // five border steps from the middle.
                  const float run = from_edge.x < from_edge.y ? from_middle.y : from_middle.x;
                  const auto flower = [](Vec2 at, float petals) {
                    // A distance that grows by a factor between 1 and 1.7 with the direction.
                    // Comparing it with a limit therefore gives petals: for 0.036 they reach out
                    // to 0.036, and the notches between them go in to 0.021.
                    return glm::length(at) * (1.35f + 0.35f * std::cos(petals * std::atan2(at.y, at.x)));
                  };
                  // From here on the order of the tests matters: they go from the edge inwards,
                  // and a later one relies on the earlier having returned.
                  if (edge < 0.018f) return navy;
                  if (edge < 0.03f) return gold;
                  if (edge < 0.115f) {  // the border: flowers in a row
                    // `in` is the distance to the nearest flower's middle, from -0.045 to 0.045.
                    // The other coordinate is taken from 0.0725, halfway between the border's
                    // limits of 0.03 and 0.115.
                    const float step = 0.09f, in = run - step * std::round(run / step);
                    const float far = flower({in, edge - 0.0725f}, 4);
                    return far < 0.016f ? gold : far < 0.036f ? cream : far < 0.043f ? wine : navy;
                  }
                  if (edge < 0.128f) return cream;
                  if (edge < 0.138f) return teal;
                  // Shrinking x makes the medallion 1 / 0.72 = 1.39 times as long as it would be.
                  // Its rings are then tested from the middle outwards.
                  const Vec2 stretched(from_middle.x * 0.72f, from_middle.y);
                  const float medal = flower(stretched, 8);
                  if (medal < 0.05f) return gold;
                  if (medal < 0.09f) return teal;
                  if (medal < 0.19f) return flower(stretched - Vec2(0.1f, 0.1f), 5) < 0.04f ? wine : cream;
                  if (medal < 0.205f) return gold;
                  if (medal < 0.27f) return navy;
                  if (medal < 0.28f) return gold;
                  // Measured from the inner corner of the border, which ends at 0.138 from both
                  // edges; 0.362 is 0.5 - 0.138.
                  const Vec2 corner = Vec2(WIDE / 2 - 0.138f, 0.362f) - from_middle;
                  if (glm::length(corner * Vec2(0.72f, 1)) < 0.15f)
                    return flower(corner - 0.06f, 5) < 0.035f ? gold : navy;
                  // Repeats one small flower every 0.1 over the remaining field, with the grid
                  // centred on the carpet.
                  const Vec2 grid(from_middle.x - 0.1f * std::round(from_middle.x / 0.1f),
                                  from_middle.y - 0.1f * std::round(from_middle.y / 0.1f));
                  const float small = flower(grid, 4);
                  return small < 0.01f ? gold : small < 0.02f ? cream : wine;
                });
    return Finish{"Knotted", 0.1f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  // Has the picture's ratio of 1.5, so the pattern isn't distracted by stretching. It also serves
  // as the size of a tile, so that the picture appears once.
  const Vec2 size(2.25f, 1.5f);
  Shape carpet = Box({size.x, 0.012f, size.y}, 0).Moved({0, 0.006f, 0}).Colored(Hex(0x2C3A66)).In(MATT);
  // Turning by -90 about x lays the picture face up. It lies 0.0008 above the body's top at 0.012,
  // as two surfaces in the same plane would flicker.
  carpet += Tiled(size, KNOTTED, size, 0.5f).Turned({-90, 0, 0}).Moved({0, 0.0128f, 0});
  // Fringes at both short ends. 55 gaps of 0.0268 span 1.474, within the width of 1.5, and the
  // threads begin 0.005 inside the body so that no gap shows.
  for (int i = 0; i < 56; ++i)
    for (const float side : {-1.0f, 1.0f})
      carpet += Box({0.06f, 0.005f, 0.01f}, 0)
                    .Moved({side * (size.x / 2 + 0.025f), 0.004f, (static_cast<float>(i) - 27.5f) * 0.0268f})
                    .Colored(Hex(0xF0DFBE))
                    .In(MATT);
  Piece(package).Show(carpet).Write();
}

void MakeSconce(const std::filesystem::path& package) {
  static const Finish LIT{"Globe", 0.3f, 0, Hex(0xE0B880)};
  // The turn points the disc's axis away from the wall; moved by half its thickness, its back lies
  // at z = 0.
  Shape sconce =
      Cylinder(0.05f, 0.03f, 0.008f, 24).Turned({90, 0, 0}).Moved({0, 0, 0.015f}).Colored(GOLD).In(GILT);
  for (const float side : {-1.0f, 1.0f}) {
    sconce += Tube({{0, 0, 0.03f},
                    {0.05f * side, -0.05f, 0.09f},
                    {0.12f * side, -0.04f, 0.11f},
                    {0.13f * side, 0.03f, 0.11f}},
                   0.009f, 8, 5)
                  .Colored(GOLD)
                  .In(GILT);
    // The cup reaches up to 0.055 and the globe begins at 0.045, so the globe sits in it.
    sconce +=
        Cone(0.02f, 0.045f, 0.03f, 0.004f, 18).Moved({0.13f * side, 0.04f, 0.11f}).Colored(GOLD).In(GILT);
    sconce += Ball(Vec3(0.055f), 20).Moved({0.13f * side, 0.1f, 0.11f}).Colored(Hex(0xFFF2D6)).In(LIT);
  }
  // One light for both globes, between them and in front at z = 0.3, beyond the glass, which ends
  // at 0.165.
  Piece(package).Show(sconce).Shine({0, 0.1f, 0.3f}, Hex(0xFFD49A), 22, 2).Write();
}

void MakeSunMirror(const std::filesystem::path& package) {
  static const Finish MIRROR{"Mirror", 0.95f, 0.9f};
  Shape mirror = Ball({0.16f, 0.16f, 0.035f}, 32).Moved({0, 0, 0.03f}).Colored(Hex(0xD8E6EC)).In(MIRROR);
  mirror += Ring(0.165f, 0.022f, 40).Turned({90, 0, 0}).Moved({0, 0, 0.03f}).Colored(GOLD).In(GILT);
  for (int i = 0; i < 32; ++i) {
    // Long, short, middle, short: of 32 rays 8 are long, 8 middle and 16 short.
    const float length = i % 4 == 0 ? 0.4f : i % 2 == 0 ? 0.34f : 0.28f;
    // A ray is built pointing up from the middle of the mirror and then turned about it, so its
    // start at 0.18 stays at the ring.
    mirror +=
        Tube({{{0, 0.18f, 0.025f}, Vec2(0.012f, 0.008f)}, {{0, length, 0.015f}, Vec2(0.003f, 0.003f)}}, 6, 1)
            .Turned({0, 0, 11.25f * static_cast<float>(i)})
            .Colored(GOLD)
            .In(GILT);
  }
  Piece(package).Show(mirror).Write();
}

// ---- Frames -----------------------------------------------------------------------------------

void MakePictureStand(const std::filesystem::path& package) {
  // The size of the picture itself; frame profiles count outwards from its edge.
  const Vec2 size(0.62f, 0.84f);
  const Vec3 middle(0, 0.86f, 0);
  // The profile goes round to z = -0.02, because this frame stands free and is seen from behind
  // too.
  Shape stand = FrameAround(size, {{0, -0.012f}, {0, 0.02f}, {0.03f, 0.022f}, {0.036f, -0.02f}, {0, -0.02f}})
                    .Moved(middle)
                    .Colored(BLACK)
                    .In(POLISHED);
  // The board is 0.015 larger than the picture on each side, which hides its edges within the
  // frame's width of 0.036.
  stand += Box({size + 0.03f, 0.01f}, 0).Moved(middle - Vec3(0, 0, 0.012f)).Colored(Hex(0xF4F1EA));
  for (const float side : {-1.0f, 1.0f}) {
    // The frame ends at 0.31 + 0.036 = 0.346 and the post's inner side is at 0.347, so they all
    // but touch. A wider frame needs the posts moved out.
    stand += Tube({{0.36f * side, 0.02f, 0}, {0.36f * side, 1.36f, 0}}, 0.013f, 10, 1).Colored(GOLD).In(GILT);
    stand += Ball(Vec3(0.024f), 14).Moved({0.36f * side, 1.37f, 0}).Colored(GOLD).In(GILT);
    stand += Box({0.05f, 0.025f, 0.38f}, 0.008f, 2).Moved({0.36f * side, 0.0125f, 0}).Colored(GOLD).In(GILT);
  }
  Piece(package).Show(stand).Picture(middle + Vec3(0, 0, 0.001f), size).Write();
}

void MakeSalonFrame(const std::filesystem::path& package) {
  const Vec2 size(0.7f, 0.94f);
  // Pairs of the distance outwards from the opening and the height above the wall. The last point
  // returns to 0, so the side is closed down to the wall.
  Shape frame = FrameAround(size, {{0, 0.01f},
                                   {0, 0.022f},
                                   {0.012f, 0.032f},
                                   {0.02f, 0.024f},
                                   {0.06f, 0.04f},
                                   {0.09f, 0.066f},
                                   {0.108f, 0.068f},
                                   {0.12f, 0.05f},
                                   {0.12f, 0}})
                    .Colored(GOLD)
                    .In(GILT);
  // A green band on the gold slope, starting 0.025 from the opening. Its outer edge, at 0.03, ends
  // beneath the gold, which is almost 0.04 high there.
  frame += FrameAround(size + 0.05f, {{0, 0.03f}, {0.004f, 0.042f}, {0.03f, 0.05f}, {0.034f, 0.03f}})
               .Colored(Hex(0x2C5A50));
  const Vec2 half = size / 2.0f + 0.085f;
  for (const float x : {-1.0f, 1.0f})
    for (const float y : {-1.0f, 1.0f}) {
      Shape shell = Ball({0.03f, 0.03f, 0.02f}, 14);
      // Five petals fanned from -64 to 64 degrees. Moving before turning swings them about the
      // shell's middle; the other order would shift them all the same way.
      for (int i = -2; i <= 2; ++i)
        shell += Ball({0.016f, 0.05f, 0.013f}, 12)
                     .Moved({0, 0.05f, 0})
                     .Turned({0, 0, 32.0f * static_cast<float>(i)});
      // Turns the fan, which points up, outwards along the corner's diagonal: -45 at the upper
      // right, 225 at the lower right.
      frame += shell.Turned({0, 0, y > 0 ? -45 * x : 180 + 45 * x})
                   .Moved({half.x * x, half.y * y, 0.062f})
                   .Colored(GOLD)
                   .In(GILT);
    }
  WriteFrame(package, size, frame);
}

void MakeBlackFrame(const std::filesystem::path& package) {
  const Vec2 size(1.0f, 0.66f);
  Shape frame = FrameAround(size, {{0, 0.01f}, {0, 0.03f}, {0.06f, 0.04f}, {0.068f, 0.034f}, {0.068f, 0}})
                    .Colored(BLACK)
                    .In(POLISHED);
  // A gold lip by the picture. It rises to 0.036, some 0.004 above the black slope, and its outer
  // edge dips back under it.
  frame += FrameAround(size, {{0, 0.026f}, {0.002f, 0.034f}, {0.012f, 0.036f}, {0.014f, 0.03f}})
               .Colored(GOLD)
               .In(GILT);
  WriteFrame(package, size, frame);
}

// The makers are hidden in the unnamed namespace, so a new piece also needs a line here to be
// reached.
const Adds PEDESTAL("GalleryItem/Pedestal_marble", &MakePedestal);
const Adds LONG_TABLE("GalleryItem/Table_long", &MakeLongTable);
const Adds STEPS("GalleryItem/Steps_black", &MakeSteps);
const Adds GLASS_DOME("GalleryItem/Glass_dome", &MakeGlassDome);
const Adds CONSOLE("GalleryItem/Console_marble", &MakeConsole);
const Adds BENCH("GalleryItem/Bench_velvet", &MakeBench);
const Adds BARRIER("GalleryItem/Rope_barrier", &MakeBarrier);
const Adds PALM("GalleryItem/Palm_urn", &MakePalm);
const Adds CARPET("GalleryItem/Carpet_knotted", &MakeCarpet);
const Adds SCONCE("GalleryItem/Wall_sconce", &MakeSconce);
const Adds SUN_MIRROR("GalleryItem/Mirror_sun", &MakeSunMirror);
const Adds PICTURE_STAND("GalleryItem/Picture_stand", &MakePictureStand);
const Adds SALON_FRAME("GalleryItem/Frame_salon", &MakeSalonFrame);
const Adds BLACK_FRAME("GalleryItem/Frame_black", &MakeBlackFrame);

}  // namespace

}  // namespace sculptor
