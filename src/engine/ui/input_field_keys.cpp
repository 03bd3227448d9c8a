// What the keys of a text field do.
#include <algorithm>
#include <utility>

#include "base/unicode.h"
#include "engine/input/input.h"
#include "engine/system/clipboard.h"
#include "engine/text/letter_bounds.h"
#include "engine/text/word_bounds.h"
#include "engine/ui/caret_places.h"
#include "engine/ui/enter_button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/tab_order.h"

namespace engine {

namespace {

// Runs through the keys pressed this frame and turns them into moves of the caret, erasures,
// insertions, clipboard and undo steps or a change of focus. _caret and _anchor are the state they
// share: what lies between them is selected, and they are equal when nothing is. An erasing key
// first stretches this selection and then removes it, so that a key and a selection go down the
// same path. Places are indices into _text and are looked up anew for each key, since the one
// before may have changed both.
bool EndsLine(char16_t character) {
  return character == u'\n' || character == u'\r';
}

/// The copied text with a blank between its lines.
std::u16string InOneLine(std::u16string_view copied) {
  std::u16string line;
  for (size_t i = 0; i < copied.size(); ++i) {
    // The check of i + 1 guards the look at the next character below and drops a break at the very
    // end. Of a run of breaks only the last can add a blank: "a\r\n\r\nb" becomes "a b", and "a
    // \nb" keeps its one blank.
    const bool isBetweenWords = !line.empty() && line.back() != u' ' && i + 1 < copied.size();
    if (!EndsLine(copied[i])) {
      line += copied[i];
    } else if (isBetweenWords && !EndsLine(copied[i + 1])) {
      line += u' ';
    }
  }
  return line;
}

}  // namespace

/// Without Shift, what is selected is left at its edge.
void InputField::MoveBeside(bool isLeft, bool isSelecting) {
  const auto [from, to] = std::minmax({_caret, _anchor});
  if (isSelecting || from == to) {
    return MoveCaret(PlaceBeside(*this, isLeft), isSelecting);
  }
  // The caret goes to the start first, because PlaceBeside looks from where it stands. With 2 to 5
  // selected in English text, Right finds 3, which lies behind 2, so the caret ends at 5; Left
  // finds 1, and it stays at 2.
  MoveCaret(from, false);
  if (PlaceBeside(*this, isLeft) > from) {  // in Arabic, the left one ends it
    MoveCaret(to, false);
  }
}

/// Letter by letter: they may run in both directions. A line's end is a bound, too.
void InputField::MoveByWord(bool isLeft, bool isSelecting) {
  const std::u16string words = Words();
  for (bool isAtBound = false; !isAtBound;) {
    const int before = _caret;
    MoveCaret(PlaceBeside(*this, isLeft), isSelecting);
    const auto caret = static_cast<size_t>(_caret);
    // An unmoved caret is checked first: past that, the smaller place is a valid index and names
    // the character just crossed. Which bound counts depends on whether the caret went back or
    // forth in the text, not on the key.
    isAtBound = _caret == before || words[static_cast<size_t>(std::min(_caret, before))] == u'\n' ||
                (_caret < before ? IsWordStart(words, caret) : IsWordEnd(words, caret));
  }
}

/// Or what is selected.
void InputField::EraseTo(size_t place, UndoSteps::Kind kind) {
  // Taken before the erasure, for undo has to return to it. If EraseSelection yields false, no
  // step is recorded.
  TypedState before = State();
  if (_caret == _anchor) {
    _anchor = static_cast<int>(place);
  } else {
    // A selection goes as a step of its own, whichever key erased it; place is then unused.
    kind = UndoSteps::Kind::Whole;
  }
  if (EraseSelection()) {
    ChangedByPlayer(std::move(before), kind);
  }
}

void InputField::HandleKeys() {
  // An input method that has let a key through is done. It hands its letters over only behind that key.
  if (!Input::PressedKeys().empty() && KeepComposed()) {
    _anchor = _caret;
  }
  using Kind = UndoSteps::Kind;
  const bool isSelecting = Input::IsShiftDown();
  for (const Key key : Input::PressedKeys()) {
    const auto caret = static_cast<size_t>(_caret);
    switch (key) {
      case Key::Backspace:
        EraseTo(BackspaceBound(_text, caret), Kind::Erasing);
        break;
      case Key::Delete:
        EraseTo(NextLetterBound(_text, caret), Kind::Erasing);
        break;
      case Key::WordBackspace:
        EraseTo(PreviousWordStart(Words(), caret), Kind::Whole);
        break;
      case Key::WordDelete:
        EraseTo(NextWordEnd(Words(), caret), Kind::Whole);
        break;
      case Key::Left:
      case Key::Right:
        MoveBeside(key == Key::Left, isSelecting);
        break;
      case Key::WordLeft:
      case Key::WordRight:
        MoveByWord(key == Key::WordLeft, isSelecting);
        break;
      case Key::Up:
      case Key::Down:
        if (lineType == LineType::MultiLine) {
          MoveCaret(PlaceInNextLine(*this, key == Key::Up), isSelecting);
        }
        break;
      case Key::Home:
      case Key::End:
        MoveCaret(EndOfLine(*this, key == Key::Home), isSelecting);
        break;
      case Key::TextStart:
        MoveCaret(0, isSelecting);
        break;
      case Key::TextEnd:
        MoveCaret(static_cast<int>(_text.size()), isSelecting);
        break;
      case Key::SelectAll:
        _anchor = 0;
        MoveCaret(static_cast<int>(_text.size()), true);
        break;
      case Key::Copy:
      case Key::Cut:
        // Without a selection the clipboard keeps what it holds.
        if (contentType != ContentType::Password && _caret != _anchor) {
          Clipboard::SetText(ToUtf8(SelectedText()));
          if (key == Key::Cut) {
            EraseTo(caret, Kind::Whole);
          }
        }
        break;
      case Key::Paste: {
        std::u16string copied = ToUtf16(Clipboard::GetText());
        std::ranges::replace(copied, u'\t', u' ');
        Insert(lineType == LineType::SingleLine ? InOneLine(copied) : copied, Kind::Whole);
        break;
      }
      case Key::Undo:
        Undo();
        break;
      case Key::Enter:
        // Asked before the EnterButton, so a field of several lines takes a break even where there
        // is one.
        if (lineType == LineType::MultiLine) {
          Insert(u"\n", Kind::Typing);
        } else if (const auto* enter = Get<EnterButton>(); enter && enter->sendsLines && isSelecting) {
          Insert(u" ", Kind::Typing);
        } else if (enter && enter->button) {
          enter->button->Click();
        } else {
          // A copy, since listeners called by the deactivation may put in another text, which the
          // comparison below notices.
          const std::u16string typed = _text;
          DeactivateInputField();
          if (Input::HasMouse() && !HoldsNumber() && _text == typed) {  // else listeners have begun anew
            ActivateInputField();
          }
          return;
        }
        break;
      case Key::Tab: {
        InputField& next = NextInWindow(*this, isSelecting);
        if (&next == this && HoldsNumber()) {
          DeactivateInputField();  // what is typed counts now
        }
        next.ActivateInputField();
        // Keys behind this Tab are not handled here, as the focus has been passed on.
        return ScrollToMiddle(next);
      }
      default:
        break;
    }
  }
}

}  // namespace engine
