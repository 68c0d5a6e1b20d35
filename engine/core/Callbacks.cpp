/*
 * Keeps a list of components for each kind of callback and calls them in the order they joined. A
 * component remembers its place in each list, so leaving needs no search: its entry is emptied,
 * and the gap is closed when that list is next run. New components first wait for their start, and
 * join the lists for fixed steps, frames and late frames after it. Nothing is locked, so all of
 * this belongs to one thread.
 */
#include "engine/core/Callbacks.h"

namespace engine {

namespace {

struct CallList {
  std::vector<Component*> components;  // none where one left since the last frame
  bool has_gaps = false;
};
CallList lists[static_cast<size_t>(Callback::COUNT)];
std::vector<Ref<Component>> waiting_for_start;

template <class Call>
void CallAll(CallList& list, Call&& call) {
  const size_t count = list.components.size();  // those that join now wait for the next frame
  // Goes by index, since a callback may add components and so move the vector's storage. Each call
  // has its own try, so one failure doesn't keep the rest from being called.
  for (size_t i = 0; i < count; ++i)
    if (Component* component = list.components[i]) {
      try {
        call(*component);
      } catch (...) {
        Log::Exception(std::current_exception(), component->Type().name);
      }
    }
}

}  // namespace

void Callbacks::Add(Component& component, Callback callback) {
  // The index plus one, so that 0 can mean "not in the list": the first component has place 1.
  uint32_t& place = component._callback_place[static_cast<size_t>(callback)];
  if (place != 0) return;
  auto& components = lists[static_cast<size_t>(callback)].components;
  components.push_back(&component);
  place = static_cast<uint32_t>(components.size());
}

void Callbacks::Remove(Component& component, Callback callback) {
  uint32_t& place = component._callback_place[static_cast<size_t>(callback)];
  if (place == 0) return;
  CallList& list = lists[static_cast<size_t>(callback)];
  // Only emptied, as CallAll may be walking this list right now; moving the others up would make
  // it skip one.
  list.components[place - 1] = nullptr;
  list.has_gaps = true;
  place = 0;
}

void Callbacks::WaitForStart(Component& component) {
  waiting_for_start.push_back(component);
}

void Callbacks::RunStarts() {
  // A start may activate more components, which start in the same frame.
  for (size_t i = 0; i < waiting_for_start.size(); ++i) {
    Component* component = waiting_for_start[i].Get();
    // Passes over a component that is gone, was listed twice or has stopped running since it was
    // listed.
    if (component == nullptr || component->_started || !component->_running) continue;
    // Set before the call, so that a start that fails, or lists the component again, isn't
    // repeated.
    component->_started = true;
    Guard(component->Type().name.c_str(), [&] { component->OnStart(); });
    // OnStart may have stopped its own component, which then mustn't join. One whose OnStart threw
    // still joins if it is running.
    if (!component->_running) continue;
    for (const Callback callback : {Callback::FixedStep, Callback::Frame, Callback::LateFrame})
      if (component->Type().has_callback[static_cast<size_t>(callback)]) Add(*component, callback);
  }
  waiting_for_start.clear();
}

void Callbacks::Run(Callback callback) {
  const size_t index = static_cast<size_t>(callback);
  CallList& list = lists[index];
  if (list.has_gaps) {
    size_t kept = 0;
    for (Component* component : list.components)
      if (component != nullptr) {
        // Closes the gaps in place and keeps the order: of A, none, C the last moves to index 1,
        // and its place changes from 3 to 2. Without the new place, Remove would empty another
        // component's entry.
        list.components[kept++] = component;
        component->_callback_place[index] = static_cast<uint32_t>(kept);
      }
    list.components.resize(kept);
    list.has_gaps = false;
  }
  switch (callback) {
    case Callback::FixedStep:
      return CallAll(list, [](Component& each) { each.OnFixedStep(); });
    case Callback::Frame:
      return CallAll(list, [](Component& each) { each.OnFrame(); });
    case Callback::Animate:
      return CallAll(list, [](Component& each) { each.OnAnimate(); });
    case Callback::LateFrame:
      return CallAll(list, [](Component& each) { each.OnLateFrame(); });
    case Callback::Follow:
      return CallAll(list, [](Component& each) { each.OnFollow(); });
    case Callback::COUNT:
      break;
  }
}

}  // namespace engine
