// Which advice on growing stronger is open, locked or used up.
#include "data/config/power_advice.h"

#include "base/parse_number.h"
#include "data/config/common.h"
#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/guidance/guide/guide_targets.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"

namespace {

constexpr int32_t kFirstLevelBeyondAll = 99;

// Values of BeStrongerConfigCell::Type, and of the Group of improvements.
constexpr int32_t kImprovement = 1;
constexpr int32_t kAttribute = 2;
constexpr int32_t kPermanent = 1;
constexpr int32_t kTimeLimited = 2;

// Values of FunctionOpenConfigCell::Type.
constexpr int32_t kOpensAtStrongholdLevel = 1;
constexpr int32_t kOpensAtDungeonDifficulty = 2;

}  // namespace

std::string BeStrongerConfigCell::LocDesc() const {
  const FunctionOpenConfigCell* gate = Unlock2Cell();
  return gate ? gate->LocDesc() : "";
}

bool BeStrongerConfigCell::IsFunctionOpen() const {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(Unlock);
}

bool BeStrongerConfigCell::IsMaximum() const {
  if (Id == "stronghold_1") {
    const auto stronghold = DBRefer::CityTileDatabase().GetStronghold(ModuleRefer::PlayerModule().Uid());
    return !stronghold || !stronghold->CanUpgrade();
  }
  if (Id == "research_1") {
    const GotoConfigCell* target = Goto2Cell();
    return target && GuideTargets::IsResearchExhausted(*target);
  }
  if (Id == "talent_1") {
    const GotoConfigCell* target = Goto2Cell();
    return target && GuideTargets::IsTalentExhausted(*target);
  }
  return Id == "beast_level_1" && ModuleRefer::BeastModule().ReachedMaxConfigLevel();
}

double BeStrongerConfigCell::GetMaxScore() const {
  const int32_t level = ModuleRefer::PlayerModule().StrongholdLevel();
  const EvaluationScoreShLvConfigCell* row = ConfigRefer::EvaluationScoreShLvConfig().GetCellByShLevel(level);
  return row ? row->GetExpectScore(InternalId) : 1;
}

const std::vector<BeStrongerConfigCell*>& BeStrongerConfig::PermanentImprovements() const {
  if (!_permentImprovements)
    _permentImprovements = All(
        [](const BeStrongerConfigCell& row) { return row.Group == kPermanent && row.Type == kImprovement; });
  return *_permentImprovements;
}

const std::vector<BeStrongerConfigCell*>& BeStrongerConfig::LimitImprovements() const {
  if (!_limitImprovements)
    _limitImprovements = All([](const BeStrongerConfigCell& row) {
      return row.Group == kTimeLimited && row.Type == kImprovement;
    });
  return *_limitImprovements;
}

BeStrongerConfigCell* BeStrongerConfig::FirstLocked(int32_t gateType, int32_t reached) const {
  BeStrongerConfigCell* nearest = nullptr;
  int32_t bound = kFirstLevelBeyondAll;
  for (BeStrongerConfigCell* advice : Rows()) {
    const FunctionOpenConfigCell* gate = advice->Unlock2Cell();
    const auto level = gate && gate->Type == gateType ? ToInt(gate->Param) : std::nullopt;
    if (!level || *level <= reached || *level >= bound) continue;
    nearest = advice;
    bound = *level;
  }
  return nearest;
}

BeStrongerConfigCell* BeStrongerConfig::GetLockedByStronghold() const {
  return FirstLocked(kOpensAtStrongholdLevel, ModuleRefer::PlayerModule().StrongholdLevel());
}

BeStrongerConfigCell* BeStrongerConfig::GetLockedByDungeonDiff() const {
  return FirstLocked(kOpensAtDungeonDifficulty, ModuleRefer::BeastDungeonModule().MaxDifficulty());
}

std::vector<BeStrongerConfigCell*> BeStrongerConfig::GetUnlockedAttributes() const {
  return All([](const BeStrongerConfigCell& row) { return row.Type == kAttribute && row.IsFunctionOpen(); });
}

EvaluationScoreShLvConfigCell* EvaluationScoreShLvConfig::GetCellByShLevel(int32_t shLvl) const {
  if (Row* known = _cache.Get(shLvl)) return known;
  for (Row* row : Rows()) {
    _cache[row->StrongholdLevel] = row;
    if (row->StrongholdLevel == shLvl) return row;
  }
  return nullptr;
}
