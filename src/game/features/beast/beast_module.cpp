// Amounts kept at the beast altar.
#include "game/features/beast/beast_module.h"

#include "data/config/beast.h"
#include "data/db/beast_altar.h"
#include "data/db/user_job.h"
#include "game/base/job_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(BeastModule);

namespace {

std::shared_ptr<BeastAltarDatabaseCell> Altar() {
  return DBRefer::BeastAltarDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

}  // namespace

int64_t BeastModule::GetFirstBeastJobId() const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto job = DBRefer::UserJobDatabase().First([uid](const UserJobDatabaseCell& row) {
    return row.uid == uid && row.event_type == UserJobConstant::FIRST_BEAST;
  });
  return job ? job->job_id : 0;
}

int64_t BeastModule::GetGeneCount() const {
  const auto altar = Altar();
  return altar ? altar->gene_fragment : 0;
}

int64_t BeastModule::GetMilitaryExp() const {
  const auto altar = Altar();
  return altar ? altar->military_exp : 0;
}

bool BeastModule::ReachedMaxConfigLevel() const {
  const auto altar = Altar();
  return altar && altar->beast_level >= static_cast<int32_t>(ConfigRefer::BeastLevelConfig().Count());
}
