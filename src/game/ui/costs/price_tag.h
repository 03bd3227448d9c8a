// PriceTag: an icon and a price that is red while the player can't pay it. It follows the player's purse.
//
//   foot.Button(BIND(_buttonBuy), "id_uppercase_buy", &Self::OnBuyClicked).Price(BIND(_price));
//   _price->ShowDiamonds(120);
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "framework/ui/base_component.h"

class PriceTag : public BaseComponent {
 public:
  using Self = PriceTag;

  void ShowDiamonds(int64_t price);
  void ShowResource(int32_t resourceInternalId, int64_t price);
  void ShowItem(int32_t itemInternalId, int64_t price);
  /// Any other currency; `owned` is asked each frame while the tag is seen.
  void Show(std::string_view sprite, int64_t price, std::function<int64_t()> owned);
  /// The same with all digits, also above a million.
  void ShowWhole(std::string_view sprite, int64_t price, std::function<int64_t()> owned);
  void ShowFree();

  int64_t Price() const { return _price; }
  bool IsLacking() const { return _owned && _owned() < _price; }

  void OnLateFrame() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _value;
  std::string _sprite = "sp_icon_diamond";
  int64_t _price = 0;
  std::function<int64_t()> _owned;
};

/// Whether the player has that many diamonds. If not, the box that offers more opens.
bool AffordDiamonds(int64_t price);
