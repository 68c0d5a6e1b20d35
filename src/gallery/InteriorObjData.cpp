/*
 * Loads the model of one part of a room, places it under a parent and removes it again. The row
 * names the bundle; SetupGameGameObject then records the object and gives each layout area a
 * visible mesh. Unload undoes all of it and also runs from the destructor.
 */
#include "src/gallery/InteriorObjData.h"

#include "engine/assets/Resources.h"
#include "engine/core/Template.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "src/core/BuildingTime.h"
#include "src/core/VekPath.h"

namespace tovrik {

InteriorObjData::Ptr InteriorObjData::Create_fromMGalleryModel(Row row) {
  const auto part = std::make_shared<InteriorObjData>();
  part->m_gallery_obj_model = std::move(row);
  return part;
}

Task InteriorObjData::LoadInteriorParts_IEnumerator(Ptr part, Ref<SceneObject> parent) {
  if (!part->m_gallery_obj_model) co_return;
  const std::string name = part->m_gallery_obj_model->model_name;
  const bool has_parent = static_cast<bool>(parent);
  part->ab_handle =
      ABMgr::Instance().LoadABFile_Async(VekPath::GetVekAssetsPath("GalleryInterior/" + name), CATEGORY);
  // Unload may clear the handle while this waits, so a null handle ends the wait too. The
  // coroutine's own copy of the pointer keeps the part alive.
  co_await Until{[&part] { return !part->ab_handle || part->ab_handle->IsLoadEnd(); }};
  co_await Until{[] { return BuildingTime::IsLeft(); }};
  // has_parent was noted at the start because a destroyed parent leaves an empty Ref, which would
  // look the same as no parent given.
  if (!part->ab_handle || (has_parent && !parent)) co_return;  // it was taken out meanwhile
  const BuildingTime building;
  part->_template = part->ab_handle->LoadAsset<Template>(name + ".prefab", nullptr, true);
  if (!part->_template) co_return;
  SceneObject& object = part->_template->Instantiate(parent);
  object.SetName(name);
  object.SetLocalPosition(Vec3(0));
  part->SetupGameGameObject(object);
}

void InteriorObjData::SetupGameGameObject(SceneObject& part) {
  obj = part;
  const Ref<SceneObject> areas = part.Find("Collider/LayoutArea");
  if (!areas) return;
  // Setting up a second time would otherwise add to the old areas.
  _layout_area_box_col_list.clear();
  _layout_area_mesh_obj_list.clear();
  for (BoxCollider* area : areas->GetAll<BoxCollider>()) {
    _layout_area_box_col_list.emplace_back(area);
    SceneObject& mesh = areas->AddChild("Mesh_LayoutArea");
    mesh.SetLocalPosition(area->Center());
    mesh.SetLocalScale(area->Size());
    mesh.Add<PaintedLight>();  // it throws no shadow
    auto& renderer = mesh.Add<MeshRenderer>();
    renderer._mesh = Mesh::BuiltIn("cube");
    renderer.SetMaterials({Resources::Load<Material>("Gallery/Unlit_Area_mat")});
    _layout_area_mesh_obj_list.emplace_back(mesh);
  }
}

// Can be called twice: each step clears what it released, so the destructor then finds nothing
// left to do. The row stays, so type, id and cost can still be asked.
void InteriorObjData::Unload() {
  if (obj) std::exchange(obj, nullptr)->Destroy();
  _layout_area_box_col_list.clear();
  _layout_area_mesh_obj_list.clear();
  _template = nullptr;
  if (ab_handle && ab_handle->GetCnt() > 0) ab_handle->Unload();  // else all were released by force
  ab_handle = nullptr;
}

GalleryParam::GalleryObjType InteriorObjData::gallery_obj_type() const {
  return m_gallery_obj_model ? m_gallery_obj_model->gallery_obj_type : GalleryParam::GalleryObjType::None;
}

void InteriorObjData::SetVisible_LayoutArea(bool is_visible) {
  for (const Ref<SceneObject>& mesh : _layout_area_mesh_obj_list)
    if (mesh) mesh->SetActive(is_visible);
}

// Without a row, type None and id -1 are compared, the same pair that CreateInteriorObjSaveData
// writes.
bool InteriorObjData::IsValEqual(const InteriorObjSaveData& entry) const {
  return entry.gallery_obj_type == gallery_obj_type() && entry.gallery_obj_id == gallery_obj_id();
}

}  // namespace tovrik
