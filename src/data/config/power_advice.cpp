// Lists of advice on growing stronger.
#include "data/config/power_advice.h"

#include "base/parse_number.h"
#include "data/config/common.h"

namespace {

// Selects advice rows for the player: permanent and time-limited improvements, attribute advice
// that is already open, and the nearest attribute advice still locked. The improvement lists are
// filtered on first use and kept in the table, while the attribute lookups scan the rows on every
// call.
constexpr int32_t FirstLevelBeyondAll = 99;

// Values of BeStrongerConfigCell::Type, and of the Group of improvements.
constexpr int32_t Improvement = 1;
constexpr int32_t Attribute = 2;
constexpr int32_t Permanent = 1;
constexpr int32_t TimeLimited = 2;

}  // namespace

std::string BeStrongerConfigCell::LocDesc() const {
  const FunctionOpenConfigCell* gate = Unlock2Cell();
  return gate ? gate->LocDesc() : "";
}

const std::vector<BeStrongerConfigCell*>& BeStrongerConfig::PermanentImprovements() const {
  if (!_permentImprovements)
    _permentImprovements = All(
        [](const BeStrongerConfigCell& row) { return row.Group == Permanent && row.Type == Improvement; });
  return *_permentImprovements;
}

const std::vector<BeStrongerConfigCell*>& BeStrongerConfig::LimitImprovements() const {
  if (!_limitImprovements)
    _limitImprovements = All(
        [](const BeStrongerConfigCell& row) { return row.Group == TimeLimited && row.Type == Improvement; });
  return *_limitImprovements;
}

BeStrongerConfigCell* BeStrongerConfig::FirstLocked(int32_t gateType, int32_t reached) const {
  BeStrongerConfigCell* nearest = nullptr;
  // An exclusive ceiling at first, so a gate at level 99 or above is not returned; later the
  // lowest level found. With reached 5 and gates at 12, 8 and 8, it goes 99, 12, 8, and the second
  // 8 fails, so the earlier row wins a tie.
  int32_t bound = FirstLevelBeyondAll;
  for (BeStrongerConfigCell* advice : Rows()) {
    const FunctionOpenConfigCell* gate = advice->Type == Attribute ? advice->Unlock2Cell() : nullptr;
    const auto level = gate && gate->Type == gateType ? ToInt(gate->Param) : std::nullopt;
    if (!level || *level <= reached || *level >= bound) continue;
    nearest = advice;
    bound = *level;
  }
  return nearest;
}

std::vector<BeStrongerConfigCell*> BeStrongerConfig::GetUnlockedAttributes() const {
  return All([](const BeStrongerConfigCell& row) { return row.Type == Attribute && row.IsFunctionOpen(); });
}

// Remembers the rows it passes and stops at the match; a level without a row costs a full scan
// each time.
EvaluationScoreShLvConfigCell* EvaluationScoreShLvConfig::GetCellByShLevel(int32_t shLvl) const {
  if (Row* known = _cache.Get(shLvl)) return known;
  for (Row* row : Rows()) {
    _cache[row->StrongholdLevel] = row;
    if (row->StrongholdLevel == shLvl) return row;
  }
  return nullptr;
}
