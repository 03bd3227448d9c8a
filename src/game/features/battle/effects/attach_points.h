// Named places: those of a model at which effects and projectiles start, and those of the battlefield at
// which beasts aim before the fight.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/transform.h"

enum class AttachPointType : int32_t {
  head,
  foot,
  leftfoot,
  rightfoot,
  weapon,
  weapon1,
  weaponLeft,
  weaponRight
};

std::string_view NameOf(AttachPointType type);

struct AttachPoint {
  AttachPointType attachType = AttachPointType::head;
  Ref<engine::Transform> point;

  static constexpr auto Fields() {
    return std::tuple(engine::RecordField("attachType", &AttachPoint::attachType),
                      engine::RecordField("point", &AttachPoint::point));
  }
};

class AttachPointManager : public engine::Component {
 public:
  std::vector<AttachPoint> allAttachPoints;

  /// The model's own place when it has no such point.
  engine::Transform& FindAttachPoint(AttachPointType pointType) const;
  static void Describe(engine::ComponentDescription<AttachPointManager>& type);
};

class TagPoint : public engine::Component {
 public:
  std::string attackTag = "attackpoint";
  int32_t camp = 0;

  static void Describe(engine::ComponentDescription<TagPoint>& type);
};
