// AllianceTradeModule: items and resources that the members of an alliance give each other.
#pragma once

#include "framework/core/module_manager.h"
#include "framework/ui/ui_mediator.h"

/// What the trade window is opened with.
class AllianceTradeParameter : public UIMediator::UIParameter {
 public:
  enum class AllianceTradePage { Trade_Item = 0, Trade_Res = 1, None = 2 };
  AllianceTradePage tradePage = AllianceTradePage::Trade_Item;
};

class AllianceTradeModule : public BaseModule {
 public:
  /// Opens the window once the members' wishes have come; outside an alliance it says that one is needed.
  void OpenTradeItemUI() const;
};
