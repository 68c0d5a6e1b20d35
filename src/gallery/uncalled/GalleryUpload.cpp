/*
 * Takes two pictures with the given camera, shows them, and saves them to the device on a tap.
 * Startup takes both before the sheet is shown; Save then works from the stored textures without
 * shooting again. A dialog reports the result, and EndAct closes the sheet after success or on the
 * back button.
 */
#include "src/gallery/uncalled/GalleryUpload.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilPicture.h"
#include "src/figure/Screenshot.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

#include <filesystem>

namespace tovrik {

ENGINE_COMPONENT(GalleryUpload)

namespace {

std::shared_ptr<Texture> Shoot(Camera& camera, int width, int height) {
  // White stands in for a failed shot, so later steps have a texture with a size to divide by.
  const auto picture = Screenshot::GetTextureForTargetCamera(camera, width, height);
  return picture ? picture : Texture::White();
}

void ShowPicture(Ref<Image> image, const std::shared_ptr<Texture>& picture) {
  image->SetSprite(Sprite::Of(picture));
  image->Get<AspectFitter>()->SetRatio(static_cast<float>(picture->Width()) /
                                       static_cast<float>(picture->Height()));
}

}  // namespace

void GalleryUpload::Startup(Ref<Camera> camera, Action end_act) {
  _target_cam = camera;
  _call_back_act = std::move(end_act);
  Util::SetButtonAct(_upload_btn, [this] { Save(); });
  Footer& footer = *VekApp::Instance().Footer();
  _footer_btn.AddBackupAndSetActive(footer.GetBackBtnObj(), true);  // who furnishes a room has none
  ShootThumbnail();
  ShootHeader();
  Owner().SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { EndAct(); }, Owner());
}

void GalleryUpload::ShootThumbnail() {
  const Vec2 screen = Renderer::ScreenSize();
  _thumbnail_texture = Shoot(*_target_cam, static_cast<int>(screen.x), static_cast<int>(screen.y));
  ShowPicture(_thumbnail_img, _thumbnail_texture);
}

// Lying, and of that the lower middle.
void GalleryUpload::ShootHeader() {
  const Vec2 screen = Renderer::ScreenSize();
  // Width and height are swapped. On a screen of 1080 by 1920 the shot is 1920 by 1080, and the
  // clip keeps 960 by 540, starting 480 from the side.
  const int width = static_cast<int>(screen.y), height = static_cast<int>(screen.x);
  _header_texture = Shoot(*_target_cam, width, height);
  Util::ProcessClipImage(_header_texture, width / 2, height / 2, width / 4, 0);
  ShowPicture(_header_img, _header_texture);
}

void GalleryUpload::Save() {
  const std::string name =
      std::filesystem::path(Screenshot::GetPhotographingFilePath(Screenshot::CreatePhotoName(), false))
          .stem()
          .string();
  // The callbacks hold their own header and Ref, since EndAct may drop the textures or the object
  // may go before saving is done.
  const auto header = _header_texture;
  const Ref<GalleryUpload> self = this;
  VekApp::SaveTextureToDevice(_thumbnail_texture, name + "_thumb", false, [=](bool is_thumbnail_saved) {
    // The header is saved after the thumbnail, even if that failed; success needs both.
    VekApp::SaveTextureToDevice(header, name + "_header", false, [=](bool is_header_saved) {
      if (self) self->StartConfirmationDialog(is_thumbnail_saved && is_header_saved);
    });
  });
}

void GalleryUpload::StartConfirmationDialog(bool is_successful) {
  _confirmation_dialog->OpenDialog(
      "", GetTextData(is_successful ? "gallery_upload_success" : "gallery_upload_failure")->text,
      [this, is_successful] {
        // After a failure the sheet stays open with its pictures, so the user can tap again.
        if (is_successful) EndAct();
      });
}

void GalleryUpload::EndAct() {
  _thumbnail_texture = _header_texture = nullptr;
  _footer_btn.Restore();
  // Taken out of the member first, so a second EndAct doesn't run it again.
  Run(std::exchange(_call_back_act, {}));
  Owner().SetActive(false);
}

}  // namespace tovrik
