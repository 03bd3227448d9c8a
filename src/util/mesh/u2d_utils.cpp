// Corners of rectangles in the scene.
#include "util/mesh/u2d_utils.h"

using engine::Matrix;
using engine::Rect;
using engine::Vector3;
using engine::Vector4;

// Works out a rectangle's corners in one shared array, and moves points by a matrix in place.
std::array<Vector3, 4> U2DUtils::m_Corners;

std::span<Vector3> U2DUtils::CalculateRectCorners(const Rect& rect) {
  m_Corners = {Vector3(rect.XMin(), rect.YMin(), 0), Vector3(rect.XMin(), rect.YMax(), 0),
               Vector3(rect.XMax(), rect.YMax(), 0), Vector3(rect.XMax(), rect.YMin(), 0)};
  return m_Corners;
}

void U2DUtils::TransformCorners(std::span<Vector3> corners, const Matrix& matrix) {
  // The span must hold at least four points.
  for (Vector3& corner : corners.first(4)) {
    const Vector4 moved = matrix * Vector4(corner, 1);
    // Undoes the perspective; for an affine matrix w is 1.
    corner = Vector3(moved) / moved.w;
  }
}
