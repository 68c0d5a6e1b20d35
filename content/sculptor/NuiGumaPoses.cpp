// How Nui_guma stands under his umbrella, hugs, mends, and sleeps.
#include "content/sculptor/NuiGuma.h"

namespace sculptor::nui_guma {

namespace {

// Closes the hand of one side around what it holds, and gives the same pose back so that the call
// can sit in a chain. The turns about z change sign with the side: "R_" gives -70 for the fingers
// and -30 for the thumb, anything else 70 and 30.
Pose& Hold(Pose& pose, const std::string& side) {
  const float way = side == "R_" ? -1 : 1;
  return pose.Turn(side + "Fingers", {0, 0, way * 70}).Turn(side + "Thumb", {0, 0, way * 30});
}

}  // namespace

// Each pose starts afresh from the figure, so no turn carries over to the next, and is written
// under its own name once its bones are set.
void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  stand.Turn("Head", {-2, 8, 5})
      .TurnBoth("Arm", {-6, 0, 8})
      .TurnBoth("Elbow", {-16, 0, 0})
      .TurnBoth("Fingers", {0, 0, -14})
      .TurnBoth("Thigh", {0, 10, 2})
      .Level("R_Foot", {0, 12, 0})
      .Level("L_Foot", {0, -12, 0})
      .Stand()
      .Write(package);

  Pose shelter(figure, "Pose1");  // there is room for one more
  shelter.Turn("Chest", {0, 0, -4}).Turn("Head", {4, -18, -8}).Put("Mended_umbrella", "R_Hand", {0, 0, 8});
  shelter.TurnBoth("Thigh", {0, 10, 2}).Level("R_Foot", {0, 12, 0}).Level("L_Foot", {0, -12, 0}).Stand();
  shelter.Reach("R_Arm", "R_Elbow", "R_Hand", {0.185f, 0.33f, 0.115f}, {1, -0.8f, 0})
      .Level("R_Hand", {-90, 0, 0});
  Hold(shelter, "R_").Turn("L_Arm", {-30, 0, -34}).Turn("L_Elbow", {-20, 0, 0}).Write(package);

  Pose hug(figure, "Pose2");
  hug.Show("Face_glad").Turn("Chest", {-6, 0, 0}).Turn("Head", {-8, 0, 10});
  hug.TurnBoth("Arm", {-34, -20, 66}).TurnBoth("Elbow", {-26, 0, 0}).TurnBoth("Thigh", {0, 12, 4});
  hug.Level("R_Foot", {0, 14, 0}).Level("L_Foot", {0, -14, 0}).Stand().Write(package);

  Pose nap(figure, "Pose3");  // he fell asleep where he sat
  nap.Show("Face_asleep").Turn("Hips", {-6, 0, 0}).Turn("Chest", {10, 0, 3}).Turn("Head", {16, 0, 14});
  // The same two thigh turns come back in Pose5, where he sits in the same way.
  nap.Turn("R_Thigh", {-78, 20, 0})
      .Turn("L_Thigh", {-82, -18, 0})
      .TurnBoth("Arm", {-10, 0, 2})
      .TurnBoth("Elbow", {-20, 0, 0})
      .Stand()
      .Write(package);

  Pose wind(figure, "Pose4");  // heavy, but not heavy enough
  // He hangs in the air, 0.2 up, so this is the one pose without Stand.
  wind.Move({0, 0.2f, 0}).Turn("Hips", {10, 0, -12}).Turn("Head", {-16, -10, 8});
  wind.Put("Mended_umbrella", "R_Hand", {-8, 0, 8});
  // The point is 0.27 higher than in Pose1, 0.6 against 0.33, because the body was lifted by 0.2
  // first. Another lift changes how far the arm has to stretch.
  wind.Reach("R_Arm", "R_Elbow", "R_Hand", {0.23f, 0.6f, 0.1f}, {1, -0.2f, 0}).Level("R_Hand", {-90, 0, 0});
  Hold(wind, "R_").Turn("L_Arm", {-10, 0, -56}).Turn("L_Elbow", {-16, 0, 0});
  wind.Turn("R_Thigh", {26, 0, 10}).Turn("R_Knee", {30, 0, 0}).Turn("L_Thigh", {-34, 0, -12});
  wind.Turn("ScarfFront", {-40, 0, -50}).Turn("ScarfFrontTip", {0, 0, 24});
  wind.Turn("ScarfBack", {60, 0, -24}).Turn("ScarfBackTip", {-24, 0, 0}).Write(package);

  Pose mend(figure, "Pose5");  // himself, as ever
  mend.Turn("Hips", {-8, 0, 0}).Turn("Chest", {12, 0, 0}).Turn("Head", {18, -14, -6});
  mend.Put("Big_needle", "R_Hand", {0, 0, 98});
  mend.Turn("R_Thigh", {-78, 20, 0}).Turn("L_Thigh", {-82, -18, 0}).Stand();
  mend.Reach("R_Arm", "R_Elbow", "R_Hand", {0.15f, 0.175f, 0.165f}, {1, -0.3f, 0})
      .Level("R_Hand", {-90, 0, 0});
  mend.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.095f, 0.15f, 0.165f}, {-1, -0.4f, 0});
  Hold(mend, "R_").Write(package);

  Pose dream(figure, "Pose6");  // flat on his belly, with his feet in the air
  dream.Show("Face_glad").Turn("Hips", {94, 0, 0}).Turn("Chest", {-12, 0, 0});
  // With the chest, these take back 74 of the 94 degrees that tip the hips, so that he looks ahead
  // and not into the ground.
  dream.Turn("Neck", {-24, 0, 0}).Turn("Head", {-38, 0, 0});
  dream.Turn("R_Thigh", {6, 0, 8})
      .Turn("L_Thigh", {-2, 0, -8})
      .Turn("R_Knee", {96, 0, 0})
      .Turn("L_Knee", {66, 0, 0});
  dream.Turn("ScarfFront", {8, 0, -62}).Turn("ScarfBack", {-15, 0, 0}).Stand();
  dream.Reach("R_Arm", "R_Elbow", "R_Hand", {0.12f, 0.05f, 0.27f}, {1, -0.3f, -0.6f})
      .Level("R_Hand", {-86, -24, 0});
  // The left arm repeats the right one with x negated in both vectors, and the hand's turn about y
  // is 24 for -24.
  dream.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.12f, 0.05f, 0.27f}, {-1, -0.3f, -0.6f})
      .Level("L_Hand", {-86, 24, 0})
      .Stand()
      .Write(package);
}

}  // namespace sculptor::nui_guma
