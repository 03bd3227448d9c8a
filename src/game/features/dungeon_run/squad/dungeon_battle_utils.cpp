// Rules of the fight that belong to no single fighter.
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"

#include "data/config/game_configs.h"
#include "data/db/rewards.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/player/player_module.h"

// Answers questions about the running fight and about the player's right to auto fight, and passes
// camera shakes on to the battleground, if there is one. The fight is read from the shared
// DungeonBattleController on each call. Summoned units are counted in both of its lists, monsters
// by i_monster and dragons by i_beast, so an equal number in the other id field doesn't count.
int32_t DungeonBattleUtils::GetSummonUnitsAmount(int32_t unitId, int32_t camp) {
  const auto& fight = DungeonBattleController::Instance();
  const auto count = [&](const DungeonActorList& side, int32_t DungeonActorData::*id) {
    return static_cast<int32_t>(std::ranges::count_if(side, [&](const DungeonActorPtr& actor) {
      return ActorAvaliable(actor) && actor->IsSummon && actor->GetCamp() == camp &&
             actor->DataSystem().GetActorData().*id == unitId;
    }));
  };
  return count(fight.Monsters(), &DungeonActorData::i_monster) +
         count(fight.Dragons(), &DungeonActorData::i_beast);
}

void DungeonBattleUtils::ShakeCamera() {
  if (auto* ground = DungeonBattleController::Instance().Battleground()) {
    ground->ShakeCamera();
  }
}

int32_t DungeonBattleUtils::AutoFightLevel() {
  // A negative level means not read yet, so without the constant the lookup runs again on each
  // call.
  if (_autoFightLevel < 0) {
    _autoFightLevel = ConfigRefer::GameConfigsConfig().GetIntValue(
        GameConfigNameConstant::DUNGEON_AUTO_FIGHT_UNLOCK_DIFF, -1);
  }
  return _autoFightLevel;
}

bool DungeonBattleUtils::CanAutoFight() {
  // The month card is enough by itself, whatever the progress.
  if (DBRefer::UserMonthCardDatabase().HasBoughtMonthCard(ModuleRefer::PlayerModule().Uid())) {
    return true;
  }
  const auto caves = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(0);  // also in the secret ward
  return caves && caves->max_difficult >= AutoFightLevel();
}
