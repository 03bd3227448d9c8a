// The cells of the chip window: slots for chips, the pieces that have them, and the chips and drawings to
// choose from.
#pragma once

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/tab_pages.h"
#include "framework/ui/kit/window.h"
#include "game/features/inventory/item_view/drawing_item.h"
#include "game/features/inventory/item_view/item_atlas.h"

class HudPriorityPoint;
class LordGemMainConfigCell;
class LordGemTypeConfigCell;

struct EQChipSlotData {
  int32_t i_equipment = 0;  // the piece; 0 while the player has none with slots
  int32_t index = 0;        // from 0 on
};

/// A tap on a slot chooses it together with its piece. A tap on the chosen one fills it, or tells of its
/// chip.
class EQChipTypeSelectedItem : public Part<EQChipSlotData> {
 public:
  using Self = EQChipTypeSelectedItem;
  using Data = EQChipSlotData;
  static constexpr float Side = 64;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  void OnFeed(const Data&) override { UpdateSlot(); }
  void UpdateSlot();
  /// Reads what the slot is and holds. Returns whether there is a chip in it.
  bool Init();
  void HaveChip();
  void HaveNoChip();
  void NotificationChange();
  void OnSelectionChange();
  void buttonIconChipsEmptyCallBack();
  bool IsSelected() const;

  const LordGemTypeConfigCell* SlotType = nullptr;
  const LordGemMainConfigCell* ownGem = nullptr;
  bool _isOwned = false;  // the player has the piece

  Ref<engine::Image> _focus;
  Ref<StateSwitch> buttonIconChipsEmpty;
  Ref<engine::Image> imageIconPlus;
  Ref<engine::Image> imageIconChips;
  Ref<engine::Text> textValueChipsLevel;
  Ref<HudPriorityPoint> hudprioritypointChipsSlotNotification;
};

struct EQChipEquipmentData {
  int32_t i_equipment = 0;
  bool equipped = false;  // worn
};

/// A piece with its slots.
class EQChipEquipmentItem : public ListCell<EQChipEquipmentData> {
 public:
  using Self = EQChipEquipmentItem;
  using Data = EQChipEquipmentData;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const Data& data) override;
  void OnSelectionChange();
  void OnSlotToggleChanged();

  Ref<engine::Image> _selected;
  Ref<BaseIcon> baseIcon;
  Ref<engine::Text> textEquipmentName;
  Ref<PartList> _slots;
};

/// A chip of the bag or of the chosen slot, or a drawing.
struct EQChipEntry : IDrawingItem {
  EQChipEntry(int32_t operation, bool isAtlas, bool isEquipped, int64_t count)
      : i_operationID(operation), IsAtlas(isAtlas), equippd(isEquipped), quantity(count) {}

  int32_t GetItemId() const override { return i_operationID; }
  bool IsInUsed() const override { return equippd; }
  int64_t GetQuantity() const override { return quantity; }
  const IDrawingItemConfig* GetDrawingCreateConfig() const override;
  /// Whether the chip window has chosen it.
  bool IsChosen() const;

  int32_t i_operationID;  // the item of a chip, or a drawing
  bool IsAtlas;           // a drawing
  bool equippd;           // it is in the chosen slot
  int64_t quantity;
};

class EQChipBaseIconItem : public ItemViewAtlasCell {
 public:
  static void Describe(WindowDescription<EQChipBaseIconItem>& cell) {
    cell.Base<ItemViewAtlasCell>().Prefab("child_chip_choice");
  }

 private:
  void OnFeedData(const DataObject& entry) override;
  void ShowHudPoint() override;
};
