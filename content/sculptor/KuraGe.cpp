// Kura_ge: a girl of the deep sea, under a jellyfish that won't leave her head.
#include "content/sculptor/KuraGe.h"

#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::kura_ge {

namespace {

// Builds the model of a girl with a jellyfish or a starfish on her head and writes it, with her
// poses, to a package. MakeKuraGe adds the bones of body and ribbons first, then attaches the
// builders' shapes to them; faces and hats are swaps, and lantern and shell are parts for either
// hand. What belongs to the head is made around the origin and brought into place by Worn, while
// trunk, skirt and shoes are made where they are worn. Regions are functions of a point that are
// negative inside.
constexpr Color SKIN = Hex(0xFFE9DD);
constexpr Color HAIR = Hex(0xD9F7EF);
constexpr Color HAIR_DEEP = Hex(0x3FA9BD);
constexpr Color NAVY = Hex(0x2B3476);
constexpr Color LILAC = Hex(0xCDB4F4);
constexpr Color PINK = Hex(0xFF9FCB);
constexpr Color PEARL = Hex(0xFFF7EE);
constexpr Color GOLD = Hex(0xF2C879);
constexpr Color LIGHT = Hex(0xC8FFF4);

const Finish JELLY{"Jelly", 0.5f, 0, Hex(0xB58ABF), 0.46f, true, false, nullptr, 0};
const Finish VEIL{"Veil", 0.5f, 0, Hex(0x34405E), 0.56f, true, false, nullptr, 0};
const Finish GLASS{"Glass", 0.85f, 0, Hex(0x0C2A30), 0.3f, true};
const Finish GLOW{"Glow", 0.6f, 0, Hex(0x4FBFB4)};
const Finish PINK_GLOW{"PinkGlow", 0.6f, 0, Hex(0x8A3F6A)};

constexpr float HEAD_SIZE = 0.78f;
constexpr Vec3 SKULL{0, 0.825f, 0};
Vec3 Worn(Vec3 place) {
  return SKULL + place * HEAD_SIZE;
}
// Scaling must come before moving, or the height of SKULL would shrink as well and the head would
// sink into the body.
Shape Worn(const Shape& shape) {
  return shape.Scaled(HEAD_SIZE).Moved(SKULL);
}

// ---- Head -----------------------------------------------------------------------------------

const std::vector<Lock> LOCKS = {
    // behind
    {180, 0.08f, -0.212f, 0, 0.006f},
    {150, 0.074f, -0.205f, 8, 0.012f},
    {-150, 0.074f, -0.205f, -8, 0.012f},
    {120, 0.068f, -0.175f, 8, 0.016f},
    {-120, 0.068f, -0.175f, -8, 0.016f},
    {165, 0.05f, -0.155f, 6, 0.016f, 0.016f},
    {-165, 0.05f, -0.155f, -6, 0.016f, 0.016f},
    {92, 0.062f, -0.165f, 4, 0.012f},
    {-92, 0.062f, -0.165f, -4, 0.012f},
    // beside the face, turned in at the chin
    {70, 0.05f, -0.15f, 10, -0.012f, 0.002f},
    {-70, 0.05f, -0.15f, -10, -0.012f, 0.002f},
    {57, 0.036f, -0.12f, 12, 0.0f, 0.006f},
    {-57, 0.036f, -0.12f, -12, 0.0f, 0.006f},
    // over the brow, in an even arch
    {45, 0.044f, -0.012f, 14, 0.004f, 0.002f},
    {-45, 0.044f, -0.012f, -14, 0.004f, 0.002f},
    {27, 0.046f, 0.022f, 10, 0.006f, 0.007f},
    {-27, 0.046f, 0.022f, -10, 0.006f, 0.007f},
    {10, 0.042f, 0.036f, 4, 0.008f, 0.011f},
    {-10, 0.042f, 0.036f, -4, 0.008f, 0.011f}};

Shape Hair() {
  Shape hair = HairCap();
  for (const Lock& lock : LOCKS) hair += HairLock(lock);
  return hair
      .Colored([](const Corner& corner) {
        // Pale above 0.06 and deep from -0.18 downwards. These heights are in the head's own
        // measure, so the colour has to be set before Worn.
        return Mixed(HAIR, HAIR_DEEP, std::clamp((0.06f - corner.position.y) / 0.24f, 0.0f, 1.0f));
      })
      .In(GLOSSY);
}

// The jellyfish: a clear bell with four rings of light in it, a frilled rim and pearls.
constexpr int LAPPETS = 16;
float Ripple(Vec3 p) {  // 1 in the middle of each lappet, 0 between them
  // A full turn gives 16 peaks, the first straight in front, with zeros halfway between them, at
  // 11.25 degrees and so on.
  return std::abs(std::cos(std::atan2(p.x, p.z) * LAPPETS / 2));
}

// On the bell, from its top (0) to its rim (1).
Vec2 BellAt(float part) {
  // The angle ends at 1.72, past a quarter turn, so the rim hangs below the widest place. Width is
  // held from there on instead of shrinking, and the sixth power flares the last stretch: the rim
  // has a radius of 0.288 at a height of 0.051.
  const float angle = part * 1.72f;
  return {0.258f * std::pow(std::sin(std::min(angle, 1.5708f)), 0.92f) + 0.03f * std::pow(part, 6.0f),
          0.085f + 0.23f * std::cos(angle)};
}
Vec3 OnBell(float part, float degrees, float above = 0) {
  // The slope is taken from two points close by on either side, so part must be at least 0.01.
  // Turning it by a quarter gives the way out of the bell, so a positive above lies outside and a
  // negative one inside.
  const Vec2 at = BellAt(part), way = glm::normalize(BellAt(part + 0.01f) - BellAt(part - 0.01f));
  const Vec2 out = at + Vec2(-way.y, way.x) * above;
  // 0 degrees is straight in front and 90 is at positive x.
  return {out.x * std::sin(glm::radians(degrees)), out.y, out.x * std::cos(glm::radians(degrees))};
}

Shape JellyHat() {
  std::vector<Vec2> profile;
  constexpr int ROWS = 20;
  for (int i = ROWS; i >= 0; --i)
    profile.push_back(i == 0 ? Vec2(0, BellAt(0).y) : BellAt(static_cast<float>(i) / ROWS));
  Shape bell = Lathe(profile, 64)
                   .Bent([](Vec3 p) {
                     // Nothing bends above 0.15, and the effect is full at 0.04. In the middle of
                     // a lappet the rim is up to 3 percent wider and hangs up to 0.024 lower; the
                     // square lets the drop begin gently.
                     const float down = std::clamp((0.15f - p.y) / 0.11f, 0.0f, 1.0f);
                     const float wide = 1 + 0.03f * down * Ripple(p);
                     return Vec3(p.x * wide, p.y - 0.024f * down * down * Ripple(p), p.z * wide);
                   })
                   .Colored([](const Corner& corner) {
                     const float down = std::clamp((0.3f - corner.position.y) / 0.25f, 0.0f, 1.0f);
                     return Mixed(Hex(0xA89AA4), Mixed(Hex(0xB06A90), Hex(0x8A78A8), 0.4f), down);
                   })
                   .In(JELLY);
  for (int i = 0; i < 4; ++i) {  // four horseshoes of light below the skin, open outwards
    std::vector<Vec3> ring;
    // Eleven points from -135 to 135 degrees leave a quarter of the ring open. In the middle part
    // is 0.25, at the ends about 0.455, so the gap faces the rim.
    for (int k = -5; k <= 5; ++k) {
      const float angle = glm::radians(27.0f * static_cast<float>(k));
      ring.push_back(OnBell(0.37f - 0.12f * std::cos(angle),
                            90.0f * static_cast<float>(i) + 26 * std::sin(angle), -0.016f));
    }
    bell += Tube(ring, 0.0085f, 8, 2).Colored(PINK).In(PINK_GLOW);
  }
  for (int i = 0; i < LAPPETS; ++i) {
    // Fine threads run down to a pearl between two lappets.
    const float degrees = 360.0f / LAPPETS * (static_cast<float>(i) + 0.5f);
    // The thread runs at an angle where Ripple is 0. The bell isn't bent there, so OnBell still
    // meets its skin although it knows nothing of the bend.
    std::vector<Vec3> thread;
    for (const float part : {0.66f, 0.75f, 0.84f, 0.93f, 1.0f})
      thread.push_back(OnBell(part, degrees, 0.001f));
    bell += Tube(thread, 0.0018f, 6, 2).Colored(PEARL);
    bell += Ball(Vec3(0.0095f), 12).Moved(thread.back()).Colored(PEARL).In(GLOSSY);
  }
  // Bell, lights and threads are tilted together, so this has to follow all that is added above.
  return bell.Turned({-9, 0, 0}).Moved({0, -0.004f, -0.008f});
}

// A starfish and a shell, for days on land.
Shape SeaStar(float radius) {
  // One arm, pointing up and tapering to its end; the star is five copies of it, turned 72 degrees
  // apart.
  std::vector<Station> arm{{{0, 0, 0}, {radius * 0.34f, radius * 0.26f}},
                           {{0, radius * 0.5f, 0}, {radius * 0.24f, radius * 0.2f}},
                           {{0, radius, 0}, {radius * 0.1f, radius * 0.09f}}};
  Shape star;
  for (int i = 0; i < 5; ++i) {
    Shape one = Tube(arm, 12, 3);
    // Three knobs sit at 0.24, 0.48 and 0.72 of the arm's length. They come less and less far
    // forward, as the arm gets thinner.
    for (int k = 1; k < 4; ++k)
      one += Ball(Vec3(radius * 0.055f), 8)
                 .Moved({0, radius * 0.24f * static_cast<float>(k),
                         radius * (0.24f - 0.045f * static_cast<float>(k))})
                 .Tinted(Hex(0xFFE9D8));
    star += one.Turned({0, 0, 72 * static_cast<float>(i)});
  }
  return star;
}
// Colour and turns apply to the star alone; the two pearls are set directly at their places beside
// it.
Shape StarClip() {
  return SeaStar(0.07f)
             .Colored(Hex(0xFF9C86))
             .In(SATIN)
             .Turned({-22, 0, 14})
             .Turned({0, 38, 0})
             .Moved({0.118f, 0.125f, 0.125f}) +
         Ball(Vec3(0.017f), 14).Moved({0.172f, 0.062f, 0.1f}).Colored(PEARL).In(GLOSSY) +
         Ball(Vec3(0.012f), 14).Moved({0.187f, 0.036f, 0.086f}).Colored(PEARL).In(GLOSSY);
}

// ---- Ribbons that hang behind the ears -------------------------------------------------------

constexpr int RIBBON_COUNT = 4;
// The first point is fixed to the head and so goes through Worn; the others are places on the
// body. Five points make four bones, and the last one only marks the end.
const Vec3 RIBBON[RIBBON_COUNT + 1] = {Worn({0.17f, 0.02f, -0.1f}),
                                       {0.168f, 0.755f, -0.105f},
                                       {0.178f, 0.665f, -0.112f},
                                       {0.186f, 0.575f, -0.112f},
                                       {0.196f, 0.47f, -0.1f}};
// The first name has no number, and the second is Ribbon2.
std::string RibbonName(int index) {
  return index == 0 ? "Ribbon" : "Ribbon" + std::to_string(index + 1);
}

// A frilled arm of the jellyfish: a core with a wavy veil on both sides.
Shape Ribbon() {
  std::vector<Station> core, veil;
  for (int i = 0; i <= RIBBON_COUNT; ++i) {
    const float part = static_cast<float>(i) / RIBBON_COUNT;
    core.push_back({RIBBON[i], Vec2(0.0095f - 0.0055f * part)});
    // The veil is 0.019 wide at the top, widest near the middle at 0.036 and 0.012 at the end, but
    // just 0.0015 thick.
    veil.push_back({RIBBON[i], {0.032f * std::sin(0.5f + 2.4f * part) + 0.004f, 0.0015f}});
  }
  const auto color = [](const Corner& corner) {
    return Mixed(PINK, Hex(0x9FE8F2), std::clamp((0.8f - corner.position.y) / 0.3f, 0.0f, 1.0f));
  };
  const Vec3 up(1, 0, 0.6f);
  Shape shape = Tube(core, 10, 5).Colored(color).In(GLOSSY);
  // The veil gets 18 steps where the core gets 5, as its folds need enough corners to show.
  shape += Tube(veil, 14, 18, up)
               .Bent([](Vec3 p) {
                 // Folds get deeper towards the edge.
                 float nearest = 1;
                 for (int i = 0; i < RIBBON_COUNT; ++i) {
                   const Vec3 way = RIBBON[i + 1] - RIBBON[i];
                   // The nearest point on this piece of the core, held between its two ends.
                   const float t = std::clamp(glm::dot(p - RIBBON[i], way) / glm::dot(way, way), 0.0f, 1.0f);
                   nearest = std::min(nearest, glm::length(p - RIBBON[i] - way * t));
                 }
                 // On the core the shift is zero, so the veil stays attached; at an edge 0.036
                 // away it reaches 0.018. The direction is nearly square to the veil's flat side,
                 // and a fold repeats about every 0.065 of height.
                 return p + Vec3(0.6f, 0, -0.8f) * (nearest * 0.5f * std::sin(p.y * 96));
               })
               .Colored(color)
               .In(VEIL);
  return shape + Ball(Vec3(0.015f), 14).Moved(RIBBON[0]).Colored(PEARL).In(GLOSSY);
}

// ---- Body -----------------------------------------------------------------------------------

Shape Trunk() {
  // Hips, waist, chest, shoulders and neck go into one field and become one skin, which can then
  // bend across four bones.
  const Where body =
      Flow(0.022f, {EggAt({0, 0.472f, -0.002f}, {0.062f, 0.05f, 0.05f}),
                    Limb({0, 0.49f, 0}, 0.04f, {0, 0.56f, 0}, 0.038f),
                    EggAt({0, 0.594f, 0.001f}, {0.054f, 0.05f, 0.042f}),
                    Limb({-0.052f, 0.632f, -0.002f}, 0.0205f, {0.052f, 0.632f, -0.002f}, 0.0205f),
                    Limb({0, 0.63f, 0}, 0.024f, {0, 0.71f, 0}, 0.0205f)});
  // The neckline has the form of a shell, in front and behind.
  const auto dress = [](Vec3 p) { return p.y - 0.622f - 0.014f * std::abs(std::sin(p.x * 62)); };
  // The edge of the dress moves between 0.622 and 0.636, with a low point in the middle of the
  // chest. The front panel is painted after the navy, or it would be covered.
  return Skin(body, 0.0105f)
      .Colored(SKIN)
      .Painted(dress, NAVY)
      .Painted(
          [=](Vec3 p) {
            // The panel is 0.0125 wide to each side up to a height of 0.53 and then opens: at 0.6
            // it is 0.0279. The larger of the two keeps it below the neckline.
            return std::max(dress(p), std::abs(p.x) - 0.0125f - 0.22f * std::max(p.y - 0.53f, 0.0f));
          },
          Hex(0x4C5BB0))
      .Lined(dress, 0.004f, GOLD);
}

Shape Jewels() {
  Shape jewels;
  // The chest recedes below 0.58, so the lowest two pearls are set 0.002 further in.
  for (const float y : {0.6f, 0.572f, 0.544f})
    jewels += Ball(Vec3(0.0062f), 12).Moved({0, y, y > 0.58f ? 0.0435f : 0.0415f}).Colored(PEARL).In(GLOSSY);
  // Pearls around the neck, the middle one with light.
  for (int i = 0; i < 14; ++i) {
    const float angle = glm::radians(360.0f / 14 * static_cast<float>(i));
    // Zero behind, so the string lies level there; towards the front it sinks by up to 0.007 and
    // comes forward by 0.002.
    const float front = std::max(std::cos(angle), 0.0f);
    jewels += Ball(Vec3(i == 0 ? 0.0075f : 0.0044f), 10)
                  .Moved({std::sin(angle) * 0.0275f, 0.661f - 0.007f * front,
                          std::cos(angle) * (0.0275f + 0.002f * front)})
                  .Colored(i == 0 ? LIGHT : PEARL)
                  .In(i == 0 ? GLOW : GLOSSY);
  }
  return jewels;
}

Shape Sleeve() {  // a small bell around the shoulder
  const Vec3 way = BUILD.elbow - BUILD.shoulder;
  // The outline runs downwards from the closed top. Flipping y makes it grow towards the open hem,
  // so that Aimed can point the hem at the elbow.
  return Lathe({{0, 0.02f},
                {0.018f, 0.017f},
                {0.03f, 0.006f},
                {0.036f, -0.012f},
                {0.037f, -0.028f},
                {0.042f, -0.042f}},
               32)
             .Scaled({1, -1, 1})
             .Bent([](Vec3 p) {
               // y is 0 near the shoulder and 0.042 at the hem by now, so the eight folds grow
               // from nothing to 7 percent.
               const float down = std::clamp(p.y / 0.042f, 0.0f, 1.0f);
               const float wide = 1 + 0.07f * down * std::cos(std::atan2(p.x, p.z) * 8);
               return Vec3(p.x * wide, p.y, p.z * wide);
             })
             .Aimed(BUILD.shoulder + glm::normalize(way) * 0.004f, BUILD.elbow)
             .Colored([](const Corner& corner) {
               return Mixed(Hex(0xFFF4FF), LILAC,
                            std::clamp((0.65f - corner.position.y) / 0.05f, 0.0f, 1.0f));
             })
             .In(VEIL) +
         Ring(0.0185f, 0.0035f, 20)
             .Aimed(glm::mix(BUILD.shoulder, BUILD.elbow, 0.55f), BUILD.elbow)
             .Colored(GOLD)
             .In(METAL);
}

// A bell like that of her hat, over a shorter frill.
Shape Skirt() {
  constexpr float TOP = 0.512f;
  // Both layers come from here and differ in length, width and the number and depth of their
  // folds.
  const auto layer = [](float length, float wide, float ripples, float folds) {
    std::vector<Vec2> profile;
    for (int i = 0; i <= 10; ++i) {
      const float down = static_cast<float>(i) / 10;
      profile.emplace_back(0.044f + wide * std::pow(std::sin(down * 1.45f), 0.8f),
                           TOP - length * std::pow(down, 1.25f));
    }
    // The rows were reckoned from the waist down; Lathe gets them from the hem up, like the bell
    // of the hat.
    std::reverse(profile.begin(), profile.end());
    return Lathe(profile, 96).Bent([=](Vec3 p) {
      // The outline's rows are gone by now, so the way down is found again from the height and
      // held between 0 and 1.
      const float down = std::clamp((TOP - p.y) / length, 0.0f, 1.0f), angle = std::atan2(p.x, p.z);
      const float out = 1 + folds * down * std::cos(angle * ripples);
      // Where a fold stands out it also hangs lower. The 0.96 flattens the skirt a little from
      // front to back, as Belt does too.
      return Vec3(p.x * out, p.y - 0.012f * down * down * std::cos(angle * ripples), p.z * out * 0.96f);
    });
  };
  Shape skirt = layer(0.16f, 0.125f, 12, 0.045f)
                    .Colored([](const Corner& corner) {
                      const float down = std::clamp((TOP - corner.position.y) / 0.16f, 0.0f, 1.0f);
                      return Mixed(Mixed(PINK, LILAC, 0.6f), Hex(0x8CE9F2), down);
                    })
                    .In(VEIL);
  // The inner layer has 14 folds against 12 outside, so the two don't run in step.
  skirt += layer(0.1f, 0.078f, 14, 0.09f)
               .Colored([](const Corner& corner) {
                 return Mixed(NAVY, Hex(0x6A7BE0), std::clamp((TOP - corner.position.y) / 0.1f, 0.0f, 1.0f));
               })
               .In(VEIL);
  for (int i = 0; i < 12; ++i) {  // lights along the hem
    const float angle = glm::radians(30.0f * static_cast<float>(i));
    // Lights sit every 30 degrees, where the twelve outer folds stand out furthest. Width, fold
    // depth and hem height, 0.16 + 0.012 = 0.172 below TOP, repeat the numbers of the outer layer
    // and must change with it.
    const float out = 0.044f + 0.125f * std::pow(std::sin(1.45f), 0.8f);
    const Vec3 hem =
        Vec3(std::sin(angle), 0, std::cos(angle) * 0.96f) * (out * 1.045f) + Vec3(0, TOP - 0.172f, 0);
    skirt += Ball(Vec3(0.008f), 10).Moved(hem).Colored(LIGHT).In(GLOW);
  }
  return skirt;
}

// The ring is a little wider than the top of the skirt, 0.0465 against 0.044, and covers the seam
// at the waist.
Shape Belt() {
  return Ring(0.0465f, 0.0055f, 32).Scaled({1, 1, 0.96f}).Moved({0, 0.511f, 0}).Colored(GOLD).In(METAL) +
         SeaStar(0.02f).Moved({0, 0.511f, 0.05f}).Colored(GOLD).In(METAL);
}

// Trousers are everything above 0.418. The stocking's edge waves by 0.008 around 0.205, six times
// around the leg, and the line at the edge needs the same formula as the colour.
Shape Leg() {
  return SoftLeg(BUILD, 0.034f)
      .Colored(SKIN)
      .Painted([](Vec3 p) { return 0.418f - p.y; }, NAVY)  // short trousers
      .Painted([](Vec3 p) { return p.y - 0.205f - 0.008f * std::cos(std::atan2(p.x - 0.043f, p.z) * 6); },
               Hex(0xE8F3FF))
      .Lined([](Vec3 p) { return p.y - 0.205f - 0.008f * std::cos(std::atan2(p.x - 0.043f, p.z) * 6); },
             0.004f, HAIR_DEEP);
}

Shape Shoe() {
  const Vec3 a = BUILD.ankle;
  // The toe alone would reach 0.018 - 0.021, or 0.003 below the ground. The second field cuts it
  // off at 0, which gives a flat sole.
  const Where shoe =
      Inside(Flow(0.022f, {Limb(a + Vec3(0, 0.004f, 0), 0.018f, a + Vec3(0, -0.03f, -0.002f), 0.02f),
                           EggAt({a.x + 0.001f, 0.018f, a.z + 0.034f}, {0.0235f, 0.021f, 0.04f})}),
             Before({0, 0.0f, 0}, {0, 1, 0}), 0.005f);
  const auto low = [=](Vec3 p) {
    // The edge climbs to the heel and dips to the toe: 0.02 behind the ankle it is at 0.037, and
    // 0.04 in front of it at 0.0276.
    return p.y - 0.03f - 0.35f * std::max(-(p.z - a.z), 0.0f) + 0.12f * std::max(p.z - a.z - 0.02f, 0.0f);
  };
  // The gold sole comes after the navy, as the lower 0.0065 belong to both regions.
  return Skin(shoe, 0.0085f)
             .Colored(Hex(0xE8F3FF))
             .Painted(low, NAVY)
             .Painted([](Vec3 p) { return p.y - 0.0065f; }, GOLD)
             .Lined(low, 0.0035f, GOLD) +
         Ball(Vec3(0.0075f), 12).Moved({a.x + 0.001f, 0.034f, a.z + 0.048f}).Colored(PEARL).In(GLOSSY) +
         Ring(0.0195f, 0.0035f, 20).Moved(a + Vec3(0, 0.012f, 0)).Colored(GOLD).In(METAL);
}

// ---- What she holds --------------------------------------------------------------------------

// A crook, as anglerfish carry before them. The lantern hangs from it on a bone of its own.
constexpr Vec3 HOOK{0, 0.292f, 0.105f};

// The shaft passes through the origin and ends at HOOK, which also places the lantern and its
// bone, so all three move together.
Shape Crook() {
  return Tube(std::vector<Station>{{{0, -0.2f, 0}, Vec2(0.0055f)},
                                   {{0, 0.0f, 0}, Vec2(0.0068f)},
                                   {{0, 0.2f, 0}, Vec2(0.0065f)},
                                   {{0, 0.3f, 0.012f}, Vec2(0.006f)},
                                   {{0, 0.348f, 0.055f}, Vec2(0.0055f)},
                                   {{0, 0.34f, 0.098f}, Vec2(0.005f)},
                                   {HOOK, Vec2(0.0045f)}},
              12, 5)
             .Colored(NAVY)
             .In(GLOSSY) +
         Ball(Vec3(0.0105f), 14).Moved({0, -0.205f, 0}).Colored(PEARL).In(GLOSSY) +
         Ring(0.007f, 0.004f, 16).Moved({0, 0.06f, 0}).Colored(GOLD).In(METAL) +
         Ring(0.007f, 0.004f, 16).Moved({0, 0.2f, 0}).Colored(GOLD).In(METAL) +
         SeaStar(0.024f).Turned({0, 90, 0}).Moved({0.006f, 0.327f, 0.027f}).Colored(PINK);
}
Shape Lantern() {  // below the hook
  // From the inside out: a light of radius 0.021, the swimmers at 0.034, glass at 0.048 and the
  // frame at 0.0495.
  Shape lantern = Ball(Vec3(0.048f), 28).Colored(LIGHT).In(GLASS);
  lantern += Ball(Vec3(0.021f), 18).Colored(Hex(0xFFF2B8)).In(GLOW);
  for (int i = 0; i < 5; ++i) {  // what swims around the light
    const float angle = glm::radians(72.0f * static_cast<float>(i));
    lantern += Ball(Vec3(0.0035f), 8)
                   .Moved({0.034f * std::sin(angle), 0.012f * std::cos(angle * 2), 0.034f * std::cos(angle)})
                   .Colored(PINK)
                   .In(PINK_GLOW);
  }
  Shape frame;
  // One ring is set upright twice, the second time a quarter turn on; a third lies flat around the
  // middle.
  for (const float turn : {0.0f, 90.0f})
    frame += Ring(0.0495f, 0.0032f, 40).Turned({90, 0, 0}).Turned({0, turn, 0});
  frame += Ring(0.0495f, 0.0032f, 40);
  frame += Cylinder(0.017f, 0.012f, 0.003f, 20).Moved({0, 0.051f, 0}) +
           Cylinder(0.014f, 0.01f, 0.003f, 20).Moved({0, -0.051f, 0}) +
           Ring(0.0095f, 0.0026f, 20).Turned({90, 0, 0}).Moved({0, 0.065f, 0});
  lantern += frame.Colored(GOLD).In(METAL);
  lantern +=
      Tube({{0, -0.058f, 0}, {0.002f, -0.08f, 0.002f}, {-0.002f, -0.105f, 0}}, 0.0028f, 6, 3).Colored(PINK);
  // The loop on top is first brought to the origin, so that it stays there when the lantern grows
  // by 1.2, and only then goes to the hook.
  return lantern.Moved({0, -0.076f, 0}).Scaled(1.2f).Moved(HOOK);
}

// Whoever holds it to an ear hears the sea; it lies in the hand with its opening to the cheek.
Shape Shell() {
  // The outline begins and ends at the axis, which closes the shell at both tips.
  Shape shell =
      Lathe({{0, -0.062f},
             {0.014f, -0.058f},
             {0.027f, -0.042f},
             {0.036f, -0.02f},
             {0.037f, 0},
             {0.031f, 0.02f},
             {0.023f, 0.038f},
             {0.015f, 0.054f},
             {0.008f, 0.068f},
             {0.002f, 0.08f},
             {0, 0.082f}},
            36)
          .Bent([](Vec3 p) {  // its turns
            // The angle moves on with height, which winds the ridge into a spiral. At y 0.06 it
            // has moved on by 260 * 0.08 * 1.24 = 25.8, about four turns, and it winds closer
            // towards the tip.
            const float turn =
                std::atan2(p.x, p.z) + 260 * std::max(p.y + 0.02f, 0.0f) * (1 + 4 * std::max(p.y, 0.0f));
            // At -0.02 both forms give the same width, so no step shows where the spiral begins.
            const float wide =
                p.y > -0.02f ? 1 + 0.16f * std::sin(turn) : 1 + 0.16f * std::sin(std::atan2(p.x, p.z));
            return Vec3(p.x * wide, p.y, p.z * wide);
          })
          .Colored([](const Corner& corner) {
            // The weight is 0.3 at the middle, 0 from about -0.033 downwards and 1 near the upper
            // tip.
            return Mixed(Hex(0xFFE3D2), Hex(0xFF9C86), std::clamp(0.3f + corner.position.y * 9, 0.0f, 1.0f));
          })
          .In(GLOSSY);
  for (int i = 0; i < 6; ++i) {  // a crown of blunt thorns
    const float angle = glm::radians(60.0f * static_cast<float>(i));
    // The thorns lean up a little. They start 0.03 from the axis and end blunt at 0.047.
    const Vec3 way(std::sin(angle), 0.35f, std::cos(angle));
    shell += Tube(std::vector<Station>{{way * 0.03f, Vec2(0.008f)}, {way * 0.047f, Vec2(0.002f)}}, 10, 3)
                 .Colored(PEARL)
                 .In(GLOSSY);
  }
  return shell + Ball({0.011f, 0.03f, 0.007f}, 18).Moved({0, -0.026f, 0.037f}).Colored(PINK).In(GLOSSY);
}

// ---- All together ---------------------------------------------------------------------------

void MakeKuraGe(const std::filesystem::path& package) {
  Figure figure(package.filename());
  // The body's bones must be there before the ribbons, whose first bone hangs on Head.
  AddBody(figure, BUILD);
  std::vector<std::string> ribbon;
  for (int i = 0; i < RIBBON_COUNT; ++i) {
    // One call makes the bone on both sides. Each hangs on the one before, and the names are kept
    // in order for the soft pair below.
    figure.BonePair(RibbonName(i), i == 0 ? "Head" : RibbonName(i - 1), RIBBON[i],
                    BallJoint("ETC", "ROT", 75, 45, i % 2 == 0 ? 10 : 11));
    ribbon.push_back(RibbonName(i));
  }

  static const FaceColors COLORS{SKIN,          Hex(0xFF86A4), Hex(0x3B2F8F), Hex(0xF08AD0),
                                 Hex(0x2B2A55), Hex(0x5FAFC0), Hex(0xB0456A)};
  static const Finish FACES[] = {
      Face("Face_smile", Mood::Smile, COLORS), Face("Face_happy", Mood::Happy, COLORS),
      Face("Face_dreamy", Mood::Dreamy, COLORS), Face("Face_asleep", Mood::Asleep, COLORS)};
  // One face shape is shared by all moods, and the finish alone tells them apart.
  const Shape face = Worn(FaceShape());
  figure.Section("Head", Worn(Hair()));
  for (const Finish& finish : FACES) figure.Swap("Face", finish.name, "Head", face.In(finish));
  // Both hats are in one group, as one takes the place of the other.
  figure.Swap("Hat", "Hat_jelly", "Head", Worn(JellyHat()));
  figure.Swap("Hat", "Hat_star", "Head", Worn(StarClip()));

  // The trunk's skin is shared among four bones, while the jewels stay hard on the chest.
  figure.SoftSections({"Hips", "Waist", "Chest", "Neck"}, Trunk(), 0.02f);
  figure.Section("Chest", Jewels());
  figure.Section("Hips", Belt());
  // These are the bones added in the loop above, from the head down.
  figure.SoftPair(ribbon, Ribbon(), 0.03f);
  figure.SoftPair({"Arm", "Elbow", "Hand"}, SoftArm(BUILD, 0.0185f).Colored(SKIN), 0.016f);
  AddFingers(figure, BUILD, SKIN);
  figure.SectionPair("Arm", Sleeve());
  figure.SoftPair({"Thigh", "Knee"}, Leg(), 0.025f);
  figure.SectionPair("Foot", Shoe());
  AddSkirt(figure, Skirt(), 0.51f, 0.045f);

  AddGrips(figure, BUILD);
  // The node is kept because the lantern gets a bone of its own on it. It can then swing from the
  // hook while the crook is held still.
  Node& crook = figure.Part("Lantern", "Deep_lantern", {"R_Hand", "L_Hand"}, Crook());
  figure.PartBone(crook, "Light", HOOK, Lantern());
  figure.Part("Shell", "Sea_shell", {"R_Hand", "L_Hand"}, Shell());
  figure.Write(package);
  WritePoses(figure, package);
}

// Hands the name and the builder to Adds when the program sets up its globals.
const Adds KURA_GE("Kura_ge", &MakeKuraGe);

}  // namespace

}  // namespace sculptor::kura_ge
