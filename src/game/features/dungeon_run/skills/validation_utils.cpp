// The conditions of the squad's fight.
#include "game/features/dungeon_run/skills/validation_utils.h"

#include <algorithm>

#include "game/features/dungeon_run/buffs/dungeon_buff_system.h"

namespace ValidationUtils {
namespace {

template <class T>
bool Contains(const std::vector<T>& list, const T& value) {
  return std::ranges::find(list, value) != list.end();
}

}  // namespace

bool ValidateTarget(const BaseDungeonActor& actor, const std::vector<int32_t>& validations) {
  // An empty list passes, and an id without a row counts as met; the first row that fails ends the
  // check.
  return std::ranges::all_of(validations, [&](int32_t id) {
    const auto* row = ConfigRefer::BeastSquadValidateConfig().Find(id);
    return row == nullptr || ValidateTarget(actor, *row);
  });
}

bool ValidateTarget(const BaseDungeonActor& actor, const BeastSquadValidateConfigCell& validation) {
  if (validation.Type == ValidationType::BUFF) {
    return DungeonBuffUtils::ContainsBuff(actor, validation.BuffId);
  }
  if (validation.Type == ValidationType::HP) {
    // The bounds are shares of the maximum, and both ends count: with 200 at most, ValueMin 0.25
    // and ValueMax 0.5, a fighter with 50 to 100 hit points fits.
    const auto hp = static_cast<double>(actor.GetHp());
    const auto maxHp = static_cast<double>(actor.GetMaxHp());
    return hp >= maxHp * validation.ValueMin && hp <= maxHp * validation.ValueMax;
  }
  // A row of another type fits nobody.
  return false;
}

bool ValidateEffectBuff(const BeastSquadEffectConfigCell& effectCell,
                        const BeastSquadBuffConfigCell& buffCell) {
  // A buff without tags matches here at once, since all_of is true for an empty list; the list of
  // ids then makes no difference.
  const bool hasTags = std::ranges::all_of(
      buffCell.ValidateTagId, [&](const std::string& tag) { return Contains(effectCell.Tag, tag); });
  return hasTags || Contains(buffCell.ValidateEffectId, effectCell.InternalId);
}

}  // namespace ValidationUtils
