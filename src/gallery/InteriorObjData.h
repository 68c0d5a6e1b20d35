// A part of a room itself: its walls, floor or ceiling, or what is set into them.
#pragma once

#include "engine/graphics/Material.h"
#include "engine/physics/Collider.h"
#include "src/content/ABMgr.h"
#include "src/content/GalleryTables.h"
#include "src/works/GalleryDataModel.h"

namespace engine {
class Template;
}  // namespace engine

namespace tovrik {

class InteriorObjData {
 public:
  using Ptr = std::shared_ptr<InteriorObjData>;
  using Row = MGalleryObjModelMgr::RowPtr;
  static constexpr const char* CATEGORY = "GalleryInterior";  // of its bundles

  static Ptr Create_fromMGalleryModel(Row row);
  ~InteriorObjData() { Unload(); }

  // Ends without an object when its model can't be loaded.
  static Task LoadInteriorParts_IEnumerator(Ptr part, Ref<SceneObject> parent);
  void SetupGameGameObject(SceneObject& part);
  void Unload();

  GalleryParam::GalleryObjType gallery_obj_type() const;
  int gallery_obj_id() const { return m_gallery_obj_model ? m_gallery_obj_model->gallery_obj_id : -1; }
  int GetCost() const { return m_gallery_obj_model ? m_gallery_obj_model->cost : 0; }

  // Where things may be placed.
  const std::vector<Ref<BoxCollider>>& GetRayoutAreaList() const { return _layout_area_box_col_list; }
  void SetVisible_LayoutArea(bool is_visible);

  InteriorObjSaveData CreateInteriorObjSaveData() const { return {gallery_obj_type(), gallery_obj_id()}; }
  bool IsValEqual(const InteriorObjSaveData& entry) const;

  Ref<SceneObject> obj;
  Row m_gallery_obj_model;

 private:
  ABMgr::HandlePtr ab_handle;
  std::shared_ptr<const Template> _template;  // kept for the next of its kind
  std::vector<Ref<BoxCollider>> _layout_area_box_col_list;
  std::vector<Ref<SceneObject>> _layout_area_mesh_obj_list;  // one for each area
};

}  // namespace tovrik
