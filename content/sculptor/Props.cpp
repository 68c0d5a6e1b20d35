// Things to put beside figures: two lamps, a bench and a tree in a pot.
#include "content/sculptor/Props.h"

#include "content/sculptor/Background.h"
#include "content/sculptor/Canvas.h"
#include "content/sculptor/Garden.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

// Begins a prop; Shine may then add a light, and Finished has to come last because it writes the
// package.
Model Prop(const std::filesystem::path& package, const Shape& shape) {
  Model prop(package.filename());
  prop.Top().Set("ZRObj", {});
  prop.Top().Add("Main").Add("Model").Show(shape);
  return prop;
}

// The light gets an object of its own at the given place, measured from the prop's top, so it
// moves with the prop.
void Shine(Model& prop, Vec3 place, Color color, float intensity, float range) {
  prop.Top()
      .Add("Light", place)
      .Set("Light",
           {{"_kind", "Point"}, {"_color", Numbers(color)}, {"_intensity", intensity}, {"_range", range}});
}

void Finished(Model& prop, const std::filesystem::path& package) {
  // The shading is set before writing, so that it is part of what gets written.
  prop.Shade(0.12f, 0.5f, 0.7f);
  prop.Write(ModelFolder(package));
}

namespace {

constexpr Color IRON = Hex(0x2F5F63);
constexpr Color SLATE = Hex(0x4A4F5C);
constexpr Color GOLD = Hex(0xF7C65A);
constexpr Color CREAM = Hex(0xFFF6E2);
constexpr Color OAK = Hex(0xD39A62);
constexpr Color DARK_OAK = Hex(0x9A6A44);
constexpr Color CORAL = Hex(0xFF8E72);
constexpr Color CLAY = Hex(0xE8835F);

const Finish WARM_GLASS{"WarmGlass", 0.6f, 0, Hex(0xD09A4A)};

// With a paw on it; it's seen from the front and from behind.
const Finish& Paper() {
  // The lambda runs on the first call only, so the paper is painted once and the returned
  // reference stays valid.
  static const Finish paper = [] {
    Canvas canvas(384, 384, Hex(0));
    // An area of -1 at any point is inside everywhere, so this fills the whole canvas.
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  // off is 0 at half height and 1 at the upper and lower edges. Squaring it keeps
                  // the middle pale: a quarter of the way up, off is 0.5 and the mix only 0.25.
                  const float off = std::abs(p.y - 0.5f) * 2;
                  return Mixed(Hex(0xFFF0C0), Hex(0xFF9E62), off * off);
                });
    const Vec2 middle(0.5f, 0.47f);
    // The pad and four toes join into one area, so they are filled in a single go.
    Area paw = Oval(middle, {0.1f, 0.08f});
    for (const Vec2 toe :
         {Vec2(-0.125f, 0.07f), Vec2(-0.045f, 0.135f), Vec2(0.045f, 0.135f), Vec2(0.125f, 0.07f)})
      paw = paw || Oval(middle + toe, {0.036f, 0.048f});
    canvas.Fill(paw, Hex(0xC8503A));
    return Finish{"Paper", 0.1f, 0, Hex(0x8A4A20), 1, false, false, canvas.Picture()};
  }();
  return paper;
}

// Ways to all sides, down to the given height.
Vec3 Around(int index, int count, float lowest) {
  // The heights go down in even steps: for 14 ways and a lowest of -0.1 they run from 0.961 to
  // -0.061. The half step keeps the first off the very top. lowest must not be under -1 nor count
  // be 0, or the root below has no real value.
  const float height = 1 - (1 - lowest) * (static_cast<float>(index) + 0.5f) / static_cast<float>(count);
  // 2.4 radians are about 137.5 degrees, the golden angle, so successive ways never line up in
  // columns. The result has length 1.
  const float angle = 2.4f * static_cast<float>(index), across = std::sqrt(1 - height * height);
  return {std::cos(angle) * across, height, std::sin(angle) * across};
}

void MakeLampPost(const std::filesystem::path& package) {
  // A foot in steps, a slender post with rings, and a lantern with six panes.
  Shape lamp = Lathe({{0, 0},         {0.17f, 0},      {0.17f, 0.035f}, {0.15f, 0.05f},  {0.135f, 0.055f},
                      {0.125f, 0.1f}, {0.085f, 0.16f}, {0.06f, 0.25f},  {0.055f, 0.4f},  {0.07f, 0.415f},
                      {0.07f, 0.44f}, {0.042f, 0.46f}, {0.034f, 0.6f},  {0.028f, 1.45f}, {0.045f, 1.47f},
                      {0.045f, 1.5f}, {0.026f, 1.52f}, {0.026f, 1.6f},  {0.05f, 1.64f},  {0.11f, 1.67f},
                      {0.11f, 1.69f}, {0, 1.69f}},
                     20)
                   .Colored(IRON);
  // The gold rings run around the middles of the two collars in the profile, 0.415 to 0.44 at
  // radius 0.07 and 1.47 to 1.5 at radius 0.045.
  for (const float y : {0.428f, 1.485f})
    lamp += Ring(y < 1 ? 0.07f : 0.045f, 0.009f, 20).Moved({0, y, 0}).Colored(GOLD).In(METAL);
  lamp += Cone(0.088f, 0.135f, 0.26f, 0.004f, 6).Moved({0, 1.82f, 0}).Colored(CREAM).In(WARM_GLASS);
  // Six bars, 60 degrees apart, for the six-sided glass. They lean as it does and keep 0.006
  // outside it, 0.094 against 0.088 below and 0.141 against 0.135 above.
  for (int i = 0; i < 6; ++i) {
    const float angle = glm::radians(60.0f * static_cast<float>(i));
    const auto at = [=](float radius, float y) {
      return Vec3(std::sin(angle) * radius, y, std::cos(angle) * radius);
    };
    lamp += Tube({at(0.094f, 1.69f), at(0.141f, 1.95f)}, 0.009f, 6, 1).Colored(IRON);
  }
  lamp += Cone(0.175f, 0.05f, 0.1f, 0.01f, 6).Moved({0, 2.0f, 0}).Colored(IRON);
  lamp += Cone(0.06f, 0.035f, 0.05f, 0.008f, 6).Moved({0, 2.065f, 0}).Colored(IRON);
  lamp += Ball({0.026f, 0.034f, 0.026f}, 14).Moved({0, 2.115f, 0}).Colored(GOLD).In(METAL);
  // A bar for flowers, with a basket.
  lamp += Tube({{0.02f, 1.36f, 0}, {0.12f, 1.39f, 0}, {0.2f, 1.36f, 0}, {0.215f, 1.31f, 0}}, 0.01f, 8, 4)
              .Colored(IRON);
  lamp += Tube({{0.215f, 1.31f, 0}, {0.215f, 1.2f, 0}}, 0.004f, 5, 1).Colored(GOLD);
  lamp +=
      Lathe({{0, 1.06f}, {0.05f, 1.065f}, {0.085f, 1.1f}, {0.1f, 1.15f}, {0.105f, 1.17f}, {0, 1.165f}}, 18)
          .Moved({0.215f, 0, 0})
          .Colored(DARK_OAK);
  // Foliage and the flowers both use these balls, so moving one moves its leaves and blossoms
  // together.
  const Balls leaves{{{0.215f, 1.185f, 0}, 0.075f},
                     {{0.285f, 1.17f, 0.02f}, 0.05f},
                     {{0.15f, 1.17f, -0.02f}, 0.05f},
                     {{0.215f, 1.165f, 0.065f}, 0.05f},
                     {{0.225f, 1.165f, -0.065f}, 0.048f}};
  lamp += Foliage(leaves, Hex(0x3C9A68), Hex(0xA6DE7E), 0.016f);
  const Color petals[] = {CORAL, GOLD, Hex(0xFFFFFF)};
  // A lowest of -0.1 keeps the flowers on the upper half and just below it, clear of the basket;
  // the colours take turns by i % 3.
  for (int i = 0; i < 14; ++i)
    lamp += Ball(Vec3(0.017f), 10).Moved(OnLeaves(leaves, Around(i, 14, -0.1f))).Colored(petals[i % 3]);
  Model prop = Prop(package, lamp);
  // The light is at y 1.82, in the middle of the glass.
  Shine(prop, {0, 1.82f, 0}, Hex(0xFFD08A), 3.2f, 4.5f);
  Finished(prop, package);
}

void MakePaperLantern(const std::filesystem::path& package) {
  Shape lantern = Cylinder(0.15f, 0.04f, 0.012f, 28).Moved({0, 0.02f, 0}).Colored(DARK_OAK);
  lantern += Cylinder(0.11f, 0.03f, 0.01f, 28).Moved({0, 0.05f, 0}).Colored(OAK);
  lantern +=
      Tube({{0, 0.05f, -0.06f}, {0, 0.45f, -0.12f}, {0, 0.78f, -0.1f}, {0, 0.9f, 0}, {0, 0.88f, 0.07f}},
           0.015f, 10, 6)
          .Colored(DARK_OAK);
  lantern += Tube({{0, 0.89f, 0.04f}, {0, 0.8f, 0.04f}}, 0.005f, 6, 1).Colored(GOLD);
  // The paper bulges between its hoops.
  constexpr float MIDDLE = 0.57f, HALF = 0.2f;
  std::vector<Vec2> profile;
  constexpr int HOOPS = 9, STEPS = 4;
  // 37 points, both ends included, so part runs from -1 to 1.
  for (int i = 0; i <= HOOPS * STEPS; ++i) {
    const float part = static_cast<float>(i) / (HOOPS * STEPS) * 2 - 1;
    // The outline is widest in the middle, 0.185, and narrows to 0.185 * sqrt(0.18) = 0.078 at the
    // ends. A factor below 1 keeps the ends open and the root positive.
    const float round = 0.185f * std::sqrt(1 - 0.82f * part * part);
    // The sine is zero at each fourth point, where a hoop draws the paper in, and largest halfway
    // between: i = 2 adds the full 0.006.
    profile.emplace_back(
        round + 0.006f * std::abs(std::sin(glm::radians(180.0f) * static_cast<float>(i) / STEPS)),
        MIDDLE + part * HALF);
  }
  // Projected before Moved, so the picture is centred on the lantern's own axis; the shift of 0.04
  // brings it under the end of the arm afterwards.
  lantern += Lathe(profile, 36)
                 .Projected({-0.2f, MIDDLE - 0.2f}, {0.2f, MIDDLE + 0.2f})
                 .Moved({0, 0, 0.04f})
                 .In(Paper());
  // The caps have radius 0.09, more than the paper's 0.078 at its ends, and so close both
  // openings.
  for (const float side : {-1.0f, 1.0f})
    lantern +=
        Cylinder(0.09f, 0.035f, 0.008f, 28).Moved({0, MIDDLE + side * (HALF + 0.005f), 0.04f}).Colored(SLATE);
  lantern += Ball(Vec3(0.014f), 10).Moved({0, MIDDLE - HALF - 0.035f, 0.04f}).Colored(GOLD);
  lantern += Cone(0.018f, 0.01f, 0.08f, 0.003f, 10).Moved({0, MIDDLE - HALF - 0.085f, 0.04f}).Colored(CORAL);
  Model prop = Prop(package, lantern);
  Shine(prop, {0, MIDDLE, 0.04f}, Hex(0xFFB070), 2.0f, 3);
  Finished(prop, package);
}

void MakeParkBench(const std::filesystem::path& package) {
  constexpr float WIDTH = 1.2f, SEAT = 0.31f;
  Shape bench;
  // The slats are 0.076 deep and set 0.086 apart, which leaves gaps of 0.01. The front one is
  // 0.006 lower to round off the edge. i * 3 % 4 gives 0, 3, 2, 1, so the shades of wood do not
  // simply darken from front to back.
  for (int i = 0; i < 4; ++i)
    bench += Box({WIDTH, 0.026f, 0.076f}, 0.008f, 2)
                 .Moved({0, SEAT - (i == 0 ? 0.006f : 0), 0.13f - 0.086f * static_cast<float>(i)})
                 .Colored(Mixed(OAK, DARK_OAK, 0.12f * static_cast<float>(i * 3 % 4)));
  // The tilt matches the steps: 0.022 back for 0.088 up is an angle of 14 degrees, so the three
  // slats lie in one plane.
  for (int i = 0; i < 3; ++i)
    bench += Box({WIDTH, 0.076f, 0.026f}, 0.008f, 2)
                 .Turned({-14, 0, 0})
                 .Moved({0, SEAT + 0.1f + 0.088f * static_cast<float>(i),
                         -0.192f - 0.022f * static_cast<float>(i)})
                 .Colored(Mixed(OAK, DARK_OAK, 0.12f * static_cast<float>((i * 3 + 1) % 4)));
  for (const float x : {-0.5f, 0.5f}) {
    // Takes the points by value because it overwrites their x with that of the current end; the
    // zeros in the lists below only hold the place.
    const auto iron = [&](std::vector<Vec3> points, float radius) {
      for (Vec3& point : points) point.x = x;
      bench += Tube(points, radius, 10, 5).Colored(IRON);
    };
    iron({{0, 0.015f, 0.2f}, {0, 0.05f, 0.165f}, {0, 0.2f, 0.15f}, {0, SEAT - 0.03f, 0.17f}}, 0.017f);
    iron({{0, 0.015f, -0.25f},
          {0, 0.06f, -0.2f},
          {0, SEAT - 0.02f, -0.165f},
          {0, SEAT + 0.15f, -0.215f},
          {0, SEAT + 0.335f, -0.262f}},
         0.017f);
    iron({{0, SEAT - 0.03f, 0.17f}, {0, SEAT - 0.027f, 0}, {0, SEAT - 0.03f, -0.17f}}, 0.015f);
    iron({{0, SEAT - 0.03f, 0.17f},
          {0, SEAT + 0.08f, 0.185f},
          {0, SEAT + 0.15f, 0.15f},
          {0, SEAT + 0.155f, 0},
          {0, SEAT + 0.15f, -0.2f}},
         0.015f);
    // The pads are at the z of the lower leg ends, 0.2 and -0.25, and must move with them.
    for (const float z : {0.2f, -0.25f})
      bench += Ball({0.03f, 0.016f, 0.03f}, 12).Moved({x, 0.013f, z}).Colored(IRON);
    bench += Ball(Vec3(0.023f), 12).Moved({x, SEAT + 0.345f, -0.265f}).Colored(GOLD).In(METAL);
    // Screws on the back slats, following their steps. 76 is 90 - 14, so they stand square to the
    // tilted wood, and they are 0.013 further forward than the slats, half the thickness of 0.026.
    for (int i = 0; i < 3; ++i)
      bench += Cylinder(0.008f, 0.006f, 0.002f, 8)
                   .Turned({76, 0, 0})
                   .Moved({x, SEAT + 0.104f + 0.088f * static_cast<float>(i),
                           -0.179f - 0.022f * static_cast<float>(i)})
                   .Colored(GOLD);
  }
  Model prop = Prop(package, bench);
  Finished(prop, package);
}

void MakePottedTree(const std::filesystem::path& package) {
  // The profile climbs the outside, goes over the rim and comes down inside to the soil, so pot
  // and earth are one shape.
  Shape tree = Lathe({{0, 0.01f},
                      {0.13f, 0.01f},
                      {0.145f, 0.03f},
                      {0.185f, 0.25f},
                      {0.21f, 0.255f},
                      {0.218f, 0.27f},
                      {0.218f, 0.315f},
                      {0.205f, 0.33f},
                      {0.18f, 0.325f},
                      {0.175f, 0.29f},
                      {0, 0.295f}},
                     32)
                   .Colored([](const Corner& corner) {
                     // Earth is what faces up between 0.28 and 0.3. The rim faces up as well but
                     // lies above 0.3, so it stays clay; a change of the soil height in the
                     // profile needs new limits here.
                     return corner.normal.y > 0.9f && corner.position.y > 0.28f && corner.position.y < 0.3f
                                ? Hex(0x6B4A38)
                                : CLAY;
                   })
                   .Lined([](Vec3 p) { return p.y - 0.15f; }, 0.035f, CREAM);
  tree += Cylinder(0.17f, 0.025f, 0.008f, 32).Moved({0, 0.0125f, 0}).Colored(Hex(0xC96B4A));
  // The trunk starts at 0.28, below the soil at about 0.29, and ends at 0.68 inside the largest
  // ball of leaves, whose lower end is at 0.84 - 0.19 = 0.65, so neither end shows.
  tree += Tube({{0, 0.28f, 0}, {0.015f, 0.42f, 0.01f}, {-0.012f, 0.56f, 0}, {0, 0.68f, 0}}, 0.021f, 10, 4)
              .Colored(DARK_OAK);
  const Balls leaves{{{0, 0.84f, 0}, 0.19f},          {{0.14f, 0.77f, 0.07f}, 0.125f},
                     {{-0.14f, 0.79f, 0.07f}, 0.12f}, {{0.02f, 0.76f, 0.14f}, 0.11f},
                     {{0.01f, 0.78f, -0.14f}, 0.13f}, {{0.05f, 0.98f, 0.03f}, 0.12f},
                     {{-0.07f, 0.95f, -0.05f}, 0.11f}};
  tree += Foliage(leaves, Hex(0x2F8A66), Hex(0xA5E080), 0.024f);
  // Small fruits between the leaves.
  for (int i = 0; i < 14; ++i)
    tree += Ball(Vec3(0.028f), 14)
                .Moved(OnLeaves(leaves, Around(i, 14, -0.6f)))
                .Colored(i % 3 == 0 ? GOLD : Hex(0xFFA14E))
                .In(GLOSSY);
  // 1.6 radians are about 92 degrees, so the four tufts spread around the trunk, at 0.1 from the
  // middle and well within the soil's 0.175.
  for (int i = 0; i < 4; ++i)
    tree += Tuft(i, 0.07f).Moved({0.1f * std::cos(1.6f * static_cast<float>(i) + 0.4f), 0.29f,
                                  0.1f * std::sin(1.6f * static_cast<float>(i) + 0.4f)});
  Model prop = Prop(package, tree);
  Finished(prop, package);
}

// These objects are built at program start and tie each name to its maker.
const Adds LAMP_POST("Lamp_post", &MakeLampPost);
const Adds PAPER_LANTERN("Paper_lantern", &MakePaperLantern);
const Adds PARK_BENCH("Park_bench", &MakeParkBench);
const Adds POTTED_TREE("Potted_tree", &MakePottedTree);

}  // namespace

}  // namespace sculptor
