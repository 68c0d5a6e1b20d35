#include "engine/graphics/RenderTarget.h"

#include "engine/graphics/Gpu.h"

#include <GLES3/gl3.h>

namespace engine {

RenderTarget::RenderTarget(int width, int height)
    : _width(std::clamp(width, 1, Texture::LARGEST_SIDE)),
      _height(std::clamp(height, 1, Texture::LARGEST_SIDE)) {}

// At the first use: a target may be older than the renderer.
void RenderTarget::Prepare() const {
  if (_framebuffer || !Gpu::IsRunning()) return;
  _color = GpuObject(GpuObject::Kind::Texture);
  Gpu::EditTexture(_color.Name());
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, _width, _height);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  _depth = GpuObject(GpuObject::Kind::Renderbuffer);
  glBindRenderbuffer(GL_RENDERBUFFER, _depth.Name());
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, _width, _height);

  _framebuffer = GpuObject(GpuObject::Kind::Framebuffer);
  const Gpu::FramebufferScope scope(_framebuffer.Name(), _width, _height);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _color.Name(), 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _depth.Name());
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
    _framebuffer = {};
    throw std::runtime_error("the GPU has no room for a picture of " + std::to_string(_width) + " x " +
                             std::to_string(_height));
  }
  Gpu::Clear(Color{0, 0, 0, 0}, true);
}

unsigned RenderTarget::GpuTexture() const {
  Prepare();
  return _color.Name();
}

unsigned RenderTarget::GpuFramebuffer() const {
  Prepare();
  return _framebuffer.Name();
}

std::shared_ptr<Texture> RenderTarget::ReadPixels() const {
  auto picture = std::make_shared<Texture>(_width, _height, Pixel{0, 0, 0, 0});
  if (!Gpu::IsRunning()) return picture;
  const std::span<Pixel> pixels = picture->EditPixels();
  const Gpu::FramebufferScope scope(GpuFramebuffer(), _width, _height);
  glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  for (Pixel& pixel : pixels) {
    if (pixel.a == 255 || pixel.a == 0) continue;
    const auto divide = [&](uint8_t value) {
      return static_cast<uint8_t>(std::min(255, (value * 255 + pixel.a / 2) / pixel.a));
    };
    pixel = {divide(pixel.r), divide(pixel.g), divide(pixel.b), pixel.a};
  }
  return picture;
}

}  // namespace engine
