// Forging and wearing equipment, and the ranks that three pieces earn.
#include "server/features/beast/growth.h"
#include "server/features/buildings/buildings.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/goods.h"
#include "server/op/beast.h"
#include "server/rules/operation.h"
#include "server/table/beast_equipment.h"
#include "server/table/beast_material_type_level.h"
#include "server/table/item_compose.h"
#include "server/table/itemlist.h"

namespace server {
namespace {

/// The recipe that makes a material of the one a level below; null at the lowest level.
const table::ItemCompose* RecipeOfMaterial(int64_t item) {
  using Material = table::BeastMaterialTypeLevel;
  const auto& upper = Row<Material>(std::to_string(item));
  const auto* lower = FindRow<Material>(
      [&](const Material& row) { return row.Type == upper.Type && row.Level == upper.Level - 1; });
  return lower ? &Row<table::ItemCompose>(Row<table::Itemlist>(std::stoll(lower->Id)).Para1) : nullptr;
}

/// Adds a material to `cost`: what the bag still has of it, and for the rest the material one level below.
/// The lowest level is added in full, for diamonds to pay what it lacks.
void PlanMaterial(Call& call, int64_t item, int64_t need, Amounts& cost) {
  const auto* recipe = RecipeOfMaterial(item);
  const int64_t taken = recipe ? std::min(need, Owned(call, item) - cost.Get(item)) : need;
  cost[item] += taken;
  if (taken < need) {
    const auto& [lower, each] = recipe->CostItem.front();
    PlanMaterial(call, lower, Times(each, need - taken), cost);
  }
}

void Promote(Call& call, db::Beast& beast) {
  RequireFeature(call, "beast_equip");
  const auto* next = RankOfBeast(beast.i_beast, ++beast.rank);
  Require(next != nullptr, "This beast is already at its highest rank.");
  Require(LevelOfBeasts(call) >= next->LevelReq, refusal::Locked);
  beast.equipment = {};
  SettleBeast(call, beast);
  TellAlliance(call, "beast_rank_up", Json::Object({{"i_beast", beast.i_beast}, {"rank", beast.rank}}));
}

}  // namespace

OPERATION(Beast, ForgeEquipment) {
  RequireFeature(call, "beast_equip");
  const auto& piece = Row<table::BeastEquipment>(in.i_equipment);
  Pay(call, piece.ComposeReq);
  Grant(call, piece.ItemId, 1);
}

OPERATION(Beast, Equip) {
  RequireFeature(call, "beast_equip");
  db::Beast& beast = call.Edit(OwnBeast(call, in.i_beast));
  Require(PieceForSlot(*RankOfBeast(beast.i_beast, beast.rank), in.slot) == in.i_equipment,
          "This piece doesn't fit there.");
  Require(beast.equipment.Get(in.slot) == 0, refusal::AlreadyDone);
  Pay(call, {{Row<table::BeastEquipment>(in.i_equipment).ItemId, 1}});
  beast.equipment[in.slot] = in.i_equipment;
  SettleBeast(call, beast);
}

OPERATION(Beast, UpgradeRank) {
  db::Beast& beast = call.Edit(OwnBeast(call, in.i_beast));
  Require(beast.equipment.size() == std::size(BeastSlots), "The beast must wear all three pieces first.");
  Promote(call, beast);
}

OPERATION(Beast, QuickUpgradeRank) {
  db::Beast& beast = call.Edit(OwnBeast(call, in.i_beast));
  Amounts needs;
  for (const int64_t slot : BeastSlots) {
    if (beast.equipment.Get(slot) == 0) {
      needs +=
          Row<table::BeastEquipment>(PieceForSlot(*RankOfBeast(beast.i_beast, beast.rank), slot)).ComposeReq;
    }
  }
  Promote(call, beast);
  Amounts cost;
  for (const auto& [item, count] : needs) {
    PlanMaterial(call, item, count, cost);
  }
  Pay(call, cost, {.diamonds = in.diamond});
}

}  // namespace server
