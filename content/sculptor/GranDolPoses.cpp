// How Gran_dol stands, and how its blades float.
#include "content/sculptor/GranDol.h"

#include <cmath>
#include <functional>
#include <map>

namespace sculptor::gran_dol {

namespace {

// Closes a hand: all the way around a grip, or to a fist.
Pose& Grip(Pose& pose, const std::string& side, float amount = 1) {
  // The side only picks the sign of the bend about Z, so the two hands close as mirror images. The
  // amount scales that bend alone: at 0.7 the fingers turn by 56 degrees, the tips by 61.6 and the
  // thumb by 29.4, while the thumb's -10 about X stays whole for either hand.
  const float way = (side == "R_" ? -1 : 1) * amount;
  return pose.Turn(side + "Fingers", {0, 0, way * 80})
      .Turn(side + "FingerTips", {0, 0, way * 88})
      .Turn(side + "Thumb", {-10, 0, way * 42});
}

// Sets the feet on the ground, with the toes turned by an angle.
Pose& Step(Pose& pose, const std::string& side, Vec3 place, float angle) {
  // The last vector given to Reach leans outward for the leg's side and then follows the toes. For
  // the right foot at 24 degrees it is 0.35 + 0.41 = 0.76 sideways against 1 ahead, so the knee
  // and the toes agree.
  const float out = side == "R_" ? 0.35f : -0.35f;
  // Callers give a point on the ground; the joint of the foot is reached 0.115 above it. Level
  // then turns the foot about Y alone, so the sole stays flat however the leg is bent.
  return pose
      .Reach(side + "Thigh", side + "Knee", side + "Foot", place + Vec3(0, 0.115f, 0),
             {out + std::sin(glm::radians(angle)), 0, 1})
      .Level(side + "Foot", {0, angle, 0});
}

using Blades = std::map<std::string, std::pair<Vec3, Vec3>>;  // where each is, and how it is turned

// Blades 1 to 3 stand at 20, 56 and 92 degrees from straight up on the +X side, and blades 4 to 6
// mirror them. The outermost sit a little below the centre, as the cosine of 92 degrees is
// negative.
Blades BladeFan() {  // a half circle
  Blades blades;
  for (int i = 0; i < 6; ++i) {
    const float angle = (i < 3 ? 1.0f : -1.0f) * (20 + 36 * static_cast<float>(i % 3));
    const float turn = glm::radians(angle);
    // Each blade is turned about Z by the opposite of its angle, which makes its own up direction
    // point outward from the centre. The 0.02 of depth for each row keeps neighbours out of one
    // plane.
    blades["Blade_" + std::to_string(i + 1)] = {
        Vec3(std::sin(turn) * 0.52f, std::cos(turn) * 0.5f, 0.02f * static_cast<float>(i % 3)),
        {0, 0, -angle}};
  }
  return blades;
}

}  // namespace

// Each pose sets the body first and the limbs that must reach a place after it, since a later turn
// of the hips or chest would carry them off their targets. The calls at the end of a chain write
// the finished pose, so changes have to come before them.
void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  // The chest's -8 about Y takes back the hips' 8, so the twist stays in the waist and the head
  // alone looks aside.
  stand.Move({0, -0.03f, 0}).Turn("Hips", {0, 8, 0}).Turn("Chest", {-4, -8, 0}).Turn("Head", {2, -10, 0});
  Step(Step(stand, "R_", {0.19f, 0, -0.06f}, 24), "L_", {-0.19f, 0, 0.07f}, -14);
  stand.TurnBoth("Arm", {4, 0, 17}).TurnBoth("Elbow", {-24, 0, 0}).TurnBoth("Hand", {0, 0, -6});
  Grip(Grip(stand, "R_", 0.7f), "L_", 0.7f)
      .TurnBoth("SkirtFront", {-8, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 10})
      .Write(package);

  Pose guard(figure, "Pose1");  // both hands on the blade, its tip on the ground
  // The 0.02 by which the body sinks leaves the knees slightly bent, as the feet are reached on
  // the ground afterwards.
  guard.Turn("Chest", {4, 0, 0}).Turn("Head", {6, 0, 0}).Move({0, -0.02f, 0});
  Step(Step(guard, "R_", {0.17f, 0, 0}, 16), "L_", {-0.17f, 0, 0}, -16);
  // The blade belongs to the right hand and is put there turned over by 180 degrees, unlike in
  // Pose2, where the same blade is held without a turn.
  guard.Reach("R_Arm", "R_Elbow", "R_Hand", {0.035f, 1.125f, 0.275f}, {1, -0.5f, 0})
      .Level("R_Hand", {-75, -35, 0})
      .Put("Long_blade", "R_Hand", {180, 0, 0});
  // Nothing ties the left hand to the blade: it only reaches a point 0.075 higher on the same
  // grip. Whoever moves the right hand has to move this target too.
  guard.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.055f, 1.2f, 0.25f}, {-1, -0.5f, 0})
      .Level("L_Hand", {-75, 35, 0});
  Grip(Grip(guard, "R_"), "L_").TurnBoth("SkirtSide", {0, 0, 8}).Write(package);

  Pose strike(figure, "Pose2");
  // The hips and the chest turn by -28 and -14 about Y, and the head takes back 36 of it, so the
  // face still looks nearly ahead.
  strike.Move({0, -0.2f, 0}).Turn("Hips", {10, -28, 0}).Turn("Chest", {6, -14, 0}).Turn("Head", {-8, 36, 0});
  Step(Step(strike, "R_", {0.2f, 0, -0.36f}, 42), "L_", {-0.16f, 0, 0.34f}, -6);
  strike.Reach("R_Arm", "R_Elbow", "R_Hand", {0.42f, 1.36f, -0.06f}, {1, -0.6f, -0.4f})
      .Level("R_Hand", {-118, 20, 0})
      .Put("Long_blade", "R_Hand");
  // The shield hangs on the forearm, not on the hand, so the place of the hand and the way of the
  // elbow decide how it is held.
  strike.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.3f, 1.0f, 0.42f}, {-1, -0.6f, -0.3f})
      .Put("Tower_shield", "L_Forearm");
  // The skirt plates are turned by hand to make room for the legs: the left one in front for the
  // leg set forward, the right one behind for the leg set back.
  Grip(Grip(strike, "R_"), "L_")
      .Turn("L_SkirtFront", {-58, 0, 0})
      .Turn("R_SkirtBack", {26, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 22})
      .Use("Shoulders_up")
      .Write(package);

  Pose aim(figure, "Pose3");
  aim.Move({0, -0.06f, 0}).Turn("Hips", {0, -32, 0}).Turn("Chest", {0, -14, 0}).Turn("Head", {4, 44, 0});
  Step(Step(aim, "R_", {0.2f, 0, -0.16f}, 38), "L_", {-0.18f, 0, 0.16f}, -8);
  // The rifle's 90 about X undoes the hand's -90, which brings the barrel back to level. Change
  // one and the other has to follow.
  aim.Reach("R_Arm", "R_Elbow", "R_Hand", {0.15f, 1.27f, 0.36f}, {1, -0.8f, 0})
      .Level("R_Hand", {-90, 0, 0})
      .Put("Beam_rifle", "R_Hand", {90, 0, 0});
  aim.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.36f, 0.95f, 0.1f}, {-1, 0, -0.6f})
      .Put("Tower_shield", "L_Forearm");
  Grip(Grip(aim, "R_"), "L_")
      .Turn("L_SkirtFront", {-20, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 14})
      .Write(package);

  Pose fly(figure, "Pose4");
  fly.Turn("Hips", {34, -12, 0}).Turn("Chest", {-8, 0, 0}).Turn("Head", {-24, 6, 0}).Put("Wing_rack", "Back");
  // The feet have no place on the ground here, so the legs are set by plain turns instead of Step.
  fly.Turn("R_Thigh", {-52, 0, 6})
      .Turn("R_Knee", {88, 0, 0})
      .Turn("R_Foot", {30, 0, 0})
      .Turn("L_Thigh", {12, 0, -6})
      .Turn("L_Knee", {24, 0, 0})
      .Turn("L_Foot", {36, 0, 0});
  fly.Turn("R_Arm", {30, 0, 34}).Turn("L_Arm", {24, 0, -40}).TurnBoth("Elbow", {-34, 0, 0});
  Grip(Grip(fly, "R_"), "L_")
      .Turn("R_SkirtFront", {-50, 0, 0})
      .TurnBoth("SkirtBack", {22, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 22})
      .Use("Shoulders_up")
      .Stand(0.25f)
      .Write(package);

  Pose command(figure, "Pose5");  // the blades hover in a half circle behind
  command.Move({0, -0.05f, 0})
      .Turn("Hips", {0, -18, 0})
      .Turn("Chest", {-4, -6, 0})
      .Turn("Head", {0, 22, 0})
      .Show("Crest_horns");
  Step(Step(command, "R_", {0.2f, 0, -0.12f}, 30), "L_", {-0.19f, 0, 0.12f}, -10);
  // Only the left hand is closed in this pose; the right one stays open at the end of the
  // stretched arm, with its thumb spread by the turn about Z.
  command.Reach("R_Arm", "R_Elbow", "R_Hand", {0.3f, 1.34f, 0.4f}, {1, -0.8f, 0})
      .Turn("R_Hand", {8, 0, 0})
      .Turn("R_Thumb", {0, 0, -20});
  command.Turn("L_Arm", {12, 0, -22}).Turn("L_Elbow", {-42, 0, 0}).TurnBoth("SkirtSide", {0, 0, 12});
  Grip(command, "L_").PutFree("Wing_float", {0, 1.3f, -0.34f}, Vec3(0), BladeFan()).Write(package);

  Pose kneel(figure, "Pose6");  // on one knee, leaning on the blade
  kneel.Move({0, -0.43f, 0}).Turn("Hips", {8, 0, 0}).Turn("Chest", {3, 0, 0}).Turn("Head", {14, -6, 0});
  Step(kneel, "L_", {-0.17f, 0, 0.34f}, -8);
  // Only the left foot goes through Step, which would set this one flat. With the hips' 8, the
  // thigh's 10 and the knee's 84 the shin lies about level behind the figure.
  kneel.Turn("R_Thigh", {10, 0, 6})
      .Turn("R_Knee", {84, 0, 0})
      .Turn("R_Foot", {-40, 0, 0})
      .Turn("R_Toe", {-40, 0, 0});
  kneel.Reach("R_Arm", "R_Elbow", "R_Hand", {0.2f, 0.84f, 0.47f}, {0.4f, -1, 0})
      .Level("R_Hand", {-128, 0, 0})
      .Put("Long_blade", "R_Hand", {180, 0, 0});
  kneel.Turn("L_Arm", {-34, 0, -14}).Turn("L_Elbow", {-60, 0, 0});
  Grip(Grip(kneel, "R_"), "L_", 0.7f)
      .Turn("L_SkirtFront", {-80, 0, 0})
      .TurnBoth("SkirtBack", {10, 0, 0})
      .TurnBoth("SkirtSide", {0, 0, 16})
      .Stand()
      .Write(package);
}

// These hold places for the blades alone and go through WriteFloating; the figure itself gets no
// turns.
void WriteFloatingPoses(const Figure& figure, const std::filesystem::path& package) {
  // Gives the place function a side of 1 for blades 1 to 3 and -1 for 4 to 6, with a row from 0 to
  // 2. This is the numbering of BladeFan, so a blade keeps its side when one arrangement follows
  // another.
  const auto blades = [](const std::function<std::pair<Vec3, Vec3>(float side, float row)>& place) {
    Blades result;
    for (int i = 0; i < 6; ++i)
      result["Blade_" + std::to_string(i + 1)] = place(i < 3 ? 1.0f : -1.0f, static_cast<float>(i % 3));
    return result;
  };
  Pose(figure, "Funnel0").PutFree("Wing_float", {0, 1.3f, -0.4f}, Vec3(0), BladeFan()).WriteFloating(package);
  // Over the shoulders, all pointing ahead.
  Pose(figure, "Funnel1")
      .PutFree("Wing_float", {0, 1.25f, -0.45f}, Vec3(0), blades([](float side, float row) {
                 // Farther rows go outward, down and back: row 0 is at 0.5, 0.6, 0.1 and row 2 at
                 // 0.9, 0.28, -0.06. The 90 about X tips what was up to the front.
                 return std::pair(Vec3(side * (0.5f + 0.2f * row), 0.6f - 0.16f * row, 0.1f - 0.08f * row),
                                  Vec3(90, 0, 0));
               }))
      .WriteFloating(package);
  // A ring around the figure, points down.
  Pose(figure, "Funnel2")
      .PutFree("Wing_float", {0, 1.2f, -0.8f}, Vec3(0), blades([](float side, float row) {
                 // Rows give 30, 90 and 150 degrees on either side, so the six stand 60 degrees
                 // apart all the way round, counted from straight behind.
                 const float angle = side * (30 + 60 * row), turn = glm::radians(angle);
                 // The 0.8 cancels the -0.8 at which Wing_float is put, so the ring of radius 0.95
                 // is centred on the figure. Both numbers have to change together.
                 return std::pair(Vec3(std::sin(turn) * 0.95f, 0, 0.8f - std::cos(turn) * 0.95f),
                                  Vec3(0, angle, 180));
               }))
      .WriteFloating(package);
}

}  // namespace sculptor::gran_dol
