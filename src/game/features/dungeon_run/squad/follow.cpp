// Starts a new glide whenever the target has moved.
#include "game/features/dungeon_run/squad/follow.h"

// Leaves a running glide alone while the target rests.
REGISTER_COMPONENT(Follow);

void Follow::Describe(engine::ComponentDescription<Follow>& type) {
  type.Field("target", &Follow::target);
}

void Follow::OnBegin() {
  if (target) {
    GlideToTarget();
  }
}

void Follow::OnFrame() {
  if (target && target->Position() != targetLastPos) {
    GlideToTarget();
  }
}

void Follow::GlideToTarget() {
  constexpr float Seconds = 2;
  targetLastPos = target->Position();
  // The old tween has to end first, or two would pull at the same object.
  tween.Stop();
  tween = engine::TweenPosition(Place(), targetLastPos, Seconds);
}
