// Coordinate: a tile inside a kingdom. WorldCoordinate: a pair of integers on any grid of the world.
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <string>

// Plain value types for places on the map, usable as keys in the standard hash containers.
// Equality compares all fields and GetHashCode mixes those same fields, so equal values hash
// alike, as the containers need. The sums run in unsigned arithmetic, where overflow wraps by
// definition.
struct Coordinate {
  Coordinate() = default;
  Coordinate(int32_t k, int32_t x, int32_t y) : K(k), X(x), Y(y) {}

  int32_t K = 0;  // the kingdom, from 1
  int32_t X = 0;
  int32_t Y = 0;

  std::string ToString() const {
    return "Z: " + std::to_string(K) + " X:" + std::to_string(X) + " Y:" + std::to_string(Y);
  }
  std::string ToShortString() const { return "X:" + std::to_string(X) + " Y:" + std::to_string(Y); }
  std::string ToLowerShortString() const {
    return "(x:" + std::to_string(X) + " y:" + std::to_string(Y) + ")";
  }
  // K=1, X=2, Y=3 gives 1089 + 66 + 3 + 193376997 = 193378155. One step in X weighs as much as 33
  // in Y, so different tiles can share a hash and equality decides.
  int32_t GetHashCode() const {
    return static_cast<int32_t>(uint32_t(K) * 1089 + uint32_t(X) * 33 + uint32_t(Y) + 193376997);
  }
  bool operator==(const Coordinate&) const = default;
};

struct WorldCoordinate {
  WorldCoordinate() = default;
  WorldCoordinate(int32_t x, int32_t y) : X(x), Y(y) {}

  int32_t X = 0;
  int32_t Y = 0;

  void Set(int32_t x, int32_t y) { *this = {x, y}; }
  // Takes no root: (1,2) to (4,6) gives 9 + 16 = 25. The result fits while both differences stay
  // within 32767.
  static int32_t DistanceSquared(const WorldCoordinate& a, const WorldCoordinate& b) {
    return (a.X - b.X) * (a.X - b.X) + (a.Y - b.Y) * (a.Y - b.Y);
  }
  // Counts steps along the axes, so (1,2) to (4,6) is 3 + 4 = 7.
  int32_t AbsDistance(const WorldCoordinate& other) const {
    return std::abs(X - other.X) + std::abs(Y - other.Y);
  }
  std::string ToString() const { return "X:" + std::to_string(X) + " Y:" + std::to_string(Y); }
  int32_t GetHashCode() const { return static_cast<int32_t>(uint32_t(X) * 33 + uint32_t(Y) + 5859909); }
  bool operator==(const WorldCoordinate&) const = default;
  friend WorldCoordinate operator+(WorldCoordinate a, WorldCoordinate b) { return {a.X + b.X, a.Y + b.Y}; }
  friend WorldCoordinate operator-(WorldCoordinate a, WorldCoordinate b) { return {a.X - b.X, a.Y - b.Y}; }
};

template <>
struct std::hash<Coordinate> {
  // Passing through uint32_t keeps a negative hash from being sign-extended in a 64-bit size_t.
  size_t operator()(const Coordinate& c) const { return static_cast<uint32_t>(c.GetHashCode()); }
};
template <>
struct std::hash<WorldCoordinate> {
  size_t operator()(const WorldCoordinate& c) const { return static_cast<uint32_t>(c.GetHashCode()); }
};
