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
#include "net/requests/alliance.h"
#include "util/localization/localization.h"

REGISTER_MODULE(AllianceLogModule);

namespace {

using enum AllianceLogModule::LogColor;
using enum AllianceLogModule::ParamType;

constexpr AllianceLogModule::AllianceLogConfig kLogTypes[] = {
    {"join", "sp_icon_alliance", BLUE},
    {"leave", "sp_icon_alliance_leave", GREY},
    {"invite", "sp_icon_alliance_application_approve", BLUE},
    {"permit", "sp_icon_alliance_application_approve", BLUE},
    {"kick", "sp_icon_alliance_member_kick_out", GREY},
    {"title_up", "sp_icon_alliance_member_promote", BLUE},
    {"title_down", "sp_icon_alliance_member_demote", GREY},
    {"leader_change", "sp_icon_alliance_leader_transfer", BLUE},
    {"wonder_occupying", "sp_mini_map_mark_mini_wonder", GREEN},
    {"building_demolished", "sp_icon_kingdom_alliance_fortress", RED},
    {"building_demolish", "sp_icon_kingdom_alliance_fortress", GREEN},
    {"wonder_occupy", "sp_mini_map_mark_mini_wonder", GREEN},
    {"wonder_tower_occupy", "sp_mini_map_mark_mini_wonder", GREEN},
    {"building_defend_fail", "sp_icon_mail_defender", RED},
    {"building_defend_win", "sp_icon_mail_defender", GREEN},
    {"building_attack_fail", "sp_icon_mail_attacker", RED},
    {"building_attack_win", "sp_icon_mail_attacker", GREEN},
    {"city_defend_fail", "sp_icon_mail_defender", RED},
    {"city_defend_win", "sp_icon_mail_defender", GREEN},
    {"city_attack_fail", "sp_icon_mail_attacker", RED},
    {"city_attack_win", "sp_icon_mail_attacker", GREEN},
    {"alliance_building_attack_success", "sp_icon_mail_attacker", GREEN, allianceBuilding, 2},
    {"alliance_building_attack_fail", "sp_icon_mail_attacker", RED, allianceBuilding, 2},
    {"alliance_building_defense_fail", "sp_icon_mail_defender", RED, allianceBuilding, 0},
    {"alliance_building_defense_success", "sp_icon_mail_defender", GREEN, allianceBuilding, 0},
    {"building_move", "sp_icon_alliance_building_move", BLUE},
    {"building_destroy", "sp_icon_scene_kingdom_alliance_building_dismantle", GREY, allianceBuilding, 1},
    {"building_place", "sp_icon_scene_kingdom_alliance_building_build", BLUE, allianceBuilding, 1},
    {"building_complete", "sp_icon_alliance_building_complete", BLUE, allianceBuilding, 0},
    {"level_up", "sp_icon_alliance", BLUE},
    {"research_start", "sp_icon_alliance_tech", BLUE, researchKey, 1},
    {"mark", "sp_icon_alliance_tech", BLUE, researchKey, 1},
    {"research_finish", "sp_icon_alliance_tech", BLUE, researchKey, 0},
    {"research_speedup", "sp_icon_alliance_tech", BLUE, researchKey, 1},
    {"fallen_knight_start", "sp_avatar_rebel_invasion_1", BLUE},
    {"boss_start", "sp_icon_alliance", BLUE},
    {"boss_attack_win", "sp_icon_alliance", GREEN},
    {"boss_attack_fail", "sp_icon_alliance", RED},
    {"store_buy", "sp_icon_alliance_store", BLUE, storeItem, 1},
    {"store_sell", "sp_icon_alliance_store", BLUE, storeItem, 1},
    {"facility_attack_success", "sp_mini_map_mark_mini_wonder", GREEN},
    {"facility_attack_fail", "sp_mini_map_mark_mini_wonder", RED},
    {"facility_defense_success", "sp_mini_map_mark_mini_wonder", GREEN},
    {"facility_defense_fail", "sp_mini_map_mark_mini_wonder", RED},
    {"facility_occupy_success", "sp_mini_map_mark_mini_wonder", BLUE},
    {"super_mine_attack_success", "sp_mini_map_mark_super_mine", GREEN},
    {"super_mine_attack_fail", "sp_mini_map_mark_super_mine", RED},
    {"super_mine_defense_success", "sp_mini_map_mark_super_mine", GREEN},
    {"super_mine_defense_fail", "sp_mini_map_mark_super_mine", RED},
    {"super_mine_occupy_success", "sp_mini_map_mark_super_mine", BLUE},
};

/// The keys of a category's texts begin with these, and end with the line's type.
constexpr const char* kCategoryPrefixes[] = {"alliance_log_battle_",   "alliance_log_member_",
                                             "alliance_log_building_", "alliance_log_tech_",
                                             "alliance_log_store_",    "alliance_log_event_"};

/// A text or the key of one.
std::string NameOfLogValue(AllianceLogModule::ParamType type, const std::string& value) {
  if (type == allianceBuilding) {
    const auto* building = ConfigRefer::AllianceBuildingsConfig().Find(ParseInt(value));
    const auto* tile = building ? building->KingdomBuildingInfo2Cell() : nullptr;
    return tile ? tile->TileName : "";
  }
  if (type == researchKey) {
    const auto* research = ConfigRefer::AllianceResearchMainConfig().Find(ParseInt(value));
    const auto* group = research ? research->ResearchGroup2Cell() : nullptr;
    return group ? group->LocResearchNameId : "";
  }
  const auto* goods = type == storeItem ? ConfigRefer::AllianceShopConfig().Find(value) : nullptr;
  return goods && goods->Item2Cell() ? goods->Item2Cell()->LocColorName() : value;
}

}  // namespace

AllianceLogModule::AllianceLogPageData AllianceLogModule::AllianceLogPageData::Of(CategoryType category,
                                                                                  const Json& line) {
  return {category, line["type"].AsText(), line["data"], line["time"].AsLong(), line["pos"]};
}

const AllianceLogModule::AllianceLogConfig* AllianceLogModule::GetConfigData(std::string_view type) {
  const auto found = std::ranges::find(kLogTypes, type, &AllianceLogConfig::type);
  return found == std::end(kLogTypes) ? nullptr : found;
}

std::string AllianceLogModule::TextOf(const AllianceLogPageData& line, const AllianceLogConfig& config) {
  const auto category = static_cast<size_t>(line.category) - 1;
  if (category >= std::size(kCategoryPrefixes)) {
    NLogger::Error("Can't find alliance category with type: {0}", static_cast<int32_t>(line.category));
    return "";
  }
  const Localization& texts = Localization::Instance();
  Localization::Parameters values;
  for (size_t i = 0; i < line.data.Size(); ++i) {
    if (line.data[i].IsNull()) {
      NLogger::Error("data {0} of {1} is null.", i, line.data.Size());
    }
    const std::string name =
        NameOfLogValue(i == config.paramIndex ? config.paramType : none, line.data[i].AsText());
    values.emplace_back(std::to_string(i), texts.Get(name, true));
  }
  return texts.GetWithPara(kCategoryPrefixes[category] + line.type, values);
}

SentRequest AllianceLogModule::SendGetLogRequest(CategoryType category, int64_t page,
                                                 const Lockable& lockable) const {
  return SendRequest(AllianceGetLogParameter(static_cast<int64_t>(category), page), lockable);
}
