// Neighbours heal and train soldiers with what their cities give. Otherwise whole armies would lie in hospital
// after a few days.
#include "server/db/city_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/city.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"

namespace server {
namespace {

/// As many of these soldiers as the lord can pay for.
Amounts Affordable(Call& lord, const Amounts& soldiers, Amounts table::UnitStats::*priceOfOne) {
  Amounts cost;
  for (const auto& [unit, count] : soldiers) {
    cost += Row<table::UnitStats>(unit).*priceOfOne * count;
  }
  double part = 1;
  for (const auto& [resource, amount] : cost) {
    part = std::min(part, static_cast<double>(Owned(lord, resource)) / static_cast<double>(amount));
  }
  Amounts paid;
  for (const auto& [unit, count] : soldiers) {
    if (const auto some = static_cast<int64_t>(part * static_cast<double>(count)); some > 0) {
      paid[unit] = some;
    }
  }
  return paid;
}

void HealWounded(Call& lord) {
  const db::CityTile* hospital = BestBuilding(lord, "hospital");
  Require(hospital != nullptr, refusal::NotFound);
  Amounts wounded;
  for (const auto& [unit, patients] : lord.Get<db::CityExt>(lord.uid).hospital_troop) {
    wounded[unit] = patients.total - patients.healing;
  }
  lord.Run(op::CityCollectResources{});
  lord.Run(op::CityHealTroop{.i_slot = hospital->i_slot,
                             .troops = Affordable(lord, wounded, &table::UnitStats::HealingResource)});
}

/// In one of his barracks: takes in those who are ready, or calls up others while he has fewer than march together.
void TrainSoldiers(Call& lord) {
  const auto& types = Rows<table::UnitType>();
  const auto& type = types[static_cast<size_t>(lord.Random(std::ssize(types)))];
  const db::CityTile* barracks = BestBuilding(lord, Row<table::BuildingType>(type.BuildingType).Id);
  Require(barracks != nullptr, refusal::NotFound);
  if (!barracks->in_building.IsEmpty()) {
    lord.Run(op::CityCollectTroop{barracks->i_slot});
    return;
  }
  const int64_t lacking = MarchCapacity(lord) - Sum(lord.Get<db::CityExt>(lord.uid).total_troop);
  if (lacking > 0) {
    lord.Run(op::CityCollectResources{});
    const int64_t unit = BestUnit(lord, type)->InternalId;
    const int64_t batch = std::min(lacking, BoostedDown(lord, "calc_training_capacity"));
    const int64_t count = Affordable(lord, {{unit, batch}}, &table::UnitStats::TrainingResource).Get(unit);
    lord.Run(op::CityTrainTroop{.i_troop = unit, .count = count, .i_slot = barracks->i_slot});
  }
}

const Habit healWounded("heal_wounded", 5 * Minute, &HealWounded);
const Habit trainSoldiers("train_soldiers", 5 * Minute, &TrainSoldiers);

}  // namespace
}  // namespace server
