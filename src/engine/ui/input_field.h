// InputField: one or several lines of text that the player types.
#pragma once

#include <optional>
#include <string>

#include "base/delegate.h"
#include "engine/ui/selectable.h"
#include "engine/ui/undo_steps.h"

namespace engine {

class RectTransform;
class Text;

/// Where a line is broken between two letters, the place between them ends it and begins the next one.
struct CaretPlace {
  CaretPlace(int position, bool isLineEnd = false) : unit(position), endsLine(isLineEnd) {}
  int unit;  // of UTF-16, the one behind the caret
  bool endsLine;
};

class InputField : public Selectable,
                   public IPointerClickHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IScrollHandler,
                   public IUpdateSelectedHandler {
 public:
  enum class ContentType { Standard, IntegerNumber, DecimalNumber, Alphanumeric, Password };
  enum class LineType { SingleLine, MultiLine };

  std::string GetText() const;
  /// Listeners are told when it changes. The player can't take it back, nor what stood there before.
  void SetText(std::string_view text);
  /// For what he has chosen instead of typing it, as an emoji: puts it behind the text, and he can take it back.
  void Append(std::string_view chosen);

  Ref<Text> textComponent;
  /// Shown while nothing is typed.
  Ref<Graphic> placeholder;
  ContentType contentType = ContentType::Standard;
  LineType lineType = LineType::SingleLine;
  int characterLimit = 0;       // in UTF-16 units; 0 is none
  bool isPassedByTabs = false;  // the tabulator leads to the fields around it

  Signal<const std::string&> onValueChanged;
  /// Raised with the text when the player is done: by the enter key, or by touching something else.
  Signal<const std::string&> onEndEdit;
  /// Decides on each typed character: gets the text, the place and the character, gives the one to take or 0.
  Delegate<char16_t(const std::string&, int, char16_t)> onValidateInput;

  bool IsFocused() const { return _isFocused; }
  void ActivateInputField();
  void DeactivateInputField();
  /// Places in UTF-16 units.
  int CaretPosition() const { return _caret; }
  CaretPlace Caret() const { return {_caret, _endsLine}; }
  void SetCaretPosition(int position);
  int SelectionAnchor() const { return _anchor; }

  void OnEnable() override;
  void OnDisable() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent&) override {}
  void OnBeginDrag(PointerEvent&) override {}
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent&) override {}
  void OnScroll(PointerEvent& event) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnUpdateSelected() override;
  static void Describe(ComponentDescription<InputField>& type);

 private:
  void HandleKeys();
  /// False when nothing of it was taken.
  bool Insert(std::u16string_view typed, UndoSteps::Kind kind);
  void Compose(std::u16string_view letters);
  /// False when no input method is at work there.
  bool KeepComposed();
  void EndComposing();
  bool EraseSelection();
  void EraseTo(size_t place, UndoSteps::Kind kind);
  void Undo();
  void MoveCaret(CaretPlace place, bool keepsAnchor);
  void MoveBeside(bool isLeft, bool isSelecting);
  void MoveByWord(bool isLeft, bool isSelecting);
  void SelectAround(const PointerEvent& event);
  int CountPresses(const PointerEvent& event);
  /// Nobody mends one: whoever enters it types another, or goes on to the next field.
  bool HoldsNumber() const;
  char16_t Accept(char16_t character) const;
  void Changed();
  void ChangedByPlayer(TypedState before, UndoSteps::Kind kind, bool goesOn = false);
  TypedState State() const { return {_text, _caret, _anchor}; }
  void ShowText();
  void ShowCaret();
  CaretPlace CharacterAt(const PointerEvent& event) const;
  std::u16string SelectedText() const;
  /// In which words are looked for. A number is one, and those of a password are nobody's business.
  std::u16string Words() const;

  std::u16string _text;
  int _caret = 0;
  bool _endsLine = false;
  int _anchor = 0;
  bool _isFocused = false;
  bool _isComposing = false;
  double _focusTime = 0;
  UndoSteps _steps;
  Vector2 _pressPlace{0};
  double _pressTime = 0;
  int _presses = 0;                    // quick ones of the mouse at one place
  std::optional<CaretPlace> _pressed;  // while a press gives it the keyboard
  Ref<RectTransform> _caretRect;
};

}  // namespace engine
