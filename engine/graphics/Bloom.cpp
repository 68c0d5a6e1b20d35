/*
 * Draws a glow through four shrinking pictures: the bright parts go into the first, are softened
 * down to the smallest, and are added back up to the first, which is then joined into the current
 * target.
 */
#include "engine/graphics/Bloom.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Gpu.h"

namespace engine {

ENGINE_COMPONENT(Bloom)

void Bloom::Draw(const View& view, const RenderTarget& world) {
  if (_intensity <= 0) return;
  const auto fill = [&](const RenderTarget& target, const char* shader, const RenderTarget& from) {
    const Gpu::FramebufferScope scope(target.GpuFramebuffer(), target.Width(), target.Height());
    Fill(view, Using(shader), from);
  };
  // Halved once here and again before each use: a world 800 wide gives steps of 200, 100, 50 and
  // 25.
  int width = world.Width() / 2, height = world.Height() / 2;
  for (std::shared_ptr<RenderTarget>& step : _steps)
    Resize(step, std::max(width /= 2, 1), std::max(height /= 2, 1));

  Gpu::Use(Using("BloomBright"), view);
  Gpu::Set("_threshold", _threshold);
  fill(*_steps.front(), "BloomBright", world);
  for (size_t i = 1; i < _steps.size(); ++i) fill(*_steps[i], "BloomSoften", *_steps[i - 1]);
  for (size_t i = _steps.size() - 1; i > 0; --i) fill(*_steps[i - 1], "BloomAdd", *_steps[i]);

  Gpu::Use(Using("BloomJoin"), view);
  Gpu::Set("_intensity", _intensity);
  Fill(view, Using("BloomJoin"), *_steps.front());
}

}  // namespace engine
