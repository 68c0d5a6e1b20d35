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

// A little larger, so that it stays the same while somebody moves a little.
Bounds InSteps(const Bounds& box) {
  const float reach = std::max({box.extents.x, box.extents.y, box.extents.z, 0.01f});
  const float step = std::exp2(std::floor(std::log2(reach))) / 8;
  return Bounds::FromMinMax(glm::floor(box.Min() / step) * step, glm::ceil(box.Max() / step) * step);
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
    const Bounds all = InSteps(Moved(Around(casters), seen));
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
  const auto subject_of = [](const Shadow& each) -> const Subject& { return each._picture.subject; };
  auto known = std::ranges::find(kept, subject, subject_of);
  if (known == kept.end() || !known->_picture.texture) {
    // In place of one that this frame hasn't used, so that a moving scene keeps its own.
    known = std::ranges::min_element(kept, {}, [&](const Shadow& each) {
      const bool is_used = each._used_in == Time::Frame();
      return std::tuple(is_used, subject_of(each).from_world != subject.from_world, each._used_in);
    });
    if (known == kept.end() || (known->_used_in == Time::Frame() && kept.size() < MOST_SHADOWS))
      known = kept.emplace(kept.end());
    known->_pixel = pixel;
    known->Draw(std::move(subject), casters);
  }
  known->_used_in = Time::Frame();
  return &*known;
}

void Shadow::Draw(Subject subject, std::span<const Caster> casters) {
  const Subject former = std::exchange(_picture.subject, std::move(subject));
  const Mat4& from_world = _picture.subject.from_world;
  std::vector<Caster> resting, moving;
  for (const Caster& caster : casters) {
    const bool rests = _picture.texture && former.from_world == from_world &&
                       std::ranges::count(former.models, caster.model->Version()) > 0;
    (rests ? resting : moving).push_back(caster);
  }
  _picture.Prepare();
  if (resting.empty()) return _picture.Add(casters, _pixel);

  Subject rest{from_world, {}};
  for (const Caster& caster : resting) rest.models.push_back(caster.model->Version());
  if (!_resting.texture || _resting.subject != rest) {
    _resting.subject = std::move(rest);
    _resting.Prepare();
    _resting.Add(resting, _pixel);
  }
  {
    const Gpu::FramebufferScope scope(_picture.framebuffer.Name(), SIDE, SIDE);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _resting.framebuffer.Name());
    glBlitFramebuffer(0, 0, SIDE, SIDE, 0, 0, SIDE, SIDE, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _picture.framebuffer.Name());
  }
  _picture.Add(moving, _pixel);
}

// Empty, whatever was in it.
void Shadow::Picture::Prepare() {
  const bool is_new = !texture;
  if (is_new) {
    texture = GpuObject(GpuObject::Kind::Texture);
    Gpu::EditTexture(texture.Name());
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, SIDE, SIDE);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
      glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
      glTexParameteri(GL_TEXTURE_2D, edge, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    framebuffer = GpuObject(GpuObject::Kind::Framebuffer);
  }
  const Gpu::FramebufferScope scope(framebuffer.Name(), SIDE, SIDE);
  if (is_new) {
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture.Name(), 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
  }
  Gpu::Clear(std::nullopt, true);
}

void Shadow::Picture::Add(std::span<const Caster> casters, float pixel) {
  const Gpu::FramebufferScope scope(framebuffer.Name(), SIDE, SIDE);
  View view;
  view.projection = subject.from_world;
  view.pixel_size = Vec2(SIDE);
  Gpu::Use(Depths(), view);
  PlacedDrawing drawing;
  for (const Caster& caster : casters) drawing.Add(*caster.model, Submesh::ALL, pixel / 2);
  drawing.Draw(0, drawing.Size());
}

void Shadow::SetUniforms() const {
  Gpu::SetTexture("_shadow", _picture.texture.Name());
  Gpu::Set("_to_shadow", std::array{_picture.subject.from_world});
  Gpu::Set("_shadow_pixel", _pixel);
  // For how a surface's depth changes over the picture: how much more depths are stretched than widths, for a
  // spot less and less with the distance, and the least that a surface faces the light.
  const Mat4 rows = glm::transpose(_picture.subject.from_world);
  const float width = glm::length(Vec3(rows[0])), depth = glm::length(Vec3(rows[2]));
  const bool is_spot = Vec3(rows[3]) != Vec3(0);
  Gpu::Set("_shadow_slope",
           std::array{Vec4(depth * depth / (width * width), is_spot ? 1 / depth : 0, 0.15f * depth, 0)});
}

}  // namespace engine
