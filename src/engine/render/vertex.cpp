// Filling a widget's triangles.
#include "engine/render/vertex.h"

#include <numeric>

namespace engine {

void MeshBuilder::AddQuad(std::span<const Vertex, 4> corners) {
  const auto first = static_cast<uint32_t>(_vertices.size());
  _vertices.insert(_vertices.end(), corners.begin(), corners.end());
  _indices.insert(_indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void MeshBuilder::AddQuad(glm::vec2 min, glm::vec2 max, Color32 color, glm::vec2 uvMin, glm::vec2 uvMax) {
  std::array<Vertex, 4> corners;
  const std::array positions{min, glm::vec2(min.x, max.y), max, glm::vec2(max.x, min.y)};
  const std::array uvs{uvMin, glm::vec2(uvMin.x, uvMax.y), uvMax, glm::vec2(uvMax.x, uvMin.y)};
  for (size_t i = 0; i < 4; ++i) {
    corners[i].position = {positions[i], 0};
    corners[i].color = color;
    corners[i].uv0 = uvs[i];
  }
  AddQuad(corners);
}

void MeshBuilder::ReadTriangles(std::vector<Vertex>& triangles) const {
  triangles.reserve(triangles.size() + _indices.size());
  for (const uint32_t index : _indices) {
    triangles.push_back(_vertices[index]);
  }
}

void MeshBuilder::ReplaceByTriangles(std::span<const Vertex> triangles) {
  _vertices.assign(triangles.begin(), triangles.end());
  _indices.resize(_vertices.size() - _vertices.size() % 3);
  std::iota(_indices.begin(), _indices.end(), 0u);
}

}  // namespace engine
