// The player's progress in a research group.
#include "data/db/research.h"

#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

std::shared_ptr<ResearchDatabaseCell> ResearchDatabase::GetResearchDBCell(int32_t i_group) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), i_group);
}
