// Rays into the scene: which colliders do they hit?
#pragma once

#include <limits>
#include <optional>
#include <span>
#include <vector>

#include "engine/physics/collider.h"

namespace engine {

struct RaycastHit {
  Collider* collider = nullptr;
  float distance = 0;
  Vector3 point{0};
};

/// All layers but the second one, which is for what rays shall not hit.
inline constexpr uint32_t DefaultRaycastLayers = ~(1u << 2);

/// The nearest hit, if any.
std::optional<RaycastHit> Raycast(const Ray& ray, float maxDistance = std::numeric_limits<float>::infinity(),
                                  uint32_t layers = DefaultRaycastLayers);
/// All hits, the nearest first.
std::vector<RaycastHit> RaycastAll(const Ray& ray, float maxDistance = std::numeric_limits<float>::infinity(),
                                   uint32_t layers = DefaultRaycastLayers);
/// As many of the nearest hits as there is room for; returns their number.
size_t RaycastAll(const Ray& ray, std::span<RaycastHit> hits,
                  float maxDistance = std::numeric_limits<float>::infinity(),
                  uint32_t layers = DefaultRaycastLayers);

}  // namespace engine
