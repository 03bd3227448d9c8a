// RecycleUIMediator: repairs damaged resources, for time or at once for diamonds.
#include "data/city_constant.h"
#include "data/config/resources.h"
#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/building_samples.h"
#include "game/features/buildings/heal/heal_window.h"
#include "game/ui/costs/ask_for_diamonds.h"

// Lets the player choose damaged resources and repair them, over time or at once for diamonds.
// UpdateSelectedView prices the choice by time alone and passes the result to the base class for
// display. The click handlers send the chosen units through HealModule; instant repair and
// cancelling ask the player first.
class RecycleUIMediator : public BaseHealUIMediator {
 public:
  using Self = RecycleUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Screen("id_uppercase_recycling").Sample([] {
      return BuildingSamples::Tile(CityConstant::RECYCLING_CENTER);
    });
    DescribeWith(window, {.about = "recycling_subtitle",
                          .room = "recycling_capacity",
                          .treat = "recycling_uppercase_repair",
                          .cancel = "recycling_uppercase_cancel",
                          .nothingHere = "recycling_nothing_description"});
  }

 private:
  std::shared_ptr<UnitInfo> NewUnit() const override { return std::make_shared<RecycleInfo>(); }
  std::pair<int32_t, int32_t> PlaceOf(int32_t unitId) const override {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(unitId);
    // An unknown resource ranks as 0. The second half is constant, so resources of equal priority
    // tie.
    return {resource ? resource->Priority : 0, 0};
  }
  std::span<const SelectStatus> SelectSteps() const override {
    // Recommond is left out, since no resource cost limits how much can be repaired. Static, so
    // that the returned span stays valid.
    static constexpr SelectStatus steps[] = {SelectStatus::Max, SelectStatus::Empty};
    return steps;
  }
  void UpdateSelectedView() override;
  void OnHealClick() override;
  void OnInstantClick() override;
  void OnCancelClick() override;
};
REGISTER_WINDOW(RecycleUIMediator);

void RecycleUIMediator::UpdateSelectedView() {
  const HealModule& heal = ModuleRefer::HealModule();
  // A local is enough here: no click handler reads the cost afterwards.
  const HealModule::Cost cost = heal.CalculateRepairCost(_unitInfos);
  const int64_t seconds = heal.GetBenefitRepairTimeCost(cost.seconds);
  // The empty resource list makes the instant price rest on the time and the building type.
  ShowCost(cost.count, seconds, heal.GetInstantCost(seconds, BuildingType(), {}));
}

void RecycleUIMediator::OnHealClick() {
  // Sent without a check for lacking resources, because repairing over time asks for none.
  ModuleRefer::HealModule().SendRepairResource(Given().tileData->i_slot, ChosenUnits(_unitInfos), _healBtn);
}

void RecycleUIMediator::OnInstantClick() {
  const int64_t price = _instantPrice->Price();
  // Slot, choice and price are fixed before the question opens. The lambda still needs the window
  // for its button, so it is bound weakly below.
  const auto repair = [this, slot = Given().tileData->i_slot, chosen = ChosenUnits(_unitInfos), price] {
    ModuleRefer::HealModule().SendInstantRepairResource(slot, chosen, price, _instantBtn);
  };
  AskForDiamonds("id_uppercase_confirm", Utils::I18N("id_instant_speedup_tip"), price, Weakly(this, repair));
}

void RecycleUIMediator::OnCancelClick() {
  Ask("id_uppercase_confirm", "recycling_cancel_confirm").Risky().OnYes(this, [this] {
    // The slot is read when the player says yes, not when the question opens.
    ModuleRefer::HealModule().SendCancelRecycle(Given().tileData->i_slot, _cancelBtn);
  });
}
