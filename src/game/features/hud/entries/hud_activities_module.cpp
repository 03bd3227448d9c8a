/*
 * Turns the open and close events of the wounded compensation into a flag, which can be asked for
 * long after the event has passed.
 */
#include "game/features/hud/entries/hud_activities_module.h"

#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(HudActivitiesModule, Wake::BeforeFirstData);

void HudActivitiesModule::OnRegister() {
  Listen().Event(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_OPEN, [this] { isCompensationOpen = true; });
  Listen().Event(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_CLOSE,
                 [this] { isCompensationOpen = false; });
}
