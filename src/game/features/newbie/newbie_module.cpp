// The server's list of completed sequences, and traces of the first minutes.
#include "game/features/newbie/newbie_module.h"

#include "data/db/user_info_ext.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "sdk/pl_bi.h"

// Looks up completed tutorial sequences in the player's extended row, and sends trace messages to
// PLBI under one event name.
REGISTER_MODULE(NewbieModule);

bool NewbieModule::CheckFinished(const std::string& sequenceName) const {
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  const auto completed = player ? player->CompleteTutorial() : nullptr;
  // A missing player row or list counts as not completed, so false can also mean that the data
  // isn't there.
  return completed && completed->contains(sequenceName);
}

void NewbieModule::TraceExLog(const std::string& message) {
  PLBI::GetInstance().traceEvent("tutorial_ex", {}, Json::Object({{"message", message}}));
}
