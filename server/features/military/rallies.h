// Rallies: members of an alliance gather at their leader's city, and attack one target as one march. A
// feature adds a kind of target with one constant:
//
//   const RallyTarget city(
//       {.type = rally_type::Pvp, .suits = &IsEnemyCity, .fight = &StormCity, .isHostile = true});
#pragma once

#include <vector>

#include "server/db/rally.h"
#include "server/features/march/marches.h"

namespace server {

namespace deed {
inline constexpr DeedKind CalledRally{"called_rally"};  // its id; 1
}

/// The values of rally.type.
namespace rally_type {
constexpr int64_t Pvp = 0, Gve = 1, AllianceBoss = 2, KingdomWar = 3;
}

using RallyState = db::Rally::EnumState;

struct RallyRules {
  int64_t type;
  /// Whether this kind of rally attacks that target. It is asked again when the troops arrive.
  bool (*suits)(Call& leader, const db::KingdomMap& target);
  /// The rally has been called: fills in what its target needs, or refuses.
  void (*start)(Call& leader, db::Rally& rally) = nullptr;
  /// A member, or the leader himself, sends troops: takes a price, or refuses.
  void (*enlist)(Call& member, const db::Rally& rally) = nullptr;
  /// He goes home before the attack: gives back what he has paid. The target may be gone.
  void (*release)(Call& member, const db::Rally& rally) = nullptr;
  /// Whether somebody else has beaten the one whom the rally is called against, though his place still
  /// stands.
  bool (*isOver)(Call& leader, const db::Rally& rally) = nullptr;
  /// The common march has arrived. FightMarch and Assault share its losses among the members, and
  /// WithdrawFromFight sends them home with their shares of its resources.
  MarchRules::Hook fight;

  /// The key of the target's name, for the notice in the alliance's chat. Players and rebel leaders need
  /// none.
  std::string (*nameOfTarget)(Call& leader, const db::Rally& rally) = nullptr;

  bool isHostile = false;    // ends the members' peace shields
  bool isContested = false;  // the leader is warned when others are on their way there
};

struct RallyTarget {
  explicit RallyTarget(const RallyRules& rules);
};

struct RallyOrder {
  int64_t type;
  Tile target;
  int64_t seconds;  // to wait for members
  Amounts troops;
  int64_t beast = 0;
  int64_t bossIndex = 0;
  int64_t boss = 0;                // that the leader has seen at this place; 0 for any
  bool isAgainstMonsters = false;  // which the leader has seen there: no players may have taken their place
  bool isConfirmed = false;
};

/// Calls a rally as its leader; an operation's whole work. Where the player must be asked first, it only says
/// so in the payload.
void CallRally(Call& call, const RallyOrder& order);

/// Something has changed at a place: rallies that have lost their target there are called off.
void CallOffRallies(Call& call, const Tile& place);
/// Their leader can't go on with those that gather at his city.
void GiveUpRallies(Call& leader);

const db::Rally& RallyNumbered(Call& call, int64_t rallyId);
/// The marches of its members, the leader's too.
std::vector<const db::March*> MarchesOf(Call& call, const db::Rally& rally);
/// How many troops a rally takes: its leader's march, and what his Hall of War has room for.
int64_t RallyCapacity(Call& call, const db::Rally& rally);
/// Whether it can end in a fight against players.
bool IsHostile(const db::Rally& rally);

}  // namespace server
