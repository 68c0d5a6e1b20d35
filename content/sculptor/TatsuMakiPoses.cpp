// How Tatsu_maki stands, winds itself around things, and flies.
#include "content/sculptor/TatsuMaki.h"

#include <cmath>

namespace sculptor::tatsu_maki {

namespace {

// Which way a piece of the body leads, towards the head.
struct Way {
  float pitch;  // down
  float yaw;    // to the right
  Quat Turn() const { return engine::FromEuler({pitch, yaw, 0}); }
};

// A pose of the body, piece by piece, from the hips to the head and from the hips to the tail's end.
class Wound {
 public:
  // The first of the body's ways is the hips', so a bone's way stands one place after its index
  // and the chest's is at CHEST + 1. That place must exist, or at() throws.
  Wound(Pose& pose, float height, const std::vector<Way>& body, const std::vector<Way>& tail)
      : _pose(pose), _hips(HIPS.x, height, HIPS.z), _hips_way(body.front()), _chest_way(body.at(CHEST + 1)) {
    // The height is the hips' own, above the ground, so the figure moves by its difference to the
    // rest pose.
    pose.Move({0, height - HIPS.y, 0}).Level("Hips", {body[0].pitch, body[0].yaw, 0});
    _chest = _hips;
    for (size_t i = 1; i < body.size(); ++i) {
      const int index = static_cast<int>(i) - 1;
      pose.Level(BodyName(index), {body[i].pitch, body[i].yaw, 0});
      // Follows the joints to find where the chest ends up: each piece is one STEP long and points
      // the way of the bone before it. With no turns, five steps of 0.08 give 0.4, the rest
      // distance from hips to chest.
      if (index <= CHEST) _chest += body[i - 1].Turn() * Vec3(0, 0, STEP);
    }
    // A tail bone's way also points towards the head, though the list runs to the end. Equal ways
    // for hips and tail therefore make a straight line.
    for (size_t i = 0; i < tail.size(); ++i)
      pose.Level(TailName(static_cast<int>(i)), {tail[i].pitch, tail[i].yaw, 0});
  }

  // Sets a paw on the ground beside the body; `up` lets elbows and knees stick out above.
  Wound& Fore(const std::string& side, Vec3 way, float up = 0) { return Plant(side, true, way, up); }
  Wound& Hind(const std::string& side, Vec3 way, float up = 0) { return Plant(side, false, way, up); }

 private:
  // Finds a spot for the paw next to the turned hips or chest and lets the leg reach it. Just the
  // yaw is used, so a body that rears up doesn't tilt the paws.
  Wound& Plant(const std::string& side, bool is_front, Vec3 way, float up) {
    const float yaw = is_front ? _chest_way.yaw : _hips_way.yaw;
    const Quat turn = engine::FromEuler({0, yaw, 0});
    const Vec3 out(side == "R_" ? 1 : -1, 1, 1);
    // The rest offset without its height, plus the wish. For a forepaw that is 0.082 out and 0.02
    // forward; a way of {0.006, 0, 0.02} makes it 0.088 and 0.04. Since `out` is applied later, a
    // positive x means away from the body on both sides.
    const Vec3 paw = (is_front ? FOREPAW - BodyAt(CHEST) : HINDPAW - HIPS) * Vec3(1, 0, 1) + way;
    Vec3 place = (is_front ? _chest : _hips) + turn * (paw * out);
    // Replaces the height, so the paw stays on the ground however high the body is. Front and hind
    // paws rest at the same 0.048, so one constant does for both.
    place.y = FOREPAW.y - 0.002f + way.y;
    // The last vector is where the middle joint points: elbows back, knees forward, both a little
    // outwards. The paw is levelled after the reach, because moving the leg turns it too.
    _pose
        .Reach(side + (is_front ? "Shoulder" : "Thigh"), side + (is_front ? "Elbow" : "Knee"),
               side + (is_front ? "Forepaw" : "Hindpaw"), place,
               turn * Vec3(out.x * 0.3f, up, is_front ? -1 : 1))
        .Level(side + (is_front ? "Forepaw" : "Hindpaw"), {0, yaw, 0});
    return *this;
  }

  Pose& _pose;
  Vec3 _hips, _chest;
  Way _hips_way, _chest_way;
};

// All legs trail behind.
Pose& Trail(Pose& pose) {
  for (const std::string side : {"R_", "L_"}) {
    // Sideways angles change sign for the left legs; bending back and forth is the same on both
    // sides.
    const float out = side == "R_" ? 1.0f : -1.0f;
    pose.Turn(side + "Shoulder", {58, 0, out * 16})
        .Turn(side + "Elbow", {-40, 0, 0})
        .Turn(side + "Forepaw", {62, 0, 0})
        .Turn(side + "Thigh", {64, 0, out * 14})
        .Turn(side + "Knee", {10, 0, 0})
        .Turn(side + "Hindpaw", {60, 0, 0});
  }
  return pose;
}

// Takes a curve at 0, step, 2 * step and so on, one way for each bone.
std::vector<Way> Ways(int count, const std::function<Way(float)>& at, float step = 1) {
  std::vector<Way> ways;
  for (int i = 0; i < count; ++i) ways.push_back(at(step * static_cast<float>(i)));
  return ways;
}

}  // namespace

void WritePoses(const Figure& figure, const std::filesystem::path& package) {
  // The hips and the bones from the back to the neck, ten ways in all. The lists written out below
  // need as many, or some bones get no way.
  constexpr int BODY = BODY_COUNT + 1;

  Pose stand(figure, "Pose0");
  // The yaw falls from 78 at the hips to 0 at the neck, so the body curves round to the front. The
  // neck then rises steeply, as a negative pitch leads up, and the tail keeps turning the other
  // way, up to 206.
  Wound(stand, 0.262f,
        {{0, 78}, {0, 72}, {0, 56}, {0, 36}, {-6, 18}, {-12, 6}, {-42, 0}, {-74, 0}, {-70, 0}, {-34, 4}},
        {{4, 88}, {12, 104}, {18, 126}, {16, 150}, {8, 172}, {-8, 190}, {-26, 200}, {-40, 206}})
      .Fore("R_", {0.006f, 0, 0.02f})
      .Fore("L_", {0.006f, 0, -0.02f})
      .Hind("R_", {0.006f, 0, -0.02f})
      .Hind("L_", {0.006f, 0, 0.03f});
  stand.Level("Head", {6, 10, 4}).Turn("Jaw", {4, 0, 0}).Write(package);

  Pose coil(figure, "Pose1");  // mine
  // The tail's 22.5 degrees a bone would close a circle after 16 bones. It starts at 168, about
  // one more step from the hips' 146, so the coil goes on without a kink.
  Wound(coil, 0.064f,
        {{0, 146}, {0, 120}, {0, 94}, {0, 68}, {0, 42}, {-12, 18}, {-44, 6}, {-78, 0}, {-76, 0}, {-38, -4}},
        Ways(TAIL_COUNT,
             [](float i) {
               return Way{0, 168 + 22.5f * i};
             }))
      .Fore("L_", {0.02f, 0, 0.05f}, 1)
      .Hind("R_", {0.02f, 0, 0.02f}, 1)
      .Hind("L_", {0.02f, 0, 0.02f}, 1);
  coil.Show("Eyes_fierce").Level("Head", {8, -10, -4}).Turn("Jaw", {6, 0, 0}).Put("Storm_pearl", "R_Paw");
  // The right foreleg wasn't planted above; it is lifted here to hold out the pearl.
  coil.Turn("R_Shoulder", {-82, 0, 10})
      .Turn("R_Elbow", {-20, 0, 0})
      .Turn("R_Forepaw", {20, 0, 0})
      .Stand()
      .Write(package);

  Pose fly(figure, "Pose2");
  // Pitch swings between -38 and 30, yaw between 30 and 94. Their rates differ, so the bends don't
  // repeat in one plane.
  const auto wave = [](float i) {
    return Way{34 * std::sin(0.75f * i + 0.6f) - 4, 62 + 32 * std::sin(0.62f * i + 2.4f)};
  };
  // The hips are at 0 and the tail goes on at -1, -2 and so on, so body and tail lie on one
  // unbroken wave.
  Wound(fly, 0.4f, Ways(BODY, wave), Ways(TAIL_COUNT, [&](float i) { return wave(-1 - i); }));
  // The right foreleg is turned again after Trail, which sets the same joints for all legs.
  Trail(fly)
      .Level("Head", {2, 34, 4})
      .Turn("Jaw", {12, 0, 0})
      .Put("Storm_pearl", "R_Paw")
      .Turn("R_Shoulder", {-64, 0, 14})
      .Turn("R_Elbow", {-24, 0, 0})
      .Turn("R_Forepaw", {0, 0, 0});
  fly.TurnBoth("Whisker1", {0, 24, 0}).Stand(0.2f).Write(package);

  Pose storm(figure, "Pose3");  // up and around
  // A steady climb of 25 degrees with 34 degrees of turn a bone: a round takes about 10.6 bones,
  // so the 18 ways of body and tail make about 1.6 rounds.
  const auto spiral = [](float i) { return Way{-25, -42 - 34 * i}; };
  Wound(storm, 0.4f, Ways(BODY, spiral), Ways(TAIL_COUNT, [&](float i) { return spiral(-1 - i); }));
  Trail(storm)
      .Show("Eyes_fierce")
      .Level("Head", {-4, 6, 0})
      .Turn("Jaw", {26, 0, 0})
      .Stand(0.02f)
      .Write(package);

  Pose roar(figure, "Pose4");
  // The front half rears up, with the pitch at its steepest of -72 at the fourth way. Just the
  // hind paws are planted.
  Wound(roar, 0.25f,
        {{-28, 34},
         {-50, 32},
         {-66, 26},
         {-72, 18},
         {-70, 10},
         {-62, 4},
         {-44, 0},
         {-30, 0},
         {-34, 0},
         {-22, 0}},
        {{-34, 46}, {-40, 64}, {-24, 88}, {-6, 112}, {0, 136}, {4, 160}, {10, 184}, {16, 206}})
      .Hind("R_", {0.02f, 0, 0.03f})
      .Hind("L_", {0.02f, 0, 0.0f});
  roar.Show("Eyes_fierce").Level("Head", {-8, -4, 0}).Turn("Jaw", {36, 0, 0});
  // The forelegs spread in the air; the right one is raised further, -44 against -10, so the two
  // sides don't look alike.
  for (const std::string side : {"R_", "L_"}) {
    const float out = side == "R_" ? 1.0f : -1.0f;
    roar.Turn(side + "Shoulder", {side == "R_" ? -44.0f : -10.0f, 0, out * 44})
        .Turn(side + "Elbow", {-50, 0, 0})
        .Turn(side + "Forepaw", {-30, 0, 0});
  }
  roar.Stand().Write(package);

  Pose sleep(figure, "Pose5");
  // Flat on the ground in a ring like the coil. The neck rises over it and its last bone leads
  // down again by 32, which lays the head on the body's side of the ring.
  Wound(sleep, 0.064f,
        {{0, 150}, {0, 124}, {0, 98}, {0, 72}, {0, 46}, {0, 20}, {-32, 6}, {-42, 0}, {-6, -8}, {32, -14}},
        Ways(TAIL_COUNT,
             [](float i) {
               return Way{0, 170 + 20 * i};
             }))
      .Fore("R_", {0.02f, 0, 0.05f}, 1)
      .Fore("L_", {0.01f, 0, 0.04f}, 1)
      .Hind("R_", {0.02f, 0, 0.02f}, 1)
      .Hind("L_", {0.02f, 0, 0.02f}, 1);
  sleep.Show("Eyes_asleep").Level("Head", {26, -18, 12}).Stand().Write(package);

  Pose ride(figure, "Pose6");  // on a cloud of its own
  // Nothing is planted here, as the paws are off the ground; the legs are folded by fixed angles
  // instead.
  Wound(ride, 0.4f,
        {{-4, 64}, {6, 76}, {0, 78}, {-6, 66}, {-14, 48}, {-24, 30}, {-50, 16}, {-68, 6}, {-50, 0}, {-20, 0}},
        {{0, 50}, {14, 38}, {26, 34}, {20, 44}, {2, 60}, {-20, 74}, {-36, 80}, {-44, 80}});
  // The cloud hangs on the point under "Back2", so it goes along with that bone.
  ride.Put("Small_cloud", "Belly").Level("Head", {8, 6, 12}).Turn("Jaw", {10, 0, 0});
  ride.TurnBoth("Shoulder", {20, 0, 20}).TurnBoth("Elbow", {-70, 0, 0}).TurnBoth("Forepaw", {50, 0, 0});
  ride.TurnBoth("Thigh", {-24, 0, 24})
      .TurnBoth("Knee", {66, 0, 0})
      .TurnBoth("Hindpaw", {40, 0, 0})
      .Stand(0.16f)
      .Write(package);
}

}  // namespace sculptor::tatsu_maki
