/*
 * Draws what a camera sees of the world, and lists what that picture depends on. Active renderers
 * and lights stand in two lists; DrawWorld culls and sorts the renderers' parts, chooses the main
 * light, draws placed models in groups of equal material and light, then has the other parts draw
 * themselves. What one picture shares lies in scenery, which DrawWorld fills step by step and
 * empties at the end; the lighting functions read it in between. Ambient light, fog, light maps
 * and probes are shared by all cameras, except those with Surroundings of their own. Whatever
 * DrawWorld comes to read must also go into AddAppearance.
 */
#include "engine/graphics/WorldDrawing.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Project.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/PlacedModels.h"
#include "engine/graphics/Shadow.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace engine {

ENGINE_COMPONENT_BASE(WorldRenderer)
ENGINE_COMPONENT(Light)
ENGINE_COMPONENT(Surroundings)
ENGINE_COMPONENT(PaintedLight)

namespace {

// Active ones, in the order of their activation.
std::vector<const WorldRenderer*> renderers;
std::vector<const Light*> lights;

Color ambient = Surroundings::STANDARD_AMBIENT;
Fog fog;
std::vector<LightMap> light_maps;
std::shared_ptr<LightProbes> light_probes;
// Lets go of light maps and probes at shutdown instead of leaving them to the destructors of
// static objects.
const FrameHook SHUTDOWN(FrameStep::Shutdown, [] {
  ambient = Surroundings::STANDARD_AMBIENT;
  fog = {};
  light_maps.clear();
  light_probes.reset();
});

}  // namespace

void WorldRenderer::OnEnabled() {
  renderers.push_back(this);
}
void WorldRenderer::OnDisabled() {
  // Keeps the order of the others, which decides between parts that sort alike. The list holds
  // plain pointers, so a renderer must leave it before it is destroyed.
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
const Fog& Surroundings::GetFog() {
  return fog;
}
void Surroundings::SetFog(const Fog& changed) {
  fog = changed;
}
const std::vector<LightMap>& Surroundings::LightMaps() {
  return light_maps;
}
void Surroundings::SetLightMaps(std::vector<LightMap> maps) {
  light_maps = std::move(maps);
}
const std::shared_ptr<LightProbes>& Surroundings::Probes() {
  return light_probes;
}
void Surroundings::SetProbes(std::shared_ptr<LightProbes> probes) {
  light_probes = std::move(probes);
}
void Surroundings::OnEnabled() {
  // Beside a camera the settings are for that camera alone: DrawWorld reads them from the
  // component. The others are copied into the shared ones here, so later changes to their fields
  // need the setters.
  if (Get<Camera>()) return;
  SetAmbient(_ambient);
  SetFog(_fog);
  SetLightMaps(_light_maps);
  SetProbes(_light_probes);
  Renderer::SetSky(_sky);
}

// ---- Light ------------------------------------------------------------------------------------

namespace {

// As many as the shaders take; the strongest at the model's place are chosen.
constexpr size_t MOST_LIGHTS = 8;

// Turns a colour from gamma 2.2 into linear light. Negative channels become 0 first, as pow isn't
// defined for them. The intensity comes after the power and so stays linear: 0.5 at intensity 2
// gives about 0.22 * 2 = 0.44.
Vec4 Linear(Color color, float intensity) {
  return Vec4(glm::pow(glm::max(Vec3(color.r, color.g, color.b), Vec3(0)), Vec3(2.2f)) * intensity, 0);
}

// How much of a light can reach a box.
float StrengthAt(const Light& light, const Bounds& box) {
  if (light._kind == LightKind::Directional) return light._intensity;
  // The way from the light to the nearest point of the box, 0 on an axis where the light is within
  // it. A light 5 away along one axis from the middle of a box with extent 2 is 3 apart; intensity
  // 4 then gives 4 / (1 + 9) = 0.4, if the range is more than 3.
  const Vec3 apart = glm::max(glm::abs(light.Owner().Position() - box.center) - box.extents, Vec3(0));
  const float distance = glm::length(apart);
  return distance < light._range ? light._intensity / (1 + distance * distance) : 0;
}

// All light on a model.
struct Lighting {
  // Compared in order, so equal choices have to be listed alike for models to share a group.
  std::vector<const Light*> lights;
  const LightMap* map = nullptr;
  Vec4 place_in_map{0};
  SoftLight soft;
  bool operator==(const Lighting&) const = default;
};

// What the models of the present picture have in common.
struct Scenery {
  std::vector<const Light*> lights;
  const Light* main_light = nullptr;
  const Shadow* shadow = nullptr;
  Ref<Surroundings> own;  // of the camera
  // The last answer of the probes: neighbours are mostly parts of one model.
  std::optional<std::pair<Vec3, SoftLight>> probed;
};
// Holds plain pointers to lights and a shadow, valid for one picture only.
Scenery scenery;

// In the order of the lights, so that neighbours have equal choices.
std::vector<const Light*> LightsOn(const WorldPart& part, bool is_mapped) {
  const int layer = part.renderer->Owner().Layer();
  std::vector<const Light*> reaching;
  for (const Light* light : scenery.lights) {
    // Of what its map has already, a model only needs to know where it is taken away.
    if (is_mapped && light->_is_baked && light != scenery.main_light) continue;
    // A strength of 0 means out of range, or a light that is turned down entirely.
    if (light->_culling_mask.Has(layer) && StrengthAt(*light, part.box) > 0) reaching.push_back(light);
  }
  // Drops the weakest one at a time and leaves the rest in order. The main light can go too, and
  // then the model is drawn without its shadow.
  while (reaching.size() > MOST_LIGHTS)
    reaching.erase(std::ranges::min_element(
        reaching, {}, [&](const Light* light) { return StrengthAt(*light, part.box); }));
  return reaching;
}

SoftLight SoftLightAt(Vec3 place) {
  const auto& probes = scenery.own ? scenery.own->_light_probes : light_probes;
  if (!probes) {
    // A little stronger from above.
    const Vec3 even(Linear(scenery.own ? scenery.own->_ambient : ambient, 1));
    return {.light = even, .up = even * 0.35f};
  }
  // Places are compared exactly, which is enough for parts that share one. The answer goes with
  // scenery, so the next picture asks the probes afresh.
  if (!scenery.probed || scenery.probed->first != place) scenery.probed = {place, probes->At(place)};
  return scenery.probed->second;
}

Lighting LightingOf(const WorldPart& part) {
  Lighting lighting;
  const std::vector<LightMap>& maps = scenery.own ? scenery.own->_light_maps : light_maps;
  const auto number = static_cast<size_t>(part.baked.map);  // none is beyond all
  // A map without a colour counts as none, and baked lights then shine on the model like any
  // other.
  if (number < maps.size() && maps[number].color) {
    lighting.map = &maps[number];
    lighting.place_in_map = part.baked.place;
  }
  // Comes after the map is found, because that decides whether baked lights are left out.
  lighting.lights = LightsOn(part, lighting.map != nullptr);
  lighting.soft = SoftLightAt(part.baked.probed_at);
  return lighting;
}

std::array<Gpu::Given, 2> MapsOf(const Lighting& lighting) {
  const LightMap* map = lighting.map;
  return {{{"_light_map", map ? map->color.get() : nullptr},
           {"_light_directions", map ? map->direction.get() : nullptr}}};
}

const Fog& PresentFog() {
  // A camera's own fog replaces the shared one even when it is off.
  return scenery.own ? scenery.own->_fog : fog;
}

uint32_t NeedsOf(const Lighting& lighting) {
  const auto has = [&](auto&& test) { return std::ranges::any_of(lighting.lights, test); };
  uint32_t needs = 0;
  if (PresentFog().is_on) needs |= Gpu::NEEDS_FOG;
  if (has([](const Light* light) { return light->_kind != LightKind::Directional; }))
    needs |= Gpu::NEEDS_LAMPS;
  // The main light may not reach this model, so having a shadow isn't enough. SetLights tests the
  // same before it names the shadowed light; the two must agree.
  if (scenery.shadow != nullptr && has([](const Light* light) { return light == scenery.main_light; }))
    needs |= Gpu::NEEDS_SHADOW;
  return needs;
}

// For the material in use.
void SetLights(const Lighting& lighting) {
  const std::vector<const Light*>& choice = lighting.lights;
  // Of fixed size and filled with zeros; _light_count tells how many entries count. LightsOn never
  // returns more than MOST_LIGHTS, so the index below stays inside.
  std::array<Vec4, MOST_LIGHTS> places{};  // w: the range, 0 for a directional one
  std::array<Vec4, MOST_LIGHTS> axes{};    // w: the cosine of half the cone
  std::array<Vec4, MOST_LIGHTS> colors{};
  int shadowed = -1, baked = -1;
  for (size_t i = 0; i < choice.size(); ++i) {
    const Light& light = *choice[i];
    const bool is_spot = light._kind == LightKind::Spot;
    places[i] = Vec4(light.Owner().Position(), light._kind == LightKind::Directional ? 0 : light._range);
    // -2 is less than any cosine, so no direction falls outside the cone of a light that has none.
    // A spot of 60 degrees gives cos(30) = 0.87.
    axes[i] = Vec4(light.Owner().Forward(), is_spot ? std::cos(glm::radians(light._angle / 2)) : -2);
    colors[i] = Linear(light._color, light._intensity);
    if (scenery.shadow != nullptr && &light == scenery.main_light) shadowed = static_cast<int>(i);
    // On a mapped model the main light is the only baked one that LightsOn lets through, so there
    // is one index at most.
    if (lighting.map && light._is_baked) baked = static_cast<int>(i);
  }
  Gpu::Set("_light_count", static_cast<int>(choice.size()));
  Gpu::Set("_light_places", places);
  Gpu::Set("_light_axes", axes);
  Gpu::Set("_light_colors", colors);
  Gpu::Set("_shadowed_light", shadowed);
  if (shadowed >= 0) scenery.shadow->SetUniforms();
  const SoftLight& soft = lighting.soft;
  // One Vec4 for each colour channel, with its parts for right, up and forward and the even part
  // in w.
  std::array<Vec4, 3> channels;
  for (int i = 0; i < 3; ++i)
    channels[static_cast<size_t>(i)] = {soft.right[i], soft.up[i], soft.forward[i], soft.light[i]};
  Gpu::Set("_soft_light", channels);
  if (!lighting.map) return;
  Gpu::Set("_place_in_map", std::array{lighting.place_in_map});
  Gpu::Set("_baked_light", baked);
}

void SetFog() {
  const Fog& present = PresentFog();
  // 0 means no fog, so the modes are moved up by one.
  const float kind = present.is_on ? 1 + static_cast<float>(present.mode) : 0;
  Gpu::Set("_fog", std::array{Vec4(kind, present.start, present.end, present.density)});
  const Color& color = present.color;
  Gpu::Set("_fog_color", std::array{Vec4(color.r, color.g, color.b, color.a)});
}

void SetBones(std::span<const Mat4> matrices) {
  // The only block of uniforms that shaders have, so that nobody else binds a buffer for one.
  static auto& buffer = *new GpuObject;
  // Made at the first call, when there is a context, and bound to slot 0 for good.
  const bool is_new = !buffer;
  if (is_new) {
    buffer = GpuObject(GpuObject::Kind::Buffer);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, buffer.Name());
  }
  // A single matrix is a rigid model's; DrawModel has already given it to Gpu::Use.
  const bool is_bent = matrices.size() > 1;
  Gpu::Set("_is_bent", is_bent ? 1 : 0);
  // The first call goes on even for a rigid model, because a shader's uniform block needs a buffer
  // of full size behind it, used or not.
  if (!is_bent && !is_new) return;
  glBindBuffer(GL_UNIFORM_BUFFER, buffer.Name());
  // New storage each time, so that the driver needn't wait for earlier draws that still read the
  // old matrices. There may be no more than MAX_BONES of them.
  glBufferData(GL_UNIFORM_BUFFER, Mesh::MAX_BONES * sizeof(Mat4), nullptr, GL_STREAM_DRAW);
  glBufferSubData(GL_UNIFORM_BUFFER, 0, static_cast<GLsizeiptr>(matrices.size_bytes()), matrices.data());
}

}  // namespace

void DrawModel(const View& view, const Mesh& mesh, const WorldPart& part, std::span<const Mat4> matrices) {
  const Lighting lighting = LightingOf(part);
  // Has to come first: the uniforms set below go to the material in use. There must be at least
  // one matrix.
  Gpu::Use(*part.material, view, matrices.front(), MapsOf(lighting), NeedsOf(lighting));
  SetBones(matrices);
  SetFog();
  SetLights(lighting);
  mesh.Bind();
  const Submesh submesh = RangeOf(part.submesh, mesh.Submeshes(), mesh.Indices());
  // The offset counts bytes: a submesh that begins at index 300 starts at 1200.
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

// Opaque parts come first, by rising distance, so that near ones hide the points of those behind.
// The others go by layer, then order, then falling distance, as blending needs the back first: of
// distances 3 and 9 in one layer and order, 9 is drawn first. For that the two distances have
// changed sides in the comparison.
bool IsBefore(const PartInOrder& a, const PartInOrder& b) {
  if (a.is_opaque != b.is_opaque) return a.is_opaque;
  if (a.is_opaque) return a.distance < b.distance;
  return std::tie(a.layer, a.order, b.distance) < std::tie(b.layer, b.order, a.distance);
}

// Frustum culling: a box is out of sight when all of it lies beyond one side of what the camera sees.
bool IsInSight(const Bounds& box, const Mat4& to_screen) {
  const Mat4 rows = glm::transpose(to_screen);
  for (int axis = 0; axis < 3; ++axis) {
    for (const float side : {1.0f, -1.0f}) {
      // A point is inside when each of its clip coordinates lies between -w and w. The last row
      // plus or minus another row gives one such side as a plane.
      const Vec4 plane = rows[3] + rows[axis] * side;
      const Vec3 normal(plane);
      // Tests the corner that lies farthest to the inside. A box near an edge of the view may pass
      // though it is out of sight; that costs a draw, while one in sight is never lost.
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
    if (!view.camera->Sees(renderer->Owner())) continue;
    const Bounds box = renderer->VisibleBounds();
    if (!IsInSight(box, to_screen)) continue;
    // AddParts appends, so the vector is emptied for each renderer; its memory is used again.
    parts.clear();
    renderer->AddParts(parts);
    const float distance = (view.view * Vec4(box.center, 1)).z;
    for (WorldPart& part : parts) {
      // All parts of a renderer share its box, for the choice of lights as well as for their
      // distance.
      part.box = box;
      const auto& shader = part.material->GetShader();
      all.push_back({part, !shader || shader->blend == Blend::Opaque,
                     Project::SortingPlace(renderer->_sorting_layer), renderer->_order, distance});
    }
  }
  // Stable, so that parts that compare equal keep their order from picture to picture and don't
  // flicker.
  std::stable_sort(all.begin(), all.end(), IsBefore);
  return all;
}

// The strongest light of a kind that shines on something in the picture.
const Light* MainLight(const std::vector<PartInOrder>& parts) {
  // A directional light wins over any spot, however strong; other kinds are never chosen.
  for (const LightKind kind : {LightKind::Directional, LightKind::Spot}) {
    const Light* strongest = nullptr;
    for (const Light* light : scenery.lights) {
      // Compares layers only; whether the light reaches a model is for LightsOn to find out.
      const bool is_seen = std::ranges::any_of(parts, [&](const PartInOrder& each) {
        return light->_culling_mask.Has(each.part.renderer->Owner().Layer());
      });
      // Among equally strong lights the first in the list stays.
      if (light->_kind == kind && light->_throws_shadows && is_seen &&
          (strongest == nullptr || light->_intensity > strongest->_intensity))
        strongest = light;
    }
    if (strongest != nullptr && strongest->_intensity > 0) return strongest;
  }
  return nullptr;
}

// Also from what stands outside the picture.
const Shadow* ShadowFrom(const Light& light, const Camera& camera) {
  std::vector<Shadow::Caster> casters;
  for (const WorldRenderer* renderer : renderers) {
    const SceneObject& object = renderer->Owner();
    if (!camera.Sees(object) || !light._culling_mask.Has(object.Layer()) || !renderer->ThrowsShadow())
      continue;
    // Only placed models can throw shadows here; renderers that draw themselves are passed over.
    if (const PlacedModel* model = renderer->Placed()) casters.push_back({model, renderer->VisibleBounds()});
  }
  return Shadow::Of(light, casters);
}

// Opaque parts of models with the same material and light.
struct Group {
  const Material* material;
  Lighting lighting;
  struct Part {
    const PlacedModel* model;
    int submesh;
    float tolerance;
  };
  std::vector<Part> parts;
};

// How far triangles may lie off a model in the world without being seen: less than half a pixel where the
// model is nearest.
float ToleranceIn(const View& view, const Bounds& box) {
  if (!view.is_passing) return 0;
  // This row gives a world point's clip w, which for a perspective camera is its depth.
  const Vec4 depth = glm::transpose(view.projection * view.view)[3];
  const float nearest = glm::dot(depth, Vec4(box.center, 1)) - glm::dot(glm::abs(Vec3(depth)), box.extents);
  // A pixel at depth w is 2 * w / (projection[1][1] * height) high. At depth 10, with a factor of
  // 1 and 1000 rows, that is 0.02, so 0.008 is allowed. A box that reaches behind the camera gets
  // 0.
  return 0.4f * 2 * std::max(nearest, 0.0f) / (view.projection[1][1] * view.pixel_size.y);
}

std::vector<Group> Grouped(const View& view, const std::vector<PartInOrder>& parts) {
  std::vector<Group> groups;
  for (const PartInOrder& each : parts) {
    const WorldPart& part = each.part;
    // Parts that aren't placed are left out; DrawWorld has them drawn one by one later.
    const PlacedModel* model = part.is_placed ? part.renderer->Placed() : nullptr;
    if (model == nullptr) continue;
    Lighting lighting = LightingOf(part);
    auto group = std::ranges::find_if(groups, [&](const Group& known) {
      // Materials are compared by address: two with equal values still make two groups.
      return known.material == part.material && known.lighting == lighting;
    });
    if (group == groups.end())
      group = groups.insert(groups.end(), Group{part.material, std::move(lighting), {}});
    group->parts.push_back({model, part.submesh, ToleranceIn(view, part.box)});
  }
  return groups;
}

// A depth pre-pass: the depths of what has a light map come first. A base fills the picture with few
// triangles, and a processor that draws shades each of its points only once then.
void DrawDepths(const View& view, const std::vector<Group>& groups, PlacedDrawing& drawing,
                std::span<const size_t> ends) {
  static const auto& depth = *new Material(Shader::Find("Depth"));
  Gpu::UsePlaced(depth, view);
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  // Materials with holes are left out, since their depths would also cover what is to be seen
  // through the holes.
  for (size_t i = 0; i < groups.size(); ++i)
    if (groups[i].lighting.map && !Gpu::HasHoles(*groups[i].material))
      drawing.Draw(i > 0 ? ends[i - 1] : 0, ends[i]);
  // Without this everything drawn later would leave no colour.
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

void DrawGroups(const View& view, const std::vector<Group>& groups) {
  PlacedDrawing drawing;
  std::vector<size_t> ends;
  // Everything is added before anything is drawn, and ends keeps the size after each group. With
  // ends 3 and 5 the first group is drawn from 0 to 3 and the second from 3 to 5.
  for (const Group& group : groups) {
    for (const Group::Part& part : group.parts) drawing.Add(*part.model, part.submesh, part.tolerance);
    ends.push_back(drawing.Size());
  }
  DrawDepths(view, groups, drawing, ends);
  size_t first = 0;
  for (size_t i = 0; i < groups.size(); ++i) {
    Gpu::UsePlaced(*groups[i].material, view, MapsOf(groups[i].lighting), NeedsOf(groups[i].lighting));
    SetFog();
    SetLights(groups[i].lighting);
    drawing.Draw(first, ends[i]);
    first = ends[i];
  }
}

void DrawWorld(const View& view) {
  if (view.camera == nullptr) return;
  const std::vector<PartInOrder> parts = PartsInSight(view);
  const Ref<SceneObject> stage = view.camera->_stage;
  std::ranges::copy_if(lights, std::back_inserter(scenery.lights),
                       [&](const Light* light) { return !stage || light->Owner().IsBelow(*stage); });
  // Needed before Grouped, because LightingOf takes fog, maps and probes from here.
  scenery.own = view.camera->Get<Surroundings>();
  // Also before Grouped: LightsOn keeps a baked main light that it would otherwise leave out.
  scenery.main_light = MainLight(parts);
  const std::vector<Group> groups = Grouped(view, parts);
  // In time for DrawGroups, whose uniforms and needs depend on the shadow. It isn't made when no
  // placed model is there to receive it.
  if (!groups.empty() && scenery.main_light) scenery.shadow = ShadowFrom(*scenery.main_light, *view.camera);
  DrawGroups(view, groups);
  // After all groups and in sorted order, so that see-through parts blend over what is already
  // there.
  for (const PartInOrder& each : parts)
    if (!each.part.is_placed) each.part.renderer->Draw(view, each.part);
  // Drops the pointers before a light can go away, and leaves the list of lights empty for the
  // next picture, which only appends.
  scenery = {};
}

// The main light and the choice for each model follow from these values, so they needn't be added
// themselves.
void AddLight(const Light& light, Appearance& all) {
  const SceneObject& lamp = light.Owner();
  all.Add(light._kind);
  all.Add(light._color);
  all.Add(Vec3(light._intensity, light._range, light._angle));
  all.Add(light._culling_mask);
  all.Add(light._throws_shadows);
  all.Add(light._is_baked);
  all.Add(lamp.Position());
  all.Add(lamp.Forward());
}

void AddSurroundings(const Surroundings* own, Appearance& all) {
  const Fog& air = own ? own->_fog : fog;
  all.Add(air.is_on);
  all.Add(air.mode);
  all.Add(air.color);
  all.Add(Vec3(air.start, air.end, air.density));
  all.Add(own ? own->_ambient : ambient);
  for (const LightMap& map : own ? own->_light_maps : light_maps) {
    all.Add(map.color.get());
    all.Add(map.direction.get());
  }
  // Probes go in by value and light maps by the addresses of their textures.
  if (const auto& probes = own ? own->_light_probes : light_probes)
    for (const LightProbe& probe : probes->probes) all.Add(probe);
}

// All that DrawWorld depends on, also what only throws its shadow into the picture.
void AddAppearance(const View& view, Appearance& all) {
  const Camera& camera = *view.camera;
  AddSurroundings(camera.Get<Surroundings>().Get(), all);
  for (const Light* light : lights)
    if (!camera._stage || light->Owner().IsBelow(*camera._stage)) AddLight(*light, all);
  for (const WorldRenderer* renderer : renderers) {
    // Once the appearance can't be known, adding more changes nothing.
    if (!all.IsKnown()) return;
    // No test for being in sight here, as a model outside the picture can still throw a shadow
    // into it.
    if (!camera.Sees(renderer->Owner())) continue;
    all.Add(renderer->Owner().Layer());
    all.Add(renderer->_sorting_layer);
    all.Add(renderer->_order);
    renderer->AddAppearance(all);
  }
}

// Hands both functions to the Renderer as the program starts; the comma only gives the constant a
// value.
const bool IS_JOINED = (Renderer::SetWorldDrawing(&DrawWorld, &AddAppearance), true);

}  // namespace

bool HasWorld(const Camera& camera) {
  std::vector<WorldPart> parts;
  // Stops at the first renderer that has something to draw, whether or not it is in the picture.
  return std::ranges::any_of(renderers, [&](const WorldRenderer* renderer) {
    if (camera.Sees(renderer->Owner())) renderer->AddParts(parts);
    return !parts.empty();
  });
}

void DrawOver(const View& view, const Bounds& place, const Material& material) {
  PlacedDrawing drawing;
  for (const WorldRenderer* renderer : renderers) {
    if (!view.camera->Sees(renderer->Owner())) continue;
    const Bounds box = renderer->VisibleBounds();
    // The gap between the boxes on each axis; one gap above 0 is enough to part them. Middles 5
    // apart with extents 2 and 1 leave 2, so that model is skipped, while boxes that just touch
    // count.
    const Vec3 apart = glm::abs(box.center - place.center) - box.extents - place.extents;
    if (std::max({apart.x, apart.y, apart.z}) > 0) continue;
    if (const PlacedModel* model = renderer->Placed())
      drawing.Add(*model, Submesh::ALL, ToleranceIn(view, box));
  }
  if (drawing.Size() == 0) return;
  Gpu::UsePlaced(material, view);
  drawing.Draw(0, drawing.Size());
}

// Veils count, glass doesn't.
constexpr float LEAST_DENSITY = 0.35f;

// A see-through material counts only with a _cutoff and an alpha of at least 0.35: with a _cutoff,
// 0.5 counts and 0.2 doesn't.
bool IsLookedAt(const Material& material) {
  const auto& shader = material.GetShader();
  if (!shader || shader->blend == Blend::Opaque) return true;
  return material.Has("_cutoff") && material.GetVector("_color").a >= LEAST_DENSITY;
}

// Adds the depths of dense see-through parts and leaves the colours alone. Only placed models in
// sight take part.
void DrawSeeThroughDepths(const View& view) {
  static const auto& shader = *new std::shared_ptr<Shader>(Shader::Find("SeeThroughDepth"));
  const Mat4 to_screen = view.projection * view.view;
  std::vector<WorldPart> parts;
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  for (const WorldRenderer* renderer : renderers) {
    if (!view.camera->Sees(renderer->Owner())) continue;
    parts.clear();
    renderer->AddParts(parts);
    // Leaves only see-through parts that count as looked at; opaque ones are not this function's
    // business.
    std::erase_if(parts, [](const WorldPart& part) {
      const auto& own = part.material->GetShader();
      return !own || own->blend == Blend::Opaque || !IsLookedAt(*part.material);
    });
    const PlacedModel* model = parts.empty() ? nullptr : renderer->Placed();
    if (model == nullptr || !IsInSight(renderer->VisibleBounds(), to_screen)) continue;
    for (const WorldPart& part : parts) {
      // Takes over the part's own values under the depth shader. The two set after the loop must
      // stay there, or the material's own _cutoff would win.
      Material depth(shader);
      for (const auto& [name, value] : part.material->Properties()) depth.Set(name, value);
      depth.Set("_cutoff", LEAST_DENSITY);
      depth.Set("_is_one_sided", part.material->GetShader()->cull == Cull::Back ? 1 : 0);
      // One drawing for each part, as each has a material of its own.
      PlacedDrawing drawing;
      drawing.Add(*model, part.submesh);
      Gpu::UsePlaced(depth, view);
      drawing.Draw(0, drawing.Size());
    }
  }
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

}  // namespace engine
