// The forge: one piece at a time, which waits there until it is collected. Pieces are also enhanced and taken
// apart.
#include "server/db/user_info.h"
#include "server/features/buildings/buildings.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/features/equipment/equipment.h"
#include "server/op/player.h"
#include "server/record/forge_trace.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"
#include "server/table/equipment_group.h"
#include "server/table/itemlist.h"
#include "server/table/lord_gem_main.h"

namespace server {
namespace {

using Piece = table::EquipmentMain;

constexpr const char* FinishedPiece = "i_equipment";  // of in_building

// The piece isn't granted when the job ends. Its id is left in the forge's in_building, from which
// CollectEquipment takes it, and ForgeEquipment refuses new work as long as it is there. The slot
// and the id come from the trace that ForgeEquipment gave to the job.
void FinishForging(Call& call, const db::UserJob& job) {
  const auto trace = FromJson<ForgeTrace>(job.trace);
  call.Edit(BuildingIn(call, trace.i_slot)).in_building = Json::Object({{FinishedPiece, trace.i_equipment}});
}

// An id without a row in itemlist simply isn't equipment, so it is looked up with FindRow and the
// null is a valid answer.
bool IsEquipment(int64_t id) {
  const auto* item = FindRow<table::Itemlist>(id);
  return item != nullptr && item->Type == "equipment";
}

const OnJobEnd finishForging(JobKind::Forging, &FinishForging);
const OnDeed tellOfPiece(deed::Forged, [](Call& call, const Deed& forged) {
  TellAlliance(call, "equipment_forge_finish", Json::Object({{"i_equipment", forged.subject}}));
});
const OnGrant gainEquipment(&IsEquipment, [](Call& call, int64_t item, int64_t amount) {
  // The pieces are given one by one, because GainEquipment decides for each. Of three pieces whose
  // line the player doesn't own yet, the first fills the row and the other two are taken apart.
  RequireCount(amount, 100);
  for (int64_t piece = 0; piece < amount; ++piece) {
    GainEquipment(call, Row<Piece>(std::to_string(item)));
  }
});

/// Each chip moves into the first free slot of its type. One without such a slot goes back into the bag.
Amounts KeepFittingChips(Call& call, const Piece& next, const Amounts& chips) {
  Amounts kept;
  for (const auto& [former, chip] : chips) {
    const int64_t type = Row<table::LordGemMain>(std::to_string(chip)).Type;
    int64_t slot = 1;
    // Slots count from 1 and GemType from 0, and the bound is tested first so that the index stays
    // inside. With GemType {1, 2, 1} and three chips of type 1, the first goes to slot 1, the
    // second to slot 3 and the third back into the bag.
    while (slot <= std::ssize(next.GemType) &&
           (next.GemType[static_cast<size_t>(slot - 1)] != type || kept.Get(slot) != 0)) {
      ++slot;
    }
    if (slot <= std::ssize(next.GemType)) {
      kept[slot] = chip;
    } else {
      Grant(call, chip, 1);
    }
  }
  return kept;
}

}  // namespace

OPERATION(Player, ForgeEquipment) {
  RequireFeature(call, "lord_equip");
  const auto& piece = Row<Piece>(in.i_equipment);
  const db::CityTile& forge = IdleBuildingIn(call, in.i_slot, IdOf<table::BuildingType>("forge"));
  Require(piece.IsForge, "This piece can't be forged.");
  // The row is looked up by line, so owning any piece of the line is enough to refuse.
  // GainEquipment would only take the new piece apart.
  Require(!call.Find<db::UserEquipment>(call.uid, piece.EquipmentGroup), refusal::AlreadyDone);
  // The forge has room for one finished id, which FinishForging would overwrite.
  Require(forge.in_building.IsEmpty(), "Collect the finished piece first.");

  const Amounts cost = piece.ItemEquipmentForge + piece.ItemEquipmentForgeMaterial;
  // The price of an instant piece is worked out from the time already shortened by benefits.
  const int64_t seconds = BoostedDown(call, "calc_forge_time", piece.ForgeTime);
  Pay(call, cost, {.diamonds = in.diamond, .fee = in.instant ? PriceOfTime(Wait::Forge, seconds) : 0});
  if (in.instant) {
    GainEquipment(call, piece);
    // The deed follows the gain, since the quests for forging count the rows that the player owns
    // when they hear of it.
    Report(call, deed::Forged, piece.InternalId);
  } else {
    // The cost goes into the trace because CancelForget pays back from there.
    StartTask(call, forge, JobKind::Forging, seconds, ToJson(ForgeTrace{piece.InternalId, in.i_slot, cost}));
  }
}

OPERATION(Player, CollectEquipment) {
  const db::CityTile& forge = BuildingIn(call, in.i_slot);
  // The id has to be read before in_building is emptied below. 0 means that no piece is waiting.
  const int64_t piece = forge.in_building[FinishedPiece].AsLong();
  Require(piece != 0, "There is nothing to collect.");
  call.Edit(forge).in_building = Json();  // the client takes an empty object for the end of the forge's work
  GainEquipment(call, Row<Piece>(piece));
  Report(call, deed::Forged, piece);
}

// The client shows the whole cost as what comes back.
OPERATION(Player, CancelForget) {
  const db::UserJob& job = TaskIn(call, in.i_slot, JobKind::Forging);
  // The cost is stored only in the job's trace, so it is read before the job is cancelled.
  RefundAll(call, FromJson<ForgeTrace>(job.trace).cost);
  CancelJob(call, job);
}

OPERATION(Player, UpgradeEquipment) {
  const auto& piece = Row<Piece>(in.i_equipment);
  const db::UserEquipment& owned = OwnedPiece(call, piece);
  Require(BestBuilding(call, "forge") != nullptr, refusal::Locked);
  Require(piece.UpgradeNext != 0, "This piece can't be enhanced any further.");
  const auto& next = Row<Piece>(std::to_string(piece.UpgradeNext));
  // The enhanced piece belongs to another line, or the player's own row would be found here.
  // Because that line is still free, GainEquipment below makes a row for the piece and doesn't
  // take it apart.
  Require(!call.Find<db::UserEquipment>(call.uid, next.EquipmentGroup), refusal::AlreadyDone);
  // ReplaceWorn doesn't look at the lord's level, so it is checked here, even for a piece that
  // isn't worn.
  Require(call.Get<db::UserInfo>(call.uid).level >= next.EquipLevelReq, refusal::Locked);

  Pay(call, piece.ItemEquipmentUpgrade + piece.ResourceEquipmentUpgrade, {.diamonds = in.diamond});
  // The chips are sorted out while the old row still exists. The new row can take them only after
  // GainEquipment has made it.
  const Amounts chips = KeepFittingChips(call, next, owned.inlaid_gem);
  call.Remove(owned);
  GainEquipment(call, next);
  call.Own<db::UserEquipment>(next.EquipmentGroup).inlaid_gem = chips;
  ReplaceWorn(call, piece, next);
  // This comes last: it looks up the row of every worn piece, so the new row, its chips and the
  // changed id all have to be in place.
  SumUpEquipment(call);
}

OPERATION(Player, DecomposeEquipment) {
  const auto& piece = Row<Piece>(in.i_equipment);
  const db::UserEquipment& owned = OwnedPiece(call, piece);
  // This goes before the check, or a piece in a group that the player can't open any more could
  // never be taken apart. Benefits stay as they are, since they come from the group in force
  // alone.
  TakeOutOfClosedGroup(call, piece);
  Require(!IsWorn(call, piece), "Take the piece off first.");
  // The chips return to the bag before the row that lists them is removed.
  for (const auto& [slot, chip] : owned.inlaid_gem) {
    Grant(call, chip, 1);
  }
  Grant(call, piece.DismantleItem + piece.DismantleResource);
  call.Remove(owned);
}

}  // namespace server
