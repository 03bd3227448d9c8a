// The parts of which a tile is shown: walls and what stands on floors, doors, platforms, light, triggers and
// monsters.
//
// Nearly all are one template: its name comes from the theme and from the cell or room, and an instance from
// the pool of the dungeon. An empty name shows nothing.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/db/beast_dungeon.h"
#include "engine/scene/scene_object.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/game_object_pool.h"
#include "game/features/dungeon/maze/dungeon_theme.h"
#include "game/features/dungeon/tiles/dungeon_tile_component.h"

class BaseDungeonActor;
class BeastDungeonNextAnimationEvent;
class DungeonAvatar;
class DungeonCell;
class DungeonDoor;
class DungeonGrid;
class DungeonGridView;
class DungeonRoom;
class DungeonTileView;
struct DungeonData;

class DungeonTileAsset : public Managed {
 public:
  virtual void Show(DungeonTileView& view) { _tileView = &view; }
  virtual void Hide() {}
  virtual void Refresh() {}
  /// The cell's door was shut.
  virtual void Enable() {}
  /// The cell's door was opened.
  virtual void Disable() {}
  /// The fog over the tile or near it has changed, or the walls beside it.
  virtual void OnSightChanged() {}
  /// Whether nothing is shown on a cell whose door is open.
  virtual bool HiddenWhenDisable() const { return true; }

 protected:
  DungeonTileView& TileView() const { return *_tileView; }
  DungeonGridView& GridView() const;
  ::DungeonGrid& Grid() const;
  const ::DungeonData& DungeonData() const;
  const DungeonTheme& Theme() const;
  const DungeonCell& Cell() const;
  /// The door to which the tile's cell belongs, or null.
  const DungeonDoor* Door() const;
  /// Of a room's tile; null where no path leads.
  DungeonRoom* Room() const;

 private:
  DungeonTileView* _tileView = nullptr;  // owns the asset
};

class DungeonTileSingleAsset : public DungeonTileAsset {
 public:
  void Show(DungeonTileView& view) override;
  void Hide() override;
  void Refresh() override;

  engine::SceneObject* Asset() const { return _asset.Get(); }

 protected:
  virtual std::string GetPrefabPath() const { return DungeonConstants::PREFAB_PATH; }
  virtual std::string GetPrefabName() const = 0;
  virtual int32_t GetPriority() const { return 0; }
  virtual void OnAssetCreated() {}
  /// The cell that says whether a door is open.
  virtual bool IsDisabled() const;

  /// Gives the tile to the template's components.
  void UpdateMediators();
  void ResetMediators();

 private:
  void OnArrived(engine::SceneObject* object);

  std::shared_ptr<GameObjectRequest> _request;
  Ref<engine::SceneObject> _asset;
};

/// Only tells the components anew when it is refreshed: they show the new state themselves.
class DungeonTileStatefulAsset : public DungeonTileSingleAsset {
 public:
  void Refresh() override { UpdateMediators(); }
};

/// Only stands there, so it may be switched off while the fog hides it.
class DungeonTileScenery : public DungeonTileSingleAsset {
 public:
  void OnSightChanged() override;

 protected:
  void OnAssetCreated() override { OnSightChanged(); }
};

// Of cells.

/// Its stones to the left and below are children, if the template has them, and shown only if they are seen.
class DungeonCellTileAssetWall final : public DungeonTileScenery {
 public:
  void OnSightChanged() override;

 protected:
  std::string GetPrefabName() const override;
};

class DungeonCellTileAssetBlock final : public DungeonTileScenery {
 protected:
  std::string GetPrefabName() const override;
};

class DungeonCellTileAssetDecorate final : public DungeonTileScenery {
 protected:
  std::string GetPrefabName() const override;
};

/// The barrier in a shut door.
class DungeonCellTileAssetDoor final : public DungeonTileScenery {
 public:
  void Disable() override { Hide(); }

 protected:
  std::string GetPrefabName() const override;
};

class DungeonCellTileAssetDrain final : public DungeonTileScenery {
 protected:
  std::string GetPrefabName() const override;
};

/// The foot of the walls around a floor cell.
class DungeonCellTileAssetBorder final : public DungeonTileScenery {
 public:
  bool HiddenWhenDisable() const override { return false; }

 protected:
  std::string GetPrefabName() const override;
};

class DungeonCellTileAssetGear final : public DungeonTileStatefulAsset {
 protected:
  std::string GetPrefabName() const override { return Theme().gear; }
};

class DungeonCellTileAssetTreasure final : public DungeonTileStatefulAsset {
 protected:
  std::string GetPrefabName() const override;
};

class DungeonCellTileAssetTreasureDoor final : public DungeonTileSingleAsset {
 public:
  void Disable() override;
  bool HiddenWhenDisable() const override { return false; }

 protected:
  std::string GetPrefabName() const override;
  void OnAssetCreated() override;

 private:
  static inline int32_t _doorIndex = -1;  // all treasure doors of a run of the program look alike
};

/// A jamb of a treasure door.
class DungeonCellTileAssetJamb : public DungeonTileSingleAsset {
 public:
  bool HiddenWhenDisable() const override { return false; }

 protected:
  std::string NameFor(const std::vector<std::string>& pieces) const;
};

class DungeonCellTileAssetTreasureDoorL final : public DungeonCellTileAssetJamb {
 protected:
  std::string GetPrefabName() const override { return NameFor(Theme().treasureDoorL); }
};

class DungeonCellTileAssetTreasureDoorR final : public DungeonCellTileAssetJamb {
 protected:
  std::string GetPrefabName() const override { return NameFor(Theme().treasureDoorR); }
};

// Of rooms. They have no door of their own, so none hides them.

class DungeonRoomTileAsset : public DungeonTileSingleAsset {
 protected:
  bool IsDisabled() const override { return false; }
};

/// A way between the floors, which cut scenes open.
class DungeonRoomTileAssetPlatform : public DungeonRoomTileAsset {
 public:
  void Show(DungeonTileView& view) override;
  void Hide() override;

 protected:
  std::string GetPrefabName() const override { return Theme().entrance; }
  virtual void PlayMove() = 0;
  /// Plays the platform's clip alone, from that share of its length.
  void Play(float speed, float from);

 private:
  void OnNextAnimation(const IEvent& event);
};

class DungeonRoomTileAssetEntrance final : public DungeonRoomTileAssetPlatform {
 protected:
  void OnAssetCreated() override;
  void PlayMove() override;
};

class DungeonRoomTileAssetNext final : public DungeonRoomTileAssetPlatform {
 protected:
  void OnAssetCreated() override;
  void PlayMove() override { Play(1, 0); }
};

class DungeonRoomTileAssetGodLight final : public DungeonRoomTileAsset {
 protected:
  std::string GetPrefabPath() const override { return DungeonConstants::VFX_PATH; }
  std::string GetPrefabName() const override;
};

class DungeonRoomTileAssetTrigger final : public DungeonRoomTileAsset {
 protected:
  std::string GetPrefabName() const override { return "dungeon_room_event_trigger"; }
};

/// The monsters of a room, as figures and as fighters.
class DungeonRoomTileAssetMonster final : public DungeonTileAsset {
 public:
  void Show(DungeonTileView& view) override;
  void Hide() override;
  void Refresh() override;
  void OnSightChanged() override;

  /// Those whose models have come. A fight takes the list over and adds the summoned.
  const std::shared_ptr<std::vector<std::shared_ptr<BaseDungeonActor>>>& GetMonsters() const {
    return _monsters;
  }

 private:
  void OnLoaded(const std::string& path, const std::shared_ptr<DungeonActorData>& data,
                engine::Vector3 position, engine::SceneObject* model);
  bool IsInFog(const DungeonAvatar& monster) const;
  static void SetDrawn(const DungeonAvatar& monster, bool isDrawn);

  GameObjectCreateHelper _helper;
  std::shared_ptr<std::vector<std::shared_ptr<BaseDungeonActor>>> _monsters =
      std::make_shared<std::vector<std::shared_ptr<BaseDungeonActor>>>();
  std::vector<Ref<DungeonAvatar>> _avatars;
  std::vector<Ref<DungeonAvatar>> _unseen;  // not drawn until the fog has lifted
};
