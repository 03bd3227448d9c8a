#include "game/features/activity/rebels/rebel_module.h"

#include "data/config/fallen_knight.h"
#include "framework/core/server_time.h"
#include "game/base/activity_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/activity/center/activity_module.h"

REGISTER_MODULE(RebelModule);

bool RebelModule::IsRebelStart() const {
  const auto event = ModuleRefer::ActivityModule().GetActivity(ActivityConstant::ACTIVITY_REBEL_EVENT);
  return event && event->start_time <= ServerTime::Instance().ServerTimestampInSeconds();
}

int32_t RebelModule::CurrentWave() const {
  const auto event = ModuleRefer::ActivityModule().GetActivity(ActivityConstant::ACTIVITY_REBEL_EVENT);
  return event ? event->data["level"].AsInt() : 0;
}

int64_t RebelModule::WaveLeftTime() const {
  const auto event = ModuleRefer::ActivityModule().GetActivity(ActivityConstant::ACTIVITY_REBEL_EVENT);
  const int64_t start = event ? event->data["attack_time"].AsLong() : 0;
  const auto& waves = ConfigRefer::EventFallenKnightMainConfig();
  const int32_t wave = CurrentWave();
  if (start <= 0 || !waves.GetByWawe(wave)) {
    return -1;
  }
  return start + waves.GetTotalTimeByWave(wave) + waves.GetTimeByWave(wave) -
         ServerTime::Instance().ServerTimestampInSeconds();
}
