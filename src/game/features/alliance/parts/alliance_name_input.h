// AllianceNameInput: the field for an alliance's name, with the line below it that says what is wrong.
#pragma once

#include "game/features/alliance/parts/validated_input_field.h"

class AllianceNameInput : public BaseComponent {
 public:
  using Self = AllianceNameInput;
  static void Describe(WindowDescription<Self>& part);

  ValidatedInputField& Field() const { return *_field; }
  /// As it was typed; the server processes it as the field does.
  std::string Name() const { return _field->Input().GetText(); }

 private:
  void OnBound() override;
  void CheckName(const std::string& name, ValidatedInputField::Verdict verdict);
  void ShowRule(const char* key, const engine::Color& color);
  void OnStateChanged(ValidatedInputField::MixState state);

  Ref<ValidatedInputField> _field;
  Ref<engine::Text> _textHint;
};

/// The colours of verdicts. Pure green can't be read on a card.
inline constexpr engine::Color AcceptedColor{0.13f, 0.5f, 0.1f, 1};
inline constexpr engine::Color RefusedColor{1, 0, 0, 1};

inline void ShowHint(engine::Text& line, std::string_view key, const engine::Color& color) {
  line.SetText(Utils::I18N(key));
  line.SetColor(color);
}
