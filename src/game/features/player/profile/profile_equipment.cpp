// Worn pieces show as their items, empty slots as an outline of what belongs there.
#include "game/features/player/profile/profile_equipment.h"

#include <array>

#include "data/config/equipment.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/ui/icons/icon_of.h"

// Draws the six worn pieces in a row and passes presses on. Show reads the piece at each position
// of a lord, wraps it with the handler and slot type, and feeds it to one item. OnFeed then shows
// either the piece's icon or an empty frame with an outline, and OnPressed hands the fed data back
// to the handler.
REGISTER_PART(PlayerEquipmentItem);
REGISTER_PART(PlayerEquipmentSlots);

namespace {

/// By position, which counts from 1.
constexpr std::array SlotOutlines{"sp_icon_equip_helmet", "sp_icon_equip_armor",  "sp_icon_equip_legs",
                                  "sp_icon_equip_boots",  "sp_icon_equip_weapon", "sp_icon_equip_drone"};

}  // namespace

void PlayerEquipmentItem::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Size(84, 84).Stack();
  // The empty frame and the icon share one stack, and OnFeed makes exactly one of them visible.
  Pane empty = slot.Stack(BIND(haveNoEquipment)).On("sp_item_frame_0_empty");
  empty.OnClick(&Self::OnPressed).Also(BIND(haveNoButton));
  empty.Image(BIND(_outline)).Size(48, 48).Tinted({1, 1, 1, 0.35f}).At(Edge::Middle);
  empty.Badge(BIND(redDot));
  slot.Part(BIND(baseIcon)).Size(84, 84);
}

void PlayerEquipmentItem::OnFeed(const PlayerEquipmentData& data) {
  SetVisible(haveNoEquipment, data.equipment == nullptr);
  SetVisible(baseIcon, data.equipment != nullptr);
  if (data.equipment == nullptr) {
    // Slot types count from 1, the array from 0: type 5 takes element 4, the weapon. A type
    // outside 1 to 6 makes at() throw.
    ShowSprite(_outline, SlotOutlines.at(static_cast<size_t>(data.slotType) - 1));
    // Without a handler the slot can't be acted on, so it gets no red dot either.
    SetVisible(redDot, data.callBack && ModuleRefer::EquipmentModule().HaveCanUseByType(data.slotType));
    return;
  }
  const auto icon = IconOf::Item(EquipmentDataExtensions::GetItemInternalID(*data.equipment));
  icon->SetIcon(*baseIcon, Weakly(this, &Self::OnPressed));
}

void PlayerEquipmentItem::OnPressed() {
  // Works on a copy, so the handler stays alive even if its call feeds this item anew.
  if (const PlayerEquipmentData data = Item(); data.callBack) {
    data.callBack(data.equipment, data.slotType);
  }
}

void PlayerEquipmentSlots::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row().Centered();
  row.Part(BIND(item_head));
  row.Part(BIND(item_chest));
  row.Part(BIND(item_feet));
  row.Part(BIND(item_leg));
  row.Part(BIND(item_weapon));
  row.Part(BIND(item_uav));
}

void PlayerEquipmentSlots::Show(const UserInfoDatabaseCell& wearer,
                                const PlayerEquipmentData::Handler& onPressed) {
  int32_t position = 1;
  // item_feet shows the position of the legs, and item_leg that of the feet.
  for (const auto& slot : {item_head, item_chest, item_feet, item_leg, item_weapon, item_uav}) {
    const int32_t worn = wearer.GetEquipmentIDbyPos(position);
    // A negative id means that nothing is worn at this position.
    slot->Feed({.equipment = worn < 0 ? nullptr : ConfigRefer::EquipmentMainConfig().Find(worn),
                .callBack = onPressed,
                .slotType = static_cast<EquipmentModule::SlotType>(position++)});
  }
}
