// Keeps the two counts of troops and their power.
#include "server/features/military/troops.h"

#include "server/db/city_ext.h"
#include "server/features/beast/beasts.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/reservists.h"
#include "server/features/player/lord.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"
#include "server/table/unit_type_class.h"

namespace server {
namespace {

/// Reservists come faster to a small army, so they are counted at the old pace first.
void SetTotal(Call& call, const Amounts& troops) {
  CountReservists(call);
  call.Own<db::CityExt>().total_troop = troops;
  CountReservists(call);
  // Summed afresh from the whole total instead of adjusted by the change, so errors can't pile up:
  // 100 troops of power 3 and 50 of power 5 give 550.
  int64_t power = 0;
  for (const auto& [id, count] : troops) {
    power += Row<table::UnitStats>(id).BattlePower * count;
  }
  SetPower(call, &db::UserInfoExt::troops_power, power);
}

// Goods whose id belongs to a unit are granted as troops, so the total, the city's count and the
// power rise together.
const OnGrant grantTroops(&IsTroop, [](Call& call, int64_t id, int64_t count) {
  AddTroops(call, {{id, count}});
});

}  // namespace

bool IsTroop(int64_t id) {
  return FindRow<table::UnitStats>(id) != nullptr;
}

void AddTroops(Call& call, const Amounts& troops) {
  SetTotal(call, call.Get<db::CityExt>(call.uid).total_troop + troops);
  BringHomeTroops(call, troops);
}

void SendOutTroops(Call& call, const Amounts& troops) {
  Amounts& inCity = call.Own<db::CityExt>().city_troop;
  Require(Sum(troops) > 0, refusal::BadArgument);
  // Asked before Covers, so that an unknown id is refused as not found and not as a lack of
  // troops.
  Require(std::ranges::all_of(troops, [](const auto& kind) { return IsTroop(kind.first); }),
          refusal::NotFound);
  Require(Covers(inCity, troops), refusal::LackOfTroops);
  // Only the city's count falls. Of 500 troops, 200 of them in the city, a march of 150 leaves 50
  // there and the total at 500. If 30 fall, LoseTroops makes the total 470, and the 120 who return
  // bring the city to 170.
  inCity -= troops;
}

void SendOutMarch(Call& call, const Amounts& troops, int64_t beastId) {
  SendOutTroops(call, troops);
  Require(Sum(troops) <= MarchCapacity(call, beastId), "A march can't take so many troops.");
}

const table::UnitStats* BestUnit(Call& call, const table::UnitType& type) {
  // Without such a building no unit passes the test below, and the result stays null.
  const auto* building = BestBuilding(call, Row<table::BuildingType>(type.BuildingType).Id);
  const table::UnitStats* best = nullptr;
  for (const auto& unit : Rows<table::UnitStats>()) {
    // Only the building's level is asked; the research that TrainTroop also demands isn't looked
    // at. On equal tiers the earlier row stays.
    const bool isTrained = building && unit.ReqBuildingLevel <= building->level &&
                           Row<table::UnitTypeClass>(unit.TroopClass).ParentType == type.InternalId;
    if (isTrained && (best == nullptr || unit.Tier > best->Tier)) {
      best = &unit;
    }
  }
  return best;
}

int64_t MarchCapacity(Call& call, int64_t beastId) {
  return static_cast<int64_t>(Boosted(call, "calc_march_capacity", 0, BenefitsOfBeast(call, beastId)));
}

// The total isn't touched: it must already include these troops, as it does after SendOutTroops,
// or in AddTroops, which raises it first.
void BringHomeTroops(Call& call, const Amounts& troops) {
  call.Own<db::CityExt>().city_troop += troops;
}

void LoseTroops(Call& call, const Amounts& troops) {
  SetTotal(call, call.Get<db::CityExt>(call.uid).total_troop - troops);
}

}  // namespace server
