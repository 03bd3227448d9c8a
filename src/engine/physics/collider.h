// Colliders: the shapes that rays hit and that trigger volumes notice.
#pragma once

#include <optional>
#include <vector>

#include "engine/math.h"
#include "engine/scene/component.h"

namespace engine {

class Collider : public Component {
 public:
  /// A volume that learns what enters it (see TriggerListener). Rays hit it too.
  bool isTrigger = false;
  /// Moves about and is noticed by triggers.
  bool isBody = false;

  /// The distance at which a ray meets the shape, 0 from inside.
  virtual std::optional<float> Raycast(const Ray& ray) const = 0;
  virtual Bounds WorldBounds() const = 0;

  /// The enabled colliders on active objects.
  static const std::vector<Collider*>& All();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ComponentDescription<Collider>& type);
};

class BoxCollider final : public Collider {
 public:
  Vector3 center{0};
  Vector3 size{1};

  std::optional<float> Raycast(const Ray& ray) const override;
  Bounds WorldBounds() const override;
  static void Describe(ComponentDescription<BoxCollider>& type);
};

class SphereCollider final : public Collider {
 public:
  Vector3 center{0};
  float radius = 0.5f;

  std::optional<float> Raycast(const Ray& ray) const override;
  Bounds WorldBounds() const override;
  static void Describe(ComponentDescription<SphereCollider>& type);

 private:
  float WorldRadius() const;
};

/// For components beside a trigger collider.
class TriggerListener {
 public:
  virtual ~TriggerListener() = default;
  /// Called once when a body comes in; again only after it has left, or the volume was disabled.
  virtual void OnTriggerEntered(Collider& body) = 0;
};

}  // namespace engine
