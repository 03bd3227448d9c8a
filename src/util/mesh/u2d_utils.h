// Helpers of the widgets that float in the scene: corners of rectangles, and lists that are used again.
#pragma once

#include <span>
#include <vector>

#include "engine/math/vector.h"
#include "engine/rect.h"

class U2DUtils {
 public:
  /// Lower left, upper left, upper right and lower right corner. Valid until the next call.
  static std::span<engine::Vector3> CalculateRectCorners(const engine::Rect& rect);
  /// Moves the first four points by a matrix, as points that may be seen in perspective.
  static void TransformCorners(std::span<engine::Vector3> corners, const engine::Matrix& matrix);

  /// Makes sure of at least `newLen` elements. A list that is long enough stays and is filled with
  /// `defaultValue`; a new one holds zeros.
  template <class T>
  static void ReallocateWhenNeeded(std::vector<T>& array, size_t newLen, const T& defaultValue) {
    if (!array.empty() && array.size() >= newLen) {
      std::fill(array.begin(), array.end(), defaultValue);
    } else {
      array = std::vector<T>(newLen, T{});
    }
  }

 private:
  static std::array<engine::Vector3, 4> m_Corners;
};
