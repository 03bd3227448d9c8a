// Stages of the gold event.
#include "game/features/activity/gold_event/gold_event_module.h"

#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(GoldEventModule);

int32_t GoldEventData::CurStageIndex() const {
  const int64_t now = ServerTime::Instance().ServerTimestampInSeconds();
  for (size_t i = 0; i < stages.size(); ++i) {
    if (stages[i].start_time <= now && now < stages[i].end_time) {
      return static_cast<int32_t>(i);
    }
  }
  return -1;
}

const GoldEventData::StageData* GoldEventData::GetStageData(int32_t index) const {
  return index >= 0 && static_cast<size_t>(index) < stages.size() ? &stages[static_cast<size_t>(index)]
                                                                  : nullptr;
}
