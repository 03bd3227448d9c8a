// The pages of the item view of potentials: the squads, their potentials and drawings, and the chosen one.
#pragma once

#include "data/config/beast_skill.h"
#include "framework/ui/toggle_table_view_cell_base.h"
#include "game/features/inventory/item_view/item_view.h"

/// An entry of the left page.
class PotentialSquad : public ToggleCellData {
 public:
  const BeastStudyTypeConfigCell* type = nullptr;
  int32_t squadIndex = 0;
  ItemViewAction onItemClick;

  /// 0 for none.
  int32_t beastInSquad() const;
  bool hasBeastInSquad() const { return beastInSquad() > 0; }
  const BeastStudyMainConfigCell* Learned() const;
  /// Whether that item is worth more than what the squad's beast has learned.
  bool HasBattlePriceThanInserted(int32_t itemId) const;

  /// The one that is chosen in the open window; null when there is none.
  static const PotentialSquad* GetActiveLeftData();
};

/// An owned potential. The entry of a drawing is the table's row itself.
class PotentialData : public IDrawingItem {
 public:
  PotentialData(int32_t itemId, int64_t quantity, bool inUse)
      : ItemId(itemId), Quantity(quantity), InUse(inUse) {}

  int32_t GetItemId() const override { return ItemId; }
  bool IsInUsed() const override { return InUse; }
  int64_t GetQuantity() const override { return Quantity; }
  const IDrawingItemConfig* GetDrawingCreateConfig() const override {
    return ConfigRefer::BeastStudyMainConfig().GetCellForItemId(ItemId);
  }

 private:
  int32_t ItemId;
  int64_t Quantity;
  bool InUse;
};

class BeastPotentialItemViewLeftPage : public ItemViewLeftPage {
 public:
  static void Describe(WindowDescription<BeastPotentialItemViewLeftPage>& page);
  DataObject GetData(int32_t internalId) override;

 private:
  void InitTableView() override;
};

class BeastPotentialItemViewCenterPage : public ItemViewCenterPage {
 public:
  static void Describe(WindowDescription<BeastPotentialItemViewCenterPage>& page) {
    page.Base<ItemViewCenterPage>();
  }
  void OnOpen(ItemViewAction onCenterItemClick) override;
  DataObject GetData(int32_t internalId, bool isInUsed) override;

 private:
  const std::type_info& CellClass() const override;
  Entries GetOwnerItemsFor(const DataObject& activeLeftItem) override;
  Entries GetBaseItemsFor(const DataObject& activeLeftItem) override;
};

class BeastPotentialItemViewRightPage : public ItemViewRightPage {
 public:
  static void Describe(WindowDescription<BeastPotentialItemViewRightPage>& page);
  void SetCenterActiveItem(const DataObject& activeCenterItem) override;
};
