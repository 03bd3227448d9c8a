// GuideHint: a finger that templates can carry. Their animations drive it.
#include "engine/animation/tween.h"
#include "framework/ui/base_component.h"
#include "framework/ui/window_description.h"
#include "game/features/guidance/guide/guide_module.h"

// Draws a hand and offers the turns, the movement and the hiding that animations call on it. All
// movement acts on the one transform that Describe binds. The looping movement is kept in a member
// so that it can be stopped.
class GuideHint : public BaseComponent {
 public:
  using Self = GuideHint;
  static void Describe(WindowDescription<Self>& part) {
    part.Size(110, 110);
    part.Image(BIND(_finger, "p_finger_icon"), "sp_hand_up").Size(110, 110);
  }

  void SetUp(GuideMode mode) { _mode = mode; }
  void ToNormal() { Turn(engine::Vector3(0)); }
  void ToRight() { Turn({180, 0, 45}); }
  void StartMove() {
    constexpr float Down = -70, Seconds = 0.5f, Pause = 0.1f;
    // A loop from an earlier call would otherwise go on and pull at the same axis.
    _move.Stop();
    _move = engine::TweenLocalAxis(*_finger, 1, Down, Seconds)
                .SetDelay(Pause)
                .SetLoops(-1, engine::Tween::Loop::Yoyo);
  }
  void Show() { Object().SetActive(true); }
  void Hide() { Object().SetActive(false); }

 private:
  void Turn(engine::Vector3 degrees) {
    constexpr float Seconds = 0.1f;
    engine::TweenLocalRotation(*_finger, degrees, Seconds);
  }

  Ref<engine::Transform> _finger;
  GuideMode _mode = GuideMode::Bottom;
  engine::Tween _move;
};

REGISTER_PART(GuideHint);
