// An exhibition room: the user's own, to furnish it, or another user's, to look round.
#pragma once

#include "engine/graphics/Camera.h"
#include "engine/physics/Physics.h"
#include "src/app/PageBase.h"
#include "src/content/GalleryTables.h"
#include "src/core/util/ObjActiveBackup.h"
#include "src/gallery/GalleryData.h"
#include "src/gallery/IGallery.h"
#include "src/gallery/ObjCtrlPanelUI.h"
#include "src/ui/TapAction2.h"

namespace engine {
class Button;
class RichText;
class Toggle;
}  // namespace engine

namespace tovrik {

class ArrangementObjIconList;
class ConfirmDialog;
class GalleryLoadingView;
class GallerySaveDailog;
class GalleryUploadDialog;
class GalleryViewCamera;
class InteriorPartsChangeManager;
struct LocalizationTextData;
class ItemArrangementManager;

// Parameters: GALLERY_SLOT_ID, GALLERY_BASE_ID and PUBLISHED_SLOT_ID; GALLERY_JSON_PATH for a room that there
// is. Or TARGET_USER_ID and TARGET_USER_NAME for the one that this user shows. Without any it's a new room in
// the first free slot.
class Gallery : public PageBase, public IGallery {
 public:
  void OnPreStartFrame() override;
  void StartFrame() override;
  void DestroyFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }
  void OnFrame() override;
  void UpdateFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

  // ---- What stands in the room (GalleryEditing.cpp) ----
  Ref<GalleryData> GetGalleryData() const override { return _gallery_data; }
  bool IsViewMode() const override { return _is_view_mode; }
  Ref<GalleryItem> GetSelectItem() const override { return _obj_ctrl_panel_ui->GetSelectGalleryItem(); }
  void SetSelectItem(Ref<GalleryItem> item) override;
  void CancelSelectItem() override;
  void UpdateCostDisplay(int cost) override;
  int GetSelectGalleryItemUniquId() const;  // -1: none
  void SetSelectGalleryItemUniquId(int unique_id, ObjCtrlPanel::CTR_TYPE type);
  Ref<GalleryItem> PickItem(Vec2 point);  // what a finger touches there; may be none

  // ---- The camera (GalleryCamera.cpp) ----
  bool IsViewCamera() const;
  void SetActiveViewCamera(int index);
  void SetCamLookPos(Ref<GalleryItem> item);
  void ResetCamLookAt(Vec3 point) { _cam_look_pos = point; }
  void LookThroughWalls(std::optional<float> first_thing = std::nullopt);  // at that distance
  void MoveZoom(float distance);

  TapAction2 _tap_action;
  VekEvent::VekEventMgr _vek_event_mgr;
  Vec3 _default_cam_look_pos{0.26f, 11.5f, 19};
  Vec3 _default_cam_pos{0, 11.5f, 4.2f};
  Vec3 _cam_look_pos{0};

  // ---- Set in the scene ----
  Ref<Camera> _cam;
  Ref<Camera> _ui_camera;
  Ref<GalleryViewCamera> _gallery_view_cam;
  Ref<SceneObject> _input_canvas;      // what is touched where no control is
  Ref<SceneObject> _cam_look_pos_obj;  // where new things come
  Ref<SceneObject> _room_obj;
  Ref<SceneObject> _gallery_items_base;
  Ref<SceneObject> _ui_canvas;         // all controls
  Ref<SceneObject> _ui_off_canvas;     // the only one, while they are hidden
  Ref<SceneObject> _ui_edit_menu_obj;  // the user's own room:
  Ref<Button> _gallery_select_btn;
  Ref<Button> _undo_btn;
  Ref<Button> _redo_btn;
  Ref<RichText> _cost_text;
  Ref<Button> _save_btn;
  Ref<Button> _upload_btn;
  Ref<SceneObject> _public_mark_obj;  // on it, while others can visit the room
  Ref<Button> _add_obj_btn;
  Ref<Button> _interior_parts_change_button;
  Ref<Button> _ui_layout_area_btn;
  Ref<Button> _ui_off_btn;
  Ref<Button> _ui_on_btn;
  Ref<ObjCtrlPanelUI> _obj_ctrl_panel_ui;
  Ref<ArrangementObjIconList> _arrangement_obj_icon_list;
  Ref<ItemArrangementManager> _item_arrangement_manager;
  Ref<InteriorPartsChangeManager> _interior_parts_change_manager;
  Ref<GallerySaveDailog> _gallery_save_dialog;
  Ref<GalleryUploadDialog> _gallery_upload_dialog;
  Ref<ConfirmDialog> _gallery_message_dlg;
  Ref<GalleryLoadingView> _loading_view;
  Ref<SceneObject> _view_mode_obj;  // another user's:
  Ref<RichText> _view_mode_text;
  std::vector<Ref<Toggle>> _togle_view_cam_ary;

  // ---- No screen calls these ----
  void ResetCam();

 private:
  Task tmp_main_coroutine();
  // False where another page comes first, or there is no room to see.
  TaskOf<bool> FetchVisitedRoom();
  TaskOf<bool> BeginFurnishing(bool is_resumed);
  void SetupView();
  bool BeginTutorial();  // false when another page comes at once
  std::shared_ptr<LocalizationTextData> VisitTitle() const;
  Task LoadRoom(std::string document_path);
  Task LoadDefaultInterior();
  Task TellNoRoom();
  void Leave();
  void BindControls();
  void SetupGalleryViewMode();
  void SetupEditMode(bool is_resumed);
  // One thing at a time: what is asked for during another is left out.
  void Do(Task (Gallery::*what)());

  void OnAdded(Ref<GalleryItem> item);
  Task AddItem();
  Task ChangeInterior();
  Task StartUIOffMode();
  void OnSelectPhoto();
  void SetPhoto(const std::string& photo_name);
  void StepHistory(void (GalleryData::*step)(Action));
  void UpdateUI_UndoRedo();
  void UpdateUI_Public() { _public_mark_obj->SetActive(_gallery_slot_id == _published_slot_id); }
  void UpdateUI_ItemIconList();
  void OnDoubleTap(Vec2 point);

  void SetupViewCamera();
  void tmp_Init_TapAction();
  void tmp_Update_DioramaCamLockon2(Vec2 move, Vec2 previous, Vec2 current);
  void Pan(Vec2 previous, Vec2 current);
  Task LookAtItem(Ref<GalleryItem> item);
  Task MoveBack();
  void SavePicture(const std::string& edit_date);  // for the list: of all that is saved

  // ---- Saving and leaving (GallerySaving.cpp) ----
  struct SaveResult {
    bool is_server_success = false;
    bool is_local_success = false;
  };
  TaskOf<SaveResult> StartGalleryUploadAndSave(bool is_publishing, int public_slot_id);
  TaskOf<SaveResult> SaveAsItIs() {  // public or not
    return StartGalleryUploadAndSave(_gallery_slot_id == _published_slot_id, _published_slot_id);
  }
  TaskOf<bool> StartGalleryUpload(GalleryData::DocumentPtr document, bool is_publishing, int public_slot_id);
  TaskOf<bool> AskWithoutRed();  // what stands where it may not isn't saved; false: then nothing is
  Task StartSave();
  Task Publish();
  TaskOf<bool> MakePrivate();
  void SaveMissingPicture();
  Task BackToGallerySelected();

  bool _is_view_mode = false;
  int _target_user_id = -1;
  int _gallery_slot_id = 0;
  int _gallery_base_id = 1;
  int _published_slot_id = -1;  // -1: none
  Ref<GalleryData> _gallery_data;
  bool _is_layout_area_visible = true;
  MGalleryViewCameraModelMgr::List _m_gallery_view_camera_list;
  TaskHandle _work;
  TaskHandle _save_pause;  // of a double tap the second one saves nothing
  std::vector<RayHit> _hit_work_ary;

  ENGINE_DESCRIBE(Gallery, PageBase, _default_cam_look_pos, _default_cam_pos, _cam, _ui_camera,
                  _gallery_view_cam, _input_canvas, _cam_look_pos_obj, _room_obj, _gallery_items_base,
                  _ui_canvas, _ui_off_canvas, _ui_edit_menu_obj, _gallery_select_btn, _undo_btn, _redo_btn,
                  _cost_text, _save_btn, _upload_btn, _public_mark_obj, _add_obj_btn,
                  _interior_parts_change_button, _ui_layout_area_btn, _ui_off_btn, _ui_on_btn,
                  _obj_ctrl_panel_ui, _arrangement_obj_icon_list, _item_arrangement_manager,
                  _interior_parts_change_manager, _gallery_save_dialog, _gallery_upload_dialog,
                  _gallery_message_dlg, _loading_view, _view_mode_obj, _view_mode_text, _togle_view_cam_ary)
};

}  // namespace tovrik
