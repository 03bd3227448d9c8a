// Names of the server's pushes: callbacks are registered under them as under a request's name.
#pragma once

namespace PushConstant {
// The texts are agreed with the server, while the C++ names are free. If a text changes on this
// side alone, its callback stays registered under a name that no push carries. Compare them as
// strings, since == between two const char* values compares addresses.
inline constexpr const char* MARCH_WIN = "march_win";
inline constexpr const char* MARCH_DEFEAT = "march_defeat";
inline constexpr const char* MARCH_RETURN = "march_return";
inline constexpr const char* CHAT_MESSAGE = "chat_message";
inline constexpr const char* TRADE_SELL = "trade_sell";
inline constexpr const char* TRADE_SHELVE = "trade_shelve";
inline constexpr const char* TELEPORT = "teleport";
inline constexpr const char* BUILDING_COMPLETE = "build_complete";
inline constexpr const char* ALLIANCE_TECH_UPDATED = "alliance_tech_updated";
inline constexpr const char* PAYMENT_SUCCESS = "payment_success";
inline constexpr const char* CLIENT_RESTART = "restart";
// The text shares its "fallen_knight" stem with FALLEN_KNIGHT_NEXT_ATTACK, not with the constant's
// own name. Search for the text when tracing a push.
inline constexpr const char* ACTIVITY_REBEL_START = "fallen_knight_start";
// This text is also the beginning of CUSTOM_MARQUEE_PUSH, "announcement_gannet_with_key". Match
// whole names, because a prefix test would take one push for the other.
inline constexpr const char* SYSTEM_MARQUEE_PUSH = "announcement_gannet";
inline constexpr const char* PUHS_LIMITED_TIME_CHEST_START = "big_timer_chest";
inline constexpr const char* DIY_LOTTERY_ENBALE = "diy_lottery";
inline constexpr const char* FALLEN_KNIGHT_NEXT_ATTACK = "fallen_knight_next_attack";
inline constexpr const char* ALLIANCE_VAULT = "alliance_vault";
inline constexpr const char* ALLIANCE_TARDE = "alliance_trade";
inline constexpr const char* KINGDOM_BUFF_START = "kingdom_buff_start";
inline constexpr const char* KINGDOM_BUFF_END = "kingdom_buff_end";
inline constexpr const char* WONDER_TOWER_ATTACK = "wonder_tower_attack";
inline constexpr const char* DUNGEON_CHANGE = "dungeon_change";
inline constexpr const char* CUSTOM_MARQUEE_PUSH = "announcement_gannet_with_key";
inline constexpr const char* CITY_PVE_SPECIAL = "city_pve_special";
inline constexpr const char* TIMER_QUEST_COMPLETE = "timer_quest_complete";
inline constexpr const char* ALLIANCE_SPEEDUP = "alliance_speedup";
inline constexpr const char* ALLIANCE_REWARD_CENTER = "alliance_reward_center";
inline constexpr const char* ACTIVITY_CYCLE_DIAMOND = "activity_cycle_diamond";
inline constexpr const char* ALLIANCE_HOSPITAL_HELP_CURE = "alliance_hospital_help_cure";
}  // namespace PushConstant
