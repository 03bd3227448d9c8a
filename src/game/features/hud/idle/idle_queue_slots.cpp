// What each queue tells, and where its buttons lead.
#include "game/features/hud/idle/idle_queue_slots.h"

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/troops.h"
#include "data/db/bookmark.h"
#include "data/db/city_tile.h"
#include "data/db/march.h"
#include "data/db/quest.h"
#include "data/job.h"
#include "framework/core/coroutine_manager.h"
#include "game/base/common_constant.h"
#include "game/base/job_constant.h"
#include "game/base/goto_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/activity/kingdom_war/parameters.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/construction/parameters.h"
#include "game/features/city/city_module.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/hud/idle/idle_queue_layouts.h"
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

REGISTER_PART(BuildingIdleQueueSlot);
REGISTER_PART(BuildingExtraIdleQueueSlot);
REGISTER_PART(TrainingIdleQueueSlot);
REGISTER_PART(TechIdleQueueSlot);
REGISTER_PART(MarchIdleQueueSlot);
REGISTER_PART(IntelligenceIdleQueueSlot);
REGISTER_PART(DonationIdleQueueSlot);
REGISTER_PART(LimitChestIdleQueueSlot);
REGISTER_PART(TimerQuestIdleQueueSlot);
REGISTER_PART(BeastDungeonIdleQueueSlot);
REGISTER_PART(KingdomWarIdleQueueSlot);

namespace {

// Takes the idle-queue window along, and with it the slot whose button was clicked. Copy what is
// needed later before calling this.
void CloseWindows() {
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
}

void GuideTo(const char* gotoId) {
  ModuleRefer::GuideModule().Execute(gotoId);
}

void MoveTo(const CityTileDatabaseCell& building) {
  // Copied first, because the building may be held only by a slot that goes with its window.
  const int32_t slot = building.i_slot;
  CloseWindows();
  ModuleRefer::CityModule().TryMove2Slot(slot, true);
}

// Callers treat a null result as a queue without work.
std::shared_ptr<IJob> JobOf(int64_t id) {
  return ModuleRefer::JobModule().GetUserJob(id);
}

/// What a building says that is being built or upgraded; empty when its job is of another kind.
std::string UnderWork(const CityTileDatabaseCell& building) {
  const auto job = JobOf(building.job_id);
  if (!job || job->JobType() != UserJobConstant::BUILDING_CONSTRUCTION) {
    return "";
  }
  // Level 0 is a building that doesn't stand yet, so its job constructs it; from level 1 on the
  // job is an upgrade.
  return Utils::I18N(building.level != 0 ? "id_uppercase_upgrading" : "id_uppercase_constructing");
}

}  // namespace

// ---- What all slots share ----

void IdleQueueSlot::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow().On("sp_card_dark");
  row.Cover(BIND(_higilight, "p_highlight"), "sp_card_on").Hidden();
  row.Text(BIND(_name, "p_text_name")).Bold().Share(1);
  // The two cases lie on top of each other in one place. ShowNormal and ShowOngoing each show one
  // and hide the other, so a row should change its state only through them.
  Pane present = row.Stack().Size(0, 48).Share(2);
  Pane normal = present.Row(BIND(_caseNormal, "p_case_normal")).Grow();
  normal.Text(BIND(_desc, "p_text_status"));
  normal.Image(BIND(_iconTick, "p_icon_tick"), "sp_sign_check").Size(32, 32);
  Pane ongoing = present.Column(BIND(_caseOngoing, "p_case_ongoing")).Grow().Spacing(0).Small();
  ongoing.Text(BIND(_target, "p_text_target")).Size(0, 20);
  ongoing.Bar(BIND(_slider, "p_progress_bar")).Size(0, 26).Caption(BIND(_timeValue, "p_value_time"));
  // Both buttons share one place as well, so a row should show only one of them at a time.
  Pane buttons = row.Stack().Size(130, 48);
  buttons.Button(BIND(_gotoButton, "p_btn_goto"), "id_uppercase_go_to", &Self::OnGotoClick)
      .Size(130, 48)
      .Caption(BIND(_gotoLabel, "p_text_goto"));
  buttons.Button(BIND(_hireButton, "p_btn_hire"), "id_uppercase_hire", &Self::OnHireClick)
      .Size(130, 48)
      .Caption(BIND(_hireLabel, "p_text_hire"));
}

void IdleQueueSlot::FeedData(const DataObject& data) {
  BaseComponent::FeedData(data);
  // Removes a highlight from an earlier feeding. HighlightSlot therefore has to come after
  // FeedData.
  SetVisible(_higilight, false);
  // Only the second builder's row shows this button again.
  SetVisible(_hireButton, false);
}

// Hides the whole card and not just this row, so it suits cards with a single row. In a card with
// more it would take the neighbours along. Without a card above it, nothing happens.
void IdleQueueSlot::SetGroupVisible(bool visible) {
  if (auto* layout = Object().GetInParents<IdleQueueLayout>(true)) {
    layout->Object().SetActive(visible);
  }
}

std::string IdleQueueSlot::Orange(const std::string& text) {
  return BrimGUIUtils::GetColoredText(ColorConstant::TEXT_ORANGE, text);
}

std::string IdleQueueSlot::Green(const std::string& text) {
  return BrimGUIUtils::GetColoredText(ColorConstant::TEXT_GREEN, text);
}

void IdleQueueSlot::ShowNormal(const std::string& status, bool isTicked) {
  SetVisible(_caseNormal, true);
  SetVisible(_caseOngoing, false);
  // Set on every call, so that a tick from an earlier state doesn't stay.
  SetVisible(_iconTick, isTicked);
  _desc->SetText(status);
}

void IdleQueueSlot::ShowOngoing() {
  SetVisible(_caseNormal, false);
  SetVisible(_caseOngoing, true);
  // Hidden by default; the march row shows it again after this call.
  SetVisible(_target, false);
  // Fills the bar at once instead of leaving old values until the next tick. The job or march must
  // therefore be stored before ShowOngoing is called.
  OnTick(0);
}

void IdleQueueSlot::ShowJob(const IJob& job) {
  ShowProgress(job.PastPercent(), Utils::FormatSimpleTime(job.LeftTime()));
}

void IdleQueueSlot::ShowProgress(float done, const std::string& timeLeft) {
  _slider->SetValue(done);
  _timeValue->SetText(timeLeft);
}

// ---- Builders ----

void BuildingIdleQueueSlot::UpdateUI() {
  ShowBuilder(1, ModuleRefer::JobModule().GetFreeBuildQueueJobId());
}

void BuildingIdleQueueSlot::ShowBuilder(int number, int64_t jobId) {
  _name->SetText(Utils::I18N("id_slot_num", "0", number));
  SetVisible(_gotoButton, true);
  SetVisible(_hireButton, false);
  // Stored before the row is shown, because ShowOngoing reads it at once through OnTick.
  _buildingJob = JobOf(jobId);
  _buildingJob ? ShowOngoing() : ShowNormal(Orange(Utils::I18N("id_idle")));
}

void BuildingIdleQueueSlot::OnTick(float) {
  // Without a job there is nothing to count down, and the idle text stays as it is.
  if (_buildingJob) {
    ShowJob(*_buildingJob);
  }
}

void BuildingIdleQueueSlot::OnGotoClick() {
  if (_buildingJob) {
    // The building is looked up by its job at the time of the click. If none has that job any
    // more, nothing happens and the window stays open.
    if (const auto building = DBRefer::CityTileDatabase().GetByJobId(_buildingJob->JobId())) {
      MoveTo(*building);
    }
  } else {
    ModuleRefer::GuideModule().ExecuteByType(GotoConstant::TYPE_NEXT_BUILDING);
  }
}

// Three states: the row is hidden while the feature is closed, works like the first builder once
// the queue is unlocked, and offers the hire button in between.
void BuildingExtraIdleQueueSlot::UpdateUI() {
  const JobModule& jobs = ModuleRefer::JobModule();
  const bool isOpen = ModuleRefer::FeatureOpenModule().IsSecondBuildingQueueOpen();
  SetSelfVisible(isOpen);
  if (!isOpen) {
    return;
  }
  if (jobs.IsPaidBuildQueueUnlock()) {
    ShowBuilder(2, jobs.GetPaidBuildQueueJobId());
    return;
  }
  // Drops a job from an earlier refresh, which OnTick would otherwise go on showing in the hidden
  // bar.
  _buildingJob = nullptr;
  _name->SetText(Utils::I18N("id_slot_num", "0", 2));
  SetVisible(_gotoButton, false);
  SetVisible(_hireButton, true);
  ShowNormal(Orange(Utils::I18N("id_not_hired")));
}

void BuildingExtraIdleQueueSlot::OnHireClick() {
  // The state is asked again at the click, since it may have changed after the row was drawn.
  if (ModuleRefer::JobModule().IsPaidBuildQueueUnlock()) {
    return;
  }
  if (ModuleRefer::FeatureOpenModule().IsSecondBuildingQueueOpen()) {
    Open<ExtraBuilderUIMediator>();
  } else {
    Toast("base_tip_building_slot_full");
  }
}

// ---- Buildings that work ----

void TrainingIdleQueueSlot::FeedData(const DataObject& data) {
  struct Guides {
    const char* unitType;
    const char* build;
    const char* train;
    const char* collect;
  };
  // The unit types must be spelled as in TrainingIdleQueueLayout::DataOf, which supplies the value
  // compared here.
  static constexpr Guides GuidesOfQueues[] = {
      {"infantry", "goto_upgrade_building_barracks", "goto_train_troops_infantry", "goto_barracks_collect"},
      {"cavalry", "goto_upgrade_building_stables", "goto_train_troops_cavalry", "goto_stables_collect"},
      {"ranged", "goto_upgrade_building_range", "goto_train_troops_ranged", "goto_ranged_collect"},
  };
  IdleQueueSlot::FeedData(data);
  s_unit_type = data.Value<std::string>();
  // A type that isn't in the table leaves the three guides unchanged.
  for (const Guides& guides : GuidesOfQueues) {
    if (s_unit_type == guides.unitType) {
      sBuildGoto = guides.build;
      sTrainGoto = guides.train;
      sCollectGoto = guides.collect;
    }
  }
}

// The first state that fits wins: no building, building under work, troops to collect, training,
// idle. If troops are waiting while a training job runs, the row says completed and not how long
// the job will take.
void TrainingIdleQueueSlot::UpdateUI() {
  _trainingJob = nullptr;
  _barrackDB = nullptr;
  const UnitTypeConfigCell* type = ConfigRefer::UnitTypeConfig().Find(s_unit_type);
  if (type == nullptr) {
    SetSelfVisible(false);
    return;
  }
  _name->SetText(type->LocName());
  _barrackDB = DBRefer::CityTileDatabase().GetByBuildingType(type->BuildingType);
  if (!_barrackDB) {
    ShowNormal(Orange(Utils::I18N("building_status_ready_to_build")));
    return;
  }
  // Looked up before the states are told apart, so the job can be set even when the row shows
  // another state. OnTick then only writes to the hidden bar.
  _trainingJob = JobOf(_barrackDB->task_job_id);
  const auto waiting = _barrackDB->GetInBuilding();
  // job_id is the work on the building itself, while task_job_id is the training done inside it.
  if (_barrackDB->job_id > 0) {
    ShowNormal(Orange(UnderWork(*_barrackDB)));
  } else if (waiting && !waiting->empty()) {
    ShowNormal(Green(Utils::I18N("id_completed")), true);
  } else if (_trainingJob) {
    ShowOngoing();
  } else {
    ShowNormal(Orange(Utils::I18N("id_idle")));
  }
}

void TrainingIdleQueueSlot::OnTick(float) {
  if (_trainingJob) {
    ShowJob(*_trainingJob);
  }
}

void TrainingIdleQueueSlot::OnGotoClick() {
  if (!_barrackDB) {
    // Builds first if there is no building. A running job leads to the building itself; otherwise
    // the guide depends on whether troops wait to be collected or new ones can be trained.
    GuideTo(sBuildGoto);
  } else if (_trainingJob) {
    MoveTo(*_barrackDB);
  } else {
    const auto waiting = _barrackDB->GetInBuilding();
    GuideTo(waiting && !waiting->empty() ? sCollectGoto : sTrainGoto);
  }
}

void TechIdleQueueSlot::UpdateUI() {
  const int32_t type = ConfigRefer::BuildingTypeConfig().s2i(CityConstant::UNIVERSITY);
  const BuildingsModule& buildings = ModuleRefer::BuildingsModule();
  _name->SetText(Utils::I18N("id_research_slot"));
  // Cleared here and set again only in the branch where the building stands and isn't under work.
  // A set _techJob thus means that _techDB is set too, which OnGotoClick relies on.
  _techJob = nullptr;
  _techDB = DBRefer::CityTileDatabase().GetByBuildingType(type);
  // A building that stands counts even if the unlock test would say no.
  const bool canBuild = _techDB || buildings.IsBuildingUnlock(type);
  SetVisible(_gotoButton, canBuild);
  if (!canBuild) {
    // Tells the stronghold level that is needed; the button is hidden, as there is nowhere to go
    // yet.
    ShowNormal(
        Orange(Utils::I18N("id_stronghold_level_unlock", "1", buildings.GetConstructPresetShLv(type))));
  } else if (!_techDB) {
    ShowNormal(Orange(Utils::I18N("building_status_ready_to_build")));
  } else if (_techDB->job_id > 0) {
    ShowNormal(Orange(UnderWork(*_techDB)));
  } else if ((_techJob = JobOf(_techDB->task_job_id))) {
    ShowOngoing();
  } else {
    ShowNormal(Orange(Utils::I18N("id_idle")));
  }
}

void TechIdleQueueSlot::OnTick(float) {
  if (_techJob) {
    ShowJob(*_techJob);
  }
}

void TechIdleQueueSlot::OnGotoClick() {
  if (_techJob) {
    MoveTo(*_techDB);
  } else {
    // Also reached while the university is being upgraded, because _techJob is empty then; the
    // click leads to the research guide.
    GuideTo(_techDB ? "goto_research" : "goto_upgrade_building_university");
  }
}

// ---- Marches ----

namespace {

bool CheckTimeout(int64_t beginTime, int64_t timeout) {
  // Strictly greater: with a begin of 100 and a timeout of 10, this is false at 110 and true from
  // 111 on.
  return ServerTime::Now() - beginTime > timeout;
}

/// The map's marches load after the map itself. Ends without a result when the player leaves or the march is
/// over.
engine::Routine ShowMarch(MarchRow march) {
  // The march is a parameter by value, so the routine has its own copy across the waits. A
  // reference could outlive what it points to.
  constexpr int64_t timeout = 10;  // seconds
  const int64_t begin = ServerTime::Now();
  // Asked anew at each use and not kept, since the scene may go away between two frames. A scene
  // that isn't ready or visible counts as none.
  const auto scene = [] {
    KingdomScene* kingdom = SceneRefer::KingdomScene();
    return kingdom != nullptr && kingdom->IsReady() && kingdom->Visible() ? kingdom : nullptr;
  };
  co_await engine::Until([begin, scene] {
    // The missing scene is tested first, so the march system is reached only through a scene that
    // is there. The timeout ends the wait if no march ever loads.
    return !scene() || scene()->MarchSystem()->GetMarchCount() > 0 || CheckTimeout(begin, timeout);
  });
  co_await engine::NextFrame();
  // Both are checked after the waiting: the player may have left the map, and the march may have
  // ended and be gone from the database. After a timeout the march is still shown if both hold.
  if (scene() && DBRefer::MarchDatabase().FindCell(march->kid, march->uid, march->march_id)) {
    MarchUtils::MarchGoto(march);
  }
}

}  // namespace

// Called by the card in place of UpdateUI. The index counts from 0 and is shown from 1; a null
// march means a free slot.
void MarchIdleQueueSlot::Refresh(int32_t index, std::shared_ptr<MarchDatabaseCell> march) {
  _marchDBCell = std::move(march);
  _name->SetText(Utils::I18N("id_slot_num", "0", index + 1));
  if (_marchDBCell) {
    ShowOngoing();
    // Has to follow ShowOngoing, which hides the target line.
    SetVisible(_target, true);
  } else {
    ShowNormal(Orange(Utils::I18N("id_idle")));
  }
}

void MarchIdleQueueSlot::OnTick(float) {
  // Description, progress and clock are read from the march on each tick, so the row follows a
  // march that changes without a new Refresh.
  if (_marchDBCell) {
    _target->SetText(_marchDBCell->GetTimerDescription(""));
    ShowProgress(MarchUtils::GetTimerProgress(_marchDBCell), MarchUtils::GetTimerClock(_marchDBCell));
  }
}

void MarchIdleQueueSlot::OnGotoClick() {
  const auto march = _marchDBCell;  // the slot goes with its window
  CloseWindows();
  if (march) {
    // The lambda holds its own copy of the march, because the slot may be gone by the time the
    // kingdom is reached.
    GotoUtils::GotoKingdom([march] { CoroutineManager::Start(ShowMarch(march)); });
  } else {
    GuideTo("goto_ui_button_kingdom");
  }
}

// ---- What waits for the player ----

void IntelligenceIdleQueueSlot::UpdateUI() {
  _name->SetText(Utils::I18N("id_courier"));
  _intelligenceDBCell = DBRefer::IntelligenceDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  // Compared with the server's clock on each refresh, so the card appears when the time comes,
  // without a new message. Without a courier entry the card is hidden.
  SetGroupVisible(_intelligenceDBCell && ServerTime::Now() >= _intelligenceDBCell->active_time);
  ShowNormal(Green(Utils::I18N("id_arrived")), true);
}

void IntelligenceIdleQueueSlot::OnGotoClick() {
  // Captures nothing, so it can close the slot's own window and still go on with the item and
  // count it was given.
  const auto show = [](int32_t itemId, int32_t count) {
    CloseWindows();
    ModuleRefer::CityModule().TryMove2Spy();
    Open<IntelligenceCollectUIMediator>({.itemId = itemId, .count = count});
  };
  ModuleRefer::IntelligenceModule().GetInfo(engine::RectOf(_gotoButton->Object()),
                                            Weakly<int32_t, int32_t>(this, show));
}

bool DonationIdleQueueSlot::MustWait() const {
  const AllianceTechModule& technology = ModuleRefer::AllianceTechModule();
  // True only for members of an alliance, and only while there is time left to wait. The button,
  // the bar and OnTick all go by this one test.
  return ModuleRefer::PlayerModule().IsInAllince() && technology.NeedClearCD() && technology.LeftTime() > 0;
}

void DonationIdleQueueSlot::UpdateUI() {
  const bool isMember = ModuleRefer::PlayerModule().IsInAllince();
  _name->SetText(Utils::I18N("id_donations"));
  // Without an alliance the same button leads to joining one, as OnGotoClick decides by the same
  // membership.
  _gotoLabel->SetText(Utils::I18N(isMember ? "id_uppercase_go_to" : "id_uppercase_join"));
  SetVisible(_gotoButton, !MustWait());
  if (MustWait()) {
    ShowOngoing();
  } else {
    ShowNormal(isMember ? "" : Orange(Utils::I18N("id_no_alliance")));
  }
}

/// The wait ends by itself: no answer tells of it.
void DonationIdleQueueSlot::OnTick(float) {
  // Redraws the whole row, which brings the button back when the wait is over. This can't go round
  // in circles: UpdateUI reaches OnTick only through ShowOngoing, and that only while MustWait
  // holds.
  if (!MustWait()) return UpdateUI();
  const int32_t left = ModuleRefer::AllianceTechModule().LeftTime();
  // The part already waited: with a duration of 100 and 25 left it is 0.75. If more is left than
  // the duration, the value is negative, and the clamp below makes it 0.
  const float done = static_cast<float>(duration - left) / static_cast<float>(duration);
  ShowProgress(std::clamp(done, 0.f, 1.f), Utils::FormatSimpleTime(left));
}

void DonationIdleQueueSlot::OnGotoClick() {
  GuideTo(ModuleRefer::PlayerModule().IsInAllince() ? "goto_alliance_donate" : "goto_alliance_join");
}

void LimitChestIdleQueueSlot::UpdateUI() {
  const auto& chest = ModuleRefer::LimitedTimeChestModule().BigTimerChestInfo();
  const bool isOpen = chest && chest->GetLeftTime() > 0;
  SetVisible(_name, false);
  SetGroupVisible(isOpen);
  SetVisible(_gotoButton, isOpen);
  // Only a fallback: the OnTick call below replaces the text whenever there is a chest.
  ShowNormal(Orange(Utils::I18N("activity_overview_supplies_not_arrive_status")), isOpen);
  OnTick(0);
}

void LimitChestIdleQueueSlot::OnTick(float) {
  // Asked from the module on each tick instead of kept, so a chest that has gone isn't counted
  // down.
  const auto& chest = ModuleRefer::LimitedTimeChestModule().BigTimerChestInfo();
  if (chest) {
    // Keeps the text from showing a negative time between the end of the chest and the next
    // refresh.
    const int64_t left = std::max<int64_t>(chest->GetLeftTime(), 0);
    _desc->SetText(Green(Utils::I18N("id_expires_in_num", "0", Utils::FormatSimpleTime(left))));
  }
}

void LimitChestIdleQueueSlot::OnGotoClick() {
  GuideTo("goto_someone_gift");
}

void TimerQuestIdleQueueSlot::UpdateUI() {
  _cell = ModuleRefer::TimerQuestModule().MyTimerQuestInfo();
  // Open in two cases: a task is running and has time left, or one can be started.
  const bool isOpen = _cell && (_cell->TaskLeftTime() > 0 || _cell->CanStart());
  SetVisible(_name, false);
  SetGroupVisible(isOpen);
  SetVisible(_gotoButton, isOpen);
  // Has to come before OnTick, which replaces this text in both open cases and leaves it in the
  // others.
  ShowNormal(Orange(Utils::I18N("id_no_tasks")));
  OnTick(0);
}

void TimerQuestIdleQueueSlot::OnTick(float) {
  const int64_t left = _cell ? _cell->TaskLeftTime() : 0;
  // A running task comes before one that can be started, so the time left is shown when both hold.
  if (left > 0) {
    _desc->SetText(Green(Utils::I18N("id_expires_in_num", "0", Utils::FormatSimpleTime(left))));
  } else if (_cell && _cell->CanStart()) {
    _desc->SetText(Green(Utils::I18N("id_task_ready")));
  }
}

void TimerQuestIdleQueueSlot::OnGotoClick() {
  GuideTo("goto_limit_mission");
}

void BeastDungeonIdleQueueSlot::UpdateUI() {
  const BeastDungeonModule& dungeon = ModuleRefer::BeastDungeonModule();
  const bool isOpen = ModuleRefer::PlayerModule().StrongholdLevel() >= dungeon.RequiredShLvl();
  // The level is tested first, so the dungeon is asked for resets only when the player may enter
  // it.
  const bool canReset =
      isOpen && dungeon.RealtimeResetTimes() > 0 && dungeon.GetDungeonState(0) == DungeonState::Settled;
  _name->SetText(Utils::I18N("id_dungeon"));
  SetGroupVisible(canReset);
  // The same flag chooses the text, its colour and the tick, and whether the card is seen at all.
  ShowNormal(canReset ? Green(Utils::I18N("id_reset_ready"))
                      : Orange(Utils::I18N("activity_overview_dungeon_closed_status")),
             canReset);
}

void BeastDungeonIdleQueueSlot::OnGotoClick() {
  GuideTo("goto_dungeon");
}

void KingdomWarIdleQueueSlot::UpdateUI() {
  using enum AttackTimesData::State;
  const AttackTimesData& attacks = ModuleRefer::WonderModule().GetAttackTimesData();
  // Every state other than Step1 gets the monster title, Default included, so the row has a name
  // before the early returns below.
  _name->SetText(Utils::I18N(attacks.state == Step1 ? "activity_overview_throne_first_attack"
                                                    : "activity_overview_throne_monster_attack"));
  // Tested before the alliance, so a player without one also reads that the event is hidden.
  if (attacks.state == Default) {
    ShowNormal(Orange(Utils::I18N("event_throne_monster_hidden_status")));
    return;
  }
  if (!ModuleRefer::PlayerModule().IsInAllince()) {  // then the throne's monsters can't be attacked
    ShowNormal(Orange(Utils::I18N("id_no_alliance")));
    return;
  }
  const bool isDone = attacks.used >= attacks.total;
  const std::string left =
      Format("{0} {1}/{2}", Utils::I18N("id_attacks_remaining"), attacks.used, attacks.total);
  // With 2 of 3 attacks used the text is orange and has no tick; with 3 of 3 it is green and
  // ticked.
  ShowNormal(isDone ? Green(left) : Orange(left), isDone);
}

void KingdomWarIdleQueueSlot::OnGotoClick() {
  // Closing comes first, because CloseAll could otherwise take the new window along.
  CloseWindows();
  Open<KingdomWarPVEUIMediator>();
}
