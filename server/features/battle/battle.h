// Battles: two armies meet, and the server decides who falls and writes the log that clients replay.
//
//   const Battle battle = Fight(call, ArmyOfPlayer(call, troops, beast), ArmyOfMonster(monster));
//   SufferLosses(call, battle.attackerFallen);
//   BringHomeTroops(call, troops - battle.attackerFallen);
//   DeliverMail(call, "monster_report", {ReplayBanner(battle, Role::Attacker)});
#pragma once

#include <string_view>
#include <vector>

#include "server/record/battle_beast.h"
#include "server/record/battle_player.h"
#include "server/record/battle_side.h"
#include "server/record/pension_share.h"
#include "server/rules/amounts.h"
#include "server/rules/call.h"

namespace server {

/// The types of sides.
namespace side_type {
inline constexpr std::string_view Player = "player";
inline constexpr std::string_view Monster = "npc";                // a row of npc_monster
inline constexpr std::string_view Expedition = "city_pve";        // the same
inline constexpr std::string_view Boss = "gve_boss";              // a row of gve_boss, in reports
inline constexpr std::string_view TradePost = "trade_post";       // a row of trading_post_config, in reports
inline constexpr std::string_view Scripted = "battle_animation";  // a row of battle_animation
}  // namespace side_type

struct Army {
  BattleSide side;
  Amounts troops;  // by the rows of unit_stats
  std::vector<BattleBeast> beasts;
  bool hasLeader = false;   // a monster that fights among its troops, as beasts do, and adds nothing to them
  double cover = 1;         // what a wall makes of all that they can bear
  bool isWornDown = false;  // meets one attack after the other, so to weaken it is no defeat
};

/// The call's player with these troops and this beast of his, 0 or less for none. Takes nothing from the
/// city.
Army ArmyOfPlayer(Call& call, const Amounts& troops, int64_t beastId = 0);
Army ArmyOfMonster(int64_t npcMonsterId, std::string_view type = side_type::Monster);
/// Adds the beast of a row of npc_beast, if there is such a row.
void AddNpcBeast(Army& army, int64_t npcBeastId);

/// One of those who fight on a side.
struct Fighter {
  BattlePlayer told;      // as the reports tell of him
  int64_t tiredness = 0;  // the stamina that the battle has cost his beast
  PensionShare pension;

  Amounts Fallen() const { return told.start_troops - told.end_troops; }
  /// Those of the fallen for whom there was no bed: the wounded aren't lost.
  Amounts Dead() const { return Fallen() - told.wounded_troops; }
};

struct Battle {
  bool isAttackerWin = false;
  Amounts attackerFallen;  // by the rows of unit_stats
  Amounts defenderFallen;
  Json log;
  /// A march with several players, or a garrison, names each of them; else it is the army's leader.
  std::vector<Fighter> attackers;
  std::vector<Fighter> defenders;
};

/// The army's leader as the only fighter of his side. The caller knows who was wounded.
Fighter FighterOf(Call& call, const Army& army, const Amounts& fallen);

/// Decides a battle with the call's chance, and changes no row. A player's army flees when it has lost three
/// quarters; any other fights to the last.
Battle Fight(Call& call, const Army& attacker, const Army& defender);

struct Losses {
  Amounts wounded;
  Amounts dead;
};

/// The player's fallen, who must be out of his city, go to his hospitals. Those who find no bed are dead.
Losses SufferLosses(Call& call, const Amounts& fallen);

enum class Role { Attacker, Defender };

/// The log as the player on that side gets it.
Json ReplayOf(const Battle& battle, Role viewer);
/// The first section of a report: its picture, with the button that plays the battle.
Json ReplayBanner(const Battle& battle, Role viewer);

}  // namespace server
