// Fern_ando: a round machine on six legs that explores ruins, and keeps a fern in its hatch.
#include "content/sculptor/FernAndo.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::fern_ando {

namespace {

constexpr Color SEA = Hex(0x62BFAB);
constexpr Color SEA_DARK = Hex(0x2E7F78);
constexpr Color CREAM = Hex(0xFBF0D8);
constexpr Color RUST = Hex(0xCF6235);
constexpr Color RUST_DARK = Hex(0x8A3B22);
constexpr Color IRON = Hex(0x54443F);
constexpr Color LEAF = Hex(0x5FA83C);
constexpr Color LEAF_LIGHT = Hex(0xB4DB5E);

// LID, CLEAR and the finishes in MakeFernAndo name their fields, because they set some and skip
// others; the short ones here go by position, so their numbers must keep the order of Finish.
const Finish ENAMEL{"Enamel", 0.6f};
const Finish OXIDE{"Oxide", 0.42f, 0.25f};
// The swapped lids lie in front of each other, and would leave their shade on the one that is seen.
const Finish LID{.name = "Lid", .gloss = 0.5f, .shade = 0.15f};
const Finish FLAME{"LanternLight", 0.3f, 0, Hex(0xFFB640)};
const Finish CLEAR{.name = "ClearGlass", .gloss = 0.9f, .opacity = 0.28f, .both_sides = true};

Shape Bolt(float size) {
  return Ball({size, size * 0.6f, size}, 10).Colored(RUST).In(OXIDE);
}

// ---- Body: a round pot, whose middle is here --------------------------------------------------

constexpr Vec3 MIDDLE{0, 0.285f, 0};

// y counts from MIDDLE, not from the ground. The outline is a squared-off oval: radius and height,
// each as a share of its greatest, give 1 when raised to 2.5 and added. So y = 0 gives 0.146 and y
// = 0.057 gives about 0.135. The max holds the base at 0 beyond 0.114 up or down, where pow would
// otherwise return NaN.
float BodyRadius(float y) {
  return 0.146f * std::pow(std::max(1 - std::pow(std::abs(y) / 0.114f, 2.5f), 0.0f), 1 / 2.5f);
}
// 0 degrees looks along +z and 90 along +x. The distance above is added to the level radius and
// not along the slope of the surface, so a point with more of it lies straight outwards at the
// same height.
Vec3 OnBody(float degrees, float y, float above = 0) {  // to the right from the front
  const float radius = BodyRadius(y) + above;
  return MIDDLE + Vec3(radius * std::sin(glm::radians(degrees)), y, radius * std::cos(glm::radians(degrees)));
}

// The outline runs from the flat bottom up to the crown, with heights taken from an angle between
// -52 and 90 degrees so that the points crowd together where the top closes.
Shape Body() {
  std::vector<Vec2> profile{{0, -0.09f}};
  for (int i = 0; i <= 26; ++i) {
    const float angle = glm::radians(-52.0f + 142.0f * static_cast<float>(i) / 26);
    const float y = 0.114f * std::sin(angle);
    // The last point is put on the axis by hand. Near the crown the root magnifies rounding: an
    // error of 1e-7 would leave a hole with a radius of about 0.0002.
    profile.emplace_back(i == 26 ? 0 : BodyRadius(y), y);
  }
  // The paint functions come after Moved and see the moved points, so the belt needs MIDDLE.y in
  // it: 0.285 - 0.036 = 0.249. Paint falls where a function is negative, here below the belt, and
  // a line runs where it is zero.
  const float belt = MIDDLE.y - 0.036f;
  Shape body = Lathe(profile, 60)
                   .Moved(MIDDLE)
                   .Colored(SEA)
                   .In(ENAMEL)
                   .Painted([=](Vec3 p) { return p.y - belt; }, CREAM)
                   .Lined([=](Vec3 p) { return p.y - belt; }, 0.0042f, SEA_DARK)
                   .Lined([](Vec3 p) { return std::abs(p.x) - 0.104f; }, 0.003f, SEA_DARK);
  for (int i = 0; i < 18; ++i) {
    const float degrees = 10 + 20 * static_cast<float>(i);
    const Vec3 at = OnBody(degrees, -0.047f);
    // The target lies one unit further out at the same height, so each bolt points level, away
    // from the axis, however the pot curves there.
    body += Bolt(0.0046f).Aimed(at, OnBody(degrees, -0.047f, 1));
  }
  // Round covers at its sides, like ears.
  body += Lathe({{0, 0.0f},
                 {0.036f, 0.0f},
                 {0.036f, 0.012f},
                 {0.031f, 0.018f},
                 {0.024f, 0.0185f},
                 {0.022f, 0.0145f},
                 {0.011f, 0.0145f},
                 {0.0095f, 0.022f},
                 {0.005f, 0.0245f},
                 {0, 0.025f}},
                32)
              .Colored(RUST)
              .In(OXIDE)
              .Aimed(OnBody(90, 0.014f, -0.007f), OnBody(90, 0.014f, 1))
              .WithMirrored();
  // Where the lens sits.
  body += Lathe({{0, 0}, {0.086f, 0}, {0.089f, 0.004f}, {0.087f, 0.034f}, {0.08f, 0.038f}, {0, 0.038f}}, 48)
              .Colored(SEA_DARK)
              .In(ENAMEL)
              .Turned({90, 0, 0})
              .Moved({0, EYE.y, 0.098f});
  // The hatch: a rim full of earth.
  body += Ring(0.053f, 0.0085f, 40).Moved({0, 0.395f, PLANT.z}).Colored(RUST).In(OXIDE) +
          Ball({0.05f, 0.012f, 0.05f}, 24).Moved({0, 0.394f, PLANT.z}).Colored(Hex(0x5A3B2A)).In(MATT);
  return body;
}

// A rolled blanket on its back, with straps.
Shape Bedroll() {
  // The roll has a radius of 0.036, so its near side comes to 0.14 behind the axis. The pot is
  // almost 0.146 wide at that height, and the blanket presses into it by some 0.006 instead of
  // floating.
  const float out = 0.176f;
  // The roll is made upright along y, with its stripes, end rings and bands set by height, and is
  // laid across the back only when all of them are on it.
  Shape roll = Cylinder(0.036f, 0.172f, 0.01f, 32)
                   .Colored(CREAM)
                   .In(MATT)
                   .Painted([](Vec3 p) { return std::abs(std::abs(p.y) - 0.066f) - 0.006f; }, RUST);
  for (const float end : {-1.0f, 1.0f})
    for (const float radius : {0.009f, 0.019f})
      roll += Ring(radius, 0.0018f, 24).Moved({0, end * 0.0855f, 0}).Colored(RUST_DARK).In(MATT);
  for (const float x : {-0.042f, 0.042f})
    roll += Lathe({{0.0355f, -0.0075f}, {0.0385f, -0.0065f}, {0.0385f, 0.0065f}, {0.0355f, 0.0075f}}, 32)
                .Moved({0, x, 0})
                .Colored(RUST_DARK)
                .In(MATT);
  // Turning comes before the long straps are added, because those are already given in the
  // coordinates of the whole figure and would be turned away with the roll.
  roll = roll.Turned({0, 0, 90}).Moved({0, 0.292f, -out});
  for (const float x : {-0.042f, 0.042f}) {  // up to the hatch
    std::vector<Station> strap;
    for (const float y : {0.012f, 0.04f, 0.062f, 0.08f, 0.093f, 0.102f, 0.108f}) {
      // The strap keeps its x and finds its depth on the round body, which works only while the
      // radius is larger than 0.042. At the highest point, y = 0.108, the radius is about 0.064
      // and the strap lies 0.048 behind the axis. Near 0.114 the root would be of a negative
      // number.
      const float radius = BodyRadius(y);
      strap.push_back({MIDDLE + Vec3(x, y, -std::sqrt(radius * radius - x * x)), {0.0075f, 0.0028f}});
    }
    roll += Tube(strap, 10, 3, {0, 1, -1}).Colored(RUST_DARK).In(MATT);
  }
  return roll;
}

Shape Cup() {  // under the body; the legs begin here
  Shape cup = Lathe({{0, -0.034f},
                     {0.045f, -0.034f},
                     {0.07f, -0.029f},
                     {0.094f, -0.014f},
                     {0.104f, 0.004f},
                     {0.108f, 0.02f},
                     {0.113f, 0.025f},
                     {0.112f, 0.032f},
                     {0.1f, 0.034f},
                     {0, 0.034f}},
                    48)
                  .Moved(HIPS)
                  .Colored(RUST)
                  .In(OXIDE)
                  .Lined([](Vec3 p) { return p.y - HIPS.y - 0.017f; }, 0.0035f, RUST_DARK);
  return cup + Ball({0.026f, 0.012f, 0.026f}, 20).Moved(HIPS - Vec3(0, 0.034f, 0)).Colored(CREAM).In(ENAMEL);
}

// ---- The lens ---------------------------------------------------------------------------------

Shape Barrel() {
  // It is made standing on y and painted so, then tipped until y points forward. Hence p.y in the
  // paint means depth along the barrel. The max of the two distances is negative only where both
  // are, which keeps the dark paint to the hollow inside the rim.
  return Lathe({{0, 0.0f},
                {0.072f, 0.0f},
                {0.079f, 0.004f},
                {0.08f, 0.018f},
                {0.0845f, 0.021f},
                {0.087f, 0.027f},
                {0.087f, 0.044f},
                {0.0845f, 0.05f},
                {0.078f, 0.052f},
                {0.0735f, 0.048f},
                {0.072f, 0.038f},
                {0, 0.036f}},
               60)
      .Colored(CREAM)
      .In(ENAMEL)
      .Painted([](Vec3 p) { return p.y - 0.0215f; }, RUST, OXIDE)
      .Painted([](Vec3 p) { return std::max(std::hypot(p.x, p.z) - 0.0735f, 0.03f - p.y); }, IRON, MATT)
      .Turned({90, 0, 0})
      .Moved(EYE);
}

// The order matters: MakeFernAndo uses these values as indexes into LOOKS.
enum class Look { Curious, Sleepy, Alarmed };

// Places and sizes are shares of the picture, with its middle at 0.5. Each fill covers what was
// painted before, so the order goes from the back of the eye to the glints on it.
std::shared_ptr<Texture> PaintLook(Look look) {
  Canvas canvas(512, 512, Hex(0x0F2C36));
  const Vec2 middle(0.5f, look == Look::Sleepy ? 0.43f : 0.5f);
  canvas.Fill(Oval({0.5f, 0.36f}, {0.42f, 0.36f}), Hex(0x1F5E66), 0.25f);
  for (const float ring : {0.455f, 0.41f})  // glass behind glass
    canvas.Fill(Oval({0.5f, 0.5f}, Vec2(ring)) && !Oval({0.5f, 0.5f}, Vec2(ring - 0.012f)),
                Hex(0x4FA3A0).WithAlpha(0.55f), 0.004f);
  // Fright widens the iris from 0.34 to 0.385 and shrinks the pupil from 0.215 to 0.088, so much
  // more of the pale colour shows.
  const float size = look == Look::Alarmed ? 0.385f : 0.34f;
  const float pupil = look == Look::Alarmed ? 0.088f : look == Look::Sleepy ? 0.18f : 0.215f;
  const Color above = look == Look::Alarmed ? Hex(0xFFE9B4) : Hex(0xF08A2C);
  const Color below = look == Look::Alarmed ? Hex(0xFFFBEA) : Hex(0xFFE58A);
  canvas.Fill(Oval(middle, Vec2(size + 0.035f)), above.WithAlpha(0.4f), 0.06f);
  canvas.Fill(Oval(middle, Vec2(size)), [=](Vec2 p) {
    const Vec2 way = p - middle;
    // Nine rays, bent into a swirl by the distance from the middle. The factor on the angle must
    // stay a whole number, or a seam would show where atan2 jumps from 180 to -180 degrees.
    const float blade = 0.5f + 0.5f * std::sin(std::atan2(way.y, way.x) * 9 + glm::length(way) * 14);
    // The blend is even at the middle and reaches a pure colour at two thirds of the size, for
    // instance 0.227 away when the size is 0.34. The rays add at most 12 percent of white.
    return Mixed(Mixed(above, below, std::clamp(0.5f - way.y / size * 0.75f, 0.0f, 1.0f)), Hex(0xFFFFFF),
                 0.12f * blade);
  });
  canvas.Fill(Oval(middle, Vec2(pupil)), Hex(0x1A1420), 0.006f);
  canvas.Fill(Oval(middle - Vec2(0, pupil * 0.5f), {pupil * 0.62f, pupil * 0.36f}), Hex(0x6A3A2C), 0.05f);
  // The thin ring lies from 0.135 to 0.16, well outside the small pupil of 0.088; with the wide
  // pupils of the other looks it would be lost in the dark.
  if (look == Look::Alarmed) {
    canvas.Fill(Oval(middle, Vec2(0.16f)) && !Oval(middle, Vec2(0.135f)), Hex(0xE8793A), 0.004f);
    canvas.Fill(Oval(middle + Vec2(-0.035f, 0.04f), Vec2(0.03f)), Hex(0xFFFFFF), 0.004f);
  } else {
    canvas.Fill(Oval(middle + Vec2(-0.1f, 0.125f), {0.075f, 0.085f}), Hex(0xFFFFFF), 0.004f);
    canvas.Fill(Oval(middle + Vec2(0.11f, -0.09f), Vec2(0.034f)), Hex(0xFFFFFF), 0.004f);
    canvas.Fill(Oval(middle + Vec2(0.055f, -0.15f), Vec2(0.016f)), Hex(0xFFFFFF), 0.004f);
  }
  return canvas.Picture();
}

// Only the front half of the flattened ball is kept, with 0.001 more behind its widest place. The
// picture is laid on while the ball is still around the origin, as its corners are given from
// there; moving comes last.
Shape Glass(const Finish& finish) {
  return Ball({0.0725f, 0.0725f, 0.024f}, 44)
      .Without([](Vec3 p) { return p.z + 0.001f; })
      .Projected({-0.0725f, -0.0725f}, {0.0725f, 0.0725f})
      .In(finish)
      .Moved(EYE + Vec3(0, 0, 0.036f));
}
// The lid is a slightly larger half ball than the one in Glass: 0.001 wider, and 0.0035 further
// forward in the middle. The given function says where it is cut away, by being negative. The dark
// line is centred 0.0026 inside the cut, half its own width, so that it ends at the edge.
Shape Shutter(const Where& open) {  // over the glass
  return Ball({0.0735f, 0.0735f, 0.0275f}, 44)
      .Without([](Vec3 p) { return p.z + 0.001f; })
      .Without(open)
      .Colored(SEA)
      .In(LID)
      .Lined([=](Vec3 p) { return open(p) - 0.0026f; }, 0.0052f, SEA_DARK);
}
Shape Shutters(Look look) {
  // Alarmed matches neither case and leaves this empty: the eye is wide open, with no lid at all.
  Shape shutters;
  // The lid remains above y = 0.053 in the middle and reaches a little lower at the sides, to
  // 0.0455 at x = 0.05.
  if (look == Look::Curious) shutters = Shutter([](Vec3 p) { return p.y - 0.053f + 3 * p.x * p.x; });
  if (look == Look::Sleepy) {  // nearly shut: a little light gets out
    const auto slit = [](float low, float width, float radius) {
      std::vector<Station> line;
      for (int i = -6; i <= 6; ++i) {
        const float part = static_cast<float>(i) / 6;
        const Vec2 at(width * part, low + 0.017f * part * part);
        // This is the height of the lid's own surface, so 0.0735 and 0.0275 must follow the sizes
        // in Shutter, and the line must stay within its rim. The end of the wider slit, at 0.05
        // and 0.0045, gives 0.73 and so a depth of 0.020.
        const float height = std::sqrt(1 - glm::dot(at, at) / (0.0735f * 0.0735f));
        line.push_back({{at, 0.0275f * height}, {radius * (1.1f - 0.6f * std::abs(part)), 0.0016f}});
      }
      return Tube(line, 10, 2);
    };
    // A constant 1 is nowhere negative, so nothing is cut from the lid, and it is nowhere near the
    // value where the edge line would run.
    shutters = Shutter([](Vec3) { return 1.0f; }) + slit(-0.0125f, 0.05f, 0.006f).Colored(IRON).In(LID) +
               slit(-0.021f, 0.036f, 0.0034f).Colored(Hex(0xFFD070)).In(FLAME);
  }
  // The same offset as in Glass; if only one of them changes, the lid parts from the lens or sinks
  // into it.
  return shutters.Moved(EYE + Vec3(0, 0, 0.036f));
}

Shape Brow() {  // a shade over the lens
  // The panel is 2 wide, so p.x goes from -1 to 1 and becomes an angle of 56 degrees to each side
  // of the top. Its thickness turns into radius, and its height into depth along z, stretched by
  // 1.15 in the middle but only by about 0.97 at the ends, which makes a peak.
  return Panel({2, 0.036f, 0.006f}, 26, 5)
      .Bent([](Vec3 p) {
        const float angle = glm::radians(56 * p.x);
        const float radius = 0.0945f + p.z;
        const float length = 0.75f + 0.4f * std::cos(angle);
        return Vec3(radius * std::sin(angle), radius * std::cos(angle), 0.04f + p.y * length);
      })
      .Colored(RUST)
      .In(OXIDE)
      .Moved(EYE);
}

// ---- Legs -------------------------------------------------------------------------------------

Shape Thigh(Vec3 hip) {
  // Thigh, Shin and Foot add the same offsets to the hip as AddBones does, so each piece is made
  // around the bone that turns it. The tube stops at 86 percent to leave room for the knee joint.
  const Vec3 knee = hip + TO_KNEE;
  return Ball(Vec3(0.0235f), 20).Moved(hip).Colored(IRON).In(OXIDE) +
         Tube({{glm::mix(hip, knee, 0.2f), Vec2(0.0135f)},
               {glm::mix(hip, knee, 0.3f), Vec2(0.019f)},
               {glm::mix(hip, knee, 0.6f), Vec2(0.0195f)},
               {glm::mix(hip, knee, 0.86f), Vec2(0.0145f)}},
              16, 4)
             .Colored(SEA)
             .In(ENAMEL);
}
Shape Shin(Vec3 hip) {
  const Vec3 knee = hip + TO_KNEE, foot = knee + TO_FOOT;
  const auto along = [=](float part) { return glm::mix(knee, foot, part); };
  // Three cylinders, each thinner and longer than the last, so that every one shows at both ends
  // of the one around it. They are turned to lie along z, the axis of the knee's hinge.
  const Shape joint = Cylinder(0.0235f, 0.03f, 0.004f, 24).Colored(IRON).In(OXIDE) +
                      Cylinder(0.0175f, 0.04f, 0.004f, 24).Colored(RUST).In(OXIDE) +
                      Cylinder(0.007f, 0.046f, 0.002f, 12).Colored(CREAM).In(ENAMEL);
  return joint.Turned({90, 0, 0}).Moved(knee) +
         Tube({{along(0.1f), {0.015f, 0.015f}},
               {along(0.22f), {0.0205f, 0.0205f}},
               {along(0.42f), {0.0215f, 0.0215f}},
               {along(0.66f), {0.0165f, 0.0165f}},
               {along(0.84f), {0.0125f, 0.0125f}}},
              18, 4)
             .Colored(CREAM)
             .In(ENAMEL)
             .Painted([=](Vec3 p) { return glm::dot(p - along(0.62f), -TO_FOOT); }, SEA) +
         Tube({along(0.8f), along(1)}, 0.0085f, 12, 2).Colored(IRON).In(OXIDE);
}
// The sole is 0.036 below the bone, which must equal ANKLE, as the poses put the bone at that
// height to stand on the ground. As built it fits too: 0.182 + 0.01 - 0.156 = 0.036.
Shape Foot(Vec3 hip) {
  return Lathe({{0, -0.036f},
                {0.025f, -0.036f},
                {0.0295f, -0.032f},
                {0.031f, -0.025f},
                {0.029f, -0.015f},
                {0.022f, -0.005f},
                {0.016f, 0.0f},
                {0.0165f, 0.004f},
                {0.014f, 0.0075f},
                {0, 0.0085f}},
               26)
      .Colored(RUST)
      .In(OXIDE)
      .Painted([](Vec3 p) { return p.y + 0.0265f; }, IRON, MATT)
      .Moved(hip + TO_KNEE + TO_FOOT);
}

// ---- Arms -------------------------------------------------------------------------------------

const Vec3 CLAW = HAND + Vec3(0.0125f, -0.016f, 0);
// These roots serve both as bones and as the places where the shapes begin, so the fingers turn
// about their own ends.
const Vec3 THUMB = HAND + Vec3(-0.0125f, -0.016f, 0);

Shape UpperArm() {
  return Ball(Vec3(0.0175f), 18).Moved(SHOULDER).Colored(RUST).In(OXIDE) +
         Tube({SHOULDER, ELBOW}, 0.0085f, 12, 2).Colored(IRON).In(OXIDE);
}
// The sleeve is made along y from the elbow at the origin, and striped before it is aimed. It ends
// at 0.053 of the 0.060 to the hand; the palm fills the rest.
Shape Forearm() {
  return Ball(Vec3(0.0135f), 16).Moved(ELBOW).Colored(RUST).In(OXIDE) +
         Lathe({{0, 0.008f},
                {0.01f, 0.008f},
                {0.0135f, 0.014f},
                {0.0185f, 0.04f},
                {0.02f, 0.05f},
                {0.0185f, 0.053f},
                {0, 0.053f}},
               24)
             .Colored(SEA)
             .In(ENAMEL)
             .Lined([](Vec3 p) { return p.y - 0.043f; }, 0.004f, CREAM)
             .Aimed(ELBOW, HAND);
}
Shape Palm() {
  return Ball({0.0165f, 0.0145f, 0.0145f}, 18).Moved(HAND + Vec3(0, -0.006f, 0)).Colored(IRON).In(OXIDE);
}
// The finger bulges to the side given by out, then bends back past its root. With both roots
// 0.0125 from the hand's middle, the tips end 0.008 from it on either side, so there is a small
// gap between them.
Shape Claw(Vec3 root, float out) {
  return Tube({{root, Vec2(0.0075f)},
               {root + Vec3(out * 0.0075f, -0.013f, 0), {0.0085f, 0.0075f}},
               {root + Vec3(out * 0.0035f, -0.027f, 0), {0.0075f, 0.0065f}},
               {root + Vec3(out * -0.0045f, -0.036f, 0), {0.0055f, 0.005f}}},
              12, 4)
      .Colored(CREAM)
      .In(ENAMEL);
}

// ---- What grows there -------------------------------------------------------------------------

// A frond arches outwards from the origin and carries leaves on both sides.
Shape Frond(float length, float rise, float degrees) {
  // The height follows a sine that peaks at about three quarters of the way, after which the frond
  // droops to 86 percent of its rise. The reach grows faster towards the tip: halfway along it is
  // only 39 percent of the length.
  const auto at = [=](float part) {
    return Vec3(0, rise * std::sin(part * 2.1f), length * part * (0.55f + 0.45f * part));
  };
  std::vector<Station> stem;
  for (int i = 0; i <= 5; ++i) {
    const float part = static_cast<float>(i) / 5;
    stem.push_back({at(part), Vec2(0.0028f - 0.0018f * part)});
  }
  Shape frond = Tube(stem, 8, 3).Colored(LEAF);
  for (int i = 0; i < 13; ++i) {
    const float part = 0.26f + 0.73f * static_cast<float>(i) / 12;
    // The angle runs from about 36 to 166 degrees, so the sine stays positive for pow. Leaves are
    // longest, 0.034, a little past the middle, and shrink to about 0.011 at the tip.
    const float size = 0.034f * std::pow(std::sin(glm::radians(25 + 143 * (part - 0.2f) / 0.8f)), 0.8f);
    const Vec3 way = glm::normalize(at(part + 0.02f) - at(part - 0.02f));
    // A positive turn about x tips the forward direction down, hence the minus: where the stem
    // rises, the leaves must tilt the other way.
    const float pitch = glm::degrees(std::atan2(-way.y, way.z));
    // The leaf is first moved so that its root is on the stem, then swept and tilted. Mirroring
    // follows those turns, so that both sides match, and comes before the pitch, which the two
    // sides share.
    for (const float side : {-1.0f, 1.0f})
      frond += Ball({size * 0.5f, 0.0015f, 0.0048f}, 8)
                   .Moved({size * 0.5f, 0, 0})
                   .Turned({0, -28, -12})
                   .Scaled({side, 1, 1})
                   .Turned({pitch, 0, 0})
                   .Moved(at(part))
                   .Colored(Mixed(LEAF, LEAF_LIGHT, part));
  }
  return frond.Turned({0, degrees, 0}).In(SATIN);
}
Shape Curl(float height, float degrees) {  // a young one, still rolled up
  std::vector<Station> line{{{0, 0, 0}, Vec2(0.0036f)}, {{0, height * 0.55f, -0.004f}, Vec2(0.0036f)}};
  // Twelve points, 36 degrees apart, make a little more than one whole turn, while the radius
  // falls from 0.0135 to about 0.003. This keeps the coil from running into itself.
  for (int i = 0; i <= 11; ++i) {
    const float turn = glm::radians(36.0f * static_cast<float>(i));
    const float radius = 0.0135f - 0.00095f * static_cast<float>(i);
    line.push_back({{0, height + radius * std::sin(turn), 0.011f - radius * std::cos(turn)},
                    Vec2(0.0038f - 0.0001f * static_cast<float>(i))});
  }
  return Tube(line, 8, 2).Turned({0, degrees, 0}).Colored(LEAF_LIGHT).In(SATIN);
}
Shape Fern() {
  Shape fern;
  // Each row is length, rise and direction. The directions are 54 to 66 degrees apart, uneven on
  // purpose of variety but without a bare side.
  constexpr float FRONDS[][3] = {{0.12f, 0.088f, 12},   {0.125f, 0.102f, 74}, {0.115f, 0.088f, 128},
                                 {0.105f, 0.11f, -166}, {0.12f, 0.09f, -106}, {0.125f, 0.108f, -48}};
  for (const auto& frond : FRONDS) fern += Frond(frond[0], frond[1], frond[2]);
  // The fern starts at a height of 0.4, just under the top of the earth at 0.406, so no stem hangs
  // in the air.
  return (fern + Curl(0.105f, 60) + Curl(0.07f, -70).Moved({-0.01f, 0, 0.012f}))
      .Moved(PLANT + Vec3(0, 0.012f, 0));
}
Shape Flower() {  // what the wind brought
  Shape flower =
      Tube({{0, 0, 0}, {0.006f, 0.04f, 0.004f}, {-0.002f, 0.082f, 0.01f}}, 0.0034f, 8, 5).Colored(LEAF);
  Shape bloom = Ball({0.0135f, 0.0085f, 0.0135f}, 18).Colored(Hex(0xF6B33C));
  for (int i = 0; i < 11; ++i)
    bloom += Ball({0.0072f, 0.0022f, 0.0165f}, 12)
                 .Turned({-12, 0, 0})
                 .Moved({0, 0.001f, 0.024f})
                 .Turned({0, 360.0f / 11 * static_cast<float>(i), 0})
                 .Colored(Hex(0xFFFAF0));
  flower += bloom.Turned({48, 0, 0}).Moved({-0.002f, 0.086f, 0.014f});
  for (const float degrees : {15.0f, 100.0f, 190.0f, 275.0f})
    flower += Tube({{{0, 0, 0}, Vec2(0.003f)},
                    {{0, 0.02f, 0.022f}, {0.0125f, 0.002f}},
                    {{0, 0.02f, 0.044f}, {0.0105f, 0.002f}},
                    {{0, 0.008f, 0.06f}, {0.001f, 0.001f}}},
                   12, 4, {0, 1, 0})
                  .Turned({0, degrees, 0})
                  .Colored([](const Corner& corner) {
                    return Mixed(LEAF, LEAF_LIGHT, std::clamp(corner.position.y * 30, 0.0f, 1.0f));
                  });
  // Scaling comes before moving, while the root is at the origin, so the flower grows without
  // leaving its place in the earth.
  return flower.In(SATIN).Scaled(1.4f).Moved(PLANT + Vec3(0, 0.012f, 0));
}

Shape Lid() {              // made shut around the origin, with its hinge at the back
  std::vector<Vec2> star;  // of a compass
  for (int i = 0; i < 16; ++i) {
    const float angle = glm::radians(22.5f * static_cast<float>(i));
    // Even steps are points and odd ones the notches between them. Every fourth step, at 0, 90,
    // 180 and 270 degrees, is a long point of 0.041; those halfway between are short.
    const float radius = i % 2 == 1 ? 0.0165f : i % 4 == 0 ? 0.041f : 0.028f;
    star.emplace_back(radius * std::sin(angle), radius * std::cos(angle));
  }
  // The flat star is laid down and then curved to follow the lid's dome. It stays just above it:
  // 0.0198 against 0.019 in the middle, and about 0.016 against 0.015 at the long points.
  const Shape compass =
      Sign(star)
          .Turned({-90, 0, 0})
          .Bent([](Vec3 p) { return p + Vec3(0, 0.0198f - 2.2f * (p.x * p.x + p.z * p.z), 0); })
          .Colored(CREAM)
          .In(ENAMEL);
  // Moving the lid forward by its radius brings its back edge to the origin, so that the turn
  // swings it about the hinge. At 104 degrees it stands open and leans back by 14. This is the
  // rest position from which the Hatch bone turns; the pin is added afterwards and only moved.
  return (compass +
          Lathe({{0, 0.0f},
                 {0.052f, 0.0f},
                 {0.055f, 0.003f},
                 {0.055f, 0.008f},
                 {0.045f, 0.014f},
                 {0.025f, 0.018f},
                 {0, 0.019f}},
                40)
              .Colored(SEA)
              .In(ENAMEL)
              .Painted([](Vec3 p) { return std::max(p.y - 0.0015f, std::hypot(p.x, p.z) - 0.044f); }, CREAM) +
          Ball({0.0085f, 0.004f, 0.0085f}, 18).Moved({0, 0.0195f, 0}).Colored(RUST).In(OXIDE))
             .Moved({0, 0, 0.055f})
             .Turned({-104, 0, 0})
             .Moved(HATCH) +
         Cylinder(0.007f, 0.04f, 0.002f, 14).Turned({0, 0, 90}).Moved(HATCH).Colored(IRON).In(OXIDE);
}

Shape Antenna() {
  // The first two stations are the places of the two antenna bones, so the soft tube bends where
  // they turn.
  std::vector<Station> line{
      {ANTENNA, Vec2(0.006f)}, {ANTENNA_MIDDLE, Vec2(0.0035f)}, {ANTENNA_TIP, Vec2(0.0028f)}};
  return Tube(line, 10, 7).Colored(IRON).In(OXIDE);
}

// ---- What it carries ---------------------------------------------------------------------------

Shape Lantern() {  // its ring is at the origin
  // The ring's middle is below the origin, so the hand's point comes just inside its upper edge
  // and the lantern hangs from there.
  Shape lantern =
      Ring(0.0155f, 0.0028f, 24).Turned({0, 0, 90}).Moved({0, -0.012f, 0}).Colored(IRON).In(OXIDE);
  lantern += Lathe({{0, 0},
                    {0.032f, 0},
                    {0.034f, 0.004f},
                    {0.03f, 0.01f},
                    {0.016f, 0.018f},
                    {0.014f, 0.026f},
                    {0.007f, 0.031f},
                    {0, 0.032f}},
                   28)
                 .Moved({0, -0.056f, 0})
                 .Colored(RUST)
                 .In(OXIDE);
  lantern +=
      Lathe({{0, 0}, {0.032f, 0}, {0.035f, 0.004f}, {0.033f, 0.013f}, {0.024f, 0.016f}, {0, 0.016f}}, 28)
          .Moved({0, -0.122f, 0})
          .Colored(RUST)
          .In(OXIDE);
  lantern += Ball({0.0235f, 0.026f, 0.0235f}, 24)
                 .Moved({0, -0.082f, 0})
                 .Colored([](const Corner& corner) {
                   // Heights are those after the move: the glow is palest up to -0.09 and reaches
                   // the deeper yellow about 0.033 higher.
                   return Mixed(Hex(0xFFF6C8), Hex(0xFFC04A),
                                std::clamp((corner.position.y + 0.09f) * 30, 0.0f, 1.0f));
                 })
                 .In(FLAME);
  for (int i = 0; i < 4; ++i)
    lantern += Tube({{0.0275f, -0.108f, 0}, {0.0305f, -0.082f, 0}, {0.0275f, -0.055f, 0}}, 0.0025f, 8, 4)
                   .Turned({0, 45 + 90 * static_cast<float>(i), 0})
                   .Colored(IRON)
                   .In(OXIDE);
  return lantern;
}
Shape Magnifier() {
  return Cylinder(0.0068f, 0.062f, 0.002f, 16).Moved({0, -0.004f, 0}).Colored(RUST).In(OXIDE) +
         Cylinder(0.0085f, 0.01f, 0.002f, 16).Moved({0, 0.03f, 0}).Colored(CREAM).In(ENAMEL) +
         Ring(0.034f, 0.0048f, 40).Turned({90, 0, 0}).Moved({0, 0.07f, 0}).Colored(CREAM).In(ENAMEL);
}
// Kept apart from the handle because MakeFernAndo gives it a bone of its own. The 0.07 must agree
// with the ring in Magnifier and with that bone's place.
Shape MagnifierGlass() {
  return Ball({0.034f, 0.034f, 0.004f}, 30).Moved({0, 0.07f, 0}).Colored(Hex(0xCFF6F0)).In(CLEAR);
}

// ---- All together -------------------------------------------------------------------------------

void AddBones(Figure& figure) {
  // Places are in the coordinates of the whole figure, not from the parent, and each bone follows
  // the parent it names. Sections, swaps and poses find the bones by these names, so a new name
  // must be changed there too.
  figure.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  figure.Bone("Hips", "Root", HIPS, Top(BallJoint("LOWER", "ANY", 0, 0)));
  figure.Bone("Body", "Hips", BODY, Top(BallJoint("UPPER", "ANY", 24, 70)));
  figure.Bone("Eye", "Body", EYE, BallJoint("HEAD", "ROT", 14, 40));
  figure.Bone("Brow", "Eye", EYE + Vec3(0, 0, 0.02f), HingeJoint("HEAD", 'z', -35, 35, 11));
  figure.Bone("Hatch", "Body", HATCH, HingeJoint("HEAD", 'x', -40, 30, 11));
  figure.Bone("Plant", "Body", PLANT, BallJoint("HEAD", "ROT", 35, 90, 11));
  figure.Bone("Antenna", "Body", ANTENNA, BallJoint("HEAD", "ROT", 80, 40, 11));
  figure.Bone("AntennaMiddle", "Antenna", ANTENNA_MIDDLE, BallJoint("HEAD", "ROT", 80, 40, 12));
  // Pairs are given once, for the right side at +x; the poses address them with R_ and L_ before
  // the name.
  figure.BonePair("Arm", "Body", SHOULDER, Top(BallJoint("ARM", "ANY", 160, 150)));
  figure.BonePair("Elbow", "Arm", ELBOW, HingeJoint("ARM", 'x', -140, 10));
  figure.BonePair("Hand", "Elbow", HAND, BallJoint("HAND", "ANY", 130, 160));
  figure.BonePair("Claw", "Hand", CLAW, HingeJoint("HAND", 'z', -40, 30, 11));
  figure.BonePair("Thumb", "Hand", THUMB, HingeJoint("HAND", 'z', -30, 40, 11));
  for (int i = 0; i < LEG_COUNT; ++i) {
    // Legs count from 1 in the names but from 0 in THIGHS. MakeFernAndo and the poses use the same
    // numbers, 1 being the front leg.
    const std::string number = std::to_string(i + 1);
    const Vec3 knee = THIGHS[i] + TO_KNEE;
    figure.BonePair("Thigh" + number, "Hips", THIGHS[i], Top(BallJoint("LEG", "ANY", 130, 110)));
    figure.BonePair("Knee" + number, "Thigh" + number, knee, Reversed(HingeJoint("LEG", 'z', -58, 85)));
    figure.BonePair("Foot" + number, "Knee" + number, knee + TO_FOOT, BallJoint("FOOT", "ANY", 100, 100));
  }
}

void MakeFernAndo(const std::filesystem::path& package) {
  Figure figure(package.filename());
  AddBones(figure);
  static const auto look = [](const char* name, Look kind) {
    return Finish{.name = name,
                  .gloss = 0.3f,
                  .glow = Hex(0x000000),
                  .unlit = true,
                  .picture = PaintLook(kind),
                  .shade = 0};
  };
  // Must stand in the order of Look. Being static, the three pictures are painted on the first
  // call and kept for later ones.
  static const Finish LOOKS[] = {look("Lens_curious", Look::Curious), look("Lens_sleepy", Look::Sleepy),
                                 look("Lens_alarmed", Look::Alarmed)};
  figure.Section("Hips", Cup());
  figure.Section("Body", Body() + Bedroll());
  figure.Section("Eye", Barrel());
  figure.Section("Brow", Brow());
  for (const Look kind : {Look::Curious, Look::Sleepy, Look::Alarmed}) {
    const Finish& finish = LOOKS[static_cast<size_t>(kind)];
    // Glass and lid are swapped as one piece, so a painted look cannot appear with the lid of
    // another. Poses choose by the finish's name, such as Lens_sleepy.
    figure.Swap("Lens", finish.name, "Eye", Glass(finish) + Shutters(kind));
  }
  figure.Section("Hatch", Lid());
  figure.Swap("Plant", "Plant_fern", "Plant", Fern());
  figure.Swap("Plant", "Plant_flower", "Plant", Flower());
  figure.SoftSections({"Antenna", "AntennaMiddle"}, Antenna(), 0.015f);
  figure.Section("AntennaMiddle", Ball(Vec3(0.0125f), 20).Moved(ANTENNA_TIP).Colored(RUST).In(ENAMEL));

  figure.SectionPair("Arm", UpperArm());
  figure.SectionPair("Elbow", Forearm());
  figure.SectionPair("Hand", Palm());
  figure.SectionPair("Claw", Claw(CLAW, 1));
  figure.SectionPair("Thumb", Claw(THUMB, -1));
  for (int i = 0; i < LEG_COUNT; ++i) {
    const std::string number = std::to_string(i + 1);
    figure.SectionPair("Thigh" + number, Thigh(THIGHS[i]));
    figure.SectionPair("Knee" + number, Shin(THIGHS[i]));
    figure.SectionPair("Foot" + number, Foot(THIGHS[i]));
  }

  // The grip lies 0.02 below the roots of the claws and above their tips, between the two fingers.
  // The left one is mirrored by hand, as points are set one by one.
  const Vec3 grip = HAND + Vec3(0, -0.036f, 0);
  figure.Point("R_Hand", "R_Hand", grip, {90, 0, 0});
  figure.Point("L_Hand", "L_Hand", grip * Vec3(-1, 1, 1), {90, 0, 0});
  figure.Part("Lantern", "Ruin_lantern", {"R_Hand", "L_Hand"}, Lantern());
  Node& magnifier = figure.Part("Magnifier", "Round_magnifier", {"R_Hand", "L_Hand"}, Magnifier());
  figure.PartBone(magnifier, "Glass", Vec3(0, 0.07f, 0), MagnifierGlass());
  figure.Write(package);
  // The poses come last, since they name bones, swaps and parts that must be in the figure by
  // then.
  WritePoses(figure, package);
}

// MakeFernAndo is only handed over here, not called, and this pointer is the one way to it from
// outside the unnamed namespace.
const Adds FERN_ANDO("Fern_ando", &MakeFernAndo);

}  // namespace

}  // namespace sculptor::fern_ando
