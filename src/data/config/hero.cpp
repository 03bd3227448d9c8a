#include "data/config/hero.h"

#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "util/localization/i18n.h"
#include "util/localization/quality_color.h"

namespace {

std::string Hours(int32_t seconds) { return Format("{0:F1}", static_cast<float>(seconds) / 3600.0f); }

}  // namespace

std::string HeroConfigCell::LocColorName() const { return Utils::GetQualityColoredText(Quality, LocName()); }

std::string HeroConfigCell::LocParliamentSkill() const {
  const HeroParliamentSkillConfigCell* skill = ParliamentSkill2Cell();
  const HeroParliamentSkillTypeConfigCell* type = skill ? skill->SkillType2Cell() : nullptr;
  if (!type) return "";
  return Utils::I18N(type->Description, "0", Hours(skill->Param1), "1", Hours(type->ParliamentSkillCd));
}

std::string HeroConfigCell::LocMineSkill() const {
  const HeroMineSkillConfigCell* skill = MineSkill2Cell();
  return skill ? skill->LocDesc() : "";
}

HeroMainConfigCell* HeroConfigCell::MaxMainCell() const {
  HeroMainConfigCell* level = DefaultHero2Cell();
  for (HeroMainConfigCell* next = level; next; next = next->Next2Cell()) level = next;
  return level;
}

std::string HeroConfigCell::SummonEffect() const {
  if (!RecruitEffect.empty()) return RecruitEffect;
  return Quality == 1 ? "vfx_p_summon_hero_lv1" : Quality == 2 ? "vfx_p_summon_hero_lv2" : "vfx_p_summon_hero_lv3";
}

std::string HeroConfigCell::SummonSound() const {
  return Quality == 1   ? "sfx_hero_summon_quality_common"
         : Quality == 2 ? "sfx_hero_summon_quality_uncommon"
                        : "sfx_hero_summon_quality_rare";
}

std::string HeroConfigCell::Prefab() const { return Image.empty() ? "character_hero_female_cipher" : Image; }
