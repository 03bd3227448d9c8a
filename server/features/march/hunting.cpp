// Attacks on the map's monsters. They cost stamina, and the first win over each level brings more.
#include "server/db/user_info.h"
#include "server/features/economy/stamina.h"
#include "server/features/inventory/items.h"
#include "server/features/march/combat.h"
#include "server/features/march/reports.h"
#include "server/op/march.h"
#include "server/table/monster.h"

namespace server {
namespace {

// Lets players march on monster tiles by giving the march code a set of hooks. Setting out checks
// the level and takes stamina, arriving fights and collects, and the refund gives the stamina
// back. The player's monster_level ties them together: it limits what may be attacked and rises
// with a win over a higher level. The tutorial puts its monster on the map first and then goes
// through Dispatch too.
bool IsMonster(Call&, const db::KingdomMap* target) {
  return target && target->resource_type == tile_type::Monster;
}

void SetOutHunting(Call& call, db::March& march) {
  const auto& monster = Row<table::Monster>(march.opp_id);
  Require(monster.Level <= HighestPrey(call), refusal::Locked);
  ChangeStamina(call, -monster.CostStamina);
}

void ReturnStamina(Call& call, db::March& march) {
  // opp_id still names the monster that the march set out for, so the sum is right whatever stands
  // there now.
  ChangeStamina(call, Row<table::Monster>(march.opp_id).CostStamina);
}

void CollectTrophies(Call& call, db::March& march, const table::Monster& monster) {
  march.resources += monster.RewardResource;
  for (const int64_t drops : monster.KillingReward) {
    march.rewards += DrawDrops(call, drops);
  }
  if (monster.Level > call.Get<db::UserInfo>(call.uid).monster_level) {
    call.Own<db::UserInfo>().monster_level = monster.Level;
    march.rewards += monster.FbReward;
  }
}

void FightMonster(Call& call, db::March& march) {
  // MoveOn gets here only after suits has found a monster on this tile, so there is one to refer
  // to.
  const db::KingdomMap& lair = *ThingAt(call, EndOf(march));
  const auto& monster = Row<table::Monster>(lair.resource_id);
  const Battle battle = FightMarch(call, march, ArmyOfMonster(monster.MonsterInfo));
  WithdrawFromFight(call, march);
  // Must come before CollectTrophies, which raises monster_level: after a best of 3, beating level
  // 4 is a first victory, but afterwards 4 > 4 would be false.
  const bool isFirstVictory =
      battle.isAttackerWin && monster.Level > call.Get<db::UserInfo>(call.uid).monster_level;
  if (battle.isAttackerWin) {
    CollectTrophies(call, march, monster);
    ReplaceOnMap(call, lair);
  }
  ReportHunt(call, march, battle, {.monster = monster.InternalId, .isFirstVictory = isFirstVictory});
}

const MarchKind hunting({.type = MarchType::attack,
                         .subType = MarchSubType::monster_attack,
                         .suits = &IsMonster,
                         .start = &SetOutHunting,
                         .arrive = &FightMonster,
                         .refund = &ReturnStamina,
                         .isAgainstMonsters = true,
                         .isContested = true});

const OnNewPlayer firstTrophies([](Call& call, Account account) {
  call.Own<db::UserInfo>().monster_level = ByAccount<int64_t>(account, 0, 3, 8);
});

}  // namespace

// One above the best win, so no level can be skipped: 3 allows level 4, but not 5.
int64_t HighestPrey(Call& call) {
  return call.Get<db::UserInfo>(call.uid).monster_level + 1;
}

/// The tutorial's monster exists on the client alone until the player attacks it.
OPERATION(March, StartTutorialMarch) {
  Require(call.Get<db::UserInfo>(call.uid).monster_level == 0, refusal::AlreadyDone);
  const Tile goal{HomeOf(call).kid, in.x, in.y};
  // If an earlier try has left the monster there, the tile isn't free and that monster is used
  // again.
  if (IsFree(call, goal, 1)) {
    db::KingdomMap& lair = PutOnMap(call, goal, tile_type::Monster);
    lair.resource_id = IdOf<table::Monster>("monster_1");
    lair.resource_level = 1;
  }
  // Dispatch doesn't ask the suits hook, so a tile that holds something else has to be refused
  // here.
  Require(IsMonster(call, ThingAt(call, goal)), "Your troops can't do that there.");
  Dispatch(call, {MarchType::attack, MarchSubType::monster_attack, goal, in.troops});
}

}  // namespace server
