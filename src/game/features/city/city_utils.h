// CityUtils: the windows around the city, the depth of what stands in it, and the reload of its state.
#pragma once

#include <memory>

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine
class CityTileDatabaseCell;

namespace CityUtils {

/// Opens the windows that frame the city; ShutdownHuds closes them.
void SetupHuds();
void ShutdownHuds();

/// What stands lower in the city is in front.
void UpdateZOrder(engine::Transform& transform);

/// True when nothing but a tap is missing for the next level.
bool CanBuildingUpgrade(const std::shared_ptr<CityTileDatabaseCell>& cell);

/// Takes jobs and marches anew from the server.
void ReloadCity();

inline bool IsBuildingOpen(int /*i_building_type*/) {
  return true;
}
inline void ConfigAnimator(engine::SceneObject&) {}

}  // namespace CityUtils
