// The alliance's technologies: where each stands, and who may work on it.
#pragma once

#include "server/db/alliance_tech.h"
#include "server/rules/call.h"
#include "server/table/alliance_research_main.h"

namespace server {

/// The row of a group that has that level; null when there is none.
const table::AllianceResearchMain* ResearchLevel(int64_t group, int64_t level);
/// What the alliance works on. A group that nobody has touched yet stands before its first level.
db::AllianceTech& TechnologyOf(Call& call, int64_t allianceId, int64_t group);

/// -1 for a level without an end.
int64_t ExperienceFor(const table::AllianceResearchMain& level);
bool IsFilled(const db::AllianceTech& technology);
bool IsBeingResearched(Call& call, const db::AllianceTech& technology);

/// Sums up what the researched levels give the members.
void CountTechnologies(Call& call, int64_t allianceId);
void TellOfTechnologies(Call& call, int64_t allianceId);

}  // namespace server
