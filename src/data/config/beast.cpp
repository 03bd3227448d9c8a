// Levels and stars of beasts.
#include "data/config/beast.h"

#include "data/config/lookups.h"

namespace {

/// A row's source of dungeon benefits, made on first use.
const GenericBenefitSource& SourceOf(std::unique_ptr<GenericBenefitSource>& source,
                                     const std::vector<Benefit>& benefits) {
  // The row owns the source, and later calls return the same object, so the reference must not
  // outlive the row.
  if (!source) source = std::make_unique<GenericBenefitSource>(benefits);
  return *source;
}

// The test captures both numbers by value, so it can be handed to All after this function has
// returned.
auto IsOfStage(int32_t beast, int32_t evolveTime) {
  return
      [=](const BeastStarConfigCell& row) { return row.BeastType == beast && row.EvolveTime == evolveTime; };
}

}  // namespace

const GenericBenefitSource& BeastLevelConfigCell::DungeonBenefiteSource() const {
  return SourceOf(_dungeonBenefitSource, DungeonBenefits);
}

const GenericBenefitSource& BeastStarConfigCell::DungeonBenefiteSource() const {
  return SourceOf(_dungeonBenefitSource, DungeonBenefits);
}

// The level's number written as text is the row's key, so level 12 is looked up as "12" and no
// column is compared.
BeastLevelConfigCell* BeastLevelConfig::GetByLevel(int32_t level) const {
  return FindLoaded(std::to_string(level));
}

int32_t BeastLevelConfig::GetBattlePower(int32_t level) const {
  return ColumnOr(GetByLevel(level), &Row::BattlePower);
}

int32_t BeastLevelConfig::GetDungeonPower(int32_t level) const {
  return ColumnOr(GetByLevel(level), &Row::DungeonRecommendPower);
}

// Both numbers have to match, since the same star can occur for several beasts.
BeastStarConfigCell* BeastStarConfig::GetByInternalIdAndStar(int32_t beastInternalId, int32_t star) const {
  return First(
      [=](const BeastStarConfigCell& row) { return row.BeastType == beastInternalId && row.Star == star; });
}

// Finds the row by beast and star first and then reads one column; GetDungeonPower differs only in
// the column.
int32_t BeastStarConfig::GetBattlePower(int32_t beastInternalId, int32_t star) const {
  return ColumnOr(GetByInternalIdAndStar(beastInternalId, star), &Row::BattlePower);
}

int32_t BeastStarConfig::GetDungeonPower(int32_t beastInternalId, int32_t star) const {
  return ColumnOr(GetByInternalIdAndStar(beastInternalId, star), &Row::DungeonRecommendPower);
}

BeastStarConfigCell* BeastStarConfig::GetMinStarWithEvolve(int32_t beastInternalId,
                                                           int32_t evolveTime) const {
  // Several stars can share one EvolveTime, and this gives the first of them. If a beast has stars
  // 5, 6 and 7 at EvolveTime 2, the result is the row of star 5.
  return LowestBy(All(IsOfStage(beastInternalId, evolveTime)), &Row::Star);
}

BeastStarConfigCell* BeastStarConfig::GetMaxStarWithEvolve(int32_t beastInternalId,
                                                           int32_t evolveTime) const {
  // The counterpart of GetMinStarWithEvolve over the same set of rows: for stars 5, 6 and 7 it
  // gives the row of star 7.
  return HighestBy(All(IsOfStage(beastInternalId, evolveTime)), &Row::Star);
}
