/*
 * Brings the end of a chain of joints toward a target by repeated steps of damped least squares.
 * In Solve, each Approach turns the joints of _now and takes the turn back when the end comes no
 * nearer; when progress stalls, TryOtherStart begins from another pose, while _best keeps the
 * nearest one. Scene objects change only in Show, which Follow calls after Solve. Place has to run
 * after a change of rotations, as places, frames and distance derive from them.
 */
#include "engine/anim/LimbSolver.h"

#include <glm/gtc/constants.hpp>

namespace engine {

namespace {

// In lengths of the limb.
constexpr float CLOSE_ENOUGH = 0.0005f;
constexpr float CLEARLY_NEARER = 0.01f;
constexpr float LEAST_CAUTION = 1e-6f;
constexpr float FIRST_CAUTION = 1e-4f;
constexpr float STEP_LIMIT = 1.5f;  // radians about the top, in one pass
constexpr float STALLED = 0.7f;     // a pass that leaves more of the distance than this

}  // namespace

LimbSolver::LimbSolver(const std::vector<Ref<SceneObject>>& joints, const SceneObject& end) {
  for (size_t i = 0; i < joints.size(); ++i) {
    const SceneObject& joint = *joints[i];
    const SceneObject& next = i + 1 < joints.size() ? *joints[i + 1] : end;
    // Taking the local part off the world rotation leaves what the joint is seen from. An object
    // that stands between two joints without being one ends up in `above`, fixed as it was at
    // construction.
    const Quat frame = joint.Rotation() * glm::inverse(joint.LocalRotation());
    _joints.push_back({joints[i], joint.Get<RotationLimit>(),
                       i == 0 ? NO_ROTATION : glm::inverse(joints[i - 1]->Rotation()) * frame,
                       joint.DirectionToLocal(next.Position() - joint.Position())});
    _length += glm::length(_joints.back().next);
    _now.rotations.push_back(Limited(i, joint.LocalRotation()));
  }
  _now.places.resize(_joints.size());
  _now.frames.resize(_joints.size());
}

Quat LimbSolver::Limited(size_t joint, Quat rotation) const {
  const Ref<RotationLimit>& limit = _joints[joint].limit;
  return glm::normalize(limit ? limit->Apply(rotation) : rotation);
}

// Needs places[0], frames[0] and all rotations set by the caller; the other places and frames
// follow from the top down.
void LimbSolver::Place(Stand& stand, Vec3 target) const {
  Vec3 place = stand.places[0];
  Quat rotation = stand.frames[0];
  for (size_t i = 0; i < _joints.size(); ++i) {
    if (i > 0) stand.frames[i] = rotation * _joints[i].above;
    stand.places[i] = place;
    rotation = stand.frames[i] * stand.rotations[i];
    place += rotation * _joints[i].next;
  }
  stand.end = place;
  stand.distance = glm::distance(place, target);
}

int LimbSolver::Solve(Vec3 target) {
  if (_joints.empty() || _length <= 0) return 0;
  const SceneObject& top = *_joints[0].object;
  _now.places[0] = top.Position();
  _now.frames[0] = top.Rotation() * glm::inverse(top.LocalRotation());
  Place(_now, target);
  _best = _now;
  _caution = FIRST_CAUTION;
  int pass = 0, start = 0;
  for (bool is_first = true; pass < PASS_LIMIT && _now.distance > CLOSE_ENOUGH * _length; ++pass) {
    const float distance = _now.distance;
    Approach(target);
    // Another start has to be worth the leap.
    if (_now.distance < _best.distance - (start > 0 ? CLEARLY_NEARER * _length : 0)) _best = _now;
    // The first pass after a start is exempt. A later one that goes from 1.0 to 0.8 is a stall,
    // one that reaches 0.6 isn't.
    if (!is_first && _now.distance > distance * STALLED && _now.distance > CLOSE_ENOUGH * _length) {
      if (!TryOtherStart(++start, target)) break;
      is_first = true;
    } else {
      is_first = false;
    }
  }
  // After another start, an end that is nearer by less than the margin is given up for the earlier
  // pose, so the limb doesn't jump for a tiny gain.
  if (_best.distance <= _now.distance || start > 0) _now = _best;
  return pass;
}

// A straight limb can't tell which way to bend, and one at its limits may have to go round them.
bool LimbSolver::TryOtherStart(int number, Vec3 target) {
  if (number > 2) return false;
  if (number == 1) {
    _now = _best;
    Fold(target);
  } else {
    for (size_t i = 0; i < _joints.size(); ++i) {
      _now.rotations[i] = Limited(i, NO_ROTATION);
      if (const auto hinge = _joints[i].limit.As<HingeLimit>(); hinge && hinge->_use_limits)
        _now.rotations[i] = Limited(i, AngleAxis((hinge->_min + hinge->_max) / 2, hinge->_axis));
    }
  }
  Place(_now, target);
  _caution = FIRST_CAUTION;
  return true;
}

// Bends the first hinge below the top so that the end gets as far from the top as the target is.
void LimbSolver::Fold(Vec3 target) {
  for (size_t i = 1; i < _joints.size(); ++i) {
    if (!_joints[i].limit.As<HingeLimit>()) continue;
    const JointWay way = _joints[i].limit->WaysFrom(_now.rotations[i]).front();
    const Vec3 axis = _now.frames[i] * way.axis, lever = _now.end - _now.places[i];
    const Vec3 along = axis * glm::dot(lever, axis), across = lever - along, side = glm::cross(axis, across);
    // Turned by angle a, the end stands at center + across * cos(a) + side * sin(a), seen from the
    // top. With the hinge at 1 and the end at 2 on the x axis, turning about z, middle and swing
    // are both 2 and farthest is 0.
    const Vec3 center = _now.places[i] + along - _now.places[0];
    // The square of the distance is `middle + swing * cos(angle - farthest)`.
    const Vec2 pull(2 * glm::dot(center, across), 2 * glm::dot(center, side));
    const float swing = glm::length(pull), farthest = std::atan2(pull.y, pull.x);
    // Turning this hinge hardly changes the distance, and the division by swing below would fail.
    if (swing < 1e-9f) return;
    const float wanted = glm::dot(target - _now.places[0], target - _now.places[0]);
    const float middle = glm::dot(center, center) + glm::dot(across, across);
    const float off = std::acos(std::clamp((wanted - middle) / swing, -1.0f, 1.0f));
    const auto fit = [&](float angle) {
      angle = std::remainder(angle, glm::two_pi<float>());
      const float possible = std::clamp(angle, way.min, way.max);
      return std::pair(std::abs(angle - possible) * 100 + std::abs(possible), possible);  // the nearest last
    };
    // Two angles give the same distance. Leaving the range costs a hundredfold, so with room from
    // -45 to 90 degrees, 90 wins over -90, which would be cut to -45.
    const float angle = std::min(fit(farthest + off), fit(farthest - off)).second;
    _now.rotations[i] = Limited(i, glm::angleAxis(angle, way.axis) * _now.rotations[i]);
    return;
  }
}

// One pass: a step of damped least squares that stays within the limits.
void LimbSolver::Approach(Vec3 target) {
  CollectMoves();
  ChooseAngles(WayTo(target));
  _before = _now;
  for (auto move = _moves.begin(); move != _moves.end();) {
    const size_t joint = move->joint;
    Vec3 turn{0};
    // Moves of one joint lie side by side and are summed into one turn, so their order doesn't
    // matter: 0.3 about x and 0.4 about y make 0.5 about (0.6, 0.8, 0).
    for (; move != _moves.end() && move->joint == joint; ++move) turn += move->way.axis * move->angle;
    const float angle = glm::length(turn);
    if (angle > 1e-7f)
      _now.rotations[joint] = Limited(joint, glm::angleAxis(angle, turn / angle) * _now.rotations[joint]);
  }
  Place(_now, target);
  if (_now.distance < _before.distance) {
    _caution = std::max(_caution * 0.2f, LEAST_CAUTION);
  } else {
    // A failed step is undone and the next one damped far more: a caution of 1e-4 becomes 2e-3. As
    // the distance stays the same, Solve takes such a pass for a stall, unless it was the first.
    std::swap(_now, _before);
    _caution = _caution * 10 + 1e-3f;
  }
}

void LimbSolver::CollectMoves() {
  static const JointWays ALL_WAYS{{{1, 0, 0}}, {{0, 1, 0}}, {{0, 0, 1}}};
  _moves.clear();
  for (size_t i = 0; i < _joints.size(); ++i) {
    const Ref<RotationLimit>& limit = _joints[i].limit;
    for (const JointWay& way : limit ? limit->WaysFrom(_now.rotations[i]) : ALL_WAYS)
      _moves.push_back({i, way, glm::cross(_now.frames[i] * way.axis, _now.end - _now.places[i])});
  }
}

// Round the top rather than straight through it.
Vec3 LimbSolver::WayTo(Vec3 target) const {
  const Vec3 from = _now.end - _now.places[0], to = target - _now.places[0];
  const float from_length = glm::length(from), to_length = glm::length(to);
  if (std::min(from_length, to_length) < 1e-3f * _length) return to - from;
  const Vec3 out = from / from_length;
  Vec3 about = glm::cross(out, to / to_length);
  const float angle = std::atan2(glm::length(about), glm::dot(out, to / to_length));
  if (glm::length(about) < 1e-5f) {
    if (angle < 1) return to - from;
    about = glm::cross(out, std::abs(out.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0));
  }
  // A part along the circle and a part along the radius. From (2, 0, 0) to (0, 1, 0) about the
  // top, the quarter turn is cut to 1.5, which gives (-1, 3, 0).
  return std::min(angle, STEP_LIMIT) * from_length * glm::cross(glm::normalize(about), out) +
         (to_length - from_length) * out;
}

// The least turning that takes the end that way. What meets its limit stays there, and the others do the
// rest.
void LimbSolver::ChooseAngles(Vec3 way) {
  // Each round that isn't settled fixes at least one more move at its limit, so the loop ends.
  for (bool is_settled = false; !is_settled;) {
    Vec3 rest = way;
    glm::mat3 effects(0);
    for (const Move& move : _moves)
      if (move.is_at_limit)
        rest -= move.effect * move.angle;
      else
        effects += glm::outerProduct(move.effect, move.effect);
    // Effects squared grow with the length squared, so caution is scaled alike and suits short and
    // long limbs. The damping also keeps the matrix invertible when all effects lie in one plane.
    const float damping =
        _caution * _length * _length + 1e-6f * (effects[0][0] + effects[1][1] + effects[2][2]);
    const Vec3 pull = glm::inverse(effects + glm::mat3(damping)) * rest;
    is_settled = true;
    for (Move& move : _moves) {
      if (move.is_at_limit) continue;
      const float angle = glm::dot(move.effect, pull);
      // Zero stays allowed even when rounding has left the joint a hair outside its range.
      move.angle = std::clamp(angle, std::min(move.way.min, 0.0f), std::max(move.way.max, 0.0f));
      if (move.angle == angle) continue;
      move.is_at_limit = true;
      is_settled = false;
    }
  }
}

void LimbSolver::Follow(Vec3 target) {
  constexpr float SWIFT = 8;  // degrees
  // A joint may well turn by more than the angle that the target has gone round it.
  constexpr float GAIN = 4;
  const float way = _last_target ? glm::distance(*_last_target, target) : 0;
  _last_target = target;
  Solve(target);
  // With a length of 1 and a target that moved by 0.1, this allows 8 + 4 * 5.7, about 31 degrees.
  Show(SWIFT + GAIN * glm::degrees(way / std::max(_length, 1e-6f)));
}

void LimbSolver::Show(float most_degrees) {
  float widest = 0;
  for (size_t i = 0; i < _joints.size(); ++i) {
    const float alike = std::abs(glm::dot(_joints[i].object->LocalRotation(), _now.rotations[i]));
    widest = std::max(widest, glm::degrees(2 * std::acos(std::min(alike, 1.0f))));
  }
  // One share for all joints lets them arrive together: with 30 degrees allowed and a widest turn
  // of 90, each goes a third of its way.
  const float share = widest > most_degrees ? most_degrees / widest : 1;
  for (size_t i = 0; i < _joints.size(); ++i)
    _joints[i].object->SetLocalRotation(
        share == 1 ? _now.rotations[i]
                   : Limited(i, glm::slerp(_joints[i].object->LocalRotation(), _now.rotations[i], share)));
}

}  // namespace engine
