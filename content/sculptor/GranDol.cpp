// Gran_dol: a tall machine in knight's armour, with broad shoulders and a rack of blades that can float.
#include "content/sculptor/GranDol.h"
#include "content/sculptor/World.h"

namespace sculptor::gran_dol {

// The finish is derived from the colour, so plates of one colour shine alike.
Shape Armour(const Block& block, Color color, float bevel) {
  return block.Beveled(bevel).Tinted(color).In(FinishOf(color));
}
Shape Armour(const Block& block, Color color, const Cuts& lines, float bevel) {
  return block.Panels(lines, bevel).Tinted(color).In(FinishOf(color));
}
// The first piece of the cut takes the colour below, the second the one above. Each is bevelled by
// itself, which leaves a groove along the seam.
Shape Armour(const Block& block, Vec3 point, Vec3 normal, Color below, Color above, float bevel) {
  const auto [first, second] = block.Cut(point, normal);
  return first.Beveled(bevel).Tinted(below).In(FinishOf(below)) +
         second.Beveled(bevel).Tinted(above).In(FinishOf(above));
}
// The grey core is narrower but 0.008 longer, so it stands out 0.004 at either end. Cylinders are
// upright when made; the turn lays them along x and must come before the move.
Shape Axle(Vec3 place, float radius, float width) {
  return (Cylinder(radius, width, 0.006f, 20).Colored(FRAME) +
          Cylinder(radius * 0.62f, width + 0.008f, 0.004f, 18).Colored(GREY))
      .Turned({0, 0, 90})
      .Moved(place)
      .In(POLISHED);
}
Shape Knob(Vec3 place, float radius) {
  return Ball(Vec3(radius), 18).Moved(place).Colored(FRAME).In(POLISHED);
}
Shape Vent(Vec3 place, Vec2 size, int count, Color color) {
  Shape vent = Box({size.x, size.y, 0.016f}, 0.003f).Colored(FRAME);
  // The slats share 84 percent of the height, centred on the plate. For a height of 0.1 and four
  // slats the step is 0.021, with middles at -0.0315, -0.0105, 0.0105 and 0.0315. Each fills 0.6
  // of its step, so the dark plate shows between them.
  const float step = size.y * 0.84f / static_cast<float>(count);
  for (int i = 0; i < count; ++i)
    vent += Box({size.x * 0.86f, step * 0.6f, 0.012f}, 0.002f)
                .Turned({35, 0, 0})
                .Moved({0, (static_cast<float>(i) + 0.5f) * step - size.y * 0.42f, 0.008f})
                .Colored(color);
  return vent.Moved(place);
}

namespace {

// Scales about a fixed point at the head, so a spot 0.1 above it ends 0.195 above it. The crests
// go through the same scaling, or they would no longer fit the head.
Shape Larger(const Shape& head) {
  const Vec3 place(0, 1.474f, 0);
  return head.Moved(-place).Scaled(1.95f).Moved(place);
}

// Around an upright line.
Shape Thicker(const Shape& shape, Vec3 place) {
  // Widens x and z but keeps y, so a limb still reaches from joint to joint. The given place stays
  // where it is, which keeps the joint in the middle of the thicker limb.
  return shape.Moved(-place).Scaled({1.2f, 1, 1.2f}).Moved(place);
}

Vec3 Across(Vec3 place) {
  return {-place.x, place.y, place.z};
}

// Bones are listed with parents before children, and their places are measured from the figure's
// origin, not from the parent. The right side has positive x.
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
      // With an area given, the joint is labelled for its side, such as "R_ARM"; without one it
      // keeps its own, as the skirts keep "LOWER".
      if (!area.empty()) joint.area = side + area;
      // Chest and Hips exist once; other parents passed here come in pairs. So "Elbow" on "Arm"
      // makes R_Elbow under R_Arm, while "Arm" hangs from the plain Chest. Another single parent
      // would have to join this test, or its children would look for one with a side in its name.
      const bool is_pair = parent != "Chest" && parent != "Hips";
      const bool is_right = side[0] == 'R';
      // The left side needs its place and its joint mirrored together, so that the same limits
      // bend both limbs alike.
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

// Goes from bones to sections, then points, parts and arrangements, since later steps name what
// earlier ones made. The package is written once the figure is complete, and the poses follow from
// that finished figure.
void MakeGranDol(const std::filesystem::path& package) {
  Figure figure("Gran_dol");
  AddBones(figure);
  // Shapes are modelled for the right side, in the figure's own space, and mirrored for the left.
  const auto both = [&](const std::string& bone, const Shape& shape) {
    figure.Section("R_" + bone, shape);
    figure.Section("L_" + bone, shape.Mirrored());
  };
  figure.Section("Head", Larger(Head()));
  // Both crests share the group "Crest" and sit on the head.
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
  // Plates are turned at the origin and only then moved out to the hip; the other way round, the
  // turn would swing them about the figure's axis.
  both("SkirtSide", SkirtPlate(0.048f, 0.032f, 0.19f, -10).Turned({0, 90, 0}).Moved({0.116f, 0.985f, 0}));
  both("SkirtBack",
       SkirtPlate(0.042f, 0.034f, 0.16f, -12).Turned({0, 180, 0}).Moved({0.05f, 0.985f, -0.074f}));
  // Each limb is thickened about the joint it hangs from.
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
  // Widened about the ankle like the foot, not about the toe joint, so that the two still meet.
  both("Toe", Thicker(Toe(), ANKLE));

  for (const std::string side : {"R", "L"}) {
    const auto place = [&](Vec3 right) { return side == "R" ? right : Across(right); };
    figure.Point(side + "_Hand", side + "_Hand", place(PALM + Vec3(-0.026f, -0.026f, 0)), {90, 0, 0});
    // The half turn on the left makes the point's x axis lead away from the body on both arms.
    figure.Point(side + "_Forearm", side + "_Elbow", place(ELBOW + Vec3(0.075f, -0.16f, 0)),
                 {0, side == "R" ? 0.0f : 180.0f, 0});
  }
  figure.Point("Back", "Chest", {0, 1.33f, -0.155f});
  // The places a part can go to are named by the points made above, not by bones: "R_Forearm" is a
  // point on the bone R_Elbow.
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
  // Blades 1 to 3 are on the right and 4 to 6 on the left, with rows 0 to 2 on either side.
  for (int i = 0; i < 6; ++i) {
    const float side = i < 3 ? 1 : -1;
    const int row = i % 3;
    // Each row lies further out, lower and further back, so the fanned blades do not share one
    // plane: on the right, row 0 is at (0.075, 0.01, -0.05) and row 2 at (0.099, -0.034, -0.074).
    const Vec3 place(side * (0.075f + 0.012f * static_cast<float>(row)),
                     0.01f - 0.022f * static_cast<float>(row), -0.05f - 0.012f * static_cast<float>(row));
    // The rows fan out by 38, 72 and 106 degrees, with opposite signs on the two sides.
    const float lean = -side * (38 + 34 * static_cast<float>(row));
    const std::string name = "Blade_" + std::to_string(i + 1);
    // Shifted up before the turn, so the blade swings about a point 0.03 below its own origin; the
    // last move brings that point to the rack.
    figure.PartBone(racked, name, place, FloatBlade().Moved({0, 0.03f, 0}).Turned({0, 0, lean}).Moved(place));
    // Has the same bone name and place as in the rack, but stays upright.
    figure.PartBone(floating, name, place, FloatBlade().Moved(place));
  }
  figure.Float("Wing_float");

  figure.Arrange("Shoulders", "Shoulders_down", {{"R_Pauldron", Vec3(0)}, {"L_Pauldron", Vec3(0)}});
  // The left angle is the negative of the right one, to lift both alike; 24 lies within the -30 to
  // 70 that the pauldron's joint allows.
  figure.Arrange("Shoulders", "Shoulders_up", {{"R_Pauldron", {0, 0, 24}}, {"L_Pauldron", {0, 0, -24}}});
  figure.Write(package);
  WritePoses(figure, package);
  WriteFloatingPoses(figure, package);
}

// Nothing refers to this by name: it is set up with the program's other globals and is given the
// figure's name and the function that makes it.
const Adds GRAN_DOL("Gran_dol", &MakeGranDol);

}  // namespace

}  // namespace sculptor::gran_dol
