// Members of this feature's table and database rows that need the game's modules.
#include <charconv>

#include "data/config/benefits.h"
#include "data/config/kingdom_war.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "game/ui/amount_format.h"
#include "util/localization/i18n.h"

namespace {

/// "7%" for 0.07: fifteen digits hide what the multiplication adds.
std::string PercentText(double fraction) {
  char text[32];
  const auto written = std::to_chars(text, std::end(text), fraction * 100, std::chars_format::general, 15);
  return std::string(text, written.ptr) + "%";
}

}  // namespace

std::string KingdomWarKingSkillConfigCell::LocDesc() const {
  if (SkillType == ST_EXCHANGE) {
    const int64_t kid = ModuleRefer::PlayerModule().Kid();
    const int32_t uses = ModuleRefer::KingdomSkillModule().GetTodayUseTime(kid, InternalId);
    // Once the day's uses are spent the text shows the next day's rate.
    const int32_t rate = uses == DailyMaxUse ? SkillParam_1 : SkillParam_1 - uses * SkillParam_2;
    return Utils::I18N(Description, "0", "", "1", "", "2", AmountFormat::Whole(Cost), "3",
                       AmountFormat::Whole(rate));
  }
  if (TargetType != TT_BUFF) return Utils::I18N(Description, "0", SkillParam_1, "1", SkillParam_2);
  const BuffConfigCell* buff = Buff2Cell();
  if (!buff) NLogger::Error("Buff2Cell is null for:" + Id);
  return Utils::I18N(Description, "0", SkillParam_1 / 3600, "1", buff ? PercentText(buff->Value) : "");
}

std::string KingdomWarFlagConfigCell::Icon() const {
  return Group.Get(ModuleRefer::HeadquaterModule().kingdomWarFlagGroup);
}
