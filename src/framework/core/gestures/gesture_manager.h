// GestureManager: hands the player's presses, taps, drags and pinches to whoever has registered, in that
// order.
#pragma once

#include <vector>

#include "engine/input/gesture_recognizer.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/manager.h"

namespace Brimwork {

enum class GesturePhase : int { None = 0, Started = 1, Updated = 2, Ended = 3 };

// Positions are screen pixels, z is 0.
struct TapGesture {
  engine::Vector3 position{0};
};

struct DragGesture {
  GesturePhase phase = GesturePhase::None;
  engine::Vector3 position{0};
  engine::Vector3 lastPosition{0};
  engine::Vector3 delta{0};
};

struct PinchGesture {
  GesturePhase phase = GesturePhase::None;
  engine::Vector3 position{0};
  float delta = 0;  // how much the fingers have moved apart
  float wheel = 0;  // by how many notches a mouse's wheel has been turned instead
};

class IGestureListener {
 public:
  virtual ~IGestureListener() = default;
  virtual void OnPress(const TapGesture& gesture) = 0;
  virtual void OnRelease(const TapGesture& gesture) = 0;
  virtual void OnClick(const TapGesture& gesture) = 0;
  virtual void OnDrag(const DragGesture& gesture) = 0;
  virtual void OnPinch(const PinchGesture& gesture) = 0;
};

/// Ignores everything; for listeners that want some gestures only.
class GestureListener : public IGestureListener {
 public:
  void OnPress(const TapGesture&) override {}
  void OnRelease(const TapGesture&) override {}
  void OnClick(const TapGesture&) override {}
  void OnDrag(const DragGesture&) override {}
  void OnPinch(const PinchGesture&) override {}
};

class GestureManager : public BehaviourSingleton<GestureManager>, public IManager {
 public:
  void Release() override;
  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;

  /// The master switch of all gestures.
  bool enable() const { return _gestureComponent && _gestureComponent->enable; }
  void SetEnable(bool isEnabled);
  /// Widgets on an ignored layer don't shield the scene.
  void AddIgnoreLayer(int layer);
  void RemoveIgnoreLayer(int layer);

  /// One that is added twice is called twice. A listener that is gone is skipped.
  void AddListener(IGestureListener* listener);
  /// In the middle of a drag or a pinch, the listener first hears that it has ended.
  void RemoveListener(IGestureListener* listener);
  /// A click where the pointer is now.
  void SimulateClick();
  /// True when a widget on a layer that is not ignored lies under the point.
  bool IsPointerOverGameObject(engine::Vector2 screenPosition) const;

 private:
  void OnTouchDown(const engine::Gesture& gesture);
  void OnTouchUp(const engine::Gesture& gesture);
  void OnSimpleTap(const engine::Gesture& gesture);
  void OnPinch(const engine::Gesture& gesture);
  void OnSwipeStart(const engine::Gesture& gesture) { Drag(GesturePhase::Started, gesture); }
  void OnSwipe(const engine::Gesture& gesture) { Drag(GesturePhase::Updated, gesture); }
  void OnSwipeEnd(const engine::Gesture& gesture) { Drag(GesturePhase::Ended, gesture); }
  void Drag(GesturePhase phase, const engine::Gesture& gesture);
  void Pinch(GesturePhase phase, const engine::Gesture& gesture);
  template <class G>
  void Call(void (IGestureListener::*operation)(const G&), const G& gesture);

  struct Entry {
    IGestureListener* listener;
    std::weak_ptr<Managed> owner;
    bool isManaged;

    template <class G>
    void Call(void (IGestureListener::*operation)(const G&), const G& gesture) const;
  };

  std::vector<Entry> _listeners;
  Ref<engine::GestureRecognizer> _gestureComponent;
  bool _dragging = false;
  bool _pinching = false;
  uint32_t _ignoreLayer = 0;  // one bit for each layer
};

}  // namespace Brimwork
