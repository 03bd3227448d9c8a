// Breaks a text into lines that fit a rectangle at one font size.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/math/vector.h"
#include "engine/text/text_generator.h"

namespace Brimwork {

struct WrapArea {
  engine::Vector2 size{0};      // pixels
  bool breaksAnywhere = false;  // the language is written without spaces
};

/// The text with line feeds between its lines; none when it needs more lines than there is room for, or when
/// a word is wider than a line. Tags take no room.
std::optional<std::u16string> WrapText(std::u16string_view text,
                                       const engine::TextGenerationSettings& settings, const WrapArea& area);

}  // namespace Brimwork
