// Local notifications of the device, and their groups in the settings.
#pragma once

#include <cstdint>

namespace NotificationConstant {
// Names the kinds of local notification by text in one namespace, and in a second one gives the
// groups of the settings their numbers. Nothing here ties a text to a group number, so code that
// sorts a notification into a group needs its own mapping. The texts are plain char pointers: ==
// compares their addresses, so contents have to be compared with strcmp or as std::string_view. As
// inline constexpr values they can be included in many source files without clashing definitions.
inline constexpr const char* NOTIFICATION_BUILD_FINISH = "build_finish";
inline constexpr const char* NOTIFICATION_TRANSFORM_FINISH = "transform_finish";
inline constexpr const char* NOTIFICATION_RESEARCH_FINISH = "research_finish";
inline constexpr const char* NOTIFICATION_TRAIN_FINISH = "train_finish";
inline constexpr const char* NOTIFICATION_MANUFACTURE_FINISH = "manufacture_finish";
inline constexpr const char* NOTIFICATION_TROOP_BACK = "troop_back";
inline constexpr const char* NOTIFICATION_RESOURCE_BUILDING_FULL = "resource_building_full";
inline constexpr const char* NOTIFICATION_PROTECTION_TIME_UP = "protection_time_up";
inline constexpr const char* NOTIFICATION_BE_SCOUTED = "be_scouted";
inline constexpr const char* NOTIFICATION_BE_ATTACKED = "be_attacked";
inline constexpr const char* NOTIFICATION_BE_RALLY_TARGET = "be_rally_target";
inline constexpr const char* NOTIFICATION_ALLIANCE_MEMBER_RALLY = "alliance_member_rally";
inline constexpr const char* NOTIFICATION_MAIL_RECEIVED = "mail_received";
inline constexpr const char* NOTIFICATION_ALLIANCE_CHAT = "alliance_chat";
inline constexpr const char* NOTIFICATION_GVE_RALLY = "gve_rally";
inline constexpr const char* NOTIFICATION_CALLBACK = "callback";
inline constexpr const char* NOTIFICATION_TRADE_SALE = "trade_sale";
inline constexpr const char* NOTIFICATION_TRADE_EXPIRE = "trade_expire";
inline constexpr const char* NOTIFICATION_INTELLIGENCE_REFRESH = "intelligence_refresh";
inline constexpr const char* NOTIFICATION_CONTACT_MESSAGE = "contact_message";
inline constexpr const char* NOTIFICATION_FALLEN_KNIGHT_START = "fallen_knight_start";
inline constexpr const char* NOTIFICATION_FORGE_FINISH = "forge_finish";
inline constexpr const char* NOTIFICATION_SOMEONE_GIFT_GET = "someone_gift_get";
inline constexpr const char* NOTIFICATION_TREASURY_CAN_GET = "treasury_can_get";
inline constexpr const char* NOTIFICATION_ALLIANCE_BOSS = "alliance_boss";
inline constexpr const char* NOTIFICATION_TRADING_SELL_PART = "trading_sell_part";
// This text and the next one both begin with "lord_stamina_full_for_", so a comparison has to
// cover the whole text to tell them apart.
inline constexpr const char* NOTIFICATION_LORD_STAMINA_FULL_FOR_LEVEL_UP = "lord_stamina_full_for_level_up";
inline constexpr const char* NOTIFICATION_LORD_STAMINA_FULL_FOR_NORMAL = "lord_stamina_full_for_normal";
inline constexpr const char* NOTIFICATION_SYSTEM_BROADCAST = "system_broadcast";
inline constexpr const char* NOTIFICATION_LIMIT_MISSION_CAN_GET = "limit_mission_can_get";
inline constexpr const char* NOTIFICATION_ALLIANCE_SPEEDUP_GET = "alliance_speedup_get";
inline constexpr const char* NOTIFICATION_ALLIANCE_SPEEDUP_SAVE_FULL = "alliance_speedup_save_full";
inline constexpr const char* NOTIFICATION_ALLIANCE_SPEEDUP_RECIEVE_FULL = "alliance_speedup_recieve_full";
inline constexpr const char* NOTIFICATION_ALLIANCE_DONATE_CD_FINISH = "alliance_donate_cd_finish";
}  // namespace NotificationConstant

namespace SettingConstant {
// A text among numbers: despite the shared prefix it is no group and has no place in
// NOTIFICATIONS.
inline constexpr const char* NOTIFICATION_SETTING = "notification_setting";
// Groups count from 0, so 0 is a real group and can't stand for "no group".
inline constexpr int32_t NOTIFICATION_SCOUT = 0;
inline constexpr int32_t NOTIFICATION_BATTLE = 1;
inline constexpr int32_t NOTIFICATION_RALLY = 2;
inline constexpr int32_t NOTIFICATION_CITY = 3;
inline constexpr int32_t NOTIFICATION_MAIL = 4;
inline constexpr int32_t NOTIFICATION_GVE = 5;
inline constexpr int32_t NOTIFICATION_R4_CHAT = 6;
inline constexpr int32_t NOTIFICATION_OTHERS = 7;
// A group's number is not its place on the screen: NOTIFICATIONS[7] is 8 and NOTIFICATIONS[8] is
// 7, which puts this group before NOTIFICATION_OTHERS.
inline constexpr int32_t NOTIFICATION_REWARD = 8;
inline constexpr int32_t NOTIFICATION_CONTACTS = 9;
// NotificationConstant has a text of the same name, so the name must be qualified where both
// namespaces are in use. A further group also needs an entry in NOTIFICATIONS to be in that order.
inline constexpr int32_t NOTIFICATION_FALLEN_KNIGHT_START = 10;
inline constexpr int32_t Permit_OtherEquipment = 1;

// The order in which the settings show the groups.
inline constexpr int32_t NOTIFICATIONS[] = {0, 1, 2, 3, 4, 5, 6, 8, 7, 9, 10};
}  // namespace SettingConstant
