// What the parts of the heroes' share offer each other: the heroes themselves, the council and the mines.
#pragma once

#include "server/db/hero.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"
#include "server/table/hero.h"

namespace server {

namespace deed {
inline constexpr DeedKind Summoned{"summoned"};       // the row of hero_recruit; how many times
inline constexpr DeedKind GainedHero{"gained_hero"};  // summoned, composed or bought: the row of hero; 1
}  // namespace deed

/// Adds a hero at a level, and gives his id.
int64_t GainHero(Call& call, int64_t levelId);
/// Refuses a hero who isn't the player's.
const db::Hero& OwnHero(Call& call, int64_t heroId);
const table::Hero& KindOf(const db::Hero& hero);

/// The benefits and the power follow the heroes' levels and the seats of the council.
void CountHeroes(Call& call);

bool IsSeated(Call& call, const db::Hero& hero);
void TakeSeat(Call& call, const db::Hero& hero);
void LeaveSeat(Call& call, const db::Hero& hero);

bool IsInMine(Call& call, int64_t heroId);
void LeaveMine(Call& call, int64_t heroId);

}  // namespace server
