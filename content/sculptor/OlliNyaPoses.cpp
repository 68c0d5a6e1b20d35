// How Olli_nya stands around, rides, jumps, and rests on her board.
#include "content/sculptor/OlliNya.h"

namespace sculptor::olli_nya {

namespace {

// Builds seven poses for one figure, Pose0 to Pose6, and writes each into the package as soon as
// it is done. Each begins as a fresh Pose, so nothing carries over from one to the next. The trunk
// is turned first, then the limbs follow, either by angles or led by Reach to a place, with the
// right side at positive x. ON_DECK, 0.08 + 0.058 = 0.138, is the ankle height of a foot flat on
// the board.
constexpr float ON_DECK = BUILD.ankle.y + BOARD_HEIGHT;

}  // namespace

void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  // The waist takes back the 4 degrees that the hips lean, so the weight shifts to one side while
  // the back stays upright.
  Relax(stand)
      .Turn("Hips", {0, 0, 4})
      .Turn("Waist", {2, 0, -4})
      .Turn("Chest", {2, 6, -3})
      .Turn("Head", {0, -8, 6})
      .Turn("R_Arm", {6, 0, 14})
      .Turn("R_Elbow", {-16, 0, 0})
      .Turn("L_Arm", {-4, 0, -16})
      .Turn("L_Elbow", {-30, 0, 0});
  stand.Turn("R_Thigh", {0, 8, 0})
      .Turn("L_Thigh", {-12, -12, -8})
      .Turn("L_Knee", {16, 0, 0})
      .Level("R_Foot", {0, 14, 0})
      .Level("L_Foot", {0, -26, 0})
      .Stand()
      .Write(package);

  Pose ride(figure, "Pose1");  // through the night, sideways
  Relax(ride)
      .Show("Face_bold")
      .Move({0, -0.02f, 0})
      .Turn("Hips", {16, 14, 0})
      .Turn("Waist", {8, 6, 0})
      .Turn("Chest", {4, 10, -4})
      .Turn("Head", {-22, 26, 4});
  // Both ankles go to the height of the deck. From a hip at 0.455 - 0.02 = 0.435 down to 0.138 is
  // about 0.3, while thigh and shin together are about 0.375 long, so the knees have to bend.
  ride.Reach("R_Thigh", "R_Knee", "R_Foot", {0.1f, ON_DECK, 0.0f}, {0.5f, 0, 1})
      .Level("R_Foot")
      .Reach("L_Thigh", "L_Knee", "L_Foot", {-0.1f, ON_DECK, 0.0f}, {-0.5f, 0, 1})
      .Level("L_Foot")
      .Put("Night_board", "Deck");
  ride.Turn("R_Arm", {-20, 0, 66})
      .Turn("R_Elbow", {-24, 0, 0})
      .Turn("L_Arm", {24, 0, -58})
      .Turn("L_Elbow", {-40, 0, 0});
  ride.Turn("SkirtFront", {-30, 0, 0}).Stand(BOARD_HEIGHT).Write(package);

  Pose push(figure, "Pose2");  // one foot on the board, the other's toes still on the ground
  Relax(push)
      .Move({0, -0.03f, 0})
      .Turn("Hips", {20, 40, 0})
      .Turn("Waist", {6, 0, 0})
      .Turn("Chest", {4, -14, 0})
      .Turn("Head", {-22, -12, 0})
      .Put("Night_board", "Push");
  // {0.64, 0, 0.77} is the sine and cosine of 40 degrees, the way that the hips and both feet are
  // turned, so these numbers change together. The left ankle is 0.032 above its usual 0.08, which
  // leaves room for the heel that is lifted by 34 degrees.
  push.Reach("R_Thigh", "R_Knee", "R_Foot", {0.055f, ON_DECK, 0.02f}, {0.64f, 0, 0.77f})
      .Level("R_Foot", {0, 40, 0})
      .Reach("L_Thigh", "L_Knee", "L_Foot", {-0.175f, 0.112f, -0.077f}, {0.64f, 0, 0.77f})
      .Level("L_Foot", {34, 40, 0});
  push.Turn("R_Arm", {44, 0, 20})
      .Turn("R_Elbow", {-50, 0, 0})
      .Turn("L_Arm", {-50, 0, -22})
      .Turn("L_Elbow", {-60, 0, 0})
      .Turn("SkirtFront", {-40, 0, 0})
      .Write(package);

  Pose jump(figure, "Pose3");  // the trick she is named for
  jump.Show("Face_happy")
      .Turn("Hips", {14, 0, 12})
      .Turn("Waist", {8, 0, 0})
      .Turn("Chest", {4, 8, -6})
      .Turn("Head", {-18, 0, -6})
      .Put("Night_board", "Deck");
  // The ankles differ by 0.07 in height over 0.19 in width, a slope of about 20 degrees. Both feet
  // get the same 20, so they lie along one tilted board.
  jump.Reach("R_Thigh", "R_Knee", "R_Foot", {0.12f, 0.29f, 0.06f}, {0.6f, 0, 1})
      .Level("R_Foot", {0, 0, 20})
      .Reach("L_Thigh", "L_Knee", "L_Foot", {-0.07f, 0.22f, 0.06f}, {-0.6f, 0, 1})
      .Level("L_Foot", {0, 0, 20});
  jump.Turn("R_Arm", {-40, 0, 82})
      .Turn("R_Elbow", {-20, 0, 0})
      .Turn("L_Arm", {10, 0, -84})
      .Turn("L_Elbow", {-20, 0, 0});
  jump.Turn("SkirtFront", {-50, 0, 0}).TurnBoth("Skirt", {0, 0, 20}).Stand(0.3f).Write(package);

  Pose sit(figure, "Pose4");  // a break at the vending machine
  Relax(sit)
      .Show("Hood_down")
      .Show("Phones_neck")
      .Turn("Hips", {-16, 0, 0})
      .Turn("Waist", {14, 0, 0})
      .Turn("Chest", {10, 0, 0})
      .Turn("Head", {-12, 8, 8})
      .Put("Night_board", "Seat", {0, 0, 16})
      .Put("Melon_soda", "R_Hand");
  // The feet go forward, about 0.3 ahead of the hips and nearly as high, with the knees led upward
  // by the 1 in y.
  sit.Reach("R_Thigh", "R_Knee", "R_Foot", {0.075f, 0.41f, 0.3f}, {0.1f, 1, 0.2f})
      .Level("R_Foot", {0, 10, 0})
      .Reach("L_Thigh", "L_Knee", "L_Foot", {-0.075f, 0.41f, 0.325f}, {-0.1f, 1, 0.2f})
      .Level("L_Foot", {0, -10, 0});
  sit.Reach("R_Arm", "R_Elbow", "R_Hand", {0.1f, 0.6f, 0.15f}, {0.8f, -1, 0}).Level("R_Hand", {-84, 0, 0});
  Grip(sit, "R_").Turn("L_Arm", {-30, 0, -12}).Turn("L_Elbow", {-30, 0, 0});
  sit.Turn("SkirtFront", {-70, 0, 0})
      .Turn("SkirtBack", {52, 0, 0})
      .TurnBoth("Skirt", {0, 0, 40})
      .Stand()
      .Write(package);

  Pose carry(figure, "Pose5");
  carry.Show("Hood_down")
      .Show("Phones_neck")
      .Show("Face_wink")
      .Turn("Hips", {0, 0, -4})
      .Turn("Chest", {-2, -8, 4})
      .Turn("Head", {0, 6, -8})
      .Put("Night_board", "R_Side");
  carry.Turn("R_Arm", {0, 0, 26})
      .Turn("R_Elbow", {-8, 0, 0})
      .Turn("R_Fingers", {0, 0, -50})
      .Turn("R_FingerTips", {0, 0, -60});
  carry.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.205f, 0.725f, 0.06f}, {-1, -1, 0})
      .Level("L_Hand", {180, 0, 14});
  carry.Turn("R_Thigh", {-6, 8, 0})
      .Turn("R_Knee", {10, 0, 0})
      .Level("R_Foot", {0, 14, 0})
      .Level("L_Foot", {0, -10, 0})
      .Stand()
      .Write(package);

  Pose slide(figure, "Pose6");  // low, with a hand on the ground
  Relax(slide)
      .Show("Face_bold")
      .Turn("Hips", {24, 0, -10})
      .Turn("Waist", {14, 0, 0})
      .Turn("Chest", {10, 0, -8})
      .Turn("Head", {-36, 10, 0})
      .Put("Night_board", "Deck");
  // The hips are not lowered here; the feet come up instead. 0.455 - 0.275 leaves 0.18 for a leg
  // of about 0.375, which makes the deep crouch.
  slide.Reach("R_Thigh", "R_Knee", "R_Foot", {0.13f, 0.275f, 0.04f}, {0.8f, 0.2f, 1})
      .Level("R_Foot")
      .Reach("L_Thigh", "L_Knee", "L_Foot", {-0.07f, 0.275f, 0.04f}, {-0.8f, 0.2f, 1})
      .Level("L_Foot");
  slide.Turn("L_Arm", {10, 0, -30}).Turn("R_Arm", {0, 0, 100}).Turn("R_Elbow", {-10, 0, 0});
  slide.Turn("SkirtFront", {-70, 0, 0}).Stand(BOARD_HEIGHT).Write(package);
}

}  // namespace sculptor::olli_nya
