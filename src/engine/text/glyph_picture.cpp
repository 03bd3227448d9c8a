// Drawing outlines.
#include "engine/text/glyph_picture.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr int kLetterBits = 2;  // bold and italic
constexpr int kWidthBits = 8;
constexpr float kWidthSteps = 16;

}  // namespace

float GlyphPicture::At(int x, int y) const {
  const bool isInside = x >= 0 && y >= 0 && x < width && y < height;
  return isInside ? static_cast<float>(pixels[static_cast<size_t>(y * width + x)]) / 255 : 0;
}

GlyphPicture GlyphPicture::Outline(float distance) const {
  const int margin = static_cast<int>(std::ceil(distance));
  const float part = distance - std::floor(distance);  // a copy may lie between two pixels
  GlyphPicture result{left - margin, low - margin, width + 2 * margin, height + 2 * margin, {}};
  result.pixels.reserve(static_cast<size_t>(result.width) * static_cast<size_t>(result.height));
  // What the glyph covers of a pixel once it is moved into a direction.
  const auto copy = [&](int x, int y, int right, int up) {
    const int nearX = x - right * (margin - (part > 0));
    const int nearY = y - up * (margin - (part > 0));
    const float besideX = right == 0 ? 0 : part;
    const float besideY = up == 0 ? 0 : part;
    const auto row = [&](int rowY) {
      return At(nearX, rowY) * (1 - besideX) + (besideX > 0 ? At(nearX - right, rowY) * besideX : 0);
    };
    return row(nearY) * (1 - besideY) + (besideY > 0 ? row(nearY - up) * besideY : 0);
  };
  for (int y = -margin; y < height + margin; ++y) {
    for (int x = -margin; x < width + margin; ++x) {
      float uncovered = 1;
      for (const int right : {-1, 0, 1}) {
        for (const int up : {-1, 0, 1}) {
          uncovered *= right == 0 && up == 0 ? 1 : 1 - copy(x, y, right, up);
        }
      }
      result.pixels.push_back(static_cast<uint8_t>(std::lround(255 * (1 - uncovered))));
    }
  }
  return result;
}

FontStyle OutlineOf(FontStyle letter, float width) {
  const int steps = std::clamp(static_cast<int>(std::lround(width * kWidthSteps)), 0, (1 << kWidthBits) - 1);
  return static_cast<FontStyle>(static_cast<int>(WithoutOutline(letter)) | steps << kLetterBits);
}

float OutlineWidth(FontStyle style) {
  return static_cast<float>(static_cast<int>(style) >> kLetterBits) / kWidthSteps;
}

FontStyle WithoutOutline(FontStyle style) {
  return static_cast<FontStyle>(static_cast<int>(style) & ((1 << kLetterBits) - 1));
}

}  // namespace engine
