// Sir_kettle: a small knight in brass and leather. What looks out of his helm has never been seen in full.
#include "content/sculptor/SirKettle.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::sir_kettle {

namespace {

// Builds a small armoured knight out of simple solids and writes him, with his poses, to a
// package. Each function returns one Shape: those for the head are built around the helm's middle
// and moved up by HELM at the end, body and limbs are built where they stand, and sword, shield
// and cup around the place where they are held. MakeSirKettle gathers them all and gives them
// names, by which the poses ask for them, so both sides have to agree. Within a shape the order of
// calls matters, since borders are tested against places as they are before later turns and moves.
constexpr Color BRASS = Hex(0xF2B84E);
constexpr Color BRASS_DARK = Hex(0xA8722C);
constexpr Color LEATHER = Hex(0x8A5634);
constexpr Color LEATHER_DARK = Hex(0x55331F);
constexpr Color CLOTH = Hex(0x7A2B3A);
constexpr Color PLUME = Hex(0xE0483E);
constexpr Color CREAM = Hex(0xF6E7CC);
constexpr Color STEEL = Hex(0xDDE4EC);

// Triangles keep a pointer to their finish, so a finish has to outlive every shape that uses it.
// That is why these are constants of the namespace and not built on the spot.
const Finish POLISHED{"Polished", 0.86f, 0.92f};
// The visor is above it or before it, and would leave its shade there. One can look in past the face.
const Finish HELM_BRASS{"HelmBrass", 0.86f, 0.92f, {0, 0, 0, 0}, 1, true, false, nullptr, 0.15f};
const Finish BLADE{"Blade", 0.72f, 0.7f};

// ---- Helm: a round kettle, whose middle is here ----------------------------------------------

constexpr Vec3 HELM{0, 0.542f, 0};

// Two curves that meet at y = 0 with the same radius, 0.152, and both upright there, so no crease
// shows. Above, an ellipse closes at y = 0.15, and the max keeps the root from a negative number
// beyond that. Below, the wall draws in slowly, to 0.126 at y = -0.115.
float HelmRadius(float y) {  // `y` as seen from its middle
  return y > 0 ? 0.152f * std::sqrt(std::max(1 - std::pow(y / 0.15f, 2.0f), 0.0f))
               : 0.152f - 0.026f * std::pow(-y / 0.115f, 2.0f);
}
// Works around the helm's middle, not the ground: 0 degrees is straight ahead (+z), 90 is +x.
// `above` is added to the radius, so it is measured level, not at right angles to the dome.
Vec3 OnHelm(float degrees, float y, float above = 0) {  // to the right from the front
  const float radius = HelmRadius(y) + above;
  return {radius * std::sin(glm::radians(degrees)), y, radius * std::cos(glm::radians(degrees))};
}

// Where the face looks out: as wide as high, with round corners.
float Opening(Vec3 p) {
  // Distance to a rounded box in x and y, whose middle is 0.014 below that of the helm and which
  // reaches 0.092 to each side and 0.056 up and down. Adding the corner radius 0.036 here and
  // taking it off below is what rounds the corners. In the very middle `out` is (-0.056, -0.02),
  // which gives -0.02 - 0.036 = -0.056, the way to the upper edge.
  const Vec2 out = glm::abs(Vec2(p.x, p.y + 0.014f)) - Vec2(0.092f, 0.056f) + 0.036f;
  // The second term is above zero behind the middle, so the back of the helm is not cut open as
  // well.
  return std::max(glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.0f) - 0.036f,
                  -p.z);
}

// A ring of rivets, or of anything small.
Shape Around(const Shape& one, int count, float radius, float y, float first = 0) {
  // Stays empty if `count` is zero.
  Shape ring;
  for (int i = 0; i < count; ++i) {
    // Each copy is turned by the angle of its own place, so what faced forward faces outward all
    // the way round. `first` shifts the whole ring: with 16 copies the step is 22.5 degrees, and
    // 11.25 puts them halfway between.
    const float degrees = first + 360.0f / static_cast<float>(count) * static_cast<float>(i);
    ring +=
        one.Turned({0, degrees, 0})
            .Moved({radius * std::sin(glm::radians(degrees)), y, radius * std::cos(glm::radians(degrees))});
  }
  return ring;
}
// Flattened along z, so it lies on a surface that faces forward. For another surface it has to be
// turned first, as Shield does.
Shape Rivet(float size) {
  return Ball(Vec3(size, size, size * 0.7f), 10).Colored(BRASS).In(POLISHED);
}

// Turns a profile of (radius, height) around the upright axis, cuts the face out of it, then adds
// rims, knob and bolts. All of it is still around the helm's own middle.
Shape Helm() {
  // These first points close the floor, from the axis out to the lower edge.
  std::vector<Vec2> profile{{0, -0.112f}, {0.11f, -0.112f}, {0.126f, -0.113f}};
  for (int i = 0; i <= 22; ++i) {
    const float y = -0.11f + 0.26f * static_cast<float>(i) / 22;
    // The last height is 0.15, where the radius should vanish; rounding could leave a tiny hole at
    // the top, so it is set to zero outright.
    profile.emplace_back(i == 22 ? 0 : HelmRadius(y), y);
  }
  // The opening is cut before the rims are added, so that they stay whole.
  Shape helm = Lathe(profile, 56)
                   .Colored(BRASS)
                   .Lined([](Vec3 p) { return p.y - 0.104f; }, 0.004f, BRASS_DARK)  // the lid
                   .Without(Opening);
  // A rim around the opening, and one below all.
  std::vector<Vec3> rim;
  // 41 points, 9 degrees apart, beginning at the top: the last falls on the first again and closes
  // the rim.
  for (int i = 0; i <= 40; ++i) {
    const float angle = glm::radians(9.0f * static_cast<float>(i));
    const Vec2 way(std::sin(angle), std::cos(angle));
    // Halving finds where the ray from the opening's middle crosses its border. It needs a start
    // inside and an end outside: the middle is inside, and 0.14 is beyond even the square corner
    // at about 0.108. If the opening grows past that, this has to grow too.
    float inside = 0, outside = 0.14f;
    // Sixteen halvings of 0.14 leave about 0.002 millimetres. The test is made at z = 0.1, where
    // the term that spares the back has no say.
    for (int k = 0; k < 16; ++k) {
      const float half = (inside + outside) / 2;
      (Opening({way.x * half, way.y * half - 0.014f, 0.1f}) < 0 ? inside : outside) = half;
    }
    const Vec2 at = way * inside - Vec2(0, 0.014f);
    // Brings the flat outline onto the helm: at height y the wall is a circle, so z follows from
    // its radius and x.
    rim.push_back({at, std::sqrt(std::max(std::pow(HelmRadius(at.y), 2.0f) - at.x * at.x, 0.0f))});
  }
  helm += Tube(rim, 0.0058f, 8, 1).Colored(BRASS_DARK);
  helm += Ring(0.129f, 0.0085f, 48).Moved({0, -0.108f, 0}).Colored(BRASS_DARK);
  // The lid's knob, and the bolts on which the visor turns.
  helm += Lathe({{0, 0.146f},
                 {0.02f, 0.146f},
                 {0.012f, 0.156f},
                 {0.011f, 0.162f},
                 {0.019f, 0.172f},
                 {0.0195f, 0.181f},
                 {0.012f, 0.19f},
                 {0, 0.192f}},
                24)
              .Colored(BRASS_DARK);
  // Built upright, then laid over so that its axis runs along x, and mirrored to the other side.
  // It sits at height 0 of the helm, which is the axis Visor turns about; moving one means moving
  // the other.
  helm += (Cylinder(0.024f, 0.018f, 0.004f, 24).Colored(BRASS_DARK) +
           Ball({0.012f, 0.006f, 0.012f}, 14).Moved({0, 0.01f, 0}).Colored(BRASS))
              .Turned({0, 0, -90})
              .Moved({0.161f, 0, 0})
              .WithMirrored();
  // Comes last and covers everything above, the rims and bolts too.
  return helm.In(HELM_BRASS);
}

enum class Look { Awake, Glad, Stern };

// In the dark of the helm: two lamps, and what they light up of a face.
std::shared_ptr<Texture> PaintLook(Look look) {
  // Places on the canvas run from 0 to 1. FaceShape lays this square on the face with its middle
  // at the middle of the opening.
  Canvas canvas(512, 512, Hex(0x2A1B1C));
  canvas.Fill(Oval({0.5f, 0.4f}, {0.4f, 0.26f}), Hex(0x46291F), 0.2f);
  for (const float side : {-1.0f, 1.0f}) {
    const Vec2 eye(0.5f + side * 0.185f, 0.535f);
    // Flips x for one eye, so that both are drawn from one set of numbers.
    const auto at = [=](float x, float y) { return eye + Vec2(x * side, y); };  // outwards
    canvas.Fill(Oval(eye, {0.15f, 0.17f}), Hex(0xFF9A2E).WithAlpha(0.4f), 0.12f);
    canvas.Fill(Oval(at(0.075f, -0.165f), {0.055f, 0.028f}), Hex(0xFF7A4A).WithAlpha(0.75f), 0.04f);
    if (look == Look::Glad) {
      canvas.Fill(Stroke({at(-0.1f, -0.035f), at(-0.055f, 0.04f), at(0.0f, 0.062f), at(0.055f, 0.04f),
                          at(0.1f, -0.035f)},
                         0.038f),
                  Hex(0xFFE9A0));
      // Glad eyes are closed arcs, so lid, lamp and spark are left out.
      continue;
    }
    // Outward from the nose counts as positive here. For the stern look the lid is a slanted line:
    // at the inner edge, 0.088 towards the nose, it cuts at 0.045 - 0.048, just below the eye's
    // middle, and at the outer edge at 0.093 above it. The other case is inside everywhere and
    // cuts nothing.
    const Area lid = look == Look::Stern
                         ? Area([=](Vec2 p) { return p.y - eye.y - 0.045f - 0.55f * (p.x - eye.x) * side; })
                         : Area([=](Vec2) { return -1.0f; });
    // Brighter towards the top: the mix is 0.55 at the eye's middle, about 0.02 at its lower end,
    // and full from 0.1 above the middle.
    canvas.Fill(Oval(eye, {0.088f, 0.118f}) && lid, [=](Vec2 p) {
      return Mixed(Hex(0xFFB03A), Hex(0xFFF4C4), std::clamp((p.y - eye.y) * 4.5f + 0.55f, 0.0f, 1.0f));
    });
    // The spark is shifted the same way in both eyes, not mirrored, as one light would make it.
    canvas.Fill(Oval(eye + Vec2(-0.02f, 0.035f), {0.026f, 0.034f}) && lid, Hex(0xFFFFFF));
  }
  const auto mouth = [](float x, float y) { return Vec2(0.5f + x, 0.365f + y); };
  // Glad is the part of an oval below 0.38, an open smile. Awake is a line whose middle dips by
  // 0.02, stern a straight one.
  if (look == Look::Glad)
    canvas.Fill(
        Oval(mouth(0, 0.02f), {0.062f, 0.07f}) && [](Vec2 p) { return p.y - 0.38f; }, Hex(0xFFB45A));
  else
    canvas.Fill(look == Look::Awake
                    ? Stroke({mouth(-0.04f, 0.01f), mouth(0, -0.01f), mouth(0.04f, 0.01f)}, 0.016f)
                    : Stroke({mouth(-0.038f, -0.004f), mouth(0.038f, -0.004f)}, 0.016f),
                Hex(0xFFB45A));
  return canvas.Picture();
}

Shape FaceShape() {
  return Ball({0.147f, 0.17f, 0.145f}, 40)
      .Without([](Vec3 p) { return std::min(p.z + 0.02f, 0.08f - std::abs(p.y + 0.014f)); })
      .Projected({-0.125f, -0.139f}, {0.125f, 0.111f});
}

// Two curved plates that leave a slit, with a beak to breathe through. They turn about the bolts.
Vec3 OnVisor(float angle, float y, float above) {
  // A bump that is highest straight ahead at y = -0.034 and falls to about a third 30 degrees to
  // the side or 0.03 up or down. There the radius is 0.150 + 0.0125 + 0.042, or about 0.204; near
  // the bolts only the 0.0125 is left.
  const float beak =
      0.042f * std::exp(-std::pow(angle / 30, 2.0f)) * std::exp(-std::pow((y + 0.034f) / 0.03f, 2.0f));
  return OnHelm(angle, y, 0.0125f + beak + above);
}
// `lifted` is in degrees: 0 is shut, and more swings the front upwards.
Shape Visor(float lifted) {
  const auto plate = [](auto low, auto high, int rows) {
    // The panel is a flat sheet from -1 to 1 both ways, which the bend rolls around the helm: x
    // becomes the angle, up to 84 degrees each way, y the height between the two edges, and z
    // stays the thickness. More rows go to the lower plate, which has the beak to follow.
    return Panel({2, 2, 0.009f}, 30, rows).Bent([=](Vec3 p) {
      const float angle = 84 * p.x, up = (p.y + 1) / 2;
      // The max matters if the angle ever passes 90 degrees: a negative number to the power of 0.7
      // is not a number.
      const float front =
          std::pow(std::max(std::cos(glm::radians(angle)), 0.0f), 0.7f);  // 1 in the middle, 0 at the bolts
      return OnVisor(angle, glm::mix(low(front), high(front), up), p.z);
    });
  };
  // The slit is the space between the upper edge of the first plate and the lower edge of the
  // second, 0.001 + 0.022 * front. Straight ahead it runs from -0.002 to 0.021, which is 23
  // millimetres; towards the bolts it nearly closes.
  Shape visor =
      plate([](float f) { return -0.012f - 0.076f * f; }, [](float f) { return 0.012f - 0.014f * f; }, 12) +
      plate([](float f) { return 0.013f + 0.008f * f; }, [](float f) { return 0.018f + 0.036f * f; }, 4);
  visor = visor.Colored(BRASS);
  for (const float angle : {14.0f, 21.0f, 28.0f})  // holes to breathe through
    for (const float y : {-0.026f, -0.041f, -0.056f}) {
      // Not cut through but laid on: dark discs whose middle is just under the plate's outer face
      // at 0.0045, so that less than a millimetre stands out. They are aimed across two directions
      // measured on the surface itself, so they follow the beak. That cross product is only about
      // a ten-thousandth long, hence the factor of 1000 for a target at a usable distance.
      const Vec3 hole = OnVisor(angle, y, 0.0042f);
      visor +=
          Ball({0.0042f, 0.0012f, 0.0042f}, 12)
              .Aimed(hole, hole + 1000.0f * glm::cross(
                                                OnVisor(angle, y + 0.004f, 0) - OnVisor(angle, y - 0.004f, 0),
                                                OnVisor(angle + 2, y, 0) - OnVisor(angle - 2, y, 0)))
              .WithMirrored()
              .Colored(Hex(0x3A2213));
    }
  // Turns about the x axis through the helm's middle, where the bolts are, so this has to come
  // before the move to HELM.
  return visor.In(POLISHED).Turned({-lifted, 0, 0});
}

// Two crests for the knob: feathers, or what comes out of kettles.
Shape Feathers() {
  Shape plume;
  for (const float side : {-1.0f, 0.0f, 1.0f})
    for (const float low : {0.0f, 1.0f}) {
      // The middle has no lower feather, since it would have no side to go to. That leaves five.
      if (low > 0 && side == 0) continue;
      // Outer feathers hang lower: the drop is 0 in the middle, 0.03 for the upper pair and 0.08
      // for the lower one. All of them start at one place inside the knob.
      const float x = side * (0.022f + 0.014f * low), drop = 0.03f * std::abs(side) + 0.05f * low;
      plume += Tube({{{0, 0.18f, 0}, Vec2(0.006f)},
                     {{x * 0.4f, 0.232f - drop * 0.4f, -0.02f}, {0.022f, 0.012f}},
                     {{x, 0.25f - drop, -0.075f}, {0.03f, 0.013f}},
                     {{x * 1.5f, 0.208f - drop, -0.14f}, {0.03f, 0.012f}},
                     {{x * 1.9f, 0.13f - drop, -0.182f}, {0.02f, 0.01f}},
                     {{x * 2.1f, 0.075f - drop, -0.178f}, Vec2(0.001f)}},
                    14, 5, {0, 1, 0.3f});
    }
  // Light at 0.24 and above, full plume red from about 0.13 down, in heights from the helm's
  // middle.
  return plume.In(MATT).Colored([](const Corner& corner) {
    return Mixed(Hex(0xFF7A52), PLUME, std::clamp((0.24f - corner.position.y) * 9, 0.0f, 1.0f));
  });
}
// Six overlapping balls that drift backwards. The lowest begins at 0.198, just clear of the knob,
// which ends at 0.192.
Shape Steam() {
  const Where cloud =
      Flow(0.018f, {BallAt({0.004f, 0.215f, -0.004f}, 0.017f), BallAt({-0.01f, 0.245f, -0.012f}, 0.026f),
                    BallAt({0.022f, 0.27f, -0.02f}, 0.034f), BallAt({-0.022f, 0.285f, -0.028f}, 0.03f),
                    BallAt({0.006f, 0.315f, -0.034f}, 0.036f), BallAt({0.048f, 0.302f, -0.04f}, 0.022f)});
  return Skin(cloud, 0.011f).Colored(Hex(0xFFFFFF)).In(MATT);
}

// ---- Body -----------------------------------------------------------------------------------

Shape Chest() {
  Shape plate = Lathe({{0, 0.282f},
                       {0.05f, 0.283f},
                       {0.066f, 0.288f},
                       {0.078f, 0.303f},
                       {0.088f, 0.325f},
                       {0.088f, 0.345f},
                       {0.079f, 0.366f},
                       {0.06f, 0.382f},
                       {0.04f, 0.389f},
                       {0, 0.39f}},
                      40)
                    .Scaled({1, 1, 0.86f})
                    .Bent([](Vec3 p) {  // a ridge down the front
                      // Pushes the front out by up to 0.01 at x = 0, y = 0.33; the back is left
                      // alone. Strap below has to clear this.
                      const float ridge = p.z > 0 ? std::exp(-std::pow(p.x / 0.016f, 2.0f)) *
                                                        std::exp(-std::pow((p.y - 0.33f) / 0.036f, 2.0f))
                                                  : 0.0f;
                      return p + Vec3(0, 0, 0.01f * ridge);
                    })
                    .Colored(BRASS)
                    .Lined([](Vec3 p) { return p.y - 0.296f; }, 0.004f, BRASS_DARK)
                    .Lined([](Vec3 p) { return p.y - 0.371f + 0.8f * std::max(std::abs(p.x) - 0.03f, 0.0f); },
                           0.0045f, BRASS_DARK)
                    .In(POLISHED);
  // A strap across it, with a buckle.
  std::vector<Station> strap;
  // The last station falls on the first and closes the loop. Height follows the sine: 0.292 on the
  // +x side, 0.38 on the other, so the strap runs aslant.
  for (int i = 0; i <= 24; ++i) {
    const float angle = glm::radians(15.0f * static_cast<float>(i));
    const float y = 0.336f - 0.044f * std::sin(angle);
    const float radius =
        y > 0.345f ? 0.091f - 0.3f * (y - 0.345f) : 0.0905f - 0.25f * std::max(0.318f - y, 0.0f);
    // Squeezed by 0.86 like the plate, with a push at the front that fades quickly to the sides.
    // Straight ahead the strap is at 0.0905 * 0.86 + 0.013 = 0.091, while the ridge there reaches
    // about 0.085.
    strap.push_back(
        {{radius * std::sin(angle), y,
          radius * 0.86f * std::cos(angle) + 0.013f * std::pow(std::max(std::cos(angle), 0.0f), 5.0f)},
         {0.0026f, 0.0085f}});
  }
  return plate + Tube(strap, 10, 1, {0, 1, 0}).Colored(LEATHER_DARK).In(MATT) +
         Ring(0.05f, 0.014f, 32).Moved({0, 0.392f, 0}).Colored(CLOTH).In(MATT);
}

// Reaches from 0.223 to 0.313, well into both chest and hips, so that no gap opens when these turn
// against each other.
Shape Waist() {
  return Ball({0.066f, 0.045f, 0.057f}, 26).Moved({0, 0.268f, 0}).Colored(LEATHER).In(MATT);
}
Shape Hips() {
  // The belt is an oval of eight places, with the first given again to close it.
  return Ball({0.07f, 0.045f, 0.06f}, 26).Moved({0, 0.226f, 0}).Colored(LEATHER_DARK).In(MATT) +
         Tube({{0.0705f, 0.25f, 0},
               {0.05f, 0.25f, 0.043f},
               {0, 0.25f, 0.061f},
               {-0.05f, 0.25f, 0.043f},
               {-0.0705f, 0.25f, 0},
               {-0.05f, 0.25f, -0.043f},
               {0, 0.25f, -0.061f},
               {0.05f, 0.25f, -0.043f},
               {0.0705f, 0.25f, 0}},
              0.0085f, 10, 5)
             .Colored(LEATHER_DARK)
             .In(MATT) +
         (Ring(0.012f, 0.0035f, 20).Turned({90, 0, 0}) + Cylinder(0.0025f, 0.022f, 0.001f, 8))
             .Moved({0, 0.25f, 0.0705f})
             .Colored(BRASS)
             .In(POLISHED);
}

// Strips of leather around the hips, each with studs.
Shape Apron() {
  Shape apron;
  constexpr int COUNT = 12;
  for (int i = 0; i < COUNT; ++i) {
    // The strip hangs from the origin, so that tilting it swings the lower end outwards and leaves
    // the upper edge in place.
    const Shape strip =
        Panel({0.036f, 0.082f, 0.006f}, 4, 8)
            .Moved({0, -0.041f, 0})
            .Colored(i % 2 == 0 ? LEATHER : Mixed(LEATHER, LEATHER_DARK, 0.45f))
            .In(MATT) +
        Rivet(0.0048f).Moved({0, -0.022f, 0.003f}) + Rivet(0.0048f).Moved({0, -0.044f, 0.003f}) +
        Ball({0.011f, 0.011f, 0.004f}, 14).Moved({0, -0.068f, 0.002f}).Colored(BRASS).In(POLISHED);
    // The half step puts strips at 15, 45, 75 degrees and so on, so a seam and not a strip is in
    // the middle of the front.
    const float degrees = 360.0f / COUNT * (static_cast<float>(i) + 0.5f);
    // Every other strip stands 2.5 millimetres further out, so that neighbours do not lie in one
    // plane. The squeeze to an oval comes after the turn around the body; before it, each strip
    // would only become thinner.
    apron += strip.Turned({-24, 0, 0})
                 .Moved({0, 0, 0.07f + (i % 2 == 0 ? 0.0025f : 0.0f)})
                 .Turned({0, degrees, 0})
                 .Scaled({1, 1, 0.88f})
                 .Moved({0, 0.249f, 0});
  }
  return apron;
}

// ---- Limbs ----------------------------------------------------------------------------------

Shape Arm() {
  // A fifth of the way down the forearm, at y = 0.273. Below it the sleeve is painted as leather.
  // Limbs are made on the +x side alone, where BUILD has its joints.
  const Vec3 cuff = glm::mix(BUILD.elbow, BUILD.wrist, 0.2f);
  return SoftArm(BUILD, 0.026f)
      .Colored(CLOTH)
      .In(MATT)
      .Painted([=](Vec3 p) { return p.y - cuff.y; }, LEATHER);
}
Shape Pauldron() {  // three plates over the shoulder
  Shape pauldron;
  for (int i = 0; i < 3; ++i) {
    // Each plate is smaller and sits 0.013 lower than the one before. The ring lies a millimetre
    // below the cut, so it hides the edge.
    const float size = 0.05f - 0.0045f * static_cast<float>(i), low = 0.004f + 0.013f * static_cast<float>(i);
    pauldron += Ball({size, size * 0.86f, size}, 28)
                    .Without([=](Vec3 p) { return p.y + 0.006f; })
                    .Moved({0, -low, 0})
                    .Colored(BRASS)
                    .In(POLISHED) +
                Ring(size, 0.0042f, 32).Moved({0, -low - 0.007f, 0}).Colored(BRASS_DARK).In(POLISHED);
  }
  // Tilted while still around the origin, so it leans outwards about the shoulder and not about
  // the ground.
  return pauldron.Turned({0, 0, -38}).Moved(BUILD.shoulder + Vec3(0.012f, 0.002f, 0));
}
Shape Vambrace() {  // a bell around the wrist
  // The profile turns back inwards at the rim and ends on the axis, so the bell is closed inside.
  // Its foot is at the wrist and its wide end points to the elbow. The line is drawn before
  // aiming, while y still runs along the bell.
  return Lathe({{0.028f, 0},
                {0.031f, 0.006f},
                {0.031f, 0.026f},
                {0.034f, 0.04f},
                {0.0385f, 0.05f},
                {0.039f, 0.053f},
                {0.035f, 0.052f},
                {0.03f, 0.038f},
                {0.0f, 0.03f}},
               28)
             .Colored(BRASS)
             .Lined([](Vec3 p) { return p.y - 0.035f; }, 0.0035f, BRASS_DARK)
             .In(POLISHED)
             .Aimed(glm::mix(BUILD.elbow, BUILD.wrist, 0.98f), BUILD.elbow) +
         Ball({0.03f, 0.03f, 0.012f}, 20)
             .Moved(BUILD.elbow + Vec3(0.006f, 0.002f, -0.02f))
             .Colored(BRASS)
             .In(POLISHED);
}

Shape Leg() {
  return SoftLeg(BUILD, 0.034f).Colored(LEATHER_DARK).In(MATT);
}
Shape Greave() {
  // Made like the vambrace, from the ankle towards the knee. It is 0.0695 long on a shin of 0.085,
  // which leaves the knee room to bend.
  return Lathe({{0.026f, 0},
                {0.038f, 0.002f},
                {0.04f, 0.007f},
                {0.0365f, 0.02f},
                {0.037f, 0.045f},
                {0.0405f, 0.06f},
                {0.0435f, 0.067f},
                {0.0415f, 0.0695f},
                {0.038f, 0.064f},
                {0.034f, 0.046f},
                {0, 0.04f}},
               32)
             .Colored(BRASS)
             .Lined([](Vec3 p) { return p.y - 0.056f; }, 0.0035f, BRASS_DARK)
             .In(POLISHED)
             .Aimed(BUILD.ankle + Vec3(0, 0.0f, 0.002f), BUILD.knee) +
         Rivet(0.006f).Moved(BUILD.ankle + Vec3(0, 0.033f, 0.041f));
}
Shape KneeCap() {
  return (Ball({0.03f, 0.028f, 0.018f}, 22) +
          Ball({0.009f, 0.009f, 0.006f}, 14).Moved({0, 0, 0.018f}).Tinted(BRASS_DARK))
      .Moved(BUILD.knee + Vec3(0.001f, 0.004f, 0.024f))
      .Colored(BRASS)
      .In(POLISHED);
}
Shape Boot() {
  const Vec3 a = BUILD.ankle;
  // Heel and toe run into each other; both reach a little below y = 0, where the plane cuts them
  // off to a flat sole.
  const Where boot = Inside(Flow(0.025f, {EggAt(a + Vec3(0, -0.012f, -0.004f), {0.036f, 0.038f, 0.038f}),
                                          EggAt({a.x + 0.004f, 0.026f, 0.042f}, {0.041f, 0.034f, 0.048f})}),
                            Before({0, 0, 0}, {0, 1, 0}), 0.006f);
  // A border that leans forward as it rises: for 0.012 it crosses z = 0.012 at the ground and
  // 0.032 at a height of 0.04.
  const auto plate = [](float z) { return [=](Vec3 p) { return p.z - z - 0.5f * p.y; }; };
  return Skin(boot, 0.0095f)
      .Colored(BRASS)
      .In(POLISHED)
      .Painted([](Vec3 p) { return 0.022f - p.z + 0.35f * (p.y - 0.03f); }, BRASS)
      .Lined(plate(0.012f), 0.0035f, BRASS_DARK)
      .Lined(plate(0.032f), 0.0035f, BRASS_DARK)
      .Painted([](Vec3 p) { return p.y - 0.012f; }, LEATHER_DARK, MATT);
}

// ---- What he carries -------------------------------------------------------------------------

Shape Sword() {
  // The origin is the middle of the grip, where the hand closes. The outline is the same to both
  // sides of x = 0, so the copy below, turned half round, covers it exactly; change both lists
  // together.
  Shape blade =
      Block::Plate({{-0.0175f, 0.045f}, {0.0175f, 0.045f}, {0.0155f, 0.26f}, {0, 0.3f}, {-0.0155f, 0.26f}},
                   0.009f, 0.35f)
          .Beveled(0.0006f);
  blade +=
      Block::Plate({{-0.0175f, 0.045f}, {0.0175f, 0.045f}, {0.0155f, 0.26f}, {0, 0.3f}, {-0.0155f, 0.26f}},
                   0.009f, 0.35f)
          .Beveled(0.0006f)
          .Turned({0, 180, 0});
  Shape hilt = Tube(std::vector<Station>{{{-0.052f, 0.05f, 0}, Vec2(0.0085f)},
                                         {{-0.025f, 0.041f, 0}, Vec2(0.0065f)},
                                         {{0.025f, 0.041f, 0}, Vec2(0.0065f)},
                                         {{0.052f, 0.05f, 0}, Vec2(0.0085f)}},
                    12, 4) +
               Ball(Vec3(0.0135f), 18).Moved({0, -0.042f, 0}) +
               Ball({0.013f, 0.013f, 0.0095f}, 16).Moved({0, 0.042f, 0});
  Shape grip = Cylinder(0.0082f, 0.07f, 0.002f, 14).Colored(LEATHER).In(MATT);
  for (int i = 0; i < 5; ++i)
    grip += Ring(0.0082f, 0.0016f, 14)
                .Moved({0, -0.026f + 0.013f * static_cast<float>(i), 0})
                .Colored(LEATHER_DARK)
                .In(MATT);
  // Only blade and hilt are coloured here. The grip already has two colours, which one call for
  // the whole sword would wipe out.
  return blade.Colored(STEEL).In(BLADE) + hilt.Colored(BRASS).In(POLISHED) + grip +
         Ball({0.0065f, 0.0065f, 0.004f}, 12).Moved({0, 0.042f, 0.0085f}).Colored(PLUME).In(GLOSSY);
}

// The lid of a larger kettle. It faces forward, its strap at the origin.
Shape Shield() {
  // Made lying down, with its front up along y, and stood up at the end. Until then every border
  // and every place counts y as the way out of the front.
  Shape shield =
      Lathe({{0, 0.012f},
             {0.1f, 0.0105f},
             {0.122f, 0.0f},
             {0.128f, 0.0f},
             {0.13f, 0.006f},
             {0.126f, 0.012f},
             {0.11f, 0.02f},
             {0.07f, 0.031f},
             {0.03f, 0.036f},
             {0, 0.037f}},
            56)
          .Colored(BRASS)
          .In(POLISHED)
          .Painted(
              [](Vec3 p) { return std::max(std::abs(std::hypot(p.x, p.z) - 0.074f) - 0.033f, 0.016f - p.y); },
              CLOTH, MATT);
  for (int i = 0; i < 4; ++i)  // a cross of brass bands
    shield += Tube({{{0, 0.0355f, 0.03f}, {0.008f, 0.002f}},
                    {{0, 0.031f, 0.07f}, {0.009f, 0.002f}},
                    {{0, 0.0205f, 0.11f}, {0.012f, 0.002f}}},
                   10, 4, {0, 1, 0})
                  .Turned({0, 90 * static_cast<float>(i), 0})
                  .Colored(BRASS)
                  .In(POLISHED);
  // The rivets are turned to point up like the dish. Half a step of shift keeps them clear of the
  // four bands.
  shield += Around(Rivet(0.0055f).Turned({-90, 0, 0}), 16, 0.119f, 0.0165f, 11.25f);
  shield += Lathe({{0, 0.034f},
                   {0.024f, 0.034f},
                   {0.026f, 0.04f},
                   {0.012f, 0.047f},
                   {0.011f, 0.052f},
                   {0.019f, 0.061f},
                   {0.019f, 0.069f},
                   {0.011f, 0.077f},
                   {0, 0.078f}},
                  24)
                .Colored(BRASS_DARK)
                .In(POLISHED);
  // A quarter turn brings the front from y to z. The strap is added after it, already in its final
  // place behind the dish.
  return shield.Turned({90, 0, 0}).Moved({0, 0, 0.012f}) +
         Tube({{-0.035f, 0, 0.022f}, {-0.025f, 0, -0.004f}, {0.025f, 0, -0.004f}, {0.035f, 0, 0.022f}},
              0.0055f, 8, 4)
             .Colored(LEATHER_DARK)
             .In(MATT);
}

Shape Cup() {  // the handle lies in the hand
  // The profile goes up the outside, over the rim and back down to a flat disc at 0.034: that disc
  // is the tea. The paint below takes only what is within 0.0262 of the axis and above 0.033, so
  // the wall stays cream.
  Shape cup = Lathe({{0, 0.0f},
                     {0.014f, 0.0f},
                     {0.016f, 0.005f},
                     {0.025f, 0.018f},
                     {0.031f, 0.04f},
                     {0.032f, 0.045f},
                     {0.029f, 0.044f},
                     {0.026f, 0.034f},
                     {0, 0.034f}},
                    28)
                  .Colored(CREAM)
                  .In(GLOSSY)
                  .Painted([](Vec3 p) { return std::max(std::hypot(p.x, p.z) - 0.0262f, 0.033f - p.y); },
                           Hex(0x9A4F1E))
                  .Lined([](Vec3 p) { return p.y - 0.0375f; }, 0.0035f, PLUME);
  cup += Tube({{0, 0.037f, -0.029f}, {0, 0.038f, -0.046f}, {0, 0.018f, -0.046f}, {0, 0.014f, -0.024f}},
              0.0036f, 8, 4)
             .Colored(CREAM)
             .In(GLOSSY);
  // Brings the upright run of the handle, at z = -0.046, to the origin.
  return cup.Moved({0, -0.026f, 0.046f});
}

// ---- All together ---------------------------------------------------------------------------

void MakeSirKettle(const std::filesystem::path& package) {
  Figure figure(package.filename());
  AddBody(figure, BUILD);
  static const auto look = [](const char* name, Look kind) {
    // Unlit and without shade, so the painted face shows as it is in the dark of the helm.
    return Finish{name, 0.3f, 0, Hex(0x000000), 1, false, true, PaintLook(kind), 0};
  };
  // Static because the shapes keep pointers to these. The pictures are painted on the first call
  // and kept after that.
  static const Finish LOOKS[] = {look("Eyes_awake", Look::Awake), look("Eyes_glad", Look::Glad),
                                 look("Eyes_stern", Look::Stern)};
  figure.Section("Head", Helm().Moved(HELM));
  for (const Finish& finish : LOOKS)
    figure.Swap("Eyes", finish.name, "Head", FaceShape().In(finish).Moved(HELM));
  // The names of swaps, points and parts are what the poses give to Show and Put.
  figure.Swap("Visor", "Visor_up", "Head", Visor(66).Moved(HELM));
  figure.Swap("Visor", "Visor_down", "Head", Visor(0).Moved(HELM));
  figure.Swap("Crest", "Crest_plume", "Head", Feathers().Moved(HELM));
  figure.Swap("Crest", "Crest_steam", "Head", Steam().Moved(HELM));

  figure.Section("Chest", Chest());
  figure.Section("Waist", Waist());
  figure.Section("Hips", Hips());
  // 0.249 is the height from which Apron hangs its strips; change them together.
  AddSkirt(figure, Apron(), 0.249f, 0.066f);
  figure.SoftPair({"Arm", "Elbow", "Hand"}, Arm(), 0.018f);
  figure.SectionPair("Arm", Pauldron());
  figure.SectionPair("Elbow", Vambrace());
  AddFingers(figure, BUILD, LEATHER, MATT);
  figure.SoftPair({"Thigh", "Knee"}, Leg(), 0.02f);
  figure.SectionPair("Knee", Greave() + KneeCap());
  figure.SectionPair("Foot", Boot());

  AddGrips(figure, BUILD);
  // Halfway down the forearm and 0.032 outwards, at (0.182, 0.26, 0.003). The shield faces forward
  // by itself, so a quarter turn makes it face away from the arm, the other way round on the left.
  const Vec3 forearm = glm::mix(BUILD.elbow, BUILD.wrist, 0.5f) + Vec3(0.032f, 0.01f, 0);
  figure.Point("R_Forearm", "R_Elbow", forearm, {0, 90, 0});
  figure.Point("L_Forearm", "L_Elbow", forearm * Vec3(-1, 1, 1), {0, -90, 0});
  figure.Point("Back", "Chest", {0, 0.335f, -0.082f}, {0, 180, 0});
  figure.Part("Sword", "Short_sword", {"R_Hand", "L_Hand"}, Sword());
  figure.Part("Shield", "Lid_shield", {"L_Forearm", "R_Forearm", "Back"}, Shield());
  figure.Part("Cup", "Tea_cup", {"R_Hand", "L_Hand"}, Cup());
  figure.Write(package);
  WritePoses(figure, package);
}

// Hands the builder over under his name when the constants of this file are set up; nothing here
// calls it directly.
const Adds SIR_KETTLE("Sir_kettle", &MakeSirKettle);

}  // namespace

}  // namespace sculptor::sir_kettle
