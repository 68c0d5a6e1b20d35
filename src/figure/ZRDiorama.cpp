/*
 * Builds a diorama of live objects from a saved model and turns it back into one. Loading picks
 * the snapshots that may be placed, reads their packages ahead, builds the background in a task of
 * its own beside the objects, and applies the settings of the whole last. The base object can
 * vanish during any of the waits, so it is checked again after them, and what was loaded is then
 * given back. The model's own methods compare snapshots, add up their cost and list what the user
 * lacks.
 */
#include "src/figure/ZRDiorama.h"

#include "engine/graphics/Camera.h"
#include "src/content/MDataMgr.h"
#include "src/core/BuildingTime.h"
#include "src/core/ItemParam.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilFile.h"
#include "src/figure/ZRBGInfo.h"
#include "src/net/InventoryItem.h"
#include "src/net/UserData.h"

#include <list>
#include <tuple>

namespace tovrik {

namespace {

using PackageRow = MZRPackageModelMgr::RowPtr;

// Gives null for a package that the master data doesn't know, so each caller tests the row before
// using it.
PackageRow RowOf(const ZRObj::SNAPSHOT_MODEL& snapshot) {
  return MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName(snapshot.zr_package_name);
}

// Gives the object back to its package, which owns it.
void UnloadObj(const Ref<ZRObj>& obj) {
  if (!obj) return;
  // A copy of the pointer, as the object that holds the other one may be gone after the first of
  // the two calls below.
  const ZRPackage::Ptr package = obj->_zr_package;
  if (!package) return obj->Delete();
  package->Delete();
  package->Unload();
}

}  // namespace

// ---- Making one from a document ---------------------------------------------------------------

TaskOf<ZRDiorama::Ptr> ZRDiorama::toZRDiorama_Coroutine(std::shared_ptr<const MODEL> model,
                                                        Ref<Component> host, LoadOptions options) {
  // Noted before the first wait. An empty base later on can mean that none was given, which is
  // fine, or that it was destroyed, which ends the work; only this flag tells the two apart.
  const bool has_base = static_cast<bool>(options.base);
  const Ptr diorama = Create();
  // Must be set before anything is loaded, as LoadObj reads it.
  diorama->_load_op_is_lite_model = options.is_lite_model;

  // These point into the model's list, which the shared pointer in the coroutine's parameter keeps
  // alive over all waits.
  std::vector<const ZRObj::SNAPSHOT_MODEL*> to_place;
  std::map<std::string, int> placed;
  for (const ZRObj::SNAPSHOT_MODEL& snapshot : model->_zr_obj_snapshot_model_list) {
    // Counts the copies of a package, this one included, to compare them with the number owned.
    // With two owned and three in the model, the first two are placed and the third adds to
    // _unowned_num. Without is_use_check all three are placed.
    const int count = ++placed[snapshot.zr_package_name];
    const PackageRow row = RowOf(snapshot);
    if (!row) {
      ++diorama->_unloadable_num;
      continue;
    }
    const int owned = InventoryItem::OfUser().GetHaveItemNum(row->zr_type, row->id);
    VekDbg::LogFormat("zr_package_name possetion_cnt:{0}, deploy_cnt:{1}",
                      {std::to_string(owned), std::to_string(count)});
    if (!options.is_use_check || owned >= count)
      to_place.push_back(&snapshot);
    else
      ++diorama->_unowned_num;
  }

  // All are read at once, on workers, while the objects are built one after the other.
  std::map<std::string, ZRPackage::Ptr> read_ahead;
  for (const ZRObj::SNAPSHOT_MODEL* snapshot : to_place) {
    // A reference into the map, so that the assignment below fills the entry. A second object of
    // the same package finds it filled and starts no second read.
    ZRPackage::Ptr& package = read_ahead[snapshot->zr_package_name];
    if (package) continue;
    package = ZRPackage::CreateLoad_formName(snapshot->zr_package_name);
    package->LoadBundles(options.is_lite_model);
  }

  // Stays empty when the model has no background, and the wait after the loop then passes at once.
  TaskHandle background;
  if (model->_zr_bg_snapshot_model)
    background = host->StartTask(
        diorama->CreateLoadBGZRObj_Coroutine(options.base, model->_zr_bg_snapshot_model->zr_package_name));

  constexpr int MOST_BUILT_A_FRAME = 4;
  // Counts in a full build only, where the loop waits for the next frame before the 4th, the 8th
  // and the 12th object, and so on. A lite build goes by the time that is left instead.
  int built = 0;
  for (const ZRObj::SNAPSHOT_MODEL* snapshot : to_place) {
    // Here, as every task in between would go on a frame later than the one that it waits for.
    const ZRPackage::Ptr& package = read_ahead[snapshot->zr_package_name];
    co_await Until{[&package] { return package->IsLoadEnd(); }};
    if (options.is_lite_model)  // a room builds many dioramas at the same time
      co_await Until{[] { return BuildingTime::IsLeft(); }};
    else if (++built % MOST_BUILT_A_FRAME == 0)
      co_await NextFrame{};
    // The base went away during a wait. Leaving the loop rather than returning lets the code below
    // wait for the background and unload everything.
    if (has_base && !options.base) break;
    // No pose is handed over, as the whole snapshot is applied to the object below.
    const Ref<ZRObj> obj = co_await diorama->CreateLoadZRObj_Coroutine(
        options.base, snapshot->zr_package_name, nullptr, options.is_use_check, false);
    if (!obj) {
      ++diorama->_unloadable_num;
      continue;
    }
    // Lives until the end of this pass, and so spans the snapshot and the caller's action, but
    // none of the waits.
    const BuildingTime posing;
    obj->SetData_fromSnapshotModel(*snapshot);
    if (options.obj_end_act) options.obj_end_act(*obj);
  }
  // Needed on both ways out: SetData_fromModel applies the light through _zr_bg, and UnloadAll
  // could not give back a background that arrived after it.
  co_await Until{[&background] { return !background || !background.IsRunning(); }};
  if (background && !diorama->_zr_bg) ++diorama->_unloadable_num;
  // The caller gets a diorama in either case. When the base is gone it holds no objects, and the
  // settings of the model aren't applied.
  if (has_base && !options.base)
    diorama->UnloadAll();
  else
    diorama->SetData_fromModel(*model, options);
  co_return diorama;
}

// ---- Adding and removing ----------------------------------------------------------------------

TaskOf<Ref<ZRObj>> ZRDiorama::LoadObj(Ref<SceneObject> base, std::string package_name) {
  const bool has_base = static_cast<bool>(base);
  const ZRPackage::Ptr package =
      co_await ZRPackage::CreateLoadAndSetup_Corutine(package_name, _load_op_is_lite_model);
  const Ref<ZRObj> obj = package ? package->_zr_obj : nullptr;
  // Nothing is left to put the object under, so it goes back to its package, and callers see null
  // just as after a failed load.
  if (has_base && !base) {
    UnloadObj(obj);
    co_return nullptr;
  }
  const BuildingTime building;
  if (obj) obj->Startup(base, _load_op_is_lite_model);
  co_return obj;
}

TaskOf<Ref<ZRObj>> ZRDiorama::CreateLoadBGZRObj_Coroutine(Ref<SceneObject> base, std::string package_name) {
  // Keeps the diorama alive until the coroutine ends, as members are used after the wait and the
  // caller may have let go of it by then.
  const Ptr self = shared_from_this();
  const Ref<ZRObj> obj = co_await LoadObj(base, package_name);
  // A failed load leaves the reference as it was; toZRDiorama_Coroutine recognizes the failure by
  // its still being empty.
  if (obj) _zr_bg = obj;
  co_return obj;
}

TaskOf<Ref<ZRObj>> ZRDiorama::CreateLoadZRObj_Coroutine(Ref<SceneObject> base, std::string package_name,
                                                        ZRPose::ModelPtr pose, bool is_use_check,
                                                        bool is_bounds_box) {
  const Ptr self = shared_from_this();
  const Ref<ZRObj> obj = co_await LoadObj(base, package_name);
  if (!obj) co_return nullptr;
  if (pose) obj->SetZRPose(pose->toZRPose(), is_use_check);
  if (is_bounds_box && !obj->IsZRType_BG()) obj->InitBoundsBoxCollider();
  AddZRObj(*obj);
  co_return obj;
}

TaskOf<Ref<ZRObj>> ZRDiorama::CreateLoadZRObj_LoadPackage_Coroutine(Ref<SceneObject> base,
                                                                    std::string package_name,
                                                                    std::string pose_name,
                                                                    bool is_bounds_box) {
  const Ptr self = shared_from_this();
  const Ref<ZRObj> obj = co_await LoadObj(base, package_name);
  if (!obj) co_return nullptr;
  // The pose is found by name here instead of coming as a model. An empty name leaves the object's
  // pose alone.
  if (!pose_name.empty()) obj->SetZRPose(pose_name);
  if (is_bounds_box && !obj->IsZRType_BG()) obj->InitBoundsBoxCollider();
  AddZRObj(*obj);
  co_return obj;
}

// The object is taken by value because a reference could be to an element of the list itself,
// which erase moves or destroys before UnloadObj needs it.
void ZRDiorama::RemoveZRObj(Ref<ZRObj> obj) {
  std::erase(_zr_obj_list, obj);
  UnloadObj(obj);
}

// Both members are emptied before the first object goes, so that nothing that runs meanwhile finds
// a half-removed one through them.
void ZRDiorama::UnloadAll() {
  UnloadObj(std::exchange(_zr_bg, nullptr));
  for (const Ref<ZRObj>& obj : std::exchange(_zr_obj_list, {})) UnloadObj(obj);
}

// ---- To a document and back -------------------------------------------------------------------

ZRDiorama::MODEL ZRDiorama::CreateModel(bool is_pose_contain, Vec3 look_at_pos, const DOFParam& dof,
                                        const std::vector<CAMERA_DATA>& cameras) const {
  MODEL model;
  if (_zr_bg)
    model._zr_bg_snapshot_model =
        std::make_shared<ZRObj::SNAPSHOT_MODEL>(_zr_bg->CreateeSnapshotModel(false));
  for (const Ref<ZRObj>& obj : _zr_obj_list)
    if (obj) model._zr_obj_snapshot_model_list.push_back(obj->CreateeSnapshotModel(is_pose_contain));
  model.name = _name;
  model.img_file = _img_file;
  model.light_index = _light_index;
  model.slot_num = _slot_num;
  model.cam_list = cameras;
  // The present view is saved only when the caller brings no cameras. The list is then empty only
  // if there is no main camera either.
  if (const Ref<Camera> camera = Camera::Main(); camera && cameras.empty())
    model.cam_list.push_back({.position = camera->Owner().Position(),
                              .rotation = camera->Owner().Rotation(),
                              .fov = camera->_field_of_view,
                              .look_at_pos = look_at_pos});
  model.cam_dof_param = dof;
  model.is_lock = _is_lock;
  model.last_edit_date = _last_edit_date.ToStamp();
  model.i_stamp_model_list = _i_stamp_model_list;
  // This is the world that the user has selected at the time of saving; the diorama keeps none of
  // its own.
  model.world_id = UserData::Instance()._select_world_id;
  model.diorama_step = _diorama_step;
  return model;
}

// Takes over the settings of the whole and leaves the objects alone. The background has to be
// loaded before, or the light has nothing to act on.
void ZRDiorama::SetData_fromModel(const MODEL& model, const LoadOptions& options) {
  _name = model.name;
  _img_file = model.img_file;
  // The light changes settings of the whole scene, so a lite model doesn't touch it. Its
  // _light_index then keeps the old value too.
  if (!options.is_lite_model) SetZRBGLight(model.light_index);
  _slot_num = model.slot_num;
  _cam_list = model.cam_list;
  _cam_dof_param = _cam_list.empty() ? DOFParam::Non : _cam_list.front().dof;
  _is_lock = model.is_lock;
  _is_preset = model.is_preset;
  _i_stamp_model_list = model.i_stamp_model_list;
  // Has to follow the filling of _cam_list, as ApplyCamera puts a default view into an empty one.
  if (options.is_camera_apply) ApplyCamera();
  _cam_dof_param.Apply(options.depth_of_field);
  // With an empty or unreadable stamp the date from before stays; an unreadable one is logged and
  // doesn't stop the loading.
  if (!model.last_edit_date.empty()) try {
      _last_edit_date = DateTime::Parse(model.last_edit_date);
    } catch (const std::invalid_argument& error) {
      VekDbg::LogError(error.what());
    }
}

void ZRDiorama::ApplyCamera() {
  // The default view is stored, not just shown, so the list has a first camera from here on, even
  // if there is no main camera to move.
  if (_cam_list.empty())
    _cam_list.push_back(
        {.position = {2, 2.31f, 3.8f}, .rotation = FromEuler({13, 210, 0}), .fov = DefCamFOV});
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  camera->Owner().SetPosition(_cam_list.front().position);
  camera->Owner().SetRotation(_cam_list.front().rotation);
  camera->_field_of_view = _cam_list.front().fov;
}

// Fits the objects at hand to another model without loading any. With A, A, B at hand and a model
// of A, B, C, the first A and B are reused in the model's order, C is passed over, and the second
// A is unloaded. The background stays as it is; IsCoverResoce tells beforehand whether anything
// would be lacking.
void ZRDiorama::SetData_Recycle_fromModel(const MODEL& model, const ObjAction& delete_action) {
  std::vector<Ref<ZRObj>> spare = std::exchange(_zr_obj_list, {});
  _diorama_step = model.diorama_step;
  for (const ZRObj::SNAPSHOT_MODEL& snapshot : model._zr_obj_snapshot_model_list) {
    const auto found = std::ranges::find_if(spare, [&](const Ref<ZRObj>& obj) {
      return obj && obj->GetZRPackageName() == snapshot.zr_package_name;
    });
    if (found == spare.end()) continue;
    (*found)->SetData_fromSnapshotModel(snapshot);
    _zr_obj_list.push_back(*found);
    // Taken out so that the next snapshot of the same package gets another object. This comes
    // last, as erase makes the iterator invalid.
    spare.erase(found);
  }
  for (const Ref<ZRObj>& obj : spare) {
    // Called while the object still exists, before it goes back to its package.
    if (obj && delete_action) delete_action(*obj);
    UnloadObj(obj);
  }
}

// ---- Questions --------------------------------------------------------------------------------

std::vector<Ref<ZRObj>> ZRDiorama::GetZRObjList(ZRPackage::ZR_TYPE type) const {
  // Only _zr_obj_list is searched, so the object in _zr_bg doesn't turn up, whatever type is asked
  // for.
  std::vector<Ref<ZRObj>> objs;
  std::ranges::copy_if(_zr_obj_list, std::back_inserter(objs),
                       [&](const Ref<ZRObj>& obj) { return obj && obj->GetZRType() == type; });
  return objs;
}

int ZRDiorama::GetZRObjCount_forZRType(ZRPackage::ZR_TYPE type) const {
  return static_cast<int>(GetZRObjList(type).size());
}

int ZRDiorama::GetZRObjCount_forZRPackageId(int package_id) const {
  return static_cast<int>(std::ranges::count_if(_zr_obj_list, [&](const Ref<ZRObj>& obj) {
    return obj && obj->_zr_package && obj->_zr_package->GetId() == package_id;
  }));
}

int ZRDiorama::GetZRPackageUseCnt(const std::string& package_name) const {
  return static_cast<int>(std::ranges::count_if(
      _zr_obj_list, [&](const Ref<ZRObj>& obj) { return obj && obj->GetZRPackageName() == package_name; }));
}

std::vector<Ref<ZRObj>> ZRDiorama::GetAllZRObjList() const {
  std::vector<Ref<ZRObj>> objs = _zr_obj_list;
  // Goes to the front. Empty references in the list are kept, unlike in GetZRObjList, so an entry
  // may be null.
  if (_zr_bg) objs.insert(objs.begin(), _zr_bg);
  return objs;
}

// ---- Light and cameras ------------------------------------------------------------------------

Ref<ZRBGInfo> ZRDiorama::GetZRBGInfo() const {
  return _zr_bg ? _zr_bg->Get<ZRBGInfo>() : nullptr;
}

int ZRDiorama::GetZRBGLightNum() const {
  const Ref<ZRBGInfo> lights = GetZRBGInfo();
  return lights ? lights->GetBGLightNum() : 0;
}

void ZRDiorama::SetZRBGLight(int index) {
  // Kept even if there is no background or no such mood, and CreateModel saves it as it was given.
  _light_index = index;
  if (const Ref<ZRBGInfo> lights = GetZRBGInfo()) lights->ApplyBG(index);
}

Vec3 ZRDiorama::GetCamLookPos(int camera_index) const {
  const bool is_there = camera_index >= 0 && static_cast<size_t>(camera_index) < _cam_list.size();
  // An index without a camera gives the origin, which looks the same as a stored point of zero.
  return is_there ? _cam_list[static_cast<size_t>(camera_index)].look_at_pos : Vec3(0);
}

void ZRDiorama::SetCamLookPos(Vec3 point, int camera_index) {
  if (camera_index >= 0 && static_cast<size_t>(camera_index) < _cam_list.size())
    _cam_list[static_cast<size_t>(camera_index)].look_at_pos = point;
}

void ZRDiorama::InitBoundsBoxCollider() {
  for (const Ref<ZRObj>& obj : _zr_obj_list)
    if (obj) obj->InitBoundsBoxCollider();
}

void ZRDiorama::UpdateBoundsBoxCollider() {
  for (const Ref<ZRObj>& obj : _zr_obj_list)
    if (obj) obj->UpdateBoundsBoxCollider();
}

void ZRDiorama::UpdateLastEditDate() {
  _last_edit_date = TimeUtil::GetNowDateTime();
}

// ---- The document -----------------------------------------------------------------------------

ZRDiorama::ModelPtr ZRDiorama::MODEL::CreateLoad_fromJsonStr(const std::string& text) {
  return ParseSavedRecord<MODEL>(text, "A diorama");
}

ZRDiorama::ModelPtr ZRDiorama::MODEL::CreateLoad(const std::string& file_path) {
  return ReadSavedRecord<MODEL>(file_path);
}

// Tells whether SetData_Recycle_fromModel can serve this model from the live objects: the
// background must be the same, and of each package at least as many must be there. A model of A, A
// is covered by A, A, B but not by A, B, as 1 is less than 2.
bool ZRDiorama::MODEL::IsCoverResoce(const ZRDiorama& live) const {
  const std::string background = _zr_bg_snapshot_model ? _zr_bg_snapshot_model->zr_package_name : "";
  if (background != (live._zr_bg ? live._zr_bg->GetZRPackageName() : "")) return false;
  return std::ranges::all_of(GetZRPackageUseCntMap(), [&](const auto& use) {
    return live.GetZRPackageUseCnt(use.first) >= use.second;
  });
}

std::map<std::string, int> ZRDiorama::MODEL::GetZRPackageUseCntMap() const {
  std::map<std::string, int> counts;
  for (const ZRObj::SNAPSHOT_MODEL& snapshot : _zr_obj_snapshot_model_list)
    ++counts[snapshot.zr_package_name];
  return counts;
}

bool ZRDiorama::MODEL::IsValEqual(const MODEL& other, bool is_pose_contain, bool is_step_contain) const {
  if (is_step_contain && diorama_step != other.diorama_step) return false;
  const auto& background = _zr_bg_snapshot_model;
  const auto& others = other._zr_bg_snapshot_model;
  if (background && (!others || background->zr_package_name != others->zr_package_name)) return false;
  // Goes pair by pair, so the same snapshots in another order count as different, as do lists of
  // unequal length.
  return std::ranges::equal(_zr_obj_snapshot_model_list, other._zr_obj_snapshot_model_list,
                            [&](const ZRObj::SNAPSHOT_MODEL& a, const ZRObj::SNAPSHOT_MODEL& b) {
                              return a.IsValEqual(b, is_pose_contain);
                            });
}

int ZRDiorama::MODEL::GetCost() const {
  int total = 0;
  if (_zr_bg_snapshot_model)
    if (const PackageRow row = RowOf(*_zr_bg_snapshot_model)) total += row->cost;
  for (const ZRObj::SNAPSHOT_MODEL& snapshot : _zr_obj_snapshot_model_list) {
    const PackageRow row = RowOf(snapshot);
    if (!row) continue;
    // A figure with a saved pose costs what the pose works out for it; anything else costs what
    // its row says. A background of 10, a posed figure of 25 and a part of 5 make 40. Packages
    // without a row add nothing.
    const bool is_posed = row->zr_type == ZRPackage::ZR_TYPE::ZR && snapshot.zr_pose_model;
    total += is_posed ? snapshot.zr_pose_model->GetCost(row->id) : row->cost;
  }
  VekDbg::Log("ret_val : " + std::to_string(total));
  return total;
}

namespace {

// Two missing parts are the same when all five values agree; CheckMissingZRObj uses this to list
// each only once.
auto KeyOf(const MissingZRObjData& missing) {
  const ResponseItemData& item = missing.response_item_data;
  return std::tuple(missing.disp_name_id, item.item_type, item.item_id, item.item_id_param1,
                    item.item_id_param2);
}

// The background comes first; of the others the type doesn't count.
auto OrderOf(const MissingZRObjData& missing) {
  const ResponseItemData& item = missing.response_item_data;
  // False sorts before true, so comparing with != puts the background in front.
  return std::tuple(item.item_type != ItemType::Diorama, item.item_id, item.item_id_param1,
                    item.item_id_param2);
}

MissingZRObjData Missing(const MZRPackageModel& row, int item_type) {
  return {.disp_name_id = row.disp_name_id,
          .response_item_data = {.item_type = item_type, .item_id = row.id}};
}

int ItemTypeOf(ZRPackage::ZR_TYPE type) {
  if (type == ZRPackage::ZR_TYPE::ZR) return ItemType::Figure;
  return type == ZRPackage::ZR_TYPE::OBJ ? ItemType::DioramaParts : ItemType::None;
}

}  // namespace

// Collects the background, then the objects, then the parts that their poses need. An object is
// listed once for each copy that is short, a part only once however many poses use it.
std::vector<MissingZRObjData> ZRDiorama::MODEL::CheckMissingZRObj() const {
  std::vector<MissingZRObjData> missing;
  if (_zr_bg_snapshot_model) {
    const PackageRow row = RowOf(*_zr_bg_snapshot_model);
    if (row && !InventoryItem::OfUser().IsHaveItem(ZRPackage::ZR_TYPE::BG, row->id, 0, 0))
      missing.push_back(Missing(*row, ItemType::Diorama));
  }
  std::vector<MissingZRObjData> missing_parts;
  std::map<int, int> placed;
  for (const ZRObj::SNAPSHOT_MODEL& snapshot : _zr_obj_snapshot_model_list) {
    const PackageRow row = RowOf(snapshot);
    if (!row) {
      VekDbg::Log("missing m_zr_package_model : " + snapshot.zr_package_name);
      continue;
    }
    // The count goes up with each copy before it is compared. With one owned and three placed, the
    // tests are 1 < 1, 1 < 2 and 1 < 3, which makes two entries.
    if (InventoryItem::OfUser().GetHaveItemNum(row->zr_type, row->id) < ++placed[row->id])
      missing.push_back(Missing(*row, ItemTypeOf(row->zr_type)));
    // Reached also for a figure that is itself missing, so its parts are listed along with it.
    if (!snapshot.zr_pose_model) continue;
    for (const MissingZRObjData& parts : snapshot.zr_pose_model->CheckMissingParts(row->id))
      if (std::ranges::find(missing_parts, KeyOf(parts), &KeyOf) == missing_parts.end())
        missing_parts.push_back(parts);
  }
  missing.insert(missing.end(), missing_parts.begin(), missing_parts.end());
  // A stable sort keeps objects ahead of parts where the keys are equal, as the parts were
  // appended after them.
  std::ranges::stable_sort(missing, {}, &OrderOf);
  return missing;
}

// Afterwards GetCost takes each figure's cost from its row, and CheckMissingZRObj finds no parts.
void ZRDiorama::MODEL::ClearAllZRPose() {
  for (ZRObj::SNAPSHOT_MODEL& snapshot : _zr_obj_snapshot_model_list) snapshot.zr_pose_model = nullptr;
}

void ZRDiorama::MODEL::UpdateLastEditDate() {
  last_edit_date = TimeUtil::GetNowDateTime().ToStamp();
}

}  // namespace tovrik
