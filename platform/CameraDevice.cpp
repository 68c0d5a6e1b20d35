#include "platform/CameraDevice.h"

#include "platform/SimulatedRoom.h"
#include "platform/Webcam.h"

#include <algorithm>

namespace platform {

using namespace engine;

namespace {

constexpr float STEEPEST = 85;

std::weak_ptr<CameraDevice> opened;
std::function<std::shared_ptr<CameraDevice>()> maker;

std::shared_ptr<CameraDevice> Make() {
  if (maker) return maker();
  if (auto webcam = Webcam::Find()) return webcam;
  return std::make_shared<SimulatedRoom>();
}

}  // namespace

std::shared_ptr<CameraDevice> CameraDevice::Open() {
  std::shared_ptr<CameraDevice> device = opened.lock();
  if (!device) opened = device = Make();
  return device;
}

void CameraDevice::SetMaker(std::function<std::shared_ptr<CameraDevice>()> make) {
  maker = std::move(make);
}

Quat CameraDevice::Rotation() const {
  return FromEuler({_pitch, _yaw, 0});
}

void CameraDevice::Turn(Vec2 degrees) {
  _yaw += degrees.x;
  _pitch = std::clamp(_pitch - degrees.y, -STEEPEST, STEEPEST);
}

void CameraDevice::Move(Vec3 metres) {
  _position = glm::clamp(_position + Rotation() * metres, _room.Min(), _room.Max());
}

void CameraDevice::MoveAround(Vec3 place, Vec2 degrees) {
  const Vec3 seen = glm::conjugate(Rotation()) * (place - _position);
  const float yaw = _yaw, pitch = _pitch;
  Turn(degrees);
  const Vec3 moved = place - Rotation() * seen;
  if (_room.Contains(moved)) {
    _position = moved;
  } else {  // a wall stands in the way
    _yaw = yaw;
    _pitch = pitch;
  }
}

}  // namespace platform
