// The camera on the device's back, and the device in the user's hand.
#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Texture;
}

namespace platform {

// A level surface that the device has found, such as a floor or a table.
struct FoundSurface {
  float height = 0;
  std::vector<engine::Vec2> outline;  // its corners' x and z, around it; it has no dents
};

// A webcam where there is one, and otherwise a room that is drawn as a camera would see it. Places are
// metres in that room, whose floor lies at 0. As a desktop isn't held in the hand, the user moves the device
// with the pointer (`HandheldControl`).
class CameraDevice {
 public:
  struct Kind {
    std::string name;
    std::function<std::shared_ptr<CameraDevice>()> make;  // none when it doesn't work
  };

  // One for all who hold it, of the chosen kind. It may have nothing to show yet.
  static std::shared_ptr<CameraDevice> Open();
  // All that there are, as they are now: at least one.
  static std::vector<Kind> Kinds();
  // By its name. Whoever holds one already keeps that.
  static void Choose(const std::string& name);
  // Empty, or gone by now: then the first one that works is taken.
  static const std::string& Chosen();
  // For tests: in place of what the machine has; none is the usual.
  static void SetKinds(std::vector<Kind> kinds);

  virtual ~CameraDevice() = default;

  // What it sees now; none while it sees nothing.
  virtual std::shared_ptr<engine::Texture> Picture() = 0;
  // Degrees over the screen's height, when the picture fills the screen.
  virtual float FieldOfView() const = 0;

  // Whether the picture shows how the device moves. If not, surfaces are guesses.
  virtual bool IsTracking() const { return true; }
  // For a frame.
  virtual void FindSurfaces() = 0;
  virtual void ForgetSurfaces() { _surfaces.clear(); }
  // Each keeps its number and may grow.
  const std::vector<FoundSurface>& Surfaces() const { return _surfaces; }

  engine::Vec3 Position() const { return _position; }
  engine::Quat Rotation() const;
  // Degrees to the right and upwards.
  void Turn(engine::Vec2 degrees);
  // Along its own axes. It stays in the room.
  void Move(engine::Vec3 metres);
  // The place stays where it is in the picture, until the device is as low as what it lies on: from there it
  // looks up.
  void MoveAround(engine::Vec3 place, engine::Vec2 degrees);

 protected:
  // Angles in degrees: downwards, and to the right.
  CameraDevice(engine::Vec3 position, engine::Vec2 angles, engine::Bounds room)
      : _position(position), _pitch(angles.x), _yaw(angles.y), _room(room) {}

  std::vector<FoundSurface> _surfaces;

 private:
  void Look(engine::Vec2 degrees);
  bool Circle(engine::Vec3 place, engine::Vec2 degrees);

  engine::Vec3 _position;
  float _pitch;  // downwards
  float _yaw;
  float _looked_up = 0;  // degrees, past the place that it moved around
  const engine::Bounds _room;
};

}  // namespace platform
