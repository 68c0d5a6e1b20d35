// Mano_tan: a small robot girl with a large head, boots and much good will.
#include "content/sculptor/ManoTan.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Doll.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::mano_tan {

namespace {

// Builds a jointed figure: bones, the shapes on them, painted faces and things to carry.
// MakeManoTan lays the bones first, hangs shapes on them by name, adds points and parts, then
// writes the figure and its poses. Bones and limbs share the same constants, which keeps joints
// and shapes together. Limbs are modelled in place on her right, where x is positive, and the pair
// calls mirror them; face, hair and ear discs are made around the origin and then moved to HEAD.
// Functions that describe a region are negative inside it.
const Finish LAMP{"Lamp", 0.6f, 0, Hex(0x3FA9A0)};

// ---- Face -----------------------------------------------------------------------------------

constexpr Color LASH = Hex(0x4A2A33);

// Paints in layers from the white up to the lashes, so the order of the fills matters. Side is -1
// or 1 and mirrors what goes through `at`; the two lights on the iris don't use it and so fall on
// the same side in both eyes.
void PaintEye(Canvas& canvas, float side, Mood mood) {
  const Vec2 middle(0.5f + side * 0.19f, 0.41f);
  const auto at = [=](float x, float y) { return middle + Vec2(x * side, y); };  // x leads outwards
  // A closed eye is a single arch with a small flick, and nothing of the open eye may follow. A
  // wink closes the eye on negative x, her left.
  if (mood == Mood::Happy || (mood == Mood::Wink && side < 0)) {
    canvas.Fill(Stroke({at(-0.085f, -0.03f), at(-0.045f, 0.035f), at(0.01f, 0.05f), at(0.06f, 0.025f),
                        at(0.1f, -0.035f)},
                       0.022f, 0.026f),
                LASH);
    canvas.Fill(Stroke({at(0.085f, 0.0f), at(0.12f, 0.01f)}, 0.016f, 0.004f), LASH);
    return;
  }
  // Surprise opens the lids and shrinks the iris: the white's half height grows from 0.118 to
  // 0.127 while that of the iris falls from 0.104 to 0.089, so white shows all around it.
  const float open = mood == Mood::Surprised ? 1.08f : 1.0f;
  const float small = mood == Mood::Surprised ? 0.86f : 1.0f;
  const Area white = Oval(middle, {0.088f, 0.118f * open});
  canvas.Fill(white, Hex(0xFFFFFF));
  const Vec2 iris_middle = middle + Vec2(-0.006f * side, -0.004f);
  // Cut with the white, so that the iris can't run over the lids whatever the two factors are.
  const Area iris = Oval(iris_middle, Vec2(0.07f, 0.104f) * small) && white;
  canvas.Fill(iris, [=](Vec2 p) {
    // Goes from 0 near the top of the iris to 1 near its bottom. Squared, it keeps the dark colour
    // longer: halfway down only a quarter of the light one is mixed in.
    const float down = std::clamp((iris_middle.y + 0.09f - p.y) / 0.18f, 0.0f, 1.0f);
    return Mixed(Hex(0x0E5C6B), Hex(0x66E6D0), down * down);
  });
  // What the smaller oval leaves of the iris is a dark rim about 0.009 wide.
  canvas.Fill(!Oval(iris_middle, Vec2(0.061f, 0.094f) * small) && iris, Hex(0x0D4552));
  canvas.Fill(Oval(iris_middle + Vec2(0, 0.008f), Vec2(0.03f, 0.05f) * small), Hex(0x0B2E3D), 0.01f);
  canvas.Fill(Oval(iris_middle + Vec2(0, -0.062f) * small, Vec2(0.036f, 0.018f) * small),
              Hex(0xC9FFF0).WithAlpha(0.75f), 0.02f);
  // The lid's shade, then lights, both from the same side.
  canvas.Fill(white && !Oval(middle + Vec2(0, -0.035f), {0.1f, 0.125f * open}), Hex(0x35506A).WithAlpha(0.4f),
              0.02f);
  canvas.Fill(Oval(iris_middle + Vec2(-0.026f, 0.046f) * small, Vec2(0.024f, 0.03f) * small), Hex(0xFFFFFF));
  canvas.Fill(Oval(iris_middle + Vec2(0.03f, -0.035f) * small, Vec2(0.011f, 0.014f) * small), Hex(0xFFFFFF));
  // The lash follows the white's upper edge, so its heights take the same factor `open`; without
  // it a surprised eye would grow past its lash.
  canvas.Fill(Stroke({at(-0.085f, 0.055f * open), at(-0.05f, 0.108f * open), at(0.01f, 0.127f * open),
                      at(0.065f, 0.1f * open), at(0.1f, 0.035f * open)},
                     0.018f, 0.034f),
              LASH);
  canvas.Fill(Stroke({at(0.09f, 0.05f * open), at(0.128f, 0.066f * open)}, 0.022f, 0.004f), LASH);
  canvas.Fill(Stroke({at(0.045f, -0.107f * open), at(0.0f, -0.119f * open), at(-0.035f, -0.112f * open)},
                     0.009f, 0.004f),
              LASH);
}

// Gives a whole finish with the picture in it, so faces differ by finish alone and can share one
// shape. Places run from 0 to 1 with y upwards, and the background already has the colour of skin.
Finish PaintFace(const std::string& name, Mood mood) {
  Canvas canvas(512, 512, FACE);
  for (const float side : {-1.0f, 1.0f}) {
    canvas.Fill(Oval({0.5f + side * 0.275f, 0.255f}, {0.058f, 0.032f}), Hex(0xFF8A7A).WithAlpha(0.55f),
                0.06f);
    PaintEye(canvas, side, mood);
    // Only the brows' height changes here: surprise lifts them by 0.03, from 0.585 to 0.615 at
    // their ends.
    const float lift = mood == Mood::Surprised ? 0.03f : 0.0f;
    canvas.Fill(Stroke({{0.5f + side * 0.12f, 0.585f + lift},
                        {0.5f + side * 0.185f, 0.607f + lift},
                        {0.5f + side * 0.255f, 0.585f + lift}},
                       0.012f, 0.007f),
                HAIR_DARK);
  }
  const Vec2 mouth(0.5f, 0.235f);
  if (mood == Mood::Smile)
    canvas.Fill(
        Stroke({mouth + Vec2(-0.045f, 0.012f), mouth + Vec2(0, -0.012f), mouth + Vec2(0.045f, 0.012f)},
               0.013f),
        Hex(0xA8433F));
  if (mood == Mood::Wink) {  // with the tip of her tongue
    const Area lips = Stroke(
        {mouth + Vec2(-0.05f, 0.01f), mouth + Vec2(-0.01f, -0.012f), mouth + Vec2(0.045f, 0.022f)}, 0.013f);
    // The second region is negative below mouth.y - 0.006 and cuts the oval off there, so the
    // tongue hangs from the lips. They are painted after it and cover the cut.
    canvas.Fill(
        Oval(mouth + Vec2(0.014f, -0.016f), {0.019f, 0.022f}) &&
            [=](Vec2 p) { return p.y - mouth.y + 0.006f; },
        Hex(0xF58D83));
    canvas.Fill(lips, Hex(0xA8433F));
  }
  if (mood == Mood::Surprised) {
    canvas.Fill(Oval(mouth + Vec2(0, -0.01f), {0.022f, 0.03f}), Hex(0xA8433F));
    canvas.Fill(Oval(mouth + Vec2(0, -0.022f), {0.014f, 0.012f}), Hex(0xF08A80));
  }
  if (mood == Mood::Happy) {
    // An oval from 0.185 to 0.325 with all above 0.253 cut away, which leaves a laughing mouth
    // with a flat upper edge.
    const Area open =
        Oval(mouth + Vec2(0, 0.02f), {0.06f, 0.07f}) && [=](Vec2 p) { return p.y - mouth.y - 0.018f; };
    canvas.Fill(open, Hex(0xA8433F));
    // Cut with the mouth again, or the tongue, centred at 0.18, would hang out below its lower
    // edge.
    canvas.Fill(open && Oval(mouth + Vec2(0, -0.055f), {0.04f, 0.032f}), Hex(0xF58D83));
  }
  // So deep in her hair, more shade would make it grey.
  return {name, 0.25f, 0, Hex(0x4A3A33), 1, false, false, canvas.Picture(), 0.1f};
}

// ---- Head, around the origin ----------------------------------------------------------------

constexpr Vec3 HEAD{0, 0.775f, 0};  // where she wears it

Shape FaceShape() {
  // Three rounded bodies flow into one another: the skull, the cheeks lower and further forward,
  // and a small ball for the chin.
  const Where face =
      Flow(0.06f, {EggAt({0, 0.01f, 0}, {0.182f, 0.172f, 0.168f}),
                   EggAt({0, -0.06f, 0.035f}, {0.158f, 0.1f, 0.118f}), BallAt({0, -0.145f, 0.075f}, 0.028f)});
  // The cut takes what lies behind z = -0.03 but leaves all below y = -0.085, so the jaw stays
  // closed from beneath. The picture is laid on from the front over 0.4 by 0.4, so its shapes
  // aren't stretched: an eye at (0.69, 0.41) lands at x = 0.076, y = -0.031.
  Shape shape = Skin(face, 0.021f)
                    .Without([](Vec3 p) { return std::max(p.z + 0.03f, -0.085f - p.y); })
                    .Projected({-0.2f, -0.195f}, {0.2f, 0.205f});
  // It takes light as if it were nearly flat and looked up, or chin and cheeks would be grey. Not so behind:
  // normals that lead into the head would turn its surface inside out. Below it's warm in its own shade.
  for (Corner& corner : shape.corners) {
    // Colour and normal are both worked out from the normal as it was, so keep this copy when
    // changing either.
    const Vec3 normal = corner.normal;
    // Starts where the surface looks down by more than 0.45 and reaches 55 percent of the warm
    // colour where it looks straight down.
    corner.color = Mixed(Hex(0xFFFFFF), Hex(0xFFB59A), 0.55f * glm::smoothstep(0.45f, 1.0f, -normal.y));
    // A normal of (0, 0, 1) becomes (0, 0.32, 0.85) before it gets its length back, about 21
    // degrees upwards. From z = -0.45 backwards nothing is added and the direction stays.
    corner.normal =
        glm::normalize(normal * 0.4f + Vec3(0, 0.32f, 0.45f) * glm::smoothstep(-0.45f, 0.1f, normal.z));
  }
  return shape;
}

// The first number is the angle around the head: 0 in front, 180 at the nape, positive on her
// right. Locks behind and beside the face come in pairs of opposite sign; those over the brow are
// uneven, so change them one by one.
const std::vector<Lock> LOCKS = {
    // behind, from the sides to the nape
    {82, 0.058f, -0.135f, 0, -0.012f},
    {-82, 0.058f, -0.135f, 0, -0.012f},
    {180, 0.078f, -0.175f, 0, 0.006f},
    {148, 0.070f, -0.163f, 8, 0.01f},
    {-148, 0.070f, -0.163f, -8, 0.01f},
    {116, 0.062f, -0.143f, 8, 0.012f},
    {-116, 0.062f, -0.143f, -8, 0.012f},
    {156, 0.046f, -0.14f, 6, 0.012f, 0.017f},
    {-156, 0.046f, -0.145f, -6, 0.012f, 0.017f},
    // beside the face
    {71, 0.05f, -0.115f, 10, -0.006f, -0.002f},
    {-71, 0.05f, -0.115f, -10, -0.006f, -0.002f},
    {60, 0.038f, -0.163f, 12, 0.004f, 0.004f},
    {-60, 0.038f, -0.163f, -12, 0.004f, 0.004f},
    // over the brow
    {47, 0.046f, 0, 22, 0.004f, 0.002f},
    {-48, 0.046f, 0.005f, -16, 0.004f, 0.002f},
    {29, 0.05f, 0.025f, 20, 0.006f, 0.007f},
    {-32, 0.05f, 0.022f, -8, 0.006f, 0.007f},
    {-13, 0.052f, 0.037f, 2, 0.008f, 0.011f},
    {9, 0.05f, 0, 14, 0.008f, 0.013f}};

// Its narrow sides would mirror the sky, as pale cracks between the locks: they look outwards, and are dark.
Shape ShadedLock(const Lock& lock) {
  Shape shape = HairLock(lock);
  for (Corner& corner : shape.corners) {
    const Vec3 p = corner.position;
    // The direction away from the head. Below its middle y counts as 0, so hanging locks look
    // straight outwards and not down. This holds only while the head is still around the origin.
    const Vec3 out = glm::normalize(Vec3(p.x, std::max(p.y, 0.0f), p.z));
    // 0 where the surface looks outwards, 1 where it looks sideways or inwards. It has to be taken
    // before the normal is bent below.
    const float aside = 1 - std::max(glm::dot(corner.normal, out), 0.0f);
    corner.color = Mixed(Hex(0xFFFFFF), HAIR_DARK, 0.5f * aside * aside);
    corner.normal = glm::normalize(corner.normal + out * 0.6f);
  }
  return shape;
}

Shape Hair() {
  // The ball keeps a tenth of its depth below -0.135, so its lowest point rises from -0.201 to
  // about -0.142. The egg then cuts the opening for the face.
  Shape hair = Ball({0.194f, 0.201f, 0.188f}, 32)
                   .Bent([](Vec3 p) {  // nearly flat below
                     return Vec3(p.x, p.y > -0.135f ? p.y : glm::mix(-0.135f, p.y, 0.1f), p.z);
                   })
                   .Without(EggAt({0, -0.075f, 0.2f}, {0.166f, 0.15f, 0.24f}));
  for (const Lock& lock : LOCKS) hair += ShadedLock(lock);
  // A loose strand on the crown that bends to her right. Its last station is nearly a point, which
  // closes the tip.
  hair += Tube(std::vector<Station>{{{0, 0.195f, -0.01f}, {0.022f, 0.012f}},
                                    {{0.004f, 0.24f, -0.012f}, {0.02f, 0.011f}},
                                    {{0.035f, 0.275f, -0.01f}, {0.014f, 0.008f}},
                                    {{0.085f, 0.27f, -0.005f}, {0.001f, 0.001f}}},
               10, 3);
  return hair
      .Colored([](const Corner& corner) {
        // Full hair colour down to y = 0.025, then darker until 75 percent of HAIR_DARK at -0.145.
        // These heights are the head's own, so colour before moving to HEAD.
        const float down = std::clamp((0.025f - corner.position.y) / 0.17f, 0.0f, 1.0f);
        const Color color = Mixed(HAIR, HAIR_DARK, down * 0.75f);
        // Multiplied and not replaced, since the corners of the locks already carry the shade from
        // ShadedLock.
        return Color{color.r * corner.color.r, color.g * corner.color.g, color.b * corner.color.b, 1};
      })
      .In(GLOSSY);
}

Shape EarDisc() {  // on the right
  // Stacked upwards, each disc a little further out than the one before. The turn by -90 then
  // leads up to positive x, away from the head. LAMP goes to the smallest disc alone.
  const Shape disc =
      Cylinder(0.06f, 0.045f, 0.012f, 28).Colored(SHELL) +
      Cylinder(0.046f, 0.012f, 0.004f, 28).Moved({0, 0.024f, 0}).Colored(TEAL) +
      Cylinder(0.028f, 0.014f, 0.005f, 24).Moved({0, 0.028f, 0}).Colored(SHELL) +
      Cylinder(0.012f, 0.01f, 0.003f, 16).Moved({0, 0.036f, 0}).Colored(Hex(0x8FF3E6)).In(LAMP);
  return disc.Turned({0, 0, -90}).Moved({0.2f, 0, -0.01f});
}

Shape Antenna() {  // a fin on the right disc, standing upright
  // The plate is drawn upright and its tip painted from 0.115 to 0.15 in its own heights, so the
  // paint comes before the move. Unlike the ear disc it goes straight to its place on the figure,
  // without HEAD.
  const Shape fin =
      Block::Plate(
          {{-0.022f, 0}, {0.022f, 0}, {0.03f, 0.05f}, {0.006f, 0.15f}, {-0.012f, 0.15f}, {-0.026f, 0.05f}},
          0.018f, 0.9f)
          .Beveled(0.005f, 2)
          .Colored(SHELL);
  return (fin.Painted(Before({0, 0.115f, 0}, {0, 1, 0}), TEAL))
      .Turned({0, 90, 0})
      .Moved({0.232f, 0.795f, -0.01f});
}

// ---- Body -----------------------------------------------------------------------------------

Shape JointBall(Vec3 place, float radius) {
  return Ball(Vec3(radius), 16).Moved(place).Colored(JOINT).In(MATT);
}

Shape Chest() {
  // The profile begins and ends at radius 0, which closes the body above and below. Scaling z by
  // 0.8 makes it flatter from front to back.
  Shape shape = Lathe({{0, 0.425f},
                       {0.04f, 0.427f},
                       {0.058f, 0.437f},
                       {0.068f, 0.455f},
                       {0.08f, 0.48f},
                       {0.087f, 0.505f},
                       {0.084f, 0.53f},
                       {0.07f, 0.552f},
                       {0.048f, 0.566f},
                       {0, 0.573f}},
                      30)
                    .Scaled({1, 1, 0.8f})
                    .Colored(SHELL);
  // A sailor's collar: pointed in front, square behind.
  const Where collar = [](Vec3 p) {
    // Gives the edge's height minus p.y, so it is negative above the edge, where the collar lies.
    // In front the edge climbs from 0.498 in a V. Behind it stays at 0.505 up to 0.058 from the
    // middle, then rises by 9 for 1 and leaves the chest: that makes the square corner.
    return (p.z > 0 ? 0.498f + std::abs(p.x) * 0.75f
                    : std::max(0.505f, (std::abs(p.x) - 0.058f) * 9 + 0.505f)) -
           p.y;
  };
  // The line is where collar is -0.007, that is 0.007 above the edge and so inside the teal. It
  // runs along both the V and the square.
  shape = shape.Painted(collar, TEAL).Lined([=](Vec3 p) { return collar(p) + 0.007f; }, 0.003f, SHELL);
  shape = shape.Lined([](Vec3 p) { return p.y - 0.455f; }, 0.0025f, SHELL_SHADE);
  // A bow with a golden button.
  const Shape wing = Ball({0.027f, 0.018f, 0.012f}, 14).Turned({0, 0, 12}).Moved({0.03f, 0.499f, 0.07f});
  const Shape ribbon = Tube(std::vector<Station>{{{0.004f, 0.495f, 0.074f}, {0.006f, 0.004f}},
                                                 {{0.017f, 0.472f, 0.073f}, {0.011f, 0.004f}},
                                                 {{0.022f, 0.458f, 0.07f}, {0.012f, 0.004f}}},
                            10, 2);
  // Only the right half of the bow is modelled. Mirroring comes before colour and finish, so both
  // halves get them.
  shape += (wing + ribbon).WithMirrored().Colored(HAIR).In(GLOSSY);
  shape += Cylinder(0.0125f, 0.012f, 0.004f, 18)
               .Turned({90, 0, 0})
               .Moved({0, 0.497f, 0.081f})
               .Colored(GOLD)
               .In(METAL);
  // The shoulder balls belong to the chest and stay put when an arm turns.
  return shape + Ring(0.036f, 0.0145f, 24).Scaled({1, 1, 0.95f}).Moved({0, 0.577f, 0}).Colored(SHELL) +
         JointBall({0.09f, 0.528f, 0}, 0.026f).WithMirrored();
}

// A bell with folds that get stronger towards the hem.
Shape Skirt() {
  // The wall has two sides because the skirt is seen from below too. The profile goes down the
  // inside, around the hem and back up the outside, with the radius growing from 0.07 at the waist
  // to 0.158 at the hem.
  constexpr float TOP = 0.408f, LENGTH = 0.13f, WALL = 0.004f;
  std::vector<Vec2> outside, profile;
  for (int i = 0; i <= 8; ++i) {
    const float down = static_cast<float>(i) / 8;
    outside.emplace_back(0.07f + 0.088f * std::pow(down, 0.8f), TOP - down * LENGTH);
  }
  for (const Vec2 point : outside) profile.emplace_back(point.x - WALL, point.y);
  // Halfway between both walls and 0.002 lower, so the hem is rounded and not a flat edge.
  profile.emplace_back(outside.back() - Vec2(WALL / 2, WALL / 2));
  profile.insert(profile.end(), outside.rbegin(), outside.rend());
  return Lathe(profile, 72)
      .Colored(SHELL)
      .Painted([](Vec3 p) { return p.y - TOP + LENGTH * 0.81f; }, TEAL)
      .Lined([](Vec3 p) { return p.y - TOP + LENGTH * 0.755f; }, 0.005f, GOLD)
      .Bent([](Vec3 p) {
        // Nothing at the waist and all at the hem, so the upper edge keeps its width and the folds
        // open downwards.
        const float down = std::clamp((TOP - p.y) / LENGTH, 0.0f, 1.0f);
        // Sixteen folds of up to 3.5 percent, about 0.0055 at the hem. The lathe's 72 steps give
        // each 4.5; with many more folds they would turn jagged.
        const float wide = 1 + 0.035f * down * std::cos(std::atan2(p.x, p.z) * 16);
        return Vec3(p.x * wide, p.y, p.z * wide * 0.94f);
      });
}

Shape Hips() {
  return Ball({0.072f, 0.05f, 0.062f}, 20).Moved({0, 0.36f, 0}).Colored(JOINT).In(MATT) +
         Ring(0.066f, 0.012f, 28).Moved({0, 0.405f, 0}).Colored(GOLD).In(METAL);
}

// ---- Limbs, all on the right ----------------------------------------------------------------

constexpr Vec3 SHOULDER{0.1f, 0.528f, 0};
// Joints in the figure's own places. AddBones turns around the same points between which the limbs
// are built, so both follow a change here. The stripe on the thigh and the foot have fixed numbers
// and need moving by hand.
constexpr Vec3 ELBOW{0.135f, 0.447f, 0};
constexpr Vec3 WRIST{0.162f, 0.372f, 0};
constexpr Vec3 HIP{0.047f, 0.335f, 0};
constexpr Vec3 KNEE{0.053f, 0.208f, 0};
constexpr Vec3 ANKLE{0.056f, 0.078f, -0.008f};

// Sleeve and arm are set by their share of the way from shoulder to elbow. The elbow's ball
// belongs to this part, so it fills the gap however the forearm bends.
Shape UpperArm() {  // with a puffed sleeve
  const Shape sleeve =
      Ball({0.038f, 0.033f, 0.037f}, 20).Turned({0, 0, -20}).Moved(SHOULDER + Vec3(0.013f, -0.005f, 0));
  return sleeve.Colored(SHELL) +
         Ring(0.0245f, 0.0055f, 20).Aimed(glm::mix(SHOULDER, ELBOW, 0.47f), ELBOW).Colored(TEAL) +
         Cone(0.021f, 0.018f, 0.066f, 0.004f, 18)
             .Aimed(glm::mix(SHOULDER, ELBOW, 0.55f), ELBOW)
             .Colored(SHELL) +
         JointBall(ELBOW, 0.0205f);
}

// A hollow bell with a coloured hem, from the origin up.
Shape Cuff(float narrow, float wide, float length, float wall) {
  // The profile climbs the outside, rounds the lip and comes back down inside to 0.7 of the
  // length, so the bell is hollow for its last 30 percent. Later paint covers earlier: teal takes
  // everything from 0.68 on, then JOINT the inside of the hollow.
  return Lathe({{0, 0},
                {narrow * 0.7f, 0.001f},
                {narrow, 0.006f},
                {glm::mix(narrow, wide, 0.45f), length * 0.5f},
                {wide * 0.97f, length * 0.9f},
                {wide, length - wall * 0.4f},
                {wide - wall * 0.5f, length},
                {wide - wall, length - wall * 0.4f},
                {wide * 0.6f, length * 0.75f},
                {0, length * 0.7f}},
               20)
      .Colored(SHELL)
      .Painted([=](Vec3 p) { return length * 0.68f - p.y; }, TEAL)
      .Painted(
          [=](Vec3 p) { return std::max(std::hypot(p.x, p.z) - wide * 0.93f + wall, length * 0.71f - p.y); },
          JOINT)
      .Lined([=](Vec3 p) { return p.y - length * 0.62f; }, 0.004f, GOLD);
}

// Elbow and wrist are 0.08 apart. The cuff begins 0.012 after the elbow and ends at 0.084, so the
// wrist's ball sits in its hollow and hides where the hand is joined.
Shape Forearm() {
  const Vec3 way = glm::normalize(WRIST - ELBOW);
  return Cuff(0.021f, 0.04f, 0.072f, 0.007f).Aimed(ELBOW + way * 0.012f, WRIST) + JointBall(WRIST, 0.017f);
}

// Thumb, knuckles, finger joint and grip are all derived from this, so the whole hand follows the
// wrist.
constexpr Vec3 PALM = WRIST + Vec3(0.008f, -0.034f, 0);

Shape Hand() {
  return Skin(Flow(0.015f, {EggAt(PALM, {0.0165f, 0.026f, 0.026f}), Limb(WRIST, 0.012f, PALM, 0.012f)}),
              0.0065f)
      .Colored(SHELL);
}
Shape Thumb() {
  return Tube(std::vector<Station>{{PALM + Vec3(-0.004f, 0.004f, 0.022f), Vec2(0.0095f)},
                                   {PALM + Vec3(-0.01f, -0.014f, 0.036f), Vec2(0.0085f)}},
              10, 2)
      .Colored(SHELL);
}
constexpr Vec3 KNUCKLES = PALM + Vec3(0.0f, -0.02f, 0);
// Three fingers side by side along z, since the hand hangs with its palm towards the body. They
// start 0.003 above the knuckles, inside the palm, so that no gap opens when they bend.
Shape Fingers() {
  Shape shape;
  for (const float z : {-0.0165f, 0.0f, 0.0165f})
    shape += Tube(std::vector<Station>{{KNUCKLES + Vec3(0, 0.003f, z), Vec2(0.0092f)},
                                       {KNUCKLES + Vec3(-0.002f, -0.014f, z * 1.04f), Vec2(0.009f)}},
                  10, 2);
  return shape.Colored(SHELL);
}
// A mere 0.001 below the end of the fingers. Both shapes are about 0.009 thick there and spread by
// the same 1.04, so they overlap and meet in line.
constexpr Vec3 FINGER_JOINT = KNUCKLES + Vec3(-0.002f, -0.015f, 0);
Shape FingerTips() {
  Shape shape;
  for (const float z : {-0.0165f, 0.0f, 0.0165f})
    shape += Tube(std::vector<Station>{{FINGER_JOINT + Vec3(0, 0, z * 1.04f), Vec2(0.009f)},
                                       {FINGER_JOINT + Vec3(-0.004f, -0.015f, z), Vec2(0.0078f)}},
                  10, 2);
  return shape.Colored(SHELL);
}

// The tube ends at 0.238, just below the stripe from 0.2425 to 0.2515. The knee's ball is part of
// the thigh and closes the joint towards the boot.
Shape Thigh() {
  return Tube(std::vector<Station>{{HIP, Vec2(0.037f)}, {KNEE + Vec3(0, 0.03f, 0), Vec2(0.028f)}}, 18, 4)
             .Colored(SHELL)
             .Painted([](Vec3 p) { return std::abs(p.y - 0.247f) - 0.0045f; }, TEAL) +
         JointBall(KNEE, 0.0255f);
}

Shape Boot() {  // from the knee to the ankle
  return Cuff(0.03f, 0.05f, 0.105f, 0.009f).Aimed(KNEE + Vec3(0, -0.014f, 0), ANKLE + Vec3(0, 0, 0.004f)) +
         JointBall(ANKLE + Vec3(0, 0.004f, 0), 0.03f);
}

Shape Foot() {
  // Both eggs reach about 0.01 below the ground. Keeping only what is above y = 0 gives a flat
  // sole, with its edge rounded by 0.008.
  const Where shoe = Inside(Flow(0.04f, {EggAt({0.057f, 0.04f, -0.012f}, {0.046f, 0.05f, 0.05f}),
                                         EggAt({0.06f, 0.035f, 0.05f}, {0.052f, 0.046f, 0.06f})}),
                            Before({0, 0.0f, 0}, {0, 1, 0}), 0.008f);
  // The lowest 0.019 becomes the sole. The teal cap needs both conditions, in front of z = 0.068
  // and above the sole, and so doesn't paint over it.
  return Skin(shoe, 0.0125f)
      .Colored(SHELL)
      .Painted([](Vec3 p) { return p.y - 0.019f; }, JOINT)
      .Painted([](Vec3 p) { return std::max(0.068f - p.z, 0.019f - p.y); }, TEAL);
}

// ---- Hair tails -----------------------------------------------------------------------------

constexpr Vec3 TAIL_TOP{0.196f, 0.885f, -0.055f};
// The second joint of the tail, near its widest part, so that the lower half can swing after the
// upper.
constexpr Vec3 TAIL_MIDDLE{0.275f, 0.785f, -0.075f};
constexpr Vec3 TAIL_END{0.3f, 0.585f, -0.06f};

Shape HairTail() {
  const Shape band = Ring(0.026f, 0.0125f, 20)
                         .Aimed(TAIL_TOP + Vec3(0.014f, 0.004f, 0), TAIL_TOP + Vec3(1, 0.12f, 0))
                         .Colored(TEAL);
  // It leaves room for the antenna beside the ear.
  return Tube({{TAIL_TOP, Vec2(0.02f)},
               {TAIL_TOP + Vec3(0.04f, 0.008f, -0.004f), Vec2(0.021f)},
               {{0.286f, 0.868f, -0.066f}, {0.04f, 0.042f}},
               {{0.32f, 0.795f, -0.072f}, {0.052f, 0.051f}},
               {{0.332f, 0.7f, -0.064f}, {0.049f, 0.046f}},
               {{0.318f, 0.605f, -0.05f}, {0.032f, 0.029f}},
               {{0.262f, 0.545f, -0.02f}, Vec2(0.001f)}},
              18, 5, {0, 1, 0.3f})
             .Colored([](const Corner& corner) {
               return Mixed(HAIR, HAIR_DARK, std::clamp((0.8f - corner.position.y) / 0.2f, 0.0f, 0.8f));
             })
             .In(GLOSSY) +
         band;
}

// ---- All together ---------------------------------------------------------------------------

void AddBones(Figure& figure) {
  // A bone names its parent, and each parent is laid before its children: keep that order. The
  // pair calls make one bone with R_ and one with L_ before the name, as the points and
  // arrangements below use them.
  figure.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  figure.Bone("Hips", "Root", {0, 0.36f, 0}, BallJoint("LOWER", "ANY", 0, 0));
  figure.Bone("Waist", "Hips", {0, 0.42f, 0}, BallJoint("UPPER", "ROT", 35, 60, 11));
  figure.Bone("Chest", "Waist", {0, 0.45f, 0}, Top(BallJoint("UPPER", "ROT", 30, 45)));
  figure.Bone("Neck", "Chest", {0, 0.57f, 0}, BallJoint("HEAD", "ROT", 25, 40, 11));
  figure.Bone("Head", "Neck", {0, 0.605f, 0}, BallJoint("HEAD", "ANY", 40, 80));
  figure.BonePair("Antenna", "Head", {0.225f, 0.785f, -0.01f}, HingeJoint("HEAD", 'x', -100, 100, 11));
  figure.BonePair("Tail", "Head", TAIL_TOP, BallJoint("HEAD", "ROT", 60, 60));
  figure.BonePair("TailTip", "Tail", TAIL_MIDDLE, BallJoint("HEAD", "ROT", 50, 60, 11));
  // Cuffs and boots are wide: her limbs bend less than others'.
  figure.BonePair("Arm", "Chest", SHOULDER, Top(BallJoint("ARM", "ANY", 170, 180)));
  figure.BonePair("Elbow", "Arm", ELBOW, Reversed(HingeJoint("ARM", 'x', 0, 140)));
  figure.BonePair("Hand", "Elbow", WRIST, BallJoint("HAND", "ANY", 60, 90));
  figure.BonePair("Thumb", "Hand", PALM + Vec3(-0.004f, 0.004f, 0.02f), BallJoint("HAND", "ROT", 60, 60, 12));
  // The fingers hang down with the palm facing the body, so they close around z and not around x
  // as the elbow does.
  figure.BonePair("Fingers", "Hand", KNUCKLES, Reversed(HingeJoint("HAND", 'z', -25, 100, 11)));
  figure.BonePair("FingerTips", "Fingers", FINGER_JOINT, Reversed(HingeJoint("HAND", 'z', -10, 110, 12)));
  figure.BonePair("Thigh", "Hips", HIP, Top(BallJoint("LEG", "ANY", 115, 90)));
  figure.BonePair("Knee", "Thigh", KNEE, HingeJoint("LEG", 'x', 0, 130));
  figure.BonePair("Foot", "Knee", ANKLE, BallJoint("FOOT", "ANY", 60, 60));
}

void MakeManoTan(const std::filesystem::path& package) {
  Figure figure("Mano_tan");
  AddBones(figure);
  // Painted once, at the first call, and kept until the program ends.
  static const Finish FACES[] = {PaintFace("Face_smile", Mood::Smile), PaintFace("Face_happy", Mood::Happy),
                                 PaintFace("Face_surprised", Mood::Surprised),
                                 PaintFace("Face_wink", Mood::Wink)};
  const Shape face = FaceShape().Moved(HEAD);
  // Hair and ear discs are still around the origin and move together, by the same HEAD as the
  // face. The antennas are in place already and get their own bone.
  figure.Section("Head", (Hair() + EarDisc().WithMirrored()).Moved(HEAD));
  for (const Finish& finish : FACES) figure.Swap("Face", finish.name, "Head", face.In(finish));

  // Reaches from 0.55 to 0.62, into the chest's collar below and past the chin at 0.602 above, so
  // turning the head shows no gap.
  figure.Section("Neck", Cylinder(0.027f, 0.07f, 0.004f, 18).Moved({0, 0.585f, 0}).Colored(JOINT).In(MATT));
  figure.Section("Chest", Chest());
  figure.Section("Waist", Ball({0.048f, 0.035f, 0.042f}, 20).Moved({0, 0.425f, 0}).Colored(JOINT).In(MATT));
  figure.Section("Hips", Hips());
  AddSkirt(figure, Skirt(), 0.4f, 0.07f);
  figure.SectionPair("Antenna", Antenna());
  // One shape over two bones, so it bends along its length where the other limbs are made of
  // separate stiff pieces.
  figure.SoftPair({"Tail", "TailTip"}, HairTail(), 0.05f);
  figure.SectionPair("Arm", UpperArm());
  figure.SectionPair("Elbow", Forearm());
  figure.SectionPair("Hand", Hand());
  figure.SectionPair("Thumb", Thumb());
  figure.SectionPair("Fingers", Fingers());
  figure.SectionPair("FingerTips", FingerTips());
  figure.SectionPair("Thigh", Thigh());
  figure.SectionPair("Knee", Boot());
  figure.SectionPair("Foot", Foot());

  // The palm is 0.0165 thick to either side, so this point lies 0.0075 in front of it, towards the
  // body: the middle of what she holds.
  constexpr Vec3 GRIP = PALM + Vec3(-0.024f, -0.012f, 0);
  figure.Point("R_Hand", "R_Hand", GRIP, {90, 0, 0});
  // Points are set one by one, so the left one is mirrored by hand through x.
  figure.Point("L_Hand", "L_Hand", GRIP * Vec3(-1, 1, 1), {90, 0, 0});
  // The chest's back is at about -0.0685 at this height, so what is put here sits slightly inside
  // it.
  figure.Point("Back", "Chest", {0, 0.5f, -0.066f});
  figure.Part("Wand", "Star_wand", {"R_Hand", "L_Hand"}, StarWand());
  figure.Part("Megaphone", "Megaphone_a", {"R_Hand", "L_Hand"}, Megaphone());
  figure.Part("Key", "Windup_key", {"Back"}, WindupKey());
  figure.Part("Umbrella", "Rain_umbrella", {"R_Hand", "L_Hand"}, Umbrella());

  figure.Arrange("Antenna", "Antenna_up", {{"R_Antenna", {6, 0, 0}}, {"L_Antenna", {6, 0, 0}}});
  // Stays within the 100 degrees that the antenna's hinge allows in AddBones; keep new
  // arrangements inside that range too.
  figure.Arrange("Antenna", "Antenna_back", {{"R_Antenna", {-95, 0, 0}}, {"L_Antenna", {-95, 0, 0}}});
  figure.Write(package);

  WritePoses(figure, package);
}

// Built before main starts, it hands over the name and the function; nothing in this file calls
// MakeManoTan directly.
const Adds MANO_TAN("Mano_tan", &MakeManoTan);

}  // namespace

}  // namespace sculptor::mano_tan
