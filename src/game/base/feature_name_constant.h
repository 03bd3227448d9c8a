// Names of the feature gates.
#pragma once

// The two INIT_FEATURE names are switched by the login answer.
namespace FeatureNameConstant {
// Each gate is known by its text, held here once so that callers share one spelling. The constants
// are plain character pointers: == between two of them compares addresses, so compare through
// std::string or std::string_view. Being inline, they can stand in a header that many sources
// include.
inline constexpr const char* CITY_PVE = "city_pve";
inline constexpr const char* DUNGEON = "dungeon";
inline constexpr const char* BEAST_EQUIP = "beast_equip";
inline constexpr const char* SECOND_BUILD_QUEUE = "second_build_queue";
inline constexpr const char* LORD_EQUIP = "lord_equip";
inline constexpr const char* MAP_SWITCH = "map_switch";
inline constexpr const char* INTELLIGENCE = "intelligence";
inline constexpr const char* HERO = "hero";
// Match gate names whole. This text begins with "beast", which is a gate of its own, so a prefix
// test for BEAST would also take in BEAST_MILITARY, BEAST_MINE and BEAST_STUDY.
inline constexpr const char* BEAST_MILITARY = "beast_military";
inline constexpr const char* BEAST_MINE = "beast_mine";
inline constexpr const char* COLLECT = "collect";
inline constexpr const char* PIGGY = "piggy";
inline constexpr const char* LORD_GEM = "lord_gem";
inline constexpr const char* BEAST_STUDY = "beast_study";
inline constexpr const char* BUILDING_BADGE = "building_badge";
inline constexpr const char* RESEARCH = "research";
inline constexpr const char* BEAST = "beast";
// A separate gate from DUNGEON: the two strings differ, so a lookup of one says nothing about the
// other.
inline constexpr const char* DUNGEON_SHOP = "dungeon_shop";
inline constexpr const char* ACHIEVEMENT_SHOP = "achievement_shop";
inline constexpr const char* BEAST_MINE_SHOP = "beast_mine_shop";
inline constexpr const char* DIY_LOTTERY = "diy_lottery";
inline constexpr const char* IAP_DAILY_RECHARGE = "iap_daily_recharge";
inline constexpr const char* IAP_PACKAGE = "iap_package";
inline constexpr const char* ALLIANCE_RECOMMEND_LEVEL = "alliance_recommend_level";
inline constexpr const char* BUILDING_MARKETPLACE = "building_marketplace";
inline constexpr const char* ACTIVITY_CYCLE_DIAMOND_DISPLAY = "activity_cycle_diamond_display";
inline constexpr const char* DUGOUT = "dugout";
inline constexpr const char* LIMIT_SHOP = "limit_shop";
inline constexpr const char* ID = "id";
inline constexpr const char* STRING = "string";
// The INIT_FEATURE prefix belongs to the constant alone; the text to look up is
// "profanity_filter".
inline constexpr const char* INIT_FEATURE_PROFANITY_FILTER = "profanity_filter";
inline constexpr const char* INIT_FEATURE_ALLIANCE_CEREMONY = "alliance_ceremony";
}  // namespace FeatureNameConstant
