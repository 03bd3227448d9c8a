// Levels of research groups.
#include "game/features/research/research_module.h"

#include "data/config/research.h"
#include "data/db/research.h"
#include "data/db/user_job.h"
#include "framework/core/n_logger.h"
#include "game/base/job_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(ResearchModule);

std::shared_ptr<IJob> ResearchModule::GetJob() const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  return DBRefer::UserJobDatabase().First([uid](const UserJobDatabaseCell& row) {
    return row.uid == uid && row.event_type == UserJobConstant::RESEARCH;
  });
}

// A group's row names the research started last, which counts as learned once no job runs for it.
// If level 3 is running, the result is the id of level 2; if level 3 is done, its own id.
int32_t ResearchModule::GetCurrentResearchId(int32_t i_group) const {
  const auto group = DBRefer::ResearchDatabase().GetResearchDBCell(i_group);
  if (!group) {
    return 0;
  }
  const auto* started = ConfigRefer::ResearchMainConfig().Find(static_cast<int32_t>(group->i_research));
  if (!started) {
    // A group without a row is normal and gives 0 quietly; a row whose research isn't configured
    // is logged.
    NLogger::Error(" can not find research id");
    return 0;
  }
  if (group->job_id <= 0) {
    return started->InternalId;
  }
  const auto* learned = ConfigRefer::ResearchMainConfig().First([&](const ResearchMainConfigCell& row) {
    return row.Group == started->Group && row.Level == started->Level - 1;
  });
  return learned ? learned->InternalId : 0;
}

// Applies the same rule as GetCurrentResearchId, but in levels: a started level 3 counts as 2
// while its job runs.
int32_t ResearchModule::GroupCurrentLevel(int32_t groupId) const {
  const auto group = DBRefer::ResearchDatabase().GetResearchDBCell(groupId);
  const auto* started =
      group ? ConfigRefer::ResearchMainConfig().Find(static_cast<int32_t>(group->i_research)) : nullptr;
  return started ? started->Level - (group->job_id > 0 ? 1 : 0) : 0;
}

// Having a level includes the lower ones of its group, so comparing levels is enough. An unknown
// id counts as not learned.
bool ResearchModule::IsLearn(int32_t i_research) const {
  const auto* row = ConfigRefer::ResearchMainConfig().Find(i_research);
  return row && GroupCurrentLevel(row->Group) >= row->Level;
}
