// Puts armies together, and takes care of those who have fallen.
#include "server/db/beast.h"
#include "server/db/beast_altar.h"
#include "server/db/user_info.h"
#include "server/db/user_profile.h"
#include "server/features/battle/battle.h"
#include "server/features/buildings/healing.h"
#include "server/features/military/troops.h"
#include "server/record/reported_beast.h"
#include "server/rules/operation.h"
#include "server/table/beast_level.h"
#include "server/table/beast_rank.h"
#include "server/table/beast_star.h"
#include "server/table/npc_beast.h"
#include "server/table/npc_monster.h"

namespace server {

// Copies what the player has at this moment, so later changes to his rows don't reach the army.
// The troops are taken as given, without a check that he owns them. A beastId of 0 or less means
// that no beast goes along.
Army ArmyOfPlayer(Call& call, const Amounts& troops, int64_t beastId) {
  const auto& lord = call.Get<db::UserInfo>(call.uid);
  Army army{.side = {.uid = lord.uid,
                     .alliance_id = lord.alliance_id,
                     .name = lord.name,
                     .portrait = Json(lord.portrait).AsLong(),
                     .icon = lord.icon,
                     .type = std::string(side_type::Player)},
            .troops = troops};
  if (beastId > 0) {
    const auto& beast = call.Get<db::Beast>(call.uid, beastId);
    // The level comes from the altar and is the same for all of a player's beasts, while rank,
    // star and skill are the beast's own. Without an altar it is 1.
    const auto* altar = call.Find<db::BeastAltar>(call.uid);
    army.beasts.push_back({.i_beast = beastId,
                           .level = altar ? altar->beast_level : 1,
                           .rank = beast.rank,
                           .star = beast.star,
                           .skill = beast.skill});
  }
  return army;
}

// Needs no call, as everything comes from tables. The uid is the monster's row here, not a player.
Army ArmyOfMonster(int64_t npcMonsterId, std::string_view type) {
  const auto& monster = Row<table::NpcMonster>(npcMonsterId);
  Army army{.side = {.uid = npcMonsterId, .type = std::string(type)},
            .troops = monster.Troops,
            .hasLeader = !monster.Model.empty()};
  AddNpcBeast(army, monster.Beast);
  return army;
}

void AddNpcBeast(Army& army, int64_t npcBeastId) {
  const auto* beast = FindRow<table::NpcBeast>(npcBeastId);
  // An id without a row leaves the army without a beast.
  if (beast == nullptr) {
    return;
  }
  // Each of these rows may be missing: level and rank then count as 1, and star as 0.
  const auto* level = FindRow<table::BeastLevel>(beast->Level);
  const auto* rank = FindRow<table::BeastRank>(beast->Rank);
  const auto* star = FindRow<table::BeastStar>(beast->Star);
  army.beasts.push_back({.i_beast = beast->Type,
                         .level = level ? Json(level->Id).AsLong(1) : 1,
                         .rank = rank ? rank->Rank : 1,
                         .star = star ? star->Star : 0,
                         .skill = beast->Skill});
}

// Only describes, and takes nothing from anybody: 500 troops with 120 fallen are told as 500 at
// the start and 380 at the end.
Fighter FighterOf(Call& call, const Army& army, const Amounts& fallen) {
  const BattleSide& leader = army.side;
  Fighter fighter{
      .told = {.uid = leader.uid,
               .name = leader.name,
               .portrait = leader.portrait,
               .icon = leader.icon,
               .start_troops = army.troops,
               .end_troops = army.troops - fallen,
               // Reports have one name for all rows of npc_monster.
               .type = std::string(leader.type == side_type::Monster ? side_type::Expedition : leader.type)}};
  // Other sides carry a table's id as uid, which mustn't be looked up among the players.
  const bool isPlayer = leader.type == side_type::Player;
  if (isPlayer) {
    fighter.told.lord_level = call.Get<db::UserInfo>(leader.uid).level;
  }
  if (!army.beasts.empty()) {
    // The report has room for one beast, so the first is told.
    const BattleBeast& beast = army.beasts.front();
    ReportedBeast told{.i_beast = beast.i_beast,
                       .level = beast.level,
                       .star = beast.star,
                       .rank = beast.rank,
                       .skill = beast.skill};
    // The army's beast carries no equipment, so it is read from the player's own row.
    if (const auto* own = isPlayer ? call.Find<db::Beast>(leader.uid, beast.i_beast) : nullptr) {
      told.equipment = own->equipment;
    }
    fighter.told.beast = ToJson(told);
  }
  return fighter;
}

// Applies to the player of the call. AdmitWounded returns those it couldn't take in: if 100 fall
// and 60 are admitted, 40 are dead, and only these are lost and counted in the profile. The deed
// still reports all 100.
Losses SufferLosses(Call& call, const Amounts& fallen) {
  const Amounts dead = AdmitWounded(call, fallen);
  LoseTroops(call, dead);
  call.Own<db::UserProfile>().troops_lost += Sum(dead);
  if (Sum(fallen) > 0) {
    Report(call, deed::Fallen, 0, Sum(fallen));
  }
  return {.wounded = fallen - dead, .dead = dead};
}

}  // namespace server
