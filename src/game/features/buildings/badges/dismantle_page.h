// BuildingBadgeDismantleComponent: the page that turns badges back into experience. On the right stand all badges, on
// the left the chosen ones and how many of each.
#pragma once

#include "game/features/buildings/badges/badge_parts.h"

/// A badge that can be dismantled. Both lists show the same entries.
struct DismantleEntry {
  const BuildingBadgeMainConfigCell* badge = nullptr;
  int64_t quantity = 0;
  BuildingBadgeModule::Tile building;  // which wears it; null in the bag
  bool isSelected = false;
  int64_t chosenCount = 0;
};

class BuildingBadgeDismantleComponent : public BaseComponent {
 public:
  using Self = BuildingBadgeDismantleComponent;
  using Entry = std::shared_ptr<DismantleEntry>;
  static void Describe(WindowDescription<Self>& page);

  void Show();
  // What the cells of the two lists report.
  void OnSelectClick(const Entry& entry);
  void OnRemoveClick(const Entry& entry) { Select(entry, false); }
  void OnSliderChange() { ShowGain(); }

 private:
  void OnBound() override;
  void ShowBadges();
  void ShowChosen();
  void ShowGain();
  void Mark(const Entry& entry, bool isSelected);
  void Select(const Entry& entry, bool isSelected);
  void ShowSelection();
  void AskToTakeOut(const Entry& entry);
  void OnSelectAllClick();
  void OnDismantleClick();
  void Dismantle();
  int64_t Gain() const;

  std::vector<Entry> _entries;
  std::vector<Entry> _chosen;  // in the order in which they were chosen
  bool _isToggleAllClick = false;

  Ref<TableView> _dismantleTable;
  Ref<engine::Text> _gainValueText;
  Ref<engine::Button> _dismantleBtn;
  Ref<BadgeTypeFilter> _filter;
  Ref<TableView> _dismantleSelectTable;
  Ref<engine::Button> _selectAllBtn;
  Ref<engine::Text> _selectAllText;
};
