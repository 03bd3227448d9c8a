// Members of this feature's table and database rows that need the game's modules.
#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"

// Answers questions about item and package rows that depend on the state of other modules. The
// config side turns the collecting module's state into a lock and a grey look for "collect" items,
// while the package side narrows the rows to those of the current player. A locked item may be so
// because the whole feature is closed, in which case its own state isn't asked.
bool ItemlistConfigCell::GetItemLock() const {
  if (Type != "collect") return false;
  if (!ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::COLLECT)) return true;
  return ModuleRefer::CollectingModule().GetStateByID(std::to_string(InternalId)) ==
         CollectingModule::CollectState::Lock;
}

// Every state but Collect is grey, Lock included; other item types never are.
bool ItemlistConfigCell::GetItemCollectingGray() const {
  return Type == "collect" && ModuleRefer::CollectingModule().GetStateByID(std::to_string(InternalId)) !=
                                  CollectingModule::CollectState::Collect;
}

int64_t PackageDatabase::GetUserItemCount(int32_t i_item) const {
  const auto row = FindCell(ModuleRefer::PlayerModule().Uid(), i_item);
  // A missing row counts as 0.
  return row ? row->quantity : 0;
}

PackageDatabase::RowPointer PackageDatabase::GetResourceBoostItem(int32_t i_building_type) const {
  const ItemlistConfigCell* item = ConfigRefer::ItemlistConfig().GetResourceBoostItem(i_building_type);
  return item ? FindCell(ModuleRefer::PlayerModule().Uid(), item->InternalId) : nullptr;
}

PackageDatabase::RowList PackageDatabase::GetItemListByCategory(const std::string& category) const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  // Rows whose item has no config are left out.
  return All([&](const PackageDatabaseCell& row) {
    const ItemlistConfigCell* item = row.GetItemConfigCell();
    return row.uid == player && item && item->Category == category;
  });
}
