/*
 * Decides whether a cost line shows its button, how it is labelled and where a press leads. These
 * choices rest on one split into resources, combined items and other items, so a change to one
 * must be matched in the others.
 */
#include "game/features/equipment/forge/enhance_material.h"

#include "data/config/items.h"
#include "data/config/shop.h"
#include "game/features/inventory/items/parameters.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/kit.h"

REGISTER_PART(EnhanceMaterialItem);

bool EnhanceMaterialItem::IsCombined() const {
  constexpr int32_t Combine = 2;
  const auto* item = ConfigRefer::ItemlistConfig().Find(operationData->ItemID);
  return !operationData->IsResource && item && item->UseType == Combine;
}

bool EnhanceMaterialItem::CanShowButton() const {
  // The condition covers resources and combined items together: these show the button only while
  // too few are owned, so 10 owned of 10 needed hides it.
  return operationData->IsResource || IsCombined()
             ? OwnedAmount(operationData->ItemID) < operationData->Value
             : ConfigRefer::ShopLinkConfig().GetNormalByItemId(operationData->ItemID) != nullptr;
}

void EnhanceMaterialItem::SetButton() {
  RequirementItem::SetButton();
  SetVisible(operationButton, CanShowButton());
  operationButton->Object().GetInChildren<engine::Text>(true)->SetText(
      Utils::I18N(IsCombined() ? "id_uppercase_synthesize" : "id_uppercase_get_more"));
}

void EnhanceMaterialItem::OnOperiationPressed() {
  if (!operationData) {
    return;
  }
  if (operationData->IsResource) {
    OpenResourceOffers();
  } else if (IsCombined()) {
    Open<InventoryItemSynthesizeUIMediator>({.itemId = operationData->ItemID});
  } else {
    OpenItemOffer();
  }
}
