// MadeUpBadges: what BuildingBadgeModule answers to windows that are looked at without a player. The setting
// "isDebug" in the .window file of such a window switches it on; `game --window NAME` shows it.
#pragma once

#include "framework/ui/ui_manager.h"
#include "game/features/buildings/badges/building_badge_module.h"

namespace MadeUpBadges {

constexpr int64_t Experience = 100000;
constexpr int32_t ItemInAnySlot = 201105;

/// Of items, and the level of a building.
int32_t Count();
BadgeInfoCellState SlotState();
/// Some of the badges that there are.
BuildingBadgeModule::BagRows Bag();
std::vector<BuildingBadgeModule::WornBadge> Worn();

/// For the OnBegin of a window whose template has asked for it: the window opens itself.
void OpenWith(UIMediator& window, const UIManager::Parameter& parameter = {});

}  // namespace MadeUpBadges
