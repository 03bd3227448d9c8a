// One of the three pieces.
#include "game/features/dungeon_run/hud/equip_slot.h"

#include "framework/core/n_logger.h"
#include "game/features/dungeon_run/backpack/equip_data.h"
#include "game/features/dungeon_run/parameters.h"

// Shows one worn piece, or a faint outline of what belongs in the slot. Show takes a copy of the
// slot's data, and a later tap reads that copy to open the tip, so the owner has to call Show
// again after each change.
REGISTER_PART(BeastDungeonEquipSlotComponent);

namespace {

/// What an empty slot is for.
const char* OutlineOf(DungeonEquipSlotData::ItemType type) {
  using enum DungeonEquipSlotData::ItemType;
  // Any type other than weapon and armor falls through to the tooth.
  return type == Weapon  ? "sp_icon_dungeon_claws"
         : type == Armor ? "sp_icon_dungeon_hide"
                         : "sp_icon_dungeon_tooth";
}

}  // namespace

void BeastDungeonEquipSlotComponent::Describe(WindowDescription<Self>& part) {
  part.Size(76, 76);
  Pane slot = part.Stack(BIND(_button, "p_btn_equipment")).On("sp_inset").Grow().OnClick(&Self::OnClick);
  slot.Image(BIND(_iconEquipmentEmpty, "p_icon_equipment_empty"))
      .Size(50, 50)
      .Tinted({0, 0, 0, 0.3f})
      .At(Edge::Middle, {0, 0});
  slot.Image(BIND(_iconEquipment, "p_icon_equipment")).Size(62, 62).At(Edge::Middle, {0, 0});
}

void BeastDungeonEquipSlotComponent::Show(const DungeonEquipSlotData& slot) {
  Bind();
  // The argument is only borrowed for this call, while OnClick needs the data later.
  _data = std::make_shared<DungeonEquipSlotData>(slot);
  NLogger::Log(slot.ToString());
  if (slot.HasEquip()) {
    ShowSprite(_iconEquipment, slot.Icon());
  } else {
    ShowSprite(_iconEquipmentEmpty, OutlineOf(slot.Type()));
  }
  // Only one of the two images got a sprite above. The other is hidden, so that a picture from an
  // earlier Show doesn't remain.
  SetVisible(_iconEquipment, slot.HasEquip());
  SetVisible(_iconEquipmentEmpty, !slot.HasEquip());
}

void BeastDungeonEquipSlotComponent::OnClick() {
  // There is no data before the first Show, and an empty slot has no tip.
  if (_data && _data->HasEquip()) {
    Open<BeastDungeonBackpackTipUIMediator>(
        {.target = Ref<engine::Transform>(&Place()), .id = _data->ItemId(), .handler = _data->EquipData()});
  }
}
