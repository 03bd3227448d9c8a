// As: a dynamic_cast for components that remembers the answers. A cast that fails searches all base classes,
// and opening a large window asks thousands of times.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <type_traits>

#include "engine/scene/component.h"

namespace engine {

/// The component as another class or interface, null when it is none.
template <class T>
T* As(Component& component) {
  if constexpr (std::is_base_of_v<T, Component>) {
    return &component;
  } else {
    struct Answer {
      const ComponentType* type;
      std::ptrdiff_t place;  // of the T in components of that class
    };
    constexpr std::ptrdiff_t None = PTRDIFF_MIN;
    static constinit std::array<Answer, 256> known{};
    const ComponentType* const type = &component.Type();
    // Types lie at regular distances, so their addresses are scattered: else answers push each other out.
    Answer& answer = known[reinterpret_cast<uintptr_t>(type) * 0x9E3779B97F4A7C15 >> 56];
    auto* const start = reinterpret_cast<std::byte*>(&component);
    if (answer.type != type) {
      T* found = dynamic_cast<T*>(&component);
      answer = {type, found ? reinterpret_cast<std::byte*>(found) - start : None};
    }
    return answer.place == None ? nullptr : reinterpret_cast<T*>(start + answer.place);
  }
}

}  // namespace engine
