// An empty slot shows its piece in grey, and a red point when that can be had now.
#include "game/features/beast/armory/beast_equipment_slot.h"

#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/beast/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/icons/icon_of.h"

// Fills one slot of a beast with the piece that belongs there and leads to the forge when it is
// clicked. OnFeed looks the piece up by beast, rank and slot and keeps it in _piece, which
// OnItemClick reads later. When there is no such piece, the whole slot is switched off, so
// OnItemClick can count on having one.
REGISTER_PART(BeastEquipmentSlotComponent);

void BeastEquipmentSlotComponent::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Size(80, 80).Stack().Grow();
  slot.Part(BIND(_baseIcon, "p_btn_slot")).Size(80, 80);
  slot.Image(BIND(_emptySlot), "sp_btn_plus").Size(30, 30).At(Edge::BottomRight, {2, 2});
  slot.Badge(BIND(_redDot));
}

void BeastEquipmentSlotComponent::OnFeed(const BeastEquipmentSlotData& slot) {
  _piece = Beasts::PieceFor(slot.beast->i_beast, slot.beast->rank, slot.slotIndex);
  Object().SetActive(_piece != nullptr);
  if (!_piece) {
    return;
  }
  const bool isEmpty = slot.equipmentInternalId == 0;
  IconOf::Item(_piece->ItemId)->SetIcon(*_baseIcon, Weakly(this, &Self::OnItemClick));
  SetGray(_baseIcon, isEmpty);
  SetVisible(_emptySlot, isEmpty);
  // The red point needs an empty slot, the feature opened, and a piece that is either in the bag
  // or can be forged now.
  SetVisible(_redDot, isEmpty && Beasts::IsEquipmentOpen() &&
                          (Beasts::OwnedCount(_piece->ItemId) > 0 || _piece->CanForge()));
}

void BeastEquipmentSlotComponent::OnItemClick() {
  const FeatureOpenModule& features = ModuleRefer::FeatureOpenModule();
  // While the feature is closed, a click tells the player so instead of opening the forge.
  if (features.IsFeatureOpen(FeatureNameConstant::BEAST_EQUIP)) {
    Open<BeastEquipmentForgeUIMediator>({_piece->InternalId, Item().slotIndex, Item().beast});
  } else {
    features.Toast(FeatureNameConstant::BEAST_EQUIP);
  }
}
