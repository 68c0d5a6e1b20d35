// What is edited: the diorama with its selection, steps, undo log and cost, or the single figure.
#pragma once

#include "src/editor/EditPage.h"
#include "src/figure/ZRDiorama.h"
#include "src/works/WorkingDataService.h"

namespace engine {
class Material;
}

namespace tovrik {

class DioramaBaseSelectScroller;
class PositionCtrlPanel;
class RotationCtrlPanel2;
class SeriesTabs;
class ZRObj_PoseEditExtension;

// On a placed object and on its icon.
class DeployIconData : public Component {
 public:
  int index = -1;

  ENGINE_DESCRIBE(DeployIconData, Component)
};

// One for each editor. Controls and cameras are the page's.
class EditPage_Sub_DioramaEdit final : public WorkingDataService::IEdit {
 public:
  using STEP_ITEMS = tovrik::STEP_ITEMS;
  enum class ZR_OBJ_CTRL_UI_DISP_MODE { HIDE, POS, ROT };
  enum class CAM_DOF_STATE { NONE = -1, NOT_ACTIVE, ACTIVE };
  // Where a camera stands in its parent, and how wide it sees.
  struct CameraModel {
    Vec3 pos{0};
    Quat rot = NO_ROTATION;
    Vec3 scale{1};
    float fov = 0;

    void Copy_FromCam(const Camera& camera);
    void toCam(Camera& camera) const;
  };

  explicit EditPage_Sub_DioramaEdit(EditPage& page);
  ~EditPage_Sub_DioramaEdit();

  // ---- Life (EditPage_Sub_DioramaEdit.cpp) ----
  TaskOf<bool> Start_coroutine();  // false when there is nothing to edit: the page is left then
  void Update();
  void EndFrame();
  void Destory();
  EditPage& GetEditPage() const { return _page; }

  // ---- Steps (EditSteps.cpp) ----
  void ChangeDioramaStep(STEP_ITEMS next, bool is_new_edit = false);
  void NextStep();
  void PrevStep();
  Task ShowStepItemsListCoroutine(bool is_new_edit);  // a new one is told how it goes on
  void SetStepFileName(const std::string& name);
  bool IsPhotographingStep() const { return _now_diorama_step == STEP_ITEMS::DIORAMA_PHOTOGRAPHING; }
  bool IsZRObjOperatableStep() const;  // placed objects can be moved

  // ---- The selection, and what is done with it (EditSelection.cpp) ----
  void SetSelectZRObj(Ref<ZRObj> obj);
  void CancelSelectZRObj();
  Ref<ZRObj> GetSelectZRObj() override { return _select_zr_obj; }
  void SetEnableSelectZRObj_Effect(bool is_enable);
  void DoubleTapAction(Vec2 screen_position);
  void SetZRRotPosMode(bool is_rot_mode);
  void SetZRObjCtrlUIDsipMode(ZR_OBJ_CTRL_UI_DISP_MODE mode);
  void ApplyLockToEditPanel(bool is_lock);
  bool tmp_LandingZR(ZRObj& obj);  // onto the base; false when there is nothing below or above it
  void RemoveZRObj(Ref<ZRObj> obj);
  Task StartPoseEditCroutine(Ref<ZRObj> figure);
  bool IsPoseEditing() const { return static_cast<bool>(_pose_edit_end_act); }
  // By force; the action runs when all is put away.
  void EndPoseEdit(Action next_action = {});

  // ---- Undo and cost (EditUndo.cpp) ----
  // Keeps the present state, if it is a new one. Called before each change; after it, saving the work does
  // so.
  void AddBackupZRDioramaLog();
  void OnSaveTmpData() override { AddBackupZRDioramaLog(); }
  bool IsWorkChanged() const override { return _zr_diorama_edit_log_list.size() > 1; }
  void UpdateDioramaUndoUI();
  void Undo();
  void Redo();
  // To its saved slot, or to its beginning. A single figure has a pose that is in its lists.
  bool IsValEqual() const;
  void SetPoseKept();  // the single figure's present one is in them
  ZRDiorama::ModelPtr GetZRDioramaModelForTmpSave() override;
  int GetNowCost() const;
  void UpdateCostDisplay();

  // ---- Looking down from above, and the automatic camera (EditCameraModes.cpp) ----
  Task tmp_StartCamSkyMode_Coroutine();
  bool IsSkyMode() const { return static_cast<bool>(_sky_mode_end_act); }
  void EndSkyMode();  // nothing when it is off
  // The same, until it has ended. The camera goes back beside the object, or stays above it.
  Task EndReqSkyMode(bool is_cam_pos_restore);
  void StartAutoCamera();

  // ---- Adding objects, the base, and the icons of what is placed (EditAdding.cpp, EditBaseSelect.cpp) ----
  Task tmp_StartAddZRObjSelectCoroutin(ZRPackage::ZR_TYPE type);
  // For the selected object, whose place the chosen one takes. No control leads to it.
  Task tmp_StartChangeZRObjSelectCoroutin(ZRPackage::ZR_TYPE type);
  void UpdateFigureAddButtonEnabled();
  void StartDioramaBaseSelect();
  void ClearDioramaBaseSelectScroller();
  void UpdateDioramaBaseSelectIcon(const std::string& bg_name);
  void AddDeployObjIcon(ZRObj& obj);
  void RemoveAllDeployObjIcon();
  void CheckDeployObjIcon();  // after the diorama has changed by itself
  Ref<SceneObject> GetDeployObjIconObj(int index) const;
  void UpdateDispDeployObjIcon(const ZRObj& obj);
  void UpdateDeployObjIconSelectionDisplay(int index, bool is_enable);
  void ResetDeployObjIconSelectionDisplay();
  // False, and the user is told, when that would be more than the diorama may cost.
  bool IsCostFine(EditPage::COST_CHECK_TYPE type, int added_cost);

  // ---- Saving (EditSaving.cpp) ----
  struct SaveResult {
    bool is_save = false;
    bool is_successful = true;
  };
  TaskOf<SaveResult> SaveDioramaData();
  static std::string CreateTemplateDioramaName();
  // For what is edited, a diorama or a pose: runs the action once the user has saved it, or doesn't want to.
  void ShowDioramaSaveCheckDialog(Action next_act);
  Task StartDioramaNameChange();

  // ---- Photos (EditPhoto.cpp) ----
  Task StartDioramaPhotographingCoroutine();
  // Of what the user sees now, the AR view included. The callback runs when its panel has closed.
  Task StartPhotographingCoroutine(Action callback);
  Task Start_UIOFF_Coroutine();
  Task Start_BgmList_Coroutine();
  void CloseToggleMenu();
  std::vector<int> GetWorldIdListTargetProcessingData() const;

  // ---- The device's camera (EditAr.cpp) ----
  bool IsArMode() const;                                    // the AR view is open
  bool IsBackCamMode() const { return _is_back_cam_mode; }  // the camera's picture is the background
  Task StartFigureAR();

  // ---- The single figure, and depth of field (EditFigure.cpp) ----
  void init_FigureMode(Ref<ZRObj> figure);
  void ResetCam_FigureMode(float seconds = 0.2f);
  DOFParam GetDofParam() const;
  void SetDOFParam(const DOFParam& param);
  void SetEnableDepthOfField(bool is_enable);
  bool GetEnableDepthOfField() const { return GetDofParam().is_enable; }
  bool IsTargetCameraDOFEnabled(int camera_index) const;
  void SetCameraDOFEnable(const std::vector<CAMERA_DATA>& cameras);
  void KeepCameraDOFEnable();  // of the view that is left, or whose step is

  // ---- Older forms, to which no control leads (EditOlderForms.cpp) ----
  // These tell until they are closed.
  static Task StartAutoSaveFailureDialog();
  static Task StartPhotoSaveConfirmCoroutine();
  void DisableAllButton();  // of those with which a photo is decorated and saved

  ZRDiorama::Ptr _zr_diorama;
  Ref<ZRObj> _select_zr_obj;
  std::unique_ptr<ZRObj_PoseEditExtension> _zr_obj_pose_edit_extension;
  Ref<ZRObj> _pose_edit_zr_obj;
  int _diorama_slot_num = -1;
  STEP_ITEMS _now_diorama_step = STEP_ITEMS::NONE;
  ZRPackage::ZR_TYPE _diorama_step_target_zr_type = ZRPackage::ZR_TYPE::NONE;  // what this step adds
  int _select_deploy_obj_icon_index = -1;

 private:
  enum AXIS { FREE = 0, X = 1, Y = 2, Z = 4 };

  // Life.
  bool IsResumed() const;      // it goes on with work that was cut off
  TaskOf<bool> LoadContent();  // true for a new edit
  Task LoadDiorama(ZRDiorama::ModelPtr model);
  void BindControls();
  void BindObjectMenu();
  void OpenLightPanel();
  void OpenDofPanel();
  void Leave();
  // Steps.
  void SetupStepMenu(bool is_new_edit, STEP_ITEMS start_step);
  void SetupStepHeader();
  void OpenMenu();  // it leads to other pages: whoever hasn't saved is asked first
  void UpdateStepHeaderTgl();
  void TellStep(STEP_ITEMS item);
  void ShowStep(STEP_ITEMS step, bool is_new_edit);
  void ShowPlacing(ZRPackage::ZR_TYPE type, bool is_new_edit);
  void ShowPhotographing();
  STEP_ITEMS GetNextStepItem(bool is_next) const;  // or the one before
  // Selection.
  void SetPosCtrlPanel(bool is_active);
  void SetRotCtrlPanel(bool is_active);
  void SetRotAxisTarget_ForDioramaZRObj(int axis);
  void ChangeRotAxis();
  std::optional<float> GetGroundBelow(Vec3 place) const;  // its height; none where there is no base
  bool tmp_ColCheckY(ZRObj& obj, float offset_y);
  void ShowSunkPart();
  void BindPoseing(Ref<ZRObj> figure);
  void PutBackAfterPoseEdit(ZR_OBJ_CTRL_UI_DISP_MODE gizmo);
  void ZoomToPoint(bool is_on);
  std::optional<Vec3> BringIntoReach(ZRObj& figure);
  // Camera modes.
  Task PlayAutoCamera(std::vector<Ref<ZRObj>> targets);
  // Undo.
  ZRDiorama::MODEL CreateSnapshot() const;
  void ShowZRDioramaLog(size_t index);
  Task RestoreZRDioramaLog(std::shared_ptr<const ZRDiorama::MODEL> snapshot, STEP_ITEMS step);
  Task ReloadZRDiorama_fromZRDioramaModel_Coroutine(std::shared_ptr<const ZRDiorama::MODEL> snapshot);
  void ShowCost(Ref<SceneObject> bar);
  // Choosing things.
  Task SelectZRObj(ZRPackage::ZR_TYPE type, Ref<ZRObj> replaced);
  Task PlaceZRObj(std::string package_name, std::string pose_name, Ref<ZRObj> replaced);
  void MoveToFreePlace(ZRObj& obj);
  void ShowDioramaBaseList(const SeriesTabs& tabs);
  Task ChangeDioramaBase(std::string package_name);
  void OnDeployObjIconTap(int index);
  void OnDeployObjIconDelete(int index);
  void RemoveDeployObjIcon(int index);
  Ref<ZRObj> GetDeployedZRObj(int index) const;
  // Saving.
  Task SaveCheck(Action next_act);
  ZRDiorama::ModelPtr WriteSlot(int slot_num);
  // The device's camera.
  void BindArButtons();
  void StartAR();
  void ChangeBackCam(bool is_on);
  void SetBackCam(bool is_on);
  // The single figure.
  void ChangeTurntable();
  void ShowTurntable();
  ZRPose::MODEL CreatePoseSnapshot() const;

  EditPage& _page;
  const EditParams _params;
  ZRPose::MODEL _kept_pose;  // of the single figure, as it was last in its lists
  std::vector<std::shared_ptr<const ZRDiorama::MODEL>> _zr_diorama_edit_log_list;  // the oldest first
  size_t _zr_diorama_edit_log_index = 0;                                           // the entry that is shown
  int _diorama_limit_figure_cost;
  ZR_OBJ_CTRL_UI_DISP_MODE _zr_obj_ctrl_ui_disp_mode = ZR_OBJ_CTRL_UI_DISP_MODE::HIDE;
  Ref<PositionCtrlPanel> _pos_ctrl_panel;
  Ref<RotationCtrlPanel2> _rot_ctrl_panel;
  std::shared_ptr<Material> _select_zr_obj_mat;
  int _diorama_zr_obj_axis = FREE;
  Ref<SceneObject> _sunk_mark;  // where the selected object goes into the base
  Action _sky_mode_end_act;
  bool _is_skymode_cam_pos_restor = true;
  Action _pose_edit_end_act;  // set while a pose is edited
  Action _after_pose_edit_act;
  bool _is_pose_edit_forced_end = false;
  TaskHandle _zoom_task;  // set while the camera is near a point
  TaskHandle _zoom_to_figure;
  Ref<DioramaBaseSelectScroller> _diorama_base_select_scroller;
  TaskHandle _ui_invisible_coroutine;
  bool _is_restoring = false;
  bool _is_new_diorama = false;     // and the list of steps wasn't open yet
  bool _are_stamps_placed = false;  // those that the diorama brought with it
  bool _is_during_light_setting = false;
  bool _is_back_cam_mode = false;
  std::array<CAM_DOF_STATE, 3> _dof_enable_ary{CAM_DOF_STATE::NONE, CAM_DOF_STATE::NONE, CAM_DOF_STATE::NONE};
  int _deploy_obj_icon_index_cnt = 0;
  std::vector<Ref<SceneObject>> _add_zr_obj_icon_list;
};

}  // namespace tovrik
