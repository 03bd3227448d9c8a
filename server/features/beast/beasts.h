// A player's beasts: what marches, battles and the beasts' own operations ask of them.
#pragma once

#include <vector>

#include "server/db/beast.h"
#include "server/record/benefit.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"

namespace server {

namespace deed {
inline constexpr DeedKind Tamed{"tamed"};  // the beast that now follows the player; 1
}

/// Refuses a beast that the player hasn't summoned.
const db::Beast& OwnBeast(Call& call, int64_t beastId);
/// The level that all beasts of the player share.
int64_t LevelOfBeasts(Call& call);
int64_t FullStamina(Call& call);
/// How much more of a resource counts: the beasts' experience ends with their highest level, drill notes with
/// the highest military rank, anything else never.
int64_t UsefulForBeasts(Call& call, int64_t resource);
/// Lets the player summon a beast. Nothing changes when he could before, or has done so.
void OfferBeast(Call& call, int64_t beastId);
/// Does so and tells him by mail.
void AnnounceBeast(Call& call, int64_t beastId);

// For these four, the id 0 is no beast.

/// Refuses a beast that is exhausted, healing, on the wall or on another march.
void SendBeastOut(Call& call, int64_t beastId, int64_t marchId);
void BringBeastHome(Call& call, int64_t beastId);
/// After a battle: the level's StaminaCost, and as much of the full stamina as was lost of the troops (0 to
/// 1). Gives the stamina that it has lost.
int64_t TireBeast(Call& call, int64_t beastId, double shareLost = 0);
/// What holds for the troops that it leads, with the benefits of its level. Nothing for another's beast.
std::vector<Benefit> BenefitsOfBeast(Call& call, int64_t beastId);

/// Its id; 0 when none stands there.
int64_t BeastOnTheWall(Call& call);

}  // namespace server
