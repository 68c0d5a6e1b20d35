// The head and trunk of Gran_dol.
#include "content/sculptor/GranDol.h"

#include <algorithm>
#include <cmath>

namespace sculptor::gran_dol {

// ---- Head -----------------------------------------------------------------------------------

Shape Head() {
  // A rounded helmet with a ridge, open in front.
  Shape head = Ball({0.06f, 0.066f, 0.072f}, 28).Moved({0, 1.54f, -0.004f}).Colored(SAGE).In(LACQUER);
  // The face is painted before any other piece is joined on, so the test colours the helmet's own
  // surface and leaves the ridge, visor and brow alone.
  head = head.Painted(
      [](Vec3 p) {
        // The largest term is below zero only where all three are: under y 1.562, ahead of z 0.012
        // and within 0.052 of the middle. A point at (0, 1.54, 0.06) gives max(-0.022, -0.048,
        // -0.052) = -0.022, while one at the back with z -0.05 gives 0.062.
        return std::max({p.y - 1.562f, 0.012f - p.z, std::abs(p.x) - 0.052f});
      },
      FRAME, MATT);
  // The seam runs where this is zero, at z -0.022, which keeps it 0.034 behind the edge of the
  // dark face.
  head = head.Lined([](Vec3 p) { return p.z + 0.022f; }, 0.002f, FRAME);
  // The ridge rises to 1.616 along the top. Its last corner, at y 1.57, lies inside the helmet, so
  // no gap shows beneath it.
  head += Armour(Block({{-0.007f, 1.584f, 0.058f},
                        {0.007f, 1.584f, 0.058f},
                        {-0.006f, 1.612f, 0.03f},
                        {0.006f, 1.612f, 0.03f},
                        {-0.006f, 1.616f, -0.02f},
                        {0.006f, 1.616f, -0.02f},
                        {-0.006f, 1.592f, -0.05f},
                        {0.006f, 1.592f, -0.05f},
                        {0, 1.57f, 0}}),
                 COPPER, 0.003f);
  // The visor ends in a point, with slots to breathe.
  const Block visor({{0, 1.526f, 0.098f},
                     {0, 1.49f, 0.09f},
                     {-0.016f, 1.458f, 0.058f},
                     {0.016f, 1.458f, 0.058f},
                     {-0.058f, 1.534f, 0.026f},
                     {0.058f, 1.534f, 0.026f},
                     {-0.05f, 1.475f, 0.02f},
                     {0.05f, 1.475f, 0.02f},
                     {-0.05f, 1.475f, -0.03f},
                     {0.05f, 1.475f, -0.03f},
                     {-0.06f, 1.53f, -0.02f},
                     {0.06f, 1.53f, -0.02f}});
  head += Armour(visor, SAND, {{{0, 0, 0.012f}, {0, 0.2f, 1}}}, 0.0035f);
  // Each slot steps 0.002 outwards, 0.01 down and 0.0035 back to follow the receding visor. The
  // last one is centred at (0.0305, 1.491, 0.0595), and mirroring adds the three on the other
  // side.
  for (int i = 0; i < 3; ++i)
    head += Box({0.019f, 0.0035f, 0.006f}, 0.0012f)
                .Turned({-8, 50, 0})
                .Moved({0.0265f + 0.002f * static_cast<float>(i), 1.511f - 0.01f * static_cast<float>(i),
                        0.0665f - 0.0035f * static_cast<float>(i)})
                .Colored(FRAME)
                .WithMirrored();
  // Eyes look out from under the brow.
  const Shape eye =
      Armour(Block::Plate({{0.006f, -0.006f}, {0.03f, -0.003f}, {0.036f, 0.0075f}, {0.007f, 0.0005f}}, 0.012f)
                 .Turned({0, 24, 0})
                 .Moved({0.0035f, 1.5425f, 0.072f}),
             AMBER, 0.0015f)
          .In(EYE);
  // Half a brow. Three of its corners lie on x 0, so it meets its mirror image without a gap;
  // moving them off the middle would split or overlap the two halves.
  const Shape brow = Armour(Block({{0, 1.548f, 0.086f},
                                   {0, 1.562f, 0.076f},
                                   {0, 1.552f, 0.05f},
                                   {0.056f, 1.563f, 0.03f},
                                   {0.058f, 1.575f, 0.024f},
                                   {0.05f, 1.562f, 0.01f}}),
                            COPPER, 0.0025f);
  // A cylinder stands along y, so a quarter turn about z lays it across the head. The copper disc
  // spans x 0.05 to 0.074 and the sand one 0.052 to 0.07, which leaves the copper 0.004 proud.
  const Shape ear =
      Cylinder(0.024f, 0.018f, 0.005f, 22).Turned({0, 0, 90}).Moved({0.061f, 1.535f, 0}).Colored(SAND) +
      Cylinder(0.012f, 0.024f, 0.004f, 16)
          .Turned({0, 0, 90})
          .Moved({0.062f, 1.535f, 0})
          .Colored(COPPER)
          .In(POLISHED);
  // Eye, brow and ear exist on the right only and are mirrored together. The helmet, ridge and
  // visor already cover both sides and stay out of it, or they would be doubled.
  return head + (eye + brow + ear).WithMirrored();
}

// Fans six blades from the front of the ridge to the back. Everything that varies is worked out
// from one fraction, so the fan keeps its shape if the count is changed along with the divisor.
Shape CrestPlume() {
  Shape plume;
  for (int i = 0; i < 6; ++i) {
    // Runs from 0 to 1 inclusive, which is why the divisor is one less than the number of blades.
    const float part = static_cast<float>(i) / 5;
    // Blades are longest near 0.35 of the way back: 0.0775 for the first, 0.0925 for the third and
    // 0.0625 for the last.
    const float length = 0.095f - 0.05f * std::abs(part - 0.35f);
    const Block blade = Block::Plate(
        {{-0.011f, 0}, {0.011f, 0}, {0.016f, length * 0.7f}, {-0.002f, length}, {-0.014f, length * 0.65f}},
        0.009f, 0.7f);
    // The order matters. The quarter turn sets the blade's width along the ridge, the second turn
    // tilts it from 18 degrees forward to 80 back, and only then is it moved; turning after the
    // move would swing it around the origin. Squaring the fraction makes the roots drop slowly at
    // first, 0.008 at the third blade, and 0.05 at the last.
    plume += Armour(blade.Turned({0, 90, 0})
                        .Turned({18 - 98 * part, 0, 0})
                        .Moved({0, 1.608f - 0.05f * part * part, 0.028f - 0.094f * part}),
                    i % 2 == 0 ? COPPER : BRASS, 0.002f);
  }
  // Nothing is mirrored here, since the blades stand on the middle plane.
  return plume;
}
// Sweeps a round section through four stations, outwards and up, then slightly inwards at the tip.
// The root starts within the side of the helmet so that its end is hidden, and the last radius is
// tiny but not zero.
Shape CrestHorns() {
  return Tube(std::vector<Station>{{{0.05f, 1.56f, 0.004f}, Vec2(0.015f)},
                                   {{0.092f, 1.578f, 0.01f}, Vec2(0.0135f)},
                                   {{0.118f, 1.622f, 0.022f}, Vec2(0.009f)},
                                   {{0.112f, 1.68f, 0.04f}, Vec2(0.0008f)}},
              14, 4)
      .Colored(BRASS)
      .In(POLISHED)
      .WithMirrored();
}

// ---- Trunk ----------------------------------------------------------------------------------

Shape Chest() {
  // The panel line at y 1.24 runs through the widest corners, so it follows the fold where the
  // trunk starts to narrow again.
  Shape shape = Armour(Block({{-0.085f, 1.13f, 0.07f},
                              {0.085f, 1.13f, 0.07f},
                              {-0.085f, 1.13f, -0.07f},
                              {0.085f, 1.13f, -0.07f},
                              {-0.165f, 1.24f, 0.1f},
                              {0.165f, 1.24f, 0.1f},
                              {-0.16f, 1.24f, -0.09f},
                              {0.16f, 1.24f, -0.09f},
                              {-0.15f, 1.385f, 0.06f},
                              {0.15f, 1.385f, 0.06f},
                              {-0.15f, 1.385f, -0.08f},
                              {0.15f, 1.385f, -0.08f}}),
                       SAND, {{{0, 1.24f, 0}, {0, 1, 0}}}, 0.007f);
  // The breast: two slanting plates that meet above the cockpit.
  const Block breast({{0.03f, 1.36f, 0.085f},
                      {0.03f, 1.285f, 0.165f},
                      {0.042f, 1.232f, 0.16f},
                      {0.15f, 1.245f, 0.125f},
                      {0.178f, 1.29f, 0.12f},
                      {0.172f, 1.385f, 0.07f},
                      {0.03f, 1.37f, 0.03f},
                      {0.17f, 1.39f, 0.0f},
                      {0.04f, 1.24f, 0.05f},
                      {0.178f, 1.27f, 0.05f}});
  // The breast's inner corners stop at x 0.03, which leaves a strip 0.06 wide between the plate
  // and its mirror image for the breastbone to cover.
  const Shape plate =
      Armour(breast, SAGE, {{{0, 1.312f, 0.15f}, {0.12f, 1, 0.35f}}, {{0.12f, 0, 0}, {1, 0.25f, 0}}});
  // The vent is made at the origin and turned there, down by 12 degrees and outwards by 24, before
  // it is moved. Its place can then be changed without changing its slant.
  const Shape vent =
      Vent({0, 0, 0}, {0.064f, 0.04f}, 3, BRASS).Turned({12, 24, 0}).Moved({0.094f, 1.205f, 0.108f});
  // The mount shares the height and depth of SHOULDER and spans x 0.162 to 0.222, which overlaps
  // the arm's knob of radius 0.05 around x 0.232. If SHOULDER moves, this has to follow by hand.
  const Shape mount = Axle({0.192f, 1.33f, 0}, 0.046f, 0.06f);
  // Only the right-hand pieces are mirrored; the trunk block already reaches both sides.
  shape += (plate + vent + mount).WithMirrored();
  // The heart: a lamp in a ring, over a breastbone.
  shape += Armour(Block({{-0.034f, 1.345f, 0.1f},
                         {0.034f, 1.345f, 0.1f},
                         {-0.04f, 1.25f, 0.148f},
                         {0.04f, 1.25f, 0.148f},
                         {-0.022f, 1.142f, 0.112f},
                         {0.022f, 1.142f, 0.112f},
                         {-0.03f, 1.25f, 0.05f},
                         {0.03f, 1.25f, 0.05f}}),
                  SAND, {{{0, 1.2f, 0}, {0, 1, 0.25f}}});
  // The pieces are stacked along y, each standing higher than the one around it: the ring ends at
  // 0.015, the dark disc at 0.017 and the lamp at 0.027. Turning the whole stack by 74 degrees
  // makes y face forward and 16 degrees upwards.
  shape += (Cylinder(0.038f, 0.03f, 0.007f, 28).Colored(COPPER).In(POLISHED) +
            Cylinder(0.027f, 0.034f, 0.004f, 24).Colored(FRAME) +
            Ball({0.021f, 0.012f, 0.021f}, 20).Moved({0, 0.015f, 0}).Colored(AMBER).In(EYE))
               .Turned({74, 0, 0})
               .Moved({0, 1.282f, 0.138f});
  // A gorget around the neck.
  shape += Lathe({{0.094f, 1.372f},
                  {0.09f, 1.4f},
                  {0.07f, 1.432f},
                  {0.066f, 1.438f},
                  {0.06f, 1.438f},
                  {0.057f, 1.432f},
                  {0.06f, 1.4f}},
                 28)
               .Scaled({1, 1, 0.95f})
               .Colored(SAGE)
               .In(LACQUER)
               .Painted([](Vec3 p) { return 1.429f - p.y; }, COPPER, POLISHED);
  // The back, with two nozzles.
  shape += Armour(Block({{-0.085f, 1.4f, -0.07f},
                         {0.085f, 1.4f, -0.07f},
                         {-0.095f, 1.385f, -0.155f},
                         {0.095f, 1.385f, -0.155f},
                         {-0.075f, 1.2f, -0.14f},
                         {0.075f, 1.2f, -0.14f},
                         {-0.075f, 1.19f, -0.07f},
                         {0.075f, 1.19f, -0.07f}}),
                  SAGE, {{{0, 1.32f, 0}, {0, 1, 0}}, {{0, 0, 0}, {1, 0, 0}}});
  // The profile begins and ends on the axis, so the nozzle is closed: its outer top is at 0.045
  // and the floor of its hollow at 0.032. The mouth opens downwards.
  const Shape nozzle =
      Lathe({{0, 0.045f},
             {0.022f, 0.045f},
             {0.028f, 0.03f},
             {0.037f, 0},
             {0.034f, -0.002f},
             {0.024f, 0.028f},
             {0, 0.032f}},
            20)
          .Colored([](const Corner& c) {
            // Height and radius pick out the deep end of the hollow. The normal must also look
            // down, because the outer top at y 0.045 reaches a radius of only 0.022 and would
            // otherwise turn brass too.
            return c.position.y > 0.02f && std::hypot(c.position.x, c.position.z) < 0.026f && c.normal.y < 0
                       ? BRASS
                       : FRAME;
          })
          .In(POLISHED);
  // The turn of 38 degrees swings the mouth from straight down towards the back. The calls bind
  // before the plus, so only the nozzle is mirrored.
  return shape + nozzle.Turned({38, 0, 0}).Moved({0.045f, 1.19f, -0.145f}).WithMirrored();
}

// A dark core between chest and hips with one plate in front. The core spans y 0.995 to 1.145,
// past the chest's lower edge at 1.13 and the hips' upper edge at 1.0, so the trunk has no gap at
// either end.
Shape Waist() {
  Shape shape = Armour(Block::Taper({0.15f, 0.115f}, {0.165f, 0.12f}, 0.15f).Moved({0, 1.07f, 0}), FRAME,
                       {{{0, 1.04f, 0}, {0, 1, 0}}, {{0, 1.09f, 0}, {0, 1, 0}}}, 0.008f)
                    .In(POLISHED);
  // The plate is deepest at y 1.08, with z 0.076, and its panel line runs along that fold.
  shape += Armour(Block({{-0.04f, 1.13f, 0.062f},
                         {0.04f, 1.13f, 0.062f},
                         {-0.034f, 1.025f, 0.066f},
                         {0.034f, 1.025f, 0.066f},
                         {-0.045f, 1.08f, 0.076f},
                         {0.045f, 1.08f, 0.076f},
                         {-0.045f, 1.08f, 0.04f},
                         {0.045f, 1.08f, 0.04f}}),
                  SAGE, {{{0, 1.08f, 0}, {0, 1, 0}}}, 0.004f);
  return shape;
}

// The block narrows from 0.21 wide at y 0.96 to 0.09 at the bottom, which leaves room for a hip
// joint on each side.
Shape Hips() {
  Shape shape = Armour(Block({{-0.1f, 1.0f, 0.062f},
                              {0.1f, 1.0f, 0.062f},
                              {-0.1f, 1.0f, -0.062f},
                              {0.1f, 1.0f, -0.062f},
                              {-0.105f, 0.96f, 0.066f},
                              {0.105f, 0.96f, 0.066f},
                              {-0.105f, 0.96f, -0.066f},
                              {0.105f, 0.96f, -0.066f},
                              {-0.045f, 0.865f, 0.045f},
                              {0.045f, 0.865f, 0.045f},
                              {-0.045f, 0.865f, -0.045f},
                              {0.045f, 0.865f, -0.045f}}),
                       SAND, 0.008f);
  // The border between the colours tilts with the normal: it crosses y 0.94 at z 0.08 and is lower
  // further forward. Copper takes the part below, sage the part above.
  shape += Armour(Block({{-0.03f, 1.0f, 0.075f},
                         {0.03f, 1.0f, 0.075f},
                         {-0.034f, 0.955f, 0.096f},
                         {0.034f, 0.955f, 0.096f},
                         {-0.015f, 0.84f, 0.066f},
                         {0.015f, 0.84f, 0.066f},
                         {-0.025f, 0.95f, 0.02f},
                         {0.025f, 0.95f, 0.02f},
                         {0, 0.84f, 0.02f}}),
                  {0, 0.94f, 0.08f}, {0, 1, 0.2f}, COPPER, SAGE, 0.0045f);
  // The knobs sit at the height of HIP but 0.01 further in, and at radius 0.052 they still reach
  // around that joint. Mirroring gives the left one.
  return shape + (Knob({0.088f, 0.885f, 0}, 0.052f)).WithMirrored();
}

// The hinge is the origin and the plate hangs down to minus height. Here top and bottom are half
// widths: a top of 0.1 gives an upper edge 0.2 wide. A positive lean, in degrees, swings the lower
// edge backwards.
Shape SkirtPlate(float top, float bottom, float height, float lean) {
  // Sizes are taken as shares of the arguments, so one outline serves plates of different lengths.
  // The plate is widest and deepest at 55 percent of its height.
  const Block plate({{-top, 0, 0.016f},
                     {top, 0, 0.016f},
                     {-top, 0, -0.008f},
                     {top, 0, -0.008f},
                     {-top * 1.08f, -height * 0.55f, 0.026f},
                     {top * 1.08f, -height * 0.55f, 0.026f},
                     {-bottom, -height, 0.014f},
                     {bottom, -height, 0.014f},
                     {-bottom, -height, -0.006f},
                     {bottom, -height, -0.006f}});
  // The lowest fifth is sand: with a height of 0.2 the border is at -0.16. The grey panel takes
  // full sizes, not halves, and there covers -0.042 to -0.102. The lean comes last so that both
  // pieces turn about the hinge together.
  return (Armour(plate, {0, -height * 0.8f, 0}, {0, 1, 0}, SAND, SAGE) +
          Box({top * 0.9f, height * 0.3f, 0.012f}, 0.003f).Moved({0, -height * 0.36f, 0.022f}).Colored(GREY))
      .Turned({lean, 0, 0});
}

}  // namespace sculptor::gran_dol
