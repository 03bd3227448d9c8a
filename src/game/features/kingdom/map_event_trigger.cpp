// Hands taps on.
#include "game/features/kingdom/map_event_trigger.h"

REGISTER_COMPONENT(MapEventTrigger);

void MapEventTrigger::Describe(engine::ComponentDescription<MapEventTrigger>& type) {
  type.Field("trigger", &MapEventTrigger::trigger);
}

void MapEventTrigger::OnTap() {
  if (_receiver) _receiver->OnTap();
}

void MapEventTrigger::OnFrame() {
  // Clears the flag before the tap, so one setting fires once and a receiver may set it again
  // meanwhile.
  if (std::exchange(trigger, false)) OnTap();
}
