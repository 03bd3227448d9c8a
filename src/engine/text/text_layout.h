// Breaks a text into lines. Works with widths alone: no glyph is drawn for it.
#pragma once

#include <vector>

#include "engine/text/rich_text.h"
#include "engine/text/text_generator.h"

namespace engine {

struct TextLayout {
  struct Line {
    size_t first = 0;
    size_t end = 0;      // after the blank or line feed at which the line ends
    float width = 0;     // without blanks at the end
    float fontSize = 0;  // the largest one on the line, in pixels
  };

  std::vector<RichCharacter> characters;  // sizes in pixels
  std::vector<Line> lines;
  float width = 0;
  bool hasBrokenWord = false;  // a word was wider than the line

  float Advance(const Font& font, size_t index) const;
  /// From the top of the first line to the bottom of line `last`.
  float HeightUntil(size_t last, float lineSpacing) const;
  float Height(float lineSpacing) const {
    return lines.empty() ? 0 : HeightUntil(lines.size() - 1, lineSpacing);
  }
};

/// `wrapWidth` is in pixels; 0 or less never wraps.
TextLayout LayOut(std::u16string_view text, const TextGenerationSettings& settings, int fontSize,
                  float wrapWidth);

}  // namespace engine
