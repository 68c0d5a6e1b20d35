// What gives scene objects their behaviour.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/Task.h"

#include <array>
#include <string_view>
#include <type_traits>

namespace engine {

class SceneObject;
struct ComponentType;

// Closes a component class: its base, then the fields that templates may set and the methods that can be
// called by name. Headers only keep the list; it is read where the class is registered.
#define ENGINE_DESCRIBE(Class, Base, ...)                                  \
  friend struct ::engine::ComponentType;                                   \
  template <class Type>                                                    \
  static void Describe(Type& type, std::type_identity<Class>) {            \
    type.template SetBase<Base>();                                         \
    __VA_OPT__(ENGINE_EXPAND(ENGINE_DESCRIBE_MEMBERS(Class, __VA_ARGS__))) \
  }
// The first, then the others: a macro can't name itself, but is found again each time its result is read.
#define ENGINE_DESCRIBE_MEMBERS(Class, member, ...) \
  type.AddMember(#member, &Class::member);          \
  __VA_OPT__(ENGINE_DESCRIBE_OTHERS ENGINE_PARENTHESES(Class, __VA_ARGS__))
#define ENGINE_DESCRIBE_OTHERS() ENGINE_DESCRIBE_MEMBERS
#define ENGINE_PARENTHESES ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND_3(ENGINE_EXPAND_3(ENGINE_EXPAND_3(ENGINE_EXPAND_3(__VA_ARGS__))))
#define ENGINE_EXPAND_3(...) ENGINE_EXPAND_2(ENGINE_EXPAND_2(ENGINE_EXPAND_2(ENGINE_EXPAND_2(__VA_ARGS__))))
#define ENGINE_EXPAND_2(...) ENGINE_EXPAND_1(ENGINE_EXPAND_1(ENGINE_EXPAND_1(ENGINE_EXPAND_1(__VA_ARGS__))))
#define ENGINE_EXPAND_1(...) __VA_ARGS__

// A component gets its callbacks while its object is active in the hierarchy and it is enabled itself. The
// class is described in its header and registered in its source file:
//
//   class Label : public Component {                      ENGINE_COMPONENT(Label)
//    public:
//     void Clear();
//    private:
//     std::string _text;
//     ENGINE_DESCRIBE(Label, Component, _text, Clear)
//   };
//
// Listed fields can be set by templates and are copied; listed methods can be called by name.
class Component : public Object {
 public:
  // In this order. A component's first enabling and everything before it happen inside the activation.
  virtual void OnCreated() {}    // once, at the first activation
  virtual void OnEnabled() {}    // at each activation
  virtual void OnStart() {}      // once, before the first frame callback
  virtual void OnFixedStep() {}  // at a fixed rate of scaled time
  virtual void OnFrame() {}
  virtual void OnAnimate() {}  // animators: after the tasks
  virtual void OnLateFrame() {}
  virtual void OnFollow() {}  // followers and constraints: when all else has moved
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}  // only if it was created
  // Not tied to activity, for whatever lays out UI objects: the size of the object's rectangle has changed;
  // a child came, went, moved among its siblings, changed its size, or was switched on or off.
  virtual void OnRectChanged() {}
  virtual void OnChildrenChanged() {}
  // An animation has set described fields.
  virtual void OnFieldsChanged() {}
  virtual void OnAppPause(bool /*paused*/) {}
  virtual void OnAppFocus(bool /*focused*/) {}
  virtual void OnAppQuit() {}
  // When it is put on an object, active or not; its fields aren't set yet. Not for copies, whose object has
  // all.
  virtual void OnAdded() {}
  // After the described fields were copied: takes over live state beyond them.
  virtual void OnCopied(const Component& /*source*/) {}

  SceneObject& Owner() const { return *_owner; }
  const ComponentType& Type() const { return *_type; }

  bool IsEnabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;

  // The first step runs inside the call. The task ends for good when the object is deactivated or either is
  // destroyed, though a running step finishes. On an inactive object it isn't started.
  TaskHandle StartTask(Task task);
  template <class T>
  TaskHandleOf<T> StartTask(TaskOf<T> task);
  void StopTasks();

  // Calls a described method by name, with the argument converted to its parameter. False when there is none.
  bool Call(std::string_view operation, const std::string& argument = "");

  // Shorthands for the owner's.
  template <class T>
  auto Get() const;
  Ref<SceneObject> Find(std::string_view path) const;

 private:
  friend class SceneObject;
  friend class Callbacks;
  friend class Copying;
  friend class TaskRun;
  friend class Scenes;

  void UpdateActivity();
  void Destroy();
  TaskHandle StartRun(std::coroutine_handle<> coroutine, detail::PromiseBase& promise,
                      std::function<std::shared_ptr<const void>()> take_result);

  SceneObject* _owner = nullptr;
  const ComponentType* _type = nullptr;
  bool _enabled = true;
  bool _created = false;
  bool _running = false;  // enabled has been called, disabled not yet
  bool _started = false;
  std::array<uint32_t, 5> _callback_place{};  // one more than its place in each list of callbacks
};

}  // namespace engine

#include "engine/core/SceneObject.h"
