// Meshes filled list by list.
#include "engine/render/mesh.h"

namespace engine {

// Holds the lists of a mesh and derives from them what is drawn. Each setter replaces one list and
// raises the revision; the getters for drawing and the bounds call Complete, which rebuilds its
// results only if the revision has moved since. Spans got before a change must not be used after
// it.
void Mesh::Clear() {
  _vertices.clear();
  _normals.clear();
  _skin = {};
  _uvs.clear();
  _colors.clear();
  _indices.clear();
  ++_revision;
}

void Mesh::SetVertices(std::span<const glm::vec3> vertices) {
  _vertices.assign(vertices.begin(), vertices.end());
  ++_revision;
}

void Mesh::SetNormals(std::span<const glm::vec3> normals) {
  _normals.assign(normals.begin(), normals.end());
  ++_revision;
}

// Vertices and triangles have to be set before. The indices come from DrawIndices, so each of them
// names an existing vertex.
void Mesh::ComputeNormals() {
  std::vector<Vector3> normals(_vertices.size(), Vector3(0));
  const std::span<const uint32_t> indices = DrawIndices();
  for (size_t i = 0; i < indices.size(); i += 3) {
    const Vector3& first = _vertices[indices[i]];
    // Its length is twice the triangle's area, so large triangles count for more. The corners (0,
    // 0, 0), (0, 1, 0), (1, 0, 0) give (0, 0, -1).
    const Vector3 normal = glm::cross(_vertices[indices[i + 1]] - first, _vertices[indices[i + 2]] - first);
    for (const uint32_t corner : indices.subspan(i, 3)) {
      normals[corner] += normal;
    }
  }
  for (Vector3& normal : normals) {
    // A vertex without triangles, or whose triangles cancel out, has no direction that could be
    // normalised.
    normal = glm::length(normal) > 0 ? glm::normalize(normal) : up;
  }
  SetNormals(normals);
}

void Mesh::SetSkin(Skin skin) {
  _skin = std::move(skin);
  ++_revision;
}

void Mesh::SetUvs(std::span<const glm::vec2> uvs) {
  _uvs.assign(uvs.begin(), uvs.end());
  ++_revision;
}

void Mesh::SetColors(std::span<const Color> colors) {
  _colors.assign(colors.begin(), colors.end());
  ++_revision;
}

void Mesh::SetColors(std::span<const Color32> colors) {
  _colors.assign(colors.begin(), colors.end());
  ++_revision;
}

void Mesh::SetTriangles(std::span<const int> indices) {
  // A negative index turns into a huge one, which Complete leaves out.
  _indices.assign(indices.begin(), indices.end());
  ++_revision;
}

const Bounds& Mesh::GetBounds() const {
  Complete();
  return _bounds;
}

std::span<const Vertex> Mesh::DrawVertices() const {
  Complete();
  return _drawVertices;
}

std::span<const uint32_t> Mesh::DrawIndices() const {
  Complete();
  return _drawIndices;
}

void Mesh::Complete() const {
  // Stores the present revision and compares the one before. They start at 0 and 1, so the first
  // call builds.
  if (std::exchange(_completedRevision, _revision) == _revision) {
    return;
  }
  _bounds = {_vertices.empty() ? Vector3(0) : _vertices.front(), Vector3(0)};
  _drawVertices.assign(_vertices.size(), Vertex());
  for (size_t i = 0; i < _vertices.size(); ++i) {
    Vertex& vertex = _drawVertices[i];
    vertex.position = _vertices[i];
    _bounds.Encapsulate(vertex.position);
    vertex.uv0 = i < _uvs.size() ? _uvs[i] : glm::vec2(0);
    vertex.color = i < _colors.size() ? _colors[i] : Color32();
  }
  _drawIndices.clear();
  for (size_t i = 0; i + 2 < _indices.size(); i += 3) {
    const uint32_t a = _indices[i], b = _indices[i + 1], c = _indices[i + 2];
    const bool isArea = a != b && b != c && a != c;  // reused buffers end in triangles without one
    // With three vertices, (0, 1, 2) stays, while (0, 0, 1) and (1, 2, 3) are left out.
    if (isArea && std::max({a, b, c}) < _vertices.size()) {
      _drawIndices.insert(_drawIndices.end(), {a, b, c});
    }
  }
}

}  // namespace engine
