// Events whose listeners may also stand in templates.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Json.h"
#include "engine/data/Template.h"

namespace engine {

// An operation that an object's components have by name: { "target": "Panel", "operation": "Close" }
struct AuthoredCall {
  Ref<SceneObject> target;
  std::string operation;
  std::string argument;  // empty: what the event tells, if that is a number or a switch
  void Run(const std::string& told = "") const;
  BOOST_DESCRIBE_CLASS(AuthoredCall, (), (target, operation, argument), (), ())
};

// Listeners from the template are called first. They are copied with their component, those added by code are not.
template <class... Arguments>
class AuthoredEvent {
 public:
  using Listener = typename Event<Arguments...>::Listener;

  AuthoredEvent() = default;
  AuthoredEvent(const AuthoredEvent& other) : _calls(other._calls) {}
  AuthoredEvent& operator=(const AuthoredEvent& other) {
    _calls = other._calls;
    return *this;
  }

  void Add(Listener listener) { _added.Add(std::move(listener)); }
  void Add(AuthoredCall call) { _calls.push_back(std::move(call)); }
  // Those of the template too.
  void RemoveAll() {
    _calls.clear();
    _added.RemoveAll();
  }
  void Set(Listener listener) {
    _calls.clear();
    _added.Set(std::move(listener));
  }
  bool IsEmpty() const { return _calls.empty() && _added.IsEmpty(); }

  void Raise(Arguments... arguments) const {
    const Event<Arguments...> added = _added;  // the calls may change or destroy this event
    for (const AuthoredCall& call : std::vector(_calls)) call.Run(Told(arguments...));
    added.Raise(arguments...);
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
  Event<Arguments...> _added;

  BOOST_DESCRIBE_CLASS(AuthoredEvent, (), (), (), (_calls))
};

// In documents it is the list of its calls.
template <class... Arguments>
struct JsonFormat<AuthoredEvent<Arguments...>> {
  static void Read(AuthoredEvent<Arguments...>& field, const boost::json::value& value, const JsonContext& context) {
    std::vector<AuthoredCall> calls;
    ReadValue(calls, value, context);
    field.RemoveAll();
    for (AuthoredCall& call : calls) field.Add(std::move(call));
  }
};

}  // namespace engine
