#include "data/config/hero_recruit.h"

#include "util/localization/i18n.h"

namespace {

std::string Hours(int32_t seconds) { return Format("{0:F1}", static_cast<float>(seconds) / 3600.0f); }

template <class Text>
std::string Joined(const std::vector<Benefit>& benefits, const char* between, Text text) {
  std::string joined;
  for (const Benefit& benefit : benefits) {
    if (&benefit != &benefits.front()) joined += between;
    joined += text(benefit);
  }
  return joined;
}

}  // namespace

bool HeroMainConfigCell::IsMaxLevel() const { return !ConfigRefer::HeroMainConfig().Find(Next); }

std::string HeroMineSkillConfigCell::Param1String() const { return Hours(Param1); }
std::string HeroMineSkillConfigCell::Param2String() const { return Hours(Param2); }

std::string HeroMineSkillConfigCell::LocDesc() const {
  if (SkillType == MANAGER_SKILL)
    return Joined(Benefit, "\n", [](const ::Benefit& benefit) { return benefit.LocFullDesc(); });
  if (SkillType != SUPERVISOR_SKILL) return "";
  const std::string values = Joined(Benefit, ",", [](const ::Benefit& benefit) { return benefit.BenefitValueString(); });
  return Utils::I18N(SkillDescription, "0", values, "1", Param1String(), "2", Param2String());
}
