// Tatsu_maki: a long dragon who winds itself up into storms, and around whatever shines.
#include "content/sculptor/TatsuMaki.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::tatsu_maki {

namespace {

constexpr Color RED = Hex(0xE4523F);
constexpr Color CRIMSON = Hex(0xA62A3C);
constexpr Color BELLY = Hex(0xFFDF9E);
constexpr Color BELLY_DARK = Hex(0xE9A95C);
constexpr Color GOLD = Hex(0xF2BE55);
constexpr Color MANE = Hex(0xF4FFF8);
constexpr Color MANE_DEEP = Hex(0x37B3A6);
constexpr Color GUMS = Hex(0xB2384A);
constexpr Color INK = Hex(0x2C1626);

const Finish PEARL_LIGHT{"PearlLight", 0.8f, 0, Hex(0x5A7F86)};
const Finish FLAME{"Flame", 0.4f, 0, Hex(0x2E6C66)};

// Two rows of scales that repeat; the colours come from the shape. `y` leads to the tail.
const Finish& Scales() {
  // Painted at the first call and shared from then on.
  static const Finish scales = [] {
    Canvas canvas(256, 256, Hex(0xFFFFFF));
    // Shape functions here are negative inside, so a constant -1 fills the whole tile.
    canvas.Fill([](Vec2) { return -1.0f; },
                [](Vec2 p) {
                  float light = 0.7f;
                  // Rows are half a tile apart, so 0 and 1 belong to this tile. Rows 2 and -1
                  // reach in from the neighbours above and below, which lets the tile repeat
                  // without a seam. A later row overwrites the light of an earlier one, so the
                  // order of the loop decides which scale lies on top.
                  for (int row = 3; row >= -1; --row) {  // each lies over the one behind it
                    // The remainder is within half a tile either way, so scales wrap around at the
                    // sides. Odd rows are shifted by half a tile; row -1 leaves -1, not 0, and so
                    // counts as odd.
                    const float x = std::remainder(p.x - (row % 2 == 0 ? 0.25f : 0.75f), 1.0f);
                    const float y = p.y - 0.5f * static_cast<float>(row) + 0.08f;
                    const float out = std::hypot(x / 0.52f, y / 0.62f);
                    // Outside this scale the light of the row behind stays. The second test cuts
                    // the root of the scale off straight.
                    if (out > 1 || y < -0.35f) continue;
                    // A dark rim makes the edge; within it the scale brightens outwards, from 0.86
                    // at its middle to about 0.99 just before the rim.
                    light = out > 0.9f ? 0.66f : 0.86f + 0.14f * std::clamp(out * 1.3f - 0.25f, 0.0f, 1.0f);
                  }
                  return Color{light, light, light, 1};
                });
    return Finish{"Scales", 0.5f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  return scales;
}

// A tongue of fur or flame, from its root to its tip.
Shape Tongue(Vec3 from, Vec3 to, float width, Vec3 bow = Vec3(0), float flat = 0.45f) {
  // Widest at 40 % of the way and almost a point at the end. The bow pushes the middle aside in
  // full and the next station by 0.6 of it, so the root and the tip stay exactly where the caller
  // put them.
  return Tube({{from, {width * 0.7f, width * flat}},
               {glm::mix(from, to, 0.4f) + bow, {width, width * flat}},
               {glm::mix(from, to, 0.75f) + bow * 0.6f, {width * 0.6f, width * flat * 0.6f}},
               {to, Vec2(0.0008f)}},
              12, 3)
      .Colored([=](const Corner& corner) {
        // The first 15 % keeps the light colour; halfway, the mix is 0.5 - 0.15 = 0.35. Root and
        // tip must differ, as their distance is the divisor.
        return Mixed(
            MANE, MANE_DEEP,
            std::clamp(glm::length(corner.position - from) / glm::length(to - from) - 0.15f, 0.0f, 1.0f));
      })
      .In(MATT);
}

// ---- Body -----------------------------------------------------------------------------------

float RadiusAt(float z) {
  // Thickest from the hips to the chest, where both shares are 0. At the last tail joint the
  // radius is 0.056 * 0.2 = 0.0112, and at the head joint 0.056 * 0.8 = 0.0448. The clamps hold
  // those values beyond the ends, which the body's tube needs as it runs past both joints.
  const float to_tail = std::clamp((HIPS.z - z) / (STEP * TAIL_COUNT), 0.0f, 1.0f);
  const float to_head = std::clamp((z - BodyAt(CHEST).z) / (HEAD.z - BodyAt(CHEST).z), 0.0f, 1.0f);
  return 0.056f * (1 - 0.8f * std::pow(to_tail, 1.2f)) * (1 - 0.2f * to_head);
}

// Makes the whole body in one piece in its rest pose: a tube with scales, belly plates laid into
// it, and flames on top and at the end. The plates, the comb and the legs' places all follow
// HEIGHT and the bones, so a change there moves them together.
Shape Body() {
  std::vector<Station> stations;
  // The tube runs from z = 0.752, a little inside the head, to -0.76, which is 0.06 past the last
  // tail joint.
  const float start = HEAD.z + 0.012f, end = TailAt(TAIL_COUNT - 1).z - STEP * 0.75f;
  constexpr int COUNT = 36;
  for (int i = 0; i <= COUNT; ++i) {
    const float z = glm::mix(start, end, static_cast<float>(i) / COUNT);
    stations.push_back({{0, HEIGHT, z}, {RadiusAt(z) * 0.92f, RadiusAt(z)}});
  }
  Shape body = Tube(stations, 24, 2, {0, 1, 0});
  for (Corner& corner : body.corners) {
    // Twelve tiles go around at any thickness. Along the body the tile is measured from the
    // position, one for each 0.03, so the scales keep their length however the stations are
    // spaced.
    corner.uv = {corner.uv.x * 12, (start - corner.position.z) / 0.03f};
    const float up = corner.normal.y;
    // Sides and underside have no upward normal and stay red; the back is fully crimson from a
    // normal of about 0.91.
    corner.color = Mixed(RED, CRIMSON, std::clamp(up * 1.1f, 0.0f, 1.0f));
  }
  body = body.In(Scales());
  // Broad plates lie along the belly, each over the next.
  std::vector<Station> belly;
  // Two stations for each plate: the even ones at full size, the odd ones at 0.94, which gives the
  // ridges. A plate is 1.452 / 46, about 0.032, long.
  constexpr int PLATES = 46;
  for (int i = 0; i <= PLATES * 2; ++i) {
    const float z = glm::mix(start - 0.01f, end + 0.05f, static_cast<float>(i) / (PLATES * 2));
    const float radius = RadiusAt(z), out = i % 2 == 0 ? 1.0f : 0.94f;
    belly.push_back({{0, HEIGHT - radius * 0.42f, z}, {radius * 0.74f * out, radius * 0.66f * out}});
  }
  // The belly's tube sits 0.42 of the radius below the middle and is 0.66 high, so it reaches 1.08
  // radii down and shows just outside the body, at the narrow stations still 1.04. Its upper part
  // would be hidden inside the body and is cut away.
  Shape plates =
      Tube(belly, 20, 1, {0, 1, 0}).Without([](Vec3 p) { return HEIGHT - RadiusAt(p.z) * 0.3f - p.y; });
  body += plates
              .Colored([](const Corner& corner) {
                // The slope along z shades each ridge: a side that faces the head gets darker and
                // one that faces the tail gets lighter. With a normal of 0.2 the mix is 0.77, with
                // -0.2 it is 0.23.
                return Mixed(
                    BELLY, BELLY_DARK,
                    std::clamp(0.5f + (corner.normal.z > 0 ? 0.45f : -0.45f) * std::abs(corner.normal.z) * 3,
                               0.0f, 1.0f));
              })
              .In(SATIN);
  // A comb of flames down the back, highest behind the neck.
  for (int i = 0; i < 30; ++i) {
    // Thirty flames from z = 0.705 to -0.6. The check below ends the comb early if the body is
    // made shorter.
    const float z = HEAD.z - 0.035f - 0.045f * static_cast<float>(i);
    if (z < end + 0.03f) break;
    const float radius = RadiusAt(z), size = 0.013f + radius * 0.42f;
    // Roots lie at 0.86 of the radius, below the skin, so no gap shows under a flame.
    const Vec3 root(0, HEIGHT + radius * 0.86f, z);
    body += Tongue(root, root + Vec3(0, size * 1.25f, -size * 1.3f), size * 0.62f, Vec3(0, size * 0.25f, 0),
                   0.35f);
  }
  // The end is a flame.
  const Vec3 tip(0, HEIGHT, end);
  // Five tongues fan out, 72 degrees apart, with their roots 0.03 before the end and so inside the
  // tail. A sixth, nearly twice as long, goes straight back from their middle.
  for (int i = 0; i < 5; ++i) {
    const float angle = glm::radians(72.0f * static_cast<float>(i)), side = std::sin(angle),
                up = std::cos(angle);
    body += Tongue(tip + Vec3(0, 0, 0.03f), tip + Vec3(side * 0.05f, up * 0.05f, -0.075f), 0.018f,
                   Vec3(side, up, 0) * 0.018f);
  }
  return body + Tongue(tip + Vec3(0, 0, 0.03f), tip + Vec3(0, 0.01f, -0.14f), 0.024f);
}

// ---- Head -----------------------------------------------------------------------------------

// Made around its joint, and worn larger.
constexpr float HEAD_SIZE = 1.24f;
// Turns a place measured from the head's joint into one on the figure. Whatever goes with the
// head, bones and points too, has to pass through here or it won't fit the enlarged shape.
Vec3 Worn(Vec3 place) {
  return HEAD + place * HEAD_SIZE;
}
// The same for a shape. Scaling comes before moving, as otherwise the distance to HEAD would grow
// as well.
Shape Worn(const Shape& shape) {
  return shape.Scaled(HEAD_SIZE).Moved(HEAD);
}

// The height at which head and jaw are parted. Both cuts, the gums and the roots of the fangs are
// measured from it.
constexpr float MOUTH = -0.007f;
constexpr Vec3 JAW{0, -0.012f, 0.03f};
// The head before the mouth is cut, as a field that is negative inside. Flow melts the pieces into
// each other. Pieces off the middle are given for one side and mirrored; the last one reaches
// behind the joint to cover the end of the neck.
Where HeadField() {
  return Flow(0.022f, {EggAt({0, 0.028f, 0.042f}, {0.064f, 0.054f, 0.066f}),
                       Limb({0, 0.012f, 0.085f}, 0.043f, {0, 0.006f, 0.158f}, 0.034f),
                       MirroredToo(BallAt({0.019f, 0.031f, 0.172f}, 0.0145f)),
                       MirroredToo(BallAt({0.046f, 0.002f, 0.052f}, 0.032f)),
                       MirroredToo(Limb({0.03f, 0.068f, 0.094f}, 0.0125f, {0.054f, 0.08f, 0.036f}, 0.011f)),
                       Limb({0, 0, 0.03f}, 0.04f, {0, 0, -0.02f}, 0.042f)});
}
Where JawField() {
  return Flow(0.012f, {Limb({0, -0.02f, 0.034f}, 0.035f, {0, -0.018f, 0.138f}, 0.025f)});
}
// Positive in front of z = 0.034. Behind that the head isn't cut and no gums are painted.
constexpr auto IN_MOUTH = [](float z) { return z - 0.034f; };

// Colours the side that closes on the other, within the lips.
Shape WithGums(const Shape& shape, const Where& field) {
  // The largest of three values is negative only where all three are: near the mouth's plane, at
  // least 0.007 deep in the field, and in front of the mouth's back end. The field must be the one
  // from before the cut. On the cut face it still tells the depth below the outer skin, which
  // leaves a rim of 0.007 unpainted as lips.
  return shape.Painted(
      [=](Vec3 p) {
        return std::max({std::abs(p.y - MOUTH) - 0.002f, field(p) + 0.007f, -IN_MOUTH(p.z)});
      },
      GUMS);
}

Shape Fang(Vec3 root, float length) {
  // A positive length points down, a negative one up. The cone is centred on its middle, so it
  // moves by half its length: for 0.019 the middle lies 0.0095 below the root, for -0.011 it lies
  // 0.0055 above.
  return Cone(0.0052f, 0.0006f, std::abs(length), 0.0004f, 10)
      .Turned({length > 0 ? 180.0f : 0.0f, 0, 0})
      .Moved(root - Vec3(0, length / 2, 0))
      .Colored(Hex(0xFFFBF0));
}

Shape Head() {
  const Where field = HeadField();
  // Takes away what is below the mouth and in front of its back end. The uncut field is kept for
  // the gums.
  const Where head = Without(
      field, [](Vec3 p) { return std::max(p.y - MOUTH, -IN_MOUTH(p.z)); }, 0.002f);
  // The golden part starts at z = 0.112, and further forward the higher it is: at y = 0.042 it
  // starts at 0.134.
  const auto snout = [](Vec3 p) { return 0.112f - p.z + 1.1f * std::max(p.y - 0.022f, 0.0f); };
  // Each coat covers the ones before it: red to crimson by height, then the light underside, then
  // the snout. The gums have to come after them all, or the cut face would keep the colours of the
  // skin.
  Shape shape =
      Skin(head, 0.0088f)
          .Colored([](const Corner& corner) {
            return Mixed(RED, CRIMSON, std::clamp((corner.position.y - 0.03f) * 16, 0.0f, 1.0f));
          })
          .Painted([=](Vec3 p) { return std::max(p.y - 0.006f - 0.05f * std::abs(p.x), -0.02f - p.z); },
                   BELLY)
          .Painted(snout, Mixed(RED, GOLD, 0.35f));
  shape = WithGums(shape, field);
  // The fangs start 0.002 above the cut, so their roots are hidden. Mirroring applies just to what
  // stands in the brackets; the skin already has both sides.
  shape += (Fang({0.021f, MOUTH + 0.002f, 0.153f}, 0.019f) + Fang({0.031f, MOUTH + 0.002f, 0.118f}, 0.011f) +
            Ball({0.0052f, 0.0038f, 0.005f}, 10).Moved({0.0205f, 0.0315f, 0.186f}).Colored(INK))
               .WithMirrored();
  // Antlers, ears, and a mane that blows back.
  const auto horn = [](const std::vector<Station>& stations) {
    return Tube(stations, 12, 4)
        .Colored([](const Corner& corner) {
          // Heights here are still those of the unworn head: gold up to 0.09, then paler, to about
          // 0.9 of the mix at the antler's tip of 0.19.
          return Mixed(GOLD, Hex(0xFFF0C4), std::clamp((corner.position.y - 0.09f) * 9, 0.0f, 1.0f));
        })
        .In(GLOSSY);
  };
  // The second horn is a branch: it begins on the line between the first one's second and third
  // stations. The ear's last argument turns its flat side upwards and a little forwards.
  shape += (horn({{{0.03f, 0.07f, 0.022f}, Vec2(0.0125f)},
                  {{0.046f, 0.112f, -0.002f}, Vec2(0.0105f)},
                  {{0.062f, 0.148f, -0.04f}, Vec2(0.0085f)},
                  {{0.066f, 0.19f, -0.066f}, Vec2(0.002f)}}) +
            horn({{{0.052f, 0.126f, -0.014f}, Vec2(0.008f)},
                  {{0.074f, 0.15f, -0.004f}, Vec2(0.006f)},
                  {{0.082f, 0.18f, 0.0f}, Vec2(0.0015f)}}) +
            Tube({{{0.054f, 0.05f, 0.01f}, {0.008f, 0.006f}},
                  {{0.088f, 0.066f, -0.016f}, {0.019f, 0.006f}},
                  {{0.122f, 0.07f, -0.042f}, Vec2(0.001f)}},
                 12, 4, {0, 1, 0.4f})
                .Colored(RED))
               .WithMirrored();
  // Nine tufts from -112 to 112 degrees, where 0 is straight up, so the throat stays free. Long
  // and short ones alternate, and the bow pushes each outwards before it trails back.
  for (int i = 0; i < 9; ++i) {
    const float angle = glm::radians(-112.0f + 28 * static_cast<float>(i)), side = std::sin(angle),
                up = std::cos(angle);
    const float length = i % 2 == 0 ? 0.125f : 0.095f;
    const Vec3 root(side * 0.048f, 0.022f + up * 0.042f, -0.004f);
    shape += Tongue(root, root + Vec3(side * 0.062f, up * 0.05f + 0.006f, -length), 0.0235f,
                    Vec3(side, up, 0) * 0.022f);
  }
  return shape;
}

Shape Jaw() {
  const Where field = JawField();
  // Keeps what is below the mouth, less 0.0006, so that the closed jaw's face doesn't coincide
  // with the head's. The gums get the uncut field, as in Head.
  Shape jaw = WithGums(Skin(Inside(
                                field, [](Vec3 p) { return p.y - MOUTH + 0.0006f; }, 0.002f),
                            0.0085f)
                           .Colored(BELLY),
                       field);
  // Negative lengths make these point up. They stand further in and further back than the upper
  // ones (0.0165 against 0.021 to the side), so the two rows pass each other when the mouth shuts.
  jaw += (Fang({0.0165f, MOUTH - 0.003f, 0.143f}, -0.011f) + Fang({0.0245f, MOUTH - 0.003f, 0.105f}, -0.008f))
             .WithMirrored();
  jaw += Tube({{{0, MOUTH - 0.003f, 0.05f}, {0.014f, 0.004f}},
               {{0, MOUTH - 0.001f, 0.1f}, {0.013f, 0.004f}},
               {{0, MOUTH - 0.002f, 0.135f}, {0.006f, 0.003f}}},
              12, 3, {0, 1, 0})
             .Colored(Hex(0xF58D8A));
  // A beard of three tufts; the middle one hangs lowest, to -0.088 against -0.074 at the sides.
  for (const float side : {-1.0f, 0.0f, 1.0f})
    jaw += Tongue({side * 0.012f, -0.034f, 0.124f},
                  {side * 0.024f, -0.088f + 0.014f * std::abs(side), 0.098f}, 0.0125f, {0, 0, 0.014f});
  return jaw;
}

enum class Look { Calm, Fierce, Asleep };

// Builds one eye with its lid and mirrors it at the end. The look changes the pupil's width and
// the line of the lid; the ball, the iris and the glints are the same in all three.
Shape Eyes(Look look) {
  const Vec3 middle(0.043f, 0.047f, 0.086f), out = glm::normalize(Vec3(0.66f, 0.16f, 0.74f));
  // Two axes flat on the front of the eye. The first points away from the nose, so a negative x is
  // the inner corner.
  const Vec3 right = glm::normalize(glm::cross(Vec3(0, 1, 0), out)), up = glm::cross(out, right);
  const auto on_eye = [=](Vec3 p) { return Vec2(glm::dot(p - middle, right), glm::dot(p - middle, up)); };
  const auto disc = [=](Vec2 at, Vec2 radii) -> Where {
    return [=](Vec3 p) {
      // Negative inside an ellipse seen from the front. The back half of the ball gets 1, as
      // otherwise the paint would go through and show there too.
      return glm::dot(p - middle, out) < 0 ? 1.0f : glm::length((on_eye(p) - at) / radii) - 1;
    };
  };
  // Painted from the largest disc to the smallest: dark ring, iris, pupil, glints. Another order
  // would hide the smaller ones.
  Shape eye =
      Ball(Vec3(0.0245f), 32)
          .Moved(middle)
          .Colored(Hex(0xFFFDF4))
          .In(GLOSSY)
          .Painted(disc({-0.002f, 0}, Vec2(0.0165f)), Hex(0x1F6F5E))
          .Painted(disc({-0.002f, -0.001f}, Vec2(0.0145f)), Hex(0x57D69A))
          .Painted(disc({-0.002f, 0}, look == Look::Fierce ? Vec2(0.0035f, 0.012f) : Vec2(0.0075f, 0.0115f)),
                   INK)
          .Painted(disc({-0.0065f, 0.0075f}, Vec2(0.0048f)), Hex(0xFFFFFF))
          .Painted(disc({0.004f, -0.007f}, Vec2(0.0022f)), Hex(0xFFFFFF));
  // The lid covers what lies above a line.
  const auto line = [=](Vec3 p) {
    const Vec2 at = on_eye(p);
    // Negative above the line, where the lid is. Calm is an arch, 0.0145 high in the middle.
    // Fierce slopes down to the nose: -0.0025 at x = -0.02, 0.0155 at x = 0.02. Asleep hangs below
    // the middle, -0.009 at its lowest.
    return look == Look::Asleep   ? -0.009f - at.y + 12 * at.x * at.x
           : look == Look::Fierce ? 0.0065f + 0.45f * at.x - at.y
                                  : 0.0145f - 9 * at.x * at.x - at.y;
  };
  // The lid is a slightly larger ball, 0.0268 against 0.0245, with everything below the line
  // removed. The ink runs 0.001 inside its edge, so that it lies on the lid that is left.
  eye += Ball(Vec3(0.0268f), 32)
             .Moved(middle)
             .Without([=](Vec3 p) { return -line(p); })
             .Colored(look == Look::Asleep ? RED : CRIMSON)
             .Lined([=](Vec3 p) { return line(p) + 0.001f; }, 0.0038f, INK);
  return eye.WithMirrored();
}

// Already in the figure's measures, so the whisker's shape must not be worn again. The first four
// places are also joints in AddBones; the fifth is just the tip.
const Vec3 WHISKER[] = {Worn({0.03f, 0.01f, 0.166f}), Worn({0.066f, 0.006f, 0.168f}),
                        Worn({0.112f, -0.004f, 0.14f}), Worn({0.15f, 0.0f, 0.082f}),
                        Worn({0.172f, 0.022f, 0.01f})};
Shape Whisker() {
  std::vector<Station> stations;
  // Thins from 0.0062 at the root to 0.001 at the tip. With more places the radius would go below
  // zero.
  for (size_t i = 0; i < std::size(WHISKER); ++i)
    stations.push_back({WHISKER[i], Vec2(0.0062f - 0.0013f * static_cast<float>(i))});
  return Tube(stations, 10, 5).Colored(GOLD).In(GLOSSY);
}

// ---- Legs -----------------------------------------------------------------------------------

Shape Leg(Vec3 top, Vec3 middle, Vec3 paw) {
  // Where the middle joint bends to: back for an elbow, forward for a knee. The two tufts at the
  // joint point that way, so one function does for all legs.
  const Vec3 back(0, 0, middle.z < top.z ? -1.0f : 1.0f);
  // The first station lies a little inwards and above the joint, which buries the top of the leg
  // in the body.
  return Tube({{top + Vec3(-0.006f, 0.01f, 0), {0.026f, 0.034f}},
               {glm::mix(top, middle, 0.5f), {0.025f, 0.03f}},
               {middle, Vec2(0.0205f)},
               {glm::mix(middle, paw, 0.5f), Vec2(0.0175f)},
               {paw, Vec2(0.0155f)}},
              16, 4)
             .Colored([=](const Corner& corner) {
               // Starts 0.05 below the top and stops at 0.8, so some red is left down to the paw.
               return Mixed(RED, CRIMSON, std::clamp((top.y - 0.05f - corner.position.y) * 6, 0.0f, 0.8f));
             }) +
         Tongue(middle + Vec3(0, 0.026f, 0) + back * 0.008f, middle + Vec3(0.006f, 0.012f, 0) + back * 0.058f,
                0.0145f) +
         Tongue(middle + Vec3(0.002f, 0.006f, 0) + back * 0.008f,
                middle + Vec3(0.006f, -0.016f, 0) + back * 0.046f, 0.0125f);
}
Shape Paw(Vec3 paw) {
  Shape shape = Ball({0.023f, 0.019f, 0.024f}, 18).Moved(paw + Vec3(0, -0.016f, 0.004f)).Colored(CRIMSON);
  // Three toes in front and a shorter one behind; 0 degrees looks along z, to the head's side.
  // Claws start close to the end of the toe, with a smaller radius, and bend down to a point.
  for (const float degrees : {-38.0f, 0.0f, 38.0f, 180.0f}) {
    const Vec3 way(std::sin(glm::radians(degrees)), 0, std::cos(glm::radians(degrees)));
    const float length = degrees > 90 ? 0.02f : 0.032f;
    shape += Tube({{paw + Vec3(0, -0.02f, 0.004f), Vec2(0.011f)},
                   {paw + way * length + Vec3(0, -0.025f, 0.004f), Vec2(0.0115f)}},
                  12, 3)
                 .Colored(CRIMSON);
    shape += Tube({{paw + way * (length + 0.004f) + Vec3(0, -0.023f, 0.004f), Vec2(0.0078f)},
                   {paw + way * (length + 0.018f) + Vec3(0, -0.027f, 0.004f), Vec2(0.005f)},
                   {paw + way * (length + 0.028f) + Vec3(0, -0.04f, 0.004f), Vec2(0.0008f)}},
                  10, 3)
                 .Colored(GOLD)
                 .In(GLOSSY);
  }
  return shape;
}

// ---- What belongs to it ----------------------------------------------------------------------

Shape Pearl() {  // wrapped in three flames
  Shape pearl =
      Ball(Vec3(0.036f), 32)
          .Colored([](const Corner& corner) {
            return Mixed(Hex(0xFFD9EC), Hex(0xDFFFF6), std::clamp(0.5f + corner.normal.y * 0.6f, 0.0f, 1.0f));
          })
          .In(PEARL_LIGHT);
  // One flame, turned twice by 120 degrees. Its first stations are 0.0385 and 0.0405 from the
  // middle of a ball of 0.036, so it hugs the pearl before it rises free.
  for (int i = 0; i < 3; ++i) {
    const float turn = 120 * static_cast<float>(i);
    pearl += Tube({{{0.034f, -0.018f, 0}, {0.004f, 0.008f}},
                   {{0.033f, 0.008f, 0.022f}, {0.004f, 0.0125f}},
                   {{0.022f, 0.038f, 0.03f}, {0.004f, 0.009f}},
                   {{0.008f, 0.07f, 0.02f}, Vec2(0.0008f)}},
                  12, 4, {1, 0, 0})
                 .Turned({0, turn, 0})
                 .Colored(Hex(0x7FF0DC))
                 .In(FLAME);
  }
  return pearl;
}
Shape Cloud() {  // under the body, which rests on the origin
  std::vector<Where> puffs;
  // Place and radius of each puff. All middles are below the origin, but the largest puff reaches
  // above it, so the body sinks in a little.
  constexpr float PUFFS[][4] = {
      {0, -0.035f, 0, 0.062f},          {0.085f, -0.045f, 0.02f, 0.05f},   {-0.08f, -0.042f, -0.025f, 0.052f},
      {0.03f, -0.045f, 0.09f, 0.048f},  {-0.035f, -0.045f, -0.1f, 0.045f}, {0.14f, -0.055f, -0.015f, 0.032f},
      {-0.135f, -0.05f, 0.02f, 0.034f}, {-0.045f, -0.04f, 0.07f, 0.044f},  {0.06f, -0.042f, -0.07f, 0.044f}};
  for (const auto& puff : PUFFS)
    puffs.push_back(EggAt({puff[0], puff[1], puff[2]}, {puff[3], puff[3] * 0.8f, puff[3]}));
  // Coloured before it is stretched, so the shade follows the round puffs: white, and blue where
  // the surface looks down.
  return Skin(Flow(0.014f, puffs), 0.0165f)
      .Colored([](const Corner& corner) {
        return Mixed(Hex(0xFFFFFF), Hex(0xBFE4EA), std::clamp(-0.1f - corner.normal.y, 0.0f, 1.0f));
      })
      .In(MATT)
      .Scaled({1.7f, 1.5f, 1.9f});
}

// ---- All together ---------------------------------------------------------------------------

void AddBones(Figure& figure) {
  figure.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  figure.Bone("Hips", "Root", HIPS, Top(BallJoint("LOWER", "ANY", 0, 0)));
  std::vector<std::string> tail, neck;
  for (int i = 0; i < BODY_COUNT; ++i) {
    // Bones past the chest count as neck: they go to the head's group and into the chain made
    // below.
    Joint joint = BallJoint(i > CHEST ? "HEAD" : "UPPER", "ROT", 50, 35, i % 2 == 0 ? 10 : 11);
    joint.is_top = i == CHEST;
    figure.Bone(BodyName(i), i == 0 ? "Hips" : BodyName(i - 1), BodyAt(i), joint);
    if (i > CHEST) neck.push_back(BodyName(i));
  }
  figure.Bone("Head", BodyName(BODY_COUNT - 1), HEAD, BallJoint("HEAD", "ANY", 90, 60));
  // The hinge is worn like the head, or the jaw would turn around a place that doesn't fit its
  // enlarged shape.
  figure.Bone("Jaw", "Head", Worn(JAW), HingeJoint("HEAD", 'x', 0, 38, 11));
  for (int i = 0; i < TAIL_COUNT; ++i) {
    Joint joint = BallJoint("ETC", i == TAIL_COUNT - 1 ? "ANY" : "ROT", 50, 35, i % 3 == 0 ? 10 : 11);
    joint.is_top = i == 0;
    figure.Bone(TailName(i), i == 0 ? "Hips" : TailName(i - 1), TailAt(i), joint);
    tail.push_back(TailName(i));
  }
  figure.Chain(tail, 45);
  figure.Chain(neck, 45);
  // Each whisker bone hangs on the one before it, the first on the head.
  for (int i = 0; i < 4; ++i)
    figure.BonePair("Whisker" + std::to_string(i + 1), i == 0 ? "Head" : "Whisker" + std::to_string(i),
                    WHISKER[i], BallJoint("HEAD", "ROT", 60, 40, 12));
  figure.BonePair("Shoulder", "Chest", SHOULDER, Top(BallJoint("ARM", "ANY", 150, 60)));
  // Elbows fold mostly to the negative side and knees to the positive one, as their ranges mirror
  // each other: -135 to 25 against -30 to 135.
  figure.BonePair("Elbow", "Shoulder", ELBOW, HingeJoint("ARM", 'x', -135, 25));
  figure.BonePair("Forepaw", "Elbow", FOREPAW, BallJoint("HAND", "ANY", 100, 100));
  figure.BonePair("Thigh", "Hips", THIGH, Top(BallJoint("LEG", "ANY", 150, 60)));
  figure.BonePair("Knee", "Thigh", KNEE, HingeJoint("LEG", 'x', -30, 135));
  figure.BonePair("Hindpaw", "Knee", HINDPAW, BallJoint("FOOT", "ANY", 100, 100));
}

// Builds the figure and writes it and its poses to the package, whose last folder gives the name.
// The bones come first, because sections, parts and points refer to them by name.
void MakeTatsuMaki(const std::filesystem::path& package) {
  Figure figure(package.filename());
  AddBones(figure);
  figure.Section("Head", Worn(Head()));
  figure.Section("Jaw", Worn(Jaw()));
  // Three shapes for one place, "Eyes". The poses choose one by its second name, so renaming one
  // means changing the poses too.
  figure.Swap("Eyes", "Eyes_calm", "Head", Worn(Eyes(Look::Calm)));
  figure.Swap("Eyes", "Eyes_fierce", "Head", Worn(Eyes(Look::Fierce)));
  figure.Swap("Eyes", "Eyes_asleep", "Head", Worn(Eyes(Look::Asleep)));
  figure.SoftPair({"Whisker1", "Whisker2", "Whisker3", "Whisker4"}, Whisker(), 0.02f);

  // In two halves that meet at the hips.
  const Shape body = Body();
  // Both lists start with the hips, so that the two halves follow the same bone where they meet.
  std::vector<std::string> front{"Hips"}, tail{"Hips"};
  for (int i = 0; i < BODY_COUNT; ++i) front.push_back(BodyName(i));
  for (int i = 0; i < TAIL_COUNT; ++i) tail.push_back(TailName(i));
  // Cuts at the hips' z and keeps the front; the next line has the sign turned and keeps the tail.
  // Both cut the same shape at the same plane, so the edges fit.
  figure.SoftSections(front, body.Without([](Vec3 p) { return p.z - HIPS.z; }), 0.042f);
  figure.SoftSections(tail, body.Without([](Vec3 p) { return HIPS.z - p.z; }), 0.042f);
  figure.SoftPair({"Shoulder", "Elbow"}, Leg(SHOULDER, ELBOW, FOREPAW), 0.02f);
  figure.SoftPair({"Thigh", "Knee"}, Leg(THIGH, KNEE, HINDPAW), 0.02f);
  figure.SectionPair("Forepaw", Paw(FOREPAW));
  figure.SectionPair("Hindpaw", Paw(HINDPAW));

  figure.Point("Mouth", "Head", Worn({0, -0.02f, 0.19f}));
  const Vec3 before = FOREPAW + Vec3(0, -0.008f, 0.1f);  // the claws
  // The points that parts are put on. The left one is the right one with x negated, as the legs
  // are given for the right side.
  figure.Point("R_Paw", "R_Forepaw", before);
  figure.Point("L_Paw", "L_Forepaw", before * Vec3(-1, 1, 1));
  // BodyAt(1) is the joint of "Back2", so the index and the name must change together. 0.052 below
  // the middle is just inside the body's radius of 0.056.
  figure.Point("Belly", "Back2", BodyAt(1) + Vec3(0, -0.052f, 0));
  // The poses put these parts by their second name on one of the listed points.
  figure.Part("Pearl", "Storm_pearl", {"R_Paw", "L_Paw", "Mouth"}, Pearl());
  figure.Part("Cloud", "Small_cloud", {"Belly"}, Cloud());
  figure.Write(package);
  WritePoses(figure, package);
}

// Its constructor gets the name and the maker while statics are set up; no other line here refers
// to the maker.
const Adds TATSU_MAKI("Tatsu_maki", &MakeTatsuMaki);

}  // namespace

}  // namespace sculptor::tatsu_maki
