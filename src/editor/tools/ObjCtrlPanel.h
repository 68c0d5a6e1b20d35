// Handles in the scene that move or turn an object by hand.
#pragma once

#include "engine/graphics/ModelRenderer.h"
#include "src/core/Common.h"
#include "src/editor/tools/UI3D.h"
#include "src/ui/VekEvent.h"

namespace tovrik {

// How far a finger is from a line in the world, in UI units.
float GetDistanceToLine(const Camera& camera, Vec2 pixels, Vec3 from, Vec3 to);

// What both kinds have in common. It stands at the top of the scene, follows its target and is destroyed by
// whoever made it. A finger beside all handles is left to others.
class ObjCtrlPanel : public Component {
 public:
  enum class CTR_TYPE { None, Pos, Rot };
  enum AxisBits { X = 1, Y = 2, Z = 4 };

  virtual CTR_TYPE GetCtrlType() const = 0;
  // Its key in the chain of pointer events.
  std::string GetEventKeyName() const;
  Ref<UI3D> GetUI3D() const { return Get<UI3D>(); }
  void SetDisableAllAxis() { SetEnableAxis(X | Y | Z, false); }
  void SetEnableAxis(int axis_bits, bool is_shown);

  void OnLateFrame() override;
  void OnDisabled() override { Release(); }
  void OnDestroyed() override;

  Action _act_begin_drag;
  Action _act_end_drag;
  std::function<void(Vec2 pixels)> _act_tap;  // on a handle: it may have been for what lies behind

  std::array<Ref<SceneObject>, 3> _axis_obj;

 protected:
  static constexpr int NOTHING = -1;

  void Setup(SceneObject& target, VekEvent::VekEventMgr& chain);

  virtual void FollowTarget() = 0;
  // None after the last one.
  virtual Ref<SceneObject> GetHandle(int handle) const;
  // How far the finger is from it, in UI units.
  virtual float GetDistance(int handle, const Camera& camera, Vec2 pixels) const = 0;
  virtual void BeginDrag(const Camera& camera, Vec2 pixels) = 0;
  virtual void Drag(const Camera& camera, Vec2 pixels) = 0;

  static Vec3 GetUnitAxis(int axis);

  Ref<SceneObject> _target;
  int _held = NOTHING;  // the handle in the finger's hold

 private:
  bool OnPointerDown(const PointerEvent& event);
  bool OnDrag(const PointerEvent& event);
  bool OnPointerUp(const PointerEvent& event);
  int FindHandle(const Camera& camera, Vec2 pixels) const;
  void Hold(int handle);
  void Release();

  VekEvent::VekEventMgr* _chain = nullptr;  // the page's, which goes no sooner
  int _pointer = 0;
  bool _is_dragging = false;
  std::vector<std::pair<Ref<ModelRenderer>, ModelRenderer::Materials>> _looks;  // of the held handle

  ENGINE_DESCRIBE(ObjCtrlPanel, Component, _axis_obj)
};

}  // namespace tovrik
