// Draws solids for the renderer: meshes that stay in the device's buffers, and are bent and lit there.
#pragma once

#include <array>
#include <cstdint>
#include <span>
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
  /// Solids of one mesh share most of what a call needs, and rigid ones the call, so whoever sorts solids
  /// brings those of a number together. Meshes are numbered from 1 as they are first asked for in a picture.
  uint32_t NumberOf(const Mesh& mesh);
  void BeginPicture() { ++_picture, _meshCount = 0; }
  /// Solids of one mesh, which look the same. The caller has switched the depth test on. Returns the number
  /// of draw calls.
  int Draw(std::span<const MeshRenderer* const> solids, const SolidLook& look);
  /// Compiles the program that such solids need.
  void Prepare(bool isSkinned, const SolidLook& look) { ProgramFor(isSkinned, look); }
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
    uint32_t picture = 0;
    uint32_t number = 0;  // in that picture
  };

  Program& ProgramFor(bool isSkinned, const SolidLook& look);
  /// Makes it current and gives it all values but the joints.
  void Use(Program& program, const SolidLook& look) const;
  Buffers& BuffersOf(const Mesh& mesh);
  void BindBuffers(const Mesh& mesh, size_t copies);

  std::array<Program, 8> _programs;
  std::unordered_map<const Mesh*, Buffers> _buffers;
  uint32_t _camera = 0;  // counts them
  uint32_t _picture = 0;
  uint32_t _meshCount = 0;  // of this picture
  Matrix _view{1};
  Matrix _projection{1};
  std::array<Vector3, 5> _light{};  // as the shader's uLight
};

}  // namespace engine
