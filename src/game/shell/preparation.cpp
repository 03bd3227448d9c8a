// Waits for a quiet moment in the city or on the map.
#include "game/shell/preparation.h"

#include "engine/assets/asset_store.h"
#include "engine/input/input.h"
#include "engine/model/model_rehearsal.h"
#include "engine/system/spare_memory.h"
#include "engine/text/font.h"
#include "engine/text/type_faces.h"
#include "engine/time.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_template.h"
#include "game/shell/scene_states.h"
#include "util/platform/performance_utils.h"
#include "util/sprites/sprite_manager.h"

namespace {

// Spends quiet frames on work that would otherwise fall due when the player asks for something. A
// timer grows while this check holds and falls to zero when it doesn't; once it has reached a
// second, OnFrame tries its jobs in a fixed order and stops for this frame at the first that
// reports work.
bool IsQuiet() {
  const StateMachine& game = GameFacade::Instance().GameStateMachine();
  return (game.IsIn<CityState>() || game.IsIn<KingdomState>()) && engine::Input::Touches().empty() &&
         !engine::AssetStore::IsBehind();
}

/// Such a frame has enough to do.
bool HasWindowOpened() {
  constexpr auto Any = static_cast<UIMediatorType>(~0);
  static int openBefore = 0;
  const int open = UIManager::Instance().GetAllOpenedUIMediatorCount(Any);
  return std::exchange(openBefore, open) < open;
}

}  // namespace

void Preparation::OnFrame() {
  constexpr float Pause = 1;
  constexpr float BetweenWindows = 0.04f;
  static const bool isTooSmall = PerformanceUtils::IsLowMemoryDevice();  // asking reads a file
  if (!isOn || isTooSmall) {
    return;
  }
  _quiet = IsQuiet() ? _quiet + engine::Time::Delta() : 0;
  // The window check stands first so that its stored count is renewed even while the quiet is
  // still too short.
  if (HasWindowOpened() || _quiet < Pause) {
    return;
  }
  // Spaces the steps without asking for a whole new second: 1.01 becomes 0.97, which two frames of
  // 1/60 s bring back above 1.
  _quiet -= BetweenWindows;
  if (engine::RefillSpareMemory() || engine::Font::Default()->EnlargeAhead()) {
    return;
  }
  engine::Transform* canvas = UIManager::Instance().GetRootForType(UIMediatorType::SceneUI);
  if (canvas != nullptr && engine::RehearseModels(*canvas)) {
    engine::TypeFaces::OpenAhead();  // another thread does that
    return;
  }
  if (!SpriteManager::Instance().ReadNextAtlas()) {
    WindowTemplates::PrepareNext();
  }
}
