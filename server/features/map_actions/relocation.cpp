// The items that move a city: to a place of the player's choice, to his allies, anywhere, or to another
// kingdom.
#include "server/features/map_actions/relocation.h"

#include "server/db/alliance.h"
#include "server/db/city.h"
#include "server/db/kingdom_lookup.h"
#include "server/db/package.h"
#include "server/db/trade_sell_slot.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/inventory/items.h"
#include "server/features/kingdom/cities.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/map_actions/treasure_maps.h"
#include "server/features/march/marches.h"
#include "server/features/march/travel.h"
#include "server/features/military/rallies.h"
#include "server/features/throne/throne.h"
#include "server/op/city.h"
#include "server/op/map.h"

namespace server {
namespace {

constexpr int64_t CitySide = 2;
constexpr int64_t ReachOfAllies = 20;  // tiles
constexpr int TriesForSite = 200;

/// The leader's city; for the leader himself, that of some member.
Tile MeetingPlace(Call& call) {
  const auto* alliance = call.Find<db::Alliance>(AllianceOf(call));
  Require(alliance != nullptr, refusal::NotInAlliance);
  int64_t host = alliance->alliance_creator_id;
  for (const int64_t member : MembersOf(call, alliance->alliance_id)) {
    if (host == call.uid) host = member;
  }
  Require(host != call.uid, "Your alliance has no other member yet.");
  Call ally = call.As(host);
  return HomeOf(ally);
}

void RequireTroopsAtHome(Call& call) {
  Require(OwnMarches(call).empty(), "Call your marches home first.");
}

/// Only strong lords may live in the middle of a kingdom.
bool MayLiveAt(Call& call, const Tile& site) {
  return !IsBlackEarth(site) ||
         call.Get<db::UserInfo>(call.uid).level >= WholeConstant("black_land_migrate_min_level");
}

/// A city keeps one tile between itself and all others, as HasRoomForCity says.
Tile SiteIn(const Tile& room) {
  return {room.kid, room.x + 1, room.y + 1};
}

/// Where the player finds monsters that he may hunt.
Tile AnySite(Call& call) {
  for (int tries = 0; tries < TriesForSite; ++tries) {
    const Tile site{KingdomOf(call), call.Random(MapSide), call.Random(MapSide)};
    const bool isWithinHisReach = ResourceZoneOf(site) <= HighestPrey(call);
    if (isWithinHisReach && HasRoomForCity(call, site) && !IsBlackEarth(site)) return site;
  }
  Refuse("No free place was found. Please try again.");
}

void TeleportToTarget(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  const Tile site{HomeOf(call).kid, use.in.map_x, use.in.map_y};
  Require(MayLiveAt(call, site), refusal::Locked);
  RelocateCity(call, site);
}

bool IsHelp(const db::March& march) {
  return march.type == MarchType::reinforce || march.type == MarchType::alliance_trade;
}

/// Allies in the city, or on their way to it, go home, and so does whoever has left the alliance meanwhile.
/// Enemies who are coming find nothing there: their attack no longer concerns him.
void Settle(Call& call, const Tile& site) {
  const Tile home = HomeOf(call);
  GiveUpRallies(call);
  for (const db::March* march : MarchesAt(call, home)) {
    if (IsAlly(call, march->uid) || IsHelp(*march)) {
      SendBack(call, *march);
    } else {
      db::March& attack = call.Edit(*march);
      attack.opp_uid = attack.opp_id = attack.opp_alliance_id = 0;
    }
  }
  MoveCity(call, site);
  BringTreasuresAlong(call);
  CallOffRallies(call, home);
  // Whoever looks at the site sees the city arrive. Its owner may be elsewhere, but must know.
  call.Push(ViewersOf(site), "teleport",
            Json::Object({{"origin_kid", home.kid},
                          {"origin_x", home.x},
                          {"origin_y", home.y},
                          {"target_kid", site.kid},
                          {"target_x", site.x},
                          {"target_y", site.y},
                          {"uid", call.uid}}));
  call.Push("teleport", Json::Object({{"uid", call.uid}}));
}

void TeleportToAllies(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  const Tile allies = MeetingPlace(call);
  const Tile site{allies.kid, use.in.map_x, use.in.map_y};
  const int64_t distance = std::max(std::abs(site.x - allies.x), std::abs(site.y - allies.y));
  Require(distance <= ReachOfAllies + CitySide, "That is too far away from your allies.");
  Require(MayLiveAt(call, site), refusal::Locked);
  RelocateCity(call, site);
}

void TeleportAtRandom(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  RelocateCity(call, AnySite(call));
}

bool IsNewcomer(Call& call) {
  return StrongholdLevel(call) <= WholeConstant("new_player_teleport_max_level") &&
         call.Now() <=
             call.Get<db::UserInfo>(call.uid).ctime + WholeConstant("new_player_teleport_max_days") * Day;
}

/// Nobody else could ever use them.
void TakeNewcomersTeleports(Call& call) {
  const auto* stack = call.Find<db::Package>(call.uid, IdOf<table::Itemlist>("item_beginnertele"));
  if (stack != nullptr && !IsNewcomer(call)) {
    call.Remove(*stack);
  }
}

void MoveToKingdom(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  const auto& user = call.Get<db::UserInfo>(call.uid);
  Require(IsNewcomer(call), refusal::Locked);
  const auto* kingdom = call.Find<db::KingdomLookup>(use.in.kingdom_id);
  Require(kingdom && kingdom->is_open != 0 && kingdom->kid != user.kid, refusal::BadArgument);
  Require(AllianceOf(call) == 0, "Leave your alliance first.");
  Require(call.All<db::TradeSellSlot>(user.kid, call.uid).empty(),
          "Fetch your goods from the trading post first.");  // no caravan crosses the border
  GiveUpTitle(call);
  DropRequests(call);  // alliances take only players of their own kingdom
  RelocateCity(call, SiteForNewCity(call, kingdom->kid));
}

const OnItemUse teleportToTarget("targetteleport", &TeleportToTarget);
const OnItemUse teleportToAllies("allianceteleport", &TeleportToAllies);
const OnItemUse teleportAtRandom("randomteleport", &TeleportAtRandom);
const OnItemUse moveToKingdom("beginnerteleport", &MoveToKingdom);
const OnDayChange takeNewcomersTeleports(&TakeNewcomersTeleports);

}  // namespace

void RelocateCity(Call& call, const Tile& site) {
  RequireTroopsAtHome(call);
  Require(IsFree(call, site, CitySide), "Your city can't stand there.");
  for (const db::March* march : MarchesAt(call, HomeOf(call))) {
    Require(IsAlly(call, march->uid) || IsHelp(*march),
            "Your city can't move while an enemy is on the way to it.");
  }
  Settle(call, site);
}

/// The player's city was cleared off the map, and gets a new place. His marches come home to that.
OPERATION(City, Replace) {
  Require(std::exchange(call.Own<db::City>().clear_away, 0) != 0, refusal::NotAllowed);
  const Tile site = AnySite(call);
  Settle(call, site);
  for (const db::March* march : OwnMarches(call)) {
    if (march->state == MarchState::goHome) {
      Walk(call, call.Edit(*march), MarchState::goHome, PlaceOf(*march, call.Now()), site);
    }
  }
}

OPERATION(Map, FindMapSlotForTeleport) {
  Require(in.type == "allianceteleport" && in.target_kid == HomeOf(call).kid, refusal::BadArgument);
  RequireTroopsAtHome(call);  // or he would look at a place that he can't have yet
  const auto room =
      FreeSiteNear(call, MeetingPlace(call), CitySide + 2, ReachOfAllies,
                   [](Call& settler, const Tile& corner) { return MayLiveAt(settler, SiteIn(corner)); });
  Require(room.has_value(), "There is no room near your allies.");
  const Tile site = SiteIn(*room);
  call.payload = Json::Object({{"k", site.kid}, {"map_x", site.x}, {"map_y", site.y}, {"type", in.type}});
}

}  // namespace server
