/*
 * Drives an arm of two limited joints towards targets and checks where the hand ends, that the
 * joints keep their limits and that the motion is steady. The fixture loads the arm and keeps
 * references into it, and each test makes a solver that turns those same objects. After Solve
 * comes Show before the hand is read, while Follow is called once a frame.
 */
#include "engine/anim/LimbSolver.h"
#include "engine/testing/TestDriver.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

float DegreesBetween(Quat a, Quat b) {
  // A quaternion and its negative are the same turn, hence the absolute value; the cap keeps
  // rounding from giving acos more than 1, which would be NaN.
  return glm::degrees(2 * std::acos(std::min(std::abs(glm::dot(a, b)), 1.0f)));
}

// An arm that hangs down, a metre long.
class LimbSolverTest : public testing::Test {
 protected:
  LimbSolver Limb() { return {{shoulder, elbow}, hand}; }
  void ExpectWithinLimits() const {
    for (const SceneObject* joint : {&shoulder, &elbow}) {
      const Quat turn = joint->LocalRotation();
      EXPECT_LT(DegreesBetween(joint->Get<RotationLimit>()->Apply(turn), turn), 0.1f) << joint->Name();
    }
  }

  // Members are initialised in this order, and the references need the loaded document.
  TestDriver app;
  SceneObject& shoulder = app.LoadDocument(R"({ "name": "Shoulder", "position": [0, 1, 0],
      "AngleLimit": { "_axis": [0, -1, 0], "_limit": 120, "_twist_limit": 90 },
      "children": [ { "name": "Elbow", "position": [0, -0.5, 0],
        "HingeLimit": { "_axis": [1, 0, 0], "_min": -140, "_max": 0 },
        "children": [ { "name": "Hand", "position": [0, -0.5, 0] } ] } ] })");
  SceneObject& elbow = app.Object("Shoulder/Elbow");
  SceneObject& hand = app.Object("Shoulder/Elbow/Hand");
};

TEST_F(LimbSolverTest, BringsTheHandWhereItCanGo) {
  LimbSolver limb = Limb();
  // Bent by 140 degrees, the arm still holds the hand 2 * 0.5 * sin(20) = 0.34 from the shoulder,
  // so the last target, 0.05 from it, is missed by about 0.29, within the tolerance around 0.27.
  const std::pair<Vec3, float> places[] = {{{0, 0.4f, 0}, 0},  // straight above itself: the arm has to bend
                                           {{0.5f, 1.2f, 0.3f}, 0}, {{-0.4f, 0.6f, -0.3f}, 0},
                                           {{0, 0.2f, 0.5f}, 0},    {{0, 1, 3}, 2},  // beyond its reach
                                           {{0, 1.05f, 0}, 0.27f}};  // nearer than the elbow bends
  for (const auto& [place, rest] : places) {
    EXPECT_LE(limb.Solve(place), LimbSolver::PASS_LIMIT);
    limb.Show();
    EXPECT_NEAR(glm::distance(hand.Position(), place), rest, 0.03f)
        << place.x << " " << place.y << " " << place.z;
    ExpectWithinLimits();
  }
}

TEST_F(LimbSolverTest, PointsAtWhatIsTooFarAndStaysStill) {
  LimbSolver limb = Limb();
  const Vec3 target(1.5f, 1.5f, 2);
  for (int frame = 0; frame < 30; ++frame) limb.Follow(target);
  const Vec3 way = glm::normalize(target - shoulder.Position());
  // The arm is 1 long, so this tests direction and straightness at once; a bent arm is shorter and
  // falls below.
  EXPECT_GT(glm::dot(hand.Position() - shoulder.Position(), way), 0.995f);
  const Vec3 place = hand.Position();
  const Quat turn = shoulder.Rotation();
  for (int frame = 0; frame < 30; ++frame) limb.Follow(target);
  EXPECT_LT(glm::distance(hand.Position(), place), 1e-4f);
  EXPECT_LT(DegreesBetween(shoulder.Rotation(), turn), 0.1f);
}

TEST_F(LimbSolverTest, NoJointLeapsWhenTheTargetPassesTheShoulder) {
  LimbSolver limb = Limb();
  const auto target = [](int frame) { return Vec3(0.01f, 0.2f + 0.01f * static_cast<float>(frame), 0.2f); };
  // Lets the arm settle first, so that the way from its rest isn't counted as a leap.
  for (int frame = 0; frame < 30; ++frame) limb.Follow(target(0));
  float widest = 0;
  // The target climbs from 0.2 to 1.69 and passes the shoulder's height at frame 80, 0.2 away,
  // nearer than the elbow can bring the hand.
  for (int frame = 0; frame < 150; ++frame) {
    const Quat before[] = {shoulder.LocalRotation(), elbow.LocalRotation()};
    limb.Follow(target(frame));
    widest = std::max({widest, DegreesBetween(shoulder.LocalRotation(), before[0]),
                       DegreesBetween(elbow.LocalRotation(), before[1])});
    ExpectWithinLimits();
  }
  EXPECT_LT(widest, 11);
  EXPECT_GT(hand.Position().y, 1.3f);
}

}  // namespace
}  // namespace engine
