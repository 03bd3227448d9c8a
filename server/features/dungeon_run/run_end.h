// How a run begins and ends.
#pragma once

#include "server/features/dungeon_run/difficulties.h"
#include "server/features/dungeon_run/runs.h"

namespace server {

/// Sends the squad to the first floor of a difficulty, by the InternalId of its row.
void StartRun(Call& call, int64_t secret, int64_t difficultyId);
/// Counts the score, and what the run opens. The squad's finds wait until the player has chosen among them.
void EndRun(Call& call, int64_t secret, int64_t state);

/// Adds the summary to the answer if the normal dungeon's run is over.
void AddSummary(Call& call);

void SpendSecretEnergy(Call& call);

}  // namespace server
