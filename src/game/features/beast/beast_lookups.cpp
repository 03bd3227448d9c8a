// Finds the rows of beasts.
#include "game/features/beast/beast_lookups.h"

#include "data/db/package.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "util/localization/time_texts.h"

namespace Beasts {

// Turns ids into the rows of the player's database and of the config tables. The player's own rows
// go by PlayerUid, the tables by the beast's id cut down to 32 bits, and by rank or star where
// needed. Lookups that build on another pass a missing row on as null or as an empty name.
int64_t PlayerUid() {
  return ModuleRefer::PlayerModule().Uid();
}

std::shared_ptr<BeastAltarDatabaseCell> OwnAltar() {
  return DBRefer::BeastAltarDatabase().FindCell(PlayerUid());
}

BeastPointer Own(int64_t beastId) {
  return DBRefer::BeastDatabase().FindCell(PlayerUid(), beastId);
}

const BeastConfigCell* RowOf(int64_t beastId) {
  return ConfigRefer::BeastConfig().FindLinked(static_cast<int32_t>(beastId));
}

std::string NameOf(int64_t beastId) {
  const BeastConfigCell* beast = RowOf(beastId);
  return beast ? beast->LocName() : "";
}

const BeastStudyTypeConfigCell* StudyTypeOf(int64_t beastId) {
  const BeastConfigCell* beast = RowOf(beastId);
  return beast ? beast->StudyType2Cell() : nullptr;
}

const BeastRankConfigCell* RankRow(int64_t beastId, int32_t rank) {
  return ConfigRefer::BeastRankConfig().GetByInternalIdAndRank(static_cast<int32_t>(beastId), rank);
}

const BeastStarConfigCell* StarRow(int64_t beastId, int32_t star) {
  return ConfigRefer::BeastStarConfig().GetByInternalIdAndStar(static_cast<int32_t>(beastId), star);
}

// Goes from the rank's row to the id of the slot's piece, and from there to its row; a rank
// without a row gives null.
const BeastEquipmentConfigCell* PieceFor(int64_t beastId, int32_t rank, int32_t slot) {
  const BeastRankConfigCell* row = RankRow(beastId, rank);
  return row ? ConfigRefer::BeastEquipmentConfig().FindLinked(row->GetEquipment(slot)) : nullptr;
}

bool IsEquipmentOpen() {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::BEAST_EQUIP);
}

// A beast without a row of its own is counted at rank 1 and star 0, so this gives a number for it
// too.
std::string PowerText(int64_t beastId) {
  return AmountFormat::Whole(
      ModuleRefer::BeastModule().CalculateBattlePower(PlayerUid(), static_cast<int32_t>(beastId)));
}

int64_t OwnedCount(int32_t itemId) {
  return DBRefer::PackageDatabase().GetUserItemCount(itemId);
}

}  // namespace Beasts
