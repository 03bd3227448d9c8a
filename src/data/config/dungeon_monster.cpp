// Base values of dungeon monsters; kinds of dungeon items.
#include "data/config/dungeon_monster.h"

#include "data/config/benefits.h"
#include "util/localization/i18n.h"

// Reads a monster's benefit values by number or by name, and turns the type text of an item into
// an enum and then into a translated name. BaseValue rests on GetBenefit, and the two text methods
// rest on GetItemType.
const ::Benefit* DungeonMonsterConfigCell::GetBenefit(int32_t i_benefit) const {
  const auto found = std::ranges::find(Benefit, i_benefit, &::Benefit::benefit_id);
  // Points into the row's own list, so it must not outlive the row.
  return found == Benefit.end() ? nullptr : &*found;
}

double DungeonMonsterConfigCell::BaseValue(const char* benefit) const {
  const ::Benefit* value = GetBenefit(ConfigRefer::BenefitsConfig().s2i(benefit));
  // A benefit that the monster lacks counts as 0, the same as one whose value is 0.
  return value ? value->benefit_value : 0;
}

DungeonItemConfigCell::ItemType DungeonItemConfigCell::GetItemType() const {
  return Type == IT_CONSUMABLE ? ItemType::Consumable
         : Type == IT_WEAPON   ? ItemType::Weapon
         : Type == IT_ARMOR    ? ItemType::Armor
         : Type == IT_GADGET   ? ItemType::Gadget
                               : ItemType::None;
}

std::string DungeonItemConfigCell::LocType() const {
  switch (GetItemType()) {
    case ItemType::Weapon:
      return Utils::I18N("id_dungeon_weapon");
    case ItemType::Armor:
      return Utils::I18N("id_dungeon_armor");
    case ItemType::Gadget:
      return Utils::I18N("id_dungeon_accessories");
    // Consumables and unknown types have no name here, so LocEquipType fills its text with an
    // empty one.
    default:
      return "";
  }
}

std::string DungeonItemConfigCell::LocEquipType() const {
  return Utils::I18N(ID_EQUIP_TYPE_FORMAT, "0", LocType());
}
