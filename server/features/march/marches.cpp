// The life of a march, whatever its kind: out, perhaps a stay, and home.
#include "server/features/march/marches.h"

#include <algorithm>

#include "server/db/alliance_fortress.h"
#include "server/db/beast.h"
#include "server/db/beast_altar.h"
#include "server/db/city.h"
#include "server/db/mini_wonder.h"
#include "server/db/super_mine.h"
#include "server/db/user_info.h"
#include "server/db/wonder.h"
#include "server/db/wonder_tower.h"
#include "server/features/alliance/alliances.h"
#include "server/features/beast/beasts.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/login/players.h"
#include "server/features/march/peace_shield.h"
#include "server/features/march/reports.h"
#include "server/features/march/travel.h"
#include "server/features/military/rallies.h"
#include "server/features/military/troops.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

using Kinds = Registry<MarchKind, MarchRules>;

// Carries marches from their order to their end, with the differences between kinds left to hooks,
// of which each may be null. Dispatch makes the row, aims it and starts the walk; whenever
// end_time comes, MoveOn runs the arrival or the end of a stay, turns the march back if its goal
// has changed, or ends it at home. The opp fields of a march say whom it is aimed at, and AimAnew
// corrects them when a place changes hands. Troops that stay give up their place before they walk
// home or are disbanded.
void RunHook(MarchRules::Hook hook, Call& call, db::March& march) {
  if (hook != nullptr) {
    hook(call, march);
  }
}

// 0 stands for no alliance as well as for an unknown player, so two zeros don't make allies;
// IsAlly rules that out.
int64_t AllianceOfLord(Call& call, int64_t uid) {
  const auto* lord = call.Find<db::UserInfo>(uid);
  return lord ? lord->alliance_id : 0;
}

void Enlist(Call& call, db::March& march, const MarchOrder& order) {
  for (const auto& [unit, count] : order.troops) {
    if (count > 0) {  // clients name every kind of troops that they have
      RequireCount(count);
      march.troops[unit] = count;
    }
  }
  SendOutMarch(call, march.troops, order.beast);
  SendBeastOut(call, order.beast, march.march_id);
  // Keeps what set out, as troops shrinks with losses.
  march.start_troops = march.troops;
  march.i_beast = order.beast;
}

/// Whoever has won a site for his alliance answers for it as long as he belongs to her.
template <class Site>
Holder HolderOfSite(Call& call, const Site* site) {
  if (site == nullptr) {
    return {};
  }
  // If lord 7 has won the site for alliance 3 and then joins 5, the holder becomes {0, 3}: the
  // alliance keeps the site, but he no longer answers for it.
  const bool isStillThere = AllianceOfLord(call, site->owner_uid) == site->owner_alliance_id;
  return {isStillThere ? site->owner_uid : 0, site->owner_alliance_id};
}

/// Friends go to a place that their alliance holds, not to one of its members.
void AimAt(Call& call, db::March& march, const db::KingdomMap& target) {
  const Holder holder = HolderOf(call, target);
  // A thing with an owner of its own always names its holder. For the rest, a march to a site of
  // its own alliance gets opp_uid 0, and one to another alliance's site gets the lord who answers
  // for it.
  const bool isForOwner = target.owner_id != 0 || holder.alliance != march.owner_alliance_id;
  march.opp_resource_type = target.resource_type;
  march.opp_uid = isForOwner ? holder.uid : 0;
  // Holds one of two kinds of id: the owner's if the thing has one, else the resource_id. Whoever
  // compares it later must know which it is.
  march.opp_id = target.owner_id != 0 ? target.owner_id : target.resource_id;
  march.opp_alliance_id = holder.alliance;
}

/// All else is fought for by alliances.
bool IsOnePlayers(const db::KingdomMap& thing) {
  constexpr int64_t types[] = {tile_type::City, tile_type::Camp, tile_type::Mine};
  return std::ranges::count(types, thing.resource_type) > 0;
}

/// Whether a march threatens players, or looks at what they do.
bool IsAgainstPlayers(Call& call, const db::March& march) {
  if (march.type != MarchType::rally_attack) {
    // Uids above NoPlayer belong to rebels, whose marches don't count here.
    return march.uid < NoPlayer && RulesOf(march).isHostile;
  }
  // The attack of a rally is as hostile as the rally itself. If that is gone, nobody is
  // threatened.
  const auto* rally = call.Find<db::Rally>(march.kid, march.owner_alliance_id, march.rally_id);
  return rally && IsHostile(*rally);
}

/// Whoever holds their goal now is warned of attacks that are under way, and no longer who held it before. A
/// city stays its owner's.
void AimAnew(Call& call, const Tile& goal) {
  const db::KingdomMap* thing = ThingAt(call, goal);
  const Holder holder = thing ? HolderOf(call, *thing) : Holder{};
  if (thing != nullptr && thing->resource_type != tile_type::City && !thing->scout_reports.empty() &&
      thing->scouted_holder != IdOfHolder(call, *thing)) {
    call.Edit(*thing).scout_reports = {};  // they tell nothing of the new one
  }
  // Works for marches and rallies alike. The same uid with another alliance is outdated, as when a
  // city's owner has joined one. Another uid is outdated too, as when a mine passes from 7 to 9,
  // except for a city: if that has moved away, the attack still names its owner.
  const auto isOutdated = [&](const auto& attack) {
    return attack.opp_uid == holder.uid ? attack.opp_alliance_id != holder.alliance
                                        : attack.opp_resource_type != tile_type::City;
  };
  for (const db::March* march : MarchesAt(call, goal)) {
    if (march->state == MarchState::marching && IsAgainstPlayers(call, *march) && isOutdated(*march)) {
      // If nothing stands there any more, a blank thing of the old type is aimed at. So the march
      // loses its opponent but keeps opp_resource_type, which isOutdated reads.
      AimAt(call, call.Edit(*march),
            thing ? *thing : db::KingdomMap{.resource_type = march->opp_resource_type});
    }
  }
  for (const db::Rally* rally : call.All<db::Rally>(goal.kid)) {
    const bool isAimedThere = rally->map_x == goal.x && rally->map_y == goal.y;
    if (isAimedThere && IsHostile(*rally) && rally->state != RallyState::done && isOutdated(*rally)) {
      // A rally to what its own alliance holds by now names no member as its opponent.
      const bool isForAllies = holder.alliance != 0 && holder.alliance == rally->alliance_id;
      call.Edit(*rally).opp_uid = isForAllies ? 0 : holder.uid;
      call.Edit(*rally).opp_alliance_id = holder.alliance;
    }
  }
}

/// Somebody else may have been there first, a city may have moved, and another monster or mine may have come.
/// What alliances fight for is never taken for one that the attacker has left.
bool IsGoalUnchanged(Call& call, const db::March& march) {
  const MarchRules& rules = RulesOf(march);
  const db::KingdomMap* target = ThingAt(call, EndOf(march));
  // AimAt has put the owner of the city into opp_uid, so another owner means that another city has
  // moved here.
  const bool isOtherCity =
      target && target->resource_type == tile_type::City && target->owner_id != march.opp_uid;
  // An attack on an occupied mine has the owner's uid in opp_id, not the mine's resource_id, so
  // among marches to mines only those that gather can be compared by it.
  const bool isWild =
      target && (target->resource_type == tile_type::Monster ||
                 (target->resource_type == tile_type::Mine && march.type == MarchType::gather));
  const bool isOtherOfItsKind = isWild && target->resource_id != march.opp_id;
  // owner_alliance_id is still the one from the start of the march here. A lord who has changed
  // alliances since then would otherwise attack a site in the name of the old one.
  const bool isForFormerAllies = target && rules.isHostile && !IsOnePlayers(*target) &&
                                 AllianceOfLord(call, march.uid) != march.owner_alliance_id;
  return rules.suits == nullptr ||
         (rules.suits(call, target) && !isOtherCity && !isOtherOfItsKind && !isForFormerAllies);
}

void MoveOn(Call& call, db::March& march) {
  if (march.state == MarchState::goHome) {
    return EndMarch(call, march);
  }
  const bool isArriving = march.state == MarchState::marching;
  if (isArriving && !IsGoalUnchanged(call, march)) {
    // The march hasn't done what it paid for, so the kind gives back what its start hook took,
    // before the row turns towards home.
    RunHook(RulesOf(march).refund, call, march);
    if (march.uid < NoPlayer) {
      ReportVain(call, "came_too_late", EndOf(march));
    }
    return TurnBack(call, march);
  }
  // Must follow IsGoalUnchanged, which compares with the old alliance. Marches of a rally keep
  // theirs, because it is part of the key by which their rally is found.
  if (isArriving && march.rally_id == 0) {
    march.owner_alliance_id = AllianceOfLord(call, march.uid);
  }
  // A copy, since the hook may send the march home, and its end is then the city.
  const Tile goal = EndOf(march);
  RunHook(isArriving ? RulesOf(march).arrive : RulesOf(march).endStay, call, march);
  // Comes after the hook, which may have given the place a new holder.
  AimAnew(call, goal);
  const bool isLeft = call.Find<db::March>(march.kid, march.uid, march.march_id) != nullptr;
  // A hook that wants the march to stay has moved end_time on. If it was due at 100 and the hook
  // did nothing, 100 <= 100 sends it home; after a Stay of 60 seconds it is due at 160 and
  // remains.
  if (isLeft && march.end_time <= call.Now()) {
    GoHome(call, march);
  }
}

/// Whatever has gone wrong at their goal, nobody's troops stay away for good.
void SendHomeAfterFault(Call& call, db::March& march) {
  Require(march.state != MarchState::goHome, refusal::Busy);
  IsStaying(march) ? GoHome(call, march) : TurnBack(call, march);
}

void ShareMarch(const db::March& march, Sharing& sharing) {
  sharing.With(Audience::Player(march.opp_uid));
  sharing.With(Audience::Alliance(march.owner_alliance_id));
  sharing.With(Audience::Alliance(march.opp_alliance_id));
  // A march that stays has no way left to show, so both ends are its goal.
  for (const Audience& viewers :
       ViewersAlong(IsStaying(march) ? EndOf(march) : StartOf(march), EndOf(march))) {
    sharing.With(viewers);
  }
  BringPlayer(sharing, march.uid);
  BringGoal(sharing, EndOf(march), march.opp_alliance_id, march.opp_id);
  if (march.i_beast != 0) {
    sharing.Bring<db::Beast>(march.uid, march.i_beast);
    sharing.Bring<db::BeastAltar>(march.uid);
  }
}

/// The troops of a march that stays give up its place.
void GiveUpPlace(Call& owner, db::March& march) {
  if (IsStaying(march)) {
    // The hook has to clear the place first, so that AimAnew finds the new holder or none. A march
    // that is still walking skips both, as its goal may be somebody else's.
    RunHook(RulesOf(march).leave, owner, march);
    AimAnew(owner, EndOf(march));
  }
}

/// Allies are warned of attacks on each other's cities.
void WarnNewAllies(Call& call, const Deed&) {
  if (call.Find<db::City>(call.uid) != nullptr) {
    AimAnew(call, HomeOf(call));
  }
}

/// What he has won for his alliance is no longer his, also if none of his troops are there.
void LoseSites(Call& call, const Deed&) {
  // HolderOfSite no longer names him, so attacks on his former sites must drop his uid. AimAnew
  // corrects every hostile march to the same tile at once, and the later ones then no longer
  // match.
  for (const db::March* march : call.All<db::March>(HomeOf(call).kid)) {
    if (march->opp_uid == call.uid) {
      AimAnew(call, EndOf(*march));
    }
  }
}

const OnDeed loseSites(deed::LeftAlliance, &LoseSites);
const OnDeed warnNewAllies(deed::JoinedAlliance, &WarnNewAllies);
// Walks and stays share this one due time, so whatever sets end_time decides when MoveOn comes
// next.
const OnDue<db::March> moveOn(&db::March::end_time, &MoveOn, &SendHomeAfterFault);
const Shared<db::March> marchViewers(&ShareMarch);

}  // namespace

// Making a MarchKind registers a copy of its rules, so a constant such as hunting is enough.
// RulesOf hands out references into the same vector, so every kind has to be registered before
// marches are handled.
MarchKind::MarchKind(const MarchRules& rules) {
  Kinds::All().push_back(rules);
}

const std::vector<MarchRules>& KindsOfMarches() {
  return Kinds::All();
}

Holder HolderOf(Call& call, const db::KingdomMap& thing) {
  switch (thing.resource_type) {
    case tile_type::Wonder:
      return HolderOfSite(call, call.Find<db::Wonder>(thing.kid));
    case tile_type::WonderTower:
      return HolderOfSite(call, call.Find<db::WonderTower>(thing.kid, thing.resource_id));
    case tile_type::MiniWonder:
      return HolderOfSite(call, call.Find<db::MiniWonder>(thing.kid, thing.resource_id));
    case tile_type::SuperMine:
      return HolderOfSite(call, call.Find<db::SuperMine>(thing.kid, thing.map_x, thing.map_y));
    default:
      // A thing with an owner belongs to his present alliance; one without falls back on the
      // alliance noted on the tile. Owner 7 of alliance 3 gives {7, 3}, and no owner with a tile
      // of alliance 3 gives {0, 3}.
      return {thing.owner_id, thing.owner_id != 0 ? AllianceOfLord(call, thing.owner_id) : thing.alliance_id};
  }
}

// For what alliances fight for, another member answering for the site is no new holder, so AimAnew
// keeps the scout reports.
int64_t IdOfHolder(Call& call, const db::KingdomMap& thing) {
  const Holder holder = HolderOf(call, thing);
  return IsOnePlayers(thing) ? holder.uid : holder.alliance;
}

// Type, sub-type and side must all match, so a march needs the first two set before it is asked
// about. A combination that nobody has registered gets plain default rules; those are static
// because a reference to them is returned.
const MarchRules& RulesOf(const db::March& march) {
  static const MarchRules plain{};
  const auto found = std::ranges::find_if(Kinds::All(), [&](const MarchRules& kind) {
    return kind.type == march.type && kind.subType == march.sub_type &&
           kind.isOfRebels == (march.uid > NoPlayer);
  });
  return found == Kinds::All().end() ? plain : *found;
}

void BringGoal(Sharing& sharing, const Tile& goal, int64_t alliance, int64_t building) {
  sharing.Bring<db::KingdomMap>(goal.kid, goal.x, goal.y);
  sharing.Bring<db::SuperMine>(goal.kid, goal.x, goal.y);
  sharing.Bring<db::AllianceFortress>(alliance, building);
}

double SpeedOf(Call& call, const db::March& march) {
  const MarchRules& rules = RulesOf(march);
  // A kind without a speedRate walks at the full speed of its troops and beast.
  return SpeedOf(call, march.troops, march.i_beast, rules.isAgainstMonsters) *
         (rules.speedRate ? Constant(rules.speedRate) : 1);
}

db::March& Dispatch(Call& call, const MarchOrder& order) {
  const Tile home = HomeOf(call);
  Require(IsOnMap(order.goal) && order.goal.kid == home.kid, refusal::BadArgument);
  Require(HasFreeMarch(call), "All your marches are under way.");
  db::March& march = call.Make<db::March>(home.kid, call.uid, call.NextId("march"));
  // RulesOf looks these up, so they are set before everything that depends on the kind.
  march.type = order.type;
  march.sub_type = order.subType;
  march.owner_alliance_id = AllianceOfLord(call, call.uid);
  const MarchRules& rules = RulesOf(march);
  // The speed below depends on the troops and the beast, so they have to join first.
  if (rules.hasTroops) {
    Enlist(call, march, order);
  }
  march.speed = order.speed > 0 ? order.speed : SpeedOf(call, march);
  const db::KingdomMap* target = ThingAt(call, order.goal);
  if (target != nullptr) {
    AimAt(call, march, *target);
  }
  // ThingAt may find a thing by another tile than its own. The march is sent to the thing's own
  // coordinates, because MarchesAt compares tiles exactly.
  Walk(call, march, MarchState::marching, home,
       target ? Tile{target->kid, target->map_x, target->map_y} : order.goal);
  // Runs when the march is aimed, since a hook such as SetOutHunting reads opp_id. It may still
  // refuse, and so the peace shield is broken only afterwards.
  RunHook(rules.start, call, march);
  if (rules.isHostile) {
    BreakPeaceShield(call);
  }
  Report(call, deed::Marched, static_cast<int64_t>(order.subType));
  return march;
}

// Takes the time from march.speed, which must be set by now.
void Walk(Call& call, db::March& march, MarchState state, const Tile& from, const Tile& to) {
  march.start_x = from.x;
  march.start_y = from.y;
  march.end_x = to.x;
  march.end_y = to.y;
  Stay(call, march, state, TravelTime(call, from, to, march.speed));
}

void Stay(Call& call, db::March& march, MarchState state, int64_t seconds) {
  call.Edit(march).state = state;
  march.start_time = call.Now();
  // At least one second, so that end_time lies ahead: a stay of 0 seconds begun at 100 ends at
  // 101. Otherwise MoveOn would take it for a march without a stay and send it home.
  march.end_time = call.Now() + std::max<int64_t>(1, seconds);
}

void GoHome(Call& call, const db::March& row) {
  // The call may be somebody else's, such as that of a player who drives these troops out. The
  // hooks and HomeOf need the owner's.
  Call owner = call.As(row.uid);
  db::March& march = call.Edit(row);
  // A kind with this hook doesn't walk home at all; the hook does everything that is left to do,
  // giving up the place included.
  if (const auto disperse = RulesOf(march).disperse) {
    return disperse(owner, march);
  }
  // Must precede Walk, which overwrites the state and the goal by which the place is found.
  GiveUpPlace(owner, march);
  Walk(owner, march, MarchState::goHome, PlaceOf(march, call.Now()), HomeOf(owner));
}

void TurnBack(Call& call, const db::March& march) {
  GoHome(call, march);
  // The client reads the way home from the row when it hears this.
  Announce(call, march, "march_return");
}

void SendBack(Call& call, const db::March& march) {
  Call owner = call.As(march.uid);
  // The report names the goal, so it is written before the march turns round and its end becomes
  // the city.
  ReportVain(owner, "came_too_late", EndOf(march));
  IsStaying(march) ? GoHome(call, march) : TurnBack(call, march);
}

void EndMarch(Call& call, const db::March& row) {
  Call owner = call.As(row.uid);
  db::March& march = call.Edit(row);
  // A march that has walked home gave up its place in GoHome. This is for one that is ended while
  // it still stays somewhere.
  GiveUpPlace(owner, march);
  if (RulesOf(march).hasTroops) {
    BringHomeTroops(owner, march.troops);
    BringBeastHome(owner, march.i_beast);
  }
  // Loot travels with the march and becomes the owner's only here.
  Grant(owner, march.resources + march.rewards);
  // The hook still needs the row, so it is removed last.
  RunHook(RulesOf(march).comeHome, owner, march);
  call.Remove(march);
}

void Announce(Call& call, const db::March& march, std::string_view command) {
  call.Push(Audience::Kingdom(march.kid), command, Json::Object({{"march_id", march.march_id}}));
}

Tile HomeOf(Call& call) {
  const auto& city = call.Get<db::City>(call.uid);
  return {city.kid, city.map_x, city.map_y};
}

std::vector<const db::March*> OwnMarches(Call& call) {
  return call.All<db::March>(HomeOf(call).kid, call.uid);
}

/// A rally's attack takes no slot.
bool HasFreeMarch(Call& call) {
  // Marches on their way home count too, as their rows last until EndMarch. With a limit of 3, a
  // third march may leave while 2 are out, but no fourth.
  const auto taken = std::ranges::count_if(
      OwnMarches(call), [](const db::March* march) { return march->type != MarchType::rally_attack; });
  return taken < BoostedDown(call, "calc_march_limit");
}

std::vector<const db::March*> MarchesAt(Call& call, const Tile& tile) {
  auto marches = call.All<db::March>(tile.kid);
  std::erase_if(marches, [&](const db::March* march) {
    // The end of a march going home is its city, which it would otherwise seem to be aimed at.
    // Those that approach the tile and those that stay there both remain.
    return march->end_x != tile.x || march->end_y != tile.y || march->state == MarchState::goHome;
  });
  return marches;
}

bool AreOthersComing(Call& call, const Tile& tile) {
  return std::ranges::any_of(MarchesAt(call, tile), [&](const db::March* march) {
    // Anybody else's march counts, friendly or not.
    return march->uid != call.uid && march->state == MarchState::marching;
  });
}

std::vector<const db::KingdomMap*> GoalsAround(Call& call, const Tile& middle, int64_t reach) {
  auto things = ThingsAround(call, middle, reach);
  const auto marches = OwnMarches(call);
  std::erase_if(things, [&](const db::KingdomMap* thing) {
    // What the player's own troops already head for or hold is no new goal. Scouts don't use it
    // up, and a GveCamp remains in the list in any case.
    return thing->resource_type != tile_type::GveCamp &&
           std::ranges::any_of(marches, [thing](const db::March* march) {
             return march->type != MarchType::scout && march->state != MarchState::goHome &&
                    march->end_x == thing->map_x && march->end_y == thing->map_y;
           });
  });
  return things;
}

std::vector<const db::March*> PartsOf(Call& call, const db::March& march) {
  if (march.type != MarchType::rally_attack) {
    return {&march};
  }
  auto parts = call.All<db::March>(march.kid);
  // The rally_attack itself isn't among the parts; its troops are those of the joined marches of
  // type rally.
  std::erase_if(parts, [&](const db::March* part) {
    return part->rally_id != march.rally_id || part->type != MarchType::rally;
  });
  // Puts the part of the lord whose march this is first and keeps the order of the others: with 7
  // leading, 4, 7, 9 become 7, 4, 9.
  std::ranges::stable_partition(parts, [&](const db::March* part) { return part->uid == march.uid; });
  return parts;
}

const db::March* MarchOn(Call& call, const db::KingdomMap& thing) {
  return call.Find<db::March>(thing.kid, thing.owner_id, thing.march_id);
}

int64_t LoadOf(Call& call, const db::March& march) {
  int64_t load = 0;
  for (const auto& [unit, count] : march.troops) {
    load += Row<table::UnitStats>(unit).Load * count;
  }
  // The boost applies to the sum, so a fraction is cut off just once: 100 units of load 5 and 10
  // of load 20 make 700 before it.
  return static_cast<int64_t>(
      Boosted(call, "calc_army_load", static_cast<double>(load), BenefitsOfBeast(call, march.i_beast)));
}

// A player is not his own ally, and two players without an alliance aren't allies either.
bool IsAlly(Call& call, int64_t other) {
  const int64_t alliance = AllianceOfLord(call, call.uid);
  return other != call.uid && alliance != 0 && alliance == AllianceOfLord(call, other);
}

bool IsCityOfAlly(Call& call, const db::KingdomMap* thing) {
  return thing && thing->resource_type == tile_type::City && IsAlly(call, thing->owner_id);
}

}  // namespace server
