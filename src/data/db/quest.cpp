// Timed quests, and rewards that only the client adds.
#include "data/db/quest.h"

#include "data/db/row_time.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/quests/timer_quest_module.h"

void RewardCenterDatabase::AddCell(std::shared_ptr<RewardCenterDatabaseCell> cell) {
  cellDict.Add(cell->PrimaryKey(), cell);
}

int64_t TimerQuestDatabaseCell::TaskLeftTime() const {
  return i_timer_quest == 0 ? 0 : RowTime::Until(end_time);
}

bool TimerQuestDatabaseCell::CanStart() const {
  return RowTime::Now() > next_start_time && ModuleRefer::TimerQuestModule().IsTimerQuestUnlock();
}
