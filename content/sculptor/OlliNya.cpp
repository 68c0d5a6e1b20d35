// Olli_nya: a skater of the city at night, in a hoodie with ears.
#include "content/sculptor/OlliNya.h"

#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::olli_nya {

namespace {

constexpr Color SKIN = Hex(0xFBD7BC);
constexpr Color HAIR = Hex(0xFFA04E);
constexpr Color HAIR_TIPS = Hex(0xFF5577);
constexpr Color VIOLET = Hex(0x7656DC);
constexpr Color VIOLET_DEEP = Hex(0x5A3EBB);
constexpr Color INK = Hex(0x2E2654);
constexpr Color LIME = Hex(0xDDFB4C);
constexpr Color WHITE = Hex(0xFFF9F0);
constexpr Color CORAL = Hex(0xFF6F7F);

// CLOTH, HOOD_CLOTH and LINING differ only in their names and in the last number, which falls from
// 0.5 to 0.15 and 0.1 for cloth that lies under something else.
const Finish CLOTH{"Cloth", 0.16f, 0, {0, 0, 0, 0}, 1, true, false, nullptr, 0.5f};
const Finish HOOD_CLOTH{"HoodCloth", 0.16f, 0,       {0, 0, 0, 0}, 1,
                        true,        false, nullptr, 0.15f};                           // below headphones
const Finish LINING{"Lining", 0.16f, 0, {0, 0, 0, 0}, 1, true, false, nullptr, 0.1f};  // shows in gaps only
const Finish STRANDS{"Strands", 0.6f, 0, {0, 0, 0, 0}, 1, false, false, nullptr, 0.15f};
const Finish NEON{"Neon", 0.6f, 0, Hex(0x66751C)};

constexpr float HEAD_SIZE = 0.78f;
constexpr Vec3 SKULL{0, 0.818f, 0};
// What sits on the head is modelled around the origin and comes through here on its way to the
// figure. Scaling has to come before moving, or the height of the skull would shrink too: a point
// at y = 0.1 ends at 0.078 + 0.818 = 0.896. HoodDown and PhonesNeck are already built at the
// height of the chest and must not pass through.
Shape Worn(const Shape& shape) {
  return shape.Scaled(HEAD_SIZE).Moved(SKULL);
}

// ---- Head -----------------------------------------------------------------------------------

const std::vector<Lock> LOCKS = {
    // behind, short and ragged
    {180, 0.07f, -0.185f, 6, 0.006f},
    {152, 0.066f, -0.2f, 8, 0.01f},
    {-152, 0.066f, -0.178f, -8, 0.01f},
    {122, 0.062f, -0.172f, 8, 0.01f},
    {-122, 0.062f, -0.19f, -8, 0.01f},
    {166, 0.046f, -0.15f, 6, 0.01f, 0.01f},
    {-166, 0.046f, -0.16f, -6, 0.01f, 0.01f},
    {94, 0.06f, -0.165f, 4, 0.006f},
    {-94, 0.06f, -0.155f, -4, 0.006f},
    // beside the face
    {72, 0.048f, -0.16f, 10, -0.006f, 0.002f},
    {-72, 0.048f, -0.14f, -10, -0.006f, 0.002f},
    {58, 0.034f, -0.13f, 12, 0.002f, 0.005f},
    {-58, 0.034f, -0.105f, -12, 0.002f, 0.005f},
    // all of the fringe blows to one side
    {46, 0.042f, -0.02f, 30, 0.004f, 0.002f},
    {-46, 0.04f, -0.01f, 2, 0.004f, 0.002f},
    {29, 0.044f, 0.012f, 30, 0.005f, 0.005f},
    {-30, 0.04f, 0.03f, 4, 0.005f, 0.006f},
    {11, 0.044f, 0.03f, 28, 0.006f, 0.009f},
    {-11, 0.042f, 0.02f, 16, 0.006f, 0.011f}};

// Cap and locks are joined first and coloured as one, so the change of colour runs on from the cap
// into every lock.
Shape Hair() {
  Shape hair = HairCap();
  for (const Lock& lock : LOCKS) hair += HairLock(lock);
  return hair
      .Colored([](const Corner& corner) {
        // The heights are those before Worn. Hair at 0.02 and above is plain HAIR, at -0.18 and
        // below it is all HAIR_TIPS, and at -0.08 it is half of each.
        return Mixed(HAIR, HAIR_TIPS, std::clamp((0.02f - corner.position.y) / 0.2f, 0.0f, 1.0f));
      })
      .In(STRANDS);
}

// A plaster across the nose.
Shape Plaster(const Shape& face) {
  // Finds how far forward the face is at x and y by taking the depth of the nearest corner.
  // Corners with z of zero or less are passed over, or the back of the head could win. Nothing is
  // blended between corners, so the depth is only as fine as the mesh. The added 0.0005 lifts the
  // strip off the skin.
  const auto on_face = [&](float x, float y) {
    float z = 0, nearest = 1;
    for (const Corner& corner : face.corners) {
      const float distance = std::hypot(corner.position.x - x, corner.position.y - y);
      if (corner.position.z > 0 && distance < nearest) nearest = distance, z = corner.position.z;
    }
    return Vec3(x, y, z + 0.0005f);
  };
  // The strip climbs by 0.12 for each unit of x, which is a slant of about 7 degrees, and the
  // white pad is turned by 7 to match. The pad sits on strip[2], the middle one of five places, so
  // a change in their number has to change that index.
  std::vector<Station> strip;
  for (const float x : {-0.027f, -0.014f, 0.0f, 0.014f, 0.027f})
    strip.push_back({on_face(x, -0.052f + 0.12f * x), {0.0088f, 0.0026f}});
  return Tube(strip, 14, 3).Colored(Hex(0xFFB98F)).In(MATT) + Box({0.017f, 0.0115f, 0.003f}, 0.0012f)
                                                                  .Turned({0, 0, 7})
                                                                  .Moved(strip[2].point + Vec3(0, 0, 0.0022f))
                                                                  .Colored(WHITE)
                                                                  .In(MATT);
}

// ---- Hood -----------------------------------------------------------------------------------

constexpr Vec3 HOOD{0.234f, 0.228f, 0.238f};
constexpr Vec3 HOOD_MIDDLE{0, 0.002f, -0.014f};

// It falls into a point behind, and is wide enough below for all of her hair.
Vec3 Slouch(Vec3 p) {
  // Both measures come from the point as it was before any bending: behind grows from 0 at the
  // middle to 1 at z = -0.2, and down from 0 at the hood's middle height towards 1 at its lowest
  // point. The stop at 0.99 keeps the root in the next step from becoming zero, as it divides
  // there.
  const float behind = std::clamp(-p.z / 0.2f, 0.0f, 1.0f);
  const float down = std::clamp((HOOD_MIDDLE.y - p.y) / HOOD.y, 0.0f, 0.99f);
  // At this depth the ball has shrunk to sqrt(1 - down²) of its width. The factor swaps that for a
  // fuller curve with the power 3.2, whose inverse is 0.3125. For down = 0.8 the ball has 0.6 left
  // and the fuller curve about 0.81, so the point goes out by about 1.35.
  const float wide = std::pow(1 - std::pow(down, 3.2f), 0.3125f) / std::sqrt(1 - down * down);
  // Only the back is widened: nothing happens from z = 0.06 forward, half of it at z = 0, and all
  // of it from -0.06 backward. So the rim around the face keeps most of its shape.
  const float amount = 1 + (wide - 1) * glm::smoothstep(-0.06f, 0.06f, -p.z);
  p = HOOD_MIDDLE + (p - HOOD_MIDDLE) * Vec3(amount, 1, amount);
  // The droop grows with the square of behind, so it starts without a kink. The last factor fades
  // it out below: it is whole from y = 0.2 up and gone from about -0.133 down, which leaves the
  // neck edge in place.
  return p + Vec3(0, -0.012f, -0.035f) * behind * behind * std::clamp(0.4f + p.y * 3, 0.0f, 1.0f);
}
// Negative inside the hole for the face, positive on the cloth. The early 1 for negative z keeps
// the same hole from being cut through the back. Upper and lower halves have different heights,
// 0.168 and 0.178, but meet without a step at y = -0.024, where that term is zero.
const Where OPENING = [](Vec3 p) {
  if (p.z < 0) return 1.0f;
  return std::hypot(p.x / 0.212f, (p.y + 0.024f) / (p.y > -0.024f ? 0.168f : 0.178f)) - 1;
};

// An ear from its root up, as wide as a hand.
Shape Ear() {
  Shape ear = Tube(std::vector<Station>{{{0, -0.03f, 0}, {0.078f, 0.034f}},
                                        {{0.002f, 0.03f, 0.002f}, {0.062f, 0.028f}},
                                        {{0.008f, 0.085f, 0.003f}, {0.033f, 0.019f}},
                                        {{0.014f, 0.128f, 0}, {0.009f, 0.008f}}},
                   24, 5)
                  .Colored(VIOLET)
                  .In(CLOTH);
  // The lime inside is a second, smaller tube set forward. At y = 0.03 its front is at 0.019 +
  // 0.014 = 0.033 and that of the violet one at 0.002 + 0.028 = 0.03, so it stands out by 0.003.
  return ear + Tube(std::vector<Station>{{{0, -0.02f, 0.019f}, {0.05f, 0.016f}},
                                         {{0.003f, 0.03f, 0.019f}, {0.04f, 0.014f}},
                                         {{0.009f, 0.078f, 0.014f}, {0.018f, 0.0095f}},
                                         {{0.012f, 0.102f, 0.0085f}, {0.003f, 0.003f}}},
                    20, 5)
                   .Colored(LIME)
                   .In(MATT);
}

Shape HoodUp() {
  // The hole is cut while the ball is still round, and Slouch comes after. The rim below keeps to
  // the same order, which is why it lies on the cut edge. A slightly smaller ball in INK, cut and
  // bent alike, gives the hood an inside.
  const Shape shell = Ball(HOOD, 56).Moved(HOOD_MIDDLE).Without(OPENING);
  Shape hood =
      shell.Bent(Slouch).Colored(VIOLET).In(HOOD_CLOTH) +
      Ball(HOOD * 0.975f, 40).Moved(HOOD_MIDDLE).Without(OPENING).Bent(Slouch).Colored(INK).In(CLOTH);
  // A thick hem runs around the face.
  std::vector<Vec3> rim;
  constexpr int COUNT = 40;
  // The count runs to 40 inclusive, so the last point falls on the first and the hem closes. It
  // starts at 180 degrees, at the bottom, where the join is under the chin.
  for (int i = 0; i <= COUNT; ++i) {
    const float angle = glm::radians(360.0f * static_cast<float>(i) / COUNT + 180);
    float inside = 0, outside = 1.5f;
    const auto at = [&](float lean) {
      return HOOD_MIDDLE +
             HOOD * Vec3(std::sin(lean) * std::sin(angle), std::sin(lean) * std::cos(angle), std::cos(lean));
    };
    // Halving finds the lean at which OPENING changes sign. It needs a start inside and an end
    // outside: lean 0 looks straight out of the hole, and 1.5 is almost sideways, on the cloth.
    // Twenty halvings leave an error of about 1.5 / 2^20, far below what can be seen.
    for (int step = 0; step < 20; ++step) {
      const float half = (inside + outside) / 2;
      (OPENING(at(half)) < 0 ? inside : outside) = half;
    }
    rim.push_back(Slouch(at(inside)));
  }
  hood += Tube(rim, 0.0125f, 12, 2).Colored(VIOLET_DEEP).In(CLOTH);
  // A seam over the middle.
  std::vector<Vec3> seam;
  // The angle goes from 46 degrees, just above the opening, over the crown and down the back to
  // -162, under the hood.
  for (int i = 0; i <= 16; ++i) {
    const float angle = glm::radians(46.0f - 13.0f * static_cast<float>(i));
    seam.push_back(Slouch(HOOD_MIDDLE + HOOD * Vec3(0, std::cos(angle), std::sin(angle))));
  }
  hood += Tube(seam, 0.0035f, 8, 2).Colored(VIOLET_DEEP).In(CLOTH);
  // A cat sleeps on the back.
  const auto behind = [](float x, float y) {
    // Gives the place on the back of the ball, 0.001 outside it, and bends it with the hood. x and
    // y count from HOOD_MIDDLE and must stay within the ball's outline: beyond it out turns
    // negative and the root is not a number.
    const float out = 1 - std::pow(x / HOOD.x, 2.0f) - std::pow(y / HOOD.y, 2.0f);
    return Slouch(HOOD_MIDDLE + Vec3(x, y, -HOOD.z * std::sqrt(out) - 0.001f));
  };
  const auto line = [&](const std::vector<Vec2>& points) {
    std::vector<Vec3> places;
    for (const Vec2 point : points) places.push_back(behind(point.x, point.y));
    return Tube(places, 0.0062f, 8, 3).Colored(LIME).In(NEON);
  };
  // One half of the face is drawn and then mirrored. The second line starts at x = 0, so it meets
  // its own image there. The nose is added after the mirroring, so there is only one.
  hood += (line({{0.118f, 0.022f}, {0.104f, 0.003f}, {0.082f, -0.004f}, {0.06f, 0.003f}, {0.046f, 0.022f}}) +
           line({{0, -0.03f}, {0.01f, -0.046f}, {0.026f, -0.048f}, {0.037f, -0.036f}}) +
           line({{0.1f, -0.04f}, {0.15f, -0.034f}}) + line({{0.1f, -0.062f}, {0.146f, -0.068f}}))
              .WithMirrored();
  hood += Ball({0.0125f, 0.009f, 0.007f}, 16).Moved(behind(0, -0.024f)).Colored(CORAL).In(SATIN);
  return hood + Ear().Turned({-8, 12, -30}).Moved({0.128f, 0.184f, -0.05f}).WithMirrored();
}

// On the shoulders; its ears look out on both sides.
Shape HoodDown() {
  // Three soft bodies flow into one bag, and an egg is scooped out of its top. The paint uses an
  // egg with the same middle but 0.002 larger each way, so that the whole wall of the hollow falls
  // inside it and turns INK.
  const Where bag = Without(
      Flow(0.03f, {EggAt({0, 0.632f, -0.078f}, {0.098f, 0.046f, 0.05f}),
                   EggAt({0, 0.598f, -0.098f}, {0.062f, 0.05f, 0.034f}),
                   MirroredToo(Limb({0.07f, 0.646f, -0.05f}, 0.022f, {0.05f, 0.65f, 0.02f}, 0.014f))}),
      EggAt({0, 0.675f, -0.062f}, {0.07f, 0.042f, 0.036f}), 0.01f);
  return Skin(bag, 0.01f)
             .Colored(VIOLET)
             .Painted(EggAt({0, 0.675f, -0.062f}, {0.072f, 0.044f, 0.038f}), INK)
             .In(CLOTH) +
         Ear().Scaled(0.72f).Turned({0, 30, -78}).Moved({0.082f, 0.634f, -0.088f}).WithMirrored();
}

// ---- Headphones -------------------------------------------------------------------------------

Shape EarCup() {  // looks to the right, around its middle
  // Stacked upward along y, from the dark cushion to the coral cap, then turned by -90 degrees
  // about z so that up becomes right. The cushion ends on the side of the head.
  return (Cylinder(0.058f, 0.026f, 0.011f, 32).Moved({0, -0.012f, 0}).Colored(INK).In(MATT) +
          Cylinder(0.061f, 0.03f, 0.012f, 32).Moved({0, 0.014f, 0}).Colored(WHITE).In(GLOSSY) +
          Ring(0.04f, 0.0055f, 32).Moved({0, 0.0285f, 0}).Colored(LIME).In(NEON) +
          Cylinder(0.03f, 0.008f, 0.003f, 28).Moved({0, 0.028f, 0}).Colored(CORAL).In(GLOSSY))
      .Turned({0, 0, -90});
}
Shape PhonesOn() {
  std::vector<Station> band;
  // Nineteen places span 95.4 degrees to each side, a little past level, so the ends run into the
  // cups. Depth falls from 0.03 at the top to about 0.01 at the ends, where the cups are. The band
  // is thick for the middle eleven and thinner beyond.
  for (int i = -9; i <= 9; ++i) {
    const float angle = glm::radians(10.6f * static_cast<float>(i));
    band.push_back(
        {{0.247f * std::sin(angle), 0.239f * std::cos(angle), 0.03f - 0.02f * std::abs(std::sin(angle))},
         {std::abs(i) < 6 ? 0.0135f : 0.01f, std::abs(i) < 6 ? 0.0095f : 0.007f}});
  }
  return Tube(band, 14, 2, {0, 1, 0.01f}).Colored(WHITE).In(GLOSSY) +
         EarCup().Moved({0.228f, -0.03f, 0.01f}).WithMirrored();
}
Shape PhonesNeck() {  // around the collar
  return Tube(std::vector<Station>{{{0.066f, 0.632f, 0.066f}, Vec2(0.006f)},
                                   {{0.092f, 0.655f, 0.03f}, Vec2(0.007f)},
                                   {{0.086f, 0.672f, -0.03f}, Vec2(0.008f)},
                                   {{0, 0.68f, -0.076f}, Vec2(0.008f)},
                                   {{-0.086f, 0.672f, -0.03f}, Vec2(0.008f)},
                                   {{-0.092f, 0.655f, 0.03f}, Vec2(0.007f)},
                                   {{-0.066f, 0.632f, 0.066f}, Vec2(0.006f)}},
              12, 5)
             .Colored(WHITE)
             .In(GLOSSY) +
         EarCup().Scaled(0.62f).Turned({0, -62, 14}).Moved({0.052f, 0.628f, 0.076f}).WithMirrored();
}

// ---- Clothes --------------------------------------------------------------------------------

constexpr float SEAM = 0.503f;  // below it the hoodie hangs free

// From the hem up: height, and half the width and depth.
constexpr Vec3 ROWS[] = {{0.372f, 0.07f, 0.06f},   {0.386f, 0.082f, 0.071f}, {0.406f, 0.087f, 0.076f},
                         {0.422f, 0.1f, 0.088f},   {0.45f, 0.105f, 0.091f},  {0.49f, 0.102f, 0.085f},
                         {0.53f, 0.096f, 0.078f},  {0.575f, 0.09f, 0.071f},  {0.608f, 0.081f, 0.063f},
                         {0.636f, 0.062f, 0.054f}, {0.66f, 0.036f, 0.038f}};

// On its front, or behind.
Vec3 OnHoodie(float x, float y, float above, float side = 1) {
  // Finds the two rows around y and blends between them. For y = 0.457 that is row 4 and the next,
  // 0.175 of the way, with half a width of about 0.1045. The loop stops early enough that row + 1
  // is still in the table. Heights outside the table are carried on in a straight line.
  size_t row = 1;
  while (row + 2 < std::size(ROWS) && ROWS[row + 1].x < y) ++row;
  const Vec3 at = glm::mix(ROWS[row], ROWS[row + 1], (y - ROWS[row].x) / (ROWS[row + 1].x - ROWS[row].x));
  // Depth follows the ellipse of that row, so x must not go beyond half the width, or the root is
  // not a number. As side multiplies above too, a positive above is outward on the back as well.
  return {x, y, side * (at.z * std::sqrt(1 - std::pow(x / at.y, 2.0f)) + above)};
}

Shape Hoodie() {
  std::vector<Station> stations;
  for (const Vec3 row : ROWS) stations.push_back({{0, row.x, 0}, {row.y, row.z}});
  // The lowest row is narrower and is cut away at 0.386, which leaves the hem open with an edge
  // that draws in.
  return Tube(stations, 48, 3)
      .Without([](Vec3 p) { return p.y - 0.386f; })
      .Bent([](Vec3 p) {  // folds above the hem
        // Twelve folds run around the hoodie, at most 1.8 percent in or out. They are strongest at
        // y = 0.43 and nearly gone 0.04 away from it, so neither the chest nor the seam is
        // disturbed.
        const float fold = std::exp(-std::pow((p.y - 0.43f) / 0.02f, 2.0f));
        const float wide = 1 + 0.018f * fold * std::cos(std::atan2(p.x, p.z) * 12);
        return Vec3(p.x * wide, p.y, p.z * wide);
      })
      .Colored(VIOLET)
      .Painted([](Vec3 p) { return p.y - 0.41f; }, INK)
      .In(CLOTH);
}

Shape Pocket() {  // for both hands
  // A flat panel is laid onto the front. Its lower half keeps its width, and the upper half
  // narrows to 0.7 at the top edge, for the slanted openings. It reaches from 0.429 to 0.485, all
  // below SEAM, so it can hang with the loose part.
  Shape pocket = Panel({0.13f, 0.056f, 0.007f}, 14, 5).Bent([](Vec3 p) {
    const float slant = 1 - 0.3f * std::clamp(p.y / 0.028f, 0.0f, 1.0f);
    return OnHoodie(p.x * slant, 0.457f + p.y, p.z + 0.0015f);
  });
  return pocket.Colored(VIOLET_DEEP).In(CLOTH);
}

Shape Moon() {  // on her back
  std::vector<Station> stations;
  for (int i = 0; i <= 12; ++i) {
    const float part = static_cast<float>(i) / 12, angle = glm::radians(40 + 250 * part);
    // The line is widest in the middle and almost nothing at its ends. Taking wide off the radius
    // keeps the outer edge on a circle of 0.034 while the inner one bulges, which makes a
    // crescent. 3.14 stays just short of pi, so the sine does not fall below zero, where this
    // power has no value.
    const float wide = 0.0125f * std::pow(std::sin(part * 3.14f), 0.8f) + 0.0008f;
    const float radius = 0.034f - wide;
    stations.push_back(
        {OnHoodie(radius * std::cos(angle), 0.553f + radius * std::sin(angle), 0.001f, -1), {wide, 0.0028f}});
  }
  return Tube(stations, 12, 2).Colored(LIME).In(NEON);
}

Shape Collar() {
  Shape collar = Ring(0.05f, 0.0165f, 36).Scaled({1.06f, 1, 1}).Turned({10, 0, 0}).Moved({0, 0.648f, 0.002f});
  collar = collar.Colored(VIOLET_DEEP).In(CLOTH);
  for (const float side : {1.0f, -1.0f}) {
    // The cords hang unevenly, the right one 0.014 lower, and each white tip takes its height from
    // the same number.
    const float end = side > 0 ? 0.558f : 0.572f;
    collar +=
        Tube({{side * 0.022f, 0.644f, 0.064f},
              {side * 0.026f, 0.615f, 0.071f},
              {side * 0.027f, 0.59f, 0.0755f},
              {side * 0.027f, end, 0.08f}},
             0.0032f, 8, 3)
            .Colored(LIME)
            .In(NEON) +
        Cylinder(0.0046f, 0.014f, 0.0015f, 12).Moved({side * 0.027f, end, 0.08f}).Colored(WHITE).In(GLOSSY);
  }
  return collar;
}

Shape Sleeve() {
  // All places are measured along the two bones, so the sleeve follows BUILD. It begins 0.14 of
  // the upper arm before the shoulder, to overlap the body.
  const Vec3 upper = BUILD.elbow - BUILD.shoulder, lower = BUILD.wrist - BUILD.elbow;
  const Vec3 way = glm::normalize(lower), cuff = BUILD.wrist - way * 0.01f;
  // The band lies across the upper arm. A broad lime stripe is painted first and a narrow INK one
  // over it, which leaves lime on both sides; the other way round, the lime would cover it.
  const Vec3 band = BUILD.shoulder + upper * 0.62f, along = glm::normalize(upper);
  return Tube(std::vector<Station>{{BUILD.shoulder - upper * 0.14f, Vec2(0.03f)},
                                   {BUILD.shoulder + upper * 0.16f, Vec2(0.037f)},
                                   {BUILD.shoulder + upper * 0.6f, Vec2(0.038f)},
                                   {BUILD.elbow, Vec2(0.037f)},
                                   {BUILD.elbow + lower * 0.5f, Vec2(0.041f)},
                                   {BUILD.elbow + lower * 0.82f, Vec2(0.037f)},
                                   {cuff, Vec2(0.0255f)},
                                   {BUILD.wrist + way * 0.012f, Vec2(0.0235f)}},
              24, 4)
      .Colored(VIOLET)
      .Painted([=](Vec3 p) { return std::abs(glm::dot(p - band, along)) - 0.011f; }, LIME)
      .Painted([=](Vec3 p) { return std::abs(glm::dot(p - band, along)) - 0.004f; }, INK)
      .Painted([=](Vec3 p) { return glm::dot(cuff - p, way); }, INK)
      .In(CLOTH);
}

Shape Hips() {
  // The violet ball reaches from 0.467 to 0.527, across SEAM, and fills what would be seen between
  // the two parts of the hoodie.
  return Ball({0.066f, 0.046f, 0.056f}, 28).Moved({0, 0.447f, 0}).Colored(INK).In(MATT) +
         Ball({0.088f, 0.03f, 0.07f}, 28).Moved({0, 0.497f, 0}).Colored(VIOLET).In(LINING);
}
Shape ShortsLeg() {
  const Vec3 h = BUILD.hip;
  return Tube(std::vector<Station>{{h + Vec3(0, 0.01f, 0), {0.038f, 0.044f}},
                                   {h + Vec3(0.002f, -0.05f, 0), {0.044f, 0.049f}},
                                   {h + Vec3(0.004f, -0.106f, 0), {0.047f, 0.05f}}},
              28, 5)
             .Colored(INK)
             .In(MATT) +
         Ring(0.046f, 0.0045f, 32)
             .Scaled({1, 1, 1.06f})
             .Moved(h + Vec3(0.004f, -0.108f, 0))
             .Colored(Hex(0x4C4285))
             .In(MATT);
}

// One sock is long, the other has slipped down.
Shape LegLong() {
  // White goes on below 0.3 and the stripes after it, since later paint covers earlier. They run
  // from 0.276 to 0.288 and from 0.256 to 0.268.
  const auto sock = [](Vec3 p) { return p.y - 0.3f; };
  return SoftLeg(BUILD, 0.036f)
      .Colored(SKIN)
      .Painted(sock, WHITE)
      .Painted([](Vec3 p) { return std::abs(p.y - 0.282f) - 0.006f; }, CORAL)
      .Painted([](Vec3 p) { return std::abs(p.y - 0.262f) - 0.006f; }, VIOLET);
}
Shape LegShort() {  // given for the right
  // The ring at 0.163 covers the edge of the paint at 0.165, as a sock rolled down.
  const auto sock = [](Vec3 p) { return p.y - 0.165f; };
  return SoftLeg(BUILD, 0.036f).Colored(SKIN).Painted(sock, LIME) +
         Ring(0.025f, 0.006f, 24).Moved({0.0475f, 0.163f, -0.004f}).Colored(LIME).In(MATT);
}
Shape KneePlaster() {
  // Built flat around the origin and turned before it is moved, so that it tilts about its own
  // middle and not about the figure's.
  return (Tube(std::vector<Station>{{{-0.021f, 0, -0.008f}, {0.0085f, 0.003f}},
                                    {{-0.01f, 0, -0.0005f}, {0.0085f, 0.003f}},
                                    {{0.01f, 0, -0.0005f}, {0.0085f, 0.003f}},
                                    {{0.021f, 0, -0.008f}, {0.0085f, 0.003f}}},
               14, 4)
              .Colored(CORAL) +
          Box({0.015f, 0.0115f, 0.003f}, 0.0012f).Moved({0, 0, 0.0022f}).Colored(WHITE))
      .Turned({0, 0, 24})
      .Moved(BUILD.knee + Vec3(0.002f, 0.018f, 0.0295f))
      .In(MATT);
}

Shape Shoe() {
  const Vec3 a = BUILD.ankle;
  // The sole is a slice of a tall egg between the ground and 0.027. The upper begins at 0.016, so
  // the two overlap and no gap shows at the join.
  const Where outline = EggAt({a.x + 0.001f, 0.014f, a.z + 0.026f}, {0.039f, 0.06f, 0.072f});
  const Where sole = Inside(Inside(outline, Before({0, 0.0f, 0}, {0, 1, 0}), 0.004f),
                            Before({0, 0.027f, 0}, {0, -1, 0}), 0.004f);
  const Where upper =
      Inside(Flow(0.024f, {Limb(a + Vec3(0, 0.006f, 0), 0.026f, a + Vec3(0, -0.035f, -0.004f), 0.031f),
                           EggAt({a.x + 0.001f, 0.034f, a.z + 0.045f}, {0.034f, 0.03f, 0.046f})}),
             Before({0, 0.016f, 0}, {0, 1, 0}), 0.004f);
  // Both edges slant with height. At y = 0.03 the coral starts 0.058 before the ankle, and at 0.05
  // it starts 0.006 further back.
  const auto toe = [=](Vec3 p) { return a.z + 0.058f - 0.3f * (p.y - 0.03f) - p.z; };
  const auto heel = [=](Vec3 p) { return p.z - a.z + 0.008f - 0.2f * (p.y - 0.03f); };
  Shape shoe =
      Skin(upper, 0.0085f).Colored(WHITE).Painted(toe, CORAL).Painted(heel, VIOLET).In(SATIN) +
      Skin(sole, 0.0085f).Colored(WHITE).Painted([](Vec3 p) { return p.y - 0.0075f; }, LIME).In(SATIN);
  shoe += Ring(0.026f, 0.0085f, 28).Turned({-6, 0, 0}).Moved(a + Vec3(0, 0.018f, 0)).Colored(INK).In(MATT);
  // A tongue that looks out, and broad laces.
  shoe += Tube(std::vector<Station>{{a + Vec3(0, -0.02f, 0.034f), {0.014f, 0.005f}},
                                    {a + Vec3(0, 0.01f, 0.029f), {0.016f, 0.006f}},
                                    {a + Vec3(0, 0.034f, 0.034f), {0.014f, 0.005f}}},
               14, 4)
              .Colored(CORAL)
              .In(MATT);
  for (int i = 0; i < 3; ++i) {
    const float part = static_cast<float>(i);
    // Each lace is 0.0095 lower and as much further forward than the last, down the slope of the
    // foot.
    const Vec3 middle = a + Vec3(0.001f, -0.001f - 0.0095f * part, 0.036f + 0.0095f * part);
    shoe += Tube({middle + Vec3(-0.02f, -0.003f, -0.009f), middle + Vec3(0, 0.0015f, 0.0015f),
                  middle + Vec3(0.02f, -0.003f, -0.009f)},
                 0.0036f, 8, 4)
                .Colored(INK)
                .In(MATT);
  }
  return shoe;
}

// ---- What she rides and drinks ------------------------------------------------------------------

// Along z; its origin is where one stands.
Shape Board() {
  const auto deck = [](float width, float thickness, float lift) {
    std::vector<Station> stations;
    for (int i = -14; i <= 14; ++i) {
      // The sine crowds the places towards both ends, where the outline rounds off and the deck
      // bends up. Width holds until 0.19 from the middle, and the rise starts at 0.145.
      const float part = static_cast<float>(i) / 14, z = 0.25f * std::sin(part * 1.5708f);
      const float end = std::clamp((std::abs(z) - 0.19f) / 0.0605f, 0.0f, 1.0f);
      const float kick = std::clamp((std::abs(z) - 0.145f) / 0.105f, 0.0f, 1.0f);
      stations.push_back({{0, lift + 0.036f * std::pow(kick, 1.5f), z},
                          {width * std::sqrt(std::max(1 - end * end, 0.002f)), thickness}});
    }
    return Tube(stations, 16, 1, {0, 1, 0});
  };
  // The dark top is a little narrower and lies higher than the coral deck, so coral shows around
  // the edge and below.
  Shape board = deck(0.061f, 0.0062f, -0.0068f).Colored(CORAL).In(GLOSSY) +
                deck(0.0595f, 0.005f, -0.004f).Colored(Hex(0x2B2838)).In(MATT);
  // A paw below, to be seen in the air.
  Shape paw = Ball({0.027f, 0.0025f, 0.023f}, 20);
  for (int i = 0; i < 4; ++i) {
    const float angle = glm::radians(-54.0f + 36.0f * static_cast<float>(i));
    paw +=
        Ball({0.0095f, 0.0025f, 0.012f}, 14).Moved({0.037f * std::sin(angle), 0, 0.037f * std::cos(angle)});
  }
  board += paw.Moved({0, -0.0125f, -0.008f}).Colored(WHITE).In(GLOSSY);
  Shape truck = Box({0.03f, 0.014f, 0.036f}, 0.004f).Moved({0, -0.019f, 0}) +
                Cylinder(0.0062f, 0.1f, 0.002f, 14).Turned({0, 0, 90}).Moved({0, -0.034f, 0}) +
                Cone(0.006f, 0.013f, 0.016f, 0.002f, 14).Moved({0, -0.029f, 0});
  truck = truck.Colored(Hex(0xC9CCD8)).In(METAL);
  // The middle of each wheel is one radius above -BOARD_HEIGHT, so the wheels touch the ground
  // when the origin is that far above it.
  for (const float side : {1.0f, -1.0f})
    truck += Cylinder(0.0235f, 0.024f, 0.006f, 28)
                 .Turned({0, 0, 90})
                 .Moved({side * 0.043f, 0.0235f - BOARD_HEIGHT, 0})
                 .Colored(LIME)
                 .In(NEON) +
             Cylinder(0.009f, 0.027f, 0.002f, 16)
                 .Turned({0, 0, 90})
                 .Moved({side * 0.043f, 0.0235f - BOARD_HEIGHT, 0})
                 .Colored(WHITE)
                 .In(GLOSSY);
  // Both trucks sit under the flat part, as the ends rise only from 0.145 on.
  return board + truck.Moved({0, 0, 0.118f}) + truck.Moved({0, 0, -0.118f});
}

Shape Soda() {  // from a machine that shines at night
  // The metal is narrower but 0.008 taller than the coloured can, so it shows only as a rim at the
  // top and bottom.
  return Cylinder(0.0215f, 0.07f, 0.005f, 28)
             .Colored(Hex(0x31C9A8))
             .Painted([](Vec3 p) { return std::abs(p.y + 0.004f + 0.3f * p.x) - 0.011f; }, WHITE)
             .In(GLOSSY) +
         Cylinder(0.0195f, 0.078f, 0.003f, 28).Colored(Hex(0xDDE0EA)).In(METAL) +
         Tube({{0.006f, 0.02f, 0}, {0.007f, 0.06f, 0}, {0.01f, 0.072f, 0.004f}, {0.014f, 0.088f, 0.014f}},
              0.0032f, 10, 4)
             .Colored(CORAL)
             .In(GLOSSY);
}

// ---- All together ---------------------------------------------------------------------------

void MakeOlliNya(const std::filesystem::path& package) {
  Figure figure(package.filename());
  AddBody(figure, BUILD);

  static const FaceColors COLORS{SKIN,          Hex(0xFF7A7A), Hex(0x2F7A3C), Hex(0xE6F25A),
                                 Hex(0x3A2140), Hex(0xC8622F), Hex(0xA33A50)};
  static const Finish FACES[] = {
      Face("Face_smile", Mood::Smile, COLORS), Face("Face_bold", Mood::Bold, COLORS),
      Face("Face_happy", Mood::Happy, COLORS), Face("Face_wink", Mood::Wink, COLORS)};
  // One face shape serves the plaster and all four moods, so the plaster fits whichever is shown.
  const Shape face = FaceShape();
  figure.Section("Head", Worn(Hair()));
  figure.Section("Head", Worn(Plaster(face)));
  for (const Finish& finish : FACES) figure.Swap("Face", finish.name, "Head", Worn(face).In(finish));
  // The two states share a slot but hang from different bones: up it follows the head, down it
  // follows the chest. The headphones do the same.
  figure.Swap("Hood", "Hood_up", "Head", Worn(HoodUp()));
  figure.Swap("Hood", "Hood_down", "Chest", HoodDown());
  figure.Swap("Phones", "Phones_on", "Head", Worn(PhonesOn()));
  figure.Swap("Phones", "Phones_neck", "Chest", PhonesNeck());

  const Shape hoodie = Hoodie();
  // Its upper part goes on below the lower one, so that no gap opens between them.
  const Shape upper = hoodie.Without([](Vec3 p) { return p.y - SEAM + 0.035f; })
                          .Painted([](Vec3 p) { return p.y - SEAM; }, VIOLET, LINING)
                          .Bent([](Vec3 p) {
                            // From 0.507 down to 0.487 the upper part draws in by 5 percent and
                            // stays so to its end at 0.468. That tucks the overlap inside the
                            // loose part, which hangs from 0.503 down.
                            const float below = std::clamp((SEAM + 0.004f - p.y) / 0.02f, 0.0f, 1.0f);
                            return p * Vec3(1 - 0.05f * below, 1, 1 - 0.05f * below);
                          });
  figure.SoftSections({"Hips", "Waist", "Chest"}, upper, 0.03f);
  figure.Section("Chest", Moon());
  AddSkirt(figure, hoodie.Without([](Vec3 p) { return SEAM - p.y; }) + Pocket(), SEAM, 0.08f);
  figure.Section("Hips", Hips());
  figure.Section("Chest", Collar());
  figure.Section("Neck", Tube({{0, 0.63f, 0}, {0, 0.72f, 0}}, 0.0225f, 20).Colored(SKIN));
  figure.SoftPair({"Arm", "Elbow"}, Sleeve(), 0.026f);
  // Skin higher than 0.012 above the wrist is cut away, as the sleeve covers it.
  figure.SectionPair("Hand", SoftArm(BUILD, 0.02f).Colored(SKIN).Without([](Vec3 p) {
    return BUILD.wrist.y + 0.012f - p.y;
  }));
  AddFingers(figure, BUILD, SKIN);
  figure.SoftSections({"R_Thigh", "R_Knee"}, LegLong(), 0.025f);
  // The leg is made for the right, so it is mirrored here, and so is the plaster for its knee.
  figure.SoftSections({"L_Thigh", "L_Knee"}, LegShort().Mirrored(), 0.025f);
  figure.Section("L_Thigh", KneePlaster().Mirrored());
  figure.SectionPair("Thigh", ShortsLeg());
  figure.SectionPair("Foot", Shoe());

  AddGrips(figure, BUILD);
  // The board is below her feet, below her, or on its edge in a hand.
  figure.Point("Deck", "R_Foot", {BUILD.ankle.x - 0.1f, 0, 0.016f}, {0, 90, 0});
  figure.Point("Push", "R_Foot", {BUILD.ankle.x, 0, -0.05f});
  figure.Point("Seat", "Hips", {0, 0.388f, -0.005f}, {0, 90, 0});
  // The left point is the right one with x negated, and its turn has the other sign.
  const Vec3 side = BUILD.wrist + Vec3(-0.03f, -0.026f, 0);
  figure.Point("R_Side", "R_Hand", side, {0, 0, 90});
  figure.Point("L_Side", "L_Hand", side * Vec3(-1, 1, 1), {0, 0, -90});
  // These names are the ones given to Point above, so a point renamed there has to be renamed
  // here.
  figure.Part("Board", "Night_board", {"Deck", "Push", "Seat", "R_Side", "L_Side"}, Board());
  figure.Part("Soda", "Melon_soda", {"R_Hand", "L_Hand"}, Soda());
  figure.Write(package);
  // The poses are built on the figure, so this comes after its last section, point and part.
  WritePoses(figure, package);
}

// Hands the function over by address under her name when the program starts; nothing here calls it
// directly.
const Adds OLLI_NYA("Olli_nya", &MakeOlliNya);

}  // namespace

}  // namespace sculptor::olli_nya
