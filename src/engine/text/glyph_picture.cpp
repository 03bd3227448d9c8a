// Drawing outlines.
#include "engine/text/glyph_picture.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr int LetterBits = 2;  // bold and italic
constexpr int WidthBits = 8;
constexpr float WidthSteps = 16;

/// The glyph in the middle of so many empty pixels on each side; 1 is covered.
std::vector<float> WithRoomAround(const GlyphPicture& glyph, int room) {
  const int rowSize = glyph.width + 2 * room;
  std::vector<float> result(static_cast<size_t>(rowSize * (glyph.height + 2 * room)));
  for (int y = 0; y < glyph.height; ++y) {
    const auto row = glyph.pixels.begin() + y * glyph.width;
    std::transform(row, row + glyph.width, result.begin() + (y + room) * rowSize + room,
                   [](uint8_t alpha) { return static_cast<float>(alpha) / 255; });
  }
  return result;
}

}  // namespace

GlyphPicture GlyphPicture::Outline(float distance) const {
  const int margin = static_cast<int>(std::ceil(distance));
  const float part = distance - std::floor(distance);  // a copy may lie between two pixels
  GlyphPicture result{left - margin, low - margin, width + 2 * margin, height + 2 * margin, {}};
  const auto resultWidth = static_cast<size_t>(result.width);
  const auto resultHeight = static_cast<size_t>(result.height);

  const int rowSize = width + 4 * margin;  // with room for the copies and for what they are blended with
  const std::vector<float> letter = WithRoomAround(*this, 2 * margin);
  std::vector<float> uncovered(resultWidth * resultHeight, 1.f);
  for (const int right : {-1, 0, 1}) {
    for (const int up : {-1, 0, 1}) {
      if (right == 0 && up == 0) {
        continue;
      }
      // Of each pixel, a copy covers what the letter covers of four neighbours: near ones and those beyond.
      const int steps = part > 0 ? margin - 1 : margin;
      const int near = (margin - up * steps) * rowSize + margin - right * steps;
      const float besideX = right == 0 ? 0 : part;
      const float besideY = up == 0 ? 0 : part;
      const int beyondX = besideX > 0 ? -right : 0;
      const int beyondY = besideY > 0 ? -up * rowSize : 0;
      for (size_t y = 0; y < resultHeight; ++y) {
        const float* from = letter.data() + near + static_cast<std::ptrdiff_t>(y) * rowSize;
        float* to = uncovered.data() + y * resultWidth;
        for (size_t x = 0; x < resultWidth; ++x, ++from) {
          const float row = from[0] * (1 - besideX) + from[beyondX] * besideX;
          const float next = from[beyondY] * (1 - besideX) + from[beyondY + beyondX] * besideX;
          to[x] *= 1 - (row * (1 - besideY) + next * besideY);
        }
      }
    }
  }
  result.pixels.resize(uncovered.size());
  std::ranges::transform(uncovered, result.pixels.begin(),
                         [](float bare) { return static_cast<uint8_t>(255 * (1 - bare) + 0.5f); });
  return result;
}

FontStyle OutlineOf(FontStyle letter, float width) {
  const int steps = std::clamp(static_cast<int>(std::lround(width * WidthSteps)), 0, (1 << WidthBits) - 1);
  return static_cast<FontStyle>(static_cast<int>(WithoutOutline(letter)) | steps << LetterBits);
}

float OutlineWidth(FontStyle style) {
  return static_cast<float>(static_cast<int>(style) >> LetterBits) / WidthSteps;
}

FontStyle WithoutOutline(FontStyle style) {
  return static_cast<FontStyle>(static_cast<int>(style) & ((1 << LetterBits) - 1));
}

}  // namespace engine
