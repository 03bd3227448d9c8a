// Draws solids for the renderer: meshes that stay in the device's buffers, and are bent and lit there.
#pragma once

#include <array>
#include <cstdint>
#include <unordered_map>

#include "engine/render/lighting.h"
#include "engine/render/mesh_renderer.h"

namespace engine {

/// What a solid's material and properties come to.
struct SolidLook {
  Vector4 tint{1};
  Vector4 uvScaleAndOffset{1, 1, 0, 0};
  float dissolve = 0;
  bool hasTexture = false;  // the caller has bound it to the first unit
  bool isGray = false;
  bool isAdditive = false;
  bool isTwoSided = false;
};

class SolidPainter {
 public:
  SolidPainter() = default;
  SolidPainter(const SolidPainter&) = delete;
  SolidPainter& operator=(const SolidPainter&) = delete;
  ~SolidPainter();

  void SetCamera(const Matrix& view, const Matrix& projection, const Lighting& lighting);
  /// One draw call. The caller has switched the depth test on.
  void Draw(const MeshRenderer& solid, const SolidLook& look);
  /// Frees the buffers of meshes that are gone.
  void Sweep();

 private:
  struct Program {
    uint32_t id = 0;
    int joints = -1, projection = -1, light = -1, tint = -1, uv = -1, dissolve = -1, gray = -1;
  };
  struct Buffers {
    Ref<const Mesh> mesh;
    uint32_t revision = 0;
    uint32_t vertices = 0;
    uint32_t indices = 0;
  };

  const Program& ProgramFor(bool isSkinned, const SolidLook& look);
  void BindBuffers(const Mesh& mesh);
  /// Returns whether the solid is mirrored, which turns its triangles inside out.
  bool SendJoints(const Program& program, const MeshRenderer& solid, size_t count) const;

  std::array<Program, 8> _programs;
  std::unordered_map<const Mesh*, Buffers> _buffers;
  Matrix _view{1};
  Matrix _projection{1};
  std::array<Vector3, 5> _light{};  // as the shader's uLight
};

}  // namespace engine
