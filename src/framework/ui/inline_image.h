// The tag that puts a picture into a text: <quad name=sp_icon_gold size=32 width=1 />
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Brimwork {

struct InlineImageTag {
  size_t begin = 0;  // place of its first character, in UTF-16 units
  std::string name;  // of the sprite
  float size = 0;    // side of the square, in canvas units; 0 for a size in per cent
};

std::vector<InlineImageTag> FindInlineImageTags(std::u16string_view text);

}  // namespace Brimwork
