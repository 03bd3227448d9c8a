// DifficultyChooser: a number to type, with an arrow to each side.
#pragma once

#include "base/delegate.h"
#include "game/ui/kit.h"

class DifficultyChooser : public BaseComponent {
 public:
  using Self = DifficultyChooser;

  void Show(int32_t difficulty, int32_t highest);
  /// What the field says; 0 when that is no number.
  int32_t Typed() const;
  /// The player has chosen another one, from 1 up to the highest.
  Signal<int32_t> OnChosen;

  static void Describe(WindowDescription<Self>& part);

 private:
  void Choose(int32_t difficulty);
  void OnDifficultySubmit() { Choose(Typed()); }
  void OnLastClick() { Choose(Typed() - 1); }
  void OnNextClick() { Choose(Typed() + 1); }

  Ref<engine::InputField> _difficultyInput;
  Ref<engine::Button> _lastButton;
  Ref<engine::Button> _nextButton;
  int32_t _highest = 1;
};
