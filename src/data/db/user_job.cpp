// What a timed quest carries.
#include "data/db/user_job.h"

#include "data/db/json_columns.h"

void UserQuestDatabaseCell::OnPropertyChanged() {
  if (chain == CHAIN_TIMER) _timerQuestProperty = JsonColumn::Decode<::TimerQuestProperty>(property);
}
