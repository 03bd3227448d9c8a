// The rows that nearly every beast window reads. Each is null when it is missing.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/config/beast.h"
#include "data/config/beast_equipment.h"
#include "data/config/beast_rank.h"
#include "data/config/beast_skill.h"
#include "data/db/beast.h"
#include "data/db/beast_altar.h"

using BeastPointer = std::shared_ptr<BeastDatabaseCell>;

namespace Beasts {

constexpr int32_t Slots[] = {1, 2, 3};

int64_t PlayerUid();
std::shared_ptr<BeastAltarDatabaseCell> OwnAltar();
/// Also one that has yet to be summoned.
BeastPointer Own(int64_t beastId);

/// The database keeps the id of the table's row as a long.
inline int32_t IdOf(const BeastDatabaseCell& beast) {
  return static_cast<int32_t>(beast.i_beast);
}
const BeastConfigCell* RowOf(int64_t beastId);
/// Empty for an unknown beast.
std::string NameOf(int64_t beastId);
const BeastStudyTypeConfigCell* StudyTypeOf(int64_t beastId);
const BeastRankConfigCell* RankRow(int64_t beastId, int32_t rank);
const BeastStarConfigCell* StarRow(int64_t beastId, int32_t star);
/// What a beast of that rank wears in a slot.
const BeastEquipmentConfigCell* PieceFor(int64_t beastId, int32_t rank, int32_t slot);

/// Whether beasts can wear equipment, and reach higher ranks with it, yet.
bool IsEquipmentOpen();

/// The battle power of one of the player's beasts, in thousands.
std::string PowerText(int64_t beastId);
int64_t OwnedCount(int32_t itemId);
/// `part` of `whole` for a bar, which stays empty for a whole of nothing.
inline float Share(int64_t part, int64_t whole) {
  return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0;
}

}  // namespace Beasts
