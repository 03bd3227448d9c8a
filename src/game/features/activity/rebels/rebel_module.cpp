#include "game/features/activity/rebels/rebel_module.h"

#include "framework/core/server_time.h"
#include "game/base/activity_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/activity/center/activity_module.h"

REGISTER_MODULE(RebelModule);

bool RebelModule::IsRebelStart() const {
  const auto event = ModuleRefer::ActivityModule().GetActivity(ActivityConstant::ACTIVITY_REBEL_EVENT);
  return event && event->start_time <= ServerTime::Instance().ServerTimestampInSeconds();
}
