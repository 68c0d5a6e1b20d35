/*
 * Supplies what dolls are put together from: joints, soft limbs, hands, painted faces, hair,
 * skirts and hand poses. The measures in Build place both bones and skin, so limbs fit the joints
 * they bend at. AddBody comes first, as AddFingers, AddGrips and AddSkirt refer to its "Hand" and
 * "Hips" by name. Face paints a picture and FaceShape makes the surface for it, and both rely on
 * the frame from FACE_FROM to FACE_TO. Paired places are given for the right side, at positive x,
 * and mirrored for the left.
 */
#include "content/sculptor/Doll.h"

#include "content/sculptor/Canvas.h"
#include "content/sculptor/Field.h"

#include <cmath>

namespace sculptor {

// ---- Bones ----------------------------------------------------------------------------------

namespace {

// The hand hangs from the wrist, as long as a hand of size 1 is.
Vec3 InHand(const Build& build, Vec3 place) {
  return build.wrist + place * build.hand;
}
constexpr Vec3 PALM{0.004f, -0.026f, 0.002f};
constexpr Vec3 KNUCKLES{0.006f, -0.044f, 0.001f};
constexpr Vec3 FINGER_JOINT{0.004f, -0.062f, 0.001f};
constexpr Vec3 THUMB{0.0f, -0.018f, 0.016f};

}  // namespace

void AddBody(Figure& figure, const Build& build) {
  const auto at = [](float height) { return Vec3(0, height, 0); };
  figure.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  figure.Bone("Hips", "Root", at(build.hips), BallJoint("LOWER", "ANY", 0, 0));
  figure.Bone("Waist", "Hips", at(build.waist), BallJoint("UPPER", "ROT", 35, 60, 11));
  figure.Bone("Chest", "Waist", at(build.chest), Top(BallJoint("UPPER", "ROT", 30, 45)));
  figure.Bone("Neck", "Chest", at(build.neck), BallJoint("HEAD", "ROT", 25, 40, 11));
  figure.Bone("Head", "Neck", at(build.head), BallJoint("HEAD", "ANY", 40, 80));
  figure.BonePair("Arm", "Chest", build.shoulder, Top(BallJoint("ARM", "ANY", 170, 180)));
  // Has the knee's axis and range, but Reversed, as forearms fold forwards and shins backwards.
  figure.BonePair("Elbow", "Arm", build.elbow, Reversed(HingeJoint("ARM", 'x', 0, 145)));
  figure.BonePair("Hand", "Elbow", build.wrist, BallJoint("HAND", "ANY", 75, 90));
  figure.BonePair("Thigh", "Hips", build.hip, Top(BallJoint("LEG", "ANY", 120, 90)));
  figure.BonePair("Knee", "Thigh", build.knee, HingeJoint("LEG", 'x', 0, 145));
  figure.BonePair("Foot", "Knee", build.ankle, BallJoint("FOOT", "ANY", 65, 60));
}

// ---- Limbs ----------------------------------------------------------------------------------

Shape SoftArm(const Build& build, float radius) {
  const Vec3 palm = InHand(build, PALM);
  const float hand = build.hand;
  // Each limb starts about as thick as the one before ends, so elbow and wrist show no step. The
  // palm's egg grows with the hand's size, the limbs' thickness with radius.
  return Skin(Flow(0.012f, {Limb(build.shoulder, radius * 1.08f, build.elbow, radius * 0.88f),
                            Limb(build.elbow, radius * 0.88f, build.wrist, radius * 0.64f),
                            Limb(build.wrist, radius * 0.62f, palm, radius * 0.6f),
                            EggAt(palm, Vec3(0.0105f, 0.021f, 0.0185f) * hand)}),
              0.0075f);
}

Shape SoftLeg(const Build& build, float radius) {
  // The calf sits 28 percent of the way from knee to ankle and a little to the back. The leg keeps
  // its width down to there and then narrows.
  const Vec3 calf = glm::mix(build.knee, build.ankle, 0.28f) + Vec3(0, 0, -radius * 0.12f);
  return Skin(Flow(0.02f, {Limb(build.hip, radius * 1.15f, build.knee, radius * 0.78f),
                           Limb(build.knee, radius * 0.78f, calf, radius * 0.78f),
                           Limb(calf, radius * 0.8f, build.ankle, radius * 0.5f)}),
              0.01f);
}

void AddFingers(Figure& figure, const Build& build, Color color, const Finish& finish) {
  figure.BonePair("Thumb", "Hand", InHand(build, THUMB), BallJoint("HAND", "ROT", 60, 60, 12));
  figure.BonePair("Fingers", "Hand", InHand(build, KNUCKLES),
                  Reversed(HingeJoint("HAND", 'z', -25, 100, 11)));
  figure.BonePair("FingerTips", "Fingers", InHand(build, FINGER_JOINT),
                  Reversed(HingeJoint("HAND", 'z', -10, 110, 12)));
  const auto finger = [&](Vec3 from, Vec3 to, float radius, float end) {
    return Tube({{InHand(build, from), Vec2(radius * build.hand)},
                 {InHand(build, to), Vec2(end * build.hand)}},
                10, 2)
        .Colored(color)
        .In(finish);
  };
  // Both pieces hang on one bone and share their middle point, so the thumb turns as a whole.
  figure.SectionPair("Thumb", finger(THUMB, THUMB + Vec3(-0.004f, -0.016f, 0.011f), 0.0062f, 0.006f) +
                                  finger(THUMB + Vec3(-0.004f, -0.016f, 0.011f),
                                         THUMB + Vec3(-0.008f, -0.031f, 0.012f), 0.006f, 0.005f));
  Shape upper, tips;
  constexpr float LENGTHS[] = {0.9f, 1, 0.96f, 0.8f};  // from the forefinger on
  for (int i = 0; i < 4; ++i) {
    // Fingers stand 0.009 apart, the forefinger foremost. A short one has its joint higher: at
    // length 0.8 by 0.018 - 0.0144 = 0.0036, before the hand's size is applied.
    const float z = 0.0135f - 0.009f * static_cast<float>(i), length = LENGTHS[i];
    const Vec3 knuckle = KNUCKLES + Vec3(0, 0.003f, z),
               joint = FINGER_JOINT + Vec3(0, 0.018f - 0.018f * length, z * 1.06f);
    upper += finger(knuckle, joint, 0.0054f, 0.0051f);
    tips += finger(joint, joint + Vec3(-0.004f, -0.017f * length, 0), 0.0051f, 0.0043f);
  }
  figure.SectionPair("Fingers", upper);
  figure.SectionPair("FingerTips", tips);
}

void AddGrips(Figure& figure, const Build& build) {
  // Lies off the palm's middle on the side towards the body, where a held thing goes; the left one
  // is its mirror image in x.
  const Vec3 grip = InHand(build, PALM + Vec3(-0.017f, -0.016f, 0));
  figure.Point("R_Hand", "R_Hand", grip, {90, 0, 0});
  figure.Point("L_Hand", "L_Hand", grip * Vec3(-1, 1, 1), {90, 0, 0});
}

// ---- Faces ----------------------------------------------------------------------------------

namespace {

// The canvas is 0.4 metres wide, from here on.
constexpr Vec2 FACE_FROM{-0.2f, -0.195f};
constexpr Vec2 FACE_TO{0.2f, 0.205f};

// How high the upper lid stands.
float LidOf(Mood mood) {
  return mood == Mood::Surprised ? 1.08f : mood == Mood::Dreamy ? 0.5f : mood == Mood::Bold ? 0.78f : 1.0f;
}

// Paints around a place in another size.
struct Brush {
  Canvas& canvas;
  Vec2 middle;
  float size;

  void Fill(const Area& area, const std::function<Color(Vec2)>& color, float softness = 0) const {
    // Points are taken back to unscaled places, while distances are multiplied by size to be in
    // canvas units again, so a hard edge is still one pixel wide. With size 1.2, a point 0.12 from
    // the middle is looked up at 0.1.
    const auto inside = [middle = middle, size = size](Vec2 p) { return middle + (p - middle) / size; };
    canvas.Fill([=, size = size](Vec2 p) { return area(inside(p)) * size; },
                [=](Vec2 p) { return color(inside(p)); }, softness * size);
  }
  void Fill(const Area& area, Color color, float softness = 0) const {
    Fill(
        area, [color](Vec2) { return color; }, softness);
  }
};

void PaintEye(Canvas& whole, float side, Mood mood, const FaceColors& colors) {
  const Vec2 middle(0.5f + side * 0.19f, 0.41f);
  const Brush canvas{whole, middle, colors.eyes};
  const auto at = [=](float x, float y) { return middle + Vec2(x * side, y); };  // x leads outwards
  const bool is_glad = mood == Mood::Happy || (mood == Mood::Wink && side < 0);
  if (is_glad || mood == Mood::Asleep) {
    // A closed eye is one arc that this sign turns over: a glad one arches, a sleeping one sags.
    // For Wink just the eye at side -1 closes.
    const float up = is_glad ? 1.0f : -1.0f;
    const float y = is_glad ? 0.0f : -0.03f;
    canvas.Fill(Stroke({at(-0.088f, y - 0.03f * up), at(-0.045f, y + 0.035f * up), at(0.01f, y + 0.05f * up),
                        at(0.06f, y + 0.025f * up), at(0.102f, y - 0.035f * up)},
                       0.02f, 0.026f),
                colors.lash);
    for (const float out : {0.0f, 1.0f})
      canvas.Fill(Stroke({at(0.08f - out * 0.03f, y + (0.0f + out * 0.02f) * up),
                          at(0.125f - out * 0.03f, y + (is_glad ? 0.012f : -0.03f - out * 0.012f))},
                         0.015f, 0.004f),
                  colors.lash);
    return;
  }
  const float lid = LidOf(mood);
  const float small = mood == Mood::Surprised ? 0.84f : 1.0f;
  // A parabola, highest near the middle at 0.127 * lid and 0.075 * lid lower at 0.1 to each side.
  // Bold tilts it up outwards, Sad down: at x 0.1 by 0.028 and 0.025.
  const auto lid_at = [=](float x) {  // outwards
    const float t = (x - 0.005f) / 0.1f;
    return (0.127f - 0.075f * t * t) * lid + (mood == Mood::Bold ? 0.28f * x : 0.0f) -
           (mood == Mood::Sad ? 0.25f * x : 0.0f);
  };
  // A lowered lid doesn't shrink the oval but cuts it, while a raised one lets it grow. Iris and
  // pupil are joined with white by &&, so that the lid cuts them too.
  const Area white = Oval(middle, {0.088f, 0.118f * std::max(lid, 1.0f)}) &&
                     [=](Vec2 p) { return p.y - middle.y - lid_at((p.x - middle.x) * side); };
  canvas.Fill(white, Hex(0xFFFFFF));
  const Vec2 iris_middle = middle + Vec2(-0.006f * side, -0.006f);
  const Area iris = Oval(iris_middle, Vec2(0.071f, 0.104f) * small) && white;
  canvas.Fill(iris, [=](Vec2 p) {
    // Runs from 0 at 0.09 above the iris's middle to 1 at 0.09 below; squared, the middle gets
    // just a quarter of the lower colour.
    const float down = std::clamp((iris_middle.y + 0.09f - p.y) / 0.18f, 0.0f, 1.0f);
    return Mixed(colors.iris_above, colors.iris_below, down * down);
  });
  canvas.Fill(!Oval(iris_middle, Vec2(0.061f, 0.094f) * small) && iris,
              Mixed(colors.iris_above, colors.lash, 0.45f));
  canvas.Fill(Oval(iris_middle + Vec2(0, 0.008f), Vec2(0.03f, 0.05f) * small) && white,
              Mixed(colors.iris_above, Hex(0x0A0A20), 0.65f), 0.01f);
  canvas.Fill(Oval(iris_middle + Vec2(0, -0.062f) * small, Vec2(0.038f, 0.02f) * small),
              Mixed(colors.iris_below, Hex(0xFFFFFF), 0.6f).WithAlpha(0.8f), 0.02f);
  // The lid's shade, then lights, both from the same side.
  canvas.Fill(
      white && [=](Vec2 p) { return middle.y + lid_at((p.x - middle.x) * side) - 0.034f - p.y; },
      Mixed(colors.lash, Hex(0x4060A0), 0.5f).WithAlpha(0.42f), 0.02f);
  // The light moves down with the lid, or it would lie on the lashes: for Dreamy lid_at(0) is
  // about 0.063, so this is 0.028 instead of 0.046.
  const float height = std::min(0.046f, lid_at(0) - 0.035f);
  canvas.Fill(Oval(iris_middle + Vec2(-0.026f, height) * small,
                   Vec2(0.025f, 0.03f) * small * std::min(lid + 0.1f, 1.0f)),
              Hex(0xFFFFFF));
  canvas.Fill(Oval(iris_middle + Vec2(0.031f, -0.036f) * small, Vec2(0.012f, 0.015f) * small), Hex(0xFFFFFF));
  const auto on_lid = [&](float x) { return at(x, lid_at(x)); };
  // Comes after white and iris, as it covers the line where the lid cuts them.
  canvas.Fill(Stroke({on_lid(-0.085f), on_lid(-0.05f), on_lid(0.01f), on_lid(0.065f), on_lid(0.102f)}, 0.017f,
                     0.034f),
              colors.lash);
  canvas.Fill(Stroke({on_lid(0.09f), on_lid(0.09f) + Vec2(0.042f * side, 0.02f)}, 0.022f, 0.004f),
              colors.lash);
  canvas.Fill(Stroke({on_lid(0.06f), on_lid(0.06f) + Vec2(0.034f * side, 0.034f)}, 0.015f, 0.004f),
              colors.lash);
  canvas.Fill(Stroke({at(0.045f, -0.109f), at(0.0f, -0.121f), at(-0.035f, -0.114f)}, 0.009f, 0.004f),
              colors.lash);
}

void PaintMouth(Canvas& canvas, Mood mood, const FaceColors& colors) {
  const Vec2 mouth(0.5f, 0.235f);
  const auto at = [=](float x, float y) { return mouth + Vec2(x, y); };
  const Color tongue = Mixed(colors.lips, Hex(0xFFC0B0), 0.55f);
  const auto line = [&](const std::vector<Vec2>& points, float width = 0.012f) {
    canvas.Fill(Stroke(points, width), colors.lips);
  };
  switch (mood) {
    case Mood::Smile:
      line({at(-0.042f, 0.012f), at(0, -0.012f), at(0.042f, 0.012f)});
      break;
    case Mood::Dreamy:
      line({at(-0.03f, 0.004f), at(0, -0.007f), at(0.03f, 0.006f)});
      break;
    case Mood::Asleep:
      line({at(-0.022f, 0.0f), at(0, -0.006f), at(0.022f, 0.0f)});
      break;
    case Mood::Sad:
      line({at(-0.036f, -0.012f), at(0, 0.008f), at(0.036f, -0.012f)});
      break;
    case Mood::Bold:
      line({at(-0.04f, -0.004f), at(0.008f, -0.009f), at(0.05f, 0.016f)});
      break;
    case Mood::Wink: {
      // An oval cut off level at the top. The tongue is joined with it by && and so can't reach
      // past the lips.
      const Area open =
          Oval(at(0.004f, 0.018f), {0.05f, 0.05f}) && [=](Vec2 p) { return p.y - mouth.y - 0.014f; };
      canvas.Fill(open, colors.lips);
      canvas.Fill(open && Oval(at(0.004f, -0.035f), {0.032f, 0.024f}), tongue);
      break;
    }
    case Mood::Surprised:
      canvas.Fill(Oval(at(0, -0.01f), {0.022f, 0.03f}), colors.lips);
      canvas.Fill(Oval(at(0, -0.022f), {0.014f, 0.012f}), tongue);
      break;
    case Mood::Happy: {
      const Area open = Oval(at(0, 0.02f), {0.06f, 0.07f}) && [=](Vec2 p) { return p.y - mouth.y - 0.018f; };
      canvas.Fill(open, colors.lips);
      canvas.Fill(open && Oval(at(0, -0.055f), {0.04f, 0.032f}), tongue);
      break;
    }
  }
}

}  // namespace

Finish Face(const std::string& name, Mood mood, const FaceColors& colors) {
  Canvas canvas(512, 512, colors.skin);
  for (const float side : {-1.0f, 1.0f}) {
    canvas.Fill(Oval({0.5f + side * 0.275f, 0.255f}, {0.058f, 0.032f}), colors.blush.WithAlpha(0.55f), 0.06f);
    PaintEye(canvas, side, mood, colors);
    const float lift = mood == Mood::Surprised                      ? 0.03f
                       : mood == Mood::Bold || mood == Mood::Dreamy ? -0.012f
                                                                    : 0.0f;
    // For Bold the inner end is at 0.585 - 0.012 - 0.026 = 0.547 and the outer one at 0.599, which
    // makes a frown; Sad leans the other way.
    const float lean = mood == Mood::Bold ? 0.026f : mood == Mood::Sad ? -0.026f : 0.0f;  // up outwards
    canvas.Fill(Stroke({{0.5f + side * 0.12f, 0.585f + lift - lean},
                        {0.5f + side * 0.185f, 0.607f + lift},
                        {0.5f + side * 0.255f, 0.585f + lift + lean}},
                       0.012f, 0.007f),
                colors.brow);
  }
  PaintMouth(canvas, mood, colors);
  // Deep in their hair, faces would turn grey: they glow a little, and take hardly any shade.
  return {name, 0.25f, 0, Hex(0x4A3A33), 1, false, false, canvas.Picture(), 0.1f};
}

// The normals are bent towards the front and up: one that points straight down, (0, -1, 0),
// becomes (0, -0.08, 0.45) before its length is set to 1. The added part is longer than 0.4, so
// the sum is never zero.
Shape FaceShape() {
  const Where face =
      Flow(0.06f, {EggAt({0, 0.01f, 0}, {0.182f, 0.172f, 0.168f}),
                   EggAt({0, -0.06f, 0.035f}, {0.154f, 0.1f, 0.118f}), BallAt({0, -0.146f, 0.075f}, 0.026f)});
  // Without takes away where its function is below zero: here what is behind z -0.03, but only
  // above y -0.085, so the underside of the jaw stays.
  Shape shape = Skin(face, 0.021f)
                    .Without([](Vec3 p) { return std::max(p.z + 0.03f, -0.085f - p.y); })
                    .Projected(FACE_FROM, FACE_TO);
  // It takes light as if it were nearly flat and looked up, or chin and cheeks would be grey.
  for (Corner& corner : shape.corners)
    corner.normal = glm::normalize(corner.normal * 0.4f + Vec3(0, 0.32f, 0.45f));
  return shape;
}

// ---- Hair -----------------------------------------------------------------------------------

namespace {

// How far hair stands from the head's middle line at a height.
float HairRadius(float y) {
  // Shrinks from 0.2 at height 0 to nothing at the crown, 0.208; the max keeps the root from a
  // negative number above that. Further down it draws in slowly, to 0.172 at -0.16, and stops at
  // -0.2.
  if (y > 0) return 0.2f * std::sqrt(std::max(1 - std::pow(y / 0.208f, 2.0f), 0.0f));
  return 0.2f - 0.028f * std::pow(std::min(-y, 0.2f) / 0.16f, 2.0f);
}

}  // namespace

Shape HairCap() {
  return Ball({0.194f, 0.201f, 0.188f}, 32)
      .Without(
          Flow(0, {EggAt({0, -0.075f, 0.2f}, {0.166f, 0.15f, 0.24f}), Before({0, -0.165f, 0}, {0, -1, 0})}));
}

// Lays a flat tube through seven stations, from near the crown to the height lock.tip, which must
// not be above 0.208, or acos has no answer.
Shape HairLock(const Lock& lock) {
  std::vector<Station> stations;
  constexpr int COUNT = 7;
  // Even steps around the upper half of the head, then down.
  const float below = std::max(-lock.tip, 0.0f);
  // A tip below 0 takes the full quarter circle and then goes on down: for -0.1, length is 0.314 +
  // 0.1 = 0.414, and the last station's y is 0.314 - 0.414 = -0.1.
  const float arc = glm::radians(lock.tip < 0 ? 90 : glm::degrees(std::acos(lock.tip / 0.208f)));
  const float length = arc * 0.2f + below;
  for (int i = 0; i < COUNT; ++i) {
    const float part = static_cast<float>(i) / (COUNT - 1);
    const float way = 0.02f + part * (length - 0.02f);
    const float turned = std::min(way / 0.2f, arc);
    const float y = way / 0.2f <= arc ? 0.208f * std::cos(turned) : arc * 0.2f - way;
    // The sweep is full at the root and gone at the tip, and most of it is lost early: at part 0.5
    // a quarter is left.
    const float angle = glm::radians(lock.angle - lock.sweep * (1 - part) * (1 - part));
    const float radius =
        HairRadius(y) + lock.lift * std::min(part * 3, 1.0f) + lock.out * part * part - 0.004f;
    // Narrow at the root, wider on the way and closing at the tip, where the lower limits in the
    // station keep the tube from having no thickness.
    const float wide = lock.width *
                       std::pow(std::sin(std::min(0.12f + part * 0.95f, 1.0f) * 3.1416f * 0.5f), 0.8f) *
                       std::pow(1 - std::pow(part, 3.2f), 0.75f);
    stations.push_back({{std::sin(angle) * radius, y, std::cos(angle) * radius * 0.97f},
                        {std::max(wide, 0.0012f), std::max(std::min(wide * 0.45f, 0.017f), 0.001f)}});
  }
  const float angle = glm::radians(lock.angle - lock.sweep);
  return Tube(stations, 14, 3, {std::sin(angle) * 0.3f, 1, std::cos(angle) * 0.3f});
}

// ---- Clothes --------------------------------------------------------------------------------

namespace {

// In steps of 90 degrees from the front towards positive x; AddSkirt takes both angles and
// neighbours from this order.
const std::vector<std::string> SKIRT_BONES{"SkirtFront", "R_Skirt", "SkirtBack", "L_Skirt"};

// How much of the skirt follows the bone that stands at an angle from the front, of four.
Node::Share SkirtShare(float angle) {
  return [=](Vec3 p) {
    const float way = std::remainder(glm::degrees(std::atan2(p.x, p.z)) - angle, 360.0f);
    // The bones stand 90 degrees apart and the squares of sine and cosine add up to 1, so the four
    // shares do too: at 30 degrees the front gets 0.75, the right side 0.25 and the others
    // nothing.
    const float part = std::cos(glm::radians(std::min(std::abs(way), 90.0f)));
    return part * part;
  };
}

}  // namespace

void AddSkirt(Figure& figure, const Shape& skirt, float height, float radius) {
  // Front and back turn about the same axis, so their ranges mirror each other: 95 degrees one
  // way, 15 the other.
  figure.Bone("SkirtFront", "Hips", {0, height, radius}, HingeJoint("LOWER", 'x', -95, 15, 12));
  figure.Bone("SkirtBack", "Hips", {0, height, -radius}, HingeJoint("LOWER", 'x', -15, 95, 12));
  figure.BonePair("Skirt", "Hips", {radius, height, 0}, HingeJoint("LOWER", 'z', -15, 95, 12));
  for (size_t i = 0; i < SKIRT_BONES.size(); ++i) {
    const float angle = 90 * static_cast<float>(i);
    // Keeps what lies within 45 degrees of its bone, so the four sections make up the whole skirt.
    // At a seam both sides have shares of a half for the same two bones, which lets them move
    // alike.
    Node& section = figure.Section(
        SKIRT_BONES[i], skirt.Without([share = SkirtShare(angle)](Vec3 p) { return share(p) - 0.5f; }));
    section.Follow(figure.At(SKIRT_BONES[(i + 1) % 4]), SkirtShare(angle + 90));
    section.Follow(figure.At(SKIRT_BONES[(i + 3) % 4]), SkirtShare(angle - 90));
  }
}

// ---- Poses ----------------------------------------------------------------------------------

Pose& Grip(Pose& pose, const std::string& side) {
  // The hands are mirror images, so the turns change sign with the side. 80 and 85 degrees stay
  // within the 100 and 110 that AddFingers allows.
  const float way = side == "R_" ? -1 : 1;
  return pose.Turn(side + "Fingers", {0, 0, way * 80})
      .Turn(side + "FingerTips", {0, 0, way * 85})
      .Turn(side + "Thumb", {0, 0, way * 45});
}

Pose& Relax(Pose& pose) {
  // The sign is that of the right hand in Grip, and 16 is a fifth of the 80 there, so the fingers
  // bend just a little.
  return pose.TurnBoth("Fingers", {0, 0, -16}).TurnBoth("FingerTips", {0, 0, -22});
}

}  // namespace sculptor
