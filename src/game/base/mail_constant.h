// Templates of which a mail's detail view is built, and the states of mails.
#pragma once

#include <cstdint>

namespace MailConstant {
// The text, not the constant's name, identifies a template, and the two often differ. Take the
// constant when comparing or registering, and compare content rather than pointers.
inline constexpr const char* TEMPLATE_BANNER = "banner";
inline constexpr const char* TEMPLATE_BATTLE_LOOT = "battle_loot";
inline constexpr const char* TEMPLATE_BATTLE_WAR_OVERVIEW = "battle_war_overview";
inline constexpr const char* TEMPLATE_BATTLE_STATS_OVERVIEW = "battle_stats_overview";
inline constexpr const char* TEMPLATE_BUTTON = "button";
// Named a war overview, yet its text is "monster_stats"; TEMPLATE_BATTLE_WAR_OVERVIEW is the one
// whose text follows its name.
inline constexpr const char* TEMPLATE_MONSTER_WAR_OVERVIEW = "monster_stats";
inline constexpr const char* TEMPLATE_MONSTER_FIRST_VICTORY = "monster_first_victory";
inline constexpr const char* TEMPLATE_REWARDS = "rewards";
inline constexpr const char* TEMPLATE_MAIL_BODY = "text_hint";
inline constexpr const char* TEMPLATE_MAIL_BODY_2 = "text_hint_2";
// Breaks the numbering of its neighbours: bodies 2 and 4 are "text_hint_2" and "text_hint_4", but
// this one is "mail_countdown". The text therefore cannot be composed from the number.
inline constexpr const char* TEMPLATE_MAIL_BODY_3 = "mail_countdown";
inline constexpr const char* TEMPLATE_GATHER_BODY = "gather_stats";
inline constexpr const char* TEMPLATE_GVE_REWARDS = "gve_rewards";
inline constexpr const char* TEMPLATE_INTELLIGENCE_BEAST = "intelligence_beast";
inline constexpr const char* TEMPLATE_SLOT_RURAL_AREA_DETAILS = "slot_rural_area_details";
inline constexpr const char* TEMPLATE_TRANSFER_LEADERSHIP = "transfer_leadership";
inline constexpr const char* TEMPLATE_ALLIANCE_INVITATION = "alliance_invitation";
inline constexpr const char* TEMPLATE_PENSION = "pvp_pension";
inline constexpr const char* TEMPLATE_BEAST_STATS = "beast_stats";
inline constexpr const char* TEMPLATE_RADAR_PLAYER = "radar_player";
inline constexpr const char* TEMPLATE_RADAR_RES = "radar_res";
inline constexpr const char* TEMPLATE_RADAR_TROOPS = "radar_troops";
inline constexpr const char* TEMPLATE_RADAR_STATS = "radar_stats";
inline constexpr const char* TEMPLATE_KNIGHT_OVERVIEW = "knight_overview";
// Keep the text letter for letter, as it differs from the constant's spelling; a corrected copy
// elsewhere would no longer equal it.
inline constexpr const char* TEMPLATE_KNIGHT_MEMBER_STATUS = "knight_memeber_stats";
inline constexpr const char* TEMPLATE_RADAR_SUPER_MINE = "radar_super_mine";
inline constexpr const char* TEMPLATE_MAIL_BODY_4 = "text_hint_4";
inline constexpr const char* TEMPLATE_RADAR_SUPER_MINE_NO_GUARD = "radar_super_mine_no_guard";
inline constexpr const char* TEMPLATE_SLOT_OCCUPY_SUPER_MINE = "slot_occupy_super_mine";
inline constexpr const char* TEMPLATE_CHAT = "chat";
inline constexpr const char* TEMPLATE_ALLIANCE_BOSS_OVERVIEW = "alliance_boss_overview";
inline constexpr const char* TEMPLATE_ALLIANCE_BOSS_STATS = "alliance_boss_stats";
inline constexpr const char* TEMPLATE_ALLIANCE_BOSS_RESULT_DETAIL = "alliance_boss_result_detail";
inline constexpr const char* TEMPLATE_TIMER_BUFF_REWARD = "timer_buff_reward";
inline constexpr const char* TEMPLATE_DETAILS_SLOT_THRONE_TITLES = "details_slot_throne_titles";
// The text is "hide_troops" and does not mention the dugout, so a search for "dugout" among the
// values misses it.
inline constexpr const char* TEMPLATE_DUGOUT_TROOPS = "hide_troops";
inline constexpr const char* TEMPLATE_DETAILS_SLOT_TROOPS = "details_slot_troops";
}  // namespace MailConstant

// `Max` is the number of categories.
enum class MailCategory : int32_t {
  Players = 0,
  PvpReport = 1,
  Alliance = 2,
  System = 3,
  EventReport = 4,
  Favorite = 5,
  // Valid categories run from 0 to 5, so a loop stops before Max. A category added at the end
  // takes 6 and Max must become 7.
  Max = 6
};

// Open is 1 here but 2 in AttachmentStatus. Both are scoped enums, so the compiler refuses to mix
// them, but raw integers lose that protection.
enum class MailStatus : int32_t { Normal = 0, Open = 1, Deny = 2 };

// Yes and Open are both non-zero, so a test against No alone does not tell an unopened attachment
// from an opened one.
enum class AttachmentStatus : int32_t { No = 0, Yes = 1, Open = 2 };
