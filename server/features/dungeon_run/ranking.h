// The dungeon's weekly ranking, by each player's best run.
#pragma once

#include "server/rules/call.h"

namespace server {

void EnterScore(Call& call, int64_t score, const std::vector<int64_t>& squad);

/// "rank", "score" and "expire_time" of this week, and "rank_reward" of the last one.
Json PlaceInRanking(Call& call);

}  // namespace server
