// A picture that cameras draw into.
#pragma once

#include "engine/graphics/GpuObject.h"
#include "engine/graphics/Texture.h"

#include <memory>

namespace engine {

class RenderTarget {
 public:
  // RGBA, with 24 bits of depth unless it is flat. A smooth one has several points for each pixel
  // (multisampling), and can only be copied from, at its size.
  enum class Kind { Deep, Flat, Smooth };
  RenderTarget(int width, int height, Kind kind = Kind::Deep);
  RenderTarget(const RenderTarget&) = delete;
  RenderTarget& operator=(const RenderTarget&) = delete;

  int Width() const { return _width; }
  int Height() const { return _height; }
  // Transparent while nothing was drawn.
  std::shared_ptr<Texture> ReadPixels() const;
  // Takes over colours and depths of one of the same size; colours also of a larger or smaller one, smoothly.
  void CopyFrom(const RenderTarget& other) const;
  // For drawing what was drawn, without a way through memory. Its colours are multiplied with their alpha.
  unsigned GpuTexture() const;
  unsigned GpuDepths() const;  // a texture too
  // Whoever asks for it may draw: that counts as a change.
  unsigned GpuFramebuffer() const;
  // Another one after each change, never one that another picture had.
  uint64_t Revision() const { return _revision; }
  void MarkChanged() const { _revision = NewRevision(); }

 private:
  int _width;
  int _height;
  Kind _kind;
  void Prepare() const;
  GpuObject MakeSurface(unsigned attachment, unsigned format, unsigned filter) const;
  mutable GpuObject _framebuffer;
  mutable GpuObject _color;
  mutable GpuObject _depth;
  mutable uint64_t _revision = NewRevision();
};

// Makes the target anew unless it has that size.
RenderTarget& Resize(std::shared_ptr<RenderTarget>& target, int width, int height);

}  // namespace engine
