// Shapes of colliders, and the notices of trigger volumes.
#include "engine/physics/collider.h"

#include <set>

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

// Keeps a list of the enabled colliders, which rays and trigger volumes share. OnEnable and
// OnDisable maintain it, and at each fixed step NotifyTriggers compares every trigger with every
// body and tells listeners about pairs that were not there at the step before. Boxes and spheres
// supply the two things this needs: a ray test and a box around them in the world.
REGISTER_COMPONENT(BoxCollider);
REGISTER_COMPONENT(SphereCollider);

namespace {

std::vector<Collider*>& EnabledColliders() {
  static std::vector<Collider*> colliders;
  return colliders;
}

using Pair = std::pair<uint64_t, uint64_t>;  // trigger, body

// The slot fills the upper half and the generation the lower one, so a later collider in the same
// slot has another key if its generation differs.
uint64_t HandleOf(const Collider& collider) {
  return uint64_t{collider.HandleSlot()} << 32 | collider.HandleGeneration();
}

/// Who was in which volume at the last step.
std::set<Pair>& Inside() {
  static std::set<Pair> inside;
  return inside;
}

void NotifyTriggers() {
  std::vector<std::pair<Ref<Collider>, Ref<Collider>>> entered;
  std::set<Pair> now;
  for (Collider* trigger : EnabledColliders()) {
    if (!trigger->isTrigger) {
      continue;
    }
    const Bounds volume = trigger->WorldBounds();
    for (Collider* body : EnabledColliders()) {
      // Only the surrounding boxes are compared, so a body can enter at the corner of a sphere's
      // box without touching the sphere.
      if (body->isBody && body != trigger && volume.Intersects(body->WorldBounds())) {
        const Pair pair(HandleOf(*trigger), HandleOf(*body));
        now.insert(pair);
        if (!Inside().contains(pair)) {
          entered.emplace_back(trigger, body);
        }
      }
    }
  }
  // This is stored before any listener runs: one that disables a trigger then removes its pairs
  // from the new set. The calls wait until here because they may change the list that the loops
  // above go through.
  Inside() = std::move(now);
  for (const auto& [trigger, body] : entered) {
    if (!trigger) {
      continue;
    }
    for (TriggerListener* listener : trigger->Object().GetAll<TriggerListener>()) {
      // Checked for each listener, as the one before may have destroyed either of them.
      if (trigger && body) {
        Guarded("trigger", [&, body = body.Get()] { listener->OnTriggerEntered(*body); });
      }
    }
  }
}

const FrameTask notifyingTriggers(Phase::FixedStep, &NotifyTriggers);

}  // namespace

void Collider::Describe(ComponentDescription<Collider>& type) {
  type.Field("isTrigger", &Collider::isTrigger);
  type.Field("isBody", &Collider::isBody);
}

void Collider::OnEnable() {
  EnabledColliders().push_back(this);
}
void Collider::OnDisable() {
  std::erase(EnabledColliders(), this);
  // Bodies still inside are reported again once the volume is back. Pairs in which this is the
  // body drop out at the next step.
  if (isTrigger) {
    std::erase_if(Inside(), [own = HandleOf(*this)](const Pair& pair) { return pair.first == own; });
  }
}
// This is the live list: enabling or disabling a collider while looping over it breaks the loop.
const std::vector<Collider*>& Collider::All() {
  return EnabledColliders();
}

void BoxCollider::Describe(ComponentDescription<BoxCollider>& type) {
  type.Base<Collider>();
  type.Field("center", &BoxCollider::center);
  type.Field("size", &BoxCollider::size);
}

std::optional<float> BoxCollider::Raycast(const Ray& ray) const {
  // In the box's own space the direction's length changes as distances do, so the result holds outside as
  // well.
  const Matrix toLocal = Place().WorldToLocal();
  // At scale 2, a point 6 away is 3 away in here and the direction is 0.5 long: 3 / 0.5 is 6
  // again.
  const Ray local{Vector3(toLocal * Vector4(ray.origin, 1)), Vector3(toLocal * Vector4(ray.direction, 0))};
  return Bounds{center, glm::abs(size) / 2.0f}.Raycast(local);
}

Bounds BoxCollider::WorldBounds() const {
  return Transformed({center, glm::abs(size) / 2.0f}, Place().LocalToWorld());
}

void SphereCollider::Describe(ComponentDescription<SphereCollider>& type) {
  type.Base<Collider>();
  type.Field("center", &SphereCollider::center);
  type.Field("radius", &SphereCollider::radius);
}

float SphereCollider::WorldRadius() const {
  const Vector3 scale = glm::abs(Place().LossyScale());
  // Uneven scale keeps it a sphere, sized by the longest axis: radius 0.5 at scale (1, 3, 2) gives
  // 1.5.
  return radius * std::max({scale.x, scale.y, scale.z});
}

std::optional<float> SphereCollider::Raycast(const Ray& ray) const {
  const Vector3 way = Place().ToWorld(center) - ray.origin;
  const float reach = WorldRadius();
  const float nearest = glm::dot(way, ray.direction);
  // Needs a direction of length 1. With the centre 10 ahead and 3 aside and a reach of 5, the gap
  // squared is 109 - 100 = 9, half the chord is 4, and the ray enters at 6.
  const float gapSquared = glm::dot(way, way) - nearest * nearest;
  const float halfSquared = reach * reach - gapSquared;
  // The ray passes by, or the sphere lies wholly behind its origin.
  if (halfSquared < 0 || nearest + std::sqrt(halfSquared) < 0) {
    return std::nullopt;
  }
  return std::max(0.0f, nearest - std::sqrt(halfSquared));
}

Bounds SphereCollider::WorldBounds() const {
  return {Place().ToWorld(center), Vector3(WorldRadius())};
}

}  // namespace engine
