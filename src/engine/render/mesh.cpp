// Meshes filled list by list.
#include "engine/render/mesh.h"

namespace engine {

void Mesh::Clear() {
  _vertices.clear();
  _uvs.clear();
  _colors.clear();
  _indices.clear();
  _isComplete = false;
}

void Mesh::SetVertices(std::span<const glm::vec3> vertices) {
  _vertices.assign(vertices.begin(), vertices.end());
  _isComplete = false;
}

void Mesh::SetUvs(std::span<const glm::vec2> uvs) {
  _uvs.assign(uvs.begin(), uvs.end());
  _isComplete = false;
}

void Mesh::SetColors(std::span<const Color> colors) {
  _colors.assign(colors.begin(), colors.end());
  _isComplete = false;
}

void Mesh::SetColors(std::span<const Color32> colors) {
  _colors.assign(colors.begin(), colors.end());
  _isComplete = false;
}

void Mesh::SetTriangles(std::span<const int> indices) {
  _indices.assign(indices.begin(), indices.end());
  _isComplete = false;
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
  if (_isComplete) {
    return;
  }
  _isComplete = true;
  _drawVertices.assign(_vertices.size(), Vertex());
  for (size_t i = 0; i < _vertices.size(); ++i) {
    Vertex& vertex = _drawVertices[i];
    vertex.position = _vertices[i];
    vertex.uv0 = i < _uvs.size() ? _uvs[i] : glm::vec2(0);
    vertex.color = i < _colors.size() ? _colors[i] : Color32();
  }
  _drawIndices.clear();
  for (size_t i = 0; i + 2 < _indices.size(); i += 3) {
    const uint32_t a = _indices[i], b = _indices[i + 1], c = _indices[i + 2];
    const bool isArea = a != b && b != c && a != c;  // reused buffers end in triangles without one
    if (isArea && std::max({a, b, c}) < _vertices.size()) {
      _drawIndices.insert(_drawIndices.end(), {a, b, c});
    }
  }
}

}  // namespace engine
