/*
 * Copies the middle of a picture into a target on the GPU, cropped to a given shape and scaled to
 * fit.
 */
#include "engine/graphics/FilmedPicture.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Gpu.h"

#include <GLES3/gl3.h>

#include <cmath>

namespace engine {

ENGINE_COMPONENT(FilmedPicture)

void FilmedPicture::CopyMiddle(const RenderTarget& picture, float shape, const RenderTarget& target) {
  if (!Gpu::IsRunning()) return;
  const auto width = static_cast<float>(picture.Width()), height = static_cast<float>(picture.Height());
  // Of 1920 by 1080, shape 1 keeps 1080 columns: left is 420 and bottom 0.
  const int left = static_cast<int>(std::lround((width - std::min(width, height * shape)) / 2));
  const int bottom = static_cast<int>(std::lround((height - std::min(height, width / shape)) / 2));
  const unsigned from = picture.GpuFramebuffer();
  const Gpu::FramebufferScope scope(target.GpuFramebuffer(), target.Width(), target.Height());
  // Only reading moves to the picture; drawing stays with the target.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  glBlitFramebuffer(left, bottom, picture.Width() - left, picture.Height() - bottom, 0, 0, target.Width(),
                    target.Height(), GL_COLOR_BUFFER_BIT, GL_LINEAR);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target.GpuFramebuffer());
}

}  // namespace engine
