// Places in the drawn text and in the typed one.
#include "engine/ui/caret_places.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <optional>
#include <string>
#include <utility>

#include "base/unicode.h"
#include "engine/text/letter_bounds.h"
#include "engine/ui/typed_text.h"

namespace engine {

namespace {

/// The unit of the drawn text that a caret at this place stands before.
int ShownPlace(const InputField& field, int place) {
  // Without a display order the typed and the drawn text number their units alike, so the place
  // stands for itself.
  const DisplayOrder* order = OrderOf(field);
  return order == nullptr ? place : order->ToShown(place);
}

/// The drawn line of a unit of the drawn text.
size_t LineAt(const InputField& field, int shown) {
  const auto lines = field.textComponent->CachedTextGenerator().Lines();
  size_t line = 0;
  while (line + 1 < lines.size() && lines[line + 1].startCharIdx <= shown) {
    ++line;
  }
  return line;
}

/// The drawn line in which a caret at this place stands.
size_t LineOf(const InputField& field, int place) {
  return LineAt(field, ShownPlace(field, place));
}

/// Whether a caret at the end of its line stands before this unit: a blank or line feed at which the line ends.
bool HangsBehindLine(char16_t character) {
  return character == u' ' || character == u'\n';
}

/// Of a line's places, the next one to the left or right of the caret; none at the line's end.
std::optional<int> PlaceBesideInLine(const InputField& field, std::u16string_view text, bool isLeft,
                                     int first, int last) {
  // The order is dereferenced unchecked, so the caller must have found one first, as PlaceBeside
  // does.
  const DisplayOrder& order = *OrderOf(field);
  const CaretSpot caret = SpotOf(field);
  std::optional<int> found;
  std::pair nearest(std::numeric_limits<int>::max(), 0);
  for (int place = first; place <= last; ++place) {
    // Turned so that a positive distance lies where the arrow points. With the caret at drawn unit
    // 5 and the left arrow, a place drawn at 4 is 1 away, and one drawn at 7 gives -2 and drops
    // out.
    const int distance = (order.ToShown(place) - caret.shown) * (isLeft ? -1 : 1);
    // Pairs compare the drawn distance first. Of two places that are equally far there, the one
    // closer to the caret in the typed text wins.
    const std::pair way(distance, std::abs(place - field.CaretPosition()));
    if (distance > 0 && way < nearest && IsLetterBound(text, static_cast<size_t>(place)) &&
        (place == 0 || !order.IsJoined(place - 1))) {
      nearest = way;
      found = place;
    }
  }
  return found;
}

}  // namespace

const DisplayOrder* OrderOf(const InputField& field) {
  const auto* text = dynamic_cast<const TypedText*>(field.textComponent.Get());
  return text == nullptr ? nullptr : text->Order();
}

CaretSpot SpotOf(const InputField& field) {
  const auto characters = field.textComponent->CachedTextGenerator().Characters();
  const int last = static_cast<int>(characters.size()) - 1;
  const CaretPlace caret = field.Caret();
  // A caret that ends its line carries the unit at which the next line starts. One less is the
  // letter that it stands behind, which is still on its own line.
  const int before = std::min(ShownPlace(field, caret.unit - caret.endsLine), last);
  const auto& next = characters[static_cast<size_t>(before)];
  if (!caret.endsLine) {
    return {before, LineAt(field, before), next.cursorPos.x};
  }
  // Behind a letter: on its right, or on its left if it is an Arabic one.
  const DisplayOrder* order = OrderOf(field);
  if (order == nullptr || before == last || order->Source(before) == caret.unit - 1) {
    return {before + 1, LineAt(field, before), next.cursorPos.x + next.charWidth};
  }
  const int letter = std::max(before - 1, 0);
  return {letter, LineAt(field, letter), characters[static_cast<size_t>(letter)].cursorPos.x};
}

CaretPlace PlaceInLine(const InputField& field, size_t line, float x) {
  const auto characters = field.textComponent->CachedTextGenerator().Characters();
  const auto lines = field.textComponent->CachedTextGenerator().Lines();
  const DisplayOrder* order = OrderOf(field);
  int end = static_cast<int>(characters.size()) - 1;
  if (line + 1 < lines.size()) {
    const std::u16string drawn = order == nullptr ? ToUtf16(field.textComponent->GetText()) : order->Text();
    end = lines[line + 1].startCharIdx;
    // A blank or line feed at the break stays behind the caret's last place. If the next line
    // starts at 5 and unit 4 is a blank, the end is 4; if unit 4 is a letter, it is 5.
    end -= HangsBehindLine(drawn[static_cast<size_t>(end) - 1]);
  }
  int place = lines[line].startCharIdx;
  while (place < end) {
    const auto& character = characters[static_cast<size_t>(place)];
    // The middle of a letter decides: at cursor 10 with a width of 8, x = 13 stands before it and
    // x = 15 behind it.
    if (x < character.cursorPos.x + character.charWidth / 2) {
      break;
    }
    ++place;
  }
  const int typed = order == nullptr ? place : order->ToTyped(place);
  // The end of a line that is broken between two letters is also the start of the next one. LineOf
  // then names the next line, and the flag keeps the caret on this one.
  return {typed, LineOf(field, typed) != line};
}

int LetterBelow(const InputField& field, size_t line, float x) {
  const auto characters = field.textComponent->CachedTextGenerator().Characters();
  const auto lines = field.textComponent->CachedTextGenerator().Lines();
  const int textEnd = static_cast<int>(characters.size()) - 1;
  const int end = line + 1 < lines.size() ? lines[line + 1].startCharIdx : textEnd;
  int shown = lines[line].startCharIdx;
  // Unlike PlaceInLine, this goes by left edges and not by middles, since it looks for the letter
  // under x and not for the closest gap.
  while (shown + 1 < end && x >= characters[static_cast<size_t>(shown) + 1].cursorPos.x) {
    ++shown;
  }
  const DisplayOrder* order = OrderOf(field);
  if (order == nullptr || shown >= textEnd) {
    return order == nullptr ? shown : order->ToTyped(shown);
  }
  const int typed = order->Source(shown);
  return typed < 0 ? order->Source(shown - 1) : typed;  // a line feed that nobody has typed
}

CaretPlace PlaceInNextLine(const InputField& field, bool isUp) {
  const int farthest = isUp ? 0 : std::numeric_limits<int>::max();
  if (!field.textComponent) {
    return farthest;
  }
  field.textComponent->Mesh();  // lays the text out
  const auto lines = field.textComponent->CachedTextGenerator().Lines();
  if (lines.empty()) {
    return farthest;
  }
  // SpotOf reads the generator's characters and lines, so this has to come after the layout above.
  const CaretSpot caret = SpotOf(field);
  const bool isLast = isUp ? caret.line == 0 : caret.line + 1 >= lines.size();
  return isLast ? farthest : PlaceInLine(field, isUp ? caret.line - 1 : caret.line + 1, caret.x);
}

CaretPlace EndOfLine(const InputField& field, bool isStart) {
  const std::u16string text = ToUtf16(field.GetText());
  const int farthest = isStart ? 0 : static_cast<int>(text.size());
  if (field.lineType == InputField::LineType::SingleLine || !field.textComponent) {
    return farthest;
  }
  field.textComponent->Mesh();  // lays the text out
  int place = field.Caret().unit - field.Caret().endsLine;
  const int step = isStart ? -1 : 1;
  // The line is looked up once, at the start. The walk then goes on until the next place would lie
  // in another line or the text ends.
  for (const size_t line = LineOf(field, place); place != farthest && LineOf(field, place + step) == line;) {
    place += step;
  }
  // If "abcdef" is broken after "abc", the walk stops at 2, before a letter, and the result is 3
  // with the flag set. If "ab cd" is broken after its blank, it stops at 2, before the blank, and
  // that is the result.
  const bool isBroken = !isStart && place != farthest && !HangsBehindLine(text[static_cast<size_t>(place)]);
  return {place + isBroken, isBroken};
}

int PlaceBeside(const InputField& field, bool isLeft) {
  const std::u16string text = ToUtf16(field.GetText());
  const auto caret = static_cast<size_t>(field.CaretPosition());
  if (field.textComponent) {
    field.textComponent->Mesh();  // lays the text out
  }
  if (OrderOf(field) == nullptr) {
    return static_cast<int>(isLeft ? PreviousLetterBound(text, caret) : NextLetterBound(text, caret));
  }
  const int first = EndOfLine(field, true).unit;
  const CaretPlace end = EndOfLine(field, false);
  const int last = end.unit - end.endsLine;
  if (const auto place = PlaceBesideInLine(field, text, isLeft, first, last)) {
    return *place;
  }
  // Without a line feed before the caret, rfind gives npos, and adding one wraps to 0, the start
  // of the text.
  const size_t paragraph = text.substr(0, caret).rfind(u'\n') + 1;
  // Nothing is left in this line, so the caret changes lines. Left goes back in a paragraph that
  // begins on the left, and forward in one that begins on the right.
  const bool isBack = isLeft != BeginsOnTheRight(text.substr(paragraph));
  const int next = isBack ? first - 1 : last + 1;
  return next < 0 || std::cmp_greater(next, text.size()) ? field.CaretPosition() : next;
}

}  // namespace engine
