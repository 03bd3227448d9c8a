// Leaving out what no camera sees, and sorting the rest.
#include "engine/render/draw_order.h"

#include <glm/geometric.hpp>
#include <glm/gtc/matrix_access.hpp>

namespace engine {

namespace {

/// The edges of the picture beyond which a point lies, one bit each.
unsigned EdgesPassed(const glm::vec4& point) {
  // Compares in clip space, where the picture spans -w to w, so nothing is divided by w. The point
  // (3, -2, 0, 1) gives 2 | 4 = 6.
  return (point.x < -point.w ? 1 : 0) | (point.x > point.w ? 2 : 0) | (point.y < -point.w ? 4 : 0) |
         (point.y > point.w ? 8 : 0);
}

/// Whether all of it lies beyond the same edge. Mostly the first point tells that it doesn't.
bool IsOutOfView(const DrawItem& item, const glm::mat4& viewProjection) {
  unsigned edges = EdgesPassed(viewProjection * glm::vec4(item.sortPoint, 1));
  for (auto vertex = item.vertices.begin(); edges != 0 && vertex != item.vertices.end(); ++vertex) {
    // Keeps the edges that every point so far has passed: 6 & 2 leaves 2, and one point within the
    // picture gives 0 and ends the loop.
    edges &= EdgesPassed(viewProjection * (item.matrix * glm::vec4(vertex->position, 1)));
  }
  return edges != 0;
}

}  // namespace

void DrawOrder::Sort(const CameraView& camera, const DrawList& list) {
  // Flipping the sign bit lets negative numbers sort below positive ones as unsigned: -1 becomes
  // 0x7FFFFFFF, and 0 becomes 0x80000000.
  const auto unsignedOf = [](int value) { return static_cast<uint32_t>(value) ^ 0x80000000; };
  const glm::mat4 viewProjection = camera.projection * camera.view;
  const Frustum frustum = FrustumOf(viewProjection);
  // The negated third row of the view matrix turns a point into its distance before the camera: a
  // view z of -10 gives 10.
  const glm::vec4 depth = -glm::row(camera.view, 2);
  _entries.clear();
  _solids.BeginPicture();
  for (const DrawItem& item : list.Items()) {
    if ((camera.layers >> (item.layer & 31) & 1) == 0 || item.stage != camera.stage) {
      continue;
    }
    float distance = glm::dot(depth, glm::vec4(item.sortPoint, 1));
    uint32_t mesh = 0;
    if (item.solid != nullptr) {
      if (!IsInside(frustum, item.solid->WorldBounds())) {
        continue;
      }
      if (const Look& look = _looks.Of(item); look.tint.a >= 1 && !look.isAdditive) {
        distance = std::numeric_limits<float>::infinity();
        mesh = _solids.NumberOf(_solids.SeenMesh(*item.solid));
      }
    } else if (IsOutOfView(item, viewProjection)) {
      continue;
    }
    // Sorting needs a consistent order, which comparisons with NaN would break.
    if (!std::isnan(distance)) {  // a stage may have shrunk to nothing
      const uint64_t order = uint64_t{unsignedOf(item.sortingLayer)} << 32 | unsignedOf(item.sortingOrder);
      _entries.push_back({order, distance, mesh, &item});
    }
  }
  std::ranges::sort(_entries, [](const Entry& a, const Entry& b) {
    if (a.order != b.order) return a.order < b.order;
    // Larger distances come first, so that nearer see-through things are drawn over farther ones.
    if (a.distance != b.distance) return a.distance > b.distance;
    return a.mesh != b.mesh ? a.mesh < b.mesh : a.item < b.item;
  });
}

std::span<const DrawOrder::Entry> DrawOrder::CopiesAt(size_t first) const {
  const Entry& original = _entries[first];
  // A copy, since the calls of Of below may overwrite the look that this one refers to.
  const Look look = _looks.Of(*original.item);
  size_t end = first + 1;
  // Mesh 0 marks what isn't an opaque solid, and such an entry comes back alone.
  while (original.mesh != 0 && end < _entries.size() && _entries[end].mesh == original.mesh &&
         _entries[end].order == original.order && _looks.Of(*_entries[end].item) == look) {
    ++end;
  }
  return std::span(_entries).subspan(first, end - first);
}

}  // namespace engine
