// ValidationUtils: whether a fighter fits a skill's conditions, and whether a buff counts an effect.
#pragma once

#include "data/config/squad.h"

class BaseDungeonActor;

/// Values of the conditions' column Type.
namespace ValidationType {
inline constexpr std::string_view BUFF = "buff";
inline constexpr std::string_view HP = "hp";
}  // namespace ValidationType

namespace ValidationUtils {

/// Whether it fits all of these rows that exist.
bool ValidateTarget(const BaseDungeonActor& actor, const std::vector<int32_t>& validations);
bool ValidateTarget(const BaseDungeonActor& actor, const BeastSquadValidateConfigCell& validation);
/// An effect that has all of the buff's tags, or is on the buff's list.
bool ValidateEffectBuff(const BeastSquadEffectConfigCell& effectCell,
                        const BeastSquadBuffConfigCell& buffCell);

}  // namespace ValidationUtils
