// Shows a job's progress under its building.
#include "game/features/city/overlays/city_timerbar.h"

#include "data/config/beast.h"
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/user_job.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/player/player_module.h"

REGISTER_WINDOW(CityTimerbarUIMediator);

namespace {

bool IsBuildingJob(const IJob& job) {
  return job.JobType() == UserJobConstant::BUILDING_CONSTRUCTION ||
         job.JobType() == UserJobConstant::BUILDING_TRANSFORM;
}

bool AllowsHelp(const IJob& job) {
  return IsBuildingJob(job) || job.JobType() == UserJobConstant::RESEARCH ||
         job.JobType() == UserJobConstant::FORGE_EQUIPMENT ||
         job.JobType() == UserJobConstant::HEALING_TROOPS;
}

// Only building jobs qualify, and not while the tutorial runs. The limit counts as within: with
// 300 free, a job with 300 left can be finished and one with 301 can't.
bool CanFinishForFree(const IJob& job) {
  return IsBuildingJob(job) && !ModuleRefer::NewbieModule().IsRunning() &&
         ModuleRefer::JobModule().BuildingFreeSppedupTime() >= static_cast<float>(job.LeftTime());
}

// A job that was already helped, or for which this player has already asked, is refused, so the
// help button goes away after a request instead of inviting a second one.
bool CanAskForHelp(const IJob& job) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  return player.IsInAllince() && AllowsHelp(job) && !ModuleRefer::JobModule().IsHelped(job.JobId()) &&
         !ModuleRefer::AllianceModule().IsAllianceHelpRequested(player.AllianceID(), player.Uid(),
                                                                job.JobId());
}

/// A building that is going up, for tests.
CityTimerbarUIParameter SampleBar() {
  const auto job = std::make_shared<UserJobDatabaseCell>();
  job->event_type = UserJobConstant::BUILDING_CONSTRUCTION;
  // Began 600 ago and lasts 1800, so the sample bar stands at a third with 1200 to go.
  job->time_start = ServerTime::Now() - 600;
  job->time_end = job->time_start + 1800;
  CityTimerbarUIParameter parameter;
  parameter.jobData = job;
  parameter.tipImageName = CityModule::GetCityTimebarImageName(job->event_type);
  return parameter;
}

}  // namespace

/// The middle of the window lies on the building: the buttons stand over it, the bar below.
void CityTimerbarUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain().Scene("CityScene").Sample(&SampleBar);
  Pane building = window.Column().Size(240, 184).Spacing(0).Centered().Small().Light().Bold();
  Pane buttons = building.Stack().Size(0, 40);
  // Both buttons lie on the same spot of the stack. That works because ShowTopButton leaves at
  // most one of them visible.
  buttons.Button(BIND(_buttonHelp, "p_btn_help"), "id_uppercase_help").Size(96, 40).At(Edge::Middle);
  buttons.Button(BIND(_buttonFree, "p_btn_free"), "id_uppercase_free", &Self::OnFreeBtnClick)
      .Green()
      .Size(96, 40)
      .At(Edge::Middle);
  buttons.In("p_btn_help").Field().Click(&Self::OnHelpBtnClick, false);
  building.Space();
  Pane work = building.Row().Size(0, 34).Spacing(2);
  work.Image(BIND(_imageLeftTip, "p_icon_ongoing_type")).Size(34, 34);
  work.Bar(BIND(_slider, "p_progress_bar_time"))
      .Size(150, 22)
      .Caption(BIND(_textTime, "p_progress_bar_time_value"));
  Pane tip = building.Stack(BIND(_ongoingDescGo, "p_ongoing_discription")).Size(0, 24);
  tip.Cover({}, "sp_hud_bar");
  tip.Text(BIND(_ongoingDesc, "p_text_ongoing_discription"));
}

// The base's OnOpen fills the bar through its own Tick, not the override below. The Tick(0) at the
// end therefore chooses the button at once, and it comes after UpdateUI so that the window is
// filled by then.
void CityTimerbarUIMediator::OnOpen() {
  TimerbarUIMediator::OnOpen();
  Listen().Event<JobDeleteEvent>(&Self::OnJobDelete);
  UpdateUI();
  Tick(0);
}

// Gives back the sprite that UpdateUI showed and drops the owner's callbacks, so the parameter
// doesn't hold on to them once the window is closed.
void CityTimerbarUIMediator::OnClose() {
  ReleaseSprite(_imageLeftTip);
  Given().onFreeHelpShow = nullptr;
  Given().onFreeHelpClose = nullptr;
}

// A job from the user's database gets its text from DescribeJob. For another kind of IJob the
// owner's own tipInfo stays as it was given, and an empty one hides the whole strip, not just its
// text.
void CityTimerbarUIMediator::UpdateUI() {
  CityTimerbarUIParameter& given = Given();
  ShowOrHideSprite(_imageLeftTip, given.tipImageName);
  // The cast is also null for an empty jobData, which is what lets DescribeJob use the job without
  // a check.
  if (std::dynamic_pointer_cast<UserJobDatabaseCell>(given.jobData)) {
    given.tipInfo = DescribeJob();
  }
  _ongoingDesc->SetText(given.tipInfo);
  SetVisible(_ongoingDescGo, !given.tipInfo.empty());
}

// Each kind of work that names its product reads it from the job's trace data and looks up the
// config row. Without trace data the case breaks out of the switch and the text already in the
// parameter is returned. With trace data but no config row the sentence is still built, with an
// empty name.
std::string CityTimerbarUIMediator::DescribeJob() const {
  const std::shared_ptr<IJob>& job = Given().jobData;
  switch (job->JobType()) {
    case UserJobConstant::BUILDING_CONSTRUCTION:
    case UserJobConstant::BUILDING_TRANSFORM:
      return Utils::I18N("building_status_under_construction");
    case UserJobConstant::TRAIN_TROOP:
      if (const auto training = TrainTroopTraceData::GetData(job)) {
        const UnitStatsConfigCell* unit = ConfigRefer::UnitStatsConfig().Find(training->i_troop);
        return Utils::I18NEX("id_training_in_progress", unit ? unit->LocName() : "",
                             AmountFormat::Whole(training->troop_count));
      }
      break;
    case UserJobConstant::RESOURCE_COMBINE:
      if (const auto making = ResourceCombineTraceData::GetData(job)) {
        const ResourceMainConfigCell* resource = ConfigRefer::ResourceMainConfig().Find(making->i_resource);
        return Utils::I18NEX("resource_processing_item_description", resource ? resource->LocName() : "",
                             AmountFormat::Whole(making->count));
      }
      break;
    case UserJobConstant::RESEARCH:
      if (const auto research = ResearchTraceData::GetData(job)) {
        return ModuleRefer::ResearchModule().GetResearchNameByMainId(research->i_research);
      }
      break;
    case UserJobConstant::FORGE_EQUIPMENT:
      if (const auto forging = ForgeEquipmentTraceData::GetData(job)) {
        const EquipmentMainConfigCell* equipment =
            ConfigRefer::EquipmentMainConfig().Find(forging->i_equipment);
        // Two lookups are needed, as the name stands in the item's row: the equipment's Id is
        // text, so "1203" becomes item 1203. A missing equipment row gives 0, and an item that
        // isn't found gives an empty name.
        const int32_t itemId = equipment ? Json(equipment->Id).AsInt() : 0;  // its name is the item's number
        const ItemlistConfigCell* item = ConfigRefer::ItemlistConfig().Find(itemId);
        return Utils::I18NEX("building_status_equipment_crafting", item ? item->LocName() : "");
      }
      break;
    case UserJobConstant::BEAST_HEALING:
      if (const auto healing = BeastHealingTraceData::GetData(job)) {
        const BeastConfigCell* beast = ConfigRefer::BeastConfig().Find(healing->i_beast);
        return Utils::I18NEX("building_status_beast_healing", beast ? beast->LocName() : "");
      }
      break;
    case UserJobConstant::FIRST_BEAST:
      return Utils::I18N("beast_tutorial_unlocking_status");
    default:
      break;
  }
  return Given().tipInfo;
}

// Chosen anew on each tick, with the free finish before help. With 300 free, a building job that
// may ask for help shows the help button at 301 left and the free one from 300 on. Without a job
// both are hidden.
void CityTimerbarUIMediator::Tick(float delta) {
  TimerbarUIMediator::Tick(delta);
  const auto& job = Given().jobData;
  ShowTopButton(!job                     ? nullptr
                : CanFinishForFree(*job) ? _buttonFree.Get()
                : CanAskForHelp(*job)    ? _buttonHelp.Get()
                                         : nullptr);
}

// Null hides both buttons. One of the two callbacks runs on each call, and so on each tick, not
// only when the button changes; the owner's handlers have to bear being repeated.
void CityTimerbarUIMediator::ShowTopButton(engine::Button* button) {
  SetVisible(_buttonHelp, button == _buttonHelp.Get());
  SetVisible(_buttonFree, button == _buttonFree.Get());
  if (button != nullptr && button == _buttonFree.Get()) {
    Place().SetAsLastSibling();  // the bar of the building behind would cover it
  }
  (button ? Given().onFreeHelpShow : Given().onFreeHelpClose)();
}

void CityTimerbarUIMediator::OnHelpBtnClick() {
  // Asked again at the tap, since the button shows the state of the last tick: the job may have
  // ended or been helped since. The button is visible only while there is a job, so jobData is set
  // here.
  if (!CanAskForHelp(*Given().jobData) || Given().jobData->IsFinished()) {
    return;
  }
  AllianceModule& alliance = ModuleRefer::AllianceModule();
  // The alliance module, not this window, is named as the receiver of the reply, and the lambda
  // captures nothing, so the message doesn't depend on the bar still being open.
  alliance.SendAllianceAskHelp(JobId(), _buttonHelp).Then(&alliance, [] {
    Toast("toast_embassy_timer_help_request");
  });
}

void CityTimerbarUIMediator::OnFreeBtnClick() {
  ModuleRefer::BuildingsModule().SendSpeedUpFree(JobId(), engine::RectOf(_buttonFree->Object()));
}

// The handler takes no event and so can't tell which job was deleted. It asks for the time left of
// its own job and closes at zero or below, which keeps the bar open when some other job goes. A
// TimerBarRemoveEvent is matched by job id in the base.
void CityTimerbarUIMediator::OnJobDelete() {
  if (ModuleRefer::JobModule().GetJobLeftTime(JobId()) <= 0) {
    CloseSelf();
  }
}
