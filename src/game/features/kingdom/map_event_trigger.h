// MapEventTrigger: gives taps on an object of the map, such as marching troops, to whoever shows it.
#pragma once

#include "framework/core/brim_behaviour.h"

class IMapEventReceiver {
 public:
  virtual ~IMapEventReceiver() = default;
  virtual void OnTap() = 0;
};

/// Its object needs a collider.
class MapEventTrigger : public BrimBehaviour {
 public:
  /// Set by a template or an animation, it fires one tap.
  bool trigger = false;

  void SetReceiver(IMapEventReceiver* receiver) { _receiver = receiver; }
  void Release() override { _receiver = nullptr; }
  void OnTap();

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<MapEventTrigger>& type);

 private:
  IMapEventReceiver* _receiver = nullptr;  // which lets go of the trigger before it ends
};
