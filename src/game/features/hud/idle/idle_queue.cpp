// What each queue tells, and where its button leads.
#include "game/features/hud/idle/idle_queue.h"

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/troops.h"
#include "data/db/bookmark.h"
#include "data/db/city_tile.h"
#include "data/db/march.h"
#include "data/db/quest.h"
#include "data/job.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/server_time.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/kingdom_war/parameters.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/construction/extra_builder_window.h"
#include "game/features/city/city_module.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/hud/idle/parameters.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/map_actions/intelligence/parameters.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "game/features/throne/wonders/wonder_attacks.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"

namespace {

using namespace IdleQueueConstant;
using Progress = IdleQueueState::Progress;
using Building = std::shared_ptr<CityTileDatabaseCell>;
using Button = Ref<engine::RectTransform>;

// Turns the player's builders, buildings, marches and timed offers into IdleQueueState values.
// Each queue has a function that reads the databases and modules anew at every call and returns a
// title, a status or progress, and a callback for the button. The callbacks often look things up
// again when they run, since the state may be older than the tap. IdleQueueGroup::All ties these
// functions to types, titles and icons. Time is the server's, in whole seconds, so that it can be
// compared with the times in the databases.
int64_t Now() {
  return ServerTime::Instance().ServerTimestampInSeconds();
}

// Used before going somewhere in the city or on the map, which open dialogs and popups would
// cover.
void CloseWindows() {
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
}

// The callback keeps the pointer, not a copy of the text, so the id has to outlive it. The string
// literals passed in this file do.
auto GuideTo(const char* gotoId) {
  return [gotoId](const Button&) { ModuleRefer::GuideModule().Execute(gotoId); };
}

auto MoveTo(const Building& building) {
  // Only the slot is captured, so the callback doesn't hold on to the building's row.
  return [slot = building->i_slot](const Button&) {
    CloseWindows();
    ModuleRefer::CityModule().TryMove2Slot(slot, true);
  };
}

// Gives null when the player has no building of the type, which callers have to check.
Building FirstBuilding(int32_t type) {
  return DBRefer::CityTileDatabase().GetByBuildingType(type);
}

// ---- Builders ----

void GoToBuilder(int64_t jobId) {
  // The job is looked up anew, as it may have ended since the state was read. A busy builder leads
  // to his building, an idle one to the next suggested building. Nothing happens if no building
  // belongs to the job, or if there is nothing to suggest.
  if (ModuleRefer::JobModule().GetUserJob(jobId)) {
    if (const Building building = DBRefer::CityTileDatabase().GetByJobId(jobId)) {
      // MoveTo only makes a callback. It is called at once, with an empty button that it doesn't
      // use.
      MoveTo(building)({});
    }
  } else if (const BuildingsConfigCell* next = ConfigRefer::BuildingsConfig().GetNextSugguestBuilding(true)) {
    ModuleRefer::GuideModule().ExecuteNewBuilding(next->Type, next->Level);
  }
}

IdleQueueState Builder(int number, int64_t jobId) {
  IdleQueueState state{.title = Utils::I18N("id_slot_num", "0", number)};
  // Either progress or a status is set, not both: a job gives progress, its absence the orange
  // "idle".
  if (const auto job = ModuleRefer::JobModule().GetUserJob(jobId)) {
    state.progress = Progress::Of(*job);
  } else {
    state.Orange(Utils::I18N("id_idle"));
  }
  state.go = [jobId](const Button&) { GoToBuilder(jobId); };
  return state;
}

IdleQueueState FreeBuilder() {
  return Builder(1, ModuleRefer::JobModule().GetFreeBuildQueueJobId());
}

IdleQueueState HiredBuilder() {
  const JobModule& jobs = ModuleRefer::JobModule();
  // The second builder has three stages: hidden while the feature is closed, offered for hire once
  // it is open, and shown like the first one when unlocked.
  if (!ModuleRefer::FeatureOpenModule().IsSecondBuildingQueueOpen()) {
    return {.isShown = false};
  }
  if (jobs.IsPaidBuildQueueUnlock()) {
    return Builder(2, jobs.GetPaidBuildQueueJobId());
  }
  IdleQueueState state{.title = Utils::I18N("id_slot_num", "0", 2), .goLabel = "id_uppercase_hire"};
  state.go = [](const Button&) {
    UIManager::Instance().Open(UINameConstant::ExtraBuilderUIMediator,
                               std::make_shared<ExtraBuilderUIMediator::Parameter>());
  };
  return state.Orange(Utils::I18N("id_not_hired"));
}

// ---- Buildings that work ----

/// A building under work does nothing else.
IdleQueueState& UnderWork(IdleQueueState& state, const CityTileDatabaseCell& building) {
  const auto job = ModuleRefer::JobModule().GetUserJob(building.job_id);
  const bool isConstruction = job && job->JobType() == UserJobConstant::BUILDING_CONSTRUCTION;
  // Level 0 is a building that is being put up for the first time; from level 1 on, the same job
  // is an upgrade.
  return !isConstruction ? state
                         : state.Orange(Utils::I18N(building.level != 0 ? "id_uppercase_upgrading"
                                                                        : "id_uppercase_constructing"));
}

// Guide ids for the three cases without running training: no building yet, nothing in training,
// and finished troops waiting. The lists in All follow this order, and swapped strings would still
// compile.
struct TrainingGuides {
  const char* build;
  const char* train;
  const char* collect;
};

IdleQueueState Training(const char* unitType, const TrainingGuides& guides) {
  const UnitTypeConfigCell* type = ConfigRefer::UnitTypeConfig().Find(std::string(unitType));
  // A unit type without a row hides its queue.
  if (type == nullptr) {
    return {.isShown = false};
  }
  IdleQueueState state{.title = type->LocName()};
  const Building building = FirstBuilding(type->BuildingType);
  if (!building) {
    state.go = GuideTo(guides.build);
    return state.Orange(Utils::I18N("building_status_ready_to_build"));
  }
  const auto waiting = building->GetInBuilding();
  const bool hasWaiting = waiting && !waiting->empty();
  // Two jobs are kept apart: task_job_id is the training, while job_id below is work on the
  // building itself.
  const auto job = ModuleRefer::JobModule().GetUserJob(building->task_job_id);
  // The button is chosen apart from the status. Running training leads to the building, even if
  // finished troops are waiting there.
  if (job) {
    state.go = MoveTo(building);
  } else {
    state.go = GuideTo(hasWaiting ? guides.collect : guides.train);
  }
  // The order of these checks decides which status wins: construction, finished troops, running
  // training, idle. A building that is being upgraded with troops waiting and no training reads
  // "upgrading", while its button leads to collecting.
  if (building->job_id > 0) {
    return UnderWork(state, *building);
  }
  if (hasWaiting) {
    return state.Green(Utils::I18N("id_completed"));
  }
  if (job) {
    state.progress = Progress::Of(*job);
    return state;
  }
  return state.Orange(Utils::I18N("id_idle"));
}

IdleQueueState Laboratory() {
  const int32_t type = ConfigRefer::BuildingTypeConfig().s2i("university");
  IdleQueueState state{.title = Utils::I18N("id_research_slot")};
  const Building building = FirstBuilding(type);
  if (!building) {
    const BuildingsModule& buildings = ModuleRefer::BuildingsModule();
    if (!buildings.IsBuildingUnlock(type)) {
      // No callback is set here, so a locked laboratory has no button, only the stronghold level
      // that it needs.
      return state.Orange(
          Utils::I18N("id_stronghold_level_unlock", "1", buildings.GetConstructPresetShLv(type)));
    }
    state.go = GuideTo("goto_upgrade_building_university");
    return state.Orange(Utils::I18N("building_status_ready_to_build"));
  }
  // Serves an idle laboratory and one under construction; running research replaces it below.
  state.go = GuideTo("goto_research");
  if (building->job_id > 0) {
    return UnderWork(state, *building);
  }
  if (const auto job = ModuleRefer::JobModule().GetUserJob(building->task_job_id)) {
    state.go = MoveTo(building);
    state.progress = Progress::Of(*job);
    return state;
  }
  return state.Orange(Utils::I18N("id_idle"));
}

// ---- Marches ----

/// The map's marches load after the map itself. Ends without a result when the player leaves or the march is over.
engine::Routine ShowMarch(MarchRow march) {
  constexpr int64_t timeout = 10;  // seconds
  const int64_t begin = Now();
  // Asked anew at each use, because the scene may go away while the routine waits.
  const auto scene = [] {
    KingdomScene* kingdom = SceneRefer::KingdomScene();
    return kingdom != nullptr && kingdom->IsReady() && kingdom->Visible() ? kingdom : nullptr;
  };
  co_await engine::Until([begin, scene] {
    // Ends when the scene is gone, when at least one march has loaded, or when time is up. With a
    // start at second 100, it gives up at 111, the first whole second that is more than 10 later.
    return !scene() || scene()->MarchSystem()->GetMarchCount() > 0 || Now() - begin > timeout;
  });
  co_await engine::NextFrame();
  // The wait may have ended for any of its reasons, so both the scene and the march are checked
  // again before the view moves.
  if (scene() && DBRefer::MarchDatabase().FindCell(march->kid, march->uid, march->march_id)) {
    MarchUtils::MarchGoto(march);
  }
}

/// The player's marches, the oldest first.
std::vector<MarchRow> OwnMarches() {
  auto marches = DBRefer::MarchDatabase().All([uid = ModuleRefer::PlayerModule().Uid()](const auto& march) {
    return march.uid == uid;
  });
  // Marches with the same creation time keep the order in which the database gave them, so equal
  // times alone don't make them trade slots.
  std::ranges::stable_sort(marches, {}, &MarchDatabaseCell::ctime);
  return marches;
}

IdleQueueState March(int32_t index) {
  // Slots that the player doesn't have yet stay hidden. The index counts from 0, the title from 1.
  if (index >= ModuleRefer::MarchModule().GetMaxSlotCount()) {
    return {.isShown = false};
  }
  IdleQueueState state{.title = Utils::I18N("id_slot_num", "0", index + 1)};
  const std::vector<MarchRow> marches = OwnMarches();
  // Marches fill the slots from the first on, so the rest are idle: with 2 marches and 3 slots,
  // index 2 is idle. The signed size avoids comparing a signed index with an unsigned number.
  if (index >= std::ssize(marches)) {
    state.go = [](const Button&) {
      CloseWindows();
      ModuleRefer::GuideModule().Execute("goto_ui_button_kingdom");
    };
    return state.Orange(Utils::I18N("id_idle"));
  }
  const MarchRow& march = marches[index];
  state.progress = {march->GetTimerDescription(""), MarchUtils::GetTimerProgress(march),
                    MarchUtils::GetTimerClock(march)};
  // Captured by value, as the name refers into a local vector that ends with this function. The
  // inner callback takes a copy of its own, because it may run after this one has returned.
  state.go = [march](const Button&) {
    CloseWindows();
    GotoUtils::GotoKingdom([march] { CoroutineManager::Start(ShowMarch(march)); });
  };
  return state;
}

// ---- What waits for the player ----

IdleQueueState Courier() {
  IdleQueueState state{.title = Utils::I18N("id_courier")};
  const auto courier = DBRefer::IntelligenceDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  // Needs both a row for the player and an arrival time that has been reached.
  state.isShown = courier && Now() >= courier->active_time;
  state.go = [](const Button& button) {
    // The windows close and the view moves only when the answer is there, since the item and the
    // count for the new window come with it.
    ModuleRefer::IntelligenceModule().GetInfo(button, [](int32_t itemId, int32_t count) {
      CloseWindows();
      ModuleRefer::CityModule().TryMove2Spy();
      Open<IntelligenceCollectUIMediator>({.itemId = itemId, .count = count});
    });
  };
  return state.Green(Utils::I18N("id_arrived"));
}

IdleQueueState Donation() {
  constexpr int64_t duration = 14400;  // seconds of the longest wait
  IdleQueueState state{.title = Utils::I18N("id_donations")};
  if (!ModuleRefer::PlayerModule().IsInAllince()) {
    state.go = GuideTo("goto_alliance_join");
    state.goLabel = "id_uppercase_join";
    return state.Orange(Utils::I18N("id_no_alliance"));
  }
  const auto& wait = ModuleRefer::AllianceTechModule().TechCd();
  // With no donation left the card shows the wait and gets no button. Otherwise, also when there
  // is no data on the wait, the button leads to donating.
  if (wait && wait->can_donation < 1) {
    const int64_t left = wait->cd - Now();
    // With 3600 s left, (14400 - 3600) / 14400 gives 0.75. The clamp below holds the bar at 0 when
    // more than 14400 s are left, and at 1 when the time has already passed.
    const float done = static_cast<float>(duration - left) / static_cast<float>(duration);
    state.progress = {"", std::clamp(done, 0.f, 1.f), Utils::FormatSimpleTime(left)};
  } else {
    state.go = GuideTo("goto_alliance_donate");
  }
  return state;
}

IdleQueueState TimedChest() {
  const auto& chest = ModuleRefer::LimitedTimeChestModule().BigTimerChestInfo();
  // A missing chest counts as one with no time left, which hides the queue.
  const int64_t left = chest ? chest->GetLeftTime() : 0;
  IdleQueueState state{.isShown = left > 0};
  state.go = GuideTo("goto_someone_gift");
  return state.Green(Utils::I18N("id_expires_in_num", "0", Utils::FormatSimpleTime(left)));
}

IdleQueueState TimedQuest() {
  const auto quest = ModuleRefer::TimerQuestModule().MyTimerQuestInfo();
  const int64_t left = quest ? quest->TaskLeftTime() : 0;
  // Shown while the quest is running or when it can be started. The check for null comes first and
  // guards the call to CanStart.
  IdleQueueState state{.isShown = quest && (left > 0 || quest->CanStart())};
  state.go = GuideTo("goto_limit_mission");
  // Time left means the quest is running, so its remaining time is shown; otherwise it is ready to
  // start. Both are green but without the tick.
  return left > 0 ? state.Green(Utils::I18N("id_expires_in_num", "0", Utils::FormatSimpleTime(left)), false)
                  : state.Green(Utils::I18N("id_task_ready"), false);
}

IdleQueueState Dungeon() {
  const BeastDungeonModule& dungeon = ModuleRefer::BeastDungeonModule();
  IdleQueueState state{.title = Utils::I18N("id_dungeon")};
  // All three have to hold: the stronghold is high enough, a reset is left, and the dungeon is
  // settled, so that there is something to reset.
  state.isShown = ModuleRefer::PlayerModule().StrongholdLevel() >= dungeon.RequiredShLvl() &&
                  dungeon.RealtimeResetTimes() > 0 && dungeon.GetDungeonState(0) == DungeonState::Settled;
  state.go = GuideTo("goto_dungeon");
  return state.Green(Utils::I18N("id_reset_ready"));
}

IdleQueueState KingdomWar() {
  const AttackTimesData& attacks = ModuleRefer::WonderModule().GetAttackTimesData();
  const bool isFirst = attacks.state == AttackTimesData::State::Step1;
  IdleQueueState state{.title = Utils::I18N(isFirst ? "activity_overview_throne_first_attack"
                                                    : "activity_overview_throne_monster_attack")};
  state.go = [](const Button&) {
    CloseWindows();
    Open<KingdomWarPVEUIMediator>();
  };
  // In the default state the counts aren't shown, and the function returns before it uses them.
  if (attacks.state == AttackTimesData::State::Default) {
    return state.Orange(Utils::I18N("event_throne_monster_hidden_status"));
  }
  const std::string left =
      Format("{0} {1}/{2}", Utils::I18N("id_attacks_remaining"), attacks.used, attacks.total);
  // Orange while attacks remain, as with 2 of 5 used; green at 5 of 5.
  return attacks.used < attacks.total ? state.Orange(left) : state.Green(left);
}

std::vector<IdleQueue> Marches() {
  // The list always has this many entries, because it is built once while the player's slot count
  // may change. March hides those beyond the count each time it is read.
  constexpr int32_t MAX_MARCH_SLOT = 5;
  std::vector<IdleQueue> slots;
  for (int32_t index = 0; index < MAX_MARCH_SLOT; ++index) {
    // The index is captured by value, since the loop variable is gone when the function is called.
    slots.push_back({"", [index] { return March(index); }});
  }
  return slots;
}

auto TrainingOf(const char* unitType, TrainingGuides guides) {
  // Binds the arguments by value, which gives a function without parameters, as IdleQueue::Read
  // needs.
  return [unitType, guides] { return Training(unitType, guides); };
}

}  // namespace

Progress Progress::Of(const IJob& job) {
  // The target stays empty: a job gives only its share done and its time left.
  return {"", job.PastPercent(), Utils::FormatSimpleTime(job.LeftTime())};
}

// Returns the state itself, so that a function can colour it and return it in one statement.
IdleQueueState& IdleQueueState::Orange(const std::string& text) {
  status = BrimGUIUtils::GetColoredText("#FF9900FF", text);
  return *this;
}

IdleQueueState& IdleQueueState::Green(const std::string& text, bool isTicked) {
  status = BrimGUIUtils::GetColoredText("#00FF00FF", text);
  // The parameter hides the field of the same name; without "this->" it would be assigned to
  // itself.
  this->isTicked = isTicked;
  return *this;
}

const std::vector<IdleQueueGroup>& IdleQueueGroup::All() {
  // Built at the first call and kept until the program ends, so references to it stay valid. It
  // stores functions, not states: building it reads nothing of the player's, and a caller gets the
  // present state by calling Read.
  static const std::vector<IdleQueueGroup> groups = {
      {BUILD, "id_builders", "sp_icon_idle_queue_builder",
       {{SUB_BUILD_FREE, &FreeBuilder}, {SUB_BUILD_PAID, &HiredBuilder}}},
      {TRAIN, "id_troops", "sp_icon_scene_city_building_training",
       {{SUB_BARRACK, TrainingOf("infantry", {"goto_upgrade_building_barracks", "goto_train_troops_infantry",
                                              "goto_barracks_collect"})},
        {SUB_STABLE, TrainingOf("cavalry", {"goto_upgrade_building_stables", "goto_train_troops_cavalry",
                                            "goto_stables_collect"})},
        {SUB_RANGE, TrainingOf("ranged", {"goto_upgrade_building_range", "goto_train_troops_ranged",
                                          "goto_ranged_collect"})}}},
      {TECH, "id_research", "sp_icon_scene_city_building_research", {{"", &Laboratory}}},
      {MARCH, "id_marches", "sp_icon_idle_queue_march", Marches()},
      {INTELLIGENCE, "id_intelligence", "sp_icon_intelligence_available", {{"", &Courier}}},
      {ALLIANCE, "id_alliance", "sp_icon_alliance", {{"", &Donation}}},
      {LIMITED_TIME_CHEST, "id_supply_chest", "sp_icon_timer_chest", {{"", &TimedChest}}},
      {TIMER_QUEST, "id_resistance_tasks", "sp_icon_resistance_tasks", {{"", &TimedQuest}}},
      {DUNGEON_BEAST, "id_dungeon", "sp_icon_scene_dungeon", {{"", &Dungeon}}},
      {KINGDOM_WAR, "id_kingdom_war", "sp_icon_scene_kingdom_research_laboratory_status", {{"", &KingdomWar}}},
  };
  return groups;
}
