// The levels that the player has learned.
#include "game/features/inventory/talents/lord_talent_module.h"

#include "data/config/lord.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE_WITHOUT_ACCESSOR(LordTalentModule);

LordTalentModule& ModuleRefer::TalentModule() {
  return ModuleManager::Instance().RetrieveModule<LordTalentModule>();
}

void LordTalentModule::OnRegister() {
  ConfigRefer::LordTalentMainConfig().CreateTreeData();
}

std::span<const int32_t> LordTalentModule::LevelsOf(int32_t groupId) {
  TopologyTreeData* tree = ConfigRefer::LordTalentMainConfig().GetTreeDataByGroupId(groupId);
  return tree ? tree->GetChildren(groupId) : std::span<const int32_t>();
}

std::shared_ptr<UserTalentDatabaseCell> LordTalentModule::GetDataBaseCell(int32_t groupId) const {
  const auto player = ModuleRefer::PlayerModule().UserInfo();
  if (!player) return nullptr;
  const auto levels = LevelsOf(groupId);
  for (auto talent = levels.rbegin(); talent != levels.rend(); ++talent) {
    auto row = DBRefer::UserTalentDatabase().GetCellByConfigId(*talent);
    if (row && row->IsLearn(player->current_talent_group_id)) return row;
  }
  return nullptr;
}

int32_t LordTalentModule::GetTalenLevel(int32_t groupId) const {
  const auto row = GetDataBaseCell(groupId);
  return row ? ConfigRefer::LordTalentMainConfig().Find(static_cast<int32_t>(row->i_talent))->Level : 0;
}
