/*
 * Brings a loaded package to life and keeps what is needed to pick, measure, pose and save it.
 * Setup ties the object to its package and gives it a top object; Startup then collects bones,
 * parts and renderers, and the boxes, the mesh hit data and the look-ups work on those lists.
 * Package type decides how much is built: figures get hit data and user poses, props only boxes,
 * backgrounds their light. Place is read from and written to the top object, while the object
 * below it may be shifted to its marked centre.
 */
#include "src/figure/ZRObj.h"

#include "engine/anim/RotationLimits.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "src/content/MDataMgr.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilGeometry.h"
#include "src/core/util/UtilObject.h"
#include "src/figure/CamUtil.h"
#include "src/figure/MeshHitData.h"
#include "src/figure/ZRBGInfo.h"
#include "src/figure/ZRBoneObj.h"

#include <boost/algorithm/string/replace.hpp>

namespace tovrik {

ENGINE_COMPONENT(ZRObj)
ENGINE_COMPONENT(BoundingBoxOR)

namespace {

template <class T>
std::vector<Ref<T>> AllBelow(const SceneObject& object) {
  const std::vector<T*> found = object.GetAllBelow<T>(true);
  return {found.begin(), found.end()};
}

// Entries may be none, so they are passed over here.
template <class T>
void SetupAll(const std::vector<Ref<T>>& parts, Ref<ZRObj> owner) {
  for (const Ref<T>& part : parts)
    if (part) part->Setup(owner);
}

// The first bone of that name wins, so a name used twice gives the one that comes earlier in the
// list.
Ref<ZRBoneObj> FindBone(const std::vector<Ref<ZRBoneObj>>& bones, const std::string& name) {
  for (const Ref<ZRBoneObj>& bone : bones)
    if (bone && bone->Owner().Name() == name) return bone;
  return nullptr;
}

}  // namespace

// ---- Beginning and end ------------------------------------------------------------------------

void ZRObj::Setup(std::shared_ptr<ZRPackage> package, bool is_editor) {
  _zr_package = std::move(package);
  if (!is_editor) _top_obj = SceneObject::Create(GetZRName() + "_base");
  if (_zr_package) {
    const int package_id = _zr_package->GetId();
    // Without a row the object still works, but GetZRType then sends it through the figure branch
    // of Startup, and its light can't be edited.
    _m_zr_package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData(package_id);
    if (!_m_zr_package)
      VekDbg::LogFormat("マスタデータMZRPackageに該当項目なし zr_package_id:{0}",
                        {std::to_string(package_id)});
  }
  SetupAll(_zr_parts_group_list, *this);
  SetupAll(_zr_transform_parts, *this);
  SetupAll(_zr_change_parts_list, *this);
  // The editor form has no top object, so the snapshot methods, which read it unchecked, can't be
  // used on it.
  if (!is_editor) Owner().SetParent(_top_obj);
}

void ZRObj::Startup(Ref<SceneObject> parent, bool is_lite_model) {
  Owner().SetActive(true);  // boxes are measured around what is seen
  _bone_root = Find("Root");
  _model_root = Find("Main");
  _zr_bone_obj_list = AllBelow<ZRBoneObj>(Owner());
  for (const Ref<ZRBoneObj>& bone : _zr_bone_obj_list) bone->Setup();
  // Emptied first, so that a model without "Root" has no body bones rather than old ones.
  _body_zr_bone_list.clear();
  if (_bone_root) _body_zr_bone_list = AllBelow<ZRBoneObj>(*_bone_root);
  _posable_bones = PosableBones(_bone_root, Owner());
  // Where the child is missing, the list that came with the template stays.
  if (const Ref<SceneObject> groups = Find("Ex_PartsGroups"))
    _zr_parts_joint_list = AllBelow<ZRPartsJoint>(*groups);
  if (const Ref<SceneObject> arrangements = Find("Transform_Parts"))
    _zr_transform_parts = AllBelow<ZRTransformParts>(*arrangements);
  // Has to come before the boxes and hit data: it fills _renderers and _model_obj_ary, which they
  // go through.
  SetupMaterials(is_lite_model);

  if (IsZRType_ZR()) {
    SetupFigure(is_lite_model);
  } else if (GetZRType() == ZRPackage::ZR_TYPE::OBJ) {
    InitBoundsBoxCollider();
    CreateSelectCollider(0.5f, 1.5f, 0.5f);
  }
  // Only now, as SetupBasePos reckons from the world origin, and a parent that stands elsewhere
  // would shift its result.
  if (parent && _top_obj) _top_obj->SetParent(parent);
  if (IsZRType_BG()) {
    if (is_lite_model)
      Util::SetActive_ObjPath(Owner(), "LightList", false);
    else if (const Ref<ZRBGInfo> lights = Get<ZRBGInfo>())
      lights->ApplyBG(0);
  }
}

void ZRObj::SetupMaterials(bool is_lite_model) {
  // Reduced models fade out where the camera comes too near.
  constexpr Vec4 FADE_START_END{0.5f, 1.75f, 0, 0};
  const float is_alpha = is_lite_model ? 1.0f : 0.0f;
  _model_obj_ary.clear();
  _renderers = AllBelow<WorldRenderer>(Owner());
  for (const ModelRenderer* renderer : Owner().GetAllBelow<ModelRenderer>(true)) {
    _model_obj_ary.emplace_back(renderer->Owner());
    // Shared ones, as all copies of a model want the same: so they are drawn together.
    for (const auto& material : renderer->SharedMaterials()) {
      // A material that already has the wanted value is left alone. With reduced models the first
      // copy changes 0 to 1 and sets the fade range; the next copy finds 1 and skips both.
      if (!material || !material->Has("_is_alpha") || material->GetFloat("_is_alpha") == is_alpha) continue;
      material->Set("_is_alpha", is_alpha);
      if (is_lite_model) material->Set("_alpha_z_start_end", FADE_START_END);
    }
  }
}

void ZRObj::SetupFigure(bool is_lite_model) {
  _mhd_list.clear();
  for (const Ref<SceneObject>& model : _model_obj_ary) {
    // An existing component is used again, so a model never carries two.
    MeshHitData& hit_data = model->GetOrAdd<MeshHitData>();
    hit_data._renderer = model->Get<ModelRenderer>();
    // The root bone links a piece to its bone for GetFindMeshHitData. A model without a skin is
    // logged but still listed.
    if (const auto skin = hit_data._renderer.As<SkinnedMeshRenderer>())
      hit_data._bone_obj = skin->_root_bone ? skin->_root_bone->Get<ZRBoneObj>() : nullptr;
    else
      VekDbg::LogError("SkinnedMeshRendererでないモデルあり:" + model->Path());
    _mhd_list.emplace_back(hit_data);
  }
  // After the list is full, since measuring the box also updates the collider of each piece in it.
  InitBoundsBoxCollider();
  CreateSelectCollider(0.5f, 1.5f, 0.5f);
  if (is_lite_model)
    for (RotationLimit* limit : Owner().GetAllBelow<RotationLimit>(true))
      SceneObject::DestroyComponent(*limit);
  SetupBasePos();
  LoadPoseAll_User();
}

// So that the marked point comes to stand where the object does.
void ZRObj::SetupBasePos() {
  // Takes the world origin as the marker sees it. With an unturned, unscaled marker at (0, 1, 0)
  // that is (0, -1, 0), so the object sinks by 1 and the marker lands on the origin of the top
  // object.
  if (const Ref<SceneObject> marker = Find("Base_pos/center"))
    Owner().SetLocalPosition(marker->ToLocal(Vec3(0)));
}

void ZRObj::Startup_Editor() {
  _zr_change_parts_list = AllBelow<ZRChangeParts>(Owner());
  _zr_parts_joint_list = AllBelow<ZRPartsJoint>(Owner());
  _zr_transform_parts = AllBelow<ZRTransformParts>(Owner());
  _zr_parts_group_list = AllBelow<ZRExPartsGroup>(Owner());
  SetupAll(_zr_parts_group_list, *this);
}

void ZRObj::Delete() {
  Owner().Destroy();
  if (_top_obj) _top_obj->Destroy();
}

Ref<ZRObj> ZRUtil::GetFindZRObj(Ref<SceneObject> obj) {
  return obj ? obj->GetAbove<ZRObj>() : nullptr;
}

// ---- What it is -------------------------------------------------------------------------------

std::string ZRObj::GetZRName() const {
  // Copies must share the name of their template, because the paths of pose files are built from
  // it: "abc(Clone)" gives "abc".
  return boost::replace_all_copy(Owner().Name(), "(Clone)", "");
}

std::string ZRObj::GetZRPackageName() const {
  return _zr_package ? _zr_package->GetName() : "";
}

ZRPackage::ZR_TYPE ZRObj::GetZRType() const {
  return _m_zr_package ? _m_zr_package->zr_type : ZRPackage::ZR_TYPE::ZR;
}

ZRPackage::ZR_TYPE_SUB ZRObj::GetZRTypeSub() const {
  return _m_zr_package ? _m_zr_package->zr_type_sub : ZRPackage::ZR_TYPE_SUB::NONE;
}

std::string ZRObj::GetZRObjHashTagIds() const {
  return _m_zr_package ? _m_zr_package->hash_tag_ids : "";
}

std::string ZRObj::GetCopyrightIds() const {
  return _m_zr_package ? _m_zr_package->copyright_ids : "";
}

Ref<ZRBoneObj> ZRObj::GetZRBoneObj(const std::string& name) const {
  return FindBone(_zr_bone_obj_list, name);
}

Ref<ZRBoneObj> ZRObj::GetZRBoneObj_fromBody(const std::string& name) const {
  return FindBone(_body_zr_bone_list, name);
}

Ref<SceneObject> ZRObj::GetFindModelObj_fromBoneObj(Ref<SceneObject> bone) const {
  for (const Ref<SceneObject>& model : _model_obj_ary) {
    const Ref<SkinnedMeshRenderer> skin = model ? model->Get<SkinnedMeshRenderer>() : nullptr;
    if (skin && skin->_root_bone == bone) return model;
  }
  return nullptr;
}

std::string ZRObj::GetObjLocalPath(Ref<SceneObject> obj) const {
  return Util::GetLocalObjPath(Owner(), obj);
}

// Posable bones are tried first, with `order` as the hint; the search by path from the object down
// covers everything else.
Ref<SceneObject> ZRObj::GetFindPoseObj(const std::string& path, size_t order) const {
  const Ref<SceneObject> bone = _posable_bones.Find(path, order);
  return bone ? bone : Util::GetFindGameObj(Owner(), path);
}

// ---- Boxes ------------------------------------------------------------------------------------

static Ref<BoxCollider> FindBoxByHand(const Ref<SceneObject>& obj) {
  // The collider is looked up on first use. If the child has no box, the result is none and
  // callers fall back to the measured one.
  const auto by_hand = Util::GetFindGameObjComponent<BoundingBoxOR>(obj, "BoundingBoxOR");
  if (by_hand && !by_hand->_collider) by_hand->UpdateCollider();
  return by_hand ? by_hand->_collider : nullptr;
}

void ZRObj::InitBoundsBoxCollider() {
  _bounds_box_col = FindBoxByHand(Owner());
  // Created or found again under the same name, so repeated calls don't pile up boxes.
  if (!_bounds_box_col)
    _bounds_box_col = Util::CreateOrGetGameObj("BoundingBox", Owner()).GetOrAdd<BoxCollider>();
  UpdateBoundsBoxCollider();
}

void ZRObj::UpdateBoundsBoxCollider() {
  if (!_bounds_box_col) return;
  // Before the early return below, so that the pieces are brought up to date even with a box made
  // by hand.
  UpdateMHDCollider();
  if (const Ref<BoxCollider> by_hand = FindBoxByHand(Owner())) {
    _bounds_box_col = by_hand;
    return;
  }
  // Starts as a point at the object's position, which therefore always lies in the box. If the
  // only thing seen reaches from x 2 to 3 and the object is at 0, the box reaches from 0 to 3.
  // With nothing seen it stays a point.
  Bounds seen{Owner().Position(), Vec3(0)};
  for (const Ref<WorldRenderer>& renderer : _renderers)
    if (renderer && renderer->Owner().IsActive()) seen.Grow(renderer->WorldBounds());
  // Renderers give world bounds, but a collider's centre and size are in the object's own space.
  const Bounds box = Util::GetLocalBounds(Owner(), seen);
  _bounds_box_col->SetCenter(box.center);
  _bounds_box_col->SetSize(box.Size());
}

void ZRObj::UpdateMHDCollider() {
  for (const Ref<MeshHitData>& hit_data : _mhd_list)
    if (hit_data) hit_data->UpdateCollider();
}

void ZRObj::CreateSelectCollider(float base_x, float base_y, float base_z) {
  // The old one goes first, so there is one at most.
  if (_select_col) SceneObject::DestroyComponent(*_select_col);
  _select_col = Owner().Add<BoxCollider>();
  // Stored per unit of view height, so the given size is what results for a 60 degree view from 3
  // units away. UpdateSelectCol multiplies by the current height.
  _select_col_base_size =
      Vec3(base_x, base_y, base_z) / CamUtil::GetCalcFrustumHeight(Vec3(0), 60, Vec3(0, 0, 3));
}

void ZRObj::UpdateSelectCol() {
  const Ref<Camera> camera = Camera::Main();
  if (!_select_col || !camera) return;
  const float height =
      CamUtil::GetCalcFrustumHeight(camera->Owner().Position(), camera->_field_of_view, Owner().Position());
  // The cap works on each axis. At the reference height, (0.5, 1.5, 0.5) on an object of scale 1
  // becomes (0.5, 1, 0.5); at twice that height it becomes (1, 1, 1).
  _select_col->SetSize(glm::min(_select_col_base_size * height, Owner().Scale()));
}

void ZRObj::SetEnableSelectCol(bool is_enable) {
  if (_select_col) _select_col->SetEnabled(is_enable);
}

// Two passes over the visible pieces: a piece whose own bone this is wins over any that merely
// encloses it, wherever they are in the list.
Ref<MeshHitData> ZRObj::GetFindMeshHitData(Ref<ZRBoneObj> bone) const {
  if (!bone) return nullptr;
  const auto find = [&](auto&& fits) -> Ref<MeshHitData> {
    for (const Ref<MeshHitData>& hit_data : _mhd_list)
      if (hit_data && hit_data->Owner().IsActive() && fits(*hit_data)) return hit_data;
    return nullptr;
  };
  if (const auto own = find([&](const MeshHitData& hit_data) { return hit_data._bone_obj == bone; }))
    return own;
  const Vec3 place = bone->Owner().Position();
  return find([&](const MeshHitData& hit_data) {
    // The closest point of a collider to a point inside it is that point itself, so no distance
    // means that the bone lies within.
    return hit_data._collider && Near(hit_data._collider->ClosestPoint(place), place);
  });
}

// ---- The light of a prop ----------------------------------------------------------------------

bool ZRObj::IsEditObjLight() const {
  // The row must say so and a light must really be there; either alone isn't enough.
  return _m_zr_package && _m_zr_package->IsZRTypeSub(ZRPackage::ZR_TYPE_SUB::OBJ_LIGHT) && GetObjLight();
}

Ref<Light> ZRObj::GetObjLight() const {
  return Owner().GetBelow<Light>();
}

// Without a light the values stay at their defaults.
ObjLightParam ZRObj::CreateObjListParam() const {
  ObjLightParam param;
  if (const Ref<Light> light = GetObjLight()) param.SetData_fromLight(*light);
  return param;
}

void ZRObj::SetApplyObjLight(const ObjLightParam& param) {
  if (const Ref<Light> light = GetObjLight()) param.ApplyLight(*light);
}

// ---- Snapshots --------------------------------------------------------------------------------

ZRObj::SNAPSHOT_MODEL ZRObj::CreateeSnapshotModel(bool is_pose_contain) {
  SNAPSHOT_MODEL snapshot;
  snapshot.zr_package_name = GetZRPackageName();
  snapshot.pos = _top_obj->LocalPosition();
  snapshot.rot = _top_obj->LocalRotation();
  snapshot.scale = _top_obj->LocalScale();
  // Without the pose the field stays none, and applying such a snapshot leaves the current pose as
  // it is. Slot -1 is passed because the snapshot isn't tied to one.
  if (is_pose_contain && IsPoseHasZRType())
    snapshot.zr_pose_model = std::make_shared<ZRPose::MODEL>(
        std::move(*CreateZRPose(_now_zr_pose ? _now_zr_pose->_name : "", -1)).CreateModel());
  if (IsEditObjLight()) snapshot.obj_light_param = std::make_shared<ObjLightParam>(CreateObjListParam());
  snapshot.is_lock = _is_lock;
  return snapshot;
}

// The package name isn't compared, so the caller has to pair snapshot and object. Missing light or
// pose data means no change, not a reset.
void ZRObj::SetData_fromSnapshotModel(const SNAPSHOT_MODEL& snapshot) {
  _top_obj->SetLocalPosition(snapshot.pos);
  _top_obj->SetLocalScale(snapshot.scale);
  _top_obj->SetLocalRotation(snapshot.rot);
  if (snapshot.obj_light_param) SetApplyObjLight(*snapshot.obj_light_param);
  if (snapshot.zr_pose_model) {
    const ZRPose::Ptr pose = snapshot.zr_pose_model->toZRPose();
    // Snapshots don't know slots: whoever undoes a change goes on in the same one.
    if (_now_zr_pose && _now_zr_pose->_name == pose->_name) pose->_slot_num = _now_zr_pose->_slot_num;
    // False keeps the parts as they were saved, without swapping those that the user doesn't own.
    SetZRPose(pose, false);
  }
  _is_lock = snapshot.is_lock;
}

bool ZRObj::SNAPSHOT_MODEL::IsValEqual(const SNAPSHOT_MODEL& other, bool is_pose_contain) const {
  if (zr_package_name != other.zr_package_name || !Near(pos, other.pos) || !Near(scale, other.scale) ||
      !Near(rot, other.rot))
    return false;
  if (obj_light_param && !obj_light_param->IsValEqual(other.obj_light_param.get())) return false;
  // Decided before `is_pose_contain` is looked at: a snapshot with a pose never equals one
  // without, and two without are equal here.
  if (!zr_pose_model || !other.zr_pose_model) return !zr_pose_model && !other.zr_pose_model;
  // Names of poses have to match in either case; `is_pose_contain` adds the comparison of their
  // contents. The lock doesn't count.
  return zr_pose_model->name == other.zr_pose_model->name &&
         (!is_pose_contain || zr_pose_model->IsValEqual(*other.zr_pose_model));
}

}  // namespace tovrik
