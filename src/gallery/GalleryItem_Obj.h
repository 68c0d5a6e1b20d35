// What rooms are furnished with.
#pragma once

#include "src/content/ABMgr.h"
#include "src/gallery/GalleryItem.h"

namespace engine {
class Template;
}  // namespace engine

namespace tovrik {

class DecalImageScaller;

class GalleryItem_Obj : public GalleryItem {
 public:
  // None for a thing without a row or a model. `made` gets it before it is seen.
  using MadeAction = std::function<void(GalleryItem&)>;
  static TaskOf<Ref<GalleryItem_Obj>> Create_fromMGalleryObjModel(bool is_create_id, Row row,
                                                                  Ref<SceneObject> parent, MadeAction made);
  static GalleryItem_Obj& Create(const Template& model, Ref<SceneObject> parent, bool is_create_id);

  virtual void Startup(bool is_create_id) { StartupBase(ITEM_TYPE::OBJ, is_create_id); }

 private:
  // Held for the next of its kind, which would have to read them anew.
  std::shared_ptr<const ABMgr::Claim> _ab_handel;
  std::shared_ptr<const Template> _template;

  ENGINE_DESCRIBE(GalleryItem_Obj, GalleryItem)
};

// A frame that shows one of the user's photos.
class GalleryItem_Picture : public GalleryItem_Obj {
 public:
  static GalleryItem_Picture& Create(const Template& model, Ref<SceneObject> parent, bool is_create_id);

  void Startup(bool is_create_id) override;
  GalleryItemModel CreateGalleryItemModel() const override;
  void SetData_fromGalleryItemModel(const GalleryItemModel& entry,
                                    const std::string& exhibition_folder) override;

  // The photo of that name in the folder, read beside the frames; the one before stays until it is there.
  // Without a name, or when it can't be read, the frame is empty.
  void SetApplyPictureWorks(const std::string& folder);
  void SetApplyPictureWorks_PictureLocalPath(const std::string& folder, const std::string& name);
  void SetPictureWorks(std::shared_ptr<Texture> photo);
  void UnloadPictureWorks() { SetPictureWorks(nullptr); }

  std::optional<std::string> _picture_local_path;  // a name in the room's folder for photos; none: no photo

 private:
  Task LoadPhoto(std::string path);
  void ShowPhoto(std::shared_ptr<Texture> photo);

  std::shared_ptr<Texture> _tex;
  Ref<DecalImageScaller> _decal_image_scaller;  // none: the template has no place for photos
  TaskHandle _photo_load;

  ENGINE_DESCRIBE(GalleryItem_Picture, GalleryItem_Obj)
};

}  // namespace tovrik
