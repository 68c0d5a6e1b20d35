// What stands in the world and is seen by cameras.
#pragma once

#include "engine/core/Component.h"
#include "engine/graphics/Appearance.h"
#include "engine/graphics/Renderer.h"

#include <memory>
#include <optional>
#include <vector>

namespace engine {

class PlacedModel;

// What a model takes of the scene's baked light.
struct BakedShare {
  int map = -1;            // the light map's number
  Vec4 place{1, 1, 0, 0};  // where in it the second coordinates lie: scale, then offset
  Vec3 probed_at{0};
};

// One thing to draw with one material.
struct WorldPart {
  const class WorldRenderer* renderer = nullptr;
  const Material* material = nullptr;
  int submesh = 0;
  bool is_placed = false;  // drawn together with others, out of the renderer's Placed()
  Bounds box;              // of the whole renderer
  BakedShare baked;
};

// Opaque parts are drawn first. Then come the others: by sorting layer, by order, and from back to front.
class WorldRenderer : public Component {
 public:
  // As things are now, on inactive objects too.
  virtual Bounds WorldBounds() const = 0;
  // Around everything that is drawn below an object, itself included; none where there is nothing.
  static std::optional<Bounds> BoundsBelow(const SceneObject& object, bool include_inactive = false);

  void OnEnabled() override;
  void OnDisabled() override;

  // For the renderer.
  virtual Bounds VisibleBounds() const { return WorldBounds(); }
  virtual void AddParts(std::vector<WorldPart>& parts) const = 0;
  virtual void Draw(const View& view, const WorldPart& part) const = 0;
  // Of models: where all their corners are now.
  virtual const PlacedModel* Placed() const { return nullptr; }
  virtual bool ThrowsShadow() const { return false; }
  // All that its parts and its shadow depend on, but its layer and order.
  virtual void AddAppearance(Appearance& all) const { all.AddUnknown(); }

  int _sorting_layer = 0;  // its id
  int _order = 0;

  ENGINE_DESCRIBE(WorldRenderer, Component, _sorting_layer, _order)
};

}  // namespace engine
