// TradePostBuyerPage: the goods on the market, by category.
#pragma once

#include "framework/service/successor_request.h"
#include "game/ui/kit.h"

class CompoundTabButtons;
class HudRedPoint;

/// Asks for the market anew, and counts down until that is allowed again.
class TradeRefreshButton : public BaseComponent {
 public:
  using Self = TradeRefreshButton;
  static void Describe(WindowDescription<Self>& part);
  void UpdateManulRefresh();

 private:
  void OnRefreshClick();

  Ref<engine::Text> _countdown;
  Ref<engine::Button> _button;
};

class TradePostBuyerPage : public BaseComponent {
 public:
  using Self = TradePostBuyerPage;
  static void Describe(WindowDescription<Self>& part);

  /// Shows the market as the module has it.
  void Refresh();
  void OnTick();

 private:
  void OnCategorySelect(int32_t category);
  void UpdateSubTab();
  void UpdateAutoRefresh();
  void OnWarehouseClick();

  Ref<CompoundTabButtons> _categories;
  Ref<TableView> _goodsTable;
  Ref<engine::Text> _recentText;
  Ref<engine::Text> _nextText;
  Ref<TradeRefreshButton> _refreshButton;
  Ref<HudRedPoint> _warehousePoint;

  bool inited = false;
  int32_t _category = 0;
  SuccessorRequest _nextGoods;
};
