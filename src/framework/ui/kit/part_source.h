// PartSource: stands beside a PartList and tells it what to copy.
#pragma once

#include "engine/scene/component_type.h"

namespace Brimwork {

struct PartSource : engine::Component {
  Ref<engine::SceneObject> part;

  static void Describe(engine::ComponentDescription<PartSource>& type) {
    type.Field("part", &PartSource::part);
  }
  /// The first child of each list in a template is what it copies. Windows themselves go without it.
  static void Connect(engine::SceneObject& windowTemplate);
};

}  // namespace Brimwork
