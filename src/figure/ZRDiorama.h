// A staged scene: a background, with figures and props on it.
#pragma once

#include "src/core/ProjectDefine.h"
#include "src/core/util/DateTime.h"
#include "src/figure/CameraData.h"
#include "src/figure/IStamp.h"
#include "src/figure/StepItems.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

class ZRBGInfo;

// What stands in the scene. Whoever shows a diorama ends it with UnloadAll: packages stay loaded for it.
class ZRDiorama : public std::enable_shared_from_this<ZRDiorama> {
 public:
  struct MODEL;
  using Ptr = std::shared_ptr<ZRDiorama>;
  using ModelPtr = std::shared_ptr<MODEL>;
  using ObjAction = std::function<void(ZRObj&)>;

  static constexpr float DefCamFOV = ProjectDefine::cam_default_fov;

  static Ptr Create() { return std::make_shared<ZRDiorama>(); }

  // What a diorama is made for.
  struct LoadOptions {
    Ref<SceneObject> base;  // it comes to stand below
    bool is_lite_model = false;
    bool is_use_check = false;         // only with what the user owns
    bool is_camera_apply = false;      // the main camera takes its first view
    Ref<DepthOfField> depth_of_field;  // takes its values; may be none
    ObjAction obj_end_act;             // for each figure and prop as it is there
  };
  // The background comes beside the rest, hosted by `host`; figures and props come one after the other.
  // Those that can't be loaded are left out. When the base goes meanwhile, it ends with an empty diorama.
  static TaskOf<Ptr> toZRDiorama_Coroutine(std::shared_ptr<const MODEL> model, Ref<Component> host,
                                           LoadOptions options);

  // ---- Adding and removing ----
  // They give the object, or none when the package can't be loaded. Without a pose it stands as its template
  // does.
  TaskOf<Ref<ZRObj>> CreateLoadBGZRObj_Coroutine(Ref<SceneObject> base, std::string package_name);
  TaskOf<Ref<ZRObj>> CreateLoadZRObj_Coroutine(Ref<SceneObject> base, std::string package_name,
                                               ZRPose::ModelPtr pose, bool is_use_check, bool is_bounds_box);
  TaskOf<Ref<ZRObj>> CreateLoadZRObj_LoadPackage_Coroutine(Ref<SceneObject> base, std::string package_name,
                                                           std::string pose_name, bool is_bounds_box);
  void AddZRObj(ZRObj& obj) { _zr_obj_list.emplace_back(obj); }
  void RemoveZRObj(Ref<ZRObj> obj);
  void UnloadAll();

  // ---- To a document and back ----
  MODEL CreateModel(bool is_pose_contain, Vec3 look_at_pos, const DOFParam& dof,
                    const std::vector<CAMERA_DATA>& cameras) const;
  // All but the objects.
  void SetData_fromModel(const MODEL& model, const LoadOptions& options);
  // Puts the objects that are there to where the document has them; the rest goes, after the action.
  void SetData_Recycle_fromModel(const MODEL& model, const ObjAction& delete_action = {});

  // ---- Questions ----
  std::vector<Ref<ZRObj>> GetZRObjList(ZRPackage::ZR_TYPE type) const;
  int GetZRObjCount_forZRType(ZRPackage::ZR_TYPE type) const;
  int GetZRObjCount_forZRPackageId(int package_id) const;
  bool IsExistZRObj(ZRPackage::ZR_TYPE type) const { return GetZRObjCount_forZRType(type) > 0; }
  int GetZRPackageUseCnt(const std::string& package_name) const;
  std::vector<Ref<ZRObj>> GetAllZRObjList() const;  // the background first
  std::string GetUniqueName() const { return ZRPose::s_GetUniqueName(_is_preset, _name, _slot_num); }
  int MissingNum() const { return _unowned_num + _unloadable_num; }  // of what its document has

  // ---- Light and cameras ----
  Ref<ZRBGInfo> GetZRBGInfo() const;
  void SetZRBGLight(int index);
  Vec3 GetCamLookPos(int camera_index) const;

  void InitBoundsBoxCollider();
  void UpdateLastEditDate();  // now

  std::vector<Ref<ZRObj>> _zr_obj_list;  // in the order in which they were placed
  Ref<ZRObj> _zr_bg;
  bool _is_preset = false;
  std::string _name;
  std::string _img_file;
  int _light_index = 0;
  int _slot_num = -1;  // 1 to 30; -1: in none
  std::vector<CAMERA_DATA> _cam_list;
  DOFParam _cam_dof_param;
  bool _is_lock = false;
  DateTime _last_edit_date;
  std::vector<IStampModel> _i_stamp_model_list;
  STEP_ITEMS _diorama_step = STEP_ITEMS::NONE;
  bool _load_op_is_lite_model = false;
  // What its document has, but not this: saved over it, that would be lost.
  int _unowned_num = 0;
  int _unloadable_num = 0;

  // ---- No screen calls these ----
  void Destroy() { UnloadAll(); }
  bool IsExist_BG() const { return bool(_zr_bg); }
  int GetZRBGLightNum() const;
  void SetCamLookPos(Vec3 point, int camera_index);
  void UpdateBoundsBoxCollider();

 private:
  void ApplyCamera();
  TaskOf<Ref<ZRObj>> LoadObj(Ref<SceneObject> base, std::string package_name);
};

// The document.
struct ZRDiorama::MODEL {
  // None for a damaged text, and for a missing file.
  static ModelPtr CreateLoad_fromJsonStr(const std::string& text);
  static ModelPtr CreateLoad(const std::string& file_path);

  // Whether the live diorama has all objects that it needs, and the same background.
  bool IsCoverResoce(const ZRDiorama& live) const;
  std::map<std::string, int> GetZRPackageUseCntMap() const;
  // Whether the same stands in the same places. Names, lights, cameras and stamps don't count.
  bool IsValEqual(const MODEL& other, bool is_pose_contain, bool is_step_contain) const;
  int GetCost() const;
  // What the user lacks: an entry for each placement; the background first.
  std::vector<MissingZRObjData> CheckMissingZRObj() const;
  std::string GetUniqueName() const { return ZRPose::s_GetUniqueName(is_preset, name, slot_num); }
  void UpdateLastEditDate();  // now

  std::shared_ptr<ZRObj::SNAPSHOT_MODEL> _zr_bg_snapshot_model;
  std::vector<ZRObj::SNAPSHOT_MODEL> _zr_obj_snapshot_model_list;
  bool is_preset = false;
  std::string name;
  std::string img_file;
  int light_index = 0;
  int slot_num = 0;
  std::vector<CAMERA_DATA> cam_list;
  DOFParam cam_dof_param;
  bool is_lock = false;
  std::string last_edit_date;
  std::vector<IStampModel> i_stamp_model_list;
  int world_id = -1;
  BOOST_DESCRIBE_CLASS(MODEL, (),
                       (_zr_bg_snapshot_model, _zr_obj_snapshot_model_list, is_preset, name, img_file,
                        light_index, slot_num, cam_list, cam_dof_param, is_lock, last_edit_date,
                        i_stamp_model_list, world_id),
                       (), ())

  STEP_ITEMS diorama_step = STEP_ITEMS::NONE;  // not saved

  // ---- No screen calls these ----
  void ClearAllZRPose();
};

}  // namespace tovrik
