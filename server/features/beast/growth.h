// What follows from a beast's rank, star and skills.
#pragma once

#include "server/features/beast/beasts.h"
#include "server/table/beast_rank.h"
#include "server/table/beast_skill_main.h"
#include "server/table/beast_star.h"

namespace server {

constexpr int64_t BeastSlots[] = {1, 2, 3};

// Each is null when the table ends before.
const table::BeastRank* RankOfBeast(int64_t beastId, int64_t rank);
const table::BeastStar* StarOfBeast(int64_t beastId, int64_t star);
const table::BeastSkillMain* LevelOfBeastSkill(int64_t typeId, int64_t level);

/// The row of beast_equipment that a beast of that rank wears in a slot. Refuses another slot.
int64_t PieceForSlot(const table::BeastRank& rank, int64_t slot);
/// The pieces of all ranks that the beast has passed, then those that it wears.
std::vector<int64_t> PiecesOfBeast(const db::Beast& beast);

/// After any change to a beast: teaches it the skills of its rank, and works out its benefits and the power.
void SettleBeast(Call& call, db::Beast& beast);
void CountBeastPower(Call& call);

}  // namespace server
