/*
 * Loads a stamp's picture from its bundle and shows it on an Image. Create_fromMStampModel returns
 * the stamp at once, while a static coroutine loads the picture, sizes the image and runs the
 * action. GetSprite_fromMStampModel shares the loading but only hands the sprite over. For saving,
 * SetData_fromTransform reads a live object, whereas toModel copies the stamp's own fields.
 */
#include "src/figure/IStamp.h"

#include "engine/assets/Resources.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/ui/Image.h"
#include "src/content/ABMgr.h"
#include "src/content/ItemTables.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"

namespace tovrik {

namespace {

// The bundle stays open until the editor's page releases its category.
TaskOf<std::shared_ptr<Sprite>> LoadSprite(std::shared_ptr<const MStampModel> row) {
  const auto bundle =
      ABMgr::Instance().LoadABFile_Async(VekPath::GetABPath_Stamp(row->stamp_id), IStamp::CATEGORY);
  // The asset can be asked for only once the bundle is there.
  co_await bundle->WaitLoad();
  co_return bundle->LoadAsset<Sprite>(row->GetImagePath());
}

// The row and the action are taken by value, since both are needed again after the wait.
Task HandOverSprite(std::shared_ptr<const MStampModel> row,
                    std::function<void(std::shared_ptr<Sprite>)> action) {
  action(co_await LoadSprite(std::move(row)));
}

Task LoadStampSprite(Ref<Image> image, std::shared_ptr<const MStampModel> row, Action end_action) {
  const bool is_add = row->disp_type == MStampModel::DISP_TYPE::ADD;
  image->SetMaterial(Resources::Load<Material>(std::string("Common/SelectStamp/") +
                                               (is_add ? "Select_Stamp_mat_add" : "Select_Stamp_mat")));
  image->SetSprite(nullptr);
  image->SetEnabled(false);  // without a picture it would be a white box

  const auto sprite = co_await LoadSprite(row);
  // The image may have gone during the load. Then nothing is left to set up, and the action
  // doesn't run either.
  if (!image) co_return;
  // Without a sprite the image stays disabled, but its object is still placed and scaled and the
  // action still runs.
  if (sprite) {
    sprite->texture->SetSurface(Texture::Edge::Clamp, Texture::Edge::Clamp);  // also smooth when it is small
    image->OwnMaterial().Set("_Texture2D", sprite->texture);
    image->SetSprite(sprite);
    image->SizeToSprite();
    image->SetEnabled(true);
  }
  SceneObject& stamp = image->Owner();
  stamp.SetLocalPosition(Vec3(0));
  // The table holds percent: 50 becomes a scale of 0.5.
  const float scale = row->def_scale * 0.01f;
  stamp.SetLocalScale({scale, scale, 1});
  Run(end_action);
}

}  // namespace

void IStampModel::SetData_fromTransform(int id, const SceneObject& stamp, const Camera& camera) {
  stamp_id = id;
  // The position is taken on the screen, but scale and angle are relative to the stamp's parent,
  // so these two depend on where it hangs.
  pos = camera.WorldToScreen(stamp.Position());
  scale = stamp.LocalScale();
  rot_z = stamp.LocalEuler().z;
}

std::shared_ptr<IStamp> IStamp::Create_fromMStampModel(Ref<Image> image,
                                                       std::shared_ptr<const MStampModel> row,
                                                       Action end_action) {
  const auto stamp = std::make_shared<IStamp>();
  stamp->_m_stamp_model = row;
  stamp->_img = image;
  // The caller has the stamp before its picture is loaded; what needs the picture belongs in the
  // action.
  CoroutineHandler::StartStaticCoroutine(LoadStampSprite(image, row, std::move(end_action)));
  return stamp;
}

void IStamp::GetSprite_fromMStampModel(std::shared_ptr<const MStampModel> row,
                                       std::function<void(std::shared_ptr<Sprite>)> action) {
  CoroutineHandler::StartStaticCoroutine(HandOverSprite(row, std::move(action)));
}

Ref<SceneObject> IStamp::GetSceneObject() const {
  // An empty reference once the image is gone, so callers must test it.
  return _img ? Ref<SceneObject>(_img->Owner()) : Ref<SceneObject>();
}

void IStamp::SetSelect(bool is_select) {
  if (_img) _img->OwnMaterial().Set("Select", is_select ? 1 : 0);
}

IStampModel IStamp::toModel() const {
  return {.stamp_id = _stamp_id, .pos = Vec3(_pos, 0), .scale = Vec3(_scale, 0), .rot_z = _rot_z};
}

}  // namespace tovrik
