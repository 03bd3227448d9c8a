// AllianceTradeModule: items and resources that the members of an alliance give each other.
#pragma once

#include "framework/core/module_manager.h"
#include "framework/ui/ui_mediator.h"

/// What the trade window is opened with.
class AllianceTradeParameter : public UIMediator::UIParameter {
 public:
  enum class AllianceTradePage { Trade_Item = 0, Trade_Res = 1, None = 2 };
  AllianceTradePage tradePage = AllianceTradePage::Trade_Item;
  /// Of the page of resources: the player's own request, or those of the members.
  enum class ToggleType { Left = 0, Right = 1, None = 2 };
  ToggleType resPageToggle = ToggleType::Left;
};

class CityTileDatabaseCell;

class AllianceTradeModule : public BaseModule {
 public:
  /// Opens the window once the members' wishes have come; outside an alliance it says that one is needed.
  void OpenTradeItemUI() const;
  void OpenTradeResourceUI(AllianceTradeParameter::ToggleType resType) const;
  /// On the page that has something to show.
  void OpenAllianceTrade() const;

  /// The player's marketplace; null without one.
  std::shared_ptr<CityTileDatabaseCell> CityTile() const;
  /// True until the player has opened the trade today.
  bool ShouldDailyRemind() const;
  void SetDailyReminded() const;
};
