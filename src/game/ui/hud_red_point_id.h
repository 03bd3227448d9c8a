// Names under which badges are told their counts.
#pragma once

// Badges with one red count.
namespace HudRedPointId {
// The texts differ from one another in both namespaces, and a new one must too, or two badges
// would share a name. Compare them by their characters: they are plain pointers, and == would
// compare addresses.
inline constexpr const char* ID_QUEST = "quest";
// The text is one word, although the constant's name has an underscore.
inline constexpr const char* ID_WAR_LIST = "warlist";
inline constexpr const char* ID_MAIL = "mail";
inline constexpr const char* ID_STORE = "store";
inline constexpr const char* ID_ALLIANCE_TECH = "alliance_tech";
// Here the text has one underscore more than the name: "leader_ship". Use the constant instead of
// typing the text.
inline constexpr const char* ID_ALLIANCE_LEADERSHIP = "alliance_leader_ship";
inline constexpr const char* ID_ALLIANCE_MEMBER = "alliance_member";
inline constexpr const char* ID_ALLIANCE_CEREMONY = "alliance_ceremony";
inline constexpr const char* ID_ACTIVITY = "activity";
inline constexpr const char* ID_GOLD_EVENT_STAGE = "gold_event_stage";
inline constexpr const char* ID_TRADEPOST_SELL = "tradepost_sell";
inline constexpr const char* ID_TRADEPOST_WAREHOUSE = "tradepost_warehouse";
inline constexpr const char* ID_CONTACTS_PRIVATE_TOTAL = "contacts_private_total";
// "outter" is spelt so in the name and the text alike; a corrected spelling in one place would
// name another badge.
inline constexpr const char* ID_CONTACTS_PRIVATE_OUTTER = "contacts_private_outter";
inline constexpr const char* ID_CONTACTS_PRIVATE_INNER = "contacts_private_inner";
// The name is singular, the text plural.
inline constexpr const char* ID_CONTACTS_ENTRANCE = "contacts_entrances";
inline constexpr const char* ID_CONTACTS_PENDINGS = "contacts_pendings";
// The text is only "inventory", without the name's second word.
inline constexpr const char* ID_INVENTORY_CHANGED = "inventory";
// This text begins with "id_", unlike most here; the prefix is part of the name and can't be
// dropped.
inline constexpr const char* ID_MOD_CHAT_TOTAL = "id_mod_chat_total";        // not content
inline constexpr const char* ID_MOD_CONTACT_INNER = "id_mod_contact_inner";  // not content
inline constexpr const char* ID_CHAPTER_QUEST_REWARD = "chapter_quest_reward";
inline constexpr const char* ID_IAP_DIAMOND = "iap_diamond";
inline constexpr const char* ID_IAP_PACKAGE = "iap_package";
inline constexpr const char* ID_DAILY_PACKAGE = "daily_package";
inline constexpr const char* ID_ACHIEVEMENT = "id_achievement";  // not content
}  // namespace HudRedPointId

// Badges with a red and a yellow count.
namespace HudPriorityPointId {
inline constexpr const char* ID_ALLIANCE_HELP = "alliance_help";
inline constexpr const char* ID_ALLIANCE_SPEED = "alliance_speed";
// This text is also the beginning of others, such as "alliance_help" and "alliance_trade", so
// names must be matched whole and not by prefix.
inline constexpr const char* ID_ALLIANCE = "alliance";
inline constexpr const char* ID_ALLIANCE_TRADE = "alliance_trade";
inline constexpr const char* ID_ALLIANCE_DONATION_REWARD = "alliance_donation_reward";
inline constexpr const char* ID_ALLIANCE_MANAGE = "alliance_manage";
inline constexpr const char* ID_COLLECTING_UNLOCK = "collecting_unlock";
// The text says "can_collect" where the constant says COLLECT.
inline constexpr const char* ID_COLLECTING_COLLECT = "collecting_can_collect";
inline constexpr const char* ID_COLLECTING_EXCHANGE = "collecting_exchange";
// Begins with the whole text of ID_COLLECTING_EXCHANGE, yet is a name of its own.
inline constexpr const char* ID_COLLECTING_EXCHANGE_GROUP = "collecting_exchange_group";
inline constexpr const char* ID_COLLECTING_MAIN = "collecting_main";
inline constexpr const char* ID_VELMORA_MSG = "velmora_msg";
inline constexpr const char* ID_LEVEL_GIFT = "level_gift";
inline constexpr const char* ID_ALLIANCE_PACKAGE_CLAIM = "alliance_package_claim";
inline constexpr const char* ID_ALLIANCE_PACKAGE_SEND = "alliance_package_send";
inline constexpr const char* ID_ALLIANCE_PACKAGE_ENTRY = "alliance_package_entry";
inline constexpr const char* ID_EQUIPMENT_GEM_SLOT_POS = "equipment_gem_slot_pos";
// The text has an "id_" in front that its neighbour for the gem slot lacks.
inline constexpr const char* ID_EQUIPMENT_GEMBOOK_ENOUGH = "id_equipment_gembook_enough";  // not content
}  // namespace HudPriorityPointId
