/*
 * Keeps troops of an alliance together on one tile of the map. A later march of a player merges
 * into the one he already has there, a won fight turns marches into a garrison, and neighbours can
 * be called to follow. A place keeps its garrison as a map from player to march id, and the
 * functions here turn such a map into march rows. Two handlers take marches away again: when a
 * player leaves his alliance, and at the change of day for neighbours.
 */
#include "server/features/alliance_territory/garrisons.h"

#include "server/db/beast.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/march/reinforcement.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/march.h"

namespace server {
namespace {

// Both conditions must hold: a march of these kinds for which IsStaying is false is left alone by
// PartFromAllies.
bool IsAmongAllies(const db::March& march) {
  constexpr MarchSubType kinds[] = {MarchSubType::reinforce,
                                    MarchSubType::alliance_building_reinforce,
                                    MarchSubType::alliance_building_attack,
                                    MarchSubType::mini_wonder_reinforce,
                                    MarchSubType::super_mine_reinforce,
                                    MarchSubType::super_mine_gather};
  return IsStaying(march) && std::ranges::count(kinds, march.sub_type) == 1;
}

/// Whoever leaves his alliance takes his troops out of what it holds, and his city's guests go home.
void PartFromAllies(Call& call, const Deed&) {
  for (const db::March* march : OwnMarches(call)) {
    if (IsAmongAllies(*march)) {
      GoHome(call, *march);
    }
  }
  for (const db::March* guest : ReinforcementsOf(call)) {
    SendBack(call, *guest);
  }
}

/// Neighbours don't guard what is finished. In worlds that were begun earlier some still do.
void RelieveNeighbour(Call& call) {
  if (!IsNeighbour(call, call.uid)) {
    return;
  }
  for (const db::March* march : OwnMarches(call)) {
    if (march->sub_type == MarchSubType::alliance_building_reinforce &&
        march->state == MarchState::defending) {
      GoHome(call, *march);
    }
  }
}

const OnDayChange relieveNeighbour(&RelieveNeighbour);
const OnDeed partFromAllies(deed::LeftAlliance, &PartFromAllies);

}  // namespace

std::string NameOf(Call& call, int64_t uid) {
  return call.Get<db::UserInfo>(uid).name;
}

Json PlaceInLog(const Tile& tile) {
  return Json::Object({{"k", tile.kid}, {"x", tile.x}, {"y", tile.y}});
}

// Marches of another alliance at the same place don't use up its room. A sum that equals the
// capacity still passes.
void RequirePlaceForTroops(Call& call, const db::March& march) {
  int64_t troops = 0;
  for (const db::March* other : MarchesAt(call, EndOf(march))) {
    troops += other->owner_alliance_id == march.owner_alliance_id ? Sum(other->troops) : 0;
  }
  Require(troops <= WholeConstant("kingdom_building_garrison_capacity"),
          "There is no room for so many troops.");
}

bool JoinOwnTroops(Call& call, db::March& march, const Amounts& garrison) {
  // A player without an entry, or with an entry whose march is gone, has nothing to join. The
  // arriving march is then left as it was.
  const auto* found = call.Find<db::March>(march.kid, march.uid, garrison.Get(march.uid));
  if (found == nullptr) {
    return false;
  }
  db::March& staying = call.Edit(*found);
  // The exchange empties the arriving march, so no troops are counted twice when it ends or walks
  // home with its beast.
  staying.troops += std::exchange(march.troops, {});
  staying.start_troops += std::exchange(march.start_troops, {});
  if (march.i_beast != 0 && staying.i_beast == 0) {
    staying.i_beast = std::exchange(march.i_beast, 0);
    // The beast's row names the march it is with, so it has to change together with the march.
    call.Edit<db::Beast>(march.uid, staying.i_beast).march_id = staying.march_id;
  }
  // A second beast has nobody to lead there and walks home.
  march.i_beast == 0 ? EndMarch(call, march) : TurnBack(call, march);
  return true;
}

std::vector<const db::March*> GarrisonOf(Call& call, int64_t kid, const Amounts& marches) {
  std::vector<const db::March*> garrison;
  for (const auto& [uid, marchId] : marches) {
    // An entry whose march is gone is skipped, so the result may be shorter than the map, or
    // empty.
    if (const auto* march = call.Find<db::March>(kid, uid, marchId)) {
      garrison.push_back(march);
    }
  }
  return garrison;
}

std::vector<db::March*> SettleAfterFight(Call& call, db::March& march, MarchType type, MarchSubType subType) {
  std::vector<db::March*> settlers;
  for (const db::March* part : PartsOf(call, march)) {
    if (Sum(part->troops) == 0) {
      continue;
    }
    db::March& settler = *settlers.emplace_back(&call.Edit(*part));
    settler.rally_id = 0;
    settler.type = type;
    settler.sub_type = subType;
    settler.end_x = march.end_x;
    settler.end_y = march.end_y;
    settler.opp_resource_type = march.opp_resource_type;
    settler.opp_id = march.opp_id;
    settler.opp_uid = 0;
    // Guards of a place that is now their own have their own alliance here. Other kinds keep the
    // one they marched against.
    settler.opp_alliance_id = type == MarchType::reinforce ? march.owner_alliance_id : march.opp_alliance_id;
  }
  // The rally's own march has nobody left to send home, or the whole army has fallen.
  if (settlers.empty() || settlers.front() != &march) {
    // The comparison is by address, so it counts on Edit giving the same object for the row that
    // the caller holds.
    WithdrawFromFight(call, march);
  }
  return settlers;
}

void CallNeighboursTo(Call& call, const Tile& goal, const char* marchType, size_t most) {
  constexpr int64_t SecondsBetween = 15;
  constexpr int64_t TroopsOfEachKind = 400;
  std::vector<int64_t> members = MembersOf(call, AllianceOf(call));
  const auto there = MarchesAt(call, goal);
  // Within both groups the members keep the order in which MembersOf gave them.
  std::ranges::stable_partition(
      members, [&](int64_t uid) { return !std::ranges::count(there, uid, &db::March::uid); });
  size_t count = 0;
  for (const int64_t uid : members) {
    Call ally = call.As(uid);
    if (uid != call.uid && count < most && CanFollow(ally)) {
      // The first sets out after 15 seconds, the second after 30. Members who are skipped use up
      // neither a turn nor one of the places in most.
      Intend(call, uid, static_cast<int64_t>(++count) * SecondsBetween,
             op::MarchStartMarch{
                 .x = goal.x, .y = goal.y, .troops = SomeTroops(ally, TroopsOfEachKind), .type = marchType});
    }
  }
}

}  // namespace server
