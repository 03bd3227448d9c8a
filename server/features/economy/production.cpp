// Houses and plants: what gathers in them, and boosts.
#include "server/features/economy/production.h"

#include "server/features/beast/beasts.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/inventory/items.h"
#include "server/op/city.h"
#include "server/rules/operation.h"
#include "server/table/benefit_calc.h"
#include "server/table/producer.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

// Parts of in_building.
constexpr const char* LastCollected = "update_time";
constexpr const char* RateStart = "rate_time";         // when its rate has changed since then
constexpr const char* PastYield = "past_yield";        // at the rates before
constexpr const char* PastBoosts = "boosted_seconds";  // at this rate
constexpr const char* IsBoosted = "gen_boost";         // the client shows it with the yield

// Null for a building that gathers nothing, which is how the rest of the code tells plants from
// other buildings.
const table::Producer* ProducerOf(const db::CityTile& building) {
  return FindRow<table::Producer>(
      [&](const table::Producer& row) { return row.BuildingType == building.i_building_type; });
}

// Replaces the whole object, so that the yield, the boosted seconds and the start of the rate kept
// from before go as well. Left in place, they would be paid out again at the next collection.
void EmptyPlant(Call& call, const db::CityTile& building, int64_t when) {
  Json& held = call.Edit(building).in_building = Json::Object({{LastCollected, when}});
  // A job outlasts the collection, so its mark has to be put back into the new object.
  if (building.task_job_id != 0) {
    held.Set(IsBoosted, 1);
  }
}

/// A boost adds what the building yields by itself. It counts for the time in which it has run, whenever the
/// plant is emptied.
int64_t YieldIn(Call& call, int64_t seconds, int64_t boostedSeconds, const db::CityTile& building,
                const table::Producer& producer) {
  const auto& yield = Row<table::BenefitCalc>(producer.Yield);
  double own = 0;
  for (const Benefit& benefit : Row<table::Buildings>(building.i_building).BenefitId) {
    own += benefit.benefit_id == yield.BaseBenefit ? benefit.benefit_value : 0;
  }
  // Rates are per hour, and the fraction is cut off. If a building's own 1,000 become 1,200 with
  // benefits, an hour of which half was boosted gives (3,600 * 1,200 + 1,800 * 1,000) / 3,600 =
  // 1,700.
  return static_cast<int64_t>((seconds * Boosted(call, yield.Id, own) + boostedSeconds * own) / Hour);
}

/// The part of these seconds in which the plant has worked at its present rate: until now, or until it was
/// full.
int64_t WorkBetween(Call& call, const db::CityTile& building, int64_t start, int64_t end) {
  const Json& state = building.in_building;
  const int64_t emptied = state[LastCollected].AsLong();
  // The storage is measured in seconds of work, not in goods, so a change of rate doesn't move the
  // time at which the plant is full.
  const int64_t full = emptied + Row<table::Buildings>(building.i_building).MaxStorage;
  // The latest start and the earliest end count. Emptied at 1,000 with room for 36,000 seconds, at
  // a new rate since 5,000, and boosted from 8,000 to 12,000: at 10,000 the boost has worked for
  // 10,000 - 8,000 = 2,000 seconds. The 0 catches spans that don't overlap, such as a boost begun
  // after the plant was full.
  return std::max<int64_t>(
      0, std::min({full, call.Now(), end}) - std::max({emptied, state[RateStart].AsLong(), start}));
}

// Cut to the present rate, because boosted time before the last change of rate is already part of
// past_yield.
int64_t SecondsOfBoost(Call& call, const db::CityTile& building, const db::UserJob& boost) {
  return WorkBetween(call, building, boost.time_start, boost.time_end);
}

// Adds what was made at former rates to the work at the present one. Boosts that have ended are in
// boosted_seconds; one that still runs is counted up to now. Nothing is written, so it can be
// asked at any time.
int64_t YieldOf(Call& call, const db::CityTile& building, const table::Producer& producer) {
  int64_t boosted = building.in_building[PastBoosts].AsLong();
  if (building.task_job_id != 0) {
    boosted += SecondsOfBoost(call, building, JobOf(call, building.task_job_id));
  }
  return building.in_building[PastYield].AsLong() +
         YieldIn(call, WorkBetween(call, building, 0, call.Now()), boosted, building, producer);
}

/// What a plant holds was made at the rate that is about to change.
void KeepYield(Call& call, const db::CityTile& building) {
  const table::Producer* producer = ProducerOf(building);
  if (producer != nullptr && !building.in_building.IsEmpty()) {
    // Worked out before the first write, since it reads the fields that are replaced below.
    // Afterwards the present rate has worked for 0 seconds, so YieldOf still gives the same
    // number, and a second call at the same moment changes nothing. The time of the last
    // collection stays, and with it the time at which the plant is full.
    const int64_t yield = YieldOf(call, building, *producer);
    Json& state = call.Edit(building).in_building;
    state.Set(PastYield, yield);
    state.Set(RateStart, call.Now());
    state.Set(PastBoosts, 0);
  }
}

// Has to run while i_building still names the old row, as both the rate and the storage are read
// from it.
void KeepYieldAtRebuilding(Call& call, const Deed& rebuilding) {
  if (const auto* building = call.Find<db::CityTile>(call.uid, rebuilding.subject)) {
    KeepYield(call, *building);
  }
}

void KeepYieldAtBenefit(Call& call, int64_t benefit) {
  for (const auto& producer : Rows<table::Producer>()) {
    // Only plants whose yield is raised by this benefit need to be settled. This must happen
    // before the new value holds, or the past hours would be paid at the new rate.
    if (std::ranges::count(Row<table::BenefitCalc>(producer.Yield).PercentParam, benefit) == 0) {
      continue;
    }
    for (const db::CityTile* building : call.All<db::CityTile>(call.uid)) {
      if (building->i_building_type == producer.BuildingType) {
        KeepYield(call, *building);
      }
    }
  }
}

/// Those that are neither locked nor under construction.
std::vector<const db::CityTile*> PlantsOf(Call& call) {
  auto buildings = call.All<db::CityTile>(call.uid);
  // Callers rely on this to use the result of ProducerOf without a check for null.
  std::erase_if(buildings, [](const db::CityTile* building) {
    return ProducerOf(*building) == nullptr || !IsReady(*building);
  });
  return buildings;
}

// Once the job is gone, YieldOf can't see the boost any more, so its seconds move into
// boosted_seconds. They are cut off at the job's end time, so a job that is ended late adds
// nothing extra. The slot comes from the trace that BoostPlant wrote.
void RememberBoost(Call& call, const db::UserJob& boost) {
  db::CityTile& building = call.Edit<db::CityTile>(call.uid, boost.trace["i_slot"].AsLong());
  const int64_t earlier = building.in_building[PastBoosts].AsLong();
  building.in_building.Set(PastBoosts, earlier + SecondsOfBoost(call, building, boost));
  building.in_building.Remove(IsBoosted);
}

/// A boost that runs already is made longer.
void BoostPlant(Call& call, const db::CityTile& building, int64_t seconds) {
  const table::Producer* producer = ProducerOf(building);
  Require(producer != nullptr && building.level > 0, refusal::NotAllowed);
  if (building.task_job_id != 0) {
    // One job covers both boosts, with its old start and trace: a day added to a day makes one
    // boost of two days.
    call.Edit<db::UserJob>(call.uid, building.task_job_id).time_end += seconds;
  } else {
    StartTask(call, building, static_cast<JobKind>(producer->BoostJob), seconds,
              Json::Object({{"i_slot", building.i_slot}}));
    call.Edit(building).in_building.Set(IsBoosted, 1);
  }
}

void UseBoost(Call& call, const ItemUse& use) {
  const db::CityTile& building = BuildingIn(call, use.in.i_slot);
  const table::Producer* producer = ProducerOf(building);
  // The producer's row names the type of item that boosts it, so an item for another kind of plant
  // is refused.
  Require(producer != nullptr && producer->BoostItemType == use.item.Type, refusal::NotAllowed);
  BoostPlant(call, building, use.Value());
}

/// A newly built plant starts empty.
void BeginProduction(Call& call, const Deed&) {
  for (const db::CityTile* building : call.All<db::CityTile>(call.uid)) {
    // Looks through all buildings, but those that gather already have something in in_building and
    // keep it.
    if (building->level > 0 && ProducerOf(*building) && building->in_building.IsEmpty()) {
      EmptyPlant(call, *building, call.Now());
    }
  }
}

void Credit(Call& call, const Amounts& collected) {
  Grant(call, collected);
  for (const auto& [resource, amount] : collected) {
    Report(call, deed::Collected, resource, amount);
  }
}

void FillPlants(Call& call, Account account) {
  for (const db::CityTile* building : call.All<db::CityTile>(call.uid)) {
    if (ProducerOf(*building)) {
      // Anyone but a new player finds a day's yield waiting, or less where the storage is full
      // sooner.
      EmptyPlant(call, *building, account == Account::New ? call.Now() : call.Now() - Day);
    }
  }
}

const OnNewPlayer fillPlants(&FillPlants);
const OnJobEnd endMaterialBoost(JobKind::MaterialBoost, &RememberBoost);
const OnJobEnd endEnergyBoost(JobKind::EnergyBoost, &RememberBoost);
const OnJobEnd endAmmoBoost(JobKind::AmmoBoost, &RememberBoost);
const OnJobEnd endGoldBoost(JobKind::GoldBoost, &RememberBoost);
const OnDeed keepYieldAtRebuilding(deed::Rebuilds, &KeepYieldAtRebuilding);
const OnBenefitChange keepYieldAtBenefit(&KeepYieldAtBenefit);
const OnDeed beginProduction(deed::Built, &BeginProduction);
const OnItemUse useBoost({"materialboost", "energyboost", "ammoboost", "goldboost"}, &UseBoost);
const OnItemUse useResource(
    "resource",
    [](Call& call, const ItemUse& use) {
      Grant(call, IdOf<table::ResourceMain>(use.item.Para1), use.Value());
    },
    [](Call& call, const table::Itemlist& item) {
      return UsefulForBeasts(call, IdOf<table::ResourceMain>(item.Para1));
    });

}  // namespace

Amounts ProductionIn(Call& call, int64_t seconds) {
  Amounts production;
  for (const db::CityTile* plant : PlantsOf(call)) {
    const table::Producer& producer = *ProducerOf(*plant);
    // Takes a running boost as if it lasted for the whole time asked about. The storage sets no
    // limit here.
    const int64_t boosted = plant->task_job_id != 0 ? seconds : 0;
    production[producer.Resource] += YieldIn(call, seconds, boosted, *plant, producer);
  }
  return production;
}

Amounts WaitingInPlants(Call& call) {
  Amounts waiting;
  for (const db::CityTile* plant : PlantsOf(call)) {
    if (const int64_t yield = YieldOf(call, *plant, *ProducerOf(*plant)); yield > 0) {
      waiting[ProducerOf(*plant)->Resource] += yield;
    }
  }
  return waiting;
}

void CollectFrom(Call& call, const db::CityTile& building) {
  if (const table::Producer* producer = ProducerOf(building)) {
    // The yield has to be read before EmptyPlant drops what it is worked out from.
    const int64_t yield = YieldOf(call, building, *producer);
    EmptyPlant(call, building, call.Now());
    Credit(call, {{producer->Resource, yield}});
  } else if (!building.in_building.IsEmpty()) {
    // Not a plant, but something lies in it: the operation for workshops hands it out.
    call.Run(op::CityCollectCombinedResource{building.i_slot});
  }
}

OPERATION(City, CollectResources) {
  // Summed up before the first plant is emptied, since an emptied one yields 0.
  const Amounts collected = WaitingInPlants(call);
  for (const db::CityTile* plant : PlantsOf(call)) {
    // A plant that hasn't made a whole unit yet is left alone. Emptying it would throw away the
    // seconds it has worked.
    if (YieldOf(call, *plant, *ProducerOf(*plant)) > 0) {
      EmptyPlant(call, *plant, call.Now());
    }
  }
  Credit(call, collected);
  call.payload = ToJson(collected);
}

OPERATION(City, BoostResourceBuilding) {
  const db::CityTile& building = BuildingIn(call, in.i_slot);
  // The price stands in the building's own row, so it can differ by level. Buying again while a
  // boost runs adds another day.
  PayDiamonds(call, Row<table::Buildings>(building.i_building).SpeedupDiamond);
  BoostPlant(call, building, Day);
}

}  // namespace server
