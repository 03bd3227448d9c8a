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
  using Lines = std::vector<const EquipmentGroupConfigCell*>;

  /// The worn piece, or else the first one.
  const EquipmentGroupConfigCell* FirstToMark(const Lines& lines) const;
  /// The chosen piece or what it has become. One that has gone is followed by another that isn't worn.
  const EquipmentGroupConfigCell* HeirOfChosen(const Lines& lines) const;
  /// The piece that is worn at the shown position; -1 for none, and for all positions.
  int32_t GetSelectItemByType() const;

  Lines _lines;  // those that are shown; none before the first showing of a tab
  Ref<TabPages> tabGroup;
  Ref<engine::ScrollView> _scroll;
  Ref<PartList> tableView;
};
