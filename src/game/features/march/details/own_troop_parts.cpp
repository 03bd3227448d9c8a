/*
 * Fills two widgets with counts of the player's own troops, read from the city data and the unit
 * tables. TroopDetailComponent clears and rebuilds its lines on each SetData, while
 * UnitTypeComponent first stores its type and callback, so that UpdateUI can be called again later
 * to refresh the numbers alone. Without city data both stop before they show a number.
 */
#include "game/features/march/details/own_troop_parts.h"

#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "util/ui/ui_utils.h"

REGISTER_PART(TroopDetailComponent);
REGISTER_PART(UnitTypeComponent);

void TroopDetailComponent::Describe(WindowDescription<Self>& part) {
  part.Part(BIND(_header));
  part.Repeat<UnitCountComponent>(BIND(_lines), 3);
}

void TroopDetailComponent::SetData(const std::string& unitType, TroopFrom troopIn) {
  // Cleared ahead of the checks, so a missing city or an unknown type leaves an empty list instead
  // of the previous type's lines.
  _lines->Clear();
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  const auto* type = ConfigRefer::UnitTypeConfig().Find(unitType);
  if (!city || type == nullptr) {
    return;
  }
  _header->SetData(*type);
  for (const auto* unit : ConfigRefer::UnitStatsConfig().GetAllUnitWithUnitType(type->InternalId)) {
    const int32_t id = unit->InternalId;
    const bool isHidden = troopIn == TroopFrom::Troop_In_Dugout;
    // Kinds with a count of zero get no line. With 300 of 1200 troops in the city, the text is the
    // short form of 300, a slash and the short form of 1200; for the dugout it is the dugout's
    // count alone.
    if (const int64_t count = isHidden ? city->GetDugoutTroopCount(id) : city->GetTotalTroopCount(id);
        count > 0) {
      const std::string atHome = isHidden ? "" : AmountFormat::Short(city->GetCityTroopCount(id)) + "/";
      _lines->Add<UnitCountComponent>().SetData(id, atHome + AmountFormat::Short(count));
    }
  }
}

void UnitTypeComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow().OnClick(&Self::OnClicked);
  row.Image(BIND(_imageIcon, "icon_troop_type_1")).Size(48, 48);
  row.Text(BIND(_textCount, "p_value_troop_type_1")).Bold();
}

void UnitTypeComponent::SetData(std::string troopType, Callback clickCallback) {
  _troopType = std::move(troopType);
  _clickCallback = std::move(clickCallback);
  UpdateUI();
}

void UnitTypeComponent::UpdateUI() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  if (!city) {
    return;
  }
  // An unknown type keeps the icon it had, but its counts are still written below.
  if (const auto* type = ConfigRefer::UnitTypeConfig().Find(_troopType)) {
    ShowSprite(_imageIcon, type->IconPath());
  }
  _textCount->SetText(UIUtils::GetStandardDisplayText(city->GetTroopCountInCity(_troopType),
                                                      city->GetTotalTroopCount(_troopType)));
}
