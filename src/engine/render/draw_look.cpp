// Reading materials and properties.
#include "engine/render/draw_look.h"

namespace engine {

namespace {

// Works out how a DrawItem looks from its own fields, its property block and its material. LookOf
// takes the fixed settings from the material, then reads named properties through Property, which
// asks the item's block before the material. Fallbacks at the end make sure that there is a
// texture.
template <class T, class Get>
T Property(const DrawItem& item, const Material& material, std::string_view name, T otherwise, Get get) {
  if (item.properties != nullptr && item.properties->Has(name)) {
    return get(*item.properties, name, otherwise);
  }
  return get(material, name, otherwise);
}

}  // namespace

Look LookOf(const DrawItem& item) {
  const Material& material = item.material ? *item.material : *Material::Default();
  const auto floatOf = [&](std::string_view name) {
    return Property(item, material, name, 0.f,
                    [](const PropertyBlock& block, auto key, float no) { return block.GetFloat(key, no); });
  };
  // White where the property is missing, so it changes nothing when multiplied.
  const auto colorOf = [&](std::string_view name) {
    return Property(item, material, name, Color::White(),
                    [](const PropertyBlock& block, auto key, Color no) { return block.GetColor(key, no); });
  };
  const auto textureOf = [&](std::string_view name) -> const Texture* {
    return Property(item, material, name, std::shared_ptr<Texture>(),
                    [](const PropertyBlock& block, auto key, auto) { return block.GetTexture(key); })
        .get();  // its block holds it as long as the frame lasts
  };

  Look look;
  look.state.shader = material.shader;
  look.isAdditive = material.blend == Blend::Additive;
  look.isTwoSided = material.isTwoSided;
  look.uvOffset = material.mainTextureOffset;
  look.uvScale = material.mainTextureScale;
  look.state.texture = item.texture;
  look.state.second = item.alphaTexture;
  const bool hasProperties = !material.IsEmpty() || (item.properties && !item.properties->IsEmpty());
  if (hasProperties) {
    const Color tint = colorOf("_Color") * colorOf("_TintColor");
    // With "_Reflect" at 0.5 a red of 0.4 becomes 0.6; alpha isn't brightened.
    const float shine = 1 + floatOf("_Reflect");
    look.tint = {tint.r * shine, tint.g * shine, tint.b * shine, tint.a};
    look.state.dissolve = floatOf("_DissolveAmount");
    if (material.shader == Shader::Side) {
      const Color side = colorOf("_SideColor");
      // The fourth channel carries "_Flash"; the alpha of "_SideColor" is dropped.
      look.side = Color{side.r, side.g, side.b, floatOf("_Flash")};
    }
    if (material.shader == Shader::Fog) {
      // Fog replaces the item's own textures, even with null if a mask is missing.
      look.state.texture = textureOf("_Mask0");
      look.state.second = textureOf("_Mask1");
      look.state.factor = floatOf("_Factor");
    } else if (floatOf("_EnableExternalAlpha") > 0) {
      look.state.second = textureOf("_AlphaTex");
    }
    // The item's own texture goes before "_MainTex".
    if (look.state.texture == nullptr) {
      look.state.texture = textureOf("_MainTex");
    }
  }
  if (look.state.texture == nullptr) {
    look.state.texture = Texture::White().get();
  }
  // Must follow the white fallback, so that the second texture of fog can't be null either.
  if (material.shader == Shader::Fog && look.state.second == nullptr) {
    look.state.second = look.state.texture;
  }
  return look;
}

}  // namespace engine
