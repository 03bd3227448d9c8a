// How a piece of drawing is to look, from its own fields, its properties and its material.
#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

#include "engine/render/draw_list.h"

namespace engine {

/// A rectangle of pixels of the target, for clipping.
struct Scissor {
  int x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Scissor&) const = default;
};

/// Everything that must be the same for triangles to go into one draw call.
struct DrawState {
  const Texture* texture = nullptr;
  const Texture* second = nullptr;
  Shader shader = Shader::Default;
  float factor = 0;
  float dissolve = 0;
  Scissor scissor;
  bool operator==(const DrawState&) const = default;
};

struct Look {
  DrawState state;
  glm::vec4 tint{1};
  Color32 side{255, 255, 255, 0};  // of Shader::Side: the colour, and the flash
  bool isAdditive = false;
  bool isTwoSided = false;
  glm::vec2 uvOffset{0};
  glm::vec2 uvScale{1};
  bool operator==(const Look&) const = default;
};

Look LookOf(const DrawItem& item);

/// The looks of this picture's materials. Many items share one, and reading its properties takes longer than
/// drawing a sprite.
class KnownLooks {
 public:
  void Forget() { ++_picture; }
  const Look& Of(const DrawItem& item) {
    if (item.properties != nullptr) {
      return _own = LookOf(item);
    }
    const Key key{_picture, item.material, item.texture, item.alphaTexture};
    Known& known = _known[HashOf(key) % _known.size()];
    if (known.key != key) {
      known = {key, LookOf(item)};
    }
    return known.look;
  }

 private:
  struct Key {
    uint64_t picture = 0;
    const Material* material = nullptr;
    const Texture* texture = nullptr;
    const Texture* alphaTexture = nullptr;
    bool operator==(const Key&) const = default;
  };
  struct Known {
    Key key;
    Look look;
  };

  static size_t HashOf(const Key& key) {
    const auto sum = reinterpret_cast<uintptr_t>(key.material) + 7 * reinterpret_cast<uintptr_t>(key.texture);
    return (sum >> 4) * 0x9E3779B97F4A7C15 >> 40;
  }

  std::array<Known, 64> _known;
  Look _own;  // of an item with properties of its own
  uint64_t _picture = 0;
};

}  // namespace engine
