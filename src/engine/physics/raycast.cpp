// Tries all colliders one after the other: there are hundreds, not thousands.
#include "engine/physics/raycast.h"

#include "engine/scene/scene_object.h"

namespace engine {

namespace {

// Asks each enabled collider on the wanted layers for its distance along the ray and passes on
// those within maxDistance, that distance included. Raycast keeps the nearest of them, while
// RaycastAll collects and sorts them. A visitor must not enable or disable colliders, since the
// loop runs over the live list.
template <class Visit>
void VisitHits(const Ray& ray, float maxDistance, uint32_t layers, Visit visit) {
  for (Collider* collider : Collider::All()) {
    if ((layers >> collider->Object().Layer() & 1) == 0) {
      continue;
    }
    const std::optional<float> distance = collider->Raycast(ray);
    if (distance && *distance <= maxDistance) {
      visit(RaycastHit{collider, *distance, ray.At(*distance)});
    }
  }
}

}  // namespace

std::optional<RaycastHit> Raycast(const Ray& ray, float maxDistance, uint32_t layers) {
  std::optional<RaycastHit> nearest;
  VisitHits(ray, maxDistance, layers, [&nearest](const RaycastHit& hit) {
    // At equal distance the first in the list stays.
    if (!nearest || hit.distance < nearest->distance) {
      nearest = hit;
    }
  });
  return nearest;
}

std::vector<RaycastHit> RaycastAll(const Ray& ray, float maxDistance, uint32_t layers) {
  std::vector<RaycastHit> hits;
  VisitHits(ray, maxDistance, layers, [&hits](const RaycastHit& hit) { hits.push_back(hit); });
  // Stable, so that ties keep the list's order and the first entry is the one that Raycast
  // returns.
  std::stable_sort(hits.begin(), hits.end(),
                   [](const RaycastHit& a, const RaycastHit& b) { return a.distance < b.distance; });
  return hits;
}

size_t RaycastAll(const Ray& ray, std::span<RaycastHit> hits, float maxDistance, uint32_t layers) {
  const std::vector<RaycastHit> all = RaycastAll(ray, maxDistance, layers);
  // Cut only after sorting: of 5 hits, room for 3 gets the nearest 3. Entries beyond the returned
  // count keep their old contents.
  const size_t count = std::min(all.size(), hits.size());
  std::copy_n(all.begin(), count, hits.begin());
  return count;
}

}  // namespace engine
