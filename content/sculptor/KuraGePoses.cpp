// How Kura_ge stands, drifts, curtsies, and listens to the sea.
#include "content/sculptor/KuraGe.h"

namespace sculptor::kura_ge {

namespace {

// Bends both ribbons evenly, mirrored; given for the right.
Pose& Wave(Pose& pose, Vec3 first, Vec3 others) {
  // The first pair of ribbon bones takes its own angles, since that one sets where the ribbon
  // leaves the body.
  pose.TurnBoth("Ribbon", first);
  // One angle for the other three pairs keeps the curve even: drift gives them {-14, 0, 12} each
  // after a first {20, 0, 16}. The pose comes back by reference, so that callers can go on with
  // Stand and Write.
  for (const char* bone : {"Ribbon2", "Ribbon3", "Ribbon4"}) pose.TurnBoth(bone, others);
  return pose;
}

}  // namespace

// Builds seven poses from the same figure, each in a Pose of its own, so that no angle carries
// over to the next. Each sets trunk, limbs and, where needed, skirt, then ribbons, Stand and
// Write. All go into the same package, so their names must differ.
void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  // The waist's -3 about z takes back the 3 of the hips, which tilts the hips without leaning all
  // that is above.
  Relax(stand)
      .Turn("Hips", {0, 0, 3})
      .Turn("Waist", {0, 0, -3})
      .Turn("Chest", {0, 4, -2})
      .Turn("Head", {2, -6, 7})
      .TurnBoth("Arm", {4, 0, 20})
      .TurnBoth("Elbow", {-14, 0, 0})
      .TurnBoth("Hand", {0, 0, 32});
  // Feet that bear on the ground take Level in these poses; feet in the air, both in drift and the
  // left in listen, take Turn.
  stand.Turn("R_Thigh", {0, 8, 0})
      .Turn("L_Thigh", {-8, -8, -2})
      .Turn("L_Knee", {16, 0, 0})
      .Level("R_Foot", {0, 12, 0})
      .Level("L_Foot", {0, -16, 0});
  Wave(stand, {0, 0, 4}, {4, 0, 2}).Stand().Write(package);

  Pose lead(figure, "Pose1");  // into the dark
  Relax(lead)
      .Turn("Hips", {4, -10, 0})
      .Turn("Chest", {2, 8, 0})
      .Turn("Head", {-2, 10, -6})
      .Put("Deep_lantern", "R_Hand");
  lead.Reach("R_Arm", "R_Elbow", "R_Hand", {0.14f, 0.6f, 0.15f}, {0.6f, -1, 0}).Level("R_Hand", {-84, 0, -4});
  // Turned alone, a left limb needs the signs that mirroring would give it: -26 about z here
  // matches 26 on a right arm, while x keeps its sign.
  Grip(lead, "R_").Turn("L_Arm", {24, 0, -26}).Turn("L_Elbow", {-20, 0, 0}).Turn("L_Hand", {0, 0, -30});
  lead.Turn("R_Thigh", {-26, 6, 0})
      .Turn("R_Knee", {18, 0, 0})
      .Level("R_Foot", {-6, 4, 0})
      .Turn("L_Thigh", {18, -4, 0})
      .Turn("L_Knee", {22, 0, 0})
      .Level("L_Foot", {26, -4, 0});
  lead.Turn("SkirtFront", {-14, 0, 0}).Turn("SkirtBack", {10, 0, 0});
  Wave(lead, {22, 0, 4}, {8, 0, 0}).Stand().Write(package);

  // No Relax here, nor in curtsy and sit, which place both arms themselves.
  Pose drift(figure, "Pose2");  // up with the current
  drift.Show("Face_dreamy")
      .Turn("Hips", {16, 0, -6})
      .Turn("Waist", {-8, 0, 0})
      .Turn("Chest", {-10, 0, -4})
      .Turn("Head", {-18, 8, 8});
  drift.TurnBoth("Arm", {-8, 0, 104})
      .TurnBoth("Elbow", {-26, 0, 0})
      .TurnBoth("Hand", {0, 0, -30})
      .TurnBoth("Fingers", {0, 0, -10});
  drift.Turn("R_Thigh", {22, 0, 4})
      .Turn("R_Knee", {34, 0, 0})
      .Turn("R_Foot", {46, 0, 0})
      .Turn("L_Thigh", {-24, 0, -4})
      .Turn("L_Knee", {72, 0, 0})
      .Turn("L_Foot", {44, 0, 0});
  drift.Turn("SkirtFront", {-28, 0, 0}).Turn("SkirtBack", {18, 0, 0}).TurnBoth("Skirt", {0, 0, 18});
  Wave(drift, {20, 0, 16}, {-14, 0, 12}).Stand(0.2f).Write(package);

  Pose curtsy(figure, "Pose3");
  curtsy.Show("Face_asleep")
      .Turn("Hips", {6, 0, 0})
      .Turn("Waist", {4, 0, 0})
      .Turn("Chest", {4, 0, 0})
      .Turn("Head", {-8, 0, 12});
  // A std::string rather than a char pointer, so that side + "Arm" joins the two.
  for (const std::string side : {"R_", "L_"}) {
    // Mirrors by hand: x of places and directions, and y and z of angles, change sign. The left
    // hand thus reaches for {-0.185, 0.45, 0.055} and its fingers turn by 50 instead of -50.
    const float out = side == "R_" ? 1.0f : -1.0f;
    curtsy
        .Reach(side + "Arm", side + "Elbow", side + "Hand", {out * 0.185f, 0.45f, 0.055f},
               {out * 0.7f, 0.2f, -1})
        .Level(side + "Hand", {-20, 0, out * 30})
        .Turn(side + "Fingers", {0, 0, out * -50})
        .Turn(side + "FingerTips", {0, 0, out * -40});
  }
  // The left foot goes 0.175 behind the right and 0.04 higher. Its x is positive too, so it
  // crosses over to the right side.
  curtsy.Reach("R_Thigh", "R_Knee", "R_Foot", {0.025f, 0.045f, 0.06f}, {0.6f, 0, 1})
      .Level("R_Foot", {0, 22, 0})
      .Reach("L_Thigh", "L_Knee", "L_Foot", {0.045f, 0.085f, -0.115f}, {-0.6f, 0, 1})
      .Level("L_Foot", {44, -20, 0});
  // Nothing ties the skirt to the hands, so its spread has to be changed along with their targets
  // above.
  curtsy.TurnBoth("Skirt", {0, 0, 42}).Turn("SkirtFront", {-24, 0, 0}).Turn("SkirtBack", {20, 0, 0});
  Wave(curtsy, {-22, 0, 4}, {-4, 0, 0}).Stand().Write(package);

  Pose listen(figure, "Pose4");  // hello? the sea speaking
  Relax(listen)
      .Show("Face_happy")
      .Turn("Hips", {0, 0, -4})
      .Turn("Chest", {0, 6, 8})
      .Turn("Head", {0, 0, 16})
      .Put("Sea_shell", "R_Hand", {-80, 0, 0});
  // At 0.725 the hand is a little above the head bone, which BUILD has at 0.69, so the shell comes
  // beside her head.
  listen.Reach("R_Arm", "R_Elbow", "R_Hand", {0.2f, 0.725f, 0.045f}, {1, -1, 0})
      .Level("R_Hand", {180, 0, -12});
  Grip(listen, "R_").Turn("R_Fingers", {0, 0, -40}).Turn("R_FingerTips", {0, 0, -30});
  listen.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.09f, 0.535f, 0.06f}, {-1, 0, -0.3f})
      .Level("L_Hand", {0, 0, 30});
  listen.Turn("L_Thigh", {12, 0, -4})
      .Turn("L_Knee", {84, 0, 0})
      .Turn("L_Foot", {40, 0, 0})
      .Turn("R_Thigh", {0, 4, 4})
      .Level("R_Foot", {0, 8, 0});
  listen.Turn("SkirtBack", {16, 0, 0});
  Wave(listen, {0, 0, 6}, {0, 0, 5}).Stand().Write(package);

  Pose sit(figure, "Pose5");  // at the bottom, with her knees in her arms
  sit.Show("Face_dreamy")
      .Turn("Hips", {-6, 0, 0})
      .Turn("Waist", {12, 0, 0})
      .Turn("Chest", {10, 0, 0})
      .Turn("Head", {-30, 10, 14});
  for (const std::string side : {"R_", "L_"}) {
    const float out = side == "R_" ? 1.0f : -1.0f;
    // Thigh and knee cancel about x, -112 and 112, so the shins keep nearly the slope of the hips.
    // Change one and the other must follow.
    sit.Turn(side + "Thigh", {-112, out * 2, 0})
        .Turn(side + "Knee", {112, 0, 0})
        .Level(side + "Foot", {0, out * 6, 0})
        .Reach(side + "Arm", side + "Elbow", side + "Hand", {out * 0.075f, 0.545f, 0.2f}, {out, -0.5f, 0})
        .Turn(side + "Fingers", {0, 0, out * -40})
        .Turn(side + "FingerTips", {0, 0, out * -20});
  }
  sit.Turn("SkirtFront", {-84, 0, 0}).Turn("SkirtBack", {30, 0, 0}).TurnBoth("Skirt", {0, 0, 34});
  Wave(sit, {-6, 0, 10}, {0, 0, 6}).Stand().Write(package);

  Pose shore(figure, "Pose6");  // a day on land
  Relax(shore)
      .Show("Hat_star")
      .Show("Face_smile")
      .Turn("Hips", {0, 14, 3})
      .Turn("Chest", {-4, -6, -4})
      .Turn("Head", {-6, -8, -8});
  // The empty braces are zero angles: the fingers of this raised hand stay straight.
  shore.Reach("R_Arm", "R_Elbow", "R_Hand", {0.2f, 0.8f, 0.05f}, {1, -0.6f, 0})
      .Turn("R_Hand", {0, -60, 10})
      .Turn("R_Fingers", {})
      .Turn("R_FingerTips", {});
  shore.Turn("L_Arm", {26, 0, -24}).Turn("L_Elbow", {-40, 0, 0}).Turn("L_Hand", {0, 0, -10});
  shore.Turn("R_Thigh", {-4, 0, 0})
      .Level("R_Foot", {0, 16, 0})
      .Turn("L_Thigh", {-20, 0, -4})
      .Turn("L_Knee", {40, 0, 0})
      .Level("L_Foot", {24, 4, 0});
  Wave(shore, {10, 0, 2}, {6, 0, 4}).Stand().Write(package);
}

}  // namespace sculptor::kura_ge
