// Hospitals heal troops and recycling centres repair resources, in the same way.
#include "server/features/buildings/healing.h"

#include "server/db/city_ext.h"
#include "server/db/user_profile.h"
#include "server/features/alliance_territory/hospital.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/features/military/troops.h"
#include "server/op/city.h"
#include "server/record/healing_trace.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"
#include "server/table/resource_main.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

using Admitted = OrderedMap<int64_t, Patients>;

// What a treatment takes after boosts. An instant one pays the time in diamonds as well.
struct Bill {
  Amounts cost;
  int64_t seconds = 0;
};

// What sets hospitals and recycling centres apart. The functions below take a ward and reach its
// columns through these pointers, so a change to them affects both kinds.
struct Ward {
  std::string_view buildingType;
  JobKind job;
  Wait wait;
  Admitted db::CityExt::*patients;
  // The count of those under treatment. They stay part of the total until they are discharged.
  int64_t Patients::*treated;
  Bill (*billFor)(Call&, const Amounts&);
  // Hands over what has been treated. It doesn't take it out of the ward, so Discharge has to be
  // called as well.
  void (*release)(Call&, const Amounts&);
  const char* isNeeded;  // why the last building can't become another one
};

// Boosts apply to the sums and not to single soldiers: 30 soldiers at 10 seconds give 300, and the
// boost works on that.
Bill BillForHealing(Call& call, const Amounts& troops) {
  Bill bill;
  for (const auto& [id, count] : troops) {
    const auto& troop = Row<table::UnitStats>(id);
    bill.cost += troop.HealingResource * count;
    bill.seconds += troop.HealingTime * count;
  }
  return {BoostedCost(call, "calc_healing_resource_cost", bill.cost),
          BoostedUp(call, "calc_healing_time_cost", bill.seconds)};
}

Bill BillForRepair(Call& call, const Amounts& resources) {
  int64_t seconds = 0;
  for (const auto& [id, count] : resources) {
    seconds += Row<table::ResourceMain>(id).RecycleTime * count;
  }
  // Repairs cost time but no resources, so the cost stays empty, and a cancelled repair has
  // nothing to give back.
  return {{}, BoostedUp(call, "calc_recycling_time_cost", seconds)};
}

void ReleaseHealed(Call& call, const Amounts& troops) {
  call.Own<db::CityExt>().city_troop += troops;
  call.Own<db::UserProfile>().troops_healed += Sum(troops);
  // Reported by kind of troop, while the profile above counts them together.
  for (const auto& [id, count] : troops) {
    Report(call, deed::Healed, id, count);
  }
}

constexpr Ward Hospital{
    "hospital",         JobKind::Healing,
    Wait::Heal,         &db::CityExt::hospital_troop,
    &Patients::healing, &BillForHealing,
    &ReleaseHealed,     "Your last hospital is needed: heal or dismiss the wounded first."};
constexpr Ward RecyclingCentre{
    "recycling_centre",
    JobKind::Repair,
    Wait::Recycle,
    &db::CityExt::recycle_resource,
    &Patients::repairing,
    &BillForRepair,
    &Grant,
    "Your last recycling centre is needed: repair or give up what lies in it first."};

/// Refuses unless all that are chosen wait in the ward and are not being treated.
void RequireWaiting(Call& call, const Ward& ward, const Amounts& chosen) {
  Require(!chosen.empty(), refusal::BadArgument);
  for (const auto& [id, count] : chosen) {
    const Patients units = (call.Get<db::CityExt>(call.uid).*ward.patients).Get(id);
    RequireCount(count, units.total);
    // Of 100 in the ward with 40 under treatment, up to 60 may be chosen. With 70 the ward is
    // busy, and more than 100 is not there at all.
    Require(count <= units.total - units.*ward.treated, refusal::Busy);
  }
}

// The counts must not exceed the totals, which RequireWaiting or StopTreating has made sure of.
// Empty entries are erased, so an empty map means an empty ward, as RequireNoPatients expects.
void Discharge(Call& call, const Ward& ward, const Amounts& chosen) {
  Admitted& patients = call.Own<db::CityExt>().*ward.patients;
  for (const auto& [id, count] : chosen) {
    if ((patients[id].total -= count) == 0) {
      patients.erase(id);
    }
  }
}

/// All buildings of a ward share one job.
void Treat(Call& call, const Ward& ward, int64_t slot, const Amounts& chosen, int64_t diamonds) {
  const db::CityTile& building = IdleBuildingIn(call, slot, IdOf<table::BuildingType>(ward.buildingType));
  // The building's own task was checked above. This one finds a treatment in another building of
  // the ward.
  Require(!FindJob(call, ward.job), refusal::Busy);
  RequireWaiting(call, ward, chosen);
  const Bill bill = ward.billFor(call, chosen);
  Pay(call, bill.cost, {.diamonds = diamonds});
  // The bill goes into the trace, because CancelTreatment gives back half of it.
  StartTask(call, building, ward.job, bill.seconds, ToJson(HealingTrace{slot, bill.cost}));
  // Assigned and not added, as without a running job nobody else is under treatment. The totals
  // stay, and so the beds remain taken until the end.
  for (const auto& [id, count] : chosen) {
    (call.Own<db::CityExt>().*ward.patients)[id].*ward.treated = count;
  }
}

void TreatAtOnce(Call& call, const Ward& ward, int64_t slot, const Amounts& chosen, int64_t diamonds) {
  const db::CityTile& building = BuildingIn(call, slot);
  Require(building.i_building_type == IdOf<table::BuildingType>(ward.buildingType), refusal::NotAllowed);
  // The building may be busy with a task or an upgrade, but a building site, at level 0, can't
  // treat anybody.
  Require(building.level > 0, refusal::NotReady);
  // Leaves out those under treatment, so the others can be treated at once beside a running job.
  RequireWaiting(call, ward, chosen);
  const Bill bill = ward.billFor(call, chosen);
  Pay(call, bill.cost, {.diamonds = diamonds, .fee = PriceOfTime(ward.wait, bill.seconds)});
  Discharge(call, ward, chosen);
  ward.release(call, chosen);
}

/// Gives those who were being treated.
Amounts StopTreating(Call& call, const Ward& ward) {
  Amounts treated;
  for (auto& [id, units] : call.Own<db::CityExt>().*ward.patients) {
    if (units.*ward.treated > 0) {
      // Takes the count and resets it in one step. The totals don't change, so without a discharge
      // the patients lie in the ward as before.
      treated[id] = std::exchange(units.*ward.treated, 0);
    }
  }
  return treated;
}

// The ward is a template argument, so that for each one there is a plain function to register for
// the end of its job.
template <const Ward& ward>
void FinishTreatment(Call& call, const db::UserJob&) {
  const Amounts treated = StopTreating(call, ward);
  Discharge(call, ward, treated);
  ward.release(call, treated);
}

/// The client names any building of the ward.
void CancelTreatment(Call& call, const Ward& ward) {
  const db::UserJob* job = FindJob(call, ward.job);
  Require(job != nullptr, refusal::WorkIsOver);
  // Read from the trace before the job is cancelled.
  RefundHalf(call, FromJson<HealingTrace>(job->trace).resource);
  CancelJob(call, *job);
  // The patients stay in the ward and wait again.
  StopTreating(call, ward);
}

bool IsBeingSwitched(Call& call, const db::CityTile& building) {
  return building.job_id != 0 && KindOf(JobOf(call, building.job_id)) == JobKind::Transform;
}

/// Beds go to the soldiers who are the dearest to train.
Amounts BestFirst(const Amounts& troops) {
  std::vector<int64_t> units;
  for (const auto& [id, count] : troops) {
    units.push_back(id);
  }
  // The sort is stable, so troops of the same tier keep the order in which they came.
  std::ranges::stable_sort(units, std::greater(), [](int64_t id) { return Row<table::UnitStats>(id).Tier; });
  Amounts sorted;
  for (const int64_t id : units) {
    sorted[id] = troops.Get(id);
  }
  return sorted;
}

void LeaveWorkForHealers(Call& call, Account account) {
  if (account == Account::Seasoned) {
    const Amounts wounded{{IdOf<table::UnitStats>("infantry_t2"), 120},
                          {IdOf<table::UnitStats>("ranged_t1"), 80}};
    AddTroops(call, wounded);
    // Added first and then sent out of the city, so that they belong to the player but lie in the
    // hospital instead of standing among the healthy.
    SendOutTroops(call, wounded);
    AdmitWounded(call, wounded);
    auto& damaged = call.Own<db::CityExt>().recycle_resource;
    // Written straight into the ward, without a look at its capacity.
    damaged[IdOf<table::ResourceMain>("resource_material")].total = 4000;
    damaged[IdOf<table::ResourceMain>("resource_armor_t1")].total = 60;
  }
}

const OnJobEnd finishHealing(JobKind::Healing, &FinishTreatment<Hospital>);
const OnJobEnd finishRepair(JobKind::Repair, &FinishTreatment<RecyclingCentre>);
const OnNewPlayer leaveWorkForHealers(&LeaveWorkForHealers);

}  // namespace

// With 100 beds and 70 patients, 30 are free. Of 20 fallen of tier 3 and 40 of tier 1, the 20 and
// then 10 are admitted, and the other 30 are passed on to the alliance's hospital, whose answer is
// returned.
Amounts AdmitWounded(Call& call, const Amounts& fallen) {
  const Amounts troops = BestFirst(fallen);
  Admitted& patients = call.Own<db::CityExt>().hospital_troop;
  int64_t beds = BoostedDown(call, "calc_healing_capacity");
  for (const auto& [id, units] : patients) {
    beds -= units.total;
  }
  Amounts admitted;
  for (const auto& [id, count] : troops) {
    // The free beds can fall below zero, since TakeInPatients doesn't look at them. Nobody is
    // taken in then.
    if (const int64_t taken = std::min(count, beds); taken > 0) {
      patients[id].total += admitted[id] = taken;
      beds -= taken;
    }
  }
  call.Own<db::UserProfile>().troops_hospitalized += Sum(admitted);
  return AdmitToAllianceHospital(call, troops - admitted);
}

// Takes in everybody, even beyond the beds there are. AdmitWounded then has no room until enough
// have left.
void TakeInPatients(Call& call, const Amounts& troops) {
  for (const auto& [id, count] : troops) {
    call.Own<db::CityExt>().hospital_troop[id].total += count;
  }
}

void AdmitDamaged(Call& call, const Amounts& resources) {
  // A centre that is still a building site doesn't count, as BestBuilding passes over level 0.
  if (BestBuilding(call, RecyclingCentre.buildingType) == nullptr) {
    return;
  }
  Admitted& damaged = call.Own<db::CityExt>().recycle_resource;
  int64_t room = BoostedDown(call, "calc_recycling_capacity");
  for (const auto& [id, units] : damaged) {
    room -= units.total;
  }
  for (const auto& [id, count] : resources) {
    // What finds no room is dropped, and the caller isn't told of it. The resources are served in
    // the order given, without a ranking like that of the wounded.
    if (const int64_t taken = std::min(count, room); taken > 0) {
      damaged[id].total += taken;
      room -= taken;
    }
  }
}

void RequireNoPatients(Call& call, const db::CityTile& building) {
  for (const Ward* ward : {&Hospital, &RecyclingCentre}) {
    const int64_t type = IdOf<table::BuildingType>(ward->buildingType);
    // A ward matters only if the building is of its type and somebody or something lies in it.
    if (building.i_building_type != type || (call.Get<db::CityExt>(call.uid).*ward->patients).empty()) {
      continue;
    }
    const bool isLast =
        std::ranges::none_of(call.All<db::CityTile>(call.uid), [&](const db::CityTile* other) {
          // Another building can take over only if it is finished and not itself being switched.
          // With two hospitals and one of them on its way to another type, the second has to stay
          // while there are patients.
          return other != &building && other->i_building_type == type && other->level > 0 &&
                 !IsBeingSwitched(call, *other);
        });
    Require(!isLast, ward->isNeeded);
  }
}

OPERATION(City, HealTroop) {
  Treat(call, Hospital, in.i_slot, in.troops, in.diamond);
}

OPERATION(City, HealTroopInstant) {
  TreatAtOnce(call, Hospital, in.i_slot, in.troops, in.diamond);
}

OPERATION(City, CancelHealing) {
  CancelTreatment(call, Hospital);
}

OPERATION(City, DismissHospitalTroop) {
  RequireWaiting(call, Hospital, in.troops);
  Discharge(call, Hospital, in.troops);
  // The wounded still belong to the player while they are in the ward, so leaving it isn't enough
  // and they are also counted as lost.
  LoseTroops(call, in.troops);
}

OPERATION(City, RepairResource) {
  // No diamonds are passed, since the bill for a repair holds no resources that they could
  // replace.
  Treat(call, RecyclingCentre, in.i_slot, in.resources, 0);
}

OPERATION(City, RepairResourceByDiamond) {
  TreatAtOnce(call, RecyclingCentre, in.i_slot, in.resources, in.diamond);
}

OPERATION(City, CancelRepairing) {
  CancelTreatment(call, RecyclingCentre);
}

OPERATION(City, DiscardRecycleResource) {
  RequireWaiting(call, RecyclingCentre, in.resources);
  // Nothing else has to be taken away, as damaged resources are granted to the player only once
  // they are repaired.
  Discharge(call, RecyclingCentre, in.resources);
}

}  // namespace server
