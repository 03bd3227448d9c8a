// The types of log lines, as the server writes them.
#pragma once

namespace AllianceLogType {

// Names the strings by which a log entry tells its type. Each has three uses that must agree: it
// finds the row in LogTypes, it decides where a tap on the line leads, and it ends the
// localization key after the prefix of the category. Changing a string here therefore breaks the
// match with the server's entries as well as the texts. They are plain pointers, so compare them
// through std::string_view; == between two of them would compare addresses.
constexpr const char* MEMBER_JOIN = "join";
constexpr const char* MEMBER_LEAVE = "leave";
constexpr const char* MEMBER_INVITE = "invite";
constexpr const char* MEMBER_PERMIT = "permit";
constexpr const char* MEMBER_KICK = "kick";
constexpr const char* MEMBER_TITLE_UP = "title_up";
constexpr const char* MEMBER_TITLE_DOWN = "title_down";
constexpr const char* MEMBER_LEADER_CHANGE = "leader_change";

constexpr const char* BATTLE_WONDER_OCCUPYING = "wonder_occupying";
// Differs from the next one by its last letter only, yet that one is shown in green and this one
// in red.
constexpr const char* BATTLE_BUILDING_DEMOLISHED = "building_demolished";
constexpr const char* BATTLE_BUILDING_DEMOLISH = "building_demolish";
constexpr const char* BATTLE_WONDER_OCCUPY = "wonder_occupy";
constexpr const char* BATTLE_WONDER_TOWER_OCCUPY = "wonder_tower_occupy";
constexpr const char* BATTLE_BUILDING_DEFEND_FAIL = "building_defend_fail";
constexpr const char* BATTLE_BUILDING_DEFEND_WIN = "building_defend_win";
constexpr const char* BATTLE_BUILDING_ATTACK_FAIL = "building_attack_fail";
constexpr const char* BATTLE_BUILDING_ATTACK_WIN = "building_attack_win";
constexpr const char* BATTLE_CITY_DEFEND_FAIL = "city_defend_fail";
constexpr const char* BATTLE_CITY_DEFEND_WIN = "city_defend_win";
constexpr const char* BATTLE_CITY_ATTACK_FAIL = "city_attack_fail";
constexpr const char* BATTLE_CITY_ATTACK_WIN = "city_attack_win";

// The whole string is compared, so these four never mix with "building_attack_win" and its kin
// above. Unlike those, they carry the id of a building.
constexpr const char* ALLIANCE_BUILDING_ATTACK_SUCCESS = "alliance_building_attack_success";
constexpr const char* ALLIANCE_BUILDING_ATTACK_FAIL = "alliance_building_attack_fail";
constexpr const char* ALLIANCE_BUILDING_DEFENSE_FAIL = "alliance_building_defense_fail";
constexpr const char* ALLIANCE_BUILDING_DEFENSE_SUCCESS = "alliance_building_defense_success";

constexpr const char* BUILDING_MOVE = "building_move";
// The string says "destroy"; "building_demolish" is already taken by BATTLE_BUILDING_DEMOLISH,
// which has another icon and colour.
constexpr const char* BUILDING_DEMOLISH = "building_destroy";
constexpr const char* BUILDING_PLACE = "building_place";
constexpr const char* BUILDING_COMPLETE = "building_complete";
// Has no "building_" of its own: in the building list its key is "alliance_log_building_level_up",
// while the move's is "alliance_log_building_building_move".
constexpr const char* BUILDING_LEVEL_UP = "level_up";

constexpr const char* TECH_RESEARCH_START = "research_start";
constexpr const char* TECH_MARK = "mark";
// The finished research has its id in value 0; the other three types of this group have it in
// value 1.
constexpr const char* TECH_RESEARCH_FINISH = "research_finish";
constexpr const char* TECH_RESEARCH_SPEEDUP = "research_speedup";

constexpr const char* EVENT_FALLEN_KNIGHT_START = "fallen_knight_start";
constexpr const char* EVENT_BOSS_START = "boss_start";
constexpr const char* EVENT_BOSS_ATTACK_WIN = "boss_attack_win";
constexpr const char* EVENT_BOSS_ATTACK_FAIL = "boss_attack_fail";

// Also decides which page of the alliance store a tap opens.
constexpr const char* STORE_BUY = "store_buy";
constexpr const char* STORE_SELL = "store_sell";

// The strings of this group say "facility", and it is they that are matched, not the names of the
// constants.
constexpr const char* MINIWONDER_ATTACK = "facility_attack_success";
constexpr const char* MINIWONDER_FAIL = "facility_attack_fail";
constexpr const char* MINIWONDER_DEFENSE_SUCCESS = "facility_defense_success";
constexpr const char* MINIWONDER_DEFENSE_FAIL = "facility_defense_fail";
constexpr const char* MINIWONDER_OCCUPY = "facility_occupy_success";

constexpr const char* SUPER_MINE_ATTACK_SUCCESS = "super_mine_attack_success";
constexpr const char* SUPER_MINE_ATTACK_FAIL = "super_mine_attack_fail";
constexpr const char* SUPER_MINE_DEFENSE_SUCCESS = "super_mine_defense_success";
constexpr const char* SUPER_MINE_DEFENSE_FAIL = "super_mine_defense_fail";
constexpr const char* SUPER_MINE_OCCUPY_SUCCESS = "super_mine_occupy_success";

}  // namespace AllianceLogType
