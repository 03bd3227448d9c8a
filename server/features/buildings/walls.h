// The strength of a city's wall, and the fire that eats it after a lost fight.
#pragma once

#include "server/rules/call.h"

namespace server {

/// What a fire that burns has left of it.
int64_t WallStrength(Call& call);
/// Sets the player's wall on fire, or lets a fire that burns already burn anew.
void SetWallOnFire(Call& call);
int64_t WholeWall(Call& call);
void RebuildWall(Call& call);
/// The whole wall was that strong until now: what is damaged keeps its share.
void ResizeWall(Call& call, int64_t wholeBefore);

}  // namespace server
