// The lord's gems, talents and collections.
#include "data/db/lord.h"

#include "base/parse_number.h"
#include "data/config/equipment.h"
#include "data/config/lord_gem.h"
#include "data/db/json_columns.h"

// The gem getters read this decoded map and not the column, so it has to be rebuilt whenever
// inlaid_gem changes.
void UserEquipmentDatabaseCell::OnPropertyChanged() {
  inlaid_gem_map = JsonColumn::OrEmpty<OrderedMap<std::string, int32_t>>(inlaid_gem);
}

EquipmentGroupConfigCell* UserEquipmentDatabaseCell::EquipmentGroupConfig() const {
  return ConfigRefer::EquipmentGroupConfig().Find(i_equipment_group);
}

std::vector<int32_t> UserEquipmentDatabaseCell::GetAllGems() const {
  std::vector<int32_t> gems;
  for (const auto& [slot, gem] : inlaid_gem_map) gems.push_back(gem);
  return gems;
}

// The index counts from 0 but the map's keys are texts that count from 1: index 0 looks up "1". A
// slot without an entry gives -1.
int32_t UserEquipmentDatabaseCell::GetGemIdBySlot(int32_t index) const {
  return inlaid_gem_map.Get(std::to_string(index + 1), -1);
}

// The map holds item ids, so the gem's config id is first translated through its table row. The
// result is the slot's key as a number, counted from 1, unlike the index of GetGemIdBySlot. With
// the same gem in several slots the last one wins; -1 means an unknown gem or one not inlaid.
int32_t UserEquipmentDatabaseCell::GetSlotByGemId(int32_t i_gem) const {
  const LordGemMainConfigCell* gem = ConfigRefer::LordGemMainConfig().Find(i_gem);
  int32_t found = -1;
  if (gem)
    for (const auto& [slot, item] : inlaid_gem_map)
      if (item == gem->GetItemID()) found = ParseInt(slot);
  return found;
}

// Benefits are appended gem by gem and not merged, so equal ones appear repeatedly.
std::vector<Benefit> UserEquipmentDatabaseCell::GetAllGemBenefits() const {
  std::vector<Benefit> benefits;
  for (const LordGemMainConfigCell* gem : GetAllGemConfigs())
    benefits.insert(benefits.end(), gem->Benefits.begin(), gem->Benefits.end());
  return benefits;
}

// Compares as text, and a column that is no array means that nothing is learned.
bool UserTalentDatabaseCell::IsLearn(int32_t groupId) const {
  const std::string group = std::to_string(groupId);
  return group_id.IsArray() &&
         std::ranges::any_of(group_id.Items(), [&](const Json& page) { return page.AsText() == group; });
}

std::shared_ptr<UserTalentDatabaseCell> UserTalentDatabase::GetCellByConfigId(int32_t talentMainId) const {
  return First([=](const UserTalentDatabaseCell& talent) { return talent.i_talent == talentMainId; });
}

void UserCollectDatabaseCell::OnPropertyChanged() {
  cStatus = JsonColumn::OrEmpty<OrderedMap<std::string, int32_t>>(collect_status);
  cCombine = JsonColumn::OrEmpty<OrderedMap<int32_t, int32_t>>(collect_combine);
  for (const Json::Member& member : collect_donate.Members())
    CollectDonate[std::string(member.Key())] =
        JsonColumn::OrEmpty<OrderedMap<int32_t, int32_t>>(member.value);
}
