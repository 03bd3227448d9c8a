// The quads of a line.
#include "engine/render/line_renderer.h"

#include <glm/geometric.hpp>

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

// Turns a list of points into a strip of quads that lies flat on surfaces with a given normal.
// Each Draw fills the mesh anew from the fields, so a change to them needs no further call. Width
// and colour follow the share of the length that has been passed.
REGISTER_COMPONENT(LineRenderer);

void LineRenderer::Describe(ComponentDescription<LineRenderer>& type) {
  type.Base<SceneRenderer>();
  type.Field("points", &LineRenderer::points);
  type.Field("startWidth", &LineRenderer::startWidth);
  type.Field("endWidth", &LineRenderer::endWidth);
  type.Field("startColor", &LineRenderer::startColor);
  type.Field("endColor", &LineRenderer::endColor);
  type.Field("loop", &LineRenderer::isLoop);
  type.Field("worldSpace", &LineRenderer::usesWorldSpace);
  type.Field("normal", &LineRenderer::normal);
  type.Field("textureLength", &LineRenderer::textureLength);
}

void LineRenderer::FillMesh() {
  _mesh.Clear();
  // A copy, so that closing the loop leaves the points as they were.
  std::vector<Vector3> line = points;
  if (isLoop && !line.empty()) {
    line.push_back(line.front());
  }
  float length = 0;
  for (size_t i = 1; i < line.size(); ++i) {
    length += glm::distance(line[i - 1], line[i]);
  }
  // With no points, one, or all in the same spot there is nothing to draw, and the share below
  // would divide by zero.
  if (length <= 0) {
    return;
  }
  float passed = 0;
  for (size_t i = 0; i < line.size(); ++i) {
    const Vector3 along = line[std::min(i + 1, line.size() - 1)] - line[i > 0 ? i - 1 : 0];
    // With along (1, 0, 0) and normal (0, 0, -1) this is (0, 1, 0); a width of 0.1 then puts the
    // edges 0.05 below and above.
    const Vector3 across = glm::cross(along, normal);
    const float acrossLength = glm::length(across);
    passed += i > 0 ? glm::distance(line[i - 1], line[i]) : 0;
    const float share = passed / length;
    const float width = Lerp(startWidth, endWidth, share);
    const Vector3 side = acrossLength > 1e-6f ? across * (width / 2 / acrossLength) : Vector3(0);
    const Color32 color = Lerp(startColor, endColor, share);
    const float u = textureLength > 0 ? passed / textureLength : share;
    _mesh.AddVertex(line[i] - side, color, {u, 0});
    _mesh.AddVertex(line[i] + side, color, {u, 1});
    if (i > 0) {
      // Point i has the vertices 2i and 2i + 1, so the first quad is 0, 1, 3 and 0, 3, 2.
      const int last = static_cast<int>(i) * 2;
      _mesh.AddTriangle(last - 2, last - 1, last + 1);
      _mesh.AddTriangle(last - 2, last + 1, last);
    }
  }
}

void LineRenderer::Draw(DrawList& list) {
  FillMesh();
  DrawItem item = MakeItem();
  item.vertices = _mesh.Vertices();
  item.indices = _mesh.Indices();
  if (usesWorldSpace) {
    // The points are in the scene's space already, so the object's own matrix must not move them
    // again.
    item.matrix = Matrix(1);
    item.sortPoint = points.empty() ? item.sortPoint : points.front();
  }
  list.Add(item);
}

Bounds LineRenderer::WorldBounds() const {
  if (points.empty()) {
    return {Place().Position(), Vector3(0)};
  }
  // Starting from the first point keeps the origin out of the box, unless the line reaches it.
  Bounds bounds{points.front(), Vector3(0)};
  for (const Vector3& point : points) {
    bounds.Encapsulate(point);
  }
  return usesWorldSpace ? bounds : Transformed(bounds, Place().LocalToWorld());
}

}  // namespace engine
