// Finds or adds listeners.
#include "framework/ui/ui_event_listener.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace Brimwork {

// Repeated calls for one object reach the same UIEventListener, since it is added only when
// absent; a Transform stands for its object.
REGISTER_COMPONENT(UIEventListener);

UIEventListener& UIEventListener::Get(engine::SceneObject& object, bool) {
  return object.GetOrAdd<UIEventListener>();
}
UIEventListener& UIEventListener::Get(const engine::Transform& transform, bool) {
  return Get(transform.Object());
}

}  // namespace Brimwork
