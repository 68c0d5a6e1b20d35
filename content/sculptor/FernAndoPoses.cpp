// How Fern_ando walks, looks closely, takes fright and sleeps.
#include "content/sculptor/FernAndo.h"

#include <cmath>

namespace sculptor::fern_ando {

namespace {

// Brings a foot to a place, given for the right side. On the ground it stands flat.
Pose& Step(Pose& pose, const std::string& side, int leg, Vec3 place, Vec3 turn = Vec3(0)) {
  const float out = side == "R_" ? 1.0f : -1.0f;
  const std::string number = std::to_string(leg);
  const Vec3 way = glm::normalize(Vec3(place.x * out, 0, place.z));
  return pose
      .Reach(side + "Thigh" + number, side + "Knee" + number, side + "Foot" + number, place * Vec3(out, 1, 1),
             Vec3(0, 1, 0) + way * 0.3f)
      .Level(side + "Foot" + number, turn * Vec3(1, out, out));
}
Vec3 Ground(float degrees, float radius = 0.212f) {  // to the right from the front
  return {radius * std::sin(glm::radians(degrees)), ANKLE, radius * std::cos(glm::radians(degrees))};
}
// All six in a circle, each a little off, as nobody stands like a table.
Pose& Plant(Pose& pose, float radius = 0.212f, float stride = 0) {
  for (int leg = 1; leg <= LEG_COUNT; ++leg) {
    const float degrees = -8 + 49 * static_cast<float>(leg), step = leg % 2 == 0 ? -stride : stride;
    Step(pose, "R_", leg, Ground(degrees + step, radius));
    Step(pose, "L_", leg, Ground(degrees - step, radius));
  }
  return pose;
}
Pose& Hold(Pose& pose, const std::string& side) {
  const float out = side == "R_" ? 1.0f : -1.0f;
  return pose.Turn(side + "Claw", {0, 0, out * -14}).Turn(side + "Thumb", {0, 0, out * 14});
}
// Brings a hand to a place before the body, pointing forward, with the elbow low.
Pose& Offer(Pose& pose, const std::string& side, Vec3 place, Vec3 turn = {-90, 0, 0}) {
  const float out = side == "R_" ? 1.0f : -1.0f;
  return pose.Reach(side + "Arm", side + "Elbow", side + "Hand", place, {out, -1, 0})
      .Level(side + "Hand", turn);
}

}  // namespace

void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  stand.Move({0, -0.008f, 0}).Turn("Body", {-5, 10, 4}).Turn("Eye", {0, 4, 0}).Turn("Brow", {0, 0, 7});
  stand.TurnBoth("Arm", {-18, 0, 12}).TurnBoth("Elbow", {-58, 0, 0});
  Plant(stand, 0.208f, 5).Write(package);

  Pose explore(figure, "Pose1");  // what may be behind that arch?
  explore.Move({0, 0.012f, 0}).Turn("Hips", {-6, 0, 0}).Turn("Body", {-8, 16, 0}).Turn("Eye", {-6, 6, 0});
  explore.Put("Ruin_lantern", "R_Hand").Turn("Antenna", {-10, 0, 0});
  Plant(explore, 0.208f, 9);
  Step(explore, "L_", 1, {0.13f, 0.1f, 0.215f}, {-24, 0, 0});
  Offer(explore, "R_", {0.165f, 0.325f, 0.165f});
  Hold(explore, "R_").Turn("L_Arm", {-30, 0, -16}).Turn("L_Elbow", {-70, 0, 0}).Write(package);

  Pose study(figure, "Pose2");  // nose to the ground
  study.Move({0, -0.012f, -0.01f}).Turn("Hips", {17, 0, 0}).Turn("Body", {14, -6, 0}).Turn("Eye", {8, 0, 0});
  study.Put("Round_magnifier", "R_Hand", {0, 0, 42}).Turn("Brow", {0, 0, -10}).Turn("Antenna", {24, 0, 0});
  Plant(study, 0.22f, 4);
  Offer(study, "R_", {0.04f, 0.11f, 0.196f}, {-84, 0, 0});
  Hold(study, "R_").Turn("L_Arm", {-44, 0, -20}).Turn("L_Elbow", {-30, 0, 0}).Write(package);

  Pose fright(figure, "Pose3");  // on the tips of its toes
  fright.Show("Lens_alarmed").Move({0, 0.05f, -0.02f}).Turn("Hips", {-16, 0, 0}).Turn("Body", {-10, 0, -4});
  fright.Turn("Antenna", {-22, 0, 10}).Turn("AntennaMiddle", {-20, 0, 14}).Turn("Hatch", {24, 0, 0});
  Plant(fright, 0.19f, 6);
  Step(fright, "R_", 1, {0.17f, 0.2f, 0.17f}, {-50, 30, 0});
  Step(fright, "L_", 1, {0.185f, 0.16f, 0.16f}, {-40, 30, 0});
  fright.TurnBoth("Arm", {-120, 0, 34}).TurnBoth("Elbow", {-50, 0, 0});
  fright.TurnBoth("Claw", {0, 0, 24}).TurnBoth("Thumb", {0, 0, -24}).Write(package);

  Pose sleep(figure, "Pose4");  // folded up like a tent
  sleep.Show("Lens_sleepy").Move({0, -0.13f, 0}).Turn("Body", {8, 0, 5}).Turn("Eye", {6, 0, 0});
  sleep.Turn("Antenna", {16, 0, 26}).Turn("AntennaMiddle", {8, 0, 34}).Turn("Plant", {10, 0, -8});
  Plant(sleep, 0.235f);
  sleep.TurnBoth("Arm", {-66, 0, 8}).TurnBoth("Elbow", {-20, 0, 0}).Write(package);

  Pose greet(figure, "Pose5");  // rears up, and waves
  greet.Show("Plant_flower").Move({0, 0.035f, -0.02f}).Turn("Hips", {-24, 0, 0}).Turn("Body", {-4, 0, 8});
  greet.Turn("Brow", {0, 0, 12}).Turn("Antenna", {0, 0, -16});
  Plant(greet, 0.2f);
  Step(greet, "R_", 1, {0.205f, 0.175f, 0.185f}, {-56, 34, 0});
  Step(greet, "L_", 1, {0.165f, 0.1f, 0.2f}, {-30, 20, 0});
  greet.Turn("R_Arm", {-130, 0, 40}).Turn("R_Elbow", {-30, 0, 0}).Turn("L_Arm", {-40, 0, -30});
  greet.Turn("L_Elbow", {-80, 0, 0}).Write(package);

  Pose run(figure, "Pose6");  // something rolls behind it, and it's round
  run.Show("Lens_alarmed").Move({0, 0.022f, 0}).Turn("Hips", {10, 0, 5}).Turn("Body", {-4, -10, 0});
  run.Turn("Antenna", {-40, 0, 0}).Turn("AntennaMiddle", {-30, 0, 0}).Turn("Plant", {-24, 0, 0});
  run.Put("Ruin_lantern", "L_Hand");
  Plant(run, 0.215f, 17);
  Step(run, "R_", 1, {0.14f, 0.1f, 0.21f}, {-20, 0, 0});
  Step(run, "L_", 2, {0.22f, 0.085f, 0.04f}, {10, 0, 0});
  Step(run, "R_", 3, {0.14f, 0.095f, -0.21f}, {46, 0, 0});
  Offer(run, "L_", {-0.165f, 0.3f, 0.17f});
  Hold(run, "L_").Turn("R_Arm", {-100, 0, 24}).Turn("R_Elbow", {-40, 0, 0}).Write(package);
}

}  // namespace sculptor::fern_ando
