// CurrencyBar: the player's amount of a currency, always up to date while it is shown.
#pragma once

#include <memory>

#include "game/ui/widgets/advanced_component.h"

class ICurrency;

class CurrencyBar : public AdvancedComponent {
 public:
  using Self = CurrencyBar;
  void OnFeedData(const DataObject& data) override;  // an ICurrency
  void OnShow() override;
  void OnHide() override { Listen().End(); }
  void RefreshData();
  void ShowAddButton(bool v);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnAddCurrencyBtn();
  bool CanSupplement() const;

  Ref<engine::Image> _icon;
  Ref<engine::Text> _value;
  Ref<engine::Button> _addCurrencyBtn;
  std::shared_ptr<ICurrency> _currencyHandler;
};
