// Kinds of special chat messages: commands (CMD_) and the server's notices (NOTICE_).
#pragma once

namespace ChatConstant {
// Texts by which special messages are told apart. The CMD_ and NOTICE_ prefixes exist only in the
// code and not in the values, so a text must not be used in both groups. "rally_start" is also the
// end of three other commands, which rules out matching by a part of the text.
inline constexpr const char* CMD_RALLY_START = "rally_start";
inline constexpr const char* CMD_GVE_RALLY_START = "gve_rally_start";
inline constexpr const char* CMD_TRADE_RALLY_START = "trade_rally_start";
inline constexpr const char* CMD_SHARE_COORDINATE = "share_coordinate";
inline constexpr const char* CMD_FALLEN_KNIGHT_START = "fallen_knight_start";
inline constexpr const char* CMD_ALLIANCE_RANK = "alliance_rank";
inline constexpr const char* CMD_ALLIANCE_MEMBER = "alliance_member";
// The words are swapped here: the constant says MAIL_SHARE, the text "share_mail".
inline constexpr const char* CMD_MAIL_SHARE = "share_mail";
inline constexpr const char* CMD_MAP_BUILDING_RALLY_START = "map_building_rally_start";
inline constexpr const char* CMD_ALLIANCE_BOSS_START = "alliance_boss_start";
inline constexpr const char* NOTICE_BEAST_UNLOCK = "beast_unlock";
inline constexpr const char* NOTICE_BEAST_RANK_UP = "beast_rank_up";
inline constexpr const char* NOTICE_BEAST_EVOLVE_TIME_UP = "beast_evolve_time_up";
inline constexpr const char* NOTICE_EQUIPMENT_FORGE_FINISH = "equipment_forge_finish";
}  // namespace ChatConstant
