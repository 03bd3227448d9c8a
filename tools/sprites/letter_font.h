// The outlines of letters, for texts on pictures.
#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include <glm/vec2.hpp>

#include "engine/rect.h"

/// Whatever fails throws std::runtime_error.
class LetterFont {
 public:
  explicit LetterFont(const std::filesystem::path& path);

  /// The text as high as the box, or smaller if it would be too wide. It begins in the lower left corner.
  std::vector<std::vector<glm::vec2>> Draw(const std::string& text, const engine::Rect& box);

 private:
  std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)> _library{nullptr, &FT_Done_FreeType};
  std::unique_ptr<FT_FaceRec_, decltype(&FT_Done_Face)> _face{nullptr, &FT_Done_Face};
};
