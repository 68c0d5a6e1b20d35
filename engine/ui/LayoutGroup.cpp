/*
 * Measures the children of rows, columns and grids and places them, one axis at a time, and works
 * out the lengths that fitters give their own objects. Layout drives it: WantedSize measures once
 * and remembers, and ArrangeAll refreshes the item list, places the children and then passes on to
 * nested groups whose size has changed. The horizontal axis has to come first, since heights may
 * depend on widths. The remembered sizes and items hold only until Layout or a change among the
 * children discards them.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/core/ComponentType.h"

#include <algorithm>
#include <cmath>

namespace engine {

ENGINE_COMPONENT_BASE(LayoutController)
ENGINE_COMPONENT_BASE(LayoutGroup)
ENGINE_COMPONENT_BASE(LinearGroup)
ENGINE_COMPONENT_BASE(Fitter)
ENGINE_COMPONENT(HorizontalGroup)
ENGINE_COMPONENT(VerticalGroup)
ENGINE_COMPONENT(GridGroup)
ENGINE_COMPONENT(LayoutElement)
ENGINE_COMPONENT(SizeFitter)
ENGINE_COMPONENT(AspectFitter)

void LayoutController::OnRectChanged() {
  // Rectangles set by the layout itself are not reported, or each placing would ask for another
  // layout.
  if (!Layout::IsSetting(Owner())) Layout::MarkChanged(*this);
}

// ---- Groups ---------------------------------------------------------------------------------

void LayoutGroup::OnChildrenChanged() {
  const bool is_own_work = Layout::IsSetting(Owner());
  // The group's own placing leaves the list valid. A change from elsewhere makes it stale even in
  // the middle of arranging, but it is read anew only afterwards.
  if (!_is_arranging || !is_own_work) _knows_items = false;
  if (!is_own_work) Layout::MarkChanged(*this);
}

LayoutSize LayoutGroup::WantedSize(Axis axis) const {
  std::optional<LayoutSize>& measured = _measured[static_cast<size_t>(axis)];
  if (!measured) measured = Measure(axis);
  return *measured;
}

void LayoutGroup::UpdateItems() const {
  if (std::exchange(_knows_items, true)) return;
  size_t count = 0;
  for (SceneObject& child : Owner().Children()) {
    if (!child.HasRect()) continue;
    // Items are reused while the order of children matches. When B of A, B, C is gone, C meets B's
    // item, everything from there on is cut off, and C gets a new item.
    if (count < _items.size() && _items[count].child != &child) _items.resize(count);
    if (count == _items.size()) _items.emplace_back();
    Item& item = _items[count++];
    // A number for how many components there are and which are enabled: one enabled gives 1 * 3 +
    // 2 = 5, one disabled 4, two enabled 17. A difference means that the item must be made anew.
    uint32_t components = 1;
    for (const auto& component : child.Components())
      components = components * 3 + (component->IsEnabled() && !component->IsDestroyed() ? 2 : 1);
    UiRect& rect = child.Rect();
    // The flag comes first in the condition, so that it is cleared whatever the number says.
    if (std::exchange(rect._wants_anew, false) || item.components != components) {
      const Ref<LayoutElement> element = child.Get<LayoutElement>();
      item = {child, element && element->IsEnabled() && element->IsIgnored()};
      item.components = components;
    }
    // Resized by somebody else since the last look; wishes measured at the old size no longer
    // hold.
    if (item.size != rect._size) {
      item.size = rect._size;
      item.wanted = {};
    }
    item.takes_part = !item.is_ignored && child.IsActiveSelf();
  }
  _items.resize(count);
  // These are pointers into _items, so they are collected only once that list has its final
  // length; growing it could move the items.
  _taking_part.clear();
  for (Item& item : _items)
    if (item.takes_part) _taking_part.push_back(&item);
}

const std::vector<LayoutGroup::Item*>& LayoutGroup::Items() const {
  // While arranging, the pointers that Arrange is walking through must stay valid.
  if (!_is_arranging) UpdateItems();
  return _taking_part;
}

void LayoutGroup::ForgetWanted() {
  for (Item& item : _items) item.wanted = {};
}

void LayoutGroup::ArrangeAll(Axis axis) {
  UpdateItems();
  _is_arranging = true;  // the list stays as it is, whatever listeners do
  // The deleter runs even for a null pointer, and also when Arrange throws, so the flag can't stay
  // set.
  const std::shared_ptr<void> done(nullptr, [this](void*) { _is_arranging = false; });
  Arrange(axis);
  // Only after all children are placed. A child that is no group, or whose group owes nothing on
  // this axis, costs just the call.
  for (Item& item : _items)
    if (std::exchange(item.owes[static_cast<size_t>(axis)], false)) Layout::Arrange(*item.child, axis);
}

void LayoutGroup::Place(Item& item, Axis axis, float start, float length) {
  Layout::Place(*item.child, axis, start, length);
  const Vec2 size = item.child->Rect()._size;
  if (size == item.size) return;
  if (size.x != item.size.x) item.wanted[1].reset();  // texts break their lines at the new width
  item.size = size;
  // A new size on one axis may change what lies below on both. The vertical debt waits for the
  // vertical pass.
  item.owes = {true, true};
}

float LayoutGroup::PaddingAlong(Axis axis) const {
  return axis == Axis::Horizontal ? _padding.x + _padding.z : _padding.y + _padding.w;
}

float LayoutGroup::Room(Axis axis) const {
  // Negative when the padding is larger than the group.
  return Owner().Rect().Size()[static_cast<int>(axis)] - PaddingAlong(axis);
}

float LayoutGroup::AlignShare(Axis axis) const {
  // The nine alignments count row by row from the upper left: 5 gives 5 % 3 = 2, so 1 (right), and
  // 5 / 3 = 1, so 0.5 (middle).
  const int place = static_cast<int>(_align);
  return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

void LinearGroup::SetControl(bool width, bool height) {
  // Control decides whether a child's wish or its own size was remembered.
  ForgetWanted();
  Change(_control_width, width);
  Change(_control_height, height);
}

LayoutSize LinearGroup::SizeOf(Item& item, Axis axis) const {
  std::optional<LayoutSize>& known = item.wanted[static_cast<size_t>(axis)];
  LayoutSize size;
  if (known) {
    size = *known;
  } else {
    const SceneObject& child = *item.child;
    if (Controls(axis)) {
      size = Layout::WantedSize(child, axis);
    } else {
      const float own = child.Rect().Size()[static_cast<int>(axis)];
      // A fitter's answer goes before the current size, which the fitter may not have set yet.
      // With min equal to preferred, such a child is never squeezed.
      size.min = size.preferred = Layout::FittedLength(child, axis).value_or(own);
    }
    // What keeps its ratio may look at the group's size, too.
    if (!child.Get<AspectFitter>()) known = size;
  }
  // Added after remembering, so the stored size is free of the group's own settings for expanding.
  if (Expands(axis)) size.flexible = std::max(size.flexible, 1.0f);
  return size;
}

LayoutSize LinearGroup::Measure(Axis axis) const {
  LayoutSize total;
  const std::vector<Item*>& items = Items();
  for (Item* item : items) {
    const LayoutSize size = SizeOf(*item, axis);
    // Along the group's axis the sizes add up, across it the largest counts. Preferred widths of
    // 50 and 30 with a spacing of 10 and padding of 20 make 110 in a row, but 70 in a column.
    if (axis == _axis) {
      total.min += size.min;
      total.preferred += size.preferred;
      total.flexible += size.flexible;
    } else {
      total.min = std::max(total.min, size.min);
      total.preferred = std::max(total.preferred, size.preferred);
      total.flexible = std::max(total.flexible, size.flexible);
    }
  }
  float between = PaddingAlong(axis);
  if (axis == _axis && !items.empty())
    between += _spacing[static_cast<int>(axis)] * static_cast<float>(items.size() - 1);
  total.min += between;
  total.preferred += between;
  return total;
}

void LinearGroup::Arrange(Axis axis) {
  axis == _axis ? ArrangeAlong(axis) : ArrangeAcross(axis);
}

void LinearGroup::ArrangeAlong(Axis axis) {
  const LayoutSize total = WantedSize(axis);
  // The padding is put back because the total includes it.
  const float room = Room(axis) + PaddingAlong(axis);
  const float left_over = std::max(room - total.preferred, 0.0f);
  // Too little room: everybody gives up the same part of what lies between preferred and least.
  const float squeeze = total.preferred > total.min
                            ? std::clamp((total.preferred - room) / (total.preferred - total.min), 0.0f, 1.0f)
                            : 0;

  float start = PaddingBefore(axis);
  // With nobody to take the rest, it goes in front of and behind the whole line: 40 left over and
  // centred starts 20 later.
  if (total.flexible <= 0) start += left_over * AlignShare(axis);
  for (Item* item : Items()) {
    const LayoutSize size = SizeOf(*item, axis);
    // Two children with min 20 and preferred 100 in a room of 120 have a squeeze of (200 - 120) /
    // (200 - 40) = 0.5 and get 60 each. Below the minimum the squeeze stays at 1 and the children
    // run over the edge.
    float slot = size.preferred - (size.preferred - size.min) * squeeze;
    if (total.flexible > 0) slot += left_over * size.flexible / total.flexible;
    const float length = Controls(axis) ? slot : size.preferred;
    // An uncontrolled child keeps its size and is aligned within its slot.
    Place(*item, axis, start + (slot - length) * AlignShare(axis), length);
    start += slot + _spacing[static_cast<int>(axis)];
  }
}

void LinearGroup::ArrangeAcross(Axis axis) {
  const float room = Room(axis);
  for (Item* item : Items()) {
    const LayoutSize size = SizeOf(*item, axis);
    float length = size.preferred;
    // A flexible child fills the room, another gets at most the room, but neither less than its
    // minimum: preferred 150 and min 120 in a room of 100 give 120.
    if (Controls(axis))
      length = std::max(size.flexible > 0 ? room : std::min(room, size.preferred), size.min);
    Place(*item, axis, PaddingBefore(axis) + (room - length) * AlignShare(axis), length);
  }
}

GridGroup::Counts GridGroup::CountCells(int items) const {
  // Rounded up: 7 items in lines of 3 need (7 + 2) / 3 = 3 lines.
  const auto lines = [items](int length) { return (items + length - 1) / length; };
  if (_columns > 0) return {_columns, lines(_columns)};
  if (_rows > 0) return {lines(_rows), _rows};
  const float step = _cell_size.x + _spacing.x;
  // The last cell has no spacing behind it, so one is added to the room: 320 with cells of 100 and
  // a spacing of 10 gives 330 / 110 = 3. The small extra keeps rounding errors from losing a
  // column.
  const float fitting = step > 0 ? (Room(Axis::Horizontal) + _spacing.x + 0.001f) / step : 1;
  // Clamped before the cast, which is undefined for floats that no int can hold. At least one
  // column also keeps the divisions valid.
  const int columns = static_cast<int>(std::clamp(fitting, 1.0f, 10000.0f));
  return {columns, lines(columns)};
}

LayoutSize GridGroup::Measure(Axis axis) const {
  const int i = static_cast<int>(axis);
  const int items = static_cast<int>(Items().size());
  const auto length = [&](int cells) {
    return PaddingAlong(axis) + static_cast<float>(cells) * (_cell_size[i] + _spacing[i]) -
           (cells > 0 ? _spacing[i] : 0);
  };
  if (axis == Axis::Horizontal && _columns <= 0 && _rows <= 0) {
    // Its width is free: one column at least, and a square by choice.
    const int columns = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(items))));
    return {length(std::min(items, 1)), length(columns), 0};
  }
  // With neither count fixed, the rows follow from the group's present width, which must be set by
  // then.
  const Counts counts = CountCells(items);
  const float wanted = length(axis == Axis::Horizontal ? counts.columns : counts.rows);
  return {wanted, wanted, 0};
}

void GridGroup::Arrange(Axis axis) {
  const int i = static_cast<int>(axis);
  const std::vector<Item*>& items = Items();
  const int count = static_cast<int>(items.size());
  // No items can mean no lines, and the divisions below would be by zero.
  if (count == 0) return;
  const Counts counts = CountCells(count);
  const bool fills_row = _last_fills_row && !_by_column && axis == Axis::Horizontal;
  // Fewer items than a line holds are aligned among themselves.
  const int cells = axis == Axis::Horizontal ? counts.columns : counts.rows;
  const int across = fills_row ? cells : std::min(cells, count);
  const float step = _cell_size[i] + _spacing[i];
  const float used = static_cast<float>(across) * step - _spacing[i];
  const float start = PaddingBefore(axis) + (Room(axis) - used) * AlignShare(axis);
  for (int item = 0; item < count; ++item) {
    const int column = _by_column ? item / counts.rows : item % counts.columns;
    const int row = _by_column ? item % counts.rows : item / counts.columns;
    const auto cell = static_cast<float>(axis == Axis::Horizontal ? column : row);
    // The last item also covers the free cells behind it: the seventh in 3 columns stands in
    // column 0 and gets 2 more steps.
    const auto more_cells = static_cast<float>(fills_row && item == count - 1 ? across - 1 - column : 0);
    Place(*items[static_cast<size_t>(item)], axis, start + cell * step, _cell_size[i] + more_cells * step);
  }
}

// ---- Fitters --------------------------------------------------------------------------------

std::optional<float> SizeFitter::Length(Axis axis) const {
  const Fit fit = axis == Axis::Horizontal ? _width : _height;
  // No value leaves this axis to whoever else sets it.
  if (fit == Fit::Free) return std::nullopt;
  const LayoutSize wanted = Layout::WantedSize(Owner(), axis);
  return fit == Fit::Min ? wanted.min : wanted.preferred;
}

std::optional<float> AspectFitter::Length(Axis axis) const {
  // Written this way round, the test also turns away a ratio that is not a number.
  if (_mode == AspectMode::None || !(_ratio > 0)) return std::nullopt;
  const bool horizontal = axis == Axis::Horizontal;
  if (FollowsParent()) {
    const Ref<SceneObject> parent = Owner().Parent();
    if (!parent || !parent->HasRect()) return std::nullopt;
    const Vec2 room = parent->Rect().Size();
    const float by_height = room.y * _ratio;
    // In a room of 200 by 100 with a ratio of 1, fitting takes the smaller width, 100, and
    // covering the larger, 200, which reaches over the parent's height.
    const float width =
        _mode == AspectMode::FitInParent ? std::min(room.x, by_height) : std::max(room.x, by_height);
    return horizontal ? width : width / _ratio;
  }
  const Vec2 size = Owner().Rect().Size();
  // Each of these two modes answers for one axis and reads the other. The height is set after the
  // width, so Layout marks the fitter changed when it sets a new height in this mode.
  if (horizontal && _mode == AspectMode::HeightControlsWidth) return size.y * _ratio;
  if (!horizontal && _mode == AspectMode::WidthControlsHeight) return size.x / _ratio;
  return std::nullopt;
}

}  // namespace engine
