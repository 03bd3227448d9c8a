// The deed stands among the requests.
#include "game/ui/do_when_free.h"

#include "game/ui/messages.h"

// Both overloads queue the deed with all of the button's lockables. With a window, its scene
// object is tested only when the deed's turn comes; if it is gone by then, the toast replaces the
// deed.
void DoWhenFree(const UIMediator& window, const Lockable& button, Delegate<void()> deed) {
  ServiceManager::Instance().SendWhenFree(
      button.All(), [object = Ref<engine::SceneObject>(&window.Object()), deed = std::move(deed)] {
        if (object) {
          deed();
        } else {
          Toast("toast_closed_too_soon");
        }
      });
}

void DoWhenFree(const Lockable& button, Delegate<void()> deed) {
  ServiceManager::Instance().SendWhenFree(button.All(), std::move(deed));
}
