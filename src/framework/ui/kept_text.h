// KeptText: what a text looked like when it was last drawn. A window that opens again shows most of the texts
// of the last time, and finding their size and placing their letters takes longer than all else about them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"
#include "engine/text/text_generator.h"

namespace Brimwork {

/// All that decides how the letters of a text are drawn.
struct TextLook {
  engine::TextGenerationSettings settings;
  engine::Color outlineColor;
  float outlineSize;
  bool isOnPaper;
  engine::Vector2 shadowOffset;
  engine::Color shadowColor;
  int screenHeight;
  bool operator==(const TextLook&) const = default;
};

/// Outlines and shadows are given for a screen 720 pixels high.
float PixelsOnScreen(float size);

struct KeptText {
  std::u16string text;
  TextLook look;
  engine::TextGenerator generator;
  std::vector<engine::Vertex> quads;

  /// The place where this text is kept; it may still hold another one.
  static KeptText& PlaceOf(std::u16string_view text, const TextLook& look);
  static void ForgetAll();
};

}  // namespace Brimwork
