// How UI objects share out room: what each would like, and who decides.
#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

// Along one axis, in layout units.
struct LayoutSize {
  float min = 0;
  float preferred = 0;
  float flexible = 0;  // its share of what is left over
};

// A component that knows how much room its object would like implements this beside its base: texts, images,
// groups. The largest wish on an object counts; a LayoutElement overrules them.
class LayoutItem {
 public:
  virtual ~LayoutItem() = default;
  // The height is asked for once the width is set, and may depend on it.
  virtual LayoutSize WantedSize(Axis axis) const = 0;
};

class Layout {
 public:
  // What the component would like has changed (a new text, another sprite). Cheap: the work is done before
  // the next read of any rectangle. Not needed when only the component's own rectangle has changed.
  static void MarkChanged(Component& component);
  static LayoutSize WantedSize(const SceneObject& object, Axis axis);
  // Lays out the object and all below anew, now. Only for layout that depends on what nobody has reported.
  static void Rebuild(SceneObject& object);
  // Does all that is owed.
  static void Settle() { Settle(nullptr); }

 private:
  friend class LayoutController;
  friend class LayoutGroup;
  friend class LinearGroup;
  friend class GridGroup;

  // Only what the object stands in, when one is given.
  static void Settle(const SceneObject* read);
  static void SettleFor(const Transform& read);
  static void FindChangedTops();
  static SceneObject* FindTop(SceneObject& from);
  static void LayOut(SceneObject& top);
  static void Arrange(SceneObject& object, Axis axis);
  static class LayoutGroup* GroupOf(const SceneObject& object);
  static std::optional<float> FittedLength(const SceneObject& object, Axis axis);
  // Changes a rectangle along one axis, in the layout's own name.
  template <class Change>
  static void SetRect(SceneObject& object, Axis axis, Change&& change);
  // `start` counts from the parent's left or upper edge.
  static void Place(SceneObject& child, Axis axis, float start, float length);
  // Whether the layout itself is setting the rectangle of this object or of a child.
  static bool IsSetting(const SceneObject& object);
};

}  // namespace engine
