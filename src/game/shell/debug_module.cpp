// The link that started the game, and those that come later.
#include "game/shell/debug_module.h"

#include "game/base/module_catalogue.h"
#include "sdk/distribution_manager.h"
#include "util/platform/deep_link_util.h"

REGISTER_MODULE_WITHOUT_ACCESSOR(DebugModule, Wake::AtBoot);

void DebugModule::OnRegister() {
  OnDeeplinkUpdate();
  DistributionManager::Instance().OnDeeplinkUpdate.Add(To<&DebugModule::OnDeeplinkUpdate>(this));
}

void DebugModule::OnRemove() {
  DistributionManager::Instance().OnDeeplinkUpdate.Remove(To<&DebugModule::OnDeeplinkUpdate>(this));
}

void DebugModule::OnDeeplinkUpdate() {
  DeepLinkUtil::Reset();               // or the link before would count
  DeepLinkUtil::ExecuteDebugTricks();  // which a release ignores
}
