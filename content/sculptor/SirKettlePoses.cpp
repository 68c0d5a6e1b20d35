// How Sir_kettle salutes, charges, keeps his guard, and takes his tea.
#include "content/sculptor/SirKettle.h"

namespace sculptor::sir_kettle {

// Writes seven poses, each built afresh from the same figure. A pose first picks its looks and
// turns the trunk, and only then reaches with the arms, because a later turn of the chest would
// carry a hand away from its goal. Hands and feet are levelled after the limbs that bear them.
// Every pose ends with Write, and names for Show and Put have to be those MakeSirKettle gave.
void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  Relax(stand)
      .Turn("Head", {-4, 12, 4})
      .TurnBoth("Arm", {0, 0, 12})
      .TurnBoth("Elbow", {-24, 0, 0})
      .TurnBoth("Thigh", {0, 12, 4})
      .Level("R_Foot", {0, 14, 0})
      .Level("L_Foot", {0, -14, 0})
      .Stand()
      .Write(package);

  Pose salute(figure, "Pose1");  // sword before the face
  salute.Turn("Chest", {-4, 0, 0})
      .Turn("Head", {-6, 0, 0})
      .Put("Short_sword", "R_Hand")
      .Put("Lid_shield", "Back");
  // The shield is on his back, so this arm alone holds something and the other just hangs.
  salute.Reach("R_Arm", "R_Elbow", "R_Hand", {0.05f, 0.4f, 0.17f}, {1, -0.8f, 0})
      .Level("R_Hand", {-90, 0, 0});
  Grip(salute, "R_").Turn("L_Arm", {4, 0, -10}).Turn("L_Elbow", {-10, 0, 0});
  salute.TurnBoth("Thigh", {0, 6, 0})
      .Level("R_Foot", {0, 10, 0})
      .Level("L_Foot", {0, -10, 0})
      .Stand()
      .Write(package);

  Pose charge(figure, "Pose2");
  charge.Show("Eyes_stern")
      .Show("Visor_down")
      .Turn("Hips", {14, -24, 0})
      .Turn("Chest", {2, -10, 4})
      .Turn("Head", {-10, 30, 0});
  // Shield on the forearm, not in the hand, so both hands can close.
  charge.Put("Short_sword", "R_Hand").Put("Lid_shield", "L_Forearm");
  charge.Reach("R_Arm", "R_Elbow", "R_Hand", {0.2f, 0.44f, -0.06f}, {0.6f, -1, -0.4f})
      .Level("R_Hand", {-118, 20, 0});
  charge.Reach("L_Arm", "L_Elbow", "L_Hand", {0.0f, 0.335f, 0.175f}, {-0.35f, -1, 0});
  Grip(Grip(charge, "R_"), "L_");
  // The left leg's turns about x add up to -72 + 64 - 6 = -14, which undoes the 14 of the hips and
  // sets that foot flat. The right one trails behind on its toes.
  charge.Turn("L_Thigh", {-72, -10, -6})
      .Turn("L_Knee", {64, 0, 0})
      .Turn("L_Foot", {-6, 0, 0})
      .Turn("R_Thigh", {26, 10, 6})
      .Turn("R_Knee", {26, 0, 0})
      .Turn("R_Foot", {34, 0, 0});
  // The apron follows the thighs by hand: without this a raised leg would come through the strips.
  charge.Turn("SkirtFront", {-34, 0, 0})
      .Turn("SkirtBack", {20, 0, 0})
      .TurnBoth("Skirt", {0, 0, 8})
      .Stand()
      .Write(package);

  Pose guard(figure, "Pose3");  // nothing gets past the lid
  guard.Show("Visor_down").Turn("Hips", {16, 20, 0}).Turn("Chest", {8, 0, 0}).Turn("Head", {-18, -14, 0});
  guard.Put("Short_sword", "R_Hand").Put("Lid_shield", "L_Forearm");
  guard.Reach("L_Arm", "L_Elbow", "L_Hand", {0.03f, 0.33f, 0.175f}, {-0.35f, -1, 0});
  guard.Reach("R_Arm", "R_Elbow", "R_Hand", {0.21f, 0.36f, -0.03f}, {0.6f, -1, -0.4f})
      .Level("R_Hand", {-60, 10, 10});
  Grip(Grip(guard, "R_"), "L_");
  for (const std::string side : {"R_", "L_"}) {
    // Mirroring a turn keeps x and flips y and z, so only these two take the sign.
    const float out = side == "R_" ? 1.0f : -1.0f;
    guard.Turn(side + "Thigh", {-58, out * 16, out * 12})
        .Turn(side + "Knee", {66, 0, 0})
        .Level(side + "Foot", {0, out * 18, 0});
  }
  guard.Turn("SkirtFront", {-44, 0, 0})
      .Turn("SkirtBack", {14, 0, 0})
      .TurnBoth("Skirt", {0, 0, 14})
      .Stand()
      .Write(package);

  Pose oath(figure, "Pose4");  // on one knee
  // The sword is put in upside down, so with the hand levelled as in the salute the blade points
  // to the ground.
  oath.Turn("Hips", {4, 0, 0})
      .Turn("Chest", {4, 0, 0})
      .Turn("Head", {-4, 0, 0})
      .Put("Short_sword", "R_Hand", {180, 0, 0})
      .Put("Lid_shield", "Back");
  oath.Turn("R_Thigh", {6, 4, 0}).Turn("R_Knee", {96, 0, 0}).Turn("R_Foot", {40, 0, 0});
  oath.Turn("L_Thigh", {-86, -6, 0}).Turn("L_Knee", {88, 0, 0}).Level("L_Foot", {0, -6, 0});
  oath.Stand();
  oath.Reach("R_Arm", "R_Elbow", "R_Hand", {0.06f, 0.318f, 0.165f}, {1, -0.5f, 0})
      .Level("R_Hand", {-90, 0, 0});
  // Both hands meet at nearly the same height before the chest, over the hilt.
  oath.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.05f, 0.31f, 0.16f}, {-1, -0.5f, 0});
  Grip(Grip(oath, "R_"), "L_").Turn("SkirtFront", {-50, 0, 0}).TurnBoth("Skirt", {0, 0, 8}).Write(package);

  Pose tea(figure, "Pose5");
  tea.Show("Eyes_glad")
      .Show("Crest_steam")
      .Turn("Hips", {-12, 0, 0})
      .Turn("Chest", {8, 0, 0})
      .Turn("Head", {2, 0, 10})
      .Put("Tea_cup", "R_Hand");
  // Thighs far up and knees almost straight: he sits with his legs out before him.
  tea.Turn("R_Thigh", {-76, 18, 0})
      .Turn("L_Thigh", {-80, -16, 0})
      .TurnBoth("Knee", {8, 0, 0})
      .TurnBoth("Foot", {-12, 0, 0});
  tea.Turn("SkirtFront", {-62, 0, 0}).Turn("SkirtBack", {34, 0, 0}).TurnBoth("Skirt", {0, 0, 30}).Stand();
  tea.Reach("R_Arm", "R_Elbow", "R_Hand", {0.11f, 0.2f, 0.17f}, {1, -0.8f, 0}).Level("R_Hand", {-90, 0, 0});
  // Low, beside and a little behind him: he leans on this hand, so it is not closed below.
  tea.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.16f, 0.06f, -0.03f}, {-1, 0, -0.6f})
      .Level("L_Hand", {20, 0, -20});
  Grip(tea, "R_").Write(package);

  Pose triumph(figure, "Pose6");
  triumph.Show("Eyes_glad")
      .Turn("Chest", {-10, 0, 4})
      .Turn("Head", {-12, 6, 6})
      .Put("Short_sword", "R_Hand")
      .Put("Lid_shield", "L_Forearm");
  triumph.Reach("R_Arm", "R_Elbow", "R_Hand", {0.215f, 0.47f, 0.07f}, {1, -0.6f, -0.4f})
      .Level("R_Hand", {-98, 0, -14});
  triumph.Reach("L_Arm", "L_Elbow", "L_Hand", {-0.2f, 0.36f, 0.1f}, {-0.6f, -1, -0.3f});
  Grip(Grip(triumph, "R_"), "L_");
  // One knee is drawn up; the other leg is left straight to stand on.
  triumph.Turn("L_Thigh", {-64, -10, -8})
      .Turn("L_Knee", {80, 0, 0})
      .Turn("L_Foot", {10, 0, 0})
      .Level("R_Foot", {0, 8, 0});
  triumph.Turn("SkirtFront", {-24, 0, 0}).Stand().Write(package);
}

}  // namespace sculptor::sir_kettle
