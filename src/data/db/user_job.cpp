// The player's jobs and quests.
#include "data/db/user_job.h"

#include "data/config/quest.h"
#include "data/db/json_columns.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

std::shared_ptr<UserJobDatabaseCell> UserJobDatabase::GetByJobId(int64_t jobId) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), jobId);
}

std::vector<std::shared_ptr<UserJobDatabaseCell>> UserJobDatabase::GetJobsByJobType(int32_t jobType) const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All([=](const UserJobDatabaseCell& job) { return job.event_type == jobType && job.uid == player; });
}

void UserQuestDatabaseCell::OnPropertyChanged() {
  if (chain == CHAIN_TIMER) _timerQuestProperty = JsonColumn::Decode<::TimerQuestProperty>(property);
}

namespace {

/// The quest's chain by its table; quests that the table lacks have none.
std::optional<int32_t> ChainOf(const UserQuestDatabaseCell& quest) {
  const QuestMainConfigCell* row = ConfigRefer::QuestMainConfig().Find(quest.i_quest);
  return row ? std::optional(row->Chain) : std::nullopt;
}

}  // namespace

std::shared_ptr<UserQuestDatabaseCell> UserQuestDatabase::GetMainQuest() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return First([player](const UserQuestDatabaseCell& quest) {
    return quest.uid == player && ChainOf(quest) == UserQuestDatabaseCell::CHAIN_MAIN;
  });
}

std::vector<std::shared_ptr<UserQuestDatabaseCell>> UserQuestDatabase::GetBranchQuests() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All([player](const UserQuestDatabaseCell& quest) {
    return quest.uid == player && ChainOf(quest).value_or(0) > UserQuestDatabaseCell::CHAIN_MAIN;
  });
}

std::vector<std::shared_ptr<UserQuestDatabaseCell>> UserQuestDatabase::GetChapterQuests() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All([player](const UserQuestDatabaseCell& quest) {
    return quest.uid == player && quest.chain == UserQuestDatabaseCell::CHAIN_CHAPTER;
  });
}
