// Uses of the king's skills.
#include "game/features/throne/skills/kingdom_skill_module.h"

#include "data/db/wonder.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(KingdomSkillModule);

int32_t KingdomSkillModule::GetTodayUseTime(int64_t kid, int32_t skillId) const {
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  return wonder ? wonder->GetTodayUseTimes(skillId) : 0;
}
