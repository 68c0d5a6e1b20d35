// How Porce_lina dances, and what happens when nobody has wound her up.
#include "content/sculptor/PorceLina.h"

namespace sculptor::porce_lina {

namespace {

// Rounded arms; the place is that of the right hand.
Pose& Round(Pose& pose, Vec3 place, Vec3 hand) {
  // out is 1 on the right and -1 on the left, so only x changes sign: a place of {0.105, 0.6,
  // 0.12} becomes {-0.105, 0.6, 0.12} for the left hand.
  for (const std::string side : {"R_", "L_"}) {
    const float out = side == "R_" ? 1.0f : -1.0f;
    // Mirroring keeps an angle about x and negates those about y and z, so a hand of {-14, 0, 22}
    // is turned by {-14, 0, -22} on the left.
    pose.Reach(side + "Arm", side + "Elbow", side + "Hand", place * Vec3(out, 1, 1), {out, -0.25f, 0})
        .Turn(side + "Hand", hand * Vec3(1, out, out));
  }
  return pose;
}

}  // namespace

// Each block builds its own Pose from the same figure and ends in Stand and then Write, so the
// turns of one pose do not reach the next.
void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  stand.Turn("Chest", {-3, 8, 0}).Turn("Neck", {0, 0, -4}).Turn("Head", {2, -14, 8});
  Round(stand, {0.105f, 0.6f, 0.12f}, {-14, 0, 22})
      .Turn("R_Thigh", {-6, 14, -5})
      .Turn("L_Thigh", {5, -14, 4})
      .Turn("L_Knee", {2, 0, 0})
      .Stand()
      .Write(package);

  Pose arabesque(figure, "Pose1");
  arabesque.Turn("Hips", {22, -62, 0})
      .Turn("Waist", {-12, 0, 0})
      .Turn("Chest", {-20, 6, 0})
      .Turn("Head", {-6, 38, 6});
  // The -62 repeats the heading given to the hips above; change the two together.
  arabesque.Level("L_Thigh", {2, -62, 0})
      .Turn("R_Thigh", {66, 0, 4})
      .Turn("R_Knee", {4, 0, 0})
      .Turn("R_Foot", {16, 0, 0});
  arabesque.Turn("L_Arm", {-112, 0, -8}).Turn("L_Elbow", {-10, 0, 0}).Turn("L_Hand", {-10, 0, 0});
  arabesque.Turn("R_Arm", {34, 0, 66}).Turn("R_Elbow", {-12, 0, 0}).Turn("R_Hand", {0, 0, 16});
  arabesque.Turn("SkirtBack", {52, 0, 0}).Turn("SkirtFront", {10, 0, 0}).Stand().Write(package);

  Pose turn(figure, "Pose2");  // around and around
  turn.Show("Face_dreamy").Turn("Head", {-4, 18, 0}).Turn("Chest", {-2, -8, 0});
  Round(turn, {0.06f, 0.72f, 0.18f}, {0, 0, 20});
  // The raised foot is placed by position: 0.395 is just above the standing knee at 0.362, and x
  // is near the middle, so it rests beside the other knee.
  turn.Reach("R_Thigh", "R_Knee", "R_Foot", {0.012f, 0.395f, 0.045f}, {1, 0, 0.45f})
      .Turn("R_Foot", {18, 0, 0})
      .Turn("R_Skirt", {0, 0, 16})
      .Stand()
      .Write(package);

  Pose box(figure, "Pose3");  // the music plays
  box.Show("Face_dreamy")
      .Turn("Chest", {-4, 0, 0})
      .Turn("Head", {-6, 0, 8})
      .Put("Music_box", "Floor")
      .Put("Brass_key", "Back");
  // The hands are held above her: 1.04 is well over the head bone at 0.872.
  Round(box, {0.125f, 1.04f, 0.045f}, {0, 0, 34});
  // Stand gets BOX_HEIGHT so that she stands on the music box and not in it.
  box.Turn("L_Thigh", {0, -12, 0})
      .Turn("R_Thigh", {-10, 12, -6})
      .Turn("R_Knee", {12, 0, 0})
      .Stand(BOX_HEIGHT)
      .Write(package);

  Pose still(figure, "Pose4");  // the spring has run down
  still.Show("Face_asleep")
      .Turn("Waist", {8, 0, 0})
      .Turn("Chest", {12, 0, 5})
      .Turn("Neck", {6, 0, 0})
      .Turn("Head", {10, 8, -22})
      .Put("Brass_key", "Back");
  still.Reach("R_Arm", "R_Elbow", "R_Hand", {0.2f, 0.79f, 0.14f}, {1, -0.4f, -0.4f})
      .Turn("R_Hand", {-20, 0, -66});
  still.Level("L_Arm", {-10, 0, -4}).Turn("L_Elbow", {-14, 0, 0}).Turn("L_Hand", {16, 0, 0});
  for (const std::string side : {"R_", "L_"}) {
    const float out = side == "R_" ? 1.0f : -1.0f;
    // As in Round, the y and z angles change sign on the left, giving {-10, -10, 2} and {-10, 10,
    // -2}; knee and foot turn about x alone and need no mirroring.
    still.Turn(side + "Thigh", {-10, out * -10, out * 2})
        .Turn(side + "Knee", {16, 0, 0})
        .Turn(side + "Foot", {-62, 0, 0});
  }
  still.Turn("SkirtFront", {6, 0, 0}).Stand().Write(package);

  Pose fan(figure, "Pose5");  // for the applause
  fan.Turn("Hips", {6, 10, 0})
      .Turn("Waist", {6, 0, 0})
      .Turn("Chest", {4, 0, -4})
      .Turn("Head", {-6, -10, 10})
      .Show("R_Hand_hold")
      .Put("Paper_fan", "R_Hand", {0, 0, 0});
  fan.Reach("R_Arm", "R_Elbow", "R_Hand", {0.115f, 0.76f, 0.14f}, {1, -1, 0}).Level("R_Hand", {-90, 0, 0});
  fan.Turn("L_Arm", {20, 0, -66}).Turn("L_Elbow", {-16, 0, 0}).Turn("L_Hand", {0, 0, -20});
  fan.Reach("R_Thigh", "R_Knee", "R_Foot", {0.03f, 0.15f, 0.1f}, {0.5f, 0, 1}).Turn("R_Foot", {0, 0, 0});
  fan.Reach("L_Thigh", "L_Knee", "L_Foot", {0.06f, 0.16f, -0.17f}, {-0.7f, 0, 1})
      .Turn("L_Foot", {-10, 0, 0})
      .Stand()
      .Write(package);

  Pose leap(figure, "Pose6");
  leap.Turn("Hips", {-4, -58, 0}).Turn("Chest", {-10, 4, 0}).Turn("Head", {-8, 36, 0});
  // The legs part by 84 + 80 = 164 degrees, one ahead and one behind.
  leap.Turn("R_Thigh", {-84, 0, 0})
      .Turn("L_Thigh", {80, 0, 0})
      .Turn("L_Foot", {14, 0, 0})
      .Turn("R_Foot", {10, 0, 0});
  leap.Turn("R_Arm", {-12, 0, 98})
      .Turn("R_Elbow", {-16, 0, 0})
      .Turn("L_Arm", {-130, 0, -14})
      .Turn("L_Elbow", {-14, 0, 0})
      .Turn("L_Hand", {0, 0, -10});
  // The skirt follows the thighs, its front and back turning with the same signs as theirs, and
  // Stand(0.3f) lifts her off the floor.
  leap.Turn("SkirtFront", {-12, 0, 0}).Turn("SkirtBack", {40, 0, 0}).Stand(0.3f).Write(package);
}

}  // namespace sculptor::porce_lina
