// Shows a job's progress under its building.
#include "game/features/city/overlays/city_timerbar.h"

#include "data/config/beast.h"
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/user_job.h"
#include "engine/ui/widgets.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"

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

bool CanFinishForFree(const IJob& job) {
  return IsBuildingJob(job) && !ModuleRefer::NewbieModule().IsRunning() &&
         ModuleRefer::JobModule().BuildingFreeSppedupTime() >= static_cast<float>(job.LeftTime());
}

bool CanAskForHelp(const IJob& job) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  return player.IsInAllince() && AllowsHelp(job) && !ModuleRefer::JobModule().IsHelped(job.JobId()) &&
         !ModuleRefer::AllianceModule().IsAllianceHelpRequested(player.AllianceID(), player.Uid(),
                                                                job.JobId());
}

}  // namespace

void TimerbarUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain();
  window.Bind(FIELD(_slider), "p_progress_bar_time");
  window.Bind(FIELD(_textTime), "p_progress_bar_time_value").In("p_progress_bar_time");
}

void TimerbarUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  SceneUIMediator::OnOpen(parameter);
  _para = std::dynamic_pointer_cast<TimerbarUIParameter>(parameter);
  _jobID = _para && _para->jobData ? _para->jobData->JobId() : 0;
  Tick(0);
  EventManager::Instance().AddListener(TimerBarRemoveEvent::NAME,
                                       To<&TimerbarUIMediator::OnTimerbarRemove>(this));
}

void TimerbarUIMediator::OnClose(const std::shared_ptr<UIParameter>& parameter) {
  SceneUIMediator::OnClose(parameter);
  EventManager::Instance().RemoveListener(TimerBarRemoveEvent::NAME,
                                          To<&TimerbarUIMediator::OnTimerbarRemove>(this));
}

void TimerbarUIMediator::Tick(float) {
  if (!_para || !_para->jobData) {
    return;
  }
  _slider->SetValue(_para->jobData->PastPercent());
  _textTime->SetText(Utils::FormatSimpleTime(_para->jobData->LeftTime()));
}

void TimerbarUIMediator::OnTimerbarRemove(const IEvent& event) {
  const auto& job = static_cast<const TimerBarRemoveEvent&>(event).Job;
  if (job && job->JobId() == _jobID) {
    CloseSelf();
  }
}

void CityTimerbarUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<TimerbarUIMediator>();
  window.Bind(FIELD(_buttonHelp), "p_btn_help").Click(&Self::OnHelpBtnClick, false);
  window.Bind(FIELD(_helpText), "p_text_help").Label("id_uppercase_help");
  window.Bind(FIELD(_buttonFree), "p_btn_free").Click(&Self::OnFreeBtnClick);
  window.Bind(FIELD(_freeText), "p_text_free").Label("id_uppercase_free");
  window.Bind(FIELD(_imageLeftTip), "p_icon_ongoing_type");
  window.Bind(FIELD(_ongoingDescGo), "p_ongoing_discription");
  window.Bind(FIELD(_ongoingDesc), "p_text_ongoing_discription").In("p_ongoing_discription");
}

void CityTimerbarUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  TimerbarUIMediator::OnOpen(parameter);
  _para = std::dynamic_pointer_cast<CityTimerbarUIParameter>(parameter);
  EventManager::Instance().AddListener(JobDeleteEvent::NAME, To<&CityTimerbarUIMediator::OnJobDelete>(this));
  ShowTopButton(nullptr);
  UpdateUI();
}

void CityTimerbarUIMediator::OnClose(const std::shared_ptr<UIParameter>& parameter) {
  TimerbarUIMediator::OnClose(parameter);
  SpriteManager::Instance().UnLoadSprite(*_imageLeftTip);
  EventManager::Instance().RemoveListener(JobDeleteEvent::NAME,
                                          To<&CityTimerbarUIMediator::OnJobDelete>(this));
  if (_para) {
    _para->onFreeHelpShow = nullptr;
    _para->onFreeHelpClose = nullptr;
  }
}

void CityTimerbarUIMediator::UpdateUI() {
  if (!_para || !_para->jobData) {
    return;
  }
  _imageLeftTip->Object().SetActive(!_para->tipImageName.empty());
  if (!_para->tipImageName.empty()) {
    SpriteManager::Instance().LoadSprite(_para->tipImageName, *_imageLeftTip, "sp_icon_missing");
  }
  if (std::dynamic_pointer_cast<UserJobDatabaseCell>(_para->jobData)) {
    _para->tipInfo = DescribeJob();
  }
  _ongoingDesc->SetText(_para->tipInfo);
  _ongoingDescGo->SetActive(!_para->tipInfo.empty());
}

std::string CityTimerbarUIMediator::DescribeJob() const {
  const std::shared_ptr<IJob>& job = _para->jobData;
  switch (job->JobType()) {
    case UserJobConstant::BUILDING_CONSTRUCTION:
    case UserJobConstant::BUILDING_TRANSFORM:
      return Utils::I18N("building_status_under_construction");
    case UserJobConstant::TRAIN_TROOP:
      if (const auto training = TrainTroopTraceData::GetData(job)) {
        const UnitStatsConfigCell* unit = ConfigRefer::UnitStatsConfig().Find(training->i_troop);
        return Utils::I18NEX("id_training_in_progress", unit ? unit->LocName() : "", training->troop_count);
      }
      break;
    case UserJobConstant::RESOURCE_COMBINE:
      if (const auto making = ResourceCombineTraceData::GetData(job)) {
        const ResourceMainConfigCell* resource = ConfigRefer::ResourceMainConfig().Find(making->i_resource);
        return Utils::I18NEX("resource_processing_item_description", resource ? resource->LocName() : "",
                             making->count);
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
  return _para->tipInfo;
}

void CityTimerbarUIMediator::Tick(float delta) {
  TimerbarUIMediator::Tick(delta);
  if (!_para) {
    return;  // still opening
  }
  const IJob& job = *_para->jobData;
  ShowTopButton(CanFinishForFree(job) ? _buttonFree.Get() : CanAskForHelp(job) ? _buttonHelp.Get() : nullptr);
}

void CityTimerbarUIMediator::ShowTopButton(engine::Button* button) {
  _buttonHelp->Object().SetActive(button == _buttonHelp.Get());
  _buttonFree->Object().SetActive(button == _buttonFree.Get());
  if (_para) {
    (button ? _para->onFreeHelpShow : _para->onFreeHelpClose)();
  }
}

void CityTimerbarUIMediator::OnHelpBtnClick() {
  SoundManager::Instance().PlayUI("sfx_alliance_help");
  if (!_para || !AllowsHelp(*_para->jobData) || _para->jobData->IsFinished()) {
    return;
  }
  AllianceModule& alliance = ModuleRefer::AllianceModule();
  alliance.SendAllianceAskHelp(_jobID, _buttonHelp).Then(&alliance, [] {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_embassy_timer_help_request"));
  });
}

void CityTimerbarUIMediator::OnFreeBtnClick() {
  if (_para) {
    ModuleRefer::BuildingsModule().SendSpeedUpFree(_jobID, engine::RectOf(_buttonFree->Object()));
  }
}

void CityTimerbarUIMediator::OnJobDelete(const IEvent&) {
  if (!_para || !_para->jobData || ModuleRefer::JobModule().GetJobLeftTime(_jobID) <= 0) {
    CloseSelf();
  }
}
