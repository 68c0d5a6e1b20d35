/*
 * Runs full-screen passes over the world's picture, and builds depth of field from them. Fill
 * draws one picture over the whole current target, with a material that Using keeps for each
 * shader. Depth of field measures softness into a small picture, softens that in two passes
 * between two targets, and joins the result with the sharp world in the target that was current
 * when Draw began.
 */
#include "engine/graphics/CameraEffect.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/WorldDrawing.h"

#include <limits>

namespace engine {

ENGINE_COMPONENT_BASE(CameraEffect)
ENGINE_COMPONENT(DepthOfField)

namespace {

constexpr float FILM_HEIGHT = 0.024f;  // metres
// Pixels of the small picture, however large the whole one is: in a larger one the points that softening
// takes would lie apart, and show as stripes. A photo can wait for more of them.
constexpr int LARGEST_HEIGHT = 480;
constexpr int POINTS = 28, POINTS_IN_PHOTOS = 96;

}  // namespace

const Material& CameraEffect::Using(const char* shader) {
  // A map's entries stay where they are when others are added, so the references handed out remain
  // valid.
  static auto& materials = *new std::map<std::string, Material>;
  return materials.try_emplace(shader, Shader::Find(shader)).first->second;
}

void CameraEffect::Fill(const View& view, const Material& material, const RenderTarget& picture) {
  View flat = view;  // corners are given as the GPU takes them
  flat.view = flat.projection = Mat4(1);
  constexpr Pixel WHITE;
  const std::array<FlatVertex, 4> corners{{{{-1, -1, 0}, {0, 0}, WHITE, {0, 0}},
                                           {{1, -1, 0}, {1, 0}, WHITE, {1, 0}},
                                           {{1, 1, 0}, {1, 1}, WHITE, {1, 1}},
                                           {{-1, 1, 0}, {0, 1}, WHITE, {0, 1}}}};
  // This pointer owns nothing: it only lends the picture for the draw call below, so the caller
  // has to keep the picture alive until then.
  const std::shared_ptr<Texture> texture =
      Texture::Of(std::shared_ptr<const RenderTarget>(std::shared_ptr<void>(), &picture));
  Renderer::DrawFlat(flat, corners, std::array<uint16_t, 6>{0, 1, 2, 0, 2, 3}, material, texture.get());
}

float DepthOfField::SoftnessAt(float distance) const {
  const float lens = std::max(_focal_length, 1.0f) / 1000;
  // Keeps the focus at least 1% beyond the focal length, so that the divisor below stays above
  // zero.
  const float focus = std::max(_focus_distance, lens * 1.01f);
  // The share that a point infinitely far away gets. With 50 mm, f-number 5.6 and focus at 10 it
  // is 0.0025 / (5.6 * 9.95) / 0.024, about 0.0019. At distance 5 the factor below is 1 - 10 / 5 =
  // -1, hence the same softness with a minus.
  const float far_behind = lens * lens / (std::max(_aperture, 0.1f) * (focus - lens)) / FILM_HEIGHT;
  return far_behind * (1 - focus / distance);
}

// A small picture that also knows how soft each point is, that picture softened twice, and both put together.
void DepthOfField::Draw(const View& view, const RenderTarget& world) {
  const Camera& camera = *view.camera;
  // A quarter of the height within the limit: 1080 gives 270, while 2160 would give 540 and gets
  // 480.
  const int height = std::clamp(world.Height() / 4, 1, LARGEST_HEIGHT);
  Resize(_small, std::max(world.Width() * height / world.Height(), 1), height);
  Resize(_soft, _small->Width(), _small->Height());
  {
    // This has to come before the passes that read the world's depths as a texture.
    const Gpu::FramebufferScope scope(world.GpuFramebuffer(), world.Width(), world.Height());
    DrawSeeThroughDepths(view);
  }

  // At infinity the focus no longer counts, which leaves just the factor that the shaders need.
  const float far_behind = SoftnessAt(std::numeric_limits<float>::infinity());
  const auto use_depths = [&](const Material& material) {
    Gpu::Use(material, view);
    Gpu::SetTexture("_depths", world.GpuDepths());
    Gpu::Set("_lens", std::array{Vec4(_focus_distance, far_behind, camera._near, camera._far)});
    Gpu::Set("_is_orthographic", camera._orthographic ? 1 : 0);
  };
  {
    const Gpu::FramebufferScope scope(_soft->GpuFramebuffer(), _soft->Width(), _soft->Height());
    use_depths(Using("FocusMeasure"));
    // Half the ratio of the heights, rounded to the nearest whole number: 1080 to 270 gives 2.
    Gpu::Set("_steps", std::max((world.Height() + height) / (2 * height), 1));
    Fill(view, Using("FocusMeasure"), world);
  }
  const Material& soften = Using("FocusSoften");
  // A target can't be read while it is drawn into, so the two swap roles. The second pass ends in
  // _soft, which the join reads.
  for (const auto& [from, to, is_last] :
       {std::tuple(_soft.get(), _small.get(), false), {_small.get(), _soft.get(), true}}) {
    const Gpu::FramebufferScope scope(to->GpuFramebuffer(), to->Width(), to->Height());
    Gpu::Use(soften, view);
    Gpu::Set("_points", view.is_passing ? POINTS : POINTS_IN_PHOTOS);
    Gpu::Set("_is_last", is_last ? 1 : 0);
    Fill(view, soften, *from);
  }
  use_depths(Using("FocusJoin"));
  Gpu::SetTexture("_soft", _soft->GpuTexture());
  Fill(view, Using("FocusJoin"), world);
}

}  // namespace engine
