// Event triggers: components on tiles' templates that tell of taps and of who steps on them.
#pragma once

#include "engine/physics/collider.h"
#include "framework/core/brim_behaviour.h"
#include "game/features/dungeon/tiles/dungeon_tile_component.h"

class DungeonCellTile;
class DungeonElementTreasure;
class DungeonRoomTile;

class BaseDungeonEventTrigger : public BrimBehaviour, public IDungeonTileComponent {
 public:
  void Release() override {}
  void Reset() override {}
  /// True when the tap was for this one, and must not move the squad.
  virtual bool ProcessClick() { return false; }
};

/// A tap sends the squad to the chest, which is then opened.
class DungeonTreasureEventTrigger final : public BaseDungeonEventTrigger {
 public:
  void SetData(ITile* tile) override;
  bool ProcessClick() override;

 private:
  DungeonCellTile* _tile = nullptr;  // it outlives the view that this is part of
};

/// Throws a switch when anybody steps on it.
class DungeonGearEventTrigger final : public BaseDungeonEventTrigger, public engine::TriggerListener {
 public:
  void SetData(ITile* tile) override;
  void OnTriggerEntered(engine::Collider& body) override;

 private:
  DungeonCellTile* _tile = nullptr;
};

/// A tap sends the squad to the way down, and there asks whether to take it.
class DungeonPortalEventTrigger final : public BaseDungeonEventTrigger {
 public:
  void SetData(ITile* tile) override;
  bool ProcessClick() override;

 private:
  DungeonRoomTile* _tile = nullptr;
};

/// Tells who enters a room with monsters.
class DungeonRoomEventTrigger final : public BaseDungeonEventTrigger, public engine::TriggerListener {
 public:
  /// Also gives the volume the size of a room.
  void SetData(ITile* tile) override;
  void OnTriggerEntered(engine::Collider& body) override;

 private:
  DungeonRoomTile* _tile = nullptr;
};
