// One list of a class's fields, made by Boost.Describe, serves records, templates and copies.
#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <type_traits>

namespace engine {

template <class T>
concept Described = std::is_class_v<T> && boost::describe::has_describe_members<T>::value;

// Base classes first, then in the order of the description.
template <class T>
using FieldsOf =
    boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>;
template <class T>
using OwnOperationsOf =
    boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_function>;

// Calls visit(name, pointer to member) for each field.
template <class T, class Visit>
void ForEachField(Visit&& visit) {
  boost::mp11::mp_for_each<FieldsOf<T>>([&](auto field) { visit(field.name, field.pointer); });
}

}  // namespace engine
