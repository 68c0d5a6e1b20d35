// What stands on the UI layers, in the order in which it covers each other.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

struct ShownPiece;

// Draws the layers, and tells what a touch finds. Both go by the same order, masks and groups.
class UiDrawing {
 public:
  // What catches touches under a point of the screen, front-most first. No object: there they are lost.
  static std::vector<PointerHit> Hits(Vec2 pixels);
  // What graphics without a material of their own are drawn with.
  static const Material& UsualMaterial();
  static void Draw(const View& view);
  static void AddAppearance(const View& view, std::vector<ShownPiece>& all);  // all that Draw hands on

 private:
  friend class Batches;
  struct Around;
  // Gives `use` what the view shows of each layer.
  template <class Use>
  static void Gather(const View& view, const Box2& drawn, const Use& use);
  template <class Visit>
  static void Walk(const SceneObject& object, Around around, const Mat4& to_pixels, const Visit& visit);
  static Around Above(const SceneObject& object, const Mat4& to_pixels);
};

// Opacity of an object with all below it, and whether touches reach them.
//
// One that lets none through is a panel. Nobody can have meant what comes up under a tapping finger: a panel
// catches touches once it has been seen for a moment in which none came.
class GroupAlpha : public Component {
 public:
  bool CatchesTouches() const { return _catches_touches && (_lets_through || _rested >= _rest); }
  void OnEnabled() override { _rested = 0; }
  void OnFrame() override;

  float _alpha = 1;
  bool _catches_touches = true;
  bool _lets_through = true;      // those that it doesn't catch; else nobody gets them
  bool _ignores_parents = false;  // groups further up don't count
  float _rest = 0.3f;             // how long a panel's first moment is, in seconds

 private:
  float _rested = 0;

  ENGINE_DESCRIBE(GroupAlpha, Component, _alpha, _catches_touches, _lets_through, _ignores_parents, _rest)
};

// Keeps what is below an object inside its rectangle, for the eye and for touches.
class Mask : public Component {
 public:
  // How far one sees beyond the rectangle: left, bottom, right, top. So a list goes on below what floats over
  // its end, and yet its last row comes to rest above that.
  Vec4 _beyond{0};

  ENGINE_DESCRIBE(Mask, Component, _beyond)
};

}  // namespace engine
