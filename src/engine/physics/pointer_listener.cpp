// Tells the collider under the primary pointer what happens to it.
#include "engine/physics/pointer_listener.h"

#include "engine/camera/camera.h"
#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/physics/raycast.h"
#include "engine/ui/quick_taps.h"

namespace engine {

namespace {

void Tell(const Ref<Collider>& collider, void (PointerListener::*what)()) {
  if (!collider) {
    return;
  }
  for (PointerListener* listener : collider->Object().GetAll<PointerListener>()) {
    if (collider) {
      Guarded("touch", [=] { (listener->*what)(); });
    }
  }
}

void NotifyColliders() {
  static Ref<Collider> pressed;
  static int touchId = -1;
  const auto touches = Input::Touches();
  const Touch* touch = touches.empty() ? nullptr : &touches.front();
  if (touch == nullptr && !Input::HasMouse()) {
    return;
  }
  const Ref<Collider> over(PointerListener::ColliderAt(Input::PointerPosition()));
  if (touch != nullptr && touch->phase == Touch::Phase::Began) {
    pressed = over;
    touchId = touch->id;
    Tell(pressed, &PointerListener::OnPointerPress);
  }
  const Touch* held = Input::FindTouch(touchId);
  if (pressed && held != nullptr) {
    if (held->IsDown()) {
      Tell(pressed, &PointerListener::OnPointerHold);
    } else {
      if (held->phase == Touch::Phase::Ended && pressed == over && !QuickTaps::IsStray(*held)) {
        Tell(pressed, &PointerListener::OnPointerTap);
      }
      Tell(pressed, &PointerListener::OnPointerRelease);
      pressed = nullptr;
      touchId = -1;
    }
  }
  Tell(over, &PointerListener::OnPointerHover);
}

const FrameTask notifyingColliders(Phase::Touches, &NotifyColliders);

}  // namespace

Collider* PointerListener::ColliderAt(Vector2 point) {
  const auto cameras = Camera::All();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    const Vector3 seen = (*camera)->ScreenToViewport({point.x, point.y, 0});
    if ((*camera)->target || seen.x < 0 || seen.y < 0 || seen.x > 1 || seen.y > 1) {
      continue;
    }
    const uint32_t layers = (*camera)->layers & (*camera)->tapLayers & DefaultRaycastLayers;
    if (const auto hit = Raycast((*camera)->ScreenRay(point), (*camera)->farDistance, layers)) {
      return hit->collider;
    }
  }
  return nullptr;
}

}  // namespace engine
