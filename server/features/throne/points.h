// Points in the war for the throne. They rank the players, and win rewards that come by mail.
#pragma once

#include <vector>

#include "server/db/march.h"
#include "server/db/throne_score.h"
#include "server/features/battle/battle.h"

namespace server {

/// What a battle with the throne's monsters brings: `forKill` only if they were beaten.
int64_t PointsForHunt(const Battle& battle, int64_t forKill);
void GainHuntPoints(Call& call, int64_t points);
/// A battle between players for the throne or for a tower.
void CountBattle(Call& call, const Battle& battle);
/// A march holds the throne or a tower from now on. The ranking counts its minutes while it is there.
void BeginStay(Call& call, const db::March& march);
/// A march of the call's player has held the throne or a tower until now.
void CountStay(Call& call, const db::March& march);

/// Nobody has points in a war that has just begun.
void ForgetWarPoints(Call& call, int64_t kid);
/// Rewards a kingdom's hunters by their ranks. From then on they begin anew.
void EndHuntRanking(Call& call, int64_t kid);

struct RankedPlayer {
  int64_t uid;
  int64_t points;
};
/// Those who have points, the best first.
std::vector<RankedPlayer> HuntRanking(Call& call, int64_t kid);
std::vector<RankedPlayer> WarRanking(Call& call, int64_t kid);
/// The player's points in a kingdom's present war, with those of a stay that isn't over.
db::ThroneScore WarPointsOf(Call& call, int64_t kid, int64_t uid);
int64_t SumOfWar(const db::ThroneScore& score);

}  // namespace server
