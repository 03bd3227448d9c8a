// The kinds of log lines, and their texts.
#include "game/features/alliance/log/alliance_log_module.h"

#include <algorithm>

#include "base/parse_number.h"
#include "data/config/alliance_building.h"
#include "data/config/alliance_research.h"
#include "data/config/gifts.h"
#include "data/config/items.h"
#include "data/config/map_block.h"
#include "framework/core/n_logger.h"
#include "game/base/module_catalogue.h"
#include "game/features/alliance/log/log_types.h"
#include "net/requests/alliance.h"
#include "util/localization/localization.h"

// Turns a log entry into its icon, colour and text, and asks the server for pages of entries.
// GetConfigData finds the row of LogTypes for the entry's type; TextOf takes that row and the
// category of the list, builds a localization key from them and fills in the entry's values.
// NameOfLogValue serves TextOf by replacing the one value that is the id of something in the
// config tables. A new type needs a row in LogTypes and a text under each category that shows it.
REGISTER_MODULE(AllianceLogModule);

namespace {

using namespace AllianceLogType;
using enum AllianceLogModule::LogColor;
using enum AllianceLogModule::ParamType;

// Several rows of LogTypes share an icon: this one also stands for BUILDING_LEVEL_UP and the boss
// events, so a change here shows on those lines too.
constexpr const char* JOIN_ICON = "sp_icon_alliance";
constexpr const char* JOIN_PERMITTD_ICON = "sp_icon_alliance_application_approve";
constexpr const char* LEAVE_ICON = "sp_icon_alliance_leave";
constexpr const char* KICK_OUT_ICON = "sp_icon_alliance_member_kick_out";
constexpr const char* MEMBER_LEVEL_UP_ICON = "sp_icon_alliance_member_promote";
constexpr const char* MEMBER_LEVEL_DOWN_ICON = "sp_icon_alliance_member_demote";
constexpr const char* LEADER_TRANSFER_ICON = "sp_icon_alliance_leader_transfer";
constexpr const char* DEFEND_ICON = "sp_icon_mail_defender";
constexpr const char* ATTACK_ICON = "sp_icon_mail_attacker";
constexpr const char* ALLIANCE_TECH_ICON = "sp_icon_alliance_tech";
constexpr const char* ALLIANCE_STORE_ICON = "sp_icon_alliance_store";
constexpr const char* BUILDING_MOVE_ICON = "sp_icon_alliance_building_move";
constexpr const char* BUILDING_DEMOLISH_ICON = "sp_icon_scene_kingdom_alliance_building_dismantle";
constexpr const char* BUILDING_REPLACE_ICON = "sp_icon_scene_kingdom_alliance_building_build";
constexpr const char* BUILDING_COMPLETE_ICON = "sp_icon_alliance_building_complete";
constexpr const char* EVENT_FALLEN_KNIGHT_START_ICON = "sp_avatar_rebel_invasion_1";
constexpr const char* ICON_MINI_WONDER = "sp_mini_map_mark_mini_wonder";
constexpr const char* ICON_BUILDING_FORTRESS = "sp_icon_kingdom_alliance_fortress";
constexpr const char* ICON_SUPER_MINE = "sp_mini_map_mark_super_mine";

// The last two fields tell which value of the entry is an id, counted from 0, and of what.
// ALLIANCE_BUILDING_ATTACK_SUCCESS has its building in the third value, index 2, while the defence
// rows have it in the first. Rows without these fields have only plain values. The order of rows
// is free, but a type must stand here once, as the search stops at the first match.
constexpr AllianceLogModule::AllianceLogConfig LogTypes[] = {
    {MEMBER_JOIN, JOIN_ICON, BLUE},
    {MEMBER_LEAVE, LEAVE_ICON, GREY},
    {MEMBER_INVITE, JOIN_PERMITTD_ICON, BLUE},
    {MEMBER_PERMIT, JOIN_PERMITTD_ICON, BLUE},
    {MEMBER_KICK, KICK_OUT_ICON, GREY},
    {MEMBER_TITLE_UP, MEMBER_LEVEL_UP_ICON, BLUE},
    {MEMBER_TITLE_DOWN, MEMBER_LEVEL_DOWN_ICON, GREY},
    {MEMBER_LEADER_CHANGE, LEADER_TRANSFER_ICON, BLUE},
    {BATTLE_WONDER_OCCUPYING, ICON_MINI_WONDER, GREEN},
    {BATTLE_BUILDING_DEMOLISHED, ICON_BUILDING_FORTRESS, RED},
    {BATTLE_BUILDING_DEMOLISH, ICON_BUILDING_FORTRESS, GREEN},
    {BATTLE_WONDER_OCCUPY, ICON_MINI_WONDER, GREEN},
    {BATTLE_WONDER_TOWER_OCCUPY, ICON_MINI_WONDER, GREEN},
    {BATTLE_BUILDING_DEFEND_FAIL, DEFEND_ICON, RED},
    {BATTLE_BUILDING_DEFEND_WIN, DEFEND_ICON, GREEN},
    {BATTLE_BUILDING_ATTACK_FAIL, ATTACK_ICON, RED},
    {BATTLE_BUILDING_ATTACK_WIN, ATTACK_ICON, GREEN},
    {BATTLE_CITY_DEFEND_FAIL, DEFEND_ICON, RED},
    {BATTLE_CITY_DEFEND_WIN, DEFEND_ICON, GREEN},
    {BATTLE_CITY_ATTACK_FAIL, ATTACK_ICON, RED},
    {BATTLE_CITY_ATTACK_WIN, ATTACK_ICON, GREEN},
    {ALLIANCE_BUILDING_ATTACK_SUCCESS, ATTACK_ICON, GREEN, allianceBuilding, 2},
    {ALLIANCE_BUILDING_ATTACK_FAIL, ATTACK_ICON, RED, allianceBuilding, 2},
    {ALLIANCE_BUILDING_DEFENSE_FAIL, DEFEND_ICON, RED, allianceBuilding, 0},
    {ALLIANCE_BUILDING_DEFENSE_SUCCESS, DEFEND_ICON, GREEN, allianceBuilding, 0},
    {BUILDING_MOVE, BUILDING_MOVE_ICON, BLUE},
    {BUILDING_DEMOLISH, BUILDING_DEMOLISH_ICON, GREY, allianceBuilding, 1},
    {BUILDING_PLACE, BUILDING_REPLACE_ICON, BLUE, allianceBuilding, 1},
    {BUILDING_COMPLETE, BUILDING_COMPLETE_ICON, BLUE, allianceBuilding, 0},
    {BUILDING_LEVEL_UP, JOIN_ICON, BLUE},
    {TECH_RESEARCH_START, ALLIANCE_TECH_ICON, BLUE, researchKey, 1},
    {TECH_MARK, ALLIANCE_TECH_ICON, BLUE, researchKey, 1},
    {TECH_RESEARCH_FINISH, ALLIANCE_TECH_ICON, BLUE, researchKey, 0},
    {TECH_RESEARCH_SPEEDUP, ALLIANCE_TECH_ICON, BLUE, researchKey, 1},
    {EVENT_FALLEN_KNIGHT_START, EVENT_FALLEN_KNIGHT_START_ICON, BLUE},
    {EVENT_BOSS_START, JOIN_ICON, BLUE},
    {EVENT_BOSS_ATTACK_WIN, JOIN_ICON, GREEN},
    {EVENT_BOSS_ATTACK_FAIL, JOIN_ICON, RED},
    {STORE_BUY, ALLIANCE_STORE_ICON, BLUE, storeItem, 1},
    {STORE_SELL, ALLIANCE_STORE_ICON, BLUE, storeItem, 1},
    {MINIWONDER_ATTACK, ICON_MINI_WONDER, GREEN},
    {MINIWONDER_FAIL, ICON_MINI_WONDER, RED},
    {MINIWONDER_DEFENSE_SUCCESS, ICON_MINI_WONDER, GREEN},
    {MINIWONDER_DEFENSE_FAIL, ICON_MINI_WONDER, RED},
    {MINIWONDER_OCCUPY, ICON_MINI_WONDER, BLUE},
    {SUPER_MINE_ATTACK_SUCCESS, ICON_SUPER_MINE, GREEN},
    {SUPER_MINE_ATTACK_FAIL, ICON_SUPER_MINE, RED},
    {SUPER_MINE_DEFENSE_SUCCESS, ICON_SUPER_MINE, GREEN},
    {SUPER_MINE_DEFENSE_FAIL, ICON_SUPER_MINE, RED},
    {SUPER_MINE_OCCUPY_SUCCESS, ICON_SUPER_MINE, BLUE},
};

/// A text or the key of one.
std::string NameOfLogValue(AllianceLogModule::ParamType type, const std::string& value) {
  // The id leads to the building's row, and that to the map block which holds the name. If either
  // is missing the name is empty, so a raw id never reaches the player.
  if (type == allianceBuilding) {
    const auto* building = ConfigRefer::AllianceBuildingsConfig().Find(ParseInt(value));
    const auto* tile = building ? building->KingdomBuildingInfo2Cell() : nullptr;
    return tile ? tile->TileName : "";
  }
  // Works like the buildings: research row, then its group, which holds the key of the name.
  if (type == researchKey) {
    const auto* research = ConfigRefer::AllianceResearchMainConfig().Find(ParseInt(value));
    const auto* group = research ? research->ResearchGroup2Cell() : nullptr;
    return group ? group->LocResearchNameId : "";
  }
  // Shop rows are found by the text itself, without ParseInt. For a plain value goods stays null,
  // so the next line returns the value unchanged; a shop item that isn't in the config also comes
  // back as its raw value.
  const auto* goods = type == storeItem ? ConfigRefer::AllianceShopConfig().Find(value) : nullptr;
  return goods && goods->Item2Cell() ? goods->Item2Cell()->LocColorName() : value;
}

}  // namespace

// The result points into the constant table LogTypes, so it stays valid for the whole run and
// nobody has to free it.
const AllianceLogModule::AllianceLogConfig* AllianceLogModule::GetConfigData(std::string_view type) {
  // The type is a string_view, so the characters are compared and not the addresses.
  const auto found = std::ranges::find(LogTypes, type, &AllianceLogConfig::type);
  return found == std::end(LogTypes) ? nullptr : found;
}

// The config must be the row that GetConfigData gives for this line's type, or the wrong value
// would be taken for an id. A category that isn't in CategoryMap is logged and gives an empty
// text.
std::string AllianceLogModule::TextOf(const AllianceLogPageData& line, const AllianceLogConfig& config) {
  // The prefix depends on the list that shows the line and not on its type, so one type shown in
  // two lists needs two texts.
  const auto prefix = std::ranges::find(CategoryMap, line.category, &LogCategory::type);
  if (prefix == std::end(CategoryMap)) {
    NLogger::Error("Can't find alliance category with type: {0}", static_cast<int32_t>(line.category));
    return "";
  }
  const Localization& texts = Localization::Instance();
  const Json& data = line.cellData.data;
  Localization::Parameters values;
  for (size_t i = 0; i < data.Size(); ++i) {
    // A null is only reported. It still gets its place among the parameters, so those after it
    // keep their numbers.
    if (data[i].IsNull()) {
      NLogger::Error("data {0} of {1} is null.", i, data.Size());
    }
    // At most one value is looked up. For STORE_BUY, with paramIndex 1, value 0 stays plain and
    // value 1 is a shop item. Rows without an id match at index 0, but their paramType is none.
    const ParamType type = i == config.paramIndex ? config.paramType : none;
    std::string value = texts.Get(NameOfLogValue(type, data[i].AsText()), true);
    // The value right after the item is its count: for STORE_BUY that is value 2, and a 5 there
    // adds " x " and the amount to the item's name. The count is still passed by itself as
    // parameter "2" in the next round.
    if (type == storeItem && i + 1 < data.Size()) {  // older lines don't tell how many
      value += " x " + AmountFormat::Whole(data[i + 1].AsLong());
    }
    // Parameters are named by position, "0", "1" and so on, so the order in which the server
    // writes the values is part of the contract with the texts.
    values.emplace_back(std::to_string(i), value);
  }
  // For example, "join" in the member list gives the key "alliance_log_member_join".
  return texts.GetWithPara(prefix->keyPrefix + line.cellData.type, values);
}

// Pass the page after the last one received, starting with 1. The caller chains its own Then and
// Else to the result, as nothing here handles the answer.
SentRequest AllianceLogModule::SendGetLogRequest(CategoryType category, int64_t page,
                                                 const Lockable& lockable) const {
  // The number of the enumerator goes to the server, so CategoryType must keep its values, from 1
  // for battles to 6 for events.
  return SendRequest(AllianceGetLogParameter(static_cast<int64_t>(category), page), lockable);
}
