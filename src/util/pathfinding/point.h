// Point: the position type of the path search.
#pragma once

#include <cmath>

// Holds a position as three floats and measures straight distances.
struct Point {
  float X = 0;
  float Y = 0;
  float Z = 0;

  // Leaves out the root, which comparing distances doesn't need: (0, 0, 0) to (1, 2, 2) gives 9,
  // where CalcDistance gives 3.
  static float CalcDistancePow(const Point& a, const Point& b) {
    const float x = a.X - b.X;
    const float y = a.Y - b.Y;
    const float z = a.Z - b.Z;
    return x * x + y * y + z * z;
  }
  static float CalcDistance(const Point& a, const Point& b) { return std::sqrt(CalcDistancePow(a, b)); }

  float DistancePow(const Point& p) const { return CalcDistancePow(*this, p); }
  float Distance(const Point& p) const { return CalcDistance(*this, p); }
};
