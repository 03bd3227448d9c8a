/*
 * Shows the amount of one resource with its icon and a button for getting more. Show finds the
 * resource through a game constant and must come first, since the other methods dereference what
 * it has found. After that the event for changed resources keeps the amount up to date.
 */
#include "game/features/equipment/equipment_currency.h"

#include "data/config/game_configs.h"
#include "data/config/resources.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/costs/resource_need.h"
#include "game/ui/kit.h"

REGISTER_PART(EquipmentCurrencyBar);

const ResourceMainConfigCell* ResourceOfConstant(const char* constant) {
  // Two steps: the constant's row holds a value, and that value is the key of the resource.
  const auto* row = ConfigRefer::GameConfigsConfig().Find(constant);
  return row ? ConfigRefer::ResourceMainConfig().Find(row->Value) : nullptr;
}

void EquipmentCurrencyBar::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row().Light().Spacing(6);
  row.Image(BIND(_icon, "icon_currency")).Size(36, 36);
  row.Text(BIND(_value, "p_value_currency")).Bold().Fit();
  row.IconButton({}, "sp_btn_plus", &Self::OnGetMoreClicked).Name("p_btn_get_more_1").Size(40, 40);
}

void EquipmentCurrencyBar::Show(const char* constant) {
  _resource = ResourceOfConstant(constant);
  Object().SetActive(_resource != nullptr);
  if (_resource != nullptr) {
    ShowSprite(_icon, _resource->Icon);
    Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::UpdateValue);
    // The event tells only of later changes, so the first amount is set here.
    UpdateValue();
  }
}

void EquipmentCurrencyBar::UpdateValue() {
  _value->SetText(
      AmountFormat::Whole(ModuleRefer::ResourceModule().GetResourceAmount(_resource->InternalId)));
}

void EquipmentCurrencyBar::OnGetMoreClicked() {
  ResourceNeed::OpenGetMore(*_resource);
}
