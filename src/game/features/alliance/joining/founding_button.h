// FoundingButton: founds an alliance; for diamonds while the player's city is small, which it then explains.
#pragma once

#include "game/ui/kit.h"

class FoundingButton : public BaseComponent {
 public:
  using Self = FoundingButton;
  static void Describe(WindowDescription<Self>& part);

  Signal<> onClicked;

  /// Works the price out for the city as it is now.
  void ShowPrice();
  int32_t Cost() const { return _cost; }
  engine::Button& Button() const { return _cost > 0 ? *_buttonPaid : *_buttonFree; }

 private:
  void OnClicked() { onClicked(); }

  Ref<engine::Text> _textPaidHint;
  Ref<engine::Button> _buttonFree;
  Ref<engine::Button> _buttonPaid;
  Ref<PriceTag> _price;
  int32_t _cost = 0;
};
