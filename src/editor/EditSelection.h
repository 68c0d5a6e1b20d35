// The selected object, and how it is moved, turned and lit.
#pragma once

#include "src/editor/EditedWork.h"

namespace engine {
class Material;
}

namespace tovrik {

class EditIcons;
class EditSkyMode;
class PositionCtrlPanel;
class PoseCtrlPoints;
class RotationCtrlPanel2;

class EditSelection : EditPart {
 public:
  enum class ZR_OBJ_CTRL_UI_DISP_MODE { HIDE, POS, ROT };

  EditSelection(EditedWork& work, EditIcons& icons, EditSkyMode& sky_mode, PoseCtrlPoints& pose_points);

  void Update();
  void SetSelectZRObj(Ref<ZRObj> obj);
  void CancelSelectZRObj();
  void Leave();  // by the user: with the view from above
  void SetEnableSelectZRObj_Effect(bool is_enable);
  void RemoveZRObj(Ref<ZRObj> obj);

  void SetZRRotPosMode(bool is_rot_mode);
  void SetZRObjCtrlUIDsipMode(ZR_OBJ_CTRL_UI_DISP_MODE mode);
  void SetRotAxisTarget_ForDioramaZRObj(int axis);
  bool tmp_LandingZR(ZRObj& obj);  // onto the base; false when there is nothing below or above it
  std::optional<float> GetGroundBelow(Vec3 place) const;  // its height; none where there is no base

  ZR_OBJ_CTRL_UI_DISP_MODE _zr_obj_ctrl_ui_disp_mode = ZR_OBJ_CTRL_UI_DISP_MODE::HIDE;
  int _diorama_zr_obj_axis = FREE;

 private:
  enum AXIS { FREE = 0, X = 1, Y = 2, Z = 4 };

  void OpenLightPanel();
  void ApplyLockToEditPanel(bool is_lock);
  void SetPosCtrlPanel(bool is_active);
  void SetRotCtrlPanel(bool is_active);
  void ChangeRotAxis();
  bool tmp_ColCheckY(ZRObj& obj, float offset_y);

  EditIcons& _icons;
  EditSkyMode& _sky_mode;
  PoseCtrlPoints& _pose_points;
  const Ref<EditObjectMenu> _menu = _page._object_menu;
  std::shared_ptr<Material> _select_zr_obj_mat;
  Ref<PositionCtrlPanel> _pos_ctrl_panel;
  Ref<RotationCtrlPanel2> _rot_ctrl_panel;
  Ref<SceneObject> _sunk_mark;  // where the selected object goes into the base
};

}  // namespace tovrik
