/*
 * Keeps the registry of component classes and does by name what templates, copies and calls ask of
 * them. Registration fills two indexes, by name and by C++ class, that lead to the same
 * ComponentType. Lookups of fields and methods then start at a class and climb through Base()
 * until it gives null, so a derived class's member hides one of the same name in its base.
 */
#include "engine/core/ComponentType.h"

#include <map>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

struct ComponentTypes {
  // The transparent comparison lets a string_view be looked up without building a string. Nodes of
  // a map don't move, so the pointers in by_class stay valid as more classes are added.
  std::map<std::string, ComponentType, std::less<>> by_name;
  std::unordered_map<std::type_index, const ComponentType*> by_class;
};

ComponentTypes& Types() {
  // Made at the first call, because static initialisers in other source files register classes in
  // an unknown order. It is never deleted, so it also outlasts all static objects at exit.
  static auto& types = *new ComponentTypes;
  return types;
}

}  // namespace

void ReferenceOperations::Copy(const void* from, void* to) {
  *static_cast<AnyRef*>(to) = *static_cast<const AnyRef*>(from);
}
void ReferenceOperations::Remap(void* copy) {
  Copying::Remap(*static_cast<AnyRef*>(copy));
}

// The header declares these extern, so each one there needs its instantiation here.
template struct FieldOperations<bool>;
template struct FieldOperations<int>;
template struct FieldOperations<float>;
template struct FieldOperations<std::string>;
template struct FieldOperations<Vec2>;
template struct FieldOperations<Vec3>;
template struct FieldOperations<Color>;

ComponentType& ComponentType::Make(const std::type_info& type, const char* name) {
  const auto [place, is_new] = Types().by_name.try_emplace(name);
  // Registration runs in static initialisers, where nothing can catch this: a duplicate name ends
  // the program at startup.
  if (!is_new) throw std::logic_error(std::string("two component classes are named ") + name);
  Types().by_class[type] = &place->second;
  place->second.name = name;
  return place->second;
}

void ComponentType::AddField(const char* field, ptrdiff_t place, const FieldType& type) {
  _fields.push_back({field, place, &type});
}

void ComponentType::AddOperation(const char* operation, detail::AnyMethod method, CallMethod* call) {
  _operations.push_back({operation, method, call});
}

const ComponentType* ComponentType::Find(std::string_view name) {
  const auto found = Types().by_name.find(name);
  // Classes registered as bases only are in the map too, but have no create function and count as
  // not found.
  return found != Types().by_name.end() && found->second.create != nullptr ? &found->second : nullptr;
}

const ComponentType& TypeOfComponent(const std::type_info& type) {
  const auto found = Types().by_class.find(type);
  if (found == Types().by_class.end())
    throw std::logic_error(std::string("the component class ") + type.name() + " is not registered");
  return *found->second;
}

// Classes are registered in any order, so that the base's type is looked up late.
const ComponentType* ComponentType::Base() const {
  // A class directly below Component keeps a null _base, which ends every climb. The first call
  // must come after all classes are registered, or the base's lookup may throw.
  if (_base == nullptr && *_base_class != typeid(Component)) _base = &TypeOfComponent(*_base_class);
  return _base;
}

const ComponentType::Field* ComponentType::FindField(std::string_view name) const {
  for (const ComponentType* type = this; type != nullptr; type = type->Base())
    for (const Field& own : type->_fields)
      if (name == own.name) return &own;
  return nullptr;
}

const FieldType* ComponentType::TypeOfField(std::string_view field) const {
  const Field* found = FindField(field);
  return found == nullptr ? nullptr : found->type;
}

// Fields are set one by one, so a throw leaves those before the faulty one changed.
void ComponentType::Read(Component& component, const boost::json::object& fields,
                         const JsonContext& context) const {
  for (const auto& [key, value] : fields) {
    const Field* field = FindField(key);
    if (field == nullptr) throw JsonError("there is no such field", std::string(key));
    detail::At(field->name, [&] { field->type->read(field->In(component), value, context); });
  }
}

// Both components must be of this type or derive from it, since fields are found by their distance
// from the Component.
void ComponentType::Copy(const Component& from, Component& to) const {
  for (const ComponentType* type = this; type != nullptr; type = type->Base())
    for (const Field& field : type->_fields) field.type->copy(field.In(from), field.In(to));
}

// References to objects that have no copy stay as they are.
void ComponentType::Remap(Component& copy) const {
  for (const ComponentType* type = this; type != nullptr; type = type->Base())
    for (const Field& field : type->_fields)
      if (field.type->remap != nullptr) field.type->remap(field.In(copy));
}

bool ComponentType::Call(Component& component, std::string_view operation,
                         const std::string& argument) const {
  for (const ComponentType* type = this; type != nullptr; type = type->Base())
    for (const Operation& own : type->_operations)
      if (operation == own.name) {
        // Text that is no number makes std::stod throw through to the caller when the parameter is
        // numeric; "3.7" for an int arrives as 3, and an empty argument as 0.
        own.call(component, own.method, argument);
        return true;
      }
  return false;
}

// "_tint.glow" splits at the first dot, at 5, into the field "_tint" and the name "glow". Without
// a dot, the whole text is the field and the name is empty. The span points into the component
// itself, so writing to it changes the field.
std::span<float> ComponentType::Numbers(Component& component, std::string_view field) const {
  const size_t dot = field.find('.');
  const Field* found = FindField(field.substr(0, dot));
  if (found == nullptr || found->type->numbers == nullptr) return {};
  return found->type->numbers(found->In(component), dot == field.npos ? "" : field.substr(dot + 1));
}

}  // namespace engine
