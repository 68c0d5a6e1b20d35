// Turns an object about its own axes, with a ring for each.
#pragma once

#include "src/editor/tools/ObjCtrlPanel.h"

namespace tovrik {

class RotationCtrlPanel2 : public ObjCtrlPanel {
 public:
  static constexpr const char* RESOURCE = "Common/Cursol2/Cursol_Rotation";

  static Ref<RotationCtrlPanel2> CreateAndSetupObject(SceneObject& target, VekEvent::VekEventMgr& chain,
                                                      const std::string& resource);
  CTR_TYPE GetCtrlType() const override { return CTR_TYPE::Rot; }

  // Turns the target on about an axis of its own in place of the panel, for joints that don't go everywhere.
  std::function<void(Vec3 axis, float degrees)> _turn_act;

 protected:
  void FollowTarget() override;
  float GetDistance(int handle, const Camera& camera, Vec2 pixels) const override;
  void BeginDrag(const Camera& camera, Vec2 pixels) override;
  void Drag(const Camera& camera, Vec2 pixels) override;

 private:
  // In degrees, by a finger that goes from one place to another.
  float GetTurn(const Camera& camera, Vec2 from, Vec2 to) const;

  Vec2 _last_pixels{0};

  ENGINE_DESCRIBE(RotationCtrlPanel2, ObjCtrlPanel)
};

}  // namespace tovrik
