// Timed quests, and rewards that only the client adds.
#include "data/db/quest.h"

#include "data/db/row_time.h"

int64_t TimerQuestDatabaseCell::TaskLeftTime() const {
  return i_timer_quest == 0 ? 0 : RowTime::Until(end_time);
}
