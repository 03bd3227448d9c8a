// Triangles made by code or read from a file, shown by mesh renderers and mesh graphics.
#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <span>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/render/vertex.h"

namespace engine {

class Mesh : public Asset {
 public:
  explicit Mesh(std::string name = "Mesh") : Asset(std::move(name)) {}

  void Clear();
  /// Lists may have different lengths while a mesh is being filled: missing texture coordinates are (0, 0),
  /// missing colours white, and triangles that name a missing vertex are left out.
  void SetVertices(std::span<const glm::vec3> vertices);
  void SetUvs(std::span<const glm::vec2> uvs);
  void SetColors(std::span<const Color> colors);
  void SetColors(std::span<const Color32> colors);
  void SetTriangles(std::span<const int> indices);

  const std::vector<glm::vec3>& Vertices() const { return _vertices; }
  const std::vector<glm::vec2>& Uvs() const { return _uvs; }
  const std::vector<Color32>& Colors() const { return _colors; }
  const std::vector<uint32_t>& Triangles() const { return _indices; }
  bool isReadable = true;

  /// The same as complete vertices, as the renderer takes them.
  std::span<const Vertex> DrawVertices() const;
  std::span<const uint32_t> DrawIndices() const;

 private:
  void Complete() const;

  std::vector<glm::vec3> _vertices;
  std::vector<glm::vec2> _uvs;
  std::vector<Color32> _colors;
  std::vector<uint32_t> _indices;
  mutable bool _isComplete = false;
  mutable std::vector<Vertex> _drawVertices;
  mutable std::vector<uint32_t> _drawIndices;
};

}  // namespace engine
