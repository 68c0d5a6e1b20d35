// Reads pictures back from the GPU while it goes on drawing.
#pragma once

#include "engine/graphics/GpuObject.h"
#include "engine/graphics/RenderTarget.h"

#include <deque>

namespace engine {

class PixelReader {
 public:
  PixelReader() = default;
  ~PixelReader();
  PixelReader(const PixelReader&) = delete;
  PixelReader& operator=(const PixelReader&) = delete;

  // What the target shows now; it may be drawn into at once.
  void Begin(const RenderTarget& target);
  // The oldest of them, usually a frame or two later: none before it is there, unless it waits. Colours stay
  // multiplied with their alpha.
  std::optional<std::vector<Pixel>> Take(bool waits = false);
  bool IsEmpty() const { return _readings.empty(); }

 private:
  struct Reading {
    GpuObject buffer;
    void* done;  // the GPU's mark behind the copying
    size_t length;
  };
  std::deque<Reading> _readings;
  std::vector<GpuObject> _free;  // buffers for the next ones
};

}  // namespace engine
