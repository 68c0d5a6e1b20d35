#include "src/gallery/GalleryItem.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "src/core/util/UtilGeometry.h"
#include "src/gallery/GalleryData.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(GalleryItem)

void GalleryItem::StartupBase(ITEM_TYPE type, bool is_create_id) {
  _item_type = type;
  if (is_create_id) _unique_id = CreateUniqueId();
  Owner().SetLayerOfAll(Project::LayerNumber(LAYER));
  FindColliders();
}

void GalleryItem::FindColliders() {
  const Ref<SceneObject> box = Find("Collider/BoundingBox");
  _bouding_box_col = box ? box->Get<BoxCollider>() : nullptr;
  const Ref<SceneObject> mesh = Find("Collider/BoundingMesh");
  _bouding_col = mesh ? mesh->Get<Collider>() : nullptr;
}

void GalleryItem::Destory() {
  Owner().Destroy();
}

bool GalleryItem::IsInfoParam(const std::string& name) const {
  return _m_gallery_obj_model && _m_gallery_obj_model->IsInfoParam({name});
}

int GalleryItem::GetCost() const {
  return _m_gallery_obj_model ? _m_gallery_obj_model->cost : 0;
}

// ---- To a document and back -------------------------------------------------------------------

GalleryItemModel GalleryItem::CreateGalleryItemModel() const {
  GalleryItemModel entry;
  entry.unique_id = _unique_id;
  entry.item_type = _item_type;
  if (_m_gallery_obj_model) entry.gallery_obj_id = _m_gallery_obj_model->gallery_obj_id;
  entry.pos = Owner().LocalPosition();
  entry.rot = Owner().LocalRotation();
  return entry;
}

void GalleryItem::SetData_fromGalleryItemModel(const GalleryItemModel& entry, const std::string&) {
  _unique_id = entry.unique_id;
  Owner().SetLocalPosition(entry.pos);
  Owner().SetLocalRotation(entry.rot);
}

// ---- Where it may stand -----------------------------------------------------------------------

bool GalleryItem::IsBoundingCheckOK(const GalleryData& room) const {
  if (!_bouding_box_col) return true;
  if (!room.IsLayerArea(*this)) return false;
  if (!IsZRDiorama()) return true;
  const std::vector<Ref<Collider>> touched =
      Physics::OverlapBox(_bouding_box_col->WorldCenter(), glm::abs(_bouding_box_col->Size()) / 2.0f,
                          Owner().Rotation(), Project::LayerMask(LAYER));
  return std::ranges::none_of(touched, [&](const Ref<Collider>& collider) {
    const SceneObject& object = collider->Owner();
    if (object.Name() != BOUNDING_MESH || IsOwn(object)) return false;
    const Ref<GalleryItem> other = object.GetAbove<GalleryItem>();
    return other && other->IsZRDiorama() && other->_is_pos_check_ok;
  });
}

void GalleryItem::UpdateUI_AreaCheck(const GalleryData& room, Ref<GalleryItem> selected) {
  _is_pos_check_ok = IsBoundingCheckOK(room);
  if (!_is_pos_check_ok) return SetSelectColor(BoundingBoxColor::RED);
  SetSelectColor(selected == this ? BoundingBoxColor::BLUE : BoundingBoxColor::NONE);
}

void GalleryItem::SetSelectColor(BoundingBoxColor color) {
  constexpr float AROUND = 1.001f;
  _select_bounds_box_color = color;
  if (color == BoundingBoxColor::NONE || !_bouding_box_col) {
    if (_bounds_check_col_obj) std::exchange(_bounds_check_col_obj, nullptr)->Destroy();
    return;
  }
  if (!_bounds_check_col_obj) {
    _bounds_check_col_obj = Owner().AddChild("_bounds_check_col_obj");
    _bounds_check_col_obj->Add<PaintedLight>();  // it throws no shadow
    _bounds_check_col_obj->Add<MeshRenderer>()._mesh = Mesh::BuiltIn("cube");
  }
  _bounds_check_col_obj->SetLocalPosition(_bouding_box_col->Center());
  _bounds_check_col_obj->SetLocalScale(_bouding_box_col->Size() * AROUND);
  _bounds_check_col_obj->Get<MeshRenderer>()->SetMaterials({Resources::Load<Material>(
      color == BoundingBoxColor::BLUE ? "Gallery/GalleryItemSelect_blue" : "Gallery/GalleryItemSelect_red")});
}

std::optional<Vec3> GalleryItem::GetCalcPos_FitArea(const std::string& collider_name, Vec3 center, Vec3 size,
                                                    Vec3 direction) const {
  constexpr float FARTHEST = 100;
  constexpr float GAP = 0.001f;  // that is left to what it meets
  constexpr float SUNK = 0.01f;  // so deep in something, it only touches it
  if (!_bouding_box_col) return std::nullopt;
  const Vec3 extents = size / 2.0f, core = glm::max(extents - SUNK, glm::min(extents, Vec3(GAP)));
  const std::vector<ColliderHit> hits =
      Physics::BoxCast(center, core, NO_ROTATION, direction, FARTHEST, Project::LayerMask(LAYER));
  const auto nearest = std::ranges::find_if(hits, [&](const ColliderHit& hit) {
    return hit.distance > 0 && hit.object->Name() == collider_name && !IsOwn(*hit.object);
  });
  if (nearest == hits.end()) return std::nullopt;
  const Vec3 box_from_item = _bouding_box_col->WorldCenter() - Owner().Position();
  const float way = nearest->distance - glm::dot(glm::abs(direction), extents - core) - GAP;
  return center + direction * way - box_from_item;
}

bool GalleryItem::UpdatePos_FitArea(const std::string& collider_name, Vec3 direction) {
  if (!_bouding_box_col) return false;
  const Bounds box = _bouding_box_col->WorldBounds();
  const auto position = GetCalcPos_FitArea(collider_name, box.center, box.Size(), direction);
  if (position) Owner().SetPosition(*position);
  return position.has_value();
}

}  // namespace tovrik
