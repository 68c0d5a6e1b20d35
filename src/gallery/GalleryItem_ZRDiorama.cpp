/*
 * Places a diorama in a room as one item: a frame object is made first, the diorama is built below
 * it by a task, and only then is the item started. Starting stores the diorama with its document
 * and cost, then measures a box around all parts. That box serves both for the item's own bounds
 * and for what other things are pushed against.
 */
#include "src/gallery/GalleryItem_ZRDiorama.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/UtilObject.h"

namespace tovrik {

ENGINE_COMPONENT(GalleryItem_ZRDiorama)

GalleryItem_ZRDiorama& GalleryItem_ZRDiorama::Create_ZRDioaramFrame(Ref<SceneObject> parent) {
  SceneObject& frame = parent ? parent->AddChild("GI_ZRDiorama") : SceneObject::Create("GI_ZRDiorama");
  frame.SetLocalEuler({0, 180, 0});
  return frame.Add<GalleryItem_ZRDiorama>();
}

Task GalleryItem_ZRDiorama::Build(Ref<GalleryItem_ZRDiorama> item, ZRDiorama::ModelPtr model,
                                  bool is_create_id) {
  const ZRDiorama::Ptr diorama = co_await ZRDiorama::toZRDiorama_Coroutine(
      model, CoroutineHandler::instance(), {.base = item->Owner(), .is_lite_model = true});
  // The item may go while the diorama is being built. Then nobody owns the result, and it has to
  // be unloaded here.
  if (item && !item->Owner().IsDestroyed())
    item->Startup(diorama, model, is_create_id);
  else
    diorama->UnloadAll();
}

void GalleryItem_ZRDiorama::Startup(ZRDiorama::Ptr diorama, ZRDiorama::ModelPtr model, bool is_create_id) {
  StartupBase(ITEM_TYPE::ZR_DIORAMA, is_create_id);
  _zr_diorama = std::move(diorama);
  _model = std::move(model);
  // Read from the member, as the parameter is empty after the move.
  _cost = _model->GetCost();
  ApllyBoundingBox();
}

void GalleryItem_ZRDiorama::ApllyBoundingBox() {
  // Parts whose corners reach from x = 2 to 5 therefore give a box from 0 to 5, with its center at
  // 2.5 and a size of 5.
  Bounds box{Vec3(0), Vec3(0)};  // the frame's own place is always in it
  for (const Ref<ZRObj>& obj : _zr_diorama->GetAllZRObjList()) {
    if (!obj) continue;
    obj->InitBoundsBoxCollider();
    for (const Vec3 corner : obj->_bounds_box_col->WorldCorners()) box.Grow(Owner().ToLocal(corner));
  }
  SceneObject& colliders = Util::CreateOrGetGameObj("Collider", Owner());
  for (const char* name : {"BoundingBox", BOUNDING_MESH}) {
    BoxCollider& collider = Util::CreateOrGetGameObj(name, colliders).GetOrAdd<BoxCollider>();
    collider.SetCenter(box.center);
    collider.SetSize(box.Size());
  }
  // Only after both colliders exist, or new ones would miss the layer that counts in rooms.
  Owner().SetLayerOfAll(Project::LayerNumber(LAYER));
  FindColliders();
}

Bounds GalleryItem_ZRDiorama::TransformBounds(const Bounds& box, const Mat4& matrix) {
  // The diagonal is the scale only without a turn, or with a half turn as the frame has: -1
  // becomes 1 by the absolute value. A quarter turn would give 0 and flatten the box.
  const Vec3 scale(matrix[0][0], matrix[1][1], matrix[2][2]);
  return {Vec3(matrix * Vec4(box.center, 1)), box.extents * glm::abs(scale)};
}

GalleryItemModel GalleryItem_ZRDiorama::CreateGalleryItemModel() const {
  GalleryItemModel entry = GalleryItem::CreateGalleryItemModel();
  entry.zr_diorama_model = _model;
  return entry;
}

}  // namespace tovrik
