/*
 * Turns a mesh, its shape weights and the places of its object or bones into what is drawn,
 * measured and hit by rays. ShapedMesh gives the vertices and PlaceInto the matrices; Draw, Placed
 * and SeenAlong each combine the two, so they agree on the pose. AddParts decides which material
 * draws which submesh, for drawing and for rays alike. Materials stay shared until OwnMaterials
 * copies them, and _own remembers which ones are copies.
 */
#include "engine/graphics/ModelRenderer.h"

#include "engine/base/Triangle.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/WorldDrawing.h"

#include <algorithm>

namespace engine {

ENGINE_COMPONENT_BASE(ModelRenderer)
ENGINE_COMPONENT(MeshRenderer)
ENGINE_COMPONENT(SkinnedMeshRenderer)

std::optional<Bounds> WorldRenderer::BoundsBelow(const SceneObject& object, bool include_inactive) {
  // Stays empty only if there is no renderer below. One without a mesh still counts, as a box of
  // no size at its object's position.
  std::optional<Bounds> all;
  for (const WorldRenderer* renderer : object.GetAllBelow<WorldRenderer>(include_inactive))
    Include(all, renderer->WorldBounds());
  return all;
}

// The span points into the map's entry itself, so writing to it changes the weight, and ShapedMesh
// notices at its next call. It holds as long as the entry does; an unknown shape gives an empty
// span.
std::span<float> ShapeWeights::Numbers(std::string_view shape) {
  const auto found = find(shape);
  return found == end() ? std::span<float>() : std::span(&found->second, 1);
}

void JsonFormat<ShapeWeights>::Read(ShapeWeights& field, const boost::json::value& value,
                                    const JsonContext& context) {
  for (const auto& [name, weight] : detail::ObjectIn(value)) {
    const auto known = field.find(std::string_view(name));
    // Names are never added here, so the map must hold the model's shapes before a document is
    // read.
    if (known == field.end()) throw JsonError("the model has no such shape", std::string(name));
    ReadValue(known->second, weight, context);
  }
}

const std::shared_ptr<Mesh>& ModelRenderer::ShapedMesh() const {
  if (!_mesh || _mesh->Shapes().empty()) return _mesh;
  // One buffer for all renderers, kept to save allocations; calls must therefore not overlap on
  // several threads.
  static auto& weights = *new std::vector<float>;
  weights.clear();
  for (const ShapeKey& shape : _mesh->Shapes()) {
    const auto found = _shapes.find(shape.name);
    // Weights follow the order of the mesh's shapes. NaN must become 0 here: it differs even from
    // itself, so the comparison below would form the mesh anew at each call.
    weights.push_back(found != _shapes.end() && std::isfinite(found->second) ? found->second : 0);
  }
  if (std::ranges::count(weights, 0) == std::ssize(weights)) return _mesh;
  // Forming is costly, so the last result is kept until the mesh or a weight changes.
  if (_shaped.from != _mesh || _shaped.weights != weights) _shaped = {_mesh, weights, _mesh->Shaped(weights)};
  return _shaped.mesh;
}

namespace {

// With one matrix the vertex weights are ignored. Otherwise the places that the bones give are
// averaged, which takes weights that add up to 1: with 0.75 for a bone that puts the vertex at x =
// 0 and 0.25 for one that puts it at x = 4, it lands at x = 1.
Vec3 PlaceOf(const MeshVertex& vertex, std::span<const Mat4> matrices) {
  if (matrices.size() == 1) return Vec3(matrices.front() * Vec4(vertex.position, 1));
  Vec3 place{0};
  for (int i = 0; i < 4; ++i)
    if (vertex.weights[i] > 0)
      place +=
          Vec3(matrices[vertex.bones[static_cast<size_t>(i)]] * Vec4(vertex.position, 1)) * vertex.weights[i];
  return place;
}

}  // namespace

std::optional<float> ModelRenderer::SeenAlong(const Ray& ray) const {
  if (!_mesh) return std::nullopt;
  std::vector<Mat4> matrices;
  PlaceInto(matrices);
  const Mesh& mesh = *ShapedMesh();
  std::vector<Vec3> corners;
  for (const MeshVertex& vertex : mesh.Vertices()) corners.push_back(PlaceOf(vertex, matrices));
  // A negative determinant means mirroring, which turns front faces into back faces. The first
  // matrix speaks for all bones.
  const bool is_mirrored = glm::determinant(glm::mat3(matrices.front())) < 0;
  std::vector<WorldPart> parts;
  AddParts(parts);
  std::optional<float> nearest;
  for (const WorldPart& part : parts) {
    if (!IsLookedAt(*part.material)) continue;
    const auto& shader = part.material->GetShader();
    const Cull cull = shader ? shader->cull : Cull::Back;
    const Submesh range = RangeOf(part.submesh, mesh.Submeshes(), mesh.Indices());
    for (const uint32_t *index = mesh.Indices().data() + range.first, *end = index + range.count;
         index != end; index += 3) {
      const auto hit = HitTriangle(ray, {corners[index[0]], corners[index[1]], corners[index[2]]});
      // With back faces culled, a hit counts if it comes from the front, or from behind on a
      // mirrored model. Parts that cull their front are never hit.
      if (!hit || cull == Cull::Front || (cull == Cull::Back && hit->is_from_behind != is_mirrored)) continue;
      nearest = std::min(hit->distance, nearest.value_or(hit->distance));
    }
  }
  return nearest;
}

bool ModelRenderer::IsOwn(const std::shared_ptr<Material>& material) const {
  return std::find(_own.begin(), _own.end(), material) != _own.end();
}

// Copies are made once: a second call finds them in _own and leaves them alone. A shared material
// that fills two slots becomes two separate copies.
const ModelRenderer::Materials& ModelRenderer::OwnMaterials() {
  for (auto& material : _materials) {
    if (!material || IsOwn(material)) continue;
    material = material->Copy(material->Name() + " (Instance)");
    _own.push_back(material);
  }
  return _materials;
}

void ModelRenderer::SetMaterials(Materials materials) {
  _materials = std::move(materials);
  // Copies no longer in use are forgotten, so one that is set again later counts as shared.
  std::erase_if(_own, [this](const auto& own) {
    return std::find(_materials.begin(), _materials.end(), own) == _materials.end();
  });
}

void ModelRenderer::OnCopied(const Component& source) {
  // What the source changed for itself, the copy keeps, but may change apart.
  for (auto& material : _materials) {
    // _materials still holds the source's pointers here, and only the source knows which of them
    // were its own. Without the copy, both renderers would change the same material.
    if (!material || !static_cast<const ModelRenderer&>(source).IsOwn(material)) continue;
    material = material->Copy(material->Name());
    _own.push_back(material);
  }
}

void ModelRenderer::AddParts(std::vector<WorldPart>& parts) const {
  if (!_mesh) return;
  // With two submeshes, last is 1: slots 0 and 1 draw their own, slot 2 the whole mesh. Empty
  // slots draw nothing.
  const int last = static_cast<int>(_mesh->Submeshes().size()) - 1;
  const BakedShare baked{_light_map, Vec4(_light_map_scale, _light_map_offset),
                         (_probed_at ? *_probed_at : Owner()).Position()};
  for (int slot = 0; slot < static_cast<int>(_materials.size()); ++slot) {
    const Material* material = _materials[static_cast<size_t>(slot)].get();
    if (material == nullptr) continue;
    const auto& shader = material->GetShader();
    const bool is_plain = slot <= last && shader && shader->blend == Blend::Opaque;
    parts.push_back({this, material, slot <= last ? slot : Submesh::ALL, is_plain, {}, baked});
  }
}

void ModelRenderer::OnEnabled() {
  WorldRenderer::OnEnabled();
  // Found out only on enabling; a later move in the tree doesn't change it until then.
  _throws_shadow = !Owner().GetAbove<PaintedLight>();
}

// Points to the renderer's own _placed, which the next call updates.
const PlacedModel* ModelRenderer::Placed() const {
  if (!_mesh) return nullptr;
  static auto& matrices = *new std::vector<Mat4>;
  matrices.clear();
  PlaceInto(matrices);
  _placed.Update(ShapedMesh(), matrices);
  return &_placed;
}

void ModelRenderer::AddAppearance(Appearance& all) const {
  // Pose and shapes enter through the version, so Placed must bring the model up to date first.
  const PlacedModel* model = Placed();
  all.Add(model ? model->Version() : uint64_t{0});
  all.Add(_throws_shadow);
  all.Add(_light_map);
  all.Add(Vec4(_light_map_scale, _light_map_offset));
  all.Add((_probed_at ? *_probed_at : Owner()).Position());
  for (const auto& material : _materials) all.Add(material.get());
}

Bounds MeshRenderer::WorldBounds() const {
  return _mesh ? Moved(ShapedMesh()->Box(), Owner().LocalToWorld()) : Bounds{Owner().Position(), Vec3(0)};
}

void MeshRenderer::PlaceInto(std::vector<Mat4>& matrices) const {
  matrices.push_back(Owner().LocalToWorld());
}

void MeshRenderer::Draw(const View& view, const WorldPart& part) const {
  DrawModel(view, *ShapedMesh(), part, {&Owner().LocalToWorld(), 1});
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  return _box.extents == Vec3(0) ? VisibleBounds() : Moved(_box, RootBone().LocalToWorld());
}

// Needs a mesh, which callers check. A missing bone is replaced by the own object rather than
// skipped, as vertices name their bones by position in this list.
void SkinnedMeshRenderer::PlaceInto(std::vector<Mat4>& matrices) const {
  const std::vector<Mat4>& bones_from_mesh = _mesh->BonesFromMesh();
  for (size_t i = 0; i < bones_from_mesh.size(); ++i) {
    const SceneObject* bone = i < _bones.size() ? _bones[i].Get() : nullptr;
    matrices.push_back((bone ? *bone : Owner()).LocalToWorld() * bones_from_mesh[i]);
  }
}

Bounds SkinnedMeshRenderer::VisibleBounds() const {
  // Limbs may reach far out of the box around the root bone.
  std::optional<Bounds> all;
  const Mesh* mesh = ShapedMesh().get();
  for (size_t i = 0; mesh != nullptr && i < mesh->BoneBoxes().size(); ++i) {
    const SceneObject* bone = i < _bones.size() ? _bones[i].Get() : nullptr;
    // Bones without a box add nothing; missing bones fall back as in PlaceInto, so the bounds fit
    // what is drawn.
    if (!mesh->BoneBoxes()[i]) continue;
    Include(all, Moved(*mesh->BoneBoxes()[i], (bone ? *bone : Owner()).LocalToWorld()));
  }
  return all.value_or(Bounds{Owner().Position(), Vec3(0)});
}

void SkinnedMeshRenderer::FitBox() {
  if (!_mesh) return;
  const Mat4 from_world = RootBone().WorldToLocal();
  std::vector<Mat4> matrices;
  PlaceInto(matrices);
  // Takes the world out again, so the box is relative to the root bone and WorldBounds can move it
  // along.
  for (Mat4& matrix : matrices) matrix = from_world * matrix;
  std::optional<Bounds> box;
  for (const MeshVertex& vertex : _mesh->Vertices()) Include(box, {PlaceOf(vertex, matrices), Vec3(0)});
  _box = box.value_or(Bounds{});
}

void SkinnedMeshRenderer::Draw(const View& view, const WorldPart& part) const {
  std::vector<Mat4> matrices;
  PlaceInto(matrices);
  DrawModel(view, *ShapedMesh(), part, matrices);
}

}  // namespace engine
