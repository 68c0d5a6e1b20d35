// Post_hoot: a round little owl who carries letters through the dusk.
#include "content/sculptor/Canvas.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

constexpr Color FEATHER = Hex(0x5E8AB4);
constexpr Color DARK = Hex(0x35527A);
constexpr Color CREAM = Hex(0xFFF3DF);
constexpr Color CORAL = Hex(0xF2705A);
constexpr Color CORAL_DARK = Hex(0xC94F44);
constexpr Color GOLD = Hex(0xF7C65A);
constexpr Color AMBER = Hex(0xF5A445);
constexpr Color LEATHER = Hex(0x9A6A44);
constexpr Color INK = Hex(0x2A2F45);

// The right side; the left one mirrors it.
constexpr Vec3 BODY{0, 0.175f, 0};
constexpr Vec3 BODY_RADII{0.118f, 0.12f, 0.108f};
constexpr Vec3 NECK{0, 0.27f, 0};
constexpr Vec3 SKULL{0, 0.345f, 0.004f};
constexpr Vec3 TUFT{0.082f, 0.41f, 0.012f};
constexpr Vec3 WING{0.108f, 0.235f, -0.002f};
constexpr Vec3 WING_MIDDLE{0.138f, 0.165f, -0.006f};
constexpr Vec3 WING_TIP{0.14f, 0.105f, -0.012f};
constexpr Vec3 LEG{0.048f, 0.088f, 0.006f};
constexpr Vec3 FOOT{0.052f, 0.03f, 0.008f};
constexpr Vec3 TAIL{0, 0.115f, -0.085f};

// Parents are added before their children. The names given here are the ones that the sections in
// MakePostHoot and the turns in WritePoses refer to.
void AddBones(Figure& owl) {
  owl.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  owl.Bone("Body", "Root", BODY, Top(BallJoint("LOWER", "ANY", 0, 0)));
  owl.Bone("Neck", "Body", NECK, BallJoint("HEAD", "ROT", 25, 95, 11));
  // The head turns from its lower end: this bone is at y 0.29, while the middle of the skull is at
  // 0.345.
  owl.Bone("Head", "Neck", NECK + Vec3(0, 0.02f, 0), BallJoint("HEAD", "ANY", 40, 95));
  owl.Bone("Tail", "Body", TAIL, BallJoint("ETC", "ROT", 50, 30));
  for (const float side : {1.0f, -1.0f}) {
    const std::string name = side > 0 ? "R_" : "L_";
    // Mirrors a place of the right side by the sign of x, so TUFT at 0.082 becomes -0.082 on the
    // left.
    const auto at = [=](Vec3 place) { return place * Vec3(side, 1, 1); };
    owl.Bone(name + "Tuft", "Head", at(TUFT), BallJoint("HEAD", "ROT", 60, 40, 11));
    owl.Bone(name + "Wing", "Body", at(WING), Top(BallJoint(name + "ARM", "ANY", 170, 100)));
    owl.Bone(name + "WingMiddle", name + "Wing", at(WING_MIDDLE), BallJoint(name + "ARM", "ROT", 80, 40));
    owl.Bone(name + "WingTip", name + "WingMiddle", at(WING_TIP), BallJoint(name + "HAND", "ANY", 70, 40));
    owl.Bone(name + "Leg", "Body", at(LEG), Top(BallJoint(name + "LEG", "ANY", 100, 60)));
    owl.Bone(name + "Foot", name + "Leg", at(FOOT), BallJoint(name + "FOOT", "ANY", 100, 60));
  }
}

// ---- Head -----------------------------------------------------------------------------------

constexpr float FACE_SIZE = 0.24f;  // of the picture on it

// Two eggs flow into one, the second 0.028 lower and a little further forward, which fills out the
// cheeks.
Where HeadField() {
  return Flow(0.03f, {EggAt(SKULL, {0.124f, 0.092f, 0.106f}),
                      EggAt(SKULL + Vec3(0, -0.028f, 0.01f), {0.112f, 0.066f, 0.1f})});
}

// Two round discs of fine feathers.
float Face(Vec3 p) {
  // Negative inside the discs. Points behind the middle of the skull return 1, so the back of the
  // head never counts as face. Taking the absolute x folds both discs into one test, with middles
  // at 0.043 to either side and a radius of 0.052. They overlap in the middle: at x 0 and y -0.008
  // from the skull the result is 0.043 - 0.052 = -0.009.
  if (p.z < SKULL.z) return 1;
  const Vec2 q = Vec2(p) - Vec2(SKULL);
  return std::hypot(std::abs(q.x) - 0.043f, q.y + 0.008f) - 0.052f;
}

enum class Look { Open, Closed, Wink };

std::shared_ptr<Texture> PaintFace(Look look) {
  Canvas canvas(512, 512, CREAM);
  for (const float side : {-1.0f, 1.0f}) {
    // Places on the canvas run from 0 to 1 over FACE_SIZE, so 0.183 is 0.183 * 0.24 = 0.044 on the
    // head, which puts the eye in the middle of its disc in Face.
    const Vec2 eye(0.5f + side * 0.183f, 0.485f);
    // x counts outward from the middle of the face, so one set of numbers draws both eyes as
    // mirror images.
    const auto at = [=](float x, float y) { return eye + Vec2(x * side, y); };
    canvas.Fill(!Oval(eye, Vec2(0.185f)) && Oval(eye, Vec2(0.24f)), Hex(0xE9C79C), 0.04f);
    canvas.Fill(Oval(at(0.06f, -0.15f), {0.055f, 0.03f}), Hex(0xFFA08C).WithAlpha(0.9f), 0.03f);
    // A wink closes only the eye on the positive side. The sign of up flips the lid line: with 1
    // its middle is at 0.045 above its ends at -0.025, an arch; with -1 it hangs like a bowl.
    if (look == Look::Closed || (look == Look::Wink && side > 0)) {
      const float up = look == Look::Wink ? 1.0f : -1.0f;  // glad, or asleep
      canvas.Fill(Stroke({at(-0.1f, -0.025f * up), at(-0.05f, 0.03f * up), at(0.005f, 0.045f * up),
                          at(0.06f, 0.03f * up), at(0.11f, -0.025f * up)},
                         0.026f),
                  INK);
      // A closed eye gets no iris, pupil or lights.
      continue;
    }
    canvas.Fill(Oval(eye, Vec2(0.128f)), INK);
    // The mix runs from 0 at 0.1 below the middle of the eye to 1 at 0.1 above it. The oval
    // reaches 0.112, so the clamp holds the outermost 0.012 at the end colours.
    canvas.Fill(Oval(eye, Vec2(0.112f)), [=](Vec2 p) {
      return Mixed(Hex(0xFFD668), Hex(0xF08A2E), std::clamp((p.y - eye.y + 0.1f) / 0.2f, 0.0f, 1.0f));
    });
    canvas.Fill(Oval(at(-0.012f, 0.004f), Vec2(0.08f)), INK);
    // The lights are added to eye directly and not through at, so they fall from the same side in
    // both eyes instead of being mirrored.
    canvas.Fill(Oval(eye + Vec2(0.03f, 0.042f), Vec2(0.032f)), Hex(0xFFFFFF));
    canvas.Fill(Oval(eye + Vec2(-0.034f, -0.04f), Vec2(0.015f)), Hex(0xFFFFFF));
  }
  return canvas.Picture();
}

Shape Beak() {
  const Vec3 top = SKULL + Vec3(0, 0.002f, 0.103f);
  return Tube({{top, {0.008f, 0.006f}},
               {top + Vec3(0, -0.014f, 0.014f), {0.0135f, 0.012f}},
               {top + Vec3(0, -0.034f, 0.016f), {0.009f, 0.009f}},
               {top + Vec3(0, -0.047f, 0.008f), Vec2(0.001f)}},
              14, 4)
      .Colored(AMBER)
      .In(GLOSSY);
}

// The root starts inward of TUFT and below it, inside the skull, so no gap shows when the tuft
// turns on its bone.
Shape EarTuft() {
  return Tube({{TUFT + Vec3(-0.02f, -0.022f, 0), {0.024f, 0.02f}},
               {TUFT + Vec3(0.004f, 0.012f, 0), {0.021f, 0.013f}},
               {TUFT + Vec3(0.024f, 0.042f, -0.004f), {0.011f, 0.008f}},
               {TUFT + Vec3(0.046f, 0.064f, -0.01f), Vec2(0.001f)}},
              14, 4)
      .Colored(DARK)
      .In(MATT);
}

// ---- Hats, which sit on top of the head ------------------------------------------------------

constexpr Vec3 CROWN = SKULL + Vec3(0, 0.072f, 0);

Shape PostCap() {
  // Modelled around the origin and moved to CROWN at the end. The cream band is where the painted
  // function is negative, from y 0.009 to 0.021, and the profile has points close to both edges
  // and at its middle.
  Shape cap = Lathe({{0, 0},
                     {0.06f, 0},
                     {0.061f, 0.008f},
                     {0.0615f, 0.015f},
                     {0.062f, 0.022f},
                     {0.074f, 0.042f},
                     {0.078f, 0.052f},
                     {0.07f, 0.06f},
                     {0.03f, 0.064f},
                     {0, 0.064f}},
                    32)
                  .Colored(CORAL)
                  .Painted([](Vec3 p) { return std::abs(p.y - 0.015f) - 0.006f; }, CREAM);
  // The peak leans over the brow.
  cap += Lathe({{0, 0}, {0.068f, 0}, {0.072f, 0.004f}, {0.068f, 0.008f}, {0, 0.008f}}, 32)
             .Scaled({0.92f, 1, 1})
             .Moved({0, 0, 0.034f})
             .Turned({9, 0, 0})
             .Colored(CORAL_DARK)
             .In(GLOSSY)
             .Without([](Vec3 p) { return p.z - 0.03f; });
  // A cylinder stands along y; 112 degrees about x turn its face to the front and 22 degrees
  // downward, to suit the side of the cap, which widens upward there.
  cap += Cylinder(0.0135f, 0.006f, 0.002f, 20)
             .Turned({112, 0, 0})
             .Moved({0, 0.036f, 0.0735f})
             .Colored(GOLD)
             .In(METAL);
  // Turned before Moved, so the cap tilts about its own base and not about the origin of the
  // figure.
  return cap.Turned({-5, 0, 0}).Moved(CROWN);
}

Shape NightCap() {
  // The stripes slant because x and y both enter the sine. One pair is 2 * pi / 120 = 0.052 wide,
  // and the 0.1 taken off makes cream slightly the wider of the two.
  Shape cap = Tube({{{0, 0.006f, 0}, Vec2(0.062f)},
                    {{0.004f, 0.045f, -0.008f}, Vec2(0.05f)},
                    {{0.03f, 0.082f, -0.018f}, Vec2(0.033f)},
                    {{0.076f, 0.088f, -0.024f}, Vec2(0.021f)},
                    {{0.112f, 0.062f, -0.024f}, Vec2(0.012f)},
                    {{0.127f, 0.034f, -0.02f}, Vec2(0.006f)}},
                   28, 8)
                  .Colored(CORAL)
                  .In(MATT)
                  .Painted([](Vec3 p) { return std::sin((p.x + p.y * 0.7f) * 120) - 0.1f; }, CREAM);
  cap += Ring(0.061f, 0.0125f, 30).Moved({0, 0.004f, 0}).Colored(CREAM).In(MATT);
  cap += Ball(Vec3(0.0185f), 16).Moved({0.13f, 0.018f, -0.02f}).Colored(CREAM).In(MATT);
  return cap.Moved(CROWN);
}

// ---- Body -----------------------------------------------------------------------------------

Where BodyField() {
  // The upper egg is narrower and 0.06 higher, so the body tapers toward the neck. Trunk builds
  // the skin from this field and OnBody searches it, so whatever is laid on the body follows a
  // change made here.
  return Flow(0.03f, {EggAt(BODY, BODY_RADII), EggAt(BODY + Vec3(0, 0.06f, 0), {0.1f, 0.06f, 0.092f})});
}
// Over the feathers, that way from the middle.
Vec3 OnBody(Vec3 way, float above = 0) {
  // way must not be zero, as it is normalized to make the numbers below real distances from BODY.
  way = glm::normalize(way);
  float inside = 0, outside = 0.2f;
  const Where body = BodyField();
  // Halves the span between a distance inside the body and one outside it. Along x the first try,
  // 0.1, is inside and the next, 0.15, is outside. After 20 rounds the 0.2 has shrunk to about
  // 0.0000002. This holds as long as BODY itself is inside and the surface is nearer than 0.2.
  for (int i = 0; i < 20; ++i) {
    const float middle = (inside + outside) / 2;
    (body(BODY + way * middle) < 0 ? inside : outside) = middle;
  }
  return BODY + way * (inside + above);
}

Shape Satchel() {
  std::vector<Vec3> strap;
  // 25 points in steps of 15 degrees: the last, at 360, falls on the first and closes the loop.
  // The circle of ways goes over the right shoulder and under the left side, where the bag hangs.
  // At 0.003 above the feathers a strap of radius 0.0065 is partly sunk in, so no gap shows below
  // it.
  for (int i = 0; i <= 24; ++i) {
    const float angle = glm::radians(15.0f * static_cast<float>(i));
    strap.push_back(
        OnBody(Vec3(0.62f, 0.72f, 0) * std::cos(angle) + Vec3(0, 0, 1) * std::sin(angle), 0.003f));
  }
  Shape bag = Box({0.088f, 0.062f, 0.034f}, 0.01f, 3).Colored(LEATHER);
  bag += Box({0.092f, 0.04f, 0.008f}, 0.004f, 2).Moved({0, 0.014f, 0.018f}).Colored(Hex(0x7C5034));
  bag += Cylinder(0.008f, 0.005f, 0.0015f, 14)
             .Turned({90, 0, 0})
             .Moved({0, -0.002f, 0.0235f})
             .Colored(GOLD)
             .In(METAL);
  // Two letters look out.
  for (const float side : {-1.0f, 1.0f})
    bag += Box({0.05f, 0.04f, 0.003f}, 0.001f)
               .Turned({0, 0, side * 9})
               .Moved({side * 0.013f, 0.03f, side * 0.005f})
               .Colored(side < 0 ? CREAM : Hex(0xFFE1A8));
  // The bag's turn of -33 degrees belongs to this way: atan(-0.52 / 0.8) is about -33, so the bag
  // faces straight out from the body. Change them together.
  const Vec3 way(-0.52f, -0.42f, 0.8f);
  return Tube(strap, 0.0065f, 8, 2).Colored(Hex(0x7C5034)) +
         bag.Turned({6, -33, 0}).Moved(OnBody(way, 0.013f));
}

Shape Trunk() {
  // The belly is an oval 0.082 by 0.105 from its middle, negative inside; the 1 for negative z
  // keeps the cream off the back.
  const auto belly = [](Vec3 p) {
    return p.z < 0 ? 1 : std::hypot(p.x / 0.082f, (p.y - BODY.y + 0.012f) / 0.105f) - 1;
  };
  Shape trunk = Skin(BodyField(), 0.0125f).Colored(FEATHER).In(MATT).Painted(belly, CREAM);
  // Small feathers in rows.
  for (int row = 0; row < 3; ++row)
    for (int i = 0; i < 4 - row % 2; ++i) {
      // These are ways for OnBody, not places. Rows of four have x at -0.36, -0.12, 0.12 and 0.36,
      // and the row of three at -0.24, 0 and 0.24, so its feathers sit between those of its
      // neighbours.
      const float x = 0.24f * (static_cast<float>(i) - (row % 2 == 0 ? 1.5f : 1)),
                  y = 0.42f - 0.3f * static_cast<float>(row);
      // The offsets shift the way before it meets the body, so the three points of a feather lie
      // on the surface however it curves, just 0.0005 above it.
      const auto at = [&](float side, float down) { return OnBody({x + side, y - down, 1}, 0.0005f); };
      trunk +=
          Tube({at(-0.065f, 0), at(0, 0.06f), at(0.065f, 0)}, 0.0022f, 6, 3).Colored(Hex(0xDDB48A)).In(MATT);
    }
  return trunk + Satchel();
}

Shape Wing() {
  // The rings pass through the places of the wing bones, since MakePostHoot divides this one shape
  // among the three of them. The first ring is set inward, so the shoulder stays inside the body.
  Shape wing = Tube({{WING + Vec3(-0.014f, 0.008f, 0), {0.016f, 0.03f}},
                     {WING + Vec3(0.014f, -0.02f, -0.002f), {0.019f, 0.046f}},
                     {WING_MIDDLE, {0.016f, 0.056f}},
                     {WING_TIP, {0.012f, 0.05f}},
                     {WING_TIP + Vec3(-0.004f, -0.026f, -0.004f), {0.008f, 0.034f}},
                     {WING_TIP + Vec3(-0.006f, -0.038f, -0.006f), {0.003f, 0.016f}}},
                    20, 4)
                   .Colored(FEATHER)
                   .In(MATT);
  // Three long feathers end it, longest behind.
  for (int i = 0; i < 3; ++i) {
    // From front to back z goes 0.03, 0, -0.03 and the length 0.036, 0.045, 0.054.
    const float z = 0.03f - 0.03f * static_cast<float>(i), length = 0.036f + 0.009f * static_cast<float>(i);
    wing += Tube({{WING_TIP + Vec3(0, 0.02f, z), {0.009f, 0.017f}},
                  {WING_TIP + Vec3(-0.002f, -0.016f, z * 1.05f), {0.0085f, 0.0175f}},
                  {WING_TIP + Vec3(-0.008f, -length, z * 1.1f - 0.004f), {0.004f, 0.008f}}},
                 12, 3)
                .Colored(DARK)
                .In(MATT);
  }
  // Negative below a slanting edge: the dark reaches up to 0.125 at z 0.05 but only to 0.111 at z
  // -0.05. Lined takes the same function, so the cream line follows that edge.
  const auto tips = [](Vec3 p) { return p.y - 0.118f - 0.14f * p.z; };
  return wing.Painted(tips, DARK).Lined(tips, 0.007f, CREAM);
}

Shape TailFan() {
  Shape fan;
  // The outer feathers start 0.012 from the middle one and end 0.036 from it, which opens the fan.
  for (const float side : {-1.0f, 0.0f, 1.0f})
    fan += Tube({{TAIL + Vec3(side * 0.012f, 0.012f, 0.02f), {0.02f, 0.01f}},
                 {TAIL + Vec3(side * 0.026f, -0.014f, -0.035f), {0.021f, 0.007f}},
                 {TAIL + Vec3(side * 0.036f, -0.03f, -0.064f), {0.008f, 0.003f}}},
                14, 3, {0, 1, 0})
               .Colored(side == 0 ? FEATHER : DARK)
               .In(MATT);
  return fan;
}

Shape Leg() {
  // The ball covers the top of the leg down to y 0.052, so only the last 0.022 above FOOT shows
  // amber.
  return Ball({0.03f, 0.028f, 0.03f}, 18).Moved(LEG + Vec3(0, -0.008f, 0)).Colored(FEATHER).In(MATT) +
         Tube({LEG, FOOT}, 0.0105f, 10, 2).Colored(AMBER);
}

Shape Foot() {
  Shape foot = Ball({0.015f, 0.013f, 0.015f}, 14).Moved(FOOT + Vec3(0, -0.012f, 0));
  // Three toes point forward and the one at 180 degrees is the shorter hind toe. The rings go
  // lower as they get thinner, so the undersides stay just above the ground: 0.004, 0.0025 and
  // 0.0015.
  for (const float angle : {-32.0f, 0.0f, 32.0f, 180.0f}) {
    const float length = angle > 90 ? 0.022f : 0.036f;
    const Vec3 way(std::sin(glm::radians(angle)), 0, std::cos(glm::radians(angle)));
    foot += Tube({{FOOT + Vec3(0, -0.016f, 0), Vec2(0.01f)},
                  {FOOT + way * length * 0.6f + Vec3(0, -0.017f, 0), Vec2(0.0105f)},
                  {FOOT + way * length + Vec3(0, -0.021f, 0), Vec2(0.0075f)}},
                 10, 3);
  }
  return foot.Colored(AMBER);
}

Shape Letter() {  // hangs below the beak, by its upper edge
  Shape letter = Box({0.09f, 0.062f, 0.005f}, 0.0015f).Colored(CREAM);
  // The line runs where the function is zero, a V from 0.001 in the middle up to 0.029 at the
  // sides, close to the upper corners of the letter.
  letter = letter.Lined([](Vec3 p) { return p.y - 0.001f - std::abs(p.x) * 0.62f; }, 0.0022f, Hex(0xD9BE97));
  std::vector<Vec2> heart;
  // 24 steps of 15 degrees stop at 345, so the outline does not repeat its first point. With the
  // factor 0.00075 the heart reaches 16 * 0.00075 = 0.012 to each side.
  for (int i = 0; i < 24; ++i) {
    const float t = glm::radians(15.0f * static_cast<float>(i));
    heart.emplace_back(
        0.00075f * 16 * std::pow(std::sin(t), 3.0f),
        0.00075f * (13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t)));
  }
  // One heart for the front and one for the back. Moved out to 0.0032, just past the half
  // thickness of 0.0025, and then turned about the middle of the letter.
  for (const float turn : {0.0f, 180.0f})
    letter += Sign(heart).Moved({0, 0, 0.0032f}).Turned({0, turn, 0}).Colored(CORAL).In(GLOSSY);
  return letter.Moved({0, -0.022f, 0});
}

// ---- Poses ----------------------------------------------------------------------------------

void WritePoses(const Figure& owl, const std::filesystem::path& package) {
  Pose stand(owl, "Pose0");
  stand.Turn("Body", {-4, 0, 0})
      .Turn("Head", {4, 10, 8})
      .TurnBoth("Wing", {0, 0, 8})
      .TurnBoth("Leg", {4, 8, 0})
      .Level("R_Foot", {0, 10, 0})
      .Level("L_Foot", {0, -10, 0})
      .Stand()
      .Write(package);

  // The letter, its place at the beak and the winking face are named in MakePostHoot and must keep
  // those names.
  Pose letter(owl, "Pose1");  // here it is!
  letter.Turn("Body", {-8, 0, -5})
      .Turn("Head", {2, 0, 12})
      .Turn("R_Wing", {0, 0, 108})
      .Turn("R_WingMiddle", {0, 0, 14})
      .Turn("R_WingTip", {0, 0, 16})
      .Turn("L_Wing", {0, 0, -52})
      .Turn("L_WingTip", {0, 0, -18})
      .Turn("L_Leg", {-38, 0, -10})
      .Turn("L_Foot", {10, 0, 0})
      .Level("R_Foot")
      .Show("Face_wink")
      .Put("Letter", "Beak")
      .Stand()
      .Write(package);

  Pose fly(owl, "Pose2");
  // Neck and head bend back what the body leans forward: 48 - 18 - 28 = 2, so the owl looks nearly
  // straight ahead in flight.
  fly.Turn("Body", {48, 0, -10}).Turn("Neck", {-18, 0, 0}).Turn("Head", {-28, 0, 4}).Turn("Tail", {30, 0, 0});
  for (const std::string side : {"R_", "L_"}) {
    const float out = side == "R_" ? 1.0f : -1.0f;
    fly.Turn(side + "Wing", {0, 0, out * 100})
        .Turn(side + "WingMiddle", {0, 0, out * 8})
        .Turn(side + "WingTip", {0, 0, out * -14})
        .Turn(side + "Leg", {42, 0, 0})
        .Turn(side + "Foot", {48, 0, 0})
        .Turn(side + "Tuft", {-30, 0, 0});
  }
  fly.Stand(0.2f).Write(package);

  Pose back(owl, "Pose3");  // who was that?
  // The body shows its back, but 158 - 76 - 72 = 10, so the face looks almost to the front. The
  // turn is split over two bones because neither may go beyond the 95 given to its joint.
  back.Turn("Body", {0, 158, 0})
      .Turn("Neck", {0, -76, 0})
      .Turn("Head", {0, -72, 6})
      .TurnBoth("Wing", {0, 0, 6});
  // The feet get the same 158 as the body, so they point where the body does.
  back.Level("R_Foot", {0, 158, 0}).Level("L_Foot", {0, 158, 0}).Stand().Write(package);

  Pose sleep(owl, "Pose4");
  sleep.Turn("Body", {-6, 0, 0})
      .Turn("Head", {16, 0, -14})
      .TurnBoth("Wing", {-24, 0, 4})
      .TurnBoth("WingTip", {-10, 0, 0})
      .TurnBoth("Leg", {-78, 16, 0})
      .TurnBoth("Foot", {6, 0, 0})
      .TurnBoth("Tuft", {0, 0, -28})
      .Show("Face_asleep")
      .Show("Hat_night")
      .Stand()
      .Write(package);
}

// Bones come first, as sections, swaps and points name them. The poses come last, since they use
// what was added before.
void MakePostHoot(const std::filesystem::path& package) {
  Figure owl(package.filename());
  AddBones(owl);
  // Head and face are cut from the same skin, so the face fits the head exactly.
  const Shape skin = Skin(HeadField(), 0.0115f);
  // Taking 0.007 off widens the discs, which leaves a dark rim of that width around the face.
  owl.Section("Head",
              skin.Colored(FEATHER).In(MATT).Painted([](Vec3 p) { return Face(p) - 0.007f; }, DARK) + Beak());
  // Static, so the pictures are painted once and the finishes keep their addresses after this
  // returns.
  static const Finish OPEN{"Face_awake", 0.3f, 0, {0, 0, 0, 0}, 1, false, false, PaintFace(Look::Open)};
  static const Finish CLOSED{"Face_asleep", 0.3f, 0, {0, 0, 0, 0}, 1, false, false, PaintFace(Look::Closed)};
  static const Finish WINK{"Face_wink", 0.3f, 0, {0, 0, 0, 0}, 1, false, false, PaintFace(Look::Wink)};
  // Without drops what is negative, so the minus sign keeps the inside of the discs. The square
  // laid over it is FACE_SIZE wide around the skull, which PaintFace counts on.
  Shape face = skin.Without([](Vec3 p) { return -Face(p); })
                   .Projected(Vec2(SKULL) - FACE_SIZE / 2, Vec2(SKULL) + FACE_SIZE / 2);
  // Lifts the face off the head along its normals; in the same place the two surfaces would
  // flicker through each other.
  for (Corner& corner : face.corners) corner.position += corner.normal * 0.0012f;
  for (const Finish* finish : {&OPEN, &CLOSED, &WINK})
    owl.Swap("Face", finish->name, "Head", face.In(*finish));
  owl.Swap("Hat", "Hat_post", "Head", PostCap());
  owl.Swap("Hat", "Hat_night", "Head", NightCap());

  owl.Section("Neck", Ring(0.075f, 0.022f, 32).Moved({0, 0.268f, 0.002f}).Colored(CREAM).In(MATT));
  owl.Section("Body", Trunk());
  owl.Section("Tail", TailFan());
  for (const std::string side : {"R_", "L_"}) {
    // The shapes are modelled for the right, and the left gets a mirrored copy.
    const auto on_side = [&](const Shape& shape) { return side == "R_" ? shape : shape.Mirrored(); };
    owl.Section(side + "Tuft", on_side(EarTuft()));
    owl.SoftSections({side + "Wing", side + "WingMiddle", side + "WingTip"}, on_side(Wing()), 0.02f);
    owl.Section(side + "Leg", on_side(Leg()));
    owl.Section(side + "Foot", on_side(Foot()));
  }
  // On the beak's surface line: z 0.119 is that of its third ring, 0.103 + 0.016, so the letter
  // hangs from the lower half.
  owl.Point("Beak", "Head", SKULL + Vec3(0, -0.036f, 0.119f));
  owl.Part("Letter_set", "Letter", {"Beak"}, Letter());
  owl.Write(package);
  WritePoses(owl, package);
}

// Built at program start, as it stands outside any function, which hands over the name together
// with its maker.
const Adds POST_HOOT("Post_hoot", &MakePostHoot);

}  // namespace

}  // namespace sculptor
