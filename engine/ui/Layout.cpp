#include "engine/ui/Layout.h"

#include "engine/base/Log.h"
#include "engine/ui/LayoutGroup.h"

#include <algorithm>

namespace engine {

namespace {

// A round is enough for nested groups; what hangs on a group through plain objects or texts in its corners
// needs another. More means that two components undo each other's work.
constexpr int MOST_ROUNDS = 8;

std::vector<Ref<Component>> changed;
std::vector<Ref<SceneObject>> owing;  // the outermost groups or fitters above what has changed
bool settling = false;
const SceneObject* being_set = nullptr;

int Depth(const SceneObject& object) {
  int depth = 0;
  for (Ref<SceneObject> above = object.Parent(); above; above = above->Parent()) ++depth;
  return depth;
}

}  // namespace

bool Layout::IsSetting(const SceneObject& object) {
  return being_set != nullptr && (being_set == &object || being_set->Parent() == &object);
}

void Layout::MarkChanged(Component& component) {
  if (changed.empty() || changed.back() != &component) changed.emplace_back(component);
  if (!settling) UiRect::owed_layout = &SettleFor;
}

LayoutGroup* Layout::GroupOf(const SceneObject& object) {
  for (const auto& component : object.Components())
    if (!component->IsDestroyed() && component->IsEnabled())
      if (auto* group = dynamic_cast<LayoutGroup*>(component.get())) return group;
  return nullptr;
}

std::optional<float> Layout::FittedLength(const SceneObject& object, Axis axis) {
  for (const auto& component : object.Components())
    if (!component->IsDestroyed() && component->IsEnabled())
      if (const auto* fitter = dynamic_cast<Fitter*>(component.get()))
        if (const std::optional<float> length = fitter->Length(axis)) return length;
  return std::nullopt;
}

LayoutSize Layout::WantedSize(const SceneObject& object, Axis axis) {
  if (UiRect::owed_layout) Settle();
  const int i = static_cast<int>(axis);
  LayoutSize wanted;
  const LayoutElement* element = nullptr;
  for (const auto& component : object.Components()) {
    if (component->IsDestroyed() || !component->IsEnabled()) continue;
    if (const auto* aspect = dynamic_cast<AspectFitter*>(component.get())) {
      if (const std::optional<float> length = aspect->Length(axis)) return {*length, *length, 0};
    } else if (const auto* item = dynamic_cast<LayoutItem*>(component.get())) {
      const LayoutSize size = item->WantedSize(axis);
      wanted.min = std::max(wanted.min, size.min);
      wanted.preferred = std::max(wanted.preferred, size.preferred);
      wanted.flexible = std::max(wanted.flexible, size.flexible);
    } else if (const auto* found = dynamic_cast<LayoutElement*>(component.get())) {
      element = found;
    }
  }
  if (element != nullptr) {
    if (element->Min()[i] >= 0) wanted.min = element->Min()[i];
    if (element->Preferred()[i] >= 0) wanted.preferred = element->Preferred()[i];
    if (element->Flexible()[i] >= 0) wanted.flexible = element->Flexible()[i];
  }
  wanted.preferred = std::max(wanted.preferred, wanted.min);
  return wanted;
}

void Layout::Rebuild(SceneObject& object) {
  for (LayoutController* controller : object.GetAllBelow<LayoutController>(true)) MarkChanged(*controller);
  Settle();
}

template <class Change>
void Layout::SetRect(SceneObject& object, Axis axis, Change&& change) {
  UiRect& rect = object.Rect();
  const Vec2 size = rect._size;
  const SceneObject* const outer = std::exchange(being_set, &object);
  change(rect);
  being_set = outer;
  if (size == rect._size) return;

  if (LayoutGroup* group = GroupOf(object)) {
    group->_owes[static_cast<size_t>(axis)] = true;
    if (axis == Axis::Horizontal) {  // texts break their lines at the new width
      group->_owes[1] = true;
      group->_measured[1].reset();
    }
  }
  if (axis == Axis::Vertical)
    if (const Ref<AspectFitter> aspect = object.Get<AspectFitter>())
      if (aspect->Mode() == AspectMode::HeightControlsWidth) MarkChanged(*aspect);
}

void Layout::Place(SceneObject& child, Axis axis, float start, float length) {
  SetRect(child, axis, [&](UiRect& rect) { rect.SetInset(axis, axis == Axis::Horizontal, start, length); });
}

// Everything up to the outermost group that the object takes part in must be measured and placed anew.
SceneObject* Layout::FindTop(SceneObject& from) {
  SceneObject* top = from.Get<Fitter>() ? &from : nullptr;
  for (SceneObject* object = &from; object != nullptr; object = object->Parent().Get()) {
    if (object->HasRect()) object->Rect()._wants_anew = true;
    if (LayoutGroup* group = GroupOf(*object)) {
      group->_owes = {true, true};
      group->_measured = {};
      group->_knows_items = false;
      top = object;
    } else if (object != &from) {
      break;
    }
  }
  return top;
}

// The group's children along one axis, and then what is below them. What hasn't changed is skipped.
void Layout::Arrange(SceneObject& object, Axis axis) {
  LayoutGroup* group = GroupOf(object);
  if (group == nullptr || !std::exchange(group->_owes[static_cast<size_t>(axis)], false)) return;
  group->ArrangeAll(axis);
}

void Layout::LayOut(SceneObject& top) {
  // Hangs on the parent's corners, so as to hear of its changes.
  if (const Ref<AspectFitter> aspect = top.Get<AspectFitter>();
      aspect && aspect->IsEnabled() && aspect->FollowsParent())
    SetRect(top, Axis::Horizontal, [](UiRect& rect) { rect.Fill(); });
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    if (const std::optional<float> length = FittedLength(top, axis))
      SetRect(top, axis, [&](UiRect& rect) { rect.SetSize(axis, *length); });
    Arrange(top, axis);
  }
}

void Layout::FindChangedTops() {
  for (const Ref<Component>& component : std::exchange(changed, {})) {
    SceneObject* top = component ? FindTop(component->Owner()) : nullptr;
    if (top != nullptr && top->HasRect() && !std::exchange(top->Rect()._owes_layout, true))
      owing.emplace_back(top);
  }
}

// A layout reaches only what is below its top. Before an object leaves a group its place is read, so that
// what is found here stays true.
void Layout::SettleFor(const Transform& read) {
  FindChangedTops();
  const auto& object = static_cast<const SceneObject&>(read);
  for (const Transform* above = &read; above != nullptr; above = above->ParentPlace())
    if (above->HasRect() && above->Rect()._owes_layout) return Settle(&object);
}

void Layout::Settle(const SceneObject* read) {
  if (settling) return;
  UiRect::owed_layout = nullptr;
  settling = true;
  // What is laid out may change what has to be laid out next.
  for (int round = 0;; ++round) {
    FindChangedTops();
    std::vector<std::pair<int, Ref<SceneObject>>> due;
    std::erase_if(owing, [&](const Ref<SceneObject>& top) {
      if (top && read != nullptr && !read->IsBelow(*top)) return false;
      if (top) due.emplace_back(Depth(*top), top);
      return true;
    });
    if (due.empty()) break;
    for (const auto& [depth, top] : due) top->Rect()._owes_layout = false;
    if (round == MOST_ROUNDS) {
      Log::Warning("the layout of " + due.front().second->Path() + " never settles");
      break;
    }
    // The outer ones first: their work may change the inner ones' rectangles.
    std::ranges::stable_sort(due, {}, &std::pair<int, Ref<SceneObject>>::first);
    for (const auto& [depth, top] : due)
      if (top) Guard("the layout", [&object = *top] { LayOut(object); });
  }
  settling = false;
  if (!owing.empty()) UiRect::owed_layout = &SettleFor;
}

}  // namespace engine
