/*
 * Keeps the state of one room: the interior parts at their named places, the list of placed items,
 * and answers drawn from both, such as the total cost or whether an item may stand where it does.
 * Startup has to come first, as it maps the places under which parts are loaded. A part waits in
 * one list while its load runs and moves to another when it ends, and most questions look at the
 * second list alone. Items join their list once they are made, and leave it before they are
 * destroyed.
 */
#include "src/gallery/GalleryData.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Template.h"
#include "src/content/MDataMgr.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilGeometry.h"
#include "src/core/util/UtilText.h"
#include "src/gallery/GalleryItem_Obj.h"
#include "src/gallery/GalleryItem_ZRDiorama.h"
#include "src/ui/LightLoadingPanel.h"

#include <charconv>

namespace tovrik {

ENGINE_COMPONENT(GalleryData)

namespace {

using GalleryObjType = GalleryParam::GalleryObjType;

GalleryItem::Row RowOf(int gallery_obj_id) {
  return MDataMgr::Instance().GetMGalleryObjModelMgr().Find(gallery_obj_id);
}

// By the names that the places have in a room.
GalleryObjType PlaceNamed(std::string_view name) {
  if (name == "Wall") return GalleryObjType::Wall;
  if (name == "Floor") return GalleryObjType::Floor;
  if (name == "Roof") return GalleryObjType::Roof;
  constexpr std::string_view FOR_OBJECTS = "SetObj";
  if (!name.starts_with(FOR_OBJECTS)) return GalleryObjType::None;
  int number = 0;
  std::from_chars(name.data() + FOR_OBJECTS.size(), name.data() + name.size(), number);
  // SetObj1 to SetObj10 become the values 10 to 19. A name without digits leaves the number at 0
  // and gives None, as does SetObj11. Text after the digits is ignored, so SetObj3_b counts as
  // SetObj3.
  return number >= 1 && number <= 10 ? static_cast<GalleryObjType>(number + 9) : GalleryObjType::None;
}

}  // namespace

void GalleryData::Startup(int gallery_base_id, Ref<SceneObject> room, Ref<SceneObject> items_base) {
  _gallery_base_id = gallery_base_id;
  _gallery_items_base = items_base;
  _base_obj_map.clear();
  for (const Ref<SceneObject> place : room->Children()) {
    const GalleryObjType type = PlaceNamed(place->Name());
    // The first child of a type wins. A second one with the same name is passed over and keeps its
    // children.
    if (type == GalleryObjType::None || !_base_obj_map.emplace(type, place).second) continue;
    for (const Ref<SceneObject> example : place->Children()) example->Destroy();
  }
}

// ---- The room itself --------------------------------------------------------------------------

void GalleryData::AddLoadInteriorObj(int gallery_obj_id, Action completion) {
  StartTask(LoadInteriorObj(gallery_obj_id, std::move(completion)));
}

Task GalleryData::LoadInteriorObj(int gallery_obj_id, Action completion) {
  const LightLoadingPanel panel;
  const auto part = InteriorObjData::Create_fromMGalleryModel(RowOf(gallery_obj_id));
  if (part->m_gallery_obj_model) {
    const Ref<SceneObject> place = GetInteriorObjData_ObjParent(part->gallery_obj_type());
    if (!place) VekDbg::LogError("この変更ができる箇所が今のギャラリーには存在しません");
    // It is listed before the wait, so that RemoveInteriorObj can find a part that is still being
    // loaded.
    _loading_interior_list.push_back(part);
    co_await InteriorObjData::LoadInteriorParts_IEnumerator(part, place);
    // Nothing to erase means that the part was removed, and unloaded, during the wait, so it must
    // not join the room any more. The completion runs all the same.
    if (std::erase(_loading_interior_list, part) > 0) {
      part->SetVisible_LayoutArea(_is_layout_area_visible);
      _interior_obj_data_list.push_back(part);
    }
  } else {
    VekDbg::LogError("There is no interior part " + std::to_string(gallery_obj_id));
  }
  Run(completion);
}

// The old part goes only if the new number is known. With an unknown one the room stays as it is,
// and the load just logs an error and runs the completion.
void GalleryData::ChangeInteriorObj(int gallery_obj_id, Action completion) {
  if (const auto row = RowOf(gallery_obj_id)) RemoveInteriorObj_fromGalleryObjType(row->gallery_obj_type);
  AddLoadInteriorObj(gallery_obj_id, std::move(completion));
}

void GalleryData::RemoveInteriorObj_fromGalleryObjType(GalleryObjType type) {
  for (const auto& part : GetInteriorObjDataList_fromGalleryObjType(type)) RemoveInteriorObj(part);
  // The loop goes over a copy, because RemoveInteriorObj erases from the list itself.
  for (const auto& part : std::vector(_loading_interior_list))
    if (part->gallery_obj_type() == type) RemoveInteriorObj(part);
}

// The pointer is passed by value: a reference into one of the lists would no longer be valid at
// Unload, after the erasing.
void GalleryData::RemoveInteriorObj(InteriorObjData::Ptr part) {
  std::erase(_interior_obj_data_list, part);
  std::erase(_loading_interior_list, part);
  part->Unload();
}

void GalleryData::ResetInteriorChange() {
  ABMgr::Instance().UnloadCategory_Force(InteriorObjData::CATEGORY);
}

// The first is the one whose load ended first, since parts are appended as they arrive. One that
// is still loading isn't found.
InteriorObjData::Ptr GalleryData::GetInteriorObjData_fromGalleryObjType(GalleryObjType type) const {
  const auto parts = GetInteriorObjDataList_fromGalleryObjType(type);
  return parts.empty() ? nullptr : parts.front();
}

std::vector<InteriorObjData::Ptr> GalleryData::GetInteriorObjDataList_fromGalleryObjType(
    GalleryObjType type) const {
  std::vector<InteriorObjData::Ptr> parts;
  std::ranges::copy_if(_interior_obj_data_list, std::back_inserter(parts),
                       [&](const InteriorObjData::Ptr& part) { return part->gallery_obj_type() == type; });
  return parts;
}

InteriorObjData::Ptr GalleryData::GetInteriorObjData_fromId(int gallery_obj_id) const {
  const auto found =
      std::ranges::find(_interior_obj_data_list, gallery_obj_id, &InteriorObjData::gallery_obj_id);
  return found == _interior_obj_data_list.end() ? nullptr : *found;
}

Ref<SceneObject> GalleryData::GetInteriorObjData_ObjParent(GalleryObjType type) const {
  const auto place = _base_obj_map.find(type);
  return place == _base_obj_map.end() ? nullptr : place->second;
}

Ref<SceneObject> GalleryData::GetInteriorObjData_Obj(GalleryObjType type) const {
  const auto part = GetInteriorObjData_fromGalleryObjType(type);
  return part ? part->obj : nullptr;
}

// Parts that are still loading aren't reached here. The flag is kept for them, and LoadInteriorObj
// applies it when they arrive.
void GalleryData::SetVisible_LayoutArea(bool is_visible) {
  _is_layout_area_visible = is_visible;
  for (const auto& part : _interior_obj_data_list) part->SetVisible_LayoutArea(is_visible);
}

constexpr std::string_view BUILT_IN_PART = "GalleryObj_";

Ref<SceneObject> GalleryData::LoadInteriorParts(int gallery_obj_id, Ref<SceneObject> parent) {
  const std::string name = std::string(BUILT_IN_PART) + Util::Digits(gallery_obj_id, 6);
  const auto model = Resources::Load<Template>("Prefabs/Debug/" + name);
  if (!model) return nullptr;
  SceneObject& part = model->Instantiate(parent);
  part.SetName(name);
  part.SetLocalPosition(Vec3(0));
  return part;
}

// The prefix may stand anywhere in the name, and reading stops at the first character that isn't a
// digit: GalleryObj_000123 and GalleryObj_000123(Clone) both give 123. Without digits after the
// prefix, the -1 stays.
int GalleryData::GetGalleryObjIdByGameObjectName(const SceneObject& part) {
  const std::string& name = part.Name();
  const size_t start = name.find(BUILT_IN_PART);
  int number = -1;
  if (start != std::string::npos)
    std::from_chars(name.data() + start + BUILT_IN_PART.size(), name.data() + name.size(), number);
  return number;
}

// ---- What is placed in it ---------------------------------------------------------------------

TaskOf<Ref<GalleryItem>> GalleryData::AddLoadGalleryItem_fromMGalleryObjModel_IEnumerator(
    bool is_create_id, GalleryItem::Row row, ItemAction completion) {
  // The item is listed before the completion runs, so the completion already finds it in the room.
  // On success the completion is called from here, and below only for a failure.
  const GalleryItem_Obj::MadeAction add = [this, &completion](GalleryItem& item) {
    _gallery_item_list.emplace_back(item);
    if (completion) completion(item);
  };
  const Ref<GalleryItem> item =
      co_await GalleryItem_Obj::Create_fromMGalleryObjModel(is_create_id, row, _gallery_items_base, add);
  if (!item && completion) completion(nullptr);
  co_return item;
}

TaskOf<Ref<GalleryItem>> GalleryData::AddLoadZRDioaram_IEnumerator(std::string file_path,
                                                                   ItemAction completion) {
  const ZRDiorama::ModelPtr model = ZRDiorama::MODEL::CreateLoad(file_path);
  if (model) co_return co_await AddLoadGalleryItem_ZRDioaram_IEnumerator(true, model, completion);
  VekDbg::LogError("A diorama can't be placed: " + file_path);
  if (completion) completion(nullptr);
  co_return nullptr;
}

TaskOf<Ref<GalleryItem>> GalleryData::AddLoadGalleryItem_ZRDioaram_IEnumerator(bool is_create_id,
                                                                               ZRDiorama::ModelPtr model,
                                                                               ItemAction completion) {
  constexpr Vec3 OUT_OF_SIGHT{0, -1000, 0};  // until all of it is there
  GalleryItem_ZRDiorama& frame = GalleryItem_ZRDiorama::Create_ZRDioaramFrame(_gallery_items_base);
  frame.Owner().SetLocalPosition(OUT_OF_SIGHT);
  // The item leaves its hiding place before the completion runs, so a position that the completion
  // sets isn't overwritten.
  const ItemAction add = [&completion](Ref<GalleryItem> item) {
    if (item) item->Owner().SetLocalPosition(Vec3(0));
    if (completion) completion(item);
  };
  co_return co_await FillFrame(frame, is_create_id, model, add);
}

TaskOf<Ref<GalleryItem>> GalleryData::FillFrame(Ref<GalleryItem_ZRDiorama> frame, bool is_create_id,
                                                ZRDiorama::ModelPtr model, ItemAction completion) {
  const TaskHandle building =
      CoroutineHandler::StartStaticCoroutine(GalleryItem_ZRDiorama::Build(frame, model, is_create_id));
  co_await Until{[&building] { return !building.IsRunning(); }};
  co_await NextFrame{};  // for boxes that follow the poses
  // The frame may have been deleted while the diorama was being built, so it is tested before use,
  // and destroyed only if it is still there.
  if (!frame || !frame->_zr_diorama) {
    VekDbg::LogErrorFormat("{0} : {1}", {"A diorama can't be placed", model->name});
    if (frame) frame->Destory();
    if (completion) completion(nullptr);
    co_return nullptr;
  }
  frame->ApllyBoundingBox();
  _gallery_item_list.emplace_back(frame);
  if (completion) completion(frame);
  co_return frame;
}

void GalleryData::DeleteGalleryItem(Ref<GalleryItem> item) {
  std::erase(_gallery_item_list, item);
  if (item) item->Destory();
}

// The entries that couldn't be loaded are dropped as well, or later documents of the emptied room
// would still carry them.
void GalleryData::AllDeleteGalleryItem() {
  _missing_item_list.clear();
  // The member is already empty when the first item is destroyed, so whatever that sets off
  // doesn't meet items that are half gone.
  for (const Ref<GalleryItem>& item : std::exchange(_gallery_item_list, {}))
    if (item) item->Destory();
}

Ref<GalleryItem> GalleryData::GetFindGalleryItem(int unique_id) const {
  const auto found = std::ranges::find_if(
      _gallery_item_list, [&](const Ref<GalleryItem>& item) { return item->_unique_id == unique_id; });
  return found == _gallery_item_list.end() ? nullptr : *found;
}

// Items without a row of their own are never counted.
int GalleryData::GetGalleryItemCount_forGalleryObjId(int gallery_obj_id) const {
  return static_cast<int>(std::ranges::count_if(_gallery_item_list, [&](const Ref<GalleryItem>& item) {
    return item->_m_gallery_obj_model && item->_m_gallery_obj_model->gallery_obj_id == gallery_obj_id;
  }));
}

int GalleryData::GetGalleryItemCount_forDiorama(const std::string& unique_name) const {
  return static_cast<int>(std::ranges::count_if(_gallery_item_list, [&](const Ref<GalleryItem>& item) {
    const Ref<GalleryItem_ZRDiorama> diorama = item.As<GalleryItem_ZRDiorama>();
    return diorama && diorama->_zr_diorama->GetUniqueName() == unique_name;
  }));
}

// ---- Questions --------------------------------------------------------------------------------

int GalleryData::GetCost(const ItemList& items) const {
  // The items are the caller's, but the parts and the room are the present ones. Items of 30 and
  // 20, a part of 10 and a room of 5 give 65. A part that is still loading adds nothing yet.
  int total = 0;
  for (const Ref<GalleryItem>& item : items) total += item->GetCost();
  for (const auto& part : _interior_obj_data_list) total += part->GetCost();
  if (const auto base = MDataMgr::Instance().GetMGalleryBaseModelMgr().Find(_gallery_base_id))
    total += base->cost;
  VekDbg::LogFormat("ABC Gallery Cost : {0}", {std::to_string(total)});
  return total;
}

// One single area has to hold the whole box: an item that lies across two adjoining areas fails. A
// part without an object lets everything pass, while a room without parts lets nothing pass.
bool GalleryData::IsLayerArea(const GalleryItem& item) const {
  return std::ranges::any_of(_interior_obj_data_list, [&](const InteriorObjData::Ptr& part) {
    if (!part->obj) return true;  // what stood on a floor that can't be loaded isn't lost with it
    return std::ranges::any_of(part->GetRayoutAreaList(), [&](const Ref<BoxCollider>& area) {
      return area && Util::IsBoxInsideBox(*area, *item._bouding_box_col);
    });
  });
}

// A room without items passes.
bool GalleryData::IsBoundingCheckOKAll() const {
  return std::ranges::all_of(_gallery_item_list,
                             [&](const Ref<GalleryItem>& item) { return item->IsBoundingCheckOK(*this); });
}

void GalleryData::UpdateUI_GalleryItemHitArea(Ref<GalleryItem> selected) {
  if (selected) selected->UpdateUI_AreaCheck(*this, selected);
  for (const Ref<GalleryItem>& item : _gallery_item_list)
    if (item != selected) item->UpdateUI_AreaCheck(*this, selected);
}

// The limits lie evenly around the origin: with 100, an x of 130 becomes 100 and -130 becomes
// -100. No component of the limit may be negative, as glm::clamp needs the lower bound first.
Vec3 GalleryData::GetLimitPositionForCamera(Vec3 position) const {
  return glm::clamp(position, -_camera_limit_point, _camera_limit_point);
}

// Each area is shrunk by the box's half size, and the point is clamped into what remains. With an
// area from -5 to 5 and a half size of 1, the middle can go from -4 to 4, so 7 becomes 4. A box
// that is too large gets the area's middle on that axis. Without areas the point comes back
// unchanged.
Vec3 GalleryData::GetNearestInside(Vec3 center, Vec3 half_size) const {
  std::vector<Vec3> places;
  for (const auto& part : _interior_obj_data_list)
    for (const Ref<BoxCollider>& area : part->GetRayoutAreaList()) {
      const Bounds space = area->WorldBounds();
      const Vec3 play = glm::max(space.extents - half_size, Vec3(0));
      places.push_back(glm::clamp(center, space.center - play, space.center + play));
    }
  const auto nearest =
      std::ranges::min_element(places, {}, [&](Vec3 place) { return glm::distance(place, center); });
  return nearest == places.end() ? center : *nearest;
}

}  // namespace tovrik
