// Marches: troops walk to a tile, fight or stay there, and walk home. A feature adds a kind with one
// constant:
//
//   const MarchKind camping({.type = MarchType::encamp, .subType = MarchSubType::encamp,
//                            .suits = &IsBareGround, .arrive = &PitchCamp, .leave = &StrikeCamp});
#pragma once

#include <vector>

#include "server/db/march.h"
#include "server/features/kingdom/map.h"

namespace server {

using MarchType = db::March::EnumType;
using MarchSubType = db::March::EnumSubType;
using MarchState = db::March::EnumState;

namespace deed {
inline constexpr DeedKind Marched{"marched"};    // the MarchSubType; 1
inline constexpr DeedKind Gathered{"gathered"};  // the resource; the amount taken from a mine
inline constexpr DeedKind Scouted{"scouted"};    // the id of the scout's march, which has just arrived; 1
inline constexpr DeedKind Slain{"slain"};        // the row of npc_monster, wherever it was; 1
}  // namespace deed

/// What sets one kind of march apart. The hooks are called as the march's owner, and each may be left out.
struct MarchRules {
  using Hook = void (*)(Call&, db::March&);

  MarchType type;
  MarchSubType subType;
  /// Whether "March:StartMarch" with this type means this kind. `target` is null for bare ground.
  bool (*suits)(Call&, const db::KingdomMap* target) = nullptr;
  /// The march has been made: takes its price, or refuses.
  Hook start = nullptr;
  /// The march has reached its goal, which still suits it. Unless it is told otherwise, it then goes home.
  Hook arrive = nullptr;
  /// It turns back, since the goal doesn't suit it any more or its owner recalls it: returns the price.
  Hook refund = nullptr;
  /// The seconds of a stay are over. Unless it is told otherwise, the march then goes home.
  Hook endStay = nullptr;
  /// A march that stays is about to go home, for whatever reason.
  Hook leave = nullptr;
  /// Takes the place of the walk home, for a march that isn't one player's.
  Hook disperse = nullptr;
  /// Its troops and goods are back in the city; the row is removed next.
  Hook comeHome = nullptr;

  bool isHostile = false;           // ends its owner's peace shield
  bool isAgainstMonsters = false;   // marches at the speed for that
  bool isContested = false;         // the player is warned when others are on their way there
  bool hasTroops = true;            // false for scouts and caravans
  bool isOfRebels = false;          // of marches that no player has sent
  const char* speedRate = nullptr;  // the constant that their speed is multiplied with
};

struct MarchKind {
  explicit MarchKind(const MarchRules& rules);
};

const std::vector<MarchRules>& KindsOfMarches();
const MarchRules& RulesOf(const db::March& march);
/// That of its slowest troops, with what its beast gives.
double SpeedOf(Call& call, const db::March& march);

struct MarchOrder {
  MarchType type;
  MarchSubType subType;
  Tile goal;
  Amounts troops;
  int64_t beast = 0;
  double speed = 0;  // 0 for that of the slowest troops
};

/// Whoever sees a march or a rally also sees what it is going to, wherever that stands. `building` is the
/// kind of an alliance's building.
void BringGoal(Sharing& sharing, const Tile& goal, int64_t alliance, int64_t building);

/// Sends a march from the player's city. Refuses without a free slot, and troops or a beast that can't go.
db::March& Dispatch(Call& call, const MarchOrder& order);
/// Sets the state, the way and the times of a march. Its ends are the things that stand there.
void Walk(Call& call, db::March& march, MarchState state, const Tile& from, const Tile& to);

/// Clients take a march whose end has passed for a leftover, so even a stay without an end needs one.
constexpr int64_t UntilRecalled = 3650 * Day;
void Stay(Call& call, db::March& march, MarchState state, int64_t seconds = UntilRecalled);

/// Turns anybody's march round, wherever it is.
void GoHome(Call& call, const db::March& march);
/// The same for a march that is on its way out, of which the map is told.
void TurnBack(Call& call, const db::March& march);
/// Sends home what its owner has not called back: a letter tells him.
void SendBack(Call& call, const db::March& march);
/// Ends anybody's march at once, with all that it has brought home.
void EndMarch(Call& call, const db::March& march);
/// Sends "march_win" or another command about a march to all who may be watching it.
void Announce(Call& call, const db::March& march, std::string_view command);

/// Marches of rebels have owners above this number, who are no players.
constexpr int64_t NoPlayer = 1'000'000'000'000;

Tile HomeOf(Call& call);
inline Tile StartOf(const db::March& march) {
  return {march.kid, march.start_x, march.start_y};
}
inline Tile EndOf(const db::March& march) {
  return {march.kid, march.end_x, march.end_y};
}
inline bool IsStaying(const db::March& march) {
  return march.state != MarchState::marching && march.state != MarchState::goHome;
}

/// The marches of the call's player.
std::vector<const db::March*> OwnMarches(Call& call);
/// Whether he can send one more.
bool HasFreeMarch(Call& call);
/// Everybody's marches that are on their way to a tile or stay there.
std::vector<const db::March*> MarchesAt(Call& call, const Tile& tile);
/// Whether troops of anybody else are on their way to a tile.
bool AreOthersComing(Call& call, const Tile& tile);
/// What lies around a tile, as goals for the player: the monsters and mines to which he has already sent troops
/// are left out. A camp has several bosses.
std::vector<const db::KingdomMap*> GoalsAround(Call& call, const Tile& middle, int64_t reach);
/// The marches whose troops fight as this one: those of a rally's leader and members, else the march alone.
std::vector<const db::March*> PartsOf(Call& call, const db::March& march);
/// Whom an attack on a thing of the map is aimed at: its owner, or whoever holds it for his alliance.
struct Holder {
  int64_t uid = 0;
  int64_t alliance = 0;
};
Holder HolderOf(Call& call, const db::KingdomMap& thing);
/// The owner of what one player holds, else the alliance.
int64_t IdOfHolder(Call& call, const db::KingdomMap& thing);
/// The march that camps or gathers on a thing of the map; null for none.
const db::March* MarchOn(Call& call, const db::KingdomMap& thing);
/// Marches gather with the speed that the player has now. What they have dug so far stays theirs.
void ChangeGatherRate(Call& call, const db::March& march, double rate);
/// Whatever changes their speed or their load changes when they are full, too.
void GatherUntil(Call& call, const db::March& march, int64_t time);
/// Gatherers who have lost troops can carry less, and so are done sooner.
void ShortenHarvest(Call& call, const db::March& march);

/// What is said to a player whose goal, of that type, has gone before his troops set out.
const char* ReasonToStay(int64_t seenType);
/// The highest level of monsters that the player may attack: one above those that he has beaten.
int64_t HighestPrey(Call& call);
/// The weight that the troops of the player's march can carry.
int64_t LoadOf(Call& call, const db::March& march);
/// Whether another player is in the same alliance as the call's.
bool IsAlly(Call& call, int64_t other);
/// Whether a thing on the map is the city of one of them; it may be null.
bool IsCityOfAlly(Call& call, const db::KingdomMap* thing);

}  // namespace server
