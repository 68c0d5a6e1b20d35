#include "engine/graphics/RenderTarget.h"

#include "engine/graphics/Gpu.h"

#include <GLES3/gl3.h>

namespace engine {

RenderTarget::RenderTarget(int width, int height)
    : _width(std::clamp(width, 1, Texture::LARGEST_SIDE)),
      _height(std::clamp(height, 1, Texture::LARGEST_SIDE)) {}

GpuObject RenderTarget::MakeTexture(unsigned format, unsigned filter) const {
  GpuObject texture(GpuObject::Kind::Texture);
  Gpu::EditTexture(texture.Name());
  glTexStorage2D(GL_TEXTURE_2D, 1, format, _width, _height);
  for (const GLenum scaling : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, scaling, static_cast<GLint>(filter));
  for (const GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, edge, GL_CLAMP_TO_EDGE);
  return texture;
}

// At the first use: a target may be older than the renderer.
void RenderTarget::Prepare() const {
  if (_framebuffer || !Gpu::IsRunning()) return;
  _color = MakeTexture(GL_RGBA8, GL_LINEAR);
  _depth = MakeTexture(GL_DEPTH_COMPONENT24, GL_NEAREST);
  _framebuffer = GpuObject(GpuObject::Kind::Framebuffer);
  const Gpu::FramebufferScope scope(_framebuffer.Name(), _width, _height);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _color.Name(), 0);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _depth.Name(), 0);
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

unsigned RenderTarget::GpuDepths() const {
  Prepare();
  return _depth.Name();
}

unsigned RenderTarget::GpuFramebuffer() const {
  Prepare();
  return _framebuffer.Name();
}

void RenderTarget::CopyFrom(const RenderTarget& other) const {
  if (!Gpu::IsRunning()) return;
  const bool is_same_size = other._width == _width && other._height == _height;
  const Gpu::FramebufferScope scope(GpuFramebuffer(), _width, _height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, other.GpuFramebuffer());
  glBlitFramebuffer(0, 0, other._width, other._height, 0, 0, _width, _height,
                    GL_COLOR_BUFFER_BIT | (is_same_size ? GL_DEPTH_BUFFER_BIT : 0u),
                    is_same_size ? GL_NEAREST : GL_LINEAR);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, GpuFramebuffer());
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
