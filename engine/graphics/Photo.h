// Photos of what cameras see.
#pragma once

#include "engine/core/Task.h"
#include "engine/graphics/Camera.h"

#include <memory>

namespace engine {

// Twice as large and shrunk on the GPU, which smooths the edges.
void DrawSmoothly(Camera& camera, const RenderTarget& target);
// The same for who takes many of one size, and keeps for them what is drawn large.
void DrawSmoothly(Camera& camera, const RenderTarget& target, std::shared_ptr<RenderTarget>& large);
// Transparent where the camera's background is.
std::shared_ptr<Texture> TakePhoto(Camera& camera, int width, int height);

// The bytes of a picture file, made on another thread while frames go on. Nobody may change the picture
// meanwhile.
TaskOf<std::string> EncodePngLater(std::shared_ptr<const Texture> picture);
TaskOf<std::string> EncodeJpegLater(std::shared_ptr<const Texture> picture, int quality = 75);

}  // namespace engine
