// Announces the end of the chain.
#include "game/startup/load_states/preloading_end_state.h"

#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

// Wakes the modules that wait for loading before it raises the event, so listeners find them
// awake. Without user info no event goes out.
void PreloadingEndState::Exit() {
  BaseLoadState::Exit();
  ModuleCatalogue::WakeAll(Wake::AfterLoading);
  if (ModuleRefer::PlayerModule().UserInfo()) {
    RaiseEvent(EventConstant::PRELOADING_FINISH);
  }
}
