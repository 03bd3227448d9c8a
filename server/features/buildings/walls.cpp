// While the wall burns, its row keeps the strength that it had when the fire broke out: the client works out
// the rest. A city whose wall burns down is cleared off the map, and its owner then gets a new place.
#include "server/features/buildings/walls.h"

#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/inventory/items.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/city.h"
#include "server/record/wall_fire_trace.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"

namespace server {
namespace {

constexpr int64_t FireLasts = 30 * Minute;
constexpr int64_t RepairCoolDown = 30 * Minute;  // the client counts it too
constexpr int64_t ClearedByFire = 2;             // a value of clear_away

int64_t StrengthIn(Call& call, const db::UserJob& fire) {
  const int64_t eaten =
      (call.Now() - fire.time_start) * FromJson<WallFireTrace>(fire.trace).burning_speed / Minute;
  return std::max<int64_t>(0, call.Get<db::CityExt>(call.uid).city_defense_value - eaten);
}

/// Writes down what the fire has eaten so far.
void StopCounting(Call& call, const db::UserJob& fire) {
  const int64_t strength = StrengthIn(call, fire);
  call.Own<db::CityExt>().city_defense_value = strength;
}

void StopClearingAway(Call& call) {
  if (const db::UserJob* clearing = FindJob(call, JobKind::FireClearAway)) {
    CancelJob(call, *clearing);
  }
  call.Own<db::CityExt>().fire_clear_away_job_id = 0;
}

/// The city is lost at the moment at which the fire, if it lasts so long, has eaten the whole wall.
void ForeseeClearingAway(Call& call, const db::UserJob& fire) {
  StopClearingAway(call);
  const int64_t speed = std::max<int64_t>(1, FromJson<WallFireTrace>(fire.trace).burning_speed);
  const int64_t seconds = (call.Get<db::CityExt>(call.uid).city_defense_value * Minute + speed - 1) / speed;
  if (call.Now() + seconds < fire.time_end) {
    const int64_t clearing = StartJob(call, JobKind::FireClearAway, seconds);
    call.Own<db::CityExt>().fire_clear_away_job_id = clearing;
  }
}

void EndFire(Call& call, const db::UserJob& job) {
  if (KindOf(job) == JobKind::RecoverCityState) {
    StopCounting(call, job);
    StopClearingAway(call);
    call.Own<db::CityExt>().fire_job_id = 0;
    call.Own<db::City>().state = db::City::EnumState::normal;
  }
}

void MendWall(Call& call, int64_t strength) {
  if (const db::UserJob* fire = FindJob(call, JobKind::RecoverCityState)) {
    StopCounting(call, *fire);
    call.Edit(*fire).time_start = call.Now();
  }
  int64_t& now = call.Own<db::CityExt>().city_defense_value;
  now = std::min(now + strength, WholeWall(call));
  if (const db::UserJob* fire = FindJob(call, JobKind::RecoverCityState)) {
    ForeseeClearingAway(call, *fire);
  }
}

/// Neighbours are never there to ask for a new place: they only build their wall anew.
void ClearAway(Call& call, const db::UserJob&) {
  if (const db::UserJob* fire = FindJob(call, JobKind::RecoverCityState)) {
    CancelJob(call, *fire);
  }
  if (!IsNeighbour(call, call.uid)) {
    call.Own<db::City>().clear_away = ClearedByFire;
  }
  RebuildWall(call);
}

const OnJobGone endFire(&EndFire);
const OnJobEnd clearAway(JobKind::FireClearAway, &ClearAway);
const OnNewPlayer buildWall([](Call& call, Account) { RebuildWall(call); });
const OnDeed strengthenWall(deed::Built, [](Call& call, const Deed& built) {
  static const int64_t wall = IdOf<table::BuildingType>("walls");
  if (Row<table::Buildings>(built.subject).Type == wall) {
    RebuildWall(call);
  }
});
const OnItemUse extinguish("extinguisher", [](Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  const db::UserJob* fire = FindJob(call, JobKind::RecoverCityState);
  Require(fire != nullptr, "Nothing is burning here.");
  CancelJob(call, *fire);
});

}  // namespace

int64_t WallStrength(Call& call) {
  const db::UserJob* fire = FindJob(call, JobKind::RecoverCityState);
  return fire ? StrengthIn(call, *fire) : call.Get<db::CityExt>(call.uid).city_defense_value;
}

void SetWallOnFire(Call& call) {
  if (const db::UserJob* burning = FindJob(call, JobKind::RecoverCityState)) {
    CancelJob(call, *burning);
  }
  const WallFireTrace trace{WholeConstant("city_wall_base_burning_speed")};
  const int64_t fire = StartJob(call, JobKind::RecoverCityState, FireLasts, ToJson(trace));
  call.Own<db::CityExt>().fire_job_id = fire;
  call.Own<db::City>().state = db::City::EnumState::onfire;
  ForeseeClearingAway(call, JobOf(call, fire));
}

int64_t WholeWall(Call& call) {
  return BoostedDown(call, "calc_wall_solid");
}

void RebuildWall(Call& call) {
  MendWall(call, WholeWall(call));
}

void ResizeWall(Call& call, int64_t wholeBefore) {
  const int64_t whole = WholeWall(call);
  if (whole != wholeBefore && wholeBefore > 0) {
    const int64_t strength = WallStrength(call);
    MendWall(call, strength * whole / wholeBefore - strength);
  }
}

OPERATION(City, AddCityDefenseValue) {
  int64_t& lastRepair = call.Own<db::CityExt>().last_add_defense_time;
  Require(call.Now() >= lastRepair + RepairCoolDown, refusal::NotReady);
  MendWall(call, WholeConstant("city_wall_repair_effect"));
  lastRepair = call.Now();
}

}  // namespace server
