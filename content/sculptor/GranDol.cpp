// Gran_dol: a tall machine in knight's armour, with broad shoulders and a rack of blades that can float.
#include "content/sculptor/Field.h"
#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor {

namespace {

constexpr Color SAGE = Hex(0x2F6E5B);
constexpr Color SAND = Hex(0xE8DFCB);
constexpr Color COPPER = Hex(0xCE7440);
constexpr Color BRASS = Hex(0xDDB262);
constexpr Color GREY = Hex(0xA9B0B5);
constexpr Color FRAME = Hex(0x43474F);
constexpr Color AMBER = Hex(0xFFDD96);

const Finish EYE{"Eye", 0.6f, 0, Hex(0xE08A1E)};

// Lacquer on what is coloured, polished metal on the fittings, dull steel below.
const Finish LACQUER{"Lacquer", 0.85f, 0.6f};
const Finish ENAMEL{"Enamel", 0.75f, 0.1f};
const Finish POLISHED{"Polished", 0.85f, 1};
const Finish STEEL{"Steel", 0.5f, 0.8f};
const Finish& FinishOf(Color color) {
  return color == SAGE ? LACQUER : color == SAND ? ENAMEL : color == FRAME ? STEEL : POLISHED;
}

using Cuts = std::vector<std::pair<Vec3, Vec3>>;

Shape Armour(const Block& block, Color color, float bevel = 0.006f) {
  return block.Beveled(bevel).Tinted(color).In(FinishOf(color));
}
Shape Armour(const Block& block, Color color, const Cuts& lines, float bevel = 0.0045f) {
  return block.Panels(lines, bevel).Tinted(color).In(FinishOf(color));
}
// Two colours, with a panel line between them: `below` lies against the normal.
Shape Armour(const Block& block, Vec3 point, Vec3 normal, Color below, Color above, float bevel = 0.005f) {
  const auto [first, second] = block.Cut(point, normal);
  return first.Beveled(bevel).Tinted(below).In(FinishOf(below)) +
         second.Beveled(bevel).Tinted(above).In(FinishOf(above));
}
Shape Axle(Vec3 place, float radius, float width) {  // from side to side
  return (Cylinder(radius, width, 0.006f, 20).Colored(FRAME) +
          Cylinder(radius * 0.62f, width + 0.008f, 0.004f, 18).Colored(GREY))
      .Turned({0, 0, 90})
      .Moved(place)
      .In(POLISHED);
}
Shape Knob(Vec3 place, float radius) {
  return Ball(Vec3(radius), 18).Moved(place).Colored(FRAME).In(POLISHED);
}
// Slots in a dark frame that face forward.
Shape Vent(Vec3 place, Vec2 size, int count, Color color) {
  Shape vent = Box({size.x, size.y, 0.016f}, 0.003f).Colored(FRAME);
  const float step = size.y * 0.84f / static_cast<float>(count);
  for (int i = 0; i < count; ++i)
    vent += Box({size.x * 0.86f, step * 0.6f, 0.012f}, 0.002f)
                .Turned({35, 0, 0})
                .Moved({0, (static_cast<float>(i) + 0.5f) * step - size.y * 0.42f, 0.008f})
                .Colored(color);
  return vent.Moved(place);
}

// ---- Head -----------------------------------------------------------------------------------

Shape Head() {
  // A rounded helmet with a ridge, open in front.
  Shape head = Ball({0.06f, 0.066f, 0.072f}, 28).Moved({0, 1.54f, -0.004f}).Colored(SAGE).In(LACQUER);
  head = head.Painted(
      [](Vec3 p) {
        return std::max({p.y - 1.562f, 0.012f - p.z, std::abs(p.x) - 0.052f});
      },
      FRAME, MATT);
  head = head.Lined([](Vec3 p) { return p.z + 0.022f; }, 0.002f, FRAME);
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
  const Shape brow = Armour(Block({{0, 1.548f, 0.086f},
                                   {0, 1.562f, 0.076f},
                                   {0, 1.552f, 0.05f},
                                   {0.056f, 1.563f, 0.03f},
                                   {0.058f, 1.575f, 0.024f},
                                   {0.05f, 1.562f, 0.01f}}),
                            COPPER, 0.0025f);
  const Shape ear =
      Cylinder(0.024f, 0.018f, 0.005f, 22).Turned({0, 0, 90}).Moved({0.061f, 1.535f, 0}).Colored(SAND) +
      Cylinder(0.012f, 0.024f, 0.004f, 16)
          .Turned({0, 0, 90})
          .Moved({0.062f, 1.535f, 0})
          .Colored(COPPER)
          .In(POLISHED);
  return head + (eye + brow + ear).WithMirrored();
}

Shape CrestPlume() {  // a comb of blades along the ridge
  Shape plume;
  for (int i = 0; i < 6; ++i) {
    const float part = static_cast<float>(i) / 5;
    const float length = 0.095f - 0.05f * std::abs(part - 0.35f);
    const Block blade = Block::Plate(
        {{-0.011f, 0}, {0.011f, 0}, {0.016f, length * 0.7f}, {-0.002f, length}, {-0.014f, length * 0.65f}},
        0.009f, 0.7f);
    plume += Armour(blade.Turned({0, 90, 0})
                        .Turned({18 - 98 * part, 0, 0})
                        .Moved({0, 1.608f - 0.05f * part * part, 0.028f - 0.094f * part}),
                    i % 2 == 0 ? COPPER : BRASS, 0.002f);
  }
  return plume;
}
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

Shape Larger(const Shape& head) {
  const Vec3 place(0, 1.474f, 0);
  return head.Moved(-place).Scaled(1.95f).Moved(place);
}

// ---- Trunk ----------------------------------------------------------------------------------

Shape Chest() {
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
  const Shape plate =
      Armour(breast, SAGE, {{{0, 1.312f, 0.15f}, {0.12f, 1, 0.35f}}, {{0.12f, 0, 0}, {1, 0.25f, 0}}});
  const Shape vent =
      Vent({0, 0, 0}, {0.064f, 0.04f}, 3, BRASS).Turned({12, 24, 0}).Moved({0.094f, 1.205f, 0.108f});
  const Shape mount = Axle({0.192f, 1.33f, 0}, 0.046f, 0.06f);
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
            return c.position.y > 0.02f && std::hypot(c.position.x, c.position.z) < 0.026f && c.normal.y < 0
                       ? BRASS
                       : FRAME;
          })
          .In(POLISHED);
  return shape + nozzle.Turned({38, 0, 0}).Moved({0.045f, 1.19f, -0.145f}).WithMirrored();
}

Shape Waist() {
  Shape shape = Armour(Block::Taper({0.15f, 0.115f}, {0.165f, 0.12f}, 0.15f).Moved({0, 1.07f, 0}), FRAME,
                       {{{0, 1.04f, 0}, {0, 1, 0}}, {{0, 1.09f, 0}, {0, 1, 0}}}, 0.008f)
                    .In(POLISHED);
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
  return shape + (Knob({0.088f, 0.885f, 0}, 0.052f)).WithMirrored();
}

// A hanging plate around its hinge, facing forward.
Shape SkirtPlate(float top, float bottom, float height, float lean) {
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
  return (Armour(plate, {0, -height * 0.8f, 0}, {0, 1, 0}, SAND, SAGE) +
          Box({top * 0.9f, height * 0.3f, 0.012f}, 0.003f).Moved({0, -height * 0.36f, 0.022f}).Colored(GREY))
      .Turned({lean, 0, 0});
}

// Around an upright line.
Shape Thicker(const Shape& shape, Vec3 place) {
  return shape.Moved(-place).Scaled({1.2f, 1, 1.2f}).Moved(place);
}

// ---- Limbs, all on the right ----------------------------------------------------------------

constexpr Vec3 SHOULDER{0.232f, 1.33f, 0};
constexpr Vec3 ELBOW{0.268f, 1.11f, -0.004f};
constexpr Vec3 WRIST{0.286f, 0.885f, 0.004f};
constexpr Vec3 HIP{0.098f, 0.885f, 0};
constexpr Vec3 KNEE{0.118f, 0.5f, 0};
constexpr Vec3 ANKLE{0.13f, 0.115f, -0.012f};

// Three curved plates that overlap like a lobster's.
Shape Pauldron() {
  Shape shape;
  const auto add = [&](float from, float to, float half, float radius, Color color) {
    // The panel's x runs from front to back, its y from the outside up.
    const float length = 0.2f;
    const auto onto = [=](Vec3 p) {
      const float down = glm::radians(glm::mix(to, from, p.y / length + 0.5f));
      const float along = glm::radians(p.x / length * 2 * half);
      const float out = radius + p.z;
      return Vec3(0.285f, 1.33f, 0) + Vec3(std::sin(down) * std::cos(along) * 1.05f,
                                           std::cos(down) * std::cos(along), -std::sin(along) * 1.08f) *
                                          out;
    };
    shape += Panel({length, length, 0.013f}, 14, 6)
                 .Colored(color)
                 .In(FinishOf(color))
                 .Painted([=](Vec3 p) { return p.y + length * 0.39f; }, COPPER, POLISHED)
                 .Bent(onto);
  };
  add(72, 118, 76, 0.122f, SAGE);
  add(34, 84, 80, 0.131f, SAGE);
  add(-62, 46, 84, 0.14f, SAND);
  for (const float side : {-1.0f, 1.0f})
    shape +=
        Ball({0.009f, 0.007f, 0.009f}, 12).Moved({0.318f, 1.454f, side * 0.074f}).Colored(BRASS).In(POLISHED);
  return shape;
}

Shape UpperArm() {
  const Vec3 way = glm::normalize(ELBOW - SHOULDER);
  Shape shape = Knob(SHOULDER, 0.05f) + Cylinder(0.03f, 0.2f, 0.004f, 16)
                                            .Moved({0, 0.1f, 0})
                                            .Aimed(SHOULDER, ELBOW)
                                            .Colored(FRAME)
                                            .In(POLISHED);
  shape += Armour(Block::Taper({0.076f, 0.09f}, {0.084f, 0.094f}, 0.11f).Moved({0, 0.118f, 0}), SAND,
                  {{{0, 0.09f, 0}, {0, 1, 0}}})
               .Aimed(SHOULDER, SHOULDER + way);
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
  Shape shape = Armour(main, SAGE, {{{0, -0.155f, 0}, {0, 1, 0}}});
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
  shape += Cylinder(0.03f, 0.05f, 0.004f, 18).Moved({0, -0.205f, 0}).Colored(FRAME).In(POLISHED);
  return shape.Moved(ELBOW + Vec3(0.004f, 0, 0)).Bent([](Vec3 p) {
    return p + Vec3(1, 0, 0) * ((ELBOW.y - p.y) * 0.06f);
  });
}

constexpr Vec3 PALM = WRIST + Vec3(0.002f, -0.04f, 0);
constexpr Vec3 KNUCKLES = PALM + Vec3(0.008f, -0.03f, 0);
constexpr Vec3 FINGER_JOINT = KNUCKLES + Vec3(0, -0.03f, 0);

Shape Hand() {
  return Knob(WRIST, 0.022f) +
         Armour(Block::Taper({0.036f, 0.082f}, {0.032f, 0.06f}, 0.06f).Moved(PALM), FRAME, 0.006f) +
         Armour(Block::Taper({0.014f, 0.078f}, {0.012f, 0.058f}, 0.05f).Moved(PALM + Vec3(0.022f, 0.002f, 0)),
                SAGE, 0.004f);
}
Shape FingerRow(Vec3 place, float length) {
  Shape shape;
  for (int i = 0; i < 4; ++i)
    shape += Box({0.021f, length, 0.018f}, 0.0035f)
                 .Moved(place + Vec3(0, -length / 2 + 0.003f, -0.0295f + 0.0197f * static_cast<float>(i)));
  return shape.Colored(FRAME);
}
Shape Thumb() {
  return Armour(Block::Taper({0.018f, 0.018f}, {0.022f, 0.022f}, 0.05f)
                    .Turned({-30, 0, -12})
                    .Moved(PALM + Vec3(-0.012f, -0.016f, 0.048f)),
                FRAME, 0.004f);
}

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
  Shape shape = Armour(main, SAND, {{{0, 0.615f, 0}, {0, 1, 0.15f}}, {{0, 0.78f, 0}, {0.25f, 1, 0}}});
  shape += Armour(Block::Box({0.014f, 0.11f, 0.05f}).Moved({0.152f, 0.7f, 0}), SAGE, 0.004f);
  shape = shape.Moved({0.012f, 0, 0});
  return shape + Axle(KNEE, 0.05f, 0.104f) +
         Box({0.06f, 0.1f, 0.07f}, 0.006f).Moved(KNEE + Vec3(0, 0.03f, 0)).Colored(FRAME);
}

Shape Shin() {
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
  shape += Armour(front, SAGE, {{{0, 0.205f, 0}, {0, 1, 0.3f}}});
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
  shape += Vent({0, 0, 0}, {0.06f, 0.05f}, 3, GREY).Turned({-20, 180, 0}).Moved({x, 0.262f, -0.098f});
  return shape + Knob(ANKLE, 0.036f);
}

constexpr Vec3 TOE{0.134f, 0.03f, 0.06f};

Shape Foot() {
  const float x = ANKLE.x + 0.004f;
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
Shape Toe() {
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

// ---- Parts ----------------------------------------------------------------------------------

Shape LongBlade() {
  const Block edge({{0, 0.1f, 0.045f},
                    {0, 0.1f, -0.04f},
                    {0.009f, 0.12f, 0},
                    {-0.009f, 0.12f, 0},
                    {0, 0.92f, 0.05f},
                    {0, 1.06f, -0.03f},
                    {0.007f, 0.93f, 0},
                    {-0.007f, 0.93f, 0}});
  Shape shape = Armour(edge, GREY, 0.0015f).In(POLISHED);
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
  return shape + Cylinder(0.0135f, 0.22f, 0.003f, 12).Moved({0, -0.035f, 0}).Colored(FRAME) +
         Cylinder(0.02f, 0.03f, 0.006f, 14).Moved({0, -0.15f, 0}).Colored(BRASS).In(POLISHED);
}

Shape Rifle() {  // its barrel points along +y of the grip, as blades do; the grip stands across
  Shape shape = Armour(Block({{0.02f, -0.08f, 0.035f},
                              {-0.02f, -0.08f, 0.035f},
                              {0.022f, -0.08f, 0.09f},
                              {-0.022f, -0.08f, 0.09f},
                              {0.022f, 0.2f, 0.04f},
                              {-0.022f, 0.2f, 0.04f},
                              {0.018f, 0.22f, 0.09f},
                              {-0.018f, 0.22f, 0.09f}}),
                       SAND, {{{0, 0.05f, 0}, {0, 1, 0}}, {{0, 0.13f, 0}, {0, 1, 0}}});
  shape += Armour(Block::Taper({0.034f, 0.05f}, {0.028f, 0.036f}, 0.16f).Moved({0, -0.155f, 0.062f}), SAGE,
                  0.005f);
  shape += (Cylinder(0.0115f, 0.3f, 0.003f, 14).Moved({0, 0.35f, 0.066f}) +
            Cylinder(0.018f, 0.06f, 0.005f, 14).Moved({0, 0.49f, 0.066f}))
               .Colored(FRAME)
               .In(POLISHED);
  shape += Cylinder(0.018f, 0.1f, 0.005f, 16).Moved({0, 0.04f, 0.112f}).Colored(SAGE) +
           Cylinder(0.013f, 0.006f, 0.002f, 14).Moved({0, 0.091f, 0.112f}).Colored(AMBER).In(EYE);
  shape +=
      Armour(Block::Box({0.022f, 0.03f, 0.1f}).Turned({14, 0, 0}).Moved({0, 0.0f, -0.002f}), FRAME, 0.004f);
  return shape.Turned({0, 180, 0});  // the hand is below it
}

Shape Shield() {  // faces right, its middle at the forearm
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
  const auto [low, high] = main.Cut({0, -0.12f, 0}, {0, 1, 0});
  Shape shape =
      Armour(high, SAGE, {{{0, 0, 0.058f}, {0, 0.2f, 1}}, {{0, 0, -0.058f}, {0, -0.2f, 1}}}, 0.005f) +
      Armour(low, SAND, 0.005f);
  shape += Armour(Block({{0.056f, 0.09f, 0},
                         {0.058f, 0.02f, 0.03f},
                         {0.058f, 0.02f, -0.03f},
                         {0.06f, -0.09f, 0},
                         {0.03f, 0.0f, 0}}),
                  COPPER, 0.003f);
  return shape + Box({0.05f, 0.05f, 0.05f}, 0.006f).Colored(FRAME);
}

// One of the floating blades: it points up from its root.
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
  const auto [low, high] = blade.Cut({0, 0.17f, 0}, {0.35f, 1, 0});
  return Armour(low, SAGE, {{{0, 0.07f, 0}, {-0.35f, 1, 0}}}, 0.003f) + Armour(high, SAND, 0.002f) +
         Armour(Block::Plate({{-0.008f, 0.1f}, {0.008f, 0.1f}, {0.006f, 0.22f}, {-0.003f, 0.25f}}, 0.03f),
                AMBER, 0.002f)
             .In(EYE) +
         Cylinder(0.013f, 0.03f, 0.004f, 14).Colored(FRAME).In(POLISHED);
}

// ---- All together ---------------------------------------------------------------------------

Vec3 Across(Vec3 place) {
  return {-place.x, place.y, place.z};
}

void AddBones(Figure& figure) {
  figure.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  figure.Bone("Hips", "Root", {0, 0.94f, 0}, BallJoint("LOWER", "ANY", 0, 0));
  figure.Bone("Waist", "Hips", {0, 1.0f, 0}, HingeJoint("UPPER", 'y', -60, 60, 11));
  figure.Bone("Chest", "Waist", {0, 1.13f, 0}, Top(BallJoint("UPPER", "ROT", 25, 40)));
  figure.Bone("Neck", "Chest", {0, 1.4f, -0.005f}, BallJoint("HEAD", "ROT", 25, 40, 11));
  figure.Bone("Head", "Neck", {0, 1.46f, 0}, BallJoint("HEAD", "ANY", 35, 80));
  const auto both = [&](const std::string& name, const std::string& parent, Vec3 place, Joint joint,
                        const std::string& area = "") {
    for (const char* side : {"R_", "L_"}) {
      if (!area.empty()) joint.area = side + area;
      const bool is_pair = parent != "Chest" && parent != "Hips";
      const bool is_right = side[0] == 'R';
      figure.Bone(side + name, is_pair ? side + parent : parent, is_right ? place : Across(place),
                  is_right ? joint : Mirrored(joint));
    }
  };
  both("Arm", "Chest", SHOULDER, Top(BallJoint("", "ANY", 170, 180)), "ARM");
  both("Pauldron", "Chest", {0.215f, 1.4f, 0}, HingeJoint("", 'z', -30, 70, 11), "ARM");
  both("Elbow", "Arm", ELBOW, Reversed(HingeJoint("", 'x', 0, 140)), "ARM");
  both("Hand", "Elbow", WRIST, BallJoint("", "ANY", 80, 180), "HAND");
  both("Thumb", "Hand", PALM + Vec3(-0.004f, 0.006f, 0.038f), BallJoint("", "ROT", 60, 60, 12), "HAND");
  both("Fingers", "Hand", KNUCKLES, Reversed(HingeJoint("", 'z', -10, 100, 11)), "HAND");
  both("FingerTips", "Fingers", FINGER_JOINT, Reversed(HingeJoint("", 'z', -10, 110, 12)), "HAND");
  both("Thigh", "Hips", HIP, Top(BallJoint("", "ANY", 115, 90)), "LEG");
  both("Knee", "Thigh", KNEE, HingeJoint("", 'x', 0, 135), "LEG");
  both("Foot", "Knee", ANKLE, BallJoint("", "ANY", 60, 60), "FOOT");
  both("Toe", "Foot", TOE, HingeJoint("", 'x', -50, 20, 12), "FOOT");
  both("SkirtFront", "Hips", {0.064f, 0.985f, 0.07f}, HingeJoint("LOWER", 'x', -100, 10, 12));
  both("SkirtSide", "Hips", {0.112f, 0.985f, 0}, HingeJoint("LOWER", 'z', -15, 90, 12));
  both("SkirtBack", "Hips", {0.05f, 0.985f, -0.07f}, HingeJoint("LOWER", 'x', -10, 80, 12));
}

void WritePoses(const Figure& figure, const std::filesystem::path& package);
void WriteFloatingPoses(const Figure& figure, const std::filesystem::path& package);

void MakeGranDol(const std::filesystem::path& package) {
  Figure figure("Gran_dol");
  AddBones(figure);
  const auto both = [&](const std::string& bone, const Shape& shape) {
    figure.Section("R_" + bone, shape);
    figure.Section("L_" + bone, shape.Mirrored());
  };
  figure.Section("Head", Larger(Head()));
  figure.Swap("Crest", "Crest_plume", "Head", Larger(CrestPlume()));
  figure.Swap("Crest", "Crest_horns", "Head", Larger(CrestHorns()));
  figure.Section("Neck", (Cylinder(0.032f, 0.1f, 0.004f, 18).Moved({0, 1.42f, -0.005f}) +
                          Cylinder(0.04f, 0.02f, 0.005f, 18).Moved({0, 1.41f, -0.005f}))
                             .Colored(FRAME)
                             .In(POLISHED));
  figure.Section("Chest", Chest());
  figure.Section("Waist", Waist());
  figure.Section("Hips", Hips());
  both("SkirtFront", SkirtPlate(0.034f, 0.028f, 0.165f, -9).Moved({0.066f, 0.985f, 0.076f}));
  both("SkirtSide", SkirtPlate(0.048f, 0.032f, 0.19f, -10).Turned({0, 90, 0}).Moved({0.116f, 0.985f, 0}));
  both("SkirtBack",
       SkirtPlate(0.042f, 0.034f, 0.16f, -12).Turned({0, 180, 0}).Moved({0.05f, 0.985f, -0.074f}));
  both("Arm", Thicker(UpperArm(), SHOULDER));
  both("Pauldron", Pauldron());
  both("Elbow", Thicker(Forearm(), ELBOW));
  both("Hand", Hand());
  both("Thumb", Thumb());
  both("Fingers", FingerRow(KNUCKLES, 0.032f));
  both("FingerTips", FingerRow(FINGER_JOINT, 0.03f));
  both("Thigh", Thicker(Thigh(), HIP));
  both("Knee", Thicker(Shin(), KNEE));
  both("Foot", Thicker(Foot(), ANKLE));
  both("Toe", Thicker(Toe(), ANKLE));

  for (const std::string side : {"R", "L"}) {
    const auto place = [&](Vec3 right) { return side == "R" ? right : Across(right); };
    figure.Point(side + "_Hand", side + "_Hand", place(PALM + Vec3(-0.026f, -0.026f, 0)), {90, 0, 0});
    figure.Point(side + "_Forearm", side + "_Elbow", place(ELBOW + Vec3(0.075f, -0.16f, 0)),
                 {0, side == "R" ? 0.0f : 180.0f, 0});
  }
  figure.Point("Back", "Chest", {0, 1.33f, -0.155f});
  figure.Part("Blade", "Long_blade", {"R_Hand", "L_Hand"}, LongBlade());
  figure.Part("Rifle", "Beam_rifle", {"R_Hand", "L_Hand"}, Rifle());
  figure.Part("Shield", "Tower_shield", {"L_Forearm", "R_Forearm"}, Shield());

  // Six blades: in a rack on the back, or each floating by itself.
  const Shape rack = Armour(Block({{-0.06f, 0.035f, 0},
                                   {0.06f, 0.035f, 0},
                                   {-0.06f, -0.05f, 0},
                                   {0.06f, -0.05f, 0},
                                   {-0.1f, 0.02f, -0.05f},
                                   {0.1f, 0.02f, -0.05f},
                                   {-0.07f, -0.04f, -0.05f},
                                   {0.07f, -0.04f, -0.05f}}),
                            SAND, 0.006f);
  Node& racked = figure.Part("Wings", "Wing_rack", {"Back"}, rack);
  Node& floating = figure.Part("Wings", "Wing_float", {},  // they follow a beacon
                               Ring(0.05f, 0.008f, 28).Turned({90, 0, 0}).Colored(BRASS).In(POLISHED) +
                                   Ball(Vec3(0.024f), 18).Colored(AMBER).In(EYE));
  for (int i = 0; i < 6; ++i) {
    const float side = i < 3 ? 1 : -1;
    const int row = i % 3;
    const Vec3 place(side * (0.075f + 0.012f * static_cast<float>(row)),
                     0.01f - 0.022f * static_cast<float>(row), -0.05f - 0.012f * static_cast<float>(row));
    const float lean = -side * (38 + 34 * static_cast<float>(row));
    const std::string name = "Blade_" + std::to_string(i + 1);
    figure.PartBone(racked, name, place, FloatBlade().Moved({0, 0.03f, 0}).Turned({0, 0, lean}).Moved(place));
    figure.PartBone(floating, name, place, FloatBlade().Moved(place));
  }
  figure.Float("Wing_float");

  figure.Arrange("Shoulders", "Shoulders_down", {{"R_Pauldron", Vec3(0)}, {"L_Pauldron", Vec3(0)}});
  figure.Arrange("Shoulders", "Shoulders_up", {{"R_Pauldron", {0, 0, 24}}, {"L_Pauldron", {0, 0, -24}}});
  figure.Write(package);
  WritePoses(figure, package);
  WriteFloatingPoses(figure, package);
}

// Closes a hand: all the way around a grip, or to a fist.
Pose& Grip(Pose& pose, const std::string& side, float amount = 1) {
  const float way = (side == "R_" ? -1 : 1) * amount;
  return pose.Turn(side + "Fingers", {0, 0, way * 80})
      .Turn(side + "FingerTips", {0, 0, way * 88})
      .Turn(side + "Thumb", {-10, 0, way * 42});
}

// Sets the feet on the ground, with the toes turned by an angle.
Pose& Step(Pose& pose, const std::string& side, Vec3 place, float angle) {
  const float out = side == "R_" ? 0.35f : -0.35f;
  return pose
      .Reach(side + "Thigh", side + "Knee", side + "Foot", place + Vec3(0, 0.115f, 0),
             {out + std::sin(glm::radians(angle)), 0, 1})
      .Level(side + "Foot", {0, angle, 0});
}

using Blades = std::map<std::string, std::pair<Vec3, Vec3>>;  // where each is, and how it is turned

Blades BladeFan() {  // a half circle
  Blades blades;
  for (int i = 0; i < 6; ++i) {
    const float angle = (i < 3 ? 1.0f : -1.0f) * (20 + 36 * static_cast<float>(i % 3));
    const float turn = glm::radians(angle);
    blades["Blade_" + std::to_string(i + 1)] = {
        Vec3(std::sin(turn) * 0.52f, std::cos(turn) * 0.5f, 0.02f * static_cast<float>(i % 3)),
        {0, 0, -angle}};
  }
  return blades;
}

void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  stand.Move({0, -0.03f, 0}).Turn("Hips", {0, 8, 0}).Turn("Chest", {-4, -8, 0}).Turn("Head", {2, -10, 0});
  Step(Step(stand, "R_", {0.19f, 0, -0.06f}, 24), "L_", {-0.19f, 0, 0.07f}, -14);
  stand.TurnBoth("Arm", {4, 0, 17}).TurnBoth("Elbow", {-24, 0, 0}).TurnBoth("Hand", {0, 0, -6});
  Grip(Grip(stand, "R_", 0.7f), "L_", 0.7f)
      .TurnBoth("SkirtFront", {-8, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 10})
      .Write(package);

  Pose guard(figure, "Pose1");  // both hands on the blade, its tip on the ground
  guard.Turn("Chest", {4, 0, 0}).Turn("Head", {6, 0, 0}).Move({0, -0.02f, 0});
  Step(Step(guard, "R_", {0.17f, 0, 0}, 16), "L_", {-0.17f, 0, 0}, -16);
  guard.Reach("R_Arm", "R_Elbow", "R_Hand", {0.035f, 1.125f, 0.275f}, {1, -0.5f, 0})
      .Level("R_Hand", {-75, -35, 0})
      .Put("Long_blade", "R_Hand", {180, 0, 0});
  guard.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.055f, 1.2f, 0.25f}, {-1, -0.5f, 0})
      .Level("L_Hand", {-75, 35, 0});
  Grip(Grip(guard, "R_"), "L_").TurnBoth("SkirtSide", {0, 0, 8}).Write(package);

  Pose strike(figure, "Pose2");
  strike.Move({0, -0.2f, 0}).Turn("Hips", {10, -28, 0}).Turn("Chest", {6, -14, 0}).Turn("Head", {-8, 36, 0});
  Step(Step(strike, "R_", {0.2f, 0, -0.36f}, 42), "L_", {-0.16f, 0, 0.34f}, -6);
  strike.Reach("R_Arm", "R_Elbow", "R_Hand", {0.42f, 1.36f, -0.06f}, {1, -0.6f, -0.4f})
      .Level("R_Hand", {-118, 20, 0})
      .Put("Long_blade", "R_Hand");
  strike.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.3f, 1.0f, 0.42f}, {-1, -0.6f, -0.3f})
      .Put("Tower_shield", "L_Forearm");
  Grip(Grip(strike, "R_"), "L_")
      .Turn("L_SkirtFront", {-58, 0, 0})
      .Turn("R_SkirtBack", {26, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 22})
      .Use("Shoulders_up")
      .Write(package);

  Pose aim(figure, "Pose3");
  aim.Move({0, -0.06f, 0}).Turn("Hips", {0, -32, 0}).Turn("Chest", {0, -14, 0}).Turn("Head", {4, 44, 0});
  Step(Step(aim, "R_", {0.2f, 0, -0.16f}, 38), "L_", {-0.18f, 0, 0.16f}, -8);
  aim.Reach("R_Arm", "R_Elbow", "R_Hand", {0.15f, 1.27f, 0.36f}, {1, -0.8f, 0})
      .Level("R_Hand", {-90, 0, 0})
      .Put("Beam_rifle", "R_Hand", {90, 0, 0});
  aim.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.36f, 0.95f, 0.1f}, {-1, 0, -0.6f})
      .Put("Tower_shield", "L_Forearm");
  Grip(Grip(aim, "R_"), "L_")
      .Turn("L_SkirtFront", {-20, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 14})
      .Write(package);

  Pose fly(figure, "Pose4");
  fly.Turn("Hips", {34, -12, 0}).Turn("Chest", {-8, 0, 0}).Turn("Head", {-24, 6, 0}).Put("Wing_rack", "Back");
  fly.Turn("R_Thigh", {-52, 0, 6})
      .Turn("R_Knee", {88, 0, 0})
      .Turn("R_Foot", {30, 0, 0})
      .Turn("L_Thigh", {12, 0, -6})
      .Turn("L_Knee", {24, 0, 0})
      .Turn("L_Foot", {36, 0, 0});
  fly.Turn("R_Arm", {30, 0, 34}).Turn("L_Arm", {24, 0, -40}).TurnBoth("Elbow", {-34, 0, 0});
  Grip(Grip(fly, "R_"), "L_")
      .Turn("R_SkirtFront", {-50, 0, 0})
      .TurnBoth("SkirtBack", {22, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 22})
      .Use("Shoulders_up")
      .Stand(0.25f)
      .Write(package);

  Pose command(figure, "Pose5");  // the blades hover in a half circle behind
  command.Move({0, -0.05f, 0})
      .Turn("Hips", {0, -18, 0})
      .Turn("Chest", {-4, -6, 0})
      .Turn("Head", {0, 22, 0})
      .Show("Crest_horns");
  Step(Step(command, "R_", {0.2f, 0, -0.12f}, 30), "L_", {-0.19f, 0, 0.12f}, -10);
  command.Reach("R_Arm", "R_Elbow", "R_Hand", {0.3f, 1.34f, 0.4f}, {1, -0.8f, 0})
      .Turn("R_Hand", {8, 0, 0})
      .Turn("R_Thumb", {0, 0, -20});
  command.Turn("L_Arm", {12, 0, -22}).Turn("L_Elbow", {-42, 0, 0}).TurnBoth("SkirtSide", {0, 0, 12});
  Grip(command, "L_").PutFree("Wing_float", {0, 1.3f, -0.34f}, Vec3(0), BladeFan()).Write(package);
}

// How the blades float by themselves, whatever the pose.
void WriteFloatingPoses(const Figure& figure, const std::filesystem::path& package) {
  const auto blades = [](const std::function<std::pair<Vec3, Vec3>(float side, float row)>& place) {
    Blades result;
    for (int i = 0; i < 6; ++i)
      result["Blade_" + std::to_string(i + 1)] = place(i < 3 ? 1.0f : -1.0f, static_cast<float>(i % 3));
    return result;
  };
  Pose(figure, "Funnel0").PutFree("Wing_float", {0, 1.3f, -0.4f}, Vec3(0), BladeFan()).WriteFloating(package);
  // Over the shoulders, all pointing ahead.
  Pose(figure, "Funnel1")
      .PutFree("Wing_float", {0, 1.25f, -0.45f}, Vec3(0), blades([](float side, float row) {
                 return std::pair(Vec3(side * (0.5f + 0.2f * row), 0.6f - 0.16f * row, 0.1f - 0.08f * row),
                                  Vec3(90, 0, 0));
               }))
      .WriteFloating(package);
  // A ring around the figure, points down.
  Pose(figure, "Funnel2")
      .PutFree("Wing_float", {0, 1.2f, -0.8f}, Vec3(0), blades([](float side, float row) {
                 const float angle = side * (30 + 60 * row), turn = glm::radians(angle);
                 return std::pair(Vec3(std::sin(turn) * 0.95f, 0, 0.8f - std::cos(turn) * 0.95f),
                                  Vec3(0, angle, 180));
               }))
      .WriteFloating(package);
}

const Adds GRAN_DOL("Gran_dol", &MakeGranDol);

}  // namespace

}  // namespace sculptor
