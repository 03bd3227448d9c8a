// Picks the first research or talent group that can still be learned.
#include "game/features/guidance/guide/guide_targets.h"

#include "base/split.h"
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/dialog.h"
#include "data/config/lord.h"
#include "data/config/research.h"
#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/inventory/talents/lord_talent_module.h"

namespace GuideTargets {

namespace {

/// Without a university, the guide to a research's speed-up is one to a new building.
bool LeadsToResearch(const GotoConfigCell& row) {
  // A speed-up row counts as a research row only while the city has a university. Without one,
  // IsResearchExhausted stays false for it.
  if (row.Type != "research_speed_up") return row.Type == "research";
  const int32_t university = ConfigRefer::BuildingTypeConfig().s2i(CityConstant::UNIVERSITY);
  return DBRefer::CityTileDatabase().GetByBuildingType(university) != nullptr;
}

}  // namespace

// Walks the groups in the row's order: with "a,b" and a fully learned, the result is the first
// research of b. A single name comes back unchecked, even when it is fully learned.
std::string GetResearchMainId(const std::string& param) {
  const auto names = Split(param, ',');
  if (names.size() == 1) return param;
  for (const std::string& name : names) {
    const int32_t group = ConfigRefer::ResearchGroupConfig().s2i(name);
    const auto* first = ConfigRefer::ResearchMainConfig().GetFirstByGroup(group);
    // A group without a first research is passed over like a finished one.
    if (first && !ModuleRefer::ResearchModule().IsMaxLevel(group)) return first->Id;
  }
  return "";
}

// Returns the name as the row spells it; the lookup only serves to get the id that the talent
// module wants.
std::string GetTalentGroupId(const std::string& param) {
  const auto names = Split(param, ',');
  if (names.size() == 1) return param;
  for (const std::string& name : names) {
    const auto* group = ConfigRefer::LordTalentGroupConfig().Find(name);
    if (group && !ModuleRefer::TalentModule().IsMaxLevel(group->InternalId)) return name;
  }
  return "";
}

// A row that names a single research is never exhausted, because GetResearchMainId doesn't check
// it.
bool IsResearchExhausted(const GotoConfigCell& row) {
  return LeadsToResearch(row) && GetResearchMainId(row.Param).empty();
}

bool IsTalentExhausted(const GotoConfigCell& row) {
  return row.Type == "lord_talent" && GetTalentGroupId(row.Param).empty();
}

}  // namespace GuideTargets
