// The mails that tell players what their marches have done.
#pragma once

#include "server/db/mail.h"
#include "server/db/march.h"
#include "server/features/battle/battle.h"
#include "server/features/kingdom/map.h"

namespace server {

/// What a march has hunted: a row of monster, of npc_monster alone, of gve_boss, or the guard of a trade
/// post.
struct Prey {
  int64_t monster = 0;
  int64_t npc = 0;
  int64_t boss = 0;
  int64_t tradePost = 0;
  bool isFirstVictory = false;  // over monsters of that level
  bool isGuard = false;         // whoever beats it stays there
};

/// What the battle has meant for the reader himself: his pension, and what it has cost his beast.
void AddOwnPart(Call& reader, db::Mail& mail, const std::vector<Fighter>& side);
// The march already carries what it has won. Everybody who has fought gets the report.
void ReportHunt(Call& call, const db::March& march, const Battle& battle, const Prey& prey);
void ReportRaid(Call& call, const db::March& march, const Battle& battle);
/// There was nobody left to fight, or nothing to take. `kind` is an Id of the table mail.
void ReportVain(Call& call, std::string_view kind, const Tile& goal);
/// `mine` is a row of block_resource_tile for "gather_res", and of super_mine_refresh for "gather_super_mine".
void ReportHarvest(Call& call, const db::March& march, std::string_view kind, int64_t mine);

}  // namespace server
