// The two bars below the kingdom's circle menu: one for a tile, one for a march.
#pragma once

#include "game/features/kingdom/kingdom_touch_circle.h"
#include "game/ui/kit.h"

class KingdomMapDatabaseCell;

/// Where the tile lies, its bookmark, and what is left to gather there.
class KingdomTileBar : public BaseComponent {
 public:
  using Self = KingdomTileBar;
  static void Describe(WindowDescription<Self>& part);

  /// `march` is the one that stands on the tile, if any.
  void ShowTileUI(const Coordinate& location, const MarchDatabaseCell* march);
  void UpdateBottomInfo();
  void Release() override { ReleaseSprite(_imageResource); }

 private:
  std::shared_ptr<KingdomMapDatabaseCell> Row() const;
  int64_t MarchId() const;
  void ShowResource();
  void ShowAmount(const KingdomMapDatabaseCell& row);
  void ShowOccupant(const MarchDatabaseCell* march);
  void UpdateMarkedIcon();
  void OnBookmarkClick();

  Ref<engine::Text> _textCoordinate;
  Ref<engine::SceneObject> _iconNotMarked;
  Ref<engine::SceneObject> _iconMarkedOther;
  Ref<engine::SceneObject> _iconMarkedFriend;
  Ref<engine::SceneObject> _iconMarkedEnemy;
  Ref<engine::Button> _buttonBookmarkAdd;
  Ref<engine::Button> _buttonBookmarkEdit;
  Ref<engine::SceneObject> _objResource;
  Ref<engine::Image> _imageResource;
  Ref<engine::Text> _textResourceValue;
  Ref<engine::SceneObject> _objPlayer;
  Ref<engine::Text> _plyaerName;
  Coordinate _location;
  int64_t _marchId = 0;  // of the troops that stood there when the menu was opened
};

/// Whose march it is, what it does, and where it goes.
class KingdomTroopBar : public BaseComponent {
 public:
  using Self = KingdomTroopBar;
  static void Describe(WindowDescription<Self>& part);

  void ShowTroopUI(std::shared_ptr<MarchDatabaseCell> march);

 private:
  std::string GetMarchAction() const;
  void OnCoordinateClick();

  Ref<engine::Text> _textName;
  Ref<engine::Text> _textMarchAction;
  Ref<engine::Text> _textDestination;
  std::shared_ptr<MarchDatabaseCell> _marchData;
};
