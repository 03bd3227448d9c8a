// What the talent module reads from the tables and the player's rows: trees, levels, locks, texts and
// benefits.
#include <algorithm>

#include "data/config/lord.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"

namespace {

// Answers questions about talent groups by joining the config tables, the topology trees built on
// them and the player's own rows. Many answers start from LevelsOf, the list of talent ids that
// make up a group, and ask IsTalentLearned about them, which looks only at the scheme in force.
// LevelsAhead cuts that list after the highest learned level, and the current row, the shown level
// and both benefit values follow from the cut. Locks work on the first level's requirements
// instead. The queries change nothing, so they can be called in any order.
constexpr int32_t SecondsPerHour = 3600;

const LordTalentGroupConfigCell* GroupRow(int32_t groupId) {
  return ConfigRefer::LordTalentGroupConfig().Find(groupId);
}

// Takes 64 bits because the player's rows hand over i_talent as it is, while the table is keyed by
// 32: an id must fit the smaller type.
const LordTalentMainConfigCell* TalentRow(int64_t talentId) {
  return ConfigRefer::LordTalentMainConfig().Find(static_cast<int32_t>(talentId));
}

std::vector<int32_t> IdsOf(const std::vector<TopologyNodeData*>& nodes) {
  std::vector<int32_t> ids;
  std::ranges::transform(nodes, std::back_inserter(ids), &TopologyNodeData::Id);
  return ids;
}

double FirstBenefitOf(int64_t talentId) {
  const auto* talent = TalentRow(talentId);
  return talent && !talent->Benefits.empty() ? talent->Benefits.front().benefit_value : 0;
}

}  // namespace

// ---- Trees ----

TopologyTreeData* LordTalentModule::GetTreeData(int32_t treeId) const {
  return ConfigRefer::LordTalentMainConfig().GetTreeDataByPosition(treeId);
}

TopologyTreeData* LordTalentModule::GetTreeDataByGroupdId(int32_t groupId) const {
  return ConfigRefer::LordTalentMainConfig().GetTreeDataByGroupId(groupId);
}

// A group without a row still gets a tree, TREE_1, so callers have no "no tree" case to handle.
int32_t LordTalentModule::GetTreeId(int32_t groupId) const {
  const auto* group = GroupRow(groupId);
  return group ? group->Tree : UserTalentDatabaseCell::Tree::TREE_1;
}

int32_t LordTalentModule::GetRowIndex(int32_t groupId) const {
  const auto* group = GroupRow(groupId);
  return group ? group->Row : 0;
}

std::vector<int32_t> LordTalentModule::GetChildren(int32_t groupId) const {
  const TopologyTreeData* tree = GetTreeDataByGroupdId(groupId);
  const TopologyNodeData* node = tree ? tree->GetNode(groupId) : nullptr;
  return node ? IdsOf(node->Children()) : std::vector<int32_t>();
}

std::vector<int32_t> LordTalentModule::GetParents(int32_t groupId) const {
  const TopologyNodeData* node = ConfigRefer::LordTalentMainConfig().GetNode(groupId);
  return node ? IdsOf(node->Parents()) : std::vector<int32_t>();
}

// Looks one step up only, so a grandparent gives false. The child is sought in the tree of
// groupId; if that tree doesn't hold it, the answer is false too.
bool LordTalentModule::IsParent(int32_t childId, int32_t groupId) const {
  const TopologyTreeData* tree = GetTreeDataByGroupdId(groupId);
  const TopologyNodeData* child = tree ? tree->GetNode(childId) : nullptr;
  return child != nullptr && std::ranges::count(child->Parents(), groupId, &TopologyNodeData::Id) > 0;
}

// ---- Levels and points ----

std::span<const int32_t> LordTalentModule::LevelsOf(int32_t groupId) {
  // The span owns nothing, as the ids stay with the tree. Callers take the front as the lowest
  // level and the back as the highest, so the order of the ids matters.
  TopologyTreeData* tree = ConfigRefer::LordTalentMainConfig().GetTreeDataByGroupId(groupId);
  return tree ? tree->GetChildren(groupId) : std::span<const int32_t>();
}

const LordTalentMainConfigCell* LordTalentModule::FirstTalentOf(int32_t groupId) {
  const auto levels = LevelsOf(groupId);
  return levels.empty() ? nullptr : TalentRow(levels.front());
}

// Each test of a learned talent goes through this number. Without a player row it is 0.
int32_t LordTalentModule::SchemeInForce() const {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  return player ? player->current_talent_group_id : 0;
}

int32_t LordTalentModule::UnspentPoints() const {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  return player ? player->talent_points : 0;
}

bool LordTalentModule::IsTalentLearned(int32_t talentId) const {
  const auto row = DBRefer::UserTalentDatabase().GetCellByConfigId(talentId);
  // A row alone isn't enough: it must also be learned in the scheme in force, or the other
  // scheme's talents would count here.
  return row && row->IsLearn(SchemeInForce());
}

std::span<const int32_t> LordTalentModule::LevelsAhead(int32_t groupId) const {
  const auto levels = LevelsOf(groupId);
  // Searches from the top, so the highest learned level decides even if a lower one is not marked
  // as learned.
  const auto current = std::find_if(levels.rbegin(), levels.rend(),
                                    [this](int32_t talent) { return IsTalentLearned(talent); });
  // base() of a reverse iterator points one past the element found. With levels {11, 12, 13} and
  // 12 learned, the rest is {13}. If nothing is learned it is the whole list, and at the top level
  // it is empty.
  return {current.base(), levels.end()};
}

std::shared_ptr<UserTalentDatabaseCell> LordTalentModule::GetDataBaseCell(int32_t groupId) const {
  const auto levels = LevelsOf(groupId);
  // The levels that are not ahead have been reached: of {11, 12, 13} with {13} ahead, 3 - 1 = 2,
  // so levels[1] = 12 is the current one. Zero means nothing is learned or the group has no
  // levels, and then there is no index to read.
  const size_t reached = levels.size() - LevelsAhead(groupId).size();
  return reached > 0 ? DBRefer::UserTalentDatabase().GetCellByConfigId(levels[reached - 1]) : nullptr;
}

int32_t LordTalentModule::GetTalenLevel(int32_t groupId) const {
  const auto row = GetDataBaseCell(groupId);
  return row ? GetTalenLevelByTalentId(static_cast<int32_t>(row->i_talent)) : 0;
}

int32_t LordTalentModule::GetTalenLevelByTalentId(int32_t mainId) const {
  const auto* talent = TalentRow(mainId);
  return talent ? talent->Level : 0;
}

int32_t LordTalentModule::GetTalentGroupId(int32_t talentId) const {
  const auto* talent = TalentRow(talentId);
  return talent ? talent->GroupId : 0;
}

int32_t LordTalentModule::GetTalentPoint(int32_t treeId) const {
  int32_t points = 0;
  // The tree must exist. A node counts only if its group's row names this same tree; groups at
  // levels 3, 0 and 2 add up to 5 points.
  for (const auto& [groupId, node] : GetTreeData(treeId)->TotalNodes()) {
    points += GetTreeId(groupId) == treeId ? GetTalenLevel(groupId) : 0;
  }
  return points;
}

bool LordTalentModule::IsCanReset() const {
  const int32_t scheme = SchemeInForce();
  // One learned row is enough, and rows learned only in the other scheme don't count.
  return DBRefer::UserTalentDatabase().First([scheme](const auto& row) { return row.IsLearn(scheme); }) !=
         nullptr;
}

// ---- Locks ----

std::vector<int32_t> LordTalentModule::GetRequires(int32_t groupId) const {
  const auto* first = FirstTalentOf(groupId);
  return first ? first->ReqTalent : std::vector<int32_t>();
}

// Any one learned requirement opens the group: with ReqTalent {101, 205}, learning 205 is enough.
// An empty list means open from the start, while a group without a first talent stays locked.
bool LordTalentModule::IsLock(int32_t groupId) const {
  const auto* first = FirstTalentOf(groupId);
  const auto isLearned = [this](int32_t talent) { return IsTalentLearned(talent); };
  return first == nullptr || (!first->ReqTalent.empty() && std::ranges::none_of(first->ReqTalent, isLearned));
}

bool LordTalentModule::IsLock(int32_t groupId, int32_t parentGroupId) const {
  // A parent without levels has nothing to learn, so it can't hold the path shut.
  if (LevelsOf(parentGroupId).empty()) {
    return false;
  }
  const auto* first = FirstTalentOf(groupId);
  const auto opens = [&](int32_t talent) {
    // Only requirements from this parent's group count. If 101 and 205 belong to different parents
    // and only 205 is learned, the path from 101's group stays locked although the group itself is
    // open.
    return GetTalentGroupId(talent) == parentGroupId && IsTalentLearned(talent);
  };
  return first == nullptr || (!first->ReqTalent.empty() && std::ranges::none_of(first->ReqTalent, opens));
}

bool LordTalentModule::IsThrough(int32_t groupId, int32_t parentGroupId) const {
  // An open path is not enough: both of its ends must have a learned level.
  return !IsLock(groupId, parentGroupId) && IsLearn(groupId) && IsLearn(parentGroupId);
}

bool LordTalentModule::IsPassTalent(int32_t groupId) const {
  const auto* first = FirstTalentOf(groupId);
  return first == nullptr || first->Type == 0;
}

// ---- Texts and pictures ----

std::string LordTalentModule::GetTalentName(int32_t groupId) const {
  const auto* group = GroupRow(groupId);
  return group ? Utils::I18N(group->Name) : "";
}

std::string LordTalentModule::GetTalentImage(int32_t groupId) const {
  const auto* group = GroupRow(groupId);
  return group ? group->Image : "";
}

std::string LordTalentModule::GetTalentDesc(int32_t groupId) const {
  const auto* group = GroupRow(groupId);
  if (group == nullptr) {
    return "";
  }
  const auto* first = FirstTalentOf(groupId);
  // Whole hours only: 5400 seconds give 1, and anything under 3600 gives 0, which picks the
  // description without a number.
  const int32_t hours = first ? first->CdTime / SecondsPerHour : 0;
  return hours > 0 ? Utils::I18N(group->Description, "0", hours) : Utils::I18N(group->Description);
}

std::string LordTalentModule::GetTierDesc(int32_t groupId) const {
  const auto levels = LevelsOf(groupId);
  const auto* last = levels.empty() ? nullptr : TalentRow(levels.back());
  return Utils::GetRomaNumeralsBelowTen(last ? last->Tier : 0);
}

std::string LordTalentModule::GetLevelDesc(int32_t groupId) const {
  return std::to_string(GetTalenLevel(groupId)) + "/" + std::to_string(GetMaxLevel(groupId));
}

// ---- Benefits ----

int32_t LordTalentModule::GetBenefitId(int32_t groupId) const {
  // Read from the highest level and not from the player's rows, so the id is known before anything
  // is learned.
  const auto levels = LevelsOf(groupId);
  const auto* last = levels.empty() ? nullptr : TalentRow(levels.back());
  return last && !last->Benefits.empty() ? last->Benefits.back().benefit_id : 0;
}

double LordTalentModule::GetBenefitValue(int32_t groupId) const {
  const auto row = GetDataBaseCell(groupId);
  return row ? FirstBenefitOf(row->i_talent) : 0;
}

double LordTalentModule::GetNextBenefitValue(int32_t groupId) const {
  const auto ahead = LevelsAhead(groupId);
  // With nothing learned this is the first level's value. At the top level nothing lies ahead, and
  // the result is 0.
  return ahead.empty() ? 0 : FirstBenefitOf(ahead.front());
}
