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

/// Small, since a window's outlined letters have tens of thousands.
struct Vertex {
  glm::vec3 position{0};
  Color32 color;
  glm::vec2 uv0{0};
};

/// What only some shaders read of a vertex, such as that of glowing letters.
struct VertexExtra {
  glm::vec3 normal{0, 0, -1};
  glm::vec2 uv1{0};
  glm::vec4 tangent{1, 0, 0, -1};
};

/// Collects the triangles of one widget. Faces have no back, so the order around a triangle doesn't matter.
class MeshBuilder {
 public:
  void Clear() {
    _vertices.clear();
    _extras.clear();
    _indices.clear();
  }
  /// Makes room for that many vertices of quads.
  void Reserve(size_t vertices) {
    _vertices.reserve(vertices);
    _indices.reserve(vertices / 4 * 6);
  }
  bool IsEmpty() const { return _vertices.empty(); }
  int VertexCount() const { return static_cast<int>(_vertices.size()); }

  void AddVertex(const Vertex& vertex) { _vertices.push_back(vertex); }
  void AddVertex(glm::vec3 position, Color32 color, glm::vec2 uv) {
    _vertices.push_back({position, color, uv});
  }
  void AddTriangle(int a, int b, int c) {
    _indices.insert(_indices.end(),
                    {static_cast<uint32_t>(a), static_cast<uint32_t>(b), static_cast<uint32_t>(c)});
  }
  /// Adds quads of two triangles each, four vertices for each in order around it. Gives the new vertices,
  /// which may be changed in place.
  std::span<Vertex> AddQuads(std::span<const Vertex> corners);
  /// A rectangle that shows the part of the texture between two points.
  void AddQuad(glm::vec2 min, glm::vec2 max, Color32 color, glm::vec2 uvMin, glm::vec2 uvMax);

  /// Vertices may be changed in place.
  std::span<Vertex> Vertices() { return _vertices; }
  std::span<const Vertex> Vertices() const { return _vertices; }
  /// One for each vertex, or none at all.
  std::span<const VertexExtra> Extras() const { return _extras; }
  std::span<const uint32_t> Indices() const { return _indices; }

  /// Appends all triangles to a list, three vertices for each, for effects that treat triangles one by one.
  void ReadTriangles(std::vector<Vertex>& triangles) const;
  /// Replaces everything by a list of triangles, three vertices for each.
  void ReplaceByTriangles(std::span<const Vertex> triangles, std::span<const VertexExtra> extras = {});

 private:
  std::vector<Vertex> _vertices;
  std::vector<VertexExtra> _extras;
  std::vector<uint32_t> _indices;
};

}  // namespace engine
