// How Mano_tan stands, waves, jumps and waits for the rain to end.
#include "content/sculptor/Doll.h"
#include "content/sculptor/ManoTan.h"

namespace sculptor::mano_tan {

// Each pose begins as a new Pose on the same unchanged figure, so no turn carries over from one to
// the next. Bones, faces and things to hold are found by name, so a name changed in the figure has
// to change here too. In each pose Stand comes after all turning and just before Write; keep a new
// turn ahead of both.
void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  Relax(stand)
      .TurnBoth("Arm", {0, 0, 14})
      .TurnBoth("Elbow", {-18, 0, 0})
      .TurnBoth("Hand", {0, 0, 42})
      .Turn("Head", {0, -8, -5});
  stand.Turn("Chest", {0, 6, 2})
      .TurnBoth("Tail", {0, 0, 6})
      .TurnBoth("Thigh", {0, 8, 3})
      .TurnBoth("Foot", {0, 0, -3});
  stand.Stand().Write(package);

  Pose wave(figure, "Pose1");
  Relax(wave).Turn("Hips", {0, 0, -4}).Turn("Chest", {0, 6, 8}).Turn("Head", {-2, 4, -12}).Show("Face_happy");
  // Positive x is her right, so R_ hands reach for positive x and L_ hands for negative x. The
  // last vector also points out to the arm's own side. To give a gesture to the other arm, turn
  // over the x of both. Level follows Reach, which moves the arm that the hand hangs on. The empty
  // angles come after Relax and leave the fingers without any turn.
  wave.Reach("R_Arm", "R_Elbow", "R_Hand", {0.24f, 0.6f, 0.09f}, {0.6f, -1, 0})
      .Level("R_Hand", {0, -80, 165})
      .Turn("R_Fingers", {})
      .Turn("R_FingerTips", {});
  wave.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.13f, 0.415f, 0.07f}, {-1, 0, -0.5f});
  wave.Turn("L_Thigh", {-14, 10, -10})
      .Turn("L_Knee", {38, 0, 0})
      .Turn("L_Foot", {12, 0, 0})
      .Turn("R_Thigh", {0, 6, 4});
  wave.Turn("R_Tail", {0, 0, -8}).Turn("L_Tail", {0, 0, -22}).Stand().Write(package);

  Pose magic(figure, "Pose2");
  Relax(magic).Turn("Hips", {12, -22, 0}).Turn("Chest", {-4, 10, 6}).Turn("Head", {-12, 14, -6});
  magic.Reach("R_Arm", "R_Elbow", "R_Hand", {0.16f, 0.56f, 0.14f}, {0.6f, -1, 0})
      .Level("R_Hand", {-75, 10, -14})
      .Put("Star_wand", "R_Hand");
  Grip(magic, "R_").Turn("L_Arm", {40, 0, -62}).Turn("L_Elbow", {-15, 0, 0}).Turn("L_Hand", {0, 0, -30});
  // She stands on the right leg. The left thigh goes back by 38 and the knee adds 78, which brings
  // the shin to about 116 degrees, a little above level behind her.
  magic.Turn("R_Thigh", {-12, 10, 2})
      .Turn("R_Foot", {0, 0, -2})
      .Turn("L_Thigh", {38, 0, -8})
      .Turn("L_Knee", {78, 0, 0})
      .Turn("L_Foot", {25, 0, 0});
  // The skirt has bones of its own and has to be turned along with the legs: back by 46 here, for
  // a thigh that goes back by 38.
  magic.Turn("SkirtBack", {46, 0, 0})
      .TurnBoth("Tail", {28, 0, 20})
      .TurnBoth("TailTip", {15, 0, 10})
      .Use("Antenna_up")
      .Stand()
      .Write(package);

  Pose jump(figure, "Pose3");
  // The one pose that does not start from Relax: its arms, legs, skirt and hair are all turned
  // here.
  jump.Show("Face_happy")
      .TurnBoth("Arm", {-12, 0, 116})
      .TurnBoth("Elbow", {-18, 0, 0})
      .TurnBoth("Hand", {0, 0, 12})
      .Turn("Head", {-14, 0, 6})
      .Turn("Chest", {-8, 0, -4});
  jump.Turn("R_Thigh", {-48, 0, 16})
      .Turn("R_Knee", {96, 0, 0})
      .Turn("R_Foot", {24, 0, 0})
      .Turn("L_Thigh", {18, 0, -14})
      .Turn("L_Knee", {62, 0, 0})
      .Turn("L_Foot", {30, 0, 0});
  jump.Turn("SkirtFront", {-30, 0, 0})
      .Turn("SkirtBack", {22, 0, 0})
      .TurnBoth("Skirt", {0, 0, 20})
      .TurnBoth("Tail", {0, 0, 48})
      .TurnBoth("TailTip", {0, 0, 14});
  // The one pose that hands Stand a number; the others use its default.
  jump.Stand(0.12f).Write(package);

  Pose shout(figure, "Pose4");
  Relax(shout)
      .Show("Face_surprised")
      .Turn("Hips", {0, 10, 0})
      .Turn("Chest", {10, 8, 0})
      .Turn("Head", {-4, 12, 4})
      .Put("Megaphone_a", "R_Hand");
  // Aside, so that her face is seen from the front.
  shout.Reach("R_Arm", "R_Elbow", "R_Hand", {0.165f, 0.555f, 0.14f}, {1, -0.5f, 0})
      .Level("R_Hand", {-90, 28, 0});
  Grip(shout, "R_")
      .Reach("L_Arm", "L_Elbow", "L_Hand", {-0.1f, 0.42f, 0.03f}, {-1, 0, -0.3f})
      .Level("L_Hand", {0, 0, 35});
  shout.Turn("R_Thigh", {-16, 4, 10})
      .Turn("R_Knee", {14, 0, 0})
      .Level("R_Foot", {0, 10, 0})
      .Turn("L_Thigh", {12, -14, -12})
      .Turn("L_Knee", {6, 0, 0})
      .Level("L_Foot", {0, -18, 0});
  shout.TurnBoth("Tail", {14, 0, 6}).Stand().Write(package);

  Pose sit(figure, "Pose5");
  Relax(sit)
      .Turn("Hips", {-14, 0, 0})
      .Turn("Chest", {6, 0, 0})
      .Turn("Head", {2, 14, 10})
      .Use("Antenna_back")
      .Put("Windup_key", "Back");
  // About x, a negative thigh swings forward and a positive knee folds the shin back. The right
  // leg stays nearly straight at -74 + 4 = -70, while the left shin hangs at -86 + 58 = -28.
  sit.Turn("R_Thigh", {-74, 14, 0})
      .Turn("R_Knee", {4, 0, 0})
      .Turn("L_Thigh", {-86, -10, 0})
      .Turn("L_Knee", {58, 0, 0})
      .TurnBoth("Foot", {-8, 0, 0});
  // Front, back and sides are all spread, as both thighs come far forward under the cloth.
  sit.Turn("SkirtFront", {-46, 0, 0}).Turn("SkirtBack", {42, 0, 0}).TurnBoth("Skirt", {0, 0, 34});
  sit.TurnBoth("Arm", {38, 0, 22})
      .TurnBoth("Elbow", {-8, 0, 0})
      .TurnBoth("Hand", {30, 0, 0})
      .TurnBoth("Tail", {6, 0, 4})
      .Stand()
      .Write(package);

  Pose rain(figure, "Pose6");  // is it over?
  Relax(rain)
      .Show("Face_wink")
      .Turn("Hips", {0, 0, -3})
      .Turn("Chest", {0, -8, 5})
      .Turn("Head", {-8, 12, -8})
      .Put("Rain_umbrella", "R_Hand");
  rain.Reach("R_Arm", "R_Elbow", "R_Hand", {0.16f, 0.5f, 0.15f}, {1, -0.8f, 0}).Level("R_Hand", {-86, 0, 12});
  Grip(rain, "R_")
      .Reach("L_Arm", "L_Elbow", "L_Hand", {-0.25f, 0.49f, 0.13f}, {-0.6f, -1, 0})
      .Level("L_Hand", {0, 0, -80});
  rain.Turn("L_Thigh", {-18, 6, -8})
      .Turn("L_Knee", {34, 0, 0})
      .Turn("L_Foot", {14, 0, 0})
      .Turn("R_Thigh", {0, 6, 4});
  rain.TurnBoth("Tail", {0, 0, 4}).Stand().Write(package);
}

}  // namespace sculptor::mano_tan
