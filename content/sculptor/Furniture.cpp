// What exhibition rooms are furnished with.
#include "content/sculptor/Furniture.h"
#include "content/sculptor/Canvas.h"
#include "content/sculptor/Garden.h"
#include "content/sculptor/RoomKit.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

constexpr Color WHITE = Hex(0xFBF7F0);
constexpr Color CREAM = Hex(0xF2E7D4);
constexpr Color OAK = Hex(0xD39A62);
constexpr Color DARK_OAK = Hex(0x8F6242);
constexpr Color GOLD = Hex(0xF0C060);
constexpr Color SLATE = Hex(0x4A4F5C);
constexpr Color TEAL = Hex(0x2BA8A2);
constexpr Color CORAL = Hex(0xFF8E72);

}  // namespace

Shape RoundTable() {
  Shape table = Lathe({{0, 0.56f},
                       {0.46f, 0.56f},
                       {0.5f, 0.572f},
                       {0.51f, 0.585f},
                       {0.505f, 0.6f},
                       {0.49f, 0.606f},
                       {0, 0.606f}},
                      48)
                    .Colored(OAK);
  for (const float radius : {0.2f, 0.34f})
    table = table.Lined([=](Vec3 p) { return p.y < 0.6f ? 1 : glm::length(Vec2(p.x, p.z)) - radius; }, 0.004f,
                        Hex(0xBC8450));
  for (int i = 0; i < 4; ++i)
    table += Tube({{{0.3f, 0.56f, 0}, Vec2(0.03f)},
                   {{0.36f, 0.3f, 0}, Vec2(0.025f)},
                   {{0.42f, 0.015f, 0}, Vec2(0.016f)}},
                  12, 4)
                 .Turned({0, 45 + 90.0f * static_cast<float>(i), 0})
                 .Colored(DARK_OAK);
  table += Ring(0.33f, 0.012f, 40).Moved({0, 0.42f, 0}).Colored(DARK_OAK);
  return table;
}

Shape HousePlant() {
  Shape plant = Lathe({{0, 0},
                       {0.12f, 0},
                       {0.13f, 0.015f},
                       {0.165f, 0.26f},
                       {0.165f, 0.275f},
                       {0.15f, 0.28f},
                       {0.145f, 0.25f},
                       {0, 0.25f}},
                      32)
                    .Colored([](const Corner& corner) {
                      return corner.position.y > 0.24f && corner.normal.y > 0.9f && corner.position.y < 0.26f
                                 ? Hex(0x5E4436)
                                 : WHITE;
                    });
  for (const float angle : {30.0f, 150.0f, 270.0f})
    plant += Tube({{0.12f, 0.1f, 0}, {0.16f, -0.06f, 0}}, 0.013f, 8, 1).Turned({0, angle, 0}).Colored(OAK);
  plant += Ring(0.152f, 0.01f, 32).Moved({0, 0.1f, 0}).Colored(OAK);
  plant = plant.Moved({0, 0.075f, 0});
  // Large leaves on long stalks, that hang over.
  for (int i = 0; i < 13; ++i) {
    const float turn = 137.5f * static_cast<float>(i), high = 0.95f - 0.036f * static_cast<float>(i),
                out = 0.1f + 0.026f * static_cast<float>(i);
    const Vec3 tip(0, 0.3f + high * 0.72f, out);
    const Color green = Mixed(Hex(0x2F8A66), Hex(0x7CC878), Chance(i));
    const float size = 0.15f + 0.06f * Chance(i + 5);
    const Shape leaf = Panel({size * 1.3f, size * 2, 0.008f}, 6, 10).Bent([=](Vec3 p) {
      const float along = p.y / size / 2 + 0.5f;  // from the stalk to the tip
      const float wide = std::sin(std::pow(std::clamp(along, 0.0f, 1.0f), 0.62f) * 3.1416f) + 0.03f;
      return Vec3(p.x * wide, -size * 1.1f * along * along + p.z + std::abs(p.x) * 0.35f,
                  size * 2 * along * (1 - 0.2f * along));
    });
    plant += Tube({{0, 0.3f, 0}, {0, 0.3f + high * 0.45f, out * 0.4f}, tip}, 0.007f, 6, 4)
                 .Turned({0, turn, 0})
                 .Colored(Hex(0x6FAE62));
    plant += leaf.Moved(tip).Turned({0, turn, 0}).Colored(green);
  }
  return plant;
}

Shape FloorLamp() {
  static const Finish SHADE{"LampShade", 0.15f, 0, Hex(0x9A6A30), 1, true};
  Shape lamp = Lathe({{0, 0}, {0.16f, 0}, {0.165f, 0.015f}, {0.15f, 0.028f}, {0.03f, 0.04f}, {0, 0.04f}}, 36)
                   .Colored(SLATE);
  lamp += Tube({{0, 0.03f, 0}, {0, 1.15f, 0}}, 0.012f, 10, 1).Colored(GOLD).In(METAL);
  for (const float turn : {0.0f, 120.0f, 240.0f})
    lamp += Tube({{0, 0.55f, 0.01f}, {0, 0.3f, 0.05f}, {0, 0.03f, 0.12f}}, 0.009f, 8, 4)
                .Turned({0, turn, 0})
                .Colored(DARK_OAK);
  lamp += Lathe({{0.2f, 1.1f}, {0.14f, 1.38f}}, 36).Colored(Hex(0xFFE9C0)).In(SHADE);
  lamp += Ring(0.2f, 0.006f, 36).Moved({0, 1.1f, 0}).Colored(CORAL) +
          Ring(0.14f, 0.006f, 36).Moved({0, 1.38f, 0}).Colored(CORAL);
  lamp += Ball(Vec3(0.045f), 16).Moved({0, 1.2f, 0}).Colored(Hex(0xFFF8E0)).In(SHADE);
  return lamp;
}

namespace {

void MakePlinth(const std::filesystem::path& package) {
  Shape plinth = Box({0.86f, 0.06f, 0.74f}, 0.006f, 2).Moved({0, 0.03f, 0}).Colored(Hex(0xD8D2C8));
  plinth += Box({0.82f, 0.44f, 0.7f}, 0.006f, 2).Moved({0, 0.28f, 0}).Colored(WHITE);
  plinth += Sheet({0.8f, 0.42f}, 0.05f).Moved({0, 0.28f, 0.3505f}).Colored(WHITE);
  plinth += Box({0.9f, 0.05f, 0.78f}, 0.01f, 3).Moved({0, 0.525f, 0}).Colored(WHITE);
  plinth += Box({0.2f, 0.06f, 0.008f}, 0.002f).Moved({0, 0.4f, 0.352f}).Colored(GOLD).In(METAL);
  Piece(package).Show(plinth).Write();
}

void MakeTable(const std::filesystem::path& package) {
  Piece(package).Show(RoundTable()).Write();
}

void MakeGlassCase(const std::filesystem::path& package) {
  static const Finish GLASS{"Glass", 0.9f, 0, {0, 0, 0, 0}, 0.14f, true};
  static const Finish STRIP{"Strip", 0.5f, 0, Hex(0xC8B080)};
  constexpr float WIDE = 0.84f, DEEP = 0.72f, LOW = 0.4f, HIGH = 0.98f;
  Shape frame =
      Box({WIDE, LOW - 0.04f, DEEP}, 0.008f, 2).Moved({0, LOW / 2 + 0.02f, 0}).Colored(Hex(0x39626A));
  frame += Box({WIDE - 0.06f, 0.04f, DEEP - 0.06f}, 0.004f).Moved({0, 0.02f, 0}).Colored(SLATE);
  for (const float x : {-0.205f, 0.205f}) {
    frame +=
        Box({0.38f, 0.27f, 0.012f}, 0.004f, 2).Moved({x, 0.22f, DEEP / 2 + 0.004f}).Colored(Hex(0x4A7A82));
    frame += Ball(Vec3(0.014f), 12).Moved({x * 0.24f, 0.22f, DEEP / 2 + 0.02f}).Colored(GOLD).In(METAL);
  }
  frame += Box({WIDE - 0.02f, 0.008f, DEEP - 0.02f}, 0.001f).Moved({0, LOW + 0.002f, 0}).Colored(CREAM);
  for (const float x : {-1.0f, 1.0f})
    for (const float z : {-1.0f, 1.0f})
      frame += Box({0.018f, HIGH - LOW, 0.018f}, 0.003f)
                   .Moved({x * (WIDE / 2 - 0.009f), (HIGH + LOW) / 2, z * (DEEP / 2 - 0.009f)})
                   .Colored(GOLD)
                   .In(METAL);
  frame += Box({WIDE, 0.03f, DEEP}, 0.006f, 2).Moved({0, HIGH, 0}).Colored(Hex(0x39626A));
  frame += Box({WIDE - 0.12f, 0.01f, 0.02f}, 0.002f)
               .Moved({0, HIGH - 0.018f, DEEP / 2 - 0.05f})
               .Colored(Hex(0xFFF4D8))
               .In(STRIP);
  Shape panes;
  for (const float side : {0.0f, 90.0f, 180.0f, 270.0f}) {
    const bool is_front = side == 0 || side == 180;
    panes += Sheet({(is_front ? WIDE : DEEP) - 0.03f, HIGH - LOW - 0.01f}, 10)
                 .Moved({0, (HIGH + LOW) / 2, (is_front ? DEEP : WIDE) / 2 - 0.009f})
                 .Turned({0, side, 0});
  }
  Piece(package)
      .Show(frame)
      .Show(panes.Colored(Hex(0xD6F2F4)).In(GLASS))
      .Write({{{0, LOW / 2, 0}, {WIDE, LOW + 0.012f, DEEP}}});
}

void MakeHousePlant(const std::filesystem::path& package) {
  Piece(package).Show(HousePlant()).Write();
}

// One picture on one disc: rings that lie on each other show their edges as specks from afar.
void MakeRug(const std::filesystem::path& package) {
  static const Finish WOVEN = [] {
    constexpr Vec2 MIDDLE(0.5f);
    Canvas canvas(1024, 1024, CORAL);
    const std::pair<float, Color> rings[] = {{0.95f, CREAM}, {0.6f, TEAL}, {0.55f, CREAM}, {0.2f, GOLD}};
    canvas.Fill(Oval(MIDDLE, Vec2(0.5f)), CORAL);
    for (const auto& [radius, color] : rings) canvas.Fill(Oval(MIDDLE, Vec2(radius / 2)), color);
    for (int i = 0; i < 12; ++i) {
      const float angle = glm::radians(30.0f * static_cast<float>(i));
      const Vec2 out(std::sin(angle), std::cos(angle)), across(out.y, -out.x);
      const Area petal = [=](Vec2 point) {
        const Vec2 from = point - MIDDLE - out * 0.385f;
        return Oval(Vec2(0), {0.022f, 0.052f})({glm::dot(from, across), glm::dot(from, out)});
      };
      canvas.Fill(petal, i % 2 == 0 ? TEAL : GOLD);
    }
    return Finish{"Woven", 0.1f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  Shape rug = Cylinder(1, 0.0156f, 0.006f, 96).Moved({0, 0.0078f, 0}).In(WOVEN);
  for (Corner& corner : rug.corners) corner.uv = Vec2(corner.position.x, corner.position.z) * 0.499f + 0.5f;
  Piece(package).Show(rug).Write();
}

void MakeFloorLamp(const std::filesystem::path& package) {
  Piece(package).Show(FloorLamp()).Shine({0, 1.2f, 0}, Hex(0xFFD49A), 38, 2.6f).Write();
}

void MakeEasel(const std::filesystem::path& package) {
  constexpr float LEAN = -10;
  Shape easel;
  for (const float side : {-1.0f, 1.0f})
    easel += Tube({{0.05f * side, 1.25f, -0.01f}, {0.3f * side, 0.012f, 0.2f}}, 0.016f, 4, 1).Colored(OAK);
  easel += Tube({{0, 1.2f, -0.02f}, {0, 0.012f, -0.34f}}, 0.016f, 4, 1).Colored(DARK_OAK);
  easel += Box({0.62f, 0.03f, 0.06f}, 0.006f, 2).Moved({0, 0.475f, 0.155f}).Colored(OAK);
  easel += Box({0.36f, 0.025f, 0.02f}, 0.005f).Moved({0, 0.3f, 0.14f}).Colored(DARK_OAK);
  easel += Ball(Vec3(0.02f), 12).Moved({0, 1.27f, -0.01f}).Colored(GOLD);
  const Shape canvas =
      Box({0.72f, 0.54f, 0.025f}, 0.004f).Colored(WHITE).Turned({LEAN, 0, 0}).Moved({0, 0.765f, 0.125f});
  Piece(package).Show(easel + canvas).Picture({0, 0.768f, 0.1395f}, {0.68f, 0.51f}, {LEAN, 0, 0}).Write();
}

// Small enough to stand on tables.
void MakeSteps(const std::filesystem::path& package) {
  constexpr float WIDE = 0.5f, DEEP = 0.13f, RISE = 0.075f;
  Shape steps;
  std::vector<Solid> solids;
  for (int i = 0; i < 3; ++i) {
    const float high = RISE * static_cast<float>(i + 1), z = DEEP * (1 - static_cast<float>(i));
    steps += Box({WIDE, RISE - 0.006f, DEEP * static_cast<float>(3 - i)}, 0.004f, 2)
                 .Moved({0, high - RISE / 2 - 0.003f, (z - DEEP) / 2})
                 .Colored(WHITE);
    steps += Box({WIDE + 0.008f, 0.014f, DEEP + 0.008f}, 0.004f, 2).Moved({0, high - 0.007f, z}).Colored(OAK);
    solids.push_back({{0, high / 2, z}, {WIDE, high, DEEP}});
  }
  Piece(package).Show(steps).Write(solids);
}

// Open to all sides, with room for figures on each board.
void MakeShelves(const std::filesystem::path& package) {
  constexpr float WIDE = 0.72f, DEEP = 0.24f, THICK = 0.022f, HIGH = 1.36f;
  const Vec2 post(WIDE / 2 - 0.025f, DEEP / 2 - 0.025f);
  Shape shelves;
  std::vector<Solid> solids;
  for (const float top : {0.4f, 0.72f, 1.04f, HIGH}) {
    const Solid board{{0, top - THICK / 2, 0}, {WIDE, THICK, DEEP}};
    shelves += Box(board.size, 0.006f, 2).Moved(board.center).Colored(OAK);
    solids.push_back(board);
  }
  for (const float x : {-1.0f, 1.0f}) {
    for (const float z : {-1.0f, 1.0f})
      shelves += Tube({{x * post.x, 0.01f, z * post.y}, {x * post.x, HIGH - 0.01f, z * post.y}}, 0.01f, 10, 1)
                     .Colored(WHITE);
    shelves += Tube({{x * post.x, 0.36f, -post.y}, {x * post.x, 0.06f, post.y}}, 0.005f, 8, 1)
                   .Colored(GOLD)
                   .In(METAL);
  }
  Piece(package).Show(shelves).Write(solids);
}

void MakeArmchair(const std::filesystem::path& package) {
  constexpr Color CLOTH = Hex(0x5FB6AE);
  Shape chair = Box({0.56f, 0.15f, 0.54f}, 0.055f, 4)
                    .Moved({0, 0.31f, 0.03f})
                    .Colored(Mixed(CLOTH, WHITE, 0.16f))
                    .In(MATT);
  chair += Box({0.6f, 0.52f, 0.14f}, 0.065f, 5)
               .Turned({-12, 0, 0})
               .Moved({0, 0.52f, -0.25f})
               .Colored(CLOTH)
               .In(MATT);
  for (const float x : {-1.0f, 1.0f}) {
    chair += Box({0.12f, 0.24f, 0.56f}, 0.055f, 5).Moved({0.32f * x, 0.38f, 0}).Colored(CLOTH).In(MATT);
    for (const float z : {-0.22f, 0.22f})
      chair += Tube({{0.27f * x, 0.25f, z}, {0.31f * x, 0.01f, z * 1.15f}}, 0.017f, 10, 1).Colored(DARK_OAK);
  }
  chair += Box({0.34f, 0.3f, 0.1f}, 0.045f, 4)
               .Turned({-22, 0, 8})
               .Moved({0.05f, 0.5f, -0.1f})
               .Colored(GOLD)
               .In(MATT);
  Piece(package).Show(chair).Write();
}

void MakeWallClock(const std::filesystem::path& package) {
  Shape clock =
      Cylinder(0.2f, 0.035f, 0.012f, 40).Turned({90, 0, 0}).Moved({0, 0, 0.018f}).Colored(TEAL).In(GLOSSY);
  clock += Cylinder(0.172f, 0.008f, 0.002f, 40).Turned({90, 0, 0}).Moved({0, 0, 0.034f}).Colored(WHITE);
  for (int i = 0; i < 12; ++i)
    clock += Cylinder(i % 3 == 0 ? 0.011f : 0.006f, 0.004f, 0.001f, 10)
                 .Turned({90, 0, 0})
                 .Moved({0, 0.145f, 0.039f})
                 .Turned({0, 0, 30.0f * static_cast<float>(i)})
                 .Colored(i % 3 == 0 ? CORAL : SLATE);
  clock += Box({0.014f, 0.09f, 0.005f}, 0.002f).Moved({0, 0.038f, 0.042f}).Turned({0, 0, 58}).Colored(SLATE);
  clock += Box({0.01f, 0.13f, 0.005f}, 0.002f).Moved({0, 0.058f, 0.046f}).Turned({0, 0, -62}).Colored(SLATE);
  clock += Ball({0.014f, 0.014f, 0.008f}, 12).Moved({0, 0, 0.049f}).Colored(GOLD);
  for (const float side : {-1.0f, 1.0f})  // cat's ears
    clock += Block::Plate({{-0.055f, 0}, {0.055f, 0}, {0.02f, 0.085f}}, 0.03f)
                 .Beveled(0.006f, 2)
                 .Moved({0, 0, 0.018f})
                 .Scaled({side, 1, 1})
                 .Turned({0, 0, -34 * side})
                 .Moved({0.105f * side, 0.15f, 0})
                 .Colored(TEAL);
  Piece(package).Show(clock).Write();
}

void MakeBunting(const std::filesystem::path& package) {
  static const Finish CLOTH{"Cloth", 0.1f, 0, {0, 0, 0, 0}, 1, true};
  const Color colors[] = {CORAL, WHITE, TEAL, GOLD};
  constexpr int FLAGS = 11;
  const auto at = [](float part) {
    return Vec3(-1 + 2 * part, -0.55f * 4 * part * (1 - part) * 0.4f, 0.02f);
  };
  std::vector<Vec3> line;
  for (int i = 0; i <= 16; ++i) line.push_back(at(static_cast<float>(i) / 16));
  Shape bunting = Tube(line, 0.006f, 6, 1).Colored(WHITE);
  for (int i = 0; i < FLAGS; ++i) {
    const float part = (static_cast<float>(i) + 0.5f) / FLAGS;
    const Vec3 way = at(part + 0.02f) - at(part - 0.02f);
    const Color color = colors[i % 4];
    bunting += (Sign({{-0.08f, 0}, {0.08f, 0}, {0, -0.2f}}).Colored(color) +
                Sign({{-0.03f, -0.045f}, {0.03f, -0.045f}, {0, -0.1f}})
                    .Moved({0, 0, 0.002f})
                    .Colored(Mixed(color, Hex(0xFFFFFF), color == WHITE ? 0 : 0.45f)))
                   .In(CLOTH)
                   .Turned({0, 0, glm::degrees(std::atan2(way.y, way.x))})
                   .Moved(at(part));
  }
  for (const float x : {-1.0f, 1.0f})
    bunting += Ball(Vec3(0.02f), 12).Moved({x, 0, 0.02f}).Colored(GOLD).In(METAL);
  Piece(package).Show(bunting).Write();
}

void MakeWallShelf(const std::filesystem::path& package) {
  Shape shelf = Box({1.2f, 0.035f, 0.5f}, 0.008f, 3).Moved({0, -0.0175f, 0.25f}).Colored(OAK);
  shelf += Box({1.2f, 0.09f, 0.02f}, 0.004f).Moved({0, -0.08f, 0.01f}).Colored(DARK_OAK);
  for (const float x : {-0.42f, 0.42f}) {
    shelf += Tube({{x, -0.04f, 0.4f}, {x, -0.1f, 0.33f}, {x, -0.2f, 0.12f}, {x, -0.28f, 0.02f}}, 0.013f, 8, 5)
                 .Colored(SLATE);
    shelf += Box({0.035f, 0.28f, 0.012f}, 0.003f).Moved({x, -0.17f, 0.006f}).Colored(SLATE);
  }
  Piece(package).Show(shelf).Write();
}

void MakeWoodenFrame(const std::filesystem::path& package) {
  const Vec2 size(0.8f, 0.6f);
  Shape frame = FrameAround(size, {{0, 0.008f},
                                   {0, 0.022f},
                                   {0.012f, 0.026f},
                                   {0.02f, 0.036f},
                                   {0.055f, 0.04f},
                                   {0.065f, 0.032f},
                                   {0.065f, 0}})
                    .Colored(OAK);
  WriteFrame(package, size, frame);
}

void MakeUprightFrame(const std::filesystem::path& package) {
  const Vec2 size(0.6f, 0.84f);
  Shape frame =
      FrameAround(
          size, {{0, 0.008f}, {0, 0.034f}, {0.006f, 0.038f}, {0.03f, 0.038f}, {0.036f, 0.032f}, {0.036f, 0}})
          .Colored(WHITE);
  frame += FrameAround(size, {{0.036f, 0}, {0.036f, 0.03f}, {0.046f, 0.03f}, {0.046f, 0}}).Colored(OAK);
  WriteFrame(package, size, frame);
}

void MakeGildedFrame(const std::filesystem::path& package) {
  const Vec2 size(0.8f, 0.6f);
  static const Finish GILT{"Gilt", 0.6f, 0.35f};
  Shape frame = FrameAround(size, {{0, 0.01f},
                                   {0, 0.02f},
                                   {0.01f, 0.028f},
                                   {0.018f, 0.022f},
                                   {0.05f, 0.034f},
                                   {0.075f, 0.056f},
                                   {0.09f, 0.058f},
                                   {0.1f, 0.045f},
                                   {0.1f, 0}});
  // Leaves at the corners and in the middles, and beads all along.
  const auto leaf = [](Vec2 at, float degrees, float grown) {
    Shape leaves = Ball({0.028f, 0.02f, 0.016f}, 14);
    for (const float turn : {-55.0f, -20.0f, 20.0f, 55.0f})
      leaves += Ball({0.014f, 0.042f, 0.011f}, 12).Moved({0, 0.045f, 0}).Turned({0, 0, turn});
    return leaves.Scaled(grown).Turned({0, 0, degrees}).Moved({at, 0.05f});
  };
  const Vec2 half = size / 2.0f + 0.055f;
  for (const float x : {-1.0f, 1.0f})
    for (const float y : {-1.0f, 1.0f})
      frame += leaf({half.x * x, half.y * y}, y > 0 ? -45 * x : 180 + 45 * x, 1.1f);
  frame += leaf({0, half.y + 0.01f}, 0, 1.2f) + leaf({0, -half.y - 0.01f}, 180, 0.9f);
  for (int i = 0; i < 28; ++i)
    for (const float side : {-1.0f, 1.0f})
      frame += Ball(Vec3(0.007f), 6)
                   .Moved({(static_cast<float>(i) - 13.5f) * 0.0285f, side * (size.y / 2 + 0.02f), 0.026f});
  for (int i = 0; i < 21; ++i)
    for (const float side : {-1.0f, 1.0f})
      frame += Ball(Vec3(0.007f), 6)
                   .Moved({side * (size.x / 2 + 0.02f), (static_cast<float>(i) - 10) * 0.0285f, 0.026f});
  WriteFrame(package, size, frame.Colored(GOLD).In(GILT));
}

const Adds PLINTH("GalleryItem/Plinth_white", &MakePlinth);
const Adds TABLE("GalleryItem/Table_round", &MakeTable);
const Adds GLASS_CASE("GalleryItem/Glass_case", &MakeGlassCase);
const Adds HOUSE_PLANT("GalleryItem/House_plant", &MakeHousePlant);
const Adds RUG("GalleryItem/Rug_round", &MakeRug);
const Adds FLOOR_LAMP("GalleryItem/Floor_lamp", &MakeFloorLamp);
const Adds EASEL("GalleryItem/Easel", &MakeEasel);
const Adds WALL_CLOCK("GalleryItem/Wall_clock", &MakeWallClock);
const Adds BUNTING("GalleryItem/Bunting", &MakeBunting);
const Adds WALL_SHELF("GalleryItem/Wall_shelf", &MakeWallShelf);
const Adds WOODEN_FRAME("GalleryItem/Frame_wood", &MakeWoodenFrame);
const Adds UPRIGHT_FRAME("GalleryItem/Frame_upright", &MakeUprightFrame);
const Adds STEPS("GalleryItem/Steps_white", &MakeSteps);
const Adds SHELVES("GalleryItem/Shelves_open", &MakeShelves);
const Adds ARMCHAIR("GalleryItem/Armchair", &MakeArmchair);
const Adds GILDED_FRAME("GalleryItem/Frame_gilded", &MakeGildedFrame);

}  // namespace

}  // namespace sculptor
