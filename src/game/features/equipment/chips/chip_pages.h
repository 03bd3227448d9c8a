// The pages of the chip window: the pieces, the chips and drawings for the chosen slot, and the chosen one of
// these.
#pragma once

#include "game/features/equipment/chips/chip_cells.h"
#include "game/features/inventory/item_view/item_view.h"

class EQChipLeftPage : public BaseComponent {
 public:
  using Self = EQChipLeftPage;
  static void Describe(WindowDescription<Self>& page);

  /// Worn pieces come first. Chooses that piece, or else the first one.
  void SetTableView(int32_t i_equipment);

 private:
  Ref<TableView> tableviewItemTable;
};

class EQChipCenterPage : public ItemViewCenterPage {
 public:
  using Self = EQChipCenterPage;
  static void Describe(WindowDescription<Self>& page);

  /// Shows the chosen slot, and follows the choice and the answers until Close.
  void Open();
  void Close() { Listen().End(); }

 private:
  /// After another slot was chosen: the first chip for it is chosen, or else the first drawing.
  void SetSelectionData();
  void SetChips();
  /// The same lists after a change. The chosen chip stays so, also when it has been raised or moved.
  void ReSetGemsAndBooks();
  /// Its entry in the lists as they are; none if they lack it.
  DataObject ChosenEntry() const;
  void OnChildSelected(const DataObject& entry);

  void OnRemoveCallBack();
  void OnGemInlayCallback();
  void OnGemActiveCallBack();

  DataObject GetData(int32_t internalId, bool isInUsed) override;
  const std::type_info& CellClass() const override { return typeid(EQChipBaseIconItem); }
  Entries GetOwnerItemsFor(const DataObject& slot) override;
  Entries GetBaseItemsFor(const DataObject& slot) override;

  Ref<PartList> _slots;
};

class EQChipRightPage : public ItemViewRightPage {
 public:
  using Self = EQChipRightPage;
  static void Describe(WindowDescription<Self>& page);

  /// Shows the chosen entry, and follows the choice until Close.
  void Open();
  void Close() { Listen().End(); }

 private:
  void OnSelectionChange();
};
