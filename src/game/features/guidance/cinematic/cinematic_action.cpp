// What the cut scene's timeline switches and calls.
#include "engine/animation/animator.h"
#include "engine/scene/component_type.h"
#include "framework/core/event_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"

/// Marks a moment of the cut scene. When its object is switched on, the next chapter of the talk begins.
class CinematicAction : public engine::Component {
 public:
  void OnBegin() override { RaiseEvent(CinematicEvent::NEXT_ACTION); }
};

REGISTER_COMPONENT(CinematicAction);

/// A figure, which the timeline tells what to do.
class CinematicActor : public engine::Component {
 public:
  void PlayState(const std::string& state) {
    if (auto* animator = Object().GetInChildren<engine::Animator>()) {
      animator->Play(state);
    }
  }
  static void Describe(engine::ComponentDescription<CinematicActor>& type) {
    type.Message("PlayState", &CinematicActor::PlayState);
  }
};

REGISTER_COMPONENT(CinematicActor);
