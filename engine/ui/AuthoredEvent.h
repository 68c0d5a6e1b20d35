// Events whose listeners may also stand in templates.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"

namespace engine {

// An operation that an object's components have by name: { "target": "Panel", "operation": "Close" }
struct AuthoredCall {
  Ref<SceneObject> target;
  std::string operation;
  std::string argument;  // empty: what the event tells, if that is a number or a switch
  void Run(const std::string& told) const;
  BOOST_DESCRIBE_CLASS(AuthoredCall, (), (target, operation, argument), (), ())
};

// Used like an Event. Listeners from the template are called first; they are copied with their component,
// those added by code are not.
template <class... Arguments>
class AuthoredEvent {
 public:
  using Listener = typename Event<Arguments...>::Listener;

  AuthoredEvent() = default;
  AuthoredEvent(AuthoredEvent&&) noexcept = default;
  AuthoredEvent& operator=(AuthoredEvent&&) noexcept = default;
  AuthoredEvent(const AuthoredEvent& other) : _calls(other._calls) {}
  AuthoredEvent& operator=(const AuthoredEvent& other) {
    _calls = other._calls;
    return *this;
  }

  void Add(Listener listener) { _added.push_back(std::move(listener)); }
  void Add(AuthoredCall call) { _calls.push_back(std::move(call)); }
  // Those of the template too.
  void RemoveAll() {
    _calls.clear();
    _added.clear();
  }
  // The usual form: one listener in place of all before.
  void Set(Listener listener) {
    RemoveAll();
    if (listener) Add(std::move(listener));
  }
  bool IsEmpty() const { return _calls.empty() && _added.empty(); }

  // As they are now, whatever happens to the event while they are called.
  std::vector<Listener> Listeners() const {
    std::vector<Listener> all;
    for (const AuthoredCall& call : _calls)
      all.push_back([call](Arguments... arguments) { call.Run(Told(arguments...)); });
    all.insert(all.end(), _added.begin(), _added.end());
    return all;
  }
  void Raise(Arguments... arguments) const {
    for (const Listener& listener : Listeners()) Guard("listener", [&] { listener(arguments...); });
  }

 private:
  static std::string Told() { return ""; }
  template <class T>
  static std::string Told(const T& argument) {
    if constexpr (std::is_arithmetic_v<T>)
      return std::to_string(argument);
    else
      return "";
  }

  std::vector<AuthoredCall> _calls;
  std::vector<Listener> _added;

  BOOST_DESCRIBE_CLASS(AuthoredEvent, (), (), (), (_calls))
};

// In documents it is the list of its calls.
template <class... Arguments>
struct JsonFormat<AuthoredEvent<Arguments...>> {
  static void Read(AuthoredEvent<Arguments...>& field, const boost::json::value& value,
                   const JsonContext& context) {
    std::vector<AuthoredCall> calls;
    ReadValue(calls, value, context);
    field.RemoveAll();
    for (AuthoredCall& call : calls) field.Add(std::move(call));
  }
};

}  // namespace engine
