#include "data/config/beast.h"

namespace {

/// A row's source of dungeon benefits, made on first use.
const GenericBenefitSource& SourceOf(std::unique_ptr<GenericBenefitSource>& source,
                                     const std::vector<Benefit>& benefits) {
  if (!source) source = std::make_unique<GenericBenefitSource>(benefits);
  return *source;
}

}  // namespace

const GenericBenefitSource& BeastLevelConfigCell::DungeonBenefiteSource() const {
  return SourceOf(_dungeonBenefitSource, DungeonBenefits);
}

const GenericBenefitSource& BeastStarConfigCell::DungeonBenefiteSource() const {
  return SourceOf(_dungeonBenefitSource, DungeonBenefits);
}

BeastLevelConfigCell* BeastLevelConfig::GetByLevel(int32_t level) const {
  return static_cast<BeastLevelConfigCell*>(FindCell(std::to_string(level)));
}

int32_t BeastLevelConfig::GetBattlePower(int32_t level) const {
  const BeastLevelConfigCell* row = GetByLevel(level);
  return row ? row->BattlePower : 0;
}

int32_t BeastLevelConfig::GetDungeonPower(int32_t level) const {
  const BeastLevelConfigCell* row = GetByLevel(level);
  return row ? row->DungeonRecommendPower : 0;
}

BeastStarConfigCell* BeastStarConfig::GetByInternalIdAndStar(int32_t beastInternalId, int32_t star) const {
  return First([=](const BeastStarConfigCell& row) { return row.BeastType == beastInternalId && row.Star == star; });
}

int32_t BeastStarConfig::GetBattlePower(int32_t beastInternalId, int32_t star) const {
  const BeastStarConfigCell* row = GetByInternalIdAndStar(beastInternalId, star);
  return row ? row->BattlePower : 0;
}

int32_t BeastStarConfig::GetDungeonPower(int32_t beastInternalId, int32_t star) const {
  const BeastStarConfigCell* row = GetByInternalIdAndStar(beastInternalId, star);
  return row ? row->DungeonRecommendPower : 0;
}

BeastStarConfigCell* BeastStarConfig::GetMinStarWithEvolve(int32_t beastInternalId, int32_t evolveTime) const {
  const auto stage = All([=](const BeastStarConfigCell& row) {
    return row.BeastType == beastInternalId && row.EvolveTime == evolveTime;
  });
  return stage.empty() ? nullptr : *std::ranges::min_element(stage, {}, &BeastStarConfigCell::Star);
}

BeastStarConfigCell* BeastStarConfig::GetMaxStarWithEvolve(int32_t beastInternalId, int32_t evolveTime) const {
  const auto stage = All([=](const BeastStarConfigCell& row) {
    return row.BeastType == beastInternalId && row.EvolveTime == evolveTime;
  });
  return stage.empty() ? nullptr : *std::ranges::max_element(stage, {}, &BeastStarConfigCell::Star);
}
