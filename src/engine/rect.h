// An axis-aligned rectangle; y points up, so (x, y) is its lower left corner.
#pragma once

#include <algorithm>
#include <glm/vec2.hpp>

namespace engine {

struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  static Rect MinMax(float xMin, float yMin, float xMax, float yMax) {
    return {xMin, yMin, xMax - xMin, yMax - yMin};
  }

  float XMin() const { return x; }
  float YMin() const { return y; }
  float XMax() const { return x + width; }
  float YMax() const { return y + height; }
  glm::vec2 Min() const { return {x, y}; }
  glm::vec2 Max() const { return {x + width, y + height}; }
  glm::vec2 Size() const { return {width, height}; }
  glm::vec2 Center() const { return {x + width / 2, y + height / 2}; }

  /// The lower and left edges belong to the rectangle, the upper and right ones don't.
  bool Contains(glm::vec2 point) const {
    return point.x >= XMin() && point.x < XMax() && point.y >= YMin() && point.y < YMax();
  }
  bool Overlaps(const Rect& other) const {
    return other.XMax() > XMin() && other.XMin() < XMax() && other.YMax() > YMin() && other.YMin() < YMax();
  }
  /// The common part; empty (width or height 0) when there is none.
  Rect Intersection(const Rect& other) const {
    const float xMin = std::max(XMin(), other.XMin());
    const float yMin = std::max(YMin(), other.YMin());
    return MinMax(xMin, yMin, std::max(xMin, std::min(XMax(), other.XMax())),
                  std::max(yMin, std::min(YMax(), other.YMax())));
  }

  bool operator==(const Rect&) const = default;
};

}  // namespace engine
