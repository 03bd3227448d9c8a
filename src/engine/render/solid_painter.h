// Draws solids for the renderer: meshes that stay in the device's buffers, and are bent and lit there.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <unordered_map>

#include "engine/render/lighting.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/renderer.h"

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
  explicit SolidPainter(Renderer::Statistics& statistics) : _statistics(statistics) {}
  SolidPainter(const SolidPainter&) = delete;
  SolidPainter& operator=(const SolidPainter&) = delete;
  ~SolidPainter();

  void SetCamera(const Matrix& view, const Matrix& projection, const Lighting& lighting);
  /// Solids of one mesh share most of what a call needs, and rigid ones the call, so whoever sorts solids
  /// brings those of a number together. Meshes are numbered from 1 as they are first asked for in a picture.
  uint32_t NumberOf(const Mesh& mesh);
  void BeginPicture() { ++_picture, _meshCount = 0; }
  /// What the camera sees of a solid: its mesh, or the one that stands in for it from afar.
  const Mesh& SeenMesh(const MeshRenderer& solid) const;
  /// Solids that show one mesh and look the same. The caller has switched the depth test on.
  void Draw(std::span<const MeshRenderer* const> solids, const SolidLook& look);
  /// Compiles the program that such solids need.
  void Prepare(bool isSkinned, const SolidLook& look) { ProgramFor(isSkinned ? 2 : 0, look); }
  /// Frees the buffers of meshes that are gone.
  void Sweep();

 private:
  struct Program {
    uint32_t id = 0;
    int joints = -1, projection = -1, light = -1, tint = -1, uv = -1, dissolve = -1, gray = -1;
    uint32_t camera = 0;  // whose projection and light it has
  };
  struct Buffers {
    Ref<const Mesh> mesh;
    uint32_t revision = 0;
    uint32_t vertices = 0;
    uint32_t indices = 0;
    size_t copies = 0;  // of the mesh, each hanging on a joint of its own
    size_t bones = 0;   // on which a vertex may hang: none, two or four
    uint32_t picture = 0;
    uint32_t number = 0;  // in that picture
  };

  Program& ProgramFor(size_t bones, const SolidLook& look);
  /// Makes it current and gives it all values but the joints.
  void Use(Program& program, const SolidLook& look) const;
  Buffers& BuffersOf(const Mesh& mesh);
  const Buffers& BindBuffers(const Mesh& mesh, size_t copies);

  Renderer::Statistics& _statistics;
  std::array<Program, 12> _programs;
  std::unordered_map<const Mesh*, Buffers> _buffers;
  uint32_t _camera = 0;  // counts them
  uint32_t _picture = 0;
  uint32_t _meshCount = 0;  // of this picture
  Matrix _view{1};
  Matrix _projection{1};
  std::array<Vector3, 5> _light{};  // as the shader's uLight
};

}  // namespace engine
