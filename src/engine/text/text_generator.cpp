// Placing lines and glyphs inside the rectangle.
#include "engine/text/text_generator.h"

#include <bit>
#include <glm/common.hpp>
#include <unordered_map>

#include "engine/text/text_layout.h"

namespace engine {

namespace {

// Turns a text and its settings into four vertices for each UTF-16 unit, along with pen positions
// and line records. Populate first gets a layout, then the number of lines that show, then has the
// font draw the glyphs, and only after that builds quads, since these copy texture coordinates
// that a texture begun anew would make stale. Results are pixels relative to the pivot. The
// preferred sizes take a shorter path: they lay the text out without quads and keep the answer in
// a cache that all generators share.
constexpr int LargestGlyph = 240;     // larger ones are stretched
constexpr float CutTolerance = 0.2f;  // of a line: it shows as long as no more than this lies outside

int SizeOf(const TextGenerationSettings& settings) {
  return settings.fontSize > 0 ? settings.fontSize : settings.font->BaseSize();
}

// LayOut takes 0 as "never wrap", so a rectangle without width gets 0.01 here and still wraps.
float WrapWidth(const TextGenerationSettings& settings) {
  return settings.horizontalOverflow == HorizontalWrapMode::Wrap
             ? std::max(settings.generationExtents.x * settings.scaleFactor, 0.01f)
             : 0;
}

/// The text at the largest size at which it fits, or at the settings' own size.
TextLayout LayOutFitting(std::u16string_view text, const TextGenerationSettings& settings, int& size) {
  size = SizeOf(settings);
  if (!settings.resizeTextForBestFit) {
    return LayOut(text, settings, size, WrapWidth(settings));
  }
  const glm::vec2 room = settings.generationExtents * settings.scaleFactor;
  const int smallest = std::max(settings.resizeTextMinSize, 1);
  int low = smallest;
  int high = std::max(settings.resizeTextMaxSize, smallest);
  // The smallest size is laid out before the search, so there is a result even when nothing fits;
  // it is then returned although it is too large.
  TextLayout best = LayOut(text, settings, low, WrapWidth(settings));
  size = low;
  // low is a size that fits, or the smallest one; sizes above high are ruled out. From 10 to 40
  // the first try is 25, then 33 if that fits, else 17.
  while (low < high) {
    // Rounded up, because with low 12 and high 13 rounding down would try 12 forever.
    const int middle = (low + high + 1) / 2;
    TextLayout layout = LayOut(text, settings, middle, WrapWidth(settings));
    // A word broken in the middle counts as not fitting, even if the lines would have room;
    // otherwise best fit would prefer large letters in pieces.
    const bool fits = !layout.hasBrokenWord && layout.width <= room.x + 0.01f &&
                      layout.Height(settings.lineSpacing) <= room.y + 0.01f;
    if (fits) {
      best = std::move(layout);
      size = low = middle;
    } else {
      high = middle - 1;
    }
  }
  return best;
}

size_t LinesInside(const TextLayout& layout, const TextGenerationSettings& settings) {
  if (settings.verticalOverflow == VerticalWrapMode::Overflow || settings.generateOutOfBounds) {
    return layout.lines.size();
  }
  const float room = settings.generationExtents.y * settings.scaleFactor;
  size_t count = 1;  // the first line always shows: an empty widget would help nobody
  // HeightUntil includes the line being tested. A line of 20 pixels still shows when its bottom
  // lies up to 4 pixels below the rectangle.
  while (count < layout.lines.size() && layout.HeightUntil(count, settings.lineSpacing) <=
                                            room + layout.lines[count].fontSize * CutTolerance) {
    ++count;
  }
  return count;
}

/// Draws all glyphs into the font's texture; again if that made the texture begin anew.
void RequestGlyphs(Font& font, const TextLayout& layout, size_t end) {
  for (int attempt = 0; attempt < 2; ++attempt) {
    // Holding the old texture keeps its address from being used again, so the comparison below
    // can't take a new texture for the old one.
    const std::shared_ptr<Texture> texture = font.GetTexture();
    for (size_t i = 0; i < end; ++i) {
      const RichCharacter& character = layout.characters[i];
      if (character.character > U' ') {
        // Size and rounding must match those in MakeQuad, or the glyph drawn here is not the one
        // looked up there.
        font.Request(character.character,
                     std::clamp(static_cast<int>(std::lround(character.size)), 1, LargestGlyph),
                     character.style);
      }
    }
    if (texture == font.GetTexture()) {
      return;
    }
  }
}

using Quad = std::array<Vertex, 4>;  // upper left, upper right, lower right, lower left

// The corner order is relied on elsewhere: AlignByGeometry reads corner 3 as the lower left and
// corner 1 as the upper right.
void Place(Quad& quad, const Rect& box, const Rect& uv) {
  quad[0].position = {box.XMin(), box.YMax(), 0};
  quad[1].position = {box.XMax(), box.YMax(), 0};
  quad[2].position = {box.XMax(), box.YMin(), 0};
  quad[3].position = {box.XMin(), box.YMin(), 0};
  quad[0].uv0 = {uv.XMin(), uv.YMax()};
  quad[1].uv0 = {uv.XMax(), uv.YMax()};
  quad[2].uv0 = {uv.XMax(), uv.YMin()};
  quad[3].uv0 = {uv.XMin(), uv.YMin()};
}

Quad MakeQuad(const Font& font, const RichCharacter& character, glm::vec2 pen) {
  Quad quad;
  for (Vertex& corner : quad) {
    corner.color = character.color;
  }
  // Starts as a single point at the pen. Tags, blanks and glyphs the font doesn't have stay that
  // way, so they show nothing but still take their four vertices.
  Place(quad, {pen.x, pen.y, 0, 0}, {});
  if (character.squareWidth > 0) {
    const float below = character.size * 0.16f;  // hangs a little below the base line, as letters do
    Place(quad, {pen.x, pen.y - below, character.squareWidth, character.size}, {0, 0, 1, 1});
  } else if (character.character > U' ') {
    const int size = std::clamp(static_cast<int>(std::lround(character.size)), 1, LargestGlyph);
    if (const auto info = font.GetCharacter(character.character, size, character.style);
        info && info->box.width > 0) {
      // A glyph of 360 pixels uses the one drawn at 240, with box and offset times 1.5. Up to 240
      // nothing is stretched: 20.4 shows the glyph of size 20 as it is.
      const float stretch = character.size > LargestGlyph ? character.size / LargestGlyph : 1;
      const glm::vec2 low = glm::round(pen) + info->box.Min() * stretch;  // whole pixels keep glyphs sharp
      Place(quad, {low.x, low.y, info->box.width * stretch, info->box.height * stretch}, info->uv);
    }
  }
  return quad;
}

/// What decides how large a text is.
struct Measurement {
  std::u16string text;
  Ref<const Font> font;
  FontStyle style;
  bool hasTags;
  int fontSize;
  float scale;
  float lineSpacing;
  float wrapWidth;  // 0 for a width
  float size;       // negative until it is known
};

/// A layout asks for the same sizes again and again, and a window that opens for those of the last time.
float& Measured(std::u16string_view text, const TextGenerationSettings& settings, float wrapWidth) {
  constexpr size_t MostTexts = 4096;
  // Shared by all generators and used without a lock, so callers have to stay on one thread.
  // Released so that it is never destroyed.
  static auto& known = *std::make_unique<std::unordered_map<size_t, Measurement>>().release();
  const int fontSize = SizeOf(settings);
  size_t key = std::hash<std::u16string_view>()(text);
  for (const float part : {static_cast<float>(fontSize), settings.scaleFactor, settings.lineSpacing,
                           wrapWidth, static_cast<float>(settings.fontStyle)}) {
    // The key only finds the slot. Font and rich text are not part of it, so two texts that differ
    // just in these take turns in one slot; the full comparison below keeps their sizes apart.
    key = key * 31 + std::bit_cast<uint32_t>(part);
  }
  // Emptied before the lookup, since clearing would leave the returned reference dangling. For the
  // same reason a caller must store its result before the next call.
  if (known.size() > MostTexts) {
    known.clear();
  }
  Measurement& entry = known[key];
  const bool isSame = entry.text == text && entry.font == settings.font.get() &&
                      entry.style == settings.fontStyle && entry.hasTags == settings.richText &&
                      entry.fontSize == fontSize && entry.scale == settings.scaleFactor &&
                      entry.lineSpacing == settings.lineSpacing && entry.wrapWidth == wrapWidth;
  if (!isSame) {
    entry = {std::u16string(text),
             settings.font.get(),
             settings.fontStyle,
             settings.richText,
             fontSize,
             settings.scaleFactor,
             settings.lineSpacing,
             wrapWidth,
             -1};
  }
  return entry.size;
}

}  // namespace

/// Room is made once the text is known: most are short, and a window has hundreds.
TextGenerator::TextGenerator(int /*initialCapacity*/) {}

void TextGenerator::Populate(std::u16string_view text, const TextGenerationSettings& settings) {
  // The font is compared by pointer, so a change inside it goes unnoticed until Invalidate is
  // called.
  if (_isValid && text == _text && settings == _settings) {
    return;
  }
  _isValid = true;
  _text = text;
  _settings = settings;
  // Cleared before the font is checked: without a font the result is empty, not that of the
  // previous text.
  _vertices.clear();
  _lines.clear();
  _characters.clear();
  _visibleCharacters = 0;
  if (!settings.font) {
    return;
  }

  const TextLayout layout = LayOutFitting(text, settings, _usedSize);
  const size_t lineCount = LinesInside(layout, settings);
  // LayOut returns at least one line even for an empty text, so the index is valid.
  const size_t end = layout.lines[lineCount - 1].end;
  RequestGlyphs(*settings.font, layout, end);
  _vertices.reserve((end + 1) * 4);
  _characters.reserve(end + 1);

  const glm::vec2 room = settings.generationExtents * settings.scaleFactor;
  const glm::vec2 origin = room * settings.pivot;
  // Relies on the order of TextAnchor, three columns to a row. MiddleRight is 5: 5 % 3 = 2 gives
  // column 1, and 5 / 3 = 1 gives row 0.5.
  const float column = static_cast<float>(static_cast<int>(settings.textAnchor) % 3) / 2;   // 0 left, 1 right
  const float row = 1 - static_cast<float>(static_cast<int>(settings.textAnchor) / 3) / 2;  // 0 low, 1 high
  const float height = layout.HeightUntil(lineCount - 1, settings.lineSpacing);
  // With a room of 100 and lines of 40 in all, the top lies at 100 for row 1, 70 for 0.5 and 40
  // for 0, before the pivot is taken off.
  float top = height + (room.y - height) * row - origin.y;

  for (size_t i = 0; i < lineCount; ++i) {
    const TextLayout::Line& line = layout.lines[i];
    // Must be the same sum as in HeightUntil, or the block would miss its anchor. The base line is
    // measured from the bottom, so extra spacing ends up above the letters.
    const float lineHeight =
        line.fontSize * (Font::Ascent + Font::Descent) * (i == 0 ? 1 : settings.lineSpacing);
    const float baseLine = std::round(top - lineHeight + line.fontSize * Font::Descent);
    _lines.push_back({static_cast<int>(line.first), top, lineHeight});
    // The line's width leaves out blanks at its end, so these hang over the right edge instead of
    // pushing the text away from it.
    glm::vec2 pen((room.x - line.width) * column - origin.x, baseLine);
    // Lines follow each other without gaps from unit 0, so the vertices of unit n begin at 4 * n.
    for (size_t at = line.first; at < line.end; ++at) {
      const Quad quad = MakeQuad(*settings.font, layout.characters[at], pen);
      _vertices.insert(_vertices.end(), quad.begin(), quad.end());
      const float advance = layout.Advance(*settings.font, at);
      _characters.push_back({{pen.x, top}, advance});
      pen.x += advance;
    }
    top -= lineHeight;
    if (i + 1 == lineCount) {
      // The top has already moved below the last line, so its height is added back.
      _characters.push_back({{pen.x, top + lineHeight}, 0});
      _vertices.resize(_vertices.size() + 4);  // not drawn; readers count on them
    }
  }
  _visibleCharacters = static_cast<int>(end);
  if (settings.alignByGeometry) {
    AlignByGeometry(room, origin, {column, row});
  }
}

/// Moves the glyphs so that what is seen of them, not their lines, touches the anchor.
void TextGenerator::AlignByGeometry(glm::vec2 room, glm::vec2 origin, glm::vec2 anchor) {
  glm::vec2 low(1e9f);
  glm::vec2 high(-1e9f);
  // The last four vertices are left out, as are quads that are a single point; both would stretch
  // the box to places where nothing is seen.
  for (size_t i = 0; i + 4 < _vertices.size(); i += 4) {
    if (_vertices[i].position != _vertices[i + 2].position) {
      low = glm::min(low, glm::vec2(_vertices[i + 3].position));
      high = glm::max(high, glm::vec2(_vertices[i + 1].position));
    }
  }
  // Fails when no glyph was found, as low and high then still have their starting values.
  if (low.x <= high.x) {
    const glm::vec2 wanted = (room - (high - low)) * anchor - origin;
    // A shift by whole pixels keeps the glyphs on the pixel grid. Only vertices move; lines and
    // pen positions stay.
    const glm::vec3 shift(glm::round(wanted - low), 0);
    for (Vertex& vertex : _vertices) {
      vertex.position += shift;
    }
  }
}

float TextGenerator::PreferredWidth(std::u16string_view text, const TextGenerationSettings& settings) const {
  if (!settings.font) {
    return 0;
  }
  float& width = Measured(text, settings, 0);
  if (width < 0) {
    // Rounded up, so that a width in whole pixels has room for the longest line. Best fit plays no
    // part here.
    width = std::ceil(LayOut(text, settings, SizeOf(settings), 0).width);
  }
  return width;
}

float TextGenerator::PreferredHeight(std::u16string_view text, const TextGenerationSettings& settings) const {
  if (!settings.font) {
    return 0;
  }
  const float wrapWidth = WrapWidth(settings);
  // The cache takes 0 as the mark of a width, so a height that doesn't wrap is filed under 0.001.
  // Wrapping widths start at 0.01 and can't collide with it.
  float& height = Measured(text, settings, std::max(wrapWidth, 1e-3f));
  if (height < 0) {
    height = std::ceil(LayOut(text, settings, SizeOf(settings), wrapWidth).Height(settings.lineSpacing));
  }
  return height;
}

}  // namespace engine
