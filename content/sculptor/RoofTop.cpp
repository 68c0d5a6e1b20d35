// Diorama_Roof_top_S: a school's roof with a fence, a stair house, and the town behind it. The same roof at
// dusk and at night are bases of their own, as nothing in the app chooses a mood.
#include "content/sculptor/Background.h"
#include "content/sculptor/Garden.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Builds a scene of a roof out of simple solids and hands it to Adds under three names: with day,
// dusk and night as moods, with dusk alone and with night alone. Part builders such as Fence,
// StairHouse and Tank return shapes in their own space, standing on y = 0. AddRoof puts them in
// place, then the mood functions add their light and a door pane that fits it. The roof's middle
// is the origin, its back is at -z, and places are reckoned from WIDTH, DEPTH, LEFT and BACK, so
// the parts move along when these change.
constexpr Color TILE = Hex(0xD8D3C8);
constexpr Color TILE_DARK = Hex(0xC6C2BC);
constexpr Color CONCRETE = Hex(0xEDE6DA);
constexpr Color SLATE = Hex(0x4A4F5C);
constexpr Color TEAL = Hex(0x2BA8A2);
constexpr Color MINT = Hex(0xA8DCD0);
constexpr Color CORAL = Hex(0xFF8E72);
constexpr Color GOLD = Hex(0xF7C65A);
constexpr Color STEEL = Hex(0xB7C0CC);

constexpr float WIDTH = 5.2f;
constexpr float DEPTH = 4.6f;
constexpr float LEFT = -WIDTH / 2;
constexpr float BACK = -DEPTH / 2;

Shape Floor() {
  // The tiles end at y = 0, which the other parts stand on. The slab's top is at -0.03, so the
  // tiles sink 0.01 into it and it shows as joints in the gaps of 0.005.
  Shape floor = Box({WIDTH + 0.3f, 0.34f, DEPTH + 0.3f}, 0.03f, 2).Moved({0, -0.2f, 0}).Colored(CONCRETE);
  floor += Box({WIDTH + 0.31f, 0.05f, DEPTH + 0.31f}, 0.006f).Moved({0, -0.2f, 0}).Colored(TEAL);
  // A ledge for the town: its top is at -0.29, and AddRoof puts the feet of the houses at -0.3.
  floor += Box({WIDTH + 0.3f, 0.08f, 0.9f}, 0.02f, 2).Moved({0, -0.33f, BACK - 0.55f}).Colored(Hex(0xB9C6CC));
  // This makes tiles of 0.4 by 0.383. The seed row * 31 + column below differs from tile to tile
  // as long as there are no more than 31 columns.
  constexpr int COLUMNS = 13, ROWS = 12;
  const Vec2 size(WIDTH / COLUMNS, DEPTH / ROWS);
  for (int row = 0; row < ROWS; ++row)
    for (int column = 0; column < COLUMNS; ++column)
      floor += Box({size.x - 0.005f, 0.04f, size.y - 0.005f}, 0.005f)
                   .Moved({LEFT + (static_cast<float>(column) + 0.5f) * size.x, -0.02f,
                           BACK + (static_cast<float>(row) + 0.5f) * size.y})
                   .Colored(Mixed(TILE, TILE_DARK, Chance(row * 31 + column)));
  return floor;
}

// A low wall with a fence of bars on it, along x from the origin on.
Shape Fence(float length) {
  Shape fence = Box({length, 0.22f, 0.16f}, 0.02f, 2).Moved({length / 2, 0.11f, 0}).Colored(CONCRETE);
  fence +=
      Box({length + 0.02f, 0.04f, 0.2f}, 0.012f, 2).Moved({length / 2, 0.235f, 0}).Colored(Hex(0xFBF6EC));
  // A length of 5.2 rounds to 6 spans and so gets 7 posts. The count is a divisor below, so the
  // length must be at least 0.45. The inset of 0.03 keeps the end posts, 0.045 wide, within the
  // wall.
  const int posts = static_cast<int>(std::lround(length / 0.9f));
  for (int i = 0; i <= posts; ++i)
    fence +=
        Box({0.045f, 1.0f, 0.045f}, 0.01f)
            .Moved({0.03f + (length - 0.06f) * static_cast<float>(i) / static_cast<float>(posts), 0.74f, 0})
            .Colored(TEAL);
  // The end posts already stand at both ends, so the loop leaves these out: 5.2 gives 52 spans but
  // 51 bars. Bars reach from 0.28 to 1.14 and thus end inside the rails at 0.3 and 1.13.
  const int bars = static_cast<int>(std::lround(length / 0.1f));
  for (int i = 1; i < bars; ++i)
    fence += Cylinder(0.009f, 0.86f, 0, 6)
                 .Moved({length * static_cast<float>(i) / static_cast<float>(bars), 0.71f, 0})
                 .Colored(MINT);
  for (const float y : {0.3f, 1.13f, 1.22f})
    fence += Cylinder(0.018f, length, 0.002f, 8).Turned({0, 0, 90}).Moved({length / 2, y, 0}).Colored(TEAL);
  return fence;
}

// Where the stairs come up; its door faces forward.
Shape StairHouse() {
  constexpr float SIZE = 1.5f, HIGH = 1.75f;
  Shape house = Box({SIZE, HIGH, 1.15f}, 0.02f, 2).Moved({0, HIGH / 2, 0}).Colored(CONCRETE);
  // Lies just before the box's front at 0.575. Its cells of 0.09 give this large face many corners
  // of its own.
  house += Sheet({SIZE - 0.06f, HIGH - 0.06f}, 0.09f).Moved({0, HIGH / 2, 0.577f}).Colored(CONCRETE);
  house += Box({SIZE + 0.2f, 0.1f, 1.4f}, 0.03f, 2).Moved({0, HIGH + 0.03f, 0.04f}).Colored(TEAL);
  house += Box({0.72f, 1.42f, 0.05f}, 0.012f, 2).Moved({-0.2f, 0.71f, 0.58f}).Colored(Hex(0xFBF6EC));
  house += Box({0.62f, 1.34f, 0.04f}, 0.01f, 2).Moved({-0.2f, 0.68f, 0.6f}).Colored(CORAL);
  // Reaches out to 0.6315, past the front of Pane at 0.627, so that it still divides the glass.
  house += Box({0.03f, 0.4f, 0.035f}, 0.004f).Moved({-0.2f, 1.02f, 0.614f}).Colored(Hex(0xFBF6EC));
  house += Ball(Vec3(0.028f), 12).Moved({0.03f, 0.66f, 0.645f}).Colored(GOLD).In(METAL);
  house += Box({0.2f, 0.09f, 0.14f}, 0.02f, 2).Moved({-0.2f, 1.56f, 0.63f}).Colored(SLATE);
  static const Finish LIT{"DoorLamp", 0.4f, 0, Hex(0xC9A45A)};
  house += Box({0.15f, 0.04f, 0.1f}, 0.012f, 2).Moved({-0.2f, 1.51f, 0.64f}).Colored(Hex(0xFFE9B8)).In(LIT);
  // A sign with a star, and a window to the side.
  house += Cylinder(0.13f, 0.02f, 0.006f, 28).Turned({90, 0, 0}).Moved({0.42f, 1.15f, 0.585f}).Colored(TEAL);
  std::vector<Vec2> star;
  // Ten corners, 36 degrees apart and the first one straight up, lie by turns at radius 0.09 and
  // 0.045, which makes five points.
  for (int i = 0; i < 10; ++i) {
    const float angle = glm::radians(36.0f * static_cast<float>(i));
    star.push_back(Vec2(std::sin(angle), std::cos(angle)) * (i % 2 == 0 ? 0.09f : 0.045f));
  }
  // The disc ends at 0.595, so the star needs the extra 0.0015 to be seen before it.
  return house + Sign(star).Moved({0.42f, 1.15f, 0.5965f}).Colored(GOLD);
}

// Of the stair house's door. It shows the sky, and at night the light on the stairs.
Shape Pane(Color color) {
  static const Finish GLASS{"Glass", 0.7f, 0, {0, 0, 0, 0}, 1, false, true};
  // Uses the same space as StairHouse, so it has to be added at HOUSE. It is apart from the house
  // because its color changes with the mood.
  return Box({0.36f, 0.4f, 0.03f}, 0.008f).Moved({-0.2f, 1.02f, 0.612f}).Colored(color).In(GLASS);
}

Shape Tank() {
  Shape tank;
  for (const float x : {-0.3f, 0.3f})
    for (const float z : {-0.3f, 0.3f})
      tank += Cylinder(0.03f, 0.36f, 0.004f, 10).Moved({x, 0.18f, z}).Colored(SLATE);
  tank += Box({0.78f, 0.05f, 0.78f}, 0.012f).Moved({0, 0.36f, 0}).Colored(SLATE);
  // The profile begins and ends at radius 0, which closes the body. The paint function takes
  // heights in the tank's own space, as it runs before AddRoof moves the tank: it is negative from
  // 0.61 to 0.71, a band around the middle.
  tank += Lathe({{0, 0.38f},
                 {0.38f, 0.38f},
                 {0.4f, 0.4f},
                 {0.4f, 0.92f},
                 {0.38f, 0.97f},
                 {0.2f, 1.06f},
                 {0.1f, 1.08f},
                 {0.1f, 1.12f},
                 {0, 1.12f}},
                32)
              .Colored(Hex(0xFBF6EC))
              .Painted([](Vec3 p) { return std::abs(p.y - 0.66f) - 0.05f; }, CORAL);
  // The rings have the body's full radius of 0.4, which it keeps only between 0.4 and 0.92, so
  // their heights must stay in that range.
  for (const float y : {0.5f, 0.82f})
    tank += Ring(0.4f, 0.012f, 32).Moved({0, y, 0}).Colored(STEEL).In(METAL);
  return tank;
}

Shape Cooler() {
  Shape cooler = Box({0.62f, 0.5f, 0.32f}, 0.025f, 2).Moved({0, 0.31f, 0}).Colored(Hex(0xFBF6EC));
  for (const float x : {-0.22f, 0.22f})
    cooler += Box({0.06f, 0.07f, 0.34f}, 0.01f).Moved({x, 0.035f, 0}).Colored(SLATE);
  cooler +=
      Cylinder(0.19f, 0.02f, 0.004f, 28).Turned({90, 0, 0}).Moved({-0.08f, 0.31f, 0.158f}).Colored(SLATE);
  for (const float radius : {0.06f, 0.12f, 0.18f})
    cooler += Ring(radius, 0.007f, 28).Turned({90, 0, 0}).Moved({-0.08f, 0.31f, 0.172f}).Colored(STEEL);
  // A bar runs through the center and makes two spokes, so four bars over half a turn give eight.
  // At 0.34 they end inside the outer ring, which is 0.36 across.
  for (int i = 0; i < 4; ++i)
    cooler += Box({0.34f, 0.012f, 0.01f}, 0.002f)
                  .Turned({0, 0, 45.0f * static_cast<float>(i)})
                  .Moved({-0.08f, 0.31f, 0.172f})
                  .Colored(STEEL);
  return cooler + Box({0.1f, 0.03f, 0.01f}, 0.003f).Moved({0.22f, 0.48f, 0.163f}).Colored(TEAL);
}

// A flat box of plants.
Shape Planter(int seed) {
  Shape planter = Box({0.95f, 0.24f, 0.34f}, 0.025f, 2).Moved({0, 0.12f, 0}).Colored(Hex(0xC8935F));
  planter += Box({0.87f, 0.02f, 0.26f}, 0.004f).Moved({0, 0.235f, 0}).Colored(Hex(0x6B4A38));
  const Color petals[] = {CORAL, GOLD, Hex(0xFFFFFF), Hex(0xB79CF0)};
  for (int i = 0; i < 9; ++i) {
    // Nine plants from -0.38 to 0.38 along the box. For chances from 0 to 1 they stray up to 0.08
    // to the front or back, within the soil's 0.13.
    const Vec3 place(-0.38f + 0.095f * static_cast<float>(i), 0.24f, (Chance(seed + i) - 0.5f) * 0.16f);
    planter += Tuft(seed + i, 0.13f).Moved(place);
    // The seed must not be negative, as it picks the color. Seeds 1 and 21 leave the same
    // remainder by 4, so both planters start with GOLD and go through the colors alike.
    planter += Flower(petals[(i + seed) % 4], 0.16f + 0.07f * Chance(seed + i + 50)).Moved(place);
  }
  return planter;
}

// Far houses, as flat as scenery on a stage.
Shape Town() {
  const Color walls[] = {Hex(0xBFD7E4), Hex(0xCFE0E6), Hex(0xB3CCDD), Hex(0xD9E4E6)};
  Shape town;
  float x = -WIDTH / 2 - 0.08f;
  // Houses are added until less than 0.4 of the roof's width is left, so the last one may stand
  // out past the right edge.
  for (int i = 0; x < WIDTH / 2 - 0.4f; ++i) {
    // The offsets 3, 77 and 9 give one house separate chances for its width, height and depth.
    const float width = 0.5f + 0.45f * Chance(i + 3), height = 0.85f + 1.25f * Chance(i + 77);
    const float z = -0.35f * Chance(i + 9);
    const Color wall = walls[i % 4];
    town += Box({width, height, 0.3f}, 0.012f).Moved({x + width / 2, height / 2, z}).Colored(wall);
    town +=
        Box({width * 0.5f, 0.08f, 0.2f}, 0.01f).Moved({x + width * 0.4f, height + 0.03f, z}).Colored(wall);
    static const Finish PANES{"Panes", 0.6f, 0, Hex(0x4A4230)};
    // Windows go down from the top and stop at 0.45, which is 0.15 above the roof once the town is
    // lowered by 0.3. Further down they would be behind the fence's low wall.
    for (float wy = height - 0.16f; wy > 0.45f; wy -= 0.17f)
      for (float wx = 0.1f; wx < width - 0.07f; wx += 0.13f)
        if (Chance(static_cast<int>(wy * 100) + static_cast<int>(wx * 1000) + i) < 0.72f)
          town += Sheet({0.065f, 0.085f}, 1).Moved({x + wx, wy, z + 0.152f}).Colored(Hex(0xFFF3CF)).In(PANES);
    x += width + 0.03f;
  }
  return OpenTo(town, {0, 0, -1});
}

// Lamps on a wire that hangs through between two places.
Shape Garland(Vec3 from, Vec3 to, int count) {
  static const Finish BULB{"Bulb", 0.4f, 0, Hex(0xF2B85C)};
  // The sag is a parabola: 0 at both ends, 0.24 at a quarter of the way and 0.32 in the middle.
  const auto at = [=](float part) {
    return glm::mix(from, to, part) - Vec3(0, 0.32f * (1 - std::pow(2 * part - 1, 2.0f)), 0);
  };
  std::vector<Vec3> wire;
  for (int i = 0; i <= 8; ++i) wire.push_back(at(static_cast<float>(i) / 8));
  Shape garland = Tube(wire, 0.006f, 5).Colored(SLATE);
  // Lamps hang in the middle of equal parts, so none is at an end: with 9 of them the first is at
  // 1/18. They follow the true curve, from which the wire's eight straight pieces stray by no more
  // than 0.005.
  for (int i = 0; i < count; ++i) {
    const Vec3 place = at((static_cast<float>(i) + 0.5f) / static_cast<float>(count));
    garland += Cylinder(0.012f, 0.03f, 0, 8).Moved(place - Vec3(0, 0.018f, 0)).Colored(SLATE);
    garland +=
        Ball({0.03f, 0.037f, 0.03f}, 10).Moved(place - Vec3(0, 0.062f, 0)).Colored(Hex(0xFFE9B0)).In(BULB);
  }
  return garland;
}

// Over the roof, from the stair house to poles at its other corners.
Shape Garlands() {
  // Both garlands start just over the front corners of the stair house's top, which is at 1.83.
  // These places are written out, so they need a change whenever HOUSE or the size of the house
  // changes.
  const Vec3 house(-0.78f, 1.84f, BACK + 1.4f), right(WIDTH / 2 - 0.08f, 2.15f, BACK + 0.12f),
      front(LEFT + 0.1f, 2.0f, DEPTH / 2 - 0.15f);
  Shape shape = Garland(house, right, 11) + Garland({LEFT + 0.2f, 1.84f, BACK + 1.4f}, front, 9);
  // Centered at half of top.y and 0.03 longer, a pole goes 0.015 into the floor and ends 0.015
  // above the wire.
  for (const Vec3 top : {right, front})
    shape += Cylinder(0.022f, top.y + 0.03f, 0.004f, 10).Moved({top.x, top.y / 2, top.z}).Colored(TEAL);
  return shape;
}

// Shared by the house and the panes of the moods, which keeps the glass in the door. It leaves the
// back of the house clear of the back fence.
constexpr Vec3 HOUSE{-1.6f, 0, BACK + 0.78f};

// A mood is a light with things of its own below it. The pane hangs there and not on the roof, so
// that another mood can bring a different one.
void AddDay(Background& roof) {
  roof.Light({"Day",
              Hex(0xA9AEB6),
              Hex(0x5FB4EA),
              Hex(0xD6F0F8),
              Hex(0xBFD9E2),
              Hex(0xD6F0F8),
              16,
              100,
              {Sun(50, 35, Hex(0xFFF3DC), 1.05f), Sun(25, -70, Hex(0xCFE6FF), 0.25f)}})
      .Add("Pane", HOUSE)
      .Show(Pane(Hex(0x9FD3E6)));
}

void AddDusk(Background& roof) {
  roof.Light({"Dusk",
              Hex(0x92829C),
              Hex(0x5C5FA8),
              Hex(0xFFB98A),
              Hex(0xC98A86),
              Hex(0xFFC8A0),
              14,
              90,
              {Sun(16, 55, Hex(0xFFB070), 1.15f), Sun(40, -50, Hex(0x8F86DC), 0.35f)}})
      .Add("Pane", HOUSE)
      .Show(Pane(Hex(0xE8B5A0)));
}

void AddNight(Background& roof) {
  // One lamp stands for several bulbs; the last one lights faces.
  Node& night = roof.Light({"Night",
                            Hex(0x4C5480),
                            Hex(0x0E1535),
                            Hex(0x2F3F7A),
                            Hex(0x1A2344),
                            Hex(0x2F3F7A),
                            16,
                            100,
                            {Sun(48, -35, Hex(0x9FB6FF), 0.55f),
                             {"Point", Hex(0xFFC878), 1.6f, {0.9f, 1.6f, BACK + 1.0f}, {0, 0, 0}, 3.5f},
                             {"Point", Hex(0xFFC878), 2.2f, {-1.9f, 1.5f, 0.4f}, {0, 0, 0}, 4},
                             {"Point", Hex(0xFFD9A0), 2.4f, {0.5f, 2.1f, 2.1f}, {0, 0, 0}, 4.5f}}});
  night.Add("Pane", HOUSE).Show(Pane(Hex(0xC99A5A)));
  // Two of the point lights above are near the middles of these two garlands; move them along when
  // the garlands change.
  night.Add("Garlands").Show(Garlands());
}

void AddRoof(Background& roof) {
  roof.AddMapped("Floor", Floor());
  roof.Add("BackFence", Fence(WIDTH).Moved({LEFT, 0, BACK + 0.06f}));
  // Turned, the fence runs from the back to the front edge: it starts 0.2 in, clear of the back
  // fence, and is shorter by the same 0.2.
  roof.Add("LeftFence", Fence(DEPTH - 0.2f).Turned({0, -90, 0}).Moved({LEFT + 0.06f, 0, BACK + 0.2f}));
  roof.AddMapped("StairHouse", StairHouse().Moved(HOUSE));
  roof.Add("Tank", Tank().Moved({1.85f, 0, BACK + 0.72f}));
  roof.Add("Cooler", Cooler().Moved({0.82f, 0, BACK + 0.42f}));
  // Turned, they stand along the left fence with 0.2 between them. The two seeds are far enough
  // apart that no plant shares one.
  roof.Add("Planters", Planter(1).Turned({0, 90, 0}).Moved({LEFT + 0.36f, 0, 0.3f}) +
                           Planter(21).Turned({0, 90, 0}).Moved({LEFT + 0.36f, 0, 1.45f}));
  roof.Add("Town", Town().Moved({0, -0.3f, BACK - 0.55f}));
}

// With its moods, of which the first one is shown.
template <void (*... ADD_MOOD)(Background&)>
void MakeRoof(const std::filesystem::path& package) {
  // The package's file name becomes the name of the background. The moods are then added from left
  // to right, so the order of the template's arguments decides which comes first.
  Background roof(package.filename(), {WIDTH, DEPTH});
  AddRoof(roof);
  (ADD_MOOD(roof), ...);
  roof.Write(package);
}

// PaintRooms puts this model on a table by its name, so a new name has to be changed there too.
const Adds ROOF_TOP("Diorama_Roof_top_S", &MakeRoof<AddDay, AddDusk, AddNight>);
const Adds ROOF_AT_DUSK("Diorama_Roof_dusk_S", &MakeRoof<AddDusk>);
const Adds ROOF_AT_NIGHT("Diorama_Roof_night_S", &MakeRoof<AddNight>);

}  // namespace

}  // namespace sculptor
