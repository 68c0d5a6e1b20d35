// What can be put on Gran_dol: weapons, a shield and blades.
#include "content/sculptor/GranDol.h"

namespace sculptor::gran_dol {

// The hand holds it at the origin and the blade runs up along y. Width lies along z and thickness
// along x, so the cutting edges face front and back.
Shape LongBlade() {
  // The corners at x 0 form the edges and those at 0.009 the thicker middle. The front edge ends
  // at y 0.92 and the rear at 1.06, which gives a slanting point.
  const Block edge({{0, 0.1f, 0.045f},
                    {0, 0.1f, -0.04f},
                    {0.009f, 0.12f, 0},
                    {-0.009f, 0.12f, 0},
                    {0, 0.92f, 0.05f},
                    {0, 1.06f, -0.03f},
                    {0.007f, 0.93f, 0},
                    {-0.007f, 0.93f, 0}});
  Shape shape = Armour(edge, GREY, 0.0015f).In(POLISHED);
  // A sheath over the rear of the blade. It is 0.002 wider than the steel on each side, so it
  // covers it. The lines slant: the first is at y 0.3 - 0.5 * z, or 0.325 at z -0.05.
  shape += Armour(Block({{0.011f, 0.1f, -0.012f},
                         {-0.011f, 0.1f, -0.012f},
                         {0.011f, 0.1f, -0.052f},
                         {-0.011f, 0.1f, -0.052f},
                         {0.009f, 0.72f, -0.02f},
                         {-0.009f, 0.72f, -0.02f},
                         {0.009f, 0.78f, -0.048f},
                         {-0.009f, 0.78f, -0.048f}}),
                  SAND, {{{0, 0.3f, 0}, {0, 1, 0.5f}}, {{0, 0.55f, 0}, {0, 1, 0.5f}}}, 0.003f);
  shape += Armour(Block({{0.018f, 0.07f, 0.075f},
                         {-0.018f, 0.07f, 0.075f},
                         {0.022f, 0.085f, 0},
                         {-0.022f, 0.085f, 0},
                         {0.018f, 0.07f, -0.075f},
                         {-0.018f, 0.07f, -0.075f},
                         {0.014f, 0.12f, 0.05f},
                         {-0.014f, 0.12f, 0.05f},
                         {0.014f, 0.12f, -0.05f},
                         {-0.014f, 0.12f, -0.05f}}),
                  BRASS, 0.004f)
               .In(POLISHED);
  // The grip spans y -0.145 to 0.075. It enters the guard above and the pommel below, so the
  // pieces hold together.
  return shape + Cylinder(0.0135f, 0.22f, 0.003f, 12).Moved({0, -0.035f, 0}).Colored(FRAME) +
         Cylinder(0.02f, 0.03f, 0.006f, 14).Moved({0, -0.15f, 0}).Colored(BRASS).In(POLISHED);
}

// Laid out with its body on the +z side of the grip; the last turn brings all of it to the other
// side. Change depths here with that in mind.
Shape Rifle() {
  Shape shape = Armour(Block({{0.02f, -0.08f, 0.035f},
                              {-0.02f, -0.08f, 0.035f},
                              {0.022f, -0.08f, 0.09f},
                              {-0.022f, -0.08f, 0.09f},
                              {0.022f, 0.2f, 0.04f},
                              {-0.022f, 0.2f, 0.04f},
                              {0.018f, 0.22f, 0.09f},
                              {-0.018f, 0.22f, 0.09f}}),
                       SAND, {{{0, 0.05f, 0}, {0, 1, 0}}, {{0, 0.13f, 0}, {0, 1, 0}}});
  // The stock reaches up to y -0.075 and the body starts at -0.08, a small overlap that joins
  // them.
  shape += Armour(Block::Taper({0.034f, 0.05f}, {0.028f, 0.036f}, 0.16f).Moved({0, -0.155f, 0.062f}), SAGE,
                  0.005f);
  // The barrel starts at y 0.2, inside the body, and ends at 0.5 within the muzzle, which spans
  // 0.46 to 0.52.
  shape += (Cylinder(0.0115f, 0.3f, 0.003f, 14).Moved({0, 0.35f, 0.066f}) +
            Cylinder(0.018f, 0.06f, 0.005f, 14).Moved({0, 0.49f, 0.066f}))
               .Colored(FRAME)
               .In(POLISHED);
  // The sight ends at y 0.09 and its lens spans 0.088 to 0.094, so the lens sits in the end and
  // shows.
  shape += Cylinder(0.018f, 0.1f, 0.005f, 16).Moved({0, 0.04f, 0.112f}).Colored(SAGE) +
           Cylinder(0.013f, 0.006f, 0.002f, 14).Moved({0, 0.091f, 0.112f}).Colored(AMBER).In(EYE);
  shape +=
      Armour(Block::Box({0.022f, 0.03f, 0.1f}).Turned({14, 0, 0}).Moved({0, 0.0f, -0.002f}), FRAME, 0.004f);
  return shape.Turned({0, 180, 0});  // the hand is below it
}

// Outwards is +x. The corners come in pairs at equal z to front and back, so the shield is
// symmetrical and fits either way round.
Shape Shield() {
  const Block main({{0.03f, 0.2f, 0.07f},
                    {0.03f, 0.2f, -0.07f},
                    {0.02f, 0.14f, 0.12f},
                    {0.02f, 0.14f, -0.12f},
                    {0.02f, -0.16f, 0.1f},
                    {0.02f, -0.16f, -0.1f},
                    {0.03f, -0.36f, 0},
                    {0.05f, 0.1f, 0.03f},
                    {0.05f, 0.1f, -0.03f},
                    {0.048f, -0.2f, 0},
                    {0.005f, 0.1f, 0},
                    {0.01f, -0.2f, 0}});
  // Splits the block at a level plane so each half can have its own colour: the tip below y -0.12
  // and the body above it.
  const auto [low, high] = main.Cut({0, -0.12f, 0}, {0, 1, 0});
  // The two lines mirror each other and close in towards the top: z is 0.058 - 0.2 * y, so 0.082
  // at the cut and 0.018 at y 0.2.
  Shape shape =
      Armour(high, SAGE, {{{0, 0, 0.058f}, {0, 0.2f, 1}}, {{0, 0, -0.058f}, {0, -0.2f, 1}}}, 0.005f) +
      Armour(low, SAND, 0.005f);
  shape += Armour(Block({{0.056f, 0.09f, 0},
                         {0.058f, 0.02f, 0.03f},
                         {0.058f, 0.02f, -0.03f},
                         {0.06f, -0.09f, 0},
                         {0.03f, 0.0f, 0}}),
                  COPPER, 0.003f);
  // The dark box at the origin is the fitting on the arm. It reaches x 0.025 and so enters the
  // shield's back.
  return shape + Box({0.05f, 0.05f, 0.05f}, 0.006f).Colored(FRAME);
}

// The root is at the origin, so turning the blade swings it around that end.
Shape FloatBlade() {
  const Block blade({{-0.026f, 0, 0.01f},
                     {0.026f, 0, 0.01f},
                     {-0.026f, 0, -0.01f},
                     {0.026f, 0, -0.01f},
                     {-0.038f, 0.1f, 0.014f},
                     {0.038f, 0.1f, 0.014f},
                     {-0.038f, 0.1f, -0.014f},
                     {0.038f, 0.1f, -0.014f},
                     {-0.022f, 0.36f, 0},
                     {0.012f, 0.43f, 0},
                     {0.024f, 0.33f, 0}});
  // The cut slopes down to the right, from y 0.182 at x -0.035 to 0.158 at x 0.035.
  const auto [low, high] = blade.Cut({0, 0.17f, 0}, {0.35f, 1, 0});
  // The line on the lower half slopes the other way from the cut. The glowing strip is 0.03 deep
  // and the blade at most 0.028, so it shows on both faces.
  return Armour(low, SAGE, {{{0, 0.07f, 0}, {-0.35f, 1, 0}}}, 0.003f) + Armour(high, SAND, 0.002f) +
         Armour(Block::Plate({{-0.008f, 0.1f}, {0.008f, 0.1f}, {0.006f, 0.22f}, {-0.003f, 0.25f}}, 0.03f),
                AMBER, 0.002f)
             .In(EYE) +
         Cylinder(0.013f, 0.03f, 0.004f, 14).Colored(FRAME).In(POLISHED);
}

}  // namespace sculptor::gran_dol
