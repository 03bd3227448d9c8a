// ClearCamera: the camera behind all others. It keeps the background black while scenes come and go.
#pragma once

#include "engine/scene/component.h"

class ClearCamera : public engine::Component {
 public:
  static ClearCamera* Instance() { return _instance.Get(); }
  void OnAwake() override;

 private:
  static inline Ref<ClearCamera> _instance;
};
