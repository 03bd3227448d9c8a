// Takes a battle's log, and finds the player's side in it.
#include "game/features/battle/battle_module.h"

#include "data/config/npc.h"
#include "framework/core/event_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "game/base/battle_events.h"
#include "game/base/module_catalogue.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/client_config_module.h"
#include "game/ui/kit.h"

// Prepares a replay from a battle's log and holds what the replay's screens ask about it.
// InitializeBattle first drops the traces of the previous replay, then reads the log and gives up
// if a side is missing. Only after that does it copy both sides into PlayerInfo, decide which one
// is the player's and note the present game state's name.
REGISTER_MODULE(BattleModule);

bool BattleModule::InitializeBattle(const Json& token) {
  Reset();
  AutoEnd = false;
  _battleData = {};
  const bool isRead = _battleData.Init(token);
  const BattleOverView& sides = _battleData.battleOverview;
  if (!isRead || !sides.attacker || !sides.defender) {
    NLogger::Error("old battle log,not support");
    return false;
  }

  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const std::string& role = _battleData.battleRole;
  // A role named in the log decides. Without one the uids are compared, and a player who is not
  // the attacker gets the defender's side.
  PlayerInfo = {*sides.attacker, *sides.defender,
                role == roleAttacker || (role != roleDefender && sides.attacker->uid == uid)};
  if (uid == 0 && ModuleRefer::NewbieModule().IsRunning()) {
    PlayerInfo.attacker.name = Utils::I18N("id_uppercase_commander");
  }
  if (const auto& state = GameFacade::Instance().GameStateMachine().CurrentState()) {
    _returnState = state->GetName();
  }
  return true;
}

const NpcMonsterConfigCell* BattleModule::MonsterLeading(const OverViewData& side) {
  constexpr int32_t NpcTypeConstant = 6;
  const bool isMonster = side.type == "city_pve" ||
                         side.type == ModuleRefer::ClientConfigModule().GetStringValue(NpcTypeConstant, "");
  // Without the range check, a uid of 4294967301 would be cut to 32 bits and find row 5.
  return isMonster && std::in_range<int32_t>(side.uid)
             ? ConfigRefer::NpcMonsterConfig().Find(static_cast<int32_t>(side.uid))
             : nullptr;
}

void BattleModule::Reset() {
  StartFromMail = false;
  CityPVE.reset();
  MailData = nullptr;
}

void BattleModule::SetPlaySpeed(float speed) {
  // The new speed is stored before the event goes out, so a listener that reads PlaySpeed gets it.
  if (std::exchange(_playSpeed, speed) != speed) {
    RaiseEvent(BattleSpeedEvent(speed));
  }
}
