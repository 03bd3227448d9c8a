// Scaling and shading emoji.
#include "engine/text/emoji_picture.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// How much of a pixel is covered: dark parts most, so that they stand out on a bright face.
float ShadeOf(const uint8_t* bgra) {
  // Full black gives 1, full white 1 - 0.7 = 0.3, and an empty pixel 0, so even a white emoji
  // stays faintly visible.
  constexpr float Brightest = 0.7f;  // is left out of what is white
  // The bytes are blue, green, red and alpha, in this order.
  const auto channel = [bgra](int i) { return static_cast<float>(bgra[i]) / 255; };
  return channel(3) - Brightest * (0.07f * channel(0) + 0.72f * channel(1) + 0.21f * channel(2));
}

/// The mean of the pixels that become one.
float MeanShade(const FT_Bitmap& bitmap, float left, float top, float step) {
  const int firstX = static_cast<int>(left);
  const int firstY = static_cast<int>(top);
  // A pixel that is touched only in part counts in full, and at least one is taken even when the
  // step is below 1. With left = 2.5 and step = 2.5 these are the columns 2, 3 and 4.
  const int endX =
      std::clamp(static_cast<int>(std::ceil(left + step)), firstX + 1, static_cast<int>(bitmap.width));
  const int endY =
      std::clamp(static_cast<int>(std::ceil(top + step)), firstY + 1, static_cast<int>(bitmap.rows));
  float sum = 0;
  for (int y = firstY; y < endY; ++y) {
    for (int x = firstX; x < endX; ++x) {
      sum += ShadeOf(bitmap.buffer + static_cast<std::ptrdiff_t>(bitmap.pitch) * y + 4 * x);
    }
  }
  return sum / static_cast<float>((endX - firstX) * (endY - firstY));
}

// FreeType gives this size in 64ths of a pixel.
float PixelsOf(FT_Face face) {
  return static_cast<float>(face->available_sizes[0].y_ppem) / 64;
}

}  // namespace

// The second condition matters to the other functions here, which read `available_sizes[0]`
// without asking whether it exists.
bool HasPictures(FT_Face face) {
  return !FT_IS_SCALABLE(face) && FT_HAS_FIXED_SIZES(face);
}

GlyphPicture DrawEmoji(FT_Face face, uint32_t glyph, int size) {
  if (FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0 ||
      face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) {
    return {};
  }
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  // Pixels of the font's picture for each pixel of the result: with pictures for 128 pixels and a
  // wanted size of 32 it is 4, so a bitmap 136 wide becomes 34 wide.
  const float step = PixelsOf(face) / static_cast<float>(size);
  const auto scaled = [step](auto pixels) { return static_cast<int>(static_cast<float>(pixels) / step); };
  GlyphPicture picture{scaled(face->glyph->bitmap_left), 0, scaled(bitmap.width), scaled(bitmap.rows), {}};
  picture.low = scaled(face->glyph->bitmap_top) - picture.height;
  // FreeType's rows begin at the top, those of a GlyphPicture at the bottom.
  for (int y = picture.height; y-- > 0;) {
    for (int x = 0; x < picture.width; ++x) {
      const float shade = MeanShade(bitmap, static_cast<float>(x) * step, static_cast<float>(y) * step, step);
      picture.pixels.push_back(static_cast<uint8_t>(255 * std::clamp(shade, 0.f, 1.f)));
    }
  }
  return picture;
}

// Comes from the font's one picture size, so no glyph has to be loaded and all emoji of a face are
// equally wide.
float EmojiAdvance(FT_Face face) {
  return static_cast<float>(face->available_sizes[0].width) / PixelsOf(face);
}

}  // namespace engine
