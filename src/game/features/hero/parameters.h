// What the windows of heroes, their council and their mine are opened with.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/ui/kit/window_parameter.h"
#include "game/features/hero/hero_events.h"
#include "game/features/hero/parts/cell_data.h"

/// What the hero window selects when it opens.
enum class HeroDefaultSelectType { None = 0, UpgradeHero = 1, ComposeChip = 2 };

struct HeroMainParameter {
  HeroDefaultSelectType defaultSelectType = HeroDefaultSelectType::None;
};
DECLARE_WINDOW(HeroMainUIMediator, std::optional<HeroMainParameter>);

struct HeroUpgradeParameter {
  std::shared_ptr<HeroicItemData> data;
};
DECLARE_WINDOW(HeroUpgradeUIMediator, HeroUpgradeParameter);

DECLARE_WINDOW(HeroDecomposeUIMediator, void);
DECLARE_WINDOW(HeroHandbookUIMediator, void);

struct HeroHandbookDetailParameter {
  int32_t index = 0;  // what to show first
  std::vector<HeroHandbookCellData> dataList;
};
DECLARE_WINDOW(HeroHandbookDetailUIMediator, HeroHandbookDetailParameter);

DECLARE_WINDOW(HeroicParliamentMainUIMediator, void);

struct HeroicParliamentAssignParameter {
  std::shared_ptr<HeroicParliamentSlotData> data;
  std::vector<std::shared_ptr<HeroicParliamentAssignHeroSlotCellData>> dataList;  // those who may sit there
};
DECLARE_WINDOW(HeroicParliamentAssignUIMediator, HeroicParliamentAssignParameter);

struct HeroicParliamentSkillUseParameter {
  std::shared_ptr<HeroicParliamentSlotData> data;
};
DECLARE_WINDOW(HeroicParliamentSkillUseUIMediator, HeroicParliamentSkillUseParameter);

struct HeroicParliamentSkillResultParameter {
  Json payload;  // the answer to the skill's use
  std::shared_ptr<HeroicParliamentSlotData> data;
};
DECLARE_WINDOW(HeroicParliamentSkillResultUIMediator, HeroicParliamentSkillResultParameter);

DECLARE_WINDOW(HeroicSummonMainUIMediator, void);

struct HeroicSummonMoreParameter {
  // Items that are heroes, from the rare to the common ones.
  std::vector<int32_t> rarity1;
  std::vector<int32_t> rarity2;
  std::vector<int32_t> rarity3;
  std::string otherDesc;
};
DECLARE_WINDOW(HeroicSummonMoreUIMediator, HeroicSummonMoreParameter);

struct HeroicSummonResultParameter {
  std::shared_ptr<const HeroicPayload_Summon> Result;
  std::shared_ptr<HeroicSummonItemData> Item;
};
DECLARE_WINDOW(HeroicSummonResultUIMediator, HeroicSummonResultParameter);

DECLARE_WINDOW(HeroMineMainUIMediator, void);

struct HeroMineAssignParameter {
  int32_t mineIndex = 0;
  int32_t floorIndex = 0;    // of a supervisor's post
  bool assignFloor = false;  // a supervisor, not the mine's manager
};
DECLARE_WINDOW(HeroMineAssignUIMediator, HeroMineAssignParameter);
