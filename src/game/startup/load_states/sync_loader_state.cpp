// Watches the start-up loader.
#include "game/startup/load_states/sync_loader_state.h"

#include "game/base/module_refer.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/startup_loader_module.h"

void SyncLoaderState::Tick(float) {
  const bool isKnown = ModuleRefer::NewbieModule().UserExist && ModuleRefer::PlayerModule().Uid() != 0;
  if (!isKnown || ModuleRefer::StartupLoaderModule().State() == StartupLoaderModule::Ready) {
    Finish();
  }
}
