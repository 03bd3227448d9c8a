// TroopSelection: how many of each kind of troops are chosen, under a maximum. Every window that fills a
// march or a saved formation keeps one.
#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

#include "game/features/march/troops.h"
#include "game/ui/icons/unit_info.h"

class TroopSelection {
 public:
  using Rows = std::vector<std::shared_ptr<SoldierInfo>>;

  TroopSelection() = default;
  /// Puts the best troops first; nothing is chosen yet.
  explicit TroopSelection(Rows soldiers);

  /// What a march of the player can take with this beast, or with 0 for none.
  static int64_t CapacityWith(int64_t beastId);
  /// What troops of that bare load carry with the player's benefits and those of this beast.
  static double WithBenefits(int64_t load, int64_t beastId = 0);

  const Rows& Soldiers() const { return _soldiers; }
  int64_t Maximum() const { return _maximum; }
  /// Takes from the last rows what no longer fits.
  void SetMaximum(int64_t maximum);
  /// Keeps all that is chosen, also above the maximum, until a count is changed: then it has to fit again.
  void SetMaximumForLater(int64_t maximum) { _maximum = std::max<int64_t>(0, maximum); }

  /// Gives each row, in order, what `wanted` names as far as there are troops and room.
  void Select(const Troops& wanted);
  /// The same in the order of `wanted`.
  void SelectInGivenOrder(const Troops& wanted);
  void SelectSoldierPercent(float percent);
  void MaxSelection() { SelectSoldierPercent(1); }
  void ClearSelection() { Select({}); }
  /// An equal share for each of so many marches; nothing changes for none.
  void Equalize(int64_t marches);
  /// Changes one row as far as there is room.
  void SetCount(int32_t unitId, int64_t count);
  /// Keeps the fewest troops who carry more than `load` behind this beast, or with `isEnoughToReach` as much.
  void TrimToLoad(int64_t load, int64_t beastId, bool isEnoughToReach = false);

  int64_t Count() const;
  int64_t Available() const;
  int64_t Load() const;
  int64_t Power() const;
  /// Every row, also those with 0.
  Troops Chosen() const;
  std::vector<int32_t> ChosenKinds() const;

 private:
  Rows _soldiers;
  int64_t _maximum = 0;
};
