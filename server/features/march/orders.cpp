// What players tell their marches: start, turn round, hurry.
#include <algorithm>

#include "server/db/alliance_roster.h"
#include "server/db/user_info.h"
#include "server/features/inventory/items.h"
#include "server/features/march/marches.h"
#include "server/features/march/peace_shield.h"
#include "server/features/march/travel.h"
#include "server/op/alliance_building.h"
#include "server/op/city.h"
#include "server/op/map.h"
#include "server/op/march.h"

namespace server {
namespace {

/// The client shows no text for it, and offers the march in the payload.
constexpr Refusal TargetChanged(1500051, "the target has changed");

std::string_view NameOfType(MarchType type) {
  static constexpr std::string_view names[] = {
      "dig",          "attack", "scout",     "encamp", "gather",         "rally",
      "rally_attack", "trade",  "reinforce", "build",  "alliance_trade", "wonder_monster_attack"};
  return names[static_cast<size_t>(type)];
}

const MarchRules* KindThatSuits(Call& call, std::string_view type, const db::KingdomMap* target) {
  const auto found = std::ranges::find_if(KindsOfMarches(), [&](const MarchRules& kind) {
    return kind.suits != nullptr && NameOfType(kind.type) == type && kind.suits(call, target);
  });
  return found == KindsOfMarches().end() ? nullptr : &*found;
}

constexpr int64_t BareGround = 0;

/// Open ground stays what it is when somebody pitches his camp there. The war list calls an alliance's towers
/// fortresses, too.
int64_t GroundOf(int64_t tileType) {
  return tileType < tile_type::City || tileType == tile_type::Camp ? BareGround
         : tileType == tile_type::AllianceTower                    ? tile_type::AllianceFortress
                                                                   : tileType;
}

/// Whether this is another city, monster or mine than the one that the player has seen. He is asked about
/// another lord at a mine or in a camp.
bool IsOtherOfItsKind(const db::KingdomMap& target, const auto& order) {
  const bool isCity = target.resource_type == tile_type::City;
  const bool isWild = target.resource_type == tile_type::Monster || order.type == "gather";
  return order.opp_id != 0 && (isCity || isWild) &&
         order.opp_id != (isCity ? target.owner_id : target.resource_id);
}

/// While the player chose his troops, his goal may have gone. Whatever is there now is none of his: a hunter
/// attacks no lord. Orders that don't name a kind of goal mean whatever is there.
void RequireGoalAsSeen(Call& call, const auto& order, const Tile& goal) {
  const db::KingdomMap* target = IsOnMap(goal) ? ThingAt(call, goal) : nullptr;
  const int64_t type = target ? target->resource_type : BareGround;
  const bool isKnown = order.tile_type != 0 || order.type == "encamp";
  const bool isOther =
      GroundOf(order.tile_type) != GroundOf(type) || (target && IsOtherOfItsKind(*target, order));
  if (isKnown && isOther) {
    Refuse(ReasonToStay(order.tile_type));
  }
}

bool IsHeldByOther(const op::MarchStartMarch& attack, const db::KingdomMap* target) {
  const bool isHeld =
      target && (target->resource_type == tile_type::Mine || target->resource_type == tile_type::Camp);
  return isHeld && attack.opp_id != 0 && attack.opp_id != target->owner_id;
}

/// A mine or a piece of ground may have been taken or left meanwhile.
void OfferOtherMarch(Call& call, op::MarchStartMarch order, const Tile& goal) {
  static constexpr std::string_view interchangeable[] = {"attack", "gather", "encamp"};
  const db::KingdomMap* target = IsOnMap(goal) ? ThingAt(call, goal) : nullptr;
  const bool isOtherLord = order.type == "attack" && IsHeldByOther(order, target);
  if (std::ranges::count(interchangeable, order.type) == 0 || !IsOnMap(goal) ||
      (KindThatSuits(call, order.type, target) != nullptr && !isOtherLord)) {
    return;
  }
  for (const std::string_view type : interchangeable) {
    if (KindThatSuits(call, type, target) != nullptr) {
      order.type = type;
      order.tile_type = target ? target->resource_type : BareGround;
      order.opp_id = !target ? 0 : target->owner_id != 0 ? target->owner_id : target->resource_id;
      throw Refused(TargetChanged.code, TargetChanged.text, ToJson(order));
    }
  }
}

const MarchRules& KindMeantBy(Call& call, std::string_view type, const Tile& goal) {
  Require(IsOnMap(goal), refusal::BadArgument);
  const MarchRules* kind = KindThatSuits(call, type, ThingAt(call, goal));
  Require(kind != nullptr, "Your troops can't do that there.");
  return *kind;
}

const db::March& MarchOfOwner(Call& call, int64_t owner, int64_t marchId) {
  return call.Get<db::March>(HomeOf(call).kid, owner, marchId);
}

void RecallByItem(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  const db::March& march = MarchOfOwner(call, call.uid, use.in.march_id);
  Require(march.state == MarchState::marching, "These troops are no longer on their way there.");
  Require(march.rally_id == 0, refusal::NotAllowed);
  if (const auto refund = RulesOf(march).refund) {
    refund(call, call.Edit(march));
  }
  TurnBack(call, march);
}

/// A player may hurry his own marches, and those of allies who come to him or to a rally.
void SpeedUpByItem(Call& call, const ItemUse& use) {
  const int64_t owner = use.in.march_owner_uid != 0 ? use.in.march_owner_uid : call.uid;
  db::March& march = call.Edit(MarchOfOwner(call, owner, use.in.march_id));
  const bool isHelper = IsAlly(call, owner) && (march.opp_uid == call.uid || march.rally_id != 0);
  Require(owner == call.uid || isHelper, refusal::NotAllowed);
  Require(!IsStaying(march), "These troops have already arrived.");
  Hurry(call, march, use.Value());
}

int64_t RankInAlliance(Call& call, int64_t uid) {
  const auto* member = call.Find<db::AllianceRoster>(call.Get<db::UserInfo>(uid).alliance_id, uid);
  return member ? member->title : 0;
}

/// Officers and the leader command those below them.
bool MaySendBack(Call& call, int64_t ally) {
  constexpr int64_t Officer = 4;
  const int64_t rank = RankInAlliance(call, call.uid);
  return rank >= Officer && rank > RankInAlliance(call, ally);
}

const OnItemUse recallByItem("march_recall", &RecallByItem);
const OnItemUse speedUpByItem("march_speedup", &SpeedUpByItem);

}  // namespace

const char* ReasonToStay(int64_t seenType) {
  switch (seenType) {
    case tile_type::Monster:
      return "That monster has been slain already. Your troops stay at home.";
    case tile_type::Mine:
      return "That mine has been emptied. Your troops stay at home.";
    case tile_type::City:
      return "That city has moved away. Your troops stay at home.";
    default:
      return "Something else stands there now. Your troops stay at home.";
  }
}

OPERATION(March, StartMarch) {
  const Tile goal{HomeOf(call).kid, in.x, in.y};
  RequireGoalAsSeen(call, in, goal);
  OfferOtherMarch(call, in, goal);
  const MarchRules& kind = KindMeantBy(call, in.type, goal);
  if (kind.isHostile && !in.confirm && HasPeaceShield(call, call.uid)) {
    call.payload.Set("break_shield", 1);
    return;
  }
  const bool mustAsk = kind.isContested && AreOthersComing(call, goal);
  call.payload.Set("confirm", mustAsk ? 1 : 0);
  if (!mustAsk) {
    Dispatch(call, {kind.type, kind.subType, goal, in.troops, in.i_beast});
  }
}

/// The client shows no other march in answer to this one, so a changed target is refused aloud.
OPERATION(March, ConfirmMarch) {
  const Tile goal{HomeOf(call).kid, in.x, in.y};
  RequireGoalAsSeen(call, in, goal);
  const MarchRules& kind = KindMeantBy(call, in.type, goal);
  Dispatch(call, {kind.type, kind.subType, goal, in.troops, in.i_beast});
}

OPERATION(March, RecallMarch) {
  const auto& march = call.Get<db::March>(in.k, call.uid, in.march_id);
  Require(march.state != MarchState::goHome, refusal::AlreadyDone);
  Require(march.state != MarchState::marching, "Only an item can recall troops that are on their way.");
  Require(march.state != MarchState::rally_attacking, refusal::NotAllowed);
  GoHome(call, march);
}

// A rally's members are named at its target while their troops are still on the way there with its attack.
OPERATION(AllianceBuilding, SendTroopsBack) {
  const auto marches = MarchesAt(call, {in.kingdom_id, in.map_x, in.map_y});
  const auto guest = std::ranges::find_if(marches, [&](const db::March* march) {
    return march->uid == in.back_uid && IsStaying(*march) && march->state != MarchState::rally_attacking;
  });
  Require(guest != marches.end(), "These troops are no longer there.");
  Require(in.back_uid == call.uid || (IsAlly(call, in.back_uid) && MaySendBack(call, in.back_uid)),
          refusal::NotAllowed);
  in.back_uid == call.uid ? GoHome(call, **guest) : SendBack(call, **guest);
}

OPERATION(Map, SendBuildingTroopsBack) {
  call.Run(op::AllianceBuildingSendTroopsBack{
      .kingdom_id = in.kingdom_id, .map_x = in.map_x, .map_y = in.map_y, .back_uid = in.back_uid});
}

OPERATION(March, MyRelatedMarches) {
  for (const db::March* march : call.All<db::March>(HomeOf(call).kid)) {
    if (march->uid == call.uid || march->opp_uid == call.uid || IsAlly(call, march->uid)) {
      call.Show(*march);
    }
  }
}

/// The client asks when a march seems overdue. None ever is, so it has missed a push: perhaps the one that
/// removes the march.
OPERATION(City, MarchRecover) {
  call.SendAgain();
}

}  // namespace server
