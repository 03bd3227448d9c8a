// Line breaking: at blanks, between East Asian characters, and inside a word only when it fits no line.
#include "engine/text/text_layout.h"

namespace engine {

namespace {

// Breaks a text into lines in one pass over its UTF-16 units, going back to the last possible
// break when a line gets too wide. LayOut first has the tags read and the sizes scaled to pixels,
// then tracks the pen, the width without trailing blanks and the last break. TextLayout::Advance
// measures units both here and when glyphs are placed, so the two agree. The heights are worked
// out later from the largest font size of each line.
bool IsBlank(char32_t character) {
  return character == U' ' || character == U'\t' || (character >= 0x2000 && character <= 0x200B);
}

/// Scripts that are written without blanks and may break anywhere.
bool BreaksAnywhere(char32_t character) {
  // Hangul syllables lie outside these ranges, so Korean breaks at its blanks.
  return (character >= 0x2E80 && character < 0xA4D0) || (character >= 0xF900 && character < 0xFB00) ||
         (character >= 0xFF00 && character < 0xFFF0) || character >= 0x20000;
}

/// Marks that never begin a line.
bool ClosesWord(char32_t character) {
  return std::u32string_view(U"、。，．！？：；）」』】〉》”’").find(character) != std::u32string_view::npos;
}

}  // namespace

float TextLayout::Advance(const Font& font, size_t index) const {
  const RichCharacter& character = characters[index];
  // Comes first, because the unit that carries a square belongs to a tag and would count as 0
  // below.
  if (character.squareWidth > 0) {
    return character.squareWidth;
  }
  if (character.character == 0 || character.character == U'\n' || character.character == U'\r') {
    return 0;
  }
  return font.Advance(character.character, character.size, character.style);
}

float TextLayout::HeightUntil(size_t last, float lineSpacing) const {
  float height = 0;
  for (size_t i = 0; i <= last && i < lines.size(); ++i) {
    // Spacing applies from the second line on: two lines of size 20 with spacing 1.5 count as 20 +
    // 30, times ascent plus descent.
    height += lines[i].fontSize * (Font::Ascent + Font::Descent) * (i == 0 ? 1 : lineSpacing);
  }
  return height;
}

TextLayout LayOut(std::u16string_view text, const TextGenerationSettings& settings, int fontSize,
                  float wrapWidth) {
  // The font must be set; callers check this first.
  const Font& font = *settings.font;
  TextLayout layout;
  RichCharacter plain;
  plain.style = settings.fontStyle;
  plain.size = static_cast<float>(fontSize);
  plain.color = settings.color;
  layout.characters = ReadRichText(text, plain, settings.richText);
  for (RichCharacter& character : layout.characters) {
    character.size *= settings.scaleFactor;
    character.squareWidth *= settings.scaleFactor;
  }

  TextLayout::Line line;
  float pen = 0;       // with blanks
  // Equal to line.first as long as the line has no place to break.
  size_t breakAt = 0;  // where the line may end
  float widthAtBreak = 0;
  const auto endLine = [&](size_t end, float width) {
    line.end = end;
    line.width = width;
    for (size_t i = line.first; i < end; ++i) {
      line.fontSize = std::max(line.fontSize, layout.characters[i].size);
    }
    // A line without units, such as the one after a final line feed, still gets the height of
    // plain text.
    if (line.fontSize == 0) {
      line.fontSize = plain.size * settings.scaleFactor;
    }
    layout.width = std::max(layout.width, width);
    layout.lines.push_back(line);
    line = {end, end};
    pen = 0;
    breakAt = end;
  };

  for (size_t i = 0; i < text.size(); ++i) {
    const char32_t character = layout.characters[i].character;
    const float advance = layout.Advance(font, i);
    if (character == U'\n') {
      endLine(i + 1, line.width);
      continue;
    }
    if (IsBlank(character)) {
      // Only the pen moves, so blanks never make a line too wide themselves and don't count in its
      // width unless something follows them.
      pen += advance;
      breakAt = i + 1;
      widthAtBreak = line.width;
      continue;
    }
    if (BreaksAnywhere(character) && !ClosesWord(character) && i > line.first) {
      breakAt = i;
      widthAtBreak = line.width;
    }
    // A line needs something visible before it can wrap. Without that, a glyph wider than the line
    // would be moved to the next one forever.
    const bool isTooWide =
        wrapWidth > 0 && pen + advance > wrapWidth + 0.01f && advance > 0 && line.width > 0;
    if (isTooWide) {
      const bool isBetweenWords = breakAt > line.first;
      layout.hasBrokenWord |= !isBetweenWords;
      // With a width of 50 and letters of 10, "abc defg" gets too wide at "e": the line ends after
      // the blank with width 30, and "d" is measured again on the next. "abcdefg" has no break and
      // is cut before "f".
      const size_t end = isBetweenWords ? breakAt : i;
      endLine(end, isBetweenWords ? widthAtBreak : line.width);
      i = end - 1;  // look at the rest again
      continue;
    }
    pen += advance;
    // Units without width leave the line's width alone, so a closing tag after a blank doesn't
    // make that blank count.
    line.width = advance > 0 ? pen : line.width;
    if (BreaksAnywhere(character)) {
      breakAt = i + 1;
      widthAtBreak = line.width;
    }
  }
  // An empty text and one that ends with a line feed get an empty last line, so there is never a
  // layout without lines.
  if (line.first < text.size() || text.empty() || text.back() == u'\n') {
    endLine(text.size(), line.width);
  }
  // Catches a single glyph wider than the line, which the loop lets pass as the first of its line.
  layout.hasBrokenWord |= wrapWidth > 0 && layout.width > wrapWidth + 0.01f;
  return layout;
}

}  // namespace engine
