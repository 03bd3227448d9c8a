// How triangles are drawn: a shader, a way of blending, and named properties that code and clips may change.
#pragma once

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/render/color.h"
#include "engine/render/texture.h"

namespace engine {

/// Named values for a shader. Names in use: "_MainTex", "_AlphaTex", "_EnableExternalAlpha", "_Color",
/// "_TintColor", "_DissolveAmount", "_Mask0", "_Mask1", "_Factor", "_SideColor", "_Flash". Others are kept
/// and have no effect.
class PropertyBlock {
 public:
  using Value = std::variant<float, Color, std::shared_ptr<Texture>>;

  bool Has(std::string_view name) const { return Find(name) != nullptr; }
  void Clear() { _values.clear(); }
  bool IsEmpty() const { return _values.empty(); }

  void SetFloat(std::string_view name, float value) { Set(name, value); }
  void SetColor(std::string_view name, Color value) { Set(name, value); }
  void SetTexture(std::string_view name, std::shared_ptr<Texture> value) { Set(name, std::move(value)); }

  /// A missing property, or one of another kind, reads as the given value.
  float GetFloat(std::string_view name, float otherwise = 0) const;
  Color GetColor(std::string_view name, Color otherwise = Color::White()) const;
  std::shared_ptr<Texture> GetTexture(std::string_view name) const;

 private:
  const Value* Find(std::string_view name) const;
  void Set(std::string_view name, Value value);

  std::vector<std::pair<std::string, Value>> _values;
};

enum class Shader {
  Default,  // texture times vertex colour times tint
  Gray,     // the same without colours, for what is switched off
  Glow,     // text with a glow around its glyphs, see TextGlow
  Fog,      // plain colour whose alpha is blended from "_Mask0" to "_Mask1" by "_Factor"
  Blur,     // the average of the neighbouring pixels
  Side,     // magenta becomes "_SideColor", and "_Flash" (0..1) fills the outline with the vertex colour
};

enum class Blend { Alpha, Additive };

class Material : public Asset, public PropertyBlock {
 public:
  explicit Material(Shader shader = Shader::Default, Blend blend = Blend::Alpha)
      : shader(shader), blend(blend) {}
  /// A copy of its own, to be changed without touching the others who use this one.
  std::shared_ptr<Material> Clone() const;

  /// What everything without a material of its own is drawn with.
  static const std::shared_ptr<Material>& Default();

  Shader shader;
  Blend blend;
  bool isTwoSided = false;  // whether the backs of a solid's triangles are drawn; flat things have no back
  /// Moves and scales the texture: uv * scale + offset.
  glm::vec2 mainTextureOffset{0, 0};
  glm::vec2 mainTextureScale{1, 1};
};

}  // namespace engine
