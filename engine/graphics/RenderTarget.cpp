/*
 * Owns the framebuffer that a camera draws into, together with its colours and depths. The GPU
 * objects are made at the first access, which lets a target exist without a running renderer; each
 * accessor therefore goes through Prepare. Asking for the framebuffer also gives the picture a new
 * revision. ReadPixels and CopyFrom build on that accessor, so they count as changes too.
 */
#include "engine/graphics/RenderTarget.h"

#include "engine/graphics/Gpu.h"

#include <GLES3/gl3.h>

namespace engine {

RenderTarget::RenderTarget(int width, int height, Kind kind)
    : _width(std::clamp(width, 1, Texture::LARGEST_SIDE)),
      _height(std::clamp(height, 1, Texture::LARGEST_SIDE)),
      _kind(kind) {}

// For the framebuffer in use.
GpuObject RenderTarget::MakeSurface(unsigned attachment, unsigned format, unsigned filter) const {
  // A renderbuffer can't be sampled by a shader, so a smooth picture has to be copied into another
  // target before anything shows it.
  if (_kind == Kind::Smooth) {
    constexpr GLint POINTS = 4;  // every context has them
    GpuObject surface(GpuObject::Kind::Renderbuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, surface.Name());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, POINTS, format, _width, _height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, surface.Name());
    return surface;
  }
  GpuObject texture(GpuObject::Kind::Texture);
  Gpu::EditTexture(texture.Name());
  glTexStorage2D(GL_TEXTURE_2D, 1, format, _width, _height);
  for (const GLenum scaling : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, scaling, static_cast<GLint>(filter));
  for (const GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, edge, GL_CLAMP_TO_EDGE);
  glFramebufferTexture2D(GL_FRAMEBUFFER, attachment, GL_TEXTURE_2D, texture.Name(), 0);
  return texture;
}

// At the first use: a target may be older than the renderer.
void RenderTarget::Prepare() const {
  if (_framebuffer || !Gpu::IsRunning()) return;
  _framebuffer = GpuObject(GpuObject::Kind::Framebuffer);
  const Gpu::FramebufferScope scope(_framebuffer.Name(), _width, _height);
  _color = MakeSurface(GL_COLOR_ATTACHMENT0, GL_RGBA8, GL_LINEAR);
  if (_kind != Kind::Flat) _depth = MakeSurface(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, GL_NEAREST);
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
    // Without this the next call would take the unfinished framebuffer for a ready one instead of
    // trying again.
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
  MarkChanged();
  return _framebuffer.Name();
}

void RenderTarget::CopyFrom(const RenderTarget& other) const {
  if (!Gpu::IsRunning()) return;
  const bool is_same_size = other._width == _width && other._height == _height;
  const Gpu::FramebufferScope scope(GpuFramebuffer(), _width, _height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, other.GpuFramebuffer());
  // Blitting depths demands equal sizes and no smoothing between pixels, and both sides must have
  // some.
  const bool has_depths = is_same_size && _kind != Kind::Flat && other._kind != Kind::Flat;
  glBlitFramebuffer(0, 0, other._width, other._height, 0, 0, _width, _height,
                    GL_COLOR_BUFFER_BIT | (has_depths ? GL_DEPTH_BUFFER_BIT : 0u),
                    is_same_size ? GL_NEAREST : GL_LINEAR);
  // Later reads in this scope should see this target and not the other.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, GpuFramebuffer());
}

std::shared_ptr<Texture> RenderTarget::ReadPixels() const {
  auto picture = std::make_shared<Texture>(_width, _height, Pixel{0, 0, 0, 0});
  if (!Gpu::IsRunning()) return picture;
  const std::span<Pixel> pixels = picture->EditPixels();
  const Gpu::FramebufferScope scope(GpuFramebuffer(), _width, _height);
  glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  for (Pixel& pixel : pixels) {
    // Undoes the multiplication with alpha. Opaque pixels need no change, and alpha 0 has no
    // colour left and would divide by zero.
    if (pixel.a == 255 || pixel.a == 0) continue;
    const auto divide = [&](uint8_t value) {
      // Half the divisor is added to round: 64 at alpha 128 gives (16320 + 64) / 128 = 128. The
      // limit catches colours brighter than their alpha allows.
      return static_cast<uint8_t>(std::min(255, (value * 255 + pixel.a / 2) / pixel.a));
    };
    pixel = {divide(pixel.r), divide(pixel.g), divide(pixel.b), pixel.a};
  }
  return picture;
}

// A new target is a deep one and starts empty. Whoever shares the former one keeps it, with its
// old size.
RenderTarget& Resize(std::shared_ptr<RenderTarget>& target, int width, int height) {
  if (!target || target->Width() != width || target->Height() != height)
    target = std::make_shared<RenderTarget>(width, height);
  return *target;
}

}  // namespace engine
