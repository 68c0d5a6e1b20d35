/*
 * Reads, writes, scales and cuts textures. The functions that process a picture replace the
 * caller's pointer with the result, and a thumbnail is made by scaling first and then cutting out
 * the middle.
 */
#include "src/core/util/UtilPicture.h"

#include "engine/graphics/ForeignPicture.h"
#include "platform/Storage.h"
#include "src/core/SizeFitting.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilGeometry.h"

namespace tovrik::Util {

bool SaveToApp(const std::string& path, std::string_view bytes) {
  if (platform::Storage::WriteFile(path, bytes)) return true;
  VekDbg::Log("error message : " + path + " can't be written");
  return false;
}

bool SaveTextureToApp(const std::shared_ptr<Texture>& picture, const std::string& path, float ratio,
                      bool is_png) {
  // The format follows is_png alone; the ending of the path isn't looked at. JPEG keeps no
  // transparency.
  const auto scaled = ResizeTexture(picture, ratio);
  return SaveToApp(path, is_png ? scaled->EncodePng() : scaled->EncodeJpeg());
}

// The longer side is scaled and rounded first, the other one follows from it.
std::shared_ptr<Texture> ResizeTexture(const std::shared_ptr<Texture>& picture, float ratio) {
  const float width = static_cast<float>(picture->Width());
  const float height = static_cast<float>(picture->Height());
  // Both sides are at least 1, so a thin strip survives: 1000 x 2 at ratio 0.1 gives 100 and 0.2,
  // which rounds to 0 and becomes 1.
  const int longer = std::max(RoundHalfUp(std::max(width, height) * ratio), 1);
  const int shorter = std::max(
      RoundHalfUp(std::min(width, height) / std::max(width, height) * static_cast<float>(longer)), 1);
  return height < width ? picture->Scaled(longer, shorter) : picture->Scaled(shorter, longer);
}

void ProcessImageForThumbnail(std::shared_ptr<Texture>& picture, int clip_width, int clip_height) {
  const float shorter = static_cast<float>(std::min(picture->Width(), picture->Height()));
  picture = ResizeTexture(picture, RatioCalculation::LimitedCalculateInDefaultValue(
                                       RatioCalculation::DefaultType::W256H256, false, shorter, 1));
  // If either side is too small, both clip sizes are given up and the whole scaled picture stays:
  // 300 x 200 with a clip of 256 x 256 remains 300 x 200.
  if (picture->Width() < clip_width || picture->Height() < clip_height) {
    clip_width = picture->Width();
    clip_height = picture->Height();
  }
  // Half the picture less half the clip centres the cut: 341 x 256 with a clip of 256 x 256 starts
  // at 170 - 128 = 42 and at 0.
  ProcessClipImage(picture, clip_width, clip_height, picture->Width() / 2 - clip_width / 2,
                   picture->Height() / 2 - clip_height / 2);
}

void ProcessClipImage(std::shared_ptr<Texture>& picture, int clip_width, int clip_height, int start_x,
                      int start_y) {
  picture = picture->Cut(start_x, start_y, clip_width, clip_height);
}

std::shared_ptr<Texture> LoadTexture(const std::string& path) {
  return VekPath::FileExists(path) ? Texture::FromFile(path) : nullptr;
}

std::shared_ptr<Texture> DecodeForeignPicture(std::string_view bytes) {
  constexpr int LONGEST_SIDE = 1600;  // the app's own photos are smaller
  return engine::DecodeForeign(bytes, LONGEST_SIDE);
}

const std::shared_ptr<Sprite>& NullSprite() {
  // Made at the first call and shared by all callers from then on, so a change to it would show in
  // every view that uses it.
  static const auto sprite = Sprite::Of(std::make_shared<Texture>(1, 1, Pixel{0, 0, 0, 0}), Vec2(0));
  return sprite;
}

}  // namespace tovrik::Util
