// The font holds finished pictures of one size; FreeType unpacks them.
#include "emoji_font.h"

#include <stdexcept>

#include "base/unicode.h"

namespace {

char32_t OnlyCodePoint(const std::string& character) {
  constexpr char16_t ShowAsEmoji = 0xFE0F;  // keyboards append it to characters that have a plain form, too
  std::u16string units = ToUtf16(character);
  std::erase(units, ShowAsEmoji);
  if (units.size() == 1) {
    return units[0];
  }
  if (units.size() == 2 && units[0] >= 0xD800 && units[0] < 0xDC00) {
    // Each half of a surrogate pair holds ten bits: D83D DE00 becomes 10000 + F400 + 200 = 1F600,
    // in hexadecimal.
    return 0x10000 + ((units[0] - 0xD800) << 10) + (units[1] - 0xDC00);
  }
  // Flags, joined emoji and those with a skin tone end here, as they take several code points; so
  // does an empty string.
  throw std::runtime_error("\"" + character + "\" is more than one character");
}

/// FreeType's pixels are blue, green and red, multiplied by the alpha that follows them.
engine::Color ColorOf(const uint8_t* pixel) {
  const float alpha = pixel[3];
  // Both values run to 255, so their quotient is already a share: 64 / 128 is 0.5. Alpha 0 would
  // divide by 0.
  return alpha == 0 ? engine::Color::Clear()
                    : engine::Color(pixel[2] / alpha, pixel[1] / alpha, pixel[0] / alpha, alpha / 255);
}

}  // namespace

EmojiFont::EmojiFont(const std::filesystem::path& path) {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  const bool isOpen = FT_Init_FreeType(&library) == 0 && FT_New_Face(library, path.c_str(), 0, &face) == 0;
  _library.reset(library);
  _face.reset(face);
  // FT_Select_Size takes the first of the font's fixed bitmap sizes and fails for a font that has
  // none.
  if (!isOpen || FT_Select_Size(face, 0) != 0) {
    throw std::runtime_error(path.string() + " is no font with pictures");
  }
}

Picture EmojiFont::Draw(const std::string& character) {
  const FT_UInt glyph = FT_Get_Char_Index(_face.get(), OnlyCodePoint(character));
  // Glyph 0 is what FreeType returns for a character that the font lacks.
  if (glyph == 0 || FT_Load_Glyph(_face.get(), glyph, FT_LOAD_COLOR) != 0 ||
      _face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) {
    throw std::runtime_error("the emoji font has no \"" + character + "\"");
  }
  const FT_Bitmap& bitmap = _face->glyph->bitmap;
  const int width = static_cast<int>(bitmap.width);
  const int height = static_cast<int>(bitmap.rows);
  const int side = std::max(width, height);
  const int left = (side - width) / 2;
  // This centres the bitmap in the square: 136 by 128 gives side 136 and top 131, so its rows go
  // from 131 down to 4, with four spare at either end.
  const int top = (side + height) / 2 - 1;
  Picture picture(side, side);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      picture.SetPixel(left + x, top - y, ColorOf(bitmap.buffer + y * bitmap.pitch + x * 4));
    }
  }
  return picture;
}
