// Watches the start-up loader.
#include "game/startup/load_states/sync_loader_state.h"

#include "framework/core/n_logger.h"
#include "framework/service/logging/log_exception.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/startup_loader_module.h"
#include "game/ui/restart_dialogs.h"

// Finishes at once for a player who isn't known, and for a known one as soon as the loader is
// Ready. Until then the state waits. A failure is logged and the restart asked for once, because
// the exchange sets _isFailureReported and later ticks don't repeat it.
void SyncLoaderState::Tick(float) {
  const bool isKnown = ModuleRefer::NewbieModule().UserExist && ModuleRefer::PlayerModule().Uid() != 0;
  const StartupLoaderModule& loader = ModuleRefer::StartupLoaderModule();
  if (!isKnown || loader.State() == StartupLoaderModule::Ready) {
    Finish();
  } else if (loader.HasFailed() && !std::exchange(_isFailureReported, true)) {
    NLogger::Error("SyncLoaderState - main query failed");
    Utils::RestartForNetError(LogException::ERROR_LOADER_FAILED, {}, "ERROR_LOADER_FAILED");
  }
}
