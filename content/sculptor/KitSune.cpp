// Kit_sune: a slender fox spirit of the dusk, with a long jointed tail and a taste for foxfire.
#include "content/sculptor/KitSune.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/World.h"

#include <cmath>

namespace sculptor::kit_sune {

namespace {

// Builds the model of a fox as shapes hung on named bones and writes it, with its poses, to a
// package. MakeKitSune runs the order: AddBones lays out the skeleton from the header's constants,
// then the builders' shapes are attached to bones as sections, swaps or parts. Regions are
// functions of a point that are negative inside, so one function can cut, colour or line a skin.
// Limbs are built on the right and mirrored to the left. Head, jaw, eyes and ears are built at a
// smaller size and pass through Worn before they are attached.
constexpr Color FUR = Hex(0x6C63A8);
constexpr Color DARK = Hex(0x37325C);
constexpr Color CREAM = Hex(0xF6ECDD);
constexpr Color GOLD = Hex(0xE7BC5C);
constexpr Color CORD = Hex(0xD24B43);
constexpr Color GUMS = Hex(0xB4545C);
constexpr Color FLAME = Hex(0xCFF6FF);

const Finish FIRE{"Fire", 0.3f, 0, Hex(0x5AA6E6)};

using Stations = std::vector<Station>;

// What is chained after this call repaints the fur in a region: both legs lay their dark socks
// over FUR that way.
Shape Fur(const Stations& stations, Color color = FUR, int sides = 18, int steps = 3) {
  return Tube(stations, sides, steps).Colored(color).In(MATT);
}

// ---- Head -----------------------------------------------------------------------------------

Where HeadField() {
  const Vec3 skull = HEAD + Vec3(0, 0.02f, 0.035f);
  // The muzzle ends 0.035 + 0.125 = 0.16 in front of HEAD, and its end radius of 0.0125 brings it
  // to about 0.1725. Head sets the nose there, at 0.1705, so the two must be moved together.
  // Cheeks are given once and mirrored.
  return Flow(0.035f,
              {EggAt(skull, {0.063f, 0.056f, 0.066f}),
               Limb(skull + Vec3(0, -0.014f, 0.045f), 0.034f, skull + Vec3(0, -0.027f, 0.125f), 0.0125f),
               MirroredToo(Limb(skull + Vec3(0.03f, -0.018f, 0.005f), 0.032f,
                                skull + Vec3(0.09f, -0.046f, -0.012f), 0.004f)),
               MirroredToo(Limb(skull + Vec3(0.03f, -0.025f, 0.0f), 0.026f,
                                skull + Vec3(0.07f, -0.068f, -0.012f), 0.003f))});
}

// Cream below a line that rises from the nose to the cheeks.
float Mask(Vec3 p) {
  const Vec3 q = p - HEAD;
  // Negative is cream. Near the middle the border lies 0.005 below HEAD. At the nose, 0.17 in
  // front, it has sunk to 0.005 + 0.08 * 0.085 = 0.0118 below, and beyond 0.06 to the side it
  // sinks again.
  return q.y + 0.005f + 0.08f * std::max(q.z - 0.085f, 0.0f) + 0.1f * std::max(std::abs(q.x) - 0.06f, 0.0f);
}

// Each value gets a picture of its own on the same patch of skin. Open and Sharp share all their
// strokes and differ in the height of the upper lid.
enum class Look { Open, Closed, Sharp };

// An eye fills the whole picture, whose ground is fur. x leads from the nose outwards.
std::shared_ptr<Texture> PaintEye(Look look) {
  // The ground has the colour of the head's fur, so that the edge of the patch doesn't show.
  Canvas canvas(256, 256, FUR);
  const Vec2 middle(0.5f, 0.47f);
  // Offsets count from the middle in parts of the picture's width, with y upwards, as EyePatch
  // lays out its uv.
  const auto at = [=](float x, float y) { return middle + Vec2(x, y); };
  const Color line = Hex(0x231E3F);
  // A closed eye is two strokes of line and nothing else, so it leaves before lid and iris are
  // reckoned.
  if (look == Look::Closed) {
    canvas.Fill(
        Stroke({at(-0.34f, -0.02f), at(-0.16f, -0.13f), at(0.08f, -0.12f), at(0.3f, 0.08f), at(0.4f, 0.2f)},
               0.035f, 0.07f),
        line);
    canvas.Fill(Stroke({at(0.24f, 0.0f), at(0.4f, 0.02f)}, 0.04f, 0.01f), line);
    return canvas.Picture();
  }
  // The outer corner stays at 0.13 for both looks. An open lid at 0.235 arches above it, while a
  // sharp one at 0.1 lies below it and slants down towards the nose.
  const float lid = look == Look::Sharp ? 0.1f : 0.235f;
  const Area open = Polygon({at(-0.33f, -0.1f), at(-0.2f, lid * 0.55f), at(0.0f, lid), at(0.2f, lid + 0.02f),
                             at(0.34f, 0.13f), at(0.22f, -0.09f), at(0.02f, -0.19f), at(-0.18f, -0.17f)},
                            0.03f);
  // Later fills lie on earlier ones: white, iris, pupil, glints, and last the dark lines, which
  // cover the edges of the opening.
  canvas.Fill(open, Hex(0xFFF8E6));
  const Vec2 iris = at(0.0f, 0.0f);
  // The iris is 0.225 high from its middle, more than a sharp lid leaves free, so it is cut to the
  // opening.
  canvas.Fill(open && Oval(iris, {0.185f, 0.225f}), [=](Vec2 p) {
    // The weight is 0 from 0.16 below the iris's middle downwards and 1 from 0.2 above it upwards.
    return Mixed(Hex(0xFFE27A), Hex(0xD9781F), std::clamp((p.y - iris.y + 0.16f) / 0.36f, 0.0f, 1.0f));
  });
  canvas.Fill(open && Oval(iris, {0.05f, 0.17f}), Hex(0x2A1B38), 0.015f);
  canvas.Fill(open && Oval(iris + Vec2(0.075f, 0.095f), {0.05f, 0.06f}), Hex(0xFFFFFF));
  canvas.Fill(open && Oval(iris + Vec2(-0.07f, -0.1f), {0.025f, 0.028f}), Hex(0xFFFFFF));
  // The lash line is reckoned from lid too, so it follows the edge of the opening: with a lid at
  // 0.235 it passes at 0.27.
  canvas.Fill(Stroke({at(-0.4f, -0.2f), at(-0.33f, -0.07f), at(-0.2f, lid * 0.6f + 0.02f),
                      at(0.0f, lid + 0.035f), at(0.21f, lid + 0.05f), at(0.37f, 0.16f), at(0.47f, 0.27f)},
                     0.03f, 0.075f),
              line);
  // The lower line doesn't depend on lid and is the same for Open and Sharp.
  canvas.Fill(
      Stroke({at(-0.3f, -0.16f), at(-0.1f, -0.215f), at(0.08f, -0.2f), at(0.26f, -0.08f), at(0.36f, 0.12f)},
             0.02f, 0.045f),
      line);
  return canvas.Picture();
}

// The piece of the head around an eye, a hair above it, with the eye's picture on it.
Shape EyePatch(const Shape& skin) {
  const Vec3 middle = HEAD + Vec3(0.0395f, 0.0285f, 0.081f);
  const Vec3 out = glm::normalize(Vec3(0.62f, 0.2f, 0.78f));
  // Right is level and points away from the nose, and up completes the frame. This works as long
  // as out isn't vertical, where the cross product would vanish.
  const Vec3 right = glm::normalize(glm::cross(Vec3(0, 1, 0), out));
  const Vec3 up = glm::cross(out, right);
  constexpr float SIZE = 0.064f;
  Shape patch = skin.Without([=](Vec3 p) {
    const Vec3 q = p - middle;
    // The circle below reaches without end along out. Without this limit it would also keep skin
    // on the far side of the head.
    if (std::abs(glm::dot(q, out)) > 0.035f) return -1.0f;
    // The radius is 0.064 * 0.49 = 0.03136, a little less than half the picture, so that uv stays
    // between 0.01 and 0.99.
    return SIZE * 0.49f - std::hypot(glm::dot(q, right), glm::dot(q, up));
  });
  for (Corner& corner : patch.corners) {
    const Vec3 q = corner.position - middle;
    corner.uv = Vec2(glm::dot(q, right), glm::dot(q, up)) / SIZE + 0.5f;
    // The head keeps its own skin below the patch. Lifting the patch along its normals keeps the
    // two from flickering through each other. uv is taken first, from the place before the lift.
    corner.position += corner.normal * 0.0006f;
    corner.color = Color{};
  }
  // Mirroring the finished patch lets one picture serve both eyes, with its outer corner outwards
  // on each.
  return patch.WithMirrored();
}

// The lower half of the muzzle is the jaw, which hangs on a hinge at its back.
constexpr Vec3 JAW = HEAD + Vec3(0, -0.016f, 0.052f);
// Negative below the mouth. The line climbs by 0.04 for each unit forwards, and MouthSide repeats
// that slope, so both have to change together.
float BelowMouth(Vec3 p) {
  return p.y - JAW.y - (p.z - JAW.z) * 0.04f;
}
// The larger of two regions is negative only where both are: below the mouth and in front of the
// hinge. Head cuts this region away and Jaw cuts away all the rest, so the two pieces share one
// edge.
float JawRegion(Vec3 p) {
  return std::max(BelowMouth(p), JAW.z - p.z);
}
// What is seen of the mouth when it opens: the jaw's upper side, or what closes on it.
Shape MouthSide(bool is_jaw) {
  Shape side;
  constexpr int COUNT = 14;
  const Where head = HeadField();
  // Fifteen rows of six corners run from the hinge to 0.117 in front of it, each as wide as the
  // head is there.
  for (int i = 0; i <= COUNT; ++i) {
    const float z = JAW.z + 0.117f * static_cast<float>(i) / COUNT;
    // The jaw's side lies 0.0006 below the cut and the head's side as much above it, so that the
    // two don't coincide when the mouth is shut.
    const Vec3 middle(0, JAW.y + (z - JAW.z) * 0.04f + (is_jaw ? -0.0006f : 0.0006f), z);
    float inside = 0, outside = 0.06f;
    // Halves the span between a point inside the head and one outside, 16 times, which narrows
    // 0.06 to less than 0.000001. If the middle itself is outside, the row shrinks to almost no
    // width.
    for (int k = 0; k < 16; ++k) {
      const float half = (inside + outside) / 2;
      (head(middle + Vec3(half, 0, 0)) < 0 ? inside : outside) = half;
    }
    // The lips are cream, what is between them red.
    const float lip = inside * std::min(0.72f, 0.1f * static_cast<float>(COUNT - i));
    // The red takes 0.72 of the width up to row 6, then narrows to nothing at row 14. Corners at
    // the lips come twice, once in each colour, so that the colour changes sharply instead of
    // blending across.
    const std::pair<float, Color> across[] = {{-inside, CREAM}, {-lip, CREAM}, {-lip, GUMS},
                                              {lip, GUMS},      {lip, CREAM},  {inside, CREAM}};
    for (const auto& [x, color] : across)
      side.corners.push_back({middle + Vec3(x, 0, 0), Vec3(0, is_jaw ? 1 : -1, 0), Vec2(0), color});
    // The first row has none before it to join.
    if (i == 0) continue;
    const auto at = static_cast<uint32_t>(6 * i);
    // Strips lie between corners 0 and 1, 2 and 3, 4 and 5; the gaps between them have no width.
    // For row 2 and k = 2 the triangles are 8, 9, 15 and 8, 15, 14.
    for (const uint32_t k : {0u, 2u, 4u}) {
      side.triangles.push_back({{at + k - 6, at + k - 5, at + k + 1}});
      side.triangles.push_back({{at + k - 6, at + k + 1, at + k}});
    }
  }
  return side.In(MATT);
}

// The mask is painted on the whole skin before the jaw is cut out, and a mouth side then closes
// the cut from below.
Shape Head(const Shape& skin) {
  // Behind the hinge the constant 1 stays far from zero, so the dark line follows the mouth and
  // doesn't run on around the head.
  const auto mouth = [](Vec3 p) { return p.z > JAW.z + 0.006f ? BelowMouth(p) : 1.0f; };
  Shape head =
      skin.Colored(FUR).In(MATT).Painted(Mask, CREAM).Without(JawRegion).Lined(mouth, 0.0022f, DARK) +
      MouthSide(false);
  // Three golden flames lie on the brow.
  const auto on_brow = [field = HeadField()](Vec2 at) {
    // Looks for the head's surface straight ahead of a point by halving 0.2 twenty times. This
    // needs HEAD.z to be inside at that point; the flames then lie on the brow even if HeadField
    // changes.
    float inside = HEAD.z, outside = HEAD.z + 0.2f;
    for (int i = 0; i < 20; ++i) {
      const float middle = (inside + outside) / 2;
      (field({at, middle}) < 0 ? inside : outside) = middle;
    }
    return Vec3(at, inside);
  };
  for (const float side : {-1.0f, 0.0f, 1.0f}) {
    // The middle flame is the large one, and its neighbours have 0.72 of its size.
    const float size = side == 0 ? 1 : 0.72f;
    const auto at = [&](float x, float y) {
      // side moves the outer flames apart, leans them outwards and lifts them by 0.002. The tip of
      // the right one, x = 0.2 and y = 1.4, comes to 0.0095 + (0.35 + 0.2) * 0.0072 = 0.0135 from
      // the middle.
      return on_brow({side * 0.0095f + (side * 0.25f * y + x) * 0.01f * size,
                      HEAD.y + 0.043f + std::abs(side) * 0.002f + y * 0.018f * size});
    };
    head += Tube(Stations{{at(0, 0), Vec2(0.0008f)},
                          {at(0, 0.35f), {0.0042f * size, 0.0016f}},
                          {at(0, 0.75f), {0.003f * size, 0.0014f}},
                          {at(side * 0.2f, 1.4f), Vec2(0.0004f)}},
                 10, 3)
                .Colored(GOLD)
                .In(METAL);
  }
  const Shape nose = Ball({0.0125f, 0.009f, 0.009f}, 14)
                         .Moved(HEAD + Vec3(0, -0.0005f, 0.1705f))
                         .Colored(Hex(0x2B2440))
                         .In(GLOSSY);
  return head + nose;
}

// The negated region removes all but the jaw. What is left is cream all over, without Mask, and
// its own mouth side closes it on top.
Shape Jaw(const Shape& skin) {
  return skin.Colored(CREAM).In(MATT).Without([](Vec3 p) { return -JawRegion(p); }) + MouthSide(true);
}

// Both ear places are in the head's size before Worn. Bones and shapes each pass through Worn, so
// that the ears still turn at their roots.
constexpr Vec3 EAR{0.04f, 0.662f, 0.222f};
constexpr Vec3 EAR_TIP{0.058f, 0.73f, 0.212f};

// The cream inner ear is a thin second tube set in front of the first, so that it shows from the
// front only.
Shape Ear() {
  const Shape inner = Fur({{EAR + Vec3(0, -0.004f, 0.013f), {0.017f, 0.004f}},
                           {glm::mix(EAR, EAR_TIP, 0.5f) + Vec3(0, 0, 0.0115f), {0.0165f, 0.004f}},
                           {EAR_TIP + Vec3(0, 0, 0.0085f), {0.011f, 0.003f}}},
                          CREAM, 12);
  return Fur({{EAR + Vec3(-0.004f, -0.014f, 0), {0.026f, 0.016f}},
              {glm::mix(EAR, EAR_TIP, 0.45f), {0.0285f, 0.0125f}},
              {EAR_TIP, {0.0205f, 0.009f}}}) +
         inner;
}
// Begins at EAR_TIP a hair narrower than the ear ends there, 0.0203 against 0.0205, so its start
// stays hidden in the ear.
Shape EarTip() {
  return Fur({{EAR_TIP, {0.0203f, 0.0088f}},
              {EAR_TIP + Vec3(0.007f, 0.03f, -0.003f), {0.013f, 0.006f}},
              {EAR_TIP + Vec3(0.011f, 0.068f, -0.004f), {0.001f, 0.001f}}},
             DARK);
}

// The head is modelled smaller than it is worn: foxes look best with a large one.
constexpr float HEAD_SIZE = 1.3f;
// HEAD stays where it is and all else moves away from it: EAR, 0.067 above HEAD, comes to 0.595 +
// 0.067 * 1.3 = 0.682.
Vec3 Worn(Vec3 place) {
  return HEAD + (place - HEAD) * HEAD_SIZE;
}
// Does to a shape what the other Worn does to a point. It is brought to the origin first so that
// scaling leaves HEAD in place.
Shape Worn(const Shape& shape) {
  return shape.Moved(-HEAD).Scaled(HEAD_SIZE).Moved(HEAD);
}

// ---- Trunk ----------------------------------------------------------------------------------

// A pointed tuft that lies on the fur.
Shape Tuft(Vec3 from, Vec3 to, float width, Color color) {
  // Widest a little before the middle and less than half as thick as wide; it starts blunt and
  // ends in a point, so the order of from and to matters.
  const Vec3 middle = glm::mix(from, to, 0.45f);
  return Tube(
             Stations{
                 {from, {width * 0.7f, width * 0.4f}}, {middle, {width, width * 0.45f}}, {to, Vec2(0.0008f)}},
             10, 3)
      .Colored(color)
      .In(MATT);
}

Shape Collar() {  // a cord with a bell
  const Vec3 way = HEAD - NECK2;
  // The cord sits 0.36 of the way from NECK2 to HEAD, at about y 0.55, and faces along that line,
  // so it follows when either bone is moved.
  const Vec3 cord = NECK2 + way * 0.36f;
  Shape collar = (Ring(0.051f, 0.0075f, 28).Aimed(cord, cord + way) +
                  Ring(0.0505f, 0.006f, 28).Aimed(cord + way * 0.16f, cord + way))
                     .Colored(CORD)
                     .In(SATIN);
  const Vec3 bell = cord + Vec3(0, -0.036f, 0.056f);
  // The slit is dark where both hold: within 0.0022 of the middle and below the bell's centre. The
  // line around the bell lies just above it.
  collar +=
      Ball(Vec3(0.0185f), 20)
          .Moved(bell)
          .Colored(GOLD)
          .In(METAL)
          .Painted([=](Vec3 p) { return std::max(std::abs(p.x) - 0.0022f, p.y - bell.y + 0.002f); }, DARK)
          .Lined([=](Vec3 p) { return p.y - bell.y - 0.002f; }, 0.0025f, Hex(0xB98A35));
  // Each loop of the bow ends at the point where it began, which closes it.
  for (const float side : {-1.0f, 1.0f})
    collar += Tube(std::vector<Vec3>{bell + Vec3(0, 0.017f, 0), bell + Vec3(side * 0.017f, 0.024f, -0.004f),
                                     bell + Vec3(side * 0.021f, 0.009f, -0.002f), bell + Vec3(0, 0.017f, 0)},
                   0.0032f, 8, 3)
                  .Colored(CORD);
  return collar;
}

// From the hips to the head in one piece, so that nothing shows where it bends.
Shape Trunk() {
  // The field runs on to HEAD and to the first tail bone, so that the trunk overlaps the head and
  // the tail, which are shapes of their own.
  const Where body = Flow(
      0.04f, {EggAt({0, 0.395f, 0.055f}, {0.068f, 0.09f, 0.1f}), Limb({0, 0.42f, 0.09f}, 0.06f, NECK, 0.055f),
              Limb(CHEST + Vec3(0, -0.006f, -0.02f), 0.054f, HIPS + Vec3(0, 0.002f, 0.03f), 0.048f),
              EggAt(HIPS + Vec3(0, -0.002f, -0.015f), {0.054f, 0.062f, 0.082f}),
              Limb(HIPS, 0.038f, TAIL[0].point, 0.024f), Limb(NECK, 0.055f, NECK2, 0.05f),
              Limb(NECK2, 0.05f, HEAD + Vec3(0, 0, 0.01f), 0.045f)});
  const auto front = [](Vec3 p) {  // of chest and throat
    const float height = std::clamp((p.y - 0.355f) / 0.18f, 0.0f, 1.0f);
    // At y 0.455 and in the middle, 0.1 * 0.806 = 0.081 must be outweighed, so cream begins at z
    // 0.124. At 0.05 to the side it begins 0.032 further in front.
    return (p.y - 0.355f) * (1 - height * 0.35f) - (p.z - 0.06f) * 1.25f + std::abs(p.x) * 0.8f;
  };
  // The edge lies at 0.352 and falls as fast as z grows in front of 0.04, which leaves the front
  // of the chest to the other region.
  const auto underside = [](Vec3 p) { return p.y - 0.352f + std::max(p.z - 0.04f, 0.0f); };
  // The smaller of the two regions is negative where either is, so chest and belly become one
  // cream field.
  Shape trunk = Skin(body, 0.0145f)
                    .Colored(FUR)
                    .In(MATT)
                    .Painted([=](Vec3 p) { return std::min(front(p), underside(p)); }, CREAM);
  // The middle tuft hangs 0.03 lower than its neighbours, and a second pair below is left out in
  // the middle.
  for (const float side : {-1.0f, 0.0f, 1.0f}) {
    trunk += Tuft({side * 0.026f, 0.445f, 0.135f},
                  {side * 0.034f, 0.35f - (side == 0 ? 0.03f : 0.0f), 0.168f - std::abs(side) * 0.018f},
                  0.024f, CREAM);
    if (side != 0)
      trunk += Tuft({side * 0.03f, 0.4f, 0.125f}, {side * 0.022f, 0.305f, 0.118f}, 0.022f, CREAM);
  }
  // As part of this shape the collar is shared out among the same bones as the fur and bends with
  // the neck.
  return trunk + Collar();
}

// ---- Limbs ----------------------------------------------------------------------------------

// A golden ring hides where a paw turns.
Shape Anklet(Vec3 place, Vec3 way, float radius) {
  return Ring(radius, 0.0052f, 20).Aimed(place, place + way).Colored(GOLD).In(METAL);
}
// Dark socks with a jagged edge.
Where Sock(float height) {
  // The remainder runs between -1 and 1, so the edge zigzags from height to 0.011 above it: 0.185
  // to 0.196 on a foreleg. The 1e-3 keeps the second argument above zero.
  return [=](Vec3 p) {
    return p.y - height -
           0.011f *
               std::abs(std::remainder(std::atan2(p.x - 0.06f, 1e-3f + std::abs(p.z - 0.05f)) * 2.2f, 2.0f));
  };
}

// The sock is painted before tuft and anklet are added, so these keep their own colours.
Shape Foreleg() {
  return Fur({{SHOULDER + Vec3(-0.004f, 0.012f, -0.004f), {0.03f, 0.05f}},
              {glm::mix(SHOULDER, ELBOW, 0.5f), {0.0265f, 0.036f}},
              {ELBOW, {0.021f, 0.022f}},
              {glm::mix(ELBOW, WRIST, 0.45f), {0.0175f, 0.0185f}},
              {WRIST, Vec2(0.0158f)},
              {FOREPAW, Vec2(0.0165f)}},
             FUR, 16, 4)
             .Painted(Sock(0.185f), DARK) +
         Tuft(ELBOW + Vec3(0, 0.04f, -0.01f), ELBOW + Vec3(0, 0.008f, -0.042f), 0.014f, FUR) +
         Anklet(WRIST + Vec3(0, 0.02f, -0.002f), ELBOW - WRIST, 0.0165f);
}
// The sole ends 0.0195 + 0.0205 = 0.04 below the given place, and so do the toes. Both paw bones
// are 0.04 high, so the paws just stand on the ground.
Shape Paw(Vec3 paw) {
  Shape shape = Ball({0.022f, 0.0205f, 0.03f}, 18).Moved(paw + Vec3(0, -0.0195f, 0.009f));
  // Toes stand 0.0051 and 0.0153 to either side. The outer ones are set back by 0.00525 instead of
  // 0.00175, which rounds the front.
  for (const float side : {-1.5f, -0.5f, 0.5f, 1.5f})
    shape += Ball({0.0072f, 0.0125f, 0.0155f}, 12)
                 .Moved(paw + Vec3(side * 0.0102f, -0.0275f, 0.034f - std::abs(side) * 0.0035f));
  return shape.Colored(DARK).In(MATT);
}
// The tube reaches down to HINDPAW, where the paw is a shape of its own.
Shape HindLeg() {
  return Fur({{THIGH + Vec3(0, 0.012f, 0.004f), {0.03f, 0.062f}},
              {glm::mix(THIGH, KNEE, 0.45f) + Vec3(0.004f, 0, 0), {0.031f, 0.054f}},
              {KNEE, {0.022f, 0.025f}},
              {glm::mix(KNEE, HOCK, 0.45f), {0.018f, 0.023f}},
              {HOCK, {0.0145f, 0.0155f}},
              {HINDPAW, Vec2(0.0158f)}},
             FUR, 16, 4)
             .Painted(Sock(0.104f), DARK) +
         Tuft(HOCK + Vec3(0, 0.035f, 0.012f), HOCK + Vec3(0, 0.005f, -0.045f), 0.012f, FUR) +
         Anklet(HINDPAW + Vec3(0, 0.034f, -0.006f), HOCK - HINDPAW, 0.0165f);
}

// ---- Tail -----------------------------------------------------------------------------------

Shape Tail() {
  // All ten stations go into the tube, two more than there are bones, so the tip runs on beyond
  // the last bone.
  Shape tail = Tube(Stations(std::begin(TAIL), std::end(TAIL)), 20, 4, {1, 0, 0}).Colored(FUR).In(MATT);
  // Tongues of fur stand off behind and at the sides.
  for (size_t i = 2; i < TAIL_COUNT - 1; ++i) {
    const Vec3 way = TAIL[i + 1].point - TAIL[i].point;
    // Square to the way and to x, this points to the outer side of the tail's arch.
    const Vec3 back = glm::normalize(glm::cross(way, Vec3(1, 0, 0)));
    for (const float side : {-1.0f, 1.0f}) {
      const Vec3 out = glm::normalize(Vec3(side, 0, 0) + back * 0.35f);
      const float radius = TAIL[i + 1].radii.x;
      // Roots lie at 0.62 of the radius, hidden in the tail, and tips at 1.14, outside it. For a
      // radius of 0.078 that is 0.048 and 0.089.
      tail += Tuft(TAIL[i].point + way * 0.1f + out * radius * 0.62f,
                   TAIL[i + 1].point + way * 0.85f + out * radius * 1.14f, radius * 0.46f, FUR);
    }
  }
  // The tip is cream, with tongues of flame between.
  const Vec3 line = TAIL[5].point;
  const Vec3 along = glm::normalize(TAIL[7].point - TAIL[5].point);
  // Makes a region that begins shift beyond TAIL[5] and reaches to the end. Its edge has five
  // tongues, as the angle times 5 / pi passes five periods of 2 on its way around.
  const auto tip = [=](float shift) -> Where {
    return [=](Vec3 p) {
      const float angle = std::atan2(p.x, glm::dot(p - line, glm::cross(along, Vec3(1, 0, 0))));
      return shift + 0.035f * std::abs(std::remainder(angle * 5 / 3.1416f, 2.0f)) - glm::dot(p - line, along);
    };
  };
  // Dark begins 0 to 0.035 beyond TAIL[5] and cream 0.03 further. Cream must come second: it
  // covers all but a dark band, and the other way round dark would cover it.
  return tail.Painted(tip(0.0f), DARK).Painted(tip(0.03f), CREAM);
}

// ---- Parts ----------------------------------------------------------------------------------

Shape Flame(float size) {  // stands on the origin
  const Shape outer = Tube(Stations{{{0, 0.012f, 0}, Vec2(0.012f)},
                                    {{0, 0.028f, 0}, Vec2(0.02f)},
                                    {{0.004f, 0.052f, 0}, Vec2(0.0125f)},
                                    {{0.0f, 0.078f, 0}, Vec2(0.0055f)},
                                    {{0.009f, 0.1f, 0}, Vec2(0.0005f)}},
                           14, 3);
  // Coloured before it is scaled, so that the blend over a height of 0.09 fits a flame of any
  // size.
  return outer
      .Colored([](const Corner& corner) {
        return Mixed(FLAME, Hex(0x7C6BE0), std::clamp(corner.position.y / 0.09f, 0.0f, 1.0f));
      })
      .In(FIRE)
      .Scaled(size);
}
Shape FireWheel() {  // flames on a ring that stands behind the back
  Shape wheel = Ring(0.17f, 0.005f, 48).Turned({90, 0, 0}).Colored(GOLD).In(METAL);
  // Seven flames, 36 degrees apart, go from -108 to 108 and leave the lower part of the ring bare.
  // Each is moved out to the ring first and then turned around its centre.
  for (int i = 0; i < 7; ++i)
    wheel += Flame(0.85f).Moved({0, 0.172f, 0}).Turned({0, 0, -108 + 36 * static_cast<float>(i)});
  // Lifting the wheel by its radius puts its lowest point at the origin.
  return wheel.Moved({0, 0.17f, 0});
}
Shape Scroll() {  // lies across the mouth
  const Shape paper = Cylinder(0.0135f, 0.12f, 0.002f, 20).Colored(CREAM) +
                      Cylinder(0.0142f, 0.02f, 0.001f, 20).Colored(CORD);
  const Shape knob = Cylinder(0.0075f, 0.016f, 0.003f, 14).Moved({0, 0.067f, 0}).Colored(GOLD).In(METAL);
  // Paper and knobs are made upright; the second knob is the first turned over, and the last turn
  // lays them all across.
  return (paper + knob + knob.Turned({180, 0, 0})).Turned({0, 0, 90});
}
Shape Lantern() {  // hangs from the origin
  // The outline starts and ends at radius 0, which closes the paper below and above.
  const Shape paper = Lathe({{0, -0.115f},
                             {0.022f, -0.115f},
                             {0.035f, -0.1f},
                             {0.041f, -0.075f},
                             {0.035f, -0.05f},
                             {0.022f, -0.035f},
                             {0, -0.035f}},
                            24)
                          .Colored(Hex(0xFFE9C2));
  static const Finish PAPER{"Paper", 0.2f, 0, Hex(0x8A5A2A)};
  Shape shape = paper.In(PAPER);
  for (const float y : {-0.117f, -0.034f})
    shape += Cylinder(0.0235f, 0.008f, 0.002f, 20).Moved({0, y, 0}).Colored(DARK);
  return shape + Tube({Vec3(0, -0.032f, 0), Vec3(0, 0, 0)}, 0.002f, 6, 1).Colored(CORD) +
         Tube({Vec3(0, -0.12f, 0), Vec3(0, -0.15f, 0)}, 0.0035f, 8, 1).Colored(CORD);
}

// ---- All together ---------------------------------------------------------------------------

Vec3 Across(Vec3 place) {
  return {-place.x, place.y, place.z};
}

// Each bone is added after its parent. Sections, points and poses find bones by these names, so a
// name changed here has to change there too.
void AddBones(Figure& figure) {
  figure.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  figure.Bone("Hips", "Root", HIPS, Top(BallJoint("LOWER", "ANY", 0, 0)));
  figure.Bone("Belly", "Hips", BELLY, BallJoint("UPPER", "ROT", 35, 30, 11));
  figure.Bone("Chest", "Belly", CHEST, Top(BallJoint("UPPER", "ROT", 35, 30)));
  figure.Bone("Neck", "Chest", NECK, BallJoint("HEAD", "ROT", 70, 40));
  figure.Bone("Neck2", "Neck", NECK2, BallJoint("HEAD", "ROT", 40, 40, 11));
  figure.Bone("Head", "Neck2", HEAD, BallJoint("HEAD", "ANY", 75, 60));
  // The jaw's shape is enlarged by Worn, so its hinge must be as well.
  figure.Bone("Jaw", "Head", Worn(JAW), HingeJoint("HEAD", 'x', 0, 35, 12));
  const auto both = [&](const std::string& name, const std::string& parent, Vec3 place, Joint joint,
                        const std::string& area = "") {
    for (const char* side : {"R_", "L_"}) {
      // The joint is a copy, so its area can be set anew for each side, as in R_ARM and L_ARM.
      if (!area.empty()) joint.area = side + area;
      // Head, Chest and Hips stand in the middle and have no side. Another middle bone used as a
      // parent must join this list, or its children would look for a parent with a side to its
      // name.
      const bool is_pair = parent != "Head" && parent != "Chest" && parent != "Hips";
      const bool is_right = side[0] == 'R';
      figure.Bone(side + name, is_pair ? side + parent : parent, is_right ? place : Across(place),
                  is_right ? joint : Mirrored(joint));
    }
  };
  both("Ear", "Head", Worn(EAR), BallJoint("HEAD", "ROT", 70, 60, 11));
  both("EarTip", "Ear", Worn(EAR_TIP), BallJoint("HEAD", "ROT", 40, 30, 12));
  both("Shoulder", "Chest", SHOULDER, Top(BallJoint("", "ANY", 95, 40)), "ARM");
  both("Elbow", "Shoulder", ELBOW, HingeJoint("", 'x', -130, 18), "ARM");
  both("Wrist", "Elbow", WRIST, BallJoint("", "ROT", 100, 20, 11), "HAND");
  both("Forepaw", "Wrist", FOREPAW, BallJoint("", "ANY", 95, 40), "HAND");
  both("Thigh", "Hips", THIGH, Top(BallJoint("", "ANY", 95, 40)), "LEG");
  both("Knee", "Thigh", KNEE, HingeJoint("", 'x', -62, 90), "LEG");
  both("Hock", "Knee", HOCK, BallJoint("", "ROT", 90, 35, 11), "LEG");
  both("Hindpaw", "Hock", HINDPAW, BallJoint("", "ANY", 95, 40), "FOOT");
  std::vector<std::string> tail;
  for (int i = 0; i < TAIL_COUNT; ++i) {
    const bool is_end = i == 0 || i == TAIL_COUNT - 1;
    // Only the first and the last tail bone get ANY; those between get ROT.
    Joint joint = BallJoint("ETC", is_end ? "ANY" : "ROT", 50, 30, i % 3 == 0 ? 10 : 11);
    joint.is_top = i == 0;
    figure.Bone(TailName(i), i == 0 ? "Hips" : TailName(i - 1), TAIL[i].point, joint);
    tail.push_back(TailName(i));
  }
  figure.Chain(tail, 40);
}

void MakeKitSune(const std::filesystem::path& package) {
  Figure figure("Kit_sune");
  // Bones come first, as all that follows is attached to them by name.
  AddBones(figure);
  const auto both = [&](const std::string& bone, const Shape& shape) {
    figure.Section("R_" + bone, shape);
    figure.Section("L_" + bone, shape.Mirrored());
  };
  // One skin serves head, jaw and eye patches, so that their edges fit corner for corner.
  const Shape skin = Skin(HeadField(), 0.0088f);
  figure.Section("Head", Worn(Head(skin)));
  static const Finish OPEN{"Eyes_open", 0.12f, 0, {0, 0, 0, 0}, 1, false, false, PaintEye(Look::Open)};
  static const Finish CLOSED{"Eyes_closed", 0.12f, 0, {0, 0, 0, 0}, 1, false, false, PaintEye(Look::Closed)};
  static const Finish SHARP{"Eyes_sharp", 0.12f, 0, {0, 0, 0, 0}, 1, false, false, PaintEye(Look::Sharp)};
  const Shape eyes = Worn(EyePatch(skin));
  // All three swaps share one shape and differ in finish. The finish's name is what a pose asks
  // for, as in Eyes_closed.
  for (const Finish* finish : {&OPEN, &CLOSED, &SHARP})
    figure.Swap("Eyes", finish->name, "Head", eyes.In(*finish));
  figure.Section("Jaw", Worn(Jaw(skin)));
  both("Ear", Worn(Ear()));
  both("EarTip", Worn(EarTip()));
  // One shape is shared among these bones. Head isn't one of them, so the upper end of the trunk
  // goes with the neck below the skull.
  figure.SoftSections({"Hips", "Belly", "Chest", "Neck", "Neck2"}, Trunk(), 0.03f);
  for (const std::string side : {"R_", "L_"}) {
    const auto on_side = [&](const Shape& shape) { return side == "R_" ? shape : shape.Mirrored(); };
    figure.SoftSections({side + "Shoulder", side + "Elbow", side + "Wrist"}, on_side(Foreleg()), 0.018f);
    figure.SoftSections({side + "Thigh", side + "Knee", side + "Hock"}, on_side(HindLeg()), 0.018f);
  }
  // Paws are hard sections, built where their bones are.
  both("Forepaw", Paw(FOREPAW));
  both("Hindpaw", Paw(HINDPAW));
  std::vector<std::string> tail;
  for (int i = 0; i < TAIL_COUNT; ++i) tail.push_back(TailName(i));
  figure.SoftSections(tail, Tail(), 0.035f);

  // Worn carries this along with the enlarged muzzle, to about y 0.57 and z 0.381.
  figure.Point("Mouth", "Head", Worn(HEAD + Vec3(0, -0.0195f, 0.135f)));
  figure.Point("Back", "Chest", {0, 0.5f, 0.01f});
  // TAIL[TAIL_COUNT] is a station without a bone, beyond the last joint, so what hangs here swings
  // with the tip.
  figure.Point("Tail", TailName(TAIL_COUNT - 1), TAIL[TAIL_COUNT].point + Vec3(0, 0.0f, 0.05f));
  // The second name is the one that poses put in place; the list tells which points may hold the
  // part.
  figure.Part("Scroll_set", "Scroll", {"Mouth"}, Scroll());
  figure.Part("Lantern_set", "Lantern", {"Mouth", "Tail"}, Lantern());
  figure.Part("Fire_set", "Fire_wheel", {"Back"}, FireWheel());

  figure.Arrange("Ears", "Ears_up", {{"R_Ear", Vec3(0)}, {"L_Ear", Vec3(0)}});
  // The z angles have opposite signs, so that the ears fold as mirror images.
  figure.Arrange("Ears", "Ears_back", {{"R_Ear", {-52, 0, -22}}, {"L_Ear", {-52, 0, 22}}});
  figure.Write(package);
  WritePoses(figure, package);
}

// Hands the name and the builder to Adds when the program sets up its globals.
const Adds KIT_SUNE("Kit_sune", &MakeKitSune);

}  // namespace

}  // namespace sculptor::kit_sune
