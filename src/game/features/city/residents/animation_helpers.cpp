/*
 * Two of the four components registered here work frame by frame: one copies the renderer's
 * visibility to its animator's enabled state, the other turns the object's depth into a uniform
 * scale. Between frames they keep nothing but the depth bounds, which the second may widen itself.
 */
#include "game/features/city/residents/animation_helpers.h"

#include <algorithm>

#include "engine/render/scene_renderer.h"
#include "engine/scene/scene_object.h"

REGISTER_COMPONENT(AnimatorSwitch);
REGISTER_COMPONENT(ZScaleAnimation);
REGISTER_COMPONENT(BonusBox);
REGISTER_COMPONENT(LevelPoint);

void AnimatorSwitch::Describe(engine::ComponentDescription<AnimatorSwitch>& type) {
  type.Field("animator", &AnimatorSwitch::animator);
}

void AnimatorSwitch::OnFrame() {
  const auto* renderer = Object().Get<engine::SceneRenderer>();
  if (animator && renderer != nullptr && animator->IsEnabled() != renderer->IsVisible()) {
    animator->SetEnabled(renderer->IsVisible());
  }
}

void ZScaleAnimation::Describe(engine::ComponentDescription<ZScaleAnimation>& type) {
  type.Field("minScale", &ZScaleAnimation::minScale);
  type.Field("maxScale", &ZScaleAnimation::maxScale);
  type.Field("minDepth", &ZScaleAnimation::minDepth);
  type.Field("maxDepth", &ZScaleAnimation::maxDepth);
  type.Field("learning", &ZScaleAnimation::learning);
}

void ZScaleAnimation::OnFrame() {
  const float z = Place().Position().z;
  const float range = maxDepth - minDepth;
  // The clamp holds the nearest scale outside the bounds: with depths 0 to 10 and scales 1 to 2, z
  // = 5 gives a share of 0.5 and a scale of 1.5. An empty or reversed range gives 0, hence
  // minScale, instead of a division by zero.
  const float share = range > 0 ? std::clamp((z - minDepth) / range, 0.f, 1.f) : 0;
  Place().SetLocalScale(engine::Vector3(minScale + (maxScale - minScale) * share));
  // This comes after the scale is set, so a new extreme counts from the next frame on.
  if (learning) {
    minDepth = std::min(minDepth, z);
    maxDepth = std::max(maxDepth, z);
  }
}
