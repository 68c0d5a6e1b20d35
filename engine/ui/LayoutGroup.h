// Components that lay out UI objects: groups place their children, fitters size their own object.
#pragma once

#include "engine/ui/Layout.h"

#include <optional>

namespace engine {

enum class Align {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};
BOOST_DESCRIBE_ENUM(Align, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight,
                    LowerLeft, LowerCenter, LowerRight)

// Base of what takes part in layout. A group or fitter that is switched off leaves everything where it is.
class LayoutController : public Component {
 public:
  // New ones and copies owe their first layout, also on objects that never become active.
  LayoutController() { Layout::MarkChanged(*this); }
  void OnEnabled() override { Layout::MarkChanged(*this); }
  void OnRectChanged() override;

 protected:
  template <class T>
  void Change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    Layout::MarkChanged(*this);
  }

 private:
  ENGINE_DESCRIBE(LayoutController, Component)
};

// ---- Groups ---------------------------------------------------------------------------------

// Places its children; those that are hidden or say so take no room.
class LayoutGroup : public LayoutController, public LayoutItem {
 public:
  Vec4 Padding() const { return _padding; }  // left, bottom, right, top
  Vec2 Spacing() const { return _spacing; }
  void SetSpacing(Vec2 spacing) { Change(_spacing, spacing); }

  LayoutSize WantedSize(Axis axis) const override;
  void OnChildrenChanged() override;

 protected:
  friend class Layout;
  virtual LayoutSize Measure(Axis axis) const = 0;
  virtual void Arrange(Axis axis) = 0;

  // A child, and what is known of it until it changes: a row more in a long list costs little.
  struct Item {
    Ref<SceneObject> child;
    bool is_ignored = false;
    bool takes_part = false;
    Vec2 size{0};
    uint32_t components = 0;  // which there are and which of them are switched on, as one number
    // Each axis on its own: what the child would like, and whether something in it must be placed anew.
    std::array<std::optional<LayoutSize>, 2> wanted{};
    std::array<bool, 2> owes{true, true};
  };
  // The children that take part.
  const std::vector<Item*>& Items() const;
  // `start` counts from the left or upper edge.
  static void Place(Item& item, Axis axis, float start, float length);
  void ForgetWanted();  // of the children
  float PaddingAlong(Axis axis) const;
  // From the left or upper edge to the children.
  float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? _padding.x : _padding.w; }
  // Its own length without the padding.
  float Room(Axis axis) const;
  // How much of the free room lies before the children.
  float AlignShare(Axis axis) const;

  Vec4 _padding{0};
  Vec2 _spacing{0};
  Align _align = Align::UpperLeft;

 private:
  // Each axis on its own: what was measured, and whether the children must be placed anew.
  mutable std::array<std::optional<LayoutSize>, 2> _measured;
  std::array<bool, 2> _owes{true, true};

  void ArrangeAll(Axis axis);  // the children, and then what is below them
  void UpdateItems() const;
  mutable std::vector<Item> _items;  // all children
  mutable std::vector<Item*> _taking_part;
  mutable bool _knows_items = false;
  bool _is_arranging = false;

  ENGINE_DESCRIBE(LayoutGroup, LayoutController, _padding, _spacing, _align)
};

// Children in a row or a column. As it stands they keep their sizes; `_control` gives them the size they
// want, and `_expand` shares out what is left over: between their sizes where it controls them, else between
// their places.
class LinearGroup : public LayoutGroup {
 public:
  void SetControl(bool width, bool height);

 protected:
  explicit LinearGroup(Axis axis) : _axis(axis) {}
  LayoutSize Measure(Axis axis) const override;
  void Arrange(Axis axis) override;

  bool _control_width = false;
  bool _control_height = false;
  bool _expand_width = false;
  bool _expand_height = false;

 private:
  bool Controls(Axis axis) const { return axis == Axis::Horizontal ? _control_width : _control_height; }
  bool Expands(Axis axis) const { return axis == Axis::Horizontal ? _expand_width : _expand_height; }
  LayoutSize SizeOf(Item& item, Axis axis) const;
  void ArrangeAlong(Axis axis);
  void ArrangeAcross(Axis axis);

  Axis _axis;

  ENGINE_DESCRIBE(LinearGroup, LayoutGroup, _control_width, _control_height, _expand_width, _expand_height)
};

class HorizontalGroup : public LinearGroup {
 public:
  HorizontalGroup() : LinearGroup(Axis::Horizontal) {}
  ENGINE_DESCRIBE(HorizontalGroup, LinearGroup)
};

class VerticalGroup : public LinearGroup {
 public:
  VerticalGroup() : LinearGroup(Axis::Vertical) {}
  ENGINE_DESCRIBE(VerticalGroup, LinearGroup)
};

// Children in cells of one size, row by row from the top, or column by column from the left.
class GridGroup : public LayoutGroup {
 public:
  Vec2 CellSize() const { return _cell_size; }
  void SetCellSize(Vec2 size) { Change(_cell_size, size); }
  // 0: as many as there is room for. Fixed rows count only where the columns aren't fixed.
  void SetColumns(int columns) { Change(_columns, columns); }
  void SetRows(int rows) { Change(_rows, rows); }

 protected:
  LayoutSize Measure(Axis axis) const override;
  void Arrange(Axis axis) override;

 private:
  struct Counts {
    int columns, rows;
  };
  Counts CountCells(int items) const;

  Vec2 _cell_size{100};
  int _columns = 0;
  int _rows = 0;
  bool _by_column = false;
  bool _last_fills_row = false;  // it gets the cells that would stay empty beside it

  ENGINE_DESCRIBE(GridGroup, LayoutGroup, _cell_size, _columns, _rows, _by_column, _last_fills_row)
};

// Overrules what an object's other components want, or keeps it out of its parent's group.
class LayoutElement : public LayoutController {
 public:
  // Below 0: no say.
  Vec2 Min() const { return _min; }
  void SetPreferred(Vec2 size) { Change(_preferred, size); }
  Vec2 Preferred() const { return _preferred; }
  Vec2 Flexible() const { return _flexible; }
  bool IsIgnored() const { return _ignored; }

  void OnDisabled() override { Layout::MarkChanged(*this); }
  void OnRectChanged() override {}

 private:
  Vec2 _min{-1};
  Vec2 _preferred{-1};
  Vec2 _flexible{-1};
  bool _ignored = false;

  ENGINE_DESCRIBE(LayoutElement, LayoutController, _min, _preferred, _flexible, _ignored)
};

// ---- Fitters --------------------------------------------------------------------------------

// Sizes its own object. A group that controls an object's size goes first.
class Fitter : public LayoutController {
 public:
  // None: it leaves this axis alone.
  virtual std::optional<float> Length(Axis axis) const = 0;

 private:
  ENGINE_DESCRIBE(Fitter, LayoutController)
};

enum class Fit { Free, Min, Preferred };
BOOST_DESCRIBE_ENUM(Fit, Free, Min, Preferred)

// As large as the content wants.
class SizeFitter : public Fitter {
 public:
  void SetFit(Axis axis, Fit fit) { Change(axis == Axis::Horizontal ? _width : _height, fit); }
  std::optional<float> Length(Axis axis) const override;

 private:
  Fit _width = Fit::Free;
  Fit _height = Fit::Free;

  ENGINE_DESCRIBE(SizeFitter, Fitter, _width, _height)
};

enum class AspectMode { None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };
BOOST_DESCRIBE_ENUM(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)

// Keeps the ratio of width to height.
class AspectFitter : public Fitter {
 public:
  AspectMode Mode() const { return _mode; }
  void SetMode(AspectMode mode) { Change(_mode, mode); }
  float Ratio() const { return _ratio; }
  void SetRatio(float ratio) { Change(_ratio, ratio); }
  std::optional<float> Length(Axis axis) const override;
  bool FollowsParent() const {
    return _mode == AspectMode::FitInParent || _mode == AspectMode::EnvelopeParent;
  }

 private:
  AspectMode _mode = AspectMode::None;
  float _ratio = 1;

  ENGINE_DESCRIBE(AspectFitter, Fitter, _mode, _ratio)
};

}  // namespace engine
