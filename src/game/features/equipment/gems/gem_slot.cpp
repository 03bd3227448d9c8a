/*
 * Shows one chip slot of a piece in one of two states, filled or empty, decided on each feed by
 * whether the fed item is a known chip. An empty slot also depends on whether the player owns the
 * piece, and can offer its button as the guide's target. If the module's ChangeSlotID names this
 * slot, the feed ends with an effect. A tap in either state opens the chip window for the piece.
 */
#include "game/features/equipment/gems/gem_slot.h"

#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/gems/chip_looks.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/equipment/gems/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/kit.h"
#include "game/ui/window_effects.h"

REGISTER_PART(EquipmentGemInfoComponent);

void EquipmentGemInfoComponent::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Stack();
  Pane filled = slot.Row(BIND(have_button, "p_chips_slot_equipped")).OnClick(&Self::OnHaveButtonCallBack);
  filled.Image(BIND(gem_icon)).Size(60, 60);
  Pane texts = filled.Column().Spacing(0);
  Pane name = texts.Row();
  name.Text(BIND(have_name)).Bold();
  name.Text(BIND(have_level)).Bold().Fit();
  texts.Repeat<EquipmentBenefitItem>(BIND(benefits)).Spacing(0);
  Pane empty =
      slot.Row(BIND(have_no_button, "p_chips_slot_unequipped")).OnClick(&Self::OnHaveNoButtonCallBack);
  ChipLooks::DescribeEmptySlot(empty, BIND(have_no_icon), 60);
  empty.Paragraph(BIND(have_no_tips)).Small();
  empty.Image(BIND(icon_plus), "sp_btn_plus").Size(36, 36);
  empty.Badge(BIND(have_no_red_dot));
}

void EquipmentGemInfoComponent::OnFeed(const Data& data) {
  // An item that is no chip, such as the default -1, gives null here and so counts as an empty
  // slot.
  const auto* gem = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(data.i_gem_item);
  SetVisible(have_button, gem != nullptr);
  SetVisible(have_no_button, gem == nullptr);
  if (gem != nullptr) {
    UpdateHave(*gem);
  } else {
    UpdateHaveNo();
  }
  PlayEffect(gem != nullptr);
}

void EquipmentGemInfoComponent::UpdateHave(const LordGemMainConfigCell& gem) {
  have_level->SetText(ChipLooks::LevelText(gem));
  have_name->SetText(gem.GetItem()->LocColorName());
  ShowSprite(gem_icon, gem.GetItem()->ImageCentral);
  benefits->SetItems(gem.Benefits);
}

void EquipmentGemInfoComponent::UpdateHaveNo() {
  // The piece's id is -1 when the player doesn't own it. The slot is then only a picture: another
  // text, no plus sign, no red dot and a disabled button.
  const bool isOwned = Item().i_equipment > 0;
  have_no_tips->SetText(Utils::I18N(isOwned ? "id_micro_chip_slot_tip" : "id_microchip_slot"));
  BrimGUIUtils::ButtonEnable(*have_no_button, isOwned);
  SetVisible(icon_plus, isOwned);
  const auto* type = ConfigRefer::LordGemTypeConfig().Find(Item().i_gem_type);
  // A type that the table doesn't know gives -1 in place of a state of the icon.
  have_no_icon->Show(type ? type->EmptyIconCorners : -1);
  // The chips are counted only for an owned piece; one kind of the slot's type in the bag is
  // enough for the dot.
  SetVisible(have_no_red_dot,
             isOwned && ModuleRefer::EquipmentStoneModule().GetGemHaveByType(Item().i_gem_type) > 0);
  const auto* chosen = ModuleRefer::EquipmentModule().Selection().EquipmentGroup;
  Ref<engine::SceneObject>& target = ModuleRefer::GuideModule().CacheTarget;
  // The target is taken only while it is empty, so the first empty slot fed for the chosen group's
  // default piece keeps it and later ones don't replace it.
  if (!target && chosen && chosen->DefaultEquipment == Item().i_equipment) {
    target = &have_no_button->Object();
  }
}

/// Shows once that the slot has just been filled or emptied.
void EquipmentGemInfoComponent::PlayEffect(bool add) {
  // With ChangeSlotID 2, only a component fed with i_slot 2 goes on; the others leave the number
  // alone for it.
  if (Item().i_slot != ModuleRefer::EquipmentStoneModule().ChangeSlotID) {
    return;
  }
  // The number is cleared in the delayed call, together with the effect, so later feeds of the
  // slot stay quiet. Clearing it matters because a feed can come at any time, not just after a
  // change.
  Listen().After(0, [this, add] {
    ModuleRefer::EquipmentStoneModule().ChangeSlotID = -1;
    PlayWindowEffect(_effect,
                     add ? PrefabPathConstant::VFX_UI_EQUIPMENT_PLAYER_CHIPS_ITEM_1
                         : PrefabPathConstant::VFX_UI_EQUIPMENT_PLAYER_CHIPS_ITEM_2,
                     *(add ? gem_icon->Get<engine::Transform>() : have_no_icon->Get<engine::Transform>()));
  });
}

void EquipmentGemInfoComponent::OnHaveNoButtonCallBack() {
  // The guide hears of the tap only if this very button is its target. The event goes out before
  // the window opens.
  if (ModuleRefer::GuideModule().CacheTarget == &have_no_button->Object()) {
    RaiseEvent(SpecialButtonClickEvent(UINameConstant::EquipmentMediator, "p_chips_slot_unequipped"));
  }
  OnHaveButtonCallBack();
}

void EquipmentGemInfoComponent::OnHaveButtonCallBack() {
  Open<EQChipUIMediator>({.i_equipment = Item().i_equipment});
}
