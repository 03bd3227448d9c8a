#include "data/db/quest.h"

#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/timer_quest/timer_quest_module.h"

void RewardCenterDatabase::AddCell(std::shared_ptr<RewardCenterDatabaseCell> cell) {
  cellDict.Add(cell->PrimaryKey(), cell);
}

int64_t TimerQuestDatabaseCell::TaskLeftTime() const {
  if (i_timer_quest == 0) return 0;
  return std::max<int64_t>(0, end_time - ServerTime::Instance().ServerTimestampInSeconds());
}

bool TimerQuestDatabaseCell::CanStart() const {
  return ServerTime::Instance().ServerTimestampInSeconds() > next_start_time &&
         ModuleRefer::TimerQuestModule().IsTimerQuestUnlock();
}
