// Uses of the king's skills.
#include "game/features/throne/skills/kingdom_skill_module.h"

#include "data/config/kingdom_war.h"
#include "data/db/wonder.h"
#include "framework/service/send_request.h"
#include "game/base/module_catalogue.h"
#include "net/requests/kingdom_war.h"

REGISTER_MODULE(KingdomSkillModule);

std::string KingdomSkillModule::GetSkillDisplayName(int32_t skillId) const {
  const auto* skill = ConfigRefer::KingdomWarKingSkillConfig().Find(skillId);
  return skill ? skill->LocName() : "";
}

void KingdomSkillModule::CastSkill(int32_t skillId, int64_t uid) {
  SendRequest(KingdomWarUseSkillTargetCastleParameter(skillId, uid));
}

int32_t KingdomSkillModule::GetTodayUseTime(int64_t kid, int32_t skillId) const {
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  return wonder ? wonder->GetTodayUseTimes(skillId) : 0;
}
