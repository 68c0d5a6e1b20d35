// A room for devices without a camera.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "platform/CameraDevice.h"

namespace engine {
class TriangleTree;
}

namespace platform {

// It stands apart from all that the app shows. Its surfaces are found bit by bit, where the device looks.
class SimulatedRoom : public CameraDevice {
 public:
  SimulatedRoom();
  ~SimulatedRoom() override;

  std::shared_ptr<engine::Texture> Picture() override;
  float FieldOfView() const override { return 58; }
  void FindSurfaces() override;
  void ForgetSurfaces() override;

 private:
  struct Solid {
    engine::Ref<engine::SceneObject> object;
    std::shared_ptr<const engine::TriangleTree> triangles;
  };
  // Seen here and there, but not often enough yet to count: a surface in the making.
  struct Glimpse {
    FoundSurface surface;
    int sightings = 0;
    int number = -1;  // among the surfaces, once it counts
  };
  // What the picture was last drawn for.
  struct Shown {
    engine::Vec3 position;
    engine::Quat rotation;
    engine::Vec2 size;
    bool operator==(const Shown&) const = default;
  };

  struct Drawn {
    std::shared_ptr<engine::RenderTarget> target;
    std::shared_ptr<engine::Texture> texture;
    engine::RenderTarget& Prepare(engine::Vec2 size);
  };

  void Look(engine::Vec2 at);
  void Add(engine::Vec3 place);

  engine::Ref<engine::SceneObject> _room;
  engine::Ref<engine::Camera> _eye;
  std::vector<Solid> _solids;
  std::vector<Glimpse> _glimpses;
  unsigned _looks = 0;

  Drawn _coarse;
  Drawn _fine;
  std::optional<Shown> _shown;
  int _still_frames = 0;  // since the device moved
};

}  // namespace platform
