// What the cells of hero windows are fed with. The hero icon draws each of them in its own way.
#pragma once

#include <memory>

#include "base/delegate.h"
#include "game/features/hero/backpack/hero_items.h"

class HeroicParliamentSlotData;

struct HeroHandbookCellData {
  std::shared_ptr<HeroicHandbookItemData> data;
  int32_t index = 0;  // in the handbook
  Delegate<void(const HeroHandbookCellData&)> onSelectCell = {};
};

struct HeroicParliamentSlotCellData {
  std::shared_ptr<HeroicParliamentSlotData> data;
  Delegate<void(const HeroicParliamentSlotCellData&)> onSelectCell = {};
};

struct HeroicParliamentAssignHeroSlotCellData {
  std::shared_ptr<HeroicItemData> data;
  bool selected = false;
  Delegate<void(const std::shared_ptr<HeroicParliamentAssignHeroSlotCellData>&)> onSelectCell = {};
};
