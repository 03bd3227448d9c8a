// DailyPackageHotComponent: goods of the item shop that are sold for diamonds, for a short time or in small
// numbers.
#pragma once

#include "framework/service/successor_request.h"
#include "game/ui/kit.h"

class CurrencyBar;

class DailyPackageHotComponent : public BaseComponent {
 public:
  using Self = DailyPackageHotComponent;
  static void Describe(WindowDescription<Self>& part);

  /// Shows what the store knows, and asks for what is left.
  void Enter();
  /// Shows what the store knows at present.
  void ShowGoods();
  /// Once a second while the page is shown.
  void Tick();
  void Release() override;

 private:
  Ref<CurrencyBar> _currencyBar;
  Ref<TableView> _itemTable;
  int64_t _nextChange = 0;
  SuccessorRequest _nextSales;
};
