// Draws characters of a colour font.
#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H

#include <memory>
#include <string>

#include "picture.h"

/// Whatever fails throws std::runtime_error.
class EmojiFont {
 public:
  explicit EmojiFont(const std::filesystem::path& path);

  /// One character, in the middle of a square. Characters that are joined from several can't be drawn.
  Picture Draw(const std::string& character);

 private:
  std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)> _library{nullptr, &FT_Done_FreeType};
  std::unique_ptr<FT_FaceRec_, decltype(&FT_Done_Face)> _face{nullptr, &FT_Done_Face};
};
