// Waits for pictures.
#include "game/shell/curtain_wait.h"

#include <utility>

#include "engine/assets/asset_store.h"
#include "engine/frame.h"
#include "engine/platform/window.h"
#include "engine/render/renderer.h"
#include "engine/time.h"
#include "framework/assets/pool_rush.h"
#include "framework/core/scene_manager.h"
#include "framework/service/http_processors.h"
#include "framework/ui/ui_manager.h"
#include "game/base/map_scene.h"
#include "game/base/ui_name_constant.h"

namespace {

bool HasLand() {
  const auto* map = dynamic_cast<const IMapScene*>(SceneManager::Instance().CurrentScene().get());
  return map == nullptr || map->IsVisibleBlocksLoaded();
}

}  // namespace

bool CurtainWait::IsOver() {
  constexpr double LongestSeconds = 2;
  const double now = engine::Time::RealSinceStartup();
  if (_begin < 0) {
    _begin = now;
  }
  const bool isDrawn = IsDrawn();  // also while the land is awaited
  return (isDrawn && HasLand()) || now - _begin >= LongestSeconds;
}

/// The frame before the first call may have been drawn without the scene, and what the next ones show may ask
/// for more, such as the bubble of a building.
bool CurtainWait::IsDrawn() {
  constexpr int FramesInARow = 2;
  engine::Renderer* renderer = engine::Renderer::Current();
  if (renderer == nullptr || engine::IsDrawingSkipped()) {
    return true;
  }
  renderer->HurryPictures();
  PoolRush::GoOn();
  const bool isBehind = PoolRush::IsBehind() || engine::AssetStore::IsBehind();
  const int64_t before = std::exchange(_lastFrame, renderer->FrameNumber());
  if (before != _lastFrame) {
    const bool isWhole = before >= 0 && renderer->IsFrameWhole() && !isBehind && HasLand();
    _wholeFrames = isWhole ? _wholeFrames + 1 : 0;
  }
  return _wholeFrames >= FramesInARow;
}

bool IsCurtainClosed() {
  const UIManager& windows = UIManager::Instance();
  return windows.IsOpened(UINameConstant::PreloadingUIMediator) ||
         windows.IsOpened(UINameConstant::HudCloudScreen);
}

void KeepPictureUntilDrawn() {
  constexpr double LongestSeconds = 0.25;
  engine::Window* window = engine::Window::Current();
  if (window == nullptr || engine::IsDrawingSkipped()) {
    return;
  }
  // Much of a scene is made in its second frame, or in the one after an answer: the small map asks what lies
  // on it.
  window->KeepPicture([wasBehind = true, begin = engine::Time::RealSinceStartup()]() mutable {
    engine::Renderer& renderer = *engine::Renderer::Current();
    renderer.HurryPictures();
    PoolRush::GoOn();
    const bool isBehind = PoolRush::IsBehind() || engine::AssetStore::IsBehind() ||
                          HttpServiceRequest::CountUnderWay() > 0 || !HasLand();
    const bool isWhole = !std::exchange(wasBehind, isBehind) && !isBehind && renderer.IsFrameWhole();
    return !isWhole && engine::Time::RealSinceStartup() - begin < LongestSeconds;
  });
}
