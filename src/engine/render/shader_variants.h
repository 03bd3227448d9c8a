// ShaderVariants: a list of shader programs to be compiled ahead, so that their first use doesn't stall a
// frame.
//
// A .variants file: [{"shader": "Gray", "alphaTexture": true}, {"shader": "Default", "dissolves": true}]
#pragma once

#include <vector>

#include "engine/render/material.h"

namespace engine {

class ShaderVariants : public Asset {
 public:
  struct Variant {
    Shader shader = Shader::Default;
    bool hasAlphaTexture = false;
    bool dissolves = false;
  };

  explicit ShaderVariants(std::vector<Variant> variants) : _variants(std::move(variants)) {}

  bool IsWarmedUp() const { return _isWarmedUp; }
  void WarmUp();

 private:
  std::vector<Variant> _variants;
  bool _isWarmedUp = false;
};

}  // namespace engine
