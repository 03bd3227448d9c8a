// Walks a text once, and goes back to the start of a word that doesn't fit its line.
#include "framework/ui/text_wrapper.h"

#include <algorithm>
#include <cmath>

namespace Brimwork {
namespace {

// Finds line breaks in one pass over the text, taking each character's width from the room left in
// the line. Finished stretches go to _output, and _start marks where the uncopied rest begins, so
// a word that overflows can move down by going back to _start. TakeCharacter decides whether a
// character fits, and Break ends the line when it doesn't. The state isn't reset, so a Wrapper
// serves a single Run.
constexpr int MostLines = 1000;
constexpr char16_t FirstEastAsian = 0x3000;

bool IsSpace(char16_t ch) {
  return ch == u' ' || ch == 0x2009 || ch == 0x200A || ch == 0x200B;
}

class Wrapper {
 public:
  Wrapper(std::u16string_view text, const engine::TextGenerationSettings& settings, const WrapArea& area,
          int maxLines)
      : _text(text), _settings(settings), _area(area), _maxLines(maxLines), _remaining(area.size.x) {}

  // Going back can't loop: the new line counts as empty, and a word that overflows an empty line
  // ends the run without a result.
  std::optional<std::u16string> Run() {
    while (_offset < _text.size()) {
      if (!SkipTag() && !(_text[_offset] == u'\n' ? TakeLineFeed() : TakeCharacter())) {
        return std::nullopt;
      }
    }
    // The last word has no space after it to get it copied.
    AppendUntil(_text.size());
    return _lineCount <= MostLines ? std::optional(std::move(_output)) : std::nullopt;
  }

 private:
  bool IsLastLine() const { return _lineCount == _maxLines; }

  void AppendUntil(size_t end) {
    if (_start < end) {
      _output += _text.substr(_start, end - _start);
      _start = end;
    }
  }

  /// The next line begins with the character at `start`.
  void BeginLine(size_t start) {
    ++_lineCount;
    _isLineEmpty = true;
    _remaining = _area.size.x;
    _offset = _start = start;
  }

  bool ReplaceSpaceWithNewline() {
    const bool endsWithSpace = _output.size() > 1 && IsSpace(_output.back());
    if (endsWithSpace) {
      _output.back() = u'\n';
    }
    return endsWithSpace;
  }

  // The space at the break becomes the line feed: "ab " turns into "ab\n". Without one, a line
  // feed is inserted.
  void EndLine() {
    if (!ReplaceSpaceWithNewline()) {
      _output += u'\n';
    }
  }

  // The advance is read at the font's base size and scaled: at size 20 and base 40, an advance of
  // 18 gives 9.1 for a letter and 9.5 for a digit.
  float GetCharSpace(char16_t ch) const {
    const engine::Font& font = *_settings.font;
    const auto baseSize = static_cast<float>(font.BaseSize());
    const bool isHalfOfPair = (ch & 0xF800) == 0xD800;
    const float advance = isHalfOfPair ? 0 : font.Advance(ch, baseSize, _settings.fontStyle);
    return static_cast<float>(_settings.fontSize) / baseSize *
           (advance + (ch >= u'0' && ch <= u'9' ? 1.f : 0.2f));
  }

  // _start stays, so the tag is copied with the text around it. A '<' without a later '>' is
  // measured as text.
  bool SkipTag() {
    const bool mayBeTag = _text[_offset] == u'<' && _offset + 2 < _text.size();
    const size_t close = mayBeTag ? _text.find(u'>', _offset) : std::u16string_view::npos;
    if (close == std::u16string_view::npos) {
      return false;
    }
    _offset = close + 1;
    return true;
  }

  bool TakeLineFeed() {
    if (IsLastLine()) {
      return false;
    }
    AppendUntil(_offset + 1);
    BeginLine(_offset + 1);
    return true;
  }

  bool TakeCharacter() {
    const char16_t ch = _text[_offset];
    const bool isEastAsian = ch >= FirstEastAsian || _area.breaksAnywhere;
    const float width = GetCharSpace(ch);
    _remaining -= width;
    if (IsSpace(ch) && _start < _offset && !isEastAsian) {  // a word ends
      AppendUntil(IsLastLine() && _remaining <= 0 ? _offset : _offset + 1);
      _start = _offset + 1;
      _isLineEmpty = false;
    }
    // Half a pixel too much still fits: -0.4 rounds to zero, -0.6 to -1.
    if (std::nearbyint(_remaining) >= 0) {
      ++_offset;
      return true;
    }
    const bool isWordTooWide = _isLineEmpty && !isEastAsian && !IsSpace(ch);
    if (IsLastLine() || isWordTooWide) {
      return false;
    }
    Break(ch, isEastAsian, width);
    return true;
  }

  /// Ends the line at a character that doesn't fit.
  void Break(char16_t ch, bool isEastAsian, float width) {
    if (!_isLineEmpty && !isEastAsian) {
      EndLine();
      BeginLine(_start);  // the whole word moves on
      return;
    }
    AppendUntil(_offset);
    if (_isLineEmpty && IsSpace(ch)) {
      if (isEastAsian) {
        ReplaceSpaceWithNewline();
      } else {
        EndLine();
      }
      BeginLine(_offset + 1);
      return;
    }
    EndLine();
    BeginLine(_offset);
    _remaining -= width;  // it opens the next line, even if it is wider than that
    ++_offset;
  }

  const std::u16string_view _text;
  const engine::TextGenerationSettings& _settings;
  const WrapArea _area;
  const int _maxLines;

  std::u16string _output;
  size_t _start = 0;   // of what isn't in the output yet
  size_t _offset = 0;  // the character at hand
  float _remaining;    // room in the line
  int _lineCount = 1;
  // Stays true until a space has ended a word in this line.
  bool _isLineEmpty = true;
};

}  // namespace

std::optional<std::u16string> WrapText(std::u16string_view text,
                                       const engine::TextGenerationSettings& settings, const WrapArea& area) {
  const float lineHeight = static_cast<float>(settings.fontSize) + settings.lineSpacing + 2;
  if (lineHeight < 1) {
    return std::nullopt;
  }
  // With a line height of 25, a height of 99.9 gives 3.996, which the 0.01 lifts to 4 lines. The
  // cap keeps the cast within int.
  const int maxLines = static_cast<int>(std::floor(std::min(10000.f, area.size.y / lineHeight) + 0.01f));
  if (maxLines <= 0) {
    return std::nullopt;
  }
  return Wrapper(text.empty() ? u" " : text, settings, area, maxLines).Run();
}

}  // namespace Brimwork
