// The tag that puts a picture into a text: <quad name=sp_icon_gold size=32 width=1 />
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Brimwork {

struct InlineImageTag {
  size_t begin = 0;   // place of its first character, in UTF-16 units
  size_t length = 0;  // of the whole tag
  std::string name;   // of the sprite
  float size = 0;     // side of the square, in canvas units; 0 for a size in per cent
};

/// The first tag at or after a place.
std::optional<InlineImageTag> FindInlineImageTag(std::u16string_view text, size_t from = 0);

}  // namespace Brimwork
