// Asks for clouds.
#include "game/shell/cloud_utils.h"

#include "framework/core/event_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/guide_events.h"
#include "game/base/ui_name_constant.h"

// Gathers what a cover of clouds needs in one parameter object, which is kept for the whole run
// and handed to the window. StartCover and OnCoverDone fill it and return the object for chaining,
// so they come before Play.
CloudUtils& CloudUtils::StartCover(std::vector<std::string> assetBundles) {
  cloudParam->assetBundles = std::move(assetBundles);
  return *this;
}

CloudUtils& CloudUtils::OnCoverDone(Delegate<void()> afterCover) {
  // The closure is stored in the very object it refers to; a shared pointer here would keep that
  // object alive for good.
  cloudParam->onCover = [parameter = std::weak_ptr(cloudParam), afterCover = std::move(afterCover)] {
    afterCover();
    if (const auto stored = parameter.lock()) {
      stored->debugInfo = nullptr;
      stored->assetBundles.clear();
      stored->onCover = nullptr;
    }
  };
  return *this;
}

void CloudUtils::Play(std::shared_ptr<HudCloudScreenParameter::DebugInfo> debug) {
  if (UIManager::Instance().IsOpened(UINameConstant::HudCloudScreen)) {
    return;
  }
  cloudParam->debugInfo = std::move(debug);
  // Even a request without a callback needs the wrapper, whose cleanup empties the parameter for
  // the next one.
  if (!cloudParam->onCover) {
    OnCoverDone(nullptr);
  }
  UIManager::Instance().Open(UINameConstant::HudCloudScreen, cloudParam);
}

void CloudUtils::Uncover(Delegate<void()> onUncover) {
  RaiseEvent(CloudUncoverEvent(std::move(onUncover)));
}

engine::Routine CloudUtils::WaitUntilGone() {
  while (UIManager::Instance().IsOpened(UINameConstant::HudCloudScreen)) {
    co_await engine::NextFrame();
  }
}
