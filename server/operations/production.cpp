// What buildings bring forth: resources, troops and goods, and healed soldiers.
#include <algorithm>
#include <string>

#include "server/call.h"
#include "server/estate.h"
#include "server/quests.h"

namespace server {
namespace {

constexpr int64_t SecondsToFill = 8 * 3600;  // of what a building that yields something can hold
constexpr int64_t BoostSeconds = 86400;

/// What has gathered in a building since it was last emptied; half as much again with a boost.
int64_t YieldOf(Call& call, const Json& building, int64_t now) {
  // The most this building can hold, from the row of its current i_building.
  const int64_t room = call.kingdom.Row("buildings", building["i_building"].AsLong())["MaxStorage"].AsLong();
  // After eight hours the building is full, and further waiting adds nothing.
  const int64_t seconds = std::min(SecondsToFill, now - building["in_building"]["update_time"].AsLong());
  // Multiplied before it is divided, as whole numbers would otherwise give 0 for any time short of
  // the full eight hours. With room for 8000, two hours yield 8000 * 7200 / 28800 = 2000, or 3000
  // with a boost.
  const int64_t plain = room * seconds / SecondsToFill;
  return building["task_job_id"].AsLong() != 0 ? plain * 3 / 2 : plain;
}

// Empties all producing buildings at once and answers with the sum for each resource, under its
// id. A resource of which nothing was gathered is left out.
void CollectResources(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t now = Now() / 1000;
  for (const Producer& producer : Producers) {
    // The producers are listed by name, but the player's rows hold numbers, so both names are
    // looked up first.
    const int64_t type = call.kingdom.Row("building_type", producer.buildingType)["InternalId"].AsLong();
    const int64_t resource = call.kingdom.Row("resource_main", producer.resource)["InternalId"].AsLong();
    int64_t sum = 0;
    for (const Json* building :
         call.player->records.All("city_tile", Json::Object({{"i_building_type", type}, {"job_id", 0}}))) {
      // The yield has to be worked out before update_time is set to now, or it would be zero.
      // Buildings with a job_id aren't in the list and keep their old time.
      sum += YieldOf(call, *building, now);
      estate.SetBuilding((*building)["i_slot"].AsLong(),
                         Json::Object({{"in_building", Json::Object({{"update_time", now}})}}));
    }
    if (sum > 0) {
      estate.AddResource(resource, sum);
      call.payload.Set(std::to_string(resource), sum);
    }
  }
}

// The price comes from the building's own row in "buildings", so it is looked up by what stands in
// the slot now.
void BoostResourceBuilding(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  estate.AddDiamonds(
      -call.kingdom.Row("buildings", estate.Building(slot)["i_building"].AsLong())["SpeedupDiamond"]
           .AsLong());
  estate.Boost(slot, BoostSeconds);
}

// Training costs the troop's resources times the count, paid in advance. Timed training leads
// through a job, and the troops are fetched with CollectTroop; instant training adds them here.
void TrainTroop(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  const int64_t troop = call.Long("i_troop");
  const int64_t count = call.Long("count");
  const Json& row = call.kingdom.Row("unit_stats", troop);
  estate.Pay(row["TrainingResource"], count, call.Long("diamond"));
  if (call.arguments["instant"].AsBool()) {
    // A troop in the city counts in both maps, so they have to change together. No job is started
    // here, which is why the quest is counted by hand.
    estate.AddToMap("total_troop", troop, count);
    estate.AddToMap("city_troop", troop, count);
    Quests(call.kingdom, *call.player).Count("training", count);
    return;
  }
  // The trace is what CancelTask later reads to pay back: it needs the troop and the count.
  const int64_t job =
      estate.StartJob(JobKind::Training, row["TrainingTime"].AsLong() * count,
                      Json::Object({{"i_troop", troop}, {"troop_count", count}, {"i_slot", slot}}));
  // Ties the job to the slot; CancelTask knows only the slot and finds the job through this id.
  estate.SetBuilding(slot, Json::Object({{"task_job_id", job}}));
}

void CollectTroop(Call& call) {
  Estate estate = EstateOf(call);
  // A copy, since the building is emptied below. Its members are troop ids as text with their
  // counts.
  const Json waiting = estate.Building(call.Long("i_slot"))["in_building"];
  for (const Json::Member& troop : waiting.Members()) {
    const int64_t id = std::stoll(std::string(troop.Key()));
    estate.AddToMap("total_troop", id, troop.value.AsLong());
    estate.AddToMap("city_troop", id, troop.value.AsLong());
  }
  // Emptied after the troops are added, so that a second call finds nothing to collect.
  estate.SetBuilding(call.Long("i_slot"), Json::Object({{"in_building", Json::Object()}}));
}

// The troops leave both maps, as they entered them in CollectTroop, and nothing is paid back for
// them.
void DismissTroop(Call& call) {
  Estate estate = EstateOf(call);
  for (const Json::Member& troop : call.arguments["troops"].Members()) {
    const int64_t id = std::stoll(std::string(troop.Key()));
    estate.AddToMap("total_troop", id, -troop.value.AsLong());
    estate.AddToMap("city_troop", id, -troop.value.AsLong());
  }
}

// Works as TrainTroop does, with a resource in place of the troop: the ingredients are paid first,
// then the result is added at once or a job is started.
void CombineResource(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  const int64_t resource = call.Long("i_resource");
  const int64_t count = call.Long("count");
  const Json& row = call.kingdom.Row("resource_main", resource);
  estate.Pay(row["CombineReq"], count, call.Long("diamond"));
  if (call.arguments["instant"].AsBool()) {
    estate.AddResource(resource, count);
    return;
  }
  // The trace carries the ingredients themselves, so CancelTask can pay them back without looking
  // up the recipe.
  const int64_t job = estate.StartJob(
      JobKind::Composition, row["CombineTime"].AsLong() * count,
      Json::Object(
          {{"i_resource", resource}, {"count", count}, {"i_slot", slot}, {"resource", row["CombineReq"]}}));
  estate.SetBuilding(slot, Json::Object({{"task_job_id", job}}));
}

void CollectCombinedResource(Call& call) {
  Estate estate = EstateOf(call);
  const Json waiting = estate.Building(call.Long("i_slot"))["in_building"];
  for (const Json::Member& resource : waiting.Members()) {
    estate.AddResource(std::stoll(std::string(resource.Key())), resource.value.AsLong());
  }
  // Tells the client what it has received, from the copy made before the building is emptied.
  call.payload = waiting;
  estate.SetBuilding(call.Long("i_slot"), Json::Object({{"in_building", Json::Object()}}));
}

// The reverse of CombineResource. The negative count turns the payment into a gain: splitting 2 of
// a resource that takes 4 of another gives back 8.
void SplitResource(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t resource = call.Long("i_resource");
  const int64_t count = call.Long("count");
  estate.AddResource(resource, -count);
  estate.Pay(call.kingdom.Row("resource_main", resource)["CombineReq"], -count, 0);
}

/// Ends the work of a building's slot without its result, and gives back what it took.
void CancelTask(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t id = estate.Building(call.Long("i_slot"))["task_job_id"].AsLong();
  // Copied before the job is dropped, as the refund below depends on it.
  const Json trace = estate.Job(id)["trace"];
  estate.DropJob(id);
  // The trace shows what kind of work it was: training writes i_troop, combining writes
  // i_resource. An id of 0 means that the entry isn't there.
  if (const int64_t troop = trace["i_troop"].AsLong(); troop != 0) {
    estate.Pay(call.kingdom.Row("unit_stats", troop)["TrainingResource"], -trace["troop_count"].AsLong(), 0);
  } else if (trace["i_resource"].AsLong() != 0) {
    estate.Pay(trace["resource"], -trace["count"].AsLong(), 0);
  }
}

// Heals several kinds of troops in one job, whose length is the sum of all: 10 troops of 5 seconds
// and 4 of 20 make 130 seconds.
void HealTroop(Call& call) {
  Estate estate = EstateOf(call);
  Json wounded = estate.City()["hospital_troop"];
  int64_t seconds = 0;
  for (const Json::Member& troop : call.arguments["troops"].Members()) {
    const Json& row = call.kingdom.Row("unit_stats", std::stoll(std::string(troop.Key())));
    const int64_t count = troop.value.AsLong();
    estate.Pay(row["HealingResource"], count, 0);
    seconds += row["HealingTime"].AsLong() * count;
    // The total stays as it is while the job runs; only the number being healed is entered.
    wounded.Set(troop.Key(), Json::Object({{"total", wounded[troop.Key()]["total"]}, {"healing", count}}));
  }
  estate.AddDiamonds(-call.Long("diamond"));
  estate.SetCity(Json::Object({{"hospital_troop", wounded}}));
  const int64_t job =
      estate.StartJob(JobKind::Healing, seconds,
                      Json::Object({{"i_slot", call.Long("i_slot")}, {"troops", call.arguments["troops"]}}));
  estate.SetBuilding(call.Long("i_slot"), Json::Object({{"task_job_id", job}}));
  // Instant healing takes the same path and ends its job at once. This comes last, when the
  // wounded, the job and the slot have all been stored.
  if (call.operation == "City:HealTroopInstant") {
    estate.FinishJob(job);
  }
}

const Operations kProduction({{"City:CollectResources", &CollectResources},
                              {"City:BoostResourceBuilding", &BoostResourceBuilding},
                              {"City:TrainTroop", &TrainTroop},
                              {"City:CollectTroop", &CollectTroop},
                              {"City:DismissTroop", &DismissTroop},
                              {"City:CancelTrain", &CancelTask},
                              {"City:CombineResource", &CombineResource},
                              {"City:CollectCombinedResource", &CollectCombinedResource},
                              {"City:CancelResourceCombine", &CancelTask},
                              {"City:SplitResource", &SplitResource},
                              {"City:HealTroop", &HealTroop},
                              {"City:HealTroopInstant", &HealTroop},
                              {"City:CancelHealing", &CancelTask}});

}  // namespace
}  // namespace server
