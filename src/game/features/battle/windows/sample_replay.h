// The battle that the windows' samples show.
#pragma once

#include "framework/assets/asset_manager.h"
#include "game/base/module_refer.h"
#include "game/features/battle/battle_module.h"

inline bool PrepareSampleReplay() {
  return ModuleRefer::BattleModule().InitializeBattle(
      Json::Parse(AssetManager::Instance().LoadText("testbattle"))["data"]);
}
