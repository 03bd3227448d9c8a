// GlyphTexture: a font's texture, which gets new glyphs while it is in use.
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "base/ref.h"
#include "engine/render/texture.h"

namespace engine {

/// Remembers where its pixels have changed: copying all of them for a few glyphs takes longer than a frame.
class GlyphTexture : public Texture {
 public:
  struct Area {
    int left = 0, low = 0, right = 0, high = 0;
  };

  explicit GlyphTexture(int side) : Texture(side, side, TextureFormat::Alpha8) {}

  /// Makes the pixels of a new glyph visible.
  void ApplyGlyph(const Area& glyph) {
    const Area& old = _changed;
    if (old.right == 0) {
      _withChanges.emplace_back(this);
    }
    _changed = old.right == 0 ? glyph
                              : Area{std::min(old.left, glyph.left), std::min(old.low, glyph.low),
                                     std::max(old.right, glyph.right), std::max(old.high, glyph.high)};
    Apply();
  }
  /// Where pixels have changed since the last call.
  Area TakeChanges() { return std::exchange(_changed, {}); }
  /// Those with new glyphs since the last call.
  static std::vector<Ref<GlyphTexture>> TakeChanged() { return std::exchange(_withChanges, {}); }

 private:
  Area _changed;
  inline static std::vector<Ref<GlyphTexture>> _withChanges;
};

}  // namespace engine
