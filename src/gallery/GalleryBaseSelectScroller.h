// The rooms that one can begin with.
#pragma once

#include "src/browse/ItemSelectScroller.h"

namespace tovrik {

struct MGalleryBaseModel;

struct GalleryBaseSelectScrollerData : ItemSelectScrollerData {
  std::shared_ptr<const MGalleryBaseModel> m_gallery_base_model;
};

// "NotPossessed" covers a cell whose room the user hasn't got. Only the others can be tapped.
class GalleryBaseSelectScroller : public ItemSelectScroller {
 public:
  static Rows CreateRows();

  void UpdateItemView(int index, SceneObject& view) override;
  void OnItemObjClicked(SceneObject& view, const std::string& key) override;

 private:
  ENGINE_DESCRIBE(GalleryBaseSelectScroller, ItemSelectScroller)
};

}  // namespace tovrik
