// ValidatedInputField: a line of input that checks what is typed, and shows its verdict beside the text.
#pragma once

#include <string>

#include "framework/ui/spin.h"
#include "game/ui/kit.h"

class ValidatedInputField : public BaseComponent {
 public:
  using Self = ValidatedInputField;
  static void Describe(WindowDescription<Self>& part);

  enum class MixState { INPUT_ERROR, INPUT_ERROR_SAME_ORIGIN, CORRECT, WAITING, CHECK_ERROR, NONE };
  /// Gives the verdict on a text, and tells whether that text is still the field's.
  using Verdict = Delegate<bool(bool isAccepted)>;

  // Of the processed text, in bytes of UTF-8.
  size_t minInputCount = 0;
  size_t maxInputCount = 0;
  /// The field checks nothing; its owner sets the states.
  bool customValidate = false;
  Delegate<std::string(std::string_view)> OnInputProcess;
  /// Asked about a processed text that has stood for half a second.
  Delegate<void(const std::string&, Verdict)> OnCheck;
  Signal<const std::string&> OnInputChanged;  // with the text as it was typed
  Signal<MixState> OnInputStateChanged;

  engine::InputField& Input() const { return *_input; }
  /// Shown while nothing is typed. It is also the value being replaced, which the text must differ from.
  void SetPlaceholder(std::string_view text) { Placeholder().SetText(text); }
  void SetInputState(MixState state);

 private:
  void OnBound() override;
  engine::Text& Placeholder() const;
  void Validate(const std::string& typed);
  void Check(const std::string& text);

  Ref<engine::InputField> _input;
  Ref<StateSwitch> _mark;
  Ref<Spin> _spinner;
  uint32_t _edits = 0;  // a check belongs to the edit that has started it
};
