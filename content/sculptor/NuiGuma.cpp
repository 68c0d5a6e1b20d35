// Nui_guma: a plush bear who has been mended so often that hardly two of his pieces are of one cloth.
#include "content/sculptor/NuiGuma.h"

#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::nui_guma {

namespace {

constexpr Color FUR = Hex(0xB97C4C);
constexpr Color FUR_WORN = Hex(0xE6B783);
constexpr Color CREAM = Hex(0xF3DFBD);
constexpr Color DENIM = Hex(0x5B83B4);
constexpr Color DENIM_DARK = Hex(0x3F6391);
constexpr Color RED = Hex(0xD2503F);
constexpr Color THREAD = Hex(0x5A3520);
constexpr Color WHITE_THREAD = Hex(0xFFF6E2);
constexpr Color TEAL = Hex(0x2E8C88);
constexpr Color YELLOW = Hex(0xFFC93C);
constexpr Color WOOD = Hex(0x9A5B33);
constexpr Color DARK = Hex(0x2B1C1A);

const Finish PLUSH{"Plush", 0.06f};
// Limbs and trunk move away from each other, and would take their shade along.
const Finish LIMB{.name = "Limb", .gloss = 0.06f, .shade = 0.12f};
const Finish TRUNK{.name = "Trunk", .gloss = 0.06f, .shade = 0.4f};
const Finish YARN{.name = "Yarn", .gloss = 0.16f, .shade = 0.4f};
const Finish BUTTON{.name = "Button", .gloss = 0.8f, .shade = 0.5f};

// ---- Sewing ---------------------------------------------------------------------------------

// Where cloth lies: what is made flat around the origin, facing forward, comes to lie on a soft form there.
struct Place {
  // Throughout these functions a Where counts as inside at a point where it returns less than
  // zero. Laid searches for the surface by that sign alone, so the values need not be true
  // distances.
  Where form;
  Vec3 middle;  // inside the form
  // Need not have length 1, since Laid normalizes it, but it must not be zero.
  Vec3 out;
  // Degrees around the cloth's own z, applied while it is still flat.
  float roll = 0;
};
// Each point's x and y are steps along the plane through middle, and a ray from there along out
// finds the surface. The point's z then becomes height along the surface normal. So the cloth must
// fit within the outline of the form as seen along out: where no probe lands inside, the point
// stays on the plane through middle.
Shape Laid(const Shape& flat, const Place& place) {
  const Vec3 out = glm::normalize(place.out);
  // Near the poles (0, 1, 0) is almost parallel to out and their cross product almost vanishes, so
  // another axis steps in. Its sign follows out.y, so that side still comes out as +x for both
  // straight up and straight down. For out = (0, 0, 1) side is +x and up is +y, which leaves a
  // drawing as it was.
  const Vec3 side =
      glm::normalize(glm::cross(std::abs(out.y) > 0.95f ? Vec3(0, 0, -out.y) : Vec3(0, 1, 0), out));
  const Vec3 up = glm::cross(out, side);
  return flat.Turned({0, 0, place.roll}).Bent([=](Vec3 p) {
    const auto at = [&](float x, float y) {
      const Vec3 start = place.middle + side * x + up * y;
      float inside = 0, outside = 0.3f;
      // Fifteen halvings of 0.3 leave an error of about 0.00001. The form must end within 0.3 of
      // the plane along out, or the search stops at that bound instead of at the surface.
      for (int i = 0; i < 15; ++i) {
        const float half = (inside + outside) / 2;
        (place.form(start + out * half) < 0 ? inside : outside) = half;
      }
      return start + out * inside;
    };
    // The normal comes from two neighbouring surface points. The step has to stay far larger than
    // the error of the search in at(), or that error would tilt the normals and roughen whatever
    // is laid on.
    constexpr float STEP = 0.003f;
    const Vec3 surface = at(p.x, p.y);
    const Vec3 normal =
        glm::normalize(glm::cross(at(p.x + STEP, p.y) - surface, at(p.x, p.y + STEP) - surface));
    return surface + normal * p.z;
  });
}

// Stitches across a line, none quite like the other: a paw made them.
Shape Stitches(const std::vector<Vec2>& line, float step, float length, Color color,
               bool is_crossed = false) {
  Shape stitches;
  // Distance from the start of the current piece of line to the next stitch. What remains at a
  // corner is carried over, so the spacing runs on around it. On a side of 0.07 with step 0.0105
  // the stitches sit at 0.00525 up to 0.06825, and the next one falls 0.00875 into the following
  // side.
  float left = step / 2;
  int count = 0;
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    const Vec2 way = line[i + 1] - line[i];
    const float size = glm::length(way);
    // left is never negative here, so a piece of length zero gets no stitch and way / size is not
    // reached with a zero size.
    for (; left < size; left += step, ++count) {
      const Vec2 at = line[i] + way / size * left;
      for (const float lean : is_crossed ? std::vector<float>{0.75f, -0.75f} : std::vector<float>{0.0f}) {
        // atan2(way.x, -way.y) is the direction at right angles to the line. The sine adds up to
        // 0.16 radians, about 9 degrees, and depends only on the count, so the same line gives the
        // same stitches each time. Crossed stitches are two strokes leaning 43 degrees either way.
        const float angle =
            std::atan2(way.x, -way.y) + lean + 0.16f * std::sin(static_cast<float>(count) * 2.4f);
        const Vec2 half = Vec2(std::cos(angle), std::sin(angle)) * length / 2.0f;
        // Both ends lie below z = 0 and the middle above it, so that once laid on a form the
        // thread seems to come out of the cloth and go back in.
        stitches += Tube({{{at - half, -0.0005f}, Vec2(0.0012f)},
                          {{at, 0.0012f}, Vec2(0.0017f)},
                          {{at + half, -0.0005f}, Vec2(0.0012f)}},
                         6, 2);
      }
    }
    left -= size;
  }
  return stitches.Colored(color).In(YARN);
}

// A piece of cloth with its stitches around it.
Shape Patch(Vec2 size, Color color, Color stripes, Color thread) {
  Shape patch = Panel({size, 0.004f}, 10, 10).Colored(color).In(MATT);
  // Two stripes each way, centred a quarter of the size off the middle. On a width of 0.07 they
  // lie at 0.0175 to either side and reach 0.0049 to each side of that.
  for (const float at : {-0.25f, 0.25f}) {
    patch = patch.Painted([=](Vec3 p) { return std::abs(p.x - at * size.x) - 0.07f * size.x; }, stripes)
                .Painted([=](Vec3 p) { return std::abs(p.y - at * size.y) - 0.07f * size.y; }, stripes);
  }
  // The outline repeats its first corner at the end, because Stitches joins only neighbouring
  // points and would leave the fourth side bare.
  const Vec2 h = size * 0.5f;
  return patch +
         Stitches({{-h.x, -h.y}, {h.x, -h.y}, {h.x, h.y}, {-h.x, h.y}, {-h.x, -h.y}}, 0.0105f, 0.01f, thread)
             .Moved({0, 0, 0.0018f});
}

// Faces forward, with a thread through its holes.
Shape Button(float radius, Color color, Color thread) {
  // Modelled with radius 1 and scaled as the last step, so the numbers here are fractions of the
  // radius, and holes and thread grow along with the disc.
  Shape button = Lathe({{0, 0},
                        {0.94f, 0},
                        {1, 0.1f},
                        {1, 0.26f},
                        {0.92f, 0.38f},
                        {0.8f, 0.38f},
                        {0.66f, 0.26f},
                        {0, 0.24f}},
                       28)
                     .Turned({90, 0, 0})
                     .Colored(color)
                     .In(BUTTON);
  // The holes are flat dark balls, not openings. They lie 0.34 from the centre, where the hollow
  // of the profile is about 0.25 high, so their centres sit right at its surface.
  for (const float x : {-0.24f, 0.24f})
    for (const float y : {-0.24f, 0.24f})
      button +=
          Ball({0.13f, 0.13f, 0.03f}, 10).Moved({x, y, 0.25f}).Colored(Mixed(color, DARK, 0.7f)).In(MATT);
  for (const float lean : {-1.0f, 1.0f})
    button +=
        Tube({{-0.24f, -0.24f * lean, 0.24f}, {0, 0, 0.34f}, {0.24f, 0.24f * lean, 0.24f}}, 0.065f, 6, 2)
            .Colored(thread)
            .In(YARN);
  return button.Scaled(radius);
}

// Plush that was loved: lighter where it was held, and never of one tone.
Color Fur(Vec3 p, float worn) {
  // The product of sines lies between -1 and 1 and tone therefore between 0 and 1, which moves
  // worn by at most 0.175 either way. The clamp matters: callers pass values outside 0 to 1, as
  // Head does at the back, where z = -0.1 gives 0.2 + 4.5 * -0.16 = -0.52 and so plain FUR.
  const float tone = 0.5f + 0.5f * std::sin(p.x * 91 + 2 * std::sin(p.y * 67)) *
                                std::sin(p.y * 83 + 2 * std::sin(p.z * 71)) * std::cos(p.z * 59);
  return Mixed(FUR, FUR_WORN, std::clamp(worn + 0.35f * (tone - 0.5f), 0.0f, 1.0f));
}

// ---- Head -----------------------------------------------------------------------------------

constexpr Vec3 HEAD{0, 0.448f, 0.008f};

// Skull, Muzzle and Ear are given relative to the middle of the head, as is all that is laid on
// them. MakeNuiGuma adds HEAD at the end, so adding it here would shift the parts twice.
Where Skull() {
  return Flow(0.05f, {EggAt({0, 0.012f, 0}, {0.132f, 0.112f, 0.118f}),
                      EggAt({0, -0.038f, 0.012f}, {0.146f, 0.076f, 0.112f})});
}
Where Muzzle() {
  return Flow(0.02f, {EggAt({0, -0.042f, 0.112f}, {0.056f, 0.042f, 0.046f}),
                      EggAt({0, -0.03f, 0.125f}, {0.036f, 0.03f, 0.038f})});
}
// side is 1 or -1 and picks the sign of x. The second egg is taken out of the front: the ear
// reaches 0.027 forward and the egg begins at 0.011, which leaves a bowl about 0.016 deep.
Where Ear(float side) {
  const Vec3 ear{side * 0.106f, 0.1f, -0.006f};
  return Without(EggAt(ear, {0.049f, 0.049f, 0.027f}),
                 EggAt(ear + Vec3(0, -0.002f, 0.031f), {0.034f, 0.034f, 0.02f}), 0.008f);
}

Shape Head() {
  // A disc of radius 0.033 around the ear, cut off behind z = -0.004 by the max, so that the
  // lining does not show through on the back of the ear. Its 0.106 has to follow the x in Ear.
  const auto inner = [](float side) {
    return [=](Vec3 p) {
      return std::max(std::hypot(p.x - side * 0.106f, p.y - 0.098f) - 0.033f, -p.z - 0.004f);
    };
  };
  Shape head = Skin(Skull(), 0.0085f).In(PLUSH).Colored([](const Corner& c) {
    // abs() folds both cheeks onto one, so a single spot colors both. The blush fades with the
    // square of the distance: 0.026 away it is down to about 37 percent, which mixes in 0.22 of
    // the color instead of 0.6.
    const Vec3 cheek(std::abs(c.position.x) - 0.092f, c.position.y + 0.036f, c.position.z - 0.09f);
    const float blush = std::exp(-glm::dot(cheek, cheek) / 0.0007f);
    return Mixed(Fur(c.position, 0.2f + 4.5f * (c.position.z - 0.06f)), Hex(0xF08A6C), 0.6f * blush);
  });
  head += Skin(Ear(1), 0.0065f)
              .In(PLUSH)
              .Colored([](const Corner& c) { return Fur(c.position, 0.2f); })
              .Painted(inner(1), CREAM);
  // The -x side is his left, the same side on which MakeNuiGuma puts the mended denim arm.
  head += Skin(Ear(-1), 0.0065f).In(PLUSH).Colored(DENIM).Painted(inner(-1), CREAM);
  head += Skin(Muzzle(), 0.0065f).In(PLUSH).Colored(CREAM);
  // The nose is embroidered.
  head += Laid(Skin(Flow(0.012f, {EggAt({0.009f, 0.004f, 0}, {0.0125f, 0.009f, 0.008f}),
                                  EggAt({-0.009f, 0.004f, 0}, {0.0125f, 0.009f, 0.008f}),
                                  EggAt({0, -0.004f, 0}, {0.009f, 0.009f, 0.008f})}),
                    0.0032f),
               {Muzzle(), {0, -0.016f, 0.11f}, {0, 0.25f, 1}})
              .Colored(DARK)
              .In(BUTTON);
  // Seams: from the nose over the crown, and around the mended ear.
  std::vector<Vec2> crown;
  // Nine points from y = -0.055 to 0.045, with x swaying by at most 0.004 so that the seam is not
  // ruled straight.
  for (int i = 0; i <= 8; ++i)
    crown.push_back({0.004f * std::sin(static_cast<float>(i)), -0.055f + 0.0125f * static_cast<float>(i)});
  head += Laid(Stitches(crown, 0.0125f, 0.012f, THREAD), {Skull(), {0, 0.03f, 0}, {0, 0.75f, 0.65f}});
  head += Laid(Stitches({{-0.036f, -0.014f}, {-0.012f, 0.0f}, {0.014f, 0.0f}, {0.036f, -0.012f}}, 0.0115f,
                        0.015f, WHITE_THREAD),
               {Skull(), {-0.05f, 0.04f, 0}, {-0.45f, 0.6f, 0.6f}, 38});
  head +=
      Laid(Stitches({{0, -0.075f}, {-0.003f, -0.02f}, {0.002f, 0.03f}, {0, 0.08f}}, 0.0135f, 0.012f, THREAD),
           {Skull(), {0, 0.005f, 0}, {0, 0.25f, -1}});
  return head;
}

// Shared by Eyes and Lids, so that open and closed eyes sit at the same spot when the faces are
// swapped.
constexpr float EYE_X = 0.058f, EYE_Y = 0.006f;
// A thread on the face, in the plane of the head.
Shape Thread(const std::vector<Vec2>& line, float width, const Where& form, Color color = DARK) {
  // As Thread looks straight along z from x = y = 0, Laid keeps x and y, and lines can be given
  // directly in head coordinates.
  std::vector<Vec3> points;
  for (const Vec2 p : line) points.emplace_back(p, 0.0006f);
  return Laid(Tube(points, width, 8, 4), {form, {0, 0, 0.03f}, {0, 0, 1}}).Colored(color).In(YARN);
}

Shape Eyes() {  // one of them is not the first
  const auto eye = [](float side, float radius, Color color, Color thread) {
    const Where skull = Skull();
    // Starts in front of the face and walks back until it meets the skull. The loop ends only
    // because EYE_X and EYE_Y lie within the skull's outline; an eye placed beside it would keep
    // the loop running.
    float z = 0.15f;
    while (skull({side * EYE_X, EYE_Y, z}) > 0) z -= 0.0005f;
    // The glint has the same x for both eyes, as if from one light, and is not mirrored. The eye
    // is turned while still at the origin and moved afterwards, and the last 0.0022 presses the
    // button into the fur.
    return (Button(radius, color, thread) + Ball({radius * 0.17f, radius * 0.13f, radius * 0.06f}, 10)
                                                .Moved(Vec3(-0.5f, 0.62f, 0.38f) * radius)
                                                .Colored(Hex(0xFFFFFF))
                                                .In(BUTTON))
        .Turned({-2, side * 23, 0})
        .Moved({side * EYE_X, EYE_Y, z - 0.0022f});
  };
  Shape brows;
  for (const float side : {-1.0f, 1.0f})
    brows += Thread({{side * 0.046f, 0.046f}, {side * 0.058f, 0.0495f}, {side * 0.071f, 0.046f}}, 0.0022f,
                    Skull(), THREAD);
  return brows + eye(1, 0.0225f, Hex(0x33201C), CREAM) + eye(-1, 0.0255f, Hex(0x26364F), RED);
}
// smile bends the line around its fixed middle, where the thread from the nose ends. At 1 the
// corners lie at -0.044 and the dips at -0.057; at 1.5 they are at -0.041 and -0.0605; 0 would
// give a straight line.
Shape Mouth(float smile) {
  // The muzzle begins further forward than the plane at z = 0.03 from which Thread searches. It is
  // still found, since the first probes fall at z = 0.18, in front of it, and at 0.105, inside it.
  // Moving either the muzzle or that search range can lose it.
  const float y = -0.05f;
  return Thread({{0, -0.03f}, {0, y}}, 0.0018f, Muzzle()) + Thread({{-0.026f, y + 0.006f * smile},
                                                                    {-0.014f, y - 0.007f * smile},
                                                                    {0, y},
                                                                    {0.014f, y - 0.007f * smile},
                                                                    {0.026f, y + 0.006f * smile}},
                                                                   0.0018f, Muzzle());
}
Shape Lids(float up) {  // eyes that are a thread
  Shape lids;
  for (const float side : {-1.0f, 1.0f}) {
    // side mirrors the drawing and up flips it. With 1 the lid is an arch, as in a laugh; with -1
    // it hangs down, and the lashes below point downwards as well.
    const auto at = [=](float x, float y) { return Vec2(side * (EYE_X + x), EYE_Y + y * up); };
    lids += Thread(
        {at(-0.026f, -0.006f), at(-0.014f, 0.006f), at(0, 0.0105f), at(0.014f, 0.006f), at(0.026f, -0.006f)},
        0.0027f, Skull());
    if (up < 0)
      for (const float x : {-0.015f, 0.0f, 0.015f})
        lids += Thread({at(x, 0.009f), at(x * 1.35f, 0.019f)}, 0.0018f, Skull());
  }
  return lids;
}

// ---- Body -----------------------------------------------------------------------------------

Where Trunk() {
  return Flow(0.06f, {EggAt({0, 0.178f, 0.006f}, {0.142f, 0.118f, 0.128f}),
                      EggAt({0, 0.282f, -0.004f}, {0.102f, 0.08f, 0.09f})});
}

Shape Body() {
  // The belly is the worn part: at z = 0.13 worn is 0.56, and from about z = 0.037 backwards it is
  // zero or less, where only the tone in Fur can still lighten it.
  Shape body = Skin(Trunk(), 0.0098f).In(TRUNK).Colored([](const Corner& c) {
    return Fur(c.position, 0.2f + 6 * (c.position.z - 0.07f));
  });
  const auto on = [](Vec3 middle, Vec3 out, float roll = 0) { return Place{Trunk(), middle, out, roll}; };
  body += Laid(
      Stitches({{0, -0.085f}, {0.003f, -0.03f}, {-0.002f, 0.03f}, {0, 0.09f}}, 0.017f, 0.016f, THREAD, true),
      on({0, 0.205f, 0}, {0, 0, 1}));
  body +=
      Laid(Patch({0.07f, 0.062f}, RED, CREAM, WHITE_THREAD), on({0.034f, 0.165f, 0}, {0.28f, -0.05f, 1}, -9));
  body += Laid(Patch({0.06f, 0.066f}, TEAL, Hex(0x8CCFC0), WHITE_THREAD),
               on({0.03f, 0.2f, 0}, {0.3f, 0, -1}, 12));
  return body;
}
Shape Tail() {
  return Ball({0.036f, 0.034f, 0.034f}, 20)
      .Moved({0, 0.118f, -0.128f})
      .In(PLUSH)
      .Colored([](const Corner& c) { return Fur(c.position, 0.3f); });
}

// Whoever made him left a label at the seam.
Shape Label() {
  // The stripe is painted before the panel is moved, so its 0.009 counts from the middle of the
  // label. The move then shifts the label outward along its length, leaving only a short end
  // behind the seam.
  const Vec3 seam{-0.086f, 0.128f, -0.082f};
  return Panel({0.024f, 0.04f, 0.0028f}, 4, 8)
      .Colored(WHITE_THREAD)
      .Painted([](Vec3 p) { return std::abs(p.y - 0.009f) - 0.003f; }, RED)
      .Moved({0, 0.014f, 0})
      .In(MATT)
      .Aimed(seam, seam + Vec3(-0.7f, -0.28f, -0.75f));
}

// ---- Limbs ----------------------------------------------------------------------------------

constexpr Vec3 PAW = BUILD.wrist + Vec3(0.014f, -0.034f, 0.005f);
// Pivot of the Fingers bones, slightly below PAW, which the shapes of the hand are built around.
constexpr Vec3 KNUCKLES = BUILD.wrist + Vec3(0.014f, -0.04f, 0.005f);

// Built for the +x side, his right; the left arm is this one mirrored. Both limbs use the same
// radius at the elbow, so upper arm and forearm meet without a step.
Where ArmForm() {
  return Flow(0.025f, {Limb(BUILD.shoulder, 0.046f, BUILD.elbow, 0.041f),
                       Limb(BUILD.elbow, 0.041f, BUILD.wrist, 0.037f), EggAt(PAW, {0.036f, 0.044f, 0.042f}),
                       EggAt(PAW + Vec3(0.004f, -0.024f, 0.002f), {0.031f, 0.032f, 0.037f})});
}
// Kept out of ArmForm because it hangs on a bone of its own. The first point is also the pivot
// given to that bone in MakeNuiGuma, so the two have to change together.
Shape Thumb() {
  return Tube({{PAW + Vec3(-0.004f, 0.008f, 0.026f), Vec2(0.016f)},
               {PAW + Vec3(-0.016f, -0.012f, 0.046f), Vec2(0.0145f)}},
              16, 3);
}
// Where a new forearm was sewn on.
constexpr Vec3 CUT = BUILD.elbow + Vec3(-0.014f, 0.018f, 0);
const Vec3 ALONG_ARM = glm::normalize(BUILD.elbow - BUILD.shoulder);

Shape Arm(bool is_mended) {
  Shape arm =
      Skin(ArmForm(), 0.0085f).In(LIMB).Colored([](const Corner& c) { return Fur(c.position, 0.22f); });
  // Denim covers all that lies beyond CUT in the direction of the upper arm. The palm is painted
  // after it and the claws are added later still, or the denim would cover them too.
  if (is_mended) arm = arm.Painted([](Vec3 p) { return -glm::dot(p - CUT, ALONG_ARM); }, DENIM);
  arm = arm.Painted(EggAt(PAW + Vec3(-0.036f, -0.002f, 0), {0.02f, 0.029f, 0.026f}), CREAM);
  for (const float at : {-0.012f, 0.0f, 0.012f})  // claws, embroidered
    arm += Laid(Tube({{at, -0.011f, 0.0005f}, {at, 0, 0.0005f}, {at, 0.011f, 0.0005f}}, 0.0019f, 6, 3),
                {ArmForm(), PAW + Vec3(0.004f, -0.022f, 0.002f), {0.35f, -0.75f, 0.6f}})
               .Colored(is_mended ? WHITE_THREAD : THREAD)
               .In(YARN);
  constexpr int COUNT = 11;
  const Vec3 across = glm::normalize(glm::cross(ALONG_ARM, Vec3(0, 0, 1)));
  // A ring of stitches around the cut, one about every 33 degrees. Each line is 0.008 long with a
  // step of 0.0075: the first stitch falls at 0.00375 and the next would be at 0.01125, so every
  // call yields exactly one. Being number 0 it has no wobble.
  for (int i = 0; is_mended && i < COUNT; ++i) {
    const float angle = 6.2832f / COUNT * static_cast<float>(i);
    arm += Laid(Stitches({{-0.004f, 0}, {0.004f, 0}}, 0.0075f, 0.014f, WHITE_THREAD),
                {ArmForm(), CUT, across * std::cos(angle) + Vec3(0, 0, std::sin(angle))});
  }
  return arm;
}

// The cut at y = 0 makes the sole flat, so that he stands on the ground, and the 0.01 softens its
// edge.
Where LegForm() {
  const Vec3 a = BUILD.ankle;
  return Inside(Flow(0.03f, {Limb(BUILD.hip, 0.058f, a, 0.05f),
                             EggAt({a.x + 0.002f, 0.04f, 0.038f}, {0.051f, 0.043f, 0.068f})}),
                Before({0, 0, 0}, {0, 1, 0}), 0.01f);
}
Shape Leg() {
  Shape toes;
  for (const float at : {-0.016f, 0.0f, 0.016f})
    toes += Laid(Tube({{at, -0.013f, 0.0005f}, {at, 0, 0.0005f}, {at, 0.013f, 0.0005f}}, 0.002f, 6, 3),
                 {LegForm(), {BUILD.ankle.x + 0.002f, 0.034f, 0.04f}, {0, 0.3f, 1}})
                .Colored(THREAD)
                .In(YARN);
  return toes + Skin(LegForm(), 0.0092f)
                    .In(LIMB)
                    .Colored([](const Corner& c) { return Fur(c.position, 0.22f); })
                    .Painted(
                        [](Vec3 p) {
                          // The pad is the overlap of two regions: below y = 0.004 and within an
                          // ellipse around (0.09, 0.034). The factor 0.04 brings the ellipse's
                          // ratio to about the scale of a length, so that max compares like with
                          // like: at x = 0.128 the ratio is 1 and the result 0, the rim.
                          return std::max(
                              p.y - 0.004f,
                              std::hypot((p.x - 0.09f) / 0.038f, (p.z - 0.034f) / 0.054f) * 0.04f - 0.04f);
                        },
                        CREAM);
}
Shape Heart() {  // under one foot, where only friends see it
  std::vector<Vec2> outline;
  for (int i = 0; i < 36; ++i) {
    const float t = glm::radians(10.0f * static_cast<float>(i));
    // The cube keeps the sign of the sine, which gives the half with negative x; the exponent must
    // stay a whole number, as pow has no real result for a negative base otherwise. Sixteen times
    // 0.00125 makes the heart reach 0.02 to either side.
    outline.push_back(Vec2(16 * std::pow(std::sin(t), 3.0f),
                           13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t)) *
                      0.00125f);
  }
  // Turned to face down with its top towards the toes, under the middle of the cream pad and a
  // little below the sole so that the pad does not hide it.
  return Sign(outline).Turned({90, 0, 0}).Moved({0.09f, -0.0007f, 0.034f}).Colored(RED).In(MATT);
}
// Discs that the limbs turn on.
Shape LimbButton(const Where& form, Vec3 middle, Vec3 out, Color color) {
  const Vec3 way = glm::normalize(out);
  // Walks from middle to the surface, so middle has to lie inside the form; from outside the loop
  // stops at once and the button stays there.
  float far = 0;
  while (form(middle + way * far) < 0) far += 0.0005f;
  const float turn = glm::degrees(std::atan2(way.x, way.z)), lift = glm::degrees(std::asin(way.y));
  // The tilt has to come before the turn: together they carry +z exactly onto way. In the other
  // order the tilt would still be around the x axis of the world and miss it for buttons that face
  // sideways.
  return Button(0.019f, color, CREAM)
      .Turned({-lift, 0, 0})
      .Turned({0, turn, 0})
      .Moved(middle + way * (far - 0.0022f));
}

// ---- Scarf ----------------------------------------------------------------------------------

Shape Knitted(const Shape& scarf, const std::function<float(Vec3)>& along) {  // stripes
  // Cream appears where the cosine is above 0.6, that is within 53 degrees of the phase's zero, or
  // about 30 percent of each stripe cycle.
  return scarf.Colored(TEAL).In(PLUSH).Painted([=](Vec3 p) { return 0.6f - std::cos(along(p)); }, CREAM);
}
constexpr Vec3 KNOT{-0.052f, 0.336f, 0.094f};
Shape Scarf() {
  // Angle 0 is in front, where the ring hangs 0.016 lower than behind. The last station repeats
  // the first to close it.
  std::vector<Station> round;
  for (int i = 0; i <= 80; ++i) {
    const float angle = glm::radians(4.5f * static_cast<float>(i));
    round.push_back(
        {{0.1f * std::sin(angle), 0.343f - 0.008f * std::cos(angle), 0.092f * std::cos(angle) + 0.002f},
         {0.026f, 0.029f}});
  }
  // atan2 jumps from pi to -pi behind the neck. With a whole number such as 14 the stripes keep
  // their even spacing across that jump.
  return Knitted(Tube(round, 16, 1, {0, 1, 0}), [](Vec3 p) { return 14 * std::atan2(p.x, p.z); }) +
         Ball({0.03f, 0.028f, 0.022f}, 20).Moved(KNOT + Vec3(0, 0, 0.012f)).Colored(TEAL).In(PLUSH);
}
// line needs at least two points, since the last two give the direction of the fringe. The strip
// is flat towards side. Its stripes follow height alone, one about every 0.044, so the line should
// run mostly downwards.
Shape ScarfEnd(const std::vector<Vec3>& line, Vec3 side) {
  std::vector<Station> stations;
  for (const Vec3 p : line) stations.push_back({p, {0.0265f, 0.0065f}});
  // The upper end is narrower and thicker than the rest, gathered where it leaves the scarf.
  stations.front().radii = {0.015f, 0.011f};
  Shape end = Knitted(Tube(stations, 16, 12, side), [](Vec3 p) { return 143 * (p.y - 0.008f); });
  const Vec3 tip = line.back(), way = glm::normalize(line.back() - line[line.size() - 2]);
  const Vec3 across = glm::normalize(glm::cross(way, side));
  // Seven threads spread to 0.0216 on either side, within the strip's half width of 0.0265. They
  // start 0.004 inside the cloth so that no gap shows.
  for (int i = -3; i <= 3; ++i) {  // a fringe
    const Vec3 from = tip + across * (0.0072f * static_cast<float>(i));
    end += Tube({from - way * 0.004f, from + way * 0.019f}, 0.0028f, 6, 2).Colored(CREAM).In(PLUSH);
  }
  return end;
}

// ---- What he carries -------------------------------------------------------------------------

constexpr float SHAFT = 0.49f;  // above the paw

Shape Umbrella() {
  // Maps a place on the roof to space, and cloth, patch and ribs all go through it, so they stay
  // together if its shape changes. On a rib the rim lies at radius 0.265 and 0.155 below the top;
  // midway between ribs it is pulled in by 7 percent and raised by 0.014.
  const auto dome = [](float around, float out, float above) {  // both from 0 to 1
    const float angle = 6.2832f * around;
    const float between = 0.5f - 0.5f * std::cos(8 * angle);  // 1 in the middle between two ribs
    const float radius = 0.265f * std::sin(out * 1.22f) / std::sin(1.22f) * (1 - 0.07f * between * out);
    return Vec3(radius * std::sin(angle),
                SHAFT - 0.155f * (1 - std::cos(out * 1.32f)) / (1 - std::cos(1.32f)) +
                    0.014f * between * out * out + above,
                radius * std::cos(angle));
  };
  // A flat sheet from -1 to 1 is wrapped round: x becomes the turn and y the way from the rim,
  // 0.985, up to 0.02 near the top. The color is set before bending, in flat coordinates. Its sine
  // changes sign at every eighth of the turn, so the stripes change exactly at the ribs.
  Shape cloth = Panel({2, 2, 0.003f}, 64, 10)
                    .Colored(YELLOW)
                    .Painted([](Vec3 p) { return std::sin((p.x + 1) * 12.5664f); }, Hex(0xFFF1C9))
                    .Bent([=](Vec3 p) { return dome((p.x + 1) / 2, 0.985f - (p.y + 1) / 2 * 0.965f, p.z); })
                    .In(SATIN);
  // It has been mended as well.
  Shape rest = Patch({0.062f, 0.056f}, DENIM, DENIM_DARK, RED).Turned({0, 0, 14}).Bent([=](Vec3 p) {
    // 0.0625 is the middle between the first two ribs. One turn at this distance from the top is
    // about 1.25 long, so dividing x by that keeps the patch near its true width. The extra 0.002
    // lifts it off the cloth.
    return dome(0.0625f + p.x / 1.25f, 0.66f - p.y / 0.3f, p.z + 0.002f);
  });
  // Eight ribs to match the 8 in dome; they run slightly below the cloth, which is why above is
  // negative.
  for (int i = 0; i < 8; ++i) {
    const float around = static_cast<float>(i) / 8;
    rest += Tube({dome(around, 0.05f, -0.004f), dome(around, 0.4f, -0.004f), dome(around, 0.7f, -0.004f),
                  dome(around, 1, -0.003f)},
                 0.0022f, 6, 3)
                .Colored(WOOD)
                .In(SATIN);
    rest += Ball(Vec3(0.0055f), 10).Moved(dome(around, 1, -0.002f)).Colored(WOOD).In(SATIN);
  }
  // The umbrella is built around the point where the paw holds it: the roof is above the origin,
  // and the crook hangs below and curves forward.
  const float low = -0.095f;
  rest += Cylinder(0.0055f, SHAFT + 0.08f, 0.001f, 12)
              .Moved({0, (SHAFT + 0.02f) / 2 - 0.01f, 0})
              .Colored(WOOD)
              .In(SATIN);
  rest += Cone(0.011f, 0.004f, 0.035f, 0.002f, 14).Moved({0, SHAFT + 0.015f, 0}).Colored(RED).In(SATIN);
  rest += Tube({{0, 0.03f, 0},
                {0, -0.03f, 0},
                {0, low + 0.02f, 0},
                {0, low, 0.012f},
                {0, low - 0.004f, 0.026f},
                {0, low + 0.006f, 0.04f},
                {0, low + 0.024f, 0.044f}},
               0.0085f, 12, 4)
              .Colored(RED)
              .In(GLOSSY);
  return cloth + rest;
}

// As long as his arm, with the thread still in it.
Shape Needle() {
  Shape needle = Tube({{{0, -0.075f, 0}, Vec2(0.0052f)},
                       {{0, 0.0f, 0}, Vec2(0.0055f)},
                       {{0, 0.14f, 0}, Vec2(0.0042f)},
                       {{0, 0.225f, 0}, Vec2(0.0006f)}},
                      12, 3);
  // The eye is a loop whose last point repeats the first. It lies in the plane of x and y, and the
  // red thread below passes through it along z at y = -0.11.
  needle += Tube({{0, -0.07f, 0},
                  {0.011f, -0.088f, 0},
                  {0.0105f, -0.112f, 0},
                  {0, -0.126f, 0},
                  {-0.0105f, -0.112f, 0},
                  {-0.011f, -0.088f, 0},
                  {0, -0.07f, 0}},
                 0.0038f, 8, 4);
  static const Finish STEEL{"Steel", 0.8f, 0.8f};
  return needle.Colored(Hex(0xE3E9F0)).In(STEEL) + Tube({{0.004f, -0.106f, -0.026f},
                                                         {0, -0.11f, 0},
                                                         {-0.012f, -0.122f, 0.018f},
                                                         {-0.044f, -0.132f, 0.014f},
                                                         {-0.052f, -0.16f, 0},
                                                         {-0.084f, -0.152f, -0.006f},
                                                         {-0.1f, -0.178f, 0.002f},
                                                         {-0.134f, -0.176f, 0.006f}},
                                                        0.0026f, 8, 5)
                                                       .Colored(RED)
                                                       .In(YARN);
}

// ---- All together ---------------------------------------------------------------------------

void MakeNuiGuma(const std::filesystem::path& package) {
  // The figure takes its name from the last part of the path. Bones come first, then the shapes
  // that hang on them, then the grips and the things to hold, and at the end all is written to
  // package.
  Figure figure(package.filename());
  AddBody(figure, BUILD);
  figure.BonePair("Fingers", "Hand", KNUCKLES, Reversed(HingeJoint("HAND", 'z', -25, 100, 11)));
  figure.BonePair("Thumb", "Hand", PAW + Vec3(-0.004f, 0.008f, 0.026f), BallJoint("HAND", "ROT", 60, 60, 12));
  figure.Bone("ScarfFront", "Chest", KNOT, BallJoint("ETC", "ROT", 110, 60));
  // This pivot lies just behind the third point of the scarf end made below, so the cloth bends
  // where its line has a point. The tip at the back is placed the same way.
  figure.Bone("ScarfFrontTip", "ScarfFront", KNOT + Vec3(-0.012f, -0.062f, 0.034f),
              BallJoint("ETC", "ROT", 75, 45, 11));
  figure.Bone("ScarfBack", "Chest", {-0.05f, 0.338f, -0.092f}, BallJoint("ETC", "ROT", 150, 60));
  figure.Bone("ScarfBackTip", "ScarfBack", {-0.058f, 0.27f, -0.122f}, BallJoint("ETC", "ROT", 75, 45, 11));

  figure.Section("Head", Head().Moved(HEAD));
  // Head has neither eyes nor mouth, so each face has to bring both. All of them need the same
  // shift by HEAD.
  figure.Swap("Face", "Face_awake", "Head", (Eyes() + Mouth(1)).Moved(HEAD));
  figure.Swap("Face", "Face_glad", "Head", (Lids(1) + Mouth(1.5f)).Moved(HEAD));
  figure.Swap("Face", "Face_asleep", "Head", (Lids(-1) + Mouth(0.5f)).Moved(HEAD));

  figure.SoftSections({"Hips", "Waist", "Chest"}, Body(), 0.035f);
  figure.Section("Hips", Tail() + Label());
  figure.Section("Chest", Scarf());
  figure.SoftSections({"ScarfFront", "ScarfFrontTip"},
                      ScarfEnd({KNOT + Vec3(0, 0, 0.012f), KNOT + Vec3(-0.006f, -0.03f, 0.029f),
                                KNOT + Vec3(-0.012f, -0.062f, 0.04f), KNOT + Vec3(-0.017f, -0.112f, 0.051f)},
                               {0.25f, 0.1f, 1}),
                      0.02f);
  figure.SoftSections({"ScarfBack", "ScarfBackTip"},
                      ScarfEnd({{-0.05f, 0.338f, -0.1f},
                                {-0.054f, 0.305f, -0.117f},
                                {-0.058f, 0.27f, -0.128f},
                                {-0.062f, 0.2f, -0.145f}},
                               {0.2f, -0.1f, -1}),
                      0.02f);

  // The arms are not made as a pair, because only the left one is mended. It is painted and
  // stitched on the +x side and mirrored afterwards.
  figure.SoftSections({"R_Arm", "R_Elbow", "R_Hand", "R_Fingers"}, Arm(false), 0.022f);
  figure.SoftSections({"L_Arm", "L_Elbow", "L_Hand", "L_Fingers"}, Arm(true).Mirrored(), 0.022f);
  figure.Section("R_Thumb",
                 Thumb().In(PLUSH).Colored([](const Corner& c) { return Fur(c.position, 0.22f); }));
  figure.Section("L_Thumb", Thumb().In(PLUSH).Colored(DENIM).Mirrored());
  figure.SectionPair("Arm",
                     LimbButton(ArmForm(), BUILD.shoulder + Vec3(0.006f, -0.006f, 0), {1, 0.45f, 0.5f}, RED));
  figure.SoftPair({"Thigh", "Knee", "Foot"}, Leg(), 0.018f);
  figure.SectionPair("Thigh",
                     LimbButton(LegForm(), BUILD.hip + Vec3(0.007f, -0.05f, 0.002f), {1, 0.05f, 0.5f}, RED));

  // Added here and not in Leg, which is used for both sides and would put a heart under each foot.
  figure.Section("R_Foot", Heart());

  // Shifted from the middle of the paw towards the cream palm. The left grip is the same point
  // with x negated, as its arm is mirrored.
  const Vec3 grip = PAW + Vec3(-0.03f, -0.006f, 0.004f);
  figure.Point("R_Hand", "R_Hand", grip, {90, 0, 0});
  figure.Point("L_Hand", "L_Hand", grip * Vec3(-1, 1, 1), {90, 0, 0});
  figure.Part("Umbrella", "Mended_umbrella", {"R_Hand", "L_Hand"}, Umbrella());
  figure.Part("Needle", "Big_needle", {"R_Hand", "L_Hand"}, Needle());
  figure.Write(package);
  WritePoses(figure, package);
}

// Objects at namespace level in one source file are initialized from top to bottom. Standing last,
// this one is constructed after the finishes and ALONG_ARM, which MakeNuiGuma uses.
const Adds NUI_GUMA("Nui_guma", &MakeNuiGuma);

}  // namespace

}  // namespace sculptor::nui_guma
