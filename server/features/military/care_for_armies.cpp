// Neighbours heal and train soldiers with what their cities give. Otherwise whole armies would lie in
// hospital after a few days.
#include <functional>

#include "server/db/alliance_hospital.h"
#include "server/db/city_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/buildings/land.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_hospital.h"
#include "server/op/city.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"
#include "server/table/resource_main.h"
#include "server/table/rural_slot.h"

namespace server {
namespace {

/// As many of these soldiers as the lord can pay for.
template <class Price>
Amounts Affordable(Call& lord, const Amounts& soldiers, Price priceOfOne) {
  Amounts cost;
  for (const auto& [unit, count] : soldiers) {
    cost += std::invoke(priceOfOne, Row<table::UnitStats>(unit)) * count;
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

template <class Patients>
Amounts Waiting(const Patients& patients) {
  Amounts wounded;
  for (const auto& [unit, troops] : patients) {
    wounded[unit] = troops.total - troops.healing;
  }
  return wounded;
}

/// On the first plot where nothing stands.
void BuildHospital(Call& lord) {
  const auto& hospital = Row<table::BuildingType>("hospital");
  const auto* plot = FindRow<table::RuralSlot>([&](const table::RuralSlot& slot) {
    return slot.SlotType == hospital.CityZone && IsAreaOpen(lord, slot.SlotGroup) &&
           !lord.Find<db::CityTile>(lord.uid, slot.InternalId);
  });
  Require(plot != nullptr, refusal::NotFound);
  lord.Run(op::CityAddObject{.i_building_type = hospital.InternalId, .i_slot = plot->InternalId});
}

void HealWounded(Call& lord) {
  const db::CityTile* hospital = BestBuilding(lord, "hospital");
  if (hospital == nullptr) {
    BuildHospital(lord);
    return;
  }
  lord.Run(op::CityCollectResources{});
  const Amounts wounded = Waiting(lord.Get<db::CityExt>(lord.uid).hospital_troop);
  lord.Run(op::CityHealTroop{.i_slot = hospital->i_slot,
                             .troops = Affordable(lord, wounded, &table::UnitStats::HealingResource)});
}

/// Those for whom his own city had no beds left. His help for others has earned him the honour that it takes.
void HealInAllianceHospital(Call& lord) {
  const auto wounded =
      Waiting(lord.Get<db::AllianceHospital>(AllianceOf(lord)).hospital_troops.Get(lord.uid));
  const auto honour = [](const table::UnitStats& unit) {
    return Amounts{{IdOf<table::ResourceMain>("resource_alliance_honor"), unit.AllianceHealHonor}};
  };
  lord.Run(op::AllianceHospitalHealTroop{.heal_uid = lord.uid, .troops = Affordable(lord, wounded, honour)});
}

/// In one of his barracks: takes in those who are ready, or calls up others while he has fewer than march
/// together.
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
const Habit healInAllianceHospital("heal_in_alliance_hospital", 5 * Minute, &HealInAllianceHospital);
const Habit trainSoldiers("train_soldiers", 5 * Minute, &TrainSoldiers);

}  // namespace
}  // namespace server
