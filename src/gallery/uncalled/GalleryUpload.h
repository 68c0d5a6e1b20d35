// Shows an exhibition room as a picture and as a header for the web, and saves both to the device's album.
// No screen calls this.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"
#include "src/core/util/ObjActiveBackup.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

namespace tovrik {

class SimpleDialog;

// "UI/Gallery/GalleryUpload" on a layer, hidden.
class GalleryUpload : public Component {
 public:
  void Startup(Ref<Camera> camera, Action end_act);

  Ref<Button> _upload_btn;
  Ref<Image> _thumbnail_img;
  Ref<Image> _header_img;
  Ref<SimpleDialog> _confirmation_dialog;

 private:
  void ShootThumbnail();
  void ShootHeader();
  void Save();
  void StartConfirmationDialog(bool is_successful);
  void EndAct();

  std::shared_ptr<Texture> _thumbnail_texture;
  std::shared_ptr<Texture> _header_texture;
  Ref<Camera> _target_cam;
  ObjActiveBackup _footer_btn;
  Action _call_back_act;

  ENGINE_DESCRIBE(GalleryUpload, Component, _upload_btn, _thumbnail_img, _header_img, _confirmation_dialog)
};

}  // namespace tovrik
