// Porce_lina: a clockwork dancer of white and blue porcelain, on brass joints.
#include "content/sculptor/PorceLina.h"

#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::porce_lina {

namespace {

constexpr Color WHITE = Hex(0xFFFDF8);
constexpr Color COBALT = Hex(0x2C4FB0);
constexpr Color NIGHT = Hex(0x1D2F78);
constexpr Color SKY = Hex(0x9CB8F0);
constexpr Color BRASS = Hex(0xEDB95A);
constexpr Color BRASS_DARK = Hex(0xA9752F);
constexpr Color ROSE = Hex(0xE8607A);

const Finish GLAZE{"Glaze", 0.74f, 0, Hex(0x0C0C10)};
const Finish BRASSY{"Brassy", 0.86f, 0.92f};
const Finish GAUZE{"Gauze", 0.3f, 0, Hex(0x3A3E4C), 0.55f, true, false, nullptr, 0};

constexpr float HEAD_SIZE = 0.64f;
constexpr Vec3 SKULL{0, 0.982f, 0};
// The parts of the head are modelled around their own origin and larger than they are worn. The
// bun at y = 0.188, for instance, ends up at 0.982 + 0.64 * 0.188, about 1.102. Hair and face must
// both pass through here, or they no longer fit each other.
Shape Worn(const Shape& shape) {
  return shape.Scaled(HEAD_SIZE).Moved(SKULL);
}

// A painted border around what stands upright about a line: a wave between two lines.
Shape Bordered(const Shape& shape, Vec2 middle, float height, float width, int waves) {
  // The field is zero along the wave, and Lined draws where it is near zero. On the upper arm,
  // with height 0.75 and width 0.014, the wave swings about 0.003 up and down between straight
  // lines at 0.757 and 0.743. `waves` is a whole number so that the curve meets itself at the
  // back, where atan2 jumps.
  const auto wave = [=](Vec3 p) {
    return p.y - height -
           width * 0.22f * std::sin(static_cast<float>(waves) * std::atan2(p.x - middle.x, p.z - middle.y));
  };
  return shape.Lined(wave, width * 0.2f, COBALT)
      .Lined([=](Vec3 p) { return p.y - height - width * 0.5f; }, width * 0.16f, COBALT)
      .Lined([=](Vec3 p) { return p.y - height + width * 0.5f; }, width * 0.16f, COBALT);
}

// The pin lies along x and is 2.16 radii long against the 2 of the ball, so it shows a little on
// either side.
Shape Joint(Vec3 place, float radius) {  // a ball on a pin
  return Ball(Vec3(radius), 20).Moved(place).Colored(BRASS).In(BRASSY) +
         Cylinder(radius * 0.34f, radius * 2.16f, radius * 0.08f, 14)
             .Turned({0, 0, 90})
             .Moved(place)
             .Colored(BRASS_DARK)
             .In(BRASSY);
}

// ---- Head -----------------------------------------------------------------------------------

// All hair is combed up to the bun, with strokes of a lighter blue.
constexpr Vec3 BUN{0, 0.188f, -0.09f};

Shape Hair() {
  const Vec3 axis = glm::normalize(BUN), side = Vec3(1, 0, 0), front = glm::cross(side, axis);
  // Strokes run out from the bun like meridians, 28 of them, as the sine of 14 times the angle has
  // that many zeros in a round. Multiplying by out / 14 turns the value into roughly a distance,
  // which keeps the lines equally wide everywhere. Close to the axis, where they would crowd
  // together, a constant 1 keeps them away.
  const auto stroke = [=](Vec3 p) {
    const float x = glm::dot(p, side), z = glm::dot(p, front), out = std::hypot(x, z);
    return out < 0.06f ? 1.0f : std::sin(14 * std::atan2(x, z)) * out / 14;
  };
  // Negative means inside in these fields, so Without takes away the egg in front, where the face
  // is, and what lies below y = -0.12. Towards the back that edge rises slightly, to -0.1125 at z
  // = -0.15.
  Shape hair = Ball({0.194f, 0.201f, 0.188f}, 40)
                   .Without(Flow(0, {EggAt({0, -0.062f, 0.2f}, {0.165f, 0.168f, 0.235f}),
                                     [](Vec3 p) { return p.y + 0.12f + 0.05f * std::min(p.z, 0.0f); }}));
  for (const float way : {1.0f, -1.0f})  // parted in the middle
    for (const Lock& lock :
         {Lock{36, 0.05f, 0.078f, 34, 0.002f, 0.002f}, Lock{56, 0.05f, 0.03f, 50, 0.0f, 0.003f},
          Lock{72, 0.046f, -0.036f, 60, -0.004f, 0.002f}}) {
      // The listed lock is const, so a copy takes the signs: angle and sweep flip for the other
      // side, all else stays.
      Lock own = lock;
      own.angle *= way;
      own.sweep *= way;
      hair += HairLock(own);
    }
  // The strokes belong to the cap and its locks alone; what is added from here on is coloured by
  // itself.
  hair = hair.Colored(COBALT).Lined(stroke, 0.0026f, Hex(0x6E8FE0));
  hair += Tube({{{0.17f, -0.03f, 0.092f}, Vec2(0.009f)},
                {{0.178f, -0.07f, 0.098f}, Vec2(0.0075f)},
                {{0.162f, -0.105f, 0.108f}, Vec2(0.005f)},
                {{0.174f, -0.13f, 0.1f}, Vec2(0.001f)}},
               10, 4)
              .WithMirrored()
              .Colored(COBALT);
  // The bun is coiled, and held by a wheel.
  Shape coil = Ball({0.08f, 0.066f, 0.08f}, 28);
  // The rings shrink as they climb: radii 0.074, 0.052 and 0.03 at heights 0.014, 0.037 and 0.06.
  for (int i = 0; i < 3; ++i)
    coil += Ring(0.074f - 0.022f * static_cast<float>(i), 0.0165f, 36)
                .Moved({0, 0.014f + 0.023f * static_cast<float>(i), 0});
  // Dark at the foot of the coil, COBALT from a height of 1/14, about 0.071, upwards. This reads
  // the coil's own upright position, so it has to come before Aimed tilts it onto the head.
  hair += coil.Colored([](const Corner& corner) {
                return Mixed(NIGHT, COBALT, std::clamp(corner.position.y * 14, 0.0f, 1.0f));
              })
              .Aimed(BUN, BUN + axis);
  Shape wheel = Ring(0.083f, 0.0085f, 44);
  // Each tooth is moved out to the rim first and turned afterwards, so that it travels around the
  // wheel; the other way round all would end up in one spot. Sixteen steps of 22.5 degrees make
  // the full round.
  for (int i = 0; i < 16; ++i)
    wheel += Box({0.014f, 0.014f, 0.018f}, 0.002f)
                 .Moved({0, 0, 0.093f})
                 .Turned({0, 22.5f * static_cast<float>(i), 0});
  hair = hair.In(GLAZE) + wheel.Colored(BRASS).In(BRASSY).Aimed(BUN - axis * 0.004f, BUN + axis);
  for (int i = 0; i < 3; ++i) {  // three roses beside it
    const float n = static_cast<float>(i);
    // From one rose to the next the direction sinks and goes further back: {0.62, 0.78, 0.34},
    // {0.74, 0.66, 0.02}, {0.86, 0.54, -0.3} before normalizing. At 0.202 from the middle they sit
    // just on the hair, whose largest radius is 0.201. The middle one is white.
    const Vec3 way = glm::normalize(Vec3(0.62f + 0.12f * n, 0.78f - 0.12f * n, 0.34f - 0.32f * n));
    Shape rose = Ball({0.027f, 0.02f, 0.027f}, 18).Colored(i == 1 ? WHITE : ROSE);
    rose +=
        (Ring(0.0185f, 0.0068f, 20).Moved({0, 0.012f, 0}) + Ring(0.008f, 0.0055f, 16).Moved({0, 0.021f, 0}))
            .Colored(i == 1 ? SKY : Hex(0xFF9DAE));
    hair += rose.In(GLAZE).Aimed(way * 0.202f, way * 0.3f);
  }
  // Only the part below y = -0.02 and behind z = 0.03 is left. Its radii are smaller than those of
  // the hair, so it stays hidden beneath it and comes into view below the hairline.
  const Shape nape =
      Ball({0.168f, 0.165f, 0.162f}, 32).Without([](Vec3 p) { return std::min(-0.02f - p.y, 0.03f - p.z); });
  return hair + nape.Colored(WHITE).In(GLAZE);
}

// ---- Body -----------------------------------------------------------------------------------

Shape Chest() {
  // Pairs of radius and height, from the bottom up. The profile starts and ends at radius 0, which
  // closes the body at both ends. The depth is then pressed to 0.8, a number that the flowers
  // below rely on.
  Shape bodice = Lathe({{0, 0.694f},
                        {0.03f, 0.695f},
                        {0.038f, 0.702f},
                        {0.044f, 0.722f},
                        {0.051f, 0.75f},
                        {0.0545f, 0.776f},
                        {0.052f, 0.798f},
                        {0.041f, 0.818f},
                        {0.026f, 0.829f},
                        {0.019f, 0.834f},
                        {0, 0.835f}},
                       40)
                     .Scaled({1, 1, 0.8f})
                     .Colored(WHITE);
  // The edge climbs towards the shoulders, from 0.788 in the middle to 0.796 at x = 0.05, and lies
  // 0.012 lower at the back. What is below it is negative and gets the blue.
  const auto neckline = [](Vec3 p) {
    return p.y - 0.788f - 0.16f * std::abs(p.x) + (p.z < 0 ? 0.012f : 0.0f);
  };
  bodice = bodice.Painted(neckline, COBALT).Lined(neckline, 0.004f, BRASS);
  // White flowers on the blue, as if in relief.
  Shape flowers;
  // x and y are the place of the flower, but z is its size; the depth is worked out in the loop.
  for (const Vec3 at : {Vec3(0, 0.762f, 0.0147f), Vec3(0.024f, 0.748f, 0.01f), Vec3(-0.024f, 0.748f, 0.01f),
                        Vec3(0, 0.733f, 0.0095f)}) {
    // Finds the front of the bodice at this height. The radius is taken as a straight slope, about
    // 0.051 at y = 0.762, which follows the profile above closely enough, and 0.8 is the same
    // flattening. Change the profile or the flattening and this line must follow, or the flowers
    // sink in or float.
    const float front = 0.8f * std::sqrt(std::pow(0.0445f + 0.17f * (at.y - 0.722f), 2.0f) - at.x * at.x);
    Shape flower = Ball({at.z * 0.24f, at.z * 0.24f, 0.002f}, 10).Moved({0, 0, 0.0012f}).Colored(BRASS);
    for (int i = 0; i < 5; ++i)
      flower += Ball({at.z * 0.27f, at.z * 0.4f, 0.0016f}, 12)
                    .Moved({0, at.z * 0.48f, 0})
                    .Turned({0, 0, 72 * static_cast<float>(i)})
                    .Colored(WHITE);
    // Turned to face outwards as the surface does there: at x = 0.024 that is about 26 degrees.
    // The turn comes before the move, while the flower is still at the origin.
    flowers +=
        flower.Turned({10, glm::degrees(std::asin(at.x / 0.055f)), 0}).Moved({at.x, at.y, front + 0.0006f});
  }
  bodice += flowers;
  return bodice.In(GLAZE) +
         (Tube({Vec3(-0.062f, 0.804f, -0.004f), Vec3(0.062f, 0.804f, -0.004f)}, 0.0125f, 14, 1))
             .Colored(WHITE)
             .In(GLAZE) +
         Joint(BUILD.shoulder, 0.0168f).WithMirrored();
}

Shape Gear(float radius, float height, int teeth) {
  Shape gear = Cylinder(radius, height, 0.001f, 32);
  // A tooth is 3.4 radii divided by the number of teeth wide, where its share of the rim is 6.28
  // radii divided by the same number. So teeth take a little more than half of the rim, however
  // many there are. The colour is left to the caller.
  for (int i = 0; i < teeth; ++i)
    gear += Box({radius * 3.4f / static_cast<float>(teeth), height, 0.008f}, 0.0008f)
                .Moved({0, 0, radius + 0.002f})
                .Turned({0, 360.0f / static_cast<float>(teeth) * static_cast<float>(i), 0});
  return gear.In(BRASSY);
}
Shape Waist() {  // nothing but works
  // The spindle is longer than the gap it bridges: it runs from about 0.62 to 0.70, while the hips
  // end at 0.644 and the bodice begins at 0.694. That way no hole opens when the body bends.
  return Cylinder(0.0125f, 0.085f, 0.002f, 18).Moved({0, 0.662f, 0}).Colored(BRASS_DARK).In(BRASSY) +
         Gear(0.027f, 0.007f, 14).Moved({0, 0.683f, 0}).Colored(BRASS) +
         Gear(0.02f, 0.006f, 11).Moved({0, 0.668f, 0}).Colored(Hex(0xF3D9A0)) +
         Gear(0.03f, 0.007f, 16).Turned({0, 9, 0}).Moved({0, 0.652f, 0}).Colored(BRASS);
}
Shape Hips() {
  return Lathe({{0, 0.566f},
                {0.022f, 0.568f},
                {0.044f, 0.58f},
                {0.056f, 0.598f},
                {0.0575f, 0.614f},
                {0.049f, 0.632f},
                {0.035f, 0.642f},
                {0, 0.644f}},
               36)
             .Scaled({1, 1, 0.84f})
             .Colored(COBALT)
             .In(GLAZE) +
         Joint(BUILD.hip, 0.0235f).WithMirrored();
}

// It stands off almost level: lace above, gauze below.
Shape Tutu() {
  constexpr float TOP = 0.624f;
  const auto layer = [](float radius, float drop, int folds, float depth, float low) {
    std::vector<Vec2> profile;
    // The profile runs from the hem in to the waist. The drop grows with the square of the way
    // out, so the cloth leaves the waist level and bends down near the hem: the top layer is at
    // 0.624 inside and at 0.594 outside. Four steps around per fold give each one a crest, a
    // trough and the points between.
    for (int i = 7; i >= 0; --i) {
      const float out = static_cast<float>(i) / 7;
      profile.emplace_back(glm::mix(0.046f, radius, out), TOP - low - drop * out * out);
    }
    return Lathe(profile, folds * 4).Bent([=](Vec3 p) {
      const float angle = std::atan2(p.x, p.z),
                  out = std::clamp((std::hypot(p.x, p.z) - 0.046f) / (radius - 0.046f), 0.0f, 1.0f);
      // Only the outer 30 percent are scalloped, up to 3.5 percent at the hem, which takes a
      // radius of 0.205 to about 0.212 on a crest. The folds in height fade to nothing at the
      // waist, so that the layers stay smooth where they are joined to the body.
      const float scallop =
          1 + 0.035f * std::max(out - 0.7f, 0.0f) / 0.3f * std::cos(angle * static_cast<float>(folds));
      return Vec3(p.x * scallop, p.y + depth * out * std::cos(angle * static_cast<float>(folds)),
                  p.z * scallop);
    });
  };
  static const Finish LACE{"Lace", 0.3f, 0, Hex(0x14161C), 1, true};
  const auto ring = [](float radius, float folds, float wave) -> Where {
    return
        [=](Vec3 p) { return std::hypot(p.x, p.z) - radius - wave * std::cos(folds * std::atan2(p.x, p.z)); };
  };
  // The minus sign turns the ring inside out, so what gets painted is the border beyond 0.188. The
  // two SKY lines have opposite waves and cross each other again and again, which makes a chain
  // around 0.12.
  Shape tutu = layer(0.205f, 0.03f, 20, 0.0075f, 0)
                   .Colored(WHITE)
                   .Painted([=](Vec3 p) { return -ring(0.188f, 20, 0.006f)(p); }, COBALT)
                   .Lined(ring(0.172f, 20, 0.005f), 0.0035f, COBALT)
                   .Lined(ring(0.12f, 10, 0.012f), 0.0028f, SKY)
                   .Lined(ring(0.12f, 10, -0.012f), 0.0028f, SKY)
                   .In(LACE);
  // Each gauze layer starts 0.006 lower than the one before, so that they don't coincide at the
  // waist. The first is wider than the lace and peeps out under it; the second is narrower but
  // hangs lower.
  tutu += layer(0.226f, 0.052f, 18, 0.011f, 0.006f).Colored(Hex(0xE9F0FF)).In(GAUZE);
  tutu += layer(0.18f, 0.07f, 16, 0.011f, 0.012f).Colored(SKY).In(GAUZE);
  return tutu;
}

// ---- Limbs ----------------------------------------------------------------------------------

// A hollow piece of porcelain between two joints; `radii` from the upper one on.
Shape Piece(Vec3 from, Vec3 to, float gap, const std::vector<float>& radii) {
  // `gap` must be larger than the balls at both ends for the brass to show: the upper arm starts
  // 0.026 from the shoulder, whose ball has 0.0168. The radii are spread evenly over the length,
  // so there have to be at least two, and the two places must differ.
  const Vec3 way = glm::normalize(to - from);
  const Vec3 start = from + way * gap, end = to - way * gap;
  std::vector<Station> stations;
  for (size_t i = 0; i < radii.size(); ++i)
    stations.push_back(
        {glm::mix(start, end, static_cast<float>(i) / static_cast<float>(radii.size() - 1)), Vec2(radii[i])});
  return Tube(stations, 20, 2).Colored(WHITE).In(GLAZE);
}
// The limbs slant, so a border needs to know where their middle is at its height. The two ends
// must not be equally high, as their difference is the divisor.
Vec2 LineAt(Vec3 from, Vec3 to, float height) {
  const Vec3 at = glm::mix(from, to, (height - from.y) / (to.y - from.y));
  return {at.x, at.z};
}

// Every limb piece brings the ball at its lower end; the one at the shoulder comes with the chest
// and that of the hip with the hips. The border's height has to lie between the two joints.
Shape UpperArm() {
  Shape arm = Piece(BUILD.shoulder, BUILD.elbow, 0.026f, {0.0135f, 0.0172f, 0.0165f, 0.0145f, 0.0115f});
  return Bordered(arm, LineAt(BUILD.shoulder, BUILD.elbow, 0.75f), 0.75f, 0.014f, 7) +
         Joint(BUILD.elbow, 0.0126f);
}
Shape Forearm() {
  Shape arm = Piece(BUILD.elbow, BUILD.wrist, 0.02f, {0.0112f, 0.0152f, 0.0145f, 0.0122f, 0.0095f});
  return Bordered(arm, LineAt(BUILD.elbow, BUILD.wrist, 0.575f), 0.575f, 0.012f, 6) +
         Joint(BUILD.wrist, 0.0108f);
}
Shape Thigh() {
  Shape leg = Piece(BUILD.hip, BUILD.knee, 0.03f, {0.0205f, 0.0285f, 0.0285f, 0.026f, 0.0225f, 0.0175f});
  return Bordered(leg, LineAt(BUILD.hip, BUILD.knee, 0.43f), 0.43f, 0.02f, 8) + Joint(BUILD.knee, 0.0178f);
}
Shape Shin() {
  Shape leg = Piece(BUILD.knee, BUILD.ankle, 0.027f, {0.0165f, 0.0225f, 0.0235f, 0.0198f, 0.0155f, 0.0118f});
  // Ribbons cross up from the shoe.
  const Vec2 line = LineAt(BUILD.knee, BUILD.ankle, 0.18f);
  // Each pass draws one ribbon that winds up the leg, and the opposite sign of `turn` makes the
  // two cross. Half the angle is enough: after a full round the sine has only changed its sign, so
  // its zero line still meets itself at the back. One round climbs 3.14 / 46, about 0.068. The
  // factor 0.02 is near 1 / 46 and makes the value roughly a distance. Above 0.245 a constant 1
  // ends the ribbons, right under the band that ties them off.
  for (const float turn : {1.0f, -1.0f})
    leg = leg.Lined(
        [=](Vec3 p) {
          return p.y > 0.245f
                     ? 1.0f
                     : std::sin(std::atan2(p.x - line.x, p.z - line.y) * 0.5f * turn + (p.y - 0.15f) * 46) *
                           0.02f;
        },
        0.0048f, COBALT);
  return leg.Lined([](Vec3 p) { return p.y - 0.247f; }, 0.006f, COBALT) + Joint(BUILD.ankle, 0.0138f);
}
Shape Foot() {  // in its shoe, on the toes
  const Vec3 a = BUILD.ankle;
  const Vec3 toe(a.x, 0.0125f, a.z + 0.034f);
  // Ankle, ball of the foot and toe melt into one shape, which is cut off at the floor. The toe
  // needs that: a radius of 0.0132 around a middle at 0.0125 would reach 0.0007 below it.
  const Where foot = Inside(
      Flow(0.014f, {Limb(a + Vec3(0, -0.021f, 0.003f), 0.0145f, toe + Vec3(0, 0.034f, -0.004f), 0.0178f),
                    Limb(toe + Vec3(0, 0.034f, -0.004f), 0.0175f, toe, 0.0132f),
                    BallAt(a + Vec3(0, -0.024f, -0.012f), 0.0135f)}),
      Before({0, 0, 0}, {0, 1, 0}), 0.003f);
  // The edge of the shoe rises forwards: it is at y = 0.038 right under the ankle joint and at
  // about 0.075 above the toe, 0.034 further on. The sole is painted after the blue, which would
  // otherwise cover it.
  const auto vamp = [=](Vec3 p) { return p.y - 0.062f + (p.z - a.z) * -1.1f + 0.024f; };
  return Skin(foot, 0.0072f)
      .Colored(WHITE)
      .Painted(vamp, COBALT)
      .Lined(vamp, 0.003f, BRASS)
      .Painted([](Vec3 p) { return p.y - 0.009f; }, SKY)
      .In(GLAZE);
}

// ---- Hands: a pair that dances and a pair that holds ----------------------------------------------

Shape Hand(bool is_holding) {
  // Places are offsets from the wrist, scaled by BUILD.hand. The radii passed to Limb and to
  // `finger` are not scaled, so a change of BUILD.hand alters the length of the fingers but not
  // their thickness.
  const auto at = [](float x, float y, float z) { return BUILD.wrist + Vec3(x, y, z) * BUILD.hand; };
  Shape hand =
      Skin(Flow(0.008f, {Limb(at(0.001f, -0.011f, 0), 0.0075f, at(0.003f, -0.026f, 0.001f), 0.0095f),
                         EggAt(at(0.004f, -0.03f, 0.001f), Vec3(0.0088f, 0.0165f, 0.0165f) * BUILD.hand)}),
           0.0058f);
  // Each point makes the finger 9 percent of `radius` thinner: 0.0052 goes down to about 0.0038 at
  // the fourth.
  const auto finger = [&](const std::vector<Vec3>& points, float radius) {
    std::vector<Station> stations;
    for (size_t i = 0; i < points.size(); ++i)
      stations.push_back({points[i], Vec2(radius * (1 - 0.09f * static_cast<float>(i)))});
    hand += Tube(stations, 10, 3);
  };
  for (int i = 0; i < 4; ++i) {
    // The four fingers are spread from z = 0.0125, the forefinger, to about -0.0124.
    const float n = static_cast<float>(i), z = 0.0125f - 0.0083f * n;
    if (is_holding) {
      // Down, across and up again: the fingers close around whatever is held, with the thumb
      // coming from the other side.
      finger(
          {at(0.005f, -0.04f, z), at(-0.003f, -0.057f, z), at(-0.021f, -0.0595f, z), at(-0.031f, -0.047f, z)},
          0.0052f);
      continue;
    }
    // The forefinger leads, the middle one bows to the thumb.
    constexpr Vec3 MIDDLE[] = {{0.004f, -0.06f, 0.0155f},
                               {-0.003f, -0.06f, 0.005f},
                               {-0.0005f, -0.0595f, -0.0045f},
                               {0.004f, -0.0555f, -0.0155f}};
    constexpr Vec3 TIPS[] = {{0.001f, -0.084f, 0.019f},
                             {-0.016f, -0.077f, 0.007f},
                             {-0.0095f, -0.08f, -0.0045f},
                             {0.003f, -0.0745f, -0.0215f}};
    finger({at(0.005f, -0.04f, z), at(MIDDLE[i].x, MIDDLE[i].y, MIDDLE[i].z),
            at(TIPS[i].x, TIPS[i].y, TIPS[i].z)},
           0.005f);
  }
  if (is_holding)
    finger({at(0.0f, -0.018f, 0.012f), at(-0.012f, -0.029f, 0.0185f), at(-0.027f, -0.04f, 0.0125f)}, 0.006f);
  else
    finger({at(0.0f, -0.017f, 0.012f), at(-0.008f, -0.034f, 0.018f), at(-0.014f, -0.052f, 0.0135f)}, 0.0056f);
  return hand.Colored(WHITE).In(GLAZE);
}

// ---- What belongs to her ------------------------------------------------------------------------

Shape Key() {  // sticks out backwards
  // Modelled around the point where it is stuck into the back, with the shaft running towards
  // negative z. Its front end reaches 0.003 past the origin, so that no gap shows.
  Shape key = Cylinder(0.0065f, 0.05f, 0.002f, 14).Turned({90, 0, 0}).Moved({0, 0, -0.022f});
  // The loops are squeezed in z while they still lie flat; the turn then makes that their height,
  // so they end up wider than they are high.
  for (const float side : {-1.0f, 1.0f})
    key += Ring(0.0215f, 0.0058f, 28)
               .Scaled({1, 1, 0.8f})
               .Turned({90, 0, 0})
               .Moved({side * 0.0245f, 0, -0.054f}) +
           Ball(Vec3(0.0062f), 12).Moved({side * 0.05f, 0, -0.054f});
  return (key + Cylinder(0.0125f, 0.007f, 0.002f, 20).Turned({90, 0, 0}).Moved({0, 0, -0.002f}))
      .Colored(BRASS)
      .In(BRASSY);
}

Shape Fan() {  // opens upwards from the hand
  Shape fan;
  constexpr int RIBS = 11;
  for (int i = 0; i < RIBS; ++i) {
    // Eleven ribs from -62 to 62 degrees, 12.4 apart. Every second one lies 0.0018 further
    // forward, since neighbours overlap near the pivot. The move comes before the turn, so each
    // rib swings around the origin.
    const float degrees = -62 + 124.0f / (RIBS - 1) * static_cast<float>(i);
    fan += Box({0.006f, 0.088f, 0.0022f}, 0.0008f)
               .Moved({0, 0.03f, 0.0018f * static_cast<float>(i % 2)})
               .Turned({0, 0, degrees})
               .Colored(BRASS)
               .In(BRASSY);
  }
  // Folded paper between two arcs.
  const Shape leaf = Panel({1.998f, 0.062f, 0.0024f}, (RIBS - 1) * 2, 3).Bent([](Vec3 p) {
    // x runs over almost -1 to 1 and becomes an angle of nearly 63 degrees to each side, just past
    // the outer ribs; y becomes the distance from the pivot, 0.067 to 0.129. The cosine makes ten
    // folds with a crest near each rib, and the panel has two steps per fold, just one crest and
    // one trough, which keeps the creases sharp. They get shallower towards the pivot.
    const float angle = glm::radians(63 * p.x), radius = 0.098f + p.y;
    return Vec3(std::sin(angle) * radius, std::cos(angle) * radius,
                p.z + 0.0042f * std::cos((p.x + 1) * 3.1416f * (RIBS - 1)) * radius / 0.13f);
  });
  // With 0 waves the cosine is 1 throughout, so arc(0.082, 0) is a plain arc at 0.086. With 18
  // there is a wave for every 20 degrees.
  const auto arc = [](float radius, float waves) -> Where {
    return [=](Vec3 p) {
      return std::hypot(p.x, p.y) - radius - 0.004f * std::cos(waves * std::atan2(p.x, p.y));
    };
  };
  return fan +
         leaf.Colored(WHITE)
             .Painted([=](Vec3 p) { return -arc(0.119f, 18)(p); }, COBALT)
             .Lined(arc(0.096f, 18), 0.0026f, COBALT)
             .Lined(arc(0.082f, 0), 0.002f, SKY)
             .In(SATIN) +
         Ball(Vec3(0.0062f), 12).Colored(BRASS).In(BRASSY);
}

Shape MusicBox() {  // its lid is at the origin
  // The profile goes from the middle of the bottom around the outside to the middle of the lid.
  // The narrow groove from 0.113 to 0.1155 sets the lid apart from the rim; the lid itself is at y
  // = 0.
  Shape box =
      Lathe({{0, -BOX_HEIGHT},
             {0.15f, -BOX_HEIGHT},
             {0.156f, -BOX_HEIGHT + 0.004f},
             {0.156f, -BOX_HEIGHT + 0.01f},
             {0.143f, -BOX_HEIGHT + 0.016f},
             {0.14f, -0.022f},
             {0.15f, -0.014f},
             {0.151f, -0.007f},
             {0.146f, -0.003f},
             {0.116f, -0.003f},
             {0.1155f, -0.0055f},
             {0.113f, -0.0055f},
             {0.1125f, 0},
             {0, 0}},
            72)
          .Colored(WHITE)
          .Painted(
              [](Vec3 p) { return std::max(std::abs(p.y + 0.034f) - 0.0125f, 0.12f - std::hypot(p.x, p.z)); },
              COBALT)
          .Painted(
              [](Vec3 p) {
                // The remainder repeats the pattern eight times around the box, and its absolute
                // value mirrors it, which gives sixteen white chevrons. The stripe is at 1.3
                // halfway up the band and moves to about 1.68 at its edges. The second max is the
                // overlap with a band 0.002 narrower than the blue one, so that a blue margin
                // remains.
                return std::max(std::abs(std::abs(std::remainder(std::atan2(p.x, p.z) * 8, 6.2832f)) - 1.3f -
                                         36 * std::abs(p.y + 0.034f)) -
                                    0.24f,
                                std::max(std::abs(p.y + 0.034f) - 0.0105f, 0.12f - std::hypot(p.x, p.z)));
              },
              WHITE)
          .Lined(
              [](Vec3 p) {
                // Below the lid a constant 1 keeps the line away. On it the circle swings between
                // 0.084 and 0.096, twelve times around.
                return p.y < -0.004f
                           ? 1
                           : std::hypot(p.x, p.z) - 0.09f - 0.006f * std::cos(12 * std::atan2(p.x, p.z));
              },
              0.0035f, COBALT)
          .In(GLAZE);
  box += Ring(0.1395f, 0.0035f, 72).Moved({0, -0.0205f, 0}).Colored(BRASS).In(BRASSY);
  // Feet at 60, 180 and 300 degrees.
  for (int i = 0; i < 3; ++i)
    box += Ball({0.016f, 0.012f, 0.016f}, 16)
               .Moved({0, -BOX_HEIGHT + 0.011f, 0.148f})
               .Turned({0, 60 + 120 * static_cast<float>(i), 0})
               .Colored(BRASS)
               .In(BRASSY);
  // A crank at its side.
  return box + (Tube({{0.138f, -0.034f, 0},
                      {0.178f, -0.034f, 0},
                      {0.182f, -0.034f, 0.002f},
                      {0.182f, -0.016f, 0.026f}},
                     0.0036f, 10, 4) +
                Ball(Vec3(0.0085f), 14).Moved({0.188f, -0.014f, 0.028f}))
                   .Colored(BRASS)
                   .In(BRASSY);
}

// ---- All together ---------------------------------------------------------------------------

void MakePorceLina(const std::filesystem::path& package) {
  // The figure is named after the last part of the package's path. The body comes first, because
  // sections, swaps and points refer to its bones by name. Points come before the parts that are
  // fastened to them, and the poses are written last, from the finished figure.
  Figure figure(package.filename());
  AddBody(figure, BUILD);
  static const FaceColors COLORS{WHITE,         Hex(0xF58A9C), Hex(0x203C96), Hex(0x8FC4FF),
                                 Hex(0x232A55), Hex(0x3D4F9A), Hex(0xC8324F), 0.8f};
  static const Finish FACES[] = {Face("Face_smile", Mood::Smile, COLORS),
                                 Face("Face_dreamy", Mood::Dreamy, COLORS),
                                 Face("Face_asleep", Mood::Asleep, COLORS)};
  figure.Section("Head", Worn(Hair()));
  // The face is shaped once and handed over in three finishes. Each goes by the name of its
  // finish, so the names above are the ones a pose has to use.
  const Shape face = Worn(FaceShape());
  for (const Finish& finish : FACES) figure.Swap("Face", finish.name, "Head", face.In(finish));

  figure.Section("Neck", Cylinder(0.0155f, 0.05f, 0.003f, 20).Moved({0, 0.862f, 0}).Colored(WHITE).In(GLAZE) +
                             Ring(0.0165f, 0.0036f, 24).Moved({0, 0.845f, 0}).Colored(BRASS).In(BRASSY));
  figure.Section("Chest", Chest());
  figure.Section("Waist", Waist());
  figure.Section("Hips", Hips());
  // 0.624 is TOP in Tutu once more; change both together.
  AddSkirt(figure, Tutu(), 0.624f, 0.044f);
  figure.SectionPair("Arm", UpperArm());
  figure.SectionPair("Elbow", Forearm());
  figure.SectionPair("Thigh", Thigh());
  figure.SectionPair("Knee", Shin());
  figure.SectionPair("Foot", Foot());
  // Both pairs are modelled as right hands, around the right wrist, and mirrored for the left. The
  // names come out as R_Hand_dance, L_Hand_dance, R_Hand_hold and L_Hand_hold.
  for (const bool is_holding : {false, true})
    for (const std::string side : {"R_", "L_"}) {
      const Shape hand = Hand(is_holding);
      figure.Swap(side + "Hand", side + (is_holding ? "Hand_hold" : "Hand_dance"), side + "Hand",
                  side == "R_" ? hand : hand.Mirrored());
    }

  AddGrips(figure, BUILD);
  figure.Point("Back", "Chest", {0, 0.755f, -0.043f});
  figure.Point("Floor", "Root", Vec3(0));
  // Key, fan and box are each modelled around the origin, which is the spot that meets the point
  // they are put on.
  figure.Part("Key", "Brass_key", {"Back"}, Key());
  figure.Part("Fan", "Paper_fan", {"R_Hand", "L_Hand"}, Fan());
  figure.Part("Box", "Music_box", {"Floor"}, MusicBox());
  figure.Write(package);
  WritePoses(figure, package);
}

// Nothing else in this namespace calls MakePorceLina; it is reached through the pointer handed
// over here together with the name.
const Adds PORCE_LINA("Porce_lina", &MakePorceLina);

}  // namespace

}  // namespace sculptor::porce_lina
