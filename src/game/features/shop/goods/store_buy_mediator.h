// StoreBuyMediator: lets the player choose how many of a shop's goods to buy, or to buy and use at once.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

class BaseIcon;
class BaseSliderComponent;
class ICurrency;
class ShopLinkConfigCell;

class StoreBuyMediator : public UIMediator {
 public:
  using Self = StoreBuyMediator;
  enum class BuyType : int { Buy = 0, BuyAndUse = 1 };

  class Parameter : public UIParameter {
   public:
    const ShopLinkConfigCell* baseConfig = nullptr;
    int64_t remainder = -1;  // of limited goods; below 0 for goods without end
    int32_t price = 0;       // of one
    BuyType buyType = BuyType::Buy;
    int32_t currencyType = 0;  // a resource; 0 for diamonds
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  int64_t GetTotalCost() const;
  int64_t MostUnits() const;
  void UpdateBuyCost();
  void OnBuyCountChanged(int64_t) { UpdateBuyCost(); }
  /// Whether the player can pay; otherwise leads to more of the currency.
  bool CheckBalance();
  void OnBuyBtn();
  void OnBuyAndUseItem();

  Ref<engine::Text> _title;
  Ref<engine::RectTransform> _item;
  Ref<engine::Text> _itemDesc;
  Ref<engine::Text> _inquiry;
  Ref<BaseSliderComponent> _buyCount;
  Ref<engine::Button> _buyBtn;
  Ref<engine::Image> _currencyIcon;
  Ref<engine::Text> _buyCost;
  Ref<engine::Button> _buyAndUse;
  Ref<engine::Image> _buyAndUseCurrencyIcon;
  Ref<engine::Text> _buyAndUseCost;
  Ref<BaseIcon> _baseIcon;
  std::shared_ptr<ICurrency> _currencyHandler;
  std::shared_ptr<Parameter> _para;
};
