// The king's title, the texts of the king's skills, and the kingdom's flag.
#include "data/config/kingdom_war.h"

#include <charconv>

#include "data/config/benefits.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "util/localization/i18n.h"

namespace {

/// "7%" for 0.07: fifteen digits hide what the multiplication adds.
std::string PercentText(double fraction) {
  char text[32];
  const auto written = std::to_chars(text, std::end(text), fraction * 100, std::chars_format::general, 15);
  return std::string(text, written.ptr) + "%";
}

}  // namespace

int32_t KingdomWarKingTitleConfig::GetKingTitleInternalId() const {
  const Row* title = Last([](const Row& row) { return row.IsChiefTitle(); });
  return title ? title->InternalId : 0;
}

KingdomWarKingSkillConfigCell::TargetTypeEnum KingdomWarKingSkillConfigCell::GetTargetType() const {
  return TargetType == TT_SELF     ? TargetTypeEnum::Self
         : TargetType == TT_CASTLE ? TargetTypeEnum::Castle
         : TargetType == TT_PLAYER ? TargetTypeEnum::Player
         : TargetType == TT_BUFF   ? TargetTypeEnum::Buff
                                   : TargetTypeEnum::None;
}

std::string KingdomWarKingSkillConfigCell::LocDesc() const {
  if (SkillType == ST_EXCHANGE) {
    const int64_t kid = ModuleRefer::PlayerModule().Kid();
    const int32_t uses = ModuleRefer::KingdomSkillModule().GetTodayUseTime(kid, InternalId);
    // Once the day's uses are spent the text shows the next day's rate.
    const int32_t rate = uses == DailyMaxUse ? SkillParam_1 : SkillParam_1 - uses * SkillParam_2;
    return Utils::I18N(Description, "0", "", "1", "", "2", Cost, "3", rate);
  }
  if (TargetType != TT_BUFF) return Utils::I18N(Description, "0", SkillParam_1, "1", SkillParam_2);
  const BuffConfigCell* buff = Buff2Cell();
  if (!buff) NLogger::Error("Buff2Cell is null for:" + Id);
  return Utils::I18N(Description, "0", SkillParam_1 / 3600, "1", buff ? PercentText(buff->Value) : "");
}

std::string KingdomWarFlagConfigCell::Icon() const {
  return Group.Get(ModuleRefer::HeadquaterModule().kingdomWarFlagGroup);
}
