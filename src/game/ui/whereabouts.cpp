// Finds the window in front.
#include "game/ui/whereabouts.h"

#include <typeinfo>

#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "framework/core/game_facade.h"
#include "framework/ui/notice.h"
#include "framework/ui/ui_manager.h"

namespace {

/// Notices come and go by themselves.
int FrontWindow() {
  const UIManager& windows = UIManager::Instance();
  // Popups are searched first, so an open popup wins over an open dialog.
  for (const UIMediatorType type : {UIMediatorType::Popup, UIMediatorType::Dialog}) {
    const engine::Transform* root = windows.GetRootForType(type);
    // Goes from the last child to the first, as later siblings lie in front: three children give
    // 2, 1, 0. A null root counts as empty.
    for (size_t i = root ? root->ChildCount() : 0; i-- > 0;) {
      const auto* window = root->Child(i).Object().Get<UIMediator>();
      const bool isOpen = window && windows.GetUIMediatorLifeCircle(window->RuntimeId);
      if (isOpen && dynamic_cast<const INotice*>(window) == nullptr) {
        return window->RuntimeId;
      }
    }
  }
  return 0;
}

}  // namespace

Whereabouts::Whereabouts() : _window(FrontWindow()) {
  if (const auto& state = GameFacade::Instance().GameStateMachine().CurrentState()) {
    // Going through the reference makes typeid name the state's actual class. Without a current
    // state the scene stays empty.
    const State& scene = *state;
    _scene = typeid(scene).name();
  }
}
