// Turns the object a little in each frame.
#include "framework/ui/spin.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/time.h"

namespace Brimwork {

// Multiplies a small turn onto the object's rotation in each frame until Stop() sets the flag that
// OnFrame checks and puts the rotation back to none.
REGISTER_COMPONENT(Spin);

void Spin::Describe(engine::ComponentDescription<Spin>& type) {
  type.Field("rotationsPerSecond", &Spin::rotationsPerSecond);
  type.Field("ignoreTimeScale", &Spin::ignoreTimeScale);
}

void Spin::Stop() {
  _stop = true;
  Place().SetRotation(engine::noRotation);
}

void Spin::OnFrame() {
  if (!_stop) {
    const float seconds = ignoreTimeScale ? engine::Time::UnscaledDelta() : engine::Time::Delta();
    // Turns become degrees: 0.1 rotations per second over half a second add 18 degrees.
    Place().SetRotation(Place().Rotation() * engine::Euler(rotationsPerSecond * 360.f * seconds));
  }
}

}  // namespace Brimwork
