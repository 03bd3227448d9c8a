// Derives everything from the level that was started last in each group.
#include "game/features/economy/research/research_module.h"

#include <algorithm>

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/research.h"
#include "data/db/city_tile.h"
#include "data/db/research.h"
#include "data/db/user_job.h"
#include "data/topology_data.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/city_events.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/research/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/player/player_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/message_boxes.h"
#include "net/requests/research.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"

// Works out what is learned, running and next in research by joining two sources: the config,
// which lists the levels of each group, and the group's database row, which names the level
// started last and its job. The level queries find that level's place in the list and move one
// step depending on whether the job still runs. Progress is not stored here, apart from a cache of
// passed levels that speeds up recommendations. Orders leave as requests, and changed rows come
// back through OnDataChanged, which turns them into events. OnRegister must run before the
// queries, because it creates the tree data they read.
REGISTER_MODULE(ResearchModule, Wake::BeforeFirstData);

namespace {

// Config name of the building type; s2i turns it into the id by which the building's tile is
// looked up.
constexpr const char* Building = "university";

// Callers take a null row to mean that no level of the group has been started yet.
std::shared_ptr<ResearchDatabaseCell> RowOf(int32_t group) {
  return DBRefer::ResearchDatabase().GetResearchDBCell(group);
}

// While a job is attached, the level named by the row is still being researched; with job_id at 0
// or below, that same level counts as learned.
bool IsRunning(const ResearchDatabaseCell& row) {
  return row.job_id > 0;
}

const ResearchMainConfigCell* FindResearch(int32_t id) {
  return ConfigRefer::ResearchMainConfig().Find(id);
}

/// Where the level that was started last stands in its group's list; -1 when it isn't there.
int32_t PlaceOf(const std::vector<int32_t>& levels, const ResearchDatabaseCell& row) {
  // The -1 fits callers that add one: when the id is not in the list and no job runs, -1 + 1 = 0
  // leads to the first level.
  const auto found = std::ranges::find(levels, static_cast<int32_t>(row.i_research));
  return found == levels.end() ? -1 : static_cast<int32_t>(found - levels.begin());
}

// Accepts places beyond both ends, so callers can step back or forward unchecked. In a list of 5,
// places -1 and 5 both give 0, the id that stands for no research.
int32_t At(const std::vector<int32_t>& levels, int32_t place) {
  return place >= 0 && place < static_cast<int32_t>(levels.size()) ? levels[static_cast<size_t>(place)] : 0;
}

double ValueAt(const std::vector<int32_t>& levels, int32_t place) {
  const auto* research = FindResearch(At(levels, place));
  return research ? research->Benefits.benefit_value : 0;
}

}  // namespace

void ResearchModule::OnRegister() {
  // Comes first because GetAllResarchIds reads this tree data, and most level queries go through
  // GetAllResarchIds.
  ConfigRefer::ResearchMainConfig().CreateTreeData();
  auto& rows = DBRefer::ResearchDatabase();
  // Added, modified and deleted rows share one handler, since listeners are only told which group
  // changed and read its state again.
  for (auto* change : {&rows.OnAdd, &rows.OnModify, &rows.OnDelete}) {
    Listen().On(*change, &ResearchModule::OnDataChanged);
  }
  Listen().Answer<ResearchStartParameter>(&ResearchModule::OnStarted);
  Listen().Event<JobDeleteEvent>(&ResearchModule::OnJobEnded);
}

const std::vector<int32_t>& ResearchModule::GetAllResarchIds(int32_t researchGroupId) const {
  // An unknown group gets this shared empty list; being static, it outlives the call, so the
  // returned reference stays valid. Callers rely on level order: front() is the first level and
  // back() the last.
  static const std::vector<int32_t> None;
  TopologyTreeData* tree = ConfigRefer::ResearchMainConfig().GetTreeDataByGroupId(researchGroupId);
  return tree ? tree->GetChildren(researchGroupId) : None;
}

int32_t ResearchModule::GroupMaxLevel(int32_t groupId) const {
  return static_cast<int32_t>(GetAllResarchIds(groupId).size());
}

// Counts learned levels only: with level 3 started last, the result is 2 while its job runs and 3
// afterwards. It uses the config's Level, whereas GroupMaxLevel counts list entries, so IsMaxLevel
// needs levels numbered from 1 without gaps.
int32_t ResearchModule::GroupCurrentLevel(int32_t groupId) const {
  const auto row = RowOf(groupId);
  const auto* started = row ? FindResearch(static_cast<int32_t>(row->i_research)) : nullptr;
  return started ? started->Level - (IsRunning(*row) ? 1 : 0) : 0;
}

// With level 3 (place 2) started last, a running job keeps place 2, and a finished one moves on to
// place 3, which is level 4. After the last level the place lies past the end, and At gives 0.
int32_t ResearchModule::GetNextResearchId(int32_t i_group) const {
  const auto& levels = GetAllResarchIds(i_group);
  const auto row = RowOf(i_group);
  return At(levels, row ? PlaceOf(levels, *row) + (IsRunning(*row) ? 0 : 1) : 0);
}

int32_t ResearchModule::GetCurrentResearchId(int32_t i_group) const {
  const auto& levels = GetAllResarchIds(i_group);
  const auto row = RowOf(i_group);
  // Steps back one place while a job runs; if that job is for the first level, the place becomes
  // -1 and the result 0.
  return row ? At(levels, PlaceOf(levels, *row) - (IsRunning(*row) ? 1 : 0)) : 0;
}

bool ResearchModule::IsLearn(int32_t i_research) const {
  const auto* research = FindResearch(i_research);
  return research != nullptr && GroupCurrentLevel(research->Group) >= research->Level;
}

// A group without levels is not "all learned" here, although IsMaxLevel is true for it, as 0
// equals 0.
bool ResearchModule::IsGroupAllLearned(int32_t groupId) const {
  const auto& levels = GetAllResarchIds(groupId);
  return !levels.empty() && std::ranges::all_of(levels, [this](int32_t id) { return IsLearn(id); });
}

// Config of the level that runs or can be started next, null when none is left. Time, cost and
// missing resources are read from it, so during a job they describe the running level.
const ResearchMainConfigCell* ResearchModule::GetRequireData(int32_t groupId) const {
  return FindResearch(GetNextResearchId(groupId));
}

std::string ResearchModule::GetResearchNameByMainId(int32_t mainId) const {
  const auto* research = FindResearch(mainId);
  const auto* group = research ? research->Group2Cell() : nullptr;
  return group ? group->LocName() : "";
}

std::string ResearchModule::GetTierDesc(int32_t groupId) const {
  const auto* group = ConfigRefer::ResearchGroupConfig().Find(groupId);
  return group ? Utils::GetRomaNumeralsBelowTen(group->Mark) : "";
}

// With the third of five levels running, this gives "2/5".
std::string ResearchModule::GetLevelDesc(int32_t groupId) const {
  return Format("{0}/{1}", GroupCurrentLevel(groupId), GroupMaxLevel(groupId));
}

// The last level's benefit id is taken for the whole group, so all levels of a group should share
// one benefit.
int32_t ResearchModule::GetBenefitId(int32_t groupId) const {
  const auto& levels = GetAllResarchIds(groupId);
  const auto* last = levels.empty() ? nullptr : FindResearch(levels.back());
  return last ? last->Benefits.benefit_id : 0;
}

// This is the value of the highest learned level alone; values of lower levels are not added up.
double ResearchModule::GetBenefitValue(int32_t groupId) const {
  const auto& levels = GetAllResarchIds(groupId);
  const auto row = RowOf(groupId);
  return row ? ValueAt(levels, PlaceOf(levels, *row) - (IsRunning(*row) ? 1 : 0)) : 0;
}

double ResearchModule::GetNextBenefitValue(int32_t groupId) const {
  const auto* next = GetRequireData(groupId);
  return next ? next->Benefits.benefit_value : 0;
}

// The configured duration passes through the benefit formula first; the cast then drops any
// fraction.
int64_t ResearchModule::GetResearchTime(int32_t groupId) const {
  const auto* next = GetRequireData(groupId);
  return next ? static_cast<int64_t>(
                    ModuleRefer::BenefitModule().GetValue("calc_research_time_cost", next->Duration))
              : 0;
}

Amounts ResearchModule::GetLackResources(int32_t groupId) const {
  const auto* next = GetRequireData(groupId);
  return next ? ModuleRefer::ResourceModule().GetLackResources(next->FixedResourceCost()) : Amounts();
}

// Without hadTime only the missing resources are priced. When no level is left, both parts are
// worked out from zero time and an empty amount.
int64_t ResearchModule::GetResearchCost(int32_t groupId, bool hadTime) const {
  const int64_t time = hadTime ? FormulaHelper::Time2Diamond(static_cast<float>(GetResearchTime(groupId)),
                                                             TimeCategory::Research)
                               : 0;
  return time + FormulaHelper::Resources2Diamond(GetLackResources(groupId));
}

// Every listed building must be reached, and an empty list counts as reached. An id whose building
// or building type has no config is logged and counts as not reached.
bool ResearchModule::IsBuildingsReached(const ResearchMainConfigCell& research) const {
  return std::ranges::all_of(research.BuildingReq, [](int32_t id) {
    const auto* building = ConfigRefer::BuildingsConfig().Find(id);
    if (building == nullptr || building->Type2Cell() == nullptr) {
      NLogger::Error(building ? "GetBuildingTypeConfigCell {0} null" : "GetBuildingConfigCell {0} null",
                     building ? building->Type : id);
      return false;
    }
    return ModuleRefer::BuildingsModule().AnyBuildingsReachedLevel(building->Type, building->Level);
  });
}

// Checks buildings and earlier research only. Missing resources or another running job don't
// matter here, so a caller has to test those itself.
bool ResearchModule::GroupCanResearch(int32_t groupId) const {
  const auto* next = GetRequireData(groupId);
  return next != nullptr && IsBuildingsReached(*next) &&
         std::ranges::all_of(next->ResearchReq,
                             [this](int32_t id) { return FindResearch(id) == nullptr || IsLearn(id); });
}

// Looks at the first level alone, and a group that has a row is never locked. With parentId 0 all
// required research counts, otherwise only that of the given parent, while buildings count in both
// cases. If the first level needs groups 10 and 20 and only 10 is learned, the way from 10 is
// open, but the way from 20 and the group itself are locked.
bool ResearchModule::IsLock(int32_t parentId, int32_t groupId) const {
  const auto& levels = GetAllResarchIds(groupId);
  const auto* first = levels.empty() || RowOf(groupId) ? nullptr : FindResearch(levels.front());
  if (first == nullptr) {
    return false;
  }
  return !IsBuildingsReached(*first) || std::ranges::any_of(first->ResearchReq, [&](int32_t id) {
    const auto* needed = FindResearch(id);
    return needed == nullptr || ((parentId == 0 || needed->Group == parentId) && !IsLearn(id));
  });
}

bool ResearchModule::IsThrough(int32_t parentId, int32_t groupId) const {
  return !IsLock(parentId, groupId) && GroupCurrentLevel(parentId) > 0 && GroupCurrentLevel(groupId) > 0;
}

std::shared_ptr<IJob> ResearchModule::GetJob() const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  return DBRefer::UserJobDatabase().First([uid](const UserJobDatabaseCell& row) {
    return row.uid == uid && row.event_type == UserJobConstant::RESEARCH;
  });
}

// A job whose time is up but whose row is still there no longer counts here, though
// GetResearchingGroupId goes on naming its group.
bool ResearchModule::IsResearching() const {
  const auto job = GetJob();
  return job && job->LeftTime() > 0;
}

int32_t ResearchModule::GetResearchingGroupId() const {
  const auto trace = ResearchTraceData::GetData(GetJob());
  const auto* research = trace ? FindResearch(trace->i_research) : nullptr;
  return research ? research->Group : 0;
}

bool ResearchModule::IsTreeResearching(int32_t treeId) const {
  const auto* group = ConfigRefer::ResearchGroupConfig().Find(GetResearchingGroupId());
  const auto* tree = group ? group->Tree2Cell() : nullptr;
  // Trees are identified by Position, not by config id; GetCategoryData and the events raised here
  // use the same number.
  return tree != nullptr && tree->Position == treeId;
}

bool ResearchModule::IsUniversityUpgraded() const {
  const auto building =
      DBRefer::CityTileDatabase().GetByBuildingType(ConfigRefer::BuildingTypeConfig().s2i(Building));
  return building && building->job_id > 0;
}

// Both job fields must be free, so an upgrade blocks the queue as well as a task. Without the
// building the queue is not idle either.
bool ResearchModule::IsResearchQueueIdle() const {
  const auto building =
      DBRefer::CityTileDatabase().GetByBuildingType(ConfigRefer::BuildingTypeConfig().s2i(Building));
  return building && building->job_id <= 0 && building->task_job_id <= 0;
}

int ResearchModule::Suggest(const std::vector<ResearchMainConfigCell*>& researches, size_t most,
                            std::map<int32_t, bool>& isGroupOpen,
                            std::vector<ResearchMainConfigCell*>& found) {
  int looked = 0;
  for (ResearchMainConfigCell* research : researches) {
    // The limit applies to the whole of found, including what an earlier call has added.
    if (found.size() >= most) {
      break;
    }
    ++looked;
    // Each group is checked once per round of recommendations, as its levels come up again and
    // again in the lists.
    const auto [group, isNew] = isGroupOpen.try_emplace(research->Group);
    if (isNew) {
      group->second = GroupCanResearch(research->Group);
    }
    // The entry is created as false on first sight. It is a reference into the member map, so
    // setting it below is remembered for later calls.
    bool& isDone = _researchDoneCache[research->InternalId];
    if (!group->second || isDone) {
      continue;
    }
    const auto* next = GetRequireData(research->Group);
    // If level 4 is next, levels 1 to 3 are marked as done, level 4 is added and level 5 is passed
    // over unmarked, since its turn may still come.
    isDone = next == nullptr || research->Level < next->Level;
    // Compares addresses, so the sorted lists must hold the very cells that Find returns.
    if (next == research) {
      found.push_back(research);
    }
  }
  return looked;
}

std::vector<ResearchCategoryData> ResearchModule::GetCategoryData() const {
  std::vector<ResearchCategoryData> trees;
  for (const auto* tree : ConfigRefer::ResearchTreeConfig().All([](const auto&) { return true; })) {
    trees.push_back({tree->LocName(), tree->LocDesc(), tree->Image, tree->Position});
  }
  return trees;
}

std::vector<ResearchMainConfigCell*> ResearchModule::GetRecommendResearches() {
  std::vector<ResearchMainConfigCell*> found;
  std::map<int32_t, bool> isGroupOpen;
  const auto& researches = ConfigRefer::ResearchMainConfig();
  // At most one battle research goes in first; the second call then fills up to SUGGEST_MAX in
  // total. With no battle research open, both places can go to others.
  int looked = Suggest(researches.SortedBattleDataArray(), 1, isGroupOpen, found);
  looked += Suggest(researches.SortedOtherDataArray(), SUGGEST_MAX, isGroupOpen, found);
  NLogger::Log("[Debug] Loop {0} times to get suggest researches.", looked);
  return found;
}

void ResearchModule::OpenGroup(int32_t groupId) const {
  if (GetResearchingGroupId() == groupId || IsMaxLevel(groupId)) {
    Open<ResearchingMediator>({.GroupId = groupId});
  } else {
    Open<ResearchDetailMediator>({.GroupId = groupId});
  }
}

bool ResearchModule::RequestResearchStart(int32_t researchGroupId, Lockable lockable, bool instant,
                                          int64_t diamond) {
  const auto& levels = GetAllResarchIds(researchGroupId);
  const auto row = RowOf(researchGroupId);
  const int32_t research = At(levels, row ? PlaceOf(levels, *row) + 1 : 0);
  if (research == 0) {
    NLogger::Error(" can not find research id");
    return false;
  }
  // True only says that the request was sent; whether the order succeeded is known in OnStarted.
  return SendRequest(ResearchStartParameter(research, instant, diamond), lockable).Result() ==
         ServiceResult::Sent;
}

// The level is remembered when the question opens and compared again on yes. The group alone would
// not be enough: if level 2 ends meanwhile and level 3 of the same group starts, the answer must
// not cancel level 3.
void ResearchModule::CancelResearch(int32_t researchGroupId, Lockable lockable) {
  const auto* group = ConfigRefer::ResearchGroupConfig().Find(researchGroupId);
  Ask("id_uppercase_cancel", "cancel_research_confirm", "0", 0, "1", group ? group->LocName() : "")
      .Risky()
      .OnYes(this, [this, researchGroupId, lockable, level = GetNextResearchId(researchGroupId)] {
        // It may have been finished while the player was asked.
        if (GetResearchingGroupId() == researchGroupId && GetNextResearchId(researchGroupId) == level) {
          RequestResearchCancel(researchGroupId, lockable);
        }
      });
}

// Call this only while the group's job runs, because only then is the "next" research the running
// one; otherwise the id of a level not yet started would be sent.
void ResearchModule::RequestResearchCancel(int32_t researchGroupId, Lockable lockable) {
  SendRequest(ResearchCancelParameter(GetNextResearchId(researchGroupId)), lockable);
}

void ResearchModule::SpeedUp(Lockable lockable) {
  const auto job = GetJob();
  if (!job) {
    return;
  }
  // Only the job's id is kept for the answer; the price is looked up anew when the player agrees.
  AskToFinishJob(job->JobId(), [id = job->JobId(), lockable] {
    ModuleRefer::BuildingsModule().SendSpeedUpByDiamond(id, ModuleRefer::JobModule().GetJobSpeedupDiamond(id),
                                                        lockable);
  });
}

void ResearchModule::LoadResearchData() {
  SendRequest(ResearchGetResearchParameter());
  RaiseEvent(ResearchEvent(ResearchEvent::RESEARCH_DATA_READY));
}

void ResearchModule::OnDataChanged(const std::shared_ptr<ResearchDatabaseCell>& row) {
  ResearchEvent event(ResearchEvent::RESEARCH_CHANGED);
  event.ResearchGroupId = static_cast<int32_t>(row->i_research_group);
  event.ResearchId = row->i_research;
  const auto* group = ConfigRefer::ResearchGroupConfig().Find(event.ResearchGroupId);
  const auto* tree = group ? group->Tree2Cell() : nullptr;
  event.TreeId = tree ? tree->Position : 0;
  RaiseEvent(event);
}

/// A cancelled level is no longer the group's.
void ResearchModule::OnJobEnded(const JobDeleteEvent& event) {
  const auto trace = ResearchTraceData::GetData(event.Job);
  // Jobs of other kinds yield no research here and are ignored.
  const auto* research = trace ? FindResearch(trace->i_research) : nullptr;
  if (research == nullptr) {
    return;
  }
  Listen().After(0, [research] {  // once the group's row has come, too
    // The sound is for completion only: the row must still name this research and have no job.
    // After a cancel it names another level or is gone.
    const auto row = RowOf(research->Group);
    if (row && row->i_research == research->InternalId && !IsRunning(*row)) {
      SoundManager::Instance().Create(PrefabPathConstant::SFX_BUILDING_COMPLETE, nullptr);
    }
  });
}

void ResearchModule::OnStarted(bool result, const BaseServiceResponse& response) {
  const auto order = response.ParamAs<ResearchStartParameter>();
  // An instant order plays the completion sound on its answer rather than at the end of a job.
  if (result && order && order->instant) {
    SoundManager::Instance().Create(PrefabPathConstant::SFX_BUILDING_COMPLETE, nullptr);
  }
  const auto building =
      DBRefer::CityTileDatabase().GetByBuildingType(ConfigRefer::BuildingTypeConfig().s2i(Building));
  // Raised for failed orders as well, and building may be null if there is no such tile.
  RaiseEvent(CityTileModifyEvent(building));
}
