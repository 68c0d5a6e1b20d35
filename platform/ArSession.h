// Augmented reality: the device's place in the room, and the room's surfaces, in a scene.
//
// The object with the ArSession is the room: its origin lies on the floor, and its scale says how many units
// a metre has. Below it stand the camera, with ArCamera and CameraBackdrop, and the planes.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/ui/PointerEvents.h"
#include "platform/CameraDevice.h"

namespace platform {

enum class ArAvailability { None, Checking, Unsupported, Ready };

class ArSession : public engine::Component {
 public:
  // None until somebody has checked it.
  static ArAvailability Availability();
  static engine::Task CheckAvailability();
  static void SetSupported(bool is_supported);  // for tests

  // Forgets the surfaces and begins anew.
  void Reset();
  CameraDevice& Device() const { return *_device; }

  void OnEnabled() override { _device = CameraDevice::Open(); }
  void OnDisabled() override;

 private:
  std::shared_ptr<CameraDevice> _device;

  ENGINE_DESCRIBE(ArSession, engine::Component)
};

// Moves the camera as the user moves the device, and lets it see as much.
class ArCamera : public engine::Component {
 public:
  void OnFollow() override;

  engine::Ref<ArSession> _session;

 private:
  ENGINE_DESCRIBE(ArCamera, engine::Component, _session)
};

enum class ArPlaneDetection { None, Horizontal };
BOOST_DESCRIBE_ENUM(ArPlaneDetection, None, Horizontal)

class ArPlaneManager : public engine::Component {
 public:
  // Without it no new planes come, and those that are there don't grow.
  void SetDetection(ArPlaneDetection detection) { _detection = detection; }
  // Each shows a surface that is tracked, and may be hidden.
  const std::vector<engine::Ref<engine::SceneObject>>& Planes() const { return _planes; }

  void OnFrame() override;

  engine::Ref<ArSession> _session;
  std::shared_ptr<engine::Material> _material;

 private:
  void Show(const FoundSurface& surface, engine::SceneObject& plane) const;

  ArPlaneDetection _detection = ArPlaneDetection::None;
  std::vector<engine::Ref<engine::SceneObject>> _planes;
  std::vector<FoundSurface> _shown;

  ENGINE_DESCRIBE(ArPlaneManager, engine::Component, _session, _material, _detection)
};

// In the scene's world. What stands there upright, unturned, looks at who holds the device.
struct ArHit {
  engine::Vec3 position{0};
  engine::Quat rotation = engine::NO_ROTATION;
  float distance = 0;
};

class ArRaycastManager : public engine::Component {
 public:
  // Where a screen point meets surfaces, within their outlines, the nearest first. True when there is any.
  bool Raycast(engine::Vec2 pixels, std::vector<ArHit>& hits) const;

  engine::Ref<ArSession> _session;
  engine::Ref<engine::Camera> _camera;

 private:
  ENGINE_DESCRIBE(ArRaycastManager, engine::Component, _session, _camera)
};

// On an image behind the controls: as nobody holds a desktop in the hand, a drag turns the device or moves it
// around something, the wheel and two fingers bring it nearer, and two fingers also shift it.
class HandheldControl : public engine::Component, public engine::PointerHandler {
 public:
  bool Handles(engine::PointerEventKind kind) const override;
  void OnPointer(engine::PointerEventKind kind, engine::PointerEvent& event) override;

  engine::Ref<ArSession> _session;
  engine::Ref<engine::SceneObject> _around;  // none: a drag turns the device in its place
  engine::Event<engine::Vec2> Tapped;        // where, in pixels

 private:
  void OnDrag(const engine::PointerEvent& event) const;

  ENGINE_DESCRIBE(HandheldControl, engine::Component, _session)
};

}  // namespace platform
