// A squad's run through the dungeon: its rows, what it carries, and what it is worth.
//
// `secret` is 0 for the normal dungeon and 1 for the secret one, as in the rows.
#pragma once

#include <string>

#include "server/db/beast_dungeon.h"
#include "server/db/dungeon.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"

namespace server {

namespace deed {
inline constexpr DeedKind Explored{"explored"};  // the row of dungeon_difficult whose run begins; 1
}

/// As the client knows them.
namespace run_state {
inline constexpr int64_t Defeat = -1, Playing = 0, Victory = 1, Settled = 2, Swept = 3;
}

/// What raises the score, besides the equipment that the squad holds.
namespace feat {
inline constexpr const char* Monster = "dungeon_score_type_2_name";
inline constexpr const char* Boss = "dungeon_score_type_3_name";
// Beaten after a skill had worn them down, which makes them worth less.
inline constexpr const char* WornMonster = "dungeon_score_type_4_name";
inline constexpr const char* WornBoss = "dungeon_score_type_5_name";
inline constexpr const char* HiddenPlace = "dungeon_score_type_6_name";
}  // namespace feat

/// The player's progress in one of the dungeons.
db::BeastDungeon& ProgressIn(Call& call, int64_t secret);
/// Opens the places of both squads that the difficulties reached so far allow.
void OpenPlaces(Call& call);
/// The player's progress while the squad is down there; refuses otherwise.
db::BeastDungeon& SquadIn(Call& call, int64_t secret);
bool IsSquadIn(Call& call, int64_t secret);
/// The floor on which it is.
db::Dungeon& FloorOf(Call& call, int64_t secret);

/// Counts what the squad has done, and pays the coins for it.
void CountFeat(Call& call, int64_t secret, const std::string& feat, int64_t count = 1);
/// Takes an item out of the squad's backpack. Refuses when there are fewer.
void TakeFromPack(Call& call, int64_t secret, int64_t itemId, int64_t amount);
/// Heals by a share of the full health.
void HealSquad(db::BeastDungeon& squad, double share);

}  // namespace server
