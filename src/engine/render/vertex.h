// The one vertex type of everything that is drawn, and the builder that widgets fill with triangles.
#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <span>
#include <vector>

#include "engine/render/color.h"

namespace engine {

struct Vertex {
  glm::vec3 position{0};
  glm::vec3 normal{0, 0, -1};
  Color32 color;
  glm::vec2 uv0{0};
  glm::vec2 uv1{0};
  glm::vec2 uv2{0};
  glm::vec2 uv3{0};
  glm::vec4 tangent{1, 0, 0, -1};
};

/// Collects the triangles of one widget. Faces have no back, so the order around a triangle doesn't matter.
class MeshBuilder {
 public:
  void Clear() {
    _vertices.clear();
    _indices.clear();
  }
  bool IsEmpty() const { return _vertices.empty(); }
  int VertexCount() const { return static_cast<int>(_vertices.size()); }

  void AddVertex(const Vertex& vertex) { _vertices.push_back(vertex); }
  void AddVertex(glm::vec3 position, Color32 color, glm::vec2 uv) {
    Vertex vertex;
    vertex.position = position;
    vertex.color = color;
    vertex.uv0 = uv;
    _vertices.push_back(vertex);
  }
  void AddTriangle(int a, int b, int c) {
    _indices.insert(_indices.end(),
                    {static_cast<uint32_t>(a), static_cast<uint32_t>(b), static_cast<uint32_t>(c)});
  }
  /// Adds four vertices, given in order around the quad, and its two triangles.
  void AddQuad(std::span<const Vertex, 4> corners);
  /// A rectangle that shows the part of the texture between two points.
  void AddQuad(glm::vec2 min, glm::vec2 max, Color32 color, glm::vec2 uvMin, glm::vec2 uvMax);

  /// Vertices may be changed in place.
  std::span<Vertex> Vertices() { return _vertices; }
  std::span<const Vertex> Vertices() const { return _vertices; }
  std::span<const uint32_t> Indices() const { return _indices; }

  /// Appends all triangles to a list, three vertices for each, for effects that treat triangles one by one.
  void ReadTriangles(std::vector<Vertex>& triangles) const;
  /// Replaces everything by a list of triangles, three vertices for each.
  void ReplaceByTriangles(std::span<const Vertex> triangles);

 private:
  std::vector<Vertex> _vertices;
  std::vector<uint32_t> _indices;
};

}  // namespace engine
