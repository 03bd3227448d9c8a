// TroopSelectionWindow: the look and the bookkeeping that the two troop selections share.
#pragma once

#include "game/features/march/selection/beast_choice.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/march/selection/troop_selection.h"
#include "game/ui/kit.h"

class MarchTroopFormationComponent;
class ReinforceTroopCapacityEvent;
class TroopTotals;
struct TroopFormationRet;

class TroopSelectionWindow : public Window<std::optional<DefualtMarchUIParam>> {
 public:
  using Self = TroopSelectionWindow;
  using Beasts = BeastChoice::Beasts;
  static void Describe(WindowDescription<Self>& window);

 protected:
  void OnOpen() override;
  void OnUnCover() override;

  /// The player's beasts in the order of the list. The first is chosen at first, if it can march.
  virtual Beasts ListBeasts() = 0;
  /// Chooses as many troops as make sense.
  virtual void SelectMax() = 0;
  virtual void OnBeastClick(DinosaurInfo& beast) = 0;
  virtual void OnQuickQueue() = 0;
  virtual void ApplyTroopRet(const TroopFormationRet& formation) = 0;
  virtual void OnMarchStart();

  /// Null for none. The maximum follows the beast, and the selection the maximum.
  void ChooseBeast(DinosaurInfo* beast);
  void RefreshUI();

  TroopSelection _selection;
  BeastChoice _beasts;

 private:
  void ShowBeastTable();
  /// Keeps what was chosen, as far as it is there.
  void ShowSoliderTable();
  void ShowMarchStateInfo();
  /// The maximum follows the beast and the player's benefits.
  void FitCapacity();
  /// Troops may come home while the player chooses, and VIP may end.
  void OnTroopsChanged();
  void OnBeastsChanged();
  void OfferMost();
  void OnSoldierCountChanged(const UnitInfo& unit, int64_t value);
  void OnEqualize();
  void OnReinforceTroopCapacityUpdated(const ReinforceTroopCapacityEvent& event);

  Troops _offered;  // what was selected for the player
  Ref<TableView> _beastTable;
  Ref<TableView> _soldiertable;
  Ref<MarchTroopFormationComponent> _marchTroopFormation;
  Ref<TroopTotals> _totals;
  Ref<engine::Text> _marchTime;
  Ref<engine::Button> _equalizeBtn;
  Ref<engine::Button> _quickBtn;
  Ref<engine::Button> _marchBtn;
};
