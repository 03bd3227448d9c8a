// The full name of a type as logs, states and scene objects show it: "Brimwork.CoroutineManager".
#pragma once

#include <string>
#include <typeindex>
#include <typeinfo>

/// The name of a type with its namespaces, joined by dots. Cached: cheap to call often.
const std::string& TypeName(std::type_index type);

template <class T>
const std::string& TypeName() {
  static const std::string& name = TypeName(typeid(T));
  return name;
}

/// The name of an object's run-time type.
template <class T>
const std::string& TypeNameOf(const T& object) {
  return TypeName(typeid(object));
}
