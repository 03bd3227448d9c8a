// MapEventTrigger: gives taps on an object of the map, such as marching troops, to whoever shows it.
#pragma once

#include "engine/scene/component.h"

class IMapEventReceiver {
 public:
  virtual ~IMapEventReceiver() = default;
  virtual void OnTap() = 0;
};

class MapEventTrigger : public engine::Component {
 public:
  void SetReceiver(IMapEventReceiver* receiver) { _receiver = receiver; }
  void Release() { _receiver = nullptr; }
  void OnTap() {
    if (_receiver) _receiver->OnTap();
  }

 private:
  IMapEventReceiver* _receiver = nullptr;  // which lets go of the trigger before it ends
};
