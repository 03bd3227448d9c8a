// Members of this feature's table and database rows that need the game's modules.
#include "data/db/user_job.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

std::shared_ptr<UserJobDatabaseCell> UserJobDatabase::GetByJobId(int64_t jobId) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), jobId);
}

std::vector<std::shared_ptr<UserJobDatabaseCell>> UserJobDatabase::GetJobsByJobType(int32_t jobType) const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All([=](const UserJobDatabaseCell& job) { return job.event_type == jobType && job.uid == player; });
}
