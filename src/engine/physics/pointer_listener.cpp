// Tells the collider under each finger what happens to it.
#include "engine/physics/pointer_listener.h"

#include <algorithm>
#include <vector>

#include "engine/camera/camera.h"
#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/input/touch_clock.h"
#include "engine/log.h"
#include "engine/physics/raycast.h"
#include "engine/screen.h"
#include "engine/ui/event_system.h"
#include "engine/ui/quick_taps.h"

namespace engine {

namespace {

// Follows each finger from press to release and passes on what happens to the collider it came
// down on. NotifyColliders hands every touch to Follow, which calls Press at the start and Release
// at the end; the records in fingers connect the frames, and through them one finger can spoil
// another's tap. Tell checks the collider before each listener, since the one before may have
// destroyed it.
template <class... A>
void Tell(const Ref<Collider>& collider, void (PointerListener::*what)(A...), A... given) {
  if (!collider) {
    return;
  }
  for (PointerListener* listener : collider->Object().GetAll<PointerListener>()) {
    if (collider) {
      Guarded("touch", [=] { (listener->*what)(given...); });
    }
  }
}

constexpr double RestSeconds = 0.5;  // whoever taps with both thumbs is quicker

// Fingers that came down on nothing have a record as well, because they can still take part in a
// gesture.
struct Finger {
  int touch = 0;
  Ref<Collider> pressed;
  Vector2 rest{0};  // where it was when the last finger came down
  double start = 0;
  bool isGesture = false;   // together with another one
  bool hasCompany = false;  // another one has come down since

  // A finger that was alone throughout may tap however long it was held.
  bool HasOnlyRested() const { return hasCompany && TouchClock::Now() - start > RestSeconds; }
};

std::vector<Finger> fingers;

bool IsOnGround(const Ref<Collider>& collider, Vector2 point) {
  const auto listeners =
      collider ? collider->Object().GetAll<PointerListener>() : std::vector<PointerListener*>();
  // With no collider, or one without listeners, all_of is true of the empty list, so empty space
  // counts as ground.
  return std::ranges::all_of(listeners, &PointerListener::IsGround) && EventSystem::RaycastAll(point).empty();
}

void JoinOthers(int touch) {
  for (Finger& finger : fingers) {
    // The given finger isn't marked by its own movement, only by that of another one.
    finger.isGesture = finger.isGesture || finger.touch != touch;
  }
}

void Press(const Touch& touch) {
  const Ref<Collider> below(PointerListener::ColliderAt(touch.position));
  std::erase_if(fingers, [&touch](const Finger& finger) { return finger.touch == touch.id; });
  // Movement counts from now on, so what a finger dragged before the newcomer arrived doesn't make
  // a gesture of the two.
  for (Finger& finger : fingers) {
    const Touch* other = Input::FindTouch(finger.touch);
    finger.rest = other ? other->position : finger.rest;
    finger.hasCompany = true;
  }
  if (!fingers.empty() && IsOnGround(below, touch.position)) {
    JoinOthers(touch.id);
  }
  fingers.push_back(
      {.touch = touch.id, .pressed = below, .rest = touch.position, .start = TouchClock::Now()});
  Tell(below, &PointerListener::OnPointerPress, touch.position);
}

/// A mouse that slips off a small thing while it clicks still means that.
Vector2 PlaceMeantBy(const Touch& touch) {
  // Also true if it hasn't moved at all; beyond this distance the place of release counts.
  const bool hasSlipped =
      glm::distance(touch.position, touch.start) <= EventSystem::DragInches * Screen::Dpi();
  return hasSlipped && Input::IsMouse(touch.id) ? touch.start : touch.position;
}

void Release(const Finger& finger, const Touch& touch) {
  // The check of pressed matters: a finger that came down on nothing would otherwise match a
  // release over nothing. A touch that ends in any other phase gets its release without a tap.
  if (touch.phase == Touch::Phase::Ended && finger.pressed && !finger.isGesture && !finger.HasOnlyRested() &&
      !QuickTaps::IsStray(touch) && finger.pressed == PointerListener::ColliderAt(PlaceMeantBy(touch))) {
    Tell(finger.pressed, &PointerListener::OnPointerTap, touch.position);
  }
  Tell(finger.pressed, &PointerListener::OnPointerRelease);
}

void Follow(const Touch& touch) {
  if (touch.phase == Touch::Phase::Began) {
    // No return here: the same frame goes on to the first hold, or to the release if the touch is
    // already over.
    Press(touch);
  }
  const auto found = std::ranges::find(fingers, touch.id, &Finger::touch);
  if (found == fingers.end()) {
    return;
  }
  if (glm::distance(touch.position, found->rest) > EventSystem::DragInches * Screen::Dpi()) {
    JoinOthers(touch.id);
  }
  // A copy, because the record is erased before Release tells the listeners.
  const Finger finger = *found;
  if (touch.IsDown()) {
    Tell(finger.pressed, &PointerListener::OnPointerHold, touch.position);
  } else {
    fingers.erase(found);
    Release(finger, touch);
  }
}

void NotifyColliders() {
  const auto touches = Input::Touches();
  if (touches.empty() && !Input::HasMouse()) {
    return;
  }
  for (const Touch& touch : std::vector(touches.begin(), touches.end())) {
    Follow(touch);
  }
  // Looked up after the touches were handled, so hover goes to what is there once the listeners
  // are done.
  Tell(Ref<Collider>(PointerListener::ColliderAt(Input::PointerPosition())),
       &PointerListener::OnPointerHover);
}

const FrameTask notifyingColliders(Phase::Touches, &NotifyColliders);

}  // namespace

Collider* PointerListener::ColliderAt(Vector2 point) {
  const auto cameras = Camera::All();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    const Vector3 seen = (*camera)->ScreenToViewport({point.x, point.y, 0});
    // Cameras that draw into a texture don't show their view at this place of the screen, so they
    // are passed over.
    if ((*camera)->target || seen.x < 0 || seen.y < 0 || seen.x > 1 || seen.y > 1) {
      continue;
    }
    // A layer must be in all three masks. If nothing is hit, the next camera below gets its turn.
    const uint32_t layers = (*camera)->layers & (*camera)->tapLayers & DefaultRaycastLayers;
    if (const auto hit = Raycast((*camera)->ScreenRay(point), (*camera)->farDistance, layers)) {
      return hit->collider;
    }
  }
  return nullptr;
}

}  // namespace engine
