// Holds the player's level in the expedition and his VIP level against the game's constants.
#include "game/features/battle/windows/replay_locks.h"

#include "data/config/city_pve.h"
#include "data/config/game_configs.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/battle/battle_module.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/kit.h"

namespace {

/// The chapter's number, and the level's in it.
std::pair<int32_t, int32_t> PlaceInExpedition(const CityPveMainConfigCell* level) {
  // Whatever cannot be found counts as 0, so a missing level gives {0, 0}, the lowest place. Pairs
  // compare by chapter first and by level second: {1, 20} lies before {2, 1}.
  const auto* chapter = level ? level->Chapter2Cell() : nullptr;
  return {chapter ? chapter->ChapterNumber : 0, level ? level->Priority : 0};
}

// Outside the expedition nothing is locked. Within it, either progress or an active VIP level
// suffices. A null refusal makes the check silent, which the callers use to set lock icons.
bool IsUnlocked(const char* levelConstant, const char* vipConstant, const char* refusal) {
  if (!ModuleRefer::BattleModule().CityPVE) {
    return true;
  }
  const auto& levels = ConfigRefer::CityPveMainConfig();
  const auto* levelId = ConfigRefer::GameConfigsConfig().Find(levelConstant);
  const auto& record = ModuleRefer::CityPVEModule().CurrentInfo().currentData;
  const auto toPass = PlaceInExpedition(levelId ? levels.Find(levelId->Value) : nullptr);
  const auto reached = PlaceInExpedition(record ? levels.Find(record->i_main) : nullptr);

  const int32_t vipLevel = ConfigRefer::GameConfigsConfig().GetIntValue(vipConstant, 0);
  const VipModule& vip = ModuleRefer::VipModule();
  // The comparison is strict, so the required level must lie behind the player: with {3, 5}
  // required, a record at {3, 5} is still refused and one at {3, 6} passes. Without a record the
  // place is {0, 0}, which passes nothing, and only VIP helps.
  if (toPass < reached || (vip.IsVipActive() && vip.UserVipLevel() >= vipLevel)) {
    return true;
  }
  if (refusal != nullptr) {
    // Names both ways at once: 0 stands for the VIP level, 1 for the chapter and 2 for the level
    // in it.
    Toast(refusal, "0", vipLevel, "1", toPass.first, "2", toPass.second);
  }
  return false;
}

}  // namespace

bool ReplayLocks::CheckSpeedupCanUse(bool displayToast) {
  return IsUnlocked(GameConfigNameConstant::CITY_PVE_SPEEDUP_BATTLE_LEVEL,
                    GameConfigNameConstant::CITY_PVE_SPEEDUP_BATTLE_VIP_LEVEL,
                    displayToast ? "toast_trial_vip_speedup_tip" : nullptr);
}

bool ReplayLocks::CheckSkipCanUse(bool displayToast) {
  return IsUnlocked(GameConfigNameConstant::CITY_PVE_SKIP_BATTLE_LEVEL,
                    GameConfigNameConstant::CITY_PVE_SKIP_BATTLE_VIP_LEVEL,
                    displayToast ? "toast_trial_vip_skip_tip" : nullptr);
}
