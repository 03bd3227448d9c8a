// Turns a text with Arabic or Hebrew letters into one that a left-to-right text generator shows correctly:
// joined letters, lines broken to fit, each line in display order, tags and brackets still balanced.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/text_generator.h"

namespace engine {
class Text;
}

namespace Brimwork {

enum class CharType : int32_t {
  RTL = 0,  // Arabic, Hebrew
  LTR = 1,  // whatever is in no other class
  SPL = 2,  // the space
  PTT = 3,  // punctuation except '%' and '#'
  TAG = 4,  // { } [ ] ( ) < >
};

/// One token of a text.
struct WordInfo {
  std::u16string content;  // joined letters for an Arabic token
  std::u16string tag;      // the opening tag around the token, or empty
  CharType chart_type = CharType::LTR;
  float width = 0;  // of an inline image, else 0
};

struct ArabicSetting {
  std::u16string content;
  glm::vec2 rectSize{0};
  float spacing = 0;
  float preferredWidth = 0;
  float preferredHeight = 0;
  float pixelsPerUnit = 1;
  int maxFontSize = 0;
  int minFontSize = 0;
  engine::TextGenerator* textGenerator = nullptr;
  engine::TextGenerationSettings textSetting;
  std::shared_ptr<engine::Font> font;
  bool singleLine = false;

  /// For a text in that widget.
  static ArabicSetting Of(engine::Text& widget, std::u16string content);
};

namespace ArabicShapingUtils {

/// Letters that are written from right to left, also those of Hebrew. No digits: numbers run to the right.
bool IsArabicChar(char16_t ch);
bool IsArabicString(std::u16string_view content);
/// Whether its lines do, once they are in display order.
bool BeginsOnTheRight(std::u16string_view content);
CharType GetCharType(char16_t ch);

/// The text for display, its lines separated by line feeds. `lineCount` becomes the number of lines of the
/// layout, 0 when the text could be laid out at no size, and at most 1 for one that begins on the left: all its
/// lines do.
std::u16string FixArabic(const ArabicSetting& arabicSetting, int& lineCount);

/// Several lines that begin on the right are aligned there.
engine::TextAnchor AnchorOf(int lineCount, engine::TextAnchor wanted);

/// The rectangle in pixels.
glm::vec2 GetViewFiexedSize(const ArabicSetting& settings);
/// The first place of `split` in `content`; none when it doesn't occur.
std::optional<size_t> IndexOf(std::u16string_view content, std::u16string_view split, size_t from = 0);

}  // namespace ArabicShapingUtils
}  // namespace Brimwork
