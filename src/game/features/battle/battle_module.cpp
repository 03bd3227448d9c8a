// Takes a battle's log.
#include "game/features/battle/battle_module.h"

#include "framework/core/n_logger.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(BattleModule);

void OverViewData::ReadJson(const Json& token) {
  uid = token["uid"].AsLong();
  alliance_id = token["alliance_id"].AsLong();
  name = token["name"].AsText();
  portrait = token["portrait"].AsInt();
  icon = token["icon"].AsText();
  type = token["type"].AsText();
}

bool BattleModule::InitializeBattle(const Json& token) {
  StartFromMail = false;
  const Json& log = token["battle_log"];
  const Json& overview = token["overview"];
  if (!log["start_troops"].IsObject() || !log["end_troops"].IsObject() || !overview["attacker"].IsObject() ||
      !overview["defender"].IsObject()) {
    NLogger::Error("old battle log,not support");
    return false;
  }
  _battleLog = log;
  PlayerInfo.attacker.ReadJson(overview["attacker"]);
  PlayerInfo.defender.ReadJson(overview["defender"]);
  const std::string_view role = token["role"].Text();
  _meIsAttacker = role == "attacker" ||
                  (role != "defender" && PlayerInfo.attacker.uid == ModuleRefer::PlayerModule().Uid());
  return true;
}
