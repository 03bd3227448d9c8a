// NullReferenceComponent: tries whether a script can hand a scene object back, in an environment of its own.
// Development builds only.
#pragma once

#include "engine/scene/component.h"

class NullReferenceComponent : public engine::Component {
 public:
  void OnBegin() override;
};
