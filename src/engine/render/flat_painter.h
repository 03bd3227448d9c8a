// Draws flat things for the renderer: sprites, widgets, letters, particles. What looks the same goes into one
// draw call, and many calls share their buffers.
#pragma once

#include <cstdint>
#include <glm/mat4x4.hpp>
#include <span>
#include <vector>

#include "engine/render/device_textures.h"
#include "engine/render/draw_look.h"
#include "engine/render/renderer.h"
#include "engine/render/shader.h"

namespace engine {

class FlatPainter {
 public:
  FlatPainter(DeviceTextures& textures, Renderer::Statistics& statistics);
  ~FlatPainter();
  FlatPainter(const FlatPainter&) = delete;
  FlatPainter& operator=(const FlatPainter&) = delete;

  void SetCamera(const glm::mat4& viewProjection) { _viewProjection = viewProjection; }
  void Add(const DrawItem& item, const Look& look);
  /// Draws all that was added. Their vertices go to the device together: each copy takes longer than a call.
  void Flush();
  /// Compiles the program that such things need.
  void Prepare(Shader shader, bool hasAlphaTexture, bool dissolves) {
    _programs.Get(shader, hasAlphaTexture, dissolves);
  }

 private:
  /// Triangles for one draw call: from its first index to that of the next batch.
  struct Batch {
    DrawState state;
    const ShaderProgram* program;
    size_t firstIndex;
  };

  /// Makes room for some vertices that are drawn in that way.
  void Begin(const DrawState& state, size_t vertexCount);
  /// Takes a mesh over, all of it or the corners of one triangle.
  void AddVertices(const DrawItem& item, const Look& look, std::span<const uint32_t> corners);
  /// A mesh too large for 16-bit indices goes triangle by triangle.
  void AddSplit(const DrawItem& item, const Look& look);
  /// Sets what differs from the batch before.
  void Use(const Batch& batch, const Batch* last);

  DeviceTextures& _textures;
  Renderer::Statistics& _statistics;
  ShaderPrograms _programs;
  uint32_t _vertexBuffer = 0;
  uint32_t _extraBuffer = 0;
  uint32_t _indexBuffer = 0;
  glm::mat4 _viewProjection{1};
  std::vector<Batch> _batches;
  std::vector<Vertex> _vertices;
  std::vector<VertexExtra> _extras;  // one for each vertex, or none; for letters that glow
  std::vector<Color32> _sides;       // the same for soldiers
  std::vector<uint16_t> _indices;
};

}  // namespace engine
