// The editor: one figure to pose and photograph, or a whole diorama.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/app/PageBase.h"
#include "src/core/util/ObjActiveBackup.h"
#include "src/editor/tools/BackgroundCam.h"
#include "src/figure/CameraData.h"
#include "src/figure/CameraFreeMove.h"
#include "src/ui/TapAction2.h"
#include "src/ui/VekEvent.h"
#include "src/works/WorkParams.h"

namespace engine {
class Button;
}

namespace tovrik {

class AR_FigureMode;
class AR_WarningDialog;
class AspectMaskManager;
class BgmListDialog;
class CamViewCtrl;
class CameraSetView;
class CaptureManager;
class CreateDataNameChangeDialog;
class DOFPanel;
class DioramaSaveCheckDialog;
class DioramaSaveSlotDialog;
class EditFigureView;
class EditGuidManager;
class EditHeader;
class EditLayers;
class EditObjectMenu;
class EditPage_Sub_DioramaEdit;
class EditPosing;
class EditStepMenu;
class EditTakePhoto;
class LightController;
class MultiCameraBase;
class ObjLightPanel;
class PhotoDecorationPanel;
class PoseSaveSlotDialog;
class PoseSelectDialog;
class RandomLightSettingView;
class ReleaseItemDialog;
class ReleaseMissingItmeDialog;
class SwungPhysics;
class ZR_AutoCamera;
class ZRObj;

// It has the camera, the gestures and the panels; what is edited is the business of EditPage_Sub_DioramaEdit.
class EditPage : public PageBase {
 public:
  using EDIT_MODE = tovrik::EDIT_MODE;
  enum class TURNTABLE_MODE { STOP, RIGHT_ROTATION, LEFT_ROTATION };
  enum class COST_CHECK_TYPE { ADD_FIGURE, ADD_DIORAMA_PARTS, CHANGE_DIORAMA, CHANGE_PARTS, CHANGE_POSE };

  EditPage();
  ~EditPage() override;

  void OnPreStartFrame() override;
  void OnPlayBgm() override;
  void StartFrame() override;
  Task PreEndFrame() override;
  Task EndFrame() override;
  void DestroyFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }
  void UpdateFrame() override;
  void OnShowFooterMenu() override;
  void OnCloseFooterMenu() override;

  bool IsEditMode_Diorama() const { return _edit_mode == EDIT_MODE::ZR_DIORAMA_EDIT; }
  bool IsEditMode_Figure2() const { return _edit_mode == EDIT_MODE::ZR_FIGURA2; }
  EditPage_Sub_DioramaEdit& Sub() const { return *_edit_page_sub; }
  Ref<ZRObj> GetSelectZRObj() const;
  void SetActiveForCamLookPosObj(bool is_active);
  void RecreateCtrlPointAll();
  // All but the scene and what leads back.
  void SetShowUI(bool is_show);
  void CloseToggleMenu();  // whichever of the panels is open that have a button to open and close them
  bool IsArMode() const;   // the AR view is open

  // ---- The camera, and the point that it turns about ----
  Camera& MainCamera() const { return *_cam->cam(); }
  void SetLookPos(Vec3 point, bool is_move);
  void UpdateLockOnCam();
  void ResetCamLookAt();
  void ResetCamLookAt(Vec3 point);
  void MoveZoom(float value);
  void KeepView();  // after each change of its place, zoom or blur: as unsaved work, once no finger is down
  // These turn what is shown about its own place: over, round and sideways as the camera sees it. Degrees.
  void RotZR_X(float angle);
  void RotZR_Y(float angle);
  void RotZR_Z(float angle);
  // What a finger turns in the single figure's view: the figure about one axis, or the camera about it.
  void SetRotAxisTarget(CameraFreeMove::AxisTarget axis);
  static CameraFreeMove::AxisTarget GetNextAxisTarget(CameraFreeMove::AxisTarget axis);
  void SetDrugOperationBehavior(bool is_rotation) { _is_rotation_behavior = is_rotation; }

  // ---- Dialogs (PoseSelectDialog.cpp) ----
  // The action runs once a new pose was taken.
  Task StartPoseSelectCorutine(Ref<ZRObj> figure, Action end_action);
  Task StartCostOverDialogCoroutine(COST_CHECK_TYPE type, int cost_at_addition, int limit_cost,
                                    Action end_action = {});
  Ref<PoseSelectDialog> GetPoseSelectDialog() const;
  // Asks for a pose of a figure: its unique name, or empty. The sheet is still open then. What it may cost
  // depends on the object whose place it takes, which may be the figure itself, or none.
  TaskOf<std::string> ChoosePose(std::string figure_name, Ref<ZRObj> replaced);

  // ---- Pictures and views ----
  // A square JPEG of what the camera sees, without controls. False when it can't be written.
  bool SaveThumbnail(const std::string& path);
  std::vector<CAMERA_DATA> CreateCameraDataList();
  DOFParam GetDOFParam() const;

  // ---- The tutorial ----
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;
  // For its parts: the editor's tutorial begins; the user is done with what the tutorial left him free to do.
  void BeginTutorial(ProjectDefine::TutorialSceneNo scene_no);
  void EndTutorialOperation();

  EDIT_MODE _edit_mode = EDIT_MODE::ZR_EDIT;
  Ref<SceneObject> _zr_base;  // all that is edited stands below it
  Ref<CameraFreeMove> _cam;
  Vec3 _cam_look_pos{0};
  CameraFreeMove::AxisTarget _axis_target = CameraFreeMove::AxisTarget::FREE;
  bool _is_rotation_behavior = true;          // a drag turns the camera; else it moves it
  bool _is_cam_horizontal_move_lock = false;  // two fingers don't move the camera
  bool _is_gyro = false;
  bool _is_turntable = false;
  TURNTABLE_MODE _now_turntable_mode = TURNTABLE_MODE::STOP;
  float _turntable_base_speed = 0.5f;  // degrees a frame
  bool _is_show_ui = true;
  bool _is_ar_supported_terminal = true;
  bool _may_forget_work = false;  // the menu is open, and the user has saved or doesn't want to
  TapAction2 _tap_action;
  BackgroundCam _back_cam;
  VekEvent::VekEventMgr _vek_event_mgr;
  TaskHandle _pose_change_coroutine;

  // ---- Set in the scene ----
  Ref<Camera> _app_system_camera;
  Ref<Camera> _ui_camera;
  Ref<Camera> _override_ui_camera;  // sees the handles in the scene
  Ref<SceneObject> _input_canvas;   // what is touched where no control is
  Ref<SceneObject> _cam_look_pos_obj;
  Ref<SwungPhysics> _swung_physics;
  Ref<SceneObject> _light_list;
  Ref<SceneObject> _step_ui_area_obj;     // its children are the panels of the steps
  Ref<SceneObject> _ui_on_canvas;         // with "Button", while all else is hidden
  Ref<SceneObject> _step_ui_diorama_obj;  // choosing the base
  Ref<Button> _step_ui_diorama_next_step_btn;
  Ref<EditHeader> _header;
  Ref<EditStepMenu> _step_menu;
  Ref<EditObjectMenu> _object_menu;
  Ref<EditLayers> _layers;
  Ref<EditPosing> _posing;
  Ref<EditFigureView> _figure_view;
  Ref<EditTakePhoto> _take_photo;
  Ref<MultiCameraBase> _multi_camera_base;
  Ref<CamViewCtrl> _cam_view_ctrl;
  Ref<AspectMaskManager> _aspect_mask_manager;
  Ref<CameraSetView> _camera_set_view;
  Ref<DOFPanel> _dof_panel;
  Ref<LightController> _light_controller;
  Ref<RandomLightSettingView> _random_light_setting_view;
  Ref<ObjLightPanel> _obj_light_panel;
  Ref<ZR_AutoCamera> _zr_autoCamera;
  Ref<CaptureManager> _capture_manager;
  Ref<EditGuidManager> _edit_guid_manager;
  Ref<PhotoDecorationPanel> _photo_decoration_panel;
  Ref<DioramaSaveSlotDialog> _diorama_save_slot_dialog;
  Ref<DioramaSaveCheckDialog> _diorama_save_check_dialog;
  Ref<CreateDataNameChangeDialog> _create_data_name_change_dialog;
  Ref<BgmListDialog> _bgm_list_dialog;
  Ref<PoseSaveSlotDialog> _pose_save_slot_dialog;
  Ref<ReleaseItemDialog> _release_item_dialog;
  Ref<ReleaseMissingItmeDialog> _release_missing_item_dialog;
  Ref<AR_FigureMode> _ar_figure_mode;
  Ref<AR_WarningDialog> _ar_warning_dialog;
  Ref<AR_WarningDialog> _backcamera_warning_dialog;

  // ---- No screen calls these ----
  void SwitchDrugOperationBehavior() { SetDrugOperationBehavior(!_is_rotation_behavior); }
  void SetCamHorizontalMoveLock(bool is_locked) { _is_cam_horizontal_move_lock = is_locked; }
  // Camera and figure as they are before anybody has touched them.
  void ResetAct();
  // What is on the screen, without any control.
  TaskOf<std::shared_ptr<Texture>> tmp_StartScreenShotCorutin();

 private:
  Task tmp_StartCroutine();
  TaskOf<bool> KeepTutorialWork();
  void ChooseTutorialWorld();
  void tmp_Init_TapAction();
  void OnDrag(Vec2 move, Vec2 previous, Vec2 current);
  void tmp_Update_DioramaCamLockon2(Vec2 move, Vec2 previous, Vec2 current);
  void TurnFigure(Vec2 previous, Vec2 current);
  void Pan(Vec2 previous, Vec2 current);
  void TurnByGyro();
  // Filming (EditFilming.cpp).
  void SetupCapture();
  void OnCaptureEnd();
  void OnMovieSaved(bool is_save, bool is_album_save, bool is_successful);
  void ShareMovie();
  Task tmp_MoveLookPos(Vec3 target, float seconds);
  void LoadAxisLine();

  Ref<SceneObject> _axis_lines_obj;
  ObjActiveBackup _hidden_ui;
  TaskHandle _look_move;
  bool _is_view_new = false;   // and not kept yet
  ObjActiveBackup camera_oab;  // what filming hides and shows
  std::unique_ptr<EditPage_Sub_DioramaEdit> _edit_page_sub;

  ENGINE_DESCRIBE(EditPage, PageBase, _cam, _app_system_camera, _ui_camera, _override_ui_camera,
                  _input_canvas, _cam_look_pos_obj, _swung_physics, _light_list, _step_ui_area_obj,
                  _ui_on_canvas, _step_ui_diorama_obj, _step_ui_diorama_next_step_btn, _header, _step_menu,
                  _object_menu, _layers, _posing, _figure_view, _take_photo, _multi_camera_base,
                  _cam_view_ctrl, _aspect_mask_manager, _camera_set_view, _dof_panel, _light_controller,
                  _random_light_setting_view, _obj_light_panel, _zr_autoCamera, _capture_manager,
                  _edit_guid_manager, _photo_decoration_panel, _diorama_save_slot_dialog,
                  _diorama_save_check_dialog, _create_data_name_change_dialog, _bgm_list_dialog,
                  _pose_save_slot_dialog, _release_item_dialog, _release_missing_item_dialog, _ar_figure_mode,
                  _ar_warning_dialog, _backcamera_warning_dialog)
};

}  // namespace tovrik
