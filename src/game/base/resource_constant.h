// Categories, keys and types of resources.
#pragma once

namespace ResourceCatgory {
// These categories share some texts with ResourceType below, such as "gold" and "basic_resource",
// but they differ from the item keys in ResourceConstant, where GOLD is "resource_gold". Choose
// the namespace by what the receiver expects, since the compiler sees only const char* in each
// case.
inline constexpr const char* ALL = "all";
inline constexpr const char* BASIC = "basic_resource";
inline constexpr const char* COMPOSITE = "composite_resource";
inline constexpr const char* SPECIAL = "special_resource";
inline constexpr const char* GOLD = "gold";
inline constexpr const char* DIAMOND = "diamond";
}  // namespace ResourceCatgory

// Item keys of resources. The tier number completes a key that ends in PREFIX.
namespace ResourceConstant {
inline constexpr const char* DIAMOND = "resource_diamond";
inline constexpr const char* GOLD = "resource_gold";
inline constexpr const char* ENERGY = "resource_energy";
inline constexpr const char* MATERIAL = "resource_material";
inline constexpr const char* AMMO = "resource_ammo";
inline constexpr const char* RESERVIST = "resource_reservist";
inline constexpr const char* ALUMINUM = "resource_aluminum";
// For tier 3 the full key is "resource_light_weapon_t3". Build it with std::string, because adding
// an int to a const char* moves the pointer instead of appending a digit.
inline constexpr const char* LIGHT_WEAPON_PREFIX = "resource_light_weapon_t";
inline constexpr const char* HEAVY_WEAPON_PREFIX = "resource_heavy_weapon_t";
inline constexpr const char* AMMOR_PREFIX = "resource_armor_t";
inline constexpr const char* BEAST_SKILL_EXP = "resource_beast_skill_exp";
// The three SUB_TYPE texts lack the "resource_" start of the keys around them, so they don't work
// in place of a key.
inline constexpr const char* SUB_TYPE_LIGHT_WEAPON = "light_weapon";
inline constexpr const char* SUB_TYPE_HEAVY_WEAPON = "heavy_weapon";
inline constexpr const char* SUB_TYPE_ARMOR = "armor";
inline constexpr const char* LORD_EQUIPMENT = "resource_lord_equipment";
inline constexpr const char* LORD_EQUIPMENT_STONE = "resource_lord_gem_exp";
inline constexpr const char* BUILDING_BADGE_EXP = "resource_building_badge_exp";
inline constexpr const char* BEAST_STUDY_EXP = "resource_beast_study_exp";
inline constexpr const char* BEAST_MILITARY_EXP = "resource_beast_military_exp";
inline constexpr const char* DUNGEON_COIN = "resource_dungeon_coin";
// The text ends without "coin", unlike DUNGEON_COIN above. Keys can't be derived from the
// constants' names, so use the constant itself.
inline constexpr const char* BEAST_MINE_COIN = "resource_beast_mine";
inline constexpr const char* HERO_EXP = "resource_hero_exp";
inline constexpr const char* BEAST_STAR_EXP = "resource_beast_star_exp";
}  // namespace ResourceConstant

namespace ResourceType {
inline constexpr const char* DIAMOND = "diamond";
inline constexpr const char* GOLD = "gold";
inline constexpr const char* BASIC_RESOURCE = "basic_resource";
inline constexpr const char* COMPOSITE_RESOURCE = "composite_resource";
inline constexpr const char* RESERVIST = "reservist";
inline constexpr const char* SPECIAL_RESOURCE = "special_resource";
inline constexpr const char* LORD_EXP = "lord_exp";
inline constexpr const char* BEAST_EXP = "beast_exp";
// The item key of the same name in ResourceConstant is "resource_beast_star_exp". This shorter
// text is the type.
inline constexpr const char* BEAST_STAR_EXP = "beast_star_exp";
inline constexpr const char* BEAST_SKILL_EXP = "beast_skill_exp";
inline constexpr const char* ALLIANCE_HONOR = "alliance_honor";
}  // namespace ResourceType
