// What templates, copies and calls by name know of component classes. Include it in a component's source
// file. Each class handles what it describes itself and leaves the rest to its base's type, so that deriving
// from it takes no header but its own.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Template.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <typeinfo>

namespace engine {

// Makes the class known; in its source file, where all classes that its own fields refer to are complete.
#define ENGINE_COMPONENT(Class) \
  static const bool Class##_is_registered = ::engine::RegisterComponent<Class>(#Class);
// The same for a class that only others derive from.
#define ENGINE_COMPONENT_BASE(Class) \
  static const bool Class##_is_registered = ::engine::RegisterComponent<Class, false>(#Class);

enum class Callback { FixedStep, Frame, Animate, LateFrame, Follow, COUNT };

// Points the references of copied fields at the copies.
class Copying {
 public:
  template <class T>
  static void Remap(Ref<T>& ref) {
    const Object* object = ref.Get();
    if (object != nullptr && object->_copy != nullptr) ref = static_cast<T*>(object->_copy);
  }
  template <class T>
  static void Remap(std::vector<T>& items) {
    if constexpr (NeedsRemap<T>())
      for (T& item : items) Remap(item);
  }
  template <class T, size_t N>
  static void Remap(std::array<T, N>& items) {
    if constexpr (NeedsRemap<T>())
      for (T& item : items) Remap(item);
  }
  template <class T>
  requires Described<T>
  static void Remap(T& record) {
    ForEachField<T>([&](const char*, auto pointer) { Remap(record.*pointer); });
  }
  template <class T>
  static void Remap(T&) {}

  // The copy stands outside any scene.
  static std::unique_ptr<SceneObject> CopyTree(const SceneObject& source);

 private:
  static std::unique_ptr<SceneObject> CopyObject(
      const SceneObject& from, std::vector<std::pair<const Component*, Component*>>& to_tell);
  static void Remap(const SceneObject& source);
  static void ForgetCopies(const SceneObject& source);

  template <class T>
  static constexpr bool NeedsRemap() {
    return !std::is_arithmetic_v<T> && !std::is_enum_v<T> && !std::same_as<T, std::string>;
  }
};

struct ComponentType {
  std::string name;
  std::unique_ptr<Component> (*create)();  // none for a class that only others derive from
  std::array<bool, static_cast<size_t>(Callback::COUNT)> has_callback;
  bool has_rect_changed;
  bool has_children_changed;
  bool has_copied;

  // Sets fields from a template; throws JsonError for a field that the class hasn't.
  void Read(Component& component, const boost::json::object& fields, const JsonContext& context) const;
  void Copy(const Component& from, Component& to) const;
  void Remap(Component& copy) const;
  bool Call(Component& component, std::string_view operation, const std::string& argument) const;
  // The numbers that a field of floats (one, a vector, a colour) is made of; none for any other. A field that
  // has numbers by name (a method `Numbers`) gives them as "_field.name". Whoever writes them calls
  // OnFieldsChanged.
  std::span<float> Numbers(Component& component, std::string_view field) const;

  // Of those that can be added.
  static const ComponentType* Find(std::string_view name);

  // The same for what the class describes itself, and the type that does the rest; none for Component's.
  const ComponentType* (*base)();
  bool (*read_own)(Component& component, std::string_view field, const boost::json::value& value,
                   const JsonContext& context);
  void (*copy_own)(const Component& from, Component& to);
  void (*remap_own)(Component& copy);
  bool (*call_own)(Component& component, std::string_view operation, const std::string& argument);
  std::span<float> (*numbers_of_own)(Component& component, std::string_view field);
};

void AddComponentType(const std::type_info& type, ComponentType description);

namespace detail {

template <class Method>
struct ParameterOf {
  using type = void;
};
template <class Class, class Result, class Parameter>
struct ParameterOf<Result (Class::*)(Parameter)> {
  using type = std::remove_cvref_t<Parameter>;
};

template <class T>
bool CallOperation(Component& component, std::string_view operation, const std::string& argument) {
  bool found = false;
  boost::mp11::mp_for_each<OwnOperationsOf<T>>([&](auto described) {
    if (found || operation != described.name) return;
    found = true;
    T& object = static_cast<T&>(component);
    using Parameter = typename ParameterOf<std::remove_const_t<decltype(described.pointer)>>::type;
    if constexpr (std::is_void_v<Parameter>)
      (object.*described.pointer)();
    else if constexpr (std::same_as<Parameter, std::string>)
      (object.*described.pointer)(argument);
    else
      (object.*described.pointer)(static_cast<Parameter>(argument.empty() ? 0 : std::stod(argument)));
  });
  return found;
}

template <class T>
std::span<float> NumbersOf(Component& component, std::string_view name) {
  std::span<float> numbers;
  ForEachOwnField<T>([&](const char* field, auto pointer) {
    using Field = std::remove_cvref_t<decltype(std::declval<T&>().*pointer)>;
    if constexpr (std::same_as<Field, float> || std::same_as<Field, Vec2> || std::same_as<Field, Vec3> ||
                  std::same_as<Field, Vec4> || std::same_as<Field, Color>)
      if (name == field)
        numbers = {reinterpret_cast<float*>(&(static_cast<T&>(component).*pointer)),
                   sizeof(Field) / sizeof(float)};
    if constexpr (requires(Field & by_name) { by_name.Numbers(name); }) {
      const std::string start = std::string(field) + ".";
      if (name.starts_with(start))
        numbers = (static_cast<T&>(component).*pointer).Numbers(name.substr(start.size()));
    }
  });
  return numbers;
}

template <class T>
const ComponentType* BaseOf() {
  using Bases = boost::describe::describe_bases<T, boost::describe::mod_any_access>;
  using Base = typename boost::mp11::mp_front<Bases>::type;
  if constexpr (std::same_as<Base, Component>) {
    return nullptr;
  } else {
    static const ComponentType& type = TypeOfComponent(typeid(Base));
    return &type;
  }
}

template <class T>
bool ReadField(Component& component, std::string_view name, const boost::json::value& value,
               const JsonContext& context) {
  bool known = false;
  ForEachOwnField<T>([&](const char* field, auto pointer) {
    if (known || name != field) return;
    known = true;
    At(field, [&] { ReadValue(static_cast<T&>(component).*pointer, value, context); });
  });
  return known;
}

template <class Method>
constexpr bool IsOverridden = !std::same_as<Method, void (Component::*)()>;

}  // namespace detail

template <class T, bool CAN_BE_ADDED = true>
bool RegisterComponent(const char* name) {
  ComponentType type{};
  type.name = name;
  if constexpr (CAN_BE_ADDED)
    type.create = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
  type.base = &detail::BaseOf<T>;
  type.read_own = &detail::ReadField<T>;
  type.copy_own = [](const Component& from, Component& to) {
    ForEachOwnField<T>([&](const char*, auto pointer) {
      static_cast<T&>(to).*pointer = static_cast<const T&>(from).*pointer;
    });
  };
  type.remap_own = [](Component& copy) {
    ForEachOwnField<T>([&](const char*, auto pointer) { Copying::Remap(static_cast<T&>(copy).*pointer); });
  };
  type.call_own = &detail::CallOperation<T>;
  type.numbers_of_own = &detail::NumbersOf<T>;
  type.has_callback = {
      detail::IsOverridden<decltype(&T::OnFixedStep)>, detail::IsOverridden<decltype(&T::OnFrame)>,
      detail::IsOverridden<decltype(&T::OnAnimate)>, detail::IsOverridden<decltype(&T::OnLateFrame)>,
      detail::IsOverridden<decltype(&T::OnFollow)>};
  type.has_rect_changed = detail::IsOverridden<decltype(&T::OnRectChanged)>;
  type.has_copied = !std::same_as<decltype(&T::OnCopied), void (Component::*)(const Component&)>;
  type.has_children_changed = detail::IsOverridden<decltype(&T::OnChildrenChanged)>;
  AddComponentType(typeid(T), std::move(type));
  return true;
}

}  // namespace engine
