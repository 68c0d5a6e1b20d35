/*
 * Builds a room's things from templates in asset bundles, and keeps the user's photo in those that
 * are frames. Creation waits for the bundle and for building time, instantiates the template with
 * one of two components, starts it and hands it to the caller's callback. For a frame, a file name
 * from the document or a setter is read by a task, and the texture ends in one method that gives
 * it to the decal's material. A new request stops the load before it, so a late photo can't
 * replace a newer one.
 */
#include "src/gallery/GalleryItem_Obj.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Template.h"
#include "src/core/BuildingTime.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/gallery/DecalImageScaller.h"
#include "src/social/PictureFile.h"

namespace tovrik {

ENGINE_COMPONENT(GalleryItem_Obj)
ENGINE_COMPONENT(GalleryItem_Picture)

TaskOf<Ref<GalleryItem_Obj>> GalleryItem_Obj::Create_fromMGalleryObjModel(bool is_create_id, Row row,
                                                                          Ref<SceneObject> parent,
                                                                          MadeAction made) {
  if (!row || row->model_name.empty()) co_return nullptr;
  const auto bundle = std::make_shared<const ABMgr::Claim>(VekPath::GetABPath_GalleryItem(row->model_name));
  co_await Until{[&bundle] { return (*bundle)->IsLoadEnd(); }};
  co_await Until{[] { return BuildingTime::IsLeft(); }};
  const BuildingTime building;
  // The parent is tested after both waits, as it may be gone by then. From here to the end nothing
  // waits, so no other task meets a half-made item.
  const auto model = (*bundle)->LoadAsset<Template>(row->model_name + ".prefab", nullptr, true);
  if (!model || !parent) co_return nullptr;
  const bool is_frame = row->IsInfoParam({"WORKS_FRAME"});
  GalleryItem_Obj& item = is_frame ? GalleryItem_Picture::Create(*model, parent, is_create_id)
                                   : Create(*model, parent, is_create_id);
  // The item takes its own hold on bundle and template, since the local ones go when this task
  // ends. The row, too, is set before the callback runs, so that it finds the thing complete.
  item._ab_handel = bundle;
  item._template = model;
  item._m_gallery_obj_model = row;
  made(item);
  co_return Ref(item);
}

GalleryItem_Obj& GalleryItem_Obj::Create(const Template& model, Ref<SceneObject> parent, bool is_create_id) {
  auto& item = model.Instantiate(parent).Add<GalleryItem_Obj>();
  item.Startup(is_create_id);
  return item;
}

// ---- Frames -----------------------------------------------------------------------------------

namespace {

// The first of that name, depth first.
Ref<SceneObject> FindChildrenFromName(const std::string& name, const SceneObject& object) {
  // A child's whole branch is searched before its next sibling: with children A and X, where A has
  // an X below it, the one below A is found. The starting object's own name isn't looked at.
  for (const Ref<SceneObject> child : object.Children()) {
    if (child->Name() == name) return child;
    if (const Ref<SceneObject> found = FindChildrenFromName(name, *child)) return found;
  }
  return nullptr;
}

}  // namespace

GalleryItem_Picture& GalleryItem_Picture::Create(const Template& model, Ref<SceneObject> parent,
                                                 bool is_create_id) {
  auto& item = model.Instantiate(parent).Add<GalleryItem_Picture>();
  item.Startup(is_create_id);
  return item;
}

void GalleryItem_Picture::Startup(bool is_create_id) {
  GalleryItem_Obj::Startup(is_create_id);
  const Ref<SceneObject> image = FindChildrenFromName("Decal_Image", Owner());
  if (!image) return;
  _decal_image_scaller = image->GetOrAdd<DecalImageScaller>();
  _decal_image_scaller->Init();
  // The material is a copy for this frame alone; with the loaded one, setting a photo here would
  // change the other frames as well.
  _decal_image_scaller->SetMaterial(
      Resources::Load<Material>("Common/Decal/CustomDecal03")->Copy("CustomDecal03"));
}

GalleryItemModel GalleryItem_Picture::CreateGalleryItemModel() const {
  GalleryItemModel entry = GalleryItem_Obj::CreateGalleryItemModel();
  entry.picture_local_path = _picture_local_path;
  return entry;
}

void GalleryItem_Picture::SetData_fromGalleryItemModel(const GalleryItemModel& entry,
                                                       const std::string& exhibition_folder) {
  GalleryItem_Obj::SetData_fromGalleryItemModel(entry, exhibition_folder);
  // The same name again keeps the texture and reads nothing.
  if (entry.picture_local_path == _picture_local_path) return;
  _picture_local_path = entry.picture_local_path;
  SetApplyPictureWorks(exhibition_folder);
}

void GalleryItem_Picture::SetApplyPictureWorks(const std::string& folder) {
  // Stopped before the name is looked at, so that an earlier photo can't arrive in a frame that
  // has just been emptied.
  _photo_load.Stop();
  const std::string name = _picture_local_path.value_or("");
  if (!VekPath::IsPlainFileName(name)) return UnloadPictureWorks();  // another user's words, perhaps
  _photo_load = StartTask(LoadPhoto(folder + name));
}

void GalleryItem_Picture::SetApplyPictureWorks_PictureLocalPath(const std::string& folder,
                                                                const std::string& name) {
  _picture_local_path = name;
  SetApplyPictureWorks(folder);
}

Task GalleryItem_Picture::LoadPhoto(std::string path) {
  const std::shared_ptr<Texture> photo = co_await ReadPictureFile(path);
  if (!photo) VekDbg::Log("A frame's photo can't be read: " + path);
  // Not by SetPictureWorks: that stops _photo_load, which is the very task that runs here.
  ShowPhoto(photo);
}

void GalleryItem_Picture::SetPictureWorks(std::shared_ptr<Texture> photo) {
  _photo_load.Stop();
  ShowPhoto(std::move(photo));
}

void GalleryItem_Picture::ShowPhoto(std::shared_ptr<Texture> photo) {
  // Clamped, so that filtering at one edge doesn't mix in the colour of the opposite one. Null is
  // allowed and empties the frame.
  if (photo) photo->SetSurface(Texture::Edge::Clamp, Texture::Edge::Clamp);
  _tex = std::move(photo);
  if (_decal_image_scaller) _decal_image_scaller->SetMaterialTex(_tex);
}

}  // namespace tovrik
