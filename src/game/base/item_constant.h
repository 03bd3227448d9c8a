// Names, categories and types of items, and ways to use them.
#pragma once

#include <cstdint>

// Items that code looks up by name.
namespace ItemName {
inline constexpr const char* ITEM_TARGETTELE = "item_targettele";
inline constexpr const char* ITEM_ALLIANCETELE = "item_alliancetele";
inline constexpr const char* ITEM_BEGINNERTELE = "item_beginnertele";
inline constexpr const char* ITEM_MARCH_RECALL = "item_marchrecall";
inline constexpr const char* ITEM_LORD_PORTRAIT_CHANGE = "item_lord_portrait_change";
}  // namespace ItemName

namespace ItemCatgory {
inline constexpr const char* COMBAT = "combat";
inline constexpr const char* RESOURCE = "resource";
inline constexpr const char* GENERAL = "general";
inline constexpr const char* SPEEDUP = "speedup";
inline constexpr const char* CHEST = "chest";
inline constexpr const char* ALL = "all";
inline constexpr const char* BEAST_EQUIPMENT = "beast_equipment";
inline constexpr const char* BEAST_EQUIPMENT_MATERIAL = "beast_equipment_material";
inline constexpr const char* INVENTORY = "inventory";
}  // namespace ItemCatgory

namespace ItemInventory {
inline constexpr const char* INVENTORY = "inventory";
}  // namespace ItemInventory

namespace ItemParam {
inline constexpr const char* RESOURCE_BEAST_EXP = "resource_beast_exp";  // finds the beast experience items
}  // namespace ItemParam

// The second parameter of a building or research speed-up item that makes it an alliance speed-up.
namespace ItemConstant {
inline constexpr const char* ALLIANCE_SPEED_UP = "disable_with_quest";
}  // namespace ItemConstant

// The type column of the item table. Both choose-chest names have one value.
namespace ItemType {
inline constexpr const char* RESOURCE = "resource";
inline constexpr const char* TREASURY_MAP_ATTACK = "treasury_map_attack";
inline constexpr const char* RANDOM_TELEPORT = "randomteleport";
inline constexpr const char* ALLIANCE_TELEPORT = "allianceteleport";
inline constexpr const char* BEGINNERTELEPORT = "beginnerteleport";
inline constexpr const char* BUILD_QUEUE = "buildqueue";
inline constexpr const char* CITY_BUFF = "city_buff";
inline constexpr const char* LORD_RENAME = "lord_rename";
inline constexpr const char* LORD_STAMINA = "lord_stamina";
inline constexpr const char* FORTRESS_TELEPORT = "fortress_teleport";
inline constexpr const char* CHEST = "chest";
inline constexpr const char* EQUIPMENT = "equipment";
inline constexpr const char* EQUIPMENT_SCROLL = "equipment_scroll";
inline constexpr const char* EQUIPMENT_SCROLL_CHIP = "equipment_scroll_chip";
inline constexpr const char* GEM = "gem";
inline constexpr const char* BUILD_BADGE = "badge";
inline constexpr const char* Abnormal = "abnormal";
inline constexpr const char* BEAST_STUDY = "beast_study";
inline constexpr const char* LORD_EXP = "lord_exp";
inline constexpr const char* HERO_CHIP = "hero_chip";
inline constexpr const char* HERO = "hero";
inline constexpr const char* HERO_EXP = "hero_exp";
inline constexpr const char* ITEM_TYPE_TRAINING_SPEEDUP = "training_speedup";
inline constexpr const char* ITEM_TYPE_HEALING_SPEEDUP = "healing_speedup";
inline constexpr const char* ITEM_TYPE_BUILDING_SPEEDUP = "building_speedup";
inline constexpr const char* ITEM_TYPE_RESEARCH_SPEEDUP = "research_speedup";
inline constexpr const char* ITEM_TYPE_FORGE_SPEEDUP = "forge_speedup";
inline constexpr const char* ITEM_TYPE_BEAST_HEALING_SPEEDUP = "beast_healing_speedup";
inline constexpr const char* ITEM_TYPE_MATERIALBOOST = "materialboost";
inline constexpr const char* ITEM_TYPE_ENERGYBOOST = "energyboost";
inline constexpr const char* ITEM_TYPE_AMMOBOOST = "ammoboost";
inline constexpr const char* ITEM_TYPE_GOLDBOOST = "goldboost";
inline constexpr const char* ITEM_TYPE_CHOOSECHEST = "choose_chest";
inline constexpr const char* ITEM_TYPE_CHOOSECHEST_CHIP = "choose_chest";
inline constexpr const char* ITEM_TYPE_COLLECT = "collect";
}  // namespace ItemType

// How an enhancement material is used.
enum class ItemUseType : int32_t { None = 0, Use = 1, Combine = 2 };

// Use at once, choose a count, or confirm first.
enum class ItemUseDialogType : int32_t { DirectlyUse = 0, MultiUse = 1, ConfirmUse = 2 };
