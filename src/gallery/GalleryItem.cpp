/*
 * Keeps one thing in an exhibition room: its entry in the document, its cost, its check for a
 * permitted place and its search for a free one. Placement rests on box casts and overlaps that
 * look at the items' layer and pick colliders by name, so the layer and the colliders from
 * StartupBase must be set first. Push finds where the box lands in a direction; UpdatePos_FitArea
 * uses it to move an item against others, and SetupGalleryItemPos to try many places for a new
 * one. UpdateUI_AreaCheck stores the result of the check, which saving and the checks of other
 * dioramas then read.
 */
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
  // Without a new id the item waits for SetData_fromGalleryItemModel to give it the one from the
  // document.
  if (is_create_id) _unique_id = CreateUniqueId();
  Owner().SetLayerOfAll(Project::LayerNumber(LAYER));
  FindColliders();
}

// Either collider may be absent and is then null. Without the box the item passes the place check
// and is not moved by the methods that push it.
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
  // Position and rotation are relative to the parent, and SetData_fromGalleryItemModel sets them
  // the same way. Both sides have to change together.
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
  // OverlapBox takes half sizes, so a box 2 wide is passed as 1. The absolute value is there
  // because a size can carry a negative sign.
  const std::vector<Ref<Collider>> touched =
      Physics::OverlapBox(_bouding_box_col->WorldCenter(), glm::abs(_bouding_box_col->Size()) / 2.0f,
                          Owner().Rotation(), Project::LayerMask(LAYER));
  return std::ranges::none_of(touched, [&](const Ref<Collider>& collider) {
    const SceneObject& object = collider->Owner();
    if (object.Name() != BOUNDING_MESH || IsOwn(object)) return false;
    const Ref<GalleryItem> other = object.GetAbove<GalleryItem>();
    // A diorama that has already failed doesn't count. If two overlap, the one checked first turns
    // red, and the other can stay valid, so the order of checks decides which is marked.
    return other && other->IsZRDiorama() && other->_is_pos_check_ok;
  });
}

void GalleryItem::UpdateUI_AreaCheck(const GalleryData& room, Ref<GalleryItem> selected) {
  _is_pos_check_ok = IsBoundingCheckOK(room);
  // A bad place outweighs the selection: a selected item is red, too, until it stands well.
  if (!_is_pos_check_ok) return SetSelectColor(BoundingBoxColor::RED);
  SetSelectColor(selected == this ? BoundingBoxColor::BLUE : BoundingBoxColor::NONE);
}

void GalleryItem::SetSelectColor(BoundingBoxColor color) {
  constexpr float AROUND = 1.001f;
  _select_bounds_box_color = color;
  if (color == BoundingBoxColor::NONE || !_bouding_box_col) {
    // The member is emptied before the object is destroyed, so a later call makes a new one.
    if (_bounds_check_col_obj) std::exchange(_bounds_check_col_obj, nullptr)->Destroy();
    return;
  }
  if (!_bounds_check_col_obj) {
    _bounds_check_col_obj = Owner().AddChild("_bounds_check_col_obj");
    _bounds_check_col_obj->Add<PaintedLight>();  // it throws no shadow
    _bounds_check_col_obj->Add<MeshRenderer>()._mesh = Mesh::BuiltIn("cube");
  }
  _bounds_check_col_obj->SetLocalPosition(_bouding_box_col->Center());
  // Slightly larger than the collider, so that its faces don't coincide with those of a thing that
  // fills its box: 2 becomes 2.002.
  _bounds_check_col_obj->SetLocalScale(_bouding_box_col->Size() * AROUND);
  _bounds_check_col_obj->Get<MeshRenderer>()->SetMaterials({Resources::Load<Material>(
      color == BoundingBoxColor::BLUE ? "Gallery/GalleryItemSelect_blue" : "Gallery/GalleryItemSelect_red")});
}

// ---- Pushing it against others ----------------------------------------------------------------

namespace {

constexpr float GAP = 0.001f;  // that is left to what it meets
constexpr float SUNK = 0.01f;  // so deep in something, it only touches it

// Without what only touches others.
Vec3 Core(Vec3 half_size) {
  // A half size of 0.5 becomes 0.49. A thin one of 0.005 would turn negative and becomes 0.001
  // instead, while one below 0.001 stays as it is.
  return glm::max(half_size - SUNK, glm::min(half_size, Vec3(GAP)));
}

}  // namespace

bool GalleryItem::IsFree(const std::string& collider_name, Vec3 center, Vec3 half_size) const {
  const auto touched = Physics::OverlapBox(center, half_size, NO_ROTATION, Project::LayerMask(LAYER));
  return std::ranges::none_of(touched, [&](const Ref<Collider>& collider) {
    return collider->Owner().Name() == collider_name && !IsOwn(collider->Owner());
  });
}

// A slice through its middle goes ahead.
std::optional<GalleryItem::Landing> GalleryItem::Push(const std::string& collider_name, Vec3 center,
                                                      Vec3 size, Vec3 direction) const {
  constexpr float FARTHEST = 100;
  if (!_bouding_box_col) return std::nullopt;
  const Vec3 along = glm::abs(direction);
  // Full in the two directions across and flat along the way, which works if the direction is a
  // unit vector along an axis. Pushed down, a size of (1, 2, 1) gives half sizes (0.49, 0.001,
  // 0.49).
  const Vec3 slice = glm::mix(Core(size / 2.0f), Vec3(GAP), along);
  const std::vector<ColliderHit> hits =
      Physics::BoxCast(center, slice, NO_ROTATION, direction, FARTHEST, Project::LayerMask(LAYER));
  // The first hit that fits is taken as the nearest, so this relies on the hits coming in order of
  // distance. Distance 0 means that the slice began inside the thing.
  const auto nearest = std::ranges::find_if(hits, [&](const ColliderHit& hit) {
    return hit.distance > 0 && hit.object->Name() == collider_name && !IsOwn(*hit.object);
  });
  if (nearest == hits.end()) return std::nullopt;
  const Vec3 box_from_item = _bouding_box_col->WorldCenter() - Owner().Position();
  // The slice stops with its own half thickness before the surface, which leaves the gap. For a
  // surface 5 below the centre of a box 2 high, the distance is 4.999 and the way 3.999. A surface
  // nearer than half the box gives a negative way and pushes it back out.
  const float way = nearest->distance - glm::dot(along, size / 2.0f);
  // The box needn't be centred on the item, so the offset is taken off again to get the item's
  // position.
  return Landing{center + direction * way - box_from_item, nearest->object};
}

std::optional<Vec3> GalleryItem::GetCalcPos_FitArea(const std::string& collider_name, Vec3 center, Vec3 size,
                                                    Vec3 direction) const {
  const auto landing = Push(collider_name, center, size, direction);
  return landing ? std::optional(landing->position) : std::nullopt;
}

bool GalleryItem::UpdatePos_FitArea(const std::string& collider_name, Vec3 direction) {
  constexpr float STEP = 0.25f, FARTHEST_BACK = 12;
  if (!_bouding_box_col) return false;
  const Bounds box = _bouding_box_col->WorldBounds();
  const Vec3 slice = glm::mix(Core(box.extents), Vec3(GAP), glm::abs(direction));
  // If the item is stuck in something, the start moves back by 0.25 at a time, from 0 up to 11.75,
  // until the slice is free and meets something ahead. The item moves just when both succeed;
  // otherwise it stays and the result is false.
  for (float back = 0; back < FARTHEST_BACK; back += STEP) {
    const Vec3 center = box.center - direction * back;
    if (!IsFree(collider_name, center, slice)) continue;
    const auto position = GetCalcPos_FitArea(collider_name, center, box.Size(), direction);
    if (!position) continue;
    Owner().SetPosition(*position);
    return true;
  }
  return false;
}

// ---- New things -------------------------------------------------------------------------------

// Rugs carry everything. Things of one kind make no tower, and nothing stands on figures' heads.
bool GalleryItem::IsGround(const GalleryData& room, const SceneObject& ground) const {
  constexpr float FLAT = 0.3f;
  using enum GalleryParam::GalleryObjType;
  // Wall things can't rest on other items. For the rest, an item less than 0.3 high will do, or a
  // stand whose row in the master data differs from this item's own.
  if (const Ref<GalleryItem> other = ground.GetAbove<GalleryItem>())
    return !IsWallType() && (other->_bouding_box_col->WorldBounds().Size().y < FLAT ||
                             (other->IsStandType() && other->_m_gallery_obj_model != _m_gallery_obj_model));
  const Ref<SceneObject> place = room.GetInteriorObjData_ObjParent(IsWallType() ? Wall : Floor);
  return place && ground.IsBelow(*place);
}

static bool IsSeen(Vec3 point, const Camera& camera) {
  const Vec2 size = camera.PixelSize();
  const Vec3 place = camera.WorldToScreen(point);
  // The depth is checked as well, because a point behind the camera can also be projected into the
  // picture.
  return place.z > 0 && place.x >= 0 && place.x <= size.x && place.y >= 0 && place.y <= size.y;
}

bool GalleryItem::IsInView(const Camera& camera) const {
  return std::ranges::all_of(_bouding_box_col->WorldCorners(),
                             [&](Vec3 corner) { return IsSeen(corner, camera); });
}

// Tries places around the wished point in order of preference and takes the first that is
// permitted and wholly in view. Failing that, it settles for a permitted place out of view, and at
// last for wherever the push ends.
void GalleryItem::SetupGalleryItemPos(const GalleryData& room, const Camera& camera, Vec3 wished) {
  constexpr float FALL = 2, BETWEEN = 0.2f;
  constexpr int FARTHEST = 12;  // half things
  if (!_bouding_box_col) return;
  const bool is_wall = IsWallType();
  const Bounds box = _bouding_box_col->WorldBounds();
  const Vec3 direction = is_wall ? Vec3(0, 0, 1) : Vec3(0, -1, 0);
  const Vec3 middle = Owner().Position(), box_from_item = box.center - middle;
  // Floor things start 2 above the wished point, so that they can land on top of something. The
  // start is then brought inside the room with the box's size in mind.
  const Vec3 start =
      room.GetNearestInside(wished + box_from_item + Vec3(0, is_wall ? 0 : FALL, 0), box.extents);
  // Steps are half the box plus 0.2: a thing 1 wide is tried every 0.7.
  const Vec3 beside(box.extents.x + BETWEEN, 0, 0);
  const Vec3 further = is_wall ? Vec3(0, box.extents.y + BETWEEN, 0) : Vec3(0, 0, box.extents.z + BETWEEN);

  // The grid has 25 by 25 places. In the sorting, 1 to the side counts as 1, 1 towards positive z
  // as 2 and 1 towards negative z as 10. The start itself has length 0 and comes first.
  std::vector<Vec3> ways;
  for (int i = -FARTHEST; i <= FARTHEST; ++i)
    for (int k = -FARTHEST; k <= FARTHEST; ++k)
      ways.push_back(beside * static_cast<float>(i) + further * static_cast<float>(k));
  // Rather beside or behind others than before them, where it would hide them from the camera.
  std::ranges::stable_sort(ways, {},
                           [](Vec3 way) { return glm::length(way * Vec3(1, 1, way.z < 0 ? 10 : 2)); });
  // This moves the item as well as testing it, since IsBoundingCheckOK looks at where it stands.
  // The item can be left at a place that failed, so each path after it must set the position again
  // or end on a success.
  const auto comes_to_stand = [&](Vec3 way) {
    const auto landing = Push(BOUNDING_MESH, start + way, box.Size(), direction);
    if (!landing || !IsGround(room, *landing->ground)) return false;
    // The shrunken box lets neighbours touch without counting as an overlap.
    if (!IsFree(BOUNDING_MESH, landing->position + box_from_item, Core(box.extents))) return false;
    Owner().SetPosition(landing->position);
    return IsBoundingCheckOK(room);
  };
  std::optional<Vec3> nearest;
  for (const Vec3 way : ways) {
    if (!comes_to_stand(way)) continue;
    if (IsInView(camera)) return;
    // Right where one looks, it may be larger than the picture.
    if (way == Vec3(0) && IsSeen(_bouding_box_col->WorldCenter(), camera)) return;
    if (!nearest) nearest = way;
  }
  // Between a window and the picture's edge there may be just enough room.
  constexpr int STEPS = 100;
  // Goes from the nearest permitted place back towards the start in hundredths of the way, from
  // 0.99 down to 0.01, and stops at the first place that is permitted and in view.
  for (int i = 1; nearest && i < STEPS; ++i)
    if (comes_to_stand(*nearest * (1 - static_cast<float>(i) / STEPS)) && IsInView(camera)) return;
  // Tried again because the loop above may have left the item elsewhere.
  if (nearest && comes_to_stand(*nearest)) return;
  const auto place = GetCalcPos_FitArea(BOUNDING_MESH, start, box.Size(), direction);
  // If the push meets nothing, the item returns to the position it had before the search, which
  // was kept for this.
  Owner().SetPosition(place.value_or(middle));
}

}  // namespace tovrik
