// Moves an object along its axes, or freely: as the camera sees it, or over the floor.
#pragma once

#include "src/editor/tools/ObjCtrlPanel.h"

namespace tovrik {

class PositionCtrlPanel : public ObjCtrlPanel {
 public:
  static constexpr const char* RESOURCE = "Common/Cursol2/Cursol_Position";

  // With `is_world` along the world's axes, else along the target's own.
  static Ref<PositionCtrlPanel> CreateAndSetupObject(SceneObject& target, VekEvent::VekEventMgr& chain,
                                                     bool is_world);
  CTR_TYPE GetCtrlType() const override { return CTR_TYPE::Pos; }
  void SetEnableFreeAxis(bool is_shown) { _free_obj->SetActive(is_shown); }

  Ref<SceneObject> _free_obj;        // in the middle
  bool _is_free_over_floor = false;  // it keeps its height

 protected:
  void FollowTarget() override;
  float GetDistance(int handle, const Camera& camera, Vec2 pixels) const override;
  Ref<SceneObject> GetHandle(int handle) const override;
  void BeginDrag(const Camera& camera, Vec2 pixels) override;
  void Drag(const Camera& camera, Vec2 pixels) override;

 private:
  static constexpr int FREE = 3;
  // The point of the held axis, or of the plane that faces the camera, below the finger.
  Vec3 GetPointBelow(const Camera& camera, Vec2 pixels) const;
  Vec3 GetFloorPointBelow(const Camera& camera, const Ray& ray) const;

  bool _is_world = true;
  Vec3 _start_pos{0};  // the target's
  Vec3 _grab_offset{0};

  ENGINE_DESCRIBE(PositionCtrlPanel, ObjCtrlPanel, _free_obj)
};

}  // namespace tovrik
