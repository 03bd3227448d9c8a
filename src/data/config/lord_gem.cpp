// A gem's item, and the way to its next level.
#include "data/config/lord_gem.h"

#include "base/parse_number.h"
#include "data/config/items.h"
#include "data/config/lookups.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/player/player_module.h"

std::vector<LordGemMainConfigCell*> LordGemMainConfig::GetLordGemShowInHandbook() const {
  return All([](const LordGemMainConfigCell& gem) { return gem.IsHandbook == 1; });
}

int32_t LordGemMainConfigCell::GetItemID() const {
  return ParseInt(Id);
}

ItemlistConfigCell* LordGemMainConfigCell::GetItem() const {
  return ConfigRefer::ItemlistConfig().Find(GetItemID());
}

std::shared_ptr<PackageDatabaseCell> LordGemMainConfigCell::GetDBCell() const {
  const ItemlistConfigCell* item = GetItem();
  return item ? DBRefer::PackageDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), item->InternalId)
              : nullptr;
}

int64_t LordGemMainConfigCell::GetNextNeedEXP() const {
  const LordGemMainConfigCell* next = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(Next2Cell());
  return std::max(0, ColumnOr(next, &LordGemMainConfigCell::Exp) - Exp);
}
