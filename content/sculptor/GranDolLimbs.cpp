// The arms and legs of Gran_dol.
#include "content/sculptor/GranDol.h"

#include <cmath>

namespace sculptor::gran_dol {

// Three curved plates that overlap like a lobster's.
Shape Pauldron() {
  // Each plate starts as the same flat square and is bent around a point at the shoulder's height,
  // 0.053 further out than SHOULDER.
  Shape shape;
  // The angles are in degrees, measured from straight up towards the outside: 0 is the top and 90
  // points right. The plate covers from one angle to the other, and reaches the half angle to the
  // front and as far to the back.
  const auto add = [&](float from, float to, float half, float radius, Color color) {
    // The panel's x runs from front to back, its y from the outside up.
    const float length = 0.2f;
    // Maps the flat panel onto a slightly stretched ball. The lower edge gets the second angle and
    // the upper edge the first, and thickness adds to the radius. For the first plate, (0, -0.1,
    // 0) has 118 degrees and lands at about (0.398, 1.273, 0).
    const auto onto = [=](Vec3 p) {
      const float down = glm::radians(glm::mix(to, from, p.y / length + 0.5f));
      const float along = glm::radians(p.x / length * 2 * half);
      const float out = radius + p.z;
      return Vec3(0.285f, 1.33f, 0) + Vec3(std::sin(down) * std::cos(along) * 1.05f,
                                           std::cos(down) * std::cos(along), -std::sin(along) * 1.08f) *
                                          out;
    };
    // Bending has to come last, because the copper edge is found on the flat panel: the test is
    // below zero under y -0.078, the lowest 0.022 of 0.2. The stripe is therefore 11 percent of
    // each plate's arc, about 5 degrees on the lowest and 12 on the top one.
    shape += Panel({length, length, 0.013f}, 14, 6)
                 .Colored(color)
                 .In(FinishOf(color))
                 .Painted([=](Vec3 p) { return p.y + length * 0.39f; }, COPPER, POLISHED)
                 .Bent(onto);
  };
  // From the lowest plate to the top one. Neighbours share 12 degrees, 72 to 84 and 34 to 46, and
  // each lies 0.009 further out than the one below. That step is less than the panel's thickness
  // of 0.013, so no slit opens between them. The top plate starts at -62 to reach over to the neck
  // side.
  add(72, 118, 76, 0.122f, SAGE);
  add(34, 84, 80, 0.131f, SAGE);
  add(-62, 46, 84, 0.14f, SAND);
  // The rivets are centred close to the top plate's own radius, so each is partly sunk into it.
  // They are placed by hand and do not follow if the plate's radius changes.
  for (const float side : {-1.0f, 1.0f})
    shape +=
        Ball({0.009f, 0.007f, 0.009f}, 12).Moved({0.318f, 1.454f, side * 0.074f}).Colored(BRASS).In(POLISHED);
  // The plates already have their final places on the right shoulder, so nothing is moved here.
  return shape;
}

// Builds the rod and its armour standing along y from the origin, then aims them from the shoulder
// to the elbow. Until then, a piece's y is its distance from the shoulder.
Shape UpperArm() {
  // The two joints are about 0.223 apart, so the rod of 0.2 ends inside the elbow's axle, whose
  // radius is 0.038.
  const Vec3 way = glm::normalize(ELBOW - SHOULDER);
  Shape shape = Knob(SHOULDER, 0.05f) + Cylinder(0.03f, 0.2f, 0.004f, 16)
                                            .Moved({0, 0.1f, 0})
                                            .Aimed(SHOULDER, ELBOW)
                                            .Colored(FRAME)
                                            .In(POLISHED);
  // The armour covers distances 0.063 to 0.173. That clears the shoulder's knob, which ends at
  // 0.05, and the elbow's axle, which begins at about 0.185, so both joints stay visible.
  shape += Armour(Block::Taper({0.076f, 0.09f}, {0.084f, 0.094f}, 0.11f).Moved({0, 0.118f, 0}), SAND,
                  {{{0, 0.09f, 0}, {0, 1, 0}}})
               .Aimed(SHOULDER, SHOULDER + way);
  // The axle is set directly at the joint instead of being aimed, so it lies from side to side
  // however the arm slants.
  return shape + Axle(ELBOW, 0.038f, 0.086f);
}

Shape Forearm() {
  // Made hanging down from the origin, then set on the elbow.
  const Block main({{-0.042f, -0.025f, 0.045f},
                    {0.042f, -0.025f, 0.045f},
                    {-0.042f, -0.025f, -0.045f},
                    {0.042f, -0.025f, -0.045f},
                    {-0.056f, -0.1f, 0.066f},
                    {0.062f, -0.1f, 0.066f},
                    {-0.056f, -0.1f, -0.066f},
                    {0.062f, -0.1f, -0.066f},
                    {-0.046f, -0.195f, 0.056f},
                    {0.05f, -0.195f, 0.056f},
                    {-0.046f, -0.195f, -0.056f},
                    {0.05f, -0.195f, -0.056f}});
  // The block is slightly wider on the outside, x 0.062 against -0.056, so the forearm is not
  // symmetrical and has to be mirrored, not copied, for a left arm.
  Shape shape = Armour(main, SAGE, {{{0, -0.155f, 0}, {0, 1, 0}}});
  // A guard on the outer side. Its corners at x 0.03 lie inside the main block, which anchors it,
  // while the outer ones stand out to 0.072.
  shape += Armour(Block({{0.05f, -0.01f, 0.03f},
                         {0.05f, -0.01f, -0.03f},
                         {0.07f, -0.06f, 0.036f},
                         {0.07f, -0.06f, -0.036f},
                         {0.072f, -0.15f, 0.026f},
                         {0.072f, -0.15f, -0.026f},
                         {0.055f, -0.185f, 0},
                         {0.03f, -0.09f, 0.03f},
                         {0.03f, -0.09f, -0.03f}}),
                  SAND, 0.005f);
  // The cuff spans y -0.18 to -0.23, so it starts inside the main block, which ends at -0.195, and
  // reaches the wrist 0.225 below the elbow.
  shape += Cylinder(0.03f, 0.05f, 0.004f, 18).Moved({0, -0.205f, 0}).Colored(FRAME).In(POLISHED);
  // The move comes first because the bend measures how far a point lies below ELBOW. Each point
  // shifts outwards by 0.06 of that drop: at the wrist 0.225 * 0.06 = 0.0135, which with the 0.004
  // of the move gives x 0.2855, next to WRIST at 0.286.
  return shape.Moved(ELBOW + Vec3(0.004f, 0, 0)).Bent([](Vec3 p) {
    return p + Vec3(1, 0, 0) * ((ELBOW.y - p.y) * 0.06f);
  });
}

// The palm hangs from PALM, which is itself derived from WRIST, so the whole hand follows the
// wrist. The palm's top at y 0.875 overlaps the knob, and the sage plate on its back is sunk
// slightly into it.
Shape Hand() {
  return Knob(WRIST, 0.022f) +
         Armour(Block::Taper({0.036f, 0.082f}, {0.032f, 0.06f}, 0.06f).Moved(PALM), FRAME, 0.006f) +
         Armour(Block::Taper({0.014f, 0.078f}, {0.012f, 0.058f}, 0.05f).Moved(PALM + Vec3(0.022f, 0.002f, 0)),
                SAGE, 0.004f);
}
Shape FingerRow(Vec3 place, float length) {
  Shape shape;
  // The spacing of 0.0197 leaves 0.0017 between fingers 0.018 wide. The offsets run from -0.0295
  // to 0.0296, which centres the row on the place.
  for (int i = 0; i < 4; ++i)
    shape += Box({0.021f, length, 0.018f}, 0.0035f)
                 .Moved(place + Vec3(0, -length / 2 + 0.003f, -0.0295f + 0.0197f * static_cast<float>(i)));
  return shape.Colored(FRAME);
}
// Turned about its own middle before it is moved to the front edge of the palm. The turn about x
// brings its lower end forward.
Shape Thumb() {
  return Armour(Block::Taper({0.018f, 0.018f}, {0.022f, 0.022f}, 0.05f)
                    .Turned({-30, 0, -12})
                    .Moved(PALM + Vec3(-0.012f, -0.016f, 0.048f)),
                FRAME, 0.004f);
}

// The corners are given at their heights on the standing figure, not around a joint, so a change
// to HIP or KNEE does not carry the armour along.
Shape Thigh() {
  const Block main({{0.035f, 0.85f, 0.062f},
                    {0.14f, 0.85f, 0.058f},
                    {0.035f, 0.85f, -0.055f},
                    {0.14f, 0.85f, -0.055f},
                    {0.038f, 0.72f, 0.075f},
                    {0.155f, 0.72f, 0.07f},
                    {0.038f, 0.72f, -0.07f},
                    {0.155f, 0.72f, -0.066f},
                    {0.055f, 0.55f, 0.055f},
                    {0.145f, 0.55f, 0.055f},
                    {0.055f, 0.55f, -0.055f},
                    {0.145f, 0.55f, -0.055f}});
  // Both lines are tilted. The upper one falls outwards, from y 0.771 at x 0.035 to 0.745 at x
  // 0.14, and the lower one falls slightly towards the front.
  Shape shape = Armour(main, SAND, {{{0, 0.615f, 0}, {0, 1, 0.15f}}, {{0, 0.78f, 0}, {0.25f, 1, 0}}});
  // The strip spans x 0.145 to 0.159, so its inner side is buried in the thigh and the rest stands
  // out.
  shape += Armour(Block::Box({0.014f, 0.11f, 0.05f}).Moved({0.152f, 0.7f, 0}), SAGE, 0.004f);
  // Moves the armour outwards before the knee is added, so that the axle stays exactly at KNEE.
  // The top of the thigh is then centred on x 0.0995, close to HIP at 0.098.
  shape = shape.Moved({0.012f, 0, 0});
  // The dark box spans y 0.48 to 0.58 and reaches up into the thigh, which ends at 0.55. It fills
  // the space between thigh and axle.
  return shape + Axle(KNEE, 0.05f, 0.104f) +
         Box({0.06f, 0.1f, 0.07f}, 0.006f).Moved(KNEE + Vec3(0, 0.03f, 0)).Colored(FRAME);
}

// A dark core with a front plate, a knee guard and a calf set around it. Front and calf both have
// corners at z -0.01, where they meet over the core.
Shape Shin() {
  // Every piece but the ankle is laid out from this x, 0.121, so the shin follows KNEE sideways.
  // Heights and depths are fixed numbers and do not.
  const float x = KNEE.x + 0.003f;
  Shape shape = Box({0.06f, 0.3f, 0.07f}, 0.006f).Moved({x, 0.29f, 0}).Colored(FRAME);
  // Front plate, flaring towards the foot.
  const Block front({{x - 0.045f, 0.47f, 0.03f},
                     {x + 0.045f, 0.47f, 0.03f},
                     {x - 0.04f, 0.47f, 0.062f},
                     {x + 0.04f, 0.47f, 0.062f},
                     {x - 0.068f, 0.33f, 0.072f},
                     {x + 0.07f, 0.33f, 0.072f},
                     {x - 0.07f, 0.3f, -0.01f},
                     {x + 0.074f, 0.3f, -0.01f},
                     {x - 0.028f, 0.33f, 0.096f},
                     {x + 0.028f, 0.33f, 0.096f},
                     {x - 0.064f, 0.14f, 0.07f},
                     {x + 0.07f, 0.14f, 0.07f},
                     {x - 0.062f, 0.13f, -0.01f},
                     {x + 0.07f, 0.13f, -0.01f},
                     {x - 0.02f, 0.12f, 0.092f},
                     {x + 0.02f, 0.12f, 0.092f}});
  // The normal leans forward, so the line drops towards the toes: at z 0.09 it is at 0.205 - 0.3 *
  // 0.09 = 0.178.
  shape += Armour(front, SAGE, {{{0, 0.205f, 0}, {0, 1, 0.3f}}});
  // A narrow strip down the middle of the plate. Its two corners at z 0.08 are sunk into the
  // plate, and the others stand just in front of it.
  shape += Armour(Block({{x, 0.36f, 0.104f},
                         {x - 0.014f, 0.33f, 0.098f},
                         {x + 0.014f, 0.33f, 0.098f},
                         {x - 0.011f, 0.225f, 0.098f},
                         {x + 0.011f, 0.225f, 0.098f},
                         {x, 0.3f, 0.08f},
                         {x, 0.23f, 0.08f}}),
                  SAND, 0.003f);
  // The knee guard points upwards.
  shape += Armour(Block({{x, 0.578f, 0.07f},
                         {x - 0.034f, 0.53f, 0.06f},
                         {x + 0.034f, 0.53f, 0.06f},
                         {x, 0.53f, 0.092f},
                         {x - 0.04f, 0.45f, 0.07f},
                         {x + 0.04f, 0.45f, 0.07f},
                         {x, 0.4f, 0.106f},
                         {x - 0.018f, 0.4f, 0.07f},
                         {x + 0.018f, 0.4f, 0.07f},
                         {x - 0.03f, 0.46f, 0.04f},
                         {x + 0.03f, 0.46f, 0.04f}}),
                  {0, 0.455f, 0.09f}, {0, 1, 0.3f}, COPPER, SAND, 0.004f);
  // The calf with its jets.
  const Block calf({{x - 0.04f, 0.46f, -0.03f},
                    {x + 0.04f, 0.46f, -0.03f},
                    {x - 0.045f, 0.45f, -0.065f},
                    {x + 0.045f, 0.45f, -0.065f},
                    {x - 0.064f, 0.33f, -0.1f},
                    {x + 0.066f, 0.33f, -0.1f},
                    {x - 0.07f, 0.33f, -0.01f},
                    {x + 0.074f, 0.33f, -0.01f},
                    {x - 0.05f, 0.17f, -0.085f},
                    {x + 0.054f, 0.17f, -0.085f},
                    {x - 0.062f, 0.15f, -0.01f},
                    {x + 0.07f, 0.15f, -0.01f}});
  shape += Armour(calf, SAND, {{{0, 0.38f, 0}, {0, 1, 0}}});
  // A vent faces forward, so the half turn about y makes it face back. It is turned at the origin
  // and then set just outside the slanting rear of the calf.
  shape += Vent({0, 0, 0}, {0.06f, 0.05f}, 3, GREY).Turned({-20, 180, 0}).Moved({x, 0.262f, -0.098f});
  // The knob uses ANKLE itself, not the shin's x, so that it sits exactly on the joint.
  return shape + Knob(ANKLE, 0.036f);
}

// The sole lies at y 0, the ground. The top, at about 0.1, cuts into the ankle's knob, which
// reaches down to 0.079, so the two stay joined as the foot turns.
Shape Foot() {
  // This gives 0.134, the same x as TOE, which lines the foot up with the toe piece. The two
  // constants are separate and have to be changed together.
  const float x = ANKLE.x + 0.004f;
  // The border is level, so the lowest 0.026 forms a dark sole and the rest is sand.
  Shape shape = Armour(Block({{x - 0.04f, 0.1f, 0.035f},
                              {x + 0.04f, 0.1f, 0.035f},
                              {x - 0.04f, 0.105f, -0.05f},
                              {x + 0.04f, 0.105f, -0.05f},
                              {x - 0.056f, 0.04f, 0.06f},
                              {x + 0.058f, 0.04f, 0.06f},
                              {x - 0.05f, 0.0f, 0.056f},
                              {x + 0.052f, 0.0f, 0.056f},
                              {x - 0.042f, 0.0f, -0.1f},
                              {x + 0.044f, 0.0f, -0.1f},
                              {x - 0.036f, 0.05f, -0.1f},
                              {x + 0.038f, 0.05f, -0.1f}}),
                       {0, 0.026f, 0}, {0, 1, 0}, FRAME, SAND, 0.006f);
  // A guard over the instep.
  return shape + Armour(Block({{x - 0.034f, 0.15f, 0.062f},
                               {x + 0.034f, 0.15f, 0.062f},
                               {x - 0.046f, 0.075f, 0.09f},
                               {x + 0.046f, 0.075f, 0.09f},
                               {x - 0.04f, 0.08f, 0.04f},
                               {x + 0.04f, 0.08f, 0.04f},
                               {x - 0.03f, 0.14f, 0.04f},
                               {x + 0.03f, 0.14f, 0.04f}}),
                        SAGE, 0.0045f);
}
// The toe is a shape of its own so that it can bend. Its rear face is at z 0.06, the depth of TOE,
// where the foot's front edge also ends.
Shape Toe() {
  // The corners are not quite even around this x: the outer side is 0.002 wider throughout, as it
  // is on the foot's lower edge.
  const float x = TOE.x;
  return Armour(Block({{x - 0.056f, 0.058f, 0.06f},
                       {x + 0.058f, 0.058f, 0.06f},
                       {x - 0.056f, 0.0f, 0.06f},
                       {x + 0.058f, 0.0f, 0.06f},
                       {x - 0.05f, 0.0f, 0.15f},
                       {x + 0.052f, 0.0f, 0.15f},
                       {x - 0.034f, 0.0f, 0.172f},
                       {x + 0.036f, 0.0f, 0.172f},
                       {x - 0.03f, 0.034f, 0.16f},
                       {x + 0.032f, 0.034f, 0.16f}}),
                {0, 0.02f, 0}, {0, 1, 0}, FRAME, SAGE, 0.006f);
}

}  // namespace sculptor::gran_dol
