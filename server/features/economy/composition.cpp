// Workshops: weapons and armour are made of other resources, and taken apart again.
#include <cmath>

#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/op/city.h"
#include "server/record/composition_trace.h"
#include "server/rules/operation.h"
#include "server/table/resource_main.h"
#include "server/table/resource_sub_type.h"

namespace server {
namespace {

// The goods stay in the workshop until CollectCombinedResource grants them. The deed is reported
// here, when the work ends, and not again when they are collected.
void FinishComposition(Call& call, const db::UserJob& job) {
  const auto trace = FromJson<CompositionTrace>(job.trace);
  LeaveInBuilding(call, trace.i_slot, {{trace.i_resource, trace.count}});
  Report(call, deed::Composed, trace.i_resource, trace.count);
}

const OnJobEnd finishComposition(JobKind::Composition, &FinishComposition);

}  // namespace

OPERATION(City, CombineResource) {
  const auto& resource = Row<table::ResourceMain>(in.i_resource);
  const auto& kind = Row<table::ResourceSubType>(resource.SubType);
  const db::CityTile& workshop = IdleBuildingIn(call, in.i_slot, kind.CombineBuildingReq);
  const std::string calculation = "calc_compose_resource_" + kind.Id;
  Require(workshop.level >= resource.CombineBuildingLevelReq, refusal::Locked);
  // Starts from base 0, so the capacity comes from the formula's row and the benefits alone.
  RequireCount(in.count, BoostedUp(call, calculation + "_capacity"));

  // Rounded up once for the whole batch: 3 pieces of 1.5 seconds take 5 seconds, not 6.
  const Amounts cost = resource.CombineReq * in.count;
  const auto seconds =
      static_cast<int64_t>(std::ceil(in.count * Boosted(call, calculation + "_time", resource.CombineTime)));
  // The wait costs diamonds only when it is skipped. Payment comes before the grant or the task,
  // so neither happens for a refused offer.
  Pay(call, cost,
      {.diamonds = in.diamond, .fee = in.instant ? PriceOfTime(Wait::ResourceCombine, seconds) : 0});
  if (in.instant) {
    Grant(call, in.i_resource, in.count);
    Report(call, deed::Composed, in.i_resource, in.count);
  } else {
    // The cost goes into the trace because CancelResourceCombine refunds half of it from there,
    // goods bought with diamonds included.
    StartTask(call, workshop, JobKind::Composition, seconds,
              ToJson(CompositionTrace{in.i_resource, in.count, in.i_slot, cost}));
  }
}

OPERATION(City, CollectCombinedResource) {
  const Amounts goods = TakeFromBuilding(
      call, in.i_slot, [](int64_t id) { return FindRow<table::ResourceMain>(id) != nullptr; });
  Grant(call, goods);
  call.payload = ToJson(goods);
}

OPERATION(City, CancelResourceCombine) {
  const db::UserJob& job = TaskIn(call, in.i_slot, JobKind::Composition);
  // Reads the trace before CancelJob ends the job that holds it.
  RefundHalf(call, FromJson<CompositionTrace>(job.trace).resource);
  CancelJob(call, job);
}

OPERATION(City, SplitResource) {
  const Amounts& parts = Row<table::ResourceMain>(in.i_resource).CombineReq;
  // A resource without CombineReq was not made of anything, so it can't be taken apart.
  Require(!parts.empty(), refusal::NotAllowed);
  RequireCount(in.count);
  Pay(call, {{in.i_resource, in.count}});
  // Gives back the full CombineReq: 2 pieces that took 5 of a resource each return 10.
  Grant(call, parts * in.count);
}

}  // namespace server
