// One of the three pieces.
#include "game/features/dungeon_run/hud/equip_slot.h"

#include "framework/core/n_logger.h"
#include "game/features/dungeon_run/backpack/equip_data.h"
#include "game/features/dungeon_run/parameters.h"

REGISTER_PART(BeastDungeonEquipSlotComponent);

void BeastDungeonEquipSlotComponent::Describe(WindowDescription<Self>& part) {
  part.Size(76, 76);
  Pane slot = part.Stack(BIND(_button, "p_btn_equipment")).On("sp_inset").Grow().OnClick(&Self::OnClick);
  slot.Image(BIND(_iconEquipmentEmpty, "p_icon_equipment_empty"), "sp_sign_plus")
      .Size(30, 30)
      .At(Edge::Middle, {0, 0});
  slot.Image(BIND(_iconEquipment, "p_icon_equipment")).Size(62, 62).At(Edge::Middle, {0, 0});
}

void BeastDungeonEquipSlotComponent::Show(const DungeonEquipSlotData& slot) {
  Bind();
  _data = std::make_shared<DungeonEquipSlotData>(slot);
  NLogger::Log(slot.ToString());
  if (slot.HasEquip()) {
    ShowSprite(_iconEquipment, slot.Icon());
  }
  SetVisible(_iconEquipment, slot.HasEquip());
  SetVisible(_iconEquipmentEmpty, !slot.HasEquip());
}

void BeastDungeonEquipSlotComponent::OnClick() {
  if (_data && _data->HasEquip()) {
    Open<BeastDungeonBackpackTipUIMediator>(
        {.target = Ref<engine::Transform>(&Place()), .id = _data->ItemId(), .handler = _data->EquipData()});
  }
}
