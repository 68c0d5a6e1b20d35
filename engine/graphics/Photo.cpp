#include "engine/graphics/Photo.h"

#include "engine/core/Work.h"
#include "engine/graphics/Renderer.h"

namespace engine {

namespace {

constexpr int SMOOTHNESS = 2;  // pixels drawn for each one kept, across and down

}  // namespace

void DrawSmoothly(Camera& camera, const RenderTarget& target) {
  std::shared_ptr<RenderTarget> large;
  DrawSmoothly(camera, target, large);
}

void DrawSmoothly(Camera& camera, const RenderTarget& target, std::shared_ptr<RenderTarget>& large) {
  // Smaller than asked for where the GPU has no such room.
  Resize(large, target.Width() * SMOOTHNESS, target.Height() * SMOOTHNESS);
  Renderer::Draw(camera, large.get());
  target.CopyFrom(*large);
}

std::shared_ptr<Texture> TakePhoto(Camera& camera, int width, int height) {
  const RenderTarget photo(width, height);
  DrawSmoothly(camera, photo);
  return photo.ReadPixels();
}

TaskOf<std::string> EncodePngLater(std::shared_ptr<const Texture> picture) {
  picture->Pixels();  // must be there before others read them
  return Work([picture = std::move(picture)] { return picture->EncodePng(); });
}

TaskOf<std::string> EncodeJpegLater(std::shared_ptr<const Texture> picture, int quality) {
  picture->Pixels();
  return Work([picture = std::move(picture), quality] { return picture->EncodeJpeg(quality); });
}

}  // namespace engine
