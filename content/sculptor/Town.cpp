// What stands at the town's corners: a letter box, a drinks machine and a noodle cart.
#include "content/sculptor/Canvas.h"
#include "content/sculptor/Garden.h"
#include "content/sculptor/Props.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

// Builds three props from simple solids and pictures drawn in code. Each maker function gathers
// its parts into one Shape, standing on height 0 with its front towards positive z. It hands that
// shape to Prop, then passes the resulting model to Finished; the machine and the cart call Shine
// in between. Helpers such as Bottle, Wheel and Bowl build their part around the origin, so the
// caller only has to turn and move it. The Adds objects at the end hold the only mention of the
// makers, by address.
constexpr Color CORAL = Hex(0xF2705A);
constexpr Color CORAL_DARK = Hex(0xC94F44);
constexpr Color TEAL = Hex(0x2BA8A2);
constexpr Color TEAL_DARK = Hex(0x1D7F80);
constexpr Color SLATE = Hex(0x4A4F5C);
constexpr Color GOLD = Hex(0xF7C65A);
constexpr Color CREAM = Hex(0xFFF6E2);
constexpr Color OAK = Hex(0xD39A62);
constexpr Color DARK_OAK = Hex(0x9A6A44);

// Defined ahead of the Adds objects below, so these finishes are initialised before them.
const Finish LIT{"Lit", 0.3f, 0, Hex(0x9A8A66)};
const Finish WARM_PAPER{"WarmPaper", 0.2f, 0, Hex(0xA04A26)};

// ---- Letter box -----------------------------------------------------------------------------

void MakeLetterBox(const std::filesystem::path& package) {
  // The body's profile and the bend for door and sign share this radius, so changing it keeps them
  // on the same curve.
  constexpr float RADIUS = 0.155f;
  // Each pair is a radius and a height. The foot's top at 0.07 reaches above the body's start at
  // 0.065, which hides the joint.
  Shape box = Lathe({{0, 0}, {0.185f, 0}, {0.185f, 0.05f}, {0.175f, 0.065f}, {0.16f, 0.07f}, {0, 0.07f}}, 40)
                  .Colored(SLATE);
  // Painted covers the places where its function is negative: here from 0.103 to 0.127, a band
  // around 0.115. The line at 0.645 runs just below the lip, which starts to widen at 0.66.
  box += Lathe({{0, 0.065f},
                {RADIUS, 0.065f},
                {RADIUS, 0.115f},
                {RADIUS, 0.66f},
                {0.178f, 0.672f},
                {0.184f, 0.69f},
                {0.184f, 0.71f},
                {0.172f, 0.724f},
                {0.163f, 0.742f},
                {0.147f, 0.762f},
                {0.122f, 0.782f},
                {0.09f, 0.797f},
                {0.05f, 0.807f},
                {0.02f, 0.81f},
                {0, 0.811f}},
               40)
             .Colored(CORAL)
             .In(GLOSSY)
             .Painted([](Vec3 p) { return std::abs(p.y - 0.115f) - 0.012f; }, CREAM)
             .Lined([](Vec3 p) { return p.y - 0.645f; }, 0.008f, CORAL_DARK);
  // The knob's lowest point is 0.822 - 0.022 = 0.8, a little below the top of the cap at 0.811, so
  // it sits in the cap and doesn't float.
  box += Ball({0.026f, 0.022f, 0.026f}, 18).Moved({0, 0.822f, 0}).Colored(GOLD).In(METAL);
  // The slot, below a small hood, with a letter that didn't quite go in.
  box += Box({0.17f, 0.05f, 0.03f}, 0.008f, 2).Moved({0, 0.575f, 0.142f}).Colored(CORAL_DARK);
  // Its front lies at 0.154 + 0.005 = 0.159, just ahead of the coral plate's 0.157. Any further
  // back and the plate would hide the dark opening.
  box += Box({0.135f, 0.018f, 0.01f}, 0.002f).Moved({0, 0.57f, 0.154f}).Colored(Hex(0x2B2F3A));
  // Turned comes before Moved, so the hood tips around its own middle; a positive angle about x
  // lowers the front edge.
  box += Box({0.19f, 0.014f, 0.052f}, 0.005f, 2).Turned({16, 0, 0}).Moved({0, 0.608f, 0.158f}).Colored(CORAL);
  box +=
      Box({0.088f, 0.004f, 0.06f}, 0.001f).Turned({14, 9, 0}).Moved({0.014f, 0.566f, 0.176f}).Colored(CREAM);
  // A door with a sign, which bends around the front.
  const auto around = [](float above) {
    // Treats x as a length along the curve and turns it into an angle from the front. The door's
    // edge at x = 0.085 gives 0.085 / 0.155, about 0.55 radians; with above = 0.002 and z = 0 it
    // lands near x = 0.082, z = 0.134. Height stays as it was.
    return [=](Vec3 p) {
      const float angle = p.x / RADIUS;
      return Vec3(std::sin(angle), 0, std::cos(angle)) * (RADIUS + above + p.z) + Vec3(0, p.y, 0);
    };
  };
  // The panel is cut into 12 across because a bend can only move corners that exist; an uncut
  // panel would stay flat.
  box += Panel({0.17f, 0.3f, 0.012f}, 12, 3).Bent(around(0.002f)).Moved({0, 0.35f, 0}).Colored(CREAM);
  // Static, so the picture is drawn once, on the first call, and kept for later ones.
  static const Finish SIGN = [] {  // a letter with wings
    Canvas canvas(256, 256, Hex(0xFFFFFF));
    const Color ink = Hex(0xF2705A);
    const Area letter = RoundedBox({0.5f, 0.5f}, {0.4f, 0.28f}, 0.03f);
    // Mirrors three feathers to both sides. From top to bottom they start lower and reach less
    // far: 0.43, 0.37 and 0.31 from the middle.
    for (const float side : {-1.0f, 1.0f})
      for (int i = 0; i < 3; ++i) {
        const float y = 0.59f - 0.085f * static_cast<float>(i), out = 0.43f - 0.06f * static_cast<float>(i);
        canvas.Fill(
            Stroke(
                {{0.5f + side * 0.2f, y - 0.03f}, {0.5f + side * 0.32f, y}, {0.5f + side * out, y + 0.07f}},
                0.07f, 0.03f),
            Hex(0xF7C65A));
      }
    // Filled after the wings, so the letter covers the feathers' inner ends. The white fold has to
    // come later still, or the letter would cover it.
    canvas.Fill(letter, ink);
    canvas.Fill(
        Stroke({{0.32f, 0.62f}, {0.5f, 0.48f}}, 0.022f) || Stroke({{0.68f, 0.62f}, {0.5f, 0.48f}}, 0.022f),
        Hex(0xFFFFFF));
    return Finish{"Sign", 0.35f, 0, {0, 0, 0, 0}, 1, false, false, canvas.Picture()};
  }();
  // Projected is given the corners of the flat panel, so it comes before the bend. The sign is
  // bent 0.0095 further out than the door, which keeps it in front.
  box += Panel({0.13f, 0.13f, 0.004f}, 10, 1)
             .Projected({-0.065f, -0.065f}, {0.065f, 0.065f})
             .Bent(around(0.0115f))
             .Moved({0, 0.405f, 0})
             .Colored(CREAM)
             .In(SIGN);
  // A cylinder stands along y by default; 90 degrees about x points it to the front and makes its
  // 0.012 height the depth of the knob.
  box += Cylinder(0.013f, 0.012f, 0.003f, 16)
             .Turned({90, 0, 0})
             .Moved({0.052f, 0.262f, 0.16f})
             .Colored(GOLD)
             .In(METAL);
  // Three lines of writing, each shorter than the one above: 0.055, 0.043 and 0.031 wide, all
  // around the same middle.
  for (int i = 0; i < 3; ++i)
    box += Box({0.055f - 0.012f * static_cast<float>(i), 0.006f, 0.004f}, 0.001f)
               .Moved({-0.018f, 0.3f - 0.017f * static_cast<float>(i), 0.1655f})
               .Colored(SLATE);
  // Grass has found its foot.
  for (int i = 0; i < 5; ++i) {
    // Angles count from the front towards positive x, so the tufts run from 0.9 to 2.58 radians,
    // around the right side to the back. At 0.2 from the middle they stand outside the foot's
    // radius of 0.185.
    const float angle = 0.9f + 0.42f * static_cast<float>(i);
    box += Tuft(i, 0.06f + 0.012f * static_cast<float>(i % 3))
               .Moved({std::sin(angle) * 0.2f, 0, std::cos(angle) * 0.2f});
  }
  // Both flowers stand about 0.21 from the middle, also clear of the foot.
  box += Flower(GOLD, 0.12f).Moved({0.2f, 0, 0.07f}) + Flower(CREAM, 0.085f).Moved({0.17f, 0, 0.125f});
  Model prop = Prop(package, box);
  Finished(prop, package);
}

// ---- Drinks machine -------------------------------------------------------------------------

Shape Bottle(int kind, Color color) {  // on the origin, 0.1 high
  // The can is only 0.076 high, lower than the bottles. Its cream band runs from 0.027 to 0.049.
  if (kind == 0)                       // a can
    return Lathe({{0, 0},
                  {0.017f, 0},
                  {0.021f, 0.006f},
                  {0.021f, 0.038f},
                  {0.021f, 0.07f},
                  {0.017f, 0.076f},
                  {0, 0.076f}},
                 14)
        .Colored(color)
        .Painted([](Vec3 p) { return std::abs(p.y - 0.038f) - 0.011f; }, CREAM);
  // The first paint colours everything above 0.088, the cap. The second is a label from 0.02 to
  // 0.046, cream for kind 1 and gold for any other kind that gets here.
  return Lathe({{0, 0},
                {0.02f, 0},
                {0.0212f, 0.033f},
                {0.022f, 0.05f},
                {0.018f, 0.066f},
                {0.009f, 0.08f},
                {0.009f, 0.088f},
                {0.0115f, 0.089f},
                {0.0115f, 0.1f},
                {0, 0.1f}},
               14)
      .Colored(color)
      .Painted([](Vec3 p) { return 0.088f - p.y; }, CREAM)
      .Painted([](Vec3 p) { return std::abs(p.y - 0.033f) - 0.013f; }, kind == 1 ? CREAM : GOLD);
}

const Finish& Splash() {
  static const Finish splash = [] {  // a glass that laughs
    // Drawing units follow the canvas height, so x runs from 0 to 2 here and the middle is at 1.
    // The panel that shows it measures 0.52 by 0.26, the same two to one, so nothing is stretched.
    Canvas canvas(384, 192, TEAL);
    // Darkens all below a wave that swings between heights 0.2 and 0.4.
    canvas.Fill([](Vec2 p) { return p.y - 0.3f - 0.1f * std::sin(p.x * 7); }, TEAL_DARK);
    const Area glass = Polygon({{0.79f, 0.74f}, {1.21f, 0.74f}, {1.14f, 0.14f}, {0.86f, 0.14f}}, 0.03f);
    // The straw starts at height 0.6, below the glass's rim at 0.74. It is filled before the
    // glass, which then hides its lower end.
    canvas.Fill(Stroke({{1.02f, 0.6f}, {1.1f, 0.88f}, {1.2f, 0.92f}}, 0.045f), CORAL);
    canvas.Fill(glass, Hex(0xFFFFFF));
    // The && keeps only what lies in both areas, so the drink fills the glass up to a wavy surface
    // near 0.6 and can't spill past its sides.
    canvas.Fill(
        glass && [](Vec2 p) { return p.y - 0.6f - 0.02f * std::sin(p.x * 30); }, Hex(0xFFC657));
    for (const float side : {-1.0f, 1.0f})
      canvas.Fill(Oval({1 + side * 0.07f, 0.44f}, {0.018f, 0.03f}), SLATE);
    // The middle point is lower than the two ends, which makes the mouth smile. Eyes and mouth
    // come after the drink so that they stay visible on it.
    canvas.Fill(Stroke({{0.95f, 0.36f}, {1.0f, 0.33f}, {1.05f, 0.36f}}, 0.018f), SLATE);
    for (int i = 0; i < 9; ++i) {
      // Leaves the middle free for the glass, which spans 0.79 to 1.21: five bubbles go from 0.14
      // to 0.62, and the other four from 1.36 to 1.75.
      const float x =
          i < 5 ? 0.14f + 0.12f * static_cast<float>(i) : 1.36f + 0.13f * static_cast<float>(i - 5);
      canvas.Fill(Oval({x, 0.55f + 0.22f * std::sin(static_cast<float>(i) * 2.3f)},
                       Vec2(0.022f + 0.012f * static_cast<float>(i % 3))),
                  Hex(0xBFF3EA).WithAlpha(0.8f));
    }
    return Finish{"Splash", 0.4f, 0, Hex(0x2A3A38), 1, false, false, canvas.Picture()};
  }();
  return splash;
}

void MakeDrinksMachine(const std::filesystem::path& package) {
  // FRONT is the z of the case's front face. Parts fixed to the face, and those on the back
  // through -FRONT, are placed from it and follow a change of DEPTH.
  constexpr float WIDTH = 0.62f, DEPTH = 0.42f, FRONT = DEPTH / 2;
  Shape machine;
  // Feet reach from 0 to 0.04, while the case starts at 0.03, so they end inside it.
  for (const float x : {-0.25f, 0.25f})
    for (const float z : {-0.15f, 0.15f})
      machine += Cylinder(0.025f, 0.04f, 0.004f, 14).Moved({x, 0.02f, z}).Colored(SLATE);
  // The case, open in front where the bottles stand.
  const auto part = [&](Vec3 size, Vec3 place, Color color, float bevel = 0.012f) {
    machine += Box(size, bevel, 2).Moved(place).Colored(color);
  };
  part({WIDTH, 0.59f, DEPTH}, {0, 0.325f, 0}, TEAL);
  // The upper case is only 0.2 deep and ends at z = -0.01. What remains up to FRONT is the open
  // space for the shelves. It overlaps the lower case between 0.58 and 0.62.
  part({WIDTH, 0.64f, 0.2f}, {0, 0.9f, -0.11f}, TEAL);
  // The side walls are 0.04 thick around 0.29, so their outer faces end at 0.31, flush with WIDTH
  // / 2.
  for (const float side : {-1.0f, 1.0f}) part({0.04f, 0.64f, DEPTH}, {side * 0.29f, 0.9f, 0}, TEAL);
  part({WIDTH + 0.02f, 0.075f, DEPTH + 0.02f}, {0, 1.235f, 0}, CREAM, 0.02f);
  part({WIDTH + 0.02f, 0.03f, DEPTH + 0.02f}, {0, 0.055f, 0}, CREAM);
  // A light wall behind three shelves.
  machine += Box({0.53f, 0.62f, 0.01f}, 0.002f).Moved({0, 0.9f, -0.005f}).Colored(CREAM).In(LIT);
  const Color drinks[] = {CORAL, GOLD, Hex(0x7FC96B), Hex(0x6C8FE0), Hex(0xC98AD8), Hex(0xFFA14E)};
  for (int row = 0; row < 3; ++row) {
    // The level on which this row stands: 0.665, 0.85 or 1.035. The shelf's top is at y - 0.0025.
    const float y = 0.665f + 0.185f * static_cast<float>(row);
    part({0.54f, 0.045f, 0.17f}, {0, y - 0.025f, 0.085f}, CREAM, 0.006f);
    for (int i = 0; i < 6; ++i) {
      const float x = -0.205f + 0.082f * static_cast<float>(i);
      // The bottle's foot sinks 0.0005 into the shelf, so no gap shows. The kind changes after
      // three bottles: row 0 has three cans, then three of kind 1. Colours shift by two per row,
      // so the same one never stands straight above itself. Scaled to 1.22, a bottle is 0.122 high
      // and fits the 0.14 between two shelves.
      machine +=
          Bottle((row + i / 3) % 3, drinks[(i + row * 2) % 6]).Scaled(1.22f).Moved({x, y - 0.003f, 0.11f});
      // A small lit tag for each bottle, set into the shelf's front edge at z = 0.17. Coral
      // appears where i + row is 2 or 7: once in each of the first two rows, twice in the third.
      machine += Box({0.042f, 0.016f, 0.008f}, 0.003f)
                     .Moved({x, y - 0.026f, 0.171f})
                     .Colored((i + row) % 5 == 2 ? CORAL : Hex(0x8CFFE8))
                     .In(LIT);
    }
  }
  // Below: the picture, the coins and the flap.
  machine += Panel({0.52f, 0.26f, 0.012f}, 1, 1)
                 .Projected({-0.26f, -0.13f}, {0.26f, 0.13f})
                 .Moved({0, 0.44f, FRONT + 0.002f})
                 .In(Splash());
  part({0.36f, 0.13f, 0.02f}, {-0.07f, 0.19f, FRONT}, SLATE, 0.008f);
  // The negative angle leans the top back and brings the lower edge forward, so the flap looks
  // hinged at the top.
  machine += Box({0.32f, 0.09f, 0.012f}, 0.004f)
                 .Turned({-12, 0, 0})
                 .Moved({-0.07f, 0.19f, FRONT + 0.012f})
                 .Colored(Hex(0x6B7282))
                 .In(GLOSSY);
  // The coin plate's face ends at FRONT + 0.008. The slot and the knob below reach past it, or
  // they would vanish inside.
  part({0.1f, 0.15f, 0.016f}, {0.205f, 0.2f, FRONT}, CREAM, 0.006f);
  machine += Box({0.008f, 0.036f, 0.006f}, 0.001f).Moved({0.205f, 0.235f, FRONT + 0.008f}).Colored(SLATE);
  machine += Cylinder(0.016f, 0.01f, 0.003f, 16)
                 .Turned({90, 0, 0})
                 .Moved({0.205f, 0.175f, FRONT + 0.01f})
                 .Colored(GOLD)
                 .In(METAL);
  // Waves run around the sides, and a grille cools its back.
  for (const float side : {-1.0f, 1.0f})
    for (int i = 0; i < 3; ++i) {
      std::vector<Vec3> wave;
      // Steps of 0.785 are about an eighth of a turn, so 16 of them draw two full waves. The 17
      // points run from z = -0.176 to 0.176 and stay within the side wall.
      for (int k = 0; k <= 16; ++k)
        wave.emplace_back(
            side * (WIDTH / 2 + 0.001f),
            0.74f + 0.07f * static_cast<float>(i) + 0.026f * std::sin(static_cast<float>(k) * 0.785f),
            -0.176f + 0.022f * static_cast<float>(k));
      // The tube's middle lies only 0.001 outside the wall, so nearly half of its 0.008 radius is
      // sunk in and it looks like a raised line.
      machine += Tube(wave, 0.008f, 6, 1).Colored(i == 1 ? GOLD : CREAM);
    }
  // Bars overlap the back face by 0.003 and stand 0.009 out from it.
  for (int i = 0; i < 7; ++i)
    machine += Box({0.36f, 0.014f, 0.012f}, 0.003f)
                   .Moved({0, 0.2f + 0.036f * static_cast<float>(i), -FRONT - 0.003f})
                   .Colored(TEAL_DARK);
  Model prop = Prop(package, machine);
  // Needs the model from Prop and comes before Finished. The place is level with the middle of the
  // open part, 0.11 in front of the case.
  Shine(prop, {0, 0.9f, 0.32f}, Hex(0xDDF6EA), 1.1f, 2);
  Finished(prop, package);
}

// ---- Noodle cart ----------------------------------------------------------------------------

Shape Wheel(float radius) {  // stands across x
  // Built lying flat, with its axis along y. The tyre's outer edge is exactly at radius, and the
  // wooden ring overlaps it by 0.005.
  Shape wheel =
      Ring(radius - 0.014f, 0.014f, 24).Colored(SLATE) + Ring(radius - 0.034f, 0.011f, 24).Colored(OAK);
  // Each spoke is moved out first, then turned about the hub. The turn about x lays it down before
  // the one about y spreads the eight by 45 degrees; the other way round they would all point the
  // same way. For radius 0.2 a spoke runs from 0.004 to 0.164, into the wooden ring.
  for (int i = 0; i < 8; ++i)
    wheel += Cylinder(0.008f, radius * 0.8f, 0.002f, 8)
                 .Moved({0, radius * 0.42f, 0})
                 .Turned({90, 45 * static_cast<float>(i), 0})
                 .Colored(OAK);
  wheel += Cylinder(0.034f, 0.05f, 0.006f, 20).Colored(DARK_OAK) +
           Cylinder(0.017f, 0.062f, 0.004f, 14).Colored(GOLD).In(METAL);
  // Stands the finished wheel up, its axis now along x.
  return wheel.Turned({0, 0, 90});
}

Shape Bowl(float size) {  // of noodles, on the origin
  // The profile climbs the outside, crosses the rim and comes back in at height 0.04, which
  // becomes the soup's surface. The colour function picks it by a normal that points up; the
  // height test keeps lower parts coral. With max, the cream needs both conditions: above 0.033
  // and more than 0.046 from the axis, so only the rim gets it.
  Shape bowl =
      Lathe({{0, 0},
             {0.022f, 0},
             {0.024f, 0.008f},
             {0.045f, 0.024f},
             {0.056f, 0.046f},
             {0.052f, 0.048f},
             {0.048f, 0.04f},
             {0, 0.04f}},
            24)
          .Colored([](const Corner& corner) {
            return corner.normal.y > 0.9f && corner.position.y > 0.03f ? Hex(0xD9924A) : CORAL;
          })
          .Painted([](Vec3 p) { return std::max(0.033f - p.y, 0.046f - std::hypot(p.x, p.z)); }, CREAM);
  // Steps of 1.6 radians put four rings of noodles about a quarter turn apart. Their middle at
  // 0.042 leaves them partly sunk in the soup at 0.04.
  for (int i = 0; i < 4; ++i)
    bowl += Ring(0.016f + 0.003f * static_cast<float>(i % 2), 0.0045f, 10)
                .Turned({12 * static_cast<float>(i % 2), 0, 10})
                .Moved({0.012f * std::cos(1.6f * static_cast<float>(i)), 0.042f,
                        0.012f * std::sin(1.6f * static_cast<float>(i))})
                .Colored(Hex(0xFFDF8E));
  bowl += Ball({0.014f, 0.009f, 0.014f}, 14).Moved({0.024f, 0.044f, 0.012f}).Colored(CREAM);
  // The yolk's top is at 0.0555 and the white's at 0.053, so only a small dome shows.
  bowl += Ball({0.007f, 0.005f, 0.007f}, 10).Moved({0.024f, 0.0505f, 0.012f}).Colored(GOLD);
  // Here x is used as the sticks' z. They lie 0.012 apart at one end and 0.0192 at the other,
  // above the rim at 0.048.
  for (const float x : {-0.006f, 0.006f})
    bowl += Tube({Vec3(-0.075f, 0.055f, x), Vec3(0.05f, 0.052f, x * 1.6f - 0.018f)}, 0.0028f, 6, 1)
                .Colored(DARK_OAK);
  // Scaled last, so all measures above are for size 1 and the foot stays on the origin.
  return bowl.Scaled(size);
}

Shape HangingLantern() {  // from the origin down
  std::vector<Vec2> profile;
  for (int i = 0; i <= 20; ++i) {
    // Runs from -1 at the bottom to 1 at the top. The root makes the radius 0.031 at both ends and
    // 0.062 in the middle; the sine adds ribs of up to 0.003, five along the height.
    const float part = static_cast<float>(i) / 10 - 1;
    profile.emplace_back(0.062f * std::sqrt(1 - 0.75f * part * part) +
                             0.003f * std::abs(std::sin(static_cast<float>(i) * 0.785f)),
                         -0.125f + part * 0.075f);
  }
  // The profile never reaches the axis, so the paper is open above and below. The two slate discs,
  // 0.034 in radius, cover those openings.
  return Lathe(profile, 24).Colored(CORAL).In(WARM_PAPER) +
         Cylinder(0.034f, 0.014f, 0.003f, 20).Moved({0, -0.046f, 0}).Colored(SLATE) +
         Cylinder(0.034f, 0.014f, 0.003f, 20).Moved({0, -0.204f, 0}).Colored(SLATE) +
         Tube({Vec3(0, 0, 0), Vec3(0, -0.045f, 0)}, 0.004f, 6, 1).Colored(GOLD) +
         Cone(0.011f, 0.006f, 0.045f, 0.002f, 8).Moved({0, -0.234f, 0}).Colored(GOLD);
}

Shape Awning() {  // its ridge runs along x, at height 0
  Shape awning;
  constexpr int STRIPES = 11;
  constexpr float STEP = 0.115f, LEAN = 24, SLOPE = 0.38f;
  for (int i = 0; i < STRIPES; ++i) {
    const Color color = i % 2 == 0 ? CORAL : CREAM;
    // Centres the stripes around 0: for 11 of them x runs from -0.575 to 0.575. The odd count
    // gives both ends the same colour.
    const float x = STEP * (static_cast<float>(i) - (STRIPES - 1) / 2.0f);
    for (const float side : {0.0f, 180.0f}) {
      // Moved by half its length first, so the upper edge lies on the ridge and the turn tips the
      // stripe around it.
      Shape stripe = Box({STEP, 0.014f, SLOPE}, 0.002f).Moved({0, 0, SLOPE / 2}).Turned({LEAN, 0, 0});
      // Where the turned stripe ends: about 0.155 below the ridge and 0.347 out. The rounded flap
      // is hung there, so it follows LEAN and SLOPE.
      const float down = -SLOPE * std::sin(glm::radians(LEAN)), out = SLOPE * std::cos(glm::radians(LEAN));
      stripe += Cylinder(STEP / 2, 0.01f, 0, 18)
                    .Turned({90, 0, 0})
                    .Scaled({1, 1.15f, 1})
                    .Moved({0, down, out - 0.004f});
      // The half turn makes the other slope. It comes before the move along x, or that half would
      // land at -x.
      awning += stripe.Turned({0, side, 0}).Moved({x, 0, 0}).Colored(color).In(MATT);
    }
  }
  return awning + Cylinder(0.018f, STEP * STRIPES + 0.03f, 0.006f, 14)
                      .Turned({0, 0, 90})
                      .Moved({0, 0.006f, 0})
                      .Colored(DARK_OAK);
}

void MakeNoodleCart(const std::filesystem::path& package) {
  // COUNTER is the height of the counter's top face; things on it are placed from there. TOP sets
  // the posts and the awning.
  constexpr float COUNTER = 0.5f, TOP = 1.32f;
  Shape cart;
  const auto part = [&](Vec3 size, Vec3 place, Color color, float bevel = 0.006f) {
    cart += Box(size, bevel).Moved(place).Colored(color);
  };
  part({0.92f, 0.3f, 0.4f}, {0, 0.32f, 0}, OAK);
  // Boards 0.118 wide at steps of 0.126 leave narrow gaps, through which the body shows 0.006
  // further back. The shade follows i * 3 % 4, so 0, 3, 2, 1 and again, and neighbours always
  // differ.
  for (int i = 0; i < 7; ++i)
    part({0.118f, 0.25f, 0.412f}, {-0.378f + 0.126f * static_cast<float>(i), 0.32f, 0},
         Mixed(OAK, DARK_OAK, 0.12f * static_cast<float>(i * 3 % 4)), 0.004f);
  for (const float y : {0.185f, 0.455f}) part({0.95f, 0.035f, 0.43f}, {0, y, 0}, DARK_OAK);
  part({1.08f, 0.032f, 0.56f}, {0, COUNTER - 0.016f, 0.03f}, Hex(0xE9BA82), 0.01f);
  for (const float side : {-1.0f, 1.0f}) {
    // Radius and height are both 0.2, so the wheel just touches the ground.
    cart += Wheel(0.2f).Moved({side * 0.515f, 0.2f, -0.03f});
    // Posts run from COUNTER to TOP - 0.1, which is 0.5 to 1.22, and meet the beams at 1.2.
    for (const float z : {-0.18f, 0.18f})
      part({0.032f, TOP - COUNTER - 0.1f, 0.032f}, {side * 0.47f, (TOP + COUNTER) / 2 - 0.05f, z}, DARK_OAK);
    part({0.03f, 0.18f, 0.03f}, {side * 0.4f, 0.09f, 0.16f}, DARK_OAK);
    part({0.03f, 0.03f, 0.5f}, {side * 0.47f, 1.2f, 0}, DARK_OAK);
    part({0.024f, 0.4f, 0.024f}, {side * 0.47f, 1.2f, 0}, DARK_OAK);
    // Hangs from the thin rail added below at the same height and depth, 1.165 and 0.27; move them
    // together.
    cart += HangingLantern().Moved({side * 0.4f, 1.165f, 0.27f});
    // Bars to pull it by.
    cart += Tube({{side * 0.33f, 0.42f, -0.2f}, {side * 0.33f, 0.44f, -0.36f}, {side * 0.33f, 0.5f, -0.46f}},
                 0.014f, 10, 3)
                .Colored(DARK_OAK);
  }
  part({0.7f, 0.026f, 0.026f}, {0, 0.5f, -0.46f}, DARK_OAK, 0.01f);
  for (const float z : {-0.18f, 0.18f}) part({1, 0.032f, 0.032f}, {0, 1.2f, z}, DARK_OAK);
  part({0.9f, 0.02f, 0.02f}, {0, 1.165f, 0.27f}, DARK_OAK);
  for (const float side : {-1.0f, 1.0f}) part({0.02f, 0.02f, 0.1f}, {side * 0.44f, 1.165f, 0.225f}, DARK_OAK);
  cart += Awning().Moved({0, TOP + 0.06f, 0});
  // Short curtains between the lanterns.
  for (int i = 0; i < 4; ++i)
    cart +=
        Panel({0.142f, 0.17f, 0.006f}, i % 3 == 0 ? 6 : 12, i % 3 == 0 ? 1 : 14)
            .Bent([=](Vec3 p) {
              // The ripple is zero at the top edge, y = 0.085, and grows to 0.009 at the lower
              // edge, so the curtain stays on its rail. Adding i shifts the folds from one curtain
              // to the next. The paint comes after the move and therefore uses the cart's
              // coordinates: one ring and dot around x = 0 spread over the two middle curtains.
              // Those get more cuts to carry the pattern; the outer two start beyond its radius of
              // 0.061.
              return p +
                     Vec3(0, 0, 0.009f * std::sin(p.x * 60 + static_cast<float>(i)) * (0.085f - p.y) / 0.17f);
            })
            .Moved({-0.2235f + 0.149f * static_cast<float>(i), 1.085f, 0.27f})
            .Colored(TEAL)
            .In(MATT)
            .Painted([=](Vec3 p) { return std::abs(std::hypot(p.x, p.y - 1.08f) - 0.052f) - 0.009f; }, CREAM)
            .Painted([=](Vec3 p) { return std::hypot(p.x, p.y - 1.08f) - 0.022f; }, CREAM);
  // On the counter: a pot that steams, two bowls, and sticks in a cup.
  cart += Lathe({{0, 0},
                 {0.115f, 0},
                 {0.125f, 0.015f},
                 {0.125f, 0.13f},
                 {0.134f, 0.135f},
                 {0.134f, 0.146f},
                 {0.118f, 0.146f},
                 {0.115f, 0.115f},
                 {0, 0.115f}},
                30)
              .Moved({-0.27f, COUNTER, -0.05f})
              .Colored([](const Corner& corner) {
                // Colours are chosen after the move, so heights include COUNTER. The broth lies at
                // COUNTER + 0.115 and passes the test; the rim at COUNTER + 0.146 faces up too,
                // but is too high.
                return corner.normal.y > 0.9f && corner.position.y < COUNTER + 0.12f ? Hex(0xE5A95A)
                                                                                     : Hex(0x8D97A6);
              })
              .In(METAL);
  for (const float side : {-1.0f, 1.0f})
    cart += Ring(0.024f, 0.006f, 16)
                .Turned({90, 0, 0})
                .Moved({-0.27f + side * 0.138f, COUNTER + 0.1f, -0.05f})
                .Colored(SLATE);
  // The ladle starts 0.015 below the broth's surface, so its end is hidden.
  cart +=
      Tube({{-0.24f, COUNTER + 0.1f, -0.03f}, {-0.19f, COUNTER + 0.25f, -0.06f}}, 0.007f, 8, 1).Colored(OAK);
  static const Finish STEAM{"Steam", 0.1f, 0, Hex(0x606060), 0.42f};
  for (int i = 0; i < 3; ++i) {
    // The middle plume rises 0.25, the outer two 0.2. Each point below carries its own thickness,
    // which swells to 0.014 and ends at 0.001.
    const float x = -0.33f + 0.055f * static_cast<float>(i), high = 0.2f + 0.05f * static_cast<float>(i % 2);
    cart += Tube({{{x, COUNTER + 0.13f, -0.06f}, Vec2(0.006f)},
                  {{x + 0.022f, COUNTER + 0.13f + high * 0.35f, -0.06f}, Vec2(0.014f)},
                  {{x - 0.014f, COUNTER + 0.13f + high * 0.7f, -0.06f}, Vec2(0.012f)},
                  {{x + 0.012f, COUNTER + 0.13f + high, -0.06f}, Vec2(0.001f)}},
                 12, 5)
                .Colored(CREAM)
                .In(STEAM);
  }
  cart += Bowl(1.15f).Moved({0.02f, COUNTER, 0.17f}) +
          Bowl(1.15f).Turned({0, 40, 0}).Moved({0.28f, COUNTER, 0.14f});
  cart += Cylinder(0.026f, 0.07f, 0.004f, 18).Moved({0.15f, COUNTER + 0.035f, -0.05f}).Colored(TEAL);
  // All sticks start from one point inside the cup and fan out, 1.3 radians apart, to a circle of
  // 0.03 above it.
  for (int i = 0; i < 5; ++i)
    cart += Tube({Vec3(0.15f, COUNTER + 0.06f, -0.05f),
                  Vec3(0.15f + 0.03f * std::cos(static_cast<float>(i) * 1.3f), COUNTER + 0.14f,
                       -0.05f + 0.03f * std::sin(static_cast<float>(i) * 1.3f))},
                 0.003f, 6, 1)
                .Colored(DARK_OAK);
  // A stool for the guest.
  const Vec3 stool(0.16f, 0, 0.48f);
  cart += Cylinder(0.095f, 0.034f, 0.01f, 28).Moved(stool + Vec3(0, 0.265f, 0)).Colored(CORAL);
  cart += Cylinder(0.085f, 0.02f, 0.004f, 28).Moved(stool + Vec3(0, 0.24f, 0)).Colored(DARK_OAK);
  for (int i = 0; i < 4; ++i) {
    // Starts at 45 degrees and adds a quarter turn per leg. Legs slant from 0.06 to 0.09 outwards;
    // their lower end is at 0.012, the tube's radius, so they reach the ground.
    const float angle = 0.785f + 1.571f * static_cast<float>(i);
    const Vec3 way(std::sin(angle), 0, std::cos(angle));
    cart += Tube({stool + way * 0.06f + Vec3(0, 0.24f, 0), stool + way * 0.09f + Vec3(0, 0.012f, 0)}, 0.012f,
                 8, 1)
                .Colored(DARK_OAK);
  }
  // At height 0.1 the slanted legs are about 0.078 from the middle, so this ring runs through
  // them.
  cart += Ring(0.076f, 0.007f, 24).Moved(stool + Vec3(0, 0.1f, 0)).Colored(GOLD).In(METAL);
  Model prop = Prop(package, cart);
  Shine(prop, {0, 1.0f, 0.3f}, Hex(0xFFB070), 1.8f, 2.6f);
  Finished(prop, package);
}

// These objects are set up with the file's other globals and pass on a name and a function's
// address; no prop is built by taking that address.
const Adds LETTER_BOX("Letter_box", &MakeLetterBox);
const Adds DRINKS_MACHINE("Drinks_machine", &MakeDrinksMachine);
const Adds NOODLE_CART("Noodle_cart", &MakeNoodleCart);

}  // namespace

}  // namespace sculptor
