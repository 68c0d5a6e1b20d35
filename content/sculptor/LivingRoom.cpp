// The room that devices without a camera see: an ordinary one, with a floor and tables to put figures on.
#include "content/sculptor/LivingRoom.h"

#include "content/sculptor/Bake.h"
#include "content/sculptor/Canvas.h"
#include "content/sculptor/Furniture.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/Windows.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace json = boost::json;

namespace sculptor {

namespace {

// Width, height and depth in metres. The room is centred on the origin in x and z, with the floor
// at y = 0. Walls, planks and whatever stands against a wall follow these numbers; the rug, the
// plant, the floor lamp and the lights have fixed places and don't.
constexpr Vec3 ROOM{5, 2.5f, 4.8f};

constexpr Color WHITE = Hex(0xF3F0EA);
constexpr Color PLASTER = Hex(0xD9D3C8);
constexpr Color OAK = Hex(0xB98D62);
constexpr Color WALNUT = Hex(0x7A5740);
constexpr Color LINEN = Hex(0x8E9A9C);
constexpr Color SLATE = Hex(0x4B5058);

// Smooth chance over the plane.
float Noise(Vec2 at, int seed) {
  // floor rather than a cast, so that cells go on evenly below zero: -0.3 lies in cell -1 at 0.7.
  const Vec2 cell = glm::floor(at), part = at - cell;
  // Eases the blend to a slope of zero at the cell's edges, which would show as creases otherwise:
  // 0.25 becomes about 0.16, while 0.5 stays.
  const Vec2 soft = part * part * (3.0f - 2.0f * part);
  // A corner's value hangs only on its grid point and the seed, so neighbouring cells agree on the
  // corners they share and the noise has no seams.
  const auto corner = [&](int x, int y) {
    return Chance(seed + (static_cast<int>(cell.x) + x) * 131 + (static_cast<int>(cell.y) + y) * 7919);
  };
  return glm::mix(glm::mix(corner(0, 0), corner(1, 0), soft.x), glm::mix(corner(0, 1), corner(1, 1), soft.x),
                  soft.y);
}

// Painted on white, because the same picture serves planks, sideboard and table, which get their
// tones from their own colors.
std::shared_ptr<Texture> PaintWood() {
  Canvas canvas(512, 512, Hex(0xFFFFFF));
  // A distance of -1 everywhere counts as inside, so the whole canvas is painted.
  canvas.Fill([](Vec2) { return -1.0f; },
              [](Vec2 p) {
                const float bend = 0.12f * Noise({p.x * 3, p.y * 2}, 3);
                // Stretched noise makes the streaks: 70 cells over y to 5 over x gives grain 14
                // times as long as it is wide. The bend shifts y a little, so that the lines
                // waver.
                const float grain = Noise({p.x * 5, (p.y + bend) * 70}, 1);
                const float fibre = Noise({p.x * 24, p.y * 240}, 2);
                // Squaring keeps the dark grain sparse, as 0.5 counts for only 0.25. The weights
                // add up to 0.85, so the darkest tone is never quite reached.
                return Mixed(Hex(0xFFFFFF), Hex(0xB9A48E), 0.55f * grain * grain + 0.3f * fibre);
              });
  return canvas.Picture();
}

std::shared_ptr<Texture> PaintCloth() {
  Canvas canvas(256, 256, Hex(0xFFFFFF));
  canvas.Fill([](Vec2) { return -1.0f; },
              [](Vec2 p) {
                // 402 is close to 64 times two pi, so 64 whole threads fit into a picture one unit
                // wide and its edges meet when it repeats. The two sines add up to between -2 and
                // 2, which keeps threads between 0 and 1.
                const float threads = 0.5f + 0.25f * (std::sin(p.x * 402) + std::sin(p.y * 402));
                return Mixed(Hex(0xFFFFFF), Hex(0xB4B0AC), 0.6f * threads + 0.4f * Noise(p * 24.0f, 5));
              });
  return canvas.Picture();
}

const Finish& Wood() {
  // Static, so that the picture is painted once and the finish outlives the shapes that refer to
  // it.
  static const Finish wood{"Wood", 0.42f, 0, {0, 0, 0, 0}, 1, false, false, PaintWood()};
  return wood;
}
const Finish& Cloth() {
  static const Finish cloth{"Cloth", 0.08f, 0, {0, 0, 0, 0}, 1, false, false, PaintCloth()};
  return cloth;
}

// Lays the finish's picture on from the side that each surface shows, so large in metres.
Shape Covered(const Shape& shape, const Finish& finish, float size, Vec2 start = Vec2(0)) {
  // Positions are read as they are now, so a shape that is moved or turned afterwards takes its
  // picture along, while one covered after moving gets the part that lies at its place.
  Shape result = shape.In(finish);
  for (Corner& corner : result.corners) {
    const Vec3 way = glm::abs(corner.normal), at = corner.position;
    // The longest part of the normal decides: tops and undersides use x and z, surfaces facing
    // along x use z and y, the rest x and y. With a size of 0.9, a corner on top at x = 0.45, z =
    // 0.9 gets (0.5, 1) plus the start.
    const Vec2 side = way.y > way.x && way.y > way.z ? Vec2(at.x, at.z)
                      : way.x > way.z                ? Vec2(at.z, at.y)
                                                     : Vec2(at.x, at.y);
    corner.uv = side / size + start;
  }
  return result;
}

Shape Floor() {
  constexpr int ROWS = 34;
  constexpr float ROW = ROOM.z / ROWS;
  // The dark ground between the planks: its top lies at -0.002, while theirs is at 0, so the gaps
  // of 1.5 mm look deep.
  Shape floor = Box({ROOM.x, 0.01f, ROOM.z}, 0).Moved({0, -0.007f, 0}).Colored(Mixed(WALNUT, SLATE, 0.4f));
  for (int row = 0; row < ROWS; ++row) {
    float from = -ROOM.x / 2;
    for (int i = 0; from < ROOM.x / 2 - 0.01f; ++i) {
      // 31 seeds for each row are enough to keep rows apart, as planks of 0.7 m or more need at
      // most eight for 5 m.
      const int seed = row * 31 + i;
      float to = std::min(from + 0.7f + 0.9f * Chance(seed), ROOM.x / 2);
      // A rest under 0.3 m goes to this plank instead of becoming a stub: one ending at 2.3 is
      // drawn out to 2.5. It also makes the last one end exactly at the wall, which ends the loop.
      if (ROOM.x / 2 - to < 0.3f) to = ROOM.x / 2;
      const Vec3 middle((from + to) / 2, -0.01f, (static_cast<float>(row) + 0.5f) * ROW - ROOM.z / 2);
      const Shape plank = Box({to - from - 0.0015f, 0.02f, ROW - 0.0015f}, 0.001f).Moved(middle);
      // Each plank starts elsewhere in the picture, or the grain would run on across the gaps.
      floor += Covered(plank, Wood(), 0.9f, {Chance(seed + 900), Chance(seed + 1700)})
                   .Colored(Mixed(Hex(0xC79F74), Hex(0xA97F58), Chance(seed + 500)));
      from = to;
    }
  }
  return floor;
}

// Faces the middle of the room, with its foot at the origin.
Shape Wall(float width) {
  // The skirting is 0.016 thick and centred at 0.008, so its back lies in the plane of the wall
  // and the rest stands out into the room.
  return Sheet({width, ROOM.y}).Moved({0, ROOM.y / 2, 0}).Colored(PLASTER).In(MATT) +
         Box({width, 0.09f, 0.016f}, 0.004f, 2).Moved({0, 0.045f, 0.008f}).Colored(WHITE);
}

Shape Cushion(Vec3 size, Color color) {
  const Vec3 half = size / 2.0f;
  // Between a box and a ball.
  const Shape cushion = Ball(Vec3(1), 28).Bent([half](Vec3 p) {
    // A power below 1 pushes points outwards, to a box with round edges: 0.5 becomes 0.8, while 0
    // and 1 stay. The sign is taken off first and put back, as pow has no real result for a
    // negative base.
    const Vec3 way = glm::sign(p) * glm::pow(glm::abs(p), Vec3(0.32f));
    return way * half;
  });
  return Covered(cushion, Cloth(), 0.25f).Colored(color);
}

Shape Sofa() {
  // The base reaches down to 0.1 and the legs up to 0.12, so they sink into it and leave no gap.
  Shape sofa = Cushion({2.0f, 0.3f, 0.86f}, LINEN).Moved({0, 0.25f, 0});
  for (const float side : {-1.0f, 1.0f}) {
    sofa += Cushion({0.86f, 0.18f, 0.72f}, LINEN).Moved({0.43f * side, 0.42f, 0.05f});
    sofa += Cushion({0.86f, 0.46f, 0.2f}, LINEN).Turned({-10, 0, 0}).Moved({0.43f * side, 0.66f, -0.28f});
    sofa += Cushion({0.2f, 0.56f, 0.86f}, LINEN).Moved({0.98f * side, 0.36f, 0});
    for (const float front : {-1.0f, 1.0f})
      sofa += Cylinder(0.018f, 0.12f, 0.002f, 12).Moved({0.85f * side, 0.06f, 0.32f * front}).Colored(WALNUT);
  }
  sofa += Cushion({0.44f, 0.42f, 0.15f}, Hex(0xC98F5A)).Turned({-18, 14, 8}).Moved({-0.62f, 0.7f, -0.08f});
  return sofa +
         Cushion({0.4f, 0.4f, 0.15f}, Hex(0xE3DCCD)).Turned({-20, -8, -5}).Moved({0.6f, 0.69f, -0.08f});
}

Shape Sideboard() {
  constexpr Vec3 SIZE{1.6f, 0.5f, 0.42f};
  Shape board = Box(SIZE, 0.006f, 2).Moved({0, 0.45f, 0});
  for (const float x : {-0.4f, 0.4f}) board += Box({0.77f, 0.44f, 0.02f}, 0.003f).Moved({x, 0.45f, 0.212f});
  // Covered and colored before handles and legs are added, since both work on the whole shape and
  // would paint those as well.
  board = Covered(board, Wood(), 1.7f, Vec2(0.5f)).Colored(OAK);
  for (const float x : {-0.05f, 0.05f})
    board += Cylinder(0.009f, 0.1f, 0.003f, 12).Moved({x, 0.47f, 0.235f}).Colored(SLATE);
  for (const float x : {-0.7f, 0.7f})
    for (const float z : {-0.15f, 0.15f})
      board += Cylinder(0.017f, 0.2f, 0.002f, 12).Moved({x, 0.1f, z}).Colored(WALNUT);
  return board;
}

// Lies flat around its own middle, so callers lift it by half its thickness. The covers are
// centred on the faces and add 1.5 mm above and below.
Shape Book(Vec3 size, Color color) {
  return Box({size.x - 0.006f, size.y - 0.006f, size.z - 0.004f}, 0.001f)
             .Moved({0.004f, 0, 0})
             .Colored(Hex(0xEFE8D8)) +
         Box({size.x, 0.003f, size.z}, 0.0008f).Moved({0, size.y / 2, 0}).Colored(color) +
         Box({size.x, 0.003f, size.z}, 0.0008f).Moved({0, -size.y / 2, 0}).Colored(color) +
         Box({0.003f, size.y, size.z}, 0.0008f).Moved({-size.x / 2, 0, 0}).Colored(color);
}

Shape Mug() {
  // The outline goes up the outside and back down the inside, from axis to axis, which gives the
  // mug a wall and a floor 1 cm thick.
  Shape mug = Lathe({{0, 0},
                     {0.034f, 0},
                     {0.039f, 0.005f},
                     {0.041f, 0.09f},
                     {0.0385f, 0.092f},
                     {0.036f, 0.088f},
                     {0.035f, 0.012f},
                     {0, 0.01f}},
                    36);
  mug += Tube({{0.039f, 0.074f, 0}, {0.064f, 0.068f, 0}, {0.064f, 0.032f, 0}, {0.039f, 0.024f, 0}}, 0.0055f,
              10, 6);
  // The drink's radius of 0.036 is a hair more than the inside at that height, so that no slit
  // shows around it.
  return mug.Colored(Hex(0x3F6F78)).In(GLOSSY) +
         Cylinder(0.036f, 0.002f, 0, 32).Moved({0, 0.072f, 0}).Colored(Hex(0x4A2C1B)).In(GLOSSY);
}

Shape Vase() {
  Shape vase = Lathe({{0, 0},
                      {0.045f, 0},
                      {0.07f, 0.05f},
                      {0.072f, 0.1f},
                      {0.04f, 0.18f},
                      {0.026f, 0.22f},
                      {0.032f, 0.25f},
                      {0.026f, 0.25f},
                      {0, 0.2f}},
                     36)
                   .Colored(Hex(0xE7E1D6));
  for (int i = 0; i < 7; ++i) {
    // Steps of 137.5 degrees, the golden angle, keep the stems from lining up however many there
    // are.
    const float turn = 137.5f * static_cast<float>(i), out = 0.05f + 0.05f * Chance(i + 3);
    const Vec3 tip(0, 0.5f + 0.14f * Chance(i), out);
    vase += Tube({{0, 0.2f, 0}, {0, 0.38f, out * 0.4f}, tip}, 0.002f, 6, 4).Turned({0, turn, 0}).Colored(OAK);
    // Six buds from the bend to the tip, both included as k / 5 runs from 0 to 1, set left and
    // right in turn. They are turned after being moved, so they go round the vase with their stem.
    for (int k = 0; k < 6; ++k)
      vase += Ball({0.012f, 0.022f, 0.012f}, 8)
                  .Moved(glm::mix(Vec3(0, 0.38f, out * 0.4f), tip, static_cast<float>(k) / 5) +
                         Vec3(k % 2 == 0 ? 0.01f : -0.01f, 0.01f, 0))
                  .Turned({0, turn, 0})
                  .Colored(Hex(0xD8B98C));
  }
  return vase;
}

Shape FramedPrint(Vec2 size, int seed) {
  // 4 to 5, like the prints' 0.4 by 0.5 m; a size of other proportions would stretch the picture.
  Canvas canvas(256, 320, Hex(0xF5F1E8));
  const Color colors[] = {Hex(0xC77B58), Hex(0x3F6F78), Hex(0xE0B35A), Hex(0x8E9A9C)};
  for (int i = 0; i < 4; ++i)
    canvas.Fill(Oval({0.22f + 0.36f * Chance(seed + i), 0.28f + 0.45f * Chance(seed + i + 9)},
                     Vec2(0.08f + 0.11f * Chance(seed + i + 20))),
                colors[(i + seed) % 4]);
  static std::vector<std::unique_ptr<Finish>> prints;  // shapes refer to them
  // Held by pointer, so that a finish stays where it is when the vector grows. The name takes the
  // size before the new one is in: Print0, then Print1.
  const Finish& print = *prints.emplace_back(std::make_unique<Finish>(Finish{
      "Print" + std::to_string(prints.size()), 0.3f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()}));
  const Vec2 half = size / 2.0f;
  // The frame shows 2 cm on each side. Its front is at 0.01 and the picture at 0.0105, as surfaces
  // in the same plane would flicker.
  return Box({size + 0.04f, 0.02f}, 0.003f).Colored(WALNUT) +
         Sheet(size, 1).Projected(-half, half).Moved({0, 0, 0.0105f}).Colored(Hex(0xFFFFFF)).In(print);
}

Shape Curtain(float width, float height) {
  // About four folds over a width of 0.42 m; the slower second wave, which also changes with the
  // height, keeps them from being all alike.
  const Shape curtain = Sheet({width, height}, 0.02f).Bent([](Vec3 p) {
    return Vec3(p.x, p.y, 0.03f * std::sin(p.x * 62) + 0.008f * std::sin(p.x * 23 + p.y));
  });
  static const Finish SHEER{"Sheer", 0.05f, 0, Hex(0x2A2824), 1, true, false, PaintCloth()};
  return Covered(curtain, SHEER, 0.3f).Colored(Hex(0xECE6DA));
}

// Far brighter than the room: a camera shows little more than light there.
Shape Daylight(Vec2 size) {
  Canvas canvas(64, 64, Hex(0xFFFFFF));
  // The blend runs from y = 0.2 to 0.6 and is held at its end colors beyond.
  canvas.Fill(
      [](Vec2) { return -1.0f; },
      [](Vec2 p) { return Mixed(Hex(0xE9F0E2), Hex(0xF8FBFF), std::clamp(p.y * 2.5f - 0.5f, 0.0f, 1.0f)); });
  static const Finish DAYLIGHT{"Daylight", 0, 0, {0, 0, 0, 0}, 1, false, true, canvas.Picture(), 0};
  return Sheet(size, 10).Projected(-size / 2.0f, size / 2.0f).Moved({0, 0, 0.0065f}).In(DAYLIGHT);
}

Shape Rug() {
  const Shape rug = Box({2.5f, 0.01f, 1.9f}, 0.004f, 2).Moved({0, 0.005f, 0}).Colored(Hex(0xCFC6B4));
  // Below zero inside a rectangle that lies out metres within the rug's edge, zero on its border:
  // at x = 1.13 for 0.12. The 1.25 and 0.95 are half the rug's size and must change with it. The
  // inner lambda copies out, which is gone once border returns.
  const auto border = [](float out) {
    return [out](Vec3 p) { return std::max(std::abs(p.x) - 1.25f + out, std::abs(p.z) - 0.95f + out); };
  };
  return Covered(rug.Lined(border(0.12f), 0.02f, SLATE).Lined(border(0.17f), 0.008f, SLATE), Cloth(), 0.2f);
}

}  // namespace

// Puts the furnishings under Main, bakes the light on them, saves that, then adds lamps and a
// camera beside Main and writes the model.
void MakeLivingRoom(const std::filesystem::path& assets) {
  Model room("Room");
  Node& main = room.Top().Add("Main");
  const auto add = [&main](const std::string& name, const Shape& shape) -> Node& {
    return main.Add(name).Show(shape);
  };
  add("Floor", Floor()).Map();
  for (int i = 0; i < 4; ++i) {
    const bool is_side = i % 2 == 1;
    // Each wall is made at the back and then swung round the middle, so it must be moved before it
    // is turned. Side walls are as wide as the room is deep and stand half its width away.
    add("Wall" + std::to_string(i), Wall(is_side ? ROOM.z : ROOM.x)
                                        .Moved({0, 0, -(is_side ? ROOM.x : ROOM.z) / 2})
                                        .Turned({0, 90.0f * static_cast<float>(i), 0}))
        .Map();
  }
  add("Ceiling", Sheet({ROOM.x, ROOM.z}).Turned({90, 0, 0}).Moved({0, ROOM.y, 0}).Colored(WHITE).In(MATT))
      .Map();
  add("Rug", Rug()).Map();
  // Brighter than its table: as wood under varnish.
  add("Table", Covered(RoundTable(), Wood(), 1.1f, Vec2(0.5f)).Tinted(Hex(0xE6D6C4))).Map();
  // Must agree with the top of RoundTable, since nothing else ties the mug and books to it.
  constexpr float TABLE = 0.606f;
  add("Mug", Mug().Turned({0, -40, 0}).Moved({-0.3f, TABLE, -0.16f}));
  // The upper book's 0.033 is the lower one's full 0.022, its own half of 0.008, and 1.5 mm for
  // each of the two covers that meet.
  add("Books",
      Book({0.15f, 0.022f, 0.21f}, Hex(0xB4583F)).Turned({0, 24, 0}).Moved({0.29f, TABLE + 0.011f, -0.2f}) +
          Book({0.13f, 0.016f, 0.19f}, Hex(0x31525C))
              .Turned({0, 8, 0})
              .Moved({0.285f, TABLE + 0.033f, -0.2f}));
  add("Sofa", Sofa().Moved({-0.55f, 0, -ROOM.z / 2 + 0.52f}));
  // Half the depth is 0.21, so 0.23 leaves 2 cm to the wall, enough to clear the skirting.
  add("Sideboard", Sideboard().Turned({0, 90, 0}).Moved({-ROOM.x / 2 + 0.23f, 0, 0.55f})).Map();
  // The sideboard's top: its middle at 0.45 plus half its height of 0.5.
  constexpr float BOARD = 0.7f;
  add("Vase", Vase().Moved({-ROOM.x / 2 + 0.22f, BOARD, 1.1f}));
  Shape row;
  const Color backs[] = {Hex(0x31525C), Hex(0xD9C7A0), Hex(0xB4583F), Hex(0x6E7F5E), Hex(0x2F3440)};
  for (int i = 0; i < 9; ++i) {
    const float height = 0.19f + 0.05f * Chance(i + 60);
    row += Book({0.028f, height, 0.15f}, backs[i % 5])
               .Moved({-ROOM.x / 2 + 0.16f, BOARD + height / 2, 0.02f + 0.031f * static_cast<float>(i)});
  }
  add("BookRow", row.Moved({0, 0, 0}));
  add("Plant", HousePlant().Scaled(1.05f).Moved({1.95f, 0, -1.9f}));
  add("Lamp", FloorLamp().Moved({-1.95f, 0, -1.95f}));
  add("Prints", FramedPrint({0.4f, 0.5f}, 3).Moved({-0.95f, 1.55f, -ROOM.z / 2 + 0.012f}) +
                    FramedPrint({0.4f, 0.5f}, 11).Moved({-0.35f, 1.55f, -ROOM.z / 2 + 0.012f}));
  add("Window", (SquareWindow({1.3f, 1.25f}) + Daylight({1.3f, 1.25f}))
                    .Turned({0, -90, 0})
                    .Moved({ROOM.x / 2 - 0.01f, 1.45f, -0.2f}));
  // The inner edges hang 0.74 from the window's middle, 9 cm past the pane, and the hems end 4 cm
  // above the floor.
  for (const float side : {-1.0f, 1.0f})
    add(side < 0 ? "CurtainLeft" : "CurtainRight",
        Curtain(0.42f, 2.2f).Turned({0, -90, 0}).Moved({ROOM.x / 2 - 0.12f, 1.14f, -0.2f + 0.95f * side}));

  // Through the window, and a little from the lamp.
  const Mood day{.name = "Day",
                 .ambient = Hex(0x8C8882),
                 .sky_top = Hex(0xBFD4E6),
                 .sky_middle = Hex(0xE6E4DE),
                 .sky_bottom = Hex(0xB7A893),
                 .lamps = {{"Spot", Hex(0xFFF3E2), 11, {2.3f, 2.2f, -0.2f}, {42, -90, 0}, 9, 130},
                           {"Point", Hex(0xFFE0B4), 1.3f, {-1.95f, 1.25f, -1.95f}, {0, 0, 0}, 4},
                           {"Point", Hex(0xF2F4FF), 1.2f, {0, 2.2f, 1.2f}, {0, 0, 0}, 6}}};
  std::vector<Node*> nodes;
  for (const auto& node : main.Children()) nodes.push_back(node.get());
  // One mood goes in, so the front is its light. It is kept by value, as the list it comes from
  // ends with this statement.
  const BakedMood light = Bake(nodes, std::array{day}, {ROOM.x, ROOM.z}).front();
  const std::filesystem::path folder = assets / "AR/Room";
  // The camera's Surroundings below name these three files again, without their endings; rename
  // them in both places.
  SaveFile(folder / "Room.probes.json", light.probes);
  SaveFile(folder / "Room_light.jpg", light.color->EncodeJpeg(92));
  SaveFile(folder / "Room_directions.jpg", light.directions->EncodeJpeg(88));

  // The same lamps that were baked, so that the lights in the model can't drift from the light in
  // the pictures.
  for (const Lamp& lamp : day.lamps)
    room.Top()
        .Child("Lamps")
        .Add(lamp.kind, lamp.place, lamp.degrees)
        .Set("Light", {{"_kind", lamp.kind},
                       {"_color", Numbers(lamp.color)},
                       {"_intensity", lamp.intensity},
                       {"_range", lamp.range},
                       {"_angle", lamp.angle},
                       {"_culling_mask", {"Preview"}},
                       {"_throws_shadows", false},
                       {"_is_baked", true}});
  // The camera sees only the Preview layer, which is also the one set here and the one the lamps
  // shine on. It starts disabled.
  room.Top()
      .SetKey("layer", "Preview")
      .Add("Eye")
      .Set(
          "Camera",
          {{"enabled", false}, {"_stage", ""}, {"_near", 0.03}, {"_far", 30}, {"_culling_mask", {"Preview"}}})
      .Set("Surroundings",
           {{"_light_maps", {{{"color", "AR/Room/Room_light"}, {"direction", "AR/Room/Room_directions"}}}},
            {"_light_probes", "AR/Room/Room"}});
  room.Shade(0.25f, 0.5f, 0.6f);
  room.Write(folder);
}

}  // namespace sculptor
