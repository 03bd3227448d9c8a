// The shader programs of flat things: one source, compiled in the variants that are used.
#pragma once

#include <cstdint>
#include <glm/mat4x4.hpp>
#include <initializer_list>
#include <map>
#include <string>

#include "engine/render/material.h"

namespace engine {

/// Compiles and links a program and makes it the current one; its attributes get their places in the order
/// given. A program that doesn't compile is logged and draws nothing.
uint32_t LinkProgram(const std::string& vertexSource, const std::string& fragmentSource,
                     std::initializer_list<const char*> attributes);

/// A compiled program and the places of its uniforms (-1 where the variant has none).
struct ShaderProgram {
  uint32_t program = 0;
  int viewProjection = -1;
  int factor = -1;
  int dissolve = -1;
  int texelSize = -1;
};

class ShaderPrograms {
 public:
  enum Attribute { Position, VertexColor, Uv, Normal, GlowSize, Tangent };
  enum TextureUnit { MainTexture, SecondTexture };

  ~ShaderPrograms();
  /// Compiled when first asked for.
  const ShaderProgram& Get(Shader shader, bool hasAlphaTexture, bool dissolves);

 private:
  std::map<int, ShaderProgram> _programs;
};

}  // namespace engine
