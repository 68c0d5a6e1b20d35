/*
 * Holds the figure to be placed, along with its circle and shadow. CreateZR either copies a given
 * figure at once or loads a package in a coroutine; both ways end in SetZRObj, which sets
 * IsLoadEnd. The methods that adjust the feet need the figure, so they may only be called after
 * that.
 */
#include "src/browse/AR_ObjItem.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/ModelRenderer.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/UtilGeometry.h"
#include "src/figure/ZRObj.h"

namespace tovrik::AR_Figure {

ENGINE_COMPONENT(AR_ObjItem)

void AR_ObjItem::CreateZR(Ref<SceneObject> ar_circle_prefab, Ref<SceneObject> ar_shadow_prefab,
                          const std::string& create_zr_name, const std::string& create_pose_name,
                          Ref<ZRObj> base_zr_obj) {
  // Circle and shadow are put beside the item, not below it, so SetActive and OnDestroyed have to
  // deal with them separately.
  _ar_circle_obj = ar_circle_prefab->Copy(Owner().Parent());
  _ar_shadow_obj = ar_shadow_prefab->Copy(Owner().Parent());
  SetShadowScale(1);
  SetActiveCircle(false);
  SetActiveShadow(false);
  if (!base_zr_obj) {
    CoroutineHandler::StartStaticCoroutine(LoadFigureData(*this, create_zr_name, create_pose_name));
    return;
  }
  ZRObj& copy = *base_zr_obj->Owner().Copy(Owner()).Get<ZRObj>();
  copy._zr_package = base_zr_obj->_zr_package;
  copy._m_zr_package = base_zr_obj->_m_zr_package;
  copy._now_zr_pose = base_zr_obj->_now_zr_pose;
  // Has to be the copy's own collider, and set before SetZRObj, which switches the selection
  // collider off.
  copy._select_col = copy.Get<BoxCollider>();
  SetZRObj(copy);
}

// The user may have left meanwhile: what comes then isn't wanted any more.
Task AR_ObjItem::LoadFigureData(Ref<AR_ObjItem> item, std::string create_zr_name,
                                std::string create_pose_name) {
  const ZRPackage::Ptr package = co_await UtilZR::LoadZRPackage_Croutine(create_zr_name, item->Owner(), "");
  if (!item) {
    if (package) package->Delete();
    co_return;
  }
  if (!package || !package->_zr_obj) {
    // IsLoadEnd stays false here, so whoever waits for the figure has to look at both flags.
    item->IsLoadFailed = true;
    co_return;
  }
  package->_zr_obj->SetZRPose(create_pose_name);
  item->SetZRObj(*package->_zr_obj);
}

void AR_ObjItem::SetZRObj(ZRObj& zr_obj) {
  _zr_obj = zr_obj;
  zr_obj.SetEnableSelectCol(false);
  zr_obj.Owner().SetLocalPosition(Vec3(0));
  zr_obj.Owner().SetLocalRotation(NO_ROTATION);
  // The usual boxes have room for all poses: feet would hang in the air.
  for (SkinnedMeshRenderer* part : zr_obj.Owner().GetAllBelow<SkinnedMeshRenderer>(true)) part->FitBox();
  IsLoadEnd = true;
}

float AR_ObjItem::GetAdjustmentFootPosY() const {
  const Bounds box = Util::CreateBoundsObj_old(_zr_obj->Owner(), true);
  // A box with practically no size says nothing about the feet, so a fixed height of 1 is used.
  if (glm::dot(box.Size(), box.Size()) < 1e-10f) return 1;
  // This is the box's lower edge with its sign turned: centre 0.9 and half height 1.0 put the
  // bottom at -0.1, and the result is 0.1.
  return box.extents.y - box.center.y;
}

void AR_ObjItem::AdjustmentFootPos() {
  Vec3 place = _zr_obj->Owner().LocalPosition();
  place.y = GetAdjustmentFootPosY();
  _zr_obj->Owner().SetLocalPosition(place);
}

void AR_ObjItem::SetActive(bool is_active) {
  Owner().SetActive(is_active);
  SetActiveCircle(is_active);
  SetActiveShadow(is_active);
}

void AR_ObjItem::OnDestroyed() {
  // Either may be missing, if CreateZR never ran or the object is already gone.
  for (const Ref<SceneObject>& obj : {_ar_circle_obj, _ar_shadow_obj})
    if (obj) obj->Destroy();
}

}  // namespace tovrik::AR_Figure
