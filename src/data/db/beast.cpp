// What beasts wear, do and could become.
#include "data/db/beast.h"

#include "data/config/beast_equipment.h"
#include "data/config/beast_rank.h"
#include "data/config/beast_skill.h"
#include "data/db/beast_altar.h"
#include "data/db/json_columns.h"
#include "data/db/package.h"

// Answers what a beast wears and knows, whether it can forge or rise in rank, and what state it is
// in. OnPropertyChanged decodes the JSON columns into members that the equipment, skill and
// benefit queries read, so these reflect the last change notification. The forge and rank checks
// hold the worn pieces against the config of the beast's current rank, while the state queries
// fold plain columns into bit flags.
void BeastDatabaseCell::OnPropertyChanged() {
  _allSkills = JsonColumn::OrEmpty<std::vector<int32_t>>(skill);
  _allEquipments = JsonColumn::Numbered<int32_t, int32_t>(equipment);
  _benefitDict = BenefitUtils::UdpateBenefits(benefits);
}

std::vector<int32_t> BeastDatabaseCell::GetAllEquipment() const {
  std::vector<int32_t> pieces;
  for (const auto& [slot, piece] : _allEquipments) pieces.push_back(piece);
  return pieces;
}

BeastSkillMainConfigCell* BeastDatabaseCell::GetSkillByType(int32_t skillTypeInternalId) const {
  for (const int32_t id : _allSkills) {
    BeastSkillMainConfigCell* row = ConfigRefer::BeastSkillMainConfig().Find(id);
    // Ids without a config row are passed over, and the first match in the column's order wins.
    if (row && row->SkillType == skillTypeInternalId) return row;
  }
  return nullptr;
}

bool BeastDatabaseCell::CanAnyForge() const {
  const auto* now =
      ConfigRefer::BeastRankConfig().GetByInternalIdAndRank(static_cast<int32_t>(i_beast), rank);
  if (!now) return false;
  // Slots count from 1, so the last one equals the equipment count.
  for (int32_t slot = 1; slot <= now->GetEquipmentCount(); ++slot) {
    if (GetEquipment(slot) != 0) continue;
    const BeastEquipmentConfigCell* piece = ConfigRefer::BeastEquipmentConfig().Find(now->GetEquipment(slot));
    // One empty slot is enough, if its piece for this rank is either already in the package or can
    // be forged.
    if (piece && (DBRefer::PackageDatabase().GetUserItemCount(piece->ItemId) > 0 || piece->CanForge()))
      return true;
  }
  return false;
}

bool BeastDatabaseCell::CanUpgradeRank() const {
  const BeastRankConfig& ranks = ConfigRefer::BeastRankConfig();
  const auto* now = ranks.GetByInternalIdAndRank(static_cast<int32_t>(i_beast), rank);
  const auto* next = ranks.GetByInternalIdAndRank(static_cast<int32_t>(i_beast), rank + 1);
  const auto altar = DBRefer::BeastAltarDatabase().FindCell(uid);
  // The altar's level must meet the next rank's requirement, while the slots checked below are
  // those of the current rank. At the highest rank there is no next row, so the answer is false.
  if (!now || !next || !altar || altar->beast_level < next->LevelReq) return false;
  for (int32_t slot = 1; slot <= now->GetEquipmentCount(); ++slot)
    if (GetEquipment(slot) == 0) return false;
  return true;
}

int32_t BeastDatabaseCell::GetAllStateRet() const {
  int32_t flags = 0;
  const auto set = [&flags](bool holds, BeastStateEnum flag) {
    flags |= holds ? static_cast<int32_t>(flag) : 0;
  };
  set(is_defend > 0, BeastStateEnum::Beast_In_Defend);
  set(is_healing > 0, BeastStateEnum::Beast_In_Healing);
  set(stamina < 1, BeastStateEnum::Beast_In_Hitted);
  set(march_id != 0, BeastStateEnum::Beast_In_March);
  // Ready is reported only when none of the flags above is set; the others can occur together.
  return flags != 0 ? flags : static_cast<int32_t>(BeastStateEnum::Beast_In_Ready);
}

int32_t BeastDatabaseCell::GetStateOrderValue(const std::vector<BeastStateEnum>& stateOrder) const {
  const int32_t flags = GetAllStateRet();
  uint32_t value = 1;
  // Later places weigh more, and the base is 1: if the first and third states of the order hold,
  // the value is 1 + 1 + 4 = 6.
  for (size_t place = 0; place < stateOrder.size(); ++place)
    if (flags & static_cast<int32_t>(stateOrder[place])) value += 1u << (place % 32);
  return static_cast<int32_t>(value);
}

double BeastDatabaseCell::GetValueByExclude(int32_t i_benefit, const BenefitExcludes& excludes) const {
  return BenefitUtils::GetValueByExclude(_benefitDict, i_benefit, excludes);
}

BeastDatabase::RowList BeastDatabase::GetAllBeastsByUid(int64_t uid) const {
  return All([uid](const BeastDatabaseCell& beast) { return beast.uid == uid && beast.is_unlock == 1; });
}

BeastDatabase::RowList BeastDatabase::GetAvailableBeastsByUid(int64_t uid) const {
  return All([uid](const BeastDatabaseCell& beast) {
    return beast.uid == uid && beast.is_unlock == 1 && beast.is_healing == 0 && beast.march_id == 0 &&
           beast.stamina > 0;
  });
}
