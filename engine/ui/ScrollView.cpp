/*
 * Moves a content object within a viewport by finger, wheel, inertia and bars. Pointer events move
 * the content at once; OnLateFrame then takes over a changed bar value, lets the content glide if
 * no finger holds it, and updates bars and listeners when the place or a size has changed. Limits
 * rest on WayBack, which compares the spans of content and viewport and tells how far the content
 * must go to stand right. One pointer at a time owns a drag, and the speed measured under it is
 * what Glide starts from after the release.
 */
#include "engine/ui/ScrollView.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/ui/UiLayer.h"

#include <algorithm>
#include <cmath>

namespace engine {

ENGINE_COMPONENT(ScrollView)

namespace {

constexpr float RESISTANCE = 0.55f;  // of content that is pulled over its end
constexpr float STANDSTILL = 1;      // units a second
constexpr float TOUCHING = 0.01f;    // lengths that differ less are the same

// Pulled ever harder, it moves ever less, and never as far as the viewport is long.
float Resisted(float pull, float view_length) {
  // A pull of 100 units in a viewport 100 long gives a part of 1 - 1 / 1.55, so the content moves
  // about 35 units. The sign of the pull is put back at the end.
  if (view_length <= 0) return 0;
  const float part = 1 - 1 / (std::abs(pull) * RESISTANCE / view_length + 1);
  return std::copysign(part * view_length, pull);
}

}  // namespace

// ---- Where it stands --------------------------------------------------------------------------

bool ScrollView::HasContent() const {
  // The span methods, WayBack and MoveContent use the content without asking, so whoever calls
  // them has to check this first.
  return _content && _content->HasRect() && Viewport().HasRect();
}

ScrollView::Span ScrollView::ContentSpan(int axis) const {
  // The box is relative to the content's pivot and LocalPosition places that pivot in the parent.
  // This matches ViewSpan only while the content is a direct child of the viewport.
  const Box2 box = _content->Rect().Box();
  const float scale = _content->LocalScale()[axis];
  const float from = _content->LocalPosition()[axis] + (axis == 0 ? box.x : box.y) * scale;
  return {from, from + (axis == 0 ? box.width : box.height) * scale};
}

ScrollView::Span ScrollView::ViewSpan(int axis) const {
  const Box2 box = Viewport().Rect().Box();
  return axis == 0 ? Span{box.x, box.x + box.width} : Span{box.y, box.y + box.height};
}

float ScrollView::WayBack(int axis, float shift) const {
  const Span view = ViewSpan(axis);
  Span content = ContentSpan(axis);
  content.from += shift;
  content.to += shift;
  const float room = view.Length() - content.Length();
  // Shorter content has one place to rest, set by its pivot: in a view from 0 to 100, content from
  // 0 to 60 with a pivot of 1 gets 40 and ends at 100. Longer content is only sent back when a gap
  // shows at one end: if it starts at 10, it gets -10.
  if (room > 0) return view.from + room * _content->Rect().Pivot()[axis] - content.from;
  if (content.from > view.from) return view.from - content.from;
  if (content.to < view.to) return view.to - content.to;
  return 0;
}

void ScrollView::MoveContent(Vec2 shift) {
  if (shift != Vec2(0)) _content->Rect().SetAnchoredPosition(_content->Rect().AnchoredPosition() + shift);
}

Vec2 ScrollView::NormalizedPosition() const {
  Vec2 position(0, 1);
  if (!HasContent()) return position;
  for (int axis = 0; axis < 2; ++axis) {
    const Span view = ViewSpan(axis);
    const Span content = ContentSpan(axis);
    const float hidden = content.Length() - view.Length();
    // For a view from 0 to 100 and content from -50 to 250, 200 units are hidden and the position
    // is 50 / 200 = 0.25. With shorter content both parts of the fraction change sign, so the
    // edges still read 0 and 1. Nearly equal lengths keep the default, as the division would blow
    // up.
    if (std::abs(hidden) > TOUCHING) position[axis] = (view.from - content.from) / hidden;
  }
  return position;
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  SetNormalizedPosition(Axis::Horizontal, position.x);
  SetNormalizedPosition(Axis::Vertical, position.y);
}

void ScrollView::SetNormalizedPosition(Axis axis, float position) {
  if (!HasContent() || !std::isfinite(position)) return;
  const int i = static_cast<int>(axis);
  const Span view = ViewSpan(i);
  const Span content = ContentSpan(i);
  const float hidden = content.Length() - view.Length();
  Vec2 shift(0);
  // NormalizedPosition solved for the start of the content. The position isn't clamped, so a value
  // beyond 0 to 1 puts the content past its end. Content with nothing hidden ignores it and goes
  // to its resting place.
  shift[i] = hidden > 0 ? view.from - position * hidden - content.from : WayBack(i);
  MoveContent(shift);
}

// ---- Fingers and wheel ------------------------------------------------------------------------

bool ScrollView::Handles(PointerEventKind kind) const {
  switch (kind) {
    case PointerEventKind::PotentialDrag:
    case PointerEventKind::BeginDrag:
    case PointerEventKind::Drag:
    case PointerEventKind::EndDrag:
    case PointerEventKind::Scroll:
      return true;
    default:
      return false;
  }
}

void ScrollView::OnPointer(PointerEventKind kind, PointerEvent& event) {
  if (event.button != 0) return;
  switch (kind) {
    case PointerEventKind::PotentialDrag:
      return OnPotentialDrag(event);
    case PointerEventKind::BeginDrag:
      return OnBeginDrag(event);
    case PointerEventKind::Drag:
      return OnDrag(event);
    case PointerEventKind::EndDrag:
      return OnEndDrag(event);
    case PointerEventKind::Scroll:
      return OnScroll(event);
    default:
      return;
  }
}

bool ScrollView::FollowsDrag(Vec2 way) const {
  const Vec2 length = glm::abs(way);
  // An exact diagonal counts for both axes.
  return (_horizontal && length.x >= length.y) || (_vertical && length.y >= length.x);
}

Vec2 ScrollView::PointerPlace(const PointerEvent& event) const {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  return layer ? layer->ScreenToLocal(Viewport(), event.position) : Vec2(0);
}

void ScrollView::OnPotentialDrag(PointerEvent&) {
  // A finger put down stops a glide. A further finger during a drag must not, since the velocity
  // is then being measured for the release.
  if (!IsDragging()) StopMovement();
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
  // The first finger keeps the drag; others are ignored here and fail the pointer check in OnDrag
  // and OnEndDrag.
  if (IsDragging() || !IsActiveAndEnabled() || !HasContent()) return;
  _pointer = event.pointer;
  _drag_start = PointerPlace(event);
  _content_start = _dragged_to = _content->Rect().AnchoredPosition();
  _pulled = Vec2(0);
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (_pointer != event.pointer || !HasContent()) return;
  const Vec2 position = _content->Rect().AnchoredPosition();
  _content_start += position - _dragged_to;  // code may have moved it under the finger
  // Measured from the start of the drag and not from the last event, so the resistance below
  // applies to the finger's whole pull. Adding up steps would apply it again to a distance already
  // shortened by it.
  Vec2 shift = _content_start + PointerPlace(event) - _drag_start - position;
  for (int axis = 0; axis < 2; ++axis) {
    if (!Scrolls(axis)) {
      shift[axis] = 0;
    } else if (_movement != ScrollMovement::Unrestricted) {
      const float back = WayBack(axis, shift[axis]);
      // First back to the end exactly, which is all that Clamped allows. Elastic then adds the
      // shortened part of the pull beyond it.
      shift[axis] += back;
      if (_movement == ScrollMovement::Elastic) shift[axis] += Resisted(-back, ViewSpan(axis).Length());
    }
  }
  MoveContent(shift);
  _dragged_to = _content->Rect().AnchoredPosition();
  _pulled += _dragged_to - position;
}

void ScrollView::OnEndDrag(PointerEvent& event) {
  // The velocity stays, and Glide carries on with it in the next late frame.
  if (_pointer == event.pointer) _pointer.reset();
}

void ScrollView::OnScroll(PointerEvent& event) {
  if (!HasContent()) return;
  // Towards the start of the content when the wheel turns away from the user or to the left.
  Vec2 shift = -event.scroll * _wheel_sensitivity;
  // A view that only scrolls sideways takes an ordinary wheel too: at a sensitivity of 60, a
  // scroll of (0, 1) gives (0, -60) and so 60 along x.
  if (!_vertical && shift.x == 0) shift.x = -shift.y;
  for (int axis = 0; axis < 2; ++axis) {
    if (!Scrolls(axis))
      shift[axis] = 0;
    else if (_movement != ScrollMovement::Unrestricted)
      shift[axis] += WayBack(axis, shift[axis]);
  }
  if (glm::length(shift) > TOUCHING) return MoveContent(shift);
  // At its end, or with all in view, it leaves the wheel to the view around it.
  const Ref<SceneObject> above = Owner().Parent();
  // The search begins at the parent, so it doesn't find this view again. The outer view does the
  // same when it can't move, so the wheel climbs until one takes it.
  const Ref<ScrollView> outer = above ? above->GetAbove<ScrollView>() : nullptr;
  if (outer && outer->IsActiveAndEnabled() && outer->Handles(PointerEventKind::Scroll))
    outer->OnScroll(event);
}

void ScrollView::OnDisabled() {
  // Otherwise a view switched off in mid-drag could come back still held, and OnBeginDrag would
  // turn away new fingers.
  _pointer.reset();
  StopMovement();
}

// ---- Every frame ------------------------------------------------------------------------------

// How far the content goes by itself along an axis.
float ScrollView::Glide(int axis, float seconds) {
  float& speed = _velocity[axis];
  if (!Scrolls(axis)) return speed = 0;
  // Clamped content that stands beyond an end doesn't use the spring: it runs on to the check at
  // the bottom, which puts it back in one step.
  const float back = _movement == ScrollMovement::Unrestricted ? 0 : WayBack(axis);
  if (_movement == ScrollMovement::Elastic && back != 0) {
    // A damped spring that comes to rest without swinging over.
    const float stiffness = 2 / std::max(_swing_time, 0.001f);
    // The distance from rest is -back, and the new one is computed exactly for the elapsed time,
    // so long frames don't make it overshoot. Content 10 units beyond (back is -10) at rest, with
    // a stiffness of 20 and 0.05 seconds, has about 7.4 left and returns a shift of about -2.6.
    const float decay = std::exp(-stiffness * seconds);
    const float pull = (speed - stiffness * back) * seconds;
    const float left = (-back + pull) * decay;
    speed = (speed - stiffness * pull) * decay;
    if (std::abs(speed) >= STANDSTILL || std::abs(left) >= STANDSTILL) return back + left;
    // Slow and close enough: going the whole way back ends the spring, which would otherwise only
    // creep nearer.
    speed = 0;
    return back;
  }
  if (!_inertia) speed = 0;
  // The power makes the loss independent of the frame rate: sixty frames of a sixtieth multiply up
  // to the same factor as one second.
  speed *= std::pow(_slowdown, seconds);
  if (std::abs(speed) < STANDSTILL) speed = 0;
  float shift = speed * seconds;
  if (_movement == ScrollMovement::Clamped)
    if (const float past = WayBack(axis, shift); past != 0) {
      shift += past;
      speed = 0;
    }
  return shift;
}

void ScrollView::OnLateFrame() {
  if (!HasContent()) return;
  // Bars are read before anything moves or UpdateBar writes to them, or the user's new value would
  // be overwritten unseen.
  FollowBar(0);
  FollowBar(1);
  const float seconds = Time::UnscaledDelta();
  if (!IsDragging()) {
    const float x = Glide(0, seconds);
    MoveContent({x, Glide(1, seconds)});
  } else if (_inertia && seconds > 0) {
    // Blends in the speed of this frame, at 60 frames a second by about a sixth. A finger that
    // rests before it lifts has pulled nothing, so the speed dies away and the content isn't
    // flung.
    _velocity = glm::mix(_velocity, _pulled / seconds, std::min(seconds * 10, 1.0f));
  }
  _pulled = Vec2(0);

  const Place place{Vec2(_content->LocalPosition()), _content->Rect().Size(), Viewport().Rect().Size()};
  if (_shown == place) return;
  // Kept before bars and listeners act. If UpdateBar resizes the viewport or a listener moves the
  // content, the next frame sees a difference and updates again.
  _shown = place;
  UpdateBar(0);
  UpdateBar(1);
  _changed.Raise(NormalizedPosition());
}

// ---- Bars -------------------------------------------------------------------------------------

// Asked each frame rather than told by its event, whose listeners belong to the app.
void ScrollView::FollowBar(int axis) {
  const Ref<ScrollBar>& bar = axis == 0 ? _horizontal_bar : _vertical_bar;
  // Until UpdateBar has written to the bar once there is nothing to compare with, so a bar's
  // initial value doesn't move the content.
  if (!bar || !_bar_value[axis] || bar->Value() == *_bar_value[axis]) return;
  StopMovement();
  _bar_value[axis] = bar->Value();
  SetNormalizedPosition(static_cast<Axis>(axis), bar->Value());
}

// Size example: with 100 units in view of 400, the handle covers 0.25; pulled 20 beyond an end, it
// covers (100 - 20) / 400 = 0.2.
void ScrollView::UpdateBar(int axis) {
  const Ref<ScrollBar>& bar = axis == 0 ? _horizontal_bar : _vertical_bar;
  if (!bar) return;
  const float view = ViewSpan(axis).Length();
  const float content = ContentSpan(axis).Length();
  const bool is_needed = content > view + TOUCHING;
  const BarVisibility visibility = axis == 0 ? _horizontal_bar_visibility : _vertical_bar_visibility;
  if (visibility != BarVisibility::Always) bar->Owner().SetActive(is_needed);
  if (visibility == BarVisibility::HideAndWiden && _viewport && bar->Owner().HasRect()) {
    // The bar stands at the right or at the bottom.
    const Vec2 size = bar->Owner().Rect().Size() + Vec2(_bar_spacing);
    UiRect& rect = _viewport->Rect();
    if (axis == 0)
      rect.SetOffsetMin({rect.OffsetMin().x, is_needed ? size.y : 0});
    else
      rect.SetOffsetMax({is_needed ? -size.x : 0, rect.OffsetMax().y});
  }
  // Pulled over an end, the content leaves less in view: the handle gets shorter.
  bar->SetSize(is_needed ? (view - std::abs(WayBack(axis))) / content : 1);
  const Vec2 position = NormalizedPosition();
  // When nothing is hidden the bar goes to the start of the content: 0 is left for axis 0, 1 is
  // top for axis 1.
  bar->SetValue(is_needed ? position[axis] : static_cast<float>(axis));
  // Read back, not copied from the position, because the bar clamps to 0 to 1. While the content
  // is pulled over its end, the unclamped number would look to FollowBar like a move by the user.
  _bar_value[axis] = bar->Value();
}

}  // namespace engine
