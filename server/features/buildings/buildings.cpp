// Finds buildings, sums up what they give, and lays out a new player's city.
#include "server/features/buildings/buildings.h"

#include "base/parse_number.h"
#include "server/db/beast_dungeon.h"
#include "server/db/city.h"
#include "server/db/user_info.h"
#include "server/features/buildings/land.h"
#include "server/features/economy/benefits.h"
#include "server/features/player/lord.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"
#include "server/table/first_building.h"
#include "server/table/function_open.h"
#include "server/table/rural_slot.h"

namespace server {
namespace {

/// The rows of the table buildings by type and level.
const std::map<std::pair<int64_t, int64_t>, const table::Buildings*>& AllLevels() {
  // Built at the first call and kept from then on. The entries point at the table's own rows, so
  // those have to stay where they are.
  static const auto levels = [] {
    std::map<std::pair<int64_t, int64_t>, const table::Buildings*> byType;
    for (const auto& row : Rows<table::Buildings>()) {
      byType.emplace(std::pair(row.Type, row.Level), &row);
    }
    return byType;
  }();
  return levels;
}

/// Each difficulty of the dungeon that the player has won opens the next.
int64_t ClearedDepths(Call& call) {
  const auto* progress = call.Find<db::BeastDungeon>(call.uid, 0);
  // The column names the difficulty that is open, which is one more than those won: 3 gives 2. A
  // player without a row, or with 0 in it, has cleared none.
  return progress ? std::max<int64_t>(progress->max_difficult - 1, 0) : 0;
}

const db::CityTile* BestOfType(Call& call, int64_t typeId) {
  const db::CityTile* best = nullptr;
  for (const db::CityTile* building : call.All<db::CityTile>(call.uid)) {
    // Starting from 0 leaves out building sites, which stand at level 0. Among equals the first
    // one found stays.
    if (building->i_building_type == typeId && building->level > (best ? best->level : 0)) {
      best = building;
    }
  }
  return best;
}

// Sets only type, row and level. The status, the jobs and the goods that wait in the building stay
// as they were, so callers have to see to those themselves.
db::CityTile& PlaceBuilding(Call& call, int64_t slot, const table::Buildings& level) {
  auto& building = call.Own<db::CityTile>(slot);
  building.i_building_type = level.Type;
  building.i_building = level.InternalId;
  building.level = level.Level;
  return building;
}

/// A level's benefits and power include those of the levels below it.
void SumUpBuildings(Call& call) {
  std::vector<Benefit> benefits;
  int64_t battle = 0;
  int64_t economic = 0;
  for (const db::CityTile* building : call.All<db::CityTile>(call.uid)) {
    // A building site has level 0. Where the table has no row for a level, the building adds
    // nothing.
    if (const table::Buildings* level = BuildingLevel(building->i_building_type, building->level)) {
      battle += level->BattlePower;
      economic += level->EconomicPower;
      benefits.insert(benefits.end(), level->BenefitId.begin(), level->BenefitId.end());
    }
  }
  SetBenefits(call, "building", benefits);
  SetPower(call, &db::UserInfoExt::building_battle_power, battle);
  SetPower(call, &db::UserInfoExt::building_economic_power, economic);
  // The level is kept in two rows, and both are written together here so that they can't differ.
  call.Own<db::City>().level = call.Own<db::UserInfo>().city_level = StrongholdLevel(call);
}

void LayOutCity(Call& call, Account account) {
  for (const auto& first : Rows<table::FirstBuilding>()) {
    // The level depends on the kind of account. A 0 means that this kind starts without the
    // building.
    if (const int64_t level = ByAccount(account, first.New, first.Young, first.Seasoned); level > 0) {
      const auto& slot = Row<table::RuralSlot>(first.Id);
      const bool isLocked = account != Account::Seasoned && UnlockLevelOf(slot.InternalId) > 0;
      // PlaceBuilding doesn't touch the status, so it is set here. Seasoned accounts get their
      // buildings unlocked whatever the slot asks for.
      PlaceBuilding(call, slot.InternalId, *AllLevels().at({first.Type, level})).status =
          isLocked ? LockedBuilding : 0;
      OpenArea(call, slot.SlotGroup);
    }
  }
  // One sum after the loop is enough, since nothing in the loop reads the benefits.
  SumUpBuildings(call);
}

/// The slot itself, or another one of its kind if something else stands there; null in a city without room.
const table::RuralSlot* FreeSlotLike(Call& call, const table::RuralSlot& slot) {
  const auto isFree = [&](const table::RuralSlot& other) {
    // A slot will do if it is of the same type, its area is open and no building or building site
    // stands on it.
    return other.SlotType == slot.SlotType && IsAreaOpen(call, other.SlotGroup) &&
           call.Find<db::CityTile>(call.uid, other.InternalId) == nullptr;
  };
  return isFree(slot) ? &slot : FindRow<table::RuralSlot>(isFree);
}

/// A city may be older than the rule that everybody has a building from the start.
void AddMissingBuildings(Call& call) {
  for (const auto& first : Rows<table::FirstBuilding>()) {
    // Read again in each round, so that a building placed in an earlier round counts and a second
    // row of the same type doesn't add another.
    const auto tiles = call.All<db::CityTile>(call.uid);
    // Rows that give a new account nothing are passed over. One building of the type is enough,
    // whatever its level and wherever it stands.
    if (first.New == 0 || std::ranges::count(tiles, first.Type, &db::CityTile::i_building_type) > 0) {
      continue;
    }
    if (const table::RuralSlot* slot = FreeSlotLike(call, Row<table::RuralSlot>(first.Id))) {
      PlaceBuilding(call, slot->InternalId, *AllLevels().at({first.Type, first.New}));
      SumUpBuildings(call);
    }
  }
}

// Runs for jobs of any kind, finished or cancelled. Clearing the two columns is what makes a
// building ready for builders and free for tasks again, so code that ends a job needn't do it.
void FreeBuilding(Call& call, const db::UserJob& job) {
  for (const db::CityTile* building : call.All<db::CityTile>(call.uid)) {
    for (const auto column : {&db::CityTile::job_id, &db::CityTile::task_job_id}) {
      if (building->*column == job.job_id) {
        call.Edit(*building).*column = 0;
      }
    }
  }
}

const OnNewPlayer layOutCity(&LayOutCity, OnNewPlayer::Stage::Buildings);
const OnLogin addMissingBuildings(&AddMissingBuildings);
const OnJobGone freeBuilding(&FreeBuilding);

}  // namespace

const table::Buildings* BuildingLevel(int64_t typeId, int64_t level) {
  const auto found = AllLevels().find({typeId, level});
  return found == AllLevels().end() ? nullptr : found->second;
}

const db::CityTile& BuildingIn(Call& call, int64_t slot) {
  return call.Get<db::CityTile>(call.uid, slot);
}

const db::CityTile& IdleBuildingIn(Call& call, int64_t slot, int64_t typeId) {
  const db::CityTile& building = BuildingIn(call, slot);
  Require(building.i_building_type == typeId, refusal::NotAllowed);
  // A locked building, one with a builder in it and one with a running task are all refused as
  // busy.
  Require(IsReady(building) && building.task_job_id == 0, refusal::Busy);
  return building;
}

const db::CityTile* BestBuilding(Call& call, std::string_view type) {
  const auto* row = FindRow<table::BuildingType>(type);
  // A name that the table doesn't know gives null, just like a type that the city lacks.
  return row ? BestOfType(call, row->InternalId) : nullptr;
}

int64_t StrongholdLevel(Call& call) {
  const db::CityTile* stronghold = BestBuilding(call, "stronghold");
  return stronghold ? stronghold->level : 0;
}

void RequireFeature(Call& call, std::string_view feature) {
  constexpr int64_t ByDungeon = 2;
  const auto& gate = Row<table::FunctionOpen>(feature);
  // A gate of type 2 looks at the dungeon, and other types look at the stronghold. With type 2 and
  // a Param of "2", max_difficult has to be at least 3.
  const int64_t progress = gate.Type == ByDungeon ? ClearedDepths(call) : StrongholdLevel(call);
  // Param is text and has to begin with a number, as std::stoll throws otherwise.
  Require(progress >= std::stoll(gate.Param), refusal::Locked);
}

// The highest building of the type decides, so a better one satisfies the need for a lower one. An
// empty list is satisfied.
bool HasBuildings(Call& call, const std::vector<int64_t>& levels) {
  return std::ranges::all_of(levels, [&](int64_t id) {
    const auto& needed = Row<table::Buildings>(id);
    const db::CityTile* best = BestOfType(call, needed.Type);
    return best && best->level >= needed.Level;
  });
}

bool IsReady(const db::CityTile& building) {
  return building.status != LockedBuilding && building.job_id == 0;
}

void SetBuilding(Call& call, int64_t slot, const table::Buildings& level) {
  // Has to come before the change, so that those who listen can still see the old building and its
  // level.
  Report(call, deed::Rebuilds, slot);
  PlaceBuilding(call, slot, level);
  SumUpBuildings(call);
}

int64_t StartTask(Call& call, const db::CityTile& building, JobKind kind, int64_t seconds, Json trace) {
  Require(building.task_job_id == 0, refusal::Busy);
  const int64_t job = StartJob(call, kind, seconds, std::move(trace));
  // The id stored here marks the building as occupied. FreeBuilding resets it when the job goes.
  return call.Edit(building).task_job_id = job;
}

const db::UserJob& TaskIn(Call& call, int64_t slot, JobKind kind) {
  const db::UserJob& job = JobOf(call, BuildingIn(call, slot).task_job_id);
  Require(KindOf(job) == kind, refusal::NotAllowed);
  return job;
}

void LeaveInBuilding(Call& call, int64_t slot, const Amounts& goods) {
  Json& waiting = call.Edit<db::CityTile>(call.uid, slot).in_building;
  // Adds to what is there already: 30 waiting and 20 more make 50. The ids become text because
  // they are the keys of a Json object.
  for (const auto& [id, amount] : goods) {
    const std::string name = std::to_string(id);
    waiting.Set(name, waiting[name].AsLong() + amount);
  }
}

Amounts TakeFromBuilding(Call& call, int64_t slot, bool (*isWanted)(int64_t id)) {
  Json& waiting = call.Edit<db::CityTile>(call.uid, slot).in_building;
  Amounts taken;
  for (const Json::Member& member : waiting.Members()) {
    // Keys that aren't numbers are passed over and stay in the building.
    if (const auto id = ToLong(member.Key()); id && isWanted(*id)) {
      taken[*id] = member.value.AsLong();
    }
  }
  Require(!taken.empty(), "There is nothing to collect.");
  // Removed in a second loop, because the first one is still walking through the members of the
  // same object.
  for (const auto& [id, amount] : taken) {
    waiting.Remove(std::to_string(id));
  }
  return taken;
}

}  // namespace server
