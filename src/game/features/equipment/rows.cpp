// Members of this feature's table and database rows that need the game's modules.
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/lookups.h"
#include "data/config/lord_gem.h"
#include "data/db/lord.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/inventory/items/single_item_use_module.h"
#include "game/features/player/player_module.h"

namespace {

// Prices only the shortfall, not the full cost. Resources and items are converted separately and
// then added: shortfalls worth 30 and 20 diamonds make 50.
int64_t LackingDiamond(const OrderedMap<int32_t, int64_t>& resources,
                       const OrderedMap<int32_t, int64_t>& items) {
  return FormulaHelper::Resources2Diamond(ModuleRefer::ResourceModule().GetLackResources(resources)) +
         FormulaHelper::Items2Diamond(ModuleRefer::SingleItemUseModule().GetLackItems(items));
}

}  // namespace

// The price of the time alone. It starts from the forging time after benefits, cut to whole
// seconds as in the time shown on the craft button.
int64_t EquipmentMainConfigCell::InstantDiamondNoResource() const {
  const auto seconds =
      static_cast<int64_t>(ModuleRefer::BenefitModule().GetValue("calc_forge_time", ForgeTime));
  return FormulaHelper::Time2Diamond(static_cast<float>(seconds), TimeCategory::Forge);
}

// What a normal craft costs in diamonds; at 0 the request goes out without a question.
int64_t EquipmentMainConfigCell::InstantDiamondNoTime() const {
  return LackingDiamond(ItemEquipmentForgeMaterial, ItemEquipmentForge);
}

int64_t EquipmentMainConfigCell::EnhanceDiamond() const {
  return LackingDiamond(ResourceEquipmentUpgrade, ItemEquipmentUpgrade);
}

// Looks up the player's own stock of the chip's item. Null when the chip has no item, so callers
// must check.
std::shared_ptr<PackageDatabaseCell> LordGemMainConfigCell::GetDBCell() const {
  const ItemlistConfigCell* item = GetItem();
  return item ? DBRefer::PackageDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), item->InternalId)
              : nullptr;
}

// Exp is a running total, so the difference is what one level takes: 300 after 100 gives 200. The
// floor of 0 keeps the result from turning negative when there is no next level.
int64_t LordGemMainConfigCell::GetNextNeedEXP() const {
  const LordGemMainConfigCell* next = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(Next2Cell());
  return std::max(0, ColumnOr(next, &LordGemMainConfigCell::Exp) - Exp);
}

const IDrawingItemConfig* LordGemMainConfigCell::GetNextDrawingItemConfig() const {
  return ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(Next2Cell());
}

// Goes by the chip's Drawing, so chips that share one are locked and unlocked together.
bool LordGemMainConfigCell::IsLocked() const {
  return !ModuleRefer::EquipmentStoneModule().GemBookIsActive(Drawing);
}

bool LordGemMainConfigCell::HasExpToNextLevel() const {
  return ModuleRefer::EquipmentStoneModule().EnoughUpGradeGem(InternalId);
}

// Items without a chip configuration are left out. The result can therefore be shorter than the
// map, and an index in it doesn't tell the slot.
std::vector<LordGemMainConfigCell*> UserEquipmentDatabaseCell::GetAllGemConfigs() const {
  std::vector<LordGemMainConfigCell*> gems;
  for (const auto& [slot, item] : inlaid_gem_map)
    if (LordGemMainConfigCell* gem = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(item))
      gems.push_back(gem);
  return gems;
}
