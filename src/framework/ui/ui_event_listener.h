// UIEventListener: one callback for each pointer event of an object, for code that has no class of its own
// for it.
#pragma once

#include <utility>

#include "base/delegate.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/event_trigger.h"

namespace Brimwork {

class UIEventListener : public engine::EventTrigger {
 public:
  using Source = Ref<engine::SceneObject>;
  using VoidDelegate = Delegate<void(Source)>;
  using BoolDelegate = Delegate<void(Source, bool)>;
  using FloatDelegate = Delegate<void(Source, float)>;
  using VectorDelegate = Delegate<void(Source, engine::Vector2 delta, engine::Vector2 position)>;
  using ObjectDelegate = Delegate<void(Source, Source)>;
  using KeyCodeDelegate = Delegate<void(Source, int)>;

  VoidDelegate onClick;
  VoidDelegate onDown;
  VoidDelegate onEnter;
  VoidDelegate onExit;
  VoidDelegate onUp;
  VoidDelegate onSelect;
  VoidDelegate onDeselect;
  VoidDelegate onUpdateSelect;
  VoidDelegate onEndDrag;
  VectorDelegate onDrag;

  /// The listener of an object, added when it has none. `impactChild` has no effect.
  static UIEventListener& Get(engine::SceneObject& object, bool impactChild = false);
  static UIEventListener& Get(const engine::Transform& transform, bool impactChild = false);

  void OnPointerClick(engine::PointerEvent&) override { onClick(&Object()); }
  void OnPointerDown(engine::PointerEvent&) override { onDown(&Object()); }
  void OnPointerEnter(engine::PointerEvent&) override { onEnter(&Object()); }
  void OnPointerExit(engine::PointerEvent&) override { onExit(&Object()); }
  void OnPointerUp(engine::PointerEvent&) override { onUp(&Object()); }
  void OnSelect() override { onSelect(&Object()); }
  void OnDeselect() override { onDeselect(&Object()); }
  void OnUpdateSelected() override { onUpdateSelect(&Object()); }
  void OnEndDrag(engine::PointerEvent&) override {
    _isDragged = false;
    onEndDrag(&Object());
  }
  void OnDrag(engine::PointerEvent& event) override {
    _isDragged = true;
    onDrag(&Object(), event.delta, event.position);
  }
  /// What is hidden below a finger hears no more of it.
  void OnDisable() override {
    if (std::exchange(_isDragged, false)) {
      onEndDrag(&Object());
    }
  }

 private:
  bool _isDragged = false;
};

}  // namespace Brimwork
