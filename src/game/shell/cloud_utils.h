// CloudUtils: every change of scene runs behind clouds.
//
//   CloudUtils::Instance().OnCoverDone([] { ...change the game's state... }).Play();  // once they have shut
//   CloudUtils::Uncover(callback);  // when the new scene is there; `callback` once they have opened
#pragma once

#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/core/singleton.h"
#include "framework/ui/ui_mediator.h"

/// What the window HudCloudScreen takes. It reads the very object that later requests change.
class HudCloudScreenParameter : public UIMediator::UIParameter {
 public:
  /// A pretended download, to see the loading page.
  struct DebugInfo {
    bool isDebug = false;
    int32_t debugDownloadCount = 3;
    float debugDownloadWait = 20;  // seconds
    float fakePerDownloadTime = 10;
  };

  std::vector<std::string> assetBundles;  // to be downloaded while the screen is covered
  Delegate<void()> onCover;
  std::shared_ptr<DebugInfo> debugInfo;
};

class CloudUtils : public Singleton<CloudUtils> {
 public:
  /// Bundles that the next scene needs; they are fetched first.
  CloudUtils& StartCover(std::vector<std::string> assetBundles);
  /// Runs once the clouds have closed, and what is downloaded has come.
  CloudUtils& OnCoverDone(Delegate<void()> afterCover);
  /// Closes the clouds. While they are up already, they take over what was asked for last.
  void Play(std::shared_ptr<HudCloudScreenParameter::DebugInfo> debug = nullptr);
  /// Opens the clouds once the scene has its pictures; `onUncover` runs when they have opened.
  static void Uncover(Delegate<void()> onUncover);
  /// Ends at once without clouds. While they open they take no new request.
  static engine::Routine WaitUntilGone();

 private:
  std::shared_ptr<HudCloudScreenParameter> cloudParam = std::make_shared<HudCloudScreenParameter>();
};
