// The cube in the corner: it shows from where the camera looks, and takes it to look from a side.
#pragma once

#include "engine/ui/PointerEvents.h"
#include "src/core/Common.h"

namespace tovrik {

class EditPage;

// Beside a ModelView.
class CamViewCtrl : public Component, public PointerHandler {
 public:
  void Startup(EditPage& page);
  void SetOperationEnabled(bool is_enabled);  // else touches pass through it

  bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Click; }
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  void OnLateFrame() override;

  // From where the camera should look when the cube is tapped there; none beside it. The point goes from -1
  // to 1 both ways, and the cube stands as the camera sees the world.
  static std::optional<Vec3> FindSide(Vec2 point, Quat camera_rotation);

 private:
  Task Turn(Quat rotation);

  Ref<EditPage> _edit_page;
  TaskHandle _move;

  ENGINE_DESCRIBE(CamViewCtrl, Component)
};

}  // namespace tovrik
