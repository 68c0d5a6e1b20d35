// Moves and turns what stands in an exhibition room, one thing at a time.
#pragma once

#include "src/editor/tools/ObjCtrlPanel.h"
#include "src/gallery/GalleryItem.h"

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace tovrik {

class Gallery;
class ToggleText;

// The buttons beside the handles. An edit lasts until the user ends it, taps elsewhere or selects another
// thing, or until the page ends it.
class ObjCtrlPanelUI : public Component {
 public:
  using CTR_TYPE = ObjCtrlPanel::CTR_TYPE;

  // Where something stood, to put it back there.
  struct ObjPosBackup {
    Vec3 pos{0};
    Quat rot = NO_ROTATION;
    Vec3 scale{1};
    void Backup(const SceneObject& object);
    void Restor(SceneObject& object) const;
  };

  void Setup(Gallery& page, Action select_photo_act);
  // Ends the edit before.
  void StartEdit(Ref<GalleryItem> item, Action end_action);
  void EndEdit();  // the thing stays where it is
  Ref<GalleryItem> GetSelectGalleryItem() const { return _select_item; }
  CTR_TYPE GetCtrlType() const { return _obj_ctrl_panel ? _obj_ctrl_panel->GetCtrlType() : CTR_TYPE::None; }
  void RecreateObjCtrlPanel(CTR_TYPE type);

  Ref<ToggleText> _pos_ctrl_toggle;
  Ref<ToggleText> _rot_ctrl_toggle;
  Ref<Button> _y_fit;  // down to what is below
  Ref<Button> _z_fit;  // back to the wall
  Ref<Button> _ok_btn;
  Ref<Button> _cancel_btn;
  Ref<Button> _select_photo_btn;
  Ref<Button> _rot_x_90;
  Ref<Button> _rot_y_90;
  Ref<Button> _rot_z_90;
  Ref<Button> _rot_reset;
  Ref<RichText> _place_text;  // why it can't stay where it is

  // ---- No screen calls these ----
  Ref<ObjCtrlPanel> GetObjCtrlPanel() const { return _obj_ctrl_panel; }

 private:
  static constexpr const char* OBJ_CTRL_EVNET_NAME = "Gallery_ObjCtrl";
  struct Edit {
    bool is_end = false;
    bool is_cancel = false;
    bool is_drag = false;
  };
  using EditPtr = std::shared_ptr<Edit>;

  Task tmp_ObjCtrl_Coroutine(Ref<GalleryItem> item);
  void BindControls(const EditPtr& edit);
  void BindEvents(const EditPtr& edit);
  void OnPointerUp(Vec2 point, Edit& edit);
  void Fit(Vec3 direction);
  void Turn(Vec3 axis);
  void ResetRotation();
  void OnChanged();
  void CheckPlace();
  void DeleteObjCtrlPanel();
  void UpdateUI();
  void tmp_EndEditAction();

  Gallery* _gallery_page = nullptr;  // goes with it
  Action _select_photo_act;
  Ref<ObjCtrlPanel> _obj_ctrl_panel;  // the handles
  TaskHandle _obj_ctrl_coroutine;
  Ref<GalleryItem> _select_item;
  Action _end_act;

  ENGINE_DESCRIBE(ObjCtrlPanelUI, Component, _pos_ctrl_toggle, _rot_ctrl_toggle, _y_fit, _z_fit, _ok_btn,
                  _cancel_btn, _select_photo_btn, _rot_x_90, _rot_y_90, _rot_z_90, _rot_reset, _place_text)
};

}  // namespace tovrik
