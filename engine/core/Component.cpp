/*
 * Turns changes in a component's state into lifecycle callbacks and hosts its tasks. SetEnabled
 * and Destroy only change flags and then call UpdateActivity, which compares the wanted state with
 * _running and acts on the difference, so calling it again without a change does nothing. Tasks go
 * through StartRun, which ties each run to this component and its owner.
 */
#include "engine/core/Component.h"

#include "engine/base/Log.h"
#include "engine/core/Callbacks.h"
#include "engine/core/Scene.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
  if (_enabled == enabled) return;
  _enabled = enabled;
  UpdateActivity();
}

bool Component::IsActiveAndEnabled() const {
  return _enabled && !_destroyed && _owner->IsActive();
}

void Component::UpdateActivity() {
  const bool active = _owner->_active_in_scene && !_destroyed;
  const char* place = _type->name.c_str();
  if (active && !_created) {
    _created = true;
    Guard(place, [&] { OnCreated(); });
    // The callback may have changed the owner or destroyed the component, which makes the earlier
    // value of active stale. _enabled needs no such check, as it is read only below.
    if (!_owner->_active_in_scene || _destroyed) return;  // switched off by its own first callback
  }
  const bool runs = active && _enabled;
  if (runs == _running) return;
  // Set before any callback: if OnEnabled disables the component, the nested call sees it running
  // and gives it OnDisabled.
  _running = runs;
  if (runs) {
    for (const Callback callback : {Callback::Animate, Callback::Follow})
      if (_type->has_callback[static_cast<size_t>(callback)]) Callbacks::Add(*this, callback);
    if (_started) {
      for (const Callback callback : {Callback::FixedStep, Callback::Frame, Callback::LateFrame})
        if (_type->has_callback[static_cast<size_t>(callback)]) Callbacks::Add(*this, callback);
    } else {
      Callbacks::WaitForStart(*this);
    }
    Guard(place, [&] { OnEnabled(); });
  } else {
    for (size_t callback = 0; callback < static_cast<size_t>(Callback::COUNT); ++callback)
      Callbacks::Remove(*this, static_cast<Callback>(callback));
    Guard(place, [&] { OnDisabled(); });
  }
}

void Component::Destroy() {
  if (_destroyed) return;
  // Must precede UpdateActivity, which then finds the component inactive and takes it out of the
  // callback lists.
  _destroyed = true;
  StopTasks();
  UpdateActivity();
  Scenes::RemoveAtFrameEnd(*this);
}

void Component::StopTasks() {
  _owner->StopTasks(this);
}

bool Component::Call(std::string_view operation, const std::string& argument) {
  return _type->Call(*this, operation, argument);
}

TaskHandle Component::StartTask(Task task) {
  const auto coroutine = std::exchange(task._coroutine, {});
  return StartRun(coroutine, coroutine.promise(), nullptr);
}

TaskHandle Component::StartRun(std::coroutine_handle<> coroutine, detail::PromiseBase& promise,
                               std::function<std::shared_ptr<const void>()> take_result) {
  auto run = std::make_shared<TaskRun>();
  run->_root = run->_next = coroutine;
  run->_take_result = std::move(take_result);
  run->_host = this;
  promise.run = run.get();
  if (!_owner->IsActive() || _destroyed) {
    Log::Warning("a task was not started: " + _owner->Path() + " is not active");
    run->End(TaskRun::State::Stopped);
    return TaskHandle(run);
  }
  // The owner gets the run before its first step, since that step may already deactivate the
  // object. A run that ends within GoOn isn't added for later steps.
  _owner->HostTask(run);
  run->GoOn();
  if (run->_state == TaskRun::State::Running) TaskRun::Add(run);
  return TaskHandle(run);
}

}  // namespace engine
