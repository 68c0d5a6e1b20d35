/*
 * Turns a row of the catalogue into a package with a live figure and its preset poses. The way
 * there has a fixed order: find the row, claim the bundles, wait for IsLoadEnd, then build the
 * object and read the poses. The two loading coroutines share that last step but differ in which
 * bundles they claim and in who calls Startup. Delete lets go of the live object and Unload of the
 * bundles, independently of each other.
 */
#include "src/figure/ZRPackage.h"

#include "engine/core/Template.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/BuildingTime.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

namespace {

// Clears the handle as well, so a second call does nothing; the destructor calls Unload even after
// it was called by hand.
void UnloadHandle(ABMgr::HandlePtr& handle) {
  if (handle && handle->GetCnt() > 0) handle->Unload();  // else all were released by force
  handle = nullptr;
}

}  // namespace

// The row must not be null, as GetId, GetName and LoadBundles use it unchecked.
ZRPackage::Ptr ZRPackage::Create(std::shared_ptr<const MZRPackageModel> row,
                                 std::vector<std::shared_ptr<const MZRPoseModel>> pose_rows) {
  const auto package = std::make_shared<ZRPackage>();
  package->_m_zr_package_model = std::move(row);
  package->_m_zr_pose_model_list = std::move(pose_rows);
  return package;
}

// The package gets its own copy of the row and no pose rows, so setting it up reads no presets.
ZRPackage::Ptr MZRPackageModel::toZRPackage() const {
  return ZRPackage::Create(std::make_shared<MZRPackageModel>(*this), {});
}

ZRPackage::Ptr ZRPackage::CreateLoad_formName(const std::string& name) {
  const MDataMgr& master = MDataMgr::Instance();
  const auto row = master.GetMZRPackageModelMgr().GetFindData_byName(name);
  return row ? Create(row, master.GetMZRPoseModelMgr().GetFindDataList(row->id)) : nullptr;
}

// The name is taken by value, since the coroutine can run on after the caller's string is gone.
TaskOf<ZRPackage::Ptr> ZRPackage::CreateLoadAndSetup_Corutine(std::string name, bool is_lite) {
  const Ptr package = CreateLoad_formName(name);
  if (!package) {
    VekDbg::LogErrorFormat("Package Load Error :{0}", {name});
    co_return nullptr;
  }
  package->LoadBundles(is_lite);
  co_await Until{[&package] { return package->IsLoadEnd(); }};
  if (is_lite) co_await Until{[] { return BuildingTime::IsLeft(); }};  // rooms build many beside each other
  const BuildingTime building;
  co_await package->SetupLoadRelationData_Coroutine();
  co_return package;
}

void ZRPackage::LoadBundles(bool is_lite) {
  ABMgr& bundles = ABMgr::Instance();
  const MZRPackageModel& row = *_m_zr_package_model;
  if (row.zr_type == ZR_TYPE::NONE) return;
  _ab_handle_obj = bundles.LoadABFile_Async(is_lite ? VekPath::GetABPath_LiteObj(row.name)
                                                    : VekPath::GetABPath_Obj(row.name));
  // Only a ZR, or a package with the OBJ_POSE sub type, claims poses; for the rest the handles
  // stay empty.
  if (row.zr_type != ZR_TYPE::ZR && !row.IsZRTypeSub(ZR_TYPE_SUB::OBJ_POSE)) return;
  _ab_handle_pose = bundles.LoadABFile_Async(VekPath::GetABPath_Pose(row.name));
  const std::string funnel_poses = VekPath::GetABPath_PoseFunnel(row.name);
  // Funnel poses are optional, so the file is looked for before it is claimed.
  if (bundles.ExistABFile(funnel_poses)) _ab_handle_pose_funnel = bundles.LoadABFile_Async(funnel_poses);
}

// A handle that was never claimed counts as ended, so a package of type NONE is ready at once. The
// end of loading does not mean success; that shows when the assets are read.
bool ZRPackage::IsLoadEnd() const {
  const auto is_end = [](const ABMgr::HandlePtr& handle) { return !handle || handle->IsLoadEnd(); };
  return is_end(_ab_handle_obj) && is_end(_ab_handle_pose) && is_end(_ab_handle_pose_funnel);
}

Task ZRPackage::SetupLoadRelationData_Coroutine() {
  // Keeps the package alive while the coroutine runs, and is what the figure gets in Setup.
  const Ptr self = shared_from_this();
  if (_ab_handle_obj) _template = _ab_handle_obj->LoadAsset<Template>(GetName() + ".prefab", nullptr, true);
  // Leaves with _zr_obj empty and the poses unread, so callers have to test _zr_obj.
  if (!_template) co_return;
  SceneObject& object = _template->Instantiate();
  object.SetActive(false);  // until it has its place
  _zr_obj = object.Get<ZRObj>();
  if (!_zr_obj) {
    VekDbg::LogError("コンポーネント:ZRObjがない");
    // Nothing else holds this instance, so it would stay in the scene, inactive.
    object.Destroy();
    co_return;
  }
  _zr_obj->Setup(self);

  // Keeps a second setup from listing the presets twice.
  _zr_pose_list.clear();
  if (_ab_handle_pose)
    for (const auto& row : _m_zr_pose_model_list) {
      const auto text = _ab_handle_pose->LoadAsset<TextFile>(row->GetPoseJsonName(), nullptr, true);
      const auto pose = text ? ZRPose::CreateLoad_fromJson(text->text) : nullptr;
      // Poses that cannot be read are skipped, so indexes here need not match those of the rows.
      if (!pose) continue;
      // It may have been made in the app, and saved in a slot there.
      pose->_name = row->name;
      pose->_slot_num = -1;
      pose->_is_preset_pose = true;
      pose->LoadImage(*_ab_handle_pose);
      _zr_pose_list.push_back(pose);
    }
}

// The bundles and the template stay, so the object can be built again without a new load.
void ZRPackage::Delete() {
  if (_zr_obj) _zr_obj->Delete();
  _zr_obj = nullptr;
}

void ZRPackage::Unload() {
  UnloadHandle(_ab_handle_obj);
  UnloadHandle(_ab_handle_pose);
  UnloadHandle(_ab_handle_pose_funnel);
  _template = nullptr;
}

int ZRPackage::GetId() const {
  return _m_zr_package_model->id;
}

std::string ZRPackage::GetName() const {
  return _m_zr_package_model->name;
}

std::string ZRPackage::GetPresetZRDioramaPath(const std::string& package_name,
                                              const std::string& diorama_name) {
  return VekPath::GetABResourcesPath("ZR_Data/" + package_name + "/ZR_Diorama_Data/" + diorama_name);
}

std::string ZRPackage::GetAssetBundlePath(const std::string& package_name) {
  return VekPath::GetVekAssetsPath("ZR_Data/" + package_name);
}

std::string ZRPackage::GetZRPackageJsonPath(const std::string& package_name) {
  return VekPath::GetABResourcesPath("ZR_Data/" + package_name + "/ZR_Package.json");
}

TaskOf<ZRPackage::Ptr> UtilZR::LoadZRPackage_Croutine(std::string package_name, Ref<SceneObject> parent,
                                                      std::string category) {
  // Claims the object and pose bundles whatever the type, and neither the lite object nor the
  // funnel poses.
  const ZRPackage::Ptr package = ZRPackage::CreateLoad_formName(package_name);
  if (!package) co_return nullptr;
  ABMgr& bundles = ABMgr::Instance();
  package->_ab_handle_obj = bundles.LoadABFile_Async(VekPath::GetABPath_Obj(package_name), category);
  package->_ab_handle_pose = bundles.LoadABFile_Async(VekPath::GetABPath_Pose(package_name), category);
  co_await Until{[&package] { return package->IsLoadEnd(); }};
  co_await package->SetupLoadRelationData_Coroutine();
  // The package is returned even when it has no live object to start.
  if (package->_zr_obj) package->_zr_obj->Startup(parent);
  co_return package;
}

}  // namespace tovrik
