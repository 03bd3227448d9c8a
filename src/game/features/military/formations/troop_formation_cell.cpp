/*
 * Shows the number of a saved formation, counted from 1, and greys its button while the slot is
 * locked. OnFeed enters the cell in its own item, through which the holder of the items can reach
 * it, and checks the lock at once and again whenever benefits change.
 */
#include "game/features/military/formations/troop_formation_cell.h"

#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/military/formations/troop_formation_module.h"

REGISTER_PART(TroopFormationCell);

void TroopFormationCell::Describe(WindowDescription<Self>& part) {
  part.Size(68, 68);
  Pane card = part.Stack(BIND(_card, "p_btn_formation"))
                  .On("sp_btn_blue")
                  .Size(68, 68)
                  .OnClick(&Self::OnTroopFormationClick);
  // Feeding leaves this mark as it is; SetSelect and UnSelected switch it.
  card.Cover(BIND(_selectedTag), "sp_btn_yellow").Hidden();
  card.Text(BIND(_number)).Centered().Light().Large();
  card.Image(BIND(_lock), "sp_icon_lock").Size(26, 26).At(Edge::BottomRight, {0, 0});
}

void TroopFormationCell::OnFeed(const TroopForamtionCellData& slot) {
  Item().troopCellUI = this;
  _number->SetText(std::to_string(slot.index + 1));
  RefrshUI();
  Listen().Event<BenefitsChangedEvent>(&Self::RefrshUI);  // VIP opens one
}

void TroopFormationCell::RefrshUI() {
  const bool isLocked = !ModuleRefer::TroopFormationModule().IsTroopFormationUnlocked(Item().index);
  SetVisible(_lock, isLocked);
  SetGray(_card, isLocked);
}
