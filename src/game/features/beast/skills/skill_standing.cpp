// Looks up the rows of a beast's skill.
#include "game/features/beast/skills/skill_standing.h"

#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "util/localization/i18n.h"

// Gathers a skill's rows and levels into a SkillStanding, from which GetState and UnlockHint then
// answer without further lookups. A beast the player has not unlocked still gets a standing, with
// no current row.
std::optional<SkillStanding> SkillStanding::Of(const BeastSkillLevelUpParameter& skill) {
  const auto* type = ConfigRefer::BeastSkillTypeConfig().Find(skill.beastSkillTypeInternalId);
  const BeastConfigCell* row = Beasts::RowOf(skill.beastInternalId);
  if (!type || !row) {
    return std::nullopt;
  }
  const BeastPointer beast = DBRefer::BeastDatabase().FindCell(skill.uid, skill.beastInternalId);
  const auto* current = beast && beast->is_unlock != 0 ? beast->GetSkillByType(type->InternalId) : nullptr;
  // A skill at level 4 looks up level 5, and a locked one looks up level 1.
  const int32_t nextLevel = current ? current->Level + 1 : 1;
  return SkillStanding{
      type, current,
      ConfigRefer::BeastSkillMainConfig().GetSkillMainByTypeAndLevel(type->InternalId, nextLevel),
      ModuleRefer::BeastModule().GetBeastAltarLevel(skill.uid),
      row->GetSkillTypeRequireRank(type->InternalId)};
}

// The order matters: a locked skill is reported as Locked even if its first level is open or
// missing.
SkillStanding::State SkillStanding::GetState() const {
  if (!current) return State::Locked;
  if (!next) return State::Maxed;
  return IsNextOpen() ? State::Available : State::Full;
}

std::string SkillStanding::UnlockHint() const {
  return Utils::I18N("beast_skill_unlock_tip", "0", unlockRank);
}
