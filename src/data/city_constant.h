// Keys and states of the city: building types, city buffs, loading, rural slot groups.
#pragma once

#include <cstdint>

// Building types, as building rows and the server's city data name them, and the city's asset folders.
namespace CityConstant {
inline constexpr const char* MATERIAL_PLANT = "material_plant";
inline constexpr const char* ENERGY_PLANT = "energy_plant";
inline constexpr const char* AMMO_PLANT = "ammo_plant";
inline constexpr const char* HOUSE = "house";
inline constexpr const char* STRONGHOLD = "stronghold";
inline constexpr const char* WALLS = "walls";
inline constexpr const char* BARRACKS = "barracks";
inline constexpr const char* RANGE = "range";
inline constexpr const char* STABLES = "stables";
inline constexpr const char* HOSPITAL = "hospital";
inline constexpr const char* STOREHOUSE = "storehouse";
inline constexpr const char* UNIVERSITY = "university";
inline constexpr const char* FORGE = "forge";
inline constexpr const char* WATCHTOWER = "watchtower";
inline constexpr const char* MARKETPLACE = "marketplace";
inline constexpr const char* EMBASSY = "embassy";
inline constexpr const char* WAR_RALLY = "war_rally";
inline constexpr const char* MILITARY_TENT = "military_tent";
inline constexpr const char* PARADE = "parade";
inline constexpr const char* DINOSAUR_CENTER = "dinosaur_center";
inline constexpr const char* DINOSAUR_HOSPITAL = "dinosaur_hospital";
inline constexpr const char* LIGHT_WEAPON_FACTORY = "light_weapon_factory";
inline constexpr const char* ARMOR_FACTORY = "armor_factory";
inline constexpr const char* HEAVY_WEAPON_FACTORY = "heavy_weapon_factory";
inline constexpr const char* DINOSAUR_FORGE = "dinosaur_forge";
inline constexpr const char* RECYCLING_CENTER = "recycling_centre";
inline constexpr const char* BOAT = "boat";
inline constexpr const char* AUCTION_HOUSE = "auction_house";
inline constexpr const char* TREASURY = "treasury";
inline constexpr const char* DELIVERY_HALL = "delivery_hall";
inline constexpr const char* COMMANDER_CENTER = "commander_center";
inline constexpr const char* SPECIAL_AGENT_STATION = "special_agent_station";
inline constexpr const char* DUGOUT = "dugout";
inline constexpr const char* CLASS_PREFIX = "CityBuilding";
inline constexpr const char* BUILDING_PATH = "Prefab/City/Buildings/";
inline constexpr const char* TILE_PATH = "Prefab/City/Tiles/";
inline constexpr const char* UI_PATH = "Prefab/City/UI/";

// What the city scene has loaded so far. The scene is ready when the value is exactly `Finish`, which does
// not hold DinoWalk.
enum class CityLoad : int32_t {
  None = 0,
  Terrain = 1,
  Tiles = 2,
  Buildings = 4,
  Parade = 8,
  SlotGroups = 16,
  Intelligence = 32,
  DinoWalk = 64,
  Finish = 63
};
constexpr CityLoad operator|(CityLoad a, CityLoad b) {
  return CityLoad(int32_t(a) | int32_t(b));
}
constexpr CityLoad& operator|=(CityLoad& a, CityLoad b) {
  return a = a | b;
}

// What unlocks a rural slot group.
enum class SlotGroupUnlock : int32_t { None = 0, Resources = 1, Items = 2, Monsters = 3 };

enum class SlotGroupStats : int32_t { Locked = 0, CanUnlock = 100, Available = 200 };
}  // namespace CityConstant

namespace CityBuffConstant {
inline constexpr const char* CITY_BUFF_GROUP_PEACE_SHIELD = "city_buff_group_peace_shield";
inline constexpr const char* CITY_BUFF_GROUP_ANTISCOUT = "city_buff_group_antiscout";
inline constexpr const char* TYPE_BATTLE = "battle";
inline constexpr const char* TYPE_ECONOMIC = "economic";
}  // namespace CityBuffConstant

// States of a city tile for clearing away.
namespace ClearAwayConstant {
inline constexpr int32_t NORMAL = 0;
inline constexpr int32_t REPLACE = 1;
inline constexpr int32_t FIRE = 2;
inline constexpr int32_t INACTIVE = 9;
}  // namespace ClearAwayConstant
