// AICoordinate: a cell of the battlefield, or a step from one to another. Its y runs along the scene's z.
#pragma once

#include <cstdint>
#include <cstdlib>

struct AICoordinate {
  int32_t coordX = 0;
  int32_t coordY = 0;

  bool operator==(const AICoordinate&) const = default;
  AICoordinate operator+(AICoordinate other) const { return {coordX + other.coordX, coordY + other.coordY}; }
  AICoordinate operator-(AICoordinate other) const { return {coordX - other.coordX, coordY - other.coordY}; }

  bool IsZero() const { return coordX == 0 && coordY == 0; }
  int32_t AbsDistance() const { return std::abs(coordX) + std::abs(coordY); }
  /// -1, 0 or 1 for each axis.
  AICoordinate Signs() const { return {(coordX > 0) - (coordX < 0), (coordY > 0) - (coordY < 0)}; }
  static int32_t Dot(AICoordinate a, AICoordinate b) { return a.coordX * b.coordX + a.coordY * b.coordY; }
};
