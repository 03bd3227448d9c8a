// Triangles made by code or read from a file, shown by mesh renderers and mesh graphics.
#pragma once

#include <array>
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <span>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/math/shapes.h"
#include "engine/render/vertex.h"

namespace engine {

/// How a mesh hangs on the bones of its renderer.
struct Skin {
  /// What fits into the uniforms that every device has.
  static constexpr size_t MostJoints = 36;

  struct Joint {
    size_t bone = 0;        // a place among the renderer's bones
    Matrix inverseBind{1};  // from the mesh's space to the bone's
  };
  struct Influence {
    std::array<uint8_t, 4> joints{};
    Vector4 weights{1, 0, 0, 0};  // their sum is 1
  };

  std::vector<Joint> joints;
  std::vector<Influence> influences;  // one for each vertex
};

class Mesh : public Asset {
 public:
  explicit Mesh(std::string name = "Mesh") : Asset(std::move(name)) {}

  void Clear();
  /// Lists may have different lengths while a mesh is being filled: missing texture coordinates are (0, 0),
  /// missing colours white, and triangles that name a missing vertex are left out.
  void SetVertices(std::span<const glm::vec3> vertices);
  /// With normals a mesh is a solid: a mesh renderer shows it lit and with depth.
  void SetNormals(std::span<const glm::vec3> normals);
  /// Gives every vertex the mean normal of its triangles, whose corners run clockwise seen from outside.
  void ComputeNormals();
  /// Influences must name joints that the skin has.
  void SetSkin(Skin skin);
  void SetUvs(std::span<const glm::vec2> uvs);
  void SetColors(std::span<const Color> colors);
  void SetColors(std::span<const Color32> colors);
  void SetTriangles(std::span<const int> indices);

  const std::vector<glm::vec3>& Vertices() const { return _vertices; }
  const std::vector<glm::vec2>& Uvs() const { return _uvs; }
  const std::vector<Color32>& Colors() const { return _colors; }
  const std::vector<uint32_t>& Triangles() const { return _indices; }
  const Skin& GetSkin() const { return _skin; }
  bool IsSolid() const { return !_normals.empty(); }
  /// The normal of a vertex of that place.
  glm::vec3 NormalAt(size_t place) const {
    return place < _normals.size() ? _normals[place] : VertexExtra().normal;
  }
  bool IsSkinned() const { return !_skin.joints.empty() && _skin.influences.size() == _vertices.size(); }
  /// The box around the vertices, in the mesh's own space.
  const Bounds& GetBounds() const;
  /// Grows with every change.
  uint32_t Revision() const { return _revision; }
  bool isReadable = true;
  /// Has fewer triangles, and stands in where a renderer's mesh is small in the picture; its own one, where
  /// it is tiny. Their skins have the same joints.
  std::shared_ptr<const Mesh> far;

  /// The same as complete vertices, as the renderer takes them.
  std::span<const Vertex> DrawVertices() const;
  std::span<const uint32_t> DrawIndices() const;

 private:
  void Complete() const;

  std::vector<glm::vec3> _vertices;
  std::vector<glm::vec3> _normals;
  std::vector<glm::vec2> _uvs;
  std::vector<Color32> _colors;
  std::vector<uint32_t> _indices;
  Skin _skin;
  uint32_t _revision = 1;
  mutable uint32_t _completedRevision = 0;
  mutable Bounds _bounds;
  mutable std::vector<Vertex> _drawVertices;
  mutable std::vector<uint32_t> _drawIndices;
};

}  // namespace engine
