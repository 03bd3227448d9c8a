// Treasure maps: items that lead to a place near the player's city, where a monster guards the treasure.
#include "server/features/map_actions/treasure_maps.h"

#include <chrono>
#include <cstdio>

#include "server/db/package.h"
#include "server/db/treasure_map.h"
#include "server/db/user_info_ext.h"
#include "server/features/economy/goods.h"
#include "server/features/march/combat.h"
#include "server/features/march/reports.h"
#include "server/op/treasury_map.h"
#include "server/table/intelligence_attack.h"
#include "server/table/itemlist.h"

namespace server {
namespace {

// Turns map items into treasures on the map and lets marches dig for them. Open notes a new map's
// number in the item's property and hides its treasure near the city; a march of the dig kind is
// checked by RequireTreasure when it starts and fought out by Dig when it arrives. A won dig and
// Discard both end in UseUp, which takes the number, the map and one item together, so that the
// three stay in step.
constexpr int64_t DigsADay = 10;
constexpr int64_t Nearest = 6, Farthest = 15;  // tiles from the player's city

std::string DateOf(int64_t time) {
  // Whole days since 1970, so all times of one day give the same text; day 0 is
  // 1970-01-01T00:00:00. Dig stores this text and DigsOfToday compares with it.
  const std::chrono::year_month_day day(std::chrono::sys_days(std::chrono::days(time / Day)));
  char text[32];
  std::snprintf(text, sizeof(text), "%04d-%02u-%02uT00:00:00", static_cast<int>(day.year()),
                static_cast<unsigned>(day.month()), static_cast<unsigned>(day.day()));
  return text;
}

int64_t DigsOfToday(Call& call) {
  const Json& digs = call.Own<db::UserInfoExt>().dig_monster;
  // A count from another day is worth 0, so nothing has to reset it at midnight.
  return digs["date"].AsText() == DateOf(call.Now()) ? digs["count"].AsLong() : 0;
}

const db::TreasureMap* TreasureAt(Call& call, const Tile& tile) {
  const auto maps = call.All<db::TreasureMap>(call.uid);
  const auto found = std::ranges::find_if(
      maps, [&](const db::TreasureMap* map) { return map->map_x == tile.x && map->map_y == tile.y; });
  return found == maps.end() ? nullptr : *found;
}

/// Gives whether there was a place.
bool Hide(Call& call, db::TreasureMap& map) {
  const Tile home = HomeOf(call);
  // The first draw picks the side, as 0 or 1 becomes -1 or 1, and the second the distance. A city
  // at 100 with side 1 and a draw of 3 gives 109. Both axes are drawn apart, so the treasure is at
  // least 6 tiles off on each.
  const auto away = [&] { return (call.Random(2) * 2 - 1) * (Nearest + call.Random(Farthest - Nearest)); };
  for (int tries = 0; tries < 200; ++tries) {
    // The place is the highest corner of the square that must be free: for 50, the tiles 48 to 50
    // on either axis.
    const Tile place{home.kid, home.x + away(), home.y + away()};
    // Players look at it from the lower tiles: a mountain there would hide it.
    if (IsFree(call, {place.kid, place.x - 2, place.y - 2}, 3) && !TreasureAt(call, place)) {
      map.map_x = place.x;
      map.map_y = place.y;
      return true;
    }
  }
  // The map hasn't been touched then; the caller decides whether that is a refusal.
  return false;
}

constexpr Refusal NoPlace = "There is no place left for a treasure near your city.";

/// Takes the item, too.
void UseUp(Call& call, const db::TreasureMap& map) {
  // Copied now, since Pay needs it after the map's row is removed.
  const int64_t item = map.i_item;
  Json rest = Json::Array();
  for (const Json& opened : call.Get<db::Package>(call.uid, item).property.Items()) {
    if (opened.AsLong() != map.map_id) rest.Add(opened);
  }
  call.Own<db::Package>(item).property = std::move(rest);
  // Before Pay, so that KeepOpenedMaps no longer counts this map when the item is spent. With 3
  // items, all opened, 2 items and 2 maps are left, which passes; 2 against 3 would be refused.
  call.Remove(map);
  Pay(call, {{item, 1}});
}

/// Its treasure is marked on the map already, so nobody can sell it or give it away.
void KeepOpenedMaps(Call& call, const Deed& spent) {
  const auto maps = call.All<db::TreasureMap>(call.uid);
  // Unopened maps stay free to spend: of 5 items with 2 opened, 3 may go.
  Require(Owned(call, spent.subject) >= std::ranges::count(maps, spent.subject, &db::TreasureMap::i_item),
          "You have already opened this map. Dig for its treasure first.");
}

bool IsBareGround(Call&, const db::KingdomMap* target) {
  return target == nullptr;
}

const table::IntelligenceAttack& TreasureOf(const db::TreasureMap& map) {
  // Two steps: the item's Para1 names the row that holds the monster and the rewards.
  return Row<table::IntelligenceAttack>(Row<table::Itemlist>(map.i_item).Para1);
}

/// This march counts, too.
void RequireTreasure(Call& call, db::March& march) {
  const db::TreasureMap* map = TreasureAt(call, EndOf(march));
  Require(map != nullptr, "None of your treasure maps leads there.");
  const auto underWay = std::ranges::count_if(OwnMarches(call), [](const db::March* other) {
    return other->type == MarchType::dig && other->state == MarchState::marching;
  });
  // Digs on their way are counted along with those done: 8 done and 2 under way pass, 9 and 2
  // don't.
  Require(DigsOfToday(call) + underWay <= DigsADay, refusal::TooMany);
  march.opp_id = TreasureOf(*map).Monster;
}

void Dig(Call& call, db::March& march) {
  const db::TreasureMap* map = TreasureAt(call, EndOf(march));
  if (map == nullptr) {  // it was thrown away, or other troops have dug there
    // Leaves before the count below, so a march in vain costs none of the day's digs.
    return ReportVain(call, "came_too_late", EndOf(march));
  }
  const auto& treasure = TreasureOf(*map);
  const Battle battle = FightMarch(call, march, ArmyOfMonster(treasure.Monster));
  WithdrawFromFight(call, march);
  // Lost fights count as well, and on the day of arrival, not of departure.
  const int64_t digs = DigsOfToday(call) + 1;
  call.Own<db::UserInfoExt>().dig_monster = Json::Object({{"date", DateOf(call.Now())}, {"count", digs}});
  // After a defeat the map and its item stay, so the player can try again.
  if (battle.isAttackerWin) {
    march.resources += treasure.ResourceReward;
    march.rewards += treasure.ItemReward;
    UseUp(call, *map);
  }
  ReportHunt(call, march, battle, {.npc = treasure.Monster});
}

const OnDeed keepOpenedMaps(deed::Spent, &KeepOpenedMaps);
const MarchKind digging({.type = MarchType::dig,
                         .subType = MarchSubType::dig_monster_attack,
                         .suits = &IsBareGround,
                         .start = &RequireTreasure,
                         .arrive = &Dig,
                         .isAgainstMonsters = true});

}  // namespace

void BringTreasuresAlong(Call& call) {
  // Hide measures from the city's present place, so the move must be done before this is called.
  for (const db::TreasureMap* map : call.All<db::TreasureMap>(call.uid)) {
    Hide(call, call.Edit(*map));
  }
}

/// The client has them since its login.
OPERATION(TreasuryMap, GetList) {}

OPERATION(TreasuryMap, Open) {
  Require(Row<table::Itemlist>(in.i_item).Type == "treasury_map_attack", refusal::BadArgument);
  auto& items = call.Edit<db::Package>(call.uid, in.i_item);
  Json opened = Json::Array();
  for (const Json& map : items.property.Items()) opened.Add(map);
  // The property lists the opened maps of the whole stack: with 2 items and 1 number in it, one
  // more can be opened.
  Require(static_cast<int64_t>(opened.Size()) < items.quantity, refusal::AlreadyDone);
  db::TreasureMap& map = call.Own<db::TreasureMap>(call.NextId("treasure_map"));
  map.i_item = in.i_item;
  Require(Hide(call, map), NoPlace);
  opened.Add(map.map_id);
  items.property = std::move(opened);
}

OPERATION(TreasuryMap, ChangePlace) {
  // The map keeps its number and its item; only the coordinates change.
  Require(Hide(call, call.Edit<db::TreasureMap>(call.uid, in.map_id)), NoPlace);
}

OPERATION(TreasuryMap, Discard) {
  const auto& map = call.Get<db::TreasureMap>(call.uid, in.map_id);
  Require(map.i_item == in.i_item, refusal::BadArgument);
  UseUp(call, map);
}

}  // namespace server
