// Parameters with which tests and the gallery open hero windows.
#pragma once

#include "game/features/hero/parameters.h"

namespace HeroSamples {

/// A seat whose hero has a skill; the first seat without one.
std::shared_ptr<HeroicParliamentSlotData> Seat();
HeroicParliamentAssignParameter CouncilChoice();
HeroicParliamentSkillResultParameter SkillResult();
HeroUpgradeParameter Upgrade();
HeroHandbookDetailParameter Handbook();
HeroicSummonMoreParameter Pool();
/// Ten things from the first pool, a hero among them.
HeroicSummonResultParameter TenSummons();

}  // namespace HeroSamples
