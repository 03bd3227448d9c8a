// Where the guide can lead the player.
#pragma once

namespace GotoConstant {
// Each target is a plain string, so a switch cannot branch on it; compare by content, since ==
// between two character pointers compares addresses. The TYPE_ prefix is never part of the text:
// this one reads "upgrade_building".
inline constexpr const char* TYPE_UPGRADE_BUILDING = "upgrade_building";
inline constexpr const char* TYPE_NEXT_BUILDING = "next_building";  // for a builder without work
inline constexpr const char* TYPE_RESOURCE_PRODUCTION = "resource_production";
inline constexpr const char* TYPE_TRAIN_TROOPS = "train_troops";
// FeatureNameConstant::RESEARCH holds the same text, as do the pairs for hero, beast, dungeon,
// city_pve and beast_study. The two lists are declared apart, so changing a word in one leaves the
// other as it was.
inline constexpr const char* TYPE_RESEARCH = "research";
inline constexpr const char* TYPE_UI_BUTTON = "ui_button";
inline constexpr const char* TYPE_FALLEN_KNIGHT = "fallen_knight";
inline constexpr const char* TYPE_RURAL_SLOT = "rural_slot";
inline constexpr const char* TYPE_GVE = "gve";
inline constexpr const char* TYPE_CITY_PVE = "city_pve";
inline constexpr const char* TYPE_INTELLIGENCE_ATTACK = "intelligence_attack";
inline constexpr const char* TYPE_BEAST = "beast";
// Level, star and rank are targets of their own beside the plain "beast"; a test that only looks
// at the beginning of the text would confuse all four.
inline constexpr const char* TYPE_BEAST_LEVEL = "beast_level";
inline constexpr const char* TYPE_BEAST_STAR = "beast_star";
inline constexpr const char* TYPE_BEAST_RANK = "beast_rank";
inline constexpr const char* TYPE_ALLIANCE_DONATE = "alliance_donate";
inline constexpr const char* TYPE_ALLIANCE_VAULT = "alliance_vault";
inline constexpr const char* TYPE_GEM_INSERT = "gem_insert";
inline constexpr const char* TYPE_LORD_TALENT = "lord_talent";
// Distinct from TYPE_CITY_PVE, whose text ends in the same word, so searching for "pve" inside a
// target would hit both.
inline constexpr const char* TYPE_PVE = "pve";
inline constexpr const char* TYPE_DAILY_REWARD = "daily_reward";
inline constexpr const char* TYPE_RESOURCE_COMBINE = "resource_combine";
inline constexpr const char* TYPE_TRADING = "trading";
inline constexpr const char* TYPE_FORGE = "forge";
inline constexpr const char* TYPE_ALLIANCE_HELP = "alliance_help";
inline constexpr const char* TYPE_ALLIANCE_JOIN = "alliance_join";
inline constexpr const char* TYPE_BOUND = "bound";
inline constexpr const char* TYPE_SOCIAL_FOLLOW = "social_follow";
inline constexpr const char* TYPE_IAP = "iap";
inline constexpr const char* TYPE_AUCTION_HOUSE = "auction_house";
inline constexpr const char* TYPE_TROOP_COLLECT = "troop_collect";
inline constexpr const char* TYPE_LIMIT_MISSION = "limit_mission";
inline constexpr const char* TYPE_SOMEONE_GIFT = "someone_gift";
inline constexpr const char* TYPE_DUNGEON = "dungeon";
// The text says "store", while the gate FeatureNameConstant::DUNGEON_SHOP says "shop". One cannot
// be used to look up the other.
inline constexpr const char* TYPE_DUNGEON_STORE = "dungeon_store";
inline constexpr const char* TYPE_GATHER = "gather";
// Here the text is longer than the constant's name suggests: "unlock_hero_mine".
inline constexpr const char* TYPE_UNLOCK_MINE = "unlock_hero_mine";
// Written as one word, unlike ItemType::CITY_BUFF, whose text is "city_buff".
inline constexpr const char* TYPE_CITYBUFF = "citybuff";
inline constexpr const char* TYPE_SUPERCHARGER = "supercharger";
inline constexpr const char* TYPE_HERO = "hero";
inline constexpr const char* TYPE_BEAST_STUDY = "beast_study";
inline constexpr const char* TYPE_CURE_BEAST = "cure_beast";
inline constexpr const char* TYPE_CHAPTER_QUEST_UNLOCK_BEAST = "chapter_quest_unlock_beast";
inline constexpr const char* TYPE_COLLECTION = "collection";
inline constexpr const char* TYPE_BUILD_SPEED_UP = "build_speed_up";
inline constexpr const char* TYPE_RESEARCH_SPEED_UP = "research_speed_up";
}  // namespace GotoConstant
