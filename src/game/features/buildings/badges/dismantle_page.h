// BuildingBadgeDismantleComponent: the page that turns badges back into experience. On the right stand all
// badges, on the left the chosen ones and how many of each.
#pragma once

#include "game/features/buildings/badges/badge_parts.h"

/// A badge that can be dismantled. Both lists show the same entries.
struct DismantleEntry {
  const BuildingBadgeMainConfigCell* badge = nullptr;
  int64_t quantity = 0;
  BuildingBadgeModule::Tile InCityTitle;  // the building that wears it; null in the bag
  bool isSelected = false;
  int64_t sliderValue = 0;  // how many; 0 until it is chosen
};

class BuildingBadgeDismantleRightPage : public BaseComponent {
 public:
  using Self = BuildingBadgeDismantleRightPage;
  using Entry = std::shared_ptr<DismantleEntry>;
  static void Describe(WindowDescription<Self>& page);

  /// An entry has been chosen or let go.
  Signal<const Entry&> onBadgeDismantleItemSelected;
  /// Other badges are listed, none of them chosen.
  Signal<> OnToggleTypeClicked;

  void ShowAll();
  /// Lists the badges of the chosen kind, none of them chosen.
  void RefreshUI();
  /// Follows the bag and the buildings. False if they have the same badges as before.
  bool Update();
  void ToggleSelectClick(const Entry& entry);
  void Select(const Entry& entry, bool isSelected);
  /// Chooses so many of a badge in the bag, or as many as there are.
  void Select(const BuildingBadgeMainConfigCell& badge, int64_t count);

 private:
  void OnBound() override;
  std::vector<Entry> Badges() const;
  void Show(std::vector<Entry> entries);
  void SendSelectAction(const Entry& entry, bool isSelected);
  void AskToTakeOut(const Entry& entry);
  /// Unless the building has got another one since.
  void TakeOut(const Entry& entry, int listing);
  void OnTakenOut(const BuildingBadgeMainConfigCell& badge);
  void OnSelectAllClick();

  std::vector<Entry> _entries;
  int _listing = 0;  // counts how often the player has begun anew with another kind
  bool _isToggleAllClick = false;

  Ref<BadgeTypeFilter> _badgeGroupToggles;
  Ref<TableView> _dismantleSelectTable;
  Ref<engine::Button> _selectAllBtn;
  Ref<engine::Text> _selectAllText;
};

class BuildingBadgeDismantleLeftPage : public BaseComponent {
 public:
  using Self = BuildingBadgeDismantleLeftPage;
  using Entry = std::shared_ptr<DismantleEntry>;
  static void Describe(WindowDescription<Self>& page);

  Signal<const Entry&> onBadgeDismantleItemRemoved;
  const std::vector<Entry>& Items() const { return _items; }
  /// With all that there are of it, unless it says how many.
  void AddDismantleItem(const Entry& entry);
  void RemoveDismantleItem(const Entry& entry);
  void Clear();
  void RefreshDismantleValue();

 private:
  void OnDismantleClick();

  std::vector<Entry> _items;  // in the order in which they were chosen
  int64_t _expGain = 0;

  Ref<TableView> _dismantleTable;
  Ref<engine::Text> _gainValueText;
  Ref<engine::Button> _dismantleBtn;
};

class BuildingBadgeDismantleComponent : public BaseComponent {
 public:
  using Self = BuildingBadgeDismantleComponent;
  static void Describe(WindowDescription<Self>& page);

  void Show() { _rightInfo->ShowAll(); }
  /// The badges or their buildings have changed. What is still there stays chosen.
  void Update();

 private:
  void OnBound() override;
  void OnBuildingBadgeDismantleItemSelected(const std::shared_ptr<DismantleEntry>& entry);
  void OnBuildingBadgeDismantleItemRemoved(const std::shared_ptr<DismantleEntry>& entry);

  Ref<BuildingBadgeDismantleLeftPage> _leftInfo;
  Ref<BuildingBadgeDismantleRightPage> _rightInfo;
};
