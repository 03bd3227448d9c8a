// The squad of a dungeon run, its equipment and its skills.
#include "data/db/beast_dungeon.h"

#include "data/config/benefits.h"
#include "data/db/json_columns.h"

// Decodes the squad and attack columns of a dungeon run whenever its row changes, and answers
// queries about slots, equipment benefits and explore skills. The slot queries read the decoded
// squad, while the benefit and skill queries go through Benefits and ExploreSkills and cope with a
// null result.
void BeastDungeonDatabaseCell::OnPropertyChanged() {
  _squadDict = JsonColumn::OrEmpty<OrderedMap<int32_t, int64_t>>(squad);
  _attackDragons = JsonColumn::OrEmpty<std::vector<DungeonActorData>>(attack);
}

OrderedMap<int64_t, int32_t> BeastDungeonDatabaseCell::GetBeast2SlotMap() const {
  OrderedMap<int64_t, int32_t> slots;
  // Inverts the squad; a beast found in two slots keeps the one visited last.
  for (const auto& [slot, beast] : _squadDict) slots[beast] = slot;
  return slots;
}

int64_t BeastDungeonDatabaseCell::GetFirstValidBeast() const {
  // The lowest slot wins, and slots holding 0 are skipped: with 0 in slot 1 and 81 in slot 2 the
  // result is 81.
  for (int32_t slot = 1; slot <= 3; ++slot)
    if (_squadDict.Get(slot) > 0) return _squadDict.Get(slot);
  return 0;
}

double BeastDungeonDatabaseCell::EquipmentValue(const char* benefitId) const {
  const auto benefits = Benefits();
  const BenefitsConfigCell* row = ConfigRefer::BenefitsConfig().Find(benefitId);
  // The benefits are keyed by internal id, so the text id has to be translated through the config
  // first.
  const auto* sources = benefits && row ? benefits->Find(row->InternalId) : nullptr;
  return sources ? sources->Get("equipment") : 0;
}

std::vector<ExploreSkillInfo> BeastDungeonDatabaseCell::ExploreSkillInfos() const {
  std::vector<ExploreSkillInfo> infos;
  if (const auto beasts = ExploreSkills()) {
    for (const auto& [beast, skills] : *beasts) {
      if (!skills) continue;
      for (const auto& [skill, info] : *skills) infos.emplace_back(info).skill_id = skill;
    }
  }
  // Oldest first; skills with equal timestamps keep the order of the maps.
  std::ranges::stable_sort(infos, {}, &ExploreSkillInfo::timestamp);
  return infos;
}

OrderedMap<int32_t, ExploreSkillInfo> BeastDungeonDatabaseCell::GetBeastDungeonSkills(int32_t beastId) const {
  const auto beasts = ExploreSkills();
  const auto skills = beasts ? beasts->Get(beastId) : nullptr;
  return skills ? *skills : OrderedMap<int32_t, ExploreSkillInfo>();
}

int32_t BeastDungeonDatabaseCell::GetSkillCharge(int32_t beastId, int32_t skillId) const {
  return GetBeastDungeonSkills(beastId).Get(skillId).charge;
}
