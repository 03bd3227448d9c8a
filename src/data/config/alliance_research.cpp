// Tiers, levels and filled parts of the alliance's research.
#include "data/config/alliance_research.h"

#include <algorithm>

#include "data/config/alliance_level.h"
#include "data/config/lookups.h"

namespace {

// Works out how far a research level is filled, and finds levels, groups and tiers. A level has up
// to five thresholds, Exp1 to Exp5, and PartAmount tells how many of them count. The total, the
// filled parts and the percentage all rest on that number, so a change to it reaches all of them.
auto IsOfGroup(int32_t group) {
  return [group](const AllianceResearchMainConfigCell& row) { return row.ResearchGroup == group; };
}

}  // namespace

// Two equal neighbours mark the end of the parts: 100, 200, 300, 300, 300 gives 3. Unused
// thresholds must therefore repeat the last used one; a 0 in their place would count as a further
// part.
int32_t AllianceResearchMainConfigCell::PartAmount() const {
  if (Exp1 == Exp2) return 1;
  if (Exp2 == Exp3) return 2;
  if (Exp3 == Exp4) return 3;
  return Exp4 == Exp5 ? 4 : 5;
}

int64_t AllianceResearchMainConfigCell::TotalExp() const {
  const int64_t ends[] = {Exp1, Exp2, Exp3, Exp4, Exp5};
  // PartAmount lies between 1 and 5, so the index stays within the array.
  return ends[PartAmount() - 1];
}

int32_t AllianceResearchMainConfigCell::GetFilledPartAmount(int64_t exp) const {
  const int32_t parts = PartAmount();
  int32_t filled = 0;
  // Later lines overwrite earlier ones, which relies on rising thresholds. With three parts at
  // 100, 200 and 300, an exp of 250 gives 2, and so does 300.
  if (parts >= 2 && exp >= Exp1) filled = 1;
  if (parts >= 3 && exp >= Exp2) filled = 2;
  if (parts >= 4 && exp >= Exp3) filled = 3;
  if (parts >= 5 && exp >= Exp4) filled = 4;
  if (parts >= 5 && exp >= Exp5) filled = 5;  // only a level of five parts shows its last one
  return filled;
}

float AllianceResearchMainConfigCell::GetFilledPercent(int64_t exp, float fixedScale) const {
  const int64_t total = TotalExp();
  // A level that needs no experience counts as full; this also keeps the division below from a
  // zero total.
  if (total == 0) return fixedScale;
  // With a total of 400 and a scale of 100, an exp of 100 gives 25 and one of 900 gives 100.
  return std::clamp(static_cast<float>(exp) / static_cast<float>(total), 0.0f, 1.0f) * fixedScale;
}

AllianceResearchMainConfigCell* AllianceResearchMainConfig::GetMinimumLevelCell(
    int32_t i_research_group) const {
  return LowestBy(All(IsOfGroup(i_research_group)), &Row::Level);
}

AllianceResearchMainConfigCell* AllianceResearchMainConfig::GetMaximumLevelCell(
    int32_t i_research_group) const {
  return HighestBy(All(IsOfGroup(i_research_group)), &Row::Level);
}

AllianceResearchMainConfigCell* AllianceResearchMainConfig::GetByLevel(int32_t i_research_group,
                                                                       int32_t level) const {
  return First([=](const AllianceResearchMainConfigCell& row) {
    return row.ResearchGroup == i_research_group && row.Level == level;
  });
}

std::vector<AllianceResearchGroupConfigCell*> AllianceResearchGroupConfig::GetTierGroups(int32_t tier) const {
  const auto isOfTier = [tier](const Row& group) {
    // A group whose link leads to no tier row is left out of every tier.
    const AllianceResearchTierConfigCell* own = group.TierId2Cell();
    return own && own->Tier == tier;
  };
  return SortedBy(All(isOfTier), &Row::Priority);
}

int32_t AllianceResearchTierConfig::RequiredAllianceLevel(int32_t tier) const {
  const auto* row = First([tier](const AllianceResearchTierConfigCell& row) { return row.Tier == tier; });
  const AllianceLevelsConfigCell* level = row ? row->ReqAllianceLevel2Cell() : nullptr;
  // A tier without a row and a row without a linked alliance level both come out as level 1.
  return level ? level->Level : 1;
}

AllianceResearchTierConfigCell* AllianceResearchTierConfig::GetMinimumTier() const {
  return LowestBy(Rows(), &Row::Tier);
}

AllianceResearchTierConfigCell* AllianceResearchTierConfig::GetMaximumTier() const {
  return HighestBy(Rows(), &Row::Tier);
}
