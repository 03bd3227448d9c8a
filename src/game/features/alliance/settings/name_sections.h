// The sections in which the leader renames the alliance and changes its tag, at rising prices.
#pragma once

#include "game/features/alliance/parts/alliance_name_input.h"
#include "game/features/alliance/settings/base_collapse_component.h"

// Two foldable sections of the same shape: an input, a button that carries the price, and
// listeners that refresh both from the database. The base class calls OnBound and OnExpanded; the
// field's states switch the button, and a click sends the order.
class AllianceChangeNameComponent : public BaseCollapseComponent {
 public:
  using Self = AllianceChangeNameComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  void OnExpanded() override;
  void ShowCurrent();
  void ShowPrice();
  void OnInputStateChanged(ValidatedInputField::MixState state);
  void OnButtonChangeNameClicked();

  Ref<AllianceNameInput> _name;
  Ref<engine::Button> _btnChangeName;
  Ref<PriceTag> _price;
};

class AllianceChangeTagComponent : public BaseCollapseComponent {
 public:
  using Self = AllianceChangeTagComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  void OnExpanded() override;
  void ShowCurrent();
  void ShowPrice();
  // Needed here because this section uses a bare ValidatedInputField, whereas AllianceNameInput
  // brings its own check.
  void CheckTag(const std::string& tag, ValidatedInputField::Verdict verdict);
  void OnInputStateChanged(ValidatedInputField::MixState state);
  void OnButtonChangeTagClicked();

  Ref<ValidatedInputField> _validatedInputField;
  Ref<engine::Text> _textHint;
  Ref<engine::Button> _btnChangeTag;
  Ref<PriceTag> _price;
  // Holds the hint's described colour from OnBound on.
  engine::Color _textOriginColor;
};
