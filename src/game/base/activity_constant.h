// Kinds of activities, as the server's lists name them, and what the activity centre remembers.
#pragma once

namespace ActivityConstant {
// Texts that tell activities apart and keys for what is remembered. The values come in several
// spellings and don't always follow the constant's name: the rebel event is "Knight". Compare
// contents, since == on two const char* compares addresses.
inline constexpr const char* ACTIVITY_GOLD_EVENT = "GoldEvent";
inline constexpr const char* ACTIVITY_REBEL_EVENT = "Knight";
inline constexpr const char* ACTIVITY_MINI_WONDER = "MiniWonderWar";
inline constexpr const char* ACTIVITY_TRADE_POST = "trade_post";
inline constexpr const char* ACTIVITY_ALLIANCE_BOSS = "alliance_boss";
// Easily confused with ACTIVITY_WONDER_PVE. Both texts begin with that of ACTIVITY_WONDER_PVP, so
// only a comparison of the whole text tells the three apart.
inline constexpr const char* ACTIVITY_WONDER_MONSTER = "kingdom_war_pve";
inline constexpr const char* ACTIVITY_WONDER_PVP = "kingdom_war";
inline constexpr const char* ACTIVITY_WONDER_PVE = "kingdom_war_daily_pve";
inline constexpr const char* ACTIVITY_RESISTANCE_DONATION = "subsidize_defiance";
inline constexpr const char* LAST_SHOW_GOLD_EVENT = "LastShowGoldEvent";
inline constexpr const char* LAST_CLEAR_ACTIVITY_RED_POINT = "LastClearActivityRedPoint";
inline constexpr const char* LAST_CLEAR_GOLD_EVENT_STAGE_RED_POINT = "LastClearGoldEventStageRedPoint";
}  // namespace ActivityConstant
