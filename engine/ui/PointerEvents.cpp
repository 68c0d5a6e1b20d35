/*
 * Turns the frame's touches, wheel and keys into events for the handlers on scene objects. Each
 * finger has an entry in `pointers` from an accepted press until it is lifted: Press looks up who
 * gets the click, the down and the drag, and Move and Release work on with these. Targets are
 * found by walking up from the front-most hit. The selection and the last tap outlive the finger,
 * as keys go to the one and ComesTooSoon asks for the other.
 */
#include "engine/ui/PointerEvents.h"

#include "engine/core/Engine.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"
#include "engine/ui/PhysicsPointer.h"

#include <map>

namespace engine {

namespace {

// One finger on the screen, or the mouse while it is pressed.
struct Pointer {
  PointerEvent event;
  Ref<SceneObject> clicked;  // gets the click if the finger is lifted over it
  Ref<SceneObject> entered;
};
std::map<int, Pointer> pointers;
Ref<SceneObject> selected;

struct Tap {
  Ref<SceneObject> clicked;
  Vec2 position{0};
  double time = 0;
};
std::optional<Tap> last_tap;
bool has_tapped = false;  // in this frame

bool Takes(PointerHandler& handler, PointerEventKind kind) {
  // A handler isn't itself a component, so this casts across to the other base; one without that
  // base takes nothing.
  const auto* component = dynamic_cast<Component*>(&handler);
  return component != nullptr && component->IsActiveAndEnabled() && handler.Handles(kind);
}

bool Takes(const SceneObject& object, PointerEventKind kind) {
  return std::ranges::any_of(object.GetAll<PointerHandler>(),
                             [&](PointerHandler* handler) { return Takes(*handler, kind); });
}

// The object itself, or the nearest above that takes events of this kind.
Ref<SceneObject> TargetFrom(Ref<SceneObject> object, PointerEventKind kind) {
  while (object && !Takes(*object, kind)) object = object->Parent();
  return object;
}

Ref<SceneObject> NextAbove(Ref<SceneObject> object, PointerEventKind kind) {
  return TargetFrom(object->Parent(), kind);
}

bool Send(Ref<SceneObject> target, PointerEventKind kind, PointerEvent& event) {
  return target && PointerEvents::Send(*target, kind, event);
}

bool AllowsHit(const PointerHit& hit, Vec2 pixels) {
  // Handlers further up are asked too, so one of them can rule out a hit on anything below it.
  for (Ref<SceneObject> object = hit.object; object; object = object->Parent())
    for (const PointerHandler* handler : object->GetAll<PointerHandler>())
      if (!handler->IsHit(pixels, hit.camera)) return false;
  return true;
}

PointerHit FrontMost(Vec2 pixels) {
  const std::vector<PointerHit> hits = PointerEvents::Hits(pixels);
  return hits.empty() ? PointerHit{} : hits.front();
}

void Enter(Pointer& pointer, Ref<SceneObject> object) {
  if (pointer.entered == object) return;
  // `entered` is replaced before Exit goes out, so a handler already finds the new state.
  Send(std::exchange(pointer.entered, object), PointerEventKind::Exit, pointer.event);
  Send(object, PointerEventKind::Enter, pointer.event);
}

void Press(const Touch& touch) {
  // A press turned down here leaves no entry, and FollowTouch then ignores the finger until it
  // presses again.
  if (PointerEvents::ComesTooSoon(touch.position)) return;
  Pointer& pointer = pointers[touch.id] = {};
  PointerEvent& event = pointer.event;
  event.pointer = touch.id;
  event.position = event.press_position = touch.position;
  const PointerHit hit = FrontMost(touch.position);
  event.camera = hit.camera;
  pointer.clicked = TargetFrom(hit.object, PointerEventKind::Click);
  event.pressed = TargetFrom(hit.object, PointerEventKind::Down);
  // What takes clicks but not Down still counts as pressed, so that Drag can tell whether the drag
  // belongs to something else.
  if (!event.pressed) event.pressed = pointer.clicked;
  event.dragged = TargetFrom(hit.object, PointerEventKind::Drag);

  Enter(pointer, TargetFrom(hit.object, PointerEventKind::Enter));
  PointerEvents::Select(TargetFrom(hit.object, PointerEventKind::Select));
  Send(event.pressed, PointerEventKind::Down, event);
  for (Ref<SceneObject> object = event.dragged; object; object = NextAbove(object, PointerEventKind::Drag))
    Send(object, PointerEventKind::PotentialDrag, event);
}

bool FollowsDrag(const SceneObject& object, Vec2 way) {
  // One drag handler that refuses the way is enough to pass the object over; those that don't take
  // drags have no say.
  return std::ranges::all_of(object.GetAll<PointerHandler>(), [&](PointerHandler* handler) {
    return !Takes(*handler, PointerEventKind::Drag) || handler->FollowsDrag(way);
  });
}

// Whose drag it is, as far as the finger has gone.
Ref<SceneObject> Dragged(const PointerEvent& event) {
  // Measured from the press and not from the last frame, so small steps add up to a clear
  // direction.
  const Vec2 way = event.position - event.press_position;
  for (Ref<SceneObject> object = event.dragged; object; object = NextAbove(object, PointerEventKind::Drag))
    if (FollowsDrag(*object, way)) return object;
  // Nobody's: what is pressed keeps its click until somebody wants the drag.
  return !event.pressed || event.pressed == event.dragged ? event.dragged : nullptr;
}

void Drag(Pointer& pointer) {
  PointerEvent& event = pointer.event;
  if (!event.dragged) return;
  if (!event.dragging) {
    // At a width of 1440 this is about 13.3 pixels.
    const float threshold = PointerEvents::DRAG_THRESHOLD * Renderer::ScreenSize().x / 1080;
    const Vec2 way = event.position - event.press_position;
    if (glm::length(way) < threshold) return;
    if (!Takes(*event.dragged, PointerEventKind::Drag)) return;  // hidden since the press
    const Ref<SceneObject> dragged = Dragged(event);
    // `event.dragged` is still the nearest one, so the next movement asks again from there.
    if (!dragged) return;
    event.dragged = dragged;
    event.dragging = true;
    // It begins where the finger had gone far enough: what a quick one did beyond that in this frame counts.
    const Vec2 position =
        std::exchange(event.position, event.press_position + glm::normalize(way) * threshold);
    // Pressed at x = 100 and moved to 130 in one frame, at a width of 1080: BeginDrag reports 110,
    // and the Drag below 130.
    Send(event.dragged, PointerEventKind::BeginDrag, event);
    event.position = position;
    // An object that is both pressed and dragged gets its Up only on release, and may still be
    // clicked then.
    if (event.pressed != event.dragged) {
      Send(event.pressed, PointerEventKind::Up, event);
      event.pressed = pointer.clicked = nullptr;
    }
  }
  Send(event.dragged, PointerEventKind::Drag, event);
}

void Move(Pointer& pointer, Vec2 position) {
  PointerEvent& event = pointer.event;
  event.delta = position - event.position;
  // A resting finger sends nothing, and isn't checked against what appears below it until it
  // moves.
  if (event.delta == Vec2(0)) return;
  event.position = position;
  Enter(pointer, TargetFrom(FrontMost(position).object, PointerEventKind::Enter));
  Drag(pointer);
}

void Release(Pointer& pointer, bool cancelled) {
  PointerEvent& event = pointer.event;
  // With nothing below, a cancelled touch can neither click nor drop, but Up, EndDrag and Exit
  // still go out.
  const Ref<SceneObject> below = cancelled ? nullptr : FrontMost(event.position).object;
  // Of fingers that tap together one clicks: what it opens doesn't cover yet what lies below the others.
  const bool may_click = event.dragging || !has_tapped;
  // Settled before Up is sent, so what its handlers change can't alter the outcome.
  const bool clicks =
      may_click && pointer.clicked && TargetFrom(below, PointerEventKind::Click) == pointer.clicked;
  Send(event.pressed, PointerEventKind::Up, event);
  if (clicks) {
    // The end of a drag doesn't use up the frame's one tap, though its click is remembered below
    // like any other.
    has_tapped |= !event.dragging;
    last_tap = {pointer.clicked, event.position, Time::UnscaledNow()};
    Send(pointer.clicked, PointerEventKind::Click, event);
  } else if (event.dragging) {
    Send(TargetFrom(below, PointerEventKind::Drop), PointerEventKind::Drop, event);
  }
  if (event.dragging) Send(event.dragged, PointerEventKind::EndDrag, event);
  Enter(pointer, nullptr);
}

void FollowTouch(const Touch& touch) {
  if (touch.phase == TouchPhase::Began) return Press(touch);
  const auto found = pointers.find(touch.id);
  if (found == pointers.end()) return;
  // The last phase may bring a new position too; Release must judge by that one.
  Move(found->second, touch.position);
  if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) return;
  Release(found->second, touch.phase == TouchPhase::Cancelled);
  pointers.erase(found);
}

void Scroll() {
  if (Input::Wheel() == Vec2(0)) return;
  PointerEvent event;
  event.position = Input::PointerPosition();
  event.scroll = Input::Wheel();
  const PointerHit hit = FrontMost(event.position);
  event.camera = hit.camera;
  Send(TargetFrom(hit.object, PointerEventKind::Scroll), PointerEventKind::Scroll, event);
}

void SendKeys() {
  if (!PointerEvents::Selected()) selected = nullptr;  // it doesn't come back with its object
  PointerEvent event;
  // `selected` is read anew for each event: if a handler here selects something else, that gets
  // the keys that follow.
  Send(selected, PointerEventKind::UpdateSelected, event);
  if (Input::KeyWentDown(Key::Enter)) Send(selected, PointerEventKind::Submit, event);
  if (Input::KeyWentDown(Key::Back)) Send(selected, PointerEventKind::Cancel, event);
  const auto typed = [](Key key) { return Input::KeyWasTyped(key) ? 1.0f : 0.0f; };
  // Opposite keys cancel out: Left and Right typed in one frame give 0 and no Move.
  event.delta = {typed(Key::Right) - typed(Key::Left), typed(Key::Up) - typed(Key::Down)};
  if (event.delta != Vec2(0)) Send(selected, PointerEventKind::Move, event);
}

// Keys go first, to what was selected before this frame's touches. `has_tapped` must be cleared
// before the touches, since it spans all fingers of one frame.
const FrameHook DISPATCH(FrameStep::PointerEvents, [] {
  SendKeys();
  has_tapped = false;
  for (const Touch& touch : Input::Touches()) FollowTouch(touch);
  Scroll();
});
// These are static and would otherwise keep their references until the program exits.
const FrameHook FORGET(FrameStep::Shutdown, [] {
  pointers.clear();
  selected = nullptr;
  last_tap.reset();
});

}  // namespace

std::vector<PointerHit> PointerEvents::Hits(Vec2 pixels) {
  std::vector<PointerHit> hits;
  if (ui_hits != nullptr) hits = ui_hits(pixels);
  PhysicsPointer::AddHits(hits, pixels);
  // Filtered after the merge, so handlers can narrow hits on colliders as well as on graphics.
  std::erase_if(hits, [&](const PointerHit& hit) { return !AllowsHit(hit, pixels); });
  return hits;
}

bool PointerEvents::IsOverUi(int pointer) {
  for (const Touch& touch : Input::Touches())
    if (touch.id == pointer) return !Hits(touch.position).empty();
  // Without a matching touch, 0 stands for the mouse, pressed or not. Colliders count here too, as
  // Hits lists them.
  return pointer == 0 && !Hits(Input::PointerPosition()).empty();
}

bool PointerEvents::ComesTooSoon(Vec2 pixels) {
  static constexpr double SECONDS = 0.3;
  static constexpr float SCREEN_WIDTHS = 0.1f;
  const std::vector<PointerHit> hits = Hits(pixels);
  if (!hits.empty() && !hits.front().object) return true;  // it would be lost
  // At a width of 1080 this means within 0.3 seconds and 108 pixels. A quick second tap still
  // passes if the first tap's place leads to the same object as before.
  return last_tap && Time::UnscaledNow() - last_tap->time < SECONDS &&
         glm::distance(pixels, last_tap->position) < SCREEN_WIDTHS * Renderer::ScreenSize().x &&
         TargetFrom(FrontMost(last_tap->position).object, PointerEventKind::Click) != last_tap->clicked;
}

Ref<SceneObject> PointerEvents::Selected() {
  return selected && selected->IsActive() ? selected : nullptr;
}

void PointerEvents::Select(Ref<SceneObject> object) {
  if (selected == object) return;
  PointerEvent event;
  engine::Send(std::exchange(selected, object), PointerEventKind::Deselect, event);
  // A Deselect handler may have selected something else meanwhile; then this object is no longer
  // the one to tell.
  if (selected == object) engine::Send(object, PointerEventKind::Select, event);
}

bool PointerEvents::Send(SceneObject& target, PointerEventKind kind, PointerEvent& event) {
  bool taken = false;
  for (PointerHandler* handler : target.GetAll<PointerHandler>()) {
    // Asked right before each call, so a handler that an earlier one has switched off is passed
    // over.
    if (!Takes(*handler, kind)) continue;
    taken = true;
    Guard("a pointer event", [&] { handler->OnPointer(kind, event); });
  }
  return taken;
}

}  // namespace engine
