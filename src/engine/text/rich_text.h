// Splits a text with tags into single characters, each with its own look.
#pragma once

#include <string_view>
#include <vector>

#include "engine/render/color.h"
#include "engine/text/font.h"

namespace engine {

/// One UTF-16 unit of a text.
struct RichCharacter {
  char32_t character = 0;  // 0: part of a tag, or second half of a pair; takes no room
  FontStyle style = FontStyle::Normal;
  float size = 0;
  Color32 color;
  float squareWidth = 0;  // above 0: the first unit of a quad tag, which keeps this width free
};

/// Tags are <b>, <i>, <size=N>, <color=V> with their closing ones, and <quad size=N width=F />; everything
/// else, and an opening tag that is never closed, is text.
std::vector<RichCharacter> ReadRichText(std::u16string_view text, const RichCharacter& plain, bool hasTags);

/// #rgb, #rrggbb, #rrggbbaa (the # may be absent) or one of the usual colour names. False for anything else.
bool ReadColor(std::u16string_view text, Color32& color);

}  // namespace engine
