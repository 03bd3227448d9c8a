// Two numbers that belong together: a range, or a part and its whole.
#pragma once

#include <cstdint>

template <class T>
struct NumberPair {
  T First = 0;
  T Second = 0;

  static const NumberPair Zero;

  bool operator==(const NumberPair&) const = default;
};

template <class T>
constexpr NumberPair<T> NumberPair<T>::Zero{};

using Number2I = NumberPair<int32_t>;
using Number2L = NumberPair<int64_t>;
