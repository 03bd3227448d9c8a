// The right page: a drawing to activate, one to compose from, or a chip.
#include <algorithm>

#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/db/package.h"
#include "framework/core/sound_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/equipment/chips/chip_pages.h"
#include "game/features/equipment/chips/chip_selection.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/ui/benefits/benefit_lists.h"
#include "game/ui/kit.h"
#include "util/localization/quality_color.h"

namespace {

EquipmentStoneModule& Chips() {
  return ModuleRefer::EquipmentStoneModule();
}

/// Chips are of no use to a player without a piece to set them into.
bool HasEquipmentForChips() {
  // Shows a message besides answering, so it suits tap handlers; code that merely draws asks
  // HaveEquipemnt directly.
  if (!EQChipSelectData::HaveEquipemnt()) {
    Toast("toast_forge_equipment_required");
    return false;
  }
  return true;
}

std::string ColoredName(const ItemDrawingConfigCell& drawing) {
  return Utils::GetQualityColoredText(drawing.Quality, Utils::I18N(drawing.Description));
}

/// Chips are paid for only as a whole.
Affordability StateOfCost(const Amounts& cost) {
  // Without a piece for chips the cost counts as Lacking even if the materials are there. Buttons
  // that follow this state look unaffordable, and a tap then explains why through
  // HasEquipmentForChips.
  return EQChipSelectData::HaveEquipemnt() ? AffordabilityOfWhole(cost) : Affordability::Lacking;
}

}  // namespace

// The view of a drawing that is still locked. The base class runs the activation; this class
// supplies the texts, judges the cost and sends the request.
class EQChipActivateItem : public ItemViewRightPageCase0 {
 public:
  static void Describe(WindowDescription<EQChipActivateItem>& page) {
    DescribeWith(page, {.gain = "microchip_activate_to_gain_ability",
                        .tap = "microchip_click_to_check",
                        .deed = "microchip_activate_gallery",
                        .activate = "microchip_activate_gallery"});
  }

 private:
  Affordability StateOf(const Amounts& cost) const override { return StateOfCost(cost); }
  void OnClickActivateBtn() override {
    // Checked ahead of the base handler, so a player without a fitting piece gets the message and
    // the activation does not start.
    if (HasEquipmentForChips()) {
      ItemViewRightPageCase0::OnClickActivateBtn();
    }
  }
  std::string NameOf(const ItemDrawingConfigCell& drawing) const override { return ColoredName(drawing); }
  ItemViewRequirementData Requirements() const override {
    ItemViewRequirementData costs = ItemViewRightPageCase0::Requirements();
    costs.forgeTitleKey = "microchip_forge_need_material";
    costs.forgeHintKey = "microchip_gallery_not_consume";
    return costs;
  }
  std::string ShortfallButton() const override { return Utils::I18N("microchip_activate_gallery"); }
  void Activate(int32_t drawingId, int64_t diamond) override {
    Chips().SendGemActive(drawingId, diamond, _buttonWhileOwned);
  }
};

// The view of an activated drawing, from which chips are composed. The request goes out from the
// callback of WhenPaid, with the diamond amount handed to it.
class EQChipComposeItem : public ItemViewRightPageCase1 {
 public:
  using Self = EQChipComposeItem;
  static void Describe(WindowDescription<Self>& page) { DescribeWith(page, "microchip_uppercase_forge"); }

 private:
  std::string NameOf(const ItemDrawingConfigCell& drawing) const override { return ColoredName(drawing); }
  ItemViewRequirementData Requirements() const override {
    ItemViewRequirementData costs = ItemViewRightPageCase1::Requirements();
    costs.titleKey = "microchip_forge_need_material";
    return costs;
  }
  std::string ShortfallButton() const override { return Utils::I18N("microchip_uppercase_forge"); }
  Affordability StateOf(const Amounts& cost) const override { return StateOfCost(cost); }
  void OnClickForgeBtn() override {
    if (HasEquipmentForChips()) {
      WhenPaid(drawingCell->GetResourceConsumeProduct(),
               [gem = drawingCell->GetInternalId(), button = _buttonWhileOwned,
                piece = Chips().EQChipSelectedData()->i_equipment(),
                slot = Chips().EQChipSelectedData()->Slot()](int64_t diamond) {
                 Chips().SendGemCompose(gem, diamond, piece, slot, button);
               });
    }
  }
};

// The view of a chip the player has, in the bag or in the chosen slot. Equipping and replacing
// share Insert; selling and upgrading send the piece only for an inserted chip and 0 otherwise.
class EQChipOwnItem : public ItemViewRightPageCase2 {
 public:
  using Self = EQChipOwnItem;
  static void Describe(WindowDescription<Self>& page) {
    DescribeWith(page, {.decompose = "id_uppercase_microchip_sell",
                        .remove = "id_uppercase_remove",
                        .equip = "id_uppercase_insert",
                        .replace = "id_uppercase_microchip_switch",
                        .enhance = "id_uppercase_microchip_upgrade"});
  }

  // Asks about the chosen slot, not the chip on show: with a filled slot it is true for a spare
  // from the bag as well.
  bool HasItemInLeftActive() const override { return Chosen()->InlaidChip() > 0; }
  void OnClickEquipBtn() override;
  // Needs no check for a piece, unlike equipping, since replacing presumes a chip that already
  // sits in one.
  void OnClickReplaceBtn() override { Insert(_replaceBtn); }

 private:
  static const std::shared_ptr<EQChipSelectData>& Chosen() { return Chips().EQChipSelectedData(); }

  std::string ExpResource() const override { return ResourceConstant::LORD_EQUIPMENT_STONE; }
  Affordability StateOf(const Amounts& cost) const override { return StateOfCost(cost); }
  std::string ShortfallButton() const override { return Utils::I18N("id_uppercase_microchip_upgrade"); }
  ItemBenefitIncreaseData Benefits() const override;
  void ShowBtnGroup() override;
  void ShowHighLightObj() override;
  void OnClickDecomposeBtn() override;
  void OnClickRemoveBtn() override;
  void OnClickEnhanceBtn() override;
  void Insert(const Lockable& button);
};

REGISTER_PART(EQChipActivateItem);
REGISTER_PART(EQChipComposeItem);
REGISTER_PART(EQChipOwnItem);
REGISTER_PART(EQChipRightPage);

/// What the chip gives already comes first, then what the next level adds.
ItemBenefitIncreaseData EQChipOwnItem::Benefits() const {
  ItemBenefitIncreaseData levels = ItemViewRightPageCase2::Benefits();
  std::vector<Benefit>& next = levels.rightBenefit;
  // Everything before place is settled in the order of the left list; everything from place on is
  // still to be matched. With left A, B, C and right C, A, D the steps give A, C, D, then A, B, C,
  // D, and C is then already in position.
  auto place = next.begin();
  for (const Benefit& benefit : levels.leftBenefit) {
    const auto raised = std::ranges::find(place, next.end(), benefit.benefit_id, &Benefit::benefit_id);
    if (raised == next.end()) {
      // The next level lacks this benefit, so the present one is copied in and its row is kept.
      // Inserting can move the storage, so place must be taken from the result; the old iterators
      // are no longer valid.
      place = next.insert(place, benefit);
    } else {
      // Brings the match to place and shifts the entries between back by one in their old order.
      // Nothing is reallocated, so place remains valid.
      std::rotate(place, raised, raised + 1);
    }
    ++place;
  }
  if (!levels.leftBenefit.empty()) {
    levels.noLeftBenefit = "--";
  }
  return levels;
}

void EQChipOwnItem::ShowBtnGroup() {
  // Runs first, so that the settings below have the last word over those of the base class.
  ItemViewRightPageCase2::ShowBtnGroup();
  const bool hasNext = _drawingItemConfigCell->HasNextLevel();
  const Affordability state = StateOf(ExpToNextLevel());
  // At most one of the two upgrade buttons shows: the second when the cost is fully owned, the
  // first otherwise, and neither at the top level. The first turns grey for Lacking, which
  // StateOfCost also returns without a piece, however much the player has.
  SetVisible(_enhance1Btn, hasNext && state != Affordability::Owned);
  SetVisible(_enhance2Btn, hasNext && state == Affordability::Owned);
  SetGray(_enhance1Btn, state == Affordability::Lacking);
  SetGray(_equipBtn, !EQChipSelectData::HaveEquipemnt());
}

void EQChipOwnItem::ShowHighLightObj() {
  // The chip is measured against the one in the chosen slot, whose id is 0 when the slot is empty.
  // Without a piece for chips nothing is highlighted, however good the chip is.
  ShowHighLights(
      EQChipSelectData::HaveEquipemnt() &&
      IsBetterThanInserted<LordGemMainConfigCell>(Chips().GetGemConfigCellByItem(_drawingItem->GetItemId()),
                                                  Chips().GetGemConfigCellByItem(Chosen()->InlaidChip())));
}

void EQChipOwnItem::OnClickEquipBtn() {
  if (HasEquipmentForChips()) {
    Insert(_equipBtn);
  }
}

void EQChipOwnItem::Insert(const Lockable& button) {
  // The values are captured before WhenFree, so a delayed run cannot put the chip into a slot
  // chosen in the meantime.
  WhenFree(button, [chip = _drawingItem->GetItemId(), piece = Chosen()->i_equipment(),
                    slot = Chosen()->Slot(), button] { Chips().SetIntoSlot(chip, piece, slot, button); });
}

void EQChipOwnItem::OnClickRemoveBtn() {
  // Piece and slot come from the selection, so the chip on show must be the one inserted there.
  Chips().SendGemRemoveMessage(_drawingItem->GetItemId(), Chosen()->i_equipment(), Chosen()->Slot(),
                               _removeBtn);
}

void EQChipOwnItem::OnClickDecomposeBtn() {
  const auto* item = ConfigRefer::ItemlistConfig().Find(_drawingItem->GetItemId());
  // A chip from the bag belongs to no piece and is sent with 0, though the slot number still goes
  // along.
  const int32_t equipment = _drawingItem->IsInUsed() ? Chosen()->i_equipment() : 0;
  // Chip and count are given by the answer to the question, while piece, slot and button are fixed
  // when it is asked.
  const auto sell = [=, slot = Chosen()->Slot(), button = _decomposeBtn](int32_t chip, int64_t count) {
    Chips().SendGemSelMessage(chip, count, equipment, slot, button);
  };
  AskToDecompose("id_uppercase_microchip_sell_confirm", item ? item->LocDescription() : "", "id_gives_you",
                 sell);
}

void EQChipOwnItem::OnClickEnhanceBtn() {
  if (!HasEquipmentForChips()) {
    return;
  }
  // Fixes chip, piece and slot at the tap. The callback still reads the button through this, which
  // is why it is wrapped in Weakly before WhenPaid gets it.
  const auto upgrade = [this, chip = _drawingItem->GetItemId(), slot = Chosen()->Slot(),
                        equipment = _drawingItem->IsInUsed() ? Chosen()->i_equipment() : 0](int64_t diamond) {
    // Paying comes first and the wait for the button second; the inner callback holds only copies
    // and does not need the view.
    WhenFree(_enhance2Btn, [=, button = _enhance2Btn] {
      Chips().SendGemUpgradeMessage(chip, equipment, slot, diamond, button);
    });
  };
  WhenPaid(ExpToNextLevel(), Weakly<int64_t>(this, upgrade));
}

void EQChipRightPage::Describe(WindowDescription<Self>& page) {
  // The base class lays out the composing and the owned view. The activation view is added as a
  // third and starts hidden.
  DescribeWith<EQChipComposeItem, EQChipOwnItem>(page)
      .Part({})
      .Name("p_case_0")
      .With<EQChipActivateItem>()
      .Hidden();
}

void EQChipRightPage::Open() {
  Listen().Event(EventConstant::EQUIPMENT_CHIPMAINUI_SELECT_ITEM, &Self::OnSelectionChange);
  // The count of a chip or the lock of a drawing can change while the selection stays the same,
  // and then no selection event comes.
  Listen().On(ModuleRefer::EquipmentModule().OnItemStateChange, &Self::OnSelectionChange);
  // Shows what was chosen before this page began to listen.
  OnSelectionChange();
}

void EQChipRightPage::OnSelectionChange() {
  const EQChipSelectData& chosen = *Chips().EQChipSelectedData();
  const int32_t id = chosen.i_oprationID();
  if (id == 0) {
    ShowOnly(nullptr);
  } else if (!chosen.isAtlas()) {
    // The inserted chip counts as 1 without asking the bag. With 3 spares of its kind, the
    // inserted entry shows 1 and the spare entry 3.
    const int64_t count = chosen.equipped() ? 1 : DBRefer::PackageDatabase().GetUserItemCount(id);
    ShowOwnedItem(std::make_shared<EQChipEntry>(id, false, chosen.equipped(), count));
  } else if (const auto* gem = Chips().GetGemOfDrawing(id)) {
    // The lock is read anew on each call, so the event raised after an activation is enough to
    // switch to the composing view.
    gem->IsLocked() ? ShowLockedDrawing(*gem) : ShowDrawing(*gem);
  }
}
