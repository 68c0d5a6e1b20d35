// Touches on UI objects and colliders, as events.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"

namespace engine {

enum class PointerEventKind {
  Enter,
  Exit,
  Down,
  Up,
  Click,
  PotentialDrag,
  BeginDrag,
  Drag,
  EndDrag,
  Scroll,
  Drop,
  Select,
  Deselect,
  Submit,
  Cancel,
  Move,
  UpdateSelected
};
BOOST_DESCRIBE_ENUM(PointerEventKind, Enter, Exit, Down, Up, Click, PotentialDrag, BeginDrag, Drag, EndDrag,
                    Scroll, Drop, Select, Deselect, Submit, Cancel, Move, UpdateSelected)

struct PointerEvent {
  int pointer = 0;  // the touch's id
  int button = 0;
  Vec2 position{0};  // pixels
  Vec2 press_position{0};
  Vec2 delta{0};  // since the last event of this pointer
  Vec2 scroll{0};
  Ref<Camera> camera;  // of the layer that was hit; none for overlays
  Ref<SceneObject> pressed;
  Ref<SceneObject> dragged;
  bool dragging = false;
};

// Something that a touch reaches.
struct PointerHit {
  Ref<SceneObject> object;
  Ref<Camera> camera;  // the one that shows it; none on overlays
};

// A component that wants pointer events implements this beside its base. An event goes to the object that was
// hit or the nearest above whose component handles its kind.
class PointerHandler {
 public:
  virtual ~PointerHandler() = default;
  virtual bool Handles(PointerEventKind kind) const = 0;
  virtual void OnPointer(PointerEventKind kind, PointerEvent& event) = 0;
  // Whether a drag that begins this way is the component's: else it goes to the nearest above that wants it.
  virtual bool FollowsDrag(Vec2 /*way*/) const { return true; }
  // Narrows what hits the object and all below it: a touch outside falls through to what lies behind.
  virtual bool IsHit(Vec2 /*pixels*/, Ref<Camera> /*camera*/) const { return true; }
};

// The front-most thing that catches touches gets them. A press tells all below the finger that a drag may
// come. That begins when the finger has moved a little, and belongs to the nearest object that follows its
// way; when that isn't the pressed one, the pressed one gets its up at once and loses its click. On release:
// up, click, end of drag. Nobody aims at what a tap has just brought under the finger: the second tap of a
// double tap reaches what the first one did, or nothing. Of fingers that tap in the same frame, one clicks.
class PointerEvents {
 public:
  static constexpr float DRAG_THRESHOLD = 10;  // pixels at a width of 1080, in proportion on other screens

  // What a touch at this point would reach: the front-most first.
  static std::vector<PointerHit> Hits(Vec2 pixels);
  // UI layers join here: the graphics that catch touches at a point, front-most first. Masks, group alphas
  // and the layers' own flags are their business.
  inline static std::vector<PointerHit> (*ui_hits)(Vec2 pixels) = nullptr;
  static bool IsOverUi(int pointer);
  // Whether a touch here and now would be that second tap, above something new.
  static bool ComesTooSoon(Vec2 pixels);
  // The object with the keyboard's attention.
  static Ref<SceneObject> Selected();
  static void Select(Ref<SceneObject> object);
  // For code that passes an event on: true when the object's components take this kind. All of them get it.
  static bool Send(SceneObject& target, PointerEventKind kind, PointerEvent& event);
};

}  // namespace engine
