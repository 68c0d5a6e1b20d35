// Diorama_Stage_M: a concert stage with lamps, loudspeakers and a wall of light.
#include "content/sculptor/Background.h"
#include "content/sculptor/Canvas.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Builds a concert stage from simple solids and writes it, with three lightings, through one
// Background. Floor and platform are made where they stand, while screen, lamps and loudspeakers
// are made around their own origin and put in place by MakeStage. The top of the floor is y = 0, z
// grows toward the front, and the parts take their places from WIDTH, DEPTH and BACK. The object
// at the end passes the name and MakeStage on when the program starts, so nothing here calls
// MakeStage directly.
constexpr Color NAVY = Hex(0x3B3F66);
constexpr Color DARK = Hex(0x2B2E47);
constexpr Color CREAM = Hex(0xFBF4E8);
constexpr Color TEAL = Hex(0x2BA8A2);
constexpr Color CORAL = Hex(0xFF8E72);
constexpr Color GOLD = Hex(0xF7C65A);
constexpr Color STEEL = Hex(0xAEB6C8);

constexpr float WIDTH = 7.0f;
constexpr float DEPTH = 5.2f;
constexpr float BACK = -DEPTH / 2;

const Finish PINK_LIGHT{"PinkLight", 0.5f, 0, Hex(0xE8688E)};
const Finish BLUE_LIGHT{"BlueLight", 0.5f, 0, Hex(0x48B8D8)};
const Finish WARM_LIGHT{"WarmLight", 0.5f, 0, Hex(0xD8B060)};

// Ten points run clockwise from the top, 36 degrees apart, even ones at the full radius and odd
// ones at half of it. With an outer radius of 0.6 the first is (0, 0.6) and the second about
// (0.18, 0.24).
std::vector<Vec2> Star(float outer) {
  std::vector<Vec2> points;
  for (int i = 0; i < 10; ++i) {
    const float angle = glm::radians(36.0f * static_cast<float>(i));
    points.push_back(Vec2(std::sin(angle), std::cos(angle)) * (i % 2 == 0 ? outer : outer * 0.5f));
  }
  return points;
}

const Finish& ScreenPicture() {
  // The lambda paints at the first call only. Later calls get the same static Finish, so the
  // returned reference stays valid.
  static const Finish screen = [] {
    // Twice as wide as high, so x runs from 0 to 2 and y from 0 at the lower edge to 1. Later
    // fills lie over earlier ones, so their order matters.
    Canvas canvas(512, 256, Hex(0));
    // An area is negative inside, so a constant -1 covers the whole canvas. The upper colour is
    // reached in full at about y = 0.87, where p.y * 1.15 comes to 1.
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  const Color low = Mixed(Hex(0xFF7D8F), Hex(0xFFC06A), p.x / 2);
                  return Mixed(low, Hex(0x5B4BC4), std::clamp(p.y * 1.15f, 0.0f, 1.0f));
                });
    const Vec2 middle(1, 0.32f);
    // One ray every 20 degrees, each 9 degrees wide. A length of 2 carries them past the farthest
    // corner, about 1.21 from the middle, so their ends stay out of sight.
    for (int i = 0; i < 18; ++i) {
      const float a = glm::radians(20.0f * static_cast<float>(i)), b = a + glm::radians(9.0f);
      canvas.Fill(Polygon({middle, middle + Vec2(std::cos(a), std::sin(a)) * 2.0f,
                           middle + Vec2(std::cos(b), std::sin(b)) * 2.0f}),
                  Hex(0xFFFFFF).WithAlpha(0.13f));
    }
    canvas.Fill(Oval(middle, Vec2(0.25f)), Hex(0xFFE9B0));
    canvas.Fill(Oval(middle, Vec2(0.31f)) && !Oval(middle, Vec2(0.285f)), Hex(0xFFE9B0));
    std::vector<Vec2> star = Star(0.19f);
    for (Vec2& point : star) point += middle;
    canvas.Fill(Polygon(star, 0.008f), Hex(0xFF7D8F));
    for (int i = 0; i < 42; ++i) {
      // The offsets give Chance a different argument for a dot's x, y and size, so the three do
      // not follow one another.
      const Vec2 at(2 * Chance(i), 0.25f + 0.75f * Chance(i + 90));
      canvas.Fill(Oval(at, Vec2(0.006f + 0.009f * Chance(i + 33))), Hex(0xFFFFFF).WithAlpha(0.85f));
    }
    // A town of loudness along the lower edge.
    for (int i = 0; i < 40; ++i) {
      const float high =
          0.05f + 0.13f * Chance(i + 200) + 0.05f * std::abs(std::sin(static_cast<float>(i) * 0.4f));
      // Bars 0.05 apart fill the width of 2, with middles from 0.025 to 1.975. Half the height as
      // the middle's y puts each foot on the lower edge.
      canvas.Fill(RoundedBox({0.025f + 0.05f * static_cast<float>(i), high / 2}, {0.034f, high}, 0.008f),
                  Hex(0x8CF0E0).WithAlpha(0.9f));
    }
    return Finish{"Screen", 0.3f, 0, {0, 0, 0, 0}, 1, false, true, canvas.Picture()};
  }();
  return screen;
}

Shape Floor() {
  // The base ends at y = -0.04 and the tiles reach from -0.06 to 0. They are sunk into it, so its
  // dark top closes the 0.006 seams between them.
  Shape floor = Box({WIDTH + 0.1f, 0.4f, DEPTH + 0.1f}, 0.03f, 2).Moved({0, -0.24f, 0}).Colored(DARK);
  constexpr int COLUMNS = 10, ROWS = 8;
  const Vec2 size(WIDTH / COLUMNS, DEPTH / ROWS);
  for (int row = 0; row < ROWS; ++row)
    for (int column = 0; column < COLUMNS; ++column)
      floor += Box({size.x - 0.006f, 0.06f, size.y - 0.006f}, 0.005f)
                   .Moved({-WIDTH / 2 + (static_cast<float>(column) + 0.5f) * size.x, -0.03f,
                           BACK + (static_cast<float>(row) + 0.5f) * size.y})
                   .Colored(Mixed(Hex(0x6A6FA3), Hex(0x5E6396), static_cast<float>((row + column) % 2)))
                   .In(GLOSSY);
  // Each smaller disc lies slightly higher and covers the middle of the one before, which leaves
  // only rings. The tops rise from 0.0013 at radius 1.25 to about 0.0041 at 0.79; at equal heights
  // the faces would fight.
  for (const auto& [radius, color] : {std::pair(1.25f, GOLD), std::pair(1.2f, Hex(0x474B7C)),
                                      std::pair(0.82f, Hex(0x8CE0D8)), std::pair(0.79f, Hex(0x474B7C))})
    floor += Cylinder(radius, 0.01f, 0.002f, 64)
                 .Moved({0, -0.004f + (1.3f - radius) * 0.006f, 0})
                 .Colored(color)
                 .In(GLOSSY);
  // Laid flat by the turn, and raised above the top of the highest disc at about 0.0041.
  floor += Sign(Star(0.6f)).Turned({-90, 0, 0}).Moved({0, 0.0065f, 0}).Colored(GOLD).In(GLOSSY);
  // Lamps along the front edge.
  floor += Box({WIDTH - 0.1f, 0.05f, 0.02f}, 0.006f)
               .Moved({0, -0.13f, DEPTH / 2 + 0.052f})
               .Colored(Hex(0xFFC2D2))
               .In(PINK_LIGHT);
  floor += Box({WIDTH - 0.1f, 0.03f, 0.02f}, 0.006f)
               .Moved({0, -0.26f, DEPTH / 2 + 0.052f})
               .Colored(Hex(0xB8F0FF))
               .In(BLUE_LIGHT);
  return floor;
}

// Three tubes with braces, from one place to another.
Shape Truss(Vec3 from, Vec3 to) {
  const float length = glm::length(to - from);
  constexpr float WIDE = 0.085f;
  // Everything is built upright from the origin along y. The last Aimed brings the whole truss to
  // its two ends, so the parts need not know its direction.
  Shape truss;
  // The corners go round the square in order. The braces rely on that: a corner and the next one
  // bound a side.
  const Vec2 edges[] = {{-WIDE, -WIDE}, {WIDE, -WIDE}, {WIDE, WIDE}, {-WIDE, WIDE}};
  for (const Vec2 edge : edges) truss += Cylinder(0.016f, length, 0, 7).Moved({edge.x, length / 2, edge.y});
  // Rounded so that whole bays of about 0.22 fill the length: 3.1 gives 14 bays of 0.221. Below a
  // length of 0.11 there are no bays, and the division by steps is never reached.
  const int steps = static_cast<int>(std::lround(length / 0.22f));
  for (int i = 0; i < steps; ++i)
    for (int side = 0; side < 4; ++side) {
      const Vec2 a = edges[side], b = edges[(side + 1) % 4];
      const float low = length * static_cast<float>(i) / static_cast<float>(steps),
                  high = length * static_cast<float>(i + 1) / static_cast<float>(steps);
      // The direction alternates from bay to bay, so a brace starts where the last one on that
      // side ended and the line zigzags without gaps.
      const Vec3 start(a.x, i % 2 == 0 ? low : high, a.y), end(b.x, i % 2 == 0 ? high : low, b.y);
      truss += Cylinder(0.008f, glm::length(end - start), 0, 4)
                   .Moved({0, glm::length(end - start) / 2, 0})
                   .Aimed(start, end);
    }
  return truss.Colored(STEEL).In(METAL).Aimed(from, to);
}

// Hangs from its place and looks down to the front.
Shape SpotLamp(Color glass, const Finish& light) {
  Shape lamp = Cone(0.11f, 0.075f, 0.2f, 0.012f, 20).Colored(DARK);
  lamp += Cylinder(0.095f, 0.012f, 0.003f, 20).Moved({0, -0.1f, 0}).Colored(glass).In(light);
  lamp += Ring(0.108f, 0.01f, 20).Moved({0, -0.098f, 0}).Colored(STEEL).In(METAL);
  // Turned before it is moved, so the head tilts about its own middle. The bracket is added
  // afterwards and stays upright, with its upper end at the origin, the point it hangs by.
  lamp = lamp.Turned({-32, 0, 0}).Moved({0, -0.2f, 0.05f});
  return lamp + Box({0.03f, 0.16f, 0.03f}, 0.006f).Moved({0, -0.07f, 0}).Colored(STEEL);
}

Shape Speaker() {
  Shape speaker = Box({0.62f, 0.9f, 0.46f}, 0.035f, 3).Colored(DARK);
  // Rim and cone are made around y, then turned to face the front. The rim's middle comes to z =
  // 0.19 + 0.038 = 0.228, next to the box's front at 0.23.
  const auto horn = [](float radius, float y) {
    const Shape rim = Ring(radius, 0.02f, 28).Moved({0, 0.038f, 0}).Colored(CORAL).In(GLOSSY);
    const Shape cone = Lathe({{0, 0.03f}, {radius * 0.3f, 0.02f}, {radius * 0.32f, 0}, {radius, 0.045f}}, 28)
                           .Colored(Hex(0x565B86));
    return (rim + cone).Turned({90, 0, 0}).Moved({0, y, 0.19f});
  };
  return speaker + horn(0.2f, -0.17f) + horn(0.11f, 0.24f) +
         Box({0.16f, 0.03f, 0.01f}, 0.004f).Moved({0.18f, 0.4f, 0.232f}).Colored(GOLD);
}

Shape Screen() {
  constexpr float WIDE = 4.0f, HIGH = 2.0f;
  Shape screen = Box({WIDE + 0.16f, HIGH + 0.16f, 0.12f}, 0.03f, 2).Colored(DARK);
  // The sheet has the canvas's two to one shape, so the picture is not stretched. It lies 0.0015
  // before the front of the frame at 0.06, which keeps the two faces apart.
  screen += Sheet({WIDE, HIGH}, 0.5f)
                .Projected({-WIDE / 2, -HIGH / 2}, {WIDE / 2, HIGH / 2})
                .Moved({0, 0, 0.0615f})
                .In(ScreenPicture());
  return OpenTo(screen, {0, 0, -1});
}

// Steps up to a platform behind the figures.
Shape Platform() {
  Shape platform;
  for (int i = 0; i < 2; ++i) {
    // Both boxes stand on the floor and share a back edge. The second is twice as high and 0.42
    // less deep, which leaves a step of that depth before it.
    const float high = 0.16f * static_cast<float>(i + 1), deep = 1.25f - 0.42f * static_cast<float>(i);
    platform += Box({4.6f - 0.5f * static_cast<float>(i), high, deep}, 0.02f, 2)
                    .Moved({0, high / 2, BACK + deep / 2 + 0.05f})
                    .Colored(NAVY);
    platform += Box({4.5f - 0.5f * static_cast<float>(i), 0.028f, 0.015f}, 0.004f)
                    .Moved({0, high - 0.05f, BACK + deep + 0.053f})
                    .Colored(i == 0 ? Hex(0xB8F0FF) : Hex(0xFFC2D2))
                    .In(i == 0 ? BLUE_LIGHT : PINK_LIGHT);
  }
  return platform;
}

void MakeStage(const std::filesystem::path& package) {
  Background stage(package.filename(), {WIDTH, DEPTH});
  stage.AddMapped("Floor", Floor());
  stage.AddMapped("Platform", Platform());
  stage.Add("Screen", Screen().Moved({0, 1.62f, BACK + 0.14f}));

  // The cross truss goes 0.1 past the posts' middles on both sides, enough to cover their half
  // width of 0.085.
  constexpr float SIDE = 3.1f, TOP = 3.1f, FRONT = BACK + 0.95f;
  stage.Add("Trusses", Truss({-SIDE, 0, FRONT}, {-SIDE, TOP, FRONT}) +
                           Truss({SIDE, 0, FRONT}, {SIDE, TOP, FRONT}) +
                           Truss({-SIDE - 0.1f, TOP, FRONT}, {SIDE + 0.1f, TOP, FRONT}));
  Shape lamps;
  for (int i = 0; i < 7; ++i) {
    const Color glass[] = {Hex(0xFFC2D2), Hex(0xFFF0C8), Hex(0xB8F0FF)};
    // Pointers, because C++ has no arrays of references. The order must match that of the glass
    // colours, since one index picks both.
    const Finish* lights[] = {&PINK_LIGHT, &WARM_LIGHT, &BLUE_LIGHT};
    // The outer lamps turn toward the middle: the first, at x = -2.55, by 27 degrees, the fourth
    // not at all, the last by -27.
    lamps += SpotLamp(glass[i % 3], *lights[i % 3])
                 .Turned({0, (static_cast<float>(i) - 3) * -9, 0})
                 .Moved({-2.55f + 0.85f * static_cast<float>(i), TOP - 0.07f, FRONT});
  }
  stage.Add("Lamps", lamps);
  Shape speakers;
  for (const float side : {-1.0f, 1.0f}) {
    // The lower box is 0.9 high, so a middle at 0.45 stands it on the floor. The upper one, scaled
    // to 0.774, has its middle at 1.29 and starts just above 0.9. A new size for Speaker needs new
    // heights here.
    speakers += Speaker().Turned({0, -14 * side, 0}).Moved({side * 2.68f, 0.45f, BACK + 1.5f});
    speakers +=
        Speaker().Scaled(0.86f).Turned({-4, -20 * side, 0}).Moved({side * 2.68f, 1.29f, BACK + 1.48f});
  }
  stage.Add("Speakers", speakers);

  // Stars and a banner hang from the truss.
  static const Finish FOIL{"Foil", 0.6f, 0.4f, {0, 0, 0, 0}, 1, true};
  Shape stars;
  for (int i = 0; i < 9; ++i) {
    const float x = -2.4f + 0.6f * static_cast<float>(i), drop = 0.22f + 0.3f * Chance(i + 6);
    stars +=
        Cylinder(0.003f, drop, 0, 4).Moved({x + 0.2f, TOP - 0.1f - drop / 2, FRONT - 0.18f}).Colored(CREAM);
    // The star's middle is 0.07 below the thread's end and its tip reaches up 0.085, so the two
    // overlap by 0.015 and no gap shows.
    stars += Sign(Star(0.085f))
                 .Moved({x + 0.2f, TOP - 0.17f - drop, FRONT - 0.18f})
                 .Colored(i % 2 == 0 ? GOLD : CREAM)
                 .In(FOIL);
  }
  stage.Add("Stars", stars);

  const auto spot = [](float x, Vec3 degrees, Color color, float intensity) {
    return Lamp{"Spot", color, intensity, {x, 3.0f, 0.6f}, degrees, 7, 52};
  };
  stage.Light({"Spotlight",
               Hex(0x3F4470),
               Hex(0x090A1E),
               Hex(0x1A1C3E),
               Hex(0x0D0E24),
               Hex(0x1A1C3E),
               16,
               100,
               {Lamp{"Spot", Hex(0xFFF2D0), 26, {0, 3.6f, 2.2f}, {58, 180, 0}, 8, 40},
                spot(-2.5f, {60, 60, 0}, Hex(0x8C7BFF), 6), spot(2.5f, {60, -60, 0}, Hex(0x8C7BFF), 6)}});
  stage.Light({"Showtime",
               Hex(0x7C78A8),
               Hex(0x231E4E),
               Hex(0x59458F),
               Hex(0x2A2450),
               Hex(0x59458F),
               16,
               100,
               {Sun(42, 20, Hex(0xFFF0E0), 0.75f),
                {"Point", Hex(0xFF6FA0), 4.5f, {-2.3f, 1.8f, 0.2f}, {0, 0, 0}, 5},
                {"Point", Hex(0x4FD0F0), 4.5f, {2.3f, 1.8f, 0.2f}, {0, 0, 0}, 5}}});
  stage.Light({"Bright",
               Hex(0xAFA9AC),
               Hex(0x9CC7E0),
               Hex(0xF3EDE4),
               Hex(0xC9C0BC),
               {0, 0, 0, 0},
               16,
               100,
               {Sun(50, 30, Hex(0xFFF3DE), 0.95f), Sun(25, -60, Hex(0xCFE0FF), 0.3f)}});
  stage.Write(package);
}

const Adds STAGE("Diorama_Stage_M", &MakeStage);

}  // namespace

}  // namespace sculptor
