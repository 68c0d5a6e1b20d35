// What templates, copies and calls by name know of component classes. Include it in a component's source
// file. Each class lists what it describes itself and leaves the rest to its base's type, so that deriving
// from it takes no header but its own. A class costs a line a field: what is done with a field is compiled
// once for its type.
#pragma once

#include "engine/base/Log.h"
#include "engine/core/Component.h"
#include "engine/core/Template.h"
#include "engine/data/Json.h"

#include <bit>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

namespace engine {

// Makes the class known; in its source file, where all classes that its own fields refer to are complete.
#define ENGINE_COMPONENT(Class) \
  static const bool Class##_is_registered = ::engine::RegisterComponent<Class>(#Class);
// The same for a class that only others derive from.
#define ENGINE_COMPONENT_BASE(Class) \
  static const bool Class##_is_registered = ::engine::RegisterComponent<Class, false>(#Class);

enum class Callback { FixedStep, Frame, Animate, LateFrame, Follow, COUNT };

// Whether values of a type may hold references to objects.
template <class T>
constexpr bool MAY_REFER = std::derived_from<T, AnyRef> || Described<T>;
template <class T>
constexpr bool MAY_REFER<std::vector<T>> = MAY_REFER<T>;
template <class T, size_t N>
constexpr bool MAY_REFER<std::array<T, N>> = MAY_REFER<T>;

// Points the references of copied fields at the copies.
class Copying {
 public:
  static void Remap(AnyRef& ref) {
    const Object* object = ref.GetObject();
    if (object != nullptr && object->_copy != nullptr) ref = AnyRef(*object->_copy);
  }
  template <class T>
  static void Remap(std::vector<T>& items) {
    for (T& item : items) Remap(item);
  }
  template <class T, size_t N>
  static void Remap(std::array<T, N>& items) {
    for (T& item : items) Remap(item);
  }
  template <class T>
  requires Described<T>
  static void Remap(T& record) {
    ForEachField<T>([&](const char*, auto pointer) {
      if constexpr (MAY_REFER<std::remove_cvref_t<decltype(record.*pointer)>>) Remap(record.*pointer);
    });
  }

  // The copy stands outside any scene.
  static std::unique_ptr<SceneObject> CopyTree(const SceneObject& source);

 private:
  static std::unique_ptr<SceneObject> CopyObject(
      const SceneObject& from, std::vector<std::pair<const Component*, Component*>>& to_tell);
  static void Remap(const SceneObject& source);
  static void ForgetCopies(const SceneObject& source);
};

// What is done with fields of one type, whatever class they stand in.
struct FieldType {
  detail::ReadFunction* read;
  void (*copy)(const void* from, void* to);
  void (*remap)(void* copy);  // none for what refers to no objects
  // None for what isn't made of numbers. The name is empty, or that of some inside the field.
  std::span<float> (*numbers)(void* field, std::string_view name);
};

namespace detail {
// A pointer to a component's method, whatever its parameter is.
using AnyMethod = std::array<std::byte, sizeof(void (Component::*)())>;
}  // namespace detail

struct ComponentType {
  std::string name;
  std::unique_ptr<Component> (*create)() = nullptr;  // none for a class that only others derive from
  std::array<bool, static_cast<size_t>(Callback::COUNT)> has_callback{};
  bool has_rect_changed = false;
  bool has_children_changed = false;
  bool has_copied = false;

  // Sets fields from a template; throws JsonError for a field that the class hasn't.
  void Read(Component& component, const boost::json::object& fields, const JsonContext& context) const;
  void Copy(const Component& from, Component& to) const;
  void Remap(Component& copy) const;
  bool Call(Component& component, std::string_view operation, const std::string& argument) const;
  // The numbers that a field of floats (one, a vector, a colour) is made of; none for any other. A field that
  // has numbers by name (a method `Numbers`) gives them as "_field.name". Whoever writes them calls
  // OnFieldsChanged.
  std::span<float> Numbers(Component& component, std::string_view field) const;
  // None when neither the class nor its bases have a field of that name.
  const FieldType* TypeOfField(std::string_view field) const;

  // Of those that can be added.
  static const ComponentType* Find(std::string_view name);

  template <class T, bool CAN_BE_ADDED>
  static void Register(const char* name);
  // For descriptions.
  template <class Base>
  void SetBase() {
    _base_class = &typeid(Base);
  }
  template <class Member, class Class>
  void AddMember(const char* name, Member Class::*member);

 private:
  using CallMethod = void(Component& component, detail::AnyMethod method, const std::string& argument);

  struct Field {
    const char* name;
    ptrdiff_t place;  // from the start of the object's Component
    const FieldType* type;

    void* In(Component& component) const { return reinterpret_cast<char*>(&component) + place; }
    const void* In(const Component& component) const {
      return reinterpret_cast<const char*>(&component) + place;
    }
  };
  struct Operation {
    const char* name;
    detail::AnyMethod method;
    CallMethod* call;
  };

  const Field* FindField(std::string_view name) const;  // of the class or its bases
  void AddField(const char* name, ptrdiff_t place, const FieldType& type);
  void AddOperation(const char* name, detail::AnyMethod method, CallMethod* call);
  static ComponentType& Make(const std::type_info& type, const char* name);
  const ComponentType* Base() const;  // none for one that derives from Component itself

  const std::type_info* _base_class = nullptr;
  mutable const ComponentType* _base = nullptr;
  std::vector<Field> _fields;
  std::vector<Operation> _operations;
};

// ---- Details --------------------------------------------------------------------------------

template <class T>
struct FieldOperations {
  static void Copy(const void* from, void* to) { *static_cast<T*>(to) = *static_cast<const T*>(from); }
  static void Remap(void* copy) {
    if constexpr (MAY_REFER<T>) Copying::Remap(*static_cast<T*>(copy));
  }
  static std::span<float> Numbers(void* field, std::string_view name) {
    if constexpr (requires(T & by_name) { by_name.Numbers(name); }) {
      if (!name.empty()) return static_cast<T*>(field)->Numbers(name);
    } else if constexpr (IS_NUMBERS) {
      if (name.empty()) return {static_cast<float*>(field), sizeof(T) / sizeof(float)};
    }
    return {};
  }

  static constexpr bool IS_NUMBERS = std::same_as<T, float> || std::same_as<T, Vec2> ||
                                     std::same_as<T, Vec3> || std::same_as<T, Vec4> || std::same_as<T, Color>;
  static constexpr bool HAS_NUMBERS = IS_NUMBERS || requires(T & by_name) {
    by_name.Numbers(std::string_view());
  };
  static constexpr FieldType TYPE{&detail::ReadInto<T>, &Copy, MAY_REFER<T> ? &Remap : nullptr,
                                  HAS_NUMBERS ? &Numbers : nullptr};
};

// References to all classes are alike: only reading must know whether a component is of the right one.
struct ReferenceOperations {
  static void Copy(const void* from, void* to);
  static void Remap(void* copy);
};
template <class T>
struct FieldOperations<Ref<T>> {
  static constexpr FieldType TYPE{&detail::ReadInto<Ref<T>>, &ReferenceOperations::Copy,
                                  &ReferenceOperations::Remap, nullptr};
};

// The most common ones stand in our own source file.
extern template struct FieldOperations<bool>;
extern template struct FieldOperations<int>;
extern template struct FieldOperations<float>;
extern template struct FieldOperations<std::string>;
extern template struct FieldOperations<Vec2>;
extern template struct FieldOperations<Vec3>;
extern template struct FieldOperations<Color>;

namespace detail {

template <class Signature>
struct ParameterOf {
  using type = void;
};
template <class Result, class Parameter>
struct ParameterOf<Result(Parameter)> {
  using type = std::remove_cvref_t<Parameter>;
};

// Signature is that of the method.
template <class Signature>
void CallMethod(Component& component, AnyMethod method, const std::string& argument) {
  const auto real = std::bit_cast<Signature Component::*>(method);
  using Parameter = typename ParameterOf<Signature>::type;
  if constexpr (std::is_void_v<Parameter>)
    (component.*real)();
  else if constexpr (std::same_as<Parameter, std::string>)
    (component.*real)(argument);
  else
    (component.*real)(static_cast<Parameter>(argument.empty() ? 0 : std::stod(argument)));
}

template <class Method>
constexpr bool IsOverridden = !std::same_as<Method, void (Component::*)()>;

}  // namespace detail

// Members are kept as if Component had them, which works for all classes alike, wherever their Component
// lies.
template <class Member, class Class>
void ComponentType::AddMember(const char* member_name, Member Class::*member) {
  const auto in_component = static_cast<Member Component::*>(member);
  if constexpr (std::is_function_v<Member>)
    AddOperation(member_name, std::bit_cast<detail::AnyMethod>(in_component), &detail::CallMethod<Member>);
  else  // our compilers keep a pointer to a field as its distance from the start
    AddField(member_name, std::bit_cast<ptrdiff_t>(in_component), FieldOperations<Member>::TYPE);
}

template <class T, bool CAN_BE_ADDED>
void ComponentType::Register(const char* name) {
  ComponentType& type = Make(typeid(T), name);
  if constexpr (CAN_BE_ADDED)
    type.create = []() -> std::unique_ptr<Component> { return std::unique_ptr<Component>(new T); };
  type.has_callback = {
      detail::IsOverridden<decltype(&T::OnFixedStep)>, detail::IsOverridden<decltype(&T::OnFrame)>,
      detail::IsOverridden<decltype(&T::OnAnimate)>, detail::IsOverridden<decltype(&T::OnLateFrame)>,
      detail::IsOverridden<decltype(&T::OnFollow)>};
  type.has_rect_changed = detail::IsOverridden<decltype(&T::OnRectChanged)>;
  type.has_copied = !std::same_as<decltype(&T::OnCopied), void (Component::*)(const Component&)>;
  type.has_children_changed = detail::IsOverridden<decltype(&T::OnChildrenChanged)>;
  T::Describe(type, std::type_identity<T>());
}

template <class T, bool CAN_BE_ADDED = true>
bool RegisterComponent(const char* name) {
  ComponentType::Register<T, CAN_BE_ADDED>(name);
  return true;
}

}  // namespace engine
