// Points on a figure's bones that the finger takes hold of, and what it does with them.
#pragma once

#include "engine/anim/LimbSolver.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/ZRObj.h"
#include "src/ui/VekEvent.h"

namespace tovrik {

class ObjCtrlPanel;
class PositionCtrlPanel;
class RotationCtrlPanel2;

// Marks a bone.
class PoseCtrlPoint : public Component {
 public:
  void OnFollow() override;

  Ref<ZRBoneObj> _bone;

  ENGINE_DESCRIBE(PoseCtrlPoint, Component)
};

// A point that is touched or dragged is chosen: it either moves its bone, with the limb that carries it, or
// turns it by rings. What carries the body bends the limbs that it stands on, and they stay where they are. A
// part that floats has arrows and rings at once, and then the other points go. A touch on nothing lets the
// point go; whatever hits none is left to others.
class PoseCtrlPoints {
 public:
  // How many points there are: a bone's shows from its own level on.
  enum class ViewLv { NORMAL = 10, PRO_1, PRO_2 };

  virtual ~PoseCtrlPoints() = default;

  // The chain of the page, which has to outlive this.
  void Startup(VekEvent::VekEventMgr& chain) { _chain = &chain; }

  // Makes the points of the figure that is set.
  void Start();
  void Update();  // once a frame
  void End();

  void SetViewLv(ViewLv level, bool is_re_show);
  void SetCtrlRotMode(bool is_rot);
  void CancelCtrlPoint();  // none is chosen any more
  // After the figure took another pose or other parts.
  void RecreateCtrlPointAll(bool is_bone, bool is_funnel);
  void EndFunnelEdit();
  void SetShow(bool is_show);  // with the rings and arrows
  // Whether a finger gets to all of them: none is off the screen, or behind a control.
  bool IsInReach(const SceneObject& touch_area) const;

  Ref<ZRObj> _zr_obj;
  std::function<void(Ref<ZRObj>)> _start_change_act;  // a point is chosen, or about to change the figure
  Action _end_change_act;                             // none is chosen any more
  std::function<void(bool is_rot)> _mode_change_act;
  Ref<SceneObject> _ctrl_point_tail;       // the chosen point
  Ref<PositionCtrlPanel> _pos_ctrl_panel;  // of a floating part, as the next one
  Ref<RotationCtrlPanel2> _rot_ctrl_panel;
  Ref<RotationCtrlPanel2> _rot_bone_ctrl_panel;  // of a bone

  // ---- No screen calls these ----
  void SetEnabledForCtrlpointRender(bool is_enabled);

 protected:
  virtual void OnChanged();  // by a drag that has ended

 private:
  void AddPoints(bool is_of_parts);
  void ShowPoints();
  Ref<PoseCtrlPoint> FindPoint(Vec2 pixels) const;
  void Choose(PoseCtrlPoint& point, bool is_rot);
  Ref<ZRBoneObj> GetChosenBone() const;
  void ShowPanels();
  void RemovePanels();
  void SetupPanel(ObjCtrlPanel& panel);
  void Turn(const ZRBoneObj& bone, Vec3 axis, float degrees) const;

  bool OnPointerDown(const PointerEvent& event);
  bool OnDrag(const PointerEvent& event);
  bool OnPointerUp(const PointerEvent& event);
  void OnTap(PoseCtrlPoint& point);
  void BeginMove(const Camera& camera);
  void Move(const Camera& camera);
  void CollectStanding();
  void KeepStanding();
  Vec3 GetPointBelowFinger(const Camera& camera) const;

  VekEvent::VekEventMgr* _chain = nullptr;
  Ref<SceneObject> _holder;
  ViewLv _view_lv = ViewLv::NORMAL;
  bool _is_rot = false;
  bool _is_rot_wanted = false;  // though the chosen point may know no other way

  // ---- The finger ----
  enum class Touch { None, Beside, OnPoint, Dragging };
  Touch _touch = Touch::None;
  int _pointer = 0;
  Vec2 _finger{0};
  Ref<PoseCtrlPoint> _touched_point;
  std::optional<LimbSolver> _limb;  // that carries the point
  Ref<SceneObject> _free_obj;       // or what moves with it as a whole
  struct Standing {
    LimbSolver limb;
    Ref<SceneObject> end;
    Vec3 place;
    Quat rotation;
  };
  std::vector<Standing> _standing;  // the limbs below that, with which the figure stands
  Vec3 _start_pos{0};               // the point moves in the plane there that faces the camera
  Vec3 _grab_offset{0};
};

}  // namespace tovrik
