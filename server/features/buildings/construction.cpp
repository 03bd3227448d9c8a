// Builders: constructing, upgrading and switching buildings.
#include "server/db/city_ext.h"
#include "server/db/user_status.h"
#include "server/features/buildings/buildings.h"
#include "server/features/buildings/healing.h"
#include "server/features/buildings/land.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/features/economy/production.h"
#include "server/features/economy/research.h"
#include "server/features/inventory/items.h"
#include "server/features/player/lord.h"
#include "server/op/city.h"
#include "server/record/construction_trace.h"
#include "server/record/transform_trace.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"
#include "server/table/resource_main.h"
#include "server/table/rural_building_num.h"
#include "server/table/rural_slot.h"
#include "server/table/shop_link.h"

namespace server {
namespace {

// Builders.

struct Builder {
  // Written into the job's trace, to tell which builder does the work.
  const char* queue;
  // The column with the job that this builder is working on, 0 while he is idle.
  int64_t db::CityExt::*job;
};
constexpr Builder OwnBuilder{"free", &db::CityExt::free_queue_job_id};
constexpr Builder HiredBuilder{"pay", &db::CityExt::pay_queue_job_id};

/// For work of that many seconds, which the hired builder has to finish before he leaves.
Builder IdleBuilder(Call& call, int64_t seconds) {
  const auto& city = call.Get<db::CityExt>(call.uid);
  // The player's own builder goes first. He doesn't leave, so the length of the work doesn't
  // matter to him.
  if (city.free_queue_job_id == 0) {
    return OwnBuilder;
  }
  // The status is 0 when nobody is hired, and the job is 0 when the hired builder has nothing to
  // do. He needs the first to be set and the second to be clear.
  Require(city.pay_queue_status != 0 && city.pay_queue_job_id == 0, "No builder is free.");
  const int64_t stay = JobOf(call, city.pay_queue_status).time_end - call.Now();
  // With 600 seconds left he takes work of 500. Work that is longer than his stay passes only if
  // the excess is no more than ClockSlack.
  Require(stay + ClockSlack >= seconds, "The hired builder leaves before this would be done.");
  return HiredBuilder;
}

// The job is noted twice, at the building and at the builder. FreeBuilding and FreeBuilder clear
// these when it goes. The slot needs its tile by now, which is why Build adds a building site
// first.
void Employ(Call& call, Builder builder, int64_t slot, int64_t job) {
  call.Own<db::CityTile>(slot).job_id = job;
  call.Own<db::CityExt>().*builder.job = job;
}

void FreeBuilder(Call& call, const db::UserJob& job) {
  // The third column is the hire itself. When that job goes, the status returns to 0 and
  // IdleBuilder no longer finds a hired builder.
  for (const auto column : {OwnBuilder.job, HiredBuilder.job, &db::CityExt::pay_queue_status}) {
    if (call.Get<db::CityExt>(call.uid).*column == job.job_id) {
      call.Own<db::CityExt>().*column = 0;
    }
  }
}

/// pay_queue_status is the job at whose end the hired builder leaves.
void HireBuilder(Call& call, int64_t seconds) {
  if (const db::UserJob* hired = FindJob(call, JobKind::HiredBuilder)) {
    // A second hire lengthens the first: one day left and two more make three. A separate job
    // would take over the status, and the time that was left would be lost.
    call.Edit(*hired).time_end += seconds;
  } else {
    call.Own<db::CityExt>().pay_queue_status = StartJob(call, JobKind::HiredBuilder, seconds);
  }
}

// What may be built, and its price.

int64_t MostOfType(Call& call, const table::BuildingType& type) {
  using Numbers = table::RuralBuildingNum;
  // Types that are missing here, the stronghold among them, may stand in a city once.
  constexpr std::pair<std::string_view, int64_t Numbers::*> columns[] = {
      {"material_plant", &Numbers::MaterialPlant},
      {"energy_plant", &Numbers::EnergyPlant},
      {"ammo_plant", &Numbers::AmmoPlant},
      {"house", &Numbers::House},
      {"hospital", &Numbers::Hospital},
      {"storehouse", &Numbers::Storehouse},
      {"military_tent", &Numbers::MilitaryTent},
      {"recycling_centre", &Numbers::RecyclingCentre}};
  const int64_t level = StrongholdLevel(call);
  // The numbers go by the stronghold's exact level. Without a row for it, the limit is 1 for the
  // listed types as well.
  const auto* numbers = FindRow<Numbers>([=](const Numbers& row) { return row.StrongholdLevel == level; });
  for (const auto& [id, column] : columns) {
    if (numbers && id == type.Id) {
      return numbers->*column;
    }
  }
  return 1;
}

/// Buildings that are being switched to the type count too.
void RequireRoomFor(Call& call, const table::BuildingType& type) {
  const auto isOfType = [&](const db::CityTile* building) {
    return building->i_building_type == type.InternalId;
  };
  const auto isBecomingOne = [&](const db::UserJob* job) {
    return KindOf(*job) == JobKind::Transform &&
           Row<table::Buildings>(FromJson<TransformTrace>(job->trace).i_to_building).Type == type.InternalId;
  };
  // With room for 4, three standing and one being switched make 4, and another is refused.
  // Building sites count as well, since they have a tile from the start.
  const int64_t count = std::ranges::count_if(call.All<db::CityTile>(call.uid), isOfType) +
                        std::ranges::count_if(call.All<db::UserJob>(call.uid), isBecomingOne);
  Require(count < MostOfType(call, type), "Your city has no room for more of these.");
}

Amounts CostOfLevel(Call& call, const table::Buildings& level) {
  Amounts cost;
  for (const auto& [id, amount] : level.ResourceCost) {
    const auto& resource = Row<table::ResourceMain>(id);
    const std::string sort =
        resource.Type == "composite_resource" ? resource.Type : resource.Id.substr(sizeof "resource");
    cost[id] = BoostedUp(call, "calc_building_" + sort + "_cost", amount);
  }
  return cost;
}

/// Takes what the player has of the shop's goods that a level needs, and gives the price of the rest.
int64_t PayShopGoods(Call& call, const Amounts& goods) {
  int64_t price = 0;
  for (const auto& [id, needed] : goods) {
    const auto& offer = Row<table::ShopLink>(id);
    // If 5 are needed and the player owns 3, those 3 are taken and the result is the price of 2.
    const int64_t owned = std::min(needed, Owned(call, offer.Itemid));
    Pay(call, {{offer.Itemid, owned}});
    price += offer.Price * (needed - owned);
  }
  return price;
}

/// The items that a level takes beside resources, whether they are bought for it or not.
Amounts ThingsFor(const table::Buildings& level) {
  Amounts things = level.ReqItem;
  for (const auto& [id, needed] : level.ReqShop) {
    // Added and not assigned, as ReqItem may name the same item.
    things[Row<table::ShopLink>(id).Itemid] += needed;
  }
  return things;
}

// The work.

void Complete(Call& call, int64_t slot, const table::Buildings& level, int64_t count) {
  SetBuilding(call, slot, level);
  Report(call, deed::Built, level.InternalId, count);
  call.Push("build_complete", Json::Object({{"i_slot", slot}}));
}

// Shared by instant work and finished jobs. A switch goes straight to Complete, and so brings no
// experience.
void CompleteLevel(Call& call, int64_t slot, const table::Buildings& level) {
  GainExperience(call, level.HeroXp);
  Complete(call, slot, level, 1);
}

// Common to new buildings and upgrades. The caller has checked the slot; what the level itself
// asks for is checked here, then paid, and then the work is done at once or given to a builder.
void Build(Call& call, int64_t slot, const table::Buildings* level, bool isInstant, int64_t diamonds) {
  Require(level != nullptr, "This building has reached its highest level.");
  Require(HasBuildings(call, level->ReqBuilding) && HasResearched(call, level->ReqResearch), refusal::Locked);
  const Amounts cost = CostOfLevel(call, *level);
  const int64_t seconds = BoostedUp(call, "calc_building_time_cost", level->BuildTime);
  // The free part of the time isn't charged: of 600 seconds with 200 free, 400 are priced. Work
  // that isn't instant has nothing to skip.
  const int64_t skipped = isInstant ? seconds - BoostedDown(call, "calc_building_free_speedup_time") : 0;
  Pay(call, level->ReqItem);
  // The fee joins the price of the shop goods that the player lacks and the price of the skipped
  // time.
  Pay(call, cost,
      {.diamonds = diamonds,
       .fee = PayShopGoods(call, level->ReqShop) + PriceOfTime(Wait::Construction, skipped)});
  // Instant work takes neither a builder nor a job, so it is possible while both builders are
  // busy.
  if (isInstant) {
    CompleteLevel(call, slot, *level);
    return;
  }
  const Builder builder = IdleBuilder(call, seconds);
  const bool isUpgrade = level->Level > 1;
  if (!isUpgrade) {  // a building site is the first level's building at level 0
    call.Add(db::CityTile{
        .uid = call.uid, .i_slot = slot, .i_building_type = level->Type, .i_building = level->InternalId});
  }
  // The trace keeps the cost after boosts, so a later refund goes by what was charged even if the
  // boosts have changed since. It also names the row to be reached, from which FinishConstruction
  // works.
  const ConstructionTrace trace{slot, level->InternalId, isUpgrade, cost, ThingsFor(*level), builder.queue};
  Employ(call, builder, slot, StartJob(call, JobKind::Construction, seconds, ToJson(trace)));
}

/// Boosts and the care of beasts go on while builders are there. All other work has to end first, also in
/// other buildings of the type: hospitals share theirs.
void RequireIdle(Call& call, const db::CityTile& building) {
  constexpr JobKind lasting[] = {JobKind::MaterialBoost, JobKind::EnergyBoost, JobKind::AmmoBoost,
                                 JobKind::GoldBoost, JobKind::BeastHealing};
  Require(IsReady(building), refusal::Busy);
  for (const db::CityTile* alike : call.All<db::CityTile>(call.uid)) {
    // The building itself is among these, so its own task is checked here too.
    if (alike->i_building_type == building.i_building_type && alike->task_job_id != 0) {
      Require(std::ranges::count(lasting, KindOf(JobOf(call, alike->task_job_id))) > 0, refusal::Busy);
    }
  }
}

const db::UserJob& BuildersJobIn(Call& call, int64_t slot, JobKind kind) {
  const db::UserJob& job = JobOf(call, BuildingIn(call, slot).job_id);
  // Keeps the two kinds of cancelling apart: without this, a construction could be ended as a
  // switch, without its refund or the removal of its building site.
  Require(KindOf(job) == kind, refusal::NotAllowed);
  return job;
}

void FinishConstruction(Call& call, const db::UserJob& job) {
  const auto trace = FromJson<ConstructionTrace>(job.trace);
  // The level comes from the trace, because the tile keeps its old level, or 0 for a site, until
  // the work is done.
  CompleteLevel(call, trace.i_slot, Row<table::Buildings>(trace.i_building));
}

/// What the building did as its former type ends. Nothing was paid for this, so it counts for nothing.
void FinishTransform(Call& call, const db::UserJob& job) {
  const auto trace = FromJson<TransformTrace>(job.trace);
  // Boosts and the care of beasts may still be running. They are finished while the tile has its
  // former type, before Complete changes it.
  if (const auto* task = call.Find<db::UserJob>(call.uid, BuildingIn(call, trace.i_slot).task_job_id)) {
    FinishJob(call, *task);
  }
  // Placing a building leaves these goods alone, so what is still there would otherwise carry over
  // to the new type.
  call.Own<db::CityTile>(trace.i_slot).in_building = Json::Object();
  Complete(call, trace.i_slot, Row<table::Buildings>(trace.i_to_building), 0);
}

const OnJobEnd finishConstruction(JobKind::Construction, &FinishConstruction);
const OnJobEnd finishTransform(JobKind::Transform, &FinishTransform);
const OnJobGone freeBuilder(&FreeBuilder);
const OnItemUse useBuilder("buildqueue",
                           [](Call& call, const ItemUse& use) { HireBuilder(call, use.Value()); });

}  // namespace

OPERATION(City, AddObject) {
  const auto& type = Row<table::BuildingType>(in.i_building_type);
  const auto& slot = Row<table::RuralSlot>(in.i_slot);
  Require(IsAreaOpen(call, slot.SlotGroup), refusal::Locked);
  Require(slot.SlotType == type.CityZone, "This building can't stand here.");
  // A building site has a tile too, so a slot where work has begun is refused.
  Require(!call.Find<db::CityTile>(call.uid, in.i_slot), "Something stands here already.");
  RequireRoomFor(call, type);
  Build(call, in.i_slot, BuildingLevel(in.i_building_type, 1), in.instant, in.diamond);
}

OPERATION(City, UpgradeObject) {
  const db::CityTile& building = BuildingIn(call, in.i_slot);
  RequireIdle(call, building);
  // At the highest level there is no next row, and Build refuses the null that comes of it.
  Build(call, in.i_slot, BuildingLevel(building.i_building_type, building.level + 1), in.instant, in.diamond);
}

OPERATION(City, CancelBuild) {
  const db::UserJob& job = BuildersJobIn(call, in.i_slot, JobKind::Construction);
  // The trace is read before the job is cancelled, as the refund and the last step depend on it.
  const auto trace = FromJson<ConstructionTrace>(job.trace);
  RefundHalf(call, trace.resource);
  RefundAll(call, trace.things);  // nobody gets half a deed
  CancelJob(call, job);
  // An upgraded building simply keeps its old level, which was never changed. A first level has
  // only its building site, and that has to go to free the slot.
  if (!trace.is_upgrade) {
    call.Remove(BuildingIn(call, in.i_slot));
  }
}

OPERATION(City, TransformBuild) {
  const db::CityTile& building = BuildingIn(call, in.i_slot);
  const auto& from = Row<table::BuildingType>(building.i_building_type);
  const auto& to = Row<table::BuildingType>(in.i_building_type);
  // The new type is entered at the same level. If it has no such level, this is null and the
  // switch is refused below.
  const table::Buildings* level = BuildingLevel(to.InternalId, building.level);
  RequireIdle(call, building);
  // Types can be switched among each other when they share the same Transform number. A 0 stands
  // for none, so two types that both have 0 don't match.
  Require(level && &from != &to && from.Transform != 0 && from.Transform == to.Transform && !in.instant,
          refusal::NotAllowed);
  RequireRoomFor(call, to);
  RequireNoPatients(call, building);
  CollectFrom(call, building);
  // The time comes from the present building's row and isn't shortened by boosts.
  const int64_t seconds = Row<table::Buildings>(building.i_building).TransformTime;
  const Builder builder = IdleBuilder(call, seconds);
  const TransformTrace trace{in.i_slot, building.i_building, true, level->InternalId, builder.queue};
  Employ(call, builder, in.i_slot, StartJob(call, JobKind::Transform, seconds, ToJson(trace)));
}

OPERATION(City, CancelTransform) {
  // Nothing is refunded, since a switch costs only time. The tile still has its former type and
  // level, so nothing has to be put back.
  CancelJob(call, BuildersJobIn(call, in.i_slot, JobKind::Transform));
}

/// Clients offer it while the stronghold is being raised to level 5, too.
OPERATION(City, EarlyFreeQueue) {
  const db::CityTile* stronghold = BestBuilding(call, "stronghold");
  // A job on a stronghold of level 4 means that it is on its way to level 5. Otherwise the
  // ordinary gate decides.
  if (!stronghold || stronghold->level != 4 || stronghold->job_id == 0) {
    RequireFeature(call, "second_build_queue");
  }
  // Sets the mark and tests its former value in one step, so a second request is refused.
  Require(std::exchange(call.Own<db::UserStatus>().early_free_build_queue, 1) == 0, refusal::AlreadyDone);
  HireBuilder(call, WholeConstant("free_second_line_timer"));
}

}  // namespace server
