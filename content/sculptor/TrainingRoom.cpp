// Diorama_Training_room_XS: a small bright gym, open to the front and to the right.
#include "content/sculptor/Background.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/Windows.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Builds a small room around the origin, with the floor's surface at height 0, and writes it as a
// background. Functions for walls, gear and decoration each return a Shape in its own coordinates;
// MakeTrainingRoom turns and moves them into place and adds them under names. It then sets up
// three lights, each with its own view in the window, and calls Write once everything has been
// added. The Adds object at the end refers to that function by address.
constexpr Color CREAM = Hex(0xFBF4E8);
constexpr Color PEACH = Hex(0xFFEBCB);
constexpr Color MINT = Hex(0xBFE3DA);
constexpr Color TEAL = Hex(0x2BA8A2);
constexpr Color DEEP_TEAL = Hex(0x1D7F80);
constexpr Color CORAL = Hex(0xFF8E72);
constexpr Color GOLD = Hex(0xF7C65A);
constexpr Color SLATE = Hex(0x4A4F5C);
constexpr Color MAPLE = Hex(0xE9C79A);
constexpr Color OAK = Hex(0xC8935F);
constexpr Color WHITE = Hex(0xFFFDF8);

constexpr float WIDTH = 3.6f;
constexpr float DEPTH = 3.2f;
constexpr float HEIGHT = 2.1f;
// The room is centred on the origin, so the walls stand at x = -1.8 and z = -1.6, and -BACK is the
// front edge.
constexpr float LEFT = -WIDTH / 2;
constexpr float BACK = -DEPTH / 2;

// Ten points, 36 degrees apart, switch between the outer and inner radius. The first is an outer
// one, straight up.
std::vector<Vec2> Star(float outer, float inner) {
  std::vector<Vec2> points;
  for (int i = 0; i < 10; ++i) {
    const float angle = glm::radians(36.0f * static_cast<float>(i));
    points.push_back(Vec2(std::sin(angle), std::cos(angle)) * (i % 2 == 0 ? outer : inner));
  }
  return points;
}

// Planks that run to the front, and a round mat in the middle.
Shape Floor() {
  Shape floor = Box({WIDTH + 0.16f, 0.12f, DEPTH + 0.16f}, 0.02f, 2).Moved({0, -0.085f, 0}).Colored(SLATE);
  // Slightly wider than the slab, so a gold strip stands out 0.005 on each side.
  floor += Box({WIDTH + 0.17f, 0.018f, DEPTH + 0.17f}, 0.004f).Moved({0, -0.075f, 0}).Colored(GOLD);
  // Between the planks, or the gaps would flicker from afar.
  floor += Box({WIDTH, 0.01f, DEPTH}, 0).Moved({0, -0.0065f, 0}).Colored(Hex(0xCFA273));
  constexpr int ROWS = 15;
  constexpr float ROW = WIDTH / ROWS;
  for (int row = 0; row < ROWS; ++row) {
    // Each row is laid from the back wall to the front edge, plank by plank.
    float from = BACK;
    for (int i = 0; from < -BACK - 0.01f; ++i) {
      // A row never needs 17 planks, since each but the last is at least 0.75 long. No two planks
      // therefore share a seed, and the 500 added for the colour keeps it apart from the lengths.
      const int seed = row * 17 + i;
      float to = std::min(from + 0.75f + 0.6f * Chance(seed), -BACK);
      // Avoids a short stub at the front. If a plank would end at 1.35, only 0.25 remains, so it
      // is stretched to 1.6. Reaching -BACK also ends the loop.
      if (-BACK - to < 0.3f) to = -BACK;
      // Centred at -0.015 and 0.03 thick, so the top is at 0, where the gear stands. The 0.002
      // taken off leaves a thin seam.
      floor += Box({ROW - 0.002f, 0.03f, to - from - 0.002f}, 0.003f)
                   .Moved({LEFT + (static_cast<float>(row) + 0.5f) * ROW, -0.015f, (from + to) / 2})
                   .Colored(Mixed(MAPLE, Hex(0xD9AE7C), Chance(seed + 500) * 0.7f));
      from = to;
    }
  }
  const auto disc = [](float radius, float height, Color color) {
    return Cylinder(radius, 0.012f, 0.004f, 56).Moved({0, height - 0.006f, 0}).Colored(color).In(MATT);
  };
  // Each disc's top is 0.0015 above the one before; at equal heights they would flicker. The
  // smaller teal disc leaves a cream ring from 0.69 to 0.72.
  floor += disc(1.06f, 0.004f, DEEP_TEAL) + disc(1.0f, 0.0055f, TEAL) + disc(0.72f, 0.007f, CREAM) +
           disc(0.69f, 0.0085f, TEAL);
  // Turned by -90 about x, the star faces up, and it lies 0.001 above the highest disc.
  floor +=
      Sign(Star(0.42f, 0.21f)).Turned({-90, 0, 0}).Moved({0, 0.0095f, 0}).Colored(Hex(0x55C2B8)).In(MATT);
  return floor;
}

// Faces the front, with its foot at the origin.
Shape Wall(float width) {
  // The plain sheet covers only 0.7 to HEIGHT, as the panels cover the wall below.
  Shape wall = Sheet({width, HEIGHT - 0.7f}).Moved({0, HEIGHT / 2 + 0.35f, 0}).Colored(PEACH).In(MATT);
  for (const float side : {-1.0f, 1.0f})
    wall += Box({0.03f, HEIGHT, 0.08f}, 0.004f)
                .Moved({side * (width / 2 - 0.005f), HEIGHT / 2, -0.042f})
                .Colored(SLATE);
  // Rounds to whole panels, then fits their width to the wall: 3.6 gives nine and 3.2 gives eight.
  // Rounding, not cutting off, matters because 3.6f / 0.4f may come out just below nine.
  const int panels = static_cast<int>(std::lround(width / 0.4f));
  const float step = width / static_cast<float>(panels);
  for (int i = 0; i < panels; ++i)
    wall += Box({step - 0.012f, 0.56f, 0.02f}, 0.006f)
                .Moved({-width / 2 + (static_cast<float>(i) + 0.5f) * step, 0.4f, 0.006f})
                .Colored(MINT);
  wall += Box({width, 0.11f, 0.03f}, 0.006f).Moved({0, 0.055f, 0.012f}).Colored(WHITE);
  // The rail spans 0.6875 to 0.7325 and hides the sheet's lower edge at 0.7.
  wall += Box({width, 0.045f, 0.035f}, 0.01f, 2).Moved({0, 0.71f, 0.014f}).Colored(TEAL);
  wall += Box({width + 0.02f, 0.05f, 0.1f}, 0.012f, 2).Moved({0, HEIGHT + 0.02f, -0.04f}).Colored(SLATE);
  // The direction points behind the wall in its own coordinates. It is given before the caller
  // turns the wall, so one value serves for both walls.
  return OpenTo(wall, {0, 0, -1});
}

Shape Clock() {
  Shape clock = Cylinder(0.15f, 0.04f, 0.012f, 32).Turned({90, 0, 0}).Colored(CORAL).In(GLOSSY);
  clock += Cylinder(0.125f, 0.01f, 0.002f, 32).Turned({90, 0, 0}).Moved({0, 0, 0.019f}).Colored(WHITE);
  // Marks are moved up to the edge first, then turned around the clock's middle. Every third one
  // is longer.
  for (int i = 0; i < 12; ++i)
    clock += Box({0.008f, i % 3 == 0 ? 0.026f : 0.014f, 0.004f}, 0)
                 .Moved({0, 0.105f, 0.025f})
                 .Turned({0, 0, 30.0f * static_cast<float>(i)})
                 .Colored(SLATE);
  // Positive angles turn to the left, so the short hand points at ten and the long one, at -55,
  // just before two: about ten past ten. Their depths differ, so they don't cut through each
  // other.
  clock += Box({0.012f, 0.065f, 0.005f}, 0.002f).Moved({0, 0.027f, 0.027f}).Turned({0, 0, 60}).Colored(SLATE);
  clock += Box({0.009f, 0.095f, 0.005f}, 0.002f).Moved({0, 0.042f, 0.03f}).Turned({0, 0, -55}).Colored(SLATE);
  return clock + Ball(Vec3(0.011f), 10).Moved({0, 0, 0.032f}).Colored(CORAL);
}

// To climb on: posts and rungs, against a wall behind it.
Shape WallBars() {
  Shape bars;
  // The posts' backs are at z = 0.005, just in front of the wall on which z = 0 is placed.
  for (const float x : {-0.45f, 0.0f, 0.45f})
    bars += Box({0.05f, 1.86f, 0.13f}, 0.012f, 2).Moved({x, 0.95f, 0.07f}).Colored(OAK);
  // Each rung is one bar through all three posts. It is 0.92 long and ends inside the outer ones.
  for (int i = 0; i < 10; ++i)
    bars += Cylinder(0.018f, 0.92f, 0.004f, 10)
                .Turned({0, 0, 90})
                .Moved({0, 0.17f + 0.178f * static_cast<float>(i), 0.1f})
                .Colored(MAPLE);
  return bars;
}

Shape Dumbbell(Color color) {
  // The grip ends at 0.08 on each side, inside the larger weight, which reaches from 0.0485 to
  // 0.0835.
  Shape bell = Cylinder(0.014f, 0.16f, 0.002f, 10).Turned({0, 0, 90}).Colored(Hex(0xAEB6C2)).In(METAL);
  for (const float side : {-1.0f, 1.0f}) {
    bell += Cylinder(0.05f, 0.035f, 0.01f, 12).Turned({0, 0, 90}).Moved({0.066f * side, 0, 0}).Colored(color);
    bell +=
        Cylinder(0.038f, 0.022f, 0.007f, 12).Turned({0, 0, 90}).Moved({0.094f * side, 0, 0}).Colored(color);
  }
  return bell;
}

Shape Rack() {
  Shape rack;
  for (const float x : {-0.36f, 0.36f}) {
    rack += Box({0.045f, 0.56f, 0.05f}, 0.01f, 2).Turned({-12, 0, 0}).Moved({x, 0.28f, 0}).Colored(SLATE);
    rack += Box({0.05f, 0.035f, 0.36f}, 0.01f, 2).Moved({x, 0.0175f, 0.02f}).Colored(SLATE);
  }
  const Color colors[] = {CORAL, GOLD, TEAL};
  for (int row = 0; row < 2; ++row) {
    // The upper row lies 0.05 further back, to follow legs that lean by 12 degrees.
    const float y = 0.22f + 0.25f * static_cast<float>(row), z = 0.07f - 0.05f * static_cast<float>(row);
    rack += Box({0.72f, 0.02f, 0.13f}, 0.006f).Turned({14, 0, 0}).Moved({0, y, z}).Colored(Hex(0x6B7382));
    // The colours shift by one in the second row, so no two alike stand above each other. Turned
    // by 90, the grips point to the front.
    for (int i = 0; i < 3; ++i)
      rack += Dumbbell(colors[(i + row) % 3])
                  .Turned({0, 90, 0})
                  .Moved({-0.22f + 0.22f * static_cast<float>(i), y + 0.058f, z + 0.012f});
  }
  return rack;
}

// A friendly target for first tries.
Shape Dummy() {
  Shape dummy = Cylinder(0.2f, 0.06f, 0.02f, 28).Moved({0, 0.03f, 0}).Colored(SLATE);
  dummy += Cylinder(0.035f, 0.4f, 0.004f, 14).Moved({0, 0.25f, 0}).Colored(Hex(0xAEB6C2)).In(METAL);
  const std::vector<Vec2> body{{0, 0.4f},       {0.09f, 0.405f}, {0.13f, 0.44f},
                               {0.145f, 0.55f}, {0.15f, 0.7f},   {0.145f, 0.85f},
                               {0.125f, 0.95f}, {0.08f, 0.99f},  {0, 1.0f}};
  const auto band = [](float from, float to) {
    // Negative only between the two heights, since max needs both parts to be below zero.
    return [=](Vec3 p) { return std::max(from - p.y, p.y - to); };
  };
  dummy += Lathe(body, 28).Colored(CORAL).Painted(band(0.5f, 0.54f), WHITE).Painted(band(0.86f, 0.9f), WHITE);
  // The body's radius is 0.15 at height 0.7. Each smaller mark sits 0.003 further out, so all
  // three show as rings.
  const auto mark = [](float radius, float out, Color color) {
    return Cylinder(radius, 0.012f, 0.003f, 24).Turned({90, 0, 0}).Moved({0, 0.7f, out}).Colored(color);
  };
  return dummy + mark(0.085f, 0.146f, WHITE) + mark(0.058f, 0.149f, TEAL) + mark(0.028f, 0.152f, GOLD);
}

Shape Cup(Color color) {
  // After the rim at 0.13 the profile turns back inside and ends on the axis at 0.075, which
  // leaves the cup hollow.
  Shape cup = Lathe({{0, 0},
                     {0.035f, 0},
                     {0.035f, 0.02f},
                     {0.012f, 0.03f},
                     {0.01f, 0.05f},
                     {0.03f, 0.065f},
                     {0.042f, 0.09f},
                     {0.046f, 0.13f},
                     {0.04f, 0.13f},
                     {0.036f, 0.09f},
                     {0, 0.075f}},
                    18);
  for (const float side : {-1.0f, 1.0f})
    cup += Tube({{0.042f * side, 0.12f, 0},
                 {0.068f * side, 0.11f, 0},
                 {0.058f * side, 0.08f, 0},
                 {0.036f * side, 0.075f, 0}},
                0.006f, 6, 3);
  return cup.Colored(color).In(METAL);
}

Shape Shelf() {
  Shape shelf = Box({0.8f, 0.035f, 0.17f}, 0.008f, 2).Moved({0, 0, 0.085f}).Colored(OAK);
  for (const float x : {-0.3f, 0.3f})
    shelf += Box({0.025f, 0.09f, 0.12f}, 0.006f).Moved({x, -0.055f, 0.06f}).Colored(Hex(0xA87748));
  shelf += Cup(GOLD).Scaled(1.35f).Moved({-0.24f, 0.017f, 0.09f}) +
           Cup(Hex(0xC9D1DC)).Moved({-0.05f, 0.017f, 0.09f});
  // One colour for each of the five books; the loop's count has to match.
  const Color backs[] = {TEAL, CORAL, GOLD, Hex(0x7A6BC4), MINT};
  for (int i = 0; i < 5; ++i) {
    // Heights come from fixed seeds. Half the height is added to the place, so all books stand on
    // the board however tall they are.
    const float height = 0.15f + 0.04f * Chance(i + 40);
    shelf += Box({0.032f, height, 0.11f}, 0.004f)
                 .Moved({0.13f + 0.036f * static_cast<float>(i), 0.017f + height / 2, 0.08f})
                 .Colored(backs[i]);
  }
  return shelf;
}

// Hangs between two places, and sags.
Shape Pennants(Vec3 from, Vec3 to, int count) {
  static const Finish CLOTH{"Cloth", 0.1f, 0, {0, 0, 0, 0}, 1, true};
  const Color colors[] = {CORAL, WHITE, TEAL, GOLD};
  // A straight line minus a curve that is zero at both ends and deepest in the middle: 0.5 * 0.5 *
  // 0.5 = 0.125. The cord and the pennants both use it, so they stay together.
  const auto at = [&](float part) { return glm::mix(from, to, part) - Vec3(0, 0.5f * part * (1 - part), 0); };
  std::vector<Vec3> line;
  for (int i = 0; i <= 12; ++i) line.push_back(at(static_cast<float>(i) / 12));
  Shape pennants = Tube(line, 0.005f, 5, 1).Colored(WHITE);
  const Vec3 way = to - from;
  // The angle about y that turns the x axis along the cord, seen from above. The minus is there
  // because a positive turn takes x towards negative z.
  const float angle = glm::degrees(std::atan2(-way.z, way.x));
  for (int i = 0; i < count; ++i) {
    // The half keeps an equal margin at both ends: with 8 pennants the first is at 0.0625 and the
    // last at 0.9375.
    const Vec3 place = at((static_cast<float>(i) + 0.5f) / static_cast<float>(count));
    pennants += Sign({{-0.065f, 0}, {0.065f, 0}, {0, -0.15f}})
                    .Turned({0, angle, 0})
                    .Moved(place)
                    .Colored(colors[i % 4])
                    .In(CLOTH);
  }
  return pennants;
}

Shape GymBall() {
  Shape ball = Ball(Vec3(0.24f), 32).Colored(Hex(0xF7C65A)).In(GLOSSY);
  // Each pass adds one line where the ball meets a plane, at x = -0.12, 0 and 0.12, and builds on
  // the result of the last.
  for (const float x : {-0.12f, 0.0f, 0.12f})
    ball = ball.Lined([=](Vec3 p) { return p.x - x; }, 0.012f, Hex(0xE0A53C));
  return ball;
}

void MakeTrainingRoom(const std::filesystem::path& package) {
  Background room(package.filename(), {WIDTH, DEPTH});
  room.AddMapped("Floor", Floor());
  room.AddMapped("BackWall", Wall(WIDTH).Moved({0, 0, BACK}));
  // Turned first, so the wall looks into the room towards positive x, then moved to the left edge.
  // Its width is the room's DEPTH.
  room.AddMapped("LeftWall", Wall(DEPTH).Turned({0, 90, 0}).Moved({LEFT, 0, 0}));
  // Shared by the frame and the three panes, so the view always sits in its frame.
  constexpr Vec3 WINDOW{0.62f, 1.35f, BACK + 0.012f};
  room.Add("Window", RoundFrame().Moved(WINDOW));
  static const Finish DAY = ViewAt(Hour::Day), EVENING = ViewAt(Hour::Evening), NIGHT = ViewAt(Hour::Night);
  room.Add("Clock", Clock().Moved({-0.12f, 1.66f, BACK + 0.02f}));
  room.Add("Shelf", Shelf().Moved({-1.05f, 1.2f, BACK}));
  // The same quarter turn as the left wall's puts the bars' backs against it.
  room.Add("WallBars", WallBars().Turned({0, 90, 0}).Moved({LEFT, 0, 0.75f}));
  room.Add("Rack", Rack().Moved({0.62f, 0, BACK + 0.25f}));
  room.Add("Dummy", Dummy().Turned({0, 32, 0}).Moved({-1.33f, 0, -1.1f}));
  // The height equals the ball's radius, so it rests on the floor; the turn only tilts its lines.
  room.Add("Ball", GymBall().Turned({20, 30, 35}).Moved({1.42f, 0.24f, -1.2f}));
  // The two cords share the point at x = -0.05 near the back wall, so they look like one.
  room.AddShadowless("Pennants", Pennants({LEFT + 0.02f, 2.0f, -0.1f}, {-0.05f, 2.0f, BACK + 0.02f}, 9) +
                                     Pennants({-0.05f, 2.0f, BACK + 0.02f}, {1.78f, 2.0f, BACK + 0.02f}, 8));
  // Each light brings its own "View", so the pane changes with it while the frame stays the same.
  room.Light({"Bright",
              Hex(0xB4B2B2),
              Hex(0x8FCBE8),
              Hex(0xE9F4F4),
              Hex(0xD9D4CC),
              {0, 0, 0, 0},
              8,
              40,
              {Sun(48, 32, Hex(0xFFF4E0), 0.95f), Sun(20, -60, Hex(0xCFE6FF), 0.25f)}})
      .Add("View", WINDOW)
      .Show(RoundPane(DAY));
  room.Light({"Soft",
              Hex(0x94879A),
              Hex(0x6A6FB0),
              Hex(0xFFC29A),
              Hex(0xB58A86),
              {0, 0, 0, 0},
              8,
              40,
              {Sun(20, 48, Hex(0xFFBE8A), 0.95f), Sun(35, -50, Hex(0x9A8BD8), 0.3f)}})
      .Add("View", WINDOW)
      .Show(RoundPane(EVENING));
  // Unlike the other two, this light has two point lights inside the room, one high above the mat
  // and a weaker one near the shelf, besides a single sun.
  room.Light({"Dim",
              Hex(0x4A5070),
              Hex(0x141A3A),
              Hex(0x36406E),
              Hex(0x1C2238),
              {0, 0, 0, 0},
              8,
              40,
              {{"Point", Hex(0xFFE2B0), 3.2f, {0.3f, 1.95f, 0.3f}, {0, 0, 0}, 5},
               {"Point", Hex(0xFFD49A), 0.7f, {-1.1f, 1.8f, -1.0f}, {0, 0, 0}, 2.5f},
               Sun(40, -40, Hex(0x8AA4FF), 0.3f)}})
      .Add("View", WINDOW)
      .Show(RoundPane(NIGHT));
  // Comes last, after all parts and lights have been added to the room.
  room.Write(package, 0.25f);
}

const Adds TRAINING_ROOM("Diorama_Training_room_XS", &MakeTrainingRoom);

}  // namespace

}  // namespace sculptor
