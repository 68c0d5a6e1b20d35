// Inverse kinematics: turns the joints of a limb so that its end comes to a place.
#pragma once

#include "engine/anim/RotationLimits.h"

namespace engine {

// Begins from how the limb stands, and each time from the last solution, so that it moves on and doesn't
// leap. Limits always hold. What it can't reach it gets as near to as it can.
class LimbSolver {
 public:
  static constexpr int PASS_LIMIT = 10;

  // From the top down; only these turn. The end stands below the last of them.
  LimbSolver(const std::vector<Ref<SceneObject>>& joints, const SceneObject& end);

  // Once a frame: turns the objects to the solution. Where that leaps, as from one side of the top to the
  // other, they go there swiftly, in some frames.
  void Follow(Vec3 target);
  // The solution alone. Gives how many passes it took.
  int Solve(Vec3 target);
  // Turns the objects to it, none of them by more than this.
  void Show(float most_degrees = 360);

  float Length() const { return _length; }  // stretched out
  Vec3 End() const { return _now.end; }     // of the solution

 private:
  struct Joint {
    Ref<SceneObject> object;
    Ref<RotationLimit> limit;
    Quat above;  // what its rotation is seen from, as the joint above sees it
    Vec3 next;   // the way to the next joint, or the end
  };
  // How the limb would stand.
  struct Stand {
    std::vector<Quat> rotations;  // local
    std::vector<Vec3> places;
    std::vector<Quat> frames;  // what the rotations are seen from, in the world
    Vec3 end{0};
    float distance = 0;  // to the target
  };
  // One way to turn one joint.
  struct Move {
    size_t joint;
    JointWay way;
    Vec3 effect;  // on the end, for each radian
    float angle = 0;
    bool is_at_limit = false;
  };

  void Place(Stand& stand, Vec3 target) const;
  Quat Limited(size_t joint, Quat rotation) const;
  bool TryOtherStart(int number, Vec3 target);
  void Fold(Vec3 target);
  void Approach(Vec3 target);
  void CollectMoves();
  Vec3 WayTo(Vec3 target) const;
  void ChooseAngles(Vec3 way);

  std::vector<Joint> _joints;
  float _length = 0;
  Stand _now;
  Stand _before;  // kept for their memory, as this runs in each frame
  Stand _best;
  std::vector<Move> _moves;
  float _caution = 0;
  std::optional<Vec3> _last_target;
};

}  // namespace engine
