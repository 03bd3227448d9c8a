// Buildings: constructing, upgrading and clearing land, what they yield, and the troops and goods that they
// make.
#include <algorithm>
#include <array>
#include <string>
#include <utility>
#include <vector>

#include "server/call.h"
#include "server/estate.h"
#include "server/quests.h"

namespace server {
namespace {

// Handles the calls that change a player's city. Each call reads its arguments, looks up costs and
// times in the kingdom's tables, and changes the player's records through an Estate. Work that
// takes time becomes a job: its id is kept on the building's tile, in job_id for construction and
// in task_job_id for training, combining and healing, and its trace tells later steps what the
// work was for. Cancelling therefore starts from the tile, finds the job and then reads the trace.
// The table at the end ties operation names to the functions.
Estate EstateOf(Call& call) {
  return Estate(call.kingdom, *call.player);
}

constexpr int64_t SecondsToFill = 8 * 3600;      // of what a building that yields something can hold
constexpr int CanUnlock = 100, Available = 200;  // states of an area

// Construction.

/// Begins a building's level, or has it at once.
void Build(Call& call, int64_t slot, int64_t type, int level) {
  // The level's row is looked up first, so a level beyond the last one fails before anything is
  // paid. Waiting work also needs one of the two queue columns to be 0; instant work takes no
  // builder and skips that check.
  Estate estate = EstateOf(call);
  const int64_t building = call.kingdom.BuildingOf(type, level);
  const Json& row = call.kingdom.Row("buildings", building);
  if (row.IsNull()) {
    call.Fail(1, "There is no such level.");
    return;
  }
  const bool isInstant = call.arguments["instant"].AsBool();
  if (!isInstant && estate.City()["free_queue_job_id"].AsLong() != 0 &&
      estate.City()["pay_queue_job_id"].AsLong() != 0) {
    call.Fail(2, "No builder is free.");
    return;
  }
  estate.Pay(row["ResourceCost"], 1, call.Long("diamond"));
  for (const Json::Member& item : row["ReqItem"].Members()) {
    // The keys are item ids written as text and the values are counts, so the count is negated to
    // take the items away.
    estate.AddItem(std::stoll(std::string(item.Key())), -item.value.AsLong());
  }
  // Read before the job starts, because the answer goes both into the job's trace and into the
  // choice of column below. The free builder is preferred, and the paid one is used only when the
  // free one is busy.
  const bool isFree = estate.City()["free_queue_job_id"].AsLong() == 0;
  // Instant work still becomes a job, with a time of 0, and is finished right below. Both ways
  // thus share the same trace and the same ending in FinishJob.
  const int64_t job = estate.StartJob(JobKind::Construction, isInstant ? 0 : row["BuildTime"].AsLong(),
                                      Json::Object({{"i_slot", slot},
                                                    {"i_building", building},
                                                    {"is_upgrade", level > 1},
                                                    {"resource", row["ResourceCost"]},
                                                    {"queue", isFree ? "free" : "pay"}}));
  // Only the type and the job are given here. The tile's level stays as it was while the work
  // runs, which CancelBuild relies on.
  estate.SetBuilding(slot, Json::Object({{"i_building_type", type}, {"job_id", job}}));
  if (isInstant) {
    estate.FinishJob(job);
  } else {
    // The column holds the job's id, and any value but 0 means that this builder is busy.
    estate.SetCity(Json::Object({{isFree ? "free_queue_job_id" : "pay_queue_job_id", job}}));
  }
}

// The tile is written with level 0 before Build runs, so that Build has a row to attach its job
// to. Level 0 marks a building whose first level isn't done yet.
void AddObject(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  const int64_t type = call.Long("i_building_type");
  if (!estate.Building(slot).IsNull()) {
    call.Fail(3, "Something stands there already.");
    return;
  }
  estate.SetBuilding(slot, Json::Object({{"i_building_type", type},
                                         {"i_building", call.kingdom.BuildingOf(type, 1)},
                                         {"level", 0},
                                         {"task_job_id", 0},
                                         {"status", 0}}));
  Build(call, slot, type, 1);
}

// The type comes from the tile and not from the call. A building at level 3 asks Build for level
// 4, and if the tables have no such level, Build fails with code 1.
void UpgradeObject(Call& call) {
  const Json building = EstateOf(call).Building(call.Long("i_slot"));
  Build(call, call.Long("i_slot"), building["i_building_type"].AsLong(), building["level"].AsInt() + 1);
}

void TransformBuild(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  const Json& level = call.kingdom.Row("buildings", estate.Building(slot)["i_building"].AsLong());
  const int64_t job = estate.StartJob(
      JobKind::Transform, level["TransformTime"].AsLong(),
      Json::Object(
          {{"i_slot", slot}, {"is_transform", true}, {"i_to_building", call.Long("i_building_type")}}));
  estate.SetBuilding(slot, Json::Object({{"job_id", job}}));
  estate.SetCity(Json::Object({{"free_queue_job_id", job}}));
}

void CancelBuild(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  // The job's id is read from the tile, so the job has to be dropped before the tile may be
  // removed.
  estate.DropJob(estate.Building(slot)["job_id"].AsLong());
  // At level 0 nothing was ever finished here, so the whole tile goes and the slot is free for
  // AddObject again. A building that was being upgraded keeps its tile and level.
  if (estate.Building(slot)["level"].AsLong() == 0) {
    call.player->records.Remove("city_tile", Json::Object({{"uid", call.player->uid}, {"i_slot", slot}}));
  }
}

// Serves both the free and the paid speed-up: the call names the job and the number of diamonds,
// and the job then ends as if its time had run out.
void Finish(Call& call) {
  Estate estate = EstateOf(call);
  estate.AddDiamonds(-call.Long("diamond"));
  estate.FinishJob(call.Long("job_id"));
}

void EarlyFreeQueue(Call& call) {
  constexpr int64_t Gift = 2 * 86400;
  Estate estate = EstateOf(call);
  // The job lasts 2 * 86400 = 172800 seconds, two days. Its id is stored as the status, so a
  // status other than 0 means that the second builder is hired.
  estate.SetCity(Json::Object({{"pay_queue_status", estate.StartJob(JobKind::HiredBuilder, Gift, {})}}));
}

// Land.

void SetBlock(Call& call, int state) {
  // The states of all areas share one column, so the object is copied, one area is changed and the
  // whole is written back. Writing just the one area would lose the others.
  Json blocks = EstateOf(call).City()["block_info"];
  blocks.Set(std::to_string(call.Long("i_slot_group")), state);
  EstateOf(call).SetCity(Json::Object({{"block_info", blocks}}));
}

void BlockCanUnlock(Call& call) {
  SetBlock(call, CanUnlock);
}

// Takes the resources and the items that the area's group asks for, then stores the state 200
// through SetBlock. The payload repeats the group so that the caller knows which area was opened.
void BlockUnlock(Call& call) {
  Estate estate = EstateOf(call);
  const Json& group = call.kingdom.Row("rural_slot_group", call.Long("i_slot_group"));
  estate.Pay(group["ResourceCost"], 1, call.Long("diamond"));
  for (const Json::Member& item : group["ItemCost"].Members()) {
    estate.AddItem(std::stoll(std::string(item.Key())), -item.value.AsLong());
  }
  SetBlock(call, Available);
  call.payload.Set("success", true);
  call.payload.Set("i_slot_group", call.Long("i_slot_group"));
}

// Yields.

void CollectResources(Call& call) {
  constexpr std::array<std::pair<const char*, const char*>, 4> yields{
      {{"ammo_plant", "resource_ammo"},
       {"energy_plant", "resource_energy"},
       {"material_plant", "resource_material"},
       {"house", "resource_gold"}}};
  Estate estate = EstateOf(call);
  const int64_t now = Now() / 1000;
  for (const auto& [building, resource] : yields) {
    const int64_t type = call.kingdom.Row("building_type", building)["InternalId"].AsLong();
    const int64_t id = call.kingdom.Row("resource_main", resource)["InternalId"].AsLong();
    int64_t sum = 0;
    std::vector<int64_t> slots;
    for (const Json* tile :
         call.player->records.All("city_tile", Json::Object({{"i_building_type", type}}))) {
      const int64_t room =
          call.kingdom.Row("buildings", (*tile)["i_building"].AsLong())["MaxStorage"].AsLong();
      // Time beyond eight hours doesn't count, as the building is full by then. An update_time
      // that reads as 0 gives far more than 28800 seconds and so counts as full.
      const int64_t seconds = std::min(SecondsToFill, now - (*tile)["in_building"]["update_time"].AsLong());
      // A storage below 1000 counts as 1000. The product comes before the division because whole
      // numbers would otherwise lose the share: with room for 4000 after two hours, 4000 * 7200 /
      // 28800 = 1000, while 7200 / 28800 alone is 0.
      sum += std::max<int64_t>(room, 1000) * seconds / SecondsToFill;
      slots.push_back((*tile)["i_slot"].AsLong());
    }
    // The walk above holds pointers to the player's rows, so the slots are only noted there and
    // the tiles are changed once it is over.
    for (const int64_t slot : slots) {
      estate.SetBuilding(slot, Json::Object({{"in_building", Json::Object({{"update_time", now}})}}));
    }
    if (sum > 0) {
      estate.AddResource(id, sum);
      // Only resources that yielded something appear in the payload, keyed by their id.
      call.payload.Set(std::to_string(id), sum);
    }
  }
}

// Troops and goods.

void TrainTroop(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  const int64_t troop = call.Long("i_troop");
  const int64_t count = call.Long("count");
  const Json& row = call.kingdom.Row("unit_stats", troop);
  estate.Pay(row["TrainingResource"], count, call.Long("diamond"));
  if (call.arguments["instant"].AsBool()) {
    estate.AddToMap("total_troop", troop, count);
    // The two maps move together here, in CollectTroop and in DismissTroop. A change to only one
    // would leave the total and the troops at home out of step.
    estate.AddToMap("city_troop", troop, count);
    Quests(call.kingdom, *call.player).Count("training", count);
    return;
  }
  const int64_t job =
      estate.StartJob(JobKind::Training, row["TrainingTime"].AsLong() * count,
                      Json::Object({{"i_troop", troop}, {"troop_count", count}, {"i_slot", slot}}));
  // The slot's task is how CancelTask finds this job again.
  estate.SetBuilding(slot, Json::Object({{"task_job_id", job}}));
}

void CollectTroop(Call& call) {
  Estate estate = EstateOf(call);
  // Finished troops wait in the tile as a map from troop id to count. It is taken as a copy, and
  // the tile's map is emptied at the end so that a second call finds nothing to add.
  const Json waiting = estate.Building(call.Long("i_slot"))["in_building"];
  for (const Json::Member& troop : waiting.Members()) {
    const int64_t id = std::stoll(std::string(troop.Key()));
    estate.AddToMap("total_troop", id, troop.value.AsLong());
    estate.AddToMap("city_troop", id, troop.value.AsLong());
  }
  estate.SetBuilding(call.Long("i_slot"), Json::Object({{"in_building", Json::Object()}}));
}

void DismissTroop(Call& call) {
  Estate estate = EstateOf(call);
  for (const Json::Member& troop : call.arguments["troops"].Members()) {
    const int64_t id = std::stoll(std::string(troop.Key()));
    estate.AddToMap("total_troop", id, -troop.value.AsLong());
    estate.AddToMap("city_troop", id, -troop.value.AsLong());
  }
}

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
  estate.SetBuilding(call.Long("i_slot"), Json::Object({{"in_building", Json::Object()}}));
}

// The reverse of combining: the pieces are taken away, and paying a negative count returns their
// ingredients. Splitting 3 pieces gives back three times what CombineReq lists.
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
  // Copied before the job is dropped, because the refund below still needs it.
  const Json trace = estate.Job(id)["trace"];
  estate.DropJob(id);
  // The trace shows which kind of work it was. Training stores i_troop, and its price is looked up
  // again; combining stores i_resource together with the price itself. The negative counts turn
  // payment into refund.
  if (const int64_t troop = trace["i_troop"].AsLong(); troop != 0) {
    estate.Pay(call.kingdom.Row("unit_stats", troop)["TrainingResource"], -trace["troop_count"].AsLong(), 0);
  } else if (trace["i_resource"].AsLong() != 0) {
    estate.Pay(trace["resource"], -trace["count"].AsLong(), 0);
  }
}

void HealTroop(Call& call) {
  Estate estate = EstateOf(call);
  Json wounded = estate.City()["hospital_troop"];
  int64_t seconds = 0;
  for (const Json::Member& troop : call.arguments["troops"].Members()) {
    const Json& row = call.kingdom.Row("unit_stats", std::stoll(std::string(troop.Key())));
    const int64_t count = troop.value.AsLong();
    // No diamonds are passed here, as the call's diamonds cover all troops together and are taken
    // once after the loop.
    estate.Pay(row["HealingResource"], count, 0);
    seconds += row["HealingTime"].AsLong() * count;
    // The total stays and only the number in healing is set: of 50 wounded with 20 chosen, the
    // entry becomes total 50, healing 20.
    wounded.Set(troop.Key(), Json::Object({{"total", wounded[troop.Key()]["total"]}, {"healing", count}}));
  }
  estate.AddDiamonds(-call.Long("diamond"));
  estate.SetCity(Json::Object({{"hospital_troop", wounded}}));
  const int64_t job =
      estate.StartJob(JobKind::Healing, seconds,
                      Json::Object({{"i_slot", call.Long("i_slot")}, {"troops", call.arguments["troops"]}}));
  estate.SetBuilding(call.Long("i_slot"), Json::Object({{"task_job_id", job}}));
  // Both healing operations share all steps up to here, and the instant one merely ends its job at
  // once.
  if (call.operation == "City:HealTroopInstant") {
    estate.FinishJob(job);
  }
}

const Operations kCity({{"City:AddObject", &AddObject},
                        {"City:UpgradeObject", &UpgradeObject},
                        {"City:TransformBuild", &TransformBuild},
                        {"City:CancelBuild", &CancelBuild},
                        {"City:CancelTransform", &CancelBuild},
                        {"City:FreeSpeedup", &Finish},
                        {"City:SpeedUpByDiamond", &Finish},
                        {"City:EarlyFreeQueue", &EarlyFreeQueue},
                        {"City:BlockCanUnlock", &BlockCanUnlock},
                        {"City:BlockUnlock", &BlockUnlock},
                        {"City:CollectResources", &CollectResources},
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
