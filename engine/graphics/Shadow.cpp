#include "engine/graphics/Shadow.h"

#include "engine/core/Engine.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Mesh.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <list>

namespace engine {

namespace {

constexpr int SIDE = 1024;  // pixels of the picture
// More than this around the middle of all that throws shadows is left out, or near ones would be coarse.
constexpr float LARGEST_REACH = 8;
// Views with shadows of their own at the same time: a scene, and previews.
constexpr size_t MOST_SHADOWS = 4;

std::list<Shadow>& Kept() {
  static auto& kept = *new std::list<Shadow>;
  return kept;
}
const FrameHook SHUTDOWN(FrameStep::Shutdown, [] { Kept().clear(); });

const Material& Depths() {
  static const auto& material = *new Material(Shader::Find("ShadowDepth"));
  return material;
}

Bounds Around(std::span<const Shadow::Caster> casters) {
  Bounds all = casters.front().box;
  for (const Shadow::Caster& caster : casters) all.Grow(caster.box);
  return all;
}

}  // namespace

const Shadow* Shadow::Of(const Light& light, std::span<const Caster> casters) {
  if (casters.empty()) return nullptr;
  const Mat4 seen =
      glm::translate(glm::mat4_cast(glm::conjugate(light.Owner().Rotation())), -light.Owner().Position());
  Subject subject;
  float pixel = 0;
  if (light._kind == LightKind::Spot) {
    const float angle = std::clamp(light._angle, 1.0f, 170.0f);
    subject.from_world = PerspectiveProjection(angle, 1, 0.05f, std::max(light._range, 0.1f)) * seen;
    pixel = 2 * std::tan(glm::radians(angle) / 2) / SIDE;
  } else {
    // A place behind all that throws shadows is still in them: the picture needn't reach there.
    const Bounds all = Moved(Around(casters), seen);
    const float reach = std::min(std::max(all.extents.x, all.extents.y) * 1.02f + 0.05f, LARGEST_REACH);
    const Vec3 middle = all.center;
    subject.from_world =
        glm::orthoLH_NO(middle.x - reach, middle.x + reach, middle.y - reach, middle.y + reach,
                        middle.z - all.extents.z - 0.1f, middle.z + all.extents.z + 0.1f) *
        seen;
    pixel = 2 * reach / SIDE;
  }
  for (const Caster& caster : casters) subject.models.push_back(caster.model->Version());

  std::list<Shadow>& kept = Kept();
  auto known = std::ranges::find(kept, subject, &Shadow::_subject);
  if (known == kept.end() || !known->_picture) {
    // In place of one that this frame hasn't used, so that a moving scene keeps its own.
    known = std::ranges::min_element(kept, {}, &Shadow::_used_in);
    if (known == kept.end() || (known->_used_in == Time::Frame() && kept.size() < MOST_SHADOWS))
      known = kept.emplace(kept.end());
    known->_subject = std::move(subject);
    known->_pixel = pixel;
    known->Draw(casters);
  }
  known->_used_in = Time::Frame();
  return &*known;
}

void Shadow::Draw(std::span<const Caster> casters) {
  if (!_picture) {
    _picture = GpuObject(GpuObject::Kind::Texture);
    Gpu::EditTexture(_picture.Name());
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, SIDE, SIDE);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
      glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
      glTexParameteri(GL_TEXTURE_2D, edge, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    _framebuffer = GpuObject(GpuObject::Kind::Framebuffer);
  }
  const Gpu::FramebufferScope scope(_framebuffer.Name(), SIDE, SIDE);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _picture.Name(), 0);
  const GLenum none = GL_NONE;
  glDrawBuffers(1, &none);
  Gpu::Clear(std::nullopt, true);
  View view;
  view.projection = _subject.from_world;
  view.pixel_size = Vec2(SIDE);
  Gpu::Use(Depths(), view);
  PlacedDrawing drawing;
  for (const Caster& caster : casters) drawing.Add(*caster.model, -1);
  drawing.Draw(0, drawing.Size());
}

void Shadow::SetUniforms() const {
  Gpu::SetTexture("_shadow", _picture.Name());
  Gpu::Set("_to_shadow", std::array{_subject.from_world});
  Gpu::Set("_shadow_pixel", _pixel);
}

}  // namespace engine
