// How Kit_sune stands, sits, leaps and sleeps.
#include "content/sculptor/KitSune.h"

#include <cmath>

namespace sculptor::kit_sune {

namespace {

// Sets a paw on the ground: hind legs lean from the heel by an angle.
Pose& Fore(Pose& pose, const std::string& side, Vec3 place) {
  // place is the spot on the ground below the paw. The wrist belongs 0.098 above it and 0.008
  // behind.
  const Vec3 wrist = place + Vec3(0, WRIST.y, WRIST.z - FOREPAW.z);
  // Reach comes first, since turning shoulder and elbow carries the wrist along; Level then sets
  // wrist and paw straight.
  return pose.Reach(side + "Shoulder", side + "Elbow", side + "Wrist", wrist, {0, 0, -1})
      .Level(side + "Wrist")
      .Level(side + "Forepaw");
}
Pose& Hind(Pose& pose, const std::string& side, Vec3 place, float lean = 0) {
  // A lean of -78 turns the hock's height of 0.1 above the paw into about as much behind it, so
  // the foot lies along the ground.
  const Vec3 up = engine::FromEuler({lean, 0, 0}) * (HOCK - HINDPAW);
  const Vec3 hock = place + Vec3(0, HINDPAW.y, 0) + Vec3(0, up.y, up.z);
  // The direction is forwards here and backwards in Fore, as knee and elbow bend opposite ways.
  // The paw is levelled without the lean and stays flat.
  return pose.Reach(side + "Thigh", side + "Knee", side + "Hock", hock, {0, 0, 1})
      .Level(side + "Hock", {lean, 0, 0})
      .Level(side + "Hindpaw");
}
// Bends the tail evenly from one bone on.
Pose& Curl(Pose& pose, int from, Vec3 degrees) {
  // Each bone carries those after it, so the turns add up: 7 degrees from index 4 on make 28 at
  // the tip.
  for (int i = from; i < TAIL_COUNT; ++i) pose.Turn(TailName(i), degrees);
  return pose;
}

// Lays the tail on the ground, close around the left side up to the nose.
Pose& LayTail(Pose& pose) {
  constexpr float WAYS[TAIL_COUNT] = {46, 84, 118, 148, 170, 190, 212, 238};  // from behind to the left
  for (int i = 0; i < TAIL_COUNT; ++i) {
    const Vec3 way = TAIL[i + 1].point - TAIL[i].point;
    // The bone's rise at rest is taken off again to lay it flat. The first one rises 6.5 degrees
    // and gets -16.5, as the first three also lead down to the ground. Past 90 degrees atan2 still
    // serves, for bones that point forwards.
    const float rise = glm::degrees(std::atan2(way.y, -way.z));
    pose.Level(TailName(i), {-rise - (i < 3 ? 10.0f : 0.0f), WAYS[i], 0});
  }
  return pose;
}

}  // namespace

// In each pose the body is moved and turned first. Fore and Hind come after it, as they reach from
// where shoulders and hips are by then; a later turn of the trunk would pull the paws off their
// places.
void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  Pose stand(figure, "Pose0");
  stand.Turn("Neck", {-6, 8, 0}).Turn("Head", {6, 14, -6}).Turn("Tail1", {-8, 0, 0});
  Fore(Fore(stand, "R_", {0.058f, 0, 0.09f}), "L_", {-0.058f, 0, 0.035f});
  Hind(Hind(stand, "R_", {0.064f, 0, -0.27f}), "L_", {-0.064f, 0, -0.2f});
  Curl(stand, 4, {0, 0, 7}).Write(package);

  Pose sit(figure, "Pose1");
  // Hips sink from 0.38 to 0.11 and tip up by 52 degrees. The turns from belly to head add up to
  // 56, which brings the face back to nearly level.
  sit.Move({0, -0.27f, 0})
      .Turn("Hips", {-52, 0, 0})
      .Turn("Belly", {10, 0, 0})
      .Turn("Chest", {4, 0, 0})
      .Turn("Neck", {14, 0, 0})
      .Turn("Neck2", {8, 0, 0})
      .Turn("Head", {20, -14, 10});
  Fore(Fore(sit, "R_", {0.045f, 0, 0.03f}), "L_", {-0.045f, 0, 0.025f});
  Hind(Hind(sit, "R_", {0.092f, 0, -0.06f}, -78), "L_", {-0.092f, 0, -0.06f}, -78);
  sit.Turn("Tail1", {38, 24, 0}).Turn("Tail2", {4, 24, 0});
  Curl(sit, 2, {0, 10, 0}).Write(package);

  Pose leap(figure, "Pose2");
  leap.Turn("Hips", {-16, 0, 0})
      .Turn("Belly", {6, 0, 0})
      .Turn("Chest", {8, 0, 0})
      .Turn("Neck", {18, 0, 0})
      .Turn("Neck2", {8, 0, 0})
      .Turn("Head", {-8, 0, 0})
      .Use("Ears_back")
      .Turn("Jaw", {16, 0, 0});
  // No paw touches the ground, so the legs are turned joint by joint.
  leap.Turn("R_Shoulder", {-62, 0, 4})
      .Turn("R_Elbow", {-22, 0, 0})
      .Turn("R_Wrist", {40, 0, 0})
      .Turn("L_Shoulder", {-82, 0, -4})
      .Turn("L_Elbow", {-4, 0, 0})
      .Turn("L_Wrist", {20, 0, 0});
  leap.Turn("R_Thigh", {84, 0, 4})
      .Turn("R_Knee", {-52, 0, 0})
      .Turn("R_Hock", {44, 0, 0})
      .Turn("R_Hindpaw", {30, 0, 0})
      .Turn("L_Thigh", {66, 0, -4})
      .Turn("L_Knee", {-30, 0, 0})
      .Turn("L_Hock", {40, 0, 0})
      .Turn("L_Hindpaw", {30, 0, 0});
  leap.Turn("Tail1", {24, 0, 0});
  Curl(leap, 1, {-9, 4, 0}).Stand(0.16f).Write(package);

  Pose bow(figure, "Pose3");  // wants to play
  bow.Move({0, -0.02f, 0})
      .Turn("Hips", {26, 0, 0})
      .Turn("Belly", {10, 0, 0})
      .Turn("Chest", {-4, 0, 0})
      .Turn("Neck", {-36, 0, 0})
      .Turn("Neck2", {-16, 0, 0})
      .Turn("Head", {14, 10, 14})
      .Turn("Jaw", {14, 0, 0});
  // The forepaws go far in front of the lowered chest, while the hind paws stay below the hips.
  Fore(Fore(bow, "R_", {0.075f, 0, 0.29f}), "L_", {-0.075f, 0, 0.25f});
  Hind(Hind(bow, "R_", {0.08f, 0, -0.26f}), "L_", {-0.08f, 0, -0.25f});
  bow.Turn("Tail1", {-20, 0, 0});
  Curl(bow, 2, {-4, 0, 8}).Write(package);

  Pose sleep(figure, "Pose4");
  sleep.Move({0, -0.3f, 0})
      .Show("Eyes_closed")
      .Use("Ears_back")
      .Turn("Belly", {0, -12, 0})
      .Turn("Chest", {2, -14, 0});
  sleep.Turn("Neck", {62, -16, 0}).Turn("Neck2", {16, -12, 0}).Turn("Head", {-66, -8, 10});
  for (const std::string side : {"R_", "L_"}) {
    // Only the sign differs, so one set of numbers serves both sides.
    const float x = side == "R_" ? 0.055f : -0.055f;
    // The forelegs are folded by turns. The elbow's -129 is just within the limit of -130 set in
    // AddBones.
    sleep.Turn(side + "Shoulder", {50, 0, 0})
        .Turn(side + "Elbow", {-129, 0, 0})
        .Turn(side + "Forepaw", {58, 0, 0});
    Hind(sleep, side, {x * 1.7f, 0.006f, -0.1f}, -84);
  }
  LayTail(sleep).Write(package);

  Pose summon(figure, "Pose5");
  summon.Show("Eyes_sharp")
      .Turn("Hips", {-8, 0, 0})
      .Turn("Neck", {-10, -6, 0})
      .Turn("Neck2", {-4, -6, 0})
      .Turn("Head", {10, -16, 0})
      .Turn("Jaw", {14, 0, 0})
      .Put("Fire_wheel", "Back")
      .Put("Scroll", "Mouth");
  // The right foreleg is lifted by turns, and the other three paws are set on the ground.
  summon.Turn("R_Shoulder", {-68, 0, 4}).Turn("R_Elbow", {-62, 0, 0}).Turn("R_Wrist", {62, 0, 0});
  Fore(summon, "L_", {-0.05f, 0, 0.1f});
  Hind(Hind(summon, "R_", {0.07f, 0, -0.2f}), "L_", {-0.07f, 0, -0.3f});
  Curl(summon, 1, {5, 0, -6}).Write(package);

  Pose beckon(figure, "Pose6");  // luck is called with a raised paw
  // Sits as low and as upright as Pose1, but the right foreleg is free to be raised.
  beckon.Move({0, -0.27f, 0})
      .Show("Eyes_closed")
      .Turn("Hips", {-52, 0, 0})
      .Turn("Belly", {8, 0, 0})
      .Turn("Neck", {16, 0, 0})
      .Turn("Neck2", {8, 0, 0})
      .Turn("Head", {24, 0, -12});
  Fore(beckon, "L_", {-0.045f, 0, 0.03f});
  Hind(Hind(beckon, "R_", {0.092f, 0, -0.06f}, -78), "L_", {-0.092f, 0, -0.06f}, -78);
  beckon.Turn("R_Shoulder", {-74, 0, 14})
      .Turn("R_Elbow", {-62, 0, 0})
      .Turn("R_Wrist", {60, 0, 0})
      .Turn("R_Forepaw", {30, 0, 0});
  beckon.Turn("Tail1", {30, 0, 0});
  Curl(beckon, 3, {0, 0, -8}).Write(package);
}

}  // namespace sculptor::kit_sune
