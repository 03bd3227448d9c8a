// Reads the mines from the player's city, and sends their requests.
#include "game/features/hero/mine/hero_mine_module.h"

#include <algorithm>

#include "data/config/beast_equipment.h"
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/db/city_ext.h"
#include "data/db/research.h"
#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/beast_mine.h"

// Answers questions about the player's mines from the rows in the city data and from the config
// tables, and turns the player's orders into requests. The rows are fetched anew through Mines()
// at each query, so two calls may see different data, and a mine or floor that is handed out
// shares ownership of them. The module's own state is the place on show and two cached maxima. The
// orders change none of it. Two numberings meet here: _currentMine counts from 0, while GetMine,
// GetFloorData and the requests count from 1.
REGISTER_MODULE(HeroMineModule);

namespace {

constexpr const char* Manager = "manager";
constexpr const char* Supervisor = "supervisor";

// Null while there is no city data. The callers test for it, and each picks its own answer for
// that case.
std::shared_ptr<const HeroMineDBData> Mines() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->HeroMineDBData() : nullptr;
}

/// Shares the ownership of what holds the part.
template <class Whole, class PartOfIt>
std::shared_ptr<const PartOfIt> PartOf(const std::shared_ptr<const Whole>& whole, const PartOfIt* part) {
  // The aliasing constructor: the result points at the part but counts as an owner of the whole,
  // so a caller may keep a floor after the rows have been replaced elsewhere.
  return part ? std::shared_ptr<const PartOfIt>(whole, part) : nullptr;
}

/// The player's heroes of a mine type.
std::vector<int64_t> HeroesOfType(const char* type) {
  std::vector<int64_t> heroes;
  for (const auto* hero : DBRefer::HeroDatabase().Rows()) {
    const auto* level = ConfigRefer::HeroMainConfig().Find(hero->i_hero_main);
    const auto* kind = level ? level->Group2Cell() : nullptr;
    const auto* mineType = kind ? kind->MineType2Cell() : nullptr;
    // The table is filtered by owner as well as by type. A hero whose config chain breaks off at
    // one of the links has no mine type and is left out.
    if (hero->uid == ModuleRefer::PlayerModule().Uid() && mineType && mineType->Id == type) {
      heroes.push_back(hero->hero_id);
    }
  }
  return heroes;
}

void AppendTo(std::vector<int64_t>* list, const std::vector<int64_t>& more) {
  // Adds to what the caller's list already holds, without clearing it. Null means that the caller
  // wants no list.
  if (list) {
    list->insert(list->end(), more.begin(), more.end());
  }
}

int64_t LimitOf(const char* calculation) {
  return ModuleRefer::BenefitModule().GetValueInt64(calculation, 0);
}

}  // namespace

void HeroMineModule::SetCurrentMine(int32_t current) {
  if (current >= 0 && current < GetCurrentMineCout()) {
    _currentMine = current;
  }
}

bool HeroMineModule::CanGoNext() const {
  // The place after the last mine counts as a step while the limit allows another mine. With 2
  // mines and a limit of 3, places 0 and 1 can go on, and place 2, the empty one, can't. Without
  // mines the answer is false, as place 0 is then already the empty one.
  const int64_t count = GetCurrentMineCout();
  return _currentMine < count - 1 || (_currentMine == count - 1 && count < GetMineMaxCount());
}

bool HeroMineModule::GotoNext() {
  const bool canGo = CanGoNext();
  _currentMine += canGo ? 1 : 0;
  return canGo;
}

// Goes back by one place, not to the end of the list, and stops at 0.
bool HeroMineModule::GotoLast() {
  const bool canGo = _currentMine >= 1;
  _currentMine -= canGo ? 1 : 0;
  return canGo;
}

int64_t HeroMineModule::GetCurrentMineCout() const {
  const auto mines = Mines();
  return mines ? static_cast<int64_t>(mines->mine_list.size()) : 0;
}

int64_t HeroMineModule::GetMineMaxCount() const {
  return LimitOf("calc_beast_mine_num");
}

int64_t HeroMineModule::GetMaxFloorCout() const {
  return LimitOf("calc_beast_mine_floor");
}

int64_t HeroMineModule::GetMaxAdmin() const {
  return LimitOf("calc_mine_overseer_num");
}

// Fills both maxima in one pass over the table. In each of them 0 means not read yet, so the
// getters scan on first use and afterwards return the kept value.
void HeroMineModule::GetMaxLevelAndFloor() {
  for (const auto* row : ConfigRefer::BeastMineConfig().Rows()) {
    _maxFloor = std::max(_maxFloor, row->MineFloor);
    _maxLevel = std::max(_maxLevel, row->MineLevel);
  }
}

int32_t HeroMineModule::GetMaxMineLevel() {
  if (_maxLevel == 0) {
    GetMaxLevelAndFloor();
  }
  return _maxLevel;
}

int32_t HeroMineModule::GetMaxMineFloor() {
  if (_maxFloor == 0) {
    GetMaxLevelAndFloor();
  }
  return _maxFloor;
}

int32_t HeroMineModule::GetUnlockNeedTime(int32_t floor) const {
  for (const auto* row : ConfigRefer::BeastMineConfig().Rows()) {
    // The level isn't compared: the first row of the floor with a time of at least 1 decides. 0
    // means that no row sets a time.
    if (row->MineFloor == floor && row->UnlockTime >= 1) {
      return row->UnlockTime;
    }
  }
  return 0;
}

int32_t HeroMineModule::GetUnlockNeedCost(int32_t floor, int32_t level) const {
  for (const auto* row : ConfigRefer::BeastMineConfig().Rows()) {
    // Rows without a price are passed over, so 0 means that the table names no cost for this
    // level.
    if (row->MineFloor == floor && row->MineLevel == level && row->UnlockCost >= 1) {
      return row->UnlockCost;
    }
  }
  return 0;
}

MineFloorBaseSpeed HeroMineModule::GetMineFloorBaseDigSpeed(int32_t mineFloor, int32_t floorLevel) const {
  MineFloorBaseSpeed speed;
  for (const auto* row : ConfigRefer::BeastMineConfig().Rows()) {
    if (row->MineFloor == mineFloor && row->MineLevel == floorLevel) {
      // Each unit is dug and then carried, so the times per unit add up: 300 dug and 600 carried
      // in an hour give 1 / (1/300 + 1/600) = 200. The output is therefore below the slower of the
      // two. Without a matching row all three speeds stay 0.
      speed = {row->Excavate, row->Transport, 1 / (1 / row->Excavate + 1 / row->Transport)};
    }
  }
  return speed;
}

std::shared_ptr<const HeroMineData> HeroMineModule::GetMine(int32_t mineIndex) const {
  const auto mines = Mines();
  return mines ? PartOf(mines, mines->mine_list.Find(mineIndex)) : nullptr;
}

std::shared_ptr<const HeroMineFloorData> HeroMineModule::GetFloorData(int32_t mineIndex,
                                                                      int32_t floor) const {
  const auto mine = GetMine(mineIndex);
  // The mine already shares ownership of the whole set of rows, so the floor keeps that set alive
  // too.
  return mine ? PartOf(mine, mine->floor_list.Find(floor)) : nullptr;
}

int64_t HeroMineModule::GetCurrentBeastMineRes() const {
  const auto mines = Mines();
  if (!mines) {
    return 0;
  }
  const int64_t seconds = ServerTime::Now() - mines->last_collect_time;
  int64_t sum = ModuleRefer::PlayerModule().CityExt()->beast_mine_resource;
  for (const auto& [index, mine] : mines->mine_list) {  // each brings whole crystals
    // Speeds are per hour. They are multiplied as 64-bit numbers before the division, so that a
    // long absence doesn't overflow.
    const double produced = static_cast<double>(int64_t{mine.gather_speed} * seconds) / 3600;
    // A mine can't bring more than it holds, and fractions are dropped for each mine before
    // adding. At a speed of 100, 90 seconds make 2.5, which counts as 2, so two such mines add 4
    // and not 5.
    sum += static_cast<int64_t>(std::min(produced, static_cast<double>(mine.resource_amt)));
  }
  return sum;
}

// The result is about posts, the list about heroes. With a limit of 2, one managed mine and no
// free hero, it returns true and adds nothing. The list is also filled when the result is false.
// Without mine data it returns true and leaves the list alone.
bool HeroMineModule::HaveAdminCanUse(std::vector<int64_t>* canUseAdmin) const {
  const auto mines = Mines();
  if (!mines) {
    return true;
  }
  std::vector<int64_t> free = HeroesOfType(Manager);
  int64_t managed = 0;
  for (const auto& [index, mine] : mines->mine_list) {
    if (mine.manager_hero_id > 0) {
      std::erase(free, mine.manager_hero_id);
      ++managed;
    }
  }
  AppendTo(canUseAdmin, free);
  return managed < GetMaxAdmin();
}

// Unlike HaveAdminCanUse, this counts heroes and knows no limit on posts: one supervisor without a
// floor is enough.
bool HeroMineModule::HaveSupervisorCanUse(std::vector<int64_t>* canUseSupervisor) const {
  const auto mines = Mines();
  if (!mines) {
    return true;
  }
  std::vector<int64_t> free = HeroesOfType(Supervisor);
  for (const auto& [index, mine] : mines->mine_list) {
    for (const auto& [number, floor] : mine.floor_list) {
      std::erase(free, floor.supervisor_hero_id);
    }
  }
  AppendTo(canUseSupervisor, free);
  return !free.empty();
}

bool HeroMineModule::HeroIsAssigned(int64_t hero_id, HeroAssignInfo& info) const {
  const auto mines = Mines();
  // Ids from 1 up stand for heroes. Without this test, an id of 0 could match a post that nobody
  // holds.
  if (!mines || hero_id <= 0) {
    return false;
  }
  for (const auto& [index, mine] : mines->mine_list) {
    if (mine.manager_hero_id == hero_id) {
      // Only these two fields are set for a manager. The floor fields keep what the caller had in
      // them, so read them only when isAdmin is false.
      info.isAdmin = true;
      info.mineIndex = index;
      return true;
    }
    for (const auto& [number, floor] : mine.floor_list) {
      if (floor.supervisor_hero_id == hero_id) {
        // Replaces the whole struct. The floor's data shares ownership of the rows, so it outlasts
        // this loop.
        info = {.isAdmin = false, .mineIndex = index, .floor = number, .floorData = PartOf(mines, &floor)};
        return true;
      }
    }
  }
  return false;
}

bool HeroMineModule::HeroIsAssigned(int64_t hero_id) const {
  HeroAssignInfo info;
  return HeroIsAssigned(hero_id, info);
}

void HeroMineModule::UnlockMine(Lockable tm) const {
  SendRequest(BeastMineUnlockMineParameter(), tm);
}

void HeroMineModule::ResetMine(Lockable tm) const {
  // The place on show counts from 0 and the request from 1: place 0 resets mine 1.
  SendRequest(BeastMineResetMineParameter(_currentMine + 1), tm);
}

void HeroMineModule::UnlockFloor(int32_t mineIndex, int32_t floor, Lockable tm) const {
  SendRequest(BeastMineUnlockFloorParameter(mineIndex, floor), tm);
}

void HeroMineModule::UpgradeFloor(int32_t mineIndex, int32_t floor, Lockable tm) const {
  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
               SendRequest(BeastMineUpgradeFloorParameter(mineIndex, floor), tm));
}
