// Constants of battles, troops and beasts.
#pragma once

#include <cstdint>

// Grid of the battle replay.
namespace BattleSceneConstant {
inline constexpr float GridCellSize = 5.0f;
inline constexpr int32_t RangedAttackStandard = 3;
inline constexpr int32_t GridSizeX = 150;
inline constexpr int32_t GridSizeY = 150;
}  // namespace BattleSceneConstant

namespace UnitConstant {
inline constexpr const char* UNIT_TYPE_INFANTRY = "infantry";
inline constexpr const char* UNIT_TYPE_CAVALRY = "cavalry";
inline constexpr const char* UNIT_TYPE_RANGED = "ranged";
inline constexpr const char* MODEL_PATH = "Prefab/Soldier/";
}  // namespace UnitConstant

// Soldier animations of the battle replay.
namespace SoldierActionConstant {
inline constexpr int32_t Attack = 0;
inline constexpr int32_t Run = 1;
inline constexpr int32_t Idle = 2;
inline constexpr int32_t Dead = 3;
inline constexpr int32_t Hit = 4;
inline constexpr int32_t Win = 5;
inline constexpr int32_t Walk = 6;
inline constexpr int32_t Idle1 = 7;
}  // namespace SoldierActionConstant

namespace BeastConstant {
inline constexpr const char* MODEL_PATH = "Prefab/Hero/";
}  // namespace BeastConstant
