/*
 * Runs rallies from the call to the return of the troops. CallRally and JoinRally send out one
 * march for each member, which gathers at the leader's home and is entered in the rally's
 * slots_info. When the time is over and nobody is still walking, SetOut makes a single attack
 * march with the sum of all troops, and the members' marches wait. The registered march kinds then
 * lead it through AttackTarget, Disperse and EndAttack. What may be attacked, and how it is
 * fought, comes from the RallyRules that other features register through RallyTarget.
 */
#include "server/features/military/rallies.h"

#include <algorithm>
#include <array>

#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/benefits.h"
#include "server/features/inventory/items.h"
#include "server/features/login/players.h"
#include "server/features/march/combat.h"
#include "server/features/march/peace_shield.h"
#include "server/features/march/reports.h"
#include "server/features/march/travel.h"
#include "server/features/military/troops.h"
#include "server/op/rally.h"

namespace server {
namespace {

using Targets = Registry<RallyTarget, RallyRules>;

// The first registered rules that have this type and suit the target win. Null means that this
// leader can't rally against it.
const RallyRules* RulesFor(Call& leader, int64_t type, const db::KingdomMap& target) {
  const auto found = std::ranges::find_if(Targets::All(), [&](const RallyRules& rules) {
    return rules.type == type && rules.suits(leader, target);
  });
  return found == Targets::All().end() ? nullptr : &*found;
}

/// The kinds of march that go with a type of rally.
struct RallyMarches {
  MarchSubType gathering;
  MarchSubType attack;
};
// A rally's type is the index into this table, so its order has to follow the numbers in
// rally_type. Rallies against players use the same subtype twice; there only the march type tells
// gathering from attack.
constexpr std::array<RallyMarches, 4> MarchesByType{{
    {MarchSubType::rally, MarchSubType::rally},
    {MarchSubType::gve_rally, MarchSubType::gve_rally_attack},
    {MarchSubType::alliance_boss_rally, MarchSubType::alliance_boss_rally_attack},
    {MarchSubType::wonder_monster_rally, MarchSubType::wonder_monster_attack},
}};

// A march knows its rally's id but not the alliance that is part of the row's key, hence the
// search through the kingdom. Null if the march has no rally or the rally has been removed.
const db::Rally* RallyOf(Call& call, const db::March& march) {
  const auto rallies = call.All<db::Rally>(march.kid);
  const auto found = std::ranges::find(rallies, march.rally_id, &db::Rally::rally_id);
  return found == rallies.end() ? nullptr : *found;
}

/// Null when the target is gone, or was beaten by others, or the leader has left the alliance that he called.
/// Players in the place of monsters, or the other way round, are another target, too.
const RallyRules* RulesFor(Call& call, const db::Rally& rally) {
  // The rules are judged for the leader, whoever's action led here.
  Call leader = call.As(rally.uid);
  if (AllianceOf(leader) != rally.alliance_id) {
    return nullptr;
  }
  const db::KingdomMap* target = ThingAt(call, {rally.kid, rally.map_x, rally.map_y});
  // A city on the right tile isn't enough: if its lord moved away and another one settled there,
  // the rally has lost its target.
  const bool isOtherCity =
      target && target->resource_type == tile_type::City && target->owner_id != rally.opp_uid;
  const RallyRules* rules = target && !isOtherCity ? RulesFor(leader, rally.type, *target) : nullptr;
  const bool isOther =
      rules && (rules->isHostile != IsHostile(rally) || (rules->isOver && rules->isOver(leader, rally)));
  return isOther ? nullptr : rules;
}

// Both states are before the attack: in wait_attack the time is over, but some members are still
// walking.
bool IsGathering(const db::Rally& rally) {
  return rally.state == RallyState::rallying || rally.state == RallyState::wait_attack;
}

// Goes through all rules of this type without asking whether they suit, because the target by
// which they were chosen may be gone by now.
void Release(Call& call, const db::Rally& rally, int64_t uid) {
  Call member = call.As(uid);
  for (const RallyRules& rules : Targets::All()) {
    if (rules.type == rally.type && rules.release != nullptr) {
      rules.release(member, rally);
    }
  }
}

// Has to run before Disband, which removes the rally from which the members are read.
void TellInVain(Call& call, const db::Rally& rally) {
  for (const db::March* march : MarchesOf(call, rally)) {
    Call member = call.As(march->uid);
    ReportVain(member, "rally_in_vain", {rally.kid, rally.map_x, rally.map_y});
  }
}

/// Its leader knows.
void TellMembersInVain(Call& call, const db::Rally& rally) {
  for (const db::March* march : MarchesOf(call, rally)) {
    if (Call member = call.As(march->uid); member.uid != rally.uid) {
      ReportVain(member, "rally_in_vain", {rally.kid, rally.map_x, rally.map_y});
    }
  }
}

void Disband(Call& call, const db::Rally& rally) {
  // The members are fetched first, as the loop below still needs them when the rally is gone.
  // Release needs the rally, so it comes before the removal.
  const auto members = MarchesOf(call, rally);
  for (const db::March* march : members) {
    Release(call, rally, march->uid);
  }
  call.Remove(rally);
  for (const db::March* march : members) {
    // Those still walking turn round where they are, while those who had arrived set out for home
    // from their place.
    call.Edit(*march).rally_id = 0;
    if (march->state == MarchState::marching) {
      TurnBack(call, *march);
    } else {
      GoHome(call, *march);
    }
  }
}

void AddToRally(Call& member, db::Rally& rally, db::March& march) {
  // Rules are looked up for the member who joins, not for the leader, so a target that suits the
  // leader can still be refused to him.
  const RallyRules* rules =
      RulesFor(member, rally.type, *ThingAt(member, {rally.kid, rally.map_x, rally.map_y}));
  Require(rules != nullptr, "Your troops can't do that there.");
  if (rules->enlist != nullptr) {
    rules->enlist(member, rally);
  }
  // Joining is already a hostile act: the shield falls now, not when the attack sets out. MustAsk
  // has warned him before.
  if (rules->isHostile) {
    BreakPeaceShield(member);
  }
  // March and rally point at each other. RallyOf relies on the first link and MarchesOf on the
  // second, so both have to be set and undone together. The key is the uid, so a member has one
  // march in a rally.
  march.rally_id = rally.rally_id;
  rally.slots_info[member.uid] = march.march_id;
}

/// The members' marches stay where they are while one march fights for them all. They name its goal to their
/// owners.
void SetOut(Call& call, db::Rally& rally) {
  Call leader = call.As(rally.uid);
  // The attack belongs to the leader and gets a number of its own, beside his gathering march.
  db::March& attack = call.Make<db::March>(rally.kid, leader.uid, call.NextId("march"));
  attack.type = MarchType::rally_attack;
  attack.sub_type = MarchesByType.at(static_cast<size_t>(rally.type)).attack;
  attack.rally_id = rally.rally_id;
  attack.owner_alliance_id = rally.alliance_id;
  attack.opp_uid = rally.opp_uid;
  // The target is named by its resource id if it has one, otherwise by the uid of its owner.
  attack.opp_id = rally.opp_resource_id != 0 ? rally.opp_resource_id : rally.opp_uid;
  attack.opp_alliance_id = rally.opp_alliance_id;
  attack.opp_resource_type = rally.opp_resource_type;
  for (const db::March* march : MarchesOf(call, rally)) {
    attack.troops += march->troops;
    // Only the leader's beast goes with the attack, wherever he comes in the order of members.
    attack.i_beast = march->uid == rally.uid ? march->i_beast : attack.i_beast;
    db::March& member = call.Edit(*march);
    member.end_x = rally.map_x;
    member.end_y = rally.map_y;
    Stay(call, member, MarchState::rally_attacking);
  }
  attack.start_troops = attack.troops;
  // Speed depends on the troops and the beast, so it can't be set before the loop has added them
  // up.
  attack.speed = SpeedOf(leader, attack);
  Walk(leader, attack, MarchState::marching, HomeOf(leader), {rally.kid, rally.map_x, rally.map_y});
  rally.state = RallyState::marching;
  // Recalling the attack and showing it to viewers both find it by this id.
  rally.march_id = attack.march_id;
}

/// The time to gather is over. Those who are still on their way are waited for.
void SetOutIfComplete(Call& call, db::Rally& rally) {
  // The target is checked once more at departure, as it may have vanished or changed hands while
  // the troops gathered.
  if (RulesFor(call, rally) == nullptr) {
    TellInVain(call, rally);
    return Disband(call, rally);
  }
  // With three members of whom one is still walking, the rally goes to wait_attack. It is no
  // longer due by time then, so JoinTheOthers and LeaveRally have to call this again when that
  // member arrives or drops out.
  const bool isComplete = std::ranges::none_of(
      MarchesOf(call, rally), [](const db::March* march) { return march->state == MarchState::marching; });
  if (isComplete) {
    SetOut(call, rally);
  } else {
    rally.state = RallyState::wait_attack;
  }
}

/// Whoever goes home before the attack is no longer a member, and isn't waited for. Without its leader there
/// is no rally.
void LeaveRally(Call& call, db::March& march) {
  // Once the rally has set out, this does nothing: the attack fights with the troops that it took
  // along.
  const db::Rally* rally = RallyOf(call, march);
  if (rally == nullptr || !IsGathering(*rally)) {
    return;
  }
  // The leaver is taken out of the rally first, so that neither Disband nor SetOut touches his
  // march. Sending it home is left to the caller.
  march.rally_id = 0;
  call.Edit(*rally).slots_info.erase(march.uid);
  Release(call, *rally, march.uid);
  if (rally->uid == march.uid) {
    TellMembersInVain(call, *rally);
    // The leader's own entry is already gone here, so this sends only the others home.
    Disband(call, *rally);
  } else if (rally->state == RallyState::wait_attack) {
    // He may have been the last one on his way, in which case the others set out at once.
    SetOutIfComplete(call, call.Edit(*rally));
  }
}

void JoinTheOthers(Call& call, db::March& march) {
  const db::Rally* rally = RallyOf(call, march);
  if (rally == nullptr) {
    return;
  }
  // The march must stop counting as marching before the check, or the last one to arrive would
  // keep the rally waiting for himself.
  Stay(call, march, MarchState::rallying);
  if (rally->state == RallyState::wait_attack) {
    SetOutIfComplete(call, call.Edit(*rally));
  }
}

/// Turns the whole attack round before it has fought.
void CallBack(Call& call, const db::Rally& rally, const db::March& attack) {
  // The rally and its slots_info stay, so the members can still be found from the attack while it
  // is on its way back.
  for (const db::March* march : MarchesOf(call, rally)) {
    Release(call, rally, march->uid);
  }
  TurnBack(call, attack);
}

/// Nobody fights for an alliance that he has left since the rally set out. He still sees how it ends.
void SendLeaversHome(Call& call, const db::Rally& rally, db::March& attack) {
  // The leader is never among the leavers here: had he left, RulesFor would have returned null and
  // AttackTarget would have called the attack back.
  for (const db::March* part : MarchesOf(call, rally)) {
    if (Call member = call.As(part->uid); AllianceOf(member) != rally.alliance_id) {
      Release(call, rally, part->uid);
      // His troops are taken out of the sum before the fight, or they would fight and walk home at
      // the same time. His entry in slots_info remains, and through it rallyViewers still shows
      // him the rally.
      attack.troops -= part->troops;
      call.Edit(*part).rally_id = 0;
      GoHome(call, *part);
    }
  }
}

void AttackTarget(Call& call, db::March& attack) {
  const db::Rally* rally = RallyOf(call, attack);
  if (rally == nullptr) {
    return TurnBack(call, attack);
  }
  // Taken before the fight, since that may change the attack's row.
  const Tile place = EndOf(attack);
  if (const RallyRules* rules = RulesFor(call, *rally)) {
    SendLeaversHome(call, *rally, attack);
    rules->fight(call, attack);
    // The fight may have removed the target or changed its holder, so other rallies that still
    // gather against this place are checked. This one is marching and therefore not among them.
    return CallOffRallies(call, place);
  }
  TellInVain(call, *rally);
  CallBack(call, *rally, attack);
}

/// Sends each member home from where the attack is now, with his share of its resources. The attack's own row
/// stays as long as clients show the fight.
void Disperse(Call& call, db::March& attack) {
  // A second call would find the resources already shared out and would only send the members home
  // again.
  if (attack.state == MarchState::done) {
    return;
  }
  // The attack may have been turned round on its way, so this needn't be the target's tile.
  const Tile place = PlaceOf(attack, call.Now());
  Amounts spoils = std::exchange(attack.resources, {});
  int64_t troops = Sum(attack.troops);
  for (const db::March* part : PartsOf(call, attack)) {
    db::March& member = call.Edit(*part);
    const int64_t strength = Sum(member.troops);
    // Each share is taken from what is left, by the troops that are left. With members of 30 and
    // 10 troops and 80 wood, the first gets the share for 30 of 40, and the second that for 10 of
    // 10, so rounding leaves nothing over.
    const Amounts share = ShareOf(spoils, strength, troops);
    spoils -= share;
    troops -= strength;
    member.resources += share;
    // The members' marches had the target as their end, so it is moved to where they now start for
    // home.
    member.end_x = place.x;
    member.end_y = place.y;
    GoHome(call, member);
  }
  // The attack stays for FightSeconds, after which EndAttack removes it. The state done keeps the
  // rally off the radar until then.
  Stay(call, attack, MarchState::done, FightSeconds);
  if (const db::Rally* rally = RallyOf(call, attack)) {
    call.Edit(*rally).state = RallyState::done;
  }
}

void EndAttack(Call& call, db::March& attack) {
  // The rally goes first, as it can only be found through the attack's rally_id.
  if (const db::Rally* rally = RallyOf(call, attack)) {
    call.Remove(*rally);
  }
  EndMarch(call, attack);
}

// Null means that no special rate applies to this type.
const char* SpeedRateOf(int64_t type) {
  return type == rally_type::KingdomWar ? "kingdom_pve_army_speed_rate" : nullptr;
}

MarchKind Gathering(int64_t type) {
  return MarchKind({.type = MarchType::rally,
                    .subType = MarchesByType.at(static_cast<size_t>(type)).gathering,
                    .arrive = &JoinTheOthers,
                    .leave = &LeaveRally,
                    .isAgainstMonsters = type != rally_type::Pvp,
                    .speedRate = SpeedRateOf(type)});
}

// The troops in this march are a sum of those in the members' own marches, which exist at the same
// time. With hasTroops false they aren't counted twice.
MarchKind Attacking(int64_t type) {
  return MarchKind({.type = MarchType::rally_attack,
                    .subType = MarchesByType.at(static_cast<size_t>(type)).attack,
                    .arrive = &AttackTarget,
                    .endStay = &EndAttack,
                    .disperse = &Disperse,
                    .isAgainstMonsters = type != rally_type::Pvp,
                    .hasTroops = false,
                    .speedRate = SpeedRateOf(type)});
}

// A type needs both kinds, one for the way to the leader and one for the attack. A new type also
// needs its entry in MarchesByType.
const MarchKind rallyMarches[] = {Gathering(rally_type::Pvp),          Attacking(rally_type::Pvp),
                                  Gathering(rally_type::Gve),          Attacking(rally_type::Gve),
                                  Gathering(rally_type::AllianceBoss), Attacking(rally_type::AllianceBoss),
                                  Gathering(rally_type::KingdomWar),   Attacking(rally_type::KingdomWar)};

// Only a rally in the state rallying falls due. SetOutIfComplete changes that state or removes the
// rally, so it runs once by time.
const OnDue<db::Rally> setOut(
    [](const db::Rally& rally) { return rally.state == RallyState::rallying ? rally.time_end : Never; },
    &SetOutIfComplete, [](Call& call, db::Rally& rally) { Disband(call, rally); });

/// The target's alliance sees a rally with all its members, as the leader's does. So does whoever has left
/// that alliance while his troops are on the way.
const Shared<db::Rally> rallyViewers([](const db::Rally& rally, Sharing& sharing) {
  sharing.With(Audience::Player(rally.opp_uid));
  sharing.With(Audience::Alliance(rally.opp_alliance_id));
  BringPlayer(sharing, rally.uid);
  BringPlayer(sharing, rally.opp_uid);
  BringGoal(sharing, {rally.kid, rally.map_x, rally.map_y}, rally.opp_alliance_id, rally.fortress_id);
  // The attack is brought separately from the members' marches because it isn't in slots_info.
  sharing.Bring<db::March>(rally.kid, rally.uid, rally.march_id);
  for (const auto& [uid, march] : rally.slots_info) {
    sharing.With(Audience::Player(uid));
    BringPlayer(sharing, uid);
    sharing.Bring<db::March>(rally.kid, uid, march);
  }
});

void LeaveRalliesWithAlliance(Call& call, const Deed&) {
  for (const db::March* march : OwnMarches(call)) {
    const db::Rally* rally = march->type == MarchType::rally ? RallyOf(call, *march) : nullptr;
    // Attacks under way are left alone here: SendLeaversHome takes the leaver's troops out when
    // they arrive.
    if (rally != nullptr && IsGathering(*rally)) {
      // LeaveRally has to come first, while the march still names its rally. If he leads it, this
      // also breaks it up for everyone else.
      LeaveRally(call, call.Edit(*march));
      GoHome(call, *march);
    }
  }
}

const OnDeed leaveRallies(deed::LeftAlliance, &LeaveRalliesWithAlliance);

/// The leader turns the whole attack round.
const OnItemUse recallRally("rally_recall", [](Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  const db::Rally& rally = RallyNumbered(call, use.in.rally_id);
  Require(rally.uid == call.uid, refusal::NotAllowed);
  // While a rally still gathers there is no attack march to turn round; CancelRally is for that.
  Require(rally.state == RallyState::marching, "This rally isn't on its way.");
  CallBack(call, rally, call.Get<db::March>(rally.kid, rally.uid, rally.march_id));
});

void RequireWaitingTime(int64_t seconds) {
  bool isOffered = false;
  for (const char* option :
       {"rally_time_seconds_1", "rally_time_seconds_2", "rally_time_seconds_3", "rally_time_seconds_4"}) {
    // The seconds must equal one of the four configured times exactly; a value between two of them
    // is refused.
    isOffered |= WholeConstant(option) == seconds;
  }
  Require(isOffered, refusal::BadArgument);
}

/// Whether the player has to be asked before his troops leave.
bool MustAsk(Call& call, const RallyRules& rules, const Tile& target, bool isConfirmed, bool isLeader) {
  if (isConfirmed) {
    return false;
  }
  // The question goes into the answer, and the caller stops before it has changed anything. If
  // both reasons apply, only the shield is mentioned, and a repeated request with the confirmation
  // skips both.
  if (rules.isHostile && HasPeaceShield(call, call.uid)) {
    call.payload.Set("break_shield", 1);
    return true;
  }
  if (isLeader && rules.isContested && AreOthersComing(call, target)) {
    call.payload.Set("confirm", true);
    return true;
  }
  return false;
}

void TellAlliance(Call& call, const db::Rally& rally, const RallyRules& rules) {
  Json notice =
      Json::Object({{"kid", rally.kid}, {"alliance_id", rally.alliance_id}, {"rally_id", rally.rally_id}});
  std::string command = "rally_start";
  // The trade hub is a Gve target, too, so it has to be tested before the general case. Without a
  // name, a boss or a player as target, the plain rally_start goes out with no word on the target.
  if (rally.type == rally_type::Gve && rally.opp_resource_type == tile_type::TradeHub) {
    command = "trade_rally_start";
    notice.Set("i_trade_post", rally.opp_resource_id);
  } else if (rally.type == rally_type::Gve) {
    command = "gve_rally_start";
    notice.Set("i_boss", rally.i_boss);
  } else if (rules.nameOfTarget != nullptr) {
    command = "map_building_rally_start";
    notice.Set("key", "chat_rally_launched_message");
    notice.Set("param", Json::Array({rules.nameOfTarget(call, rally)}));
  } else if (const auto* target = call.Find<db::UserInfo>(rally.opp_uid)) {
    notice.Set("target_user", target->name);
  }
  PostNotice(call, call.Get<db::Alliance>(rally.alliance_id).chat_channel, command, notice);
}

int64_t TroopsIn(Call& call, const db::Rally& rally) {
  int64_t troops = 0;
  for (const db::March* march : MarchesOf(call, rally)) {
    troops += Sum(march->troops);
  }
  return troops;
}

}  // namespace

// RulesFor takes the first rules that suit and hands out pointers into this list, so targets have
// to be registered before rallies are handled.
RallyTarget::RallyTarget(const RallyRules& rules) {
  Targets::All().push_back(rules);
}

void CallOffRallies(Call& call, const Tile& place) {
  for (const db::Rally* rally : call.All<db::Rally>(place.kid)) {
    // RulesFor decides whether the target still stands, so this can be called after any change at
    // a place: rallies that still have their target go on.
    if (rally->map_x == place.x && rally->map_y == place.y && IsGathering(*rally) &&
        RulesFor(call, *rally) == nullptr) {
      TellInVain(call, *rally);
      Disband(call, *rally);
    }
  }
}

// Covers only rallies that he leads and that haven't set out. The members get a report, he
// doesn't.
void GiveUpRallies(Call& leader) {
  for (const db::Rally* rally : leader.All<db::Rally>(HomeOf(leader).kid)) {
    if (rally->uid == leader.uid && IsGathering(*rally)) {
      TellMembersInVain(leader, *rally);
      Disband(leader, *rally);
    }
  }
}

// Looks in the caller's home kingdom and takes rallies of any alliance. Whether he may see or
// change the rally is for the caller to check.
const db::Rally& RallyNumbered(Call& call, int64_t rallyId) {
  const auto rallies = call.All<db::Rally>(HomeOf(call).kid);
  const auto found = std::ranges::find(rallies, rallyId, &db::Rally::rally_id);
  Require(found != rallies.end(), "This rally is over.");
  return **found;
}

std::vector<const db::March*> MarchesOf(Call& call, const db::Rally& rally) {
  std::vector<const db::March*> marches;
  for (const auto& [uid, id] : rally.slots_info) {
    // An entry whose march no longer exists is skipped, so the result can be shorter than
    // slots_info.
    if (const auto* march = call.Find<db::March>(rally.kid, uid, id)) {
      marches.push_back(march);
    }
  }
  return marches;
}

int64_t RallyCapacity(Call& call, const db::Rally& rally) {
  Call leader = call.As(rally.uid);
  const auto* march = call.Find<db::March>(rally.kid, rally.uid, rally.slots_info.Get(rally.uid));
  // The hall adds its level times the constant: level 5 with a constant of 1000 makes room for
  // 5000 more. Without a hall only the leader's march capacity counts.
  const db::CityTile* hall = BestBuilding(leader, "war_rally");
  return MarchCapacity(leader, march ? march->i_beast : 0) +
         (hall ? hall->level * WholeConstant("rally_troops_per_level") : 0);
}

// Read from the row alone, without the target, so it tells what the rally was called for even if
// something else stands there now. RulesFor compares it with the rules of today.
bool IsHostile(const db::Rally& rally) {
  return rally.type == rally_type::Pvp && rally.is_for_free_mine == 0;
}

/// The row of a rally that gathers from now on.
db::Rally& MakeRally(Call& call, const RallyOrder& order, int64_t alliance, const db::KingdomMap& target,
                     bool isHostile) {
  db::Rally& rally = call.Make<db::Rally>(target.kid, alliance, call.NextId("rally"));
  rally.uid = call.uid;
  rally.type = order.type;
  rally.time_start = rally.ctime = call.Now();
  rally.time_end = call.Now() + order.seconds;
  // The holder is noted at this moment. If a city has another owner later, RulesFor sees the
  // difference.
  const Holder holder = HolderOf(call, target);
  rally.opp_uid = holder.uid;
  rally.opp_alliance_id = holder.alliance;
  rally.opp_resource_type = target.resource_type;
  rally.opp_resource_id = target.resource_id;
  rally.map_x = target.map_x;
  rally.map_y = target.map_y;
  rally.boss_index = order.bossIndex;
  // Marks a rally of the type Pvp whose target isn't hostile, so that IsHostile later gives the
  // same answer as the rules did at the start.
  rally.is_for_free_mine = rally.type == rally_type::Pvp && !isHostile;
  // The leader takes a slot himself, so there is at least one.
  rally.slots_num = std::max<int64_t>(1, BoostedDown(call, "calc_rally_slot"));
  return rally;
}

void CallRally(Call& call, const RallyOrder& order) {
  const int64_t alliance = RequireTitle(call, title::Vassal).alliance_id;
  Require(BestBuilding(call, "war_rally") != nullptr, "You need a hall of war to call a rally.");
  RequireWaitingTime(order.seconds);
  Require(IsOnMap(order.target), refusal::BadArgument);
  const db::KingdomMap* target = ThingAt(call, order.target);
  const RallyRules* rules = target ? RulesFor(call, order.type, *target) : nullptr;
  Require(rules != nullptr, "Your troops can't do that there.");
  // The client believed that it was sending troops against monsters, but the place belongs to
  // players now. Going on would start a fight that he didn't choose.
  Require(!order.isAgainstMonsters || !rules->isHostile, ReasonToStay(target->resource_type));
  // Other members of the alliance may lead rallies against the same target; just a second one by
  // the same leader is refused.
  for (const db::Rally* rally : call.All<db::Rally>(target->kid, alliance)) {
    const bool isThere = rally->map_x == target->map_x && rally->map_y == target->map_y;
    Require(!isThere || rally->uid != call.uid, "You already lead a rally against this target.");
  }
  // Asked before the rally is made, so that an open question leaves neither a rally nor a march
  // behind.
  if (MustAsk(call, *rules, order.target, order.isConfirmed, true)) {
    return;
  }

  db::Rally& rally = MakeRally(call, order, alliance, *target, rules->isHostile);
  if (rules->start != nullptr) {
    rules->start(call, rally);
  }
  // Comes after start, which gets the rally for editing and may fill in i_boss. An order with boss
  // 0 names none and accepts whatever is there.
  Require(order.boss == 0 || order.boss == rally.i_boss, ReasonToStay(tile_type::Monster));
  db::March& march = Dispatch(call, {.type = MarchType::rally,
                                     .subType = MarchesByType.at(static_cast<size_t>(order.type)).gathering,
                                     .goal = HomeOf(call),
                                     .troops = order.troops,
                                     .beast = order.beast});
  // The leader's troops are already at the meeting place, so they go straight to rallying without
  // a walk. Otherwise the rally would wait for them.
  Stay(call, march, MarchState::rallying);
  AddToRally(call, rally, march);
  TellAlliance(call, rally, *rules);
  Report(call, deed::CalledRally, rally.rally_id);
}

/// Clients call a rally against the throne's monsters as they do one against players. Those that have seen a
/// city name its lord: while they chose their troops, another one may have come to the same place.
OPERATION(Rally, StartRally) {
  const Tile goal{HomeOf(call).kid, in.x, in.y};
  const db::KingdomMap* target = IsOnMap(goal) ? ThingAt(call, goal) : nullptr;
  const bool isSeenLords =
      target && target->resource_type == tile_type::City && target->owner_id == in.opp_uid;
  // An opp_uid of 0 means that the client named no lord, and then nothing is compared.
  Require(in.opp_uid == 0 || isSeenLords, ReasonToStay(tile_type::City));
  // If the rules for KingdomWar suit what stands there, they take precedence; everything else is
  // tried as a rally against players.
  const bool isAgainstGuardian = target && RulesFor(call, rally_type::KingdomWar, *target) != nullptr;
  CallRally(call, {.type = isAgainstGuardian ? rally_type::KingdomWar : rally_type::Pvp,
                   .target = goal,
                   .seconds = in.rally_time,
                   .troops = in.troops,
                   .beast = in.i_beast,
                   .isAgainstMonsters = in.against_monsters,
                   .isConfirmed = in.confirm});
}

OPERATION(Rally, StartGveRally) {
  CallRally(call, {.type = rally_type::Gve,
                   .target = {HomeOf(call).kid, in.x, in.y},
                   .seconds = in.rally_time,
                   .troops = in.troops,
                   .beast = in.i_beast,
                   .bossIndex = in.boss_index,
                   .boss = in.i_boss,
                   .isConfirmed = in.confirm});
}

OPERATION(Rally, StartAllianceBossRally) {
  CallRally(call, {.type = rally_type::AllianceBoss,
                   .target = {HomeOf(call).kid, in.x, in.y},
                   .seconds = in.rally_time,
                   .troops = in.troops,
                   .beast = in.i_beast});
}

OPERATION(Rally, JoinRally) {
  const db::Rally& rally = RallyNumbered(call, in.rally_id);
  Require(rally.alliance_id == AllianceOf(call), refusal::NotInAlliance);
  // In wait_attack it is too late to join, although the attack hasn't left yet: otherwise
  // newcomers could put it off again and again.
  Require(rally.state == RallyState::rallying, "This rally has already set out.");
  Require(!rally.slots_info.contains(call.uid), refusal::AlreadyDone);
  // The leader is in slots_info as well, so 5 slots mean room for him and four others.
  Require(std::ssize(rally.slots_info) < rally.slots_num, "This rally is full.");
  const RallyRules* rules = RulesFor(call, rally);
  Require(rules != nullptr, "Your troops can't do that there.");
  if (MustAsk(call, *rules, {rally.kid, rally.map_x, rally.map_y}, in.confirm, false)) {
    return;
  }
  Call leader = call.As(rally.uid);
  db::March& march = Dispatch(call, {.type = MarchType::rally,
                                     .subType = MarchesByType.at(static_cast<size_t>(rally.type)).gathering,
                                     .goal = HomeOf(leader),
                                     .troops = in.troops,
                                     .beast = in.i_beast});
  AddToRally(call, call.Edit(rally), march);
  // Counted after AddToRally, so the sum includes the new march, as well as those still on their
  // way. Reaching the capacity exactly is allowed.
  Require(TroopsIn(call, rally) <= RallyCapacity(call, rally), "The rally has no room for so many troops.");
}

OPERATION(Rally, Repatriate) {
  const db::Rally& rally = RallyNumbered(call, in.rally_id);
  // The leader can't send himself away; to give up the whole rally there is CancelRally.
  Require(rally.uid == call.uid && in.cancel_uid != call.uid, refusal::NotAllowed);
  Require(IsGathering(rally), "This rally has already set out.");
  Require(rally.slots_info.contains(in.cancel_uid), "These troops are no longer there.");
  // The march is fetched first because LeaveRally erases the entry that holds its id. If it was
  // the last one the rally waited for, the others set out at once.
  const auto& march = call.Get<db::March>(rally.kid, in.cancel_uid, rally.slots_info.Get(in.cancel_uid));
  LeaveRally(call, call.Edit(march));
  SendBack(call, march);
}

OPERATION(Rally, CancelRally) {
  const db::Rally& rally = RallyNumbered(call, in.rally_id);
  Require(rally.uid == call.uid, refusal::NotAllowed);
  Require(IsGathering(rally), "This rally has already set out.");
  // The reports come first, since Disband removes the rally through which the members are found.
  TellMembersInVain(call, rally);
  Disband(call, rally);
}

}  // namespace server
