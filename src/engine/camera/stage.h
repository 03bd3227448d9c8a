// Stage: a small scene of its own, such as a preview in a window.
//
// What lies below a stage's object is seen only by the cameras below that object, and these see nothing else.
// They take part in the stage's scale, so their picture is the same wherever the stage is put.
#pragma once

#include "engine/scene/component.h"

namespace engine {

class Stage : public Component {
 public:
  /// The nearest stage from a place upwards; null in the open scene.
  static const Stage* Of(const Transform& place);

  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
