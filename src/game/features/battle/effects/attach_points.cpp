// Finds attach points, and makes both kinds of places known to templates.
#include "game/features/battle/effects/attach_points.h"

#include "framework/core/n_logger.h"

// Registers both components and names their fields for templates, and looks up a model's attach
// point by type. A search that fails warns and falls back to the model's own transform, so the
// caller gets a place either way.
REGISTER_COMPONENT(AttachPointManager);
REGISTER_COMPONENT(TagPoint);

std::string_view NameOf(AttachPointType type) {
  // The enumerator's value is the index, so the order must stay that of AttachPointType: weapon1
  // is 5 and gives "weapon1".
  constexpr std::string_view Names[] = {"head",   "foot",    "leftfoot",   "rightfoot",
                                        "weapon", "weapon1", "weaponLeft", "weaponRight"};
  return Names[static_cast<size_t>(type)];
}

void AttachPointManager::Describe(engine::ComponentDescription<AttachPointManager>& type) {
  type.Field("allAttachPoints", &AttachPointManager::allAttachPoints);
}

engine::Transform& AttachPointManager::FindAttachPoint(AttachPointType pointType) const {
  for (const AttachPoint& candidate : allAttachPoints) {
    // The first usable entry wins. One whose transform is empty is passed over, so a later entry
    // of the same type can still serve.
    if (candidate.attachType == pointType && candidate.point) {
      return *candidate.point;
    }
  }
  NLogger::Warn("cound not find point named {0}", NameOf(pointType));
  return Place();
}

void TagPoint::Describe(engine::ComponentDescription<TagPoint>& type) {
  type.Field("attackTag", &TagPoint::attackTag);
  type.Field("camp", &TagPoint::camp);
}
