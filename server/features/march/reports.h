// The mails that tell players what their marches have done.
#pragma once

#include "server/db/march.h"
#include "server/features/battle/battle.h"

namespace server {

// The march already carries what it has won. All members of a rally get the report.
void ReportHunt(Call& call, const db::March& march, const Battle& battle);
void ReportRaid(Call& call, const db::March& march, const Battle& battle, int64_t defender);
void ReportHarvest(Call& call, const db::March& march);

}  // namespace server
