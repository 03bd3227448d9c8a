// Follows the builders' jobs.
#include "game/features/hud/jobs/building_queue_button.h"

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/job.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/goto_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/construction/parameters.h"
#include "game/features/city/city_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"

// Drives the two builders' round buttons, which flip between a hammer and a picture of the
// building in work. The shared base draws, turns and handles clicks, and asks its subclasses
// through HasJob, GetJob and UpdateStatus about their own builder. A change to a job of the
// button's queue resets the faces through UpdateView, and OnTick fills in the ring and the time
// left. Jobs are read anew from JobModule each time; `_state` and `_status` only remember the last
// result.
REGISTER_PART(BuildingQueueOriginButton);
REGISTER_PART(BuildingQueueExtraButton);

namespace {

/// Where a building job runs, and which builder does it; nothing for other jobs.
struct Work {
  int32_t building = 0;
  int32_t slot = 0;
  std::string queue;
};

// Both kinds of trace data have the same three fields, so one template reads either. A job without
// trace data gives zeros and an empty queue name.
template <class TraceData>
Work WorkIn(const std::shared_ptr<IJob>& job) {
  const auto trace = TraceData::GetData(job);
  return trace ? Work{trace->i_building, trace->i_slot, trace->queue} : Work{};
}

// The empty result matters to OnJobChanged: an empty queue name equals neither "free" nor "pay",
// so jobs of other kinds do not disturb the buttons.
Work WorkOf(const std::shared_ptr<IJob>& job) {
  switch (job ? job->JobType() : 0) {
    case UserJobConstant::BUILDING_CONSTRUCTION:
      return WorkIn<ConstructionTraceData>(job);
    case UserJobConstant::BUILDING_TRANSFORM:
      return WorkIn<TransformTraceData>(job);
    default:
      return {};
  }
}

// Goes from the job to its building's row and on to the type's row. Null when either row is not
// found, so the result must be tested.
const BuildingTypeConfigCell* TypeOf(const std::shared_ptr<IJob>& job) {
  const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(WorkOf(job).building);
  return building ? ConfigRefer::BuildingTypeConfig().Find(building->Type) : nullptr;
}

// The limit itself counts as free: with a free time of 300, a job with 300 left is free and one
// with 301 is not. JobModule::CanFreeSpeedup compares the same way.
bool IsFree(const IJob& job) {
  return static_cast<float>(job.LeftTime()) <= ModuleRefer::JobModule().BuildingFreeSppedupTime();
}

}  // namespace

// Gives back the button's pane so that a subclass can lay more on top, as the extra builder does
// with its lock.
template <class T>
Pane BuildingQueueButton::DescribeFaces(WindowDescription<T>& part, const char* name) {
  using Self = T;
  Pane button = part.Size(88, 104).Stack(BIND(_button, name)).Grow().OnClick(&Self::OnButtonClick);
  Pane effect = button.Stack(BIND(_effect, "p_effect")).Size(104, 104).At(Edge::Top, {0, -13}).Hidden();
  effect.Image("sp_glow").Size(104, 104).Tinted({1, 0.88f, 0.48f, 0.55f});
  // Only the two faces lie inside the rotator. The glow and the texts are children of the button
  // itself, so they stay still and readable during a turn.
  Pane rotator = button.Stack(BIND(_rotator, "p_btn_rotate")).Size(78, 78).At(Edge::Top, {0, 0});
  Pane back = rotator.Stack(BIND(_backSide, "p_back_side")).Size(78, 78);
  back.Image("sp_btn_round_blue").Size(78, 78);
  back.Image(BIND(_buildIcon, "p_icon_building")).Size(60, 60).At(Edge::Middle, {0, 0});
  Pane front = rotator.Stack(BIND(_frontSide, "p_front_side")).Size(78, 78);
  front.Image("sp_btn_round").Size(78, 78);
  front.Image(BIND(_unfreeProgressImg, "p_progress_unfree"), "sp_ring").Size(70, 70).At(Edge::Middle, {0, 0})
      .Tinted({0.97f, 0.75f, 0.29f, 1});
  front.Image(BIND(_freeProgressImg, "p_progress_free"), "sp_ring").Size(70, 70).At(Edge::Middle, {0, 0})
      .Tinted({0.65f, 0.86f, 0.35f, 1});
  front.Image(BIND(_hammerIcon, "p_icon_builder"), "sp_icon_idle_queue_builder").Size(48, 48)
      .At(Edge::Middle, {0, 0});
  button.Text(BIND(_freeText, "p_text_free"), "id_uppercase_free").Size(84, 22).At(Edge::Bottom, {0, 22})
      .Small().Light().Bold().Centered();
  button.Text(BIND(_valueText, "p_value_time")).Size(96, 22).At(Edge::Bottom, {0, 0})
      .Small().Light().Bold().Centered();
  return button;
}

void BuildingQueueButton::OnBound() {
  // SetFillAmount in OnTick draws an arc only on images of the filled, radial type: at 0.25 a
  // quarter of the ring is seen.
  for (const Ref<engine::Image>& progress : {_unfreeProgressImg, _freeProgressImg}) {
    progress->SetImageType(engine::Image::ImageType::Filled);
    progress->SetFillMethod(engine::Image::FillMethod::Radial360);
  }
}

void BuildingQueueButton::OnRegister() {
  Listen().Event<JobChangedEvent>(&BuildingQueueButton::OnJobChanged);
  UpdateView();
  UpdateStatus();
}

// The turn's callbacks start one another without end, so the tween must be stopped here or it
// would go on calling a removed button.
void BuildingQueueButton::OnRemove() {
  Listen().End();
  curTweenr.Stop();
}

void BuildingQueueButton::OnEnable() {
  _status = Status::None;
  // Without a rotator the parts are not bound yet, and UpdateStatus would reach for `_effect` too
  // early.
  if (_rotator) {
    UpdateStatus();
  }
}

void BuildingQueueButton::ShowIdleEffect(bool isShown) {
  SetVisible(_effect, isShown);
  _pulse.Run(_effect->Place(), isShown);
}

void BuildingQueueButton::OnJobChanged(const JobChangedEvent& event) {
  if (WorkOf(event.Job).queue == GetBuilderQueueType()) {
    UpdateView();
    // UpdateView has just hidden both rings and cleared the time; ticking at once brings them back
    // without a gap until the next regular tick.
    OnTick(0);
  }
}

void BuildingQueueButton::UpdateView() {
  _positive = true;
  _frontSide->SetActive(true);
  _hammerIcon->Object().SetActive(true);
  _unfreeProgressImg->Object().SetActive(false);
  _freeProgressImg->Object().SetActive(false);
  _freeText->Object().SetActive(false);
  _valueText->SetText("");
  _backSide->SetActive(false);
  if (!HasJob()) {
    // OnTick comes through here each time while there is no job, so the state check lets the
    // picture be released and the turn be stopped only once.
    if (_state != ButtonState::idle) {
      _state = ButtonState::idle;
      ReleaseSprite(_buildIcon);
      Turn();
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
  // The front was put up above, so the turn has to begin again from zero degrees to agree with
  // `_positive`.
  Turn();
}

/// Shows its other face every two seconds, or rests while there is no job.
void BuildingQueueButton::Turn() {
  curTweenr.Stop();
  _rotator->SetLocalEulerAngles({0, 0, 0});
  if (!HasJob()) {
    return;
  }
  // A full cycle lasts two seconds: 0.5 at rest, 1 to reach the edge at 90 degrees, then 0.5 in
  // TurnOn to come back to zero with the other face.
  curTweenr = engine::TweenLocalRotation(*_rotator, {0, 90, 0}, 1)
                  .SetEase(engine::Ease::InQuad)
                  .SetDelay(0.5f)
                  .OnComplete(To<&BuildingQueueButton::TurnOn>(this));
}

void BuildingQueueButton::TurnOn() {
  ProcessFlip();
  // At 90 degrees the button is seen edge-on, so the jump to -90 goes unnoticed. Turning on from
  // 90 to 180 instead would show the new face mirrored.
  _rotator->SetLocalEulerAngles({0, -90, 0});
  curTweenr = engine::TweenLocalRotation(*_rotator, {0, 0, 0}, 0.5f)
                  .OnComplete(To<&BuildingQueueButton::Turn>(this));
}

void BuildingQueueButton::ProcessFlip() {
  _positive = !_positive;
  _frontSide->SetActive(_positive);
  _backSide->SetActive(!_positive);
}

void BuildingQueueButton::OnTick(float) {
  // Comes first because the extra builder's OnTick reads `_status` right after this method
  // returns.
  UpdateStatus();
  if (!HasJob()) {
    UpdateView();
    return;
  }
  const std::shared_ptr<IJob> job = GetJob();
  // HasJob looks only at the id in the city's row, while GetJob needs the job's own row. When that
  // row is absent, the view is left as it was.
  if (!job) {
    return;
  }
  // Both rings get the same fill and this only picks the visible one, so crossing the limit
  // changes the colour without a jump.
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
    ModuleRefer::GuideModule().ExecuteByType(GotoConstant::TYPE_NEXT_BUILDING);
    return;
  }
  ModuleRefer::CityModule().TryMove2Slot(WorkOf(job).slot, true);
  // One click on a job within the free time therefore does both: it moves to the building and
  // sends the free speed-up.
  if (IsFree(*job)) {
    ModuleRefer::BuildingsModule().SendSpeedUpFree(job->JobId(), nullptr);
  }
}

void BuildingQueueOriginButton::Describe(WindowDescription<Self>& part) {
  DescribeFaces(part, "p_btn_builder_original");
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
  ShowIdleEffect(_status == Status::Idle);
}

void BuildingQueueExtraButton::Describe(WindowDescription<Self>& part) {
  Pane button = DescribeFaces(part, "p_btn_builder_extra");
  Pane notHired = button.Stack(BIND(_effect2, "p_effect_2")).Size(30, 30).At(Edge::TopRight, {0, 0}).Hidden();
  notHired.Image("sp_icon_lock").Size(30, 30);
}

bool BuildingQueueExtraButton::HasJob() const {
  return !ModuleRefer::JobModule().IsPaidBuildQueueIdle();
}

std::shared_ptr<IJob> BuildingQueueExtraButton::GetJob() const {
  const JobModule& jobs = ModuleRefer::JobModule();
  return jobs.GetUserJob(jobs.GetPaidBuildQueueJobId());
}

void BuildingQueueExtraButton::UpdateStatus() {
  // Locked is tested first, since a builder who is not hired may have no job either and would
  // otherwise pass for idle.
  _status = !ModuleRefer::JobModule().IsPaidBuildQueueUnlock() ? Status::Locked
            : HasJob()                                         ? Status::Working
                                                               : Status::Idle;
  // IsOffered reads `_status`, so both calls must follow the assignment. An offered builder glows
  // like an idle one and shows no lock.
  ShowIdleEffect(_status == Status::Idle || IsOffered());
  SetVisible(_effect2, _status == Status::Locked && !IsOffered());
}

bool BuildingQueueExtraButton::IsOffered() const {
  return _status == Status::Locked && ModuleRefer::CityModule().FirstUsingExtraBuildingQueue;
}

void BuildingQueueExtraButton::OnTick(float delta) {
  // The base hides the free text and clears the time when there is no job, so what is shown below
  // has to be set after it. An idle hired builder then shows how long the hire still lasts.
  BuildingQueueButton::OnTick(delta);
  if (IsOffered()) {
    SetVisible(_freeText, true);
  } else if (_status == Status::Idle) {
    _valueText->SetText(Utils::FormatSimpleTime(ModuleRefer::JobModule().GetPaidBuildQueueValidTime()));
  }
}

void BuildingQueueExtraButton::OnButtonClick() {
  if (ModuleRefer::JobModule().IsPaidBuildQueueUnlock()) {
    BuildingQueueButton::OnButtonClick();
  } else {
    Open<ExtraBuilderUIMediator>();
  }
}
