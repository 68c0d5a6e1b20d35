/*
 * Shares one open camera among its holders and works out where the user's hand has moved it. A
 * weak pointer remembers the open device, so it goes with its last holder and the next Open makes
 * another. Turning, moving and circling work on the same pitch, yaw and position, and each move is
 * held within the room's bounds.
 */
#include "platform/CameraDevice.h"

#include "platform/SimulatedRoom.h"
#include "platform/Webcam.h"

#include <algorithm>
#include <cmath>

namespace platform {

using namespace engine;

namespace {

constexpr float STEEPEST = 85;

std::weak_ptr<CameraDevice> opened;
std::string chosen;
std::vector<CameraDevice::Kind> kinds_of_test;

std::shared_ptr<CameraDevice> Make() {
  std::vector<CameraDevice::Kind> kinds = CameraDevice::Kinds();
  // The chosen kind goes first and the others keep their order, so a chosen camera that is gone or
  // fails gives way to the next.
  std::ranges::stable_partition(kinds, [](const CameraDevice::Kind& kind) { return kind.name == chosen; });
  for (const CameraDevice::Kind& kind : kinds)
    if (auto device = kind.make()) return device;
  return std::make_shared<SimulatedRoom>();
}

}  // namespace

std::vector<CameraDevice::Kind> CameraDevice::Kinds() {
  if (!kinds_of_test.empty()) return kinds_of_test;
  std::vector<Kind> kinds = Webcam::Kinds();
  if (kinds.empty()) kinds.push_back({"", [] { return std::make_shared<SimulatedRoom>(); }});
  return kinds;
}

void CameraDevice::Choose(const std::string& name) {
  chosen = name;
  opened.reset();
}

const std::string& CameraDevice::Chosen() {
  return chosen;
}

std::shared_ptr<CameraDevice> CameraDevice::Open() {
  std::shared_ptr<CameraDevice> device = opened.lock();
  if (!device) opened = device = Make();
  return device;
}

void CameraDevice::SetKinds(std::vector<Kind> kinds) {
  kinds_of_test = std::move(kinds);
}

Quat CameraDevice::Rotation() const {
  return FromEuler({_pitch, _yaw, 0});
}

void CameraDevice::Turn(Vec2 degrees) {
  // Forgets the extra look upwards, so that a later MoveAround doesn't take it back.
  _looked_up = 0;
  Look(degrees);
}

void CameraDevice::Look(Vec2 degrees) {
  _yaw += degrees.x;
  _pitch = std::clamp(_pitch - degrees.y, -STEEPEST, STEEPEST);
}

void CameraDevice::Move(Vec3 metres) {
  _looked_up = 0;
  _position = glm::clamp(_position + Rotation() * metres, _room.Min(), _room.Max());
}

void CameraDevice::MoveAround(Vec3 place, Vec2 degrees) {
  const auto look_up = [this](float angle) {
    Look({0, angle});
    _looked_up += angle;
  };
  // Going up first takes back the extra look: with _looked_up at 10 and degrees.y at -15, back is
  // 10 and the remaining -5 goes to Circle.
  const float back = std::clamp(-degrees.y, 0.0f, _looked_up);
  look_up(-back);
  Circle(place, {degrees.x, 0});
  const float up = degrees.y + back;
  if (Circle(place, {0, up}) || up <= 0) return;
  constexpr float LOWEST_SHOWN = 0.36f;  // of the picture, from its middle: the place is still seen
  const Vec3 seen = glm::conjugate(Rotation()) * (place - _position);
  const float below = glm::degrees(std::atan2(-seen.y, seen.z));
  // With a field of view of 60 degrees and the place 5 below the middle, at most 21.6 - 5 = 16.6
  // more are allowed. The clamp needs up above 0, which the return above ensures.
  look_up(std::clamp(LOWEST_SHOWN * FieldOfView() - below, 0.0f, up));
}

// False when a wall stands in the way, or what the place lies on.
bool CameraDevice::Circle(Vec3 place, Vec2 degrees) {
  constexpr float LOWEST = 0.06f;  // metres above it
  const Vec3 seen = glm::conjugate(Rotation()) * (place - _position);
  const float yaw = _yaw, pitch = _pitch;
  Look(degrees);
  // The position from which the place has the same camera coordinates under the new angles as
  // before.
  const Vec3 moved = place - Rotation() * seen;
  const bool is_free = _room.Contains(moved) && (degrees.y <= 0 || moved.y > place.y + LOWEST);
  if (is_free) {
    _position = moved;
  } else {
    _yaw = yaw;
    _pitch = pitch;
  }
  return is_free;
}

}  // namespace platform
