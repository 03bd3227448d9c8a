// InteractiveTrigger: tells one receiver that the player has tapped, dragged or touched the object that it
// sits on.
//
// A finger that moves quickly drags. A mouse also slips while it clicks: that is a click unless it has moved the
// view.
// The object needs a collider. Whoever loads a model looks for the trigger in it and sets itself as receiver.
#pragma once

#include "engine/physics/pointer_listener.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/scene_contracts.h"

class InteractiveTrigger : public BrimBehaviour, public engine::PointerListener {
 public:
  void Release() override {}
  /// The receiver learns of the object at once. It may go before the trigger does.
  virtual void SetReceiver(IInteractiveableReceiver& receiver);
  /// The same for the trigger in a model that has been loaded. False when there is none.
  static bool SetReceiver(engine::SceneObject* model, IInteractiveableReceiver& receiver);
  /// Clicks whatever covers the object. Also called by name.
  void SimulateClick();

  void OnPointerPress(engine::Vector2 finger) override;
  void OnPointerHold(engine::Vector2 finger) override;
  void OnPointerTap(engine::Vector2 finger) override;
  void OnPointerRelease() override { _lastDragging = false; }
  void OnPointerHover() override;
  bool IsGround() const override;
  static void Describe(engine::ComponentDescription<InteractiveTrigger>& type);

 private:
  /// Null when there is none or it is gone. Held, since what it does on a tap may make its owner drop it.
  std::shared_ptr<IInteractiveableReceiver> Receiver() const;
  void NoteWay(engine::Vector2 finger);

  IInteractiveableReceiver* _receiver = nullptr;
  std::weak_ptr<Managed> _receiverOwner;
  engine::Vector3 _lastMousePosition{0};
  engine::Vector2 _pressPosition{0};
  bool _lastDragging = false;  // the finger has moved quickly
  bool _hasMovedView = false;  // it has gone as far from where it came down as moves the view
  bool _isCovered = false;     // the finger came down on a window, which may have closed below it
};
