// What the windows of badges are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

struct ItemViewParameter;
enum class BuildingBadgeType;

DECLARE_WINDOW(BuildingBadgeUIMediator, void);
DECLARE_WINDOW(BuildingBadgeStatsUIMeaditor, void);
DECLARE_WINDOW(BuildingBadgeHandbookUIMediator, void);
/// Its activeInternalId is a building type.
DECLARE_WINDOW(BuildingBadgeItemViewUIMediator, std::optional<ItemViewParameter>);

/// Chooses a badge for an empty slot.
struct BuildingBadgeEquipParameter {
  int32_t cityTileSlotId = 0;
  int32_t cityTileLevel = 0;
  BuildingBadgeType badgeTypeEnum{};
};
DECLARE_WINDOW(BuildingBadgeEquipUIMeaditor, BuildingBadgeEquipParameter);

struct BuildingBadgeDetailsParameter {
  int32_t CityTileSlotId = 0;
};
DECLARE_WINDOW(BuildingBadgeDetailsUIMediator, BuildingBadgeDetailsParameter);
