// Renderers of meshes: stiff ones, and ones that bones bend (skinning).
#pragma once

#include "engine/graphics/Mesh.h"
#include "engine/graphics/PlacedModels.h"
#include "engine/graphics/WorldRenderer.h"

#include <map>
#include <span>
#include <string>
#include <string_view>

namespace engine {

// How far the shapes of a model are pushed, by their names: 0 not at all, 1 all the way. Documents say
// { "_shapes": { "Smile": 1 } }, animations "SkinnedMeshRenderer._shapes.Smile".
struct ShapeWeights : std::map<std::string, float, std::less<>> {
  std::span<float> Numbers(std::string_view shape);
};

template <>
struct JsonFormat<ShapeWeights> {
  // Those that the document doesn't name stay as they are.
  static void Read(ShapeWeights& field, const boost::json::value& value, const JsonContext& context);
};

// Each material draws the submesh of the same number; those beyond draw the whole mesh once more, which is
// how outlines are put on a model.
class ModelRenderer : public WorldRenderer {
 public:
  using Materials = std::vector<std::shared_ptr<Material>>;

  // As they are drawn. Changing one changes all that use it.
  const Materials& SharedMaterials() const { return _materials; }
  // For changing: what still is shared is replaced by a copy of the renderer's own, "<name> (Instance)".
  const Materials& OwnMaterials();
  // Own copies among them stay own, others are shared.
  void SetMaterials(Materials materials);

  void AddParts(std::vector<WorldPart>& parts) const override;
  void OnCopied(const Component& source) override;
  void OnEnabled() override;
  const PlacedModel* Placed() const override;
  bool ThrowsShadow() const override { return _throws_shadow; }
  void AddAppearance(Appearance& all) const override;
  // How far along a ray one sees the model, as it stands now. What one looks through doesn't count.
  std::optional<float> SeenAlong(const Ray& ray) const;

  std::shared_ptr<Mesh> _mesh;
  ShapeWeights _shapes;
  // Which of the scene's light maps lies on it, -1 for none, and where in it the second coordinates are. Only
  // models with the same place are drawn together.
  int _light_map = -1;
  Vec2 _light_map_scale{1};
  Vec2 _light_map_offset{0};
  // Where the light probes are asked, so that all parts of a model look alike; none: the own object.
  Ref<SceneObject> _probed_at;

 protected:
  // The mesh as its shapes form it now.
  const std::shared_ptr<Mesh>& ShapedMesh() const;
  // From the mesh to the world: one matrix, or that of each bone.
  virtual void PlaceInto(std::vector<Mat4>& matrices) const = 0;

 private:
  bool IsOwn(const std::shared_ptr<Material>& material) const;

  Materials _materials;
  Materials _own;
  bool _throws_shadow = false;
  mutable PlacedModel _placed;
  struct Shaped {
    std::shared_ptr<Mesh> from;
    std::vector<float> weights;
    std::shared_ptr<Mesh> mesh;
  };
  mutable Shaped _shaped;

  ENGINE_DESCRIBE(ModelRenderer, WorldRenderer, _mesh, _shapes, _materials, _light_map, _light_map_scale,
                  _light_map_offset, _probed_at)
};

class MeshRenderer : public ModelRenderer {
 public:
  Bounds WorldBounds() const override;
  void Draw(const View& view, const WorldPart& part) const override;

 protected:
  void PlaceInto(std::vector<Mat4>& matrices) const override;

  ENGINE_DESCRIBE(MeshRenderer, ModelRenderer)
};

class SkinnedMeshRenderer : public ModelRenderer {
 public:
  // Lies around the root bone and moves with it, whatever the other bones do.
  Bounds WorldBounds() const override;
  // Measures that box in the present pose.
  void FitBox();

  Bounds VisibleBounds() const override;
  void Draw(const View& view, const WorldPart& part) const override;

  Ref<SceneObject> _root_bone;           // none: the own object
  std::vector<Ref<SceneObject>> _bones;  // in the mesh's order
  Bounds _box;                           // as seen from the root bone; none: around all that the bones move

 protected:
  void PlaceInto(std::vector<Mat4>& matrices) const override;

 private:
  const SceneObject& RootBone() const { return _root_bone ? *_root_bone : Owner(); }

  ENGINE_DESCRIBE(SkinnedMeshRenderer, ModelRenderer, _root_bone, _bones, _box)
};

}  // namespace engine
