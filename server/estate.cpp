// Keeps the rows of a player's city right.
#include "server/estate.h"

#include <algorithm>
#include <string>
#include <vector>

#include "server/quests.h"

namespace server {
namespace {

constexpr int64_t Day = 86400;

int64_t Seconds() {
  // Now() is divided down to whole seconds, the unit in which the jobs' start and end times are
  // kept.
  return Now() / 1000;
}

/// Where a resource is kept: in a column of its own, or in one that holds many by their ids.
struct Place {
  const char* table;
  const char* column;
  // True when the column is an object from resource id to amount, false when it is a single
  // number.
  bool isMap;
};

// Resource and AddResource both ask here, so reading and writing can't disagree about the place. A
// type that isn't named below lands in "special_resource".
Place PlaceOf(const Json& resource) {
  const std::string_view type = resource["Type"].Text();
  if (type == "diamond") {
    return {"user_info_ext", "diamond", false};
  }
  if (type == "gold" || type == "reservist") {
    return {"city_ext", type == "gold" ? "gold" : "reservist", false};
  }
  return {"city_ext",
          type == "basic_resource"       ? "basic_resource"
          : type == "composite_resource" ? "composite_resource"
                                         : "special_resource",
          true};
}

}  // namespace

void Estate::AddTo(std::string_view table, std::string_view column, int64_t amount) {
  const int64_t owned = _player.records.Find(table, Owner())[column].AsLong();
  // The result is held at zero: 30 owned and -50 added leaves 0, and the missing 20 are dropped
  // without a word. Whoever takes something must check first that it is there.
  _player.records.Set(table, Owner(), Json::Object({{column, std::max<int64_t>(0, owned + amount)}}));
}

void Estate::SetCity(const Json& changes) {
  _player.records.Set("city_ext", Owner(), changes);
}

void Estate::AddToMap(std::string_view column, int64_t id, int64_t amount) {
  // This is a copy of the whole map. One entry is changed in it and the map is written back as a
  // whole, so the other ids keep their amounts. A column that holds no object yet starts as an
  // empty one.
  Json numbers = City()[column];
  if (!numbers.IsObject()) {
    numbers = Json::Object();
  }
  const std::string key = std::to_string(id);
  const int64_t sum = numbers[key].AsLong() + amount;
  numbers.Set(key, std::max<int64_t>(0, sum));
  SetCity(Json::Object({{column, numbers}}));
}

int64_t Estate::Resource(int64_t id) const {
  const Place place = PlaceOf(_kingdom.Row("resource_main", id));
  const Json& column = _player.records.Find(place.table, Owner())[place.column];
  return place.isMap ? column[std::to_string(id)].AsLong() : column.AsLong();
}

void Estate::AddResource(int64_t id, int64_t amount) {
  const Place place = PlaceOf(_kingdom.Row("resource_main", id));
  if (place.isMap) {
    AddToMap(place.column, id, amount);
  } else {
    AddTo(place.table, place.column, amount);
  }
}

void Estate::Pay(const Json& costs, int64_t count, int64_t diamonds) {
  for (const Json::Member& cost : costs.Members()) {
    // The keys are resource ids as text, and std::stoll throws on one that isn't a number. A cost
    // of 100 with a count of 3 takes 300. Whatever the player lacks is cut off at zero by
    // AddResource, which is why the diamonds for it are passed separately.
    AddResource(std::stoll(std::string(cost.Key())), -cost.value.AsLong() * count);
  }
  AddDiamonds(-diamonds);
}

int64_t Estate::Item(int64_t id) const {
  return _player.records.Find("package", Json::Object({{"uid", _player.uid}, {"i_item", id}}))["quantity"]
      .AsLong();
}

void Estate::AddItem(int64_t id, int64_t amount) {
  const Json keys = Json::Object({{"uid", _player.uid}, {"i_item", id}});
  const int64_t left = Item(id) + amount;
  // A quantity of zero or less removes the row, so a row written here has at least one piece.
  if (left > 0) {
    _player.records.Set("package", keys, Json::Object({{"quantity", left}}));
  } else {
    _player.records.Remove("package", keys);
  }
}

// The thing itself isn't taken from the package here; that is up to the caller. `target` is read
// only for speedups and boosts.
void Estate::UseItem(int64_t id, int64_t amount, const Json& target) {
  const Json& item = _kingdom.Row("itemlist", id);
  const std::string_view type = item["Type"].Text();
  // The fraction is dropped before multiplying: a value of 2.5 used 4 times gives 8, not 10.
  const auto value = static_cast<int64_t>(item["Value"].AsDouble()) * amount;
  if (type.ends_with("speedup")) {
    Hurry(target["job_id"].AsLong(), value);
  } else if (type.ends_with("boost")) {
    Boost(target["i_slot"].AsLong(), value);
  } else if (type == "resource") {
    AddResource(_kingdom.Row("resource_main", item["Para1"].Text())["InternalId"].AsLong(), value);
  } else if (type.find("queue") != std::string_view::npos) {
    // The column holds the id of the hired builder's job. While that job exists, a negative Hurry
    // moves its end later by the full value. Otherwise a new job starts that lasts at least a day,
    // so 3600 seconds become 86400.
    const int64_t hired = City()["pay_queue_status"].AsLong();
    if (hired != 0 && !Job(hired).IsNull()) {
      Hurry(hired, -value);
    } else {
      SetCity(
          Json::Object({{"pay_queue_status", StartJob(JobKind::HiredBuilder, std::max(value, Day), {})}}));
    }
  }
}

const Json& Estate::Building(int64_t slot) const {
  return _player.records.Find("city_tile", Json::Object({{"uid", _player.uid}, {"i_slot", slot}}));
}

void Estate::SetBuilding(int64_t slot, const Json& changes) {
  _player.records.Set("city_tile", Json::Object({{"uid", _player.uid}, {"i_slot", slot}}), changes);
}

int64_t Estate::SlotOf(std::string_view buildingType) const {
  // City tiles keep the type's number, so the text id has to be translated first.
  const int64_t type = _kingdom.Row("building_type", buildingType)["InternalId"].AsLong();
  return _player.records
      .Find("city_tile", Json::Object({{"uid", _player.uid}, {"i_building_type", type}}))["i_slot"]
      .AsLong();
}

void Estate::Boost(int64_t slot, int64_t seconds) {
  const Json& type = _kingdom.Row("building_type", Building(slot)["i_building_type"].AsLong());
  const auto producer = std::ranges::find(Producers, type["Id"].Text(), &Producer::buildingType);
  // Only the types in Producers can be boosted; for another building nothing happens. The job goes
  // into "task_job_id", apart from the "job_id" of the same tile.
  if (producer != Producers.end()) {
    SetBuilding(slot, Json::Object({{"task_job_id",
                                     StartJob(producer->boost, seconds, Json::Object({{"i_slot", slot}}))}}));
  }
}

int64_t Estate::StartJob(JobKind kind, int64_t seconds, Json trace) {
  const int64_t id = ++_player.lastJob;
  _player.records.Set("user_job", Json::Object({{"uid", _player.uid}, {"job_id", id}}),
                      Json::Object({{"event_type", static_cast<int>(kind)},
                                    {"state", 1},
                                    {"time_start", Seconds()},
                                    {"time_end", Seconds() + std::max<int64_t>(1, seconds)},
                                    {"trace", std::move(trace)}}));
  return id;
}

const Json& Estate::Job(int64_t id) const {
  return _player.records.Find("user_job", Json::Object({{"uid", _player.uid}, {"job_id", id}}));
}

void Estate::Hurry(int64_t job, int64_t seconds) {
  const Json& row = Job(job);
  if (!row.IsNull()) {
    // The end moves earlier, or later for negative seconds. An end at 1000 hurried by 300 becomes
    // 700; if it is 750 now, the job finishes in this very call. FinishDueJobs also ends other
    // jobs that are due, so rows read before calling Hurry may have changed or gone afterwards.
    _player.records.Set("user_job", Json::Object({{"uid", _player.uid}, {"job_id", job}}),
                        Json::Object({{"time_end", row["time_end"].AsLong() - seconds}}));
    FinishDueJobs();
  }
}

bool Estate::FinishDueJobs() {
  // The ids are gathered first because FinishJob removes rows from the table that this loop walks
  // through. A job whose end equals the current second is already due.
  std::vector<int64_t> due;
  for (const Json* job : _player.records.All("user_job")) {
    if ((*job)["time_end"].AsLong() <= Seconds()) {
      due.push_back((*job)["job_id"].AsLong());
    }
  }
  for (const int64_t job : due) {
    FinishJob(job);
  }
  return !due.empty();
}

void Estate::DropJob(int64_t id) {
  _player.records.Remove("user_job", Json::Object({{"uid", _player.uid}, {"job_id", id}}));
  // Queues and tiles refer to the job by its id. They are set back to 0 with it, or they would
  // seem busy with a job that no longer exists.
  for (const char* queue : {"free_queue_job_id", "pay_queue_job_id", "pay_queue_status"}) {
    if (City()[queue].AsLong() == id) {
      SetCity(Json::Object({{queue, 0}}));
    }
  }
  for (const char* column : {"job_id", "task_job_id"}) {
    const Json& building =
        _player.records.Find("city_tile", Json::Object({{"uid", _player.uid}, {column, id}}));
    if (!building.IsNull()) {
      SetBuilding(building["i_slot"].AsLong(), Json::Object({{column, 0}}));
    }
  }
}

void Estate::FinishJob(int64_t id) {
  // This must be a copy: DropJob removes the row, while `trace` is still read from it afterwards.
  // A second call for the same id finds no row and does nothing, so a job can't pay out twice.
  const Json job = Job(id);
  if (job.IsNull()) {
    return;
  }
  DropJob(id);
  const Json& trace = job["trace"];
  const int64_t slot = trace["i_slot"].AsLong();
  switch (static_cast<JobKind>(job["event_type"].AsInt())) {
    case JobKind::Construction:
      FinishBuilding(trace);
      return;
    case JobKind::Transform:
      FinishTransform(trace);
      return;
    case JobKind::Training:
      Quests(_kingdom, _player).Count("training", trace["troop_count"].AsLong());
      // The trained troops are put into the building as an amount under their id, and aren't added
      // to "city_troop" here. Composition does the same with its resource.
      SetBuilding(slot,
                  Json::Object({{"in_building", Json::Object({{std::to_string(trace["i_troop"].AsLong()),
                                                               trace["troop_count"].AsLong()}})}}));
      return;
    case JobKind::Composition:
      SetBuilding(slot,
                  Json::Object({{"in_building", Json::Object({{std::to_string(trace["i_resource"].AsLong()),
                                                               trace["count"].AsLong()}})}}));
      return;
    case JobKind::Research:
      Quests(_kingdom, _player).Count("research", 1);
      // DropJob clears queues and tiles but not the research table, so the reference there is
      // cleared here.
      _player.records.Set(
          "research", Json::Object({{"uid", _player.uid}, {"i_research_group", trace["i_group"].AsLong()}}),
          Json::Object({{"job_id", 0}}));
      return;
    case JobKind::Healing:
      FinishHealing(trace);
      return;
    // Boosts, hired builders and repairs have no result to hand over: DropJob above was all they
    // need.
    default:
      return;
  }
}

void Estate::FinishBuilding(const Json& trace) {
  const int64_t slot = trace["i_slot"].AsLong();
  const Json& level = _kingdom.Row("buildings", trace["i_building"].AsLong());
  SetBuilding(slot, Json::Object({{"i_building", trace["i_building"]}, {"level", level["Level"]}}));
  if (level["Level"].AsInt() == 1 && level["MaxStorage"].AsLong() > 0) {  // a new producer starts empty
    // The update time set here is the moment of completion.
    SetBuilding(slot, Json::Object({{"in_building", Json::Object({{"update_time", Seconds()}})}}));
  }
  _player.Notify("build_complete", Json::Object({{"i_slot", slot}}));
  Quests(_kingdom, _player).LookAtBuildings();
  // Experience and both powers are added on top of what the player has, each time with the amounts
  // of the finished level's row.
  AddTo("user_info_ext", "xp", level["HeroXp"].AsLong());
  AddTo("user_info_ext", "battle_power", level["BattlePower"].AsLong());
  AddTo("user_info_ext", "economic_power", level["EconomicPower"].AsLong());
  // The stronghold's level is also kept in two other tables, which have to follow it.
  if (slot == SlotOf("stronghold")) {
    _player.records.Set("user_info", Owner(), Json::Object({{"city_level", level["Level"]}}));
    _player.records.Set("city", Owner(), Json::Object({{"level", level["Level"]}}));
  }
}

void Estate::FinishTransform(const Json& trace) {
  const int64_t slot = trace["i_slot"].AsLong();
  const Json& target = _kingdom.Row("buildings", trace["i_to_building"].AsLong());
  // Type and building row change, while the tile's "level" isn't written.
  SetBuilding(slot,
              Json::Object({{"i_building_type", target["Type"]}, {"i_building", target["InternalId"]}}));
  _player.Notify("build_complete", Json::Object({{"i_slot", slot}}));
}

void Estate::FinishHealing(const Json& trace) {
  // The map is a copy, changed for each troop and written back once after the loop.
  Json wounded = City()["hospital_troop"];
  for (const Json::Member& troop : trace["troops"].Members()) {
    const int64_t id = std::stoll(std::string(troop.Key()));
    const int64_t count = troop.value.AsLong();
    const int64_t left = wounded[troop.Key()]["total"].AsLong() - count;
    // With 50 wounded and 20 healed, 30 stay in the hospital with none in healing, and 20 join
    // "city_troop".
    wounded.Set(troop.Key(), Json::Object({{"total", std::max<int64_t>(0, left)}, {"healing", 0}}));
    AddToMap("city_troop", id, count);
  }
  SetCity(Json::Object({{"hospital_troop", wounded}}));
}

}  // namespace server
