/*
 * Decides how many soldiers of each kind a march takes by writing `selectedCount` into the rows.
 * The rows are sorted once, and that order settles who gets the room when the maximum is short.
 * Shares and whole sets of counts go through Select, single rows through SetCount, and TrimToLoad
 * lowers what was chosen before. Totals are summed from the rows on each call, so there is no
 * cached sum to keep up to date.
 */
#include "game/features/march/selection/troop_selection.h"

#include <algorithm>
#include <cmath>

#include "data/config/troops.h"
#include "game/features/march/march_utils.h"

namespace {

// A unit without a stats row counts as 0, so it adds neither load nor power.
int64_t StatOf(const SoldierInfo& soldier, int32_t UnitStatsConfigCell::*stat) {
  const auto* stats = ConfigRefer::UnitStatsConfig().Find(soldier.unitId);
  return stats ? stats->*stat : 0;
}

template <class Value>
int64_t SumOver(const TroopSelection::Rows& soldiers, Value valueOf) {
  int64_t sum = 0;
  for (const auto& soldier : soldiers) {
    sum += valueOf(*soldier);
  }
  return sum;
}

/// The smallest count up to `most` that is enough; `most` is, and so is any count above one that is.
template <class Test>
int64_t FewestThatDo(int64_t most, Test isEnough) {
  // Halves the range, which works only if the test stays true once it is. With `most` 10 and 7
  // enough, it tries 5, 8, 7 and 6 and returns 7. `most` itself is returned untested if nothing
  // smaller will do.
  for (int64_t least = 1; least < most;) {
    const int64_t middle = (least + most) / 2;
    isEnough(middle) ? most = middle : least = middle + 1;
  }
  return most;
}

}  // namespace

TroopSelection::TroopSelection(Rows soldiers) : _soldiers(std::move(soldiers)) {
  std::ranges::stable_sort(_soldiers, {}, [](const auto& soldier) {
    // The negated tier puts high tiers first, tier 3 as -3 before tier 1 as -1; within a tier the
    // lower priority value leads.
    return std::pair(-soldier->GetSoliderTier(), soldier->GetSoliderPriority());
  });
}

int64_t TroopSelection::CapacityWith(int64_t beastId) {
  constexpr double Unknown = std::numeric_limits<float>::lowest();  // what a missing calculation gives back
  // Raising the result to at least 0 must come before the cast, because the lowest float doesn't
  // fit into an int64_t.
  return static_cast<int64_t>(
      std::max(MarchUtils::WithBenefits("calc_march_capacity", Unknown, beastId), 0.0));
}

double TroopSelection::WithBenefits(int64_t load, int64_t beastId) {
  return MarchUtils::WithBenefits("calc_army_load", static_cast<float>(load), beastId);
}

// Selects the present counts again under the new maximum, so the last rows lose first: 600 and 500
// under 800 become 600 and 200. A higher maximum adds no troops.
void TroopSelection::SetMaximum(int64_t maximum) {
  SetMaximumForLater(maximum);
  Select(Chosen());
}

void TroopSelection::Select(const Troops& wanted) {
  int64_t left = _maximum;
  for (const auto& soldier : _soldiers) {
    soldier->selectedCount = std::min({wanted.Get(soldier->unitId), soldier->totalCount, left});
    left -= soldier->selectedCount;
  }
}

void TroopSelection::SelectInGivenOrder(const Troops& wanted) {
  // Without this, old counts in rows not yet reached would use up the room that SetCount measures.
  ClearSelection();
  for (const auto& [unit, count] : wanted) {
    SetCount(unit, count);
  }
}

void TroopSelection::SelectSoldierPercent(float percent) {
  Troops wanted;
  for (const auto& soldier : _soldiers) {
    // Rounding up gives each kind that has troops at least one for a positive share. The sum can
    // therefore exceed the share: three kinds of 10 at 0.25 give 9, not 7 or 8.
    wanted[soldier->unitId] =
        static_cast<int64_t>(std::ceil(static_cast<float>(soldier->totalCount) * percent));
  }
  Select(wanted);
}

void TroopSelection::Equalize(int64_t marches) {
  const int64_t all = Available();
  if (all > 0 && marches > 0) {
    // Rounds up, so 1000 troops over 3 marches make 334 each, unless the maximum is lower.
    const int64_t share = std::min((all + marches - 1) / marches, _maximum);
    SelectSoldierPercent(static_cast<float>(share) / static_cast<float>(all));
  }
}

void TroopSelection::SetCount(int32_t unitId, int64_t count) {
  const auto row = std::ranges::find(_soldiers, unitId, &SoldierInfo::unitId);
  if (row != _soldiers.end()) {
    SoldierInfo& soldier = **row;
    // What the row holds already plus what is unused: with a maximum of 1000, 900 selected and 300
    // of them here, the row may go up to 400.
    const int64_t room = std::max<int64_t>(0, soldier.selectedCount + _maximum - Count());
    soldier.selectedCount = std::min({count, soldier.totalCount, room});
  }
}

// Walks the rows in their sorted order, keeps them until the load is passed, cuts that row and
// empties the later ones. For a load of 1000 without bonuses, rows of 60 and 50 that carry 10 each
// become 60 and 40 with `isEnoughToReach`, or 60 and 41 without.
void TroopSelection::TrimToLoad(int64_t load, int64_t beastId, bool isEnoughToReach) {
  int64_t carried = 0;
  bool isFull = false;
  for (const auto& soldier : _soldiers) {
    const int64_t each = StatOf(*soldier, &UnitStatsConfigCell::Load);
    const auto surplusOf = [&](int64_t count) {
      // The benefits are applied to the running total, so the raw `carried` must be kept without
      // them.
      return WithBenefits(carried + count * each, beastId) - static_cast<double>(load);
    };
    if (isFull) {
      soldier->selectedCount = 0;
    } else if (surplusOf(soldier->selectedCount) > 0) {
      soldier->selectedCount = FewestThatDo(soldier->selectedCount, [&](int64_t count) {
        return isEnoughToReach ? surplusOf(count) >= 0 : surplusOf(count) > 0;
      });
      isFull = true;
    }
    carried += soldier->selectedCount * each;
  }
}

int64_t TroopSelection::Count() const {
  return SumOver(_soldiers, [](const SoldierInfo& soldier) { return soldier.selectedCount; });
}

int64_t TroopSelection::Available() const {
  return SumOver(_soldiers, [](const SoldierInfo& soldier) { return soldier.totalCount; });
}

int64_t TroopSelection::Load() const {
  return SumOver(_soldiers, [](const SoldierInfo& soldier) {
    return soldier.selectedCount * StatOf(soldier, &UnitStatsConfigCell::Load);
  });
}

int64_t TroopSelection::Power() const {
  return SumOver(_soldiers, [](const SoldierInfo& soldier) {
    return soldier.selectedCount * StatOf(soldier, &UnitStatsConfigCell::BattlePower);
  });
}

// Kinds with nothing selected are listed with 0, so the result isn't empty just because no troops
// are chosen.
Troops TroopSelection::Chosen() const {
  Troops troops;
  for (const auto& soldier : _soldiers) {
    troops[soldier->unitId] = soldier->selectedCount;
  }
  return troops;
}

// Empty when nothing is selected, for which DefualtMarchUIParam and CityMarchParam give a march
// time of 0.
std::vector<int32_t> TroopSelection::ChosenKinds() const {
  std::vector<int32_t> kinds;
  for (const auto& soldier : _soldiers) {
    if (soldier->selectedCount > 0) {
      kinds.push_back(soldier->unitId);
    }
  }
  return kinds;
}
