// UndoSteps: what the player has typed into a text field, to be taken back step by step.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

struct TypedState {
  std::u16string text;
  int caret = 0;
  int anchor = 0;  // the other end of what is selected
};

class UndoSteps {
 public:
  enum class Kind {
    Typing,     // the letters of a word are one step
    Composing,  // so is what an input method puts together
    Erasing,    // letter by letter; a row of them is one step, too
    Whole       // a step of its own
  };

  /// `goesOn`: the input method has changed what it put together in the last step.
  void Add(TypedState before, const TypedState& after, Kind kind, bool goesOn = false);
  /// What stood there before the last step that has changed anything; none when there is none.
  std::optional<TypedState> TakeBack(const std::u16string& text);

 private:
  struct Step {
    size_t place;
    std::u16string removed;
    size_t added;  // as many units took its place
    int caret;
    int anchor;
  };

  bool BelongToLast(const TypedState& before, const TypedState& after, Kind kind) const;
  TypedState TakeLast(std::u16string text);

  std::vector<Step> _steps;
  Kind _lastKind = Kind::Whole;
  int _lastCaret = 0;  // behind the last step
};

}  // namespace engine
