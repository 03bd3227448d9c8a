// GlyphPicture: the pixels of one glyph, or of its outline.
//
// An outline is a glyph of its own: drawn once into the font's texture, it takes one rectangle for each
// letter where moved copies of the letter would take eight. Fonts know it as a style that has a width.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/text/font.h"

namespace engine {

struct GlyphPicture {
  int left = 0;  // of its lower left corner, from the pen on the base line
  int low = 0;
  int width = 0;
  int height = 0;
  std::vector<uint8_t> pixels;  // the lowest row first

  /// All that copies of the glyph cover when they are moved by so many pixels into the eight directions.
  GlyphPicture Outline(float distance) const;
};

/// The style in which a font draws only the outline of a letter; so many pixels wide, to a 16th and below 16.
FontStyle OutlineOf(FontStyle letter, float width);
/// Of a letter: 0.
float OutlineWidth(FontStyle style);
/// The style of the letter.
FontStyle WithoutOutline(FontStyle style);

}  // namespace engine
