// Follows the builders' jobs.
#include "game/features/hud/jobs/building_queue_button.h"

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/job.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/ui/sprite_helper.h"
#include "util/localization/time_texts.h"

REGISTER_PART(BuildingQueueOriginButton);
REGISTER_PART(BuildingQueueExtraButton);

namespace {

/// Where a building job runs, and which builder does it; nothing for other jobs.
struct Work {
  int32_t building = 0;
  int32_t slot = 0;
  std::string queue;
};

Work WorkOf(const std::shared_ptr<IJob>& job) {
  if (const auto construction = ConstructionTraceData::GetData(job)) {
    return {construction->i_building, construction->i_slot, construction->queue};
  }
  if (const auto transform = TransformTraceData::GetData(job)) {
    return {transform->i_building, transform->i_slot, transform->queue};
  }
  return {};
}

const BuildingTypeConfigCell* TypeOf(const std::shared_ptr<IJob>& job) {
  const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(WorkOf(job).building);
  return building ? ConfigRefer::BuildingTypeConfig().Find(building->Type) : nullptr;
}

bool IsFree(const IJob& job) {
  return static_cast<float>(job.LeftTime()) <= ModuleRefer::JobModule().BuildingFreeSppedupTime();
}

}  // namespace

template <class T>
void BuildingQueueButton::DescribeFaces(WindowDescription<T>& part) {
  using Self = T;
  part.Plain().Size(88, 104);
  part.Bind(FIELD(_rotator), "p_btn_rotate");
  part.Bind(FIELD(_frontSide), "p_front_side").In("p_btn_rotate");
  part.Bind(FIELD(_unfreeProgressImg), "p_progress_unfree").In("p_front_side");
  part.Bind(FIELD(_freeProgressImg), "p_progress_free").In("p_front_side");
  part.Bind(FIELD(_hammerIcon), "p_icon_builder").In("p_front_side");
  part.Bind(FIELD(_backSide), "p_back_side").In("p_btn_rotate");
  part.Bind(FIELD(_buildIcon), "p_icon_building").In("p_back_side");
  part.Bind(FIELD(_freeText), "p_text_free").Label("id_uppercase_free");
  part.Bind(FIELD(_valueText), "p_value_time");
  part.Bind(FIELD(_effect), "p_effect");
}

void BuildingQueueButton::OnRegister() {
  EventManager::Instance().AddListener(JobChangedEvent::NAME, To<&BuildingQueueButton::OnJobChanged>(this));
  UpdateView();
  UpdateStatus();
}

void BuildingQueueButton::OnRemove() {
  EventManager::Instance().RemoveListener(JobChangedEvent::NAME,
                                          To<&BuildingQueueButton::OnJobChanged>(this));
  curTweenr.Stop();
}

void BuildingQueueButton::OnEnable() {
  _status = Status::None;
  if (_rotator) {
    UpdateStatus();
  }
}

void BuildingQueueButton::ShowEffect(const Ref<engine::SceneObject>& effect, bool isShown) {
  if (effect) {
    effect->SetActive(isShown);
  }
}

void BuildingQueueButton::OnJobChanged(const IEvent& event) {
  if (WorkOf(static_cast<const JobChangedEvent&>(event).Job).queue == GetBuilderQueueType()) {
    UpdateView();
    UpdateStatus();
  }
}

void BuildingQueueButton::UpdateView() {
  _frontSide->SetActive(true);
  _hammerIcon->Object().SetActive(true);
  _unfreeProgressImg->Object().SetActive(false);
  _freeProgressImg->Object().SetActive(false);
  _freeText->Object().SetActive(false);
  _valueText->SetText("");
  _backSide->SetActive(false);
  if (!HasJob()) {
    if (_state != ButtonState::idle) {
      _state = ButtonState::idle;
      ReleaseSprite(_buildIcon);
    }
    return;
  }
  const BuildingTypeConfigCell* type = TypeOf(GetJob());
  if (type == nullptr) {
    return;
  }
  if (_state != ButtonState::busy) {
    _state = ButtonState::busy;
    ShowSprite(_buildIcon, type->ImagePath);
  }
  Turn();
}

void BuildingQueueButton::Turn() {
  curTweenr.Stop();
  if (!HasJob()) {
    return;
  }
  _rotator->SetLocalEulerAngles({0, 0, 0});
  curTweenr = engine::TweenLocalRotation(*_rotator, {0, 90, 0}, 1).SetDelay(1).OnComplete([this] {
    _rotator->SetLocalEulerAngles({0, 0, 0});
    if (HasJob()) {
      ProcessFlip();
      Turn();
    }
  });
}

void BuildingQueueButton::ProcessFlip() {
  _positive = !_positive;
  _frontSide->SetActive(_positive);
  _backSide->SetActive(!_positive);
}

void BuildingQueueButton::OnTick(float) {
  UpdateStatus();
  if (!HasJob()) {
    UpdateView();
    return;
  }
  const std::shared_ptr<IJob> job = GetJob();
  if (!job) {
    return;
  }
  const bool isFree = IsFree(*job);
  _freeProgressImg->Object().SetActive(isFree);
  _freeText->Object().SetActive(isFree);
  _unfreeProgressImg->Object().SetActive(!isFree);
  _freeProgressImg->SetFillAmount(job->PastPercent());
  _unfreeProgressImg->SetFillAmount(job->PastPercent());
  _valueText->SetText(Utils::FormatSimpleTime(job->LeftTime()));
}

void BuildingQueueButton::OnButtonClick() {
  const std::shared_ptr<IJob> job = GetJob();
  if (!job) {
    return;
  }
  ModuleRefer::CityModule().TryMove2Slot(WorkOf(job).slot, true);
  if (IsFree(*job)) {
    ModuleRefer::BuildingsModule().SendSpeedUpFree(job->JobId(), nullptr);
  }
}

void BuildingQueueOriginButton::Describe(WindowDescription<Self>& part) {
  DescribeFaces(part);
}

bool BuildingQueueOriginButton::HasJob() const {
  return !ModuleRefer::JobModule().IsFreeBuildQueueIdle();
}

std::shared_ptr<IJob> BuildingQueueOriginButton::GetJob() const {
  const JobModule& jobs = ModuleRefer::JobModule();
  return jobs.GetUserJob(jobs.GetFreeBuildQueueJobId());
}

void BuildingQueueOriginButton::UpdateStatus() {
  _status = HasJob() ? Status::Working : Status::Idle;
  ShowEffect(_effect, _status == Status::Idle);
}

void BuildingQueueExtraButton::Describe(WindowDescription<Self>& part) {
  DescribeFaces(part);
  part.Bind(FIELD(_effect2), "p_effect_2");
}

bool BuildingQueueExtraButton::HasJob() const {
  return !ModuleRefer::JobModule().IsPaidBuildQueueIdle();
}

std::shared_ptr<IJob> BuildingQueueExtraButton::GetJob() const {
  const JobModule& jobs = ModuleRefer::JobModule();
  return jobs.GetUserJob(jobs.GetPaidBuildQueueJobId());
}

void BuildingQueueExtraButton::UpdateStatus() {
  _status = !ModuleRefer::JobModule().IsPaidBuildQueueUnlock() ? Status::Locked
            : HasJob()                                         ? Status::Working
                                                               : Status::Idle;
  ShowEffect(_effect, _status == Status::Idle);
  ShowEffect(_effect2, _status == Status::Locked);
}

void BuildingQueueExtraButton::OnTick(float delta) {
  BuildingQueueButton::OnTick(delta);
  if (_status == Status::Idle) {
    _valueText->SetText(Utils::FormatSimpleTime(ModuleRefer::JobModule().GetPaidBuildQueueValidTime()));
  }
}

void BuildingQueueExtraButton::OnButtonClick() {
  if (ModuleRefer::JobModule().IsPaidBuildQueueUnlock()) {
    BuildingQueueButton::OnButtonClick();
  } else {
    UIManager::Instance().Open(UINameConstant::ExtraBuilderUIMediator);
  }
}
