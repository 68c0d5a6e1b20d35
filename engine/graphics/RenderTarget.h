// A picture that cameras draw into.
#pragma once

#include "engine/graphics/Texture.h"

#include <memory>

namespace engine {

class RenderTarget {
 public:
  // RGBA with 24 bits of depth.
  RenderTarget(int width, int height);
  ~RenderTarget();
  RenderTarget(const RenderTarget&) = delete;
  RenderTarget& operator=(const RenderTarget&) = delete;

  int Width() const { return _width; }
  int Height() const { return _height; }
  std::shared_ptr<Texture> ReadPixels() const;
  // For drawing what was drawn, without a way through memory.
  unsigned GpuTexture() const { return _color; }
  unsigned GpuFramebuffer() const { return _framebuffer; }

 private:
  int _width;
  int _height;
  unsigned _framebuffer = 0;
  unsigned _color = 0;
  unsigned _depth = 0;
};

}  // namespace engine
