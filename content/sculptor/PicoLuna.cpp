// Pico_luna: a small astronaut who asks every star its name. The suit was bought to grow into.
#include "content/sculptor/PicoLuna.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::pico_luna {

namespace {

// Models one figure out of small functions that each return a Shape, which MakePicoLuna at the end
// hangs on the bones, groups into interchangeable looks and writes, followed by the poses. Shapes
// come from distance functions that are negative inside, from lathed profiles, tubes and simple
// solids. BUILD gives the joints that the limbs are made around, so moving a joint moves the suit
// with it. Some functions and places are shared on purpose: the same opening cuts the helmet,
// bounds its glass and guides its rim, and the same nozzle place serves tanks, caps and flames.
constexpr Color SKIN = Hex(0xC08058);
constexpr Color HAIR = Hex(0x3B2225);
constexpr Color HAIR_LIGHT = Hex(0x744438);
constexpr Color WHITE = Hex(0xFBF7F0);
constexpr Color CREASE = Hex(0xD5CEC8);
constexpr Color ORANGE = Hex(0xFF9448);
constexpr Color ORANGE_DEEP = Hex(0xE86F2C);
constexpr Color MINT = Hex(0x86E6D6);
constexpr Color SLATE = Hex(0x4C566C);
constexpr Color STEEL = Hex(0xCBD3DE);
constexpr Color STAR = Hex(0xFFD95E);

const Finish SUIT{"Suit", 0.22f};
const Finish CLOTH{"Cloth", 0.15f, 0, {0, 0, 0, 0}, 1, false, false, nullptr, 0.3f};
const Finish SHELL{"Shell", 0.72f, 0, {0, 0, 0, 0}, 1, true, false, nullptr, 0.15f};
const Finish CLEAR{"Clear", 0.95f, 0, {0, 0, 0, 0}, 0.09f};
const Finish GLINT{"Glint", 0.5f, 0, Hex(0xFFFFFF), 0.62f, false, true, nullptr, 0};
// Below the helmet, even when that is off.
const Finish CURLS{"Curls", 0.4f, 0, {0, 0, 0, 0}, 1, false, false, nullptr, 0.3f};
const Finish GOLD{"Gold", 0.9f, 0.9f, {0, 0, 0, 0}, 1, false, false, nullptr, 0.15f};
const Finish LAMP{"Lamp", 0.6f, 0, Hex(0x3F9F92)};
const Finish STARLIGHT{"Starlight", 0.5f, 0, Hex(0x6A4A10)};
const Finish FIRE{"Fire", 0.3f, 0, Hex(0xD0601C), 0.6f, false, false, nullptr, 0};
const Finish FIRE_CORE{"FireCore", 0.3f, 0, Hex(0xE0B050), 1, false, false, nullptr, 0};

// ---- Head -----------------------------------------------------------------------------------

constexpr float HEAD_SIZE = 0.7f;
// Where the middle of the head is on the figure. Hair, face and headset are modelled around zero
// at full size and come here through Worn.
constexpr Vec3 SKULL{0, 0.532f, 0};
// Scales first, then moves. The other way round the place would shrink too, and the head would end
// up at 0.532 * 0.7 = 0.37, inside the chest.
Shape Worn(const Shape& shape) {
  return shape.Scaled(HEAD_SIZE).Moved(SKULL);
}

// Curls, evenly all over but the face.
Shape Hair() {
  // A cap slightly larger than the skull, with the face left out, carries the curls. Their middles
  // follow a spiral with the golden angle, about 137.5 degrees from one to the next, which spreads
  // them without rows or seams. The sines only add small, repeatable irregularities, so each run
  // gives the same hair.
  constexpr Vec3 SIZE{0.188f, 0.195f, 0.182f};
  const Where face = EggAt({0, -0.072f, 0.2f}, {0.188f, 0.182f, 0.26f});
  std::vector<Where> curls{Without(EggAt({0, 0, -0.002f}, SIZE + Vec3(0.006f)), face, 0.01f)};
  constexpr int COUNT = 150;
  for (int i = 0; i < COUNT; ++i) {
    // The half step keeps y between -0.993 and 0.993, so the root below never gets a negative
    // number and no curl sits exactly on a pole.
    const float index = static_cast<float>(i), y = 1 - 2 * (index + 0.5f) / COUNT;
    const float angle = 2.39996f * index + 0.16f * std::sin(index * 12.9f), out = std::sqrt(1 - y * y);
    const Vec3 place = Vec3(out * std::sin(angle), y, out * std::cos(angle)) * SIZE;
    // Leaves out curls at the nape and those with their middle in or close to the face. The first
    // test alone ends the spiral at index 125, where y is -0.673 and the height -0.131.
    if (place.y < -0.13f || face(place) < 0.007f) continue;
    curls.push_back(
        BallAt(place * (1 + 0.03f * std::sin(index * 5.1f)), 0.03f + 0.008f * std::sin(index * 2.3f)));
  }
  return Skin(Flow(0.02f, curls), 0.0125f)
      .Colored([=](const Corner& corner) {
        // 1 on the skull's own surface, more further out. Tips get lighter from 1.05 on and are
        // fully light at about 1.22; at 1.1 the mix is 0.3.
        const float out = glm::length(corner.position / SIZE);
        return Mixed(HAIR, HAIR_LIGHT, std::clamp((out - 1.05f) * 6, 0.0f, 1.0f));
      })
      .In(CURLS);
}

// For where there is air.
Shape Headset() {
  // Thirteen points from -93 to 93 degrees over the head. The ends come down to a height of about
  // -0.033, where the ear cups sit at -0.035.
  std::vector<Vec3> band;
  for (int i = -6; i <= 6; ++i) {
    const float angle = glm::radians(15.5f * static_cast<float>(i));
    band.push_back({0.226f * std::sin(angle), -0.02f + 0.25f * std::cos(angle), -0.01f});
  }
  // Made standing upright with the orange disc on top; the turn by -90 degrees points that disc
  // outward on the right side, ready to be mirrored.
  const Shape cup = (Cylinder(0.05f, 0.034f, 0.01f, 28).Colored(WHITE) +
                     Cylinder(0.032f, 0.012f, 0.004f, 24).Moved({0, 0.018f, 0}).Colored(ORANGE))
                        .Turned({0, 0, -90})
                        .Moved({0.219f, -0.035f, -0.01f});
  // Only the cup is mirrored. The microphone and its arm are added afterwards and stay on the
  // right.
  return (Tube(band, 0.0125f, 12, 3).Colored(ORANGE) + cup.WithMirrored() +
          Tube({{0.23f, -0.05f, 0.01f}, {0.205f, -0.105f, 0.08f}, {0.15f, -0.128f, 0.142f}}, 0.0055f, 10, 5)
              .Colored(SLATE) +
          Ball({0.016f, 0.013f, 0.013f}, 16).Moved({0.145f, -0.128f, 0.148f}).Colored(SLATE))
      .In(SHELL);
}

// ---- Helmet: a bowl of glass and a white shell, seen from its middle ----------------------------

constexpr Vec3 HELMET{0, 0.54f, 0};
// Half the width, height and depth of the bowl. It is already in the figure's size, so the helmet
// is moved to HELMET and must not go through Worn.
constexpr Vec3 BOWL{0.183f, 0.172f, 0.18f};
constexpr float CUT = -0.134f;  // where it ends

// To the front, with a distance from the surface.
Vec3 OnBowl(Vec2 at, float above = 0) {
  // What is left of the ellipsoid's equation for the depth. Places beyond the outline would make
  // it negative and the root not a number, so they are held at depth 0.
  const float left = 1 - std::pow(at.x / BOWL.x, 2.0f) - std::pow(at.y / BOWL.y, 2.0f);
  const Vec3 place(at, BOWL.z * std::sqrt(std::max(left, 0.0f)));
  // Dividing by the squared radii gives the true direction away from an ellipsoid; the direction
  // from the middle would lean, as the three radii differ. In the middle of the front, 0.0035
  // above means a depth of 0.1835.
  return place + glm::normalize(place / (BOWL * BOWL)) * above;
}
// A rounded rectangle, 0.146 by 0.112 from its middle to its edges, negative inside. The middle of
// the front gives -0.112, the distance to the nearest edge. The -p.z limits it to the front half;
// without it the back of the shell would be cut open as well.
float Opening(Vec3 p) {
  constexpr float ROUND = 0.092f;
  const Vec2 out = glm::abs(Vec2(p.x, p.y + 0.004f)) - Vec2(0.146f, 0.112f) + ROUND;
  return std::max(glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.0f) - ROUND, -p.z);
}

// Bends a flat panel into an arc on the glass: x from -1 to 1 runs along the angle, y across the
// width. The root narrows it toward both ends, and 1.02 instead of 1 keeps a little width there.
// The lift of 0.0035 holds it clear of the glass, which is itself 0.001 larger than the bowl.
Shape Glint(float from, float to, float size, float width) {  // degrees from above to the side
  return Panel({2, 2, 0.0006f}, 16, 2).Bent([=](Vec3 p) {
    const float angle = glm::radians(glm::mix(from, to, (p.x + 1) / 2));
    const float out = size + width * p.y * std::sqrt(std::max(1.02f - p.x * p.x, 0.0f));
    return OnBowl({0.146f * out * std::sin(angle), 0.112f * out * std::cos(angle)}, 0.0035f + p.z);
  });
}

Shape Helmet(bool is_gold) {
  // The outline to be turned around the axis: flat across the bottom at CUT, then up along the
  // ellipse. Rows below the cut are skipped, so the first one kept is row 6, at a height of -0.122
  // and a radius of 0.129. The last row is set to exactly 0 to close the top, free of rounding
  // under the root.
  std::vector<Vec2> profile{{0, CUT}, {0.1f, CUT}};
  constexpr int ROWS = 24;
  for (int i = 0; i <= ROWS; ++i) {
    const float y = -BOWL.y * std::cos(3.14159f * static_cast<float>(i) / ROWS);
    if (y > CUT + 0.002f)
      profile.emplace_back(i == ROWS ? 0 : BOWL.x * std::sqrt(1 - std::pow(y / BOWL.y, 2.0f)), y);
  }
  // The lathe makes it round, and the scaling then gives it the bowl's depth. This comes before
  // the stripe and the opening, whose measures are meant for the finished form.
  Shape helmet = Lathe(profile, 56)
                     .Scaled({1, 1, BOWL.z / BOWL.x})
                     .Colored(WHITE)
                     .Painted([](Vec3 p) { return std::max(std::abs(p.x) - 0.026f, -0.05f - p.y); }, ORANGE)
                     .Without(Opening);
  // Traces the edge of the opening every 5 degrees, the last point repeating the first to close
  // the loop. 0.17 is a sure outside, as the furthest edge is about 0.15 from the middle. A larger
  // opening needs a larger start value.
  std::vector<Vec3> rim;
  for (int i = 0; i <= 72; ++i) {
    const float angle = glm::radians(5.0f * static_cast<float>(i));
    const Vec2 way(std::sin(angle), std::cos(angle));
    float inside = 0, outside = 0.17f;
    for (int k = 0; k < 16; ++k) {
      // Halves the gap between a place inside and one outside, 16 times, down to about 0.000003.
      // The -0.004 is the middle of the opening, and the depth of 0.1 just has to be in front.
      const float half = (inside + outside) / 2;
      (Opening({way.x * half, way.y * half - 0.004f, 0.1f}) < 0 ? inside : outside) = half;
    }
    rim.push_back(OnBowl(way * inside - Vec2(0, 0.004f)));
  }
  helmet += Tube(rim, 0.0085f, 10, 1).Colored(ORANGE);
  helmet += Ring(0.112f, 0.0135f, 44).Moved({0, CUT, 0}).Colored(STEEL);
  const Shape cup = (Cylinder(0.041f, 0.026f, 0.007f, 30).Colored(ORANGE) +
                     Cylinder(0.026f, 0.01f, 0.004f, 24).Moved({0, 0.016f, 0}).Colored(WHITE))
                        .Turned({0, 0, -90})
                        .Moved({0.184f, -0.012f, -0.018f});
  helmet += cup.WithMirrored();
  // An antenna behind the right ear.
  helmet += Tube({{0.188f, 0.0f, -0.03f}, {0.198f, 0.08f, -0.04f}, {0.202f, 0.15f, -0.05f}}, 0.0042f, 8, 4)
                .Colored(STEEL) +
            Ball(Vec3(0.0145f), 18).Moved({0.203f, 0.158f, -0.051f}).Colored(ORANGE);
  // The shell gets its finish before glass and glints join, since those have their own.
  helmet = helmet.In(SHELL);
  // The negated opening removes everything except the window, so the glass ends where the shell
  // does and the rim covers the seam.
  const Shape bowl = Ball(BOWL + Vec3(0.001f), 56).Without([](Vec3 p) { return -Opening(p); });
  helmet += is_gold ? bowl.Colored(Hex(0xFFC45A)).In(GOLD) : bowl.Colored(Hex(0xD8F4FF)).In(CLEAR);
  return helmet +
         (Glint(24, 62, 0.84f, 0.045f) + Glint(70, 78, 0.84f, 0.04f)).Colored(Hex(0xFFFFFF)).In(GLINT);
}

// ---- Body -----------------------------------------------------------------------------------

const Where TRUNK = Flow(0.022f, {EggAt({0, 0.224f, 0}, {0.075f, 0.044f, 0.065f}),
                                  EggAt({0, 0.276f, 0.002f}, {0.081f, 0.042f, 0.07f}),
                                  EggAt({0, 0.336f, 0}, {0.087f, 0.05f, 0.07f})});

// The belt is a band from 0.244 to 0.263 in height. Paint and line use the same function, which
// keeps the line on the belt's edges.
Shape Trunk() {
  const auto belt = [](Vec3 p) { return std::abs(p.y - 0.2535f) - 0.0095f; };
  return Skin(TRUNK, 0.0105f).Colored(WHITE).In(SUIT).Painted(belt, ORANGE).Lined(belt, 0.003f, ORANGE_DEEP);
}

// The nearest place outside of the trunk, on the way from a point inside of it.
Vec3 OnTrunk(Vec3 from, Vec3 way, float above) {
  // Halves the way 18 times to find the surface. It needs a start inside the trunk, a direction of
  // length 1, and a surface nearer than 0.2; with one further away the result stops at about 0.2.
  float inside = 0, outside = 0.2f;
  for (int i = 0; i < 18; ++i) {
    const float half = (inside + outside) / 2;
    (TRUNK(from + way * half) < 0 ? inside : outside) = half;
  }
  return from + way * (inside + above);
}

// Ten corners, 36 degrees apart, in turn at the full radius and at the inner share of it, starting
// with a tip at the top. For 0.0125 the notches are at 0.00625.
std::vector<Vec2> StarOutline(float radius, float inner = 0.5f) {
  std::vector<Vec2> outline;
  for (int i = 0; i < 10; ++i) {
    const float angle = glm::radians(36.0f * static_cast<float>(i)),
                out = i % 2 == 0 ? radius : radius * inner;
    outline.emplace_back(out * std::sin(angle), out * std::cos(angle));
  }
  return outline;
}

// What lies on the chest: straps, a case with lamps, and the ring that the helmet locks into.
Shape Gear() {
  // Walks around the trunk at x = 0.05, from -20 degrees, low on the front, over the shoulder at
  // 90 to 200, low on the back. Each point is searched on TRUNK itself, so the strap keeps lying
  // on the suit when the trunk changes.
  std::vector<Station> strap;
  for (int i = 0; i <= 16; ++i) {
    const float angle = glm::radians(-20 + 220.0f / 16 * static_cast<float>(i));
    strap.push_back(
        {OnTrunk({0.05f, 0.33f, 0}, {0, std::sin(angle), std::cos(angle)}, 0.0015f), {0.0035f, 0.0095f}});
  }
  Shape gear = Tube(strap, 10, 2, {1, 0, 0}).WithMirrored().Colored(ORANGE).In(SUIT);
  // The case is put together around zero, facing front, and is tilted and moved to the chest as
  // one piece further down.
  Shape pack = Box({0.076f, 0.052f, 0.026f}, 0.01f, 3).Colored(WHITE) +
               Box({0.062f, 0.014f, 0.006f}, 0.0028f, 2).Moved({0, -0.0125f, 0.0125f}).Colored(SLATE);
  pack += Cylinder(0.0115f, 0.008f, 0.002f, 24)
              .Turned({90, 0, 0})
              .Moved({-0.0185f, 0.0095f, 0.0135f})
              .Colored(MINT)
              .In(LAMP);
  pack += Sign(StarOutline(0.0125f)).Moved({0.016f, 0.0095f, 0.0135f}).Colored(ORANGE);
  for (int i = -1; i <= 1; ++i)
    pack += Ball(Vec3(0.0042f), 12)
                .Moved({0.018f * static_cast<float>(i), -0.0125f, 0.0158f})
                .Colored(i == 0  ? STAR
                         : i < 0 ? MINT
                                 : ORANGE);
  gear += pack.In(GLOSSY).Turned({-5, 0, 0}).Moved({0, 0.322f, 0.077f});
  // The ring at the bottom of the helmet comes to 0.54 - 0.134 = 0.406, just above this one.
  // Moving HELMET, CUT or this ring alone opens a gap between them.
  gear += Ring(0.063f, 0.0115f, 40).Moved({0, 0.386f, 0}).Colored(STEEL).In(METAL);
  gear += Cylinder(0.059f, 0.014f, 0.004f, 32).Moved({0, 0.388f, 0}).Colored(CREASE);
  // A soft collar that keeps the chin warm.
  gear += Cone(0.046f, 0.036f, 0.05f, 0.002f, 24).Moved({0, 0.41f, 0}).Colored(WHITE).In(CLOTH);
  return gear + Ring(0.043f, 0.0145f, 36).Moved({0, 0.403f, 0}).Colored(ORANGE).In(CLOTH);
}

// ---- Jet pack ---------------------------------------------------------------------------------

constexpr Vec3 NOZZLE{0.043f, 0.262f, -0.112f};

Shape JetPack() {
  // One tank around its own axis, moved to the nozzle and mirrored for the other side.
  const Shape tank =
      Tube(std::vector<Station>{{{0, 0.015f, 0}, Vec2(0.033f)}, {{0, 0.085f, 0}, Vec2(0.033f)}}, 26, 4)
          .Colored(WHITE)
          .Painted([](Vec3 p) { return std::abs(p.y - 0.05f) - 0.022f; }, ORANGE) +
      Cone(0.026f, 0.015f, 0.024f, 0.003f, 26).Moved({0, -0.018f, 0}).Colored(SLATE) +
      Ring(0.033f, 0.003f, 28).Moved({0, 0.028f, 0}).Colored(STEEL) +
      Ring(0.033f, 0.003f, 28).Moved({0, 0.072f, 0}).Colored(STEEL);
  return (tank.Moved(NOZZLE + Vec3(0, 0.028f, 0)).WithMirrored() +
          Box({0.07f, 0.085f, 0.05f}, 0.012f, 3).Moved({0, 0.338f, -0.088f}).Colored(WHITE) +
          Sign(StarOutline(0.019f)).Turned({0, 180, 0}).Moved({0, 0.344f, -0.1145f}).Colored(ORANGE))
      .In(GLOSSY);
}
// Takes the same place as the flames. Both belong to the group "Jets", as the two states of the
// nozzles.
Shape JetCaps() {
  return Ball({0.019f, 0.008f, 0.019f}, 20).Moved(NOZZLE).WithMirrored().Colored(STEEL).In(METAL);
}
Shape JetFire() {
  // The profile starts and ends on the axis, so the flame is closed. It is widest at 17 percent of
  // its length: 0.027 wide at 0.0255 below the top for the outer one. The core is shorter and
  // narrower and stays inside.
  const auto flame = [](float wide, float length) {
    return Lathe({{0, -length},
                  {wide * 0.14f, -length * 0.9f},
                  {wide * 0.5f, -length * 0.66f},
                  {wide * 0.9f, -length * 0.36f},
                  {wide, -length * 0.17f},
                  {wide * 0.8f, -0.0f},
                  {0, 0.004f}},
                 24)
        .Moved(NOZZLE + Vec3(0, 0.002f, 0));
  };
  return (flame(0.027f, 0.15f).Colored(Hex(0xFF9A3C)).In(FIRE) +
          flame(0.0155f, 0.09f).Colored(Hex(0xFFF0A8)).In(FIRE_CORE))
      .WithMirrored();
}

// ---- Limbs ----------------------------------------------------------------------------------

// A row of soft cushions.
Where Cushions(Vec3 from, float from_radius, Vec3 to, float to_radius, int count) {
  // Sets the balls in the middle of equal parts, at a quarter and three quarters of the way for
  // two. The thinner limb at 86 percent joins them, so creases remain between the cushions but no
  // gaps.
  std::vector<Where> all;
  const Vec3 way = to - from;
  for (int i = 0; i < count; ++i) {
    const float part = (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
    const float radius = glm::mix(from_radius, to_radius, part);
    all.push_back(BallAt(from + way * part, radius));
  }
  all.push_back(Limb(from, from_radius * 0.86f, to, to_radius * 0.86f));
  return Flow(0.009f, all);
}

Shape Arm() {
  // Grows with the hand's scale from the wrist, like the palm's own size below, so that a larger
  // hand stays attached.
  const Vec3 palm = BUILD.wrist + Vec3(0.004f, -0.026f, 0.002f) * BUILD.hand;
  const Where arm = Flow(
      0.006f, {Cushions(BUILD.shoulder, 0.0425f, BUILD.elbow, 0.034f, 2),
               Cushions(BUILD.elbow, 0.034f, BUILD.wrist, 0.028f, 2), Limb(BUILD.wrist, 0.021f, palm, 0.021f),
               EggAt(palm, Vec3(0.0125f, 0.021f, 0.0195f) * BUILD.hand)});
  // Along this direction everything from 0.002 before the wrist onward turns orange. That makes
  // the palm a glove, in the same color as the fingers that are added later.
  const Vec3 way = glm::normalize(BUILD.wrist - BUILD.elbow);
  return Skin(arm, 0.0078f)
      .Colored(WHITE)
      .In(SUIT)
      .Painted([=](Vec3 p) { return glm::dot(BUILD.wrist - p, way) - 0.002f; }, ORANGE);
}
// Sits 0.004 up from the wrist, over the border between white sleeve and orange glove.
Shape Cuff() {
  const Vec3 way = glm::normalize(BUILD.elbow - BUILD.wrist);
  return Ring(0.0245f, 0.0085f, 30)
      .Aimed(BUILD.wrist + way * 0.004f, BUILD.elbow)
      .Colored(ORANGE_DEEP)
      .In(SUIT);
}
// The badge of the crew on the upper arm.
Shape Badge(Color star) {
  // A third of the way down the arm, where the sleeve's radius is about 0.0396. The badge is moved
  // out by nearly the same amount and so lies on the cloth. Its two turns, 80 and 32 degrees,
  // point its face the same way as out, so all these numbers belong together.
  const Vec3 middle = glm::mix(BUILD.shoulder, BUILD.elbow, 0.34f);
  const Vec3 out = glm::normalize(Vec3(0.82f, 0.5f, 0.16f));
  const Shape badge = Ball({0.0165f, 0.0165f, 0.004f}, 26).Colored(SLATE) +
                      Sign(StarOutline(0.0115f)).Moved({0, 0, 0.0044f}).Colored(star);
  return badge.Turned({0, 80, 0}).Turned({0, 0, 32}).Moved(middle + out * 0.0395f);
}

// The radius at the knee is the same from both sides, which avoids a step at the bend. It ends at
// the ankle, inside the boot.
Shape Leg() {
  return Skin(Flow(0.006f, {Cushions(BUILD.hip, 0.05f, BUILD.knee, 0.043f, 2),
                            Cushions(BUILD.knee, 0.043f, BUILD.ankle, 0.04f, 2)}),
              0.0095f)
      .Colored(WHITE)
      .In(SUIT);
}
// For stones that look interesting.
Shape Pocket() {
  return (Box({0.04f, 0.036f, 0.016f}, 0.006f, 3).Colored(WHITE) +
          Box({0.043f, 0.014f, 0.019f}, 0.005f, 3).Moved({0, 0.013f, 0}).Colored(ORANGE) +
          Ball({0.0034f, 0.0034f, 0.002f}, 12).Moved({0, 0.0105f, 0.0098f}).Colored(WHITE))
      .In(SUIT)
      .Turned({-3, 46, 0})
      .Moved(glm::mix(BUILD.hip, BUILD.knee, 0.52f) + Vec3(0.0265f, 0, 0.0275f));
}
// Reaches 0.039 + 0.011 = 0.05 ahead of the knee, a little further than the leg's radius of 0.043.
Shape KneePad() {
  return Ball({0.027f, 0.025f, 0.011f}, 24)
      .Moved(BUILD.knee + Vec3(0, 0.0f, 0.039f))
      .Colored(ORANGE)
      .In(SUIT);
}
Shape Boot() {
  const Vec3 a = BUILD.ankle;
  // The toe would reach down to 0.03 - 0.038 = -0.008. Cutting everything below 0 gives a flat
  // sole on the ground, with its edge softened by 0.007.
  const Where boot = Inside(Flow(0.02f, {Limb(a + Vec3(0, 0.012f, 0), 0.037f, a + Vec3(0, -0.02f, 0), 0.041f),
                                         EggAt({a.x + 0.004f, 0.03f, 0.042f}, {0.045f, 0.038f, 0.05f})}),
                            Before({0, 0, 0}, {0, 1, 0}), 0.007f);
  return Skin(boot, 0.0092f)
             .Colored(WHITE)
             .In(SUIT)
             .Painted([](Vec3 p) { return std::abs(p.z - 0.026f - 0.25f * p.y) - 0.011f; }, ORANGE)
             .Painted([](Vec3 p) { return p.y - 0.0165f; }, SLATE) +
         Ring(0.0375f, 0.0095f, 34).Moved(a + Vec3(0, 0.022f, 0)).Colored(ORANGE).In(SUIT);
}

// ---- What is carried --------------------------------------------------------------------------

// The flag of nobody in particular: a moon that is glad about visitors.
const Finish& FlagCloth() {
  // Painted once, at the first call, and kept, so the reference stays valid afterwards.
  static const Finish FLAG = [] {
    // Places on the canvas run to 1.5 in width and 1 in height, the same shape as the cloth of
    // 0.21 by 0.14, which keeps the moon round.
    Canvas canvas(768, 512, ORANGE);
    // Negative only near the upper and lower edge, as in 0.05 - 0.09 = -0.04, so two white borders
    // are filled and the middle stays orange.
    canvas.Fill([](Vec2 p) { return std::min(p.y - 0.09f, 0.91f - p.y); }, WHITE);
    const Vec2 moon(0.75f, 0.5f);
    canvas.Fill(Oval(moon, Vec2(0.29f)), Hex(0xFFF6DC));
    // A crescent of shade: inside the moon, but outside a slightly larger circle shifted to the
    // upper left.
    canvas.Fill(Oval(moon, Vec2(0.29f)) && !Oval(moon + Vec2(-0.06f, 0.05f), Vec2(0.3f)), Hex(0xFFE0A6));
    for (const float side : {-1.0f, 1.0f}) {
      canvas.Fill(Oval(moon + Vec2(side * 0.095f, 0.035f), {0.027f, 0.042f}), SLATE);
      canvas.Fill(Oval(moon + Vec2(side * 0.17f, -0.045f), {0.036f, 0.022f}), Hex(0xFFAE8C));
    }
    canvas.Fill(
        Stroke({moon + Vec2(-0.05f, -0.045f), moon + Vec2(0, -0.085f), moon + Vec2(0.05f, -0.045f)}, 0.022f),
        SLATE);
    // x and y are the star's place, z is its radius.
    for (const Vec3 star : {Vec3(0.24f, 0.68f, 0.085f), Vec3(1.27f, 0.33f, 0.085f), Vec3(1.2f, 0.71f, 0.05f),
                            Vec3(0.3f, 0.31f, 0.05f)}) {
      std::vector<Vec2> outline = StarOutline(star.z);
      for (Vec2& point : outline) point += Vec2(star.x, star.y);
      canvas.Fill(Polygon(outline, 0.008f), WHITE);
    }
    return Finish{"FlagCloth", 0.15f, 0, Hex(0x2A2018), 1, false, false, canvas.Picture(), 0.4f};
  }();
  return FLAG;
}

Shape Flag() {
  // The picture is laid on while the cloth is flat, so it follows the waves when the cloth is
  // bent.
  const Shape cloth = Panel({0.21f, 0.14f, 0.003f}, 28, 8)
                          .Projected({-0.105f, -0.07f}, {0.105f, 0.07f})
                          .In(FlagCloth())
                          .Bent([](Vec3 p) {
                            // The distance from the pole. Both waves are 0 there, which keeps the
                            // cloth attached, and the one in depth reaches full strength at about
                            // 0.083.
                            const float out = p.x + 0.105f;
                            return p + Vec3(0, 0.008f * std::sin(out * 24),
                                            0.011f * std::sin(out * 42) * std::min(out * 12, 1.0f));
                          })
                          .Moved({0.11f, 0.235f, 0});
  // Zero is where the hand holds the pole, so the dark grip goes there and the pole runs both ways
  // from it.
  return cloth +
         Tube({{0, -0.288f, 0}, {0, 0.0f, 0}, {0, 0.318f, 0}}, 0.0062f, 14, 2).Colored(STEEL).In(METAL) +
         Cone(0.001f, 0.0062f, 0.03f, 0.0004f, 14).Moved({0, -0.3f, 0}).Colored(STEEL).In(METAL) +
         Ball(Vec3(0.0135f), 20).Moved({0, 0.324f, 0}).Colored(ORANGE).In(GLOSSY) +
         Cylinder(0.0085f, 0.07f, 0.002f, 16).Colored(SLATE).In(MATT);
}

// A star that came along. It sits on the palm.
Shape LittleStar() {
  std::vector<Where> arms;
  for (int i = 0; i < 5; ++i) {
    const float angle = glm::radians(72.0f * static_cast<float>(i));
    arms.push_back(Limb({0, 0, 0}, 0.0185f, Vec3(std::sin(angle), std::cos(angle), 0) * 0.037f, 0.0088f));
  }
  const Where body = Flow(0.01f, arms);
  // Steps forward from the middle plane until it leaves the star, so eyes, cheeks and mouth sit on
  // the surface. The place has to be within the star's outline; outside of it the depth would
  // remain 0.
  const auto on_front = [&](float x, float y) {
    float z = 0;
    while (body({x, y, z}) < 0) z += 0.0002f;
    return Vec3(x, y, z);
  };
  Shape star = Skin(body, 0.0055f).Colored(STAR).In(STARLIGHT);
  for (const float side : {-1.0f, 1.0f})
    star +=
        Ball({0.0036f, 0.0054f, 0.0022f}, 14)
            .Moved(on_front(side * 0.0085f, 0.004f))
            .Colored(Hex(0x5A3414))
            .In(GLOSSY) +
        Ball({0.0042f, 0.0027f, 0.0014f}, 14).Moved(on_front(side * 0.0155f, -0.004f)).Colored(Hex(0xFF9068));
  star +=
      Tube({on_front(-0.0045f, -0.0035f), on_front(0, -0.007f), on_front(0.0045f, -0.0035f)}, 0.0013f, 8, 4)
          .Colored(Hex(0x5A3414));
  // Zero is in the hand. The two lower tips reach about 0.043 below the middle after scaling, so
  // the lift of 0.049 leaves them just above it.
  return star.Scaled(1.12f).Moved({0, 0.049f, 0.016f});
}

// ---- All together ---------------------------------------------------------------------------

void MakePicoLuna(const std::filesystem::path& package) {
  // The bones come first, as the sections and parts below are attached to them by name. Shapes for
  // a pair are modelled on the right side, at positive x.
  Figure figure(package.filename());
  AddBody(figure, BUILD);
  static const FaceColors COLORS{SKIN,          Hex(0xE8643F), Hex(0x0E5A66), Hex(0x7FEBD2),
                                 Hex(0x2E1822), Hex(0x4B2A38), Hex(0x7A2A2A), 1.04f};
  static const Finish FACES[] = {Face("Face_smile", Mood::Smile, COLORS),
                                 Face("Face_happy", Mood::Happy, COLORS),
                                 Face("Face_wow", Mood::Surprised, COLORS)};
  figure.Section("Head", Worn(Hair()));
  for (const Finish& finish : FACES) figure.Swap("Face", finish.name, "Head", Worn(FaceShape()).In(finish));
  // The headset shares the group with both helmets, so it takes their place instead of being worn
  // under them.
  figure.Swap("Helmet", "Helmet_clear", "Head", Helmet(false).Moved(HELMET));
  figure.Swap("Helmet", "Helmet_gold", "Head", Helmet(true).Moved(HELMET));
  figure.Swap("Helmet", "Headset", "Head", Worn(Headset()));

  // The trunk is soft across three bones, while gear and jet pack belong to the chest alone and
  // move with it as one stiff piece.
  figure.SoftSections({"Hips", "Waist", "Chest"}, Trunk(), 0.018f);
  figure.Section("Chest", Gear() + JetPack());
  figure.Swap("Jets", "Jets_calm", "Chest", JetCaps());
  figure.Swap("Jets", "Jets_lit", "Chest", JetFire());
  figure.SoftPair({"Arm", "Elbow", "Hand"}, Arm(), 0.02f);
  figure.SectionPair("Arm", Badge(STAR));
  figure.SectionPair("Elbow", Cuff());
  AddFingers(figure, BUILD, ORANGE, SUIT);
  figure.SoftPair({"Thigh", "Knee"}, Leg(), 0.024f);
  figure.Section("R_Thigh", Pocket());
  figure.SectionPair("Knee", KneePad());
  figure.SectionPair("Foot", Boot());

  AddGrips(figure, BUILD);
  figure.Part("Flag", "Moon_flag", {"R_Hand", "L_Hand"}, Flag());
  figure.Part("Star", "Little_star", {"R_Hand", "L_Hand"}, LittleStar());
  figure.Write(package);
  WritePoses(figure, package);
}

// Defined last, so the finishes and TRUNK above are initialized before it, as objects in one file
// are set up in the order they are written.
const Adds PICO_LUNA("Pico_luna", &MakePicoLuna);

}  // namespace

}  // namespace sculptor::pico_luna
