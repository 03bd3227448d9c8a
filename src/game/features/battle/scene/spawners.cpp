// Deploys an army.
#include "game/features/battle/scene/spawners.h"

#include <algorithm>

#include "data/config/beast.h"
#include "data/config/npc.h"
#include "game/base/module_refer.h"
#include "game/features/battle/actor_type_data.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/scene/base_scene.h"
#include "game/features/beast/beast_module.h"

// Decides which class or beast starts on which mark of the battlefield. Troops and beasts take
// separate paths. GetTroopConfig turns an army's classes into formation slots by their
// positionIndex. BeastsOf lists a side's beasts by falling power behind a leading monster, and
// FindSpawnerForBeast hands them marks in the order of the list it is given, so the front of that
// list chooses first.
REGISTER_COMPONENT(TroopSpawner);
REGISTER_COMPONENT(HeroSpawner);

void TroopSpawner::Describe(engine::ComponentDescription<TroopSpawner>& type) {
  type.Field("configID", &TroopSpawner::configID);
  type.Field("camp", &TroopSpawner::camp);
  type.Field("soldierCount", &TroopSpawner::soldierCount);
  type.Field("column", &TroopSpawner::column);
  type.Field("soldierDistance", &TroopSpawner::soldierDistance);
  type.Field("priority", &TroopSpawner::priority);
}

// configID and Used are not described here, since FindSpawnerForBeast fills them in.
void HeroSpawner::Describe(engine::ComponentDescription<HeroSpawner>& type) {
  type.Field("ismelee", &HeroSpawner::ismelee);
  type.Field("camp", &HeroSpawner::camp);
  type.Field("priority", &HeroSpawner::priority);
}

namespace Deployment {
namespace {

// Worked out anew for each comparison of the sort in BeastsByPower.
int64_t PowerOf(const BeastElement& element) {
  const BeastInfo& beast = element.beast_info;
  return ModuleRefer::BeastModule().CalculateBattlePower(beast.i_beast, beast.level, beast.rank, beast.star);
}

}  // namespace

std::string GetConfigIdByPriority(int32_t priority, const UnitCounts& allData) {
  for (const auto& [id, count] : allData) {
    const ActorData* row = ActorTypeData::Instance().GetActorData(id);
    // A class without an actor row is skipped, as if the army did not have it.
    if (row != nullptr && row->positionIndex == priority) {
      return id;
    }
  }
  return {};
}

// With ranks 2, 3 and 4 the slots are 1, 3 and 4, and slot 2 is absent. With only 3 and 4 they are
// 1 and 2. With only 1 and 4 the fourth rank takes slot 3, because ranks 1 and 2 together hold two
// slots as soon as either is there.
TroopConfig GetTroopConfig(const UnitCounts& allData) {
  const auto rank = [&allData](int32_t index) { return GetConfigIdByPriority(index, allData); };
  TroopConfig slots;
  int32_t next = 1;
  if (const std::string first = rank(1), second = rank(2); !first.empty() || !second.empty()) {
    slots[1] = first.empty() ? second : first;
    if (!first.empty()) {
      slots[2] = second;
    }
    next = 3;
  }
  if (const std::string third = rank(3); !third.empty()) {
    slots[next++] = third;
  }
  // Written even when rank 4 is missing, so this slot may hold an empty string.
  slots[next] = rank(4);
  slots[5] = rank(5);
  slots[6] = rank(6);
  return slots;
}

std::vector<BeastElement> BeastsOf(const BattleData& battle, bool areAttackers) {
  const BattleBeastInfo& beasts = battle.battleLog.beast;
  std::vector<BeastElement> shown =
      BeastsByPower(areAttackers ? beasts.attackerBeast : beasts.defenderBeast, areAttackers);
  const auto& side = areAttackers ? battle.battleOverview.attacker : battle.battleOverview.defender;
  const auto* monster = side ? BattleModule::MonsterLeading(*side) : nullptr;
  if (const ActorData* row = monster ? ActorTypeData::Instance().GetActorData(monster->Model) : nullptr) {
    // Put in after the sorting, so the monster stays first whatever the others' power. It has no
    // beast data of its own, only the actor row.
    shown.insert(shown.begin(), {row, {}});
  }
  return shown;
}

std::vector<BeastElement> BeastsByPower(const BattleBeastInfo::Beasts& beasts, bool areAttackers) {
  std::vector<BeastElement> shown;
  for (const auto& [key, beast] : beasts) {
    const std::string id = ConfigRefer::BeastConfig().i2s(beast.i_beast);
    if (const ActorData* row = ActorTypeData::Instance().GetActorData(id)) {
      shown.push_back({row, beast});
    } else if (areAttackers) {
      // A beast without an actor row cannot be shown and is left out with a warning; the rest go
      // on.
      NLogger::WarnChannel(BaseScene::LogChannel, "attacker can not find beast {0}", id);
    } else {
      NLogger::Warn("defender can not find beast {0}", id);
    }
  }
  // Stable, so beasts of equal power keep the order of the battle log.
  std::ranges::stable_sort(shown, std::greater(), &PowerOf);
  return shown;
}

void FindSpawnerForBeast(const std::vector<BeastElement>& beastData,
                         const std::vector<HeroSpawner*>& spawners, bool isOwnCamp) {
  for (const BeastElement& beast : beastData) {
    // Used carries over between calls, so a mark once given is not given again. Kinds are not
    // mixed: of three melee beasts with two melee marks the last stays out, even if a ranged mark
    // is free.
    const auto free = std::ranges::find_if(spawners, [&](const HeroSpawner* spawner) {
      return !spawner->Used && (spawner->camp == 0) == isOwnCamp &&
             spawner->ismelee == beast.beast_data->IsMelee();
    });
    if (free != spawners.end()) {
      (*free)->configID = beast.beast_data->dataId;
      (*free)->Used = true;
    }
  }
}

}  // namespace Deployment
