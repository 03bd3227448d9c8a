// The troop selection: how many of which troops a march takes. What the march is for answers the rest.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/ui/ui_mediator.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/ui/icons/unit_info.h"

namespace Brimwork {
class TableView;
}

class MarchSoliderSelectUIMediator : public UIMediator {
 public:
  using Self = MarchSoliderSelectUIMediator;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

  /// Wants a share of each kind of troops; the march may take fewer.
  void SelectSoldierPercent(float percent, bool consideGatherLoad);
  /// The same with a count for each row.
  void SelectSoldierPercent(const std::vector<int64_t>& counts, bool consideGatherLoad);

 private:
  void ShowSoliderTable();
  void ShowMarchStateInfo();
  /// The fewest troops of a row whose load still fills the rest of the tile.
  int64_t TrimToLoad(int64_t count, int64_t load, int64_t loadOfOne) const;
  std::vector<int32_t> SelectedUnits() const;
  void OnSoldierCountChanged(const UnitInfo& unit, int64_t value);
  void OnEqualize();
  void OnQuickQueue();
  void OnMarchStart();
  void OnMarchStarted(const IEvent&) { CloseSelf(); }

  Ref<engine::Text> _troopCountInfo;
  Ref<engine::Text> _troopLoad;
  Ref<engine::Image> _troopLoadIamge;
  Ref<engine::Text> _troopPower;
  Ref<engine::Text> _marchTime;
  Ref<TableView> _soldiertable;
  Ref<engine::Button> _marchBtn;

  std::shared_ptr<DefualtMarchUIParam> _activeParam;
  std::vector<std::shared_ptr<SoldierInfo>> _soldiers;
  int64_t _maxTroopCount = 0;
  int64_t _curTroopSelected = 0;
  int64_t _allTroopCount = 0;
  int64_t _maxTroopResLoad = 0;  // what lies on the tile, for marches that gather
  bool isQuickClick = false;
};
