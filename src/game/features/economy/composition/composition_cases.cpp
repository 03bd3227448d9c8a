// Counts, costs and times of orders.
#include "game/features/economy/composition/composition_cases.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "data/config/building_type.h"
#include "data/config/common.h"
#include "data/job.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/composition/parameters.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/costs/resource_requirement_item.h"

// Works out what an order needs, how long it takes and what it costs in diamonds, and shows a
// running order or the level that a locked resource asks for. For a new order, OnFeed sets up the
// slider, the slider decides _count, and UpdateUI derives all the shown figures from _count. The
// running order has no figures of its own: Tick hands it the job, and its buttons act on the job
// they were last given. Clicks leave through delegates, so no request is sent from here.
REGISTER_PART(ResourceCompositeNormalComponent);
REGISTER_PART(ResourceCompositeOnGoingComponent);
REGISTER_PART(ResourceCompositeLockedComponent);

void ResourceCompositeNormalComponent::Describe(WindowDescription<Self>& part) {
  part.Part(BIND(_resourceRequireItem, "p_resource_requirement"));
  part.Part(BIND(_slider, "p_group_slider"));
  part.Foot()
      .Button(BIND(_btnInstant, "p_btn_instant"), "id_uppercase_finish_now", &Self::OnInstantClicked)
      .Price(BIND(_instantDiamondText))
      .Yellow();
  part.Foot()
      .Button(BIND(_btnComposite, "p_btn_composite"), "id_uppercase_manufacture", &Self::OnComposeClicked)
      .Detail("sp_icon_time", BIND(_compositeTime, "p_text_composite_time"));
}

void ResourceCompositeNormalComponent::OnBound() {
  Listen().On(_slider->valueChanged, &Self::OnSliderChanged);
}

void ResourceCompositeNormalComponent::OnFeed(const ResourceMainConfigCell& resource) {
  const auto* subType = resource.SubType2Cell();
  // Without a subtype there is no capacity to ask for, so _count and the shown figures stay as
  // they were.
  if (subType == nullptr) {
    return;
  }
  const int64_t most = ModuleRefer::ResourceModule().GetResourceCompositeCapacity(subType->Id);
  // The range goes up to the capacity, not to what the stock allows. With a capacity of 500 and
  // resources for 120, the slider is offered 120 but can go to 500, and the missing resources are
  // then paid for in diamonds.
  _slider->SetupFor(0, std::min(most, GetRecommandCount()), 0, most);
  // A reference, so that the exchange below writes -1 back into the guide module and the advice
  // holds for one feed only. It can lower the count but not raise it: an advised 50 turns 120 into
  // 50, while an advised 200 leaves 120 and is used up all the same.
  if (int64_t& advised = ModuleRefer::GuideModule().TargetCount; advised > 0) {
    const int64_t enough = std::exchange(advised, -1);
    if (enough < _slider->CurCount()) {  // otherwise the offer goes on following what comes
      _slider->SetCurCount(enough);
    }
  }
  // Read back from the slider, which has the last word on the count, and needed before UpdateUI,
  // which works from _count.
  _count = _slider->CurCount();
  UpdateUI();
}

// The scarcest ingredient decides. With 100 of one at 3 each and 50 of another at 5 each, the
// divisions give 33 and 10, so the result is 10. A requirement of 0 is treated as 1 to avoid
// dividing by zero, and with no requirements at all the largest int32_t comes back, which OnFeed
// then cuts to the capacity.
int64_t ResourceCompositeNormalComponent::GetRecommandCount() const {
  int64_t count = std::numeric_limits<int32_t>::max();
  for (const auto& [resource, each] : Item().CombineReq) {
    count = std::min(count, ModuleRefer::ResourceModule().GetResourceAmount(resource) / std::max(each, 1));
  }
  return count;
}

Amounts ResourceCompositeNormalComponent::GetLackResources() const {
  Amounts needed;
  for (const auto& [resource, each] : Item().CombineReq) {
    needed[resource] = each * _count;
  }
  return ModuleRefer::ResourceModule().GetLackResources(needed);
}

// Rounded up once for the whole order, not for each unit: 3 units at 1.5 seconds make 4.5, so 5
// seconds.
int64_t ResourceCompositeNormalComponent::GetTotalSeconds() const {
  return static_cast<int64_t>(std::ceil(static_cast<double>(_count) * Item().FinalCombineTime()));
}

// Finishing at once pays for the missing resources and for the whole time; with everything in
// stock only the time is left to pay.
int64_t ResourceCompositeNormalComponent::GetInstantDiamond() const {
  return FormulaHelper::Resources2Diamond(GetLackResources()) +
         FormulaHelper::Time2Diamond(static_cast<float>(GetTotalSeconds()), TimeCategory::ResourceCombine);
}

void ResourceCompositeNormalComponent::UpdateUI() {
  // The rows are built anew for each count, so the old ones have to go first.
  _resourceRequireItem->ClearAllRequirement();
  for (const auto& [resource, each] : Item().CombineReq) {
    _resourceRequireItem->AddRequirement(resource, ModuleRefer::ResourceModule().GetResourceAmount(resource),
                                         each * _count);
  }
  _compositeTime->SetText(Utils::FormatSimpleTime(GetTotalSeconds()));
  _instantDiamondText->ShowDiamonds(GetInstantDiamond());
  BrimGUIUtils::ButtonEnable(*_btnInstant, _count > 0);
  BrimGUIUtils::ButtonEnable(*_btnComposite, _count > 0);
}

void ResourceCompositeNormalComponent::OnSliderChanged(int64_t count) {
  _count = count;
  UpdateUI();
}

void ResourceCompositeNormalComponent::OnComposeClicked() {
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::ResourceCompositeUIMediator, "p_btn_composite"));
  // The event above is raised even for a click that is dropped here. Until the end of the last
  // work has been seen, a click may have been meant for the buttons that stood in this place
  // before.
  if (_count <= 0 || !_workEnd.IsSeen()) {
    return;
  }
  const Amounts lacking = GetLackResources();
  // Resource and count are copied, so the order goes out as it was priced even if the slider moves
  // while the offer is open. The button is reached through this, which is why the offer below gets
  // the callback wrapped in Weakly.
  const auto compose = [this, resource = Item().InternalId, count = _count](int64_t diamond) {
    onComposeHandler(resource, count, diamond, _btnComposite);
  };
  if (FormulaHelper::Resources2Diamond(lacking) <= 0) {
    compose(0);
  } else {
    OfferWithDeed(_btnComposite, lacking, Weakly<int64_t>(this, compose));
  }
}

void ResourceCompositeNormalComponent::OnInstantClicked() {
  if (_count > 0 && _workEnd.IsSeen()) {
    // The price is worked out at the click, not taken from the label; whether the player can
    // afford it is for the handler to check.
    onInstantHandler(Item().InternalId, _count, GetInstantDiamond(), _btnInstant);
  }
}

void ResourceCompositeOnGoingComponent::Describe(WindowDescription<Self>& part) {
  Pane order = part.Card().Centered().Grow();
  order.Heading(BIND(_ongoingDescription, "p_text_ongoing"));
  order.Bar(BIND(_slider, "p_progress")).Caption(BIND(_textLeftTime, "p_text_left_time"));
  part.Foot().Button(BIND(_btnCancel, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelClicked).Red();
  part.Foot()
      .Button(BIND(_btnSpeedUp, "p_btn_speed_up"), "id_uppercase_finish_now", &Self::OnSpeedUpClicked)
      .Price(BIND(_textSpeedUpCost));
}

void ResourceCompositeOnGoingComponent::Tick(const std::shared_ptr<IJob>& job) {
  // Kept before the test below, so a null job also replaces the old one and the buttons don't act
  // on an order that is gone.
  _job = job;
  if (!job || job->LeftTime() < 0) {
    return;
  }
  _slider->SetValue(job->PastPercent());
  _textLeftTime->SetText(Utils::FormatSimpleTime(job->LeftTime()));
  _textSpeedUpCost->ShowDiamonds(
      FormulaHelper::Time2Diamond(static_cast<float>(job->LeftTime()), TimeCategory::ResourceCombine));
  const auto trace = ResourceCombineTraceData::GetData(job);
  const auto* resource = trace ? ConfigRefer::ResourceMainConfig().Find(trace->i_resource) : nullptr;
  // If the trace or its resource isn't found, the description keeps its last text while time and
  // price still move on.
  if (resource != nullptr) {
    _ongoingDescription->SetText(Utils::I18N("id_manufacturing_in_progress", "0", resource->LocName(), "1",
                                             AmountFormat::Whole(trace->count)));
  }
}

void ResourceCompositeOnGoingComponent::OnCancelClicked() {
  if (const auto trace = ResourceCombineTraceData::GetData(_job)) {
    // The question stays open for as long as the player likes, and this panel may be gone by the
    // time he answers.
    const auto cancel = Weakly(this, [this] { onCancelComposeHanlder(_btnCancel); });
    Open<ResourceCompositeCancelUIMediator>(
        {.i_resource = trace->i_resource, .count = trace->count, .onCancelCallback = cancel});
  }
}

void ResourceCompositeOnGoingComponent::OnSpeedUpClicked() {
  if (_job) {
    onSpeedupComposeHandler(
        _job->JobId(),
        FormulaHelper::Time2Diamond(static_cast<float>(_job->LeftTime()), TimeCategory::ResourceCombine),
        _btnSpeedUp);
  }
}

void ResourceCompositeLockedComponent::Describe(WindowDescription<Self>& part) {
  Pane condition = part.CardRow().Centered().Grow();
  condition.Image("sp_icon_lock");
  condition.Heading(BIND(_textCondition, "p_text_locked"));
  part.Foot().Button("id_uppercase_go_to", &Self::OnGoUpgradeClicked).Name("p_btn_go_upgrade");
}

void ResourceCompositeLockedComponent::SetData(const ResourceMainConfigCell& resource,
                                               int32_t i_building_type) {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(i_building_type);
  _textCondition->SetText(Utils::I18N("id_level_requirements_tip", "0", resource.CombineBuildingLevelReq, "1",
                                      type ? type->LocName() : ""));
}
