// Hero levels, and the descriptions of mine skills.
#include "data/config/hero_recruit.h"

#include "data/config/hours_text.h"
#include "util/localization/i18n.h"

namespace {

// Puts `between` between the texts that `text` makes of the benefits; an empty list gives an empty
// text.
template <class Text>
std::string Joined(const std::vector<Benefit>& benefits, const char* between, Text text) {
  std::string joined;
  for (const Benefit& benefit : benefits) {
    // Compares addresses, not values, so a later benefit equal to the first still gets its
    // separator.
    if (&benefit != &benefits.front()) joined += between;
    joined += text(benefit);
  }
  return joined;
}

}  // namespace

bool HeroMainConfigCell::IsMaxLevel() const {
  // The last level is one whose Next has no row, whatever number stands there.
  return !ConfigRefer::HeroMainConfig().Find(Next);
}

const std::string& HeroMineSkillConfigCell::Param1String() const {
  return HoursText(Param1, _param1Str);
}

const std::string& HeroMineSkillConfigCell::Param2String() const {
  return HoursText(Param2, _param2Str);
}

std::string HeroMineSkillConfigCell::LocDesc() const {
  // Managers get one full line for each benefit, and SkillDescription is not used.
  if (SkillType == MANAGER_SKILL)
    return Joined(Benefit, "\n", [](const ::Benefit& benefit) { return benefit.LocFullDesc(); });
  if (SkillType != SUPERVISOR_SKILL) return "";
  const std::string values =
      Joined(Benefit, ",", [](const ::Benefit& benefit) { return benefit.BenefitValueString(); });
  // The description takes the values joined by commas, then both durations in hours.
  return Utils::I18N(SkillDescription, "0", values, "1", Param1String(), "2", Param2String());
}
