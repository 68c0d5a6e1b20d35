#include "engine/graphics/WorldDrawing.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Project.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/Light.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace engine {

ENGINE_COMPONENT(Light)
ENGINE_COMPONENT(Surroundings)

namespace {

// Active ones, in the order of their activation.
std::vector<const WorldRenderer*> renderers;
std::vector<const Light*> lights;

Color ambient = Surroundings::STANDARD_AMBIENT;
const FrameHook SHUTDOWN(FrameStep::Shutdown, [] { ambient = Surroundings::STANDARD_AMBIENT; });

}  // namespace

void WorldRenderer::OnEnabled() {
  renderers.push_back(this);
}
void WorldRenderer::OnDisabled() {
  std::erase(renderers, this);
}
void Light::OnEnabled() {
  lights.push_back(this);
}
void Light::OnDisabled() {
  std::erase(lights, this);
}

Color Surroundings::Ambient() {
  return ambient;
}
void Surroundings::SetAmbient(Color color) {
  ambient = color;
}
void Surroundings::OnEnabled() {
  SetAmbient(_ambient);
  Renderer::SetSky(_sky);
}

// ---- Light ------------------------------------------------------------------------------------

namespace {

// As many as the shaders take; the strongest at the model's place are chosen.
constexpr size_t MOST_LIGHTS = 8;

Vec4 Linear(Color color, float intensity) {
  return Vec4(glm::pow(glm::max(Vec3(color.r, color.g, color.b), Vec3(0)), Vec3(2.2f)) * intensity, 0);
}

// How much of a light can reach a box.
float StrengthAt(const Light& light, const Bounds& box) {
  if (light._kind == LightKind::Directional) return light._intensity;
  const Vec3 apart = glm::max(glm::abs(light.Owner().Position() - box.center) - box.extents, Vec3(0));
  const float distance = glm::length(apart);
  return distance < light._range ? light._intensity / (1 + distance * distance) : 0;
}

void SetLights(const Bounds& box) {
  std::vector<std::pair<float, const Light*>> reaching;
  for (const Light* light : lights)
    if (const float strength = StrengthAt(*light, box); strength > 0) reaching.emplace_back(strength, light);
  std::stable_sort(reaching.begin(), reaching.end(),
                   [](const auto& a, const auto& b) { return a.first > b.first; });
  reaching.resize(std::min(reaching.size(), MOST_LIGHTS));

  std::array<Vec4, MOST_LIGHTS> places{};  // w: the range, 0 for a directional one
  std::array<Vec4, MOST_LIGHTS> axes{};    // w: the cosine of half the cone
  std::array<Vec4, MOST_LIGHTS> colors{};
  for (size_t i = 0; i < reaching.size(); ++i) {
    const Light& light = *reaching[i].second;
    const bool is_spot = light._kind == LightKind::Spot;
    places[i] = Vec4(light.Owner().Position(), light._kind == LightKind::Directional ? 0 : light._range);
    axes[i] = Vec4(light.Owner().Forward(), is_spot ? std::cos(glm::radians(light._angle / 2)) : -2);
    colors[i] = Linear(light._color, light._intensity);
  }
  Gpu::Set("_light_count", static_cast<int>(reaching.size()));
  Gpu::Set("_light_places", places);
  Gpu::Set("_light_axes", axes);
  Gpu::Set("_light_colors", colors);
  Gpu::Set("_ambient", std::array{Linear(ambient, 1)});
}

void SetBones(std::span<const Mat4> matrices) {
  // The only block of uniforms that shaders have, so that nobody else binds a buffer for one.
  static auto& buffer = *new GpuObject;
  const bool is_new = !buffer;
  if (is_new) {
    buffer = GpuObject(GpuObject::Kind::Buffer);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, buffer.Name());
  }
  const bool is_bent = matrices.size() > 1;
  Gpu::Set("_is_bent", is_bent ? 1 : 0);
  if (is_bent || is_new)
    glBufferData(GL_UNIFORM_BUFFER, Mesh::MAX_BONES * sizeof(Mat4), nullptr, GL_STREAM_DRAW);
  if (is_bent)
    glBufferSubData(GL_UNIFORM_BUFFER, 0, static_cast<GLsizeiptr>(matrices.size_bytes()), matrices.data());
}

}  // namespace

void DrawModel(const View& view, const Mesh& mesh, const WorldPart& part, std::span<const Mat4> matrices) {
  Gpu::Use(*part.material, view, matrices.front());
  SetBones(matrices);
  SetLights(part.box);
  mesh.Bind();
  const Submesh& submesh = mesh.Submeshes()[static_cast<size_t>(part.submesh)];
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(submesh.count), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(submesh.first * sizeof(uint32_t)));
}

// ---- The picture ------------------------------------------------------------------------------

namespace {

struct PartInOrder {
  WorldPart part;
  bool is_opaque;
  int layer;
  int order;
  float distance;
};

bool IsBefore(const PartInOrder& a, const PartInOrder& b) {
  if (a.is_opaque != b.is_opaque) return a.is_opaque;
  if (a.is_opaque) return a.distance < b.distance;
  return std::tie(a.layer, a.order, b.distance) < std::tie(b.layer, b.order, a.distance);
}

// A box is out of sight when all of it lies beyond one side of what the camera sees.
bool IsInSight(const Bounds& box, const Mat4& to_screen) {
  const Mat4 rows = glm::transpose(to_screen);
  for (int axis = 0; axis < 3; ++axis) {
    for (const float side : {1.0f, -1.0f}) {
      const Vec4 plane = rows[3] + rows[axis] * side;
      const Vec3 normal(plane);
      if (glm::dot(normal, box.center) + glm::dot(glm::abs(normal), box.extents) + plane.w < 0) return false;
    }
  }
  return true;
}

std::vector<PartInOrder> PartsInSight(const View& view) {
  const Mat4 to_screen = view.projection * view.view;
  std::vector<PartInOrder> all;
  std::vector<WorldPart> parts;
  for (const WorldRenderer* renderer : renderers) {
    if (!view.camera->Sees(renderer->Owner().Layer())) continue;
    const Bounds box = renderer->VisibleBounds();
    if (!IsInSight(box, to_screen)) continue;
    parts.clear();
    renderer->AddParts(parts);
    const float distance = (view.view * Vec4(box.center, 1)).z;
    for (WorldPart& part : parts) {
      part.box = box;
      const auto& shader = part.material->GetShader();
      all.push_back({part, !shader || shader->blend == Blend::Opaque,
                     Project::SortingPlace(renderer->_sorting_layer), renderer->_order, distance});
    }
  }
  std::stable_sort(all.begin(), all.end(), IsBefore);
  return all;
}

void DrawWorld(const View& view) {
  if (view.camera == nullptr) return;
  for (const PartInOrder& each : PartsInSight(view)) each.part.renderer->Draw(view, each.part);
}

const bool IS_JOINED = (Renderer::SetWorldDrawing(&DrawWorld), true);

}  // namespace

}  // namespace engine
