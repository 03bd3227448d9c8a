// Soldiers who fall in the war for the throne. When the king calls for it, whoever has lost some trains as
// many anew in less time.
#pragma once

#include "server/db/wonder.h"
#include "server/features/battle/battle.h"
#include "server/table/unit_stats.h"

namespace server {

/// Notes what each player loses in a battle for the throne or for a tower.
void CountLostPower(Call& call, const Battle& battle);
/// From now on, all that was lost until now can be replaced.
void CallForReplacements(Call& call, db::Wonder& throne);

struct PlannedTraining {
  int64_t seconds = 0;
  Amounts replaced;  // the power that it makes up for, by the numbers of the losses
};
/// A training that begins now. As many soldiers as make up for the player's losses are trained faster, and
/// count as replaced.
PlannedTraining BeginTraining(Call& call, const table::UnitStats& troop, int64_t count);
/// It is cancelled: what it was to make up for can be replaced again.
void ForgetReplacements(Call& call, const Amounts& replaced);

}  // namespace server
