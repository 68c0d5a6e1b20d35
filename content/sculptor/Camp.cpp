// For nights outside: a fire with a kettle, and a telescope.
#include "content/sculptor/Garden.h"
#include "content/sculptor/Props.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Models two camp props from tubes, lathed profiles and other simple solids, with the ground at y
// 0. Each maker gathers its parts in one Shape, passes it to Prop for a Model and ends with
// Finished; the fire calls Shine in between. Flames, kettle and barrel are shaped and coloured
// about their own origin and moved into place afterwards, so the heights in their colour rules are
// local ones.
constexpr Color TEAL = Hex(0x2BA8A2);
constexpr Color SLATE = Hex(0x4A4F5C);
constexpr Color GOLD = Hex(0xF7C65A);
constexpr Color BRASS = Hex(0xE0B05A);
constexpr Color CREAM = Hex(0xFFF6E2);
constexpr Color OAK = Hex(0xB98A58);
constexpr Color DARK_OAK = Hex(0x7C5438);

const Finish EMBER{"Ember", 0.2f, 0, Hex(0xC03A10)};
const Finish FLAME{"Flame", 0.2f, 0, Hex(0xC06A1A)};

// Angle 0 points along +z and 90 along +x, just as a turn about y carries +z. A part turned by the
// angle of its place on the circle keeps one side outward, as the hearth stones do.
Vec3 Circle(float degrees, float radius, float height = 0) {
  return {std::sin(glm::radians(degrees)) * radius, height, std::cos(glm::radians(degrees)) * radius};
}

Shape Flame(float height, float lean) {  // on the origin
  return Tube({{{0, 0, 0}, Vec2(0.016f)},
               {{lean * 0.2f, height * 0.2f, 0}, Vec2(0.046f)},
               {{-lean * 0.1f, height * 0.45f, 0.004f}, Vec2(0.036f)},
               {{lean * 0.5f, height * 0.75f, 0}, Vec2(0.015f)},
               {{lean, height, 0}, Vec2(0.001f)}},
              16, 4)
      .Colored([=](const Corner& corner) {
        // The mix is held at both ends: plain yellow below about 0.12 of the height, plain orange
        // above about 0.88, and 0.5 halfway up. The height must not be 0, as it is divided by.
        return Mixed(Hex(0xFFE88A), Hex(0xFF6A3C),
                     std::clamp(corner.position.y / height * 1.3f - 0.15f, 0.0f, 1.0f));
      })
      .In(FLAME);
}

Shape Kettle() {  // hangs from the origin
  // The profile lists radius and height, from the axis at the base to the axis at the lid. Painted
  // colours where its function is negative, here a cream band from y -0.162 to -0.148.
  Shape kettle = Lathe({{0, -0.19f},
                        {0.058f, -0.19f},
                        {0.07f, -0.178f},
                        {0.0695f, -0.155f},
                        {0.068f, -0.14f},
                        {0.05f, -0.105f},
                        {0.032f, -0.098f},
                        {0.03f, -0.092f},
                        {0, -0.088f}},
                       28)
                     .Colored(TEAL)
                     .In(GLOSSY)
                     .Painted([](Vec3 p) { return std::abs(p.y + 0.155f) - 0.007f; }, CREAM);
  kettle += Ball(Vec3(0.009f), 12).Moved({0, -0.08f, 0}).Colored(GOLD).In(METAL);
  kettle += Tube({{{0.055f, -0.165f, 0}, Vec2(0.016f)},
                  {{0.09f, -0.14f, 0}, Vec2(0.011f)},
                  {{0.108f, -0.108f, 0}, Vec2(0.008f)}},
                 12, 4)
                .Colored(TEAL)
                .In(GLOSSY);
  return kettle + Tube({{-0.056f, -0.125f, 0},
                        {-0.05f, -0.05f, 0},
                        {0, -0.014f, 0},
                        {0.05f, -0.05f, 0},
                        {0.056f, -0.125f, 0}},
                       0.0045f, 8, 4)
                      .Colored(SLATE);
}

void MakeCampFire(const std::filesystem::path& package) {
  Shape fire = Cylinder(0.17f, 0.016f, 0.006f, 28).Moved({0, 0.008f, 0}).Colored(Hex(0x4A3B38)).In(MATT);
  for (int i = 0; i < 9; ++i)
    fire += Stone(i + 3, {0.1f, 0.066f, 0.084f},
                  Mixed(Hex(0x9AA0A8), Hex(0x6F7785), 0.35f * static_cast<float>(i % 3)))
                .Turned({0, 40 * static_cast<float>(i), 0})
                .Moved(Circle(40 * static_cast<float>(i), 0.19f));
  for (int i = 0; i < 5; ++i) {  // logs lean on each other
    const float angle = 72 * static_cast<float>(i) + 18;
    // Each log's upper end lies past the middle, 150 degrees round from its foot. At 180 all five
    // would run through one point on the axis.
    const Vec3 low = Circle(angle, 0.125f, 0.03f), high = Circle(angle + 150, 0.028f, 0.135f);
    fire += Tube({low, high}, 0.0225f, 10, 3)
                .Colored(DARK_OAK)
                .In(MATT)
                .Painted([=](Vec3 p) { return glm::length(p - high) - 0.035f; }, Hex(0xFF9A4A), EMBER);
    fire += Cylinder(0.018f, 0.006f, 0.001f, 10)
                .Aimed(low + (low - high) * 0.16f, low + (low - high))
                .Colored(Hex(0xE0B482));
  }
  for (int i = 0; i < 8; ++i)
    fire += Ball({0.018f, 0.012f, 0.018f}, 8)
                .Moved(Circle(47 * static_cast<float>(i), 0.035f + 0.008f * static_cast<float>(i % 4), 0.02f))
                .Colored(Hex(0xFF8A4A))
                .In(EMBER);
  // Flame leans along x only, so the sign follows the side: the flame at x 0.04 leans outward with
  // 0.026, the one at -0.042 with -0.03.
  fire += Flame(0.235f, 0.02f).Moved({0, 0.06f, 0}) + Flame(0.17f, 0.026f).Moved({0.04f, 0.05f, 0.022f}) +
          Flame(0.15f, -0.03f).Moved({-0.042f, 0.05f, 0.012f}) +
          Flame(0.14f, 0.012f).Moved({0.004f, 0.05f, -0.042f});
  // Three sticks hold the kettle.
  const Vec3 top(0, 0.72f, 0);
  for (int i = 0; i < 3; ++i) {
    const float angle = 60 + 120 * static_cast<float>(i);
    // The foot's height equals the stick's radius, 0.012, so it rests on the ground. The last
    // point is across the axis, which makes the sticks cross near y 0.71, where the rings bind
    // them.
    fire += Tube({Circle(angle, 0.33f, 0.012f), Circle(angle + 4, 0.17f, 0.36f), Circle(angle, 0.012f, 0.71f),
                  Circle(angle + 180, 0.035f, 0.79f)},
                 0.012f, 8, 4)
                .Colored(OAK)
                .In(MATT);
  }
  for (int i = 0; i < 3; ++i)
    fire += Ring(0.024f, 0.006f, 16)
                .Moved(top + Vec3(0, -0.014f + 0.011f * static_cast<float>(i), 0))
                .Colored(CREAM)
                .In(MATT);
  // The cord ends at y 0.54 and meets the kettle's handle, whose peak is 0.014 below the kettle's
  // origin at 0.555. The base then hangs at 0.365, above the tallest flame's tip at 0.295, so
  // these heights must change together.
  fire += Tube({top, top + Vec3(0, -0.18f, 0)}, 0.0035f, 6, 1).Colored(SLATE);
  fire += Kettle().Turned({0, -78, 0}).Moved(top + Vec3(0, -0.165f, 0));
  // A mug stands ready.
  const Vec3 mug(0.1f, 0, 0.33f);
  fire += Lathe({{0, 0},
                 {0.026f, 0},
                 {0.029f, 0.004f},
                 {0.029f, 0.052f},
                 {0.026f, 0.053f},
                 {0.025f, 0.044f},
                 {0, 0.044f}},
                20)
              .Colored([](const Corner& corner) {
                // The profile comes back down inside the mug to 0.044, the surface of the drink.
                // The height test keeps the rim at 0.053 cream, and the normal test does so for
                // the base, which faces down.
                return corner.normal.y > 0.9f && corner.position.y < 0.05f ? Hex(0x7A4A30) : CREAM;
              })
              .Painted([](Vec3 p) { return std::abs(p.y - 0.014f) - 0.004f; }, Hex(0xFF8E72))
              .Moved(mug);
  fire += Ring(0.014f, 0.004f, 14).Turned({90, 0, 0}).Moved(mug + Vec3(0.032f, 0.027f, 0)).Colored(CREAM);
  Model prop = Prop(package, fire);
  Shine(prop, {0, 0.26f, 0}, Hex(0xFF9A50), 2.4f, 3.2f);
  Finished(prop, package);
}

void MakeTelescope(const std::filesystem::path& package) {
  constexpr float HEAD = 0.72f;
  Shape scope;
  // Legs of two rods each, which slide.
  for (int i = 0; i < 3; ++i) {
    const float angle = 180 + 120 * static_cast<float>(i);
    const Vec3 top = Circle(angle, 0.035f, HEAD - 0.06f), foot = Circle(angle, 0.3f, 0.012f);
    const Vec3 across = Circle(angle + 90, 0.02f);
    // The paired rods end 0.6 of the way down and the single one starts at 0.42, so they overlap
    // like a leg drawn out; the brass ball covers where the pair stops.
    for (const float side : {-1.0f, 1.0f})
      scope += Tube({top + across * side, glm::mix(top, foot, 0.6f) + across * side * 0.7f}, 0.0105f, 8, 1)
                   .Colored(Hex(0xC98A56));
    scope += Tube({glm::mix(top, foot, 0.42f), foot}, 0.0105f, 8, 1).Colored(DARK_OAK);
    scope += Ball({0.026f, 0.016f, 0.02f}, 14).Moved(glm::mix(top, foot, 0.6f)).Colored(BRASS).In(METAL);
    scope +=
        Cone(0.006f, 0.015f, 0.03f, 0.002f, 12).Moved(foot + Vec3(0, 0.004f, 0)).Colored(BRASS).In(METAL);
    scope += Tube({glm::mix(top, foot, 0.62f), Vec3(0, 0.29f, 0)}, 0.0035f, 6, 1).Colored(BRASS).In(METAL);
  }
  scope += Cylinder(0.035f, 0.01f, 0.003f, 20).Moved({0, 0.29f, 0}).Colored(BRASS).In(METAL);
  scope += Cylinder(0.05f, 0.045f, 0.008f, 26).Moved({0, HEAD - 0.055f, 0}).Colored(SLATE);
  scope += Cylinder(0.022f, 0.09f, 0.004f, 18).Moved({0, HEAD - 0.01f, 0}).Colored(BRASS).In(METAL);
  for (const float side : {-1.0f, 1.0f}) {
    // The arms end at HEAD + 0.115, where the barrel's origin is set further down, so the barrel
    // tilts about the fork's pivots. Their inner faces are 0.055 from the middle, wide enough for
    // its radius of 0.045.
    scope += Tube({{0, HEAD + 0.02f, 0},
                   {side * 0.05f, HEAD + 0.035f, 0},
                   {side * 0.066f, HEAD + 0.075f, 0},
                   {side * 0.066f, HEAD + 0.115f, 0}},
                  0.011f, 10, 4)
                 .Colored(BRASS)
                 .In(METAL);
    scope += Cylinder(0.02f, 0.02f, 0.005f, 18)
                 .Turned({0, 0, 90})
                 .Moved({side * 0.076f, HEAD + 0.115f, 0})
                 .Colored(TEAL);
  }
  // The barrel, from the eyepiece to the lens, along y.
  Shape barrel =
      Lathe({{0, -0.33f},       {0.018f, -0.33f}, {0.024f, -0.322f}, {0.024f, -0.3f},   {0.015f, -0.292f},
             {0.015f, -0.262f}, {0.03f, -0.258f}, {0.03f, -0.17f},   {0.043f, -0.164f}, {0.045f, -0.15f},
             {0.045f, -0.1f},   {0.045f, 0.035f}, {0.045f, 0.17f},   {0.045f, 0.22f},   {0.054f, 0.228f},
             {0.056f, 0.24f},   {0.056f, 0.345f}, {0.05f, 0.35f},    {0.047f, 0.33f},   {0, 0.335f}},
            32)
          .Colored(BRASS)
          .In(METAL)
          .Painted([](Vec3 p) { return std::abs(p.y - 0.035f) - 0.16f; }, TEAL, GLOSSY)
          .Painted([](Vec3 p) { return std::max(0.325f - p.y, std::hypot(p.x, p.z) - 0.0465f); },
                   Hex(0x9FD8F5), GLOSSY)
          .Painted([](Vec3 p) { return p.y + 0.3f; }, SLATE, SATIN);
  for (const float y : {-0.06f, 0.06f})
    barrel += Ring(0.047f, 0.007f, 30).Moved({0, y, 0}).Colored(BRASS).In(METAL);
  // Stars are set into it.
  for (int i = 0; i < 7; ++i)
    barrel += Ball({0.0055f, 0.0055f, 0.0025f}, 8)
                  .Moved({0, 0, 0.0455f})
                  .Turned({0, 97 * static_cast<float>(i), 0})
                  .Moved({0, 0.085f + 0.014f * static_cast<float>(i), 0})
                  .Colored(GOLD)
                  .In(METAL);
  // The finder on top.
  barrel += Cylinder(0.013f, 0.15f, 0.003f, 16).Moved({0, -0.07f, -0.072f}).Colored(BRASS).In(METAL);
  // The brackets reach from z -0.068 to -0.038, into both finder and barrel. The finder is on the
  // -z side because the barrel's later turn brings that side to the top.
  for (const float y : {-0.11f, -0.03f})
    barrel += Box({0.01f, 0.012f, 0.03f}, 0.002f).Moved({0, y, -0.053f}).Colored(SLATE);
  barrel += Cylinder(0.015f, 0.012f, 0.003f, 14)
                .Turned({0, 0, 90})
                .Moved({0.037f, -0.21f, 0})
                .Colored(GOLD)
                .In(METAL);
  // Turning comes before moving, so the tilt is about the barrel's own origin and not a point on
  // the ground. At 52 degrees from upright it points 38 degrees above level.
  scope += barrel.Turned({52, 0, 0}).Moved({0, HEAD + 0.115f, 0});
  Model prop = Prop(package, scope);
  Finished(prop, package);
}

// This has to stay below EMBER and FLAME, which its maker uses, since objects in one file are
// built in written order.
const Adds CAMP_FIRE("Camp_fire", &MakeCampFire);
const Adds TELESCOPE("Telescope", &MakeTelescope);

}  // namespace

}  // namespace sculptor
