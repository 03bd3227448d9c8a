// Keeps only what each step has changed: letters are long.
#include "engine/ui/undo_steps.h"

#include <algorithm>
#include <utility>

#include "engine/text/word_bounds.h"

namespace engine {

// Stores an edit as the difference between two texts: the place, the units removed there and how
// many took their place. An edit that belongs to the last step reverts that step first, so the
// merged one spans both and keeps the older caret. Reverting relies on the text being just as the
// last step left it.
void UndoSteps::Add(TypedState before, const TypedState& after, Kind kind, bool goesOn) {
  if (!_steps.empty() && (goesOn || BelongToLast(before, after, kind))) {
    before = TakeLast(std::move(before.text));
  }
  const auto [first, changed] = std::ranges::mismatch(before.text, after.text);
  const auto place = static_cast<size_t>(first - before.text.begin());
  // Prefix and suffix must not overlap: from "aa" to "aaa" the prefix takes 2, most is 0, and one
  // added unit remains.
  const size_t most = std::min(before.text.size(), after.text.size()) - place;
  size_t same = 0;  // behind it
  while (same < most &&
         before.text.rbegin()[static_cast<int>(same)] == after.text.rbegin()[static_cast<int>(same)]) {
    ++same;
  }
  _steps.push_back({place, before.text.substr(place, before.text.size() - place - same),
                    after.text.size() - place - same, before.caret, before.anchor});
  _lastKind = goesOn ? Kind::Composing : kind;
  _lastCaret = after.caret;
}

bool UndoSteps::BelongToLast(const TypedState& before, const TypedState& after, Kind kind) const {
  if (before.caret != before.anchor || before.caret != _lastCaret) {
    return false;
  }
  // Some input methods clear what they have put together before they type it.
  if (kind == Kind::Typing && _lastKind == Kind::Composing && _steps.back().added == 0) {
    return true;
  }
  if (kind != _lastKind || kind == Kind::Whole) {
    return false;
  }
  if (kind == Kind::Erasing) {
    return true;
  }
  const auto caret = static_cast<size_t>(before.caret);
  // The halves of surrogate pairs, in which UTF-16 stores most emoji, start at 0xD800.
  const bool isBehindEmoji = caret > 0 && after.text[caret - 1] >= 0xD800;
  return !isBehindEmoji && !IsWordStart(after.text, caret);
}

TypedState UndoSteps::TakeLast(std::u16string text) {
  const Step last = std::move(_steps.back());
  _steps.pop_back();
  text.replace(last.place, last.added, last.removed);
  return {std::move(text), last.caret, last.anchor};
}

std::optional<TypedState> UndoSteps::TakeBack(const std::u16string& text) {
  // Unless goesOn is set, the next edit now starts its own step.
  _lastKind = Kind::Whole;
  while (!_steps.empty()) {
    // Composing that was cleared again can leave a step without any difference, which is skipped.
    if (TypedState before = TakeLast(text); before.text != text) {
      return before;
    }
  }
  return std::nullopt;
}

}  // namespace engine
