/*
 * Keeps the user's icon and the default one as files in the data folder. GetDefaultUserIconSprite
 * reads the file that CreateDefaultUserIcon makes from a built-in image, so that has to run first
 * on a new device. The sprite is then shared from memory until it is released.
 */
#include "src/net/UserIcon.h"

#include "engine/assets/Resources.h"
#include "platform/Storage.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilPicture.h"
#include "src/net/UserProfile.h"

#include <filesystem>

namespace tovrik {

namespace {

// Takes the color times alpha / 255, the 127 rounding it to the nearest: 200 at alpha 128 gives
// 25727 / 255 = 100. Alpha 255 leaves the color unchanged.
uint8_t Multiply(uint8_t color, uint8_t alpha) {
  return static_cast<uint8_t>((color * alpha + 127) / 255);
}

}  // namespace

std::string UserIcon::GetUserIconURL(int user_id) {
  return IconURLPrefix + "/" + std::to_string(user_id);
}
std::string UserIcon::GetUserIconPath() {
  return VekPath::GetDataPath(IconFileName);
}
std::string UserIcon::GetDefaultUserIconPath() {
  return VekPath::GetDataPath(DefualtIconFileName);
}

std::shared_ptr<Sprite> UserIcon::GetDefaultUserIconSprite() {
  if (_defaultIconSprite) return _defaultIconSprite;
  // A failure isn't remembered, so the next call tries the file again.
  if (const auto texture = Util::LoadTexture(GetDefaultUserIconPath()))
    _defaultIconSprite = Sprite::Of(texture, Vec2(0));
  return _defaultIconSprite;
}

void UserIcon::ReleaseDefaultUserIconSprite() {
  _defaultIconSprite.reset();
}

void UserIcon::CreateDefaultUserIcon() {
  if (VekPath::FileExists(GetDefaultUserIconPath())) return;
  if (const auto texture = Resources::Load<Texture>("UI/Profile/cmn_user_icon"))
    platform::Storage::WriteFile(GetDefaultUserIconPath(), texture->EncodePng());
}

void UserIcon::SaveUserIconImage(const Texture& texture, int l, int t, int w, int h) {
  const auto icon = texture.Cut(l, t, w, h);
  if (const auto circle = Resources::Load<Texture>("Images/circleFullSizeAlpha")) {
    // Scaled to the size of the cut, the mask has one pixel for each of the icon's, and the two
    // are walked in step.
    const auto mask = circle->Scaled(w, h);
    auto cover = mask->Pixels().begin();
    for (Pixel& pixel : icon->EditPixels()) {
      const uint8_t alpha = (cover++)->a;
      // The colors are multiplied by the mask's alpha, which also replaces the photo's own.
      // Without the mask the icon stays square.
      pixel = {Multiply(pixel.r, alpha), Multiply(pixel.g, alpha), Multiply(pixel.b, alpha), alpha};
    }
  }
  if (!platform::Storage::WriteFile(GetUserIconPath(), icon->EncodePng()))
    throw std::runtime_error("the icon can't be saved");
}

void UserIcon::SaveUserIcon(const std::string& bytes) {
  platform::Storage::WriteFile(GetUserIconPath(), bytes);
}

void UserIcon::ResetUserIcon() {
  UserProfile::SetUserIconChangeFlag(true);  // first: killed in between, the app would never tell the server
  std::filesystem::remove(GetUserIconPath());
}

}  // namespace tovrik
