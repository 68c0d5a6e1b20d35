// How Pico_luna explores: step by step, and now and then in a leap.
#include "content/sculptor/PicoLuna.h"

namespace sculptor::pico_luna {

// Each of the seven poses gets a Pose of its own from the figure, so no turn carries over from one
// to the next. Within a pose the order counts: the legs are turned before Stand, feet set with
// Level follow the turns of their own leg, and arms that Reach for a point do so after Stand.
// Write closes each pose.
void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  Relax(stand)
      .Turn("Chest", {-3, 4, 0})
      .Turn("Head", {-5, 8, 7})
      .TurnBoth("Arm", {0, 0, 10})
      .TurnBoth("Elbow", {-26, 0, 0})
      .TurnBoth("Thigh", {0, 10, 5})
      .Level("R_Foot", {0, 12, 0})
      .Level("L_Foot", {0, -14, 0})
      .Stand()
      .Write(package);

  Pose plant(figure, "Pose1");  // one small step
  plant.Turn("Hips", {0, 8, 0})
      .Turn("Chest", {-5, -4, 0})
      .Turn("Head", {-8, 6, -5})
      .Put("Moon_flag", "R_Hand");
  plant.Turn("L_Thigh", {-6, -12, -6})
      .Level("L_Foot", {0, -20, 0})
      .Turn("R_Thigh", {-6, 10, 6})
      .Level("R_Foot", {0, 14, 0})
      .Stand();
  // When moving a target of Reach, mind the length of the arm: in BUILD the upper arm measures
  // about 0.082 and the forearm about 0.080, so a point more than 0.162 from the shoulder is
  // beyond even a straight arm.
  plant.Reach("R_Arm", "R_Elbow", "R_Hand", {0.195f, 0.31f, 0.1f}, {0.8f, -1, -0.3f})
      .Level("R_Hand", {-90, 0, 0});
  Grip(plant, "R_");
  plant.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.1f, 0.262f, 0.06f}, {-1, 0, -0.4f})
      .Level("L_Hand", {0, 0, 40})
      .Turn("L_Fingers", {0, 0, 40})
      .Write(package);

  Pose fly(figure, "Pose2");  // off we go
  fly.Show("Jets_lit")
      .Show("Face_happy")
      .Turn("Hips", {26, -12, -8})
      .Turn("Chest", {-4, -6, 0})
      .Turn("Head", {-26, 10, 4});
  fly.Turn("R_Arm", {-112, 0, -16}).Turn("R_Elbow", {-6, 0, 0});
  fly.Turn("L_Arm", {34, 0, -30}).Turn("L_Elbow", {-30, 0, 0});
  Grip(Grip(fly, "R_"), "L_");
  // The poses that leave the ground pass a number to Stand, 0.16 here and 0.1 in the hop; the
  // others pass none.
  fly.Turn("R_Thigh", {14, 0, 4})
      .Turn("R_Knee", {22, 0, 0})
      .Turn("R_Foot", {34, 0, 0})
      .Turn("L_Thigh", {-44, 0, -4})
      .Turn("L_Knee", {78, 0, 0})
      .Turn("L_Foot", {26, 0, 0})
      .Stand(0.16f)
      .Write(package);

  Pose look(figure, "Pose3");  // and who are you?
  look.Show("Face_wow")
      .Turn("Hips", {20, 0, 0})
      .Turn("Chest", {8, 0, 0})
      .Turn("Head", {-8, 20, 9})
      .Put("Little_star", "R_Hand");
  // `out` mirrors the pose: turns about x are the same on both sides, those about y and z change
  // sign. So the right thigh gets {-62, 12, 8} and the left one {-62, -12, -8}.
  for (const std::string side : {"R_", "L_"}) {
    const float out = side == "R_" ? 1.0f : -1.0f;
    look.Turn(side + "Thigh", {-62, out * 12, out * 8})
        .Turn(side + "Knee", {62, 0, 0})
        .Level(side + "Foot", {0, out * 12, 0});
  }
  look.Stand();
  look.Reach("R_Arm", "R_Elbow", "R_Hand", {0.16f, 0.33f, 0.2f}, {1, -0.8f, 0}).Level("R_Hand", {-90, 0, 0});
  look.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.1f, 0.2f, 0.13f}, {-1, 0.2f, -0.3f})
      .Turn("L_Hand", {-20, 0, 0});
  Relax(look).Write(package);

  Pose gaze(figure, "Pose4");  // all of them, one by one
  gaze.Show("Headset").Turn("Hips", {-22, 0, 0}).Turn("Chest", {4, 0, 0}).Turn("Head", {-18, 12, 8});
  gaze.Turn("R_Thigh", {-92, 14, 0})
      .Turn("R_Knee", {64, 0, 0})
      .Level("R_Foot", {0, 10, 0})
      .Turn("L_Thigh", {-66, -14, 0})
      .Turn("L_Knee", {4, 0, 0})
      .Turn("L_Foot", {-8, 0, 0})
      .Stand();
  // The hands prop her up from behind, at z = -0.1, mirrored in x: 0.17 for the right one and
  // -0.17 for the left one.
  for (const std::string side : {"R_", "L_"}) {
    const float out = side == "R_" ? 1.0f : -1.0f;
    gaze.Reach(side + "Arm", side + "Elbow", side + "Hand", {out * 0.17f, 0.05f, -0.1f}, {out, 0, -0.6f})
        .Level(side + "Hand", {64, 0, out * 14});
  }
  gaze.Write(package);

  Pose wave(figure, "Pose5");  // air! and somebody there
  Relax(wave)
      .Show("Headset")
      .Show("Face_happy")
      .Turn("Hips", {0, 0, 4})
      .Turn("Chest", {-4, 0, -6})
      .Turn("Head", {-4, 0, 10});
  wave.Turn("L_Thigh", {-20, -8, -10})
      .Turn("L_Knee", {30, 0, 0})
      .Level("L_Foot", {-20, -10, 0})
      .Level("R_Foot", {0, 10, 0})
      .Stand();
  // Empty braces are zero angles. Relax came first in this pose, so the fingers of the waving hand
  // are set to no turn at all after it.
  wave.Reach("R_Arm", "R_Elbow", "R_Hand", {0.19f, 0.408f, 0.03f}, {0.6f, -1, 0})
      .Turn("R_Hand", {0, -60, 0})
      .Turn("R_Fingers", {})
      .Turn("R_FingerTips", {});
  wave.Turn("L_Arm", {10, 0, -16}).Turn("L_Elbow", {-24, 0, 0}).Write(package);

  Pose hop(figure, "Pose6");  // on the moon one goes like this
  Relax(hop)
      .Show("Helmet_gold")
      .Turn("Hips", {6, -14, 8})
      .Turn("Chest", {0, 12, -6})
      .Turn("Head", {-8, 10, -6})
      .TurnBoth("Arm", {-10, 0, 58})
      .TurnBoth("Elbow", {-36, 0, 0});
  hop.Turn("R_Thigh", {-58, 6, 4})
      .Turn("R_Knee", {52, 0, 0})
      .Turn("R_Foot", {-10, 0, 0})
      .Turn("L_Thigh", {30, -4, -4})
      .Turn("L_Knee", {40, 0, 0})
      .Turn("L_Foot", {36, 0, 0})
      .Stand(0.1f)
      .Write(package);
}

}  // namespace sculptor::pico_luna
