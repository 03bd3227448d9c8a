// Bidirectional order with FriBidi.
#include "engine/text/display_order.h"

#include <fribidi.h>

#include <algorithm>
#include <numeric>
#include <utility>

#include "engine/text/rich_text.h"

namespace engine {

namespace {

bool IsLetterToTheLeft(FriBidiCharType type) {
  return FRIBIDI_IS_LETTER(type) && FRIBIDI_IS_RTL(type);
}

/// Both halves of an emoji have the type of the whole one.
std::vector<FriBidiCharType> TypesOf(std::u16string_view text) {
  std::vector<FriBidiCharType> types;
  for (const RichCharacter& letter : ReadRichText(text, {}, false)) {
    const bool isSecondHalf = letter.character == 0 && !types.empty();
    types.push_back(isSecondHalf ? types.back() : fribidi_get_bidi_type(letter.character));
  }
  return types;
}

bool IsFirstHalf(FriBidiChar unit) {
  return unit >= 0xD800 && unit < 0xDC00;
}

struct ShownLine {
  std::vector<FriBidiChar> letters;
  std::vector<FriBidiStrIndex> sources;  // for each of them
  std::vector<FriBidiLevel> levels;      // for each source
};

/// Joins the letters of a line and puts them into display order.
ShownLine Show(std::u16string_view line, FriBidiParType& direction) {
  const auto length = static_cast<FriBidiStrIndex>(line.size());
  ShownLine shown{{line.begin(), line.end()}, std::vector<int>(line.size()), {}};
  shown.levels.resize(line.size());
  const std::vector<FriBidiCharType> types = TypesOf(line);
  std::vector<FriBidiBracketType> brackets(line.size());
  std::vector<FriBidiArabicProp> forms(line.size());
  std::iota(shown.sources.begin(), shown.sources.end(), 0);
  fribidi_get_bracket_types(shown.letters.data(), length, types.data(), brackets.data());
  (void)fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction,
                                            shown.levels.data());
  fribidi_get_joining_types(shown.letters.data(), length, forms.data());
  fribidi_join_arabic(types.data(), length, shown.levels.data(), forms.data());
  fribidi_shape(FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, shown.levels.data(), length, forms.data(),
                shown.letters.data());
  // Marks stay before their letter: there the fonts want them. A flag would move them behind it.
  constexpr FriBidiFlags None = 0;
  (void)fribidi_reorder_line(None, types.data(), length, 0, direction, shown.levels.data(),
                             shown.letters.data(), shown.sources.data());
  // An emoji that runs to the left is still drawn by its first half.
  for (size_t i = 1; i < line.size(); ++i) {
    if (IsFirstHalf(shown.letters[i]) && shown.sources[i - 1] == shown.sources[i] + 1) {
      std::swap(shown.letters[i - 1], shown.letters[i]);
    }
  }
  return shown;
}

}  // namespace

bool HasLettersToTheLeft(std::u16string_view text) {
  return std::ranges::any_of(text,
                             [](char16_t unit) { return IsLetterToTheLeft(fribidi_get_bidi_type(unit)); });
}

bool BeginsOnTheRight(std::u16string_view text) {
  const std::vector<FriBidiCharType> types = TypesOf(text);
  const auto first = std::ranges::find_if(types, [](auto type) { return FRIBIDI_IS_LETTER(type) != 0; });
  return first != types.end() && IsLetterToTheLeft(*first);
}

DisplayOrder::DisplayOrder(std::u16string_view typed, std::span<const int> lineStarts)
    : _places(typed.size()), _runsLeft(typed.size()) {
  FriBidiParType direction = FRIBIDI_PAR_ON;  // that of a paragraph's first letter
  for (size_t i = 0; i < lineStarts.size(); ++i) {
    const int start = lineStarts[i];
    const bool isLast = i + 1 == lineStarts.size();
    const int end = isLast ? static_cast<int>(typed.size()) : lineStarts[i + 1];
    const char16_t last = end > start ? typed[static_cast<size_t>(end) - 1] : u'\0';
    // A blank at which a line was broken would else begin a line that runs to the left.
    const bool endsInUnit = last == u'\n' || (last == u' ' && !isLast);
    AddLine(typed.substr(0, static_cast<size_t>(end - endsInUnit)), start, direction);
    if (endsInUnit) {
      _places[static_cast<size_t>(end) - 1] = static_cast<int>(_text.size());
    }
    if (endsInUnit || !isLast) {
      _text += u'\n';
      _sources.push_back(endsInUnit ? end - 1 : -1);
    }
    if (last == u'\n') {
      direction = FRIBIDI_PAR_ON;
    }
  }
}

void DisplayOrder::AddLine(std::u16string_view typed, int start, uint32_t& direction) {
  const std::u16string_view line = typed.substr(static_cast<size_t>(start));
  if (line.empty()) {
    return;
  }
  const ShownLine shown = Show(line, direction);
  for (size_t i = 0; i < line.size(); ++i) {
    const int source = start + shown.sources[i];
    _runsLeft[static_cast<size_t>(source)] =
        FRIBIDI_LEVEL_IS_RTL(shown.levels[static_cast<size_t>(shown.sources[i])]);
    if (shown.letters[i] != FRIBIDI_CHAR_FILL) {  // stands for a letter that is part of the one before
      _text += static_cast<char16_t>(shown.letters[i]);
      _sources.push_back(source);
    }
    _places[static_cast<size_t>(source)] = static_cast<int>(_text.size()) - 1;
  }
}

int DisplayOrder::ToShown(int typed) const {
  const auto place = [this](int unit) { return _places[static_cast<size_t>(unit)]; };
  const auto isOnLine = [&](int unit) {
    return unit >= 0 && unit < static_cast<int>(_places.size()) &&
           _text[static_cast<size_t>(place(unit))] != u'\n';
  };
  if (isOnLine(typed)) {
    return place(typed) + RunsLeft(typed);
  }
  if (isOnLine(typed - 1)) {  // at the end of a line
    return place(typed - 1) + !RunsLeft(typed - 1);
  }
  return typed < static_cast<int>(_places.size()) ? place(typed) : static_cast<int>(_text.size());
}

int DisplayOrder::ToTyped(int shown) const {
  const auto isOnLine = [this](int unit) {
    return unit >= 0 && unit < static_cast<int>(_text.size()) && _text[static_cast<size_t>(unit)] != u'\n';
  };
  if (isOnLine(shown)) {
    return Source(shown) + RunsLeft(Source(shown));
  }
  if (isOnLine(shown - 1)) {
    return Source(shown - 1) + !RunsLeft(Source(shown - 1));
  }
  return shown < static_cast<int>(_text.size()) ? Source(shown) : static_cast<int>(_places.size());
}

}  // namespace engine
