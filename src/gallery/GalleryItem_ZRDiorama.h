// One of the user's dioramas, placed in a room.
#pragma once

#include "src/gallery/GalleryItem.h"

namespace tovrik {

class GalleryItem_ZRDiorama : public GalleryItem {
 public:
  // An empty frame, in which the diorama is built. It looks the other way than in the editor.
  static GalleryItem_ZRDiorama& Create_ZRDioaramFrame(Ref<SceneObject> parent);
  // Builds it and starts the item. Whoever runs it must outlive the item: it also cleans up when that goes
  // meanwhile.
  static Task Build(Ref<GalleryItem_ZRDiorama> item, ZRDiorama::ModelPtr model, bool is_create_id);
  // The room keeps the whole document: whatever becomes of the diorama's own slot, it stays as it is here.
  void Startup(ZRDiorama::Ptr diorama, ZRDiorama::ModelPtr model, bool is_create_id);
  // Measures the boxes anew.
  void ApllyBoundingBox();

  int GetCost() const override { return _cost; }
  GalleryItemModel CreateGalleryItemModel() const override;

  ZRDiorama::Ptr _zr_diorama;  // none until it is built
  bool IsWhole() const { return _zr_diorama && _zr_diorama->_unloadable_num == 0; }
  const ZRDiorama::ModelPtr& GetModel() const { return _model; }

  // ---- No screen calls these ----
  // A box moved and sized by a matrix, for one that doesn't turn it.
  static Bounds TransformBounds(const Bounds& box, const Mat4& matrix);
  static Bounds TransformBounds(const Bounds& box, const SceneObject& object) {
    return TransformBounds(box, object.LocalToWorld());
  }

 private:
  ZRDiorama::ModelPtr _model;
  int _cost = 0;

  ENGINE_DESCRIBE(GalleryItem_ZRDiorama, GalleryItem)
};

}  // namespace tovrik
