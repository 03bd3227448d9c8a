// Texts, asset names and the last level of a hero.
#include "data/config/hero.h"

#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "data/config/hours_text.h"
#include "data/config/lookups.h"
#include "util/localization/i18n.h"
#include "util/localization/quality_color.h"

// Composes a hero's names and skill texts, chooses the effect, sound and model to load, and finds
// the hero's last level. Rows of other tables are followed by their links, and a missing link
// gives an empty text or null. The hour texts are made once and kept in the hero's row.
std::string HeroConfigCell::LocColorName() const {
  return Utils::GetQualityColoredText(Quality, LocName());
}

std::string HeroConfigCell::LocParliamentSkill() const {
  const HeroParliamentSkillConfigCell* skill = ParliamentSkill2Cell();
  const HeroParliamentSkillTypeConfigCell* type = skill ? skill->SkillType2Cell() : nullptr;
  if (!type) return "";
  return Utils::I18N(type->Description, "0", Param1String(*skill), "1", Param2String(*type));
}

const std::string& HeroConfigCell::Param1String(const HeroParliamentSkillConfigCell& skill) const {
  // The cache does not depend on the argument: the first skill passed decides the text for good,
  // so pass only this hero's own. 5400 seconds become "1.5".
  return HoursText(skill.Param1, _param1Str);
}

const std::string& HeroConfigCell::Param2String(const HeroParliamentSkillTypeConfigCell& type) const {
  return HoursText(type.ParliamentSkillCd, _param2Str);
}

std::string HeroConfigCell::LocMineSkill() const {
  const HeroMineSkillConfigCell* skill = MineSkill2Cell();
  return skill ? skill->LocDesc() : "";
}

HeroMainConfigCell* HeroConfigCell::MaxMainCell() const {
  // Starts at the level of the default hero and follows Next2Cell to the last one; null when that
  // first level has no row.
  return EndOfChain(ConfigRefer::HeroMainConfig(), DefaultHero2Cell(),
                    [](const HeroMainConfigCell& level) { return level.Next2Cell(); });
}

std::string HeroConfigCell::SummonEffect() const {
  // An effect named in the row goes before the choice by quality.
  if (!RecruitEffect.empty()) return RecruitEffect;
  return Quality == 1   ? "vfx_p_summon_hero_lv1"
         : Quality == 2 ? "vfx_p_summon_hero_lv2"
                        : "vfx_p_summon_hero_lv3";
}

std::string HeroConfigCell::SummonSound() const {
  return Quality == 1   ? "sfx_hero_summon_quality_common"
         : Quality == 2 ? "sfx_hero_summon_quality_uncommon"
                        : "sfx_hero_summon_quality_rare";
}

std::string HeroConfigCell::Prefab() const {
  return Image.empty() ? "character_hero_female_cipher" : Image;
}
