// ShaderVariants: a list of shader programs to be compiled ahead, so that their first use doesn't stall a
// frame.
//
// A .variants file: [{"shader": "Gray", "alphaTexture": true}, {"solid": true, "skinned": true}]. Solids may
// also have a "texture", and all may have "dissolves".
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
  struct SolidVariant {
    bool isSkinned = false;
    bool hasTexture = false;
    bool dissolves = false;
  };

  ShaderVariants(std::vector<Variant> variants, std::vector<SolidVariant> solids)
      : _variants(std::move(variants)), _solids(std::move(solids)) {}

  bool IsWarmedUp() const { return _isWarmedUp; }
  void WarmUp();

 private:
  std::vector<Variant> _variants;
  std::vector<SolidVariant> _solids;
  bool _isWarmedUp = false;
};

}  // namespace engine
