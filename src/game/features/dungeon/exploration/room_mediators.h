// What chests, switches and the ways between floors look like in their present state.
#pragma once

#include "framework/core/brim_behaviour.h"
#include "game/features/dungeon/tiles/dungeon_tile_component.h"

class DungeonCellTile;
class DungeonRoomTile;

/// A component that switches named parts of its template on and off.
class DungeonTileMediator : public BrimBehaviour, public IDungeonTileComponent {
 public:
  void Release() override {}
  void Reset() override {}

 protected:
  /// Must be there.
  Ref<engine::SceneObject> Part(const char* name) const;
};

class DungeonTreasureMediator final : public DungeonTileMediator {
 public:
  void OnAwake() override;
  void SetData(ITile* tile) override;

 private:
  Ref<engine::SceneObject> _spin;
  Ref<engine::SceneObject> _normal;
  Ref<engine::SceneObject> _spining;
  DungeonCellTile* _tile = nullptr;
};

class DungeonGearMediator final : public DungeonTileMediator {
 public:
  void OnAwake() override;
  void SetData(ITile* tile) override;

 private:
  Ref<engine::SceneObject> _inactive;
  Ref<engine::SceneObject> _active;
  Ref<engine::SceneObject> _collider;
  DungeonCellTile* _tile = nullptr;
};

class DungeonPlatformMediator final : public DungeonTileMediator {
 public:
  void OnAwake() override;
  void SetData(ITile* tile) override;
  /// The light that shows that the way is free.
  void DisplayOpenEffect(bool open);

 private:
  Ref<engine::SceneObject> _collider;
  Ref<engine::SceneObject> _openEffect;
  DungeonRoomTile* _tile = nullptr;
};

/// Hangs in templates without a task: windows show the dungeon's map.
class DungeonMinimap : public engine::Component {};
