// Ranks of beasts, and what the military ranks allow.
#include "data/config/beast_rank.h"

#include "data/config/lookups.h"

// Finds a beast's rank rows with their powers and equipment, and the military rank from which a
// kind of reset is allowed. Equipment slots count from 1 to 3 and any other index gives 0. The
// four searches for a reset share NextAllowing and differ only in the flag they pass to it as a
// member pointer.
int32_t BeastRankConfigCell::GetEquipment(int32_t slotIndex) const {
  return slotIndex == 1 ? Equipment_1 : slotIndex == 2 ? Equipment_2 : slotIndex == 3 ? Equipment_3 : 0;
}

const GenericBenefitSource& BeastRankConfigCell::DungeonBenefiteSource() const {
  // Made on the first call and kept in the row, so later calls share one source.
  if (!_dungeonBenefitSource) _dungeonBenefitSource = std::make_unique<GenericBenefitSource>(DungeonBenefits);
  return *_dungeonBenefitSource;
}

BeastRankConfigCell* BeastRankConfig::GetByInternalIdAndRank(int32_t beastInternalId, int32_t rank) const {
  return First(
      [=](const BeastRankConfigCell& row) { return row.BeastType == beastInternalId && row.Rank == rank; });
}

int32_t BeastRankConfig::GetBattlePower(int32_t beastInternalId, int32_t rank) const {
  return ColumnOr(GetByInternalIdAndRank(beastInternalId, rank), &Row::BattlePower);
}

int32_t BeastRankConfig::GetDungeonPower(int32_t beastInternalId, int32_t rank) const {
  return ColumnOr(GetByInternalIdAndRank(beastInternalId, rank), &Row::DungeonRecommendPower);
}

int32_t BeastRankConfig::GetEquipmentType(int32_t equipmentInternalId) const {
  for (const BeastRankConfigCell* row : Rows())
    for (int32_t slot = 1; slot <= row->GetEquipmentCount(); ++slot)
      if (row->GetEquipment(slot) == equipmentInternalId) return slot;
  return 0;
}

int32_t BeastRankConfig::GetRankByLevel(int32_t level) const {
  // Takes the last row whose requirement is met, so the table must list requirements in rising
  // order. With requirements 1, 10 and 20, level 15 gives the rank of the second row; a level
  // below all of them gives 1.
  return ColumnOr(Last([level](const Row& row) { return row.LevelReq <= level; }), &Row::Rank, 1);
}

BeastRankLevelConfigCell* BeastRankLevelConfig::GetByRankLevel(int32_t rankLevel) const {
  return First([rankLevel](const BeastRankLevelConfigCell& row) { return row.Rank == rankLevel; });
}

BeastMilitaryRankConfigCell* BeastMilitaryRankConfig::GetRankConfigCell(int32_t rank) const {
  return First([rank](const BeastMilitaryRankConfigCell& row) { return row.Rank == rank; });
}

bool BeastMilitaryRankConfig::Allows(int32_t rank, bool BeastMilitaryRankConfigCell::*reset) const {
  const BeastMilitaryRankConfigCell* row = GetRankConfigCell(rank);
  // The member pointer selects the flag to read; a rank without a row allows nothing.
  return row && row->*reset;
}

int32_t BeastMilitaryRankConfig::NextAllowing(int32_t rank, bool BeastMilitaryRankConfigCell::*reset) const {
  // The search starts at the given rank itself, so a rank that already allows the reset is its own
  // answer. If only ranks 4 and 6 allow it, 3 gives 4, 5 gives 6 and 7 gives -1.
  for (int32_t next = rank; next <= GetMaxRank(); ++next)
    if (Allows(next, reset)) return next;
  return -1;
}

int32_t BeastMilitaryRankConfig::GetNextRankCanResetStar(int32_t rank) const {
  return NextAllowing(rank, &BeastMilitaryRankConfigCell::ResetStar);
}

int32_t BeastMilitaryRankConfig::GetNextRankCanResetRank(int32_t rank) const {
  // The flag read here covers rank and skill together; GetNextRankCanResetSkill reads a flag of
  // its own.
  return NextAllowing(rank, &BeastMilitaryRankConfigCell::ResetRankAndSkill);
}

int32_t BeastMilitaryRankConfig::GetNextRankCanResetSkill(int32_t rank) const {
  return NextAllowing(rank, &BeastMilitaryRankConfigCell::ResetSkill);
}

int32_t BeastMilitaryRankConfig::GetNextRankCanResetAll(int32_t rank) const {
  return NextAllowing(rank, &BeastMilitaryRankConfigCell::ResetAll);
}
