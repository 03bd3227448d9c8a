// CityUtils: the windows around the city, what is often asked about it, and the reload of its state.
#pragma once

#include <cstdint>
#include <memory>

#include "data/city_constant.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine
namespace Brimwork {
class GameObjectPool;
}
class CityTileDatabaseCell;

namespace CityUtils {

/// Opens the windows that frame the city; ShutdownHuds closes them.
void SetupHuds();
void ShutdownHuds();

/// What stands lower in the city is in front.
void UpdateZOrder(engine::Transform& transform);

/// Holds the templates of the city.
Brimwork::GameObjectPool& CityPool();

/// The city is the scene that is shown, and it has loaded.
bool IsPlayerInCity();
bool IsCityBurning();
CityConstant::SlotGroupStats AreaStatus(int32_t i_slot_group);
inline bool IsAreaOpen(int32_t i_slot_group) {
  return AreaStatus(i_slot_group) == CityConstant::SlotGroupStats::Available;
}

/// True when nothing but a tap is missing for the next level.
bool CanBuildingUpgrade(const std::shared_ptr<CityTileDatabaseCell>& cell);

/// Takes jobs and marches anew from the server.
void ReloadCity();

inline bool IsBuildingOpen(int /*i_building_type*/) {
  return true;
}
inline void ConfigAnimator(engine::SceneObject&) {}

}  // namespace CityUtils
