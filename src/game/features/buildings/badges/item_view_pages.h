// The pages of the item view of badges: the buildings, their badges and drawings, and the chosen one.
#pragma once

#include "framework/ui/toggle_table_view_cell_base.h"
#include "game/features/buildings/badges/badge_parts.h"
#include "game/features/inventory/item_view/item_view.h"

/// An entry of the left page: the buildings of one type.
class BadgeInfoData : public ToggleCellData {
 public:
  int32_t buildTypeInternalId = 0;
  int32_t badgeTypeInternalId = 0;
  ItemViewAction onItemClick;

  /// Null while the building isn't there.
  BuildingBadgeModule::Tile Building() const;
  BadgeInfoCellState GetBadgeInfoCellState() const;
  /// Whether that item is worth more than the badge that the building wears.
  bool HasBattlePriceThanInserted(int32_t itemId) const;

  /// The one that is chosen in the open window; null when there is none.
  static const BadgeInfoData* GetActiveLeftData();
};

class BuildingBadgeItemViewLeftPage : public ItemViewLeftPage {
 public:
  static void Describe(WindowDescription<BuildingBadgeItemViewLeftPage>& page);
  DataObject GetData(int32_t internalId) override;

 private:
  void InitTableView() override;
};

class BuildingBadgeItemViewCenterPage : public ItemViewCenterPage {
 public:
  static void Describe(WindowDescription<BuildingBadgeItemViewCenterPage>& page) {
    page.Base<ItemViewCenterPage>();
  }
  void OnOpen(ItemViewAction onCenterItemClick) override;
  DataObject GetData(int32_t internalId, bool isInUsed) override;

 private:
  const std::type_info& CellClass() const override;
  Entries GetOwnerItemsFor(const DataObject& activeLeftItem) override;
  Entries GetBaseItemsFor(const DataObject& activeLeftItem) override;
};

class BuildingBadgeItemViewRightPage : public ItemViewRightPage {
 public:
  static void Describe(WindowDescription<BuildingBadgeItemViewRightPage>& page);
  void SetCenterActiveItem(const DataObject& activeCenterItem) override;
};
