// Pictures in files of the app, and their sizes.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

namespace tovrik::Util {

using engine::Sprite;
using engine::Texture;

std::shared_ptr<Texture> LoadTexture(const std::string& path);  // none without a file
// What others have made, no larger than screens show it: dozens of them are held at a time. Throws as
// engine::DecodeForeign does.
std::shared_ptr<Texture> DecodeForeignPicture(std::string_view bytes);
const std::shared_ptr<Sprite>& NullSprite();  // for views without a picture
// False, with a log line, when the file can't be written.
bool SaveToApp(const std::string& path, std::string_view bytes);
bool SaveTextureToApp(const std::shared_ptr<Texture>& picture, const std::string& path, float ratio,
                      bool is_png);

std::shared_ptr<Texture> ResizeTexture(const std::shared_ptr<Texture>& picture, float ratio);
// Scaled so that the shorter side fits a thumbnail, and the middle of that.
void ProcessImageForThumbnail(std::shared_ptr<Texture>& picture, int clip_width, int clip_height);
void ProcessClipImage(std::shared_ptr<Texture>& picture, int clip_width, int clip_height, int start_x,
                      int start_y);

}  // namespace tovrik::Util
