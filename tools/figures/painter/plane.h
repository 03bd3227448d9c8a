// A rectangle of values, top row first: colours, depths, coverage.
#pragma once

#include <glm/vec2.hpp>
#include <vector>

template <class Value>
class Plane {
 public:
  Plane() = default;
  explicit Plane(glm::ivec2 size, Value outside = Value(0))
      : _size(size), _outside(outside), _values(static_cast<size_t>(size.x * size.y), outside) {}

  glm::ivec2 Size() const { return _size; }
  const Value* Data() const { return _values.data(); }

  Value& operator[](glm::ivec2 at) { return _values[Index(at)]; }
  /// Beyond the edges lies the value that the plane was filled with.
  const Value& At(glm::ivec2 at) const {
    return at.x >= 0 && at.y >= 0 && at.x < _size.x && at.y < _size.y ? _values[Index(at)] : _outside;
  }

 private:
  size_t Index(glm::ivec2 at) const { return static_cast<size_t>(at.y * _size.x + at.x); }

  glm::ivec2 _size{0};
  Value _outside{};
  std::vector<Value> _values;
};

template <class Visit>
void ForEachPixel(glm::ivec2 size, Visit visit) {
  for (int y = 0; y < size.y; ++y) {
    for (int x = 0; x < size.x; ++x) {
      visit(glm::ivec2(x, y));
    }
  }
}
