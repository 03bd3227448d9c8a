// TreasureMapView: the player's treasure maps of one kind - what guards them, where each leads, and the way
// there.
#pragma once

#include "game/ui/kit.h"
#include "util/coordinate.h"

class IntelligenceAttackConfigCell;
class PackageDatabaseCell;
class TreasureMapDatabaseCell;

/// One map in the list.
struct IntelligenceSelection {
  bool isSelected = false;
  int64_t mapId = 0;  // 0 for one that wasn't opened yet
  int32_t index = 0;
  Delegate<void(int32_t index)> callback;
};

class TreasureMapView : public BaseComponent {
 public:
  using Self = TreasureMapView;
  static void Describe(WindowDescription<Self>& part);

  /// Calls `onEmpty` once the player has no map of that kind any more.
  void Open(int32_t itemId, Delegate<void()> onEmpty);
  void Close();

 private:
  void UpdateCredits();
  void UpdateStaticInfo();
  void UpdateItemList();
  /// Marks a map in the list and brings it to the middle.
  void FocusOn(int32_t index);
  /// Chooses the map at which the list stops.
  void OnAutoFocus(const DataObject& item);
  /// Opens the map first when it is a new one.
  void UpdateTreasureMap(int32_t index);
  void ShowMap(int32_t index);
  void UpdateMapUI();
  void MovePicture();
  void OnPackageChanged(const std::shared_ptr<PackageDatabaseCell>& row);

  void OnPrevPressed() { UpdateTreasureMap(_currentMapIndex - 1); }
  void OnNextPressed() { UpdateTreasureMap(_currentMapIndex + 1); }
  void OnGotoPressed();
  void OnDiscardPressed();
  void Discard(const TreasureMapDatabaseCell& map);
  void OnDiscarded(const Coordinate& location, int32_t index);

  std::shared_ptr<PackageDatabaseCell> Maps() const;
  int32_t Quantity() const;
  /// Where the map that is shown stands in the list by now; if it is gone, the one in its place.
  int32_t IndexOfShown() const;

  Ref<engine::Text> _titleText;
  Ref<engine::RectTransform> _viewport;
  Ref<engine::RectTransform> _map;
  Ref<engine::Button> _arrowLeftButton;
  Ref<engine::Button> _arrowRightButton;
  Ref<engine::Text> _coordsText;
  Ref<engine::Text> _powerText;
  Ref<PartList> _rewards;
  Ref<TableView> _table;
  Ref<engine::Text> _hint;
  Ref<engine::Button> _gotoButton;

  int32_t _itemId = 0;
  std::vector<std::shared_ptr<IntelligenceSelection>> _selections;
  int32_t _currentMapIndex = 0;
  std::shared_ptr<TreasureMapDatabaseCell> _mapData;  // of the shown map; null until it is known
  Delegate<void()> _onEmpty;
};
