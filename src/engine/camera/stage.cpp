// Finding the stage that something stands on.
#include "engine/camera/stage.h"

#include "engine/scene/transform.h"

namespace engine {

REGISTER_COMPONENT(Stage);

namespace {

/// Every renderer asks in every frame, and there are few stages or none: a list beats a search for
/// components.
std::vector<Ref<Stage>>& EnabledStages() {
  static std::vector<Ref<Stage>> stages;
  return stages;
}

}  // namespace

const Stage* Stage::Of(const Transform& place) {
  const std::vector<Ref<Stage>>& stages = EnabledStages();
  for (const Transform* at = &place; at != nullptr && !stages.empty(); at = at->Parent()) {
    for (const Ref<Stage>& stage : stages) {
      if (&stage->Object() == &at->Object()) {
        return stage.Get();
      }
    }
  }
  return nullptr;
}

void Stage::OnEnable() {
  EnabledStages().emplace_back(this);
}

void Stage::OnDisable() {
  std::erase(EnabledStages(), Ref<Stage>(this));
}

}  // namespace engine
