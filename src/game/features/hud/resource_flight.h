// Small pictures that fly from the city's buildings to the icons of the resource bar.
#pragma once

#include <string>

#include "engine/math/vector.h"
#include "engine/scene/scene_object.h"

struct ResourceFlight {
  float absorbBaseSpeed = 1.2f;
  float absorbAcceleration = 1.5f;
  float speedFactor = 1;
  float reductionTime = 1;
  float timeInterval = 0.1f;  // seconds between the five pictures of one building

  /// The speeds are in the units of the window's template, so that is where they are set.
  static constexpr auto Fields() {
    using Self = ResourceFlight;
    return std::tuple(engine::RecordField("absorbBaseSpeed", &Self::absorbBaseSpeed),
                      engine::RecordField("absorbAcceleration", &Self::absorbAcceleration),
                      engine::RecordField("speedFactor", &Self::speedFactor),
                      engine::RecordField("reductionTime", &Self::reductionTime),
                      engine::RecordField("timeInterval", &Self::timeInterval));
  }

  /// Sends five pictures in a fan from a point of the city to an icon, which bounces whenever one lands. They
  /// fly on when the bar is closed meanwhile.
  void Start(const Ref<engine::SceneObject>& icon, const std::string& effect,
             const engine::Vector3& from) const;
};

/// The middle of a widget below its parent: what isn't laid out there goes to that place to be over the widget.
engine::Vector3 MiddleOf(const engine::SceneObject& widget);

/// Remembers an icon's scale, so that hits in quick succession never make it grow.
void BounceIcon(engine::SceneObject& icon);
