/*
 * Logs each pointer event with the control's name and the state of the first touch, then hands it
 * on to the base trigger.
 */
#include "src/debug/scenes/EventTriggerTest.h"

#include "engine/core/ComponentType.h"
#include "engine/input/Input.h"
#include "src/core/VekDbg.h"

namespace tovrik {

ENGINE_COMPONENT(EventTriggerTest)

namespace {

// There is no default case, so compilers that check switches can point out a kind without a name.
// The empty text is for values outside the enum's names.
const char* NameOf(PointerEventKind kind) {
  switch (kind) {
    case PointerEventKind::Enter:
      return "OnPointerEnter";
    case PointerEventKind::Exit:
      return "OnPointerExit";
    case PointerEventKind::Down:
      return "OnPointerDown";
    case PointerEventKind::Up:
      return "OnPointerUp";
    case PointerEventKind::Click:
      return "OnPointerClick";
    case PointerEventKind::PotentialDrag:
      return "OnInitializePotentialDrag";
    case PointerEventKind::BeginDrag:
      return "OnBeginDrag";
    case PointerEventKind::Drag:
      return "OnDrag";
    case PointerEventKind::EndDrag:
      return "OnEndDrag";
    case PointerEventKind::Drop:
      return "OnDrop";
    case PointerEventKind::Scroll:
      return "OnScroll";
    case PointerEventKind::UpdateSelected:
      return "OnUpdateSelected";
    case PointerEventKind::Select:
      return "OnSelect";
    case PointerEventKind::Deselect:
      return "OnDeselect";
    case PointerEventKind::Move:
      return "OnMove";
    case PointerEventKind::Submit:
      return "OnSubmit";
    case PointerEventKind::Cancel:
      return "OnCancel";
  }
  return "";
}

}  // namespace

void EventTriggerTest::OnPointer(PointerEventKind kind, PointerEvent& event) {
  // The event's name is joined into the pattern itself; only the other two are filled in. A finger
  // on a control "Ok" gives "[Ok]  IsForcus=False OnPointerDown called."
  VekDbg::LogFormat(std::string("[{0}]  IsForcus={1} ") + NameOf(kind) + " called.",
                    {Owner().Name(), IsForcus() ? "True" : "False"});
  // Without this call the actions set on the trigger wouldn't run.
  EventTrigger::OnPointer(kind, event);
}

bool EventTriggerTest::IsForcus() {
  const std::vector<Touch>& touches = Input::Touches();
  // Having no touch counts as true, and asking that first keeps front() off an empty list.
  return touches.empty() || !PointerEvents::IsOverUi(touches.front().id);
}

}  // namespace tovrik
