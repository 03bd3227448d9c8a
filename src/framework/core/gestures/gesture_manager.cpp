// Turns what the recogniser notices into the framework's gestures.
#include "framework/core/gestures/gesture_manager.h"

#include "engine/gui/tool_gui.h"
#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/ui/event_system.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace {

// Receives the recogniser's signals, turns them into gestures with a phase and passes these to the
// registered listeners in order. The recogniser in turn asks IsPointerOverGameObject whether a
// widget covers a point. The flags for a running drag and a running pinch are shared state: the
// handlers set them, and RemoveListener reads them to tell a leaving listener that the gesture is
// over. Initialize connects the signals and Release disconnects them again.
constexpr const char* channel = "GestureManager";

engine::Vector3 OnScreen(engine::Vector2 point) {
  return {point.x, point.y, 0};
}

}  // namespace

// Reset comes first, so listeners and ignored layers that were set before this call are dropped.
void GestureManager::Initialize(const std::shared_ptr<BrimObject>&) {
  Reset();
  _gestureComponent = &Object().GetOrAdd<engine::GestureRecognizer>();
  engine::GestureRecognizer& gestures = *_gestureComponent;
  gestures.isCovered = [this](engine::Vector2 point) { return IsPointerOverGameObject(point); };
  gestures.onTouchDown.Add(To<&GestureManager::OnTouchDown>(this));
  gestures.onTouchUp.Add(To<&GestureManager::OnTouchUp>(this));
  gestures.onSimpleTap.Add(To<&GestureManager::OnSimpleTap>(this));
  gestures.onPinch.Add(To<&GestureManager::OnPinch>(this));
  gestures.onSwipeStart.Add(To<&GestureManager::OnSwipeStart>(this));
  gestures.onSwipe.Add(To<&GestureManager::OnSwipe>(this));
  gestures.onSwipeEnd.Add(To<&GestureManager::OnSwipeEnd>(this));
  NLogger::TraceChannel(channel, "Initialize: Width = {0}, Height = {1}", engine::Screen::Width(),
                        engine::Screen::Height());
}

void GestureManager::Reset() {
  _listeners.clear();
  _ignoreLayer = 0;
}

void GestureManager::Release() {
  Reset();
  // Without an earlier Initialize there is nothing to disconnect. The cover test captures `this`
  // and the signals hold handlers bound to it, so both must be gone before the manager is.
  if (_gestureComponent) {
    engine::GestureRecognizer& gestures = *_gestureComponent;
    gestures.isCovered = nullptr;
    gestures.onTouchDown.Remove(To<&GestureManager::OnTouchDown>(this));
    gestures.onTouchUp.Remove(To<&GestureManager::OnTouchUp>(this));
    gestures.onSimpleTap.Remove(To<&GestureManager::OnSimpleTap>(this));
    gestures.onPinch.Remove(To<&GestureManager::OnPinch>(this));
    gestures.onSwipeStart.Remove(To<&GestureManager::OnSwipeStart>(this));
    gestures.onSwipe.Remove(To<&GestureManager::OnSwipe>(this));
    gestures.onSwipeEnd.Remove(To<&GestureManager::OnSwipeEnd>(this));
  }
}

void GestureManager::SetEnable(bool isEnabled) {
  if (_gestureComponent) {
    _gestureComponent->enable = isEnabled;
  }
}

void GestureManager::AddIgnoreLayer(int layer) {
  // The mask keeps the shift within the 32 bits: layer 5 sets the value 32, and layer 33 would
  // share its bit with layer 1.
  _ignoreLayer |= 1u << (layer & 31);
}
void GestureManager::RemoveIgnoreLayer(int layer) {
  _ignoreLayer &= ~(1u << (layer & 31));
}

void GestureManager::AddListener(IGestureListener* listener) {
  if (listener == nullptr) {
    NLogger::TraceChannel(channel, "AddListener: listener can not be null.");
    return;
  }
  // A managed listener is watched through a weak pointer and may simply die. Any other is held by
  // its bare address and has to be removed before it is destroyed. The flag tells an owner that
  // has died from one that never existed.
  auto* managed = dynamic_cast<Managed*>(listener);
  _listeners.push_back(
      {listener, managed ? managed->weak_from_this() : std::weak_ptr<Managed>(), managed != nullptr});
}

void GestureManager::RemoveListener(IGestureListener* listener) {
  // Only the first matching entry goes, so a listener that was added twice must be removed twice.
  const auto found = std::find_if(_listeners.begin(), _listeners.end(),
                                  [listener](const Entry& entry) { return entry.listener == listener; });
  if (found == _listeners.end()) {
    return;
  }
  // The entry is copied and erased before the calls below, because the listener may add or remove
  // others from inside them. The flags stay as they are, since the gesture goes on for the rest.
  const Entry leaver = *found;
  _listeners.erase(found);
  // Whoever never heard of the end would go on with it when he comes back.
  const engine::Vector3 place = OnScreen(engine::Input::PointerPosition());
  if (_dragging) {
    leaver.Call(&IGestureListener::OnDrag, DragGesture{GesturePhase::Ended, place, place, {}});
  }
  if (_pinching) {
    leaver.Call(&IGestureListener::OnPinch, PinchGesture{GesturePhase::Ended, place, 0});
  }
}

// The lock keeps a managed listener in existence until its method returns. One that has died or is
// no longer alive is passed over.
template <class G>
void GestureManager::Entry::Call(void (IGestureListener::*operation)(const G&), const G& gesture) const {
  const auto held = owner.lock();
  if (!isManaged || (held && held->IsAlive())) {
    (listener->*operation)(gesture);
  }
}

/// Listeners may add and remove others meanwhile: this call still goes to those who were there at its start.
template <class G>
void GestureManager::Call(void (IGestureListener::*operation)(const G&), const G& gesture) {
  for (const Entry& entry : std::vector(_listeners)) {
    entry.Call(operation, gesture);
  }
}

void GestureManager::OnTouchDown(const engine::Gesture& gesture) {
  Call(&IGestureListener::OnPress, TapGesture{OnScreen(gesture.position)});
}

void GestureManager::OnTouchUp(const engine::Gesture& gesture) {
  Call(&IGestureListener::OnRelease, TapGesture{OnScreen(gesture.position)});
  // Listeners hear of the release before the end of the pinch. The flag is cleared first, so one
  // that removes itself on hearing the end isn't told a second time.
  if (std::exchange(_pinching, false)) {
    NLogger::TraceChannel(channel, "OnPinch: Ended - Delta = {0}", gesture.deltaPinch);
    Pinch(GesturePhase::Ended, gesture);
  }
}

void GestureManager::OnSimpleTap(const engine::Gesture& gesture) {
  Call(&IGestureListener::OnClick, TapGesture{OnScreen(gesture.position)});
}

void GestureManager::OnPinch(const engine::Gesture& gesture) {
  // The recogniser has a single pinch signal, so the phase comes from the flag: the first signal
  // starts a pinch and later ones update it until OnTouchUp.
  if (!std::exchange(_pinching, true)) {
    NLogger::TraceChannel(channel, "OnPinch: Started - Delta = {0}", gesture.deltaPinch);
    Pinch(GesturePhase::Started, gesture);
  } else {
    NLogger::TraceChannel(channel, "OnPinch: Updated - Delta = {0}", gesture.deltaPinch);
    Pinch(GesturePhase::Updated, gesture);
  }
}

void GestureManager::Pinch(GesturePhase phase, const engine::Gesture& gesture) {
  Call(&IGestureListener::OnPinch,
       PinchGesture{phase, OnScreen(gesture.position), gesture.deltaPinch, gesture.wheel});
}

void GestureManager::Drag(GesturePhase phase, const engine::Gesture& gesture) {
  const engine::Vector3 delta = OnScreen(gesture.deltaPosition);
  // Only a single touch drags. Updates without movement are dropped, but a start or an end passes
  // even when its delta is zero.
  if (gesture.touchCount != 1 || (phase == GesturePhase::Updated && delta == engine::Vector3(0))) {
    return;
  }
  // Set before the listeners are called, so that one leaving during the call is treated according
  // to the new phase.
  _dragging = phase != GesturePhase::Ended;
  const engine::Vector3 position = OnScreen(gesture.position);
  // The last position is worked out backwards: at (120, 80) with a delta of (5, -3) it is (115,
  // 83).
  Call(&IGestureListener::OnDrag, DragGesture{phase, position, position - delta, delta});
}

// Listeners get the click alone, without a press or a release around it.
void GestureManager::SimulateClick() {
  Call(&IGestureListener::OnClick, TapGesture{OnScreen(engine::Input::PointerPosition())});
}

bool GestureManager::IsPointerOverGameObject(engine::Vector2 screenPosition) const {
  const auto hits = engine::EventSystem::RaycastAll(screenPosition);
  // The tool GUI covers the point whatever layers are ignored. Otherwise one hit on a layer whose
  // bit is clear is enough: with a mask of 32, layer 5 lets the point through and layer 4 covers
  // it.
  return engine::ToolGui::Covers(screenPosition) ||
         std::any_of(hits.begin(), hits.end(),
                     [this](const auto& hit) { return (_ignoreLayer >> (hit.layer & 31) & 1) == 0; });
}

}  // namespace Brimwork
