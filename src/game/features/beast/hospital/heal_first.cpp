// Offers to heal a beast, and goes on when the server has done so.
#include "game/features/beast/hospital/heal_first.h"

#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/march/selection/beast_choice.h"
#include "game/ui/shop_links.h"

namespace {

// Heals the beast for diamonds and calls goOn afterwards. A price of 50 is met by exactly 50; with
// 49 the shop opens and goOn is dropped. A beast already under treatment has that treatment
// finished in its hospital slot, while another one is healed without a slot.
void HealByDiamonds(const BeastDatabaseCell& beast, const Delegate<void()>& goOn) {
  BeastModule& beasts = ModuleRefer::BeastModule();
  if (ModuleRefer::ResourceModule().Diamond() < beasts.GetInstantHealCost(Beasts::IdOf(beast))) {
    Utils::OpenIAPDefaultShop();
  } else if (beast.is_healing != 0) {
    beasts.SendFinishHealRequest(beasts.GetBeastHospitalSlotID(), beast.i_beast, {}).Then(&beasts, goOn);
  } else {
    beasts.SendInstantHealRequest(beast.i_beast, {}).Then(&beasts, goOn);
  }
}

void GoToHospital() {
  if (ModuleRefer::BeastModule().GetBeastHospital()) {
    Open<BeastHospitalUIMeidator>();
  } else {
    Toast("beast_hospital_not_built_tip");
  }
}

}  // namespace

// The beast must not be null, as its fields are read at once. The second button's callback keeps
// its own copy of goOn, since it runs after this function has returned.
void HealFirstIfNeeded(const BeastPointer& beast, Delegate<void()> goOn) {
  if (beast->is_healing == 0 && beast->stamina > 0) {
    goOn();
    return;
  }
  Open<BeastSelectConfirmMediator>(
      {.beastCell = beast,
       .buttonACallback = [](const BeastPointer&) { GoToHospital(); },
       .buttonBCallback = [goOn](const BeastPointer& chosen) { HealByDiamonds(*chosen, goOn); }});
}
