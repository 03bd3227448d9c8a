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
  int64_t Price() const { return _price->Price(); }
  engine::Button& Button() const { return *_button; }

 private:
  void OnClicked() { onClicked(); }

  Ref<engine::Text> _textPaidHint;
  Ref<engine::Button> _button;
  Ref<PriceTag> _price;
};
