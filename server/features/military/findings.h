// What scouts and the watchtower find out about others: sections of a mail, or of the radar's details.
#pragma once

#include <vector>

#include "server/db/march.h"
#include "server/rules/call.h"

namespace server {

/// How much the player's watchtower tells him.
struct Insight {
  bool arrivalTime;
  bool troopCount;
  bool troopKinds;
  bool beasts;
};
Insight InsightOf(Call& viewer);

/// From where to where a march goes, and when.
void AddWay(Json& section, const db::March& march);
/// Who is behind a march on its way to the viewer.
Json SenderSection(Call& viewer, const db::March& march);
/// The scouted player, with the state of his wall.
Json OwnerSection(Call& scout, int64_t owner, const db::March& march);

struct SeenTroops {
  int64_t uid;
  Amounts troops;
  int64_t beast = 0;
};
Json TroopsSection(Call& viewer, const std::vector<SeenTroops>& groups);
/// The resources that a march brings.
Json LoadSection(const db::March& march);
Json ResourcesSection(Call& owner);
/// The sum of what one source gives the player: "research" or "talent".
Json BenefitsSection(Call& owner, const std::string& source);
/// The troops in the owner's dugout.
Json DugoutSection(Call& viewer, Call& owner);

}  // namespace server
