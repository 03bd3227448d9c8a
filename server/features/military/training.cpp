// Training: a barracks trains one batch at a time, which waits in it until the player collects it.
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/features/economy/research.h"
#include "server/features/military/troops.h"
#include "server/features/throne/replacements.h"
#include "server/op/city.h"
#include "server/record/training_trace.h"
#include "server/rules/operation.h"
#include "server/table/unit_stats.h"
#include "server/table/unit_type.h"
#include "server/table/unit_type_class.h"

namespace server {
namespace {

// Takes a batch of troops from the order to the collection. TrainTroop checks the order, takes the
// price, and either adds the troops at once or starts a job whose trace describes the batch. When
// the job ends, FinishTraining reads the trace and leaves the troops in the building until
// CollectTroop fetches them; CancelTrain reads the same trace to give back resources. A batch
// joins the player's total only through AddTroops, so troops in training or waiting in a barracks
// aren't counted there.
int64_t BarracksTypeOf(const table::UnitStats& troop) {
  return Row<table::UnitType>(Row<table::UnitTypeClass>(troop.TroopClass).ParentType).BuildingType;
}

void FinishTraining(Call& call, const db::UserJob& job) {
  const auto batch = FromJson<TrainingTrace>(job.trace);
  LeaveInBuilding(call, batch.i_slot, {{batch.i_troop, batch.troop_count}});
  Report(call, deed::Trained, batch.i_troop, batch.troop_count);
}

const OnJobEnd finishTraining(JobKind::Training, &FinishTraining);

}  // namespace

OPERATION(City, TrainTroop) {
  const auto& troop = Row<table::UnitStats>(in.i_troop);
  const db::CityTile& barracks = IdleBuildingIn(call, in.i_slot, BarracksTypeOf(troop));
  Require(barracks.level >= troop.ReqBuildingLevel && HasResearched(call, troop.ReqResearches),
          refusal::Locked);
  RequireCount(in.count, BoostedDown(call, "calc_training_capacity"));

  // This is the price of the whole batch after boosts. The same amounts go into the trace, so a
  // refund follows what was asked here, even if the boosts change meanwhile.
  const Amounts cost = BoostedCost(call, "calc_training_resource_cost", troop.TrainingResource * in.count);
  // The plan must come before the payment, because the fee for an instant batch depends on its
  // seconds.
  const PlannedTraining plan = BeginTraining(call, troop, in.count);
  Pay(call, cost, {.diamonds = in.diamond, .fee = in.instant ? PriceOfTime(Wait::Train, plan.seconds) : 0});
  if (in.instant) {
    AddTroops(call, {{in.i_troop, in.count}});
    Report(call, deed::Trained, in.i_troop, in.count);
  } else {
    const TrainingTrace batch{.i_troop = in.i_troop,
                              .troop_count = in.count,
                              .i_slot = in.i_slot,
                              .resource = cost,
                              .replaced = plan.replaced};
    StartTask(call, barracks, JobKind::Training, plan.seconds, ToJson(batch));
  }
}

OPERATION(City, CollectTroop) {
  AddTroops(call, TakeFromBuilding(call, in.i_slot, &IsTroop));
}

OPERATION(City, CancelTrain) {
  const db::UserJob& job = TaskIn(call, in.i_slot, JobKind::Training);
  const auto batch = FromJson<TrainingTrace>(job.trace);
  // Half of the resources in the trace. The trace says nothing of diamonds, so none are returned
  // here.
  RefundHalf(call, batch.resource);
  ForgetReplacements(call, batch.replaced);
  CancelJob(call, job);
}

OPERATION(City, DismissTroop) {
  // The order matters: SendOutTroops refuses an empty order or more than stand in the city, and
  // lowers the city's count; LoseTroops then lowers the total. Troops away on a march can't be
  // dismissed.
  SendOutTroops(call, in.troops);
  LoseTroops(call, in.troops);
}

}  // namespace server
