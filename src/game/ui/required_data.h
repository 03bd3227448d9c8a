// Required<T>: the data that a window or a part can't do without; anything else throws.
#pragma once

#include <stdexcept>

#include "base/type_name.h"
#include "framework/ui/data_object.h"

/// `data`: what a part is fed with, or the parameter that a window is opened with.
template <class T>
T& Required(const DataObject& data) {
  T* found = data.As<T>();
  if (found == nullptr) {
    throw std::invalid_argument("expected " + TypeName<T>());
  }
  return *found;
}
