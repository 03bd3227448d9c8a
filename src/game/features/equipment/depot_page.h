// EquipmentDepotPage: the player's pieces, all of them or those for one position.
#pragma once

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/tab_pages.h"
#include "framework/ui/kit/window.h"
#include "game/features/equipment/equipment_module.h"

class EquipmentDepotPage : public BaseComponent {
 public:
  using Self = EquipmentDepotPage;
  static void Describe(WindowDescription<Self>& page);

  /// Chooses a tab, and on it the worn piece.
  void Show(EquipmentModule::SlotType type);
  /// Keeps the chosen piece if it is still there.
  void RefreashData();

 private:
  void OnToggleValueChange(int);
  EquipmentModule::SlotType ShownType() const;
  const EquipmentGroupConfigCell* LineToMark(const std::vector<EquipmentModule::OwnedLine>& rows) const;
  /// The piece that is worn at the shown position; -1 for none, and for all positions.
  int32_t GetSelectItemByType() const;

  Ref<TabPages> tabGroup;
  Ref<PartList> tableView;
};
