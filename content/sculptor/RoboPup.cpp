// Robo_pup: a small toy dog with a screen for a face.
#include "content/sculptor/Canvas.h"
#include "content/sculptor/Field.h"
#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"
#include "content/sculptor/World.h"

namespace sculptor {

namespace {

constexpr Color SHELL = Hex(0xFBF4EA);
constexpr Color TEAL = Hex(0x2BA8A2);
constexpr Color CORAL = Hex(0xFF8E72);
constexpr Color JOINT = Hex(0x4A4F5C);
constexpr Color GOLD = Hex(0xF7C65A);

const Finish BULB{"Bulb", 0.6f, 0, Hex(0x9A6A20)};

// The right side; the left one mirrors it.
constexpr Vec3 SHOULDER{0.062f, 0.15f, 0.085f};
// Elbows lie a little behind the line from shoulder to paw, knees a little before the one from
// thigh to paw. The hinge ranges in AddBones and the directions in Step are opposite for the same
// reason, so keep them in line when these points move.
constexpr Vec3 ELBOW{0.066f, 0.087f, 0.08f};
constexpr Vec3 FOREPAW{0.066f, 0.032f, 0.086f};
constexpr Vec3 THIGH{0.06f, 0.15f, -0.085f};
constexpr Vec3 KNEE{0.066f, 0.087f, -0.078f};
constexpr Vec3 HINDPAW{0.066f, 0.032f, -0.09f};
constexpr Vec3 HIPS{0, 0.17f, -0.06f};
constexpr Vec3 CHEST{0, 0.175f, 0.01f};
constexpr Vec3 NECK{0, 0.225f, 0.1f};
constexpr Vec3 HEAD{0, 0.262f, 0.118f};
constexpr Vec3 SKULL{0, 0.335f, 0.135f};
constexpr Vec3 EAR{0.078f, 0.395f, 0.115f};
// Lower than EAR and further out, so the ears hang to the sides.
constexpr Vec3 EAR_TIP{0.118f, 0.355f, 0.115f};
constexpr Vec3 TAIL{0, 0.215f, -0.135f};
constexpr Vec3 TAIL_TIP{0, 0.275f, -0.165f};

// Parents come before their children. AddShapes and the poses use the same names, so a bone
// renamed here must be renamed there.
void AddBones(Figure& pup) {
  pup.Bone("Root", "", Vec3(0), Top(BallJoint("LOWER", "ANY", 0, 0)));
  pup.Bone("Hips", "Root", HIPS, Top(BallJoint("LOWER", "ANY", 0, 0)));
  pup.Bone("Chest", "Hips", CHEST, Top(BallJoint("UPPER", "ROT", 35, 25)));
  pup.Bone("Neck", "Chest", NECK, BallJoint("HEAD", "ROT", 60, 50, 11));
  pup.Bone("Head", "Neck", HEAD, BallJoint("HEAD", "ANY", 60, 60));
  pup.Bone("Tail", "Hips", TAIL, BallJoint("ETC", "ROT", 80, 40));
  pup.Bone("TailTip", "Tail", TAIL_TIP, BallJoint("ETC", "ANY", 60, 40, 11));
  for (const float side : {1.0f, -1.0f}) {
    const std::string name = side > 0 ? "R_" : "L_";
    // Only x changes its sign: an ear at 0.078 gets its twin at -0.078.
    const auto at = [=](Vec3 place) { return place * Vec3(side, 1, 1); };
    pup.Bone(name + "Ear", "Head", at(EAR), BallJoint("HEAD", "ROT", 90, 50, 11));
    pup.Bone(name + "EarTip", name + "Ear", at(EAR_TIP), BallJoint("HEAD", "ROT", 60, 30, 12));
    pup.Bone(name + "Shoulder", "Chest", at(SHOULDER), Top(BallJoint(name + "ARM", "ANY", 110, 50)));
    // The elbow bends up to 130 degrees one way and 10 the other; the knee has the same range
    // turned round.
    pup.Bone(name + "Elbow", name + "Shoulder", at(ELBOW), HingeJoint(name + "ARM", 'x', -130, 10));
    pup.Bone(name + "Forepaw", name + "Elbow", at(FOREPAW), BallJoint(name + "HAND", "ANY", 110, 50));
    pup.Bone(name + "Thigh", "Hips", at(THIGH), Top(BallJoint(name + "LEG", "ANY", 110, 50)));
    pup.Bone(name + "Knee", name + "Thigh", at(KNEE), HingeJoint(name + "LEG", 'x', -10, 130));
    pup.Bone(name + "Hindpaw", name + "Knee", at(HINDPAW), BallJoint(name + "FOOT", "ANY", 110, 50));
  }
}

// Drawn at the first call and kept until the program ends, so references and pointers to this
// finish stay valid.
const Finish& Screen() {
  static const Finish screen = [] {
    Canvas canvas(384, 384, Hex(0x22303F));
    for (const float side : {-1.0f, 1.0f}) {
      const Vec2 eye(0.5f + 0.22f * side, 0.535f);
      // The wide, faint oval comes first, so that the eye itself is drawn over its middle.
      canvas.Fill(Oval(eye, {0.1f, 0.145f}), Hex(0x8CFFE8).WithAlpha(0.35f), 0.06f);
      // The colour runs over 0.25 of the height, half on either side of the eye's centre: 0.5 in
      // the centre and about 0.97 at the upper end, 0.118 above it.
      canvas.Fill(Oval(eye, {0.078f, 0.118f}), [=](Vec2 p) {
        return Mixed(Hex(0x4FE0D2), Hex(0xB8FFF2), std::clamp((p.y - eye.y) * 4 + 0.5f, 0.0f, 1.0f));
      });
      // The shift isn't multiplied by `side`: both glints sit on the same side of their eye, as
      // from one lamp.
      canvas.Fill(Oval(eye + Vec2(-0.024f, 0.045f), {0.026f, 0.034f}), Hex(0xFFFFFF));
      canvas.Fill(Oval({0.5f + 0.34f * side, 0.385f}, {0.05f, 0.028f}), Hex(0xFF8FA0), 0.012f);
    }
    return Finish{"Screen", 0.6f, 0, Hex(0x10202A), 1, false, false, canvas.Picture()};
  }();
  return screen;
}

Shape HeadShape() {
  const Where head = Flow(0.03f, {EggAt(SKULL, {0.112f, 0.092f, 0.094f}),
                                  EggAt(SKULL + Vec3(0, -0.03f, 0.01f), {0.098f, 0.062f, 0.088f})});
  // Negative inside a rounded rectangle that reaches 0.08 sideways and 0.046 up and down, with
  // corners of radius 0.04, its middle 0.004 above SKULL. At 0.08 beside that middle, `out` is
  // (0.04, -0.006) and the result 0. The last term keeps the back of the head out.
  const auto face = [](Vec3 p) {
    const Vec2 out = glm::abs(Vec2(p) - Vec2(SKULL) - Vec2(0, 0.004f)) - Vec2(0.08f, 0.046f) + 0.04f;
    return std::max(glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.0f) - 0.04f,
                    SKULL.z - p.z);
  };
  // The teal area is 0.007 wider all round and painted before the screen, so a rim of it remains.
  // The projected square reaches 0.09 each way and so holds the whole screen.
  Shape shape = Skin(head, 0.011f)
                    .Projected(Vec2(SKULL) - 0.09f, Vec2(SKULL) + 0.09f)
                    .Colored(SHELL)
                    .Painted([&](Vec3 p) { return face(p) - 0.007f; }, TEAL)
                    .Painted(face, Hex(0xFFFFFF), Screen());
  // Muzzle and nose below the screen.
  shape += Ball({0.036f, 0.024f, 0.03f}, 20).Moved(SKULL + Vec3(0, -0.053f, 0.078f)).Colored(SHELL);
  shape +=
      Ball({0.0155f, 0.011f, 0.011f}, 14).Moved(SKULL + Vec3(0, -0.042f, 0.105f)).Colored(CORAL).In(GLOSSY);
  shape += Ball({0.021f, 0.02f, 0.02f}, 14).Moved(SKULL + Vec3(0, 0.088f, 0)).Colored(CORAL).In(GLOSSY);
  return shape;
}

// A ball at the upper joint and a cone halfway to the next. The cone is only moved, never turned,
// which fits because the joints stand almost above each other; points further apart sideways would
// need a turn.
Shape Leg(Vec3 top, Vec3 middle, bool is_upper) {
  if (is_upper)
    return Ball(Vec3(0.029f), 16).Moved(top).Colored(JOINT) +
           Cone(0.025f, 0.031f, 0.045f, 0.008f, 16)
               .Moved((top + middle) / 2.0f - Vec3(0, 0.002f, 0))
               .Colored(SHELL);
  return Ball(Vec3(0.023f), 14).Moved(top).Colored(JOINT) +
         Cone(0.03f, 0.026f, 0.034f, 0.008f, 16)
             .Moved((top + middle) / 2.0f - Vec3(0, 0.002f, 0))
             .Colored(SHELL);
}

Shape Paw(Vec3 ankle) {
  // The plane is 0.03 below the ankle, which puts the sole at a height of 0.002 for both kinds of
  // paw.
  const Where paw = Inside(EggAt(ankle + Vec3(0, -0.012f, 0.01f), {0.034f, 0.027f, 0.042f}),
                           Before({0, ankle.y - 0.03f, 0}, {0, 1, 0}), 0.006f);
  // Two lines part the toes.
  return Skin(paw, 0.009f)
      .Colored(TEAL)
      .Painted(
          [=](Vec3 p) {
            return std::max({std::abs(std::abs(p.x - ankle.x) - 0.011f) - 0.0018f, ankle.z + 0.03f - p.z,
                             std::abs(p.y - ankle.y + 0.014f) - 0.007f});
          },
          Hex(0x1D7F80));
}

void AddShapes(Figure& pup) {
  // The inner function outlives this call, so it holds its own copy of `z`.
  const auto at = [](float z) { return [=](Vec3 p) { return p.z - z; }; };
  pup.Section("Hips", Ball({0.078f, 0.072f, 0.08f}, 26)
                              .Moved({0, 0.17f, -0.075f})
                              .Colored(SHELL)
                              .Lined(at(-0.042f), 0.008f, GOLD) +
                          Ball({0.063f, 0.058f, 0.062f}, 20).Moved({0, 0.172f, -0.01f}).Colored(JOINT));
  pup.Section("Chest", Ball({0.084f, 0.077f, 0.082f}, 26)
                           .Moved({0, 0.175f, 0.07f})
                           .Colored(SHELL)
                           .Lined(at(0.03f), 0.012f, TEAL));
  pup.Section(
      "Neck",
      Cylinder(0.036f, 0.055f, 0.006f, 18).Turned({20, 0, 0}).Moved({0, 0.243f, 0.108f}).Colored(JOINT) +
          Ring(0.046f, 0.011f, 24).Turned({20, 0, 0}).Moved({0, 0.246f, 0.108f}).Colored(CORAL) +
          Cylinder(0.017f, 0.008f, 0.002f, 16)
              .Turned({100, 0, 0})
              .Moved({0, 0.222f, 0.164f})
              .Colored(GOLD)
              .In(METAL));
  pup.Section("Head", HeadShape());
  pup.Section("Tail", Tube({{TAIL, Vec2(0.012f)}, {TAIL_TIP, Vec2(0.009f)}}, 10, 3).Colored(JOINT));
  // Starts where the tail ends and with the same 0.009, so there is no step at the joint.
  pup.Section("TailTip",
              Tube({{TAIL_TIP, Vec2(0.009f)}, {TAIL_TIP + Vec3(0, 0.035f, -0.002f), Vec2(0.007f)}}, 10, 3)
                      .Colored(JOINT) +
                  Ball(Vec3(0.021f), 16).Moved(TAIL_TIP + Vec3(0, 0.052f, -0.002f)).Colored(GOLD).In(BULB));
  for (const float side : {1.0f, -1.0f}) {
    const std::string name = side > 0 ? "R_" : "L_";
    // Shapes are made from the points of the right side and mirrored as a whole for the left,
    // unlike the bones, whose points are mirrored one by one.
    const auto put = [&](const std::string& bone, const Shape& shape) {
      pup.Section(name + bone, side > 0 ? shape : shape.Mirrored());
    };
    put("Ear", Tube({{EAR + Vec3(-0.012f, -0.004f, 0), {0.024f, 0.013f}},
                     {EAR + Vec3(0.024f, 0.004f, 0), {0.031f, 0.014f}},
                     {EAR_TIP, {0.034f, 0.013f}}},
                    14, 4, {1, 0.3f, 0})
                   .Colored(TEAL));
    // The first ring has the place and size of the ear's last; change both together.
    put("EarTip", Tube({{EAR_TIP, {0.034f, 0.013f}},
                        {EAR_TIP + Vec3(0.008f, -0.03f, 0), {0.034f, 0.014f}},
                        {EAR_TIP + Vec3(0.004f, -0.055f, 0), {0.026f, 0.012f}}},
                       14, 4, {1, 0.3f, 0})
                      .Colored(Hex(0x1D7F80)));
    put("Shoulder", Leg(SHOULDER, ELBOW, true));
    put("Elbow", Leg(ELBOW, FOREPAW, false));
    put("Forepaw", Paw(FOREPAW));
    put("Thigh", Leg(THIGH, KNEE, true));
    put("Knee", Leg(KNEE, HINDPAW, false));
    put("Hindpaw", Paw(HINDPAW));
  }
}

// Puts a foot flat on the ground, so far from where it stands at rest.
void Step(Pose& pose, const std::string& side, bool is_front, Vec3 way = Vec3(0), Vec3 turn = Vec3(0)) {
  // The resting place is mirrored, but `way` is not: callers must turn its x round for the left
  // themselves. A side other than "R_" counts as left.
  const Vec3 place = (is_front ? FOREPAW : HINDPAW) * Vec3(side == "R_" ? 1 : -1, 1, 1) + way;
  if (is_front)
    pose.Reach(side + "Shoulder", side + "Elbow", side + "Forepaw", place, {0, 0, -1})
        .Level(side + "Forepaw", turn);
  else
    pose.Reach(side + "Thigh", side + "Knee", side + "Hindpaw", place, {0, 0, 1})
        .Level(side + "Hindpaw", turn);
}

void WritePoses(const Figure& pup, const std::filesystem::path& package) {
  Pose standing(pup, "Pose0");
  // At rest the legs are almost straight: 0.118 from shoulder to paw, with 0.1187 of leg. A
  // forepaw 0.02 further forward would be 0.1199 away and out of reach; with the body 0.012 lower
  // it is 0.108.
  standing.Move({0, -0.012f, 0}).Turn("Head", {-4, 12, 8}).Turn("Tail", {-12, 0, 14});
  for (const char* side : {"R_", "L_"}) {
    // Right forepaw and left hindpaw go forward, the other two back, as in a step.
    Step(standing, side, true, {0, 0, side[0] == 'R' ? 0.02f : -0.01f});
    Step(standing, side, false, {0, 0, side[0] == 'R' ? -0.02f : 0.01f});
  }
  standing.Write(package);

  Pose sitting(pup, "Pose1");
  // Hips and Chest tip back by 46 degrees in all; Neck and Head take back 38 of them, so the face
  // looks ahead and only slightly up.
  sitting.Move({0, -0.068f, 0})
      .Turn("Hips", {-38, 0, 0})
      .Turn("Chest", {-8, 0, 0})
      .Turn("Neck", {12, 0, 0})
      .Turn("Head", {26, -10, -12})
      .Turn("Tail", {50, 0, 0});
  for (const char* side : {"R_", "L_"}) {
    const float out = side[0] == 'R' ? 1.0f : -1.0f;
    // The feet are set after the body has been moved and turned, as the legs hang from Chest and
    // Hips.
    Step(sitting, side, true, {0, 0, -0.015f});
    Step(sitting, side, false, {0.024f * out, 0, 0.075f}, {0, 22 * out, 0});
  }
  sitting.TurnBoth("Ear", {0, 0, -8}).Write(package);

  Pose playing(pup, "Pose2");
  // Front down and rear up: Hips and Chest lean forward by 30 degrees, Neck takes all of it back,
  // and Head looks up a little more.
  playing.Move({0, -0.02f, -0.02f})
      .Turn("Hips", {24, 0, 0})
      .Turn("Chest", {6, 0, 0})
      .Turn("Neck", {-30, 0, 0})
      .Turn("Head", {-12, 14, 10})
      .Turn("Tail", {-30, 0, -25})
      .Turn("TailTip", {-10, 0, -20});
  for (const char* side : {"R_", "L_"}) {
    const float out = side[0] == 'R' ? 1.0f : -1.0f;
    Step(playing, side, true, {0.02f * out, 0, 0.06f});
    Step(playing, side, false, {0.008f * out, 0, 0});
  }
  playing.TurnBoth("Ear", {0, 0, 35}).Write(package);
}

// The shapes go to bones by name and the poses are made from the finished figure, hence this
// order.
void MakeRoboPup(const std::filesystem::path& package) {
  Figure pup(package.filename());
  AddBones(pup);
  AddShapes(pup);
  pup.Write(package);
  WritePoses(pup, package);
}

// Nothing else here calls MakeRoboPup; its address is handed over when this object is set up.
const Adds ROBO_PUP("Robo_pup", &MakeRoboPup);

}  // namespace

}  // namespace sculptor
