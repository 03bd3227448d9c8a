// Fonts: glyphs of one type face (and of others where it has none), drawn into a texture as they are needed.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/delegate.h"
#include "engine/rect.h"
#include "engine/render/material.h"

namespace engine {

enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldAndItalic = 3 };

/// A glyph's place in the font's texture and around the pen, in pixels at the size that it was asked for.
struct CharacterInfo {
  float advance = 0;
  Rect box;  // relative to the pen on the base line; empty for blanks
  Rect uv;
};

class Font : public Asset {
 public:
  /// The system's sans-serif face, with others for the scripts that it lacks.
  static const std::shared_ptr<Font>& Default();
  /// From a font file's bytes. A broken file gives the default font and one log line.
  static std::shared_ptr<Font> Load(std::span<const uint8_t> file, const std::string& name);
  /// Without a file (or with a broken one) only the system's faces are there.
  Font(std::span<const uint8_t> file, const std::string& name);
  ~Font() override;

  /// True for fonts that draw any size; all of ours do.
  bool IsDynamic() const { return true; }
  /// The size that measurements without a size of their own are made at.
  int BaseSize() const { return 32; }
  const std::shared_ptr<Material>& GetMaterial() const { return _material; }
  std::shared_ptr<Texture> GetTexture() const { return _material->GetTexture("_MainTex"); }

  /// How far a character moves the pen. Needs no place in the texture, so any size may be tried.
  float Advance(char32_t character, float size, FontStyle style = FontStyle::Normal) const;
  /// Draws the missing characters of a text into the texture. Size 0 is the base size.
  void Request(std::u16string_view text, int size = 0, FontStyle style = FontStyle::Normal);
  void Request(char32_t character, int size, FontStyle style);
  /// Moves the glyphs to a larger texture when theirs is nearly full, so that no window has to wait for that.
  /// False when there is nothing to do.
  bool EnlargeAhead();
  /// A character that has been requested before, or none.
  std::optional<CharacterInfo> GetCharacter(char32_t character, int size = 0,
                                            FontStyle style = FontStyle::Normal) const;

  /// Parts of a line's height for font size 1, above and below the base line. The same for all faces, so that
  /// lines of mixed scripts stay even.
  static constexpr float Ascent = 0.92f;
  static constexpr float Descent = 0.24f;

  /// Raised when the glyphs moved inside the texture: every text of this font must be laid out again.
  static Signal<Font&>& TextureRebuilt();

 private:
  struct Glyphs;
  void Enlarge();
  /// Room in the texture, which begins anew when it is full.
  std::optional<glm::ivec2> Reserve(int width, int height);

  std::unique_ptr<Glyphs> _glyphs;
  std::shared_ptr<Material> _material;
};

}  // namespace engine
