// Base of everything on a UI layer that can be seen or touched.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/graphics/Renderer.h"

namespace engine {

// The triangles of one graphic, in its object's own space. `FlatVertex::inside` is filled in afterwards.
struct FlatMesh {
  std::vector<FlatVertex> vertices;
  std::vector<uint16_t> indices;
  static constexpr size_t LARGEST = 65536;  // vertices; quads beyond are left out
  void AddQuad(const Box2& box, const Box2& uv, Pixel color);
};

// Parents are drawn before children, siblings in their order. Its mesh is kept until something changes.
class Graphic : public Component {
 public:
  Color GetColor() const { return _color; }
  void SetColor(Color color);
  float Alpha() const { return _color.a; }
  void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }
  // Multiplies every colour of the mesh: the look of a pressed or disabled control.
  void SetTint(Color tint) {
    if (_tint == tint) return;
    _tint = tint;
    MarkChanged();
  }
  const std::shared_ptr<Material>& GetMaterial() const { return _material; }
  // None: the usual look.
  void SetMaterial(std::shared_ptr<Material> material) { _material = std::move(material); }
  // A copy of the material for this graphic alone, made when first asked for; of the usual one if it has
  // none.
  Material& OwnMaterial();
  bool CatchesTouches() const { return _catches_touches; }
  void SetCatchesTouches(bool catches) { _catches_touches = catches; }

  // Whether a point, seen from the pivot, hits it.
  virtual bool IsHit(Vec2 local_point) const;

  void OnAdded() override { Owner().AddRect(); }  // an object that shows something is a UI object
  void OnRectChanged() override { MarkChanged(); }
  void OnFieldsChanged() override { MarkChanged(); }

 protected:
  friend class Batches;
  // Builds the mesh for the current rectangle; `pixels_per_unit` is for what must be sharp.
  virtual void BuildMesh(FlatMesh& mesh, float pixels_per_unit) = 0;
  // A point of the object that has to stand on a pixel's corner for the mesh to be sharp.
  virtual std::optional<Vec2> SharpPoint() const { return std::nullopt; }
  // Asked for after BuildMesh. It stands in for the material's own main texture.
  virtual const Texture* MainTexture() const { return nullptr; }
  void MarkChanged() { _changed = true; }
  // The pixels per unit that the next mesh is for, as far as one can tell; 0: it was never drawn.
  float MeshScale() const { return IsGrowing() ? _mesh_scale : _seen_scale; }

  Color _color{1, 1, 1, 1};
  std::shared_ptr<Material> _material;
  bool _catches_touches = true;

 private:
  bool IsGrowing() const;
  const FlatMesh& UpToDateMesh(float pixels_per_unit);
  // What is missing to a sharp picture, in the object's own units. None while it moves, or it would tremble.
  Vec2 WayToPixels(const Mat4& to_pixels, float pixels_per_unit);

  std::shared_ptr<Material> _own_material;  // the same as _material while that is a copy of its own
  Color _tint{1, 1, 1, 1};
  FlatMesh _mesh;
  Box2 _mesh_box;
  float _mesh_scale = 0;  // the pixels per unit that the mesh was built for
  bool _changed = true;
  float _seen_scale = 0;
  int64_t _scaled_in = 0;  // the frame
  Vec2 _seen_at{0};        // pixels
  int64_t _seen_in = -1;
  bool _is_still = false;

  ENGINE_DESCRIBE(Graphic, Component, _color, _material, _catches_touches)
};

}  // namespace engine
