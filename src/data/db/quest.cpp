// Timed quests, and rewards that only the client adds.
#include "data/db/quest.h"

#include "data/db/row_time.h"

void RewardCenterDatabase::AddCell(std::shared_ptr<RewardCenterDatabaseCell> cell) {
  cellDict.Add(cell->PrimaryKey(), cell);
}

int64_t TimerQuestDatabaseCell::TaskLeftTime() const {
  return i_timer_quest == 0 ? 0 : RowTime::Until(end_time);
}
