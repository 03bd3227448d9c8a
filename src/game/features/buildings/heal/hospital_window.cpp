// HospitalUIMediator: heals wounded troops, for resources and time or at once for diamonds.
#include "data/city_constant.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/building_samples.h"
#include "game/features/buildings/heal/heal_window.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/costs/resource_requirement_item.h"
#include "net/requests/city.h"

// Lets the player choose wounded troops and heal them, over time for resources or at once for
// diamonds. UpdateSelectedView works out the cost of the choice, keeps it in _cost and shows it;
// OnHealClick later compares that same _cost with what the player owns, so the view has to be
// updated before the click is handled. The unit list, the buttons and the window's parameter come
// from the base class. Requests go out through HealModule, and cancelling finds its slot through
// the running job.
class HospitalUIMediator : public BaseHealUIMediator {
 public:
  using Self = HospitalUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Screen("id_uppercase_hospital").Sample([] {
      return BuildingSamples::Tile(CityConstant::HOSPITAL);
    });
    DescribeWith(window, {.about = "hospital_subtitle",
                          .room = "hospital_capacity",
                          .treat = "id_uppercase_heal",
                          .cancel = "id_uppercase_cancel_healing",
                          .nothingHere = "hospital_no_troops_description"});
  }

 private:
  void OnOpen() override;
  std::shared_ptr<UnitInfo> NewUnit() const override { return std::make_shared<SoldierInfo>(); }
  std::pair<int32_t, int32_t> PlaceOf(int32_t unitId) const override {
    const auto* troop = ConfigRefer::UnitStatsConfig().Find(unitId);
    // The tier is negated so that, in ascending order, higher tiers stand first: tier 4 gives -4
    // and precedes tier 2 at -2. Priority decides within a tier, and an unknown unit gets (0, 0).
    return troop ? std::pair(-troop->Tier, troop->Priority) : std::pair(0, 0);
  }
  std::span<const SelectStatus> SelectSteps() const override {
    // Static, because the span returned only points at the array; a plain local would be gone by
    // the time the caller reads it.
    static constexpr SelectStatus steps[] = {SelectStatus::Recommond, SelectStatus::Max, SelectStatus::Empty};
    return steps;
  }
  void SoldiersSetRecommond() override;
  void UpdateSelectedView() override;
  void OnHealClick() override;
  void OnInstantClick() override;
  void OnCancelClick() override;

  HealModule::Cost _cost;
};
REGISTER_WINDOW(HospitalUIMediator);

void HospitalUIMediator::OnOpen() {
  BaseHealUIMediator::OnOpen();
  // The requirement rows show what the player owns, so they would go stale without this. It leaves
  // the chosen counts as they are.
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::UpdateSelectedView);
}

void HospitalUIMediator::SoldiersSetRecommond() {
  // What earlier units in the list have already claimed, so that two troop types don't count the
  // same stock twice. With 100 of a resource, 6 troops at 10 each reserve 60; the next type at 20
  // each sees 40 left and gets 2.
  Amounts reserved;
  for (const auto& unit : _unitInfos) {
    const auto* troop = ConfigRefer::UnitStatsConfig().Find(unit->unitId);
    if (troop == nullptr) {
      // A unit without a config row keeps the count it had.
      continue;
    }
    int64_t count = unit->totalCount;
    for (const auto& [resource, each] : troop->HealingResource) {
      const int64_t left = ModuleRefer::ResourceModule().GetResourceAmount(resource) - reserved.Get(resource);
      // The scarcest resource sets the count. A price of 0 limits nothing and must not reach the
      // division.
      count = each > 0 ? std::max<int64_t>(0, std::min(count, left / each)) : count;
    }
    unit->selectedCount = count;
    // A second loop, because the count is final only after the first has seen the whole price
    // list.
    for (const auto& [resource, each] : troop->HealingResource) {
      reserved[resource] += count * each;
    }
  }
}

void HospitalUIMediator::UpdateSelectedView() {
  const HealModule& heal = ModuleRefer::HealModule();
  _cost = heal.CalculateHealCost(_unitInfos);
  // The adjusted time is both shown and priced, so the two agree.
  const int64_t seconds = heal.GetBenefitHealTimeCost(_cost.seconds);
  ShowCost(_cost.count, seconds,
           heal.GetInstantCost(seconds, BuildingType(), heal.GetBenefitHealResourceCost(_cost.resources)));
  // The rows are rebuilt on each call; without clearing, those of the last choice would remain.
  _resources->ClearAllRequirement();
  for (const auto& [resource, amount] : _cost.resources) {
    _resources->AddRequirement(resource, ModuleRefer::ResourceModule().GetResourceAmount(resource), amount);
  }
}

void HospitalUIMediator::OnHealClick() {
  const Amounts lacking = ModuleRefer::ResourceModule().GetLackResources(_cost.resources);
  // Slot and choice are taken at the click, so changing the selection while an offer is open
  // doesn't change what is sent.
  const auto heal = [this, slot = Given().tileData->i_slot,
                     chosen = ChosenUnits(_unitInfos)](int64_t diamond) {
    ModuleRefer::HealModule().SendHealTroops(slot, diamond, chosen, _healBtn).Then(this, &Self::CloseSelf);
  };
  if (lacking.empty()) {
    heal(0);
  } else {
    // The offer may be answered after this window has gone, and the lambda uses its members, hence
    // the weak binding.
    OfferWithDeed(_healBtn, lacking, Weakly<int64_t>(this, heal));
  }
}

/// The answer to HEAL may close this window under the question.
void HospitalUIMediator::OnInstantClick() {
  // Read once, so the price the player confirms is the price that is sent.
  const int64_t price = _instantPrice->Price();
  AskForDiamonds(
      "id_uppercase_confirm", Utils::I18N("id_instant_speedup_tip"), price,
      [price, slot = Given().tileData->i_slot, chosen = ChosenUnits(_unitInfos), button = _instantBtn] {
        ModuleRefer::HealModule().SendInstantHealTroops(slot, chosen, price, button);
      });
}

void HospitalUIMediator::OnCancelClick() {
  const int64_t job = ModuleRefer::HealModule().GetHealingJob(BuildingType());
  // The slot comes from the job's trace and not from the window's parameter. Without a trace the
  // click does nothing.
  if (const auto trace = HealTroopTraceData::GetData(ModuleRefer::JobModule().GetUserJob(job))) {
    Ask("id_uppercase_confirm", "hospital_heal_confirm").Risky().OnYes(this, [this, slot = trace->i_slot] {
      ModuleRefer::HealModule().SendCancelHealTroops(slot, _cancelBtn);
    });
  }
}
