// What the worn pieces, their chips and their suits give.
#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/config/lord_gem.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/gems/equipment_gem_data.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/player/player_module.h"

namespace {

// Sums by benefit id, so the same benefit from several sources ends in one entry: values of 5 and
// 3 under one id give 8.
void AddTo(EquipmentModule::BenefitSums& sums, const std::vector<Benefit>& benefits) {
  for (const Benefit& benefit : benefits) {
    sums[benefit.benefit_id] += benefit.benefit_value;
  }
}

/// The server sends no value for a lord who wears nothing.
bool IsAnythingWorn() {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  // A missing lord counts as wearing nothing too. The three sums below rely on this check to tell
  // "nothing worn", which is nullopt, from "worn, but without benefits", which is an empty sum.
  return lord && lord->equipment.IsObject();
}

}  // namespace

// Worn ids without a config row are left out, so callers may use the pointers without a null
// check. Without a lord the list is empty.
std::vector<const EquipmentMainConfigCell*> EquipmentModule::WornPieces() const {
  std::vector<const Piece*> pieces;
  if (const auto& lord = ModuleRefer::PlayerModule().UserInfo()) {
    for (const auto& [position, worn] : lord->EquipmentMap()) {
      if (const Piece* piece = ConfigRefer::EquipmentMainConfig().Find(worn)) {
        pieces.push_back(piece);
      }
    }
  }
  return pieces;
}

std::optional<EquipmentModule::BenefitSums> EquipmentModule::GetUserGainByEquipment() const {
  if (!IsAnythingWorn()) {
    return std::nullopt;
  }
  BenefitSums sums;
  for (const Piece* piece : WornPieces()) {
    AddTo(sums, piece->Benefit);
  }
  return sums;
}

std::optional<EquipmentModule::BenefitSums> EquipmentModule::GetUserGemBenefitByEquipment() const {
  if (!IsAnythingWorn()) {
    return std::nullopt;
  }
  BenefitSums sums;
  // Both filters are switched off, so the chips in all worn pieces count. A chip that sits in two
  // slots is listed twice and is added twice.
  for (const LordGemMainConfigCell* chip : GetAllEquipGem(AnyType, AllPieces)) {
    AddTo(sums, chip->Benefits);
  }
  return sums;
}

std::optional<EquipmentModule::BenefitSums> EquipmentModule::GetUserSuitBenefitByEquipment() const {
  if (!IsAnythingWorn()) {
    return std::nullopt;
  }
  BenefitSums sums;
  // The lord is dereferenced without a check, because IsAnythingWorn has already returned for a
  // missing one. Keep that test ahead of this loop.
  for (const auto& [suit, count] : ModuleRefer::PlayerModule().UserInfo()->SuitMap()) {
    const auto* row = ConfigRefer::EquipmentSuitGroupConfig().Find(suit);
    // A suit without a config row, or one that has no benefits at this count of pieces, adds
    // nothing to the sums.
    if (const auto* benefits = row ? row->GetBenefitsByCount(count) : nullptr) {
      AddTo(sums, *benefits);
    }
  }
  return sums;
}

// Two slots of a piece may hold equal chips, so the slots are walked and not the chips.
std::vector<EquipmentGemData> EquipmentModule::GetAllEquipedStone() const {
  std::vector<EquipmentGemData> chips;
  for (const Piece* piece : WornPieces()) {
    const OwnedLine owned = FindOwned(piece->EquipmentGroup);
    // Slots count from 1 in the result but from 0 in GetGemIdBySlot: with three entries in
    // GemType, slots 1 to 3 read indexes 0 to 2. A line that is not owned fails the condition at
    // once and gives no chips.
    for (int32_t slot = 1; owned && slot <= std::ssize(piece->GemType); ++slot) {
      const int32_t item = owned->GetGemIdBySlot(slot - 1);
      // An item that is no known chip is skipped, so the result holds only filled slots and the
      // slot numbers in it may have gaps.
      if (ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(item)) {
        chips.push_back({item, piece->InternalId, slot, 1, true});
      }
    }
  }
  return chips;
}

std::vector<LordGemMainConfigCell*> EquipmentModule::GetAllEquipGem(int32_t type, int32_t i_equipment) const {
  std::vector<LordGemMainConfigCell*> chips;
  for (const Piece* piece : WornPieces()) {
    const OwnedLine owned = FindOwned(piece->EquipmentGroup);
    // AllPieces lets each worn piece through, and AnyType below does the same for chip types. With
    // a given piece, the others are skipped before their chips are read.
    if (!owned || (i_equipment != AllPieces && piece->InternalId != i_equipment)) {
      continue;
    }
    for (LordGemMainConfigCell* chip : owned->GetAllGemConfigs()) {
      if (type == AnyType || chip->Type == type) {
        chips.push_back(chip);
      }
    }
  }
  return chips;
}

bool EquipmentModule::GetGemIsEquiped(int32_t i_gem) const {
  // Compares the chip's config id, not the item id that GetAllEquipedStone reports; the two must
  // not be mixed.
  return std::ranges::any_of(GetAllEquipGem(AnyType, AllPieces),
                             [=](const LordGemMainConfigCell* chip) { return chip->InternalId == i_gem; });
}
