// The beast hospital treats one beast at a time, which then waits there to be collected.
#include "server/features/beast/beasts.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/op/city.h"
#include "server/record/beast_healing_trace.h"
#include "server/rules/operation.h"
#include "server/table/beast.h"
#include "server/table/building_type.h"

namespace server {
namespace {

/// Refuses a beast that can't be treated or needn't be.
double SecondsToHeal(Call& call, const db::Beast& beast) {
  // A beast on the wall is not refused: HealBeast takes it down itself.
  Require(beast.march_id == 0, "This beast is not in your city.");
  // The mark stays until the beast is collected, so one whose treatment has ended is refused as
  // well.
  Require(beast.is_healing == 0, refusal::Busy);
  const int64_t missing = FullStamina(call) - beast.stamina;
  Require(missing > 0, "This beast has all its stamina.");
  // The boosted value is the time for one point of stamina: at 60 seconds, 30 missing points take
  // 1800.
  return Boosted(call, "calc_dinosaur_recover_time") * static_cast<double>(missing);
}

// The trace that HealBeast stored tells which beast lies in which slot. The beast is only left in
// the building here; its stamina and its is_healing mark change in CollectBeast.
void FinishBeastHealing(Call& call, const db::UserJob& job) {
  const auto treatment = FromJson<BeastHealingTrace>(job.trace);
  LeaveInBuilding(call, treatment.i_slot, {{treatment.i_beast, 1}});
}

const OnJobEnd finishBeastHealing(JobKind::BeastHealing, &FinishBeastHealing);

}  // namespace

OPERATION(City, HealBeast) {
  const auto& hospital = IdleBuildingIn(call, in.i_slot, IdOf<table::BuildingType>("dinosaur_hospital"));
  // Also holds while a treated beast still waits to be collected, even though no job runs any
  // more.
  Require(std::ranges::none_of(call.All<db::Beast>(call.uid), &db::Beast::is_healing), refusal::Busy);
  db::Beast& beast = call.Edit(OwnBeast(call, in.i_beast));
  // Must come before is_healing is set, or SecondsToHeal would refuse the beast as busy.
  const auto seconds = static_cast<int64_t>(SecondsToHeal(call, beast));
  StartTask(call, hospital, JobKind::BeastHealing, seconds, ToJson(BeastHealingTrace{in.i_slot, in.i_beast}));
  beast.is_healing = 1;
  beast.is_defend = 0;
}

OPERATION(City, CollectBeast) {
  const auto isBeast = [](int64_t id) { return FindRow<table::Beast>(id) != nullptr; };
  for (const auto& [id, count] : TakeFromBuilding(call, in.i_slot, isBeast)) {
    db::Beast& beast = call.Edit(OwnBeast(call, id));
    beast.is_healing = 0;
    // Full is what the level says at collection, not what it said when the treatment began.
    beast.stamina = FullStamina(call);
  }
}

// The beast leaves the hospital, too: the client sends it to the wall or on a march with the answer.
OPERATION(City, HealBeastByDiamond) {
  Require(OwnBeast(call, in.i_beast).is_healing != 0, refusal::NotAllowed);
  // No job is found when the treatment has already ended; the beast is then collected without
  // paying.
  if (const db::UserJob* job = FindJob(call, JobKind::BeastHealing)) {
    PayDiamonds(call, PriceOfTime(Wait::BeastHealing, job->time_end - call.Now()));
    // Ending the job puts the beast into the building, where the collection below looks for it.
    FinishJob(call, *job);
  }
  call.Run(op::CityCollectBeast{.i_slot = in.i_slot});
}

OPERATION(City, HealBeastInstant) {
  db::Beast& beast = call.Edit(OwnBeast(call, in.i_beast));
  // The price depends on the missing stamina, so it is taken before the stamina is filled. No job
  // starts and is_healing stays 0.
  PayDiamonds(call, PriceOfTime(Wait::BeastHealing, SecondsToHeal(call, beast)));
  beast.stamina = FullStamina(call);
}

}  // namespace server
