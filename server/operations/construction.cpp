// Constructing, upgrading and switching buildings, and opening the land that they stand on.
#include <algorithm>
#include <string>

#include "server/call.h"
#include "server/estate.h"

namespace server {
namespace {

// Runs the building side of a city: starting, upgrading, switching, cancelling and finishing work,
// and opening land. Work that has to wait first needs an idle builder; FindBuilder names the city
// column of one, and the job's id is later stored in that column to mark him as busy. The job's id
// also goes onto the tile, where CancelBuild finds it, and the job's trace keeps the costs for the
// refund. Checks come before payment, so a call that fails them changes nothing.
constexpr int CanUnlock = 100, Available = 200;  // states of an area
constexpr int Locked = 1;                        // of a building

void PayItems(Estate& estate, const Json& items) {
  for (const Json::Member& item : items.Members()) {
    estate.AddItem(std::stoll(std::string(item.Key())), -item.value.AsLong());
  }
}

/// The column of a builder who has nothing to do. Without one the call fails, and this is null.
const char* FindBuilder(Call& call) {
  const Json& city = EstateOf(call).City();
  if (city["free_queue_job_id"].AsLong() == 0) {
    return "free_queue_job_id";
  }
  // The second builder counts only while he is hired, which EarlyFreeQueue records by storing a
  // job's id as the status.
  if (city["pay_queue_status"].AsLong() != 0 && city["pay_queue_job_id"].AsLong() == 0) {
    return "pay_queue_job_id";
  }
  call.Fail(2, "No builder is free.");
  return nullptr;
}

/// Begins a building's level, or has it at once.
void Build(Call& call, int64_t type, int level) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  const int64_t building = call.kingdom.BuildingOf(type, level);
  const Json& row = call.kingdom.Row("buildings", building);
  if (row.IsNull()) {
    call.Fail(1, "There is no such level.");
    return;
  }
  const bool isInstant = call.arguments["instant"].AsBool();
  const char* builder = isInstant ? "" : FindBuilder(call);
  // Null means that FindBuilder has already failed the call, so Build leaves before anything is
  // paid. Instant work doesn't look for a builder.
  if (builder == nullptr) {
    return;
  }
  estate.Pay(row["ResourceCost"], 1, call.Long("diamond"));
  PayItems(estate, row["ReqItem"]);
  // A first level has no tile yet. It is created only now, after all checks, so a refused call
  // leaves the slot empty. Level 0 lets CancelBuild recognise a building that was never finished.
  if (level == 1) {
    estate.SetBuilding(slot, Json::Object({{"i_building_type", type},
                                           {"i_building", building},
                                           {"level", 0},
                                           {"task_job_id", 0},
                                           {"status", 0}}));
  }
  const int64_t job = estate.StartJob(
      JobKind::Construction, row["BuildTime"].AsLong(),
      Json::Object({{"i_slot", slot},
                    {"i_building", building},
                    {"is_upgrade", level > 1},
                    {"resource", row["ResourceCost"]},
                    {"queue", std::string_view(builder).starts_with("pay") ? "pay" : "free"}}));
  estate.SetBuilding(slot, Json::Object({{"job_id", job}}));
  if (isInstant) {
    estate.FinishJob(job);
  } else {
    // The name of the column is the one that FindBuilder returned, so the job lands on the builder
    // who was found idle.
    estate.SetCity(Json::Object({{builder, job}}));
  }
}

void AddObject(Call& call) {
  if (EstateOf(call).Building(call.Long("i_slot")).IsNull()) {
    Build(call, call.Long("i_building_type"), 1);
  } else {
    call.Fail(3, "Something stands there already.");
  }
}

// The next level follows from the tile: a building at level 3 asks for level 4. Build reads the
// slot from the call itself.
void UpgradeObject(Call& call) {
  const Json building = EstateOf(call).Building(call.Long("i_slot"));
  Build(call, building["i_building_type"].AsLong(), building["level"].AsInt() + 1);
}

void TransformBuild(Call& call) {
  const char* builder = FindBuilder(call);
  if (builder == nullptr) {
    return;
  }
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  // The building keeps its level when it changes its type: one at level 7 becomes the new type's
  // level 7, and the time is taken from that row.
  const int64_t target =
      call.kingdom.BuildingOf(call.Long("i_building_type"), estate.Building(slot)["level"].AsInt());
  const int64_t job =
      estate.StartJob(JobKind::Transform, call.kingdom.Row("buildings", target)["TransformTime"].AsLong(),
                      Json::Object({{"i_slot", slot}, {"is_transform", true}, {"i_to_building", target}}));
  estate.SetBuilding(slot, Json::Object({{"job_id", job}}));
  estate.SetCity(Json::Object({{builder, job}}));
}

/// Half of the costs come back.
void CancelBuild(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  const int64_t job = estate.Building(slot)["job_id"].AsLong();
  // Copied before DropJob, since the costs live in the job. The trace of a transformation holds no
  // costs, so cancelling one returns nothing here.
  const Json costs = estate.Job(job)["trace"]["resource"];
  for (const Json::Member& cost : costs.Members()) {
    // Whole numbers round the half down: of 125 paid, 62 come back. Items from ReqItem aren't in
    // the trace and aren't returned.
    estate.AddResource(std::stoll(std::string(cost.Key())), cost.value.AsLong() / 2);
  }
  estate.DropJob(job);
  // Without a finished level the tile disappears and AddObject can use the slot again; otherwise
  // the building stays at the level it had.
  if (estate.Building(slot)["level"].AsLong() == 0) {
    call.player->records.Remove("city_tile", Json::Object({{"uid", call.player->uid}, {"i_slot", slot}}));
  }
}

void UnlockBuild(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t slot = call.Long("i_slot");
  // Only a building with status 1 is changed and reported. For any other the call ends without a
  // failure and without a slot in the payload.
  if (estate.Building(slot)["status"].AsInt() == Locked) {
    estate.SetBuilding(slot, Json::Object({{"status", 0}}));
    call.payload.Set("i_slot", slot);
  }
}

void Finish(Call& call) {
  Estate estate = EstateOf(call);
  estate.AddDiamonds(-call.Long("diamond"));
  estate.FinishJob(call.Long("job_id"));
}

void EarlyFreeQueue(Call& call) {
  constexpr int64_t Gift = 2 * 86400;
  Estate estate = EstateOf(call);
  // The job runs for 172800 seconds, two days, and its id as the status is what makes FindBuilder
  // consider the second builder.
  estate.SetCity(Json::Object({{"pay_queue_status", estate.StartJob(JobKind::HiredBuilder, Gift, {})}}));
}

void SetBlock(Call& call, int state) {
  // All areas share this one column, so it is copied, changed for one area and written back whole
  // to keep the others.
  Json blocks = EstateOf(call).City()["block_info"];
  blocks.Set(std::to_string(call.Long("i_slot_group")), state);
  EstateOf(call).SetCity(Json::Object({{"block_info", blocks}}));
}

void BlockCanUnlock(Call& call) {
  SetBlock(call, CanUnlock);
}

void BlockUnlock(Call& call) {
  Estate estate = EstateOf(call);
  const Json& group = call.kingdom.Row("rural_slot_group", call.Long("i_slot_group"));
  estate.Pay(group["ResourceCost"], 1, call.Long("diamond"));
  PayItems(estate, group["ItemCost"]);
  SetBlock(call, Available);
  call.payload.Set("success", true);
  call.payload.Set("i_slot_group", call.Long("i_slot_group"));
}

const Operations kConstruction({{"City:AddObject", &AddObject},
                                {"City:UpgradeObject", &UpgradeObject},
                                {"City:TransformBuild", &TransformBuild},
                                {"City:CancelBuild", &CancelBuild},
                                {"City:CancelTransform", &CancelBuild},
                                {"City:UnlockBuild", &UnlockBuild},
                                {"City:FreeSpeedup", &Finish},
                                {"City:SpeedUpByDiamond", &Finish},
                                {"City:EarlyFreeQueue", &EarlyFreeQueue},
                                {"City:BlockCanUnlock", &BlockCanUnlock},
                                {"City:BlockUnlock", &BlockUnlock}});

}  // namespace
}  // namespace server
